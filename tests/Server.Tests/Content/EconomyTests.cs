using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed partial class EconomyTests
{
    static readonly Rarity[] Rarities = Enum.GetValues<Rarity>();

    readonly Faults faults = new();

    [Fact]
    public void CampaignsDoNotBesiegeTheLobby()
    {
        var again = ServerTables.Campaigns.FindAll(campaign => campaign.campaignRepopupMainMenu);
        Assert.True(again is [] or [{ campaignTimer: <= 60 }], "Only one may come with every return, and for an hour at most.");
    }

    [Fact]
    public void EveryItemExistsAtEveryRarity()
    {
        foreach (var kind in Items.AllKinds)
        {
            faults.Need(kind.itemEffect.Count == 5, kind.itemName, "five lines of effects");
            faults.Picture($"Equipments/Icon/Equipment_{kind.itemId}_0", kind.itemName);
            faults.Picture($"Equipments/Icon/Equipment_{kind.itemId}_1", kind.itemName);
            foreach (var rarity in Rarities)
            {
                var item = Items.Make("x", kind.itemId, rarity);
                var super = Items.Make("x", kind.itemId, rarity, super: true);
                var preview = GameTables.EquipmentRarity.GetData(kind.itemType, rarity);
                var stat = item.baseDatas[0];
                faults.Need(stat.type is StatType.BulletDamage or StatType.MaxHP, kind.itemName, "first stat is attack or health");
                faults.Need(preview != null && stat.value == preview.baseAtk + preview.baseHp, $"{kind.itemName} {rarity}", "the merge preview would lie");
                faults.Need(super.baseDatas[0].value >= stat.value, $"{kind.itemName} {rarity}", "a super item is weaker");
            }
        }
        foreach (var part in Items.Gadgets)
        {
            faults.Need(GameTables.Skill.activeSkills.Exists(skill => skill.id == part.itemRelateSkill[0]), part.itemName, "unknown skill");
            faults.Picture($"Equipments/IconTechPart/{part.itemID}_0", part.itemName);
        }
        faults.AssertNone();
    }

    [Fact]
    public void LevelsOfAnItemAreRefundedInFull()
    {
        var item = Items.Make("x", 1110000, Rarity.Normal);
        Assert.Empty(item.levelDownReward);
        var paid = new Dictionary<ResourceType, float>();
        while (item.currentLevel < item.maxLevel)
        {
            foreach (var price in item.levelUpPrice)
            {
                paid[price.type] = paid.GetValueOrDefault(price.type) + price.value;
            }
            item.currentLevel++;
            Items.Refresh(item);
        }
        Assert.Equal(10, item.currentLevel);
        Assert.Empty(item.levelUpPrice);
        Assert.Equal(paid, item.levelDownReward.ToDictionary(refund => refund.type, refund => (float)refund.value));
    }

    [Fact]
    public void EveryRewardCanBeGivenAndNamed()
    {
        // Rewards are nested in all kinds of records: whatever the server can send is looked at.
        var tables = typeof(ServerTables).GetFields().Select(field => (field.Name, field.GetValue(null)))
            .Append(("GrowthFunds", GameTables.GrowthFunds));
        var seen = 0;
        foreach (var (name, table) in tables)
        {
            faults.Need(name == nameof(ServerTables.ShopPacks) || Find<List<BaseRewardData>>(table).All(rewards => rewards.Count > 0), name, "a row without any reward");
            foreach (var reward in Find<BaseRewardData>(table))
            {
                seen++;
                var where = $"{name}: {reward.type} {reward.itemId} {reward.itemType} {reward.currentRarity}";
                faults.Need(reward.value > 0, where, "gives nothing");
                faults.Need(reward.type == ResourceType.TaskPoint || Reaches(reward), where, "Rewards.Give does not know it");
                faults.Need(reward.name != "", where, "has no name");
                faults.Need(reward.type != ResourceType.Key || reward.currentRarity is Rarity.Better or Rarity.Excellent or Rarity.Epic, where, "no such key");
                faults.Need(reward.type != ResourceType.Equipment || IsGear(reward), where, "no such item");
                faults.Need(reward.type != ResourceType.Gadget || reward.itemId == 0 || (reward.itemType == EquipmentType.Choice ? IsGear(reward)
                    : Items.Gadgets.Exists(part => part.itemID == reward.itemId && part.current_rarity == reward.currentRarity)), where, "no such tech part");
            }
        }
        // A mistyped id leaves a reward out, and nothing else misses it.
        var written = Directory.EnumerateFiles(ServerCode() + "/../Data", "*.csv", SearchOption.AllDirectories).Select(file => Table.Cells(File.ReadAllText(file)))
            .Where(rows => rows[0].Contains("content") && rows[0].Contains("item_super")).Sum(rows => rows.Count - 1);
        faults.Need(seen == written, "rewards", $"{written - seen} of {written} rows belong to nothing that is there");
        faults.AssertNone();
    }

    [Fact]
    public void TheLadderHasNoGaps()
    {
        Assert.Equal(Enumerable.Range(1, GameTables.Evolve.Count), GameTables.Evolve.Select(row => row.level));
        Assert.Equal(Enumerable.Range(1, 3 * GameTables.Evolve.Count), GameTables.Evolve.SelectMany(row => row.bonusStat).Select(stat => stat.evolveID));
        var keys = GameTables.Evolve.Where(row => row.keyEvolve != null).Select(row => row.keyEvolve.keyEvoID).ToList();
        Assert.Equal(Enumerable.Range(1, keys.Count), keys);
        Assert.Equal(Enumerable.Range(1, GameTables.AccountLevels.Count), GameTables.AccountLevels.Select(row => row.account_level));
        Assert.All(GameTables.AccountLevels, row => Assert.Equal([TypeRewardPlayerAccountLevel.Gem, TypeRewardPlayerAccountLevel.Energy], row.reward.Select(reward => reward.type)));
        Assert.Equal(Rarities, GameTables.MergeRules.Select(rule => rule.rarity));
        Assert.Equal((50, 51), (GameTables.Evolve.Count, GameTables.AccountLevels.Count));      // the game refuses a higher level
    }

    [Fact]
    public void ExperienceEndsWithTheHighestLevel()
    {
        var (call, last) = (Pauper(), GameTables.AccountLevels[GameTables.Evolve[^1].level - 1]);
        Rewards.Learn(call, int.MaxValue);
        Assert.Equal((last.account_level, (int)last.exp_required), (call.Player.Level, call.Player.Exp));
    }

    [Fact]
    public void TheShopSellsAtStorePrices()
    {
        foreach (var pack in ServerTables.ShopPacks)
        {
            var isCrate = pack.itemGroupID is PackageType.SupplyCratePack or PackageType.EventSuppliesPack or PackageType.SGradeSuppliesPack;
            faults.Need(pack.item.price.Count > 0, pack.item.itemName, "no price");
            faults.Need(pack.item.adsCoolDown <= 12 * 3600, pack.item.itemName, "the pause after yesterday's free one outlasts today's visit");
            faults.Need(isCrate ? ServerTables.Crates.Of(pack.item.packId).Sum(odds => odds.weight) == 100 : pack.item.rewards.Count > 0, pack.item.itemName, "sells nothing");
            foreach (var price in pack.item.price)
            {
                if (price.priceType == CostType.IAP)
                {
                    StorePrice(pack.item.packId, price.priceValue);
                }
                else if (price.priceType is not (CostType.Free or CostType.Ads))
                {
                    faults.Need(Record.Exception(() => Shops.Pay(Pauper(), pack, price)) is Refusal, pack.item.itemName, $"Shops.Pay does not take {price.priceType}");
                }
            }
        }
        ServerTables.Offers.ForEach(offer => StorePrice(offer.packId, offer.price.priceValue));
        ServerTables.MonthlyCards.ForEach(card => StorePrice(card.packId, card.price.value));
        ServerTables.PiggyBanks.ForEach(bank => StorePrice(bank.packId, bank.price.priceValue));
        faults.AssertNone();
    }

    [Fact]
    public void TasksCanBeDoneAndPay()
    {
        Assert.Equal(Enum.GetValues<EventType>(), ServerTables.Events.Select(row => row.eventType));
        var tasks = ServerTables.Events.SelectMany(row => row.tabs.SelectMany(tab => tab.tasks).Concat(row.milestone)).ToList();
        faults.Unique(tasks.Select(task => task.dataId), "task");
        // What nothing counts stands at 0 for ever.
        HashSet<string> counted = [.. Directory.EnumerateFiles(ServerCode(), "*.cs").SelectMany(file => Counting.Matches(File.ReadAllText(file))).Select(match => match.Groups["type"].Value)];
        foreach (var task in tasks)
        {
            var condition = task.conditions[0];
            faults.Need(task.rewards.Count > 0 && condition.conditionValue > 0, task.dataId, "no goal or no reward");
            var told = Regex.Match(task.taskName ?? "", @"\d[\d,]*").Value.Replace(",", "");
            faults.Need(told == "" || told == condition.conditionValue.ToString() || condition.conditionType == TaskConditionType.TASK_CONDITION_28_GET_A_EQUIPMENT_AT_X_RARE, task.dataId, $"\"{task.taskName}\" ends at {condition.conditionValue}");
            faults.Need(condition.conditionType == TaskConditionType.TASK_CONDITION_0_NONE || counted.Contains(condition.conditionType.ToString()), task.dataId, $"{condition.conditionType} is neither counted nor computed in Server/Play");
        }
        var quests = ServerTables.Events.Find(row => row.eventType == EventType.MainQuest)!.tabs[0].tasks;
        Assert.Equal(Enumerable.Range(0, quests.Count), GameTables.BossTasks.Select(task => task.task_index));
        foreach (var row in GameTables.BossTasks.Where(row => quests[row.task_index].conditions[0].conditionType == TaskConditionType.TASK_CONDITION_1_CLEAR_STAGE_X))
        {
            var chapter = GameTables.Stages[(int)quests[row.task_index].conditions[0].conditionValue - 1];
            faults.Need(row.boss_id == chapter.listDataSpawn.Last(wave => wave.boss > 0).boss, quests[row.task_index].taskName, "its picture is another chapter's boss");
        }
        faults.AssertNone();
    }

    /// <summary>Player.Count(type...), or a line of TaskEvents.Progress.</summary>
    [GeneratedRegex(@"(Count|CountBest)\(TaskConditionType\.(?<type>\w+)|TaskConditionType\.(?<type>\w+) =>")]
    static partial Regex Counting { get; }

    static string ServerCode([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../../src/Server/Play");

    void StorePrice(int packId, float price)
    {
        var where = $"pack {packId}";
        faults.Need(ServerTables.Store.TryGetValue(packId, out var row), where, "no row in server/store.csv");
        faults.Need(row is null || row.price == price, where, $"{price} is not its price in the store");
    }

    /// <summary>Somebody who owns nothing.</summary>
    static PlayerCall Pauper() =>
        new(new Call(new ServerContext(null!, null!, new ServerOptions { DataFolder = "", RandomSeed = 1 }), null!, [], []), 0, new PlayerRecord { Stage = ChapterId.First });

    /// <summary>The player is shown a reward also where nothing adds it to what he owns, or where it takes the place of what he had.</summary>
    static bool Reaches(BaseRewardData reward)
    {
        var call = Pauper();
        var owned = Owned(call.Player);
        return Enumerable.Range(0, 2).All(_ =>
        {
            Rewards.Give(call, [reward]);
            var before = owned;
            owned = Owned(call.Player);
            return reward.type is ResourceType.EXP or ResourceType.PatrolGold ? owned != before : owned == before + reward.value;
        });
    }

    /// <summary>All that he has, in one number.</summary>
    static double Owned(PlayerRecord player)
    {
        string[] others = [nameof(PlayerRecord.Counts), nameof(PlayerRecord.LastThing), nameof(PlayerRecord.Gold), nameof(PlayerRecord.Gem)];
        return JsonNode.Parse(Json.Write(player))!.AsObject().Where(field => !others.Contains(field.Key)).Sum(field => Sum(field.Value));

        static double Sum(JsonNode? node) => node switch
        {
            JsonObject fields => fields.Sum(field => Sum(field.Value)),
            JsonArray list => list.Count,
            JsonValue value when value.GetValueKind() == JsonValueKind.Number => value.GetValue<double>(),
            _ => 0,
        };
    }

    static bool IsGear(BaseRewardData reward) => reward.itemType switch
    {
        EquipmentType.All => ServerTables.EquipmentBoxes.ContainsKey(reward.itemId),
        EquipmentType.Choice => ServerTables.ChoiceChests.ContainsKey(reward.itemId.ToString()),
        EquipmentType.Random => true,
        _ => Items.Kind(reward.itemId)?.itemType == reward.itemType,
    };

    static IEnumerable<T> Find<T>(object? value) => value switch
    {
        T found => [found],
        null or string => [],
        System.Collections.IDictionary map => map.Values.Cast<object>().SelectMany(Find<T>),
        System.Collections.IEnumerable list => list.Cast<object>().SelectMany(Find<T>),
        _ when value.GetType().Assembly.GetName().Name!.StartsWith("AshBastion") && !value.GetType().IsEnum =>
            value.GetType().GetFields().Where(field => !field.IsStatic).SelectMany(field => Find<T>(field.GetValue(value))),
        _ => [],
    };
}
