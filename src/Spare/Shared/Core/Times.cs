namespace AshBastion.Game;

/// <summary>Unix seconds. Game and server change the day at midnight UTC.</summary>
public static class MomentHelper
{
    const int Day = 24 * 60 * 60;

    public static int Current() => Clock.UnixSeconds;

    /// <summary>A distance: never negative.</summary>
    public static int SecondsElapsed(int t1) => SecondsElapsed(t1, Current());

    public static int SecondsElapsed(int t1, int t2) => Math.Abs(t1 - t2);

    public static int StartOfDay() => Current() / Day * Day;

    /// <summary>The next midnight.</summary>
    public static int EndOfDay() => StartOfDay() + Day;
}
