/*
 * Supplies time arithmetic in whole Unix seconds, and conversions from numbers and written dates
 * to DateTime. The current time is read from Clock.UnixSeconds at each call, so two calls in a row
 * can fall on different sides of midnight.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Unix seconds. Game and server change the day at midnight UTC.</summary>
public static class MomentHelper
{
    const int Day = 24 * 60 * 60;

    public static int Current() => Clock.UnixSeconds;

    /// <summary>A distance: never negative.</summary>
    public static int SecondsElapsed(int t1) => SecondsElapsed(t1, Current());

    /// <summary>
    /// The order of the two times does not matter: 100 and 160 give 60 either way.
    /// </summary>
    public static int SecondsElapsed(int t1, int t2) => Math.Abs(t1 - t2);

    /// <summary>
    /// Integer division drops the part of the day already spent: 200000 / 86400 is 2, and 2 * 86400
    /// is 172800.
    /// </summary>
    public static int StartOfDay() => Current() / Day * Day;

    /// <summary>Its last second.</summary>
    public static int EndOfDay() => StartOfDay() + Day - 1;
}

public static partial class ToolHelperExtras
{
    extension(ToolHelper)
    {
        /// <summary>Unix seconds.</summary>
        public static int GetCurrentTime() => Clock.UnixSeconds;

        /// <summary>Negative once the time has passed.</summary>
        public static int CalculateSecondsFromNow(int expiryTime) => expiryTime - GetCurrentTime();

        public static int CalculateExpiryAction(int cooldownTime) => GetCurrentTime() + cooldownTime;
    }
}

public static partial class GameHelperExtras
{
    extension(GameHelper)
    {
        // The result is in UTC, whatever the time zone of the machine.
        public static DateTime UnixTimeToDateTime(long unixtime) => DateTimeOffset.FromUnixTimeSeconds(unixtime).UtcDateTime;

        public static DateTime StartOfDay(DateTime date) => date.Date;

        /// <summary>Reads dates such as "2030-01-31 23_59_50".</summary>
        public static DateTime ConvertStringToDateTime(string s) => DateTime.Parse(s.Replace('-', '/').Replace('_', ':'), CultureInfo.InvariantCulture);
    }
}

public static partial class UtilityGameExtras
{
    extension(UtilityGame)
    {
        /// <summary>Reads a date written as yyyyMMddHHmmss.</summary>
        public static DateTime ConvertStringTime(string time)
        {
            // Cuts by position: "20300131235950" becomes 2030, 1, 31, 23, 59 and 50. A string
            // shorter than 14 characters throws.
            int Part(int from, int length) => int.Parse(time.AsSpan(from, length), CultureInfo.InvariantCulture);
            return new DateTime(Part(0, 4), Part(4, 2), Part(6, 2), Part(8, 2), Part(10, 2), Part(12, 2));
        }
    }
}
