/*
 * Makes the developers' overlay: a meter for frame rate and memory, and a view of the last log
 * lines. DeveloperOverlay.Make builds both on one canvas and returns their objects, which
 * BootScene hands to LoadDataController. Each component renews its own label in FrameTick.
 */
using System.Collections.Concurrent;

namespace AshBastion.Game;

/// <summary>Pictures a second, and memory.</summary>
public sealed class PerformanceMonitor : Component
{
    const float Interval = 0.5f;        // seconds

    public Label text = null!;
    long since;     // a picture's number
    float passed;

    public override void FrameTick()
    {
        passed += Time.UnscaledDelta;
        if (passed >= Interval)
        {
            // 30 pictures in 0.5 s give 60 fps. The shift by 20 turns bytes of managed memory into
            // MB; false means that no collection is awaited.
            text.Text = $"{(Time.Picture - since) / passed:0} fps  {GC.GetTotalMemory(false) >> 20} MB";
            (since, passed) = (Time.Picture, 0);
        }
    }
}

/// <summary>The last lines of the log.</summary>
public sealed class LogConsole : Component
{
    const int Lines = 14, LongestLine = 90;

    public Label text = null!;
    readonly ConcurrentQueue<string> lines = [];
    volatile bool isNew;

    public override void OnCreated() => Log.Written += Take;

    /// <summary>
    /// Without this the event would go on holding and calling a destroyed console.
    /// </summary>
    public override void OnDestroyed() => Log.Written -= Take;

    void Take(string level, string line)
    {
        lines.Enqueue($"{level}: {(line.Length > LongestLine ? line[..LongestLine] : line)}");
        // Drops the oldest lines until 14 are left; the work is done in the condition.
        while (lines.Count > Lines && lines.TryDequeue(out _))
        {
        }
        isNew = true;
    }

    public override void FrameTick()
    {
        if (isNew)
        {
            // Cleared before the lines are read: one that arrives during the join sets it again
            // and is shown at the next tick. Cleared afterwards, that line could stay unseen.
            isNew = false;
            text.Text = string.Join('\n', lines);
        }
    }
}

/// <summary>What test versions of the game show above everything.</summary>
static class DeveloperOverlay
{
    const int Order = 200;

    /// <summary>Both are hidden until somebody activates them, and outlive the scene.</summary>
    public static (SceneObject Monitor, SceneObject Console) Make()
    {
        var canvas = Canvas.Make("Developers", Order);
        canvas.Object.KeepAcrossScenes();
        var monitor = canvas.Layer("PerformanceMonitor").Hidden();
        monitor.Object.Add(new PerformanceMonitor { text = monitor.Text("", 160, 20, 300, 24).Left() });
        var console = canvas.Layer("LogConsole").Hidden();
        console.Object.Add(new LogConsole { text = console.Paragraph("", 540, 300, 1040, 480, 20).Left() });
        return (monitor.Object, console.Object);
    }
}
