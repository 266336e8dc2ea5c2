using System.Text.Json.Serialization;

namespace AshBastion.Contract;

public sealed class EventsDataResponse
{
    public int errorCode;
    public Data data;

    [JsonIgnore] public List<EventData> EventDatas => data.datas;
}

public sealed class Data
{
    [JsonPropertyName("events")] public List<EventData> datas;
    [JsonPropertyName("user")] public LoginData userData;
    [JsonPropertyName("item_list")] public List<BaseRewardData> claimRewards;
}

public sealed class EventData
{
    [JsonPropertyName("event_id")] public int eventId;
    [JsonPropertyName("event_type")] public EventType eventType;
    [JsonPropertyName("event_title")] public string eventTitle;
    [JsonPropertyName("event_description")] public string eventDescription;
    [JsonPropertyName("event_start_date")] public long eventStartDate;
    [JsonPropertyName("event_end_date")] public long eventEndDate;
    [JsonPropertyName("event_next_restart")] public long eventNextRestart;
    [JsonPropertyName("new_claimable")] public bool newClaimAble;
    [JsonPropertyName("status")] public EventStatus eventStatus;
    [JsonPropertyName("event_start_condition")] public int startCondition;
    [JsonPropertyName("event_start_condition_value")] public int startConditionValue;
    [JsonPropertyName("event_expiry_value")] public int expiryValue;
    [JsonPropertyName("event_special_condition")] public List<ConditionData> specialCondition;
    [JsonPropertyName("event_special_condition_value")] public int specialConditionValue;
    [JsonPropertyName("task_point")] public int taskPoint;
    public List<TaskData> milestone;
    public List<TabData> tabs;
    [JsonPropertyName("_id")] public string dataId;
}

public sealed class TabData
{
    [JsonPropertyName("_id")] public string dataId;
    [JsonPropertyName("tab_name")] public string taskName;
    public List<ConditionData> conditions;
    public TaskStatus status;
    public List<TaskData> tasks;
}

public sealed class TaskData
{
    [JsonPropertyName("_id")] public string dataId;
    [JsonPropertyName("task_name")] public string taskName;
    public List<ConditionData> conditions;
    public TaskStatus status;
    [JsonPropertyName("show_item_icon")] public bool isShowItemIcon;
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewards;
}

public sealed class ConditionData
{
    [JsonPropertyName("condition_type")] public TaskConditionType conditionType;
    [JsonPropertyName("condition_value")] public int conditionValue;
    [JsonPropertyName("current_value")] public int currentValue;
}

public sealed class EventRequestData
{
    [JsonPropertyName("event_id")] public string eventId;
    [JsonPropertyName("tab_id")] public string tabId;
    [JsonPropertyName("task_id")] public string taskId;

    public EventRequestData()
    {
    }

    public EventRequestData(string eventId, string taskId, string tabId)
    {
        this.eventId = eventId;
        this.taskId = taskId;
        this.tabId = tabId;
    }
}

public sealed class LiveOpsDataResponse
{
    public int errorCode;
    public LiveOpsData data;
    [JsonPropertyName("next_event_start_value")] public int? eventStart;
    [JsonPropertyName("event_end_value")] public int? eventEnd;
    [JsonPropertyName("total_reward_item")] public int TotalRewardItem;
    [JsonPropertyName("current_open_time")] public int CurrentOpenItem;
}

public sealed class LiveOpsData
{
    [JsonPropertyName("event_id")] public int EventId;
    [JsonPropertyName("event_start")] public int EventStart;
    [JsonPropertyName("event_start_value")] public int EventStartValue;
    [JsonPropertyName("event_expiry")] public int EventExpiry;
    [JsonPropertyName("event_expiry_value")] public int EventExpiryValue;
    [JsonPropertyName("event_start_condition")] public int EventStartCondition;
    [JsonPropertyName("event_special_condition")] public int EventSpecialCondition;
    [JsonPropertyName("event_start_condition_value")] public int EventStartConditionValue;
    [JsonPropertyName("event_exchange_time")] public int EventExchangeTime;
    [JsonPropertyName("event_token")] public int EventToken;
    [JsonPropertyName("event_ticket")] public int EventTicket;
    [JsonPropertyName("event_sign_in")] public LiveOpsSignInData LiveOpsSignIn;
    [JsonPropertyName("event_lottery")] public LiveOpsLotteryData LiveOpsLotteryData;
    [JsonPropertyName("event_mission")] public List<LiveOpsMissionData> LiveOpsMission;
    [JsonPropertyName("event_exchange")] public List<LiveOpsExchangeItemData> LiveOpsExchange;
    [JsonPropertyName("event_shop")] public List<LiveOpsShopData> LiveOpsShop;
}

public sealed class LiveOpsSignInData
{
    [JsonPropertyName("pack_id")] public int PackId;
    [JsonPropertyName("iap_id")] public string IapID;
    [JsonPropertyName("pack_name")] public string PackName;
    [JsonPropertyName("price")] public PriceData Price;
    [JsonPropertyName("mega_reward")] public bool MegaReward;
    [JsonPropertyName("current_value")] public int CurrentValue;
    [JsonPropertyName("tabs")] public List<LiveOpsTabData> Tabs;
}

public sealed class LiveOpsTabData
{
    [JsonPropertyName("tab_name")] public int TabName;
    [JsonPropertyName("conditions")] public LiveOpsCondition Conditions;
    [JsonPropertyName("tasks")] public List<LiveOpsTaskData> Task;
}

public sealed class LiveOpsTaskData
{
    [JsonPropertyName("task_name")] public int TaskName;
    [JsonPropertyName("status")] public int Status;
    [JsonPropertyName("condition_reward")] public bool ConditionReward;
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
}

public sealed class LiveOpsMissionData
{
    [JsonPropertyName("task_name")] public string TaskName;
    [JsonPropertyName("tab_name")] public int TabName;
    [JsonPropertyName("conditions")] public LiveOpsCondition Conditions;
}

public sealed class LiveOpsCondition
{
    [JsonPropertyName("condition_type")] public int ConditionType;
    [JsonPropertyName("current_value")] public int CurrentValue;
    [JsonPropertyName("condition_mission")] public List<LiveOpsConditionMission> ConditionMissions;
}

public sealed class LiveOpsConditionMission
{
    [JsonPropertyName("condition_value")] public int ConditionValue;
    [JsonPropertyName("task_name")] public int TaskName;
    [JsonPropertyName("status")] public int Status;
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
}

public sealed class LiveOpsExchangeItemData
{
    [JsonPropertyName("exchange_id")] public int ExchangeId;
    [JsonPropertyName("exchange_chance")] public int ExchangeChance;
    [JsonPropertyName("max_exchange_chance")] public int MaxExchangeChance;
    [JsonPropertyName("token_cost")] public int TokenCost;
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
}

public sealed class LiveOpsShopData
{
    [JsonPropertyName("tab_name")] public string TabName;
    [JsonPropertyName("event_pack_id")] public int PackId;
    [JsonPropertyName("event_pack_price")] public PriceData PackPrice;
    [JsonPropertyName("tab_type")] public int TabType;
    [JsonPropertyName("event_pack_discount_value")] public int PackDiscountValue;
    [JsonPropertyName("event_pack_purchase_chance")] public int PackPurchaseChance;
    [JsonPropertyName("item_list")] public List<BaseRewardData> Items;
}

public sealed class LiveOpsLotteryData
{
    [JsonPropertyName("tile_item")] public List<LiveOpsLotteryItemData> CardItem;
    [JsonPropertyName("reward_item")] public List<LiveOpsLotteryItemData> RewardItem;
}

public sealed class LiveOpsLotteryItemData
{
    [JsonPropertyName("tier")] public string Tier;
    [JsonPropertyName("status")] public int Status;
    [JsonPropertyName("item_list")] public List<BaseRewardData> ItemList;
    public int x;
    public int y;
}

public sealed class MissionLiveOpsRequestBody
{
    [JsonPropertyName("task_name")] public int TaskName;
    [JsonPropertyName("tab_name")] public int TabName;

    public MissionLiveOpsRequestBody()
    {
    }

    public MissionLiveOpsRequestBody(int tab, int task)
    {
        TaskName = task;
        TabName = tab;
    }
}

public sealed class ExchangeLiveOpsRequestBody
{
    [JsonPropertyName("exchange_id")] public int exChangeId;

    public ExchangeLiveOpsRequestBody()
    {
    }

    public ExchangeLiveOpsRequestBody(int exchangeId)
    {
        exChangeId = exchangeId;
    }
}

public sealed class RewardMissionLiveOps
{
    public int error_code;
    public RewardDataMissionLiveOps data;
}

public sealed class RewardDataMissionLiveOps
{
    public List<BaseRewardData> item_list;
    public LiveOpsData live_ops_event;
    public LoginData user;
}

public sealed class LotteryFlipCardDataResponse
{
    public int errorCode;
    public LotteryFlipCardData data;
}

public sealed class LotteryFlipCardData
{
    [JsonPropertyName("total_reward_item")] public int TotalRewardItem;
    [JsonPropertyName("current_open_time")] public int TotalOpenItem;
    [JsonPropertyName("item_list")] public List<BaseRewardData> RewardItem;
    [JsonPropertyName("tile_item_random")] public LiveOpsLotteryItemData OpenItem;
    [JsonPropertyName("current_reward_item")] public List<LiveOpsLotteryItemData> RewardLine;
    [JsonPropertyName("live_ops_event")] public LiveOpsData LiveOpsEventGeneral;
    public LoginData user;
}

public sealed class BuyTicketDataResponse
{
    public int error_code;
    public BuyTicketData data;
}

public sealed class BuyTicketData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> RewardItem;
    [JsonPropertyName("live_ops_event")] public LiveOpsData LiveOpsEventGeneral;
    public LoginData user;
}

public sealed class MileStoneChestRewardResponse
{
    public int errocCode;
    public MileStoneChestRewardData data;
}

public sealed class MileStoneChestRewardData
{
    public List<BaseRewardData> item_list;
    public List<MilestoneChestData> milestone_chest;
    public LoginData user;
}

public sealed class MilestoneChestData
{
    public int milestone;
    public int status;
}

public sealed class MilestoneChest
{
    public int milestone;
    public int status;
    public List<BaseRewardData> item_list;
}
