namespace AshBastion.Game;

/// <summary>Whether what a campaign waits for has happened: just now, or so many times.</summary>
public sealed class CampaignConditions
{
    const int Any = 99999;

    /// <summary>What may be asked at a place of the lobby, and whether all must hold whatever the campaign says.</summary>
    static readonly Dictionary<CRMLocationCheckEnum, (int[] Types, bool All)> places = new()
    {
        [CRMLocationCheckEnum.ENTER_MAIN_MENU] = ([1, 2, 3, 4, 5, 6, 23, 24, 25, 26, 27, 28, 29, 30, 34], false),
        [CRMLocationCheckEnum.BACK_MAIN_MENU] = ([1, 4, 11, 12, 13, 14, 23, 24, 25, 26, 27, 28, 33, 34], false),
        [CRMLocationCheckEnum.EXIT_LEVEL_UP] = ([7], false),
        [CRMLocationCheckEnum.EXIT_CLAIM_REWARD] = ([15, 16, 20, 21, 22], false),
        [CRMLocationCheckEnum.NEC] = ([8, 9, 10], true),
        [CRMLocationCheckEnum.EXIT_EVOLVE] = ([31, 32], false),
        [CRMLocationCheckEnum.EXIT_OPEN_CRATE] = ([17, 18, 19], true),
    };

    /// <summary>Account levels gained just now.</summary>
    public List<int> multiLevelUp = [];

    /// <summary>The reward that a campaign has found among the latest ones.</summary>
    public int temmpItemID;

    List<CRMCapaignTriggerCondition> conditions = [];

    static LoginData Login => GameDataManager.LoginData;
    static Dictionary<string, int> Counts => GameDataManager.CRMTriggerCount;

    /// <summary>Asks no further than it must: the first condition that decides is the last.</summary>
    public bool IsMet(CRMCampaignData campaign, CRMLocationCheckEnum place)
    {
        if (!places.TryGetValue(place, out var allowed))
        {
            return false;
        }
        conditions = campaign.CampaignTriggerConditions ?? [];
        bool all = allowed.All || campaign.campaignRule == "AND";
        foreach (var condition in conditions)
        {
            if (Array.IndexOf(allowed.Types, (int)condition.condition_type) < 0)
            {
                return false;
            }
            if (GetTriggerConditionStatus(condition) != all)
            {
                return !all;
            }
        }
        return all || conditions.Count == 0;
    }

    public static bool CompareConditionTrigger(int value, CRMCapaignTriggerCondition condition) => condition.condition_operation switch
    {
        "=" => value == condition.condition_value,
        "!=" => value != condition.condition_value,
        ">" => value > condition.condition_value,
        "<" => value < condition.condition_value,
        ">=" => value >= condition.condition_value,
        "<=" => value <= condition.condition_value,
        _ => false,
    };

    CRMCapaignTriggerCondition? Sibling(CRMTriggerConditionEnum type) => conditions.Find(condition => condition.condition_type == type);

    /// <summary>The sibling, unless it takes anything.</summary>
    CRMCapaignTriggerCondition? Chosen(CRMTriggerConditionEnum type) => Sibling(type) is { condition_value: not Any } sibling ? sibling : null;

    static int Sum(string text) => Counts.Where(count => count.Key.Contains(text, StringComparison.Ordinal)).Sum(count => count.Value);

    bool GetTriggerConditionStatus(CRMCapaignTriggerCondition condition)
    {
        int value = condition.condition_value;
        bool any = value == Any;
        bool Compare(int found) => CompareConditionTrigger(found, condition);
        var worn = GameDataManager.tempEquipmentData;
        var parts = GameDataManager.tempGadgetData;
        bool wasInBattle = Sibling(CRMTriggerConditionEnum.WEAR_JUST_IN_BATTLE) is { condition_value: 1 };
        switch (condition.condition_type)
        {
            case CRMTriggerConditionEnum.NONE or CRMTriggerConditionEnum.STAGE_REACH or > CRMTriggerConditionEnum.WEAR_SUPER:
                return false;
            case CRMTriggerConditionEnum.STATE_LOSE_TIMES:
                var lost = Sibling(CRMTriggerConditionEnum.STAGE_LOSE_STAGE);
                return Compare(Login.dataStage.countWinLoseStages.Where(stage => lost is null || CompareConditionTrigger(stage.stageId, lost)).Sum(stage => stage.loseTime));
            case CRMTriggerConditionEnum.STAGE_CLEAR_TIMES:
                var cleared = Chosen(CRMTriggerConditionEnum.STAGE_CLEAR_STAGE);
                return Compare(Login.dataStage.countWinLoseStages.Where(stage => cleared is null || CompareConditionTrigger(stage.stageId, cleared)).Sum(stage => stage.winTime));
            case CRMTriggerConditionEnum.ACCOUNT_LEVEL:
                return multiLevelUp.Exists(Compare) || (any && multiLevelUp.Count > 0);
            case CRMTriggerConditionEnum.BUY_IAP_TIMES:
                return Compare(Times(CampaignFacts.Bought, CRMTriggerConditionEnum.BUY_IAP_PACK));
            case CRMTriggerConditionEnum.OPEN_CRATE_TIMES:
                return Compare(Times(CampaignFacts.Opened, CRMTriggerConditionEnum.OPEN_CRATE_CRATE));
            case CRMTriggerConditionEnum.CLAIM_ITEM_ITEM:
                bool isThere = GameDataManager.tempRewardData.Exists(reward => reward.itemId == value);
                temmpItemID = isThere ? value : temmpItemID;
                return isThere;
            case CRMTriggerConditionEnum.CLAIM_ITEM_AMOUNT:
                return GameDataManager.tempRewardData.Exists(reward => reward.value == value);
            case CRMTriggerConditionEnum.CLAIM_ITEM_TIMES:
                return temmpItemID != 0 && Counts.TryGetValue(CampaignFacts.Claimed + temmpItemID, out int claimed) && (any || Compare(claimed));
            case CRMTriggerConditionEnum.WEAR_EQUIPMENT_TYPE:
                return any || worn.Exists(item => (int)item.equipmentType + 1 == value);
            case CRMTriggerConditionEnum.WEAR_GADGET_TYPE:
                return any || parts.Exists(part => part.itemType + 1 == value);
            case CRMTriggerConditionEnum.WEAR_ID:
                return wasInBattle ? Equipped().Any(item => item.equipmentId == value) : worn.Exists(item => item.equipmentId == value) || parts.Exists(part => part.itemID == value);
            case CRMTriggerConditionEnum.WEAR_RARITY:
                return wasInBattle ? Equipped().Any(item => (int)item.currentRarity == value)
                    : worn.Exists(item => (int)item.currentRarity == value) || parts.Exists(part => (int)part.current_rarity == value);
            case CRMTriggerConditionEnum.WEAR_TIMES:
                return Compare(TimesWorn(worn, parts));
            case CRMTriggerConditionEnum.WEAR_JUST_IN_BATTLE:
                return Compare(Fact(condition.condition_type));
            case CRMTriggerConditionEnum.LOGIN:
                return value == 1 && Fact(CRMTriggerConditionEnum.LOGIN) == 0;
            case CRMTriggerConditionEnum.LOGIN_DAY:
                return any || Compare(Login.dayCount);
            case CRMTriggerConditionEnum.WEAR_SUPER:
                return any || worn.Exists(item => item.isSupper == (value == 1));
            default:
                int fact = Fact(condition.condition_type);
                return any || (fact != -1 && Compare(fact));
        }
    }

    static int Fact(CRMTriggerConditionEnum type) => GameDataManager.CRMTriggerCheck.GetValueOrDefault(type, -1);

    int Times(string counter, CRMTriggerConditionEnum of) => Chosen(of) is { } chosen ? Counts.GetValueOrDefault(counter + chosen.condition_value) : Sum(counter);

    int TimesWorn(List<EquipmentData> worn, List<Gadget> parts)
    {
        if (Chosen(CRMTriggerConditionEnum.WEAR_ID) is { condition_value: var id })
        {
            return worn.Exists(item => item.equipmentId == id) ? Sum(CampaignFacts.WornItem + id) : parts.Exists(part => part.itemID == id) ? Sum(CampaignFacts.WornPart + id) : 0;
        }
        return Sibling(CRMTriggerConditionEnum.WEAR_GADGET_TYPE) is null ? 0 : Sum(CampaignFacts.WornPart);
    }

    static IEnumerable<EquipmentData> Equipped()
    {
        var gear = Login.equipmentDataResponse;
        var on = gear.equipedData;
        string?[] slots = [on.equipedWeapon, on.equipedNecklace, on.equipedGloves, on.equipedArmor, on.equipedBelt, on.equipedShoes];
        return gear.equipmentDatas.Where(item => Array.IndexOf(slots, item.dataId) >= 0);
    }
}

/// <summary>When a campaign was shown, and when it may come again. Times are whole minutes.</summary>
public static class CampaignHistory
{
    static Dictionary<string, int> Kept => GameDataManager.CRMTriggerData;

    public static int Now => (int)(Clock.UtcNow().ToUnixTimeSeconds() / 60);

    static int? FirstShow(CRMCampaignData campaign) => Kept.TryGetValue(GameDataManager.FirstShown(campaign.campaignID), out int minute) ? minute : null;

    static bool IsBought(CRMCampaignData campaign) => Kept.ContainsKey(GameDataManager.Purchased(campaign.campaignID));

    public static void Bought(CRMCampaignData campaign)
    {
        Kept[GameDataManager.Purchased(campaign.campaignID)] = 1;
        GameDataManager.SaveCRMLocalData();
    }

    public static bool IsNew(CRMCampaignData campaign) => FirstShow(campaign) is null;

    /// <summary>Minutes that it can still be bought.</summary>
    public static long Left(CRMCampaignData campaign) => campaign.campaignTimer + Math.Min(FirstShow(campaign) ?? Now, Now) - Now;

    public static bool CheckValid(CRMCampaignData campaign) => !IsBought(campaign) && (IsNew(campaign) || (Left(campaign) < 0 && CheckRepeatValid(campaign)));

    /// <summary>One that still runs comes again with the lobby, if it wants to.</summary>
    public static bool CheckRepopup(CRMCampaignData campaign) => campaign.campaignRepopupMainMenu && !IsBought(campaign) && !IsNew(campaign) && Left(campaign) > 0;

    static bool CheckRepeatValid(CRMCampaignData campaign)
    {
        string id = campaign.campaignID.ToString(System.Globalization.CultureInfo.InvariantCulture);
        if (!Kept.TryGetValue(id + "_TRIGGER_COUNT", out int shown))
        {
            return true;
        }
        if (shown > campaign.campaignRepeatTimes || campaign.campaignRepeatCondition is not { Count: > 0 } conditions)
        {
            return false;
        }
        foreach (var condition in conditions)
        {
            var (key, now) = condition.condition_type switch
            {
                CRMRepeatConditionType.AFTER_HOURS => ("_AFTER_HOURS", Now),
                CRMRepeatConditionType.AFTER_SESSION => ("_AFTER_SESSION", GameDataManager.LoginData.loginCount),
                CRMRepeatConditionType.AFTER_STAGES => ("_AFTER_STAGES", PlayerDataPrefs.StagesStarted),
                CRMRepeatConditionType.AFTER_ACCOUNT_LEVEL => ("_AFTER_LEVELS", GameDataManager.LoginData.level),
                _ => ("", 0),
            };
            if (!Kept.TryGetValue(id + key, out int then))
            {
                continue;
            }
            int passed = condition.condition_type == CRMRepeatConditionType.AFTER_HOURS ? (now - then) / 60 : now - then;
            if (condition.condition_type == CRMRepeatConditionType.AFTER_ACCOUNT_LEVEL ? passed > condition.condition_value : passed < condition.condition_value)
            {
                return false;
            }
        }
        Kept[GameDataManager.FirstShown(campaign.campaignID)] = Now;
        return true;
    }

    public static void UpdateTriggerValue(CRMCampaignData campaign)
    {
        string id = campaign.campaignID.ToString(System.Globalization.CultureInfo.InvariantCulture);
        (Kept[id + "_AFTER_HOURS"], Kept[id + "_AFTER_SESSION"], Kept[id + "_AFTER_STAGES"], Kept[id + "_AFTER_LEVELS"]) = (Now, GameDataManager.LoginData.loginCount, PlayerDataPrefs.StagesStarted, GameDataManager.LoginData.level);
        if (!Kept.TryGetValue(id + "_TRIGGER_COUNT", out int count))
        {
            Kept[GameDataManager.FirstShown(campaign.campaignID)] = Now;
        }
        Kept[id + "_TRIGGER_COUNT"] = count + 1;
    }
}
