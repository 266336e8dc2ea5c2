using System.Reflection;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

namespace AshBastion.Desktop;

/// <summary>Other first scenes, for developers. They need no server, and may run beside the game.</summary>
static class DeveloperTools
{
    static readonly string[] options = ["--gallery", "--trial", "--pilot", "--frames"];

    /// <summary>What the arguments ask for, or none for the game itself.</summary>
    public static Action? Find(string[] args)
    {
        foreach (string unknown in args.Where(static a => a.StartsWith("--", StringComparison.Ordinal) && !options.Contains(a)))
        {
            Log.Warning($"There is no option {unknown}, only {string.Join(", ", options)}.");
        }
        if (After(args, "--gallery") is { } gallery)
        {
            return () =>
            {
                AddSparePages();
                Gallery.Open(gallery.FirstOrDefault());
            };
        }
        return After(args, "--trial") is null ? null : () =>
        {
            Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
            SkillTrial.Prepare(args);
            Trial.Open(args);
        };
    }

    /// <summary>
    /// With <c>--pilot</c>, the game itself, but nobody has to play its battles: the pilot does. A number after it says how
    /// many times faster; <c>unhurt</c> lets him win every one.
    /// </summary>
    public static void LendPilot(string[] args)
    {
        if (After(args, "--pilot") is not { } options)
        {
            return;
        }
        int speed = options.Select(o => int.TryParse(o, out int times) ? times : 1).DefaultIfEmpty(1).Max();
        MainWindow.Speed = () => GameController.instance.OrNone()?.CurrentState is CombatState ? speed : 1;
        Scenes.Changed += scene =>
        {
            if (scene is SceneNames.Floors or SceneNames.OpenGround)
            {
                Pilot.TakeOver();
                if (options.Contains("unhurt"))
                {
                    GameController.instance!.playerHealth.isInvincible.Flip();
                }
            }
        };
    }

    /// <summary>What does not play has pages too. It lies beside the program where everything was built.</summary>
    static void AddSparePages()
    {
        string file = Path.Combine(AppContext.BaseDirectory, "AshBastion.Spare.dll");
        if (File.Exists(file))
        {
            Assembly.LoadFrom(file).GetType("AshBastion.Game.SpareGallery")!.GetMethod("AddPages")!.Invoke(null, null);
        }
    }

    static string[]? After(string[] args, string option)
    {
        int at = Array.IndexOf(args, option);
        return at < 0 ? null : args[(at + 1)..];
    }
}
