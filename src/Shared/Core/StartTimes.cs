using System.Collections.Concurrent;
using System.Diagnostics;

namespace AshBastion.Game;

/// <summary>How far the start was when, counted from the start of the process.</summary>
public static class StartTimes
{
    static readonly DateTime began = Process.GetCurrentProcess().StartTime;
    static bool isFinished;
    static readonly ConcurrentQueue<(string Part, double Milliseconds)> marks = [];

    public static void Mark(string part)
    {
        if (marks.All(mark => mark.Part != part))
        {
            marks.Enqueue((part, (DateTime.Now - began).TotalMilliseconds));
        }
    }

    /// <summary>Once: the player sees the first screen whole, and can use it.</summary>
    public static void Finish(string part)
    {
        if (!isFinished)
        {
            isFinished = true;
            Mark(part);
            Log.Info(Report());
        }
    }

    /// <summary>Such as "start: program 60, window 700, lobby 1900 ms".</summary>
    public static string Report() => "start: " + string.Join(", ", marks.OrderBy(m => m.Milliseconds).Select(m => FormattableString.Invariant($"{m.Part} {m.Milliseconds:0}"))) + " ms";
}
