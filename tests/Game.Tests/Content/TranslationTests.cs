using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Names every English text that players of another language would read.</summary>
public sealed partial class TranslationTests
{
    // Columns that screens show, "|" separating the lines of those marked so, and the rows that never reach a screen.
    static readonly (string Table, string Columns, string Hidden)[] Shown =
    [
        ("game/skill.active_skill", "name listDescription|", ""),
        ("game/skill.evo_skill", "name listDescription|", "combine=0"),       // those rows only carry values
        ("game/skill.passive_effects", "name listDescription|", ""),
        ("game/skill.reward_skill", "name mechanics listDescription|", ""),
        ("game/evolve", "key_evolve.name key_evolve.mechanics key_evolve.description", ""),
        ("game/enemy.boss", "name", ""),
        ("game/daily_challenge.buff", "name description", ""),
        ("game/daily_challenge.debuff", "name description", ""),
        ("game/tip_and_trick", "tip_content", ""),
        ("server/equipment", "item_name item_description item_effect|", ""),
        ("server/gadgets", "item_name item_effect|", ""),
        ("server/equipment_box", "item_name item_description", ""),
        ("server/choice_chest", "item_name item_description", ""),
        ("server/materials", "item_name item_description", ""),
        ("server/reward_name", "item_name item_description", ""),
        ("server/events", "event_title", ""),
        ("server/live_ops", "event_name", ""),
        ("server/live_ops.shop", "tab_name", ""),
        ("server/events.tasks", "task_name", ""),
        ("server/live_ops.mission", "mission_name", ""),
        ("server/inbox", "title message", ""),
        ("server/offer", "pack_name", "trigger=not shown by the lobby"),
        ("server/piggy_bank", "pack_name description", ""),
        ("server/store", "title", ""),
        ("server/campaign", "description", ""),
        ("server/campaign.iap_pack", "name", ""),
    ];

    // What support asks a player for, and what a wrong format of ours leaves.
    static readonly string[] NotForPlayers = ["Seq_ID: {0}", "Segment Id: {0}", "Variation: ", "Campaigns: ", "From DRX with love!", "Error Content!"];

    // What cannot be paid with is a value of one refusal, and a sentence of its own in other languages.
    const string NotEnough = "Not enough {0}.";

    static readonly HashSet<string> translated = [.. Rows("sentences", 0), .. Rows("content", 0), .. Rows("localization", 1)];

    /// <summary>Where a label gets its text, and a literal follows at once.</summary>
    [GeneratedRegex("""(?:\.(?:Title|Caption|Text|Paragraph|Ribbon|Popup|Tag)\(|(?<!Icon)Button\(ButtonKind\.\w+, |\.Text = )(?=\$?")""")]
    static partial Regex Label { get; }

    [GeneratedRegex("""(?:Texts\.(?:Say|Capitals)|OnShowNotifiDialog|ShowMessage|ShowError|AskToRetry|networkErrorPanel\S*\.SetData)\((?=\$?")""")]
    static partial Regex Said { get; }

    /// <summary>A whole sentence, wherever it stands: tables of texts and variables reach the screen too.</summary>
    [GeneratedRegex("""(?<![\w"\\{$])(?=\$?"[A-Z¡][^"\n]* [^"\n]*[.!?]")""")]
    static partial Regex Sentences { get; }

    /// <summary>What a developer reads, or the log.</summary>
    [GeneratedRegex("""Log\.|Exception\(|WriteLine\(|callback\(false""")]
    static partial Regex ForDevelopers { get; }

    [GeneratedRegex("""new (?:Publisher)?Refusal\((?=\$?")""")]
    static partial Regex Refused { get; }

    [GeneratedRegex("""Refusal\.NotEnough\("([^"]+)"\)""")]
    static partial Regex Short { get; }

    [GeneratedRegex(@"<[^<>]*>|\{\d\}")]
    static partial Regex Mark { get; }

    [Fact]
    public void TablesAreTranslated()
    {
        var missing = new List<string>();
        foreach (var (name, columns, hidden) in Shown)
        {
            var rows = Table.Cells(File.ReadAllText(Path.Combine(Source(), "Server/Data", name + ".csv")));
            if (hidden.Split('=') is [var key, var value])
            {
                int at = Array.IndexOf(rows[0], key);
                rows.RemoveAll(row => row[at] == value);
            }
            foreach (string column in columns.Split(' '))
            {
                int index = Array.IndexOf(rows[0], column.TrimEnd('|'));
                Assert.True(index >= 0, $"{name} has no column {column}");
                missing.AddRange(rows.Skip(1).SelectMany(row => column.EndsWith('|') ? row[index].Split('|') : [row[index]])
                    .Where(text => text.Any(char.IsLetter) && !IsTranslated(text)).Select(text => $"{name}, {column}: {text}"));
            }
        }
        Assert.True(missing.Count == 0, Advice("content", missing));
    }

    [GeneratedRegex("""Texts\.Of\([^()"]*"([a-z][a-z0-9_]+)"(?:[^()"]*"([a-z0-9_]+)")?""")]
    static partial Regex Key { get; }

    [Fact]
    public void KeysOfTheCodeAreInTheTable()
    {
        HashSet<string> keys = [.. Rows("localization", 0)];
        var asked = Directory.EnumerateFiles(Source(), "*.cs", SearchOption.AllDirectories).SelectMany(file =>
            Key.Matches(File.ReadAllText(file)).SelectMany(match => match.Groups.Values.Skip(1)).Where(group => group.Success).Select(group => (File: Path.GetFileName(file), group.Value))).ToList();
        Assert.True(asked.Count > 200);
        Assert.DoesNotContain(asked, use => use.Value[^1] != '_' && !keys.Contains(use.Value));
    }

    [Fact]
    public void SentencesOfTheCodeAreTranslated()
    {
        var missing = new List<string>();
        foreach (string file in Directory.EnumerateFiles(Source(), "*.cs", SearchOption.AllDirectories))
        {
            string place = Path.GetRelativePath(Source(), file).Replace('\\', '/');
            if (place.Contains("/obj/") || place.Contains("/bin/") || place.StartsWith("Game/Dev") || place.StartsWith("Spare/Gallery") || place.EndsWith("/DeveloperOverlay.cs"))
            {
                continue;
            }
            string code = File.ReadAllText(file);
            foreach (string text in Literals(code, place.StartsWith("Server/") ? Refused : Said))
            {
                if (text != NotEnough && !IsTranslated(text))
                {
                    missing.Add($"{place}: {text}");
                }
            }
            missing.AddRange(Short.Matches(code).Select(match => $"Not enough {match.Groups[1].Value}.").Where(text => !IsTranslated(text)).Select(text => $"{place}: {text}"));
            missing.AddRange(code.Split('\n').Where(line => !ForDevelopers.IsMatch(line)).SelectMany(line => Literals(line, Sentences))
                .Where(text => text != NotEnough && !IsTranslated(text) && !NotForPlayers.Contains(text)).Select(text => $"{place}: {text}"));
            if (place.StartsWith("Server/"))
            {
                continue;
            }
            missing.AddRange(Literals(code, Label).Where(text => Regex.IsMatch(Mark.Replace(text, ""), "[A-Za-z]{3}") && !NotForPlayers.Contains(text))
                .Select(text => $"{place}: not through Texts.Say: {text}"));
        }
        Assert.True(missing.Count == 0, Advice("sentences", missing));
    }

    static string Advice(string table, List<string> missing) => $"Add these to assets/texts/{table}.csv, its README says how:\n" + string.Join("\n", missing.Distinct());

    static bool IsTranslated(string text)
    {
        text = Plain(text);
        return text.Length == 0 || translated.Contains(text) || translated.Contains(Texts.Pattern(text, []));
    }

    static string Plain(string text) => text.Replace("\\n", "\n").Replace("\\u2019", "’").Replace('\'', '’').Trim();

    static IEnumerable<string> Rows(string table, int english) =>
        Table.Cells(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Content", "texts", table + ".csv"))).Skip(1).Select(row => Plain(row[english]));

    static IEnumerable<string> Literals(string code, Regex before) =>
        before.Matches(code).Where(match => !code[(code.LastIndexOf('\n', match.Index) + 1)..match.Index].Contains("//"))
            .Select(match => Literal(code, match.Index + match.Length, out _));

    /// <summary>The text of a literal, with {0}, {1} for the values in it.</summary>
    static string Literal(string code, int at, out int end)
    {
        bool hasHoles = code[at] == '$';
        var text = new StringBuilder();
        int holes = 0;
        for (at += hasHoles ? 2 : 1; code[at] != '"'; at++)
        {
            if (code[at] == '\\')
            {
                text.Append(code[at++]).Append(code[at]);
            }
            else if (hasHoles && code[at] == '{')
            {
                text.Append('{').Append(holes++).Append('}');
                for (int depth = 1; depth > 0;)
                {
                    at++;
                    depth += code[at] == '{' ? 1 : code[at] == '}' ? -1 : 0;
                    if (code[at] == '"')
                    {
                        Literal(code, code[at - 1] == '$' ? at - 1 : at, out at);
                    }
                }
            }
            else
            {
                text.Append(code[at]);
            }
        }
        end = at;
        return text.ToString();
    }

    static string Source([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../../src");
}
