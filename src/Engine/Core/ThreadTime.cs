using System.Diagnostics;
using System.Runtime.InteropServices;

namespace AshBastion.Engine;

/// <summary>
/// For measurements: the computing time of the calling thread, so that other programs on the machine don't count. Where
/// the system doesn't tell it, the time that went by.
/// </summary>
public static class ThreadTime
{
    const int OfThread = 3;

    struct Moment
    {
        public nint Seconds, Nanoseconds;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int Read(int clock, out Moment moment);

    public static double Milliseconds =>
        OperatingSystem.IsLinux() && Read(OfThread, out var now) == 0
            ? now.Seconds * 1e3 + now.Nanoseconds / 1e6
            : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;
}
