using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A line through points of the world, plain or with a picture along it.</summary>
public sealed partial class LineRenderer : Drawable
{
    public List<Vector2> Points { get; } = [];

    /// <summary>In world units.</summary>
    public float StartWidth { get; set; } = 0.1f;
    public float EndWidth { get; set; } = 0.1f;

    /// <summary>None = as the start.</summary>
    public Color? EndColor { get; set; }

    public bool Closed { get; set; }

    /// <summary>Repeated along the line; none = a plain line.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Points are relative to the object instead of the world.</summary>
    public bool Local { get; set; }
}

/// <summary>Leaves a fading ribbon behind a moving object.</summary>
public sealed partial class TrailRenderer : Drawable
{
    public float Width { get; set; } = 0.3f;

    /// <summary>Seconds after which a piece has faded.</summary>
    public float Duration { get; set; } = 0.3f;
}
