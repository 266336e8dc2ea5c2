namespace AshBastion.Game;

/// <summary>
/// How this installation came to be, and how far its player came. A desktop game is not sent by an advertisement: whoever
/// asks which players stay finds these events among the other reports, under a service of their own.
/// </summary>
public static class Attribution
{
    public const string FirstPurchase = "b1pur1";

    /// <summary>For the first three chapters.</summary>
    public static readonly string[] Chapters = ["b1ch01", "b1ch02", "b1ch03"];

    public static string Identifier => Device.UniqueIdentifier;

    /// <param name="token">Names the event there.</param>
    public static void Track(string token, string name, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var record = TrackedEvent.Begin(token)
            .Add("service", "attribution")
            .Add("id", Guid.NewGuid().ToString())
            .Add("adid", Identifier)
            .Add("event_name", name);
        foreach (var (key, value) in parameters)
        {
            record.Add(key, value);
        }
        record.SendAlone();
    }
}
