/*
 * Runs a daily map challenge: the day number picks the map and two cards, runs are rationed per
 * day, and lasting long enough opens milestone chests. Start opens a run under Mode; End closes it
 * and pays it through Pay; Claim opens a chest that the best time has reached. Player.Day chooses
 * map and cards, while DayCount decides which day a run and its chests belong to. Claim and the
 * late payment in Pay share the key built from Opened and ClaimKey, so a chest pays by one of
 * these ways only.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>One map a day, with a card that helps and one that does not, and chests for lasting long.</summary>
public static class DailyChallenges
{
    /// <summary>
    /// Names both the kind of run and the daily counter, so Start, BuyRun and Pay must all use the
    /// same text.
    /// </summary>
    const string Mode = "challenge";
    const string Opened = "challenge chest";

    internal static void Map(Routes routes)
    {
        routes.Get(Api.DailyChallenge, call => new DailyChallengeResponse { data = new DailyChallengeDataConfig { daily_challenge = Today(call) } });
        routes.Post(Api.PlayDailyChallenge, Start);
        routes.Post(Api.PlayDailyChallengeWithGem, BuyRun);
        routes.Post(Api.EndDailyChallenge, End);
        routes.Post(Api.ClaimDailyChallenge, Claim);
    }

    internal static DailyChallenge Summary(PlayerCall call) =>
        new DailyChallenge { stageID = StageOf(call.Player.Day).stageID, timeSurvived = call.Player.BestChallengeTime, milestoneChest = Chests(call.Player) };

    /// <summary>
    /// The maps take turns by remainder: with 5 maps, day 12 gives index 2. The day must not be
    /// negative, or the index would be too.
    /// </summary>
    static Stage StageOf(long day)
    {
        var maps = GameTables.DailyChallenge.dailyChallengeMapConfigs;
        return maps[(int)(day % maps.Count)];
    }

    /// <summary>The battle of a day. The map's multipliers are against the chapter that the player has reached.</summary>
    public static DailyChallengeData BattleOf(long day, int reached)
    {
        var stage = StageOf(day);
        var (good, bad) = (GameTables.DailyChallenge.buffDatas, GameTables.DailyChallenge.debuffDatas);
        // A chapter that is not in the table falls back to the last one, so the multipliers below
        // always have something to multiply with.
        var chapter = GameTables.Stages.Find(s => s.stageID == reached) ?? GameTables.Stages[^1];
        // With three cards on each side, days 0 to 2 pair 0-0, 1-1 and 2-2; day 3 gives good 0 and
        // bad (3 + 1) % 3 = 1.
        return new DailyChallengeData
        {
            stage_id = stage.stageID,
            stage_statsmultiplier = stage.stageStatsmultiplier * chapter.stageStatsmultiplier,
            stage_atkmultiplier = stage.stageAtkMultiplier * chapter.stageAtkMultiplier,
            stage_droprate_mobs = (int)stage.stageDroprateMobs,
            boss_drop_design = stage.dropDesign,
            boss_drop_design_bonus = stage.dropDesignBonus,
            boss_drop_equipment_1 = stage.dropEquipment1,
            boss_drop_equipment_2 = stage.dropEquipment2,
            // Both change with every day. The second skips one with each round of the first: so every pair comes around.
            buff_debuff = [good[(int)(day % good.Count)], bad[(int)((day + day / good.Count) % bad.Count)]],
        };
    }

    static DailyChallengeData Today(PlayerCall call)
    {
        var player = call.Player;
        var today = BattleOf(player.Day, player.Stage);
        // BattleOf knows only the day and the chapter; what depends on this player's progress is
        // filled in from here on.
        today.milestone_chest = ServerTables.DailyChallengeChests.ConvertAll(chest => new MilestoneChest
        {
            milestone = chest.milestone,
            status = (int)Status(player, chest.milestone),
            item_list = chest.item_list,
        });
        today.limit_play_daily_challenge = player.LeftToday(Mode, ServerTables.Limits.dailyChallengeRunsPerDay);
        today.time_survived = player.BestChallengeTime;
        return today;
    }

    static List<MilestoneChestData> Chests(PlayerRecord player) =>
        ServerTables.DailyChallengeChests.ConvertAll(chest => new MilestoneChestData { milestone = chest.milestone, status = (int)Status(player, chest.milestone) });

    /// <summary>
    /// Claimed is asked first, because the best time still reaches the milestone after the chest
    /// was opened.
    /// </summary>
    static TaskStatus Status(PlayerRecord player, int milestone) =>
        player.UsedToday.ContainsKey(Chest(milestone)) ? TaskStatus.Claimed : player.BestChallengeTime >= milestone ? TaskStatus.Completed : TaskStatus.None;

    static string Chest(int milestone) => "challenge chest " + milestone;

    /// <param name="day">The player's own: those on which he played.</param>
    static string ClaimKey(int day, int milestone) => $"{day} {milestone}";

    static object Start(PlayerCall call)
    {
        var player = call.Player;
        // Refused before a run or energy is spent, so a player who is too early loses nothing.
        if (player.Stage < ChapterId.Sixth)
        {
            throw new Refusal("The daily challenge is not open yet.");
        }
        player.UseToday(Mode, ServerTables.Limits.dailyChallengeRunsPerDay);
        player.PayEnergy(GameTables.Energy.energyCostChallenge);
        // Pay finds the map by the stage id that CloseRun returns, not by the current day, so a
        // run that ends after midnight still counts by the map it was opened on.
        MainStages.OpenRun(call, Mode, StageOf(player.Day).stageID);
        player.Count(TaskConditionType.TASK_CONDITION_11_JOIN_DAILY_CHALLENGE_X_TIMES);
        player.Count(TaskConditionType.TASK_CONDITION_26_JOIN_DAILY_CHALLENGE_X_TIMES);
        return Energies.Reply(call);
    }

    static object BuyRun(PlayerCall call)
    {
        if (call.Player.LeftToday(Mode, ServerTables.Limits.dailyChallengeRunsPerDay) > 0)
        {
            throw new Refusal("You still have a run today.");
        }
        call.Player.PayGem(ServerTables.Limits.dailyChallengeExtraRunGems);
        // Sets the counter one below the limit, which leaves a single run: with a limit of 3, it
        // goes from 3 back to 2. Start still charges energy for it.
        call.Player.UsedToday[Mode] = ServerTables.Limits.dailyChallengeRunsPerDay - 1;
        return Energies.Reply(call);
    }

    static object End(PlayerCall call)
    {
        var run = call.Text("game_session_id");
        // The run id is the key, so a result sent twice is paid once and answered with the same
        // data.
        return new EndGamePlayDataResponse { data = call.Once("end", run, () => Pay(call, run)) };
    }

    static EndGamePlayData Pay(PlayerCall call, string run)
    {
        var player = call.Player;
        var stageId = MainStages.CloseRun(call, run, Mode);
        var stage = GameTables.DailyChallenge.dailyChallengeMapConfigs.Find(map => map.stageID == stageId)!;
        // The number of boss waves on the map bounds the drops that the client may report below.
        var bosses = stage.listDataSpawn.Count(wave => wave.boss > 0);
        var lasted = TimeLasted(call, run);
        // A run stored without a day counts for the player's ChallengeDay instead.
        var day = (int)call.Store.Value<long>("SELECT ifnull(day, $2) FROM run WHERE id = $1", run, player.ChallengeDay);
        var rewards = new List<BaseRewardData>();
        // The best time belongs to the current day, so only a run of that day may raise it.
        if (day == player.DayCount)
        {
            player.BestChallengeTime = Math.Max(player.BestChallengeTime, lasted);
        }
        else
        {
            // Nobody can open that day's chests any more: what they hold comes at once.
            rewards.AddRange(OpenChests(call, day, lasted));
        }
        Add(ResourceType.Gold, 0, MainStages.RunGold(call, player.Stage, daily: true));
        // With 2 boss waves and a dropDesign of 1, the bound is 2 * (1 + 1) = 4 designs.
        Add(ResourceType.Design, 0, call.Number("random_designs", bosses * (stage.dropDesign + 1)));
        Add(ResourceType.Equipment, 0, call.Number("random_equipments", bosses * 2) + MainStages.MonsterChests(call));
        Add(ResourceType.Gadget, Rarity.Normal, call.Number("random_gadgets", bosses));
        MainStages.CountBattle(call, call.Number("boss", bosses));
        // Given in one go at the end, so chests of an earlier day and the drops of this run reach
        // the player together.
        return MainStages.Result(call, run, Rewards.Give(call, rewards));

        void Add(ResourceType type, Rarity rarity, int amount)
        {
            if (amount > 0)
            {
                rewards.Add(new BaseRewardData { type = type, itemType = EquipmentType.Random, currentRarity = rarity, value = amount });
            }
        }
    }

    /// <summary>Seconds.</summary>
    static int TimeLasted(PlayerCall call, string run)
    {
        // Nobody lasts longer than since he began, unless the clock was put back meanwhile.
        var passed = call.Seconds - call.Store.Value<long>("SELECT started FROM run WHERE id = $1", run) + 1;
        // A run begun 400 seconds ago is bounded by 401. If the clock makes that zero or less, a
        // whole day is the bound; a day is also the ceiling otherwise, which keeps the cast to int
        // in range.
        var lasted = call.Number("time", (int)Math.Min(passed > 0 ? passed : PlayerRecord.SecondsOfDay, PlayerRecord.SecondsOfDay));
        // Who kills quickly wins before the last chest is due: he has lasted to the end.
        var won = call.Number("status") == 1;
        // If the last chest is due at 900, a win at 640 counts as 900 and a defeat at 640 stays
        // 640. The chest table must not be empty, as Max throws then.
        return won ? Math.Max(lasted, ServerTables.DailyChallengeChests.Max(chest => chest.milestone)) : lasted;
    }

    /// <summary>Those of an earlier day that the player had reached and not opened.</summary>
    static List<BaseRewardData> OpenChests(PlayerCall call, int day, int lasted)
    {
        var rewards = new List<BaseRewardData>();
        foreach (var chest in ServerTables.DailyChallengeChests.Where(chest => chest.milestone <= lasted))
        {
            var key = ClaimKey(day, chest.milestone);
            // Once hands back the stored items for a key it already knows, so without this test a
            // chest that was claimed on its day would be paid again here.
            if (!call.WasDone(Opened, key))
            {
                // The items are only collected; Pay gives them. Claim, by contrast, gives them
                // inside its own Once.
                rewards.AddRange(call.Once(Opened, key, () => chest.item_list));
            }
        }
        return rewards;
    }

    static object Claim(PlayerCall call)
    {
        var milestone = call.Number("milestone");
        var chest = ServerTables.DailyChallengeChests.Find(row => row.milestone == milestone) ?? throw Refusal.Malformed();
        // The status is checked inside Once: a repeated claim gets its first rewards back, where a
        // check outside would refuse it, since the chest is Claimed by then.
        var rewards = call.Once(Opened, ClaimKey(call.Player.DayCount, milestone), () =>
        {
            if (Status(call.Player, milestone) != TaskStatus.Completed)
            {
                throw new Refusal("This chest is still locked.");
            }
            // Must be set before the reply is built, as Chests reads it to show this chest as
            // claimed.
            call.Player.UsedToday[Chest(milestone)] = 1;
            return Rewards.Give(call, chest.item_list);
        });
        return new MileStoneChestRewardResponse { data = new MileStoneChestRewardData { item_list = rewards, milestone_chest = Chests(call.Player), user = call.User() } };
    }
}
