using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

public enum SpriteMode { Simple, Sliced, Tiled }

/// <summary>Shows a picture in the world, its middle on the object's place.</summary>
public sealed class SpriteRenderer : Drawable
{
    public SpriteRenderer()
    {
    }

    public SpriteRenderer(string path, int order = DrawLayer.Figure)
    {
        Sprite = ArtLibrary.Find(path);
        Order = order;
    }

    public Sprite? Sprite { get; set; }

    public SpriteMode Mode { get; set; }

    public bool FlipX { get; set; }

    /// <summary>Width and height in world units; none = the picture's own.</summary>
    public Vector2? Size { get; set; }

    /// <summary>The picture's base line, not its middle, is on the object's place: trees, walls.</summary>
    public bool Standing { get; set; }

    /// <summary>Shifts a tiled picture over its ground, in world units.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>
    /// Shows only a part of a simple picture: a rectangle from 0 to 1, y down. It keeps its place in the picture, or, standing,
    /// has the middle of its lower edge on the object's place.
    /// </summary>
    public Vector4? Part { get; set; }

    public Vector2 DrawnSize => Size ?? Sprite?.WorldSize ?? Vector2.Zero;

    float Lift => Standing && Sprite is not null ? (Sprite.BaseLine / Sprite.Size.Y - 0.5f) * DrawnSize.Y : 0;

    private protected override float BaseLine =>
        Standing || Sprite is null || Order != DrawLayer.Figure ? 0 : (0.5f - Sprite.BaseLine / Sprite.Size.Y) * DrawnSize.Y * Math.Abs(Object.LocalScale.Y);

    internal override void Prepare(float scale)
    {
        if (Sprite is not null && Sprite.Size.X > 0)
        {
            RegionKind kind = Mode switch { SpriteMode.Tiled => RegionKind.Repeated, SpriteMode.Sliced => RegionKind.Whole, _ => RegionKind.Trimmed };
            Atlas.Prepare(Sprite.Picture, kind, Mode == SpriteMode.Simple ? scale * DrawnSize.X / Sprite.WorldSize.X : scale);
        }
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        if (Sprite is null)
        {
            return;
        }
        Vector2 size = DrawnSize;
        // What stands is lifted by up to half its height.
        Placement at = Place(view, Standing ? Math.Max(size.X, size.Y) : size.Length() / 2, out bool visible);
        if (!visible)
        {
            return;
        }
        at = at.Moved(0, Lift);
        if (FlipX)
        {
            at = at with { A = -at.A, B = -at.B };
        }
        switch (Mode)
        {
            case SpriteMode.Tiled:
                painter.DrawTiled(Sprite, at, size, Scroll * new Vector2(Sprite.UnitsPerWorld, -Sprite.UnitsPerWorld), Color, Flash);
                break;
            case SpriteMode.Sliced:
                painter.DrawSliced(Sprite, at, size, Color, 1 / Sprite.UnitsPerWorld);
                break;
            default:
                if (Part is { } part)
                {
                    if (Standing)
                    {
                        at = at.Moved((0.5f - (part.X + part.Z) / 2) * size.X, (part.W - 0.5f) * size.Y - Lift);
                    }
                    painter.DrawPart(Sprite, at, size, part, Color);
                    break;
                }
                painter.Draw(Sprite, at, size, Color, Flash);
                break;
        }
    }
}
