using System.ComponentModel;
using System.Diagnostics;
using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>
/// Shows the game's reminders as messages of the desktop, while the game runs in the background: nobody shows them while
/// it is closed. Where the system has no program for that, none is planned.
/// </summary>
static class Reminders
{
    const string Program = "notify-send";
    const string Clicked = "default";
    static readonly TimeSpan interval = TimeSpan.FromSeconds(10);

    static readonly Dictionary<int, (long Time, string Title, string Body)> planned = [];
    static bool isInBackground;
    static Timer? clock;

    /// <param name="bringForward">Shows the game's window.</param>
    public static void Start(Action bringForward)
    {
        if (!(Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(folder => File.Exists(Path.Combine(folder, Program))))
        {
            return;
        }
        NotificationScript.Deliver = (id, time, title, body) => planned[id] = (time, title, body);
        App.Paused += paused => isInBackground = paused;
        clock = new Timer(_ => MainThread.Post(() => ShowDue(bringForward)), null, interval, interval);
    }

    static void ShowDue(Action bringForward)
    {
        foreach (var (id, (time, title, body)) in planned.Where(p => p.Value.Time <= Clock.UnixSeconds).ToList())
        {
            planned.Remove(id);
            if (isInBackground)
            {
                _ = Show(id, title, body, bringForward);
            }
        }
    }

    static async Task Show(int id, string title, string body, Action bringForward)
    {
        try
        {
            var start = new ProcessStartInfo(Program, ["--app-name=Ash Bastion", "--wait", $"--action={Clicked}={title}", title, body]) { RedirectStandardOutput = true };
            using var message = Process.Start(start)!;
            string answer = await message.StandardOutput.ReadToEndAsync();
            if (answer.Trim() == Clicked)
            {
                MainThread.Post(() =>
                {
                    bringForward();
                    NotificationScript.OnClicked(id);
                });
            }
        }
        catch (Win32Exception e)
        {
            Log.Warning($"No reminder: {e.Message}");
        }
    }
}
