using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Stretches an element over the whole window where that shows more than the canvas.</summary>
public sealed class AcrossWindow : Component
{
    Vector2 size;

    /// <summary>Also upward and downward.</summary>
    public bool Tall { get; set; }

    public override void OnCreated() => size = Object.GetOrAdd<Element>().Size;

    public override void FrameTick()
    {
        var window = Vector2.Max(Vector2.One, Camera.WindowSize);
        Object.Get<Element>()!.Size = size * (Tall ? window : window with { Y = 1 });
    }
}
