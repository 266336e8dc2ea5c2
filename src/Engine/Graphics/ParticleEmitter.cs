using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Throws out small pictures. A range is its lowest and highest value.</summary>
public sealed partial class ParticleEmitter : Drawable
{
    public Sprite?[] Sprites { get; set; } = [];

    /// <summary>Begins with the object's activation.</summary>
    public bool PlayOnActivate { get; set; } = true;

    /// <summary>How many at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>How many a second while it plays.</summary>
    public float Rate { get; set; }

    /// <summary>Seconds in which <see cref="Rate"/> counts; 0 = endless.</summary>
    public float Duration { get; set; } = 1;

    public Vector2 Lifetime { get; set; } = new(0.5f, 0.5f);

    /// <summary>World units a second.</summary>
    public Vector2 Speed { get; set; } = new(1, 2);

    /// <summary>Directions in degrees.</summary>
    public Vector2 Direction { get; set; } = new(0, 360);

    /// <summary>Size of a particle at its start, times the picture's own.</summary>
    public Vector2 StartSize { get; set; } = new(1, 1);

    /// <summary>What its size has become at its end, times the start's.</summary>
    public float EndSize { get; set; } = 1;

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    public Vector2 Gravity { get; set; }

    /// <summary>Speed lost a second, as a part of it.</summary>
    public float Drag { get; set; }

    /// <summary>They appear in a circle of this radius.</summary>
    public float Radius { get; set; }

    public Color EndColor { get; set; } = Color.Transparent;

    /// <summary>Particles move along with the object.</summary>
    public bool Attached { get; set; }

    /// <summary>Runs on while the game is paused.</summary>
    public bool Unscaled { get; set; }
}
