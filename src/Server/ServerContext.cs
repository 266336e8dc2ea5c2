using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What every request can reach.</summary>
sealed class ServerContext(Store store, ServiceKeys keys, ServerOptions options)
{
    public Store Store { get; } = store;

    public ServiceKeys Keys { get; } = keys;

    public Func<DateTimeOffset> UtcNow { get; } = options.UtcNow;

    public Profile Profile { get; } = Profile.Of(options.Profile);

    /// <summary>Only inside a transaction: one caller at a time.</summary>
    public Random Random { get; } = options.RandomSeed is { } seed ? new Random(seed) : new Random();

    public Uri Address { get; set; } = null!;
}
