/*
 * Asks the server for the experiment settings once the component is created, and keeps the answer
 * in a static field that the static methods read. Until an answer has been read, no variation is
 * given, the caller's fallback holds, and properties and events are dropped, not queued.
 */
namespace AshBastion.Game;

/// <summary>Sorts players into test groups and brings the settings that hold for all.</summary>
public sealed class ABTestManager : Component
{
    static ExperimentSettings? settings;

    /// <summary>The service has answered.</summary>
    public static bool isInited => settings is not null;

    /// <summary>
    /// After a reset isInited is false again until another request is answered.
    /// </summary>
    static ABTestManager() => World.WasReset += () => settings = null;

    /// <summary>
    /// The reply arrives through the callback, so code that runs right after creation may still
    /// find no settings.
    /// </summary>
    public override void OnCreated() => Http.Send(new HttpCall("GET", GameSettings.Current.ServerURL + ServiceApi.Experiments), reply =>
    {
        // A failed call leaves the settings as they were; nothing here tries again.
        if (reply.IsSuccess)
        {
            settings = Json.TryRead<ExperimentSettings>(reply.Text);
        }
    });

    /// <summary>The player's variation in an experiment, or none when he takes no part.</summary>
    public static string? Decide(int experiment) => settings?.experiments?.GetValueOrDefault(experiment.ToString());

    /// <summary>The fallback when the service says nothing.</summary>
    public static int RemoteInt(string name, int fallback) => name == "default_ab_test_version" && settings is { default_ab_test_version: not 0 } known ? known.default_ab_test_version : fallback;

    public static void SetUserProperty(string key, object? value)
    {
        if (isInited)
        {
            // The invariant culture keeps numbers alike on every device: 1.5 goes out with a
            // point, never a comma. Null becomes an empty text.
            AnalyticsTracking.SetUserProperty(key, Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) ?? "");
        }
    }

    public static void SendEvent(string name, Dictionary<string, object> properties)
    {
        if (isInited)
        {
            AnalyticsTracking.LogEvent(name, [.. properties.Select(p => (p.Key, (object?)p.Value))]);
        }
    }

    /// <summary>
    /// Call it once isInited is true; before that, each of these properties is lost.
    /// </summary>
    public static void SendUserProperty1st(LoginData player)
    {
        SetUserProperty("user_level", player.level);
        SetUserProperty("coin_balance", player.gold);
        SetUserProperty("jewel_balance", player.gem);
        SetUserProperty("current_stage_id", player.dataStage.idStageCurrent);
        SetUserProperty("current_stage_record", player.dataStage.timeSurvived);
        SetUserProperty("create_date", player.created_date);
        SetUserProperty("create_date_ts", player.registerTS);
        SetUserProperty("seq_id", player.seq_id);
        SetUserProperty("created_client_version", player.created_client_version);
    }
}
