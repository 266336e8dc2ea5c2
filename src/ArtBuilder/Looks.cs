/*
 * Reads the list of colour variants and applies one to the text of an SVG. A variant either turns
 * the hues by some degrees or exchanges named colours; Read makes the records, and Recolour sends
 * each colour it finds through Other.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace AshBastion.ArtBuilder;

/// <summary>A drawing in other colours, under its path with "~2" or "~3" behind it.</summary>
sealed partial record Looks(string Path, string Of, float Turn, Dictionary<string, string> Exchange)
{
    /// <summary>Eyes, teeth, mouth, ink, the light of the fires, and the reds that warn: they mean the same on everybody.</summary>
    static readonly HashSet<string> kept =
    [
        "1c1228", "4a1436", "fff7b0", "f2b53a", "8a1230", "fff6d0", "fffdf0", "f4e6c6", "ffae57", "ff4f7a", "ff5a3a", "e8202e",
    ];

    /// <summary>
    /// The first look gets the number 2: "hero = 40 | aa0000&gt;00aa00" gives "hero~2", turned by
    /// 40 degrees, and "hero~3", with one colour exchanged. The colour before "&gt;" must be in
    /// small letters, as Recolour looks it up that way.
    /// </summary>
    public static IEnumerable<Looks> Read(string file)
    {
        foreach (string line in File.ReadLines(file).Where(l => l.Contains('=') && !l.StartsWith('#')))
        {
            string[] sides = line.Split('=', StringSplitOptions.TrimEntries);
            string[] looks = sides[1].Split('|', StringSplitOptions.TrimEntries);
            for (int i = 0; i < looks.Length; i++)
            {
                var exchange = new Dictionary<string, string>();
                float turn = 0;
                if (looks[i].Contains('>'))
                {
                    exchange = looks[i].Split(' ').Select(pair => pair.Split('>')).ToDictionary(pair => pair[0], pair => pair[1]);
                }
                else
                {
                    turn = float.Parse(looks[i], CultureInfo.InvariantCulture);
                }
                yield return new Looks($"{sides[0]}~{i + 2}", sides[0], turn, exchange);
            }
        }
    }

    public string Recolour(string svg) => Colours().Replace(svg, m => "#" + Other(m.Groups[1].Value.ToLowerInvariant()));

    string Other(string colour)
    {
        if (Turn == 0)
        {
            return Exchange.GetValueOrDefault(colour, colour);
        }
        SKColor.Parse(colour).ToHsl(out float hue, out float saturation, out float light);
        // Near-greys, very dark and very light colours stay as they are. Adding 360 keeps a turn
        // to the left positive: hue 20 with turn -50 gives 330. The text form is "#ffrrggbb", so
        // the first three characters are cut off.
        return kept.Contains(colour) || saturation < 12 || light is < 14 or > 95
            ? colour
            : SKColor.FromHsl((hue + Turn + 360) % 360, saturation, light).ToString()[3..];
    }

    [GeneratedRegex("#([0-9a-fA-F]{6})\\b")]
    private static partial Regex Colours();
}
