namespace AshBastion.Game;

/// <summary>
/// For developers, tests and measurements: single battles without lobby, account or server. A window can show them, and
/// without one they run as fast as the machine can.
/// </summary>
public static class Trial
{
    const float Frame = 1 / 60f;

    static bool levelUp;
    static Vector2 lastPlace;
    static int aside, side;

    public static PlayerController Player => AIController.SharedInstance!.Player;
    public static MapInitializer Map => MapInitializer.instance!;
    public static HordeSpawner Horde => Map.hordeSpawner;

    public static bool Won { get; private set; }
    public static bool Lost => Player.playerHealth.isDead;
    public static bool IsOver => Won || Lost;

    /// <summary>Puts the configuration where the game keeps it, as the start-up does.</summary>
    /// <param name="file">The server's configuration file of a name.</param>
    public static void Configure(Func<string, byte[]> file)
    {
        T Read<T>(string name) => Json.Read<T>(file(name))!;
        GameDataManager.enemy = Read<DataEnemyResponse>("enemy").data.enemy;
        GameDataManager.stages = Read<StageDataResponse>("stage").data.config;
        GameDataManager.stageGoldMine = Read<StageGoldMineDataResponse>("gold_mine").data.config.listStages[0];
        GameDataManager.dailyChallengeConfigData = Read<DailyChallengeConfigResponse>("daily_challenge").data.config;
        GameDataManager.character = Read<CharacterDataResponse>("character").data.c;
        GameDataManager.skill = Read<SkillDataRespond>("skill").data.skill;
        GameDataManager.weaponDatas = Read<WeaponDataResponse>("weapon").weaponDatas.datas;
        GameDataManager.rewardInGame = Read<InGameRewardDataRespond>("reward").data.reward;
        if (!Templates.Has("Managers/GameDataManager"))
        {
            Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        }
        BattleScene.Add();
    }

    /// <param name="stage">Of a main stage or of a daily challenge; the gold mine has one of its own.</param>
    /// <param name="strength">Times the attack and the hit points of a new player.</param>
    /// <param name="row">The wave row with which it begins.</param>
    public static void Start(int stage = 1000000, int seed = 1, PlayMode mode = PlayMode.Normal, float strength = 1, int row = 0, int gun = GunId.Revolver)
    {
        Rng.Seed(seed);
        SaveSystem.data = new SaveData();
        GameDataManager.LoginData = new LoginData();
        var chosen = mode switch
        {
            PlayMode.GoldMine => GameDataManager.stageGoldMine,
            PlayMode.DailyChallenge => GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs.Find(s => s.stageID == stage),
            _ => GameDataManager.stages!.listStages.Find(s => s.stageID == stage),
        } ?? throw new ArgumentException($"There is no stage {stage}.");
        var hub = GameDataManager.Instance!;
        hub.playMode = mode;
        hub.isLoadStageProgress = row > 0;
        if (row > 0)
        {
            SaveSystem.data.stageTimeMilestone = chosen.listDataSpawn[row].timeStart;
            SaveSystem.data.playerMode = mode;
            SaveSystem.data.currentHP_inGame = -1;
            SaveSystem.data.playerLevel = 1;
        }
        SelectedMap.Stage = chosen;
        var character = GameDataManager.character!.baseStats;
        Loadout.CharacterSelection = character;
        Loadout.GunSelection = GameDataManager.weaponDatas!.weapons.Find(w => w.id == gun);
        Loadout.skill = GameDataManager.skill;
        Loadout.stats = new StatsHolder();
        Loadout.stats[StatType.BulletDamage].UpdateBaseValue(character.attack * strength);
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(character.hp * strength);
        Won = levelUp = false;
        (aside, side) = (0, 0);
        Scenes.Changed += Begin;
        Scenes.Load(BattleScene.For(mode));
    }

    /// <summary>
    /// Opens a battle in the window: <c>--trial stage=1000001 row=20 strength=3 mode=GoldMine seed=5 gun=1110001 pilot</c>, all of
    /// them optional.
    /// </summary>
    public static void Open(string[] args)
    {
        string Value(string key, string otherwise) =>
            args.FirstOrDefault(a => a.StartsWith(key + "=", StringComparison.Ordinal))?[(key.Length + 1)..] ?? otherwise;
        World.FrameEnds += Choose;
        if (args.Contains("pilot"))
        {
            Scenes.Changed += _ => TakeOver();
        }
        Start(int.Parse(Value("stage", "1000000")), int.Parse(Value("seed", "1")), Enum.Parse<PlayMode>(Value("mode", "Normal")),
            float.Parse(Value("strength", "1"), System.Globalization.CultureInfo.InvariantCulture), int.Parse(Value("row", "0")), int.Parse(Value("gun", "1110000")));
    }

    static void Begin(string scene)
    {
        Scenes.Changed -= Begin;
        NotificationCenter.instance.AddObserver(OnWon, GameTimer.TimeLimitNotification);
        Player.playerXP.OnLevelChanged.Add(_ => levelUp = true);
        if (MapBeginConfigure.Instance.OrNone() is { currentMap: null } floors)
        {
            floors.InitNextFloor();
        }
    }

    static void OnWon(object? sender, object? args) => Won = true;

    /// <summary>Lets the pilot steer from now on.</summary>
    public static void TakeOver() => Player.pilot = Steer;

    /// <summary>Takes the first of the choices that a level-up offers, where no menu shows them.</summary>
    public static void Choose()
    {
        if (!levelUp || SkillGenerator.Instance.OrNone() is not { } skills)
        {
            return;
        }
        levelUp = false;
        if (skills.GetRandom(3, false) is [{ } first, ..])
        {
            skills.OnConfirmUpdateSkill(first);
        }
        Player.playerXP.CheckLevelUp();
    }

    /// <summary>Runs frames until the time is over or the battle is.</summary>
    public static void Run(float seconds)
    {
        for (int i = (int)Math.Round(seconds / Frame); i > 0 && !IsOver; i--)
        {
            World.Frame(Frame);
            Choose();
        }
    }

    /// <summary>Away from enemies and shots, towards gems and an open gate, and rather in the middle than in a corner.</summary>
    static Vector2 Steer()
    {
        var at = Player.Position2;
        if (MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is { isOpened: true } gate)
        {
            return AroundWalls(at, (gate.Position2 - at).Unit());
        }
        var way = Vector2.Zero;
        foreach (var ai in AIController.aiComponents)
        {
            way += Away(at, ai.Position2, ai.enemyType == EnemyType.Mob ? 3.5f : 6);
        }
        using (var shots = Arena.Tagged(Tags.EnemyShot))
        {
            foreach (var shot in shots)
            {
                way += Away(at, shot.Position2, 2.5f);
            }
        }
        using (var pickups = Arena.Tagged(Tags.Pickup))
        {
            SceneObject? nearest = null;
            foreach (var o in pickups)
            {
                if (nearest is null || (o.Position2 - at).LengthSquared() < (nearest.Position2 - at).LengthSquared())
                {
                    nearest = o;
                }
            }
            way += nearest is null ? Vector2.Zero : (nearest.Position2 - at).Unit() * 0.5f;
        }
        if (MapBeginConfigure.Instance.Alive())
        {
            way -= at * 0.06f;
        }
        return way.LengthSquared() > 0.02f ? way.Unit() : Vector2.Zero;
    }

    /// <summary>Whoever stands before a wall goes along it for a while, and next time the other way.</summary>
    static Vector2 AroundWalls(Vector2 at, Vector2 ahead)
    {
        if (aside <= 0 && (at - lastPlace).LengthSquared() < 1e-4f)
        {
            (aside, side) = (40 + Math.Abs(side) / 2, side > 0 ? -side - 10 : 10 - side);
        }
        lastPlace = at;
        return aside-- > 0 ? ahead.Rotated(Math.Sign(side) * 80) : ahead;
    }

    static Vector2 Away(Vector2 at, Vector2 from, float reach)
    {
        var away = at - from;
        float distance = away.Length();
        return distance < reach && distance > 0.01f ? away / distance * ((reach - distance) * 0.8f) : Vector2.Zero;
    }
}
