using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A place in the plane: the x axis (A, B), the y axis (C, D) and the origin. y points up.</summary>
public readonly record struct Placement(float A, float B, float C, float D, float X, float Y)
{
    public static Placement Of(SceneObject o)
    {
        o.WorldMatrix(out float a, out float b, out float c, out float d, out float x, out float y);
        return new Placement(a, b, c, d, x, y);
    }

    public Placement Moved(float x, float y) => this with { X = X + A * x + C * y, Y = Y + B * x + D * y };
}

public enum TextAlign { Left, Centre, Right }

public enum FontWeight { Bold, ExtraBold, Black }

/// <summary>How a text is set. Sizes are canvas units.</summary>
public readonly record struct TextStyle(float Size)
{
    public FontWeight Weight { get; init; } = FontWeight.Bold;
    public Color Color { get; init; } = Color.White;

    /// <summary>Width of the outline; the house style is 8 % of the size, 0 on panels.</summary>
    public float Outline { get; init; }

    public Color OutlineColor { get; init; } = new(0x1c, 0x12, 0x28);

    /// <summary>How far the shadow falls straight down.</summary>
    public float Shadow { get; init; }

    public TextAlign Align { get; init; } = TextAlign.Centre;

    /// <summary>Lines break at this width; 0 means never.</summary>
    public float WrapWidth { get; init; }

    /// <summary>Slant of the letters, for critical damage.</summary>
    public float Slant { get; init; }
}

/// <summary>
/// Draws in the order of the calls. Everything is centred on the origin of its placement and sized in that placement's
/// units. Tints are plain (not premultiplied) colours.
/// </summary>
public interface IPainter
{
    /// <param name="flash">0 = as drawn, 1 = white but for the outlines.</param>
    void Draw(Sprite sprite, in Placement at, Vector2 size, Color tint, float flash = 0);

    /// <summary>Keeps the borders of <see cref="Sprite.Borders"/> at their native size times <paramref name="borderScale"/>.</summary>
    void DrawSliced(Sprite sprite, in Placement at, Vector2 size, Color tint, float borderScale = 1);

    /// <summary>Draws only a part of the picture, in its place: the rectangle runs from 0 to 1, y down.</summary>
    void DrawPart(Sprite sprite, in Placement at, Vector2 size, Vector4 part, Color tint);

    /// <summary>Draws a clockwise sector from the top; 1 is the whole picture.</summary>
    void DrawRadial(Sprite sprite, in Placement at, Vector2 size, float amount, Color tint);

    void Fill(in Placement at, Vector2 size, Color color);

    /// <summary>A dark cover with a clear circle: <paramref name="hole"/> is x, y, radius, soft edge in the placement's units.</summary>
    /// <param name="stretch">Pulls the circle apart to a rectangle with round corners: so far to each side.</param>
    void FillWithHole(in Placement at, Vector2 size, Vector4 hole, Vector2 stretch, Color color);

    /// <summary>
    /// A text in its box, centred on the placement. Knows the tags &lt;br&gt; and &lt;color=#RRGGBB&gt;..&lt;/color&gt;.
    /// Lines and pieces stand where <see cref="TextLayout"/> says, in the typefaces of <see cref="Fonts"/>.
    /// </summary>
    void Text(string text, in Placement at, Vector2 box, in TextStyle style, float alpha = 1);

    /// <summary>Cuts off what is drawn outside, until <see cref="PopClip"/>. Clips nest.</summary>
    void PushClip(in Placement at, Vector2 size);

    void PopClip();
}
