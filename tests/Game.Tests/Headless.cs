using AshBastion.Server;

namespace AshBastion.Game.Tests;

/// <summary>
/// A whole battle without window and server: the real scene with the server's configuration, run frame by frame. The
/// pilot steers away from what is near and takes the first choice of every level-up.
/// </summary>
public static class Headless
{
    const float Frame = 1 / 60f;

    public static PlayerController Player => AIController.SharedInstance!.Player;
    public static MapInitializer Map => MapInitializer.instance!;
    public static HordeSpawner Horde => Map.hordeSpawner;

    static bool levelUp;

    /// <summary>True once the stage is won.</summary>
    public static bool Won { get; private set; }

    public static bool Lost => Player.playerHealth.isDead;

    /// <summary>Puts the configuration where the game keeps it, as the start-up does.</summary>
    public static void Configure()
    {
        GameDataManager.enemy = Config<DataEnemyResponse>("enemy").data.enemy;
        GameDataManager.stages = Config<StageDataResponse>("stage").data.config;
        GameDataManager.character = Config<CharacterDataResponse>("character").data.c;
        GameDataManager.skill = Config<SkillDataRespond>("skill").data.skill;
        GameDataManager.weaponDatas = Config<WeaponDataResponse>("weapon").weaponDatas.datas;
        GameDataManager.rewardInGame = Config<InGameRewardDataRespond>("reward").data.reward;
        GameDataManager.LoginData = new LoginData();
        if (!Templates.Has("Managers/GameDataManager"))
        {
            Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        }
        BattleScene.Add();
    }

    static T Config<T>(string name) => Json.Read<T>(ConfigFiles.Find(name)!.Bytes)!;

    /// <summary>Starts a battle and runs it up to its first floor.</summary>
    public static void Start(int stage = 1000000, int seed = 1, PlayMode mode = PlayMode.Normal, float strength = 1)
    {
        Rng.Seed(seed);
        SaveSystem.data = new SaveData();
        Begin(GameDataManager.stages!.listStages.Find(s => s.stageID == stage)!, mode, strength);
    }

    public static void Begin(Stage stage, PlayMode mode = PlayMode.Normal, float strength = 1)
    {
        Won = levelUp = false;
        GameDataManager.Instance!.playMode = mode;
        SelectedMap.Stage = stage;
        var character = GameDataManager.character!.baseStats;
        Loadout.CharacterSelection = character;
        Loadout.GunSelection = GameDataManager.weaponDatas!.weapons[0];
        Loadout.skill = GameDataManager.skill;
        Loadout.stats = new StatsHolder();
        Loadout.stats[StatType.BulletDamage].UpdateBaseValue(character.attack * strength);
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(character.hp * strength);
        Scenes.Load(BattleScene.For(mode));
        World.Frame(Frame);
        NotificationCenter.instance.AddObserver(OnWon, GameTimer.TimeLimitNotification);
        Player.pilot = Steer;
        Player.playerXP.OnLevelChanged.Add(_ => levelUp = true);
        if (MapBeginConfigure.Instance.OrNone() is { currentMap: null } floors)
        {
            floors.InitNextFloor();
        }
    }

    static void OnWon(object? sender, object? args) => Won = true;

    public static void Run(float seconds)
    {
        for (int i = (int)Math.Round(seconds / Frame); i > 0 && !Won && !Lost; i--)
        {
            World.Frame(Frame);
            Choose();
        }
    }

    /// <summary>Runs until the battle is over, or until a time at which it should have been.</summary>
    public static void Finish(float limit = 1500)
    {
        for (float t = 0; t < limit && !Won && !Lost; t += 10)
        {
            Run(10);
        }
    }

    /// <summary>Takes skills as they come, while nobody shows a menu.</summary>
    static void Choose()
    {
        if (levelUp && SkillGenerator.Instance.OrNone() is { } skills)
        {
            if (skills.GetRandom(3, false) is [{ } first, ..])
            {
                skills.OnConfirmUpdateSkill(first);
            }
            levelUp = false;
            Player.playerXP.CheckLevelUp();
        }
    }

    /// <summary>Away from enemies and shots, towards gems, an open gate and the middle of the floor.</summary>
    static Vector2 Steer()
    {
        var at = Player.Position2;
        var way = Vector2.Zero;
        foreach (var ai in AIController.aiComponents)
        {
            Flee(ai.Position2, ai.enemyType == EnemyType.Mob ? 3.5f : 6);
        }
        foreach (var shot in Find.AllWithTag(Tags.EnemyShot))
        {
            Flee(shot.Position2, 2.5f);
        }
        if (MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is { isOpened: true } gate)
        {
            return (gate.Position2 - at).Unit();
        }
        SceneObject? nearest = null;
        foreach (var gem in Find.AllWithTag(Tags.Pickup))
        {
            if (nearest is null || (gem.Position2 - at).LengthSquared() < (nearest.Position2 - at).LengthSquared())
            {
                nearest = gem;
            }
        }
        if (nearest is not null)
        {
            way += (nearest.Position2 - at).Unit() * 0.5f;
        }
        way -= at * 0.06f;
        return way.LengthSquared() > 0.02f ? way.Unit() : Vector2.Zero;

        void Flee(Vector2 from, float reach)
        {
            var away = at - from;
            float distance = away.Length();
            if (distance < reach && distance > 0.01f)
            {
                way += away / distance * (reach - distance) * 0.8f;
            }
        }
    }
}
