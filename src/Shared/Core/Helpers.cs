namespace AshBastion.Game;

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
