using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;

namespace AshBastion.Game;

/// <summary>
/// Texts in the player's language. A screen writes its sentences in English, <c>Texts.Say("Not enough gems")</c> or
/// <c>Texts.Say($"Buy {count} for {price}")</c>; their translations are a row in "assets/texts/sentences.csv".
/// </summary>
public static partial class Texts
{
    // One row a sentence: English, then the other languages in the order of LocalizationSystem.Language.
    static Dictionary<string, string[]>? rows;

    public static bool IsEnglish => LocalizationSystem.language == LocalizationSystem.Language.English;

    /// <summary>The text of a key of "localization.csv". A missing one is an empty label for a player, and a fault in a test.</summary>
    public static string Of(string key) => LocalizationSystem.GetLocalizedValue(key) is var text && text.Length == 0 && World.ThrowErrors
        ? throw new KeyNotFoundException($"localization.csv has no \"{key}\".") : text;

    /// <summary>
    /// The player's language for an English text of a table, the server or the code; English where nobody translated it.
    /// Its numbers do not matter: "Speed +25%" is found as "Speed +{0}%".
    /// </summary>
    public static string Say(string? english)
    {
        if (IsEnglish || string.IsNullOrEmpty(english))
        {
            return english ?? "";
        }
        string sentence = english.Trim();
        if (Find(sentence) is not { } text)
        {
            var numbers = new List<string>();
            string pattern = Pattern(sentence, numbers);
            if (numbers.Count == 0 || Find(pattern) is not { } translated)
            {
                return english;
            }
            text = Fill(translated, numbers);
        }
        return sentence.Length == english.Length ? text : english.Replace(sentence, text);      // with the blanks around it
    }

    /// <summary>
    /// A sentence with values in it: numbers, and names or times, which are said in the player's language too. A
    /// translation may change their order.
    /// </summary>
    public static string Say(Sentence sentence)
    {
        string english = sentence.ToString();
        return IsEnglish ? english
            : Find(sentence.Pattern) is { } text ? Fill(text, sentence.Values)
            : Say(english) is var whole && whole != english ? whole
            : Fill(sentence.Pattern, sentence.Values);
    }

    /// <summary>A name in capitals: Turkish has two kinds of I.</summary>
    public static string Capitals(string english) => LocalizationSystem.language == LocalizationSystem.Language.Turkish
        ? Say(english).Replace('i', 'İ').Replace('ı', 'I').ToUpperInvariant() : Say(english).ToUpperInvariant();

    public static string NameOf(Stage stage) => Named($"map_{stage.stageID}_name", stage.name);

    public static string DescriptionOf(Stage stage) => Named($"map_{stage.stageID}_desc", stage.stageDescription);

    // The server writes English.
    static string Named(string key, string? english) => !IsEnglish && LocalizationSystem.GetLocalizedValue(key) is { Length: > 0 } text ? text : english ?? "";

    /// <summary>An English text with its numbers taken out: {0}, {1} and so on stand in their places.</summary>
    public static string Pattern(string english, List<string> numbers) => Digits.Replace(english, match =>
    {
        numbers.Add(match.Value);
        return $"{{{numbers.Count - 1}}}";
    });

    static string? Find(string english) =>
        (rows ??= ReadRows()).TryGetValue(Plain(english), out string[]? row) ? row.ElementAtOrDefault((int)LocalizationSystem.language) : null;

    static string Plain(string english) => english.Replace('\'', '’');

    static Dictionary<string, string[]> ReadRows()
    {
        var read = new Dictionary<string, string[]>();
        foreach (string[] row in (string[][])[.. Cells("sentences"), .. Cells("content"), .. Cells("localization").Select(row => row[1..])])
        {
            read.TryAdd(Plain(row[0]), row);
        }
        return read;
    }

    static IEnumerable<string[]> Cells(string table) =>
        Table.Cells(Resources.Load<string>(table) ?? "").Skip(1).Select(row => Array.ConvertAll(row, cell => cell.Replace("\\n", "\n")));

    static string Fill(string pattern, List<string> values) => Hole.Replace(pattern, match =>
        int.Parse(match.ValueSpan[1..^1]) is var i && i >= values.Count ? match.Value
        : Say(values[i]) is var value && value != values[i] ? value : WithSigns(value));

    /// <summary>A number with the signs of the player's language, such as a price.</summary>
    public static string Number(double value, string format = "#,0.##") => WithSigns(value.ToString(format, System.Globalization.CultureInfo.InvariantCulture));

    /// <summary>"25,000.5" with the signs of the language: "25.000,5" in German. Versions and dates stay as they are.</summary>
    static string WithSigns(string value)
    {
        var (group, point) = LocalizationSystem.NumberSigns;
        return point == '.' ? value : Digits.Replace(value, match => Amount.IsMatch(match.Value)
            ? string.Create(match.Length, (match.Value, group, point), static (to, from) =>
            {
                for (int i = 0; i < to.Length; i++)
                {
                    to[i] = from.Value[i] switch { ',' => from.group, '.' => from.point, var digit => digit };
                }
            })
            : match.Value);
    }

    // Sizes and colours in tags belong to the text.
    [GeneratedRegex(@"(?<!</?[a-z][^<>]*)\d+(?:[.,]\d+)*")]
    static partial Regex Digits { get; }

    [GeneratedRegex(@"^(\d{1,3}(,\d{3})+|\d+)(\.\d+)?$")]
    static partial Regex Amount { get; }

    [GeneratedRegex(@"\{\d\}")]
    static partial Regex Hole { get; }
}

/// <summary>What the compiler makes of $"..." for <see cref="Texts.Say(Sentence)"/>: the sentence with {0}, {1} in place of its values.</summary>
[InterpolatedStringHandler]
public readonly struct Sentence(int literalLength, int formattedCount)
{
    readonly StringBuilder pattern = new(literalLength + 3 * formattedCount);

    public List<string> Values { get; } = new(formattedCount);

    public string Pattern => pattern.ToString();

    /// <summary>The English sentence.</summary>
    public override string ToString()
    {
        var text = new StringBuilder(Pattern);
        for (int i = 0; i < Values.Count; i++)
        {
            text.Replace($"{{{i}}}", Values[i]);
        }
        return text.ToString();
    }

    public void AppendLiteral(string text) => pattern.Append(text);

    public void AppendFormatted<T>(T value, string? format = null)
    {
        pattern.Append('{').Append(Values.Count).Append('}');
        Values.Add(value is IFormattable number ? number.ToString(format, System.Globalization.CultureInfo.InvariantCulture) : value?.ToString() ?? "");
    }
}
