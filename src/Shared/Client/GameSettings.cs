namespace AshBastion.Game;

public sealed record KeyPair(string AccessKey, string SecretKey);

/// <summary>What this build has to know to reach its services. The program sets it before the first scene.</summary>
public sealed record GameSettings
{
    public static GameSettings Current { get; set; } = new();

    /// <summary>The game talks to this server from now on.</summary>
    public static void Use(Uri server, ServiceKeys keys) => Current = new()
    {
        ServerURL = server.GetLeftPart(UriPartial.Authority),
        StoreURL = Environment.GetEnvironmentVariable("ASHBASTION_STORE") ?? "",
        AppIdentifier = keys.AppIdentifier,
        AppSecretKey = keys.AppSecretKey,
        TrackingKeys = new Dictionary<string, KeyPair> { ["production"] = new(keys.TrackingAccessKey, keys.TrackingSecretKey) },
    };

    /// <summary>Ends when <see cref="Current"/> holds: the server beside the game may still be starting.</summary>
    public static Task Ready { get; set; } = Task.CompletedTask;

    /// <summary>Asked first. Its answer names the server for everything else.</summary>
    public string ServerURL { get; init; } = "http://127.0.0.1:8321";

    /// <summary>Where the game can be had and praised. Empty while it has no page of its own.</summary>
    public string StoreURL { get; init; } = "";

    /// <summary>The game's name and secret at the publisher's services.</summary>
    public string AppIdentifier { get; init; } = "";
    public string AppSecretKey { get; init; } = "";

    /// <summary>What signs the tracking, by the server's environment: "development", "alpha", "production".</summary>
    public IReadOnlyDictionary<string, KeyPair> TrackingKeys { get; init; } = new Dictionary<string, KeyPair>();
}
