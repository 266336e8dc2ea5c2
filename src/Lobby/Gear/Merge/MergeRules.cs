namespace AshBastion.Game;

/// <summary>What could be merged, as far as the game can tell. It only shapes the screen; the server decides every merge.</summary>
public static class MergeRules
{
    const int Group = 3, Pair = 2;

    /// <param name="isForAll">Among them are three alike of a low rarity: those the server merges by itself when asked.</param>
    public static List<EquipmentData> MergeAble(List<EquipmentData> items, List<MaterialData> materials, out bool isForAll)
    {
        List<EquipmentData> found = [];
        isForAll = false;
        foreach (var group in items.GroupBy(item => (item.equipmentType, item.currentRarity)))
        {
            var (type, rarity) = group.Key;
            switch (rarity)
            {
                case <= Rarity.Better:
                    int before = found.Count;
                    found.AddRange(Alike(group, Group));
                    isForAll |= found.Count > before;
                    break;
                case Rarity.Excellent_2 or Rarity.Epic_3:
                    found.AddRange(Alike(group, Pair));
                    break;
                case < Rarity.Legend when Ingredients(items, materials, type, MaterialFor(rarity)) >= Pair:
                    found.AddRange(group);
                    break;
            }
        }
        return found;
    }

    static IEnumerable<EquipmentData> Alike(IEnumerable<EquipmentData> group, int least)
    {
        var members = group.ToList();
        var counts = members.CountBy(item => item.equipmentId).ToDictionary();
        return members.Where(item => counts[item.equipmentId] >= least);
    }

    static int Ingredients(List<EquipmentData> items, List<MaterialData> materials, EquipmentType type, Rarity rarity) =>
        items.Count(item => item.equipmentType == type && item.currentRarity == rarity) + (materials.Find(m => m.rarity == rarity && m.type == type)?.quantity ?? 0);

    /// <summary>The rarity of the material that stands in for an ingredient. There is none for the low ones.</summary>
    public static Rarity MaterialFor(Rarity rarity) => rarity switch
    {
        >= Rarity.Excellent and <= Rarity.Excellent_2 => Rarity.Excellent,
        >= Rarity.Epic and <= Rarity.Epic_3 => Rarity.Epic,
        _ => Rarity.Better,
    };

    public static ConfigMergeRule? RuleOf(Rarity rarity) => GameDataManager.equipmentMergeRuleData?.config.Find(row => row.rarity == rarity);

    /// <summary>What may go into an item, the other copies first.</summary>
    public static IEnumerable<EquipmentData> Candidates(List<EquipmentData> items, EquipmentData main, ConfigMergeRule rule)
    {
        bool isLow = main.currentRarity <= Rarity.Better;
        return items.Where(item => item.equipmentType == main.equipmentType && item.currentRarity == rule.itemRariryRequire
                && (item.equipmentId == main.equipmentId || !isLow && rule.numberItemRequire == 0))
            .OrderByDescending(item => item.dataId != main.dataId && item.currentRarity == main.currentRarity && (isLow || item.isSupper == main.isSupper));
    }

    /// <summary>The item as the merge will leave it.</summary>
    public static EquipmentData Preview(EquipmentData main)
    {
        var next = GameHelper.Clone(main);
        next.currentRarity++;
        next.maxLevel += next.currentRarity == Rarity.Legend ? 20 : 10;
        if (next.baseDatas is [var stat, ..] && GameDataManager.baseEquipmentData?.GetData(next.equipmentType, next.currentRarity) is { } row)
        {
            stat.value = stat.type switch
            {
                StatType.MaxHP => next.isSupper ? row.basehpS : row.baseHp,
                StatType.BulletDamage => next.isSupper ? row.baseAtkS : row.baseAtk,
                _ => stat.value,
            };
        }
        return next;
    }

    /// <summary>The power that the next rarity opens; the steps within a rarity open none.</summary>
    public static string NewEffect(EquipmentData main) => EffectAfter(main, main.currentRarity);

    /// <summary>The power that a merge has just opened.</summary>
    public static string EffectOf(EquipmentData merged) => EffectAfter(merged, merged.currentRarity - 1);

    static string EffectAfter(EquipmentData item, Rarity before) => before is Rarity.Excellent or Rarity.Excellent_1 or Rarity.Epic or Rarity.Epic_1 or Rarity.Epic_2
        ? "" : item.equipmentEffectDescriptions?.ElementAtOrDefault(LoadResourcesController.GetIndexRarity((int)before) - 1) ?? "";
}
