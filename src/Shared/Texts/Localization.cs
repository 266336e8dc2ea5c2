namespace AshBastion.Game;

/// <summary>Reads the text table: a header with language codes, then a line a key, each cell in double quotes.</summary>
public sealed class CSVLoader
{
    string csvFile = "";

    public CSVLoader() { }
    public CSVLoader(string text) => csvFile = text;

    public void LoadCSV() => csvFile = Resources.Load<string>("localization") ?? "";

    /// <summary>Key and text of one language; of a key that stands there twice the first line counts.</summary>
    public Dictionary<string, string> GetDictionaryValues(string attributeID)
    {
        var texts = new Dictionary<string, string>();
        var rows = Table.Cells(csvFile);
        int column = rows.Count == 0 ? -1 : Array.FindIndex(rows[0], header => header.Contains(attributeID));
        foreach (string[] row in rows.Skip(1).Where(row => column >= 0 && row.Length > column))
        {
            texts.TryAdd(row[0], row[column]);
        }
        return texts;
    }
}

/// <summary>The languages that the game speaks.</summary>
public static class LocalizationSystem
{
    /// <summary>The player's choice is stored as a number: a new one comes last.</summary>
    public enum Language
    {
        English, Japanese, Chinese, BrazilPortuguese, TChinese, Russian, Spanish, German, Polish, Italian, Turkish, French,
    }

    // In the order of the languages.
    internal static readonly string[] Codes = ["en", "jp", "ch", "br", "tc", "ru", "sp", "gr", "pl", "it", "tr", "fr"];

    internal static readonly Dictionary<string, string>[] localized = new Dictionary<string, string>[Codes.Length];

    public static Language language
    {
        get;
        set
        {
            field = value;
            Fonts.Han = value switch { Language.Chinese => Han.Simplified, Language.TChinese => Han.Traditional, _ => Han.Japanese };
        }
    }

    /// <summary>What the player has chosen, or else what his system speaks.</summary>
    public static void LoadChoice() => language = DeviceSettings.Language.IsChosen ? (Language)DeviceSettings.Language.Value : Of(Device.Locale);

    /// <param name="locale">Such as "de-AT".</param>
    public static Language Of(string locale) => locale.Split('-') switch
    {
        ["ja", ..] => Language.Japanese,
        ["zh", .., "TW" or "HK" or "MO"] or ["zh", "Hant", ..] => Language.TChinese,
        ["zh", ..] => Language.Chinese,
        ["pt", ..] => Language.BrazilPortuguese,
        ["ru", ..] => Language.Russian,
        ["es", ..] => Language.Spanish,
        ["de", ..] => Language.German,
        ["pl", ..] => Language.Polish,
        ["it", ..] => Language.Italian,
        ["tr", ..] => Language.Turkish,
        ["fr", ..] => Language.French,
        _ => Language.English,
    };
    public static bool isInit { get; private set; }
    static CSVLoader csvLoader = new();

    /// <summary>What stands between thousands, and before decimals.</summary>
    public static (char Group, char Point) NumberSigns => language switch
    {
        Language.English or Language.Japanese or Language.Chinese or Language.TChinese => (',', '.'),
        Language.Russian or Language.Polish or Language.French => ('\u00a0', ','),
        _ => ('.', ','),
    };

    public static void Init()
    {
        csvLoader = new CSVLoader();
        csvLoader.LoadCSV();
        UpdateDictionaries();
        isInit = true;
    }

    static void UpdateDictionaries()
    {
        for (int i = 0; i < Codes.Length; i++)
        {
            localized[i] = csvLoader.GetDictionaryValues(Codes[i]);
        }
    }

    /// <summary>The text in the chosen language; empty where it is missing, without a look at the others.</summary>
    public static string GetLocalizedValue(string key) => GetLocalizedValue(key, language);

    public static string GetLocalizedValue(string key, Language language)
    {
        if (!isInit)
        {
            Init();
        }

        if (language < 0 || (int)language >= Codes.Length)
        {
            return key;
        }

        return localized[(int)language].GetValueOrDefault(key, "");
    }
}

/// <summary>Its operations are bound to the language buttons.</summary>
public sealed class LanguageSetter : Component
{
    public static readonly string ChangedEvent = "LanguageSetter.ChangedEvent";

    public override void OnCreated() => LocalizationSystem.LoadChoice();

    public void SetEN() => Set(LocalizationSystem.Language.English);
    public void SetJP() => Set(LocalizationSystem.Language.Japanese);
    public void SetCH() => Set(LocalizationSystem.Language.Chinese);
    public void SetBR() => Set(LocalizationSystem.Language.BrazilPortuguese);
    public void SetTC() => Set(LocalizationSystem.Language.TChinese);
    public void SetFR() => Set(LocalizationSystem.Language.French);
    public void SetIT() => Set(LocalizationSystem.Language.Italian);
    public void SetGR() => Set(LocalizationSystem.Language.German);
    public void SetPL() => Set(LocalizationSystem.Language.Polish);
    public void SetSP() => Set(LocalizationSystem.Language.Spanish);
    public void SetRU() => Set(LocalizationSystem.Language.Russian);
    public void SetTR() => Set(LocalizationSystem.Language.Turkish);

    void Set(LocalizationSystem.Language language)
    {
        LocalizationSystem.language = language;
        DeviceSettings.Language.Value = (int)language;
        this.PostNotification(ChangedEvent);
    }
}
