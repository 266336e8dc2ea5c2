using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>
/// Shows the game's reminders as messages of the desktop, while the game runs in the background: nobody shows them while
/// it is closed. Where the system has no program for that, none is planned.
/// </summary>
static class Reminders
{
    /// <summary>With its path: by the name alone a file of the folder would run in which the game was started.</summary>
    static readonly string? program = (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator)
        .Select(folder => Path.Combine(folder, "notify-send")).FirstOrDefault(File.Exists);

    const string Clicked = "default";
    const int Interrupt = 2;        // SIGINT
    static readonly TimeSpan interval = TimeSpan.FromSeconds(10);

    static readonly Dictionary<int, (long Time, string Title, string Body)> planned = [];

    /// <summary>What stands on the desktop: the id of the reminder, by the process that waits for its click.</summary>
    static readonly ConcurrentDictionary<int, int> shown = [];

    static bool isInBackground;
    static Timer? clock;

    /// <param name="bringForward">Shows the game's window.</param>
    public static void Start(Action bringForward)
    {
        if (program is null)
        {
            return;
        }
        NotificationScript.Deliver = (id, time, title, body) => planned[id] = (time, title, body);
        NotificationScript.Withdraw = id => planned.Remove(id);
        NotificationScript.Dismiss = Dismiss;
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
            var start = new ProcessStartInfo(program!, ["--app-name=Ash Bastion", "--wait", $"--action={Clicked}={title}", title, body])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            };
            using var message = Process.Start(start)!;
            shown[message.Id] = id;
            string answer = await message.StandardOutput.ReadToEndAsync(), complaint = await message.StandardError.ReadToEndAsync();
            if (shown.TryRemove(message.Id, out _) && complaint.Contains("--"))
            {
                // An older one, as on Ubuntu 22.04: it names the option that it does not know, and shows nothing at all.
                using var _ = Process.Start(program!, [title, body]);
            }
            else if (answer.Trim() == Clicked)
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

    /// <summary>Interrupted, the program takes its message along. Killed, it would leave it standing.</summary>
    static void Dismiss(int id)
    {
        foreach (var message in shown.Where(message => message.Value == id))
        {
            shown.TryRemove(message.Key, out _);
            _ = Signal(message.Key, Interrupt);
        }
    }

    [DllImport("libc", EntryPoint = "kill")]
    static extern int Signal(int process, int signal);
}
