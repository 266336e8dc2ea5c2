namespace AshBastion.Game.Tests;

/// <summary>The smallest scene in which the player can fight: no waves, no map, enemies where a test puts them.</summary>
public abstract class ArenaTest : WorldTest
{
    protected PlayerController Player { get; private set; } = null!;

    protected void Open(Weapon? gun = null)
    {
        Rng.Seed(1);
        SaveSystem.data = new SaveData();
        GameDataManager.LoginData = new LoginData();
        SelectedMap.Stage = new Stage { stageType = MapType.open, listDataSpawn = [] };
        Loadout.stats = new StatsHolder();
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(100);
        Loadout.CharacterSelection = new BaseStats { movementSpeed = 4, critDamage = 150, itemLootRange = 1, listExpLevelup = [10, 20, 30, 40] };
        Loadout.GunSelection = gun ?? Gun(6, 0.5f, 2);
        CombatTemplates.Add();
        Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        Templates.Add("TestEnemy", Enemy);
        Scenes.Add("Arena", () =>
        {
            Layers.SetUp();
            var services = new SceneObject("Services");
            var pool = services.Add(new ObjectPooler());
            pool.itemsToPool = [.. StatusTemplates.Pools, new ObjectPoolItem("TestEnemy", "TestEnemy", 4, true)];
            var player = Templates.Make(PlayerTemplates.Player)!;
            player.SetActive(true);
            Player = player.Get<PlayerController>()!;
            services.Add(new AIController { followTransform = player });
            services.Add(new MoveSystem2D());
            CombatTemplates.AddServices(services, Player);
        });
        Scenes.Load("Arena");
        Run(0.02f);
    }

    protected static Weapon Gun(int magazine, float fireRate, float reload, int id = GunId.Revolver) => new()
    {
        id = id,
        damageMultiplier = [10],
        numberOfProjectiles = [magazine],
        fire_rate = [fireRate],
        cooldown = [reload],
        spread = [0],
        projectilesFightSpeed = [13],
        bulletSize = [1],
        duration = [1.2f],
        interval = [1],
        piercing = [0],
        knockback = [1],
    };

    static void Enemy(SceneObject o)
    {
        o.Tag = Tags.Enemy;
        o.Layer = Layers.Enemy;
        var health = new Health { maxHP = 1000 };
        o.Add(health);
        var move = o.Add(new MoveComponent2D { knockbackForce = 1 });
        o.Add(new AIComponent { moveComponent = move, damageToPlayer = 0, maxMoveSpeed = 0 });
        health.onDeath.Add(() => o.SetActive(false));
    }

    protected static Health Place(float x, float y, int hp = 1000)
    {
        var o = ObjectPooler.SharedInstance!.GetPooledObject("TestEnemy")!;
        o.Position2 = new Vector2(x, y);
        var health = o.Get<Health>()!;
        health.maxHP = hp;
        o.SetActive(true);
        return health;
    }
}
