namespace AshBastion.Server;

/// <summary>What a start of the server can choose; tests set the clock and the dice.</summary>
public sealed class ServerOptions
{
    /// <summary>Folder of the database. One running server at a time owns it.</summary>
    public required string DataFolder { get; init; }

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    public Func<DateTimeOffset> UtcNow { get; init; } = () => DateTimeOffset.UtcNow;

    /// <summary>Seed of everything drawn by lot; unset draws differently at every start.</summary>
    public int? RandomSeed { get; init; }
}

/// <summary>Another running server owns the data folder.</summary>
public sealed class DataFolderInUseException(string folder)
    : Exception($"Another running game already uses the data folder {folder}");
