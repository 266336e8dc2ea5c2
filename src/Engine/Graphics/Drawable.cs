using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>What lies above what in the world. Any number between them is free.</summary>
public static class DrawLayer
{
    public const int Ground = 0, Decal = 10, Pickup = 20, Shadow = 25, Figure = 30, Effect = 40, Text = 50;
}

/// <summary>
/// A component that shows something in the world. Within a layer what has the greater depth is drawn first, then what
/// stands further up. Without a window nothing is drawn and all else runs.
/// </summary>
public abstract partial class Drawable : Component
{
    /// <summary>One of <see cref="DrawLayer"/>, 0 to 63.</summary>
    public int Order { get; set; } = DrawLayer.Figure;

    public Color Color { get; set; } = Color.White;

    /// <summary>0 = as drawn, 1 = white but for the outlines: a hit.</summary>
    public float Flash { get; set; }
}
