using Microsoft.Xna.Framework;
using SkiaSharp;

namespace AshBastion.Engine;

/// <summary>
/// Pictures of letters, with outlines of any width. Japanese and Chinese letters come from the fonts of the player's
/// system, since they would make the program many times as large.
/// </summary>
static class Glyphs
{
    /// <summary>Canvas units of a letter's picture for the font's size, and the room around it.</summary>
    public const float Em = 64, Margin = 20;

    static readonly Dictionary<(int Letter, FontWeight Weight, int Outline), Picture?> known = [];
    static readonly SKTypeface?[] faces = new SKTypeface?[3];
    static List<SKTypeface>? system;
    static Han? shown;

    /// <param name="outline">Width of the outline in hundredths of the font's size; 0 = the letter itself.</param>
    public static Picture? Get(int letter, FontWeight weight, int outline)
    {
        if (shown != Fonts.Han)
        {
            shown = Fonts.Han;
            known.Clear();
            system = null;
        }
        if (!known.TryGetValue((letter, weight, outline), out Picture? picture))
        {
            known[(letter, weight, outline)] = picture = Make(letter, weight, outline);
        }
        return picture;
    }

    static Picture? Make(int letter, FontWeight weight, int outline)
    {
        float bolder = 0;
        SKTypeface face = faces[(int)weight] ??= SKTypeface.FromData(SKData.CreateCopy(Fonts.File(weight)));
        if (!Fonts.Has(letter))
        {
            SKTypeface? other = (system ??= [.. SystemFonts(Fonts.Han)]).Find(f => new SKFont(f).ContainsGlyph(letter));
            if (other is null)
            {
                Log.Once("warning", "This system has no font with all letters of the chosen language; install one, such as Noto Sans CJK.");
            }
            face = other ?? face;
            bolder = 0.04f * Em; // system fonts are mostly thin beside Inter Bold
        }
        using var font = new SKFont(face, Em);
        font.LinearMetrics = font.Subpixel = true;
        font.Hinting = SKFontHinting.None;
        SKPath? path = font.GetGlyphPath(font.GetGlyph(letter));
        if (path is null || path.IsEmpty)
        {
            return null;
        }
        var size = new Vector2(Fonts.Advance(weight, letter) * Em + 2 * Margin, (Fonts.Ascent + Fonts.Descent) * Em + 2 * Margin);
        return new Picture(size, canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, StrokeWidth = bolder + outline * 0.02f * Em };
            paint.Style = paint.StrokeWidth > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            canvas.Translate(Margin, Margin + Fonts.Ascent * Em);
            canvas.DrawPath(path, paint);
        })
        { IsLetter = true };
    }

    /// <summary>Those of the language come first: the others' have most of its letters in foreign shapes, and the rest would come from a second font.</summary>
    static IEnumerable<SKTypeface> SystemFonts(Han han)
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders = [Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/usr/share/fonts", "/usr/local/share/fonts", home + "/.local/share/fonts", home + "/.fonts", "/System/Library/Fonts", "/Library/Fonts"];
        string[] own = han switch
        {
            Han.Simplified => ["NotoSansSC", "msyhbd", "msyh", "Hiragino Sans GB", "PingFang"],
            Han.Traditional => ["NotoSansTC", "msjhbd", "msjh", "PingFang", "STHeiti Medium"],
            _ => ["シック W6"],         // of a Mac; the letters before these can be spelled in two ways
        };
        int inCollection = han switch { Han.Simplified => 2, Han.Traditional => 3, _ => 0 };
        string[] names = [.. own, "NotoSansCJK", "NotoSansJP", "NotoSansSC", "SourceHanSans", "YuGothB", "msyhbd", "msyh", "msjh", "meiryo", "Hiragino Sans GB", "PingFang", "wqy", "ipag", "TakaoGothic", "DroidSansFallback", "Arial Unicode"];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        List<string> files = [.. folders.Where(f => f != "" && Directory.Exists(f)).SelectMany(f => Directory.EnumerateFiles(f, "*.*", options))
            .Where(f => Path.GetExtension(f).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")];
        foreach (string name in names)
        {
            foreach (string file in files.Where(f => Path.GetFileName(f).Contains(name, StringComparison.OrdinalIgnoreCase)).OrderBy(f => !f.Contains("Bold")))
            {
                if ((SKTypeface.FromFile(file, name == "NotoSansCJK" ? inCollection : 0) ?? SKTypeface.FromFile(file)) is { } face)
                {
                    yield return Bold(face);
                }
            }
        }
    }

    /// <summary>A file that holds all weights shows its thinnest, unless it is asked for another. Windows has brought such ones since 2025.</summary>
    static SKTypeface Bold(SKTypeface face)
    {
        var weight = SKFourByteTag.Parse("wght");
        return face.VariationDesignParameters.Any(axis => axis.Tag == weight)
            ? face.Clone([new SKFontVariationPositionCoordinate { Axis = weight, Value = 700 }]) ?? face
            : face;
    }
}
