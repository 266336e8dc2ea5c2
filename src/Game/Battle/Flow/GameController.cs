namespace AshBastion.Game;

/// <summary>The battle's state machine, its tuning values and the way to its screens.</summary>
public sealed partial class GameController : StateMachine
{
    public static GameController? instance;

    /// <summary>Draw order of the fire on the ground.</summary>
    public static int numberMolotovBurn;

    public SceneObject player = null!;
    public Health playerHealth = null!;
    public PlayerXP playerXP = null!;
    public PlayerGold playerGold = null!;
    public int numPowerupChoices = 3, numberSkillPickOnLevelUp = 1;
    public int maxActiveSkill = 6, maxPassiveSkill = 6;
    public float crateItepDropRate = 1, bioFuelDropRate = 1;
    public float multipleBioFuelValue = 1, multipleLootRange = 1;
    public bool disableCrateSpawn;
    public int numberRevival, numberRevivalFree;

    public FlashScreen? flashScreen;

    /// <summary>The checkpoint reached in this run.</summary>
    public MilestoneCheckPoint checkPoint_endGame;

    /// <summary>The run has been won.</summary>
    public bool endGame;

    /// <summary>A modal screen is open.</summary>
    public bool checkPanel;

    public DailyTutorial? dailyTutorial;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
        GameDataManager.Instance.OrNone()?.LoadDataSegment();
    }
}
