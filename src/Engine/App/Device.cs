using System.Reflection;
using System.Runtime.InteropServices;

namespace AshBastion.Engine;

/// <summary>What the game can know about the machine it runs on.</summary>
public static class Device
{
    static string? identifier;

    static Device() => World.WasReset += () => identifier = null;

    /// <summary>The program's version, such as "1.0.0".</summary>
    public static string Version { get; } = (Assembly.GetEntryAssembly() ?? typeof(Device).Assembly).GetName().Version?.ToString(3) ?? "1.0.0";

    /// <summary>What its owner calls it.</summary>
    public static string Name => Environment.MachineName;

    /// <summary>The graphics adapter; the engine writes it once there is a window.</summary>
    public static string GraphicsName { get; set; } = "";

    public static TimeSpan UtcOffset => TimeZoneInfo.Local.GetUtcOffset(Clock.UtcNow());

    /// <summary>The player's locale, such as "en-US". Numbers are formatted without regard to it.</summary>
    public static string Locale { get; } = FindLocale();

    /// <summary>The English name of the player's language, such as "German". Reports know these.</summary>
    public static string Language { get; } = Locale.Split('-')[0] switch
    {
        "en" => "English",
        "de" => "German",
        "fr" => "French",
        "es" => "Spanish",
        "it" => "Italian",
        "pl" => "Polish",
        "pt" => "Portuguese",
        "ru" => "Russian",
        "tr" => "Turkish",
        "ja" => "Japanese",
        "zh" when Locale.Split('-') is [_, .., "TW" or "HK" or "MO"] or [_, "Hant", ..] => "ChineseTraditional",
        "zh" when Locale.Contains('-') => "ChineseSimplified",
        "zh" => "Chinese",
        "ko" => "Korean",
        "vi" => "Vietnamese",
        "th" => "Thai",
        "id" => "Indonesian",
        "nl" => "Dutch",
        "af" => "Afrikaans",
        "sv" => "Swedish",
        "da" => "Danish",
        "nb" or "no" or "nn" => "Norwegian",
        "is" => "Icelandic",
        "fo" => "Faroese",
        "fi" => "Finnish",
        "et" => "Estonian",
        "lv" => "Latvian",
        "lt" => "Lithuanian",
        "uk" => "Ukrainian",
        "be" => "Belarusian",
        "cs" => "Czech",
        "sk" => "Slovak",
        "sl" => "Slovenian",
        "sr" or "hr" or "bs" => "SerboCroatian",
        "bg" => "Bulgarian",
        "ro" => "Romanian",
        "hu" => "Hungarian",
        "el" => "Greek",
        "ca" => "Catalan",
        "eu" => "Basque",
        "ar" => "Arabic",
        "he" => "Hebrew",
        _ => "Unknown",
    };

    /// <summary>
    /// Names this installation to the servers. It has a file of its own, since the preferences are wiped now and then and
    /// a guest's account hangs on it.
    /// </summary>
    public static string UniqueIdentifier
    {
        get
        {
            if (identifier is null || !File.Exists(IdentifierPath))
            {
                // A file that is gone for a moment, as on a network drive, makes nobody a new player.
                identifier = StoredIdentifier() ?? Keep(identifier ?? Guid.NewGuid().ToString("N"));
            }

            return identifier;
        }
    }

    static string IdentifierPath => DataFolder.File("device.id");

    /// <summary>
    /// Takes over what the server knows this installation by: its own file is lost, damaged, or of another computer, to which
    /// only the server's files were brought.
    /// </summary>
    public static void Restore(string? known)
    {
        if (known is not null && StoredIdentifier() != known)
        {
            identifier = Keep(known);
        }
    }

    static string? StoredIdentifier() => SafeFile.Read(IdentifierPath, text => Guid.TryParseExact(text.Trim(), "N", out _) ? text.Trim() : null);

    static string Keep(string fresh)
    {
        SafeFile.Write(IdentifierPath, fresh);
        return fresh;
    }

    static string FindLocale()
    {
        // The game runs in the invariant culture, so the system has to be asked past it.
        string name = OperatingSystem.IsWindows() || OperatingSystem.IsMacOS() ? SystemLanguage()
            : new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable).FirstOrDefault(value => !string.IsNullOrEmpty(value)) ?? "";
        name = name.Split('.', '@')[0].Replace('_', '-');
        return name is "" or "C" or "POSIX" ? "en-US" : name;
    }

    delegate nint GetPreferredLocales();

    delegate void Free(nint memory);

    /// <summary>What the system itself speaks, such as "pt-BR", asked through the window library. In the invariant culture .NET has no answer to this.</summary>
    static string SystemLanguage()
    {
        // A list of pairs, language and country, the player's first choice in front. A country may be missing.
        nint list = WindowLibrary.Find<GetPreferredLocales>("SDL_GetPreferredLocales")?.Invoke() ?? 0;
        if (list == 0)
        {
            return "";
        }
        string name = $"{Text(0)}-{Text(1)}".TrimEnd('-');
        WindowLibrary.Find<Free>("SDL_free")?.Invoke(list);
        return name;

        string? Text(int field) => Marshal.PtrToStringUTF8(Marshal.ReadIntPtr(list, field * nint.Size));
    }
}
