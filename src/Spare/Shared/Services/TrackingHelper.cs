/*
 * Keeps a run's times and counters in static fields that callers set and read, and adds small
 * helpers to PellowTracking.
 */
namespace AshBastion.Game;

/// <summary>Times and counts of a run, for reports.</summary>
public static class TrackingHelper
{
    public static DateTime timeStartLevel, startPlayTime, startLoading;
    public static int ingameActionCount, countRetry;
    public static bool isTrackedLoadingTime;

    /// <summary>
    /// The start must be local time too, since subtraction ignores the kind of a DateTime.
    /// </summary>
    public static double InGameDuration() => (Clock.UtcNow().LocalDateTime - timeStartLevel).TotalSeconds;

    public static void InsActionCount() => ingameActionCount++;

    /// <summary>
    /// Measures nothing; it only raises the flag.
    /// </summary>
    public static void GetLoadingTime() => isTrackedLoadingTime = true;
}

public static class PellowTrackingExtras
{
    /// <summary>
    /// GetPacificStandardTime marks the time as local without shifting it, then converts. The zone
    /// follows daylight saving: on a device set to UTC, noon becomes 4:00 in January and 5:00 in
    /// July.
    /// </summary>
    extension(PellowTracking)
    {
        public static string GetRecordBody(string recordData) => PellowTracking.GetRecordBatchBody([recordData]);

        /// <param name="from">By this device's clock.</param>
        public static DateTime GetPacificStandardTime(DateTime from) => TimeZoneInfo.ConvertTime(DateTime.SpecifyKind(from, DateTimeKind.Local),
            TimeZoneInfo.FindSystemTimeZoneById(OperatingSystem.IsWindows() ? "Pacific Standard Time" : "America/Los_Angeles"));
    }

    extension(PellowTracking tracking)
    {
        /// <summary>Sends one made-up record, to see whether an event service takes it.</summary>
        public void TestAWS(string accessKey, string secretKey, string address)
        {
            const string Record = """{"event_id":"client","id":"test","user_id":"test","dummy_string":"From DRX with love!","ts":0,"day":"1970-01-01"}""";
            tracking.Initialize(accessKey, secretKey, address, "drx1", "dev");
            Log.Info("send:" + Record);
            tracking.StartToPutRecord(Record);
        }
    }
}
