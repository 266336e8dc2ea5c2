/*
 * Reports a player's energy and refills it for gems or for a watched video. Buy and Watch each use
 * up their own daily counter and settle the price, then meet in Refill, which adds the energy and
 * answers with the same Reply as the plain query.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Energy comes back by the clock; some more can be bought each day.</summary>
static class Energies
{
    const string ByGem = "energy gem";
    const string ByVideo = "energy video";

    public static void Map(Routes routes)
    {
        routes.Get(Api.Energy, Reply);
        routes.Post(Api.BuyEnergyGem, Buy);
        routes.Post(Api.BuyEnergyAds, Watch);
    }

    public static UserEnergyDataResponse Reply(PlayerCall call)
    {
        var player = call.Player;
        var card = player.HasSuperCard(call.Seconds);
        // Holders of the super card have their own restore time; Reply adds it to EnergyAt to tell
        // when the next energy is due.
        var rate = card ? GameTables.Energy.timeRestoreEnergyAmount : GameTables.Energy.timeRestoreEnergy;
        return new UserEnergyDataResponse
        {
            data = new UserEnergyData
            {
                energy = player.Energy,
                gem = player.Gem,
                maxEnergy = player.MaximumEnergy(call.Seconds),
                energyGemRemain = player.LeftToday(ByGem, GameTables.Energy.energyGemLimit),
                energyAdsRemain = player.LeftToday(ByVideo, GameTables.Energy.energyAdsLimit),
                timeLastDay = (int)player.EnergyAt,
                timeNextDay = (int)player.EnergyAt + rate,
                gameSessionID = player.OpenRun,
                monsterDrop = player.UsedToday.GetValueOrDefault(MainStages.MonsterDrops),
            },
        };
    }

    static object Buy(PlayerCall call)
    {
        var player = call.Player;
        // Each refill of a day costs as much more as the first one did.
        var price = GameTables.Energy.buyEnergyCostGem * (1 + player.UsedToday.GetValueOrDefault(ByGem));
        // Raises the count that the price was worked out from, so it has to come after it. At a
        // base of 100, refills cost 100, 200, 300; the other way round, the first would already
        // cost 200.
        player.UseToday(ByGem, GameTables.Energy.energyGemLimit);
        player.PayGem(price);
        return Refill(call, GameTables.Energy.energyReceivedGem);
    }

    static object Watch(PlayerCall call)
    {
        call.Player.UseToday(ByVideo, GameTables.Energy.energyAdsLimit);
        StoreService.UseFilm(call);
        return Refill(call, GameTables.Energy.energyReceivedAds);
    }

    static object Refill(PlayerCall call, int energy)
    {
        call.Player.Energy += energy;
        // Counted here, so a refill by video advances this task just like one by gems.
        call.Player.Count(TaskConditionType.TASK_CONDITION_23_PURCHAGE_ENERGY_X_TIMES);
        return Reply(call);
    }
}
