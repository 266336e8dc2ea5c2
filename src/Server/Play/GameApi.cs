using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>All paths of the game server, by the part of the game that they belong to.</summary>
static class GameApi
{
    public static void Map(Routes routes)
    {
        Accounts.Map(routes);
        MainStages.Map(routes);
        Energies.Map(routes);
        Gear.Map(routes);
        Gadgets.Map(routes);
        Talents.Map(routes);
        Patrols.Map(routes);
        StageChests.Map(routes);
        Trials.Map(routes);
        GoldMines.Map(routes);
        DailyChallenges.Map(routes);
        TaskEvents.Map(routes);
        Inboxes.Map(routes);
        Bags.Map(routes);
        Cards.Map(routes);
        Piggy.Map(routes);
        Shops.Map(routes);
        Offers.Map(routes);
        Carnivals.Map(routes);
    }
}
