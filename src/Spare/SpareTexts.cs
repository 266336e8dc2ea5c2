namespace AshBastion.Game;

/// <summary>The texts of what lies here. They have the form of the game's own table, which is asked for the rest.</summary>
public static class SpareTexts
{
    static readonly Dictionary<LocalizationSystem.Language, Dictionary<string, string>> texts = [];

    public static string Of(string key)
    {
        var language = LocalizationSystem.language;
        if (!texts.TryGetValue(language, out var own))
        {
            using var table = new StreamReader(typeof(SpareTexts).Assembly.GetManifestResourceStream("texts.csv")!);
            texts[language] = own = new CSVLoader(table.ReadToEnd()).GetDictionaryValues(LocalizationSystem.Codes[(int)language]);
        }
        return own.GetValueOrDefault(key) ?? LocalizationSystem.GetLocalizedValue(key);
    }
}
