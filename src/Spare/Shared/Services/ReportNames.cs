/*
 * Holds the fixed words for places, buttons and player properties, so that callers share one
 * spelling.
 */
namespace AshBastion.Game;

// What reports would call the parts of a lobby in which players wait for each other.

public static class BaseLocationNames
{
    public const string Lobby = "lobby", WaitingRoom = "waiting_room", Matchmaking = "matchmaking", Friends = "friends", Shop = "shop", Settings = "settings";
}

public static class BaseButtonNames
{
    /// <summary>
    /// Constants are copied into the assemblies that use them, so after a change those must be
    /// built again.
    /// </summary>
    public const string Play = "play", Ready = "ready", Cancel = "cancel", Leave = "leave", Create = "create_room", Join = "join_room", Invite = "invite", Kick = "kick",
        FindMatch = "find_match", Accept = "accept", Decline = "decline", AddFriend = "add_friend", Chat = "chat", Buy = "buy", Settings = "settings", Back = "back", Close = "close";
}

/// <summary>Of a player.</summary>
public static class BasePropertyNames
{
    /// <summary>
    /// Some words differ from their member, as Version and "client_version"; search reports for the
    /// word.
    /// </summary>
    public const string CreatedAt = "create_date_ts", WalletId = "wallet_id", Country = "country", Rating = "rating", Platform = "platform", PlayerId = "player_id", Name = "name",
        Level = "level", Language = "language", Version = "client_version", Wins = "wins", Losses = "losses", LastSeenAt = "last_seen_ts";
}
