namespace AshBastion.Game;

/// <summary>What the server sent, and the context of the next battle.</summary>
public sealed partial class GameDataManager : PersistentSingleton<GameDataManager>
{
    public static LoginData LoginData = new();
    public static Weapons? weaponDatas;
    public static Enemy? enemy;
    public static Character? character, characterNineMin;
    public static Skill? skill;
    public static Stages? stages;
    public static Reward? rewardInGame;

    /// <summary>The gadgets that work in the running battle.</summary>
    public static List<Gadget> GadgetEquip = [];

    public static int segmentID = 1000;
    public static GameSegmentABTestSetting GameSegmentSetting = new();
    public static bool ActiveBowCooldown;
    public static Dictionary<CRMTriggerConditionEnum, int> CRMTriggerCheck = [];

    public SkillPriority? skillPriority;
    public SkillLevelUp? skillLevelUp, ForceSkill1, ForceSkill2;
    public SkillLuckyTrain? skillLuckyTrain;

    /// <summary>The coming battle continues the saved run.</summary>
    public bool isLoadStageProgress;

    public PlayMode playMode;
    public TrialsRequestData? trialsRequestData;
    MilestoneCheckPoint _checkPoint;

    public MilestoneCheckPoint checkPoint
    {
        get => GameSegmentSetting.CheckPointChapter ? _checkPoint : MilestoneCheckPoint.START;
        set => _checkPoint = value;
    }

    public void LoadDataSegment() { }
}
