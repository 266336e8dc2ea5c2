namespace AshBastion.Game;

/// <summary>Reads the text table: a header with language codes, then a line a key, each cell in double quotes.</summary>
public sealed class CSVLoader
{
    const char lineSeperator = '\n', surround = '"';
    const string fieldSeperator = "\",\"";

    string csvFile = "";

    public CSVLoader() { }
    public CSVLoader(string text) => csvFile = text;

    public void LoadCSV() => csvFile = Resources.Load<string>("localization") ?? "";

    /// <summary>Key and text of one language; of a key that stands there twice the first line counts.</summary>
    public Dictionary<string, string> GetDictionaryValues(string attributeID)
    {
        var texts = new Dictionary<string, string>();
        string[] lines = csvFile.Split(lineSeperator);
        int column = Array.FindIndex(lines[0].Split(fieldSeperator), header => header.Contains(attributeID));
        if (column < 0)
        {
            return texts;
        }

        var fields = new List<string>();
        foreach (string line in lines.Skip(1))
        {
            Split(line, fields);
            if (fields.Count > column)
            {
                texts.TryAdd(fields[0], fields[column]);
            }
        }
        return texts;
    }

    /// <summary>Commas inside quotes belong to the text.</summary>
    static void Split(string line, List<string> fields)
    {
        fields.Clear();
        int start = 0;
        bool isQuoted = line.Count(c => c == surround) % 2 == 1;
        for (int i = 0; i <= line.Length; i++)
        {
            if (i < line.Length && line[i] == surround)
            {
                isQuoted = !isQuoted;
            }

            if (i < line.Length && (line[i] != ',' || isQuoted))
            {
                continue;
            }

            fields.Add(line[start..i].TrimStart(' ', surround).TrimEnd('\r').TrimEnd(surround));
            start = i + 1;
        }
    }
}

/// <summary>A language that the player's system may have.</summary>
public sealed record Language(string prefix, string name, string systemLanguage);

/// <summary>The one home of languages: what the game speaks, and what a system may speak.</summary>
public static class LocalizationSystem
{
    public enum Language
    {
        English, Japanese, Chinese, BrazilPortuguese, TChinese, Russian, Spanish, German, Polish, Italian, Turkish, French,
    }

    // In the order of the languages.
    static readonly string[] Codes = ["en", "jp", "ch", "br", "tc", "ru", "sp", "gr", "pl", "it", "tr", "fr"];

    public static readonly Game.Language[] SystemLanguages =
    [
        new("en", "English", "English"),
        new("fr", "Français", "French"),
        new("ja", "日本語", "Japanese"),
        new("ko", "한국어", "Korean"),
        new("zhcn", "简体中文", "ChineseSimplified"),
        new("zhtw", "繁體中文", "ChineseTraditional"),
        new("ru", "Русский", "Russian"),
        new("pt", "Português", "Portuguese"),
        new("id", "Indonesia", "Indonesian"),
        new("sp", "Español", "Spanish"),
        new("vi", "Tiếng Việt", "Vietnamese"),
        new("th", "ไทย", "Thai"),
    ];

    static readonly Dictionary<string, string>[] localized = new Dictionary<string, string>[Codes.Length];

    public static Language language;
    public static bool isInit;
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

    public static Dictionary<string, string> GetDictionaryForEditor()
    {
        if (!isInit)
        {
            Init();
        }

        return localized[0];
    }
}

/// <summary>A text named by its key.</summary>
public readonly record struct LocalizedString(string key)
{
    public static implicit operator LocalizedString(string key) => new(key);

    public override string ToString() => LocalizationSystem.GetLocalizedValue(key ?? "");
}

/// <summary>Its operations are bound to the language buttons.</summary>
public sealed class LanguageSetter : Component
{
    public static readonly string ChangedEvent = "LanguageSetter.ChangedEvent";

    public override void OnCreated() => LocalizationSystem.language = (LocalizationSystem.Language)Preferences.GetInt("Language");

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
        Preferences.SetInt("Language", (int)language);
        this.PostNotification(ChangedEvent);
    }
}

/// <summary>Keeps the label of its object in the chosen language.</summary>
public sealed class TextLocalizerUI : Component
{
    public LocalizedString localizedString;
    Label? tmp;

    public override void OnStarted()
    {
        tmp = Get<Label>();
        Show();
        this.AddObserver(OnLanguageChanged, LanguageSetter.ChangedEvent);
    }

    public override void OnDestroyed() => this.RemoveObserver(OnLanguageChanged, LanguageSetter.ChangedEvent);

    void OnLanguageChanged(object? sender, object? args) => Show();

    void Show()
    {
        if (tmp is not null)
        {
            tmp.Text = LocalizationSystem.GetLocalizedValue(localizedString.key ?? "");
        }
    }
}

public static class LocalizedLabels
{
    /// <summary>Gives a label a text of the table: <c>box.Text("", 200, 60, 300, 34).Localized("btn_start")</c>.</summary>
    public static Label Localized(this Label label, string key)
    {
        // The text stands there before the first frame, so that layouts can measure it.
        label.Text = LocalizationSystem.GetLocalizedValue(key);
        label.Object.Add(new TextLocalizerUI { localizedString = key });
        return label;
    }
}
