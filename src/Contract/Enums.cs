/*
 * Fixes the numbers of the choices that the contract's records carry, such as CostType in
 * PackPrice, TaskStatus in MileStone, CrateType in CrateReward and MapType in Stage, and the ids
 * of the main stages. Each number is written out, so a member can be added without shifting the
 * others, while a changed number gives stored or sent data another meaning. The enums are numbered
 * independently: the same name can have different values in two of them, so translate by name
 * instead of casting. Where no member is 0, an unset field holds a value without a name.
 */
namespace AshBastion.Contract;

public enum ResourceType
{
    Gold = 0,
    Gem = 1,
    Key = 2,
    Design = 3,
    Equipment = 4,
    ReviveToken = 5,
    Energy = 6,
    TaskPoint = 7,
    EXP = 8,
    PatrolGold = 9,
    Dna = 10,
    Material = 11,
    Gadget = 12,
    EventToken = 13,
    EventTicket = 14,
}

public enum EquipmentType
{
    Weapon = 0,
    Armor = 1,
    Necklace = 2,
    Belt = 3,
    Gloves = 4,
    Shoes = 5,
    /// <summary>
    /// Weapon to Shoes, 0 to 5, are the six single kinds. The values from here on stand for a
    /// selection among them, so code that indexes or loops by kind has to stop below All.
    /// </summary>
    All = 6,
    Random = 7,
    Choice = 8,
}

/// <summary>
/// Grades rise with their numbers and without a gap, so comparing values compares rarities: "at
/// least Epic" is 7 or more and takes in Epic_1 to Epic_3 and Legend. A grade put between two
/// others would need the higher ones renumbered. An unset Rarity is 0, which sorts below Normal.
/// </summary>
public enum Rarity
{
    Normal = 1,
    Good = 2,
    Better = 3,
    Excellent = 4,
    Excellent_1 = 5,
    Excellent_2 = 6,
    Epic = 7,
    Epic_1 = 8,
    Epic_2 = 9,
    Epic_3 = 10,
    Legend = 11,
}

/// <summary>
/// Not a subset of StatType by number: Armor is 2 here and 26 there, so a cast of it would give
/// MaxAmmo.
/// </summary>
public enum StatTypeTalent
{
    Atk = 0,
    Hp = 1,
    Armor = 2,
    MeatHeal = 3,
}

/// <summary>
/// Shares names with ResourceType but not values. Gold is 2 here and 0 there, so casting
/// CostType.Gold to ResourceType would yield Key.
/// </summary>
public enum CostType
{
    Free = 0,
    Ads = 1,
    Gold = 2,
    Gem = 3,
    Key = 4,
    IAP = 5,
}

/// <summary>
/// Values lie 10000 apart and start far above 0, so they can serve as keys of a dictionary but not
/// as indexes of an array.
/// </summary>
public enum PackageType
{
    ChapterPack = 2310000,
    DailyPack = 2320000,
    EventSuppliesPack = 2330000,
    SGradeSuppliesPack = 2340000,
    SupplyCratePack = 2350000,
    GemPack = 2360000,
    GoldPack = 2370000,
}

public enum TypePack
{
    None = 0,
    Free = 1,
    Premium = 2,
    Super = 3,
}

// What the campaigns' conditions call things.

public enum CRMFeature
{
    SHOP = 1,
    EQUIPMENT = 2,
    TRIALS = 3,
    EVOLVE = 4,
    QUICK_PATROL = 5,
}

public enum CRMItemType
{
    EQUIPMENT = 1,
    GADGET = 2,
}

public enum CRMMergeStyle
{
    SINGLE = 1,
    ALL = 2,
}

public enum CRMCrateType
{
    CRATE_SILVER = 1,
    CRATE_GOLD = 2,
    CRATE_S = 3,
}

public enum CRMCrateAmount
{
    CRATE_1 = 1,
    /// <summary>
    /// The value is a code and not the amount: casting CRATE_10 to int gives 2, not 10.
    /// </summary>
    CRATE_10 = 2,
}

public enum CRMEvolveType
{
    NORMAL = 1,
    EVOLUTION = 2,
}

/// <summary>
/// The prefix of a name tells its group, the number does not: MERGE_GADGET_TYPE is 33, away from
/// the other MERGE members at 11 to 14, and WEAR_SUPER is 34, away from 23 to 28. A range check by
/// number would miss both.
/// </summary>
public enum CRMTriggerConditionEnum
{
    NONE = 0,
    STAGE_LOSE_STAGE = 1,
    STAGE_LOSE_MILESTONE = 2,
    STATE_LOSE_TIMES = 3,
    STAGE_CLEAR_STAGE = 4,
    STAGE_CLEAR_TIMES = 5,
    STAGE_REACH = 6,
    ACCOUNT_LEVEL = 7,
    OOR_RESOURCE = 8,
    OOR_FEATURE = 9,
    OOR_TIMES = 10,
    MERGE_ITEM = 11,
    MERGE_EQUIPMENT_TYPE = 12,
    MERGE_RARITY = 13,
    MERGE_TIMES = 14,
    BUY_IAP_PACK = 15,
    BUY_IAP_TIMES = 16,
    OPEN_CRATE_CRATE = 17,
    OPEN_CRATE_AMOUNT = 18,
    OPEN_CRATE_TIMES = 19,
    CLAIM_ITEM_ITEM = 20,
    CLAIM_ITEM_AMOUNT = 21,
    CLAIM_ITEM_TIMES = 22,
    WEAR_EQUIPMENT_TYPE = 23,
    WEAR_GADGET_TYPE = 24,
    WEAR_ID = 25,
    WEAR_RARITY = 26,
    WEAR_TIMES = 27,
    WEAR_JUST_IN_BATTLE = 28,
    LOGIN = 29,
    LOGIN_DAY = 30,
    EVOLVE_TYPE = 31,
    EVOLVE_TIMES = 32,
    MERGE_GADGET_TYPE = 33,
    WEAR_SUPER = 34,
    /// <summary>
    /// One more than the last condition, with NONE counted in. A condition added after WEAR_SUPER
    /// takes 35 and moves this to 36.
    /// </summary>
    COUNT = 35,
}

public enum CRMRepeatConditionType
{
    AFTER_HOURS = 1,
    AFTER_SESSION = 2,
    AFTER_STAGES = 3,
    AFTER_ACCOUNT_LEVEL = 4,
}

public enum EventType
{
    RookieLoginGifts = 0,
    ServerLaunchChallenge = 1,
    Dailies = 2,
    Weeklies = 3,
    Achievement = 4,
    DailyRewards = 5,
    MainQuest = 6,
}

/// <summary>
/// Agrees with TaskStatus on 1 and 2 only; 3 is Expired here and Claimed there.
/// </summary>
public enum EventStatus
{
    New = 0,
    Inprogress = 1,
    Completed = 2,
    Expired = 3,
}

public enum CrateType
{
    None = 0,
    Coin = 1,
    PileCoin = 2,
    BagCoin = 3,
    Magnet = 4,
    Bomb = 5,
    Meat = 6,
    ChestSkill = 7,
    ChestEquipment = 8,
    Design = 9,
    ChiliPepper = 10,
    PowerupShrom = 11,
    GadGet = 12,
    ChestGold = 13,
}

/// <summary>
/// Inside this namespace the name means this enum. A file elsewhere that imports both this
/// namespace and System.Threading.Tasks has to qualify it, because that one has a TaskStatus, too.
/// </summary>
public enum TaskStatus
{
    None = 0,
    Inprogress = 1,
    Completed = 2,
    Claimed = 3,
}

public enum DifficultType
{
    Fury = 2500001,
    Doomsday = 2500002,
    Evolve = 2500003,
    Evernight = 2500004,
    Gemini = 2500005,
}

public enum TypeRewardPlayerAccountLevel
{
    Gem = 0,
    Energy = 1,
}

/// <summary>
/// The number in each name repeats its value, so keep the two together. Some wordings recur under
/// another number, as with 11 and 26; those are separate conditions, and a switch needs a case for
/// each.
/// </summary>
public enum TaskConditionType
{
    TASK_CONDITION_0_NONE = 0,
    TASK_CONDITION_1_CLEAR_STAGE_X = 1,
    TASK_CONDITION_2_REACH_LEVEL_X = 2,
    TASK_CONDITION_3_LOGIN_X_DAY = 3,
    TASK_CONDITION_4_PLAY_MAIN_STAGE_X_TIMES = 4,
    TASK_CONDITION_5_PLAY_DAILY_STAGE_X_TIMES = 5,
    TASK_CONDITION_6_BUY_X_ITEMS_AT_SHOP = 6,
    TASK_CONDITION_7_ENHANCE_EQUIPMENT_X_TIMES = 7,
    TASK_CONDITION_8_OPEN_X_CHEST = 8,
    TASK_CONDITION_9_CLAIM_PATROL_X_TIMES = 9,
    TASK_CONDITION_10_QUICK_PATROL_X_TIMES = 10,
    TASK_CONDITION_11_JOIN_DAILY_CHALLENGE_X_TIMES = 11,
    TASK_CONDITION_12_PURCHAGE_IAP_X_TIMES = 12,
    TASK_CONDITION_13_MERGE_EQUIPMENT_X_TIMES = 13,
    TASK_CONDITION_14_DEFEAT_X_MONSTER = 14,
    TASK_CONDITION_15_DEFEAT_X_BOSS = 15,
    TASK_CONDITION_16_PURCHASE_DAILY_SHOP_X_TIMES = 16,
    TASK_CONDITION_17_CLEAR_CHALLENGE_STAGE_X_TIMES = 17,
    TASK_CONDITION_18_GET_TOTAL_X_EXCELLENT_EQUIPMENT = 18,
    TASK_CONDITION_19_GET_A_TECH_PART_AT_RARE_X = 19,
    TASK_CONDITION_20_SPEND_X_GEMS = 20,
    TASK_CONDITION_21_EQUIP_LVL_X_1_SLOT = 21,
    TASK_CONDITION_22_GET_TOTAL_X_GOLD_FROM_PATROL = 22,
    TASK_CONDITION_23_PURCHAGE_ENERGY_X_TIMES = 23,
    TASK_CONDITION_24_EQUIP_LVL_X_ALL_SLOT = 24,
    TASK_CONDITION_25_GET_TOTAL_OF_X_TECH_PARTS = 25,
    TASK_CONDITION_26_JOIN_DAILY_CHALLENGE_X_TIMES = 26,
    TASK_CONDITION_27_UNLOCK_X_TALENT = 27,
    TASK_CONDITION_28_GET_A_EQUIPMENT_AT_X_RARE = 28,
    TASK_CONDITION_29_GET_TOTAL_OF_X_EQUIPMENT = 29,
    TASK_CONDITION_30_GET_X_OUTFIT = 30,
    TASK_CONDITION_31_EQUIP_X_ABOVE_NORMAL_RARE = 31,
    TASK_CONDITION_32_EQUIP_X_ABOVE_GOOD_RARE = 32,
    TASK_CONDITION_33_EQUIP_X_ABOVE_BETTER_RARE = 33,
    TASK_CONDITION_34_EQUIP_X_ABOVE_EXCELLENT_RARE = 34,
    TASK_CONDITION_35_EQUIP_X_ABOVE_EPIC_RARE = 35,
    TASK_CONDITION_36_OBTAIN_TOTAL_OF_X_GOLD = 36,
    TASK_CONDITION_37_OBTAIN_TOTAL_OF_X_GEM = 37,
    TASK_CONDITION_38_OPEN_X_EXECUTIVE_CREATE_OR_S_GRADE = 38,
    TASK_CONDITION_39_COMPLETE_X_KEY_EVOLUTION = 39,
    TASK_CONDITION_40_WEAR_FULL_NORMAL = 40,
    TASK_CONDITION_41_WEAR_FULL_GOOD = 41,
    TASK_CONDITION_42_WEAR_FULL_BETTER = 42,
    TASK_CONDITION_43_WEAR_FULL_EXCELLENT = 43,
    TASK_CONDITION_44_UPDATING = 44,
    TASK_CONDITION_45_REACHED_3_MINS_CHAPTER_X = 45,
    TASK_CONDITION_46_REACHED_6_MINS_CHAPTER_X = 46,
    TASK_CONDITION_47_COMPLETE_X_DAILY_TASK = 47,
    TASK_CONDITION_48_CLEAR_TRIAL_X = 48,
    TASK_CONDITION_49_EVO_ANY_SKILL_X_TIMES = 49,
    TASK_CONDITION_50_USE_X_PLAY_STAGE_1_TIME = 50,
    TASK_CONDITION_51_UPDATING = 51,
    TASK_CONDITION_52_EVO_X_SKILL_IN_BATTLE = 52,
    TASK_CONDITION_53_EVO_SKILL_X_IN_BATTLE = 53,
    TASK_CONDITION_54_UPDATING = 54,
    TASK_CONDITION_55_GET_X_TECHPART = 55,
    TASK_CONDITION_56_UPDATING = 56,

    // Nothing counts these, and no task has them yet. Where some of them lead, GoToComponent knows already.
    TASK_CONDITION_57 = 57,
    TASK_CONDITION_58 = 58,
    TASK_CONDITION_59 = 59,
    TASK_CONDITION_60 = 60,
    TASK_CONDITION_61 = 61,
    TASK_CONDITION_62 = 62,
    TASK_CONDITION_63 = 63,
    TASK_CONDITION_64 = 64,
    TASK_CONDITION_65 = 65,
    TASK_CONDITION_66 = 66,
    TASK_CONDITION_67 = 67,
    TASK_CONDITION_68 = 68,
    TASK_CONDITION_69 = 69,
    TASK_CONDITION_70 = 70,
    TASK_CONDITION_71 = 71,
    TASK_CONDITION_72 = 72,
    TASK_CONDITION_73 = 73,
    TASK_CONDITION_74 = 74,
    TASK_CONDITION_75 = 75,
    TASK_CONDITION_76 = 76,
    TASK_CONDITION_77 = 77,
    TASK_CONDITION_78 = 78,
    TASK_CONDITION_79 = 79,
    TASK_CONDITION_80 = 80,
}

public enum StatType
{
    FireRate = 0,
    ReloadRate = 1,
    MaxAmmo = 2,
    BulletDamage = 3,
    SummonDamage = 4,
    SummonAttackSpeed = 5,
    Projectiles = 6,
    ProjectileSpeed = 7,
    ProjectileSize = 8,
    Knockback = 9,
    MoveSpeed = 10,
    WalkSpeed = 11,
    Spread = 12,
    Bounce = 13,
    Piercing = 14,
    MaxHP = 15,
    CharacterSize = 16,
    PickupRange = 17,
    VisionRange = 18,
    ProjectileRage = 19,
    ProjectileDuration = 20,
    ProjectileInterval = 21,
    ReduceDamage = 22,
    DamageOnElite = 23,
    DamageOnBoss = 24,
    HealingEffect = 25,
    Armor = 26,
    MeatHeal = 27,
    RevolverBonus = 28,
    ShortGunProjectileDuration = 29,
    CritRate = 30,
    CritDamage = 31,
    ReduceCollisionDamage = 32,
    /// <summary>
    /// Stats run from 0 to 32 without a gap, so an array of this length has a slot for each,
    /// indexed by its value. A new stat takes 33, and this becomes 34.
    /// </summary>
    Count = 33,
}

public enum TutorialStep
{
    None = 0,
    FirstTimePlay = 1,
    MoveTutorial = 2,
    LootBioFuel = 3,
    UnlockEvolve = 4,
    TargetEvolveTab = 5,
    TargetEvolveItem = 6,
    TargetEvolveItemUnlock = 7,
    UnlockShop = 8,
    TargetShopTab = 9,
    TargetShopCrate = 10,
    UnlockEquipment = 11,
    TargetEquipmentTab = 12,
    TargetFirstEquipment = 13,
    TargetEquipmentEquip = 14,
    UnlockMonthlyCardSoon = 15,
    UnlockStage2 = 16,
    UnlockServerLaunch = 17,
    UnlockRookieGift = 18,
    UnlockPatrol = 19,
    UnlockMonthlyCard = 20,
    TargetPatrol = 21,
    TargetPatrolClaim = 22,
    UnlockDailyShop = 23,
    UnlockRateting = 24,
    UnlockPiggyBank = 25,
    UnlockGrowFund = 26,
    UnlockDailyMissions = 27,
    UnlockTrials = 28,
    UnlockQuickEarning = 29,
    UnlockDailyRewards = 30,
    UnlockDailyDiscount = 31,
    UnlockDailyEvent = 32,
    UnlockDailyChallenge = 33,
    UnlockDailyChallenge_Enter = 34,
    UnlockDailyChallenge_Start = 35,
    UnlockTechPart = 36,
    TechPartTab = 37,
    OpenTechPart = 38,
    FirstTechPart = 39,
    TechPartEquip = 40,
    /// <summary>
    /// Counts the 41 steps from None to TechPartEquip. UnlockStarterPack stands above it at 42, so
    /// this is not the upper bound of the values.
    /// </summary>
    CountStep = 41,
    UnlockStarterPack = 42,
}

public enum MapType
{
    /// <summary>
    /// Being 0, this is the layout of a Stage or CameraData whose field was never set.
    /// </summary>
    open = 0,
    vertical = 1,
    square = 2,
    kiln5 = 3,
}

/// <summary>The main stages. They follow each other without a gap.</summary>
public static class ChapterId
{
    /// <summary>
    /// Without gaps, a chapter's index is its id minus First: Fourth gives 3, and First + 9 is
    /// Tenth. Constants are copied into the assemblies that use them, so those must be rebuilt
    /// after a change.
    /// </summary>
    public const int First = 1000000, Second = 1000001, Third = 1000002, Fourth = 1000003, Fifth = 1000004,
        Sixth = 1000005, Seventh = 1000006, Eighth = 1000007, Ninth = 1000008, Tenth = 1000009;
}
