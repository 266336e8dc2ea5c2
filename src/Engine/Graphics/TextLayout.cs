using System.Globalization;
using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A piece of a line in one colour. X counts from the line's left end; no colour = the style's.</summary>
public readonly record struct TextRun(string Text, float X, Color? Color);

public sealed class TextLine
{
    public List<TextRun> Runs { get; } = [];
    public float Width { get; internal set; }
}

/// <summary>
/// Where the letters of a text stand: lines, broken at a width, and pieces of one colour. The same for measuring without a
/// window and for drawing, so that a text takes the room that was measured.
/// </summary>
public sealed class TextLayout
{
    /// <summary>What no line begins or ends with in Chinese and Japanese.</summary>
    const string NeverFirst = "、。，．,.・：；:;？！?!ー～…」』）】》〉〕)%々ぁぃぅぇぉっゃゅょァィゥェォッャュョ", NeverLast = "「『（【《〈〔";

    const int Most = 4000;

    readonly record struct Key(string Text, float Size, FontWeight Weight, float Wrap);

    static readonly Dictionary<Key, TextLayout> known = new(Most);
    static readonly TextLayout anyNumber = new("0", 1, FontWeight.Black, 0);

    public List<TextLine> Lines { get; } = [];

    /// <summary>Widest line, and all lines' height.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Base line of a line, counted downward from the top of the text.</summary>
    public static float BaseLine(int line, float size) => (line * Fonts.LineHeight + Fonts.Ascent) * size;

    public static TextLayout Of(string text, in TextStyle style) => Of(text, style.Size, style.Weight, style.WrapWidth);

    /// <summary>For use at once: all numbers share one layout, which the next one changes.</summary>
    /// <param name="wrap">Lines break at this width; 0 means never.</param>
    public static TextLayout Of(string text, float size, FontWeight weight, float wrap)
    {
        if (OfNumber(text, size, weight) is { } number)
        {
            return number;
        }
        var key = new Key(text, size, weight, wrap);
        if (!known.TryGetValue(key, out var layout))
        {
            if (known.Count >= Most)
            {
                known.Clear(); // times that run through thousands of values
            }
            known[key] = layout = Balanced(text, size, weight, wrap);
        }
        return layout;
    }

    /// <summary>A battle shows thousands of numbers, most of them once: to keep a layout for each would be garbage.</summary>
    static TextLayout? OfNumber(string text, float size, FontWeight weight)
    {
        float width = 0;
        foreach (char letter in text)
        {
            if (!char.IsAsciiDigit(letter) && letter is not (',' or '.' or '\u00a0'))     // "1,258", "1.258" or "1 258"
            {
                return null;
            }
            width += Fonts.Advance(weight, letter) * size;
        }
        anyNumber.Lines[0].Width = width;
        anyNumber.Lines[0].Runs[0] = new TextRun(text, 0, null);
        anyNumber.Size = new Vector2(width, Fonts.LineHeight * size);
        return anyNumber;
    }

    /// <summary>Lines of about the same length: no word stands alone in the last one.</summary>
    static TextLayout Balanced(string text, float size, FontWeight weight, float wrap)
    {
        var best = new TextLayout(text, size, weight, wrap);
        if (wrap <= 0 || best.Lines.Count is < 2 or > 4)
        {
            return best;
        }
        float low = wrap / 2, high = wrap;
        for (int i = 0; i < 5; i++)
        {
            float middle = (low + high) / 2;
            var narrower = new TextLayout(text, size, weight, middle);
            if (narrower.Lines.Count > best.Lines.Count || narrower.Size.X > wrap)
            {
                low = middle;
            }
            else
            {
                (best, high) = (narrower, middle);
            }
        }
        // Chinese and Japanese have no blanks: of the widths that give as few lines, the one that tears the fewest words.
        int roughness = Roughness(best);
        for (float wider = best.Size.X + size / 2; roughness > 0 && wider <= wrap; wider += size / 2)
        {
            var other = new TextLayout(text, size, weight, wider);
            if (other.Lines.Count == best.Lines.Count && Roughness(other) is int less && less < roughness)
            {
                (best, roughness) = (other, less);
            }
        }
        return best;
    }

    /// <summary>0 where all lines end with a sentence. A Japanese word mostly begins where hiragana end.</summary>
    static int Roughness(TextLayout layout)
    {
        int sum = 0;
        for (int i = 1; i < layout.Lines.Count; i++)
        {
            if (layout.Lines[i - 1].Runs is [.., { Text: [.., var last] }] && layout.Lines[i].Runs is [{ Text: [var first, ..] }, ..] && (last >= 0x2e80 || first >= 0x2e80))
            {
                sum += "。！？…".Contains(last) ? 0 : "、，：；".Contains(last) ? 1 : IsHiragana(last) && !IsHiragana(first) ? 2 : 4;
            }
        }
        return sum;

        static bool IsHiragana(char letter) => letter is >= '\u3041' and <= '\u309f';
    }

    TextLayout(string source, float size, FontWeight weight, float wrap)
    {
        var (text, colors) = ReadTags(source);
        int start = 0, gap = -1; // where the line begins, and where it may end
        float width = 0, widthAtGap = 0;
        for (int i = 0; i < text.Length;)
        {
            if (text[i] == '\n')
            {
                AddLine(i, width);
                (start, width, gap) = (++i, 0, -1);
                continue;
            }
            int letter = LetterAt(text, i);
            float advance = Fonts.Advance(weight, letter) * size;
            if (letter == ' ' && !IsBeforeUnit(text, i))
            {
                (gap, widthAtGap) = (i, width);
            }
            else if (wrap > 0 && gap >= 0 && width + advance > wrap + 0.01f)
            {
                AddLine(gap, widthAtGap);
                start = i = text[gap] == ' ' ? gap + 1 : gap;
                (width, gap) = (0, -1);
                continue;
            }
            width += advance;
            i += LengthOf(letter);
            if (letter is >= 0x2e80 and < 0xffe0 && !NeverLast.Contains((char)letter) && !(i < text.Length && NeverFirst.Contains(text[i])))
            {
                (gap, widthAtGap) = (i, width); // Chinese and Japanese break nearly anywhere
            }
        }
        AddLine(text.Length, width);
        Size = new Vector2(Lines.Max(l => l.Width), Lines.Count * Fonts.LineHeight * size);

        void AddLine(int end, float lineWidth)
        {
            var line = new TextLine { Width = lineWidth };
            float x = 0;
            for (int from = start, to = start; from < end; from = to)
            {
                float runWidth = 0;
                while (to < end && colors[to] == colors[from])
                {
                    int letter = LetterAt(text, to);
                    runWidth += Fonts.Advance(weight, letter) * size;
                    to += LengthOf(letter);
                }
                line.Runs.Add(new TextRun(text[from..to], x, colors[from]));
                x += runWidth;
            }
            Lines.Add(line);
        }
    }

    static int LetterAt(string text, int i) => char.IsSurrogatePair(text, i) ? char.ConvertToUtf32(text, i) : text[i];

    static int LengthOf(int letter) => letter > 0xffff ? 2 : 1;

    /// <summary>The text without its tags, and the colour of each letter.</summary>
    static (string Text, List<Color?> Colors) ReadTags(string source)
    {
        var text = new System.Text.StringBuilder(source.Length);
        var colors = new List<Color?>(source.Length);
        Color? color = null;
        for (int i = 0; i < source.Length;)
        {
            char letter = source[i];
            if (letter == '<' && Tag(source, i, color, out int length, out bool isBreak, out var newColor))
            {
                i += length;
                if (!isBreak)
                {
                    color = newColor;
                    continue;
                }
                letter = '\n';
            }
            else
            {
                i++;
            }
            if (letter != '\r')
            {
                text.Append(letter);
                colors.Add(color);
            }
        }
        return (text.ToString(), colors);
    }

    /// <summary>"5 s" stays together.</summary>
    static bool IsBeforeUnit(string text, int blank) =>
        blank > 0 && char.IsAsciiDigit(text[blank - 1]) && blank + 1 < text.Length && text[blank + 1] == 's'
        && (blank + 2 == text.Length || !char.IsLetter(text[blank + 2]));

    static bool Tag(string text, int at, Color? current, out int length, out bool isBreak, out Color? color)
    {
        (length, isBreak, color) = (0, false, null);
        int end = text.IndexOf('>', at);
        if (end < 0)
        {
            return false;
        }
        var tag = text.AsSpan(at + 1, end - at - 1);
        length = end - at + 1;
        if (tag is "br" or "br/")
        {
            return isBreak = true;
        }
        if (tag is "/color")
        {
            return true;
        }
        if (tag is "/size" || tag.StartsWith("size="))
        {
            color = current;        // a text has one size, chosen by its screen
            return true;
        }
        if (tag.StartsWith("color=#") && tag.Length >= 13 && int.TryParse(tag.Slice(7, 6), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out int rgb))
        {
            color = Colors.Rgb(rgb);
            return true;
        }
        color = tag switch
        {
            "color=red" => Colors.Rgb(0xff6a5a), // pure red cannot be read on the panels
            "color=white" => Color.White,
            "color=green" => Colors.Rgb(0x6be04a),
            "color=yellow" => Colors.Rgb(0xffd84a),
            "color=purple" => Colors.Rgb(0xd27bff),
            _ => null,
        };
        return color is not null;
    }
}
