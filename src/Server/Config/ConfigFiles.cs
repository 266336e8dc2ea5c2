/*
 * Turns the tables into the named JSON files that the client stores, and gives them out whole, by
 * name or as a list of checksums. The first access to the lazy dictionary runs Make, which wraps
 * tables in their reply types and lets File serialize and hash each reply. Later calls read the
 * same finished bytes. Prepare only starts this work early on another thread; a caller that comes
 * before it has ended waits for the same result. A table changed after that reaches neither the
 * bytes nor the checksums.
 */
using System.Security.Cryptography;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>One file as the client stores it. <paramref name="Md5"/> belongs to exactly these bytes.</summary>
public sealed record ConfigFile(string Name, string Version, byte[] Bytes, string Md5);

/// <summary>The configuration files of the game, made once from the tables.</summary>
public static class ConfigFiles
{
    /// <summary>
    /// The same for each file, so a change in a table shows in the checksum and not here.
    /// </summary>
    const string Version = "1";

    /// <summary>
    /// One thread runs the factory while others wait. If it throws, the Lazy keeps the exception
    /// and throws it again at each later access, so one bad table takes all files away.
    /// ToDictionary also throws on a repeated name: a row of ShortStages called "stage" would do
    /// that.
    /// </summary>
    static readonly Lazy<Dictionary<string, ConfigFile>> Files = new(() => Make().ToDictionary(file => file.Name));

    /// <summary>
    /// A view of the shared records, not a copy. Their byte arrays must not be written to, or the
    /// checksum no longer fits.
    /// </summary>
    public static IReadOnlyCollection<ConfigFile> All => Files.Value.Values;

    /// <summary>
    /// Gives null for an unknown name. Upper and lower case count, and the key is the name passed
    /// to File, such as "energy", not the "energy.json" inside the reply.
    /// </summary>
    public static ConfigFile? Find(string name) => Files.Value.GetValueOrDefault(name);

    /// <summary>What the client compares with its stored copies.</summary>
    public static List<ConfigData> Checksums() => [.. All.Select(file => new ConfigData { name = file.Name, version = file.Version, md5 = file.Md5 })];

    /// <summary>Makes the files beside the server's start, before anybody asks for them.</summary>
    public static void Prepare() => Task.Run(() => Files.Value);

    /// <summary>
    /// The order of the entries does not matter, since they end up in a dictionary by name. Where a
    /// reply repeats its name inside the data, both must be changed together. That goes for odd
    /// spellings too: "equipment_mere_rule" is a key that callers of Find must match letter by
    /// letter.
    /// </summary>
    static ConfigFile[] Make()
    {
        // Long and short chapters share this wrapper, so the name inside the data is always the
        // name of the file.
        static ConfigFile Chapters(string name, List<Stage> stages) => File(name, new StageDataResponse
        {
            data = new GameDataConfig { name = name, config = new Stages { listStages = stages } },
        });
        // The spread adds one file for each entry of ShortStages: with two entries there are three
        // files of this kind, "stage" among them.
        return
        [
            Chapters("stage", GameTables.Stages),
            .. GameTables.ShortStages.Select(list => Chapters(list.Key, list.Value)),
            File("character", new CharacterDataResponse { data = new CharacterData { c = GameTables.Character } }),
            File("character_9min", new CharacterDataResponse { data = new CharacterData { c = GameTables.CharacterNineMin } }),
            File("enemy", new DataEnemyResponse { data = new DataEnemy { enemy = GameTables.Enemy } }),
            File("player_account_level", new PlayerAccountLevelDataResponse
            {
                data = new PlayerAccountLevelDataConfig
                {
                    name = "player_account_level",
                    file_name = "player_account_level.json",
                    version = Version,
                    config = GameTables.AccountLevels,
                },
            }),
            File("energy", new DataEnergyResponse
            {
                data = new EnergyConfig { name = "energy", fileName = "energy.json", version = Version, config = GameTables.Energy },
            }),
            File("evolve", new DataTalentResponse
            {
                data = new TalentConfig { name = "evolve", config = new EvolveTalentConfig { bonusStats = GameTables.Evolve } },
            }),
            File("iap", new IAPDataResponse
            {
                data = new IAPData
                {
                    name = "iap",
                    fileName = "iap.json",
                    version = Version,
                    config = new IAPConfig { growthFundsData = GameTables.GrowthFunds, dailyDiscountData = ServerTables.DailyDiscount },
                },
            }),
            File("equipment_mere_rule", new EquipmentMergeRuleDataResponse
            {
                data = new EquipmentMergeRuleData
                {
                    name = "equipment_mere_rule",
                    fileName = "equipment_mere_rule.json",
                    version = Version,
                    config = GameTables.MergeRules,
                },
            }),
            File("equipment_rarity", new BaseEquipmentDataResponse { data = GameTables.EquipmentRarity }),
            File("main_quest_boss_image", new BossMainQuestRespone
            {
                data = new BossMainQuestData
                {
                    name = "main_quest_boss_image",
                    file_name = "main_quest_boss_image.json",
                    version = Version,
                    config = GameTables.BossTasks,
                },
            }),
            File("tip_and_trick", new TrickTipRespone
            {
                data = new TrickTipDataRespone
                {
                    name = "tip_and_trick",
                    file_name = "tip_and_trick.json",
                    version = Version,
                    config = GameTables.Tips,
                },
            }),
            File("weapon", new WeaponDataResponse
            {
                weaponDatas = new WeaponDatas { datas = new Weapons { weapons = GameTables.Weapons } },
            }),
            File("skill", new SkillDataRespond { data = new SkillDT { skill = GameTables.Skill } }),
            File("reward", new InGameRewardDataRespond { data = new InGameRewardData { reward = GameTables.Reward } }),
            File("cameras", new CamerasDataRespond
            {
                data = new CamerasData { cameras = new Cameras { CameraDatas = GameTables.Cameras } },
            }),
            File("gold_mine", new StageGoldMineDataResponse
            {
                data = new StageGoldMineData
                {
                    name = "gold_mine",
                    fileName = "gold_mine.json",
                    version = Version,
                    config = new ConfigGoldMine { listStages = GameTables.GoldMine },
                },
            }),
            File("daily_challenge", new DailyChallengeConfigResponse
            {
                data = new DailyChallengeConfig
                {
                    name = "daily_challenge",
                    fileName = "daily_challenge.json",
                    version = Version,
                    config = GameTables.DailyChallenge,
                },
            }),
        ];
    }

    /// <summary>
    /// Serializes at once, so the result holds no link to the table objects behind the reply.
    /// </summary>
    static ConfigFile File<T>(string name, T reply)
    {
        // The array that is hashed is the one that is kept. Serializing a second time for the hash
        // would tie the checksum to bytes that nobody receives.
        var bytes = Json.WriteBytes(reply);
        // MD5 gives 16 bytes, so the text has 32 hex digits, in lower case. A comparison that
        // minds case needs the same form on the other side.
        return new ConfigFile(name, Version, bytes, Convert.ToHexStringLower(MD5.HashData(bytes)));
    }
}
