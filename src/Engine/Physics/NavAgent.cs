using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// One of a crowd. <see cref="Crowd"/> walks it to the goal around walls, and keeps it at its distance from the
/// others. Others may write its place at any time; it goes on from there.
/// </summary>
public sealed class NavAgent : Component
{
    internal int slot = -1;
    internal Vector2 way, parted;

    /// <summary>Units a second.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The room that it takes in the crowd.</summary>
    public float Radius { get; set; } = 0.4f;

    /// <summary>Of two that touch, the one with the higher number gives way alone. 50 as a rule.</summary>
    public int Priority { get; set; } = 50;

    /// <summary>On which side of the straight way it comes, from -1 to 1.</summary>
    public float Lane { get; set; }

    /// <summary>Clear while something else moves the body. The others still keep off it.</summary>
    public bool Walks { get; set; } = true;

    /// <summary>Set while nothing may push the body: it is frozen, held or in the air.</summary>
    public bool Held { get; set; }

    /// <summary>What the body did in the last step, pushes included.</summary>
    public Vector2 Velocity { get; internal set; }

    /// <summary>The direction in which it walks, wherever the others push it. The mean of a moment: in a crowd it changes from step to step.</summary>
    public Vector2 Heading { get; internal set; }

    public override void OnActivated()
    {
        Velocity = Heading = Vector2.Zero;
        Crowd.Add(this);
    }

    public override void OnDeactivated() => Crowd.Remove(this);
}

/// <summary>A box that a crowd walks around. Its size can be changed at any time.</summary>
public sealed class NavObstacle : Component
{
    Vector2 size = Vector2.One;

    /// <summary>As wide as the box, but a circle: nobody gets stuck before it.</summary>
    public bool IsRound { get; init; }

    /// <summary>It walks about: who touches it is pushed off, but ways do not lead around where it once stood.</summary>
    public bool Moves { get; init; }

    public Vector2 Size
    {
        get => size;
        set
        {
            size = value;
            Crowd.Changed();
        }
    }

    public override void OnActivated() => Crowd.AddObstacle(this);

    public override void OnDeactivated() => Crowd.RemoveObstacle(this);
}
