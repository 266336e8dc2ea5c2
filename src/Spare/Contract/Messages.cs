using System.Text.Json.Serialization;

namespace AshBastion.Contract;

// Messages and records that no request of the game has.

public sealed class GameConfigsDataResponse
{
    public int errorCode;
    public GameConfigsData data;
}

public sealed class GameConfigsData
{
    public CharacterData character;
    public DataEnemy enemy;
    public GameDataConfig stage;
    [JsonPropertyName("player_account_level")] public PlayerAccountLevelDataConfig playerAccountLevel;
    public EnergyConfig energy;
    public TalentConfig evolve;
    [JsonPropertyName("equipment_mere_rule")] public EquipmentMergeRuleData equipmentMergeRule;
    [JsonPropertyName("equipment_rarity")] public BaseEquipmentData equipmentRarity;
    public WeaponDatas weapon;
    public SkillDT skill;
    public InGameRewardData reward;
    public CamerasData cameras;
}

public sealed class FriendDataResponse
{
    public int error_code;
    public List<LoginData> data;
}

public sealed class FriendIdData
{
    public int error_code;
    public List<string> data;
}

public sealed class FriendBodyData
{
    public string[] friendIds;
}

public sealed class RegisterDataResponse
{
    public int error_code;
    public LoginData data;
}

public sealed class UserDataResponse
{
    public int error_code;
    public UserDataConfig data;
}

public sealed class UserDataConfig
{
    public string name;
    public UserData config;
}

public sealed class UserData;

public sealed class EquipmentDescription
{
    public int equipment_id;
    public int equipment_name;
    public int equipment_description;
    public Rarity startRarity;
    public Rarity currentRarity;
    public List<string> equipment_effect_descriptions;
}

public sealed class DataSaveGame
{
    public float currentTime;
    public int currentLevelPlayer;
    public float currentExpPlayer;
    public List<DataSkill> DataSkills;
    public int currentGold;
    public int currentEnemy;
}

public sealed class DataSkill
{
    public int idSkill;
    public int currentLevelSkill;
    public int currentDameAttack;
}

public sealed class SpawnSession
{
    public string objectPoolTag;
    public int HP = 1;
    public int maximum;
    public int numPerSpawn;
    public float spawnCooldown;
    public float startTime;
    public float duration;
    public bool isElite;
    [JsonIgnore] public float timer;
}
