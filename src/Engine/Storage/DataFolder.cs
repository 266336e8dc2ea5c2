namespace AshBastion.Engine;

/// <summary>The player's own folder for saves and settings, never beside the program.</summary>
public static class DataFolder
{
    const string Override = "ASHBASTION_HOME";      // environment variable

    static string? path;

    /// <summary>The folder; it exists, unless the system refuses to make it. Tests set one of their own.</summary>
    public static string Path
    {
        get => path ??= Make(Find());
        set => path = Make(value);
    }

    public static string File(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>Whoever could read the device's id in it could sign in as the player.</summary>
    static string Make(string folder)
    {
        try
        {
            return OperatingSystem.IsWindows()
                ? Directory.CreateDirectory(folder).FullName
                : Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute).FullName;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return System.IO.Path.GetFullPath(folder);      // whoever writes there hears of it; the player's language is still asked for
        }
    }

    static string Find()
    {
        if (Environment.GetEnvironmentVariable(Override) is { Length: > 0 } chosen)
        {
            return chosen;
        }
        // AppData on Windows, Application Support on macOS, XDG_DATA_HOME or ~/.local/share on Linux.
        var kind = OperatingSystem.IsWindows() ? Environment.SpecialFolder.ApplicationData : Environment.SpecialFolder.LocalApplicationData;
        return System.IO.Path.Combine(Environment.GetFolderPath(kind, Environment.SpecialFolderOption.DoNotVerify), "AshBastion");
    }
}
