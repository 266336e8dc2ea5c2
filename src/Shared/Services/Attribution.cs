namespace AshBastion.Game;

/// <summary>
/// How this installation came to be, how far its player came and what he brought in. A desktop game is not sent by an
/// advertisement: whoever asks which players stay finds these events among the other reports, under a service of their own.
/// </summary>
public static class Attribution
{
    public const string FirstPurchase = "b1pur1", Purchase = "b1pur2", AdWatched = "b1adw1";

    /// <summary>Not an event of ours: the record of what one video earned.</summary>
    public const string AdRevenue = "ad_revenue";

    /// <summary>For the first three chapters.</summary>
    public static readonly string[] Chapters = ["b1ch01", "b1ch02", "b1ch03"];

    public static string Identifier => Device.UniqueIdentifier;

    /// <param name="token">Names the event there.</param>
    public static TrackedEvent Begin(string token) => TrackedEvent.Begin(token)
        .Add("service", "attribution")
        .Add("id", Guid.NewGuid().ToString())
        .Add("adid", Identifier);

    public static void Track(string token, string name, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var record = Begin(token).Add("event_name", name);
        foreach (var (key, value) in parameters)
        {
            record.Add(key, value);
        }
        record.SendAlone();
    }
}
