namespace AshBastion.Game;

/// <summary>What the player did, for campaigns that wait for it.</summary>
public static class CampaignFacts
{
    /// <summary>Counters. The id of what is counted follows.</summary>
    public const string Bought = "BUY_IAP_TIMES_", Opened = "OPEN_CRATE_TIMES_", Claimed = "CLAIM_ITEM_TIMES_",
        WornItem = "WEAR_TIMES_EQUIPMENT_", WornPart = "WEAR_TIMES_GADGET_";

    public static void Note(CRMTriggerConditionEnum fact, int value) => GameDataManager.CRMTriggerCheck[fact] = value;

    /// <summary>Gives the new number.</summary>
    public static int Count(string counter, int times = 1) =>
        GameDataManager.CRMTriggerCount[counter] = GameDataManager.CRMTriggerCount.GetValueOrDefault(counter) + times;

    /// <param name="rarity">The best that came out.</param>
    public static void Merged(CRMItemType source, CRMMergeStyle style, Rarity rarity)
    {
        Note(CRMTriggerConditionEnum.MERGE_ITEM, (int)source);
        Note(CRMTriggerConditionEnum.MERGE_RARITY, (int)rarity);
        Note(CRMTriggerConditionEnum.MERGE_TIMES, Count($"MERGE_TIMES_{(int)style}_{(int)source}"));
        GameDataManager.Instance!.ReloadCRMData();
    }

    /// <summary>He has too little of something.</summary>
    /// <param name="resource">1 gold, 2 designs, 3 energy, 4 DNA.</param>
    public static void OutOfResource(int resource, CRMFeature feature)
    {
        Note(CRMTriggerConditionEnum.OOR_RESOURCE, resource);
        Note(CRMTriggerConditionEnum.OOR_FEATURE, (int)feature);
        Note(CRMTriggerConditionEnum.OOR_TIMES, Count("OOR_TIMES_" + (int)feature));
    }
}
