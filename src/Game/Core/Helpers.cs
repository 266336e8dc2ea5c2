namespace AshBastion.Game;

/// <summary>An axis-aligned square: its centre and half its side.</summary>
public sealed class Rectangle(float x, float y, float radius)
{
    public float x = x, y = y, radius = radius;

    public bool Contains(float posX, float posY) =>
        posX >= x - radius && posX <= x + radius && posY >= y - radius && posY <= y + radius;

    /// <summary>Squares that only touch overlap.</summary>
    public bool Overlaps(Rectangle rectangle)
    {
        float reach = radius + rectangle.radius;
        return MathF.Abs(x - rectangle.x) <= reach && MathF.Abs(y - rectangle.y) <= reach;
    }
}

/// <summary>The square around an enemy, and the enemy's index.</summary>
public sealed class Point(Rectangle rect, int ID) : IHasRect, IHasID
{
    public Rectangle rect { get; } = rect;
    public int ID { get; } = ID;

    public Point(float x, float y, float radius, int ID) : this(new Rectangle(x, y, radius), ID) { }
}

public sealed class Grid
{
    public int row, column, distanceBetween;
}

public static class Vector2Extension
{
    /// <summary>Counter-clockwise for positive degrees.</summary>
    public static Vector2 Rotate(this Vector2 v, float degrees) => v.Rotated(degrees);
}

/// <summary>Tagged lines for tracing a fault; they are switched off in the game that players get.</summary>
public static class LogUtils
{
    public static void Log(string tag, string message) { }
    public static void LogWarning(string tag, string message) { }
    public static void LogError(string tag, string message) { }
}

/// <summary>Loads straight from the resources, without the cache of <see cref="LoadResourcesController"/>.</summary>
public static class ResourceLoader
{
    public static T? Load<T>(string path) where T : class => Resources.Load<T>(path);
}
