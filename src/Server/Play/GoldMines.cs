using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>A few runs a day that pay nothing but gold.</summary>
static class GoldMines
{
    const string Mode = "gold mine";
    /// <summary>No run brings in more than this many hours of patrol.</summary>
    const float MostHours = 4;

    public static void Map(Routes routes)
    {
        routes.Get(Api.GoldMine, call => Reply(call, "", 0));
        routes.Post(Api.PlayGoldMine, Start);
        routes.Post(Api.EndGoldMine, End);
    }

    static object Start(PlayerCall call)
    {
        var player = call.Player;
        if (player.Stage < ChapterId.Sixth)
        {
            throw new Refusal("The gold mine is not open yet.");
        }
        player.UseToday(Mode, ServerTables.Limits.goldMinePlaysPerDay);
        var lobbyRun = player.OpenRun;
        player.MineRun = MainStages.OpenRun(call, Mode, player.Stage);
        player.OpenRun = lobbyRun;
        player.Count(TaskConditionType.TASK_CONDITION_5_PLAY_DAILY_STAGE_X_TIMES);
        return Reply(call, player.MineRun, 0);
    }

    static object End(PlayerCall call)
    {
        // Reports that an older game left behind do not name their run.
        var run = call.Text("game_session_id") is { Length: > 0 } named ? named : call.Player.MineRun;
        var gold = call.Once("end", run, () =>
        {
            MainStages.CloseRun(call, run, Mode);
            var gold = call.Number("gold", Rewards.PatrolGold(call, MostHours));
            if (gold > 0)
            {
                Rewards.Give(call, [Rewards.Of(ResourceType.Gold, gold)]);
            }
            return gold;
        });
        return Reply(call, run, gold);
    }

    static GoldMineDataResponse Reply(PlayerCall call, string run, int gold) => new()
    {
        data = new GoldMineData
        {
            gold = call.Player.Gold,
            isUnlocked = call.Player.Stage >= ChapterId.Sixth,
            playRemain = call.Player.LeftToday(Mode, ServerTables.Limits.goldMinePlaysPerDay),
            gameSessionID = run,
            rewardGold = gold,
            timeEndDailyEvent = (int)((call.Player.Day + 1) * PlayerRecord.SecondsOfDay - call.Seconds),
        },
    };
}
