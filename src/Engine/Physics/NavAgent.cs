using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>One of a crowd: finds its way around walls and keeps its distance from the others.</summary>
public sealed class NavAgent : Component
{
    public float Speed { get; set; } = 1;
    public float Radius { get; set; } = 0.4f;

    /// <summary>Of two that touch, the one with the higher number gives way. 50 as a rule.</summary>
    public int Priority { get; set; } = 50;
    public Vector2 Velocity { get; internal set; }
}
