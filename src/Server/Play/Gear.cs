using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What players wear: put on, levelled up and down, merged and taken apart again.</summary>
static class Gear
{
    public static void Map(Routes routes)
    {
        routes.Post(Api.EquipBySlot, Wear);
        routes.Post(Api.LevelUpEquipment, call => LevelUp(call, 1));
        routes.Post(Api.LevelUpMaxEquipment, call => LevelUp(call, int.MaxValue));
        routes.Post(Api.LevelDownEquipment, LevelDown);
        routes.Post(Api.MergeEquipment, Merge);
        routes.Post(Api.MergeAllEquipment, MergeAll);
        routes.Post(Api.PreDowngradeEquipment, call => new GetDowngradeResponse { data = new GetDowngradeGameDataConfig { listReward = Downgraded(call).Rewards } });
        routes.Post(Api.DowngradeEquipment, Downgrade);
    }

    public static EquipmentType TypeOf(OwnedItem item) => Items.Kind(item.Kind)!.itemType;

    /// <summary>The game sends all six slots whenever its screen closes, also with items that a merge has just used up.</summary>
    static object Wear(PlayerCall call)
    {
        foreach (var slot in Rewards.Slots)
        {
            var id = call.Text(slot.ToString().ToLowerInvariant());
            var item = call.Player.Gear.Find(owned => owned.Id == id);
            if (item != null && TypeOf(item) == slot)
            {
                call.Player.Worn[slot] = id;
            }
            else
            {
                call.Player.Worn.Remove(slot);
            }
        }
        return Accounts.Reply(call);
    }

    static object LevelUp(PlayerCall call, int most)
    {
        var player = call.Player;
        var item = player.Item(call.Text("id"));
        var levels = 0;
        for (; levels < most; levels++)
        {
            var made = Items.Make(item.Id, item.Kind, item.Rarity, item.Super, item.Level);
            if (item.Level >= made.maxLevel)
            {
                break;
            }
            var gold = Price(made, ResourceType.Gold);
            var designs = Price(made, ResourceType.Design);
            if (levels > 0 && (player.Gold < gold || player.Designs.GetValueOrDefault(made.equipmentType) < designs))
            {
                break;
            }
            player.PayDesigns(made.equipmentType, designs);
            player.PayGold(gold);
            item.Level++;
        }
        if (levels == 0)
        {
            throw new Refusal("This item has its highest level.");
        }
        player.Count(TaskConditionType.TASK_CONDITION_7_ENHANCE_EQUIPMENT_X_TIMES, levels);
        return Accounts.Reply(call);
    }

    static int Price(EquipmentData item, ResourceType type) => (int)item.levelUpPrice.Where(price => price.type == type).Sum(price => price.value);

    static object LevelDown(PlayerCall call)
    {
        var item = call.Player.Item(call.Text("id"));
        TakeLevels(call, item, 0);
        return Accounts.Reply(call);
    }

    /// <summary>Gives back what the levels above the given one have cost.</summary>
    static List<BaseRewardData> TakeLevels(PlayerCall call, OwnedItem item, int level)
    {
        var refund = Refund(item, level);
        item.Level = Math.Min(item.Level, level);
        foreach (var row in refund)
        {
            if (row.type == ResourceType.Gold)
            {
                call.Player.AddGold(row.value, false);
            }
            else
            {
                call.Player.Designs[row.itemType] = call.Player.Designs.GetValueOrDefault(row.itemType) + row.value;
            }
        }
        return refund;
    }

    static List<BaseRewardData> Refund(OwnedItem item, int level)
    {
        var refund = Items.Make(item.Id, item.Kind, item.Rarity, item.Super, item.Level).levelDownReward;
        foreach (var kept in Items.Make(item.Id, item.Kind, item.Rarity, item.Super, Math.Min(level, item.Level)).levelDownReward)
        {
            refund.Find(row => row.type == kept.type)!.value -= kept.value;
        }
        refund.RemoveAll(row => row.value == 0);
        refund.ForEach(row => row.quantity = row.value);
        return refund;
    }

    static object Merge(PlayerCall call)
    {
        var request = call.Read<MergeEquipmentRequestData>();
        var player = call.Player;
        var main = player.Item(request.id ?? "");
        var rule = GameTables.MergeRules.Find(row => row.rarity == main.Rarity);
        var sacrifice = request.sacrifice ?? [];
        if (rule is not { canUpgrade: true } || sacrifice.Length != rule.requireItemCount)
        {
            throw NoMerge();
        }
        var used = new List<OwnedItem>();
        foreach (var id in sacrifice)
        {
            if (int.TryParse(id, out var material))
            {
                UseMaterial(player, main, material);
                continue;
            }
            var item = player.Item(id);
            var fits = item != main && !used.Contains(item) && TypeOf(item) == TypeOf(main) && item.Rarity == rule.itemRariryRequire
                && (rule.numberItemRequire == 0 || item.Kind == main.Kind);
            if (!fits)
            {
                throw NoMerge();
            }
            used.Add(item);
        }
        if (used.Exists(item => player.Worn.ContainsValue(item.Id)))
        {
            player.Worn[TypeOf(main)] = main.Id;        // the other melts off the body
        }
        var refund = Use(call, used);
        return Merged(call, [Raise(player, main)], refund);
    }

    static void UseMaterial(PlayerRecord player, OwnedItem main, int id)
    {
        var material = Items.Materials.Find(row => row._id == id);
        var wanted = main.Rarity >= Rarity.Epic ? Rarity.Epic : Rarity.Excellent;
        var owned = player.Materials.GetValueOrDefault(id);
        if (material == null || material.itemType != TypeOf(main) || material.itemCurrentRarity != wanted || main.Rarity < Rarity.Excellent || owned == 0)
        {
            throw NoMerge();
        }
        player.Materials[id] = owned - 1;
    }

    /// <summary>Every group of three equal items below Excellent, as often as that goes, with the results of earlier groups.</summary>
    static object MergeAll(PlayerCall call)
    {
        var player = call.Player;
        var results = new List<OwnedItem>();
        var refund = new List<BaseRewardData>();
        for (var rarity = Rarity.Normal; rarity < Rarity.Excellent; rarity++)
        {
            foreach (var kind in player.Gear.Where(item => item.Rarity == rarity).GroupBy(item => item.Kind).ToList())
            {
                // What is worn, super or levelled is kept as the main item, so that least is lost.
                var items = kind.OrderByDescending(item => player.Worn.ContainsValue(item.Id)).ThenByDescending(item => item.Super).ThenByDescending(item => item.Level).ToList();
                var groups = items.Count / 3;
                for (var i = 0; i < groups; i++)
                {
                    var used = items.GetRange(groups + 2 * i, 2);
                    refund.AddRange(Use(call, used));
                    results.RemoveAll(used.Contains);
                    Raise(player, items[i]);
                    if (!results.Contains(items[i]))
                    {
                        results.Add(items[i]);
                    }
                }
            }
        }
        return results.Count > 0 ? Merged(call, results, Sum(refund)) : throw new Refusal("There is nothing to merge.");
    }

    static OwnedItem Raise(PlayerRecord player, OwnedItem item)
    {
        item.Rarity++;
        player.Count(TaskConditionType.TASK_CONDITION_13_MERGE_EQUIPMENT_X_TIMES);
        Rewards.CountRarity(player, item.Rarity);
        return item;
    }

    static List<BaseRewardData> Use(PlayerCall call, List<OwnedItem> used)
    {
        var refund = new List<BaseRewardData>();
        foreach (var item in used)
        {
            refund.AddRange(TakeLevels(call, item, 0));
            call.Player.Gear.Remove(item);
            if (call.Player.Worn.GetValueOrDefault(TypeOf(item)) == item.Id)
            {
                call.Player.Worn.Remove(TypeOf(item));
            }
        }
        return Sum(refund);
    }

    static List<BaseRewardData> Sum(List<BaseRewardData> rewards) => [.. rewards.GroupBy(row => (row.type, row.itemType)).Select(group =>
    {
        var sum = group.First();
        sum.value = sum.quantity = group.Sum(row => row.value);
        return sum;
    })];

    static object Merged(PlayerCall call, List<OwnedItem> results, List<BaseRewardData> refund) => new MergeSuccessDataResponse
    {
        data = new MergeData { rewards = results.ConvertAll(Rewards.Show), downRewards = refund, user = call.User() },
    };

    static Refusal NoMerge() => new Refusal("These items cannot be merged.");

    static object Downgrade(PlayerCall call)
    {
        var (item, rarity, level, rewards) = Downgraded(call);
        TakeLevels(call, item, level);
        item.Rarity = rarity;
        foreach (var row in rewards.Where(row => row.type == ResourceType.Material))
        {
            Rewards.GiveMaterial(call.Player, row.itemType, row.currentRarity, row.value, []);
        }
        return new DowngradeResponse { data = new DowngradeGameDataConfig { listReward = rewards, user = call.User() } };
    }

    /// <summary>What an item becomes and what comes back, without doing it.</summary>
    static (OwnedItem Item, Rarity Rarity, int Level, List<BaseRewardData> Rewards) Downgraded(PlayerCall call)
    {
        var item = call.Player.Item(call.Text("id"));
        var rule = GameTables.MergeRules.Find(row => row.rarity == item.Rarity);
        if (rule is not { canDowngrade: true } || item.Level == 0)
        {
            throw new Refusal("This item cannot be taken apart.");
        }
        var rarity = (Rarity)rule.rarityTargetDowngrade;
        var after = new OwnedItem { Id = item.Id, Kind = item.Kind, Rarity = rarity, Super = item.Super };
        after.Level = Math.Min(item.Level, Items.Make(item.Id, item.Kind, rarity).maxLevel);
        var material = new BaseRewardData
        {
            type = ResourceType.Material,
            itemType = TypeOf(item),
            currentRarity = rarity,
            value = rule.rewardDowngrade,
            quantity = rule.rewardDowngrade,
            isMaterial = true,
        };
        return (item, rarity, after.Level, [Rewards.Show(after), Items.Describe(material), .. Refund(item, after.Level)]);
    }
}
