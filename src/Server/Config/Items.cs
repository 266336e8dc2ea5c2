/*
 * Builds equipment from the server's tables and finds the texts for rewards. Make copies the fixed
 * part of an item from its kind, then Refresh works out what depends on rarity, level and super.
 * Code that changes one of these later has to call Refresh again, or limit, prices and refund stay
 * those of the old state. Refresh uses BaseValue and Refund, and Refund names its rows through
 * Describe, as other rewards can be named. The tables are loaded once and shared.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Makes the things that players own, and names everything that can be given away.</summary>
public static class Items
{
    static readonly Dictionary<int, ItemRow> Kinds = Tables.Read<ItemRow>("server/equipment").ToDictionary(row => row.itemId);

    /// <summary>
    /// Keyed by the pair, because the limit and the stats change with the rarity.
    /// </summary>
    static readonly Dictionary<(int Item, Rarity Rarity), ItemStatsRow> Stats =
        Tables.Read<ItemStatsRow>("server/equipment.stats").ToDictionary(row => (row.itemId, row.itemCurrentRarity));

    /// <summary>
    /// The key is the level before the step: the prices under 0 lead from level 0 to 1.
    /// </summary>
    static readonly Dictionary<string, List<ResourceData>> LevelPrices = Tables.Groups<ResourceData>("server/equipment.level_up_price", "level");

    /// <summary>
    /// Name takes the first row that fits, so narrow rows must stand above wide ones. The boxes are
    /// given the type Equipment here, so that rewards of that type can find them.
    /// </summary>
    static readonly List<NameRow> Names =
    [
        .. Tables.Read<NameRow>("server/choice_chest"),     // first: a chest of tech parts is not "a random tech part"
        .. Tables.Read<NameRow>("server/reward_name"),
        .. Tables.Read<NameRow>("server/equipment_box", "item_type").Select(row => row with { content = ResourceType.Equipment }),
    ];

    public static IReadOnlyCollection<ItemRow> AllKinds => Kinds.Values;

    public static readonly List<MaterialRow> Materials = Tables.Read<MaterialRow>("server/materials");

    /// <summary>Every tech part at every rarity.</summary>
    public static readonly List<Gadget> Gadgets = Tables.Read<Gadget>("server/gadgets");

    /// <summary>
    /// Gives null for an unknown id, where Make throws.
    /// </summary>
    public static ItemRow? Kind(int itemId) => Kinds.GetValueOrDefault(itemId);

    /// <param name="level">New items have level 0.</param>
    public static EquipmentData Make(string dataId, int itemId, Rarity rarity, bool super = false, int level = 0)
    {
        var kind = Kinds[itemId];
        var item = new EquipmentData
        {
            dataId = dataId,
            equipmentId = itemId,
            name = kind.itemName,
            description = kind.itemDescription,
            equipmentType = kind.itemType,
            equipmentEffectDescriptions = kind.itemEffect,
            currentRarity = rarity,
            isSupper = super,
            currentLevel = level,
        };
        // Has to come last: it reads the id, type, rarity, super mark and level set above.
        Refresh(item);
        return item;
    }

    /// <summary>Sets all that follows from an item's kind, rarity and level: stats, limit, price and refund.</summary>
    public static void Refresh(EquipmentData item)
    {
        // Throws if the item's kind has no row for this rarity, before anything on the item has
        // changed.
        var stats = Stats[(item.equipmentId, item.currentRarity)];
        item.maxLevel = stats.maxLevel;
        // The stats are new objects, so a later change to the item does not reach the shared table
        // row.
        item.baseDatas = [new StatData { type = stats.baseStats.type, value = BaseValue(item, stats) }];
        item.effectBonus = [new StatData { type = stats.effectBonus.type, value = stats.effectBonus.value }];
        // The table holds the bonus for one level: 3 per level gives 12 at level 4, and 0 for a
        // new item.
        item.levelBonus = [new StatData { type = stats.levelBonus.type, value = stats.levelBonus.value * item.currentLevel }];
        // At the limit there is no next step, so the price list is empty.
        item.levelUpPrice = item.currentLevel < item.maxLevel ? LevelPrices.Of(item.currentLevel) : [];
        item.levelDownReward = Refund(item);
    }

    static float BaseValue(EquipmentData item, ItemStatsRow stats)
    {
        var row = GameTables.EquipmentRarity.GetData(item.equipmentType, item.currentRarity);
        // The row's own value serves ordinary items, and also super ones whose type and rarity are
        // missing from the rarity table.
        if (!item.isSupper || row == null)
        {
            return stats.baseStats.value;
        }
        // Two values exist for super items: MaxHP takes the health one, and any other type takes
        // the attack one.
        return stats.baseStats.type == StatType.MaxHP ? row.basehpS : row.baseAtkS;
    }

    /// <summary>All that was paid for the levels. Empty for an item without levels, which hides the restore button.</summary>
    static List<BaseRewardData> Refund(EquipmentData item)
    {
        var refund = new List<BaseRewardData>();
        // Counts from 0 to one below the current level: an item at level 3 gets back the prices of
        // steps 0, 1 and 2.
        var paid = Enumerable.Range(0, item.currentLevel).SelectMany(level => LevelPrices.Of(level));
        // One row for each resource: prices of 100, 200 and 300 of the same type become a single
        // 600.
        foreach (var kind in paid.GroupBy(price => price.type))
        {
            // Designs belong to a slot, so they carry the item's type; other resources need none.
            // Type and slot must be set before Describe, which picks the name by them.
            refund.Add(Describe(new BaseRewardData
            {
                type = kind.Key,
                itemType = kind.Key == ResourceType.Design ? item.equipmentType : default,
                value = (int)kind.Sum(price => price.value),
            }));
        }
        return refund;
    }

    /// <summary>Gives a reward row the name and the description that the player reads.</summary>
    public static BaseRewardData Describe(BaseRewardData reward)
    {
        (reward.name, reward.description) = Name(reward);
        return reward;
    }

    /// <summary>
    /// Tries the exact tables first and falls through to the general names when they have no match.
    /// </summary>
    static (string Name, string Description) Name(BaseRewardData reward)
    {
        // An id that is no known kind, such as that of a box, goes on to Names.
        if (reward.type == ResourceType.Equipment && Kinds.TryGetValue(reward.itemId, out var kind))
        {
            return (kind.itemName, kind.itemDescription);
        }
        // A part has a row for each rarity, but the search goes by id alone and takes the name
        // from the first.
        if (reward.type == ResourceType.Gadget && Gadgets.Find(row => row.itemID == reward.itemId) is { } gadget)
        {
            return (gadget.itemName, "");
        }
        // Materials are told apart by slot and rarity; the reward's item id plays no part.
        if (reward.type == ResourceType.Material && Materials.Find(row => row.itemType == reward.itemType && row.itemCurrentRarity == reward.currentRarity) is { } material)
        {
            return (material.itemName, material.itemDescription);
        }
        // In a name row, 0 or null fits everything. The rarity counts only in rows without an id:
        // a row for item 7 names it at any rarity, while a row with only a rarity fits just that
        // one.
        var found = Names.Find(row => row.content == reward.type
            && (row.itemId == 0 || row.itemId == reward.itemId)
            && (row.itemType == null || row.itemType == reward.itemType)
            && (row.itemCurrentRarity == 0 || row.itemId != 0 || row.itemCurrentRarity == reward.currentRarity));
        // A reward that no row fits gets empty texts, not null.
        return found == null ? ("", "") : (found.itemName, found.itemDescription);
    }
}

public sealed class ItemRow
{
    public int itemId;
    public string itemName;
    public string itemDescription;
    public EquipmentType itemType;
    public List<string> itemEffect;
}

public sealed class MaterialRow
{
    public int _id;
    public EquipmentType itemType;
    public Rarity itemCurrentRarity;
    public string itemName;
    public string itemDescription;
}

public sealed class ItemStatsRow
{
    public int itemId;
    public Rarity itemCurrentRarity;
    public int maxLevel;
    /// <summary>
    /// Its type also decides which super value BaseValue takes.
    /// </summary>
    public StatData baseStats;
    public StatData effectBonus;
    /// <summary>
    /// For one level; Refresh multiplies it.
    /// </summary>
    public StatData levelBonus;
}

/// <summary>
/// A record, so that the box rows can be copied with another content.
/// </summary>
public sealed record NameRow
{
    public ResourceType content;
    public int itemId;
    public EquipmentType? itemType;
    public Rarity itemCurrentRarity;
    public string itemName;
    public string itemDescription;
}
