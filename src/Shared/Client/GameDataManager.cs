using System.Collections;
using System.Reflection;

namespace AshBastion.Game;

/// <summary>How the last battle ended.</summary>
public enum StateStatus
{
    None = 0,
    Victory = 1,
    Defeat = 2,
}

/// <param name="IsWhole">It came as the answer to a question for it, not beside another answer.</param>
/// <param name="IsNews">No screen shows what it brought: the counters must rise by themselves.</param>
/// <param name="IsCorrection">A request failed, and open screens may show what the server does not hold.</param>
public readonly record struct PlayerChange(bool IsWhole, bool IsNews = false, bool IsCorrection = false);

/// <summary>
/// What the server sent, and the context of the next battle. The start-up fills the configuration; screens write the
/// answers to their own requests straight into their fields.
/// </summary>
public sealed class GameDataManager : PersistentSingleton<GameDataManager>
{
    // ---- the server, and the player as it knows him ----

    /// <summary>The game server's address. The start-up replaces it by the one of the version record.</summary>
    public static string TestURL = "";

    /// <summary>The publisher's access token, and when it was obtained (local time).</summary>
    public static string TesselToken = "";
    public static DateTime TesselTokenTime = Clock.LocalNow;

    public static LoginData LoginData = new();
    public static GameVersionData? gameVersionData;

    // ---- configuration ----

    public static EquipmentMergeRuleData? equipmentMergeRuleData;
    public static EvolveTalentConfig? evolveTalent;
    public static BaseEquipmentData? baseEquipmentData;
    public static EnergyConfig? energyConfig;
    public static PlayerAccountLevelDataConfig? playerAccountLevelData;
    public static Weapons? weaponDatas;
    public static Enemy? enemy;
    public static Character? character, characterNineMin;
    public static Skill? skill;
    public static Reward? rewardInGame;
    public static Cameras? cameras;
    public static Stage? stageGoldMine;
    public static Stages? stages, stagesNineMin, stagesNineMin2;
    public static GrowthFundsData? growthFundsData;
    public static DailyChallengeConfigData? dailyChallengeConfigData;
    public static List<BossTaskConfig>? bossTaskConfigList;

    // ---- what the player has and may do ----

    public static UserEnergyData? userEnergyData;
    public static PatrolConfig? patrolConfig;
    public static QuickPatrolConfig? quickPatrolConfig;
    public static EventsDataResponse? eventsDataResponse;
    public static List<IAPMonthlyCardData>? MonthlyCard;
    public static List<GrowthFundsDataUser>? growthFundsDataUser;
    public static PiggyBankUserResponse? PiggyBankUserResponse;
    public static DailyDiscountRespone? dailyDiscountData;
    public static GoldMineData? goldMineData;
    public static DailyChallengeData? dailyChallengeData;
    public static List<Gadget>? gadgetsData;

    /// <summary>The gadgets that work in the running battle.</summary>
    public static List<Gadget> GadgetEquip = [];

    public static List<CRMCampaignData>? crmCampaignData;

    /// <summary>The campaigns that can be bought now.</summary>
    public static List<CRMCampaignData> activeCampaignData { get; private set; } = [];

    // ---- test group ----

    public static int segmentID = 1000;
    public static string segmentTestVariationID = "";
    public static GameSegmentABTestSetting GameSegmentSetting = new();

    // ---- switches of offers and features ----

    public static bool showKickStart = true, showEndless = true, showSurPack = true;
    public static bool reworkSttp, activeEventLiveOps, ActiveBowCooldown;

    /// <summary>Unix milliseconds: of the last report of a run, and of this start.</summary>
    public static long timeRequest;
    public static long timeLogin { get; private set; }

    // ---- facts that campaigns wait for ----

    public static Dictionary<CRMTriggerConditionEnum, int> CRMTriggerCheck = [];
    public static Dictionary<string, int> CRMTriggerCount = [];

    /// <summary>By campaign: <see cref="FirstShown"/>, <see cref="Purchased"/>.</summary>
    public static Dictionary<string, int> CRMTriggerData = [];

    // ---- lists that a screen hands to the popup it opens ----

    public static List<EquipmentData> tempEquipmentData { get; private set; } = [];
    public static List<Gadget> tempGadgetData { get; private set; } = [];
    public static List<BaseRewardData> tempRewardData { get; private set; } = [];

    // ---- the next battle, and what the last one left ----

    public List<StarterPackData>? starterPackData;
    public LiveOpsDataResponse? initDataLiveOps;
    public SkillPriority? skillPriority;
    public SkillLevelUp? skillLevelUp, ForceSkill1, ForceSkill2;
    public SkillLuckyTrain? skillLuckyTrain;

    /// <summary>The coming battle continues the saved run.</summary>
    public bool isLoadStageProgress;

    /// <summary>What the start of the program has loaded has not been shown yet.</summary>
    public bool isNew;

    /// <summary>Used up by the next battle. A missing one stands as none.</summary>
    public List<BattleRule?> difficultyModifiers = [];

    public PlayMode playMode;
    public TrialsRequestData? trialsRequestData;
    public TrialsDataResponse? trialsResponeData;
    public InAppMessageRespone? inAppMessageRespone;
    public int normalStageId;
    public StateStatus isDefeat;

    public bool purpleGauntletShowed;

    /// <summary>The live event that runs now.</summary>
    public static int? runningEvent;

    /// <summary>The event whose token icon the cells show.</summary>
    public int currentEventId;

    /// <summary>The player's state is another one. Whoever shows it, draws it again.</summary>
    public static event Action<PlayerChange>? PlayerChanged;

    /// <summary>The player has come further than this program knew.</summary>
    public static event Action? ChapterReached;

    /// <summary>Seconds until the next point of energy.</summary>
    public static event Action<int>? EnergyCounted;

    MilestoneCheckPoint _checkPoint;
    int currentTimeCount;
    Routine? countdown;

    static GameDataManager() => World.WasReset += () =>
    {
        foreach (var field in typeof(GameDataManager).GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        {
            if (!field.IsLiteral && !field.IsInitOnly)
            {
                field.SetValue(null, null); // 0 or false where a field cannot be empty
            }
        }
        (TestURL, TesselToken, LoginData, GameSegmentSetting, segmentID, segmentTestVariationID) = ("", "", new(), new(), 1000, "");
        (CRMTriggerCheck, CRMTriggerCount, CRMTriggerData, activeCampaignData, GadgetEquip) = ([], [], [], [], []);
        (tempEquipmentData, tempGadgetData, tempRewardData) = ([], [], []);
        showKickStart = showEndless = showSurPack = true;
        TesselTokenTime = Clock.LocalNow;
    };

    public MilestoneCheckPoint checkPoint
    {
        get => GameSegmentSetting.CheckPointChapter ? _checkPoint : MilestoneCheckPoint.START;
        set => _checkPoint = value;
    }

    public override void OnStarted()
    {
        isDefeat = StateStatus.None;
        timeRequest = timeLogin = Clock.UtcNow().ToUnixTimeMilliseconds();
        CRMTriggerCheck = Enumerable.Range(0, 35).ToDictionary(i => (CRMTriggerConditionEnum)i, _ => -1);
        (tempEquipmentData, tempGadgetData, tempRewardData) = ([], [], []);
        LoadCRMLocalData();
    }

    // ---- the player's state ----

    public void UpdateLoginData(LoginDataResponse reply)
    {
        LoginData = reply.data;
        PlayerDataPrefs.levelPlayer = LoginData.level;
        PlayerChanged?.Invoke(new(IsWhole: true));
    }

    public void ReloadLoginData(LoginDataResponse reply) => Reload(reply, new(IsWhole: true));

    /// <summary>For what came without a screen of its own, such as the reward of a battle that was reported late.</summary>
    public void TakeNews(LoginDataResponse reply) => Reload(reply, new(IsWhole: true, IsNews: true));

    /// <summary>After a request that failed.</summary>
    public void Correct(LoginDataResponse reply) => Reload(reply, new(IsWhole: true, IsCorrection: true));

    static void Reload(LoginDataResponse reply, PlayerChange change)
    {
        Replace(reply.data);
        PlayerChanged?.Invoke(change);
        AnalyticsTracking.UpdateUserProperties(LoginData);
    }

    public void ReloadLoginData(LoginData? data)
    {
        if (data is null)
        {
            return;
        }
        Replace(data);
        PlayerChanged?.Invoke(new(IsWhole: false));
        AnalyticsTracking.UpdateUserProperties(data);
    }

    /// <summary>For what is only seen at the end of a show: the player has it already, and no counter tells. The end reloads what is known by then.</summary>
    public static void Keep(LoginData? data)
    {
        if (data is not null)
        {
            Replace(data);
        }
    }

    static void Replace(LoginData data)
    {
        // Only the sign-in brings a token.
        data.token = LoginData.token;
        bool isFurther = data.dataStage.idStageCurrent > LoginData.dataStage.idStageCurrent;
        LoginData = data;
        if (isFurther)
        {
            ChapterReached?.Invoke();
        }
    }

    // ---- amounts and texts ----

    public DesignData? GetDesignDataByType(EquipmentType type) => LoginData.equipmentDataResponse.designs.Find(d => d.type == type);

    public int GetResourceValueByType(ResourceType type, EquipmentType equipmentType = default) => type switch
    {
        ResourceType.Gold => LoginData.gold,
        ResourceType.Gem => LoginData.gem,
        ResourceType.Design => GetDesignDataByType(equipmentType)?.quantity ?? 0,
        ResourceType.ReviveToken => LoginData.reviveToken,
        ResourceType.Energy => LoginData.energy,
        _ => 0,
    };

    public int GetResourceValue(PriceData price) => (price.priceType, price.priceRarity) switch
    {
        (CostType.Gold, _) => LoginData.gold,
        (CostType.Gem, _) => LoginData.gem,
        (CostType.Key, Rarity.Better) => LoginData.silverKey,
        (CostType.Key, Rarity.Excellent) => LoginData.goldKey,
        (CostType.Key, Rarity.Epic) => LoginData.sKey,
        _ => 0,
    };

    public string GetRichTextUserResources(float owned, float price) => owned < price ? "<color=red>" : "<color=white>";

    public string GetRichTextWithRarity(Rarity rarity)
    {
        var looks = RarityLooks.Of(rarity);
        return $"<color={looks.Named}>{Texts.Say(looks.Name)}</color>";
    }

    // ---- energy ----

    /// <summary>Counts down to the next point of energy, in real time; the lobby's header shows it.</summary>
    public void CountEnergy(int seconds)
    {
        countdown?.Stop();
        currentTimeCount = seconds;
        countdown = StartRoutine(Countdown());
    }

    public void StopCountingEnergy() => countdown?.Stop();

    IEnumerator Countdown()
    {
        int end = ServerTime.Now + currentTimeCount;
        do
        {
            // No frames pass while the computer sleeps. The second more is what the two clocks may differ by.
            currentTimeCount = Math.Min(currentTimeCount, Math.Max(0, end + 1 - ServerTime.Now));
            end = Math.Min(end, ServerTime.Now + currentTimeCount);     // the clock may have been put back
            EnergyCounted?.Invoke(currentTimeCount);
            yield return Wait.RealSeconds(1);
        }
        while (--currentTimeCount >= 0);
    }

    // ---- the first battles ----

    /// <summary>The very first stage offers its skills by a script.</summary>
    public void LoadDataSegment()
    {
        if (!Segment.IsFirstLesson)
        {
            return;
        }
        skillPriority = Script<SkillPriority>("skillPriority");
        if (skillPriority?.data is { } order && Loadout.GunSelection is { } gun)
        {
            order.Add(new SkillPriorityData { priority = order.Count + 1, skill = gun.id });
            order.Add(new SkillPriorityData { priority = order.Count + 1, skill = gun.prereqId });
        }
        skillLevelUp = Script<SkillLevelUp>("skillLevelUp");
        ForceSkill1 = Script<SkillLevelUp>("ForceSkill1");
        ForceSkill2 = Script<SkillLevelUp>("ForceSkill2");
        skillLuckyTrain = Script<SkillLuckyTrain>("skillLuckyTrain");

        static T? Script<T>(string name) where T : class => Json.TryRead<T>(Resources.Load<string>("JsonDemo/" + name));
    }

    /// <summary>Some skills are unlocked by battles; the lobby announces them. Those that were to be had from the first battle on are no news.</summary>
    public void CheckUnlockSkill(Stage stage, bool win)
    {
        var setting = GameSegmentSetting;
        bool isSlow = setting.limitPoolSkill2 && !setting.LimitPoolSkill;
        int Opens(SkillData row) => setting.LimitPoolSkill ? row.opensInSteps : isSlow ? row.opensSlowly : row.opens;
        bool IsNew(SkillData row) => row.IsIn(segmentID)
            && (win && Opens(row) > ChapterId.First && Opens(row) == stage.stageID + 1 || isSlow && row.afterBattles > 1 && row.afterBattles == PlayerDataPrefs.PlayBattleCount + 1);
        SaveSystem.data.unlockSkillFeature.AddNewSkillUnlock([.. (skill?.activeSkills ?? []).Where(IsNew).Select(static row => row.id)]);
        SaveSystem.Save();
    }

    /// <summary>Renews the publisher's token before it gets too old.</summary>
    public static void CheckUpdateTesselToken()
    {
        if (Clock.LocalNow - TesselTokenTime <= TimeSpan.FromMinutes(45))
        {
            return;
        }
        TesselAuthentication.RefreshAccessToken(result =>
        {
            if (result.TryGetValue(out var token))
            {
                (TesselToken, TesselTokenTime) = (token!.accessToken, Clock.LocalNow);
            }
        });
    }

    // ---- campaigns ----

    public static string FirstShown(int campaign) => campaign + "_FIRST_TIME_SHOW";

    public static string Purchased(int campaign) => campaign + "_PURCHASED";

    public static void SaveCRMLocalData()
    {
        Preferences.SetString("CRMTriggerCount", Json.Write(CRMTriggerCount));
        Preferences.SetString("CRMTriggerData", Json.Write(CRMTriggerData));
        Preferences.Save();
    }

    public static void LoadCRMLocalData()
    {
        CRMTriggerCount = Json.TryRead<Dictionary<string, int>>(Preferences.GetString("CRMTriggerCount")) ?? [];
        // A minute that is still to come is from a clock that was ahead: its campaign would never end. All else in there is far smaller.
        int minute = Clock.UnixSeconds / 60;
        CRMTriggerData = (Json.TryRead<Dictionary<string, int>>(Preferences.GetString("CRMTriggerData")) ?? []).ToDictionary(note => note.Key, note => Math.Min(note.Value, minute));
    }

    /// <summary>A campaign can be bought for so many minutes from its first show on.</summary>
    public void ResetActiveCRM()
    {
        long minute = Clock.UtcNow().ToUnixTimeSeconds() / 60;
        activeCampaignData = [.. (crmCampaignData ?? []).Where(c =>
            !CRMTriggerData.ContainsKey(Purchased(c.campaignID))
            && CRMTriggerData.TryGetValue(FirstShown(c.campaignID), out int shown)
            && c.campaignTimer + shown - minute > 0)];
    }

    /// <summary>What the player merges or wears may open other campaigns. He has not asked for them, and reads of no failure.</summary>
    public void ReloadCRMData() => Protocol_Set.Protocol_PostCRM_Request(reply => crmCampaignData = reply.data, static () => { });
}
