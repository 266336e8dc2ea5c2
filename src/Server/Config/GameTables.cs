/*
 * Loads the shared tables into static fields, once for the process, and joins rows that are spread
 * over several tables. The initializers run from top to bottom and some read earlier fields:
 * ShortStages copies Stages, Weapons looks into Skill, and both characters list the Weapons. A
 * field must therefore stay below those it needs, or it finds null there. The Read methods hang
 * child rows on their parents by id or level. If one of them throws, the class cannot be used
 * until the process restarts.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What game and server both know. Nobody changes these records: take <see cref="Json.Copy"/> for that.</summary>
public static class GameTables
{
    public static readonly Enemy Enemy = new()
    {
        listMob = Tables.Read<Mob>("game/enemy.mob"),
        listElite = Tables.Read<Elite>("game/enemy.elite"),
        listBoss = Tables.Read<Boss>("game/enemy.boss"),
        listEnemySkill = Tables.Read<EnemySkill>("game/enemy.enemy_skill"),
    };

    /// <summary>
    /// Must stay above ShortStages, which Shorten makes from copies of this list.
    /// </summary>
    public static readonly List<Stage> Stages = ReadStages("stage.stages");

    /// <summary>The chapters of some test groups: the same floors and bosses with fewer monsters between them. By the name of their file.</summary>
    public static readonly Dictionary<string, List<Stage>> ShortStages = Tables.Read<ShortStage>("game/stage.short").ToDictionary(row => row.file, Shorten);

    /// <summary>
    /// The name becomes two paths: "game/gold_mine.gold_mine" for the stages and
    /// "game/gold_mine.gold_mine.data_spawn" for their waves.
    /// </summary>
    public static readonly List<Stage> GoldMine = ReadStages("gold_mine.gold_mine");

    /// <summary>
    /// The maps are ordinary stages with their waves joined; buffs and debuffs share one row type
    /// and differ only by the list they are in.
    /// </summary>
    public static readonly DailyChallengeConfigData DailyChallenge = new()
    {
        dailyChallengeMapConfigs = ReadStages("daily_challenge.daily_challenge"),
        buffDatas = Tables.Read<DailyChallengeBuffData>("game/daily_challenge.buff"),
        debuffDatas = Tables.Read<DailyChallengeBuffData>("game/daily_challenge.debuff"),
    };

    /// <summary>
    /// Must stay above Weapons, because ReadWeapons searches activeSkills.
    /// </summary>
    public static readonly Skill Skill = new()
    {
        activeSkills = Tables.Read<ActiveSkill>("game/skill.active_skill"),
        passiveEffects = Tables.Read<PassiveEffects>("game/skill.passive_effects"),
        evoSkills = Tables.Read<EvoSkill>("game/skill.evo_skill"),
        rewardSkills = Tables.Read<RewardSkill>("game/skill.reward_skill"),
        itemSkill = Tables.Read<ItemSkill>("game/skill.item_skill"),
        gadgetEffects = Tables.Read<GadgetEffect>("game/skill.gadget_effect"),
    };

    /// <summary>
    /// Must stay between Skill, which it reads, and the characters, which take the gun ids from it.
    /// </summary>
    public static readonly List<Weapon> Weapons = ReadWeapons();
    public static readonly Character Character = ReadCharacter("character");
    public static readonly Character CharacterNineMin = ReadCharacter("character_9min");

    public static readonly Reward Reward = new()
    {
        listSkillChestReward = Tables.Read<ChestReward>("game/reward.skill_chest_reward"),
        listGoldChestReward = Tables.Read<ChestReward>("game/reward.gold_chest_reward"),
        listCrateReward = Tables.Read<CrateReward>("game/reward.crate_reward"),
        listCrateDrop = Tables.Read<CrateReward>("game/reward.crate_drop"),
        listMob_drop = Tables.Read<CrateReward>("game/reward.mob_drop"),
    };

    /// <summary>Row n holds the price of the step from level n to n + 1, and the reward for having reached level n - 1.</summary>
    public static readonly List<LevelData> AccountLevels = ReadAccountLevels();

    /// <summary>
    /// Only the first row counts, and a table without rows throws here.
    /// </summary>
    public static readonly Config Energy = Tables.Read<Config>("game/energy")[0];
    public static readonly List<BonusStats> Evolve = ReadEvolve();
    public static readonly List<ConfigMergeRule> MergeRules = Tables.Read<ConfigMergeRule>("game/equipment_mere_rule");
    /// <summary>
    /// Items also asks this table for the base values of super items.
    /// </summary>
    public static readonly BaseEquipmentData EquipmentRarity = new() { config = Tables.Read<BaseData>("game/equipment_rarity") };
    public static readonly GrowthFundsData GrowthFunds = ReadGrowthFunds();
    public static readonly List<BossTaskConfig> BossTasks = Tables.Read<BossTaskConfig>("game/main_quest_boss_image");
    public static readonly List<TrickTipConfig> Tips = Tables.Read<TrickTipConfig>("game/tip_and_trick");
    public static readonly List<CameraData> Cameras = Tables.Read<CameraData>("game/cameras");

    /// <summary>A gun's texts and links are those of its skill.</summary>
    static List<Weapon> ReadWeapons()
    {
        var guns = Tables.Read<Weapon>("game/weapon.weapons");
        foreach (var gun in guns)
        {
            // A gun and its skill share one id. A gun without a skill stops the load with its id
            // in the message. The values are assigned without a copy, so a list among them is one
            // object seen from both gun and skill.
            var skill = Skill.activeSkills.Find(row => row.id == gun.id) ?? throw new FormatException($"game/weapon.weapons: gun {gun.id} has no row in game/skill.active_skill");
            (gun.mechanics, gun.listLevel, gun.description) = (skill.mechanics, skill.listLevel, skill.listDescription);
            (gun.prereqId, gun.evoId) = (skill.prereqId, skill.evoId);
        }
        return guns;
    }

    /// <summary>
    /// The characters differ only in their base stats, the first row of a table of their own. Both
    /// list the ids of all guns, in table order.
    /// </summary>
    static Character ReadCharacter(string name) => new()
    {
        baseStats = Tables.Read<BaseStats>($"game/{name}.base_stats")[0],
        talentTree = new TalentTree(),
        equipment = new Equipment { listIDWeapons = Weapons.ConvertAll(gun => gun.id) },
        gameplayItems = new GameplayItems(),
    };

    static List<Stage> ReadStages(string name)
    {
        var stages = Tables.Read<Stage>("game/" + name);
        // A lookup gives an empty sequence for an unknown key, so a stage without waves gets an
        // empty list and no exception. Within a stage the waves keep their table order.
        var waves = Tables.Read<DataSpawn>($"game/{name}.data_spawn").ToLookup(row => row.idStage);
        foreach (var stage in stages)
        {
            stage.listDataSpawn = [.. waves[stage.stageID]];
        }
        return stages;
    }

    /// <summary>All of it as a share of the long chapters.</summary>
    sealed class ShortStage
    {
        /// <summary>
        /// Key in ShortStages and name of the configuration file, so it must be unique.
        /// </summary>
        public string file = "";
        /// <summary>
        /// For the size of the waves and nextWaveLimit; 1 leaves them as they are.
        /// </summary>
        public float monsters = 1;
        /// <summary>
        /// For the gaps between spawns, and for the delay before a wave that has no warning.
        /// </summary>
        public float pauses = 1;
        /// <summary>
        /// For the time limit and the start of the waves.
        /// </summary>
        public float clock = 1;
    }

    static List<Stage> Shorten(ShortStage share)
    {
        // The copy keeps the long chapters whole. Without it each row would shrink Stages itself,
        // and the next row would shrink them again.
        var stages = Json.Copy(Stages);
        foreach (var stage in stages)
        {
            stage.timeLimit *= share.clock;
            foreach (var wave in stage.listDataSpawn)
            {
                // Scaled like the time limit, so a wave keeps its place in the chapter: at clock
                // 0.5, a start at 300 of 600 becomes 150 of 300.
                wave.timeStart *= share.clock;
                wave.delayStartWave *= wave.commingWarning ? 1 : share.pauses; // the warning takes its time
                wave.intervalSpawnInWave *= share.pauses;
                // Zero or less counts as groups of one, which also keeps the division below valid.
                var group = Math.Max(1, wave.limitPerInterval);
                // Rounds to whole groups, halves to the even number: 50 monsters in groups of 5 at
                // 0.5 give 5 groups, so 25; 25 monsters give 2.5 groups, so 2 and 10 monsters. A
                // wave that had monsters keeps at least one group, and an empty one stays empty.
                wave.totalMonster = (int)Math.Max(Math.Min(1, wave.totalMonster), Math.Round(wave.totalMonster * share.monsters / group)) * group;
                // Cut off, not rounded, and without a lower bound: at 0.5 a limit of 5 becomes 2,
                // and 1 becomes 0.
                wave.nextWaveLimit = (int)(wave.nextWaveLimit * share.monsters);
            }
        }
        return stages;
    }

    static List<LevelData> ReadAccountLevels()
    {
        var levels = Tables.Read<LevelData>("game/player_account_level");
        // The second argument names the column that holds the parent's key; Of then fetches the
        // group by that key. The join goes by account_level, not by the position of a row.
        var rewards = Tables.Groups<RewardPlayerAccountLevelData>("game/player_account_level.reward", "account_level");
        foreach (var level in levels)
        {
            level.reward = rewards.Of(level.account_level);
        }
        return levels;
    }

    static List<BonusStats> ReadEvolve()
    {
        var levels = Tables.Read<BonusStats>("game/evolve");
        var stats = Tables.Groups<BonusStat>("game/evolve.bonus_stats", "level");
        foreach (var level in levels)
        {
            // Joined by the level number of the row, as with the account levels.
            level.bonusStat = stats.Of(level.level);
        }
        return levels;
    }

    static GrowthFundsData ReadGrowthFunds()
    {
        // Only the first fund is used, and only packages with its offer id are attached.
        var fund = Tables.Read<GrowthFundsData>("game/iap.growth_funds")[0];
        var packages = Tables.Groups<PackageData>("game/iap.growth_funds.packages", "offer_id").Of(fund.offerID);
        var rewards = Tables.Rewards("game/iap.growth_funds.packages.item_list", "pack_id");
        foreach (var package in packages)
        {
            package.rewardDatas = rewards.Of(package.packID);
        }
        // All packages go into a single group, after their rewards have been filled in.
        fund.groupPackages = [new GroupPackageData { packages = packages }];
        return fund;
    }
}
