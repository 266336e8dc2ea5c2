namespace AshBastion.Engine;

/// <summary>The one place that is asked for the time of day, so that a test can turn midnight.</summary>
public static class Clock
{
    public static Func<DateTimeOffset> UtcNow { get; set; } = () => DateTimeOffset.UtcNow;

    public static DateTime LocalNow => UtcNow().ToLocalTime().DateTime;

    public static int UnixSeconds => (int)UtcNow().ToUnixTimeSeconds();
}
