namespace AshBastion.Game;

/// <summary>
/// Leads the player over a floor. Nothing may hold him while enemies close in: thin things have thin, round feet, and who
/// runs against anything that ends near by is led round its nearer side.
/// </summary>
public sealed class Footing
{
    const float ThinRadius = 0.3f;
    const float LongestDetour = 3.2f;       // beside it the way on must be free, or it counts as a wall
    const float Look = 0.25f;

    readonly TileMap tiles;
    readonly List<Vector2> posts = [];

    public Footing(FloorMap map)
    {
        var all = map.Obstacles;
        tiles = new TileMap(all.Left, all.Bottom, all.Width, all.Height);
        for (int y = 0; y < all.Height; y++)
        {
            for (int x = 0; x < all.Width; x++)
            {
                tiles[x, y] = all[x, y];
            }
        }
        foreach (var prop in map.Props)
        {
            if (prop.IsThin)
            {
                posts.Add(prop.Foot + new Vector2(0, 0.5f));
                for (float x = 0.5f; x < prop.Size.X; x++)
                {
                    var cell = tiles.CellAt(prop.Foot + new Vector2(x - prop.Size.X / 2f, 0.5f));
                    tiles[cell.X, cell.Y] = false;
                }
            }
        }
    }

    /// <summary>Where a step ends.</summary>
    /// <param name="low">Lower left end of the ground on which he may stand.</param>
    public Vector2 Walk(Vector2 from, Vector2 to, float radius, Vector2 low, Vector2 high)
    {
        var end = Out(to, radius);
        var step = to - from;
        float length = step.Length();
        if (length < 1e-5f || Vector2.Dot(end - from, step) > 0.5f * length * length)
        {
            return end;
        }
        var ahead = step / length;
        var side = new Vector2(-ahead.Y, ahead.X);
        for (float far = Look; far <= LongestDetour; far += Look)
        {
            bool left = IsWayOn(from + side * far), right = IsWayOn(from - side * far);
            if (left || right)
            {
                return Out(from + (left ? side : -side) * length, radius);
            }
        }
        return end;

        bool IsWayOn(Vector2 beside)
        {
            var on = beside + ahead * (radius + 0.3f);
            return IsFree(beside, radius) && IsFree(on, radius) && Vector2.Clamp(on, low, high) == on;
        }
    }

    bool IsFree(Vector2 at, float radius) => (Out(at, radius) - at).LengthSquared() < 1e-4f;

    Vector2 Out(Vector2 at, float radius)
    {
        at = Crowd.OutOfWalls(at, radius, tiles);
        foreach (var post in posts)
        {
            var away = at - post;
            float near = radius + ThinRadius, far = away.Length();
            if (far < near)
            {
                at = far > 1e-4f ? post + away * (near / far) : post + new Vector2(near, 0);
            }
        }
        return at;
    }
}
