using System.Globalization;

namespace AshBastion.Engine.Synthesis;

/// <summary>A line of a recipe, "sine env 0 .2 lp 300", cut into its words, each with the values that follow it.</summary>
static class Words
{
    public static IEnumerable<(string Word, string[] Values)> Read(string line)
    {
        string[] tokens = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0, next; i < tokens.Length; i = next)
        {
            for (next = i + 1; next < tokens.Length && !char.IsAsciiLetterLower(tokens[next][0]); next++) { }
            yield return (tokens[i], tokens[(i + 1)..next]);
        }
    }

    /// <summary>The lines of a recipe without comments and empty lines.</summary>
    public static IEnumerable<string> Lines(string text) =>
        text.Split('\n').Select(line => line.Split("//", 2)[0].TrimEnd()).Where(line => line.Length > 0);

    public static float Number(this string[] values, int index, float fallback = 0) =>
        index < values.Length ? float.Parse(values[index], CultureInfo.InvariantCulture) : fallback;

    public static Glide Glide(this string[] values, int index) =>
        index < values.Length ? Synthesis.Glide.Parse(values[index]) : throw new FormatException("A number is missing in a sound recipe.");

    public static FormatException Unknown(string word) => new($"Unknown word \"{word}\" in a sound recipe.");
}
