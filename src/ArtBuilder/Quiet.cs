using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace AshBastion.ArtBuilder;

/// <summary>
/// What stands and lies about is drawn like everything else, but must not be taken for what attacks: it is shown a quarter
/// duller and darker, with a thinner outline, and none of it is red. Red on the floor means danger.
/// </summary>
static partial class Quiet
{
    const string Ink = "1c1228";
    const float Less = 0.75f, Thin = 0.7f, Dull = 0.4f;

    public static string Tone(string path, string svg)
    {
        bool stands = path.Contains("/prop-");
        if (!path.StartsWith("world/", StringComparison.Ordinal) || !stands && !path.Contains("/decal-"))
        {
            return svg;
        }
        if (stands)
        {
            svg = Outlines().Replace(svg, m => m.Groups[1].Value + (Thin * float.Parse(m.Groups[2].Value, CultureInfo.InvariantCulture)).ToString("0.##", CultureInfo.InvariantCulture));
        }
        return Colours().Replace(svg, m => "#" + Other(m.Groups[1].Value, stands ? Less : 0.9f));
    }

    static string Other(string colour, float light)
    {
        if (colour.Equals(Ink, StringComparison.OrdinalIgnoreCase))
        {
            return colour;
        }
        SKColor.Parse(colour).ToHsv(out float hue, out float saturation, out float value);
        bool red = hue is < 16 or > 335 && saturation > 40;
        return SKColor.FromHsv(hue, saturation * (red ? Dull : Less), value * light).ToString()[3..];
    }

    [GeneratedRegex($"(stroke=\"#{Ink}\" stroke-width=\")([0-9.]+)")]
    private static partial Regex Outlines();

    [GeneratedRegex("#([0-9a-fA-F]{6})\\b")]
    private static partial Regex Colours();
}
