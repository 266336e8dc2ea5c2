using System.Text.Json.Serialization;

namespace AshBastion.Contract;

public sealed class CharacterDataResponse
{
    public int error_code;
    public CharacterData data;
}

public sealed class CharacterData
{
    [JsonPropertyName("config")] public Character c;
}

public sealed class Character
{
    [JsonPropertyName("base_stats")] public BaseStats baseStats;
    [JsonPropertyName("talent_tree")] public TalentTree talentTree;
    public Equipment equipment;
    [JsonPropertyName("gameplay_items")] public GameplayItems gameplayItems;
}

public sealed class BaseStats
{
    public int id;
    public int attack;
    public int hp;
    [JsonPropertyName("movement_speed")] public int movementSpeed;
    public int armor;
    public int restoration;
    [JsonPropertyName("crit_rate")] public int critRate;
    [JsonPropertyName("crit_damage")] public int critDamage;
    [JsonPropertyName("skill_damage_bonus")] public int skillDamageBonus;
    [JsonPropertyName("skill_cooldown_reduction")] public int skillCooldownReduction;
    [JsonPropertyName("projectile_speed_bonus")] public int projectileSpeedBonus;
    [JsonPropertyName("projectile_size_bonus")] public int projectileSizeBonus;
    [JsonPropertyName("item_loot_range")] public float itemLootRange;
    [JsonPropertyName("dark_vision_radius")] public int darkVisionRadius;
    [JsonPropertyName("exp_levelup")] public List<int> listExpLevelup;
}

public sealed class TalentTree;

public sealed class GameplayItems;

public sealed class Equipment
{
    [JsonPropertyName("weapons")] public List<int> listIDWeapons;
}

public sealed class DataEnemyResponse
{
    public int errorCode;
    public DataEnemy data;
}

public sealed class DataEnemy
{
    [JsonPropertyName("config")] public Enemy enemy;
}

public sealed class Enemy
{
    [JsonPropertyName("mob")] public List<Mob> listMob;
    [JsonPropertyName("elite")] public List<Elite> listElite;
    [JsonPropertyName("boss")] public List<Boss> listBoss;
    [JsonPropertyName("enemy_skill")] public List<EnemySkill> listEnemySkill;
}

public sealed class Mob
{
    public int id;
    public string name;
    public float speed;
    public float size;
    [JsonPropertyName("skill")] public int skillID;
    public float knockback_multiplier;
    [JsonPropertyName("green_biofuel")] public int weightGreen;
    [JsonPropertyName("blue_biofuel")] public int weightBlue;
    [JsonPropertyName("yellow_biofuel")] public int weightYellow;
    [JsonPropertyName("nothing")] public int weightNothing;

    /// <summary>Coins that it leaves in place of a gem.</summary>
    public int gold;

    /// <summary>Pushes the player instead of being pushed aside.</summary>
    public bool shoves;
}

public sealed class Elite
{
    public int id;
    public string name;
    public float speed;
    public float size;
    public float knockback_multiplier;
    [JsonPropertyName("skill")] public int skillID;

    /// <summary>A second skill, mostly one for its death; -1 for none.</summary>
    [JsonPropertyName("skill_2")] public int skillTwo;

    /// <summary>Coins that it leaves beside its chest.</summary>
    public int gold;
}

public sealed class Boss
{
    public int id;
    public string asset;
    public string name;
    public float speed;
    public float size;
    [JsonPropertyName("knockback_multiplier")] public float knockbackResistance;
    [JsonPropertyName("skill_1")] public int skillOne;
    [JsonPropertyName("skill_2")] public int skillTwo;
    [JsonPropertyName("skill_3")] public int skillThree;
    public bool fence;

    /// <summary>Coins that it leaves.</summary>
    public int gold;

    /// <summary>What it sounds like: metal, wet, or nothing of the kind.</summary>
    public string voice;

    /// <summary>The skills that it casts on its arrival, all at once.</summary>
    public List<int> opening = [];

    public SkillOrder order;

    /// <summary>Walls of a square arena throw it back.</summary>
    public bool bounces;
}

/// <summary>How a boss chooses its next skill.</summary>
public enum SkillOrder
{
    Random,

    /// <summary>The first two in turns.</summary>
    Turns,

    /// <summary>Each once, in the order of the table; then any.</summary>
    Once,
}

public sealed class EnemySkill
{
    public int id;
    public string name;
    public string mechanics;
    [JsonPropertyName("bullet_type")] public string bulletType;
    public float damage;
    [JsonPropertyName("projectiles_each_shoot")] public float projectilesEachShoot;
    [JsonPropertyName("shoot_time")] public int shootTime;
    [JsonPropertyName("fire_rate")] public float fireRate;
    public float cooldown;
    public float speed;
    public float size;
    public float duration;
    public float interval;
    public bool piercing;
    public bool bounce;
    public float specialTimer;

    /// <summary>Cast when its owner dies, not while he lives.</summary>
    [JsonPropertyName("at_death")] public bool atDeath;

    /// <summary>Cast once a life.</summary>
    public bool once;

    /// <summary>Waits until the player is this near, and then goes before all others; 0 for any time.</summary>
    public float near;

    /// <summary>Shots into which each of its shots bursts at its end: 4, 6 or 8.</summary>
    public int bursts;

    /// <summary>What its owner does.</summary>
    public EnemyWay way;

    /// <summary>The mob that it brings.</summary>
    public int summons;

    /// <summary>The health of whoever it brings, as a share of its owner's.</summary>
    public float share;

    /// <summary>The record of the shots that its things or dashes fire.</summary>
    public int shots;

    public EnemySkill Clone() => (EnemySkill)MemberwiseClone();
}

/// <summary>
/// All that enemies can do beyond walking. Numbers, shots and summoned mobs are the skill's own. A new way needs its case in
/// the game's SkillEnemySummon, and one in EnemyShots.SoundOf if its shots are to be heard.
/// </summary>
public enum EnemyWay
{
    /// <summary>Never cast: the record belongs to another skill.</summary>
    None,

    // Mobs and elites
    Shot, Throw, Fan, Ring, Shards, Hose,
    Sprint, Overtime, Sidestep, Headlong, Dive, Spray,
    Pool, DeathBurst, BreakUp, Bring, BringAnnounced, LetOut,

    // Bosses: patterns of shots
    Stream, Volleys, AimedRings, TurningRings, SwingAndRings, Cross, MiddleFirst, OneBigShot, SideFans, ChargeAndFan,
    DashAndShoot, Mines, Turrets, Eggs,

    // Bosses: charges, jumps, things on the ground
    Charge, MarkedCharge, Charges, Jousts, AnnouncedCharges, Lunges, SplitUp, Jump, Burrow,
    HotFloor, Trail, AcidPools, ChargeAndMines, MineCircle, MineField,
    FillArena, FillArenaWalking,

    // Bosses whose every move starts the next one. They stay last: a test knows them by that
    WanderAndShoot, WanderAndRing, Lash, BringPets, ThrowAxes, Rush, ChaseAndRing, Stalk, ThrowHat, JumpAndRing, ThrowHatAgain,
}

public sealed class StageDataResponse
{
    public int error_code;
    public GameDataConfig data;
}

public sealed class GameDataConfig
{
    public string name;
    public Stages config;
}

public sealed class Stages
{
    [JsonPropertyName("stages")] public List<Stage> listStages;
}

public sealed class Stage
{
    [JsonPropertyName("stage_id")] public int stageID;
    public string name;
    [JsonPropertyName("stage_layout")] public MapType stageType;
    [JsonPropertyName("map_tile")] public int mapTile;
    [JsonPropertyName("time_limit")] public float timeLimit;
    [JsonPropertyName("stage_background")] public string stageBackground;
    [JsonPropertyName("stage_description")] public string stageDescription;
    [JsonPropertyName("stage_statsmultiplier")] public float stageStatsmultiplier;
    [JsonPropertyName("stage_atkmultiplier")] public float stageAtkMultiplier;
    [JsonPropertyName("stage_droprate_mobs")] public float stageDroprateMobs;
    [JsonPropertyName("stage_droprate_boss")] public float stageDroprateBoss;
    [JsonPropertyName("boss_drop_design")] public int dropDesign;
    [JsonPropertyName("boss_drop_design_bonus")] public float dropDesignBonus;
    [JsonPropertyName("boss_drop_equipment_1")] public float dropEquipment1;
    [JsonPropertyName("boss_drop_equipment_2")] public float dropEquipment2;
    [JsonPropertyName("reward1_itemid")] public int reward1Itemid;
    [JsonPropertyName("reward1_quantity")] public int reward1Quantity;
    [JsonPropertyName("reward2_itemid")] public int reward2Itemid;
    [JsonPropertyName("reward2_quantity")] public int reward2Quantity;
    [JsonPropertyName("reward3_itemid")] public int reward3Itemid;
    [JsonPropertyName("reward3_quantity")] public int reward3Quantity;
    [JsonPropertyName("data_spawn")] public List<DataSpawn> listDataSpawn;

    /// <summary>The floors of a stage end with a last wave or with a boss.</summary>
    public int GetTotalFloor()
    {
        return listDataSpawn?.Count(row => row.isLastWave || row.boss > 0) ?? 0;
    }

    /// <summary>Floors to clear for one of the two chests on the way: a third and two thirds of all, so that short chapters have them, too.</summary>
    /// <param name="chest">0 or 1.</param>
    public int FloorOfChest(int chest)
    {
        return (GetTotalFloor() * (chest + 1) + 2) / 3;
    }

    /// <summary>A battle changes its stage and must not change the configuration.</summary>
    public Stage Clone()
    {
        var copy = (Stage)MemberwiseClone();
        copy.listDataSpawn = listDataSpawn?.ConvertAll(row => row.Clone())!;
        return copy;
    }
}

public sealed class DataSpawn
{
    public int idStage;
    [JsonPropertyName("delay_start")] public float delayStartWave;
    [JsonPropertyName("time_start")] public float timeStart;
    [JsonPropertyName("last_wave")] public bool isLastWave;
    [JsonPropertyName("next_wave_limit")] public int nextWaveLimit;
    [JsonPropertyName("map_width")] public float mapWidth;
    [JsonPropertyName("map_height")] public float mapHeight;
    [JsonPropertyName("camera_size")] public float cameraSize;
    public float hp;
    public float damage;
    [JsonPropertyName("special_spawn")] public bool specialSpawn;
    [JsonPropertyName("time_stop")] public bool timeStop;
    [JsonPropertyName("comming_warning")] public bool commingWarning;
    [JsonPropertyName("camera_zoom")] public float cameraZoom;
    public int mob;
    public int elite;
    public int boss;
    [JsonPropertyName("mob_density")] public int mobDensity;
    [JsonPropertyName("limit_density")] public int limitDensity;
    [JsonPropertyName("spawn_radius")] public float spawnRadius;
    [JsonPropertyName("despawn_radius")] public float despawnRadius;
    [JsonPropertyName("interval")] public float intervalTime;
    [JsonPropertyName("pos_x")] public float posX;
    [JsonPropertyName("pos_y")] public float posY;
    [JsonPropertyName("width_area")] public float widthArea;
    [JsonPropertyName("height_area")] public float heightArea;
    [JsonPropertyName("total_monster")] public int totalMonster;
    [JsonPropertyName("limit_per_interval")] public int limitPerInterval;
    [JsonPropertyName("interval_spawn_in_wave")] public float intervalSpawnInWave;
    [JsonPropertyName("fomation")] public int fomationID;
    public int min_formation;
    public int max_formation;
    /// <summary>Run-time state of the spawner.</summary>
    [JsonIgnore] public float timer;
    public int count_formation;

    public DataSpawn Clone()
    {
        return (DataSpawn)MemberwiseClone();
    }
}

public sealed class CamerasDataRespond
{
    public int errorCode;
    public CamerasData data;
}

public sealed class CamerasData
{
    [JsonPropertyName("config")] public Cameras cameras;
}

public sealed class Cameras
{
    [JsonPropertyName("cameras")] public List<CameraData> CameraDatas;
}

public sealed class CameraData
{
    [JsonPropertyName("stage_type")] public MapType stageType;
    [JsonPropertyName("zoom_times")] public int zoomTimes;
    [JsonPropertyName("camera_size")] public float cameraSize;
}

public sealed class InGameRewardDataRespond
{
    public int errorCode;
    public InGameRewardData data;
}

public sealed class InGameRewardData
{
    [JsonPropertyName("config")] public Reward reward;
}

public sealed class Reward
{
    [JsonPropertyName("skill_chest_reward")] public List<ChestReward> listSkillChestReward;
    [JsonPropertyName("gold_chest_reward")] public List<ChestReward> listGoldChestReward;
    [JsonPropertyName("crate_reward")] public List<CrateReward> listCrateReward;
    [JsonPropertyName("crate_drop")] public List<CrateReward> listCrateDrop;
    [JsonPropertyName("mob_drop")] public List<CrateReward> listMob_drop;
}

public sealed class ChestReward
{
    public int id;
    [JsonPropertyName("reward_item")] public int rewardItem;
    public int weight;
}

public sealed class CrateReward
{
    public int id;
    [JsonPropertyName("drop_item")] public string dropItem;
    [JsonPropertyName("type")] public CrateType crateType;
    public float value;
    public int weight;
}

public sealed class SkillDataRespond
{
    public int errorCode;
    public SkillDT data;
}

public sealed class SkillDT
{
    [JsonPropertyName("config")] public Skill skill;
}

public sealed class Skill
{
    [JsonPropertyName("active_skill")] public List<ActiveSkill> activeSkills = [];
    [JsonPropertyName("passive_effects")] public List<PassiveEffects> passiveEffects = [];
    [JsonPropertyName("evo_skill")] public List<EvoSkill> evoSkills = [];
    [JsonPropertyName("reward_skill")] public List<RewardSkill> rewardSkills = [];
    [JsonPropertyName("item_skill")] public List<ItemSkill> itemSkill = [];
    [JsonPropertyName("gadget_effect")] public List<GadgetEffect> gadgetEffects = [];
}

public sealed class WeaponDataResponse
{
    public int errorCode;
    [JsonPropertyName("data")] public WeaponDatas weaponDatas;
}

public sealed class WeaponDatas
{
    [JsonPropertyName("config")] public Weapons datas;
}

public sealed class Weapons
{
    public List<Weapon> weapons;
}

public sealed class DataTalentResponse
{
    public int errorCode;
    public TalentConfig data;
}

public sealed class TalentConfig
{
    public string name;
    public EvolveTalentConfig config;
}

public sealed class EvolveTalentConfig
{
    [JsonPropertyName("evolve")] public List<BonusStats> bonusStats;
}

public sealed class BonusStats
{
    public int level;
    [JsonPropertyName("bonus_stats")] public List<BonusStat> bonusStat;
    [JsonPropertyName("key_evolve")] public KeyEvolve keyEvolve;
}

public sealed class BonusStat
{
    [JsonPropertyName("evolve_id")] public int evolveID;
    [JsonPropertyName("stat_type")] public StatTypeTalent statType;
    [JsonPropertyName("bonus_value")] public int bonusValue;
    public costTalent cost;
}

public sealed class costTalent
{
    public string type;
    public int value;
}

public sealed class KeyEvolve
{
    [JsonPropertyName("key_evolve_id")] public int keyEvoID;
    public string name;
    public costTalent cost;
    public string mechanics;
    public string description;
}

public sealed class DataEnergyResponse
{
    public int errorCode;
    public EnergyConfig data;
}

public sealed class EnergyConfig
{
    public string name;
    [JsonPropertyName("file_name")] public string fileName;
    public string version;
    [JsonPropertyName("md5")] public string md;
    public Config config;
}

public sealed class Config
{
    [JsonPropertyName("max_energy_amount")] public int maxEnergy;
    [JsonPropertyName("energy_restore_rate")] public int timeRestoreEnergy;
    [JsonPropertyName("subcription_max_energy_amount")] public int maxEnergyAmount;
    [JsonPropertyName("subcription_energy_restore_rate")] public int timeRestoreEnergyAmount;
    [JsonPropertyName("energy_received_ads")] public int energyReceivedAds;
    [JsonPropertyName("energy_received_gem")] public int energyReceivedGem;
    [JsonPropertyName("energy_received_accountlevelup")] public int energyReceivedAccountlevelup;
    [JsonPropertyName("energy_cost_stage")] public int energyCostStage;
    [JsonPropertyName("energy_cost_challenge")] public int energyCostChallenge;
    [JsonPropertyName("energy_cost_quickpatrol")] public int energyCostQuickpatrol;
    [JsonPropertyName("energy_gem_limit")] public int energyGemLimit;
    [JsonPropertyName("energy_ads_limit")] public int energyAdsLimit;
    [JsonPropertyName("buy_energy_cost_gem")] public int buyEnergyCostGem;
}
