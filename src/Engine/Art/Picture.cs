using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace AshBastion.Engine;

/// <summary>Something that can be rasterised at any size: a drawing, a group of one, a letter.</summary>
/// <param name="size">In canvas units.</param>
/// <param name="paint">Called on worker threads.</param>
sealed class Picture(Vector2 size, Action<SKCanvas> paint)
{
    public readonly Vector2 Size = size;
    public readonly Action<SKCanvas> Paint = paint;

    /// <summary>Pixels for a canvas unit beyond which it looks no better.</summary>
    public float Sharpest { get; init; } = float.PositiveInfinity;

    public bool IsLetter { get; init; }

    /// <summary>The drawing itself, as it lies in the file: it tells whether pixels that were kept are still right.</summary>
    public Func<byte[]>? Drawing { get; init; }

    /// <summary>What has been rasterised of it, by the atlas.</summary>
    public readonly List<Region> Regions = [];

    public bool IsDrawn => Regions.Exists(static region => !region.Page.Dead);

    /// <summary>Its name where it stays in memory while scenes come and go.</summary>
    public string? Lasts;

    /// <summary>How many are being rasterised, eight bits for each kind.</summary>
    public int Pending;

    /// <summary>The largest scale among them.</summary>
    public float Ordered;

    /// <summary>A frame has waited for it in vain.</summary>
    public bool IsLate;

    /// <summary>What was ordered last without haste.</summary>
    public Atlas.Order? InAdvance;

    /// <summary>The largest size that was missing in a frame, and in the one before.</summary>
    public float Need, LastNeed;
    public long LastFrame;

    /// <summary>Seconds for which that has stayed the same.</summary>
    public float Steady;
}

enum RegionKind : byte
{
    /// <summary>Without its empty margins.</summary>
    Trimmed,

    /// <summary>With its empty margins, for shapes cut out of it.</summary>
    Whole,

    /// <summary>A texture of its own that repeats.</summary>
    Repeated,
}

/// <summary>A picture in a texture, at one size.</summary>
sealed class Region
{
    public RegionKind Kind;
    public Page Page = null!;

    /// <summary>Texture pixels for one canvas unit.</summary>
    public float Scale;

    /// <summary>What the texture holds of the picture, in canvas units.</summary>
    public float Left, Top, Right, Bottom;

    /// <summary>Texture coordinates of the picture's upper left corner, and what one canvas unit adds.</summary>
    public float U, V, PerUnitU, PerUnitV;
}

sealed class Page(int width)
{
    public Texture2D Texture = null!;
    public long LastUsed;
    public bool Dead;
    public bool Single, HasLetters, Lasts;

    /// <summary>The upper edge of what it holds, from left to right.</summary>
    public readonly List<(int X, int Y, int Width)> Top = [(0, 0, width)];
}
