using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>
/// The computing time of the calling thread, so that other programs on the machine don't count. Where the system doesn't
/// tell it, the time that went by.
/// </summary>
static partial class Cpu
{
    const int ThreadTime = 3;

    struct Moment
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int Read(int clock, out Moment moment);

    public static double Milliseconds =>
        OperatingSystem.IsLinux() && Read(ThreadTime, out var now) == 0
            ? now.Seconds * 1e3 + now.Nanoseconds / 1e6
            : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;
}
