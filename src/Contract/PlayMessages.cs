using System.Text.Json.Serialization;

namespace AshBastion.Contract;

public sealed class UserEnergyDataResponse
{
    public int errorCode;
    public UserEnergyData data;
}

public sealed class UserEnergyData
{
    public int energy;
    public int gem;
    [JsonPropertyName("max_energy_amount")] public int maxEnergy;
    [JsonPropertyName("energy_gem_remain")] public int energyGemRemain;
    [JsonPropertyName("energy_ads_remain")] public int energyAdsRemain;
    [JsonPropertyName("last_energy_regen_date")] public int timeLastDay;
    [JsonPropertyName("next_energy_regen_date")] public int timeNextDay;
    [JsonPropertyName("game_session_id")] public string gameSessionID;
    [JsonPropertyName("monster_drop")] public int monsterDrop;
}

public sealed class RewardStageDataRespond
{
    public int errorCode;
    public RewardStageData data;
}

public sealed class RewardStageData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewards;
    [JsonPropertyName("data_stage")] public DataStage dataStage;
}

public sealed class GetRewardStageDataRespond
{
    public int errorCode;
    public GetRewardStageData data;
}

public sealed class GetRewardStageData
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> rewards;

    /// <summary>What was in the chest, with what chance had left open.</summary>
    public List<BaseRewardData> claimed;

    [JsonPropertyName("user")] public LoginData loginData;
}

public sealed class DataReviveResponse
{
    public int errorCode;
    public DataRevive data;
}

public sealed class DataRevive
{
    public int revive_token;
    public int gem;
}

public sealed class DataPatrolResponse
{
    public int errorCode;
    public PatrolConfig data;
}

public sealed class PatrolConfig
{
    public int last_received_patrol;
    [JsonPropertyName("gold_per_hour")] public int goldPerHour;
    [JsonPropertyName("exp_per_hour")] public int expPerHour;
    [JsonPropertyName("item_list")] public List<BaseRewardData> listItems;
}

public sealed class DataRewardPatrolResponse
{
    public int errorCode;
    public RewardPatrolConfig data;
}

public sealed class RewardPatrolConfig
{
    [JsonPropertyName("item_list")] public List<BaseRewardData> listItems;
    [JsonPropertyName("ofline_earning")] public PatrolConfig patrolConfig;
    [JsonPropertyName("user")] public LoginData userData;
}

public sealed class DataQuickPatrolResponse
{
    public int errorCode;
    public QuickPatrolConfig data;
}

public sealed class QuickPatrolConfig
{
    [JsonPropertyName("limit_ads_quick_patrol")] public int numberAdsQuickPatrol;
    [JsonPropertyName("limit_energy_quick_patrol")] public int numberQuickPatrol;
    [JsonPropertyName("item_list")] public List<BaseRewardData> listItems;
}

public sealed class EndGamePlayDataResponse
{
    public int error_code;
    public EndGamePlayData data;
}

public sealed class EndGamePlayData
{
    public string md5;
    public int gold;
    public int level;
    public int exp;
    public int gem;
    [JsonPropertyName("item_list")] public List<BaseRewardData> listItemReward;
}

public sealed class BonusReward
{
    public string md5;
    public float bonus_value;
    public List<BaseRewardData> item_list;
}
