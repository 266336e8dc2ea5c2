using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Something that a canvas draws in the rectangle of its object.</summary>
public abstract class Graphic : Component
{
    Element? element;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    public Color Color { get; set; } = Color.White;

    /// <summary>
    /// Pictures let clicks through, so that decoration never covers a button. Covers, backgrounds and popup frames stop them.
    /// </summary>
    public bool BlocksInput { get; set; }

    /// <summary>Every visit to its scene comes to show it: it is rasterised in advance, however large it is.</summary>
    public bool IsExpected { get; set; }

    public float Alpha
    {
        get => Color.A / 255f;
        set => Color = Color.WithAlpha(value);
    }

    /// <param name="at">Middle of the rectangle.</param>
    /// <param name="alpha">Of the groups above.</param>
    public abstract void Paint(IPainter painter, in Placement at, Vector2 size, float alpha);

    /// <summary>What may be drawn on, round the same middle.</summary>
    public virtual Vector2 DrawnSize(Vector2 size) => size;

    protected Color Tint(float alpha) => alpha >= 1 ? Color : Color.WithAlpha(Color.A / 255f * alpha);
}

public static class Colors
{
    public static Color WithAlpha(this Color c, float alpha) =>
        new(c.R, c.G, c.B, (byte)Math.Clamp(MathF.Round(alpha * 255), 0, 255));

    /// <summary>0xRRGGBB.</summary>
    public static Color Rgb(int rgb, float alpha = 1) => new Color((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, (byte)255).WithAlpha(alpha);
}

public enum FillKind
{
    /// <summary>The whole picture, whatever the amount.</summary>
    None,
    FromLeft, FromRight, FromBottom, FromTop,

    /// <summary>Clockwise from the top.</summary>
    Radial,
}

/// <summary>A picture. Nothing is drawn without a sprite.</summary>
public sealed class Image : Graphic
{
    float fillAmount = 1;

    public Sprite? Sprite { get; set; }
    public FillKind Fill { get; set; }

    /// <summary>0 to 1; other values are clamped.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set => fillAmount = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
    }

    /// <summary>0 = as drawn, 1 = white but for the outlines.</summary>
    public float Flash { get; set; }

    /// <summary>Size of the nine-slice borders; 1 is the drawn size.</summary>
    public float BorderScale { get; set; } = 1;

    /// <summary>Keeps the picture's proportions inside the rectangle.</summary>
    public bool KeepsProportions { get; set; }

    /// <summary>By how much a pressed button pushes the upper edge down.</summary>
    internal float Pressed { get; set; }

    /// <summary>The size at which <see cref="SetNativeSize"/> shows a picture, beside its own: smaller in a small cell.</summary>
    public float NativeScale { get; set; } = 1;

    public void SetNativeSize()
    {
        if (Sprite is not null)
        {
            Element.Size = Sprite.Size * NativeScale;
        }
    }

    public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
    {
        if (Sprite is not { } sprite || size.X <= 0 || size.Y <= 0)
        {
            return;
        }
        var color = Tint(alpha);
        var place = at;
        if (Pressed > 0)
        {
            size.Y -= Pressed;
            place = at.Moved(0, -Pressed / 2);
        }
        if (KeepsProportions && sprite.Size.X > 0 && sprite.Size.Y > 0)
        {
            size = sprite.Size * Math.Min(size.X / sprite.Size.X, size.Y / sprite.Size.Y);
        }
        bool sliced = sprite.Borders != Vector4.Zero;
        float f = fillAmount;
        if (Fill == FillKind.None || f >= 1)
        {
            if (sliced)
            {
                painter.DrawSliced(sprite, place, size, color, BorderScale);
            }
            else
            {
                painter.Draw(sprite, place, size, color, Flash);
            }
        }
        else if (f <= 0)
        {
        }
        else if (Fill == FillKind.Radial)
        {
            painter.DrawRadial(sprite, place, size, f, color);
        }
        else
        {
            var part = Fill switch
            {
                FillKind.FromLeft => new Vector4(0, 0, f, 1),
                FillKind.FromRight => new Vector4(1 - f, 0, 1, 1),
                FillKind.FromTop => new Vector4(0, 0, 1, f),
                _ => new Vector4(0, 1 - f, 1, 1),
            };
            if (!sliced)
            {
                painter.DrawPart(sprite, place, size, part, color);
                return;
            }
            var (low, high) = (new Vector2(part.X, part.Y), new Vector2(part.Z, part.W));
            var middle = (low + high) / 2 - new Vector2(0.5f, 0.5f);
            painter.PushClip(place.Moved(middle.X * size.X, -middle.Y * size.Y), (high - low) * size);
            painter.DrawSliced(sprite, place, size, color, BorderScale);
            painter.PopClip();
        }
    }
}

/// <summary>A plain rectangle in <see cref="Graphic.Color"/>, with a clear circle or rounded rectangle in it where one is set.</summary>
public sealed class Cover : Graphic
{
    /// <summary>Middle (from the middle of the rectangle, y up), radius and soft edge in canvas units; radius 0 = no hole.</summary>
    public Vector4 Hole { get; set; }

    /// <summary>How far the circle is pulled apart to each side: then it is a rectangle with round corners.</summary>
    public Vector2 Stretch { get; set; }

    public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
    {
        if (Hole.Z > 0)
        {
            painter.FillWithHole(at, size, Hole, Stretch, Tint(alpha));
        }
        else
        {
            painter.Fill(at, size, Tint(alpha));
        }
    }

    /// <summary>A click there reaches what lies behind.</summary>
    public bool IsOpenAt(Vector2 world)
    {
        var away = Object.InverseTransformPoint(world) - Element.Centre - new Vector2(Hole.X, Hole.Y);
        away = Vector2.Max(away, -away);
        return Hole.Z > 0 && Vector2.Max(Vector2.Zero, away - Stretch).LengthSquared() < Hole.Z * Hole.Z;
    }

    /// <summary>Opens the hole over a rectangle of the world.</summary>
    public void OpenOver(Vector2 low, Vector2 high)
    {
        const float Corner = 36, Margin = 8;
        (low, high) = (Object.InverseTransformPoint(low) - Element.Centre, Object.InverseTransformPoint(high) - Element.Centre);
        var half = (high - low) / 2 + new Vector2(Margin);
        float radius = Math.Min(Corner, Math.Min(half.X, half.Y));
        Hole = new Vector4((low + high) / 2, radius, 6);
        Stretch = half - new Vector2(radius);
    }
}

public enum TextRow { Top, Middle, Bottom }

/// <summary>A text. Knows the tags &lt;br&gt; and &lt;color=#RRGGBB&gt;..&lt;/color&gt;.</summary>
public class Label : Graphic
{
    string text = "";
    float size = 30;
    FontWeight weight = FontWeight.Bold;
    bool wraps, shrinks, autoSize;

    // What the shown size was found for.
    string? fittedText;
    Vector2 fittedBox;
    float fittedSize;

    public string Text
    {
        get => text;
        set => text = value ?? "";
    }

    /// <summary>Size of the letters.</summary>
    public float FontSize { get => size; set { size = value; fittedText = null; } }

    public FontWeight Weight { get => weight; set { weight = value; fittedText = null; } }

    /// <summary>Lines break at the width of the rectangle.</summary>
    public bool Wraps { get => wraps; set { wraps = value; fittedText = null; } }

    /// <summary>The letters get smaller, down to half the size, where the text is too long for the rectangle.</summary>
    public bool Shrinks { get => shrinks; set { shrinks = value; fittedText = null; } }

    /// <summary>The letters take the largest size, up to <see cref="FontSize"/>, that fits the rectangle.</summary>
    public bool AutoSize { get => autoSize; set { autoSize = value; fittedText = null; } }

    public TextAlign Align { get; set; } = TextAlign.Centre;
    public TextRow Row { get; set; } = TextRow.Middle;

    /// <summary>Outline and shadow as parts of the letters' size.</summary>
    public float Outline { get; set; }
    public float Shadow { get; set; }
    public Color OutlineColor { get; set; } = Colors.Rgb(0x1c1228);

    /// <summary>Width of the text on one line (its own breaks apart), at the full size.</summary>
    public float PreferredWidth => TextLayout.Of(text, size, weight, 0).Size.X;

    /// <summary>Height of the text at the full size, broken at the width of the rectangle where it wraps.</summary>
    public float PreferredHeight => TextLayout.Of(text, size, weight, wraps ? Element.Size.X : 0).Size.Y;

    /// <summary>The size of the letters as they are shown.</summary>
    public float ShownSize
    {
        get
        {
            var box = Element.Size;
            if (!shrinks && !autoSize || box.X <= 0)
            {
                return size;
            }
            if (!ReferenceEquals(fittedText, text) || fittedBox != box)
            {
                (fittedText, fittedBox, fittedSize) = (text, box, Fit(box));
            }
            return fittedSize;
        }
    }

    float Fit(Vector2 box)
    {
        float least = size * (autoSize ? 0.2f : 0.5f);
        if (!wraps)
        {
            var all = TextLayout.Of(text, size, weight, 0).Size;
            float fit = all.X > box.X ? box.X / all.X : 1;
            return Math.Max(least, size * (autoSize && all.Y > box.Y ? Math.Min(fit, box.Y / all.Y) : fit));
        }
        float now = size;
        for (; now > least; now *= 0.94f)
        {
            var all = TextLayout.Of(text, now, weight, box.X).Size;
            if (all.X <= box.X + 0.5f && (all.Y <= box.Y + 0.5f || box.Y <= 0))
            {
                break;
            }
        }
        return now;
    }

    public override Vector2 DrawnSize(Vector2 size) => size + new Vector2(400, 200); // letters may hang over their box

    public override void Paint(IPainter painter, in Placement at, Vector2 box, float alpha)
    {
        if (text.Length == 0)
        {
            return;
        }
        float shown = ShownSize;
        var style = new TextStyle(shown)
        {
            Weight = weight,
            Color = Color,
            Outline = Outline * shown,
            OutlineColor = OutlineColor,
            Shadow = Shadow * shown,
            Align = Align,
            WrapWidth = wraps ? box.X : 0,
        };
        if (Row == TextRow.Middle)
        {
            painter.Text(text, at, box, style, alpha);
            return;
        }
        float free = (box.Y - TextLayout.Of(text, shown, weight, style.WrapWidth).Size.Y) / 2;
        painter.Text(text, at.Moved(0, Row == TextRow.Top ? free : -free), box, style, alpha);
    }
}
