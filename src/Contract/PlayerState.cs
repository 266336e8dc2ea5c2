using System.Text.Json.Serialization;

namespace AshBastion.Contract;

public sealed class LoginData
{
    [JsonPropertyName("id")] public string playerID;
    public int seq_id;
    public string email;
    public int id_avatar;
    public int id_frame;
    public int energy;
    public int gem;
    public int gold;
    [JsonPropertyName("silver_key")] public int silverKey;
    [JsonPropertyName("gold_key")] public int goldKey;
    [JsonPropertyName("s_key")] public int sKey;
    public int dna;
    [JsonPropertyName("avatar")] public List<Avatar> avatars;
    [JsonPropertyName("frame")] public List<Frame> frames;
    public int level;
    public float exp;
    public string first_name;
    public string last_name;
    public string location;
    public string dob;
    [JsonPropertyName("account_type")] public string accountType;
    public string title;
    public string comment;
    public string rank;
    public List<int> friend_ids;
    public List<int> blocked_user_ids;
    [JsonPropertyName("is_first_time_login")] public bool isFirstTimeLogin;
    [JsonPropertyName("skip_ads")] public bool skipADS;
    public List<int> items;
    public Evolve evolve = new();
    public string created_date;
    [JsonPropertyName("equipment")] public EquipmentDataResponse equipmentDataResponse = new();
    [JsonPropertyName("data_stage")] public DataStage dataStage = new();
    [JsonPropertyName("daily_challenge")] public DailyChallenge dailyChallenge;
    [JsonPropertyName("tutorial_step")] public TutorialStep tutorialStep;
    public List<IAPMonthlyCardData> subscriptions = [];
    public Tessel tessel = new();
    [JsonPropertyName("jwt_token")] public string token;
    [JsonPropertyName("login_session_id")] public string loginSessionID;
    [JsonPropertyName("register_ts")] public long registerTS;
    [JsonPropertyName("day_count")] public int dayCount;
    [JsonPropertyName("login_count")] public int loginCount;
    public long total_spt;
    [JsonPropertyName("lifetime_spend")] public float lifetimeSpend;
    [JsonPropertyName("purchase_count")] public int purchaseCount;
    [JsonPropertyName("paid_gold")] public int paidGold;
    [JsonPropertyName("free_gold")] public int freeGold;
    [JsonPropertyName("paid_gem")] public int paidGem;
    [JsonPropertyName("free_gem")] public int freeGem;
    [JsonPropertyName("revive_token")] public int reviveToken;
    public string created_client_version;
    [JsonPropertyName("coupon_shop_expiry")] public long couponShopExpiry;
    [JsonPropertyName("is_use_coupon")] public bool isUseCoupon;
}

public sealed class LoginDataResponse
{
    public int error_code;
    public LoginData data;
}

public sealed class Avatar
{
    public int id_avatar;
}

public sealed class Frame
{
    public int id_frame;
}

public sealed class DataStage
{
    [JsonPropertyName("id_stage_current")] public int idStageCurrent;
    [JsonPropertyName("time_survived")] public float timeSurvived;
    [JsonPropertyName("id_stage_select")] public int idStageSelect;
    [JsonPropertyName("id_stage_reward")] public int idStageReward;
    [JsonPropertyName("current_reward")] public int currentReward;
    [JsonPropertyName("end_stage")] public bool endStage;
    [JsonPropertyName("end_reward")] public bool endReward;
    [JsonPropertyName("lose_stage_time")] public List<CountWinLoseStage> countWinLoseStages = [];
}

public sealed class CountWinLoseStage
{
    [JsonPropertyName("win_time")] public int winTime;
    [JsonPropertyName("lose_time")] public int loseTime;
    [JsonPropertyName("stage_id")] public int stageId;
}

public sealed class DailyChallenge
{
    [JsonPropertyName("stage_id")] public int stageID;
    [JsonPropertyName("time_survived")] public int timeSurvived;
    [JsonPropertyName("milestone_chest")] public List<MilestoneChestData> milestoneChest;
}

public sealed class Evolve
{
    [JsonPropertyName("current_level")] public int currentLevelEvolve;
    [JsonPropertyName("current_evolve_id")] public int currentEvolveID;
    [JsonPropertyName("current_key_evolve_id")] public int currentKeyEvolveID;
    [JsonPropertyName("key_evolve")] public List<int> keyEvolve = [];
    [JsonPropertyName("bonus_stats")] public List<BonusStatsData> bonusStatsData = [];
}

public sealed class BonusStatsData
{
    [JsonPropertyName("stat_type")] public StatTypeTalent statType;
    public int value;
}

public sealed class Tessel
{
    public string id;
    public string state;
    public string nickname;
    public string profileImage;
    public string restriction;
    public string registeredDate;
    public CurrentAuthentication currentAuthentication;
}

public sealed class CurrentAuthentication
{
    public string id;
    public string appId;
    public string state;
    public string idType;
    public string deviceType;
    public string identifier;
    public string restriction;
    public string registeredDate;
}

public sealed class EquipmentDataResponse
{
    [JsonPropertyName("slots")] public EquipedData equipedData = new();
    [JsonPropertyName("items")] public List<EquipmentData> equipmentDatas = [];
    public List<DesignData> designs = [];
    [JsonPropertyName("gadget_slots")] public GadgetSlots gadgetSlots = new();
    public List<MaterialData> materials = [];
    public List<Gadget> gadgets = [];
}

public sealed class EquipedData
{
    [JsonPropertyName("weapon")] public string equipedWeapon;
    [JsonPropertyName("necklace")] public string equipedNecklace;
    [JsonPropertyName("gloves")] public string equipedGloves;
    [JsonPropertyName("armor")] public string equipedArmor;
    [JsonPropertyName("belt")] public string equipedBelt;
    [JsonPropertyName("shoes")] public string equipedShoes;
}

public sealed class EquipmentData
{
    [JsonPropertyName("item_id")] public int equipmentId;
    [JsonPropertyName("item_name")] public string name;
    [JsonPropertyName("level")] public int currentLevel;
    [JsonPropertyName("item_description")] public string description;
    [JsonPropertyName("item_type")] public EquipmentType equipmentType;
    [JsonPropertyName("item_super")] public bool isSupper;
    [JsonPropertyName("max_level")] public int maxLevel;
    [JsonPropertyName("item_current_rarity")] public Rarity currentRarity;
    [JsonPropertyName("base_stats")] public List<StatData> baseDatas;
    [JsonPropertyName("effect_bonus")] public List<StatData> effectBonus;
    [JsonPropertyName("level_bonus")] public List<StatData> levelBonus;
    [JsonPropertyName("level_down_reward")] public List<BaseRewardData> levelDownReward;
    [JsonPropertyName("level_up_price")] public List<ResourceData> levelUpPrice;
    [JsonPropertyName("item_effect")] public List<string> equipmentEffectDescriptions;
    [JsonPropertyName("_id")] public string dataId;
}

public sealed class StatData
{
    public StatType type;
    public float value;
}

public sealed class DesignData
{
    [JsonPropertyName("item_type")] public EquipmentType type;
    public int quantity;
}

public sealed class MaterialData
{
    [JsonPropertyName("_id")] public int id;
    [JsonPropertyName("item_type")] public EquipmentType type;
    [JsonPropertyName("item_current_rarity")] public Rarity rarity;
    public int quantity;
}

public sealed class GadgetSlots
{
    public string attack_1;
    public string attack_2;
    public string attack_3;
    public string defense_1;
    public string defense_2;
    public string defense_3;
}

public sealed class Gadget
{
    public string content;
    [JsonPropertyName("item_id")] public int itemID;
    [JsonPropertyName("item_name")] public string itemName;
    [JsonPropertyName("item_type")] public int itemType;
    [JsonPropertyName("item_relate_skill")] public List<int> itemRelateSkill;
    [JsonPropertyName("item_current_rarity")] public Rarity current_rarity;
    [JsonPropertyName("item_bonus_hp")] public float bonusHP;
    [JsonPropertyName("item_bonus_atk")] public float bonusAtk;
    [JsonPropertyName("item_effect")] public List<string> techPartDescriptions;
    [JsonPropertyName("item_effect_bonus")] public List<StatData> techPartBonus;
    public string _id;
    public bool isNotified;
}

public sealed class BaseRewardData
{
    [JsonPropertyName("level_required")] public int levelRequired;
    [JsonPropertyName("content")] public ResourceType type;
    [JsonPropertyName("item_id")] public int itemId;
    [JsonPropertyName("item_name")] public string name;
    [JsonPropertyName("item_type")] public EquipmentType itemType;
    [JsonPropertyName("item_description")] public string description;
    [JsonPropertyName("item_current_rarity")] public Rarity currentRarity;
    [JsonPropertyName("item_super")] public bool isSupper;
    [JsonPropertyName("is_supper")] public bool supperReward;
    [JsonPropertyName("level")] public int currentLevel;
    [JsonPropertyName("base_stats")] public List<StatData> baseDatas;
    [JsonPropertyName("effect_bonus")] public List<StatData> effectBonus;
    [JsonPropertyName("level_bonus")] public List<StatData> levelBonus;
    [JsonPropertyName("level_down_reward")] public List<ResourceData> levelDownReward;
    [JsonPropertyName("level_up_price")] public List<ResourceData> levelUpPrice;
    [JsonPropertyName("item_effect")] public List<string> equipmentEffectDescriptions;
    [JsonPropertyName("display_in_bag")] public bool displayInBag;
    public int value;
    public int quantity;
    [JsonPropertyName("_id")] public string dataID;
    [JsonPropertyName("item_mainstats")] public string mainStats;
    [JsonPropertyName("item_starting_rarity")] public int startRarity;
    [JsonPropertyName("isDesign")] public bool isDesgin;
    public bool isItem;
    public bool isMaterial;
    public bool isEquipped;
    [JsonPropertyName("min_level")] public int minLevel;
    [JsonPropertyName("max_level")] public int maxLevel;

    /// <summary>Some lists name the kind of a reward "type". Written rows say "content" only.</summary>
    [JsonPropertyName("type")]
    public ResourceType TypeModify
    {
        set => type = value;
    }
}

public sealed class ResourceData
{
    public ResourceType type;
    public float value;
}
