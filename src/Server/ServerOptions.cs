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

    /// <summary>Which features are on, by the columns of the table "profile".</summary>
    public string Profile { get; init; } = Environment.GetEnvironmentVariable("ASHBASTION_PROFILE") is { Length: > 0 } name ? name : "standard";

    /// <summary>Trouble on the way, by the path of each request; none for the usual answer. For trying out bad networks.</summary>
    public Func<string, Trouble?>? Trouble { get; init; }
}

/// <param name="Delay">Passes before the server does anything.</param>
/// <param name="Status">Refuses with this status instead of doing anything.</param>
/// <param name="CutOff">Does all that was asked, and breaks the connection in the middle of the answer.</param>
public sealed record Trouble(TimeSpan Delay = default, int? Status = null, bool CutOff = false);

/// <summary>Another running server owns the data folder.</summary>
public sealed class DataFolderInUseException(string folder)
    : Exception($"Another running game already uses the data folder {folder}");
