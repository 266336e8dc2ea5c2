using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What comes in while the player is away.</summary>
static class Patrols
{
    const string ByEnergy = "quick patrol energy";
    const string ByVideo = "quick patrol video";

    public static void Map(Routes routes)
    {
        routes.Get(Api.OfflineEarning, call => new DataPatrolResponse { data = State(call) });
        routes.Post(Api.OfflineEarning, Claim);
        routes.Get(Api.QuickOfflineEarning, call => new DataQuickPatrolResponse
        {
            data = new QuickPatrolConfig
            {
                numberQuickPatrol = call.Player.LeftToday(ByEnergy, EnergyLimit(call)),
                numberAdsQuickPatrol = call.Player.LeftToday(ByVideo, ServerTables.Limits.quickPatrolAdsPerDay),
                listItems = Earned(call, ServerTables.Limits.quickPatrolHours),
            },
        });
        routes.Post(Api.QuickOfflineEarning, ClaimQuick);
    }

    static int EnergyLimit(PlayerCall call) =>
        ServerTables.Limits.quickPatrolEnergyPerDay + Cards.Running(call.Player, call.Seconds).Sum(card => card.bonusQuickPatrols);

    static PatrolConfig State(PlayerCall call) => new()
    {
        last_received_patrol = (int)call.Player.PatrolAt,
        goldPerHour = (int)PerHour(call, ResourceType.Gold),
        expPerHour = (int)PerHour(call, ResourceType.EXP),
        listItems = Earned(call, Hours(call)),
    };

    static float PerHour(PlayerCall call, ResourceType content) => Amount(call, ServerTables.Patrol.Find(row => row.content == content)!, 1);

    static float Hours(PlayerCall call) => Math.Clamp(call.Seconds - call.Player.PatrolAt, 0, ServerTables.Limits.patrolFullAfterSeconds) / 3600f;

    /// <summary>Always the same rows in the same order: the screen has a fixed picture for each.</summary>
    static List<BaseRewardData> Earned(PlayerCall call, float hours) => ServerTables.Patrol.ConvertAll(row => Items.Describe(new BaseRewardData
    {
        type = row.content,
        itemType = row.itemType,
        value = (int)Amount(call, row, hours),
    }));

    static float Amount(PlayerCall call, PatrolRow row, float hours) => row.content == ResourceType.Gold
        ? Rewards.PatrolGold(call, hours)
        : hours * (row.perHour + row.perHourPerStage * Rewards.StageNumber(call.Player));

    static object Claim(PlayerCall call)
    {
        if (call.Seconds - call.Player.PatrolAt <= ServerTables.Limits.patrolClaimAfterSeconds)
        {
            throw new Refusal("The patrol has only just left. Give it ten minutes.", 409, 409);
        }
        var rewards = Collect(call, Hours(call));
        call.Player.PatrolAt = call.Seconds;
        call.Player.Count(TaskConditionType.TASK_CONDITION_9_CLAIM_PATROL_X_TIMES);
        return Reply(call, rewards);
    }

    static object ClaimQuick(PlayerCall call)
    {
        if (call.Text("cost_type") == "Energy")
        {
            call.Player.UseToday(ByEnergy, EnergyLimit(call));
            call.Player.PayEnergy(GameTables.Energy.energyCostQuickpatrol);
        }
        else if (call.Text("cost_type") == "Ads")
        {
            call.Player.UseToday(ByVideo, ServerTables.Limits.quickPatrolAdsPerDay);
            StoreService.UseFilm(call);
        }
        else
        {
            throw Refusal.Malformed();
        }
        var rewards = Collect(call, ServerTables.Limits.quickPatrolHours);
        call.Player.Count(TaskConditionType.TASK_CONDITION_10_QUICK_PATROL_X_TIMES);
        return Reply(call, rewards);
    }

    static List<BaseRewardData> Collect(PlayerCall call, float hours)
    {
        var rewards = new List<BaseRewardData>();
        foreach (var row in ServerTables.Patrol)
        {
            // Half an item, or half a design, is a chance of one half: nobody loses by coming more often.
            var amount = (int)(Amount(call, row, hours) + (row.content is ResourceType.Equipment or ResourceType.Design ? call.Context.Random.NextSingle() : 0));
            if (amount > 0)
            {
                rewards.Add(new BaseRewardData { type = row.content, itemType = row.itemType, value = amount });
            }
            if (row.content == ResourceType.Gold)
            {
                call.Player.Count(TaskConditionType.TASK_CONDITION_22_GET_TOTAL_X_GOLD_FROM_PATROL, amount);
            }
        }
        return Rewards.Give(call, rewards);
    }

    static object Reply(PlayerCall call, List<BaseRewardData> rewards) =>
        new DataRewardPatrolResponse { data = new RewardPatrolConfig { listItems = rewards, patrolConfig = State(call), userData = call.User() } };
}
