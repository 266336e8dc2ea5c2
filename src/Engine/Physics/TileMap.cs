using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Cells of one world unit that are free or taken.</summary>
public sealed class TileMap
{
    readonly bool[] tiles;

    /// <param name="left">World x of the left edge.</param>
    /// <param name="bottom">World y of the lower edge.</param>
    public TileMap(int left, int bottom, int width, int height)
    {
        (Left, Bottom, Width, Height) = (left, bottom, width, height);
        tiles = new bool[width * height];
    }

    public int Left { get; }
    public int Bottom { get; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>Counted from the lower left cell. Outside there are no tiles.</summary>
    public bool this[int x, int y]
    {
        get => (uint)x < (uint)Width && (uint)y < (uint)Height && tiles[y * Width + x];
        set => tiles[y * Width + x] = value;
    }

    public Point CellAt(Vector2 point) => new((int)MathF.Floor(point.X) - Left, (int)MathF.Floor(point.Y) - Bottom);

    public Vector2 Centre(int x, int y) => new(Left + x + 0.5f, Bottom + y + 0.5f);

    public bool HasTile(Vector2 point)
    {
        var cell = CellAt(point);
        return this[cell.X, cell.Y];
    }
}
