using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>
/// For developers (<c>--frames</c>): writes into the log every few seconds what frames cost, and every single one that
/// could be felt, with what happened in it.
/// </summary>
sealed class FrameTimes
{
    const double Felt = 16, Stutter = 66, Interval = 5000; // milliseconds: of computing, of everything

    readonly List<double> game = [], drawing = [], showing = [], whole = [];
    double began, drew, shown;
    long start, interval = Stopwatch.GetTimestamp();
    int collections, collected, compiled;
    TimeSpan pauses, compiling;
    long bytes;

    public void Begin()
    {
        (collected, bytes) = (GC.CollectionCount(0), GC.GetAllocatedBytesForCurrentThread());
        (compiled, compiling) = ((int)JitInfo.GetCompiledMethodCount(true), JitInfo.GetCompilationTime(true));
        (start, began) = (Stopwatch.GetTimestamp(), ThreadTime.Milliseconds);
    }

    public void Draw() => drew = ThreadTime.Milliseconds;

    public void Show() => shown = ThreadTime.Milliseconds;

    public void End(Painter painter)
    {
        double end = ThreadTime.Milliseconds, all = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        game.Add(drew - began);
        drawing.Add(shown - drew);
        showing.Add(end - shown);
        whole.Add(all);
        if (end - began > Felt || all > Stutter)
        {
            Write($"slow frame {Time.Frame}: {all:0} ms; computing: game {drew - began:0}, drawing {shown - drew:0}, showing {end - shown:0}; {JitInfo.GetCompiledMethodCount(true) - compiled} methods compiled in {(JitInfo.GetCompilationTime(true) - compiling).TotalMilliseconds:0} ms, {(GC.GetAllocatedBytesForCurrentThread() - bytes) >> 10} KB made, {GC.CollectionCount(0) - collected} collections; {Scenes.Active}, {Panel.Opened.LastOrDefault()?.GetType().Name}");
        }
        if (Stopwatch.GetElapsedTime(interval).TotalMilliseconds < Interval)
        {
            return;
        }
        Write($"{whole.Count} frames in {Stopwatch.GetElapsedTime(interval).TotalSeconds:0.0} s; median and 99 %: whole {Two(whole)} ms; computing: game {Two(game)}, drawing {Two(drawing)}, showing {Two(showing)}; {painter.Drawn} pictures in {painter.Batches} batches; {GC.CollectionCount(0) - collections} collections of {(GC.GetTotalPauseDuration() - pauses).TotalMilliseconds:0} ms; {Environment.WorkingSet >> 20} MB, of them {GC.GetGCMemoryInfo().TotalCommittedBytes >> 20} managed, {Atlas.Bytes >> 20} pictures");
        (collections, pauses) = (GC.CollectionCount(0), GC.GetTotalPauseDuration());
        interval = Stopwatch.GetTimestamp();
    }

    static string Two(List<double> times)
    {
        times.Sort();
        string text = string.Create(CultureInfo.InvariantCulture, $"{times[times.Count / 2]:0.0} {times[times.Count * 99 / 100]:0.0}");
        times.Clear();
        return text;
    }

    static void Write(FormattableString line) => Log.Info(FormattableString.Invariant(line));
}
