using AshBastion.Game;
using AshBastion.Server;

namespace AshBastion.Desktop;

/// <summary>Other first scenes, for developers. They need no server, and may run beside the game.</summary>
internal static class DeveloperTools
{
    /// <summary>What the arguments ask for, or none for the game itself.</summary>
    public static Action? Find(string[] args) =>
        After(args, "--gallery") is { } gallery ? () => Gallery.Open(gallery.FirstOrDefault())
        : After(args, "--trial") is not null ? () =>
        {
            Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
            SkillTrial.Prepare(args);
            Trial.Open(args);
        }
        : null;

    static string[]? After(string[] args, string option)
    {
        int at = Array.IndexOf(args, option);
        return at < 0 ? null : args[(at + 1)..];
    }
}
