/*
 * Turns a text into rows or columns named by its first line. Read and ReadSpecialSplit meet in
 * ReadRows and differ in the separator and in how they treat the header's names, while ReadPro
 * splits by itself and keeps blank lines. Values pass through Clean in both ways, the names do
 * not.
 */
using System.Text.RegularExpressions;

namespace AshBastion.Game.Toolkit;

/// <summary>Reads simple tables: a comma always ends a field, and "|" stands for one within.</summary>
public static partial class CSVReader
{
    const string SPLIT_RE = ",", comma = "|";
    const char TRIM_CHARS = '"';

    /// <summary>
    /// The pairs stand before the single characters, so "\r\n" is one line end and not two with an
    /// empty line between.
    /// </summary>
    [GeneratedRegex(@"\r\n|\n\r|\n|\r")]
    static partial Regex LineEnd { get; }

    public static List<Dictionary<string, string>> Read(string data) => ReadRows(data, SPLIT_RE, name => name);

    public static List<Dictionary<string, string>> Read(string content, bool lowerCaseKey) => ReadSpecialSplit(content, lowerCaseKey, SPLIT_RE);

    /// <param name="keySplit">A regular expression that separates the fields.</param>
    public static List<Dictionary<string, string>> ReadSpecialSplit(string content, bool lowerCaseKey, string keySplit) =>
        ReadRows(content, keySplit, name => lowerCaseKey ? name.Trim(' ').ToLowerInvariant() : name.Trim(' '));

    /// <summary>The same table by columns. An empty line is an empty value of the first one.</summary>
    public static Dictionary<string, List<string>> ReadPro(string data)
    {
        var columns = new Dictionary<string, List<string>>();
        string[] lines = LineEnd.Split(data);
        if (lines.Length <= 1)
        {
            return columns;
        }
        string[] names = lines[0].Split(',');
        foreach (string name in names.Where(n => n != ""))
        {
            columns.TryAdd(name, []);
        }
        foreach (string line in lines.Skip(1))
        {
            // Zip stops at the shorter side: surplus fields are dropped, and a short line adds
            // nothing to the later columns, so the lists can differ in length.
            foreach (var (name, field) in names.Zip(line.Split(',')))
            {
                columns.GetValueOrDefault(name)?.Add(Clean(field));
            }
        }
        return columns;
    }

    static List<Dictionary<string, string>> ReadRows(string content, string separator, Func<string, string> nameOf)
    {
        string[] lines = LineEnd.Split(content);
        // The separator is a pattern, and Regex.Split also returns what capturing groups match, so
        // a keySplit with groups needs the (?:...) form.
        string[] names = [.. Regex.Split(lines[0], separator).Select(nameOf)];
        var rows = new List<Dictionary<string, string>>();
        foreach (string line in lines.Skip(1))
        {
            string[] fields = Regex.Split(line, separator);
            // Skips blank lines, such as the one after a final line break, and lines of bare
            // separators. A field with a space in it is enough to keep the row.
            if (fields.All(f => f == ""))
            {
                continue;
            }
            var row = new Dictionary<string, string>();
            foreach (var (name, field) in names.Zip(fields))
            {
                // Where the header repeats a name, the last field wins; Add would throw.
                row[name] = Clean(field);
            }
            rows.Add(row);
        }
        return rows;
    }

    /// <summary>
    /// Quotes go from the ends only, then "|" becomes a comma: "red|blue" in quotes gives red,blue.
    /// </summary>
    static string Clean(string field) => field.Trim(TRIM_CHARS).Replace(comma, ",", StringComparison.Ordinal);
}
