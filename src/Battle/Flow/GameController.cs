namespace AshBastion.Game;

/// <summary>The battle's state machine, its tuning values and the way to its screens.</summary>
public sealed partial class GameController : StateMachine
{
    public static GameController? instance { get; private set; }

    static GameController() => World.SceneEnded += () => instance = null;

    /// <summary>Draw order of the fire on the ground.</summary>
    public static int numberMolotovBurn;

    // ---- the battle ----

    public PlayerInput? playerInput;
    public PauseController pauseController = null!;
    public SkillGenerator skillGenerator = null!;
    public SceneObject player = null!;
    public Health playerHealth = null!;
    public PlayerXP playerXP = null!;
    public PlayerGold playerGold = null!;
    public CameraRig? playerCameraRig;

    // ---- what modifiers and talents change before the first frame ----

    public int numPowerupChoices = 3, numberSkillPickOnLevelUp = 1;
    public int maxActiveSkill = 6, maxPassiveSkill = 6;
    public float crateItepDropRate = 1, bioFuelDropRate = 1;
    public float multipleBioFuelValue = 1, multipleLootRange = 1;
    public bool disableCrateSpawn;

    // ---- how the run stands ----

    /// <summary>Revives that can still be paid for, and those that a card gives.</summary>
    public int numberRevival, numberRevivalFree;

    /// <summary>Used in this battle: the free refresh of offered skills, and the one for a film.</summary>
    public bool hasRefreshed, hasRefreshedForFilm;

    /// <summary>The checkpoint from which the run started.</summary>
    public MilestoneCheckPoint checkPoint_endGame;

    /// <summary>The run has been won: nothing that is picked up counts any more.</summary>
    public bool endGame;

    /// <summary>The server was told how the run ended.</summary>
    public bool isReported;

    /// <summary>All that belongs to the battle is there, also what a run had that goes on.</summary>
    public bool isComplete;

    /// <summary>The end of a won run has been announced.</summary>
    public bool victoryIsDue;

    bool diedBeforeVictory;
    long leftIn;        // the picture at which the window lost the focus

    /// <summary>Dead, and not only after the last boss had fallen: what came first counts.</summary>
    public bool IsLost => playerHealth.isDead && diedBeforeVictory;

    // ---- HUD ----

    public Panel hud = null!;
    public Button pauseButton = null!;

    /// <summary>Holds the <see cref="UIBar"/> of the bosses; takes the place of <see cref="XPbar"/>.</summary>
    public SceneObject? hpBoss;
    public SceneObject? XPbar;
    public Label? goldTxt, killedEnemyTxt;
    public StageProgress? stageProgress;
    public ClearFloorNotice? clearFloorNotice;
    public ChangeSceneFlash? changeSceneFlash;
    public EvernightPanel? evernightPanel;
    public ScreenFlash? screenFlash;
    public FlashScreen? flashScreen;
    public CanvasGroup? joystick;

    // ---- screens ----

    public Panel powerupMenuPanel = null!;
    public PowerupMenu powerupMenu = null!;
    public Button? powerupRerollButton;
    public Panel pauseMenu = null!;
    public PausePopup pausePopup = null!;
    public Button pauseResumeButton = null!;
    public Panel? powerupListUI;
    public InfoMC? infoMC;
    public Panel totalDamagePopup = null!;
    public Panel revivalUI = null!;
    public RevivalSuperMonthlyCardUI revivalSuperMonthlyCardUI = null!;
    public GoldRollUI goldRollUI = null!;
    public LoadingScenePanel loadingPanel = null!;
    public NoInternetPopup? noInternetPopup;
    public MoveTutorialPanel? moveTutorialPanel;
    public DailyTutorial? dailyTutorial;
    public TechPartInfoPopup? techPartInfoPopup;
    public SuperMonthlyCardPopup? superMonthlyCardPopup;

    public EndScreenUIC endScreenUIC = null!;

    /// <summary>What leads from the end screens to the lobby: of the defeat, then of the victory.</summary>
    public Button retryRunButton = null!, noThanksD = null!, piggyDeBtn = null!;
    public Button retrySurvivalButton = null!, noThanksV = null!, piggyVicBtn = null!;

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
        }
        Panel.Opened.Clear();
        pauseController.OrNone()?.isHeld = () => HoldsPause;
        GameDataManager.Instance.OrNone()?.LoadDataSegment();
        if (GameDataManager.GameSegmentSetting.CheckPointChapter)
        {
            // The first wave, which notes it, begins before this component does.
            checkPoint_endGame = RunSnapshot.IsRestoring ? SaveSystem.data.run.startedFrom : GameDataManager.Instance!.checkPoint;
        }
        this.AddObserver(OnSkillApplied, SkillData.AppliedNotifcation);
        this.AddObserver(OnTimerReached, GameTimer.TimeLimitNotification);
        playerHealth.onDeath.Add(() => diedBeforeVictory = !endGame);
    }

    public override void OnStarted()
    {
        loadingPanel.Show();
        clearFloorNotice.OrNone()?.Hide();
        powerupMenu.lvlTxt.label.Text = Kit.Number(playerXP.level);     // each new level jumps there from the one before
        ChangeState<InitState>();
    }

    public override void OnDestroyed()
    {
        this.RemoveObserver(OnSkillApplied, SkillData.AppliedNotifcation);
        this.RemoveObserver(OnTimerReached, GameTimer.TimeLimitNotification);
    }

    // Noted here, because it may come while a menu opens or the player lies dead.
    void OnTimerReached(object? sender, object? args) => victoryIsDue = true;

    public override void OnAppPause(bool paused)
    {
        if (paused)
        {
            RunSnapshot.Keep();
        }
        else if (UtilityGame.IsNoneConnectInternet)
        {
            noInternetPopup.OrNone()?.Show();
        }
        else
        {
            noInternetPopup.OrNone()?.Hide();
        }
    }

    public override void OnAppFocus(bool focused)
    {
        if (!focused)
        {
            leftIn = Time.Picture;
            RunSnapshot.Keep();
        }
        else if (Time.Picture > leftIn + 1 && changeSceneFlash.OrNone()?.isPlaying == true && CurrentState is PauseState pause && ReferenceEquals(Panel.Opened[^1], pauseMenu))
        {
            // The way to the next floor is half done: nobody would know what the pause is for. But who asked for more there does,
            // and a computer that has slept, which takes the focus for a single picture, may wake with nobody before it.
            pause.OnResume();
        }
    }

    /// <summary>Whether the end screens offer the super monthly card.</summary>
    public static bool isShowSMC() =>
        GameDataManager.GameSegmentSetting.MonthlyCardRework
        && GameDataManager.LoginData.tutorialStep > TutorialStep.TargetEvolveTab
        && GameDataManager.MonthlyCard is { Count: > 1 } cards
        && !GameDataManager.LoginData.subscriptions.Exists(s => s.packName == cards[1].packName);

    /// <summary>Choices of a skill without a level-up, due as soon as the battle runs.</summary>
    public int extraPicks;

    /// <summary>The next of them was begun before the program was closed, and so many are left of it; 0: all.</summary>
    public int restOfPick;

    /// <summary>Ids of the skills that lie before him, or lay there when the program was closed; and whether a film had brought them.</summary>
    public List<int> offered = [];
    public bool isOfferedForFilm;

    public void OpenExtraPick() => extraPicks++;

    /// <summary>Marks the places for skills that this run lacks, on the pause screen and in the level-up menu.</summary>
    public void ShowLockedSkills()
    {
        pausePopup.ShowLockSkill();
        powerupMenu.ShowLockSkill();
    }

    /// <summary>An evolution takes the field of those that it was made of.</summary>
    void OnSkillApplied(object? sender, object? args)
    {
        if ((sender ?? args) is not EvoSkill evolution || SkillGenerator.Instance.OrNone() is not { } skills)
        {
            return;
        }
        foreach (var (id, weapon) in skills.activeSkillPrefs)
        {
            if (weapon.Alive() && skills.GetSkillById(id) is ActiveSkill active && active.evoId == evolution.id)
            {
                weapon.SetActive(false);
            }
        }
        if (CurrentState is not (null or InitState))
        {
            // Once time runs again: the new weapon begins with a bang.
            this.StartDelayMethod(0.05f, Celebrate);
        }
    }

    void Celebrate()
    {
        Arena.Spawn(FlowTemplates.Evolution, player.Position2);
        player.Get<StandsOut>()?.Shine(0.5f);
        player.Get<GunnerLook>()?.RaiseGun(0.3f);
        flashScreen.OrNone()?.Flash(1, 0.3f, 0.35f);
        CameraShaker.Instance.ShortShake2D(0.2f, 0.4f, 25, 5);
        AudioManager.Instance.PlaySound(SoundName.Equip_Combine_Text_Show); // its fanfare rang when it was shown
    }
}

/// <summary>Carries the battle's camera. It is switched off when the player has died for good.</summary>
public sealed class CameraRig : Component
{
    public float maxLookDistance;
    public SceneObject? parent;

    public override void OnCreated() => parent = Object.Parent;
}
