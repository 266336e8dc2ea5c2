namespace AshBastion.Contract;

/// <summary>What the publisher's services ask of the game: its identifier and secret, and the key pair that signs tracking batches.</summary>
public sealed record ServiceKeys(string AppIdentifier, string AppSecretKey, string TrackingAccessKey, string TrackingSecretKey);

/// <summary>The services beside the game server, behind the same address.</summary>
public static class ServiceApi
{
    /// <summary>The kind of device, as the services list it.</summary>
    public const string DeviceType = "ANDROID";

    /// <summary>Sign-in of the publisher's accounts.</summary>
    public const string OauthToken = "/oauth/token";

    public const string PushTokens = "/push/tokens";

    /// <summary>Signed batches of tracking records.</summary>
    public const string Tracking = "/tracking/v1/events";

    /// <summary>Where the player is, as far as an address tells.</summary>
    public const string Location = "/location/json";

    /// <summary>GET: <see cref="ExperimentSettings"/>.</summary>
    public const string Experiments = "/experiments/settings";

    /// <summary>GET: a list of <see cref="StoreProduct"/>.</summary>
    public const string StoreProducts = "/store/products";

    /// <summary>
    /// POST of a <see cref="StoreOrder"/> buys and answers a <see cref="StorePurchase"/>. GET lists the purchases that
    /// the game server has not granted yet. Both with the publisher's token, as "Bearer" in "Authorization".
    /// </summary>
    public const string StorePurchases = "/store/purchases";

    /// <summary>GET: the player's <see cref="StorePurse"/>, with the publisher's token. A purchase that it cannot pay is refused with status 402.</summary>
    public const string StorePurse = "/store/purse";

    /// <summary>GET: the <see cref="VideoOffer"/> to show next.</summary>
    public const string NextVideo = "/videos/next";

    /// <summary>POST of a <see cref="WatchedVideo"/> by the signed-in player. Each rewards one claim.</summary>
    public const string Videos = "/videos/watched";
}

/// <summary>What the test and configuration service says for everybody. No experiment means the variation "DEFAULT".</summary>
public sealed class ExperimentSettings
{
    public int default_ab_test_version;

    /// <summary>Experiment number to the player's variation.</summary>
    public Dictionary<string, string> experiments;
}

public sealed class StoreProduct
{
    public string id;
    public string title;
    public double price;

    /// <summary>ISO code.</summary>
    public string currency;

    /// <summary>The path that grants it; {event} in it stands for the live event that runs. None for what the game names itself.</summary>
    public string claim;

    public string picture;
}

public sealed class StoreOrder
{
    public string product;

    /// <summary>Drawn by the game for each purchase: an order that arrives twice is one purchase.</summary>
    public string order;
}

public sealed class StorePurchase
{
    public string transaction;
    public string product;
    public double price;
    public string currency;
}

/// <summary>Play money: nothing in this store costs any other.</summary>
public sealed class StorePurse
{
    public double balance;

    /// <summary>Comes in every day, up to <see cref="most"/>.</summary>
    public double daily;
    public double most;
    public string currency;
}

public sealed class VideoOffer
{
    public string film;
}

public sealed class WatchedVideo
{
    /// <summary>Drawn by the game for each video.</summary>
    public string id;
    public string placement;
}
