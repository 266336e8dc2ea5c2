/*
 * Builds the base that reports start from. Begin creates a record, lets the tracker instance fill
 * in the common columns and returns it after Own. Filling in the columns also pushes the player's
 * values as user properties to the analytics and the test service, so these are refreshed as a
 * side effect of reporting. The dictionary pushed remembers what was last told, and Push uses it
 * to stay silent while a value is unchanged.
 */
using System.Globalization;

namespace AshBastion.Game;

// What nearly every report tells of player, device and moment.
public sealed partial class PellowTracking
{
    /// <summary>
    /// Last value told for each property, keyed by its analytics name, or by its test name where it
    /// has no other. It lives as long as the tracker instance.
    /// </summary>
    readonly Dictionary<string, object?> pushed = [];

    static LoginData Player => GameDataManager.LoginData;

    static long Milliseconds => Clock.UtcNow().ToUnixTimeMilliseconds();

    /// <summary>Joins the reports of one affair.</summary>
    static string NewContext() => $"{Milliseconds} {Player.playerID} {Player.level}";

    /// <summary>
    /// Without an instance the record is still returned, only without the common columns, so
    /// callers need no check of their own.
    /// </summary>
    internal static TrackedEvent Begin(string event_id)
    {
        var record = TrackedEvent.Begin(event_id);
        Instance?.AddCommonColumn(record);
        return record.Own();
    }

    public void AddCommonColumn(TrackedEvent json)
    {
        var now = Clock.UtcNow();
        // Taken from the same clock reading as the day below, so the three cannot disagree. The
        // day moves on at 07:00 UTC: a report at 06:59 still bears the date before.
        long ts = now.ToUnixTimeMilliseconds(), spt = ts - GameDataManager.timeLogin;
        // The publisher's day begins at 7 o'clock UTC.
        int day = int.Parse(now.UtcDateTime.AddHours(-7).ToString("yyyyMMdd", CultureInfo.InvariantCulture));
        string segment = GameDataManager.GameSegmentSetting?.ab_test_segment ?? "";
        PushUserProperties(segment, spt);
        json.Add("app_name", "ashbastion")
            .Add("id", Guid.NewGuid().ToString())
            .Add("user_id", Player.tessel.id)
            .Add("device_id", Tessel.DeviceUniqueIdentifier)
            .Add("adid", Attribution.Identifier)
            .Add("login_count", Player.loginCount)
            .Add("ts", ts)
            .Add("day", day)
            .Add("register_ts", Player.registerTS)
            .Add("os", platform)
            .Add("client_version", Protocol_Set.VersionNumber)
            .Add("spt", spt)
            .Add("total_spt", Player.total_spt)
            .Add("ab_test_segment", segment)
            .Add("level", Player.level)
            .Add("exp", Player.exp)
            .Add("lifetime_spend", Player.lifetimeSpend)
            .Add("purchase_count", Player.purchaseCount)
            .Add("paid_gold", Player.paidGold)
            .Add("free_gold", Player.freeGold)
            .Add("free_gem", Player.freeGem)
            .Add("gem", Player.gem)
            .Add("tracker_name", trackName)
            .Add("network", netWork)
            .Add("campaign", campaign)
            .Add("adgroup", adgroup)
            .Add("creative", creative)
            .Add("locale", Device.Language)
            .Add("timezone_offset", Math.Abs(Device.UtcOffset.Hours))
            .Add("os_version", OS_VERSION)
            .Add("paid_gem", Player.paidGem)
            .Add("gold", Player.gold);
    }

    void PushUserProperties(string segment, long spt)
    {
        Push("user_id", Player.tessel.id);
        Push("device_id", Tessel.DeviceUniqueIdentifier);
        Push("adid", Attribution.Identifier);
        Push("login_count", Player.loginCount);
        // Goes past Push, since this time differs with nearly every report and comparing it would
        // save nothing.
        AnalyticsTracking.SetUserProperty("spt", spt.ToString());
        Push("total_spt", Player.total_spt);
        Push("ab_test_segment", segment);
        Push("level", Player.level, "user_level");
        Push("exp", Player.exp);
        Push("lifetime_spend", Player.lifetimeSpend);
        Push("purchase_count", Player.purchaseCount);
        Push("paid_gold", Player.paidGold);
        Push("free_gold", Player.freeGold);
        Push("gold", Player.gold, "coin_balance");
        Push("paid_gem", Player.paidGem);
        Push("free_gem", Player.freeGem);
        Push("gem", Player.gem, "jewel_balance");
        // With null as the first name, this and the following values reach only the test service.
        Push(null, Player.dataStage.idStageCurrent, "current_stage_id");
        Push(null, Player.dataStage.timeSurvived, "current_stage_record");
        Push(null, Player.created_date, "create_date");
        Push(null, Player.created_client_version, "created_client_version");
        Push(null, nameCountry, "country");
    }

    /// <summary>Tells the analytics and the test service a value that has changed. An empty one, or 0 from the start, says nothing.</summary>
    void Push<T>(string? analytics, T value, string? test = null)
    {
        // At least one of the two names must be given, because it becomes the key.
        string key = analytics ?? test!;
        // A key not seen before compares with the default of T. So a first 0 is skipped, a
        // following 30 is told, and a return to 0 is told too, as the old value is then 30. A text
        // that turns empty is not told, and the last one stands.
        if (value is null or "" || EqualityComparer<T>.Default.Equals(pushed.GetValueOrDefault(key) is T old ? old : default, value))
        {
            return;
        }
        pushed[key] = value;
        if (analytics is not null)
        {
            // The invariant culture keeps the decimal point the same on every device.
            AnalyticsTracking.SetUserProperty(analytics, string.Create(CultureInfo.InvariantCulture, $"{value}"));
        }
        if (test is not null)
        {
            ABTestManager.SetUserProperty(test, value);
        }
    }
}
