namespace AshBastion.Game;

/// <summary>The configuration files as the server sent them last. Each has its checksum in the preferences.</summary>
public static class ConfigurationCache
{
    public static string PathOf(string name) => DataFolder.File(name + ".json");

    /// <summary>How the keys of the checksums begin.</summary>
    public const string Checksum = "MD5_";

    static string KeyOf(string name) => Checksum + name;

    public static void Store(string name, string text)
    {
        // The checksum last: a crash in between leaves a file that is loaded again, never a wrong one that counts as right.
        Preferences.SetString(KeyOf(name), "");
        if (SafeFile.Write(PathOf(name), text))
        {
            Preferences.SetString(KeyOf(name), Protocol_Set.CalculateMD5Hash(text));
        }
    }

    /// <summary>The stored text, old or new, or none.</summary>
    public static string? Peek(string name) => File.Exists(PathOf(name)) ? File.ReadAllText(PathOf(name)) : null;

    public static bool IsCurrent(string name, string md5) => Preferences.GetString(KeyOf(name)) == md5;

    /// <summary>The stored text, if it is the server's current one.</summary>
    public static string? Find(string name, string md5) => IsCurrent(name, md5) ? Peek(name) : null;
}
