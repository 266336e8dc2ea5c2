using System.Diagnostics;
using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Has the pictures and letters of screens rasterised before they open, so that the first opening does not hold up a
/// frame. It lets every graphic of a new scene paint, a few a frame, and only notes what they ask for.
/// </summary>
sealed class ScreenPreparer : IPainter
{
    const double TimePerFrame = 2; // milliseconds

    readonly List<Graphic> waiting = [];

    /// <summary>Pixels of the window for one unit of the graphic that paints now.</summary>
    float pixels;

    bool isExpected;

    public void Begin()
    {
        waiting.Clear();
        foreach (SceneObject root in World.Roots)
        {
            root.GetAllInChildren(true, waiting);
        }
        waiting.Reverse();
    }

    public void Go()
    {
        foreach (SceneObject o in Canvas.TakeUnseen())
        {
            if (!o.IsDestroyed)
            {
                o.GetAllInChildren(true, waiting);
            }
        }
        for (long start = Stopwatch.GetTimestamp(); waiting.Count > 0 && Stopwatch.GetElapsedTime(start).TotalMilliseconds < TimePerFrame;)
        {
            Graphic graphic = waiting[^1];
            waiting.RemoveAt(waiting.Count - 1);
            if (!graphic.IsDestroyed && graphic.Enabled && graphic.Object.Get<Element>() is { } element)
            {
                isExpected = graphic.IsExpected;
                pixels = Atlas.CanvasScale * Canvas.UnitsPerWorldUnit * SizeOf(graphic.Object);
                World.Guard(() => graphic.Paint(this, new Placement(1, 0, 0, 1, 0, 0), element.Size, 1));
            }
        }
    }

    /// <summary>As large as it will be seen: a popup that waits to grow out of nothing counts as open.</summary>
    static float SizeOf(SceneObject o)
    {
        float size = 1;
        for (SceneObject? at = o; at is not null; at = at.Parent)
        {
            float own = Math.Abs(at.LocalScale.X);
            size *= own == 0 ? 1 : own;
        }
        return size;
    }

    void Prepare(Sprite sprite, RegionKind kind, float scale)
    {
        scale *= pixels;
        // Few see the rays behind a rare prize, and they would take most of the memory. A screen without its ground would be seen.
        float largest = Atlas.Largest * (Canvas.IsWide ? MathF.Pow(Canvas.WideUnit * Canvas.UnitsPerWorldUnit, 2) : 1);
        bool isGround = sprite.Size.Y >= Canvas.Height;
        if (isExpected || isGround || sprite.Size.X * sprite.Size.Y * scale * scale <= largest)
        {
            Atlas.Prepare(sprite.Picture, kind, scale);
        }
    }

    static float ScaleOf(Sprite sprite, Vector2 size) => Math.Max(size.X / sprite.Size.X, size.Y / sprite.Size.Y);

    public void Draw(Sprite sprite, in Placement at, Vector2 size, Color tint, float flash = 0) => Prepare(sprite, RegionKind.Trimmed, ScaleOf(sprite, size));

    public void DrawSliced(Sprite sprite, in Placement at, Vector2 size, Color tint, float borderScale = 1) =>
        Prepare(sprite, sprite.Borders == Vector4.Zero ? RegionKind.Trimmed : RegionKind.Whole, Painter.ScaleOfBorders(sprite, size, borderScale));

    public void DrawPart(Sprite sprite, in Placement at, Vector2 size, Vector4 part, Color tint) => Draw(sprite, at, size, tint);

    public void DrawRadial(Sprite sprite, in Placement at, Vector2 size, float amount, Color tint) => Prepare(sprite, RegionKind.Whole, ScaleOf(sprite, size));

    public void Text(string text, in Placement at, Vector2 box, in TextStyle style, float alpha = 1)
    {
        int outline = (int)MathF.Round(style.Outline / style.Size * 100);
        float scale = style.Size / Glyphs.Em * pixels;
        bool hasDigits = false;
        foreach (char letter in text)
        {
            if (char.IsAsciiDigit(letter))
            {
                hasDigits = true;
            }
            else if (letter is not (' ' or '\n') && !char.IsSurrogate(letter))
            {
                Letter(letter, style.Weight, outline, scale);
            }
        }
        for (char digit = '0'; hasDigits && digit <= '9'; digit++) // a number will change
        {
            Letter(digit, style.Weight, outline, scale);
        }
    }

    static void Letter(char letter, FontWeight weight, int outline, float scale)
    {
        Atlas.Prepare(Glyphs.Get(letter, weight, 0), RegionKind.Trimmed, scale);
        if (outline > 0)
        {
            Atlas.Prepare(Glyphs.Get(letter, weight, outline), RegionKind.Trimmed, scale);
        }
    }

    public void Fill(in Placement at, Vector2 size, Color color) { }

    public void FillWithHole(in Placement at, Vector2 size, Vector4 hole, Vector2 stretch, Color color) { }

    public void PushClip(in Placement at, Vector2 size) { }

    public void PopClip() { }
}
