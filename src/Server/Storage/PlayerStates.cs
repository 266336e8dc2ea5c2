using System.Security.Cryptography;
using System.Text;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>A player's state as it lies in the database: JSON, and behind it its checksum. A changed letter could make a player lose all he has.</summary>
static class PlayerStates
{
    const int SumLength = 8;

    public static byte[] Write(PlayerRecord player)
    {
        var json = Json.WriteBytes(player);
        return [.. json, .. Sum(json)];
    }

    /// <exception cref="DamagedRecordException">It is not what was written.</exception>
    /// <exception cref="Refusal">It is whole, and was written by a game that knows more than this one.</exception>
    public static PlayerRecord Read(byte[] state)
    {
        if (!IsWhole(state))
        {
            throw new DamagedRecordException();
        }
        try
        {
            var player = Json.Read<PlayerRecord>(state.AsSpan(0, state.Length - (HasSum(state) ? SumLength : 0)))!;
            player.Level = Math.Min(player.Level, Rewards.LastLevel);       // once there was one more, with its talents
            player.StatTalent = Math.Min(player.StatTalent, Talents.Last);
            if (player.Gear.TrueForAll(item => Items.Kind(item.Kind) != null) && player.Gadgets.TrueForAll(part => Items.Gadgets.Exists(row => row.itemID == part.Kind)))
            {
                return player;
            }
        }
        catch (System.Text.Json.JsonException)
        {
        }
        throw new Refusal("Your saved game needs another version of this game.", 409, 409);
    }

    public static bool IsWhole(byte[] state) =>
        !HasSum(state) || Sum(state.AsSpan(0, state.Length - SumLength)).AsSpan().SequenceEqual(state.AsSpan(state.Length - SumLength));

    /// <summary>States written by the first versions end with their last brace.</summary>
    static bool HasSum(byte[] state) => state.Length > SumLength && state[^1] != '}';

    static byte[] Sum(ReadOnlySpan<byte> json) => Encoding.ASCII.GetBytes(Convert.ToHexStringLower(SHA256.HashData(json).AsSpan(0, SumLength / 2)));
}

/// <summary>What the database holds is not what was written.</summary>
sealed class DamagedRecordException() : Exception("A record of the database is damaged.");
