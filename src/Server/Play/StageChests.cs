using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Three chests for every chapter: two on the way, one for clearing it.</summary>
static class StageChests
{
    const int PerStage = 3;

    public static void Map(Routes routes)
    {
        routes.Get(Api.RewardStage, call => new RewardStageDataRespond
        {
            data = new RewardStageData { rewards = Next(call.Player), dataStage = PlayerView.Stage(call.Player) },
        });
        routes.Post(Api.RewardStage, Claim);
    }

    static List<BaseRewardData> Next(PlayerRecord player) =>
        player.AllRewarded ? [] : ServerTables.StageChests.Of($"{player.StageRewarded}-{player.ChestsTaken}");

    static bool IsDue(PlayerRecord player)
    {
        var cleared = player.StageRewarded < player.Stage || player.AllCleared;
        return !player.AllRewarded && (cleared || (player.ChestsTaken < PerStage - 1
            && player.BestFloor >= GameTables.Stages.Find(stage => stage.stageID == player.StageRewarded)!.FloorOfChest(player.ChestsTaken)));
    }

    static object Claim(PlayerCall call)
    {
        var player = call.Player;
        if (!IsDue(player))
        {
            throw new Refusal("This chest is still locked.", 409, 409);
        }
        var claimed = Rewards.Give(call, Next(player));
        player.ChestsTaken++;
        if (player.ChestsTaken == PerStage)
        {
            if (GameTables.Stages.Exists(stage => stage.stageID == player.StageRewarded + 1))
            {
                player.StageRewarded++;
                player.ChestsTaken = 0;
            }
            else
            {
                player.AllRewarded = true;
                player.ChestsTaken = PerStage - 1;
            }
        }
        return new GetRewardStageDataRespond { data = new GetRewardStageData { rewards = Next(player), claimed = claimed, loginData = call.User() } };
    }
}
