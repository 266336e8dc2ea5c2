using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

public enum SpriteMode { Simple, Sliced, Tiled }

/// <summary>Shows a picture in the world, its middle on the object's place.</summary>
public sealed partial class SpriteRenderer : Drawable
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
    public bool FlipY { get; set; }

    /// <summary>Width and height in world units; none = the picture's own.</summary>
    public Vector2? Size { get; set; }

    /// <summary>The picture's base line, not its middle, is on the object's place: trees, walls.</summary>
    public bool Standing { get; set; }
}
