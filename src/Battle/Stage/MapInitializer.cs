namespace AshBastion.Game;

/// <summary>Turns the chosen stage into a running battle, and counts what happens in it.</summary>
[RunOrder(Started = -50)]
public sealed class MapInitializer : Component
{
    public static MapInitializer? instance { get; private set; }

    static MapInitializer() => World.SceneEnded += () => instance = null;

    /// <summary>Set by the lobby: a gold chest may be placed.</summary>
    public static bool activeChest { get => SelectedMap.HasGoldChest; set => SelectedMap.HasGoldChest = value; }

    public HordeSpawner hordeSpawner = null!;
    public BossSpawner bossSpawner = null!;
    public GameTimer gameTimer = null!;

    /// <summary>The banner: first child for a boss, second for a crowd.</summary>
    public SceneObject? warning;
    public string goldChestTemplates = "GoldChest";

    public int enemyKilled;
    public float stageStatsmultiplier = 1, stageAtkMultiplier = 1;
    public int eliteKilled, bossKilled, numberDesignDrop, numberEquipmentDrop, numberGadGetDrop;
    public int numberBomb, numberMagnet, numberHeart, numberEquipmentDropTalent;
    public float baseAtkGoldMine, baseHpGoldMine;
    public bool isShowNewSkill;
    int bioFuelCount;

    /// <summary>Gems that lie on this floor.</summary>
    public int BioFuelCount { get => bioFuelCount; set => bioFuelCount = Math.Max(0, value); }

    static GameDataManager? Context => GameDataManager.Instance.OrNone();

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
    }

    public override void OnStarted()
    {
        var stage = SelectedMap.Stage!;
        var mode = Context?.playMode ?? PlayMode.Normal;
        bool continued = Context?.isLoadStageProgress == true;
        if (GameDataManager.GameSegmentSetting?.CheckPointChapter == true && mode == PlayMode.Normal)
        {
            SaveLoadLocalDataSystem.CheckPointChapterData.Enter(stage.stageID);
        }
        var save = SaveSystem.data;
        save.idStageChallenge = mode == PlayMode.DailyChallenge ? stage.stageID : -1;
        save.playerMode = mode;
        stageStatsmultiplier = stage.stageStatsmultiplier > 0 ? stage.stageStatsmultiplier : 1;
        stageAtkMultiplier = stage.stageAtkMultiplier > 0 ? stage.stageAtkMultiplier : 1;
        eliteKilled = bossKilled = numberDesignDrop = numberEquipmentDrop = numberGadGetDrop = numberBomb = numberMagnet = numberHeart = 0;
        enemyKilled = continued ? save.enemyKilled : 0;
        if (continued)
        {
            var run = save.run;
            (eliteKilled, bossKilled, numberDesignDrop, numberEquipmentDrop, numberGadGetDrop) = (run.elites, run.bosses, run.designs, run.equipments, run.gadgets);
            (numberBomb, numberMagnet, numberHeart) = (run.bombs, run.magnets, run.hearts);
        }
        SetCamera(stage);
        if (!WorldScroller.IsNull)
        {
            WorldScroller.Instance.SetSpriteBackground();
        }
        if (mode == PlayMode.GoldMine)
        {
            baseAtkGoldMine = Own(StatType.BulletDamage);
            baseHpGoldMine = (int)Own(StatType.MaxHP) / 4;
        }
        GameController.instance.OrNone()?.numberRevival = continued ? save.countRevival : NumberRevive();
        hordeSpawner.LoadSpawners(stage.listDataSpawn);
        bossSpawner.LoadSpawners(stage.listDataSpawn);
        gameTimer.timeLimit = stage.timeLimit;
        if (!continued)
        {
            save.countSelectSkill_keyEvoLv3 = save.countSelectSkill_keyEvoLv20 = 1;
            save.countDropEqpt_inGame = 0;
        }
        if (mode == PlayMode.DailyChallenge || mode == PlayMode.Normal && InitState.TellsOfSkills)
        {
            ToolHelper.RegisterVoidEvent(OnApplyKeyEvolve);
        }
        else
        {
            OnApplyKeyEvolve();
        }
        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.GAME_ENTER);
        AnalyticsTracking.Track_Stage_Start(stage.stageID, mode.ToString());
        numberEquipmentDropTalent = save.countDropEqpt_inGame;

        static float Own(StatType type)
        {
            var stat = (LoadoutInitializer.Instance.OrNone()?.lobbyStats ?? Loadout.stats)[type];
            return MathF.Round((stat.baseValue + stat.talentTree) * (1 + stat.equipmentBonus), MidpointRounding.ToEven);
        }
    }

    public override void OnDeactivated() => activeChest = false;

    public void SetCamera(Stage stage) => CameraMap.instance.OrNone()?.mapType = stage.stageType;

    /// <summary>Revives of a fresh run.</summary>
    public int NumberRevive()
    {
        if (GameDataManager.GameSegmentSetting is not { } segment)
        {
            return 1;
        }
        if (segment.Revive5Time)
        {
            return 5;
        }
        if (segment.Revive2Time)
        {
            return 2;
        }
        if (segment.ReviveMonthlyCard && GameDataManager.MonthlyCard is { Count: > 1 } cards && cards[1].expiryDate > ServerTime.Now)
        {
            GameController.instance.OrNone()?.numberRevivalFree = 2;
        }
        return 1;
    }

    /// <summary>The perks of the talent tree's keys, on the next frame.</summary>
    public void OnApplyKeyEvolve() => this.StartDelayMethod(0, () =>
    {
        var keys = GameDataManager.LoginData.evolve.keyEvolve;
        if (keys.Contains(1) && SaveSystem.data.countSelectSkill_keyEvoLv3 > 0 && !isShowNewSkill)
        {
            SaveSystem.data.countSelectSkill_keyEvoLv3--;
            GameController.instance.OrNone()?.OpenExtraPick();
        }
        if (keys.Contains(2))
        {
            SkillGenerator.CanReroll = true;
        }
        if (keys.Contains(3))
        {
            AIController.SharedInstance!.Player.stats[StatType.MoveSpeed].AddBaseValue(1);
        }
    });

    SceneObject? goldChest;
    bool goldChestWasDue;

    /// <summary>A gold chest is there, or about to be.</summary>
    public bool OwesGoldChest => goldChestWasDue ? goldChest.OrNone()?.ActiveInHierarchy == true : activeChest;

    /// <summary>A trial pays no gold, and the mine only what lies in it.</summary>
    public void LoadGoldChest()
    {
        goldChestWasDue = true;
        if (SelectedMap.Stage!.stageID < GoldRoll.FirstStage || !activeChest || Context?.playMode is PlayMode.GoldMine or PlayMode.Trials
            || Templates.Make(goldChestTemplates, Object) is not { } chest)
        {
            return;
        }
        goldChest = chest;
        chest.Position = AIController.SharedInstance!.Player.Position + new Vector3(0, 3, 0);
        chest.SetActive(true);
        AudioManager.Instance.PrepareMusic(SoundName.Lucky_Train_BGM);
    }

    /// <summary>One enemy in a hundred leaves a gear chest, for players who own the fifth key; two a day at most.</summary>
    public void DropEquipmentEvo(Vector3 position)
    {
        if (GameDataManager.userEnergyData is not { } today || today.monsterDrop + numberEquipmentDropTalent > 1
            || GameDataManager.LoginData.evolve.currentKeyEvolveID < 5
            || Context?.playMode is PlayMode.GoldMine or PlayMode.Trials
            || Rng.Range(0, 100) != 0
            || Templates.Make("PF_ChestEquipment") is not { } chest)
        {
            return;
        }
        SaveSystem.data.countDropEqpt_inGame = ++numberEquipmentDropTalent;
        if (chest.Get<RewardPickup>() is { } pickup)
        {
            pickup.checkEquipmentDropE = true;
        }
        chest.Position = new Vector3(position.X, position.Y, 0);
        chest.SetActive(true);
    }
}
