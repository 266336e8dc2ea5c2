using System.Text.Json;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Runs of the chapters: started for energy, reported once, paid by the server's own tables.</summary>
static class MainStages
{
    public const string Mode = "main";

    /// <summary>Gear chests that ordinary enemies dropped today.</summary>
    public const string MonsterDrops = "monster drop";

    const int MostEnemies = 20000;
    const int KnownPrices = 5;
    const int DaysKept = 14;

    /// <summary>What the best skill makes of a coin.</summary>
    static readonly float MostGold = 1 + GameTables.Skill.passiveEffects.Where(skill => skill.effect == PassiveEffect.Gold).Max(skill => skill.listLevelUp[^1]) / 100f;

    static readonly float[] bonusValues = [1.3f, 2, 2.5f];

    public static void Map(Routes routes)
    {
        routes.Post(Api.PlayMainStage, Start);
        routes.Post(Api.FinishWave, FinishWave);
        routes.Post(Api.Revive, Revive);
        routes.Post(Api.EndMainStage, End);
        routes.Post(Api.EndMainStageBonus, ClaimBonus);
    }

    /// <summary>A report may come again as long as the game does not know that it arrived. Later its answer would only fill the player's disk.</summary>
    public static Task Forget(ServerContext context)
    {
        var oldest = context.UtcNow().ToUnixTimeSeconds() - DaysKept * PlayerRecord.SecondsOfDay;
        return context.Store.Write(() =>
        {
            context.Store.Execute("DELETE FROM answer WHERE action = 'end' AND key IN (SELECT id FROM run WHERE ended < $1)", oldest);
            context.Store.Execute("DELETE FROM answer WHERE action = 'bonus' AND key IN (SELECT bonus FROM run WHERE ended < $1)", oldest);
            return context.Store.Execute("DELETE FROM run WHERE ended < $1", oldest);
        });
    }

    public static string OpenRun(PlayerCall call, string mode, int stage)
    {
        var id = Guid.NewGuid().ToString("N");
        call.Store.Execute("INSERT INTO run (id, player, mode, stage, started, day) VALUES ($1, $2, $3, $4, $5, $6)", id, call.PlayerId, mode, stage, call.Seconds, call.Player.DayCount);
        return call.Player.OpenRun = id;
    }

    /// <summary>Closes a run of this player and tells its stage. A run that is unknown or closed is refused.</summary>
    public static int CloseRun(PlayerCall call, string id, string mode)
    {
        var stage = call.Store.Value<long>("SELECT stage FROM run WHERE id = $1 AND player = $2 AND mode = $3 AND ended IS NULL", id, call.PlayerId, mode);
        if (stage == 0)
        {
            throw new Refusal("This battle is not known or already over.", 409, 409);
        }
        call.Store.Execute("UPDATE run SET ended = $2 WHERE id = $1", id, call.Seconds);
        if (call.Player.OpenRun == id)
        {
            call.Player.OpenRun = "";
        }
        call.Store.CopySoon();
        return (int)stage;
    }

    /// <summary>Keeps what the run paid, for one claim of a bonus on it.</summary>
    public static EndGamePlayData Result(PlayerCall call, string run, List<BaseRewardData> rewards)
    {
        var bonus = Secrets.NewToken()[..32];
        call.Store.Execute("UPDATE run SET bonus = $2, rewards = $3 WHERE id = $1", run, bonus, Json.WriteBytes(rewards));
        return Result(call.Player, bonus, rewards);
    }

    /// <summary>Counters of a battle that tasks ask for.</summary>
    public static void CountBattle(PlayerCall call, int bosses)
    {
        var player = call.Player;
        player.Count(TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER, call.Number("enemy", MostEnemies));
        player.Count(TaskConditionType.TASK_CONDITION_15_DEFEAT_X_BOSS, bosses);
        // Below zero when the game's clock was put back during the run.
        if (call.Value("total_spt") is { ValueKind: JsonValueKind.Number } spent && spent.TryGetInt64(out var milliseconds))
        {
            player.PlayedMilliseconds += Math.Clamp(milliseconds, 0, PlayerRecord.SecondsOfDay * 1000L);
        }
        var skills = call.Value("active_skill");
        if (skills.ValueKind == JsonValueKind.Object)
        {
            var evolved = skills.Deserialize<Dictionary<string, JsonElement>>()!.Keys.Count(skill => GameTables.Skill.evoSkills.Exists(row => row.id.ToString() == skill));
            player.Count(TaskConditionType.TASK_CONDITION_49_EVO_ANY_SKILL_X_TIMES, evolved);
        }
    }

    static EndGamePlayData Result(PlayerRecord player, string bonus, List<BaseRewardData> rewards) => new()
    {
        md5 = bonus,
        gold = player.Gold,
        gem = player.Gem,
        level = player.Level,
        exp = player.Exp,
        listItemReward = rewards,
    };

    static object Start(PlayerCall call)
    {
        call.Player.PayEnergy(GameTables.Energy.energyCostStage);
        OpenRun(call, Mode, call.Player.StageSelected);
        return Energies.Reply(call);
    }

    static object FinishWave(PlayerCall call)
    {
        // Modes without a run of their own name an old one, or none. That is no fault of the player's.
        call.Store.Execute(
            "UPDATE run SET wave = max(wave, $3) WHERE id = $1 AND player = $2 AND stage = $4 AND ended IS NULL",
            call.Text("game_session_id"),
            call.PlayerId,
            call.Number("wave", 10000),
            call.Number("chapter"));
        return new { error_code = 0 };
    }

    static object Revive(PlayerCall call)
    {
        var player = call.Player;
        // Trials and the gold mine have no open run in which their revivals are counted.
        var revives = player.OpenRun == "" ? KnownPrices : call.Store.Value<long>("SELECT revives FROM run WHERE id = $1", player.OpenRun);
        var price = call.Number("price_value");
        switch (call.Text("price_type"))
        {
            case "Ads":
                StoreService.UseFilm(call);
                break;
            case "Gem":
                CheckPrice(price, 80, revives);
                player.PayGem(price);
                break;
            case "ReviveToken":
                CheckPrice(price, 1, revives);
                player.ReviveToken = player.ReviveToken >= price ? player.ReviveToken - price : throw Refusal.NotEnough("revive tokens");
                break;
            default:
                throw Refusal.Malformed();
        }
        call.Store.Execute("UPDATE run SET revives = revives + 1 WHERE id = $1", player.OpenRun);
        return new DataReviveResponse { data = new DataRevive { gem = player.Gem, revive_token = player.ReviveToken } };
    }

    /// <summary>Every revival of a battle costs twice the one before. A battle that was left and continued starts at the first price again.</summary>
    static void CheckPrice(int price, int first, long revives)
    {
        if (!Enumerable.Range(0, (int)Math.Min(revives + 1, KnownPrices)).Any(n => price == first << n))
        {
            throw new Refusal("That is not the price.");
        }
    }

    static object End(PlayerCall call)
    {
        var run = call.Text("game_session_id");
        return new EndGamePlayDataResponse { data = call.Once("end", run, () => Pay(call, run)) };
    }

    static EndGamePlayData Pay(PlayerCall call, string run)
    {
        var player = call.Player;
        var stageId = CloseRun(call, run, Mode);
        var stage = GameTables.Stages.Find(row => row.stageID == stageId)!;
        var bosses = BossesByFloor(stage);
        var won = call.Number("status") == 1;
        // A lost run reports its floor as the time, a won one always the same number.
        var floors = won ? bosses.Count : call.Number("time", bosses.Count - 1);
        var first = Math.Min(FirstFloor(call, stage), floors);
        var met = bosses.Take(floors + 1).Skip(first).Sum();

        var pay = ServerTables.RunRewards[stageId];
        var rewards = new List<BaseRewardData>
        {
            Rewards.Of(ResourceType.Gold, RunGold(call, stageId, daily: false) + (floors - first) * pay.floorGold + (won ? pay.winGold : 0)),
            Rewards.Of(ResourceType.EXP, (floors - first) * pay.floorExp + (won ? pay.winExp : 0)),
        };
        rewards.RemoveAll(reward => reward.value == 0);
        var designs = call.Number("random_designs", met * (stage.dropDesign + (stage.dropDesignBonus > 0 ? 1 : 0)));
        if (designs > 0)
        {
            rewards.Add(new BaseRewardData { type = ResourceType.Design, itemType = EquipmentType.Random, value = designs });
        }
        var chestsOfBoss = (stage.dropEquipment1 > 0 ? 1 : 0) + (stage.dropEquipment2 > 0 ? 1 : 0);
        var finds = call.Number("random_equipments", met * chestsOfBoss) + MonsterChests(call);
        for (var i = 0; i < finds; i++)
        {
            rewards.Add(new BaseRewardData { type = ResourceType.Equipment, itemType = EquipmentType.Random, currentRarity = Rewards.DrawRarity(call, stageId), value = 1 });
        }

        player.Count(TaskConditionType.TASK_CONDITION_4_PLAY_MAIN_STAGE_X_TIMES);
        CountBattle(call, Math.Min(call.Number("boss"), met));
        var got = Rewards.Give(call, rewards);
        Advance(player, stageId, won, floors);
        Piggy.Feed(call);
        return Result(call, run, got);
    }

    /// <summary>The gold that the game reports, as far as it can have lain in the run and come out of its gold chest.</summary>
    public static int RunGold(PlayerCall call, int stage, bool daily)
    {
        var order = GameTables.Stages.FindIndex(row => row.stageID == stage) + 1;
        var roll = daily || stage >= GoldRoll.FirstStage ? GoldRoll.Largest(order, daily) : 0;
        if (!daily && call.Context.Profile.Flags.X2GoldChest)
        {
            roll *= 2; // for a film
        }
        return call.Number("gold", ServerTables.RunRewards[stage].runGoldCap + (int)(roll * MostGold));
    }

    /// <summary>The gear chests that ordinary enemies left in this run, as far as the day allows.</summary>
    public static int MonsterChests(PlayerCall call)
    {
        var player = call.Player;
        var chests = call.Number("monster_drop", player.LeftToday(MonsterDrops, ServerTables.Limits.monsterDropPerDay));
        if (chests > 0)
        {
            player.UsedToday[MonsterDrops] = player.UsedToday.GetValueOrDefault(MonsterDrops) + chests;
        }
        return chests;
    }

    /// <summary>How many floors lie before the checkpoint at which the run began. They were paid when he fought there.</summary>
    static int FirstFloor(PlayerCall call, Stage stage) => call.Text("checkpoint") switch
    {
        "120" or "300" => stage.FloorOfChest(0),
        "360" or "600" => stage.FloorOfChest(1),
        _ => 0,
    };

    /// <summary>Floors end with a boss or with a last wave.</summary>
    static List<int> BossesByFloor(Stage stage)
    {
        var floors = new List<int>();
        var bosses = 0;
        foreach (var wave in stage.listDataSpawn)
        {
            bosses += wave.boss > 0 ? 1 : 0;
            if (wave.boss > 0 || wave.isLastWave)
            {
                floors.Add(bosses);
                bosses = 0;
            }
        }
        return floors;
    }

    static void Advance(PlayerRecord player, int stage, bool won, int floors)
    {
        var results = player.StageResults.Find(row => row.stageId == stage);
        if (results == null)
        {
            player.StageResults.Add(results = new CountWinLoseStage { stageId = stage });
        }
        _ = won ? results.winTime++ : results.loseTime++;
        if (stage != player.Stage)
        {
            return;
        }
        if (!won)
        {
            player.BestFloor = Math.Max(player.BestFloor, floors);
        }
        else if (GameTables.Stages.Exists(row => row.stageID == stage + 1))
        {
            player.Stage = stage + 1;
            player.BestFloor = 0;
            player.StageSelected = player.Stage;
        }
        else
        {
            player.AllCleared = true;
        }
    }

    /// <summary>Pays the part above one of what the run paid. The list in the request is the game's copy and plays no part.</summary>
    static object ClaimBonus(PlayerCall call)
    {
        var bonus = call.Text("md5");
        var value = call.Value("bonus_value") is { ValueKind: JsonValueKind.Number } number ? number.GetSingle() : 0;
        return new EndGamePlayDataResponse
        {
            data = call.Once("bonus", bonus, () =>
            {
                if (!bonusValues.Any(known => Math.Abs(known - value) < 0.001f))
                {
                    throw new Refusal("There is no such bonus.");
                }
                var stored = call.Store.Value<byte[]>("SELECT rewards FROM run WHERE bonus = $1 AND player = $2 AND mode = $3", bonus, call.PlayerId, Mode)
                    ?? throw new Refusal("There is nothing to double.", 404, 404);
                StoreService.UseFilm(call);
                var rewards = Json.Read<List<BaseRewardData>>(stored)!;
                var more = rewards.Select(reward =>
                {
                    var extra = Json.Copy(reward);
                    // Half a piece of gear is none: the result shows two of each at most.
                    extra.value = (int)Math.Round(reward.value * (value - 1), reward.type == ResourceType.Equipment ? MidpointRounding.ToZero : MidpointRounding.AwayFromZero);
                    return extra;
                }).Where(extra => extra.value > 0);
                return Result(call.Player, bonus, Rewards.Sum(rewards.Concat(Rewards.Give(call, more))));
            }),
        };
    }
}
