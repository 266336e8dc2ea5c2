using System.Text;
using System.Text.RegularExpressions;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Reads the text table as the game does and looks for what a translator or a quick edit gets wrong.</summary>
public sealed partial class TextTableTests
{
    const float Longer = 4f / 3;        // how much wider than English a text may be
    const float ShortTexts = 3.1f;      // or this much, about five letters, which helps "Bag" and "Go"

    static readonly string[] Languages = ["en", "jp", "ch", "br", "tc", "ru", "sp", "gr", "pl", "it", "tr", "fr"];

    // What these sets lack is a letter of another language.
    static readonly Dictionary<string, Encoding> Asian = MakeAsian();

    // Letters besides a to z, and signs of one language only.
    static readonly Dictionary<string, string> Letters = new()
    {
        ["en"] = "éà",
        ["br"] = "áâãàçéêíóôõúº",
        ["sp"] = "áéíñóúüà¡¿",
        ["gr"] = "äöüßéà\u00a0",
        ["pl"] = "ąćęłńóśźżéà",
        ["it"] = "àèéìòù°",
        ["tr"] = "çğıöşüâîİ",
        ["fr"] = "àâæçéèêëîïôœùûüÿ\u00a0",
        ["ru"] = "абвгдеёжзийклмнопрстуфхцчшщъыьэюяS",
    };

    const string Anywhere = " .,:!?’-…0123456789+/%()\";";

    // Width of a letter in the game's font, in hundredths of its size. Wider alphabets count as 100.
    static readonly Dictionary<char, int> Widths = new (int Width, string Letters)[]
    {
        (25, " ijlìíîïıł’\u00a0"), (30, "!,.:;IÍÎİ¡"), (40, "frt"), (45, "-°г"), (50, "1ªº"), (55, "JLsxz?¿śşźżзтхэ"),
        (60, "7EFacehknouvyàáâãäçèéêëñòóôõöùúûüÿąćęńÈÉÊËĘŁаабвеёийклнопсучьяЁГЕ"), (65, "235689BPRSTZbdgpqßğŚŞŹŻБВЗРТУдрц"),
        (70, "04KXYКХЬЭЯъ"), (75, "ACDGHNUVÀÁÂÃÄÇÑÚÛÜĄĆĞŃАИЙЛНПСЧм"), (80, "OQÓÔÕÖДОЦЪфы…"), (85, "%wФшю"), (90, "MmæМЫж"),
        (95, "щ"), (105, "WШЩЮ"), (110, "Ж"),
    }.SelectMany(row => row.Letters.Distinct().Select(letter => (letter, row.Width))).DistinctBy(pair => pair.letter).ToDictionary();

    static readonly Dictionary<char, string> Endings = new() { ['.'] = ".。", ['!'] = "!！", ['?'] = "?？", ['…'] = "…", [':'] = ":：" };

    [GeneratedRegex(@"\{[^{}]*\}|<[^<>]*>|%[sd]")]
    static partial Regex Placeholder { get; }

    // Line breaks, clocks and what is the same in every alphabet.
    [GeneratedRegex(@"\\n|(?<=\}):(?=\{)|UTC|OpenGL|x(?=\{)")]
    static partial Regex Neutral { get; }

    [GeneratedRegex("^\"[^\"]*\"(,\"[^\"]*\")+$")]
    static partial Regex Line { get; }

    [Fact]
    public void TableIsSound()
    {
        string text = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Content", "texts", "localization.csv"));
        var faults = new List<string>();
        if (text.Contains('\r'))
        {
            faults.Add("lines end with a line feed alone");
        }

        string[] lines = text.TrimEnd('\n').Split('\n');
        if (lines[0] != $"\"key\",{string.Join(",", Languages.Select(l => $"\"{l}\""))}")
        {
            faults.Add("the header has other languages");
        }

        var keys = new HashSet<string>();
        foreach (string line in lines.Skip(1))
        {
            string[] cells = Line.IsMatch(line) ? line[1..^1].Split("\",\"") : [];
            if (cells.Length != Languages.Length + 1)
            {
                faults.Add($"not {Languages.Length + 1} cells in double quotes: {line}");
                continue;
            }
            if (!Regex.IsMatch(cells[0], "^[a-z0-9]+(_[a-z0-9]+)*$"))
            {
                faults.Add($"{cells[0]}: a key has small letters, digits and single underscores");
            }

            if (!keys.Add(cells[0]))
            {
                faults.Add($"{cells[0]}: this key stands there twice");
            }

            for (int i = 0; i < Languages.Length; i++)
            {
                foreach (string fault in Check(Languages[i], cells[i + 1], cells[1]))
                {
                    faults.Add($"{cells[0]} {Languages[i]}: {fault}: {cells[i + 1]}");
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(keys.Count > 200);
    }

    [Theory]
    [InlineData("sentences")]
    [InlineData("content")]
    public void EverySentenceHasItsTwelveLanguages(string table)
    {
        var faults = new List<string>();
        var rows = Table.Cells(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Content", "texts", table + ".csv")));
        Assert.Equal(Languages, rows[0]);
        foreach (string[] row in rows.Skip(1))
        {
            if (row.Length != Languages.Length)
            {
                faults.Add($"{row.Length} cells instead of {Languages.Length}: {row[0]}");
                continue;
            }
            for (int i = 0; i < Languages.Length; i++)
            {
                faults.AddRange(Check(Languages[i], row[i].Replace('\'', '’'), row[0], isSentence: true).Select(fault => $"{Languages[i]}: {fault}: {row[i]}"));
            }
        }
        faults.AddRange(rows.CountBy(row => row[0]).Where(count => count.Value > 1).Select(count => $"stands there twice: {count.Key}"));
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <param name="isSentence">Other lengths and endings are the translator's choice.</param>
    static IEnumerable<string> Check(string language, string text, string english, bool isSentence = false)
    {
        if (text.Trim() == "")
        {
            yield return "missing";
            yield break;
        }
        if (text != text.Trim(' ') || (text.Contains("  ") && !(isSentence && language == "en")))
        {
            yield return "blanks too many";
        }

        if (!Placeholders(text).SequenceEqual(Placeholders(english)))
        {
            yield return "placeholders or tags differ from English";
        }

        string plain = Placeholder.Replace(Neutral.Replace(text, ""), "");
        if (Strays(language, plain) is { Length: > 0 } strays)
        {
            yield return $"stray \"{strays}\"";
        }

        if (language == "fr" && Regex.IsMatch(plain, "[^\u00a0][!?:;]"))
        {
            yield return "no fixed blank before the sign";
        }

        if (language == "sp" && (plain.Count(c => c == '¡') != plain.Count(c => c == '!') || plain.Count(c => c == '¿') != plain.Count(c => c == '?')))
        {
            yield return "¡ or ¿ is missing";
        }

        if (language != "en" && text == english && english.Count(c => c == ' ') > 2)
        {
            yield return "still English";
        }

        if (isSentence)
        {
            yield break;
        }

        if (Endings.TryGetValue(english[^1], out string? endings) && !endings.Contains(text[^1]))
        {
            yield return "ends otherwise than English";
        }

        if (Width(text) > Math.Max(Width(english) * Longer, Width(english) + ShortTexts))
        {
            yield return "too long";
        }
    }

    static IEnumerable<string> Placeholders(string text) => Placeholder.Matches(text).Select(m => m.Value).Order(StringComparer.Ordinal);

    static float Width(string text) => Placeholder.Replace(text, "00").Sum(letter => Widths.GetValueOrDefault(letter, 100)) / 100f;

    static string Strays(string language, string text)
    {
        if (Asian.TryGetValue(language, out Encoding? set))
        {
            return string.Concat(text.Where(letter => set.GetString(set.GetBytes([letter])) != letter.ToString() || ",!?;:'’".Contains(letter)));
        }

        string known = Letters[language] + (language == "ru" ? "" : "abcdefghijklmnopqrstuvwxyz");
        return string.Concat(text.Where(letter => !known.Contains(letter) && !known.Contains(char.ToLowerInvariant(letter)) && !Anywhere.Contains(letter)));
    }

    static Dictionary<string, Encoding> MakeAsian()
    {
        Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);
        return new() { ["jp"] = Encoding.GetEncoding("shift_jis"), ["ch"] = Encoding.GetEncoding("gb2312"), ["tc"] = Encoding.GetEncoding("big5") };
    }
}
