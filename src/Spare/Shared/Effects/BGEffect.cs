namespace AshBastion.Game;

/// <summary>A background that repeats its picture and drifts without an end.</summary>
public sealed class BGEffect : Graphic
{
    public Sprite? sprite;

    /// <summary>Pictures a second, to the left and down where it is positive.</summary>
    public Vector2 speed;

    Vector2 offset;

    public override void FrameTick()
    {
        offset += speed * Time.Delta;
        offset -= new Vector2(MathF.Floor(offset.X), MathF.Floor(offset.Y));
    }

    public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
    {
        if (sprite is null || sprite.Size.X <= 0 || sprite.Size.Y <= 0)
        {
            return;
        }
        var step = sprite.Size;
        painter.PushClip(at, size);
        for (float y = -offset.Y * step.Y; y < size.Y; y += step.Y)
        {
            for (float x = -offset.X * step.X; x < size.X; x += step.X)
            {
                painter.Draw(sprite, at.Moved(x + (step.X - size.X) / 2, y + (step.Y - size.Y) / 2), step, Color.WithAlpha(Color.A / 255f * alpha), 0);
            }
        }
        painter.PopClip();
    }
}
