using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A picture by its resource path. Its size is known without a window; pixels are made when it is first drawn.</summary>
public sealed partial class Sprite
{
    public Sprite(string path, Vector2 size)
    {
        Path = path;
        Size = size;
    }

    public string Path { get; }

    /// <summary>Native size in canvas units; 100 canvas units are one world unit.</summary>
    public Vector2 Size { get; }

    /// <summary>Nine-slice borders in canvas units: left, right, top, bottom. All 0 for a picture that is stretched whole.</summary>
    public Vector4 Borders { get; init; }
}
