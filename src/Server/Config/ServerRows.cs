using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Single numbers. The table says what each means and which ones the client knows too.</summary>
public sealed class Limits
{
    public int patrolClaimAfterSeconds;
    public int patrolFullAfterSeconds;
    public int quickPatrolHours;
    public int quickPatrolEnergyPerDay;
    public int quickPatrolAdsPerDay;
    public int goldMinePlaysPerDay;
    public int dailyChallengeRunsPerDay;
    public int dailyChallengeExtraRunGems;
    public int signInUnlockGems;
    public int eventTicketGems;
    public int monsterDropPerDay;

    // The purse of play money, in cents.
    public int purseAtFirst;
    public int pursePerDay;
    public int purseAtMost;

    public int couponDay;
    public int couponHours;
}

public sealed class LimitRow
{
    public string name;
    public int value;
}

public sealed class NewPlayerRow
{
    public int level;
    public int exp;
    public int gold;
    public int gem;
    public int silverKey;
    public int goldKey;
    public int sKey;
    public int dna;
    public int energy;
    public int reviveToken;
    public TutorialStep tutorialStep;
    public int idStageCurrent;
    public int idStageSelect;
    public int idStageReward;
}

/// <summary>What a run of a main stage pays: for each floor, for the victory, and at most.</summary>
public sealed class RunRewardRow
{
    public int stageId;
    public int floorGold;
    public int floorExp;
    public int winGold;
    public int winExp;
    public int runGoldCap;

    // Of 100 dropped items, how many have which rarity.
    public int dropNormal;
    public int dropGood;
    public int dropBetter;
}

public sealed class TrialRow
{
    public int stageId;
    public string chapterName;
    public string _id;
    public int difficultyLevel;
    public List<DifficultType> difficultType;
}

public sealed class PatrolRow
{
    public ResourceType content;
    public EquipmentType itemType;
    public float perHour;
    public float perHourPerStage;
}

public sealed class StoreRow
{
    public int itemId;
    public string title;
    public float price;

    /// <summary>The pack that this listing sells too; 0 for one of its own.</summary>
    public int sameAs;

    /// <summary>The request that grants it, behind "/api/v1/"; {event} stands for the live event that runs.</summary>
    public string claim;

    /// <summary>What the store's window shows.</summary>
    public string picture;
}

/// <summary>A pack of the shop and the chapters during which it is offered; no last chapter means for ever.</summary>
public sealed class ShopPack
{
    public PackageType itemGroupID;
    public int fromStage;
    public int untilStage = int.MaxValue;
    public GroupItemData item;
}

public sealed class CrateOddsRow
{
    public Rarity itemCurrentRarity;
    public bool itemSuper;
    public int weight;
}

/// <summary>What the nth opening of a crate holds, whatever the odds.</summary>
public sealed class FirstOpeningRow
{
    public int packId;
    public int opening;
    public int itemId;
    public Rarity itemCurrentRarity;
}

/// <summary>A box that opens into one piece of gear. The type Random means any slot.</summary>
public sealed class EquipmentBoxRow
{
    public int itemId;
    public EquipmentType itemType;
    public Rarity itemCurrentRarity;
}

public sealed class WeightRow
{
    public int itemId;
    public int weight;
}

public sealed class OfferRow
{
    /// <summary>The last part of the request path that asks for the offer.</summary>
    public string path;
    public string picture;

    public int packId;
    public string packName;
    public int hours;
    public PriceData price;
    public int discountValue;

    /// <summary>Sold once in a life.</summary>
    public bool once;

    public List<BaseRewardData> itemList;
}

public sealed class MonthlyCardRow
{
    public int packId;
    public string packName;
    public int days;
    public PriceMonthlyCard price;
    public int bonusPatrolPercent;
    public int bonusQuickPatrols;
    public int bonusMaxEnergy;
    public bool skipAds;
    public List<BaseRewardData> itemList;
    public List<BaseRewardData> dailyReward;
}

public sealed class PiggyBankRow
{
    public int packId;
    public string iapId;
    public string packName;
    public string description;
    public PriceData price;
    public int minGem;
    public int maxGem;
    public float minValue;
    public float maxValue;
    public int gemPerRun;
    public int buyHours;
}

public sealed class EventRow
{
    public string eventId;
    public EventType eventType;
    public string eventTitle;
    public string eventDescription;

    /// <summary>Days from the player's first one; 0 never closes.</summary>
    public int daysOpen;

    /// <summary>"day", "week", "28 days" or empty.</summary>
    public string restart = "";

    public List<TabData> tabs;
    public List<TaskData> milestone;
}

public sealed class TaskRow
{
    public string _id;
    public string taskName = "";
    public TaskConditionType conditionType;
    public int conditionValue;
    public bool showItemIcon;

    public TaskData ToTask(Dictionary<string, List<BaseRewardData>> rewards) => new()
    {
        dataId = _id,
        taskName = taskName,
        conditions = [new ConditionData { conditionType = conditionType, conditionValue = conditionValue }],
        isShowItemIcon = showItemIcon,
        rewards = rewards.Of(_id),
    };
}

public sealed class InboxRow
{
    public string id;

    /// <summary>The log-in day on which the message arrives.</summary>
    public int dayCount;

    public string title;
    public string message;
    public int expiryDays;
    public List<BaseRewardData> listReward;
}

/// <summary>A live event: when it runs, and its pages. A page without rows is not there.</summary>
public sealed class LiveOpsRow
{
    public int eventId;
    public string eventName;
    public int firstDay;
    public int repeatDays;

    /// <summary>Hours.</summary>
    public int eventExpiryValue;

    /// <summary>Hours after the end in which tokens can still be exchanged.</summary>
    public int eventExchangeTime;

    public int eventToken;
    public int eventTicket;
    public SignInRow? signIn;
    public List<LiveOpsMissionData> missions;
    public List<LiveOpsExchangeItemData> exchange;
    public List<LiveOpsShopData> shop;
    public List<LiveOpsLotteryItemData> lotteryTiles;
    public List<LiveOpsLotteryItemData> lotteryLines;
}

public sealed class SignInRow
{
    public int eventId;
    public int packId;
    public string packName;
    public PriceData price;

    /// <summary>By day and task, "1-1" free and "1-2" paid.</summary>
    public Dictionary<string, List<BaseRewardData>> rewards;
}

public sealed class MissionRow
{
    public int tabName;
    public string missionName;
    public int taskName;
    public int conditionValue;
}
