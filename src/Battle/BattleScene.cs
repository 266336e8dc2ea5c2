namespace AshBastion.Game;

/// <summary>
/// The two battle scenes: "Battle_Kiln5" plays main stages floor by floor, "Battle" everything else on endless ground.
/// </summary>
public static class BattleScene
{
    public static void Add()
    {
        RunFacts.Now = new BattleFacts();
        CombatTemplates.Add();
        FlowTemplates.Add();
        EffectTemplates.Add();
        DifficultyModifier.AddAll();
        for (int chapter = 0; chapter < 10; chapter++)
        {
            if (ArtLibrary.Find(FloorMap.FolderOf(ChapterId.First + chapter) + "ground") is { } ground)
            {
                Resources.Add($"BackgroundMap/{1430000 + chapter}", ground);
            }
        }
        Scenes.Add(SceneNames.Floors, () => Build(true));
        Scenes.Add(SceneNames.OpenGround, () => Build(false));
    }

    static void Build(bool floors)
    {
        Layers.SetUp();
        EnemyTemplates.Add(GameDataManager.enemy!);
        new SceneObject("Object pool").Add(new ObjectPooler
        {
            itemsToPool =
            [
                .. EnemyTemplates.Pools,
                .. StatusTemplates.Pools,
                .. FlowTemplates.Pools,
                new(EffectTemplates.DamagePopup, EffectTemplates.DamagePopup, 40, false),      // more could not be read
            ],
        });
        if (floors)
        {
            AddFloors();
        }

        var player = Templates.Make(PlayerTemplates.Player)!;
        var controller = player.Get<PlayerController>()!;
        var rig = AddCamera(player);

        var services = new SceneObject("Battle");
        var flash = EffectTemplates.MakeScreenFlash();
        controller.playerCollider.damageScreenFlash = flash;
        var bosses = new BossSpawner { playerTransform = player, damageScreenFlash = flash };
        var horde = new HordeSpawner { playerTransform = player, bossSpawner = bosses, screenFlash = flash };
        bosses.hordeSpawner = horde;
        var timer = new GameTimer();
        services.Add(new AIController { followTransform = player, hordeSpawner = horde });
        services.Add(timer);
        services.Add(new ScoreCalculator { gameTimer = timer, playerXP = controller.playerXP });
        services.Add(new MoveSystem2D());
        services.Add(new SkillEnemySummon());
        services.Add(horde);
        services.Add(bosses);
        services.Add(new ExpAutoSpawner());
        CombatTemplates.AddServices(services, controller);

        new SceneObject("Boss deaths").Add(new BossDeath());
        var pause = services.Add(new PauseController());
        var game = new GameController
        {
            player = player,
            playerHealth = controller.playerHealth,
            playerXP = controller.playerXP,
            playerGold = controller.playerGold,
            pauseController = pause,
            skillGenerator = services.Get<SkillGenerator>()!,
            playerCameraRig = rig,
            screenFlash = flash,
        };
        BattleHud.Build(game, out var warning);
        DangerEdge.Make(player.Get<StandsOut>()!);
        new SceneObject("Flow").Add(game);
        services.Add(new MapInitializer { hordeSpawner = horde, bossSpawner = bosses, gameTimer = timer, warning = warning });
        services.Add(new DifficultyInitializer { hordeSpawner = horde, bossSpawner = bosses, gameController = game });
        if (!floors)
        {
            AddOpenGround(player);
            services.Add(new CrateSpawner { playerTransform = player });
        }
        player.SetActive(true);
    }

    static CameraRig AddCamera(SceneObject player)
    {
        var o = new SceneObject("Camera");
        var camera = o.Add(new Camera());
        o.Add(new CameraMap { camera = camera, player = player });
        o.Add(new CameraShaker());
        Atmosphere.Make(o);
        return o.Add(new CameraRig());
    }

    static void AddFloors()
    {
        var holder = new SceneObject("Floor");
        NavObstacle Wall(string name) => new SceneObject(name, holder).Add(new NavObstacle());
        new SceneObject("Floors").Add(new MapBeginConfigure
        {
            mapHolder = holder,
            boundTop = Wall("Top"),
            boundBottom = Wall("Bottom"),
            boundLeft = Wall("Left"),
            boundRight = Wall("Right"),
        });
    }

    static void AddOpenGround(SceneObject player)
    {
        var root = new SceneObject("Ground");
        var open = Set("Open", 4);
        for (int i = 0; i < 4; i++)
        {
            open.Children[i].Position2 = new Vector2(i % 2, i / 2) * 32;
        }
        root.Add(new WorldScroller { player = player, tiles = [.. open.Children], mapOpen = open, mapSquare = Set("Square", 2), mapVertical = Set("Vertical", 2) });

        SceneObject Set(string name, int pieces)
        {
            var set = new SceneObject(name, root);
            for (int i = 0; i < pieces; i++)
            {
                new SceneObject("Tile", set).Add(new SpriteRenderer { Order = DrawLayer.Ground });
            }
            return set;
        }
    }
}
