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
