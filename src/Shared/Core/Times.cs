using System.Globalization;

namespace AshBastion.Game;

// Dates, days and durations by this device's clock. What the server ends is counted with ServerTime.

public static partial class ToolHelper
{
    /// <summary>Unix seconds.</summary>
    public static int GetCurrentTime() => Clock.UnixSeconds;

    /// <summary>Negative once the time has passed.</summary>
    public static int CalculateSecondsFromNow(int expiryTime) => expiryTime - GetCurrentTime();

    public static int CalculateExpiryAction(int cooldownTime) => GetCurrentTime() + cooldownTime;
}

public static partial class GameHelper
{
    public static DateTime UnixTimeToDateTime(long unixtime) => DateTimeOffset.FromUnixTimeSeconds(unixtime).UtcDateTime;

    public static DateTime StartOfDay(DateTime date) => date.Date;

    /// <summary>Reads dates such as "2030-01-31 23_59_50".</summary>
    public static DateTime ConvertStringToDateTime(string s) => DateTime.Parse(s.Replace('-', '/').Replace('_', ':'), CultureInfo.InvariantCulture);

    /// <summary>The two largest units of a duration: "03d 04h", "01h 00m", "59m 59s".</summary>
    public static string ConvertTimeToStringFormat(TimeSpan t) =>
        t.Days > 0 ? Texts.Say($"{t.Days:D2}d {t.Hours:D2}h")
        : t.Hours > 0 ? Texts.Say($"{t.Hours:D2}h {t.Minutes:D2}m")
        : Texts.Say($"{t.Minutes:D2}m {t.Seconds:D2}s");
}

public static partial class UtilityGame
{
    /// <summary>Reads a date written as yyyyMMddHHmmss.</summary>
    public static DateTime ConvertStringTime(string time)
    {
        int Part(int from, int length) => int.Parse(time.AsSpan(from, length), CultureInfo.InvariantCulture);
        return new DateTime(Part(0, 4), Part(4, 2), Part(6, 2), Part(8, 2), Part(10, 2), Part(12, 2));
    }
}
