namespace AshBastion.Game;

public static class Vector2Extension
{
    /// <summary>Counter-clockwise for positive degrees.</summary>
    public static Vector2 Rotate(this Vector2 v, float degrees) => v.Rotated(degrees);
}

public sealed class Grid
{
    public int row, column, distanceBetween;
}
