using System.Text.Json;
using System.Text.Json.Serialization;

namespace AshBastion.Game;

/// <summary>
/// What this device remembers between battles, and a snapshot of the battle that is running. The file's keys are the
/// names of the fields, in this order.
/// </summary>
public sealed class SaveData
{
    public int points;
    public UnlockData characterUnlocks = new();
    public UnlockData gunUnlocks = new();
    public TieredUnlockData runeUnlocks = new();
    public int[] swordRuneSelections = [];
    public int[] shieldRuneSelections = [];
    public int difficultyUnlocked;
    public int[] characterHighestClear = [];
    public int[] gunHighestClear = [];
    public float bestTime;                              // seconds, of a lost battle

    // The snapshot.
    public PlayMode playerMode;
    public int idStageChallenge;                        // -1 outside the daily challenge
    public int dayEnds;                                 // the server's time when the day is over on which it began; the maps of the challenge come again
    public float stageTimeMilestone;                    // seconds on the run clock at which it goes on
    public int playerLevel;
    public float exp;
    public List<SkillData> skills = [];
    public List<TotalSkillDamageData> totalSkillDamages = [];
    public int gold;
    public int enemyKilled;
    public int countContinue;                           // how often it may still be continued; 0 = there is no battle, or its end is owed to the server
    public float currentHP_inGame;                      // -1 = full health
    public int countRevival;                            // revives left
    public int countSelectSkill_keyEvoLv3;
    public int countSelectSkill_keyEvoLv20;
    public int countDropEqpt_inGame;
    public Dictionary<string, float> powers = [];       // by the names of equipment powers: what each has gathered
    public BrokenOffRun run = new();
    public string mineRun = "";                         // the last run in the gold mine, by its name on the server

    public Trial_ID trialIndex = new();
    public List<int> dailychallengeCleared = [];
    public UnlockNewSkillFeature unlockSkillFeature = new();

    /// <summary>What the server still has to hear. It lies beside the battle that it ends: one write keeps the report and lets the battle go.</summary>
    public List<UnsentRequest> unsent = [];

    /// <summary>Paid, or about to be, and not granted yet.</summary>
    public List<PendingPurchase> purchases = [];

    /// <summary>A battle is paid for and has not begun: should the program end now, the next start offers it.</summary>
    /// <param name="challenge">The map of the daily challenge, else -1.</param>
    public void BeginRun(PlayMode mode, string session, int challenge)
    {
        (playerMode, idStageChallenge, countContinue) = (mode, challenge, 1);
        dayEnds = ServerTime.EndOfDay;
        (gold, enemyKilled) = (0, 0);
        skills = [];
        powers = [];
        run = new BrokenOffRun { session = session };
    }
}

/// <summary>What a battle had when it was broken off, beside the snapshot's older fields.</summary>
public sealed class BrokenOffRun
{
    /// <summary>Its name on the server.</summary>
    public string session = "";

    /// <summary>The server has not heard how it ended.</summary>
    public bool isOwed;

    public MilestoneCheckPoint startedFrom;
    public int floor;
    public float time = -1;             // seconds on the run clock; -1: that of the wave
    public float dailyTime;
    public int fallen;                  // enemies of the running wave
    public List<float> bossesLeft = []; // of each one's hit points, as a share
    public float bossHealth { set => bossesLeft = [value, value]; }     // older saves: what both together had left
    public bool isCleared, isWon, isDead;
    public int elites, bosses, designs, equipments, gadgets, bombs, magnets, hearts;
    public int freeRevivals;
    public bool hasRefreshed, hasRefreshedForFilm;      // the skills offered at a level-up

    // Earned and not taken yet.
    public int picks, restOfPick, chests;
    public List<int> offered = [];      // the skills of the choice that was open
    public bool isOfferedForFilm;
    public bool hasGoldChest;
    public float lyingExp, lyingGold;
}

/// <summary>A request that outlives the program. The next start sends it with a token of its own.</summary>
public sealed class UnsentRequest
{
    /// <summary>By it the server knows a request that comes again.</summary>
    public string id = "";
    public string path = "";
    public string? json;
}

public sealed class TotalSkillDamageData
{
    public int idSkill;
    public float totalDamage;

    public TotalSkillDamageData() { }
    public TotalSkillDamageData(int idSkill, float totalDamage) => (this.idSkill, this.totalDamage) = (idSkill, totalDamage);
}

public sealed class Trial_ID
{
    public int difficultyLevel;
    public int stage_ID;

    public Trial_ID() { }
    public Trial_ID(int stage_ID, int difficultyLevel) => (this.stage_ID, this.difficultyLevel) = (stage_ID, difficultyLevel);
}

/// <summary>Skills that were unlocked and wait to be announced, one at a time.</summary>
public sealed class UnlockNewSkillFeature
{
    public List<int> newSkills = [];
    public List<int> skillUnlockedBefore = [];

    public void AddNewSkillUnlock(List<int> skillUnlock)
    {
        foreach (int id in skillUnlock)
        {
            if (!skillUnlockedBefore.Contains(id))
            {
                newSkills.Add(id);
            }
        }
    }

    /// <summary>The next skill to announce, or -1.</summary>
    public int GetNewSkillUnlock()
    {
        if (newSkills.Count == 0)
        {
            return -1;
        }

        int id = newSkills[0];
        newSkills.RemoveAt(0);
        skillUnlockedBefore.Add(id);
        return id;
    }
}

/// <summary>A skill as a save holds it: the fields that all kinds share. Its values come from the configuration.</summary>
public sealed class SavedSkill : SkillData;

sealed class SavedSkillConverter : JsonConverter<SkillData>
{
    public override bool CanConvert(Type type) => typeof(SkillData).IsAssignableFrom(type);

    public override SkillData Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        using var json = JsonDocument.ParseValue(ref reader);
        JsonElement record = json.RootElement;
        string Text(string key) => record.TryGetProperty(key, out JsonElement value) ? value.GetString() ?? "" : "";
        int Number(string key) => record.TryGetProperty(key, out JsonElement value) ? value.GetInt32() : 0;
        return new SavedSkill
        {
            id = Number("id"),
            name = Text("name"),
            mechanics = Text("mechanics"),
            listDescription = record.TryGetProperty("listDescription", out JsonElement lines) ? lines.Deserialize<List<string>>() ?? [] : [],
            powerupType = (PowerupType)Number("powerupType"),
            currentLevel = Number("currentLevel"),
        };
    }

    public override void Write(Utf8JsonWriter writer, SkillData value, JsonSerializerOptions options)
    {
        writer.WriteStartObject();
        writer.WriteNumber("id", value.id);
        writer.WriteString("name", value.name ?? "");
        writer.WriteString("mechanics", value.mechanics ?? "");
        writer.WriteStartArray("listDescription");
        foreach (string line in value.listDescription ?? [])
        {
            writer.WriteStringValue(line);
        }

        writer.WriteEndArray();
        writer.WriteNumber("powerupType", (int)value.powerupType);
        writer.WriteNumber("currentLevel", value.currentLevel);
        writer.WriteEndObject();
    }
}
