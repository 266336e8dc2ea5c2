/*
 * Holds the shapes of the JSON messages about accounts, equipment, gadgets and daily modes, with
 * hardly any logic. A reply is an envelope of an error code and a data object, and the payload
 * sits in data, often one level deeper in config or item_list. Keys come from JsonPropertyName or
 * else, by default, from the field's own name, so renaming a field without the attribute changes
 * the message. System.Text.Json skips fields by default, so the options it is used with must
 * include them. A missing key leaves null, zero or false, whatever the declared type says.
 */
using System.Text.Json.Serialization;

namespace AshBastion.Contract;

public sealed class GConfigDataResponse
{
    /// <summary>
    /// The key is errorCode here and in some other envelopes, but error_code in the rest: check the
    /// class before sharing a reader between them.
    /// </summary>
    public int errorCode;
    [JsonPropertyName("data")] public GConfigData configData;
}

public sealed class GConfigData
{
    public string client_id;
    public string server_url;
    public string server_env;
    public string tracking_url;
    public string tracking_env;
    public string tracking_region;
    public bool is_valid;
    public int force_absegment;
}

public sealed class GameVersionDataResponse
{
    public int error_code;
    public GameVersionData data;
}

public sealed class GameVersionData
{
    public string client_id;
    public bool is_valid;
    /// <summary>
    /// A list straight under config; some other payloads put an object there, so the shapes are not
    /// interchangeable.
    /// </summary>
    [JsonPropertyName("config")] public List<ConfigData> configDatas;
}

public sealed class ConfigData
{
    public string name;
    public string version;
    public string md5;
}

public sealed class ErrorDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public ErrorData data;
}

public sealed class ErrorData
{
    public string message;
}

public sealed class BaseEquipmentDataResponse
{
    public int errorCode;
    public BaseEquipmentData data;
}

public sealed class BaseEquipmentData
{
    public List<BaseData> config;

    /// <summary>
    /// Gives the first row that matches both type and rarity, so a duplicate further down is not
    /// seen. Null comes back when no row matches and also when config was not in the message:
    /// callers can't tell the two apart.
    /// </summary>
    public BaseData? GetData(EquipmentType type, Rarity rarity)
    {
        return config?.Find(row => row.type == type && row.rarity == rarity);
    }
}

public sealed class BaseData
{
    /// <summary>
    /// System.Text.Json reads enums from numbers unless a converter is set, so by default the
    /// numeric values of the members are part of the message format.
    /// </summary>
    public EquipmentType type;
    public Rarity rarity;
    [JsonPropertyName("base_atk")] public int baseAtk;
    [JsonPropertyName("base_atk_s")] public int baseAtkS;
    [JsonPropertyName("base_hp")] public int baseHp;
    [JsonPropertyName("base_hp_s")] public int basehpS;
}

public sealed class EquipmentMergeRuleDataResponse
{
    public int errorCode;
    public EquipmentMergeRuleData data;
}

public sealed class EquipmentMergeRuleData
{
    public string name;
    [JsonPropertyName("file_name")] public string fileName;
    public string version;
    public string md5;
    public List<ConfigMergeRule> config;
}

public sealed class ConfigMergeRule
{
    public Rarity rarity;
    [JsonPropertyName("can_upgrade")] public bool canUpgrade;
    [JsonPropertyName("can_downgrade")] public bool canDowngrade;
    /// <summary>
    /// Read from the item id key; the count that goes with the required rarity is in
    /// requireItemCount.
    /// </summary>
    [JsonPropertyName("upgrade_require_item_id")] public int numberItemRequire;
    [JsonPropertyName("upgrade_require_type")] public int typeItemRequire;
    [JsonPropertyName("upgrade_require_rarity")] public Rarity itemRariryRequire;
    [JsonPropertyName("upgrade_require_rarity_count")] public int requireItemCount;
    /// <summary>
    /// A plain int, unlike rarity above: comparing it with a Rarity needs a cast.
    /// </summary>
    [JsonPropertyName("downgrade_to_rarity")] public int rarityTargetDowngrade;
    [JsonPropertyName("downgrade_material_reward")] public int rewardDowngrade;
}

public sealed class MergeEquipmentRequestData
{
    public string id;
    /// <summary>
    /// Left unset it is written as null by default, not as an empty array.
    /// </summary>
    public string[] sacrifice;
}

public sealed class MergeSuccessDataResponse
{
    public int errorCode;
    public MergeData data;
}

public sealed class MergeData
{
    /// <summary>
    /// Two lists side by side: item_list lands here and merge_list in rewards. Swapped attributes
    /// would still deserialise without an error, as both lists have the same element type.
    /// </summary>
    [JsonPropertyName("item_list")] public List<BaseRewardData> downRewards;
    [JsonPropertyName("merge_list")] public List<BaseRewardData> rewards;
    public LoginData user;
}

public sealed class GetDowngradeResponse
{
    public int error_code;
    public GetDowngradeGameDataConfig data;
}

public sealed class GetDowngradeGameDataConfig
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> listReward;
}

public sealed class DowngradeResponse
{
    public int error_code;
    public DowngradeGameDataConfig data;
}

public sealed class DowngradeGameDataConfig
{
    public LoginData user;
    [JsonPropertyName("item_list")] public List<BaseRewardData> listReward;
}

public sealed class MyBagDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public MyBagData data;
}

public sealed class MyBagData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> datas;
}

public sealed class GadgetDataResponse
{
    public int error_code;
    public GadgetsData data;
}

public sealed class GadgetsData
{
    [JsonPropertyName("gadgets")] public List<Gadget> gadgetsData;
}

public sealed class MergeGadgetsDataResponse
{
    public int error_code;
    public MergeGadgetsData data;
}

public sealed class MergeGadgetsData
{
    /// <summary>
    /// Comes under merge_list, while the field of the same name in GadgetsData comes under gadgets.
    /// </summary>
    [JsonPropertyName("merge_list")] public List<Gadget> gadgetsData;
    [JsonPropertyName("user")] public LoginData loginData;
}

public sealed class PlayerAccountLevelDataResponse
{
    public int errorCode;
    public PlayerAccountLevelDataConfig data;
}

public sealed class PlayerAccountLevelDataConfig
{
    public string name;
    public string file_name;
    public string version;
    public string md5;
    public List<LevelData> config;
}

public sealed class LevelData
{
    public int account_level;
    public float exp_required;
    public List<RewardPlayerAccountLevelData> reward;
}

public sealed class RewardPlayerAccountLevelData
{
    public TypeRewardPlayerAccountLevel type;
    public int value;
}

public sealed class TrialsDataResponse
{
    public int errorCode;
    public TrialsData data;
}

public sealed class TrialsData
{
    [JsonPropertyName("data_trials")] public List<TrialsChapterData> trialsChapterDatas;
    public LoginData user;
    [JsonPropertyName("item_list")] public List<BaseRewardData> claimRewards;
}

public sealed class TrialsChapterData
{
    [JsonPropertyName("stage_id")] public int stageId;
    [JsonPropertyName("chapter_name")] public string chapterName;
    [JsonPropertyName("stages_data")] public List<TrialsStageData> trialsStageDatas;
}

public sealed class TrialsStageData
{
    public TaskStatus status;
    [JsonPropertyName("difficulty_level")] public int difficultyLevel;
    [JsonPropertyName("difficult_type")] public List<DifficultData> difficultDatas;
    /// <summary>
    /// The same key as claimRewards in TrialsData but one level further in: these belong to a
    /// single stage, those to the whole reply.
    /// </summary>
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewardDatas;
    [JsonPropertyName("_id")] public string dataId;
}

public sealed class DifficultData
{
    /// <summary>
    /// Each difficulty is an object around a single id and not a bare number, so a plain list of
    /// DifficultType could not read the same JSON.
    /// </summary>
    [JsonPropertyName("id")] public DifficultType difficultType;
}

public sealed class TrialsRequestData
{
    [JsonPropertyName("stage_id")] public int stageId;
    public int status;
    [JsonPropertyName("difficulty_level")] public int difficultyLevel;
    [JsonPropertyName("enemy")] public int enemyDeath;
    public int time;
    public int gold;
    /// <summary>
    /// A number here, but GoldMineData reads the same key as a string. By default System.Text.Json
    /// does not convert between the two.
    /// </summary>
    [JsonPropertyName("game_session_id")] public int gameSessionId;
    [JsonPropertyName("stage_type")] public int stageType;
    [JsonPropertyName("game_level")] public int gameLevel;
    public int hp;
    [JsonPropertyName("active_skill")] public int activeSkill;
    [JsonPropertyName("passive_skill")] public int passiveSkill;
    public int equipments;
    [JsonPropertyName("equipments_stats")] public int equipmentsStats;
    [JsonPropertyName("weapon_stat")] public int weaponStat;

    /// <summary>
    /// Declared because the constructor below takes away the implicit one; without it no request
    /// could be made without arguments.
    /// </summary>
    public TrialsRequestData()
    {
    }

    /// <summary>
    /// Fills three fields only. The rest stay 0 until the caller sets them, and by default zeros
    /// are written to the JSON like other values.
    /// </summary>
    public TrialsRequestData(int stageId, int status, int difficultyLevel)
    {
        this.stageId = stageId;
        this.status = status;
        this.difficultyLevel = difficultyLevel;
    }
}

public sealed class GoldMineDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public GoldMineData data;
}

public sealed class GoldMineData
{
    public int gold;
    [JsonPropertyName("is_unlocked")] public bool isUnlocked;
    [JsonPropertyName("play_remain")] public int playRemain;
    [JsonPropertyName("game_session_id")] public string gameSessionID;
    [JsonPropertyName("reward_gold")] public int rewardGold;
    /// <summary>
    /// By its key, the seconds left until the event ends and not a clock time, so it has to be
    /// counted down from the moment of the reply.
    /// </summary>
    [JsonPropertyName("event_end_in_second")] public int timeEndDailyEvent;
}

public sealed class StageGoldMineDataResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public StageGoldMineData data;
}

public sealed class StageGoldMineData
{
    public string name;
    [JsonPropertyName("file_name")] public string fileName;
    public string version;
    public string md5;
    public ConfigGoldMine config;
}

public sealed class ConfigGoldMine
{
    [JsonPropertyName("gold_mine")] public List<Stage> listStages;
}

public sealed class DailyChallengeResponse
{
    public int errorCode;
    public DailyChallengeDataConfig data;
}

public sealed class DailyChallengeDataConfig
{
    /// <summary>
    /// A single challenge under this key; in DailyChallengeConfigData the same key holds a list of
    /// Stage.
    /// </summary>
    public DailyChallengeData daily_challenge;
}

public sealed class DailyChallengeData
{
    public int stage_id;
    public float stage_statsmultiplier;
    public float stage_atkmultiplier;
    public int stage_droprate_mobs;
    public int boss_drop_design;
    public float boss_drop_design_bonus;
    public float boss_drop_equipment_1;
    public float boss_drop_equipment_2;
    /// <summary>
    /// Buffs and debuffs in one list. Its entries have no field that tells the two apart, whereas
    /// DailyChallengeConfigData keeps a list for each.
    /// </summary>
    public List<DailyChallengeBuffData> buff_debuff;
    public List<MilestoneChest> milestone_chest;
    public int limit_play_daily_challenge;
    public float time_survived;
}

public sealed class DailyChallengeBuffData
{
    public int id;
    public string name;
    public string description;
    public string picture;
}

public sealed class DailyChallengeConfigResponse
{
    [JsonPropertyName("error_code")] public int errorCode;
    public DailyChallengeConfig data;
}

public sealed class DailyChallengeConfig
{
    public string name;
    [JsonPropertyName("file_name")] public string fileName;
    public string version;
    public string md5;
    public DailyChallengeConfigData config;
}

public sealed class DailyChallengeConfigData
{
    [JsonPropertyName("daily_challenge")] public List<Stage> dailyChallengeMapConfigs;
    [JsonPropertyName("buff")] public List<DailyChallengeBuffData> buffDatas;
    [JsonPropertyName("debuff")] public List<DailyChallengeBuffData> debuffDatas;
}
