namespace AshBastion.Game;

// Dates, days and durations by this device's clock. What the server ends is counted with ServerTime.

public static partial class GameHelper
{
    /// <summary>The two largest units of a duration: "03d 04h", "01h 00m", "59m 59s".</summary>
    public static string ConvertTimeToStringFormat(TimeSpan t) =>
        t.Days > 0 ? Texts.Say($"{t.Days:D2}d {t.Hours:D2}h")
        : t.Hours > 0 ? Texts.Say($"{t.Hours:D2}h {t.Minutes:D2}m")
        : Texts.Say($"{t.Minutes:D2}m {t.Seconds:D2}s");
}
