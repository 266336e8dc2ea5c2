using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Both kinds of talents are bought in their order, one after the other.</summary>
static class Talents
{
    public static readonly int Last = GameTables.Evolve[^1].bonusStat[^1].evolveID;

    public const int Squirrel = 7;

    const int Ox = 9;
    const int Tortoise = 10;

    public static void Map(Routes routes)
    {
        routes.Change("PATCH", Api.EvolveUpdateEvolve, BuyStat);
        routes.Change("PATCH", Api.EvolveUpdateKeyEvolve, BuyKey);
    }

    public static Evolve View(PlayerRecord player)
    {
        var sums = new int[4];
        foreach (var stat in GameTables.Evolve.SelectMany(row => row.bonusStat).Where(stat => stat.evolveID <= player.StatTalent))
        {
            sums[(int)stat.statType] += stat.bonusValue;
        }
        // These animals have no rule in the battle: they are plain numbers.
        if (player.KeyTalent >= Ox)
        {
            sums[(int)StatTypeTalent.Atk] += 60;
            sums[(int)StatTypeTalent.Hp] += 600;
        }
        if (player.KeyTalent >= Tortoise)
        {
            sums[(int)StatTypeTalent.Armor] += 10;
        }
        return new Evolve
        {
            currentLevelEvolve = GameTables.Evolve.Find(row => row.bonusStat.Exists(stat => stat.evolveID == player.StatTalent))?.level ?? 0,
            currentEvolveID = player.StatTalent,
            currentKeyEvolveID = player.KeyTalent,
            keyEvolve = [.. Enumerable.Range(1, player.KeyTalent)],
            // The game reads these by position: health first.
            bonusStatsData = ServerTables.NewPlayerStats.ConvertAll(stat => new BonusStatsData { statType = stat.statType, value = stat.value + sums[(int)stat.statType] }),
        };
    }

    static object BuyStat(PlayerCall call)
    {
        var player = call.Player;
        var id = Id(call);
        var row = GameTables.Evolve.Find(row => row.bonusStat.Exists(stat => stat.evolveID == id));
        if (row == null || id != player.StatTalent + 1)
        {
            // A repeat of a request that was granted: the talent is there, and nothing more is taken.
            return id <= player.StatTalent && id > 0 ? Reply(call) : throw new Refusal("This talent is not open yet.");
        }
        CheckLevel(player, row.level);
        player.PayGold(row.bonusStat.Find(stat => stat.evolveID == id)!.cost.value);
        player.StatTalent = id;
        return Reply(call);
    }

    static object BuyKey(PlayerCall call)
    {
        var player = call.Player;
        var id = Id(call);
        var row = GameTables.Evolve.Find(row => row.keyEvolve?.keyEvoID == id && id > 0);
        if (row == null || id != player.KeyTalent + 1)
        {
            return id <= player.KeyTalent && id > 0 ? Reply(call) : throw new Refusal("This talent is not open yet.");
        }
        CheckLevel(player, row.level);
        player.PayDna(row.keyEvolve.cost.value);
        player.KeyTalent = id;
        return Reply(call);
    }

    static int Id(Call call) => int.TryParse(call.Ids[0], out var id) ? id : throw Refusal.Malformed();

    static void CheckLevel(PlayerRecord player, int level)
    {
        if (player.Level < level)
        {
            throw new Refusal($"This talent needs adventure level {level}.");
        }
    }

    static LoginDataResponse Reply(PlayerCall call) => new LoginDataResponse { data = call.User() };
}
