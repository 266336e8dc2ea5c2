namespace AshBastion.Game;

/// <summary>
/// All enemies, what they leave behind and what they throw. A creature is a row of the server's table and a picture of
/// the same number; one function builds them all.
/// </summary>
public static class EnemyTemplates
{
    /// <summary>Shots that turn in flight; the others look where they fly or stay upright.</summary>
    static readonly string[] spinning = ["axe", "fang", "hat", "saw", "star", "ticket"];

    static readonly string[] shots = ["axe", "cherry", "fang", "hat", "needle", "orb", "ring", "saw", "skull", "spit", "star", "ticket"];

    /// <summary>Tags of all that enemies shoot, and of what it bursts into.</summary>
    public static IEnumerable<string> ShotTags => shots.Select(name => "enemy_shot_" + name).Concat(["bullet_000", "bullet_008", "bullet_010"]);

    static readonly Color danger = new(0xff, 0x5a, 0x3a);

    /// <summary>What enemies need in every battle scene.</summary>
    public static IEnumerable<ObjectPoolItem> Pools =>
    [
        .. shots.Select(name => new ObjectPoolItem("enemy_shot_" + name, "enemy_shot_" + name, 12, true)),
        new("enemy_fire_pool", "enemy_fire_pool", 6, true),
        new("enemy_mine", "enemy_mine", 4, true),
        new("enemy_turret", "enemy_turret", 4, true),
        new("bullet_000", "bullet_000", 8, true),
        new("bullet_008", "bullet_008", 8, true),
        new("bullet_010", "bullet_010", 8, true),
        new("bullet_011", "bullet_011", 4, true),
        new("trail", "enemy_fire_pool", 8, true),
        new("AcidEnemy", "AcidEnemy", 6, true),
        new("VfxSummon", "VfxSummon", 40, true),
        new("FrameBoss", "FrameBoss", 2, true),
        new("Appear", "Appear", 2, true),
        new("redCircle", "redCircle", 12, true),
        new("explosion", "explosion", 6, true),
        new("deathBurst", "deathBurst", 8, true),
        new("Burrow", "Burrow", 3, true),
        new("EnemyFlash", "EnemyFlash", 12, true),
        new(MobBursts.Small, MobBursts.Small, 16, true),
        new(MobBursts.Large, MobBursts.Large, 2, true),
        new("SlowDown", "SlowDown", 30, true),
        new("Crate", "Crate", 4, true),
        new("Splinters", "Splinters", 2, true),
    ];

    /// <summary>Reads the creatures of the configuration. It is the server's: it may have changed since the last battle.</summary>
    public static void Add(Enemy records)
    {
        AddEffects();
        AddShots(records.listEnemySkill);
        foreach (var mob in records.listMob)
        {
            Add(mob.name, $"figures/mobs/{mob.id}", mob.id, EnemyType.Mob);
        }
        foreach (var elite in records.listElite)
        {
            Add(elite.name, $"figures/elites/{elite.id}", elite.id, EnemyType.Elite);
        }
        foreach (var boss in records.listBoss)
        {
            Add(boss.asset, $"figures/bosses/{boss.id}", boss.id, EnemyType.Boss);
        }
        // The boss that loses its head leaves either whole or in two parts.
        Remains("Boss_002_Death 1", "figures/bosses/1230002", EnemyType.Boss);
        Remains("Boss_002_Death 2", "figures/bosses/1230002", EnemyType.Boss);
        Add("MiniBoss", "figures/bosses/1230002-head", 0, EnemyType.Boss);
        Templates.Add("ArenaBoss", ArenaFence);
    }

    static void Add(string name, string picture, int id, EnemyType type)
    {
        int made = 0;
        Templates.Add("Enemys/" + name, o => Build(o, name, picture, id, type, made++));
        Remains(name + "_Death", picture, name == "MiniBoss" ? EnemyType.Elite : type, id); // a head alone falls like anybody
    }

    static void Build(SceneObject o, string name, string picture, int id, EnemyType type, int number)
    {
        bool boss = type == EnemyType.Boss;
        o.Tag = boss ? Tags.Boss : Tags.Enemy;
        o.Layer = boss ? Layers.BossAndEnemyShot : Layers.Enemy;
        o.Interpolated = true;

        var body = new SceneObject("Body", o);
        var figure = body.Add(new FigureRenderer(picture));
        float width = figure.Sprite?.WorldSize.X ?? 2.5f;
        if (type == EnemyType.Mob)
        {
            TellApart(figure, picture, number);
        }
        var flash = body.Add(new FlashSprite { sprite = figure, duration = boss ? 0.06f : 0.033f });
        // Something that fills half the screen neither turns quite white nor gives way much.
        var struck = body.Add(new Struck { figure = figure, flash = flash, give = boss ? 0.25f : type == EnemyType.Elite ? 0.5f : 1, strength = boss ? 0.55f : 1 });
        var muzzle = new SceneObject("Muzzle", o);
        muzzle.LocalPosition = new Vector3(o.InverseTransformPoint(figure.Muzzle), 0);

        var health = new Health { hurtSound = boss ? SoundName.None : SoundName.Hit_Monster_Blood };
        var mover = new MoveComponent2D();
        var ai = new AIComponent
        {
            id = id,
            enemyType = type,
            moveComponent = mover,
            baseMaxMoveSpeed = 2,
            maxMoveSpeed = 2,
            baseAcceleration = 3,
            acceleration = 3,
            specialPoint = muzzle,
            radiusObject = boss ? 2.3f : 0,
            animator = new EnemyAnimator { figure = figure },
        };
        // The boss that may be without its head leaves remains of its own.
        var drops = new SpawnFromObjectPool { tagEnemyDeath = name == "Boss_002" ? "Boss_002_Death 1" : name + "_Death" };
        var numbers = new DamagePopupSpawner();
        health._damagePopupSpawner = numbers;
        health.onHurt.Add(numbers.OnDamageTaken);
        health.onHurtColor.Add(color => struck.Hit(color, numbers._isCritical));
        health.onDeathColor.Add(drops.SpawnEnemyDeathFX);
        health.onDeath.Add(() =>
        {
            ai.bossMini.OrNone()?.SetActive(false);
            o.SetActive(false);
        });

        // Read by the others when they wake.
        o.Add(mover);
        o.Add(new NavAgent { Radius = width * (boss ? 0.16f : 0.2f), Priority = boss ? 20 : type == EnemyType.Elite ? 40 : 50 });
        o.Add(new Collider { Radius = boss ? width * 0.2f : width * 0.16f });
        o.Add(health);
        o.Add(drops);
        o.Add(numbers);
        o.Add(ai.animator);
        o.Add(ai);
        if (type != EnemyType.Mob)
        {
            o.Add(new RunDust { feet = Feet(figure).XY(), size = boss ? 1.5f : 1 });
        }
        switch (type)
        {
            case EnemyType.Elite:
                ai.explosion = Rage(new SceneObject("Rage", o, active: false));
                ai.vfxSkill = Rage(new SceneObject("Sprint", o, active: false));
                Ring(new SceneObject("Ring", o) { LocalPosition = Feet(figure) }, width * 0.3f);
                break;
            case EnemyType.Mob:
                ai.vfxSkill = Rage(new SceneObject("Sprint", o, active: false));
                break;
            case EnemyType.Boss:
                ai.arrowAttack = Arrow(new SceneObject("Arrow", Looks.Ground("Way", o), active: false), ai.radiusObject);
                ai.explosion = Dust(new SceneObject("Stomp", o, active: false) { LocalPosition = Feet(figure) });
                break;
        }
    }

    /// <summary>No two neighbours of a crowd look, stand and walk alike. Their bodies stay the same.</summary>
    static void TellApart(FigureRenderer figure, string picture, int number)
    {
        float share = number * 0.618034f % 1;
        string look = picture + (share < 0.4f ? "" : share < 0.75f ? "~2" : "~3");
        if (ArtLibrary.Has(look))
        {
            figure.Sprite = ArtLibrary.Find(look);
        }
        float other = number * 0.7548777f % 1;
        figure.Object.LocalScale = new Vector3(0.92f + 0.16f * other);
        figure.StepStart = share;
        figure.StepTime = 0.46f + 0.08f * other;
        if (number % 4 == 3)
        {
            // One arm high, head aslant.
            figure.Part("arm-front").Angle = 34;
            figure.Part("arm-back").Angle = -28;
            figure.Part("head").Angle = -10;
        }
    }

    static Vector3 Feet(FigureRenderer figure) =>
        figure.Sprite is { } sprite ? new Vector3(0, (sprite.Size.Y / 2 - sprite.BaseLine) / Sprite.UnitsPerWorld, 0) : Vector3.Zero;

    /// <summary>Sparks around somebody who runs faster than he should.</summary>
    static SceneObject Rage(SceneObject o)
    {
        o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Rate = 16,
            Duration = 0,
            Radius = 0.7f,
            Lifetime = new Vector2(0.3f, 0.5f),
            Speed = new Vector2(1, 2.5f),
            Direction = new Vector2(60, 120),
            StartSize = new Vector2(0.2f, 0.4f),
            EndSize = 0,
            Color = danger,
        });
        return o;
    }

    /// <summary>A red ring tells an elite from the crowd.</summary>
    static void Ring(SceneObject o, float radius)
    {
        const int Pieces = 24;
        var line = new LineRenderer { Order = DrawLayer.Decal + 5, Closed = true, Local = true, StartWidth = 0.08f, EndWidth = 0.08f, Color = danger };
        for (int i = 0; i < Pieces; i++)
        {
            line.Points.Add(Vec.FromAngle(360f * i / Pieces) * new Vector2(radius, radius * 0.4f));
        }
        o.Add(line);
    }

    /// <summary>As wide as the way on which he runs somebody over.</summary>
    static SceneObject Arrow(SceneObject o, float reach)
    {
        const float Length = 14, Drawn = 76 / Sprite.UnitsPerWorld;     // the lane is narrower than its canvas
        var lane = new SceneObject("Lane", o) { LocalPosition = new Vector3(0, Length / 2, 0) };
        lane.Add(new SpriteRenderer("effects/charge-lane", DrawLayer.Decal + 8) { Size = new Vector2(3 * reach / Drawn, Length) });
        o.Add<ArrowSkillBoss>();
        return o;
    }

    static SceneObject Dust(SceneObject o)
    {
        o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/puff")],
            Burst = 18,
            Rate = 0,
            Radius = 1.2f,
            Lifetime = new Vector2(0.4f, 0.7f),
            Speed = new Vector2(8, 22),
            StartSize = new Vector2(0.5f, 1),
            Drag = 0.99f,
        });
        return o;
    }

    /// <summary>A mob bursts; an elite falls over first.</summary>
    static void Remains(string name, string picture, EnemyType type, int id = 0) => Templates.Add("Enemys/" + name, o =>
    {
        var body = new SceneObject("Body", o);
        var figure = body.Add(new FigureRenderer(picture));
        o.Add(new EnemyRemains { figure = figure, type = type, colour = MobBursts.ColourOf(id) });
    });

    // ---- shots ----

    static void AddShots(List<EnemySkill> skills)
    {
        // What bursts and wide fans fly on until they leave the arena.
        List<int> far = [.. skills
            .Where(r => r.bursts > 0 || r.way is EnemyWay.MiddleFirst or EnemyWay.SideFans || r is { way: EnemyWay.Rush, projectilesEachShoot: > 1 })
            .Select(r => r.id)];
        foreach (string name in shots)
        {
            Shot("enemy_shot_" + name, "weapons/enemy_shot_" + name, 1, spinning.Contains(name), far);
        }
        Shot("bullet_000", "weapons/enemy_shot_star", 1, true, far);
        Shot("bullet_008", "weapons/enemy_shot_saw", 1, true, far);
        Shot("bullet_010", "weapons/enemy_shot_star", 1, true, far);
        Shot("bullet_011", "weapons/enemy_mine_thrown", 1, false, far);
        Templates.Add("enemy_mine", o => o.Add(new FigureRenderer("weapons/enemy_mine") { Order = DrawLayer.Pickup, Shadow = false }));
        Templates.Add("enemy_turret", o => o.Add(new FigureRenderer("weapons/enemy_turret")));
        Pool("enemy_fire_pool", "weapons/enemy_fire_pool");
        Pool("AcidEnemy", "weapons/enemy_acid_pool");
    }

    static void Shot(string name, string picture, float scale, bool spins, List<int> far) => Templates.Add(name, o =>
    {
        o.Tag = Tags.EnemyShot;
        o.Layer = Layers.BossAndEnemyShot;
        o.Interpolated = true;
        var body = new SceneObject("Body", o) { LocalScale = new Vector3(scale) };
        body.Add(new SpriteRenderer(picture, DrawLayer.Effect + 6)); // nothing of the player's may hide what hurts him
        if (spins)
        {
            body.Add(new Spinning { spin = new Vector3(0, 0, 420) });
        }
        var shot = new Projectile { hitTag = Tags.Player, radiusTrigger = 0.55f, looksAhead = name is "enemy_shot_needle" or "enemy_shot_spit" };
        shot.move = o.Add(new MoveComponent2D());
        shot.harm = o.Add(new Harmful { hitTag = Tags.Player });
        o.Add(shot);
        shot._timeToLive = o.Add(new TimeToLive { callDeactivateWhenSetLifeTime = true });
        o.Add(new Collider { Radius = 0.35f });
        // Obstacles stop it. Off the floor's edges only some shots bounce, and those know it themselves.
        o.Add(new ProjectileLimit { topEdgeTag = "", bottomEdgeTag = "", leftEdgeTag = "", rightEdgeTag = "", idSkillDisable = far });
        o.Add(new ReflectBullet());
        o.Add(new EndsAtWall());
    });

    /// <summary>Fire or acid on the ground. Its scale is its radius in steps of 1.2 units.</summary>
    static void Pool(string name, string picture)
    {
        const float Drawn = 100 / Sprite.UnitsPerWorld, Radius = 1.2f;
        Templates.Add(name, o =>
        {
            o.Tag = Tags.PlayerShot; // bombs and the way to the next floor put out what bears it
            var splash = Looks.Splash(o, Looks.Danger, DrawLayer.Decal + 8);
            var body = Looks.Ground("Pool", o);
            body.LocalScale = new Vector3(Radius / Drawn);
            body.Add(new FigureRenderer(picture) { Order = DrawLayer.Decal + 7, Shadow = false }); // the player's own pools lie below
            // It burns to its end, and must be seen as long.
            o.Add(new MolotovBurn { hitTag = Tags.Player, isEnemySkill = true, radiusTrigger = Radius - 0.4f, explosive = splash, endColor = new(255, 255, 255, 130) });
            o.Add(new TimeToLive());
        });
    }

    // ---- effects ----

    static void AddEffects()
    {
        Templates.Add("VfxSummon", o =>
        {
            // The rune circle fills in the second before the enemy stands there.
            var ground = Looks.Ground("Ground", o);
            Spin(Layer(ground, "Runes", "world/common/summon-circle#runes", DrawLayer.Decal + 7), 90);
            var core = Layer(ground, "Core", "world/common/summon-circle#core", DrawLayer.Decal + 7);
            core.Add(new GrowOnSpawn());
        });
        Templates.Add("FrameBoss", o =>
        {
            Spin(Layer(o, "Rays", "world/common/boss-marker#rays", DrawLayer.Decal + 4), 40);
            Layer(o, "Emblem", "world/common/boss-marker#emblem", DrawLayer.Decal + 5).Add(new ScaleBounce { scaleTo = new Vector3(1.12f), bouncePerSecond = 2 });
        });
        Templates.Add("Appear", o =>
        {
            var light = new SceneObject("Light", o) { LocalPosition = new Vector3(0, 1.5f, 0) };
            light.Add(new SpriteRenderer("world/common/arrival-light", DrawLayer.Decal + 9)); // he lands in it
            light.Add(new GrowOnSpawn { seconds = 0.3f });
        });
        Templates.Add("redCircle", o =>
        {
            // The drawn circle has a radius of 240; a scale of 1 means 3 world units.
            const float Scale = 3 * Sprite.UnitsPerWorld / 240;
            foreach (string part in (ReadOnlySpan<string>)["area", "fill", "edge"])
            {
                new SceneObject("Picture", new SceneObject(part, o)) { LocalScale = new Vector3(Scale) }.Add(new SpriteRenderer("effects/warning#" + part, DrawLayer.Decal + 8));
            }
        });
        // Their scale is their reach.
        Templates.Add("explosion", o => Pop.Blast(o, new Pop { seconds = 0.55f, from = 0.3f / Pop.BlastRadius, to = 1.1f / Pop.BlastRadius }));
        Templates.Add("deathBurst", o => Pop.Blast(o, new Pop { seconds = 0.35f, from = 0.3f / Pop.BlastRadius, to = 1.3f / Pop.BlastRadius }));
        Templates.Add(MobBursts.Small, o => MobBursts.Make(o, 255));
        Templates.Add(MobBursts.Large, o => MobBursts.Make(o, 400));
        Templates.Add("Burrow", o =>
        {
            // Broken ground, with dust and stones that fly off.
            Pop.Make(o, "effects/burrow", new Pop { seconds = 2.4f, from = 0.6f, to = 1.25f, fadeAfter = 0.7f }, DrawLayer.Decal + 7);
            Dust(o);
        });
        Templates.Add("EnemyFlash", o => Pop.Make(o, "effects/hit", new Pop { seconds = 0.13f, from = 0.5f, to = 1, fadeAfter = 0.3f }).Get<SpriteRenderer>()!.Color = danger);
        Templates.Add("SlowDown", o =>
        {
            var ring = new LineRenderer { Order = DrawLayer.Decal + 5, Closed = true, Local = true, StartWidth = 0.1f, EndWidth = 0.1f, Color = new Color(0x8f, 0xd8, 0xff) };
            for (int i = 0; i < 16; i++)
            {
                ring.Points.Add(Vec.FromAngle(22.5f * i) * new Vector2(0.75f, 0.3f) - new Vector2(0, 0.55f));
            }
            o.Add(ring);
        });
        Templates.Add("Crate", CrateBox);
        Templates.Add("Splinters", o =>
        {
            o.Add(new ParticleEmitter
            {
                Sprites = [ArtLibrary.Find("pickups/crate_plank"), ArtLibrary.Find("pickups/crate_corner"), ArtLibrary.Find("pickups/crate_splinter"), ArtLibrary.Find("pickups/crate_stamp")],
                Burst = 9,
                Rate = 0,
                Lifetime = new Vector2(0.45f, 0.7f),
                Speed = new Vector2(3, 7),
                Direction = new Vector2(20, 160),
                Spin = new Vector2(-400, 400),
                Gravity = new Vector2(0, -18),
            });
            o.Add(new TimeToLive { lifetime = 0.8f });
        });
        Templates.Add("Fx_Boss_Trail_Bullet_Slow", o => Rage(o));
    }

    /// <summary>Breaks at the first hit. Weapons take it for an enemy; the count of kills does not.</summary>
    static void CrateBox(SceneObject o)
    {
        o.Tag = Tags.Enemy;
        o.Layer = Layers.Enemy;
        var box = new SceneObject("Box", o);
        box.Add(new SpriteRenderer("pickups/crate"));
        box.Add(new GrowOnSpawn { seconds = 0.25f }); // it may come in the middle of the picture
        var crate = new Crate();
        var health = new Health { maxHP = 1 };
        health.onDeath.Add(() =>
        {
            MapInitializer.instance!.enemyKilled--;
            crate.SpawnPickup();
            Arena.Spawn("Splinters", o.Position2);
            crate.DestroyCrate();
        });
        o.Add(health);
        o.Add(new AIComponent { damageToPlayer = 0 });
        o.Add(crate);
    }

    static SceneObject Layer(SceneObject parent, string name, string picture, int order)
    {
        var o = new SceneObject(name, parent);
        o.Add(new SpriteRenderer(picture, order));
        return o;
    }

    static void Spin(SceneObject o, float speed) => o.Add(new Spinning { spin = new Vector3(0, 0, speed) });

    // ---- the boss fence ----

    static void ArenaFence(SceneObject o)
    {
        var pieces = new SceneObject("Pieces", o, active: false);
        var arena = new ArenaBoss();
        string picture = FloorMap.FolderOf(ChapterId.First + Math.Max(0, (SelectedMap.Stage?.mapTile ?? 0) - 1430000)) + "fence";
        for (int i = 0; i < 150; i++)
        {
            var piece = new SceneObject("Fence", pieces, active: false) { Tag = Tags.Fence, Layer = Layers.BossAndEnemyShot };
            var spike = new SceneObject("Picture", piece) { LocalPosition = new Vector3(0, -MapDesign.FeetBelow, 0) };
            spike.Add(new SpriteRenderer(picture) { Standing = true });
            spike.Add(new GrowOnSpawn { seconds = 0.15f + 0.02f * (i % 8) });
            piece.Add(new Collider { Radius = 0.5f });
            arena.fenceHarmfuls.Add(piece.Add(new AIComponent()));
        }
        arena.line = Outline(new SceneObject("Outline", o, active: false));
        arena.line2 = Outline(new SceneObject("Outline 2", o, active: false));
        o.Add(arena);

        static LineRenderer Outline(SceneObject o) => o.Add(new LineRenderer { Order = DrawLayer.Decal + 6, StartWidth = 0.35f, EndWidth = 0.35f, Color = new Color(danger, 170) });
    }
}

/// <summary>A dead enemy: pressed by the last blow it springs up and bursts, or flies off and bursts where it lands.</summary>
public sealed class EnemyRemains : Component
{
    const float White = 0.033f, Pressed = 0.05f, Gone = 0.1f, Fall = 0.35f;     // seconds
    const float Shortest = 0.5f, Far = 1.2f, Longest = 3.2f;                    // world units that it flies

    public FigureRenderer figure = null!;
    public Color colour;

    /// <summary>A boss takes his time, and <see cref="BossDeath"/> tells when he is gone.</summary>
    public EnemyType type;

    float time;
    Vector2 flight;

    /// <summary>Sends it flying, the farther the more of its life the last hit would have taken.</summary>
    public void Throw(Vector2 way, float share)
    {
        float distance = type == EnemyType.Boss ? 0 : Math.Clamp(1.3f * MathF.Sqrt(share), Shortest, Longest);
        flight = (way.Unit() is var unit && unit != Vector2.Zero ? unit : Vector2.UnitX) * distance;
    }

    bool Falls => type == EnemyType.Elite || flight.LengthSquared() > Far * Far || !CameraShaker.IsOn;

    public override void OnActivated()
    {
        time = 0;
        figure.Aside = Vector2.Zero;
        figure.Stretch = Vector2.One;
        if (type == EnemyType.Boss)
        {
            if (BossDeath.Instance.OrNone() is { } death)
            {
                death.Begin(figure);
            }
            else
            {
                Object.SetActive(false);
            }
            return;
        }
        figure.Flash = CameraShaker.Glare;
    }

    public override void FrameTick()
    {
        if (type == EnemyType.Boss)
        {
            return;
        }
        if (time == 0 && Falls)
        {
            figure.Play("Death");       // not as soon as it is shown: the figure itself begins anew after this
        }
        time += Time.Delta;
        figure.Flash = time < White ? figure.Flash : 0;
        if (Falls)
        {
            float share = Math.Min(1, time / Fall);
            figure.Aside = flight * Ease.OutQuad.At(share) + new Vector2(0, flight.Length() * 1.4f * share * (1 - share));
        }
        else
        {
            figure.Stretch = time < Pressed
                ? Vector2.Lerp(Vector2.One, new Vector2(1.28f, 0.68f), Ease.OutQuad.At(time / Pressed))
                : Vector2.Lerp(new Vector2(1.28f, 0.68f), new Vector2(0.8f, 1.24f), Ease.OutQuad.At(Math.Min(1, (time - Pressed) / (Gone - Pressed))));
        }
        if (time >= (Falls ? Fall : Gone))
        {
            var at = Position2 + (Falls ? flight : Vector2.Zero);
            Object.SetActive(false);
            MobBursts.Show(type == EnemyType.Elite ? MobBursts.Large : MobBursts.Small, at, colour);
        }
    }
}

/// <summary>Clouds of dust behind somebody heavy who charges.</summary>
public sealed class RunDust : Component
{
    const float Fast = 6.5f;            // units a second; faster than any of them walks
    const float Apart = 1.5f;           // units between two clouds

    public Vector2 feet;
    public float size = 1;

    Vector2 last, cloud;

    public override void OnActivated() => last = cloud = Position2;

    public override void FrameTick()
    {
        var now = Position2;
        if (Time.Delta > 0 && (now - last).Length() > Fast * Time.Delta && (now - cloud).Length() > Apart)
        {
            Arena.Spawn(FlowTemplates.Puff, now + feet - (now - last).Unit() * size, size);
            cloud = now;
        }
        last = now;
    }
}

/// <summary>Grows from nothing to its full size.</summary>
public sealed class GrowOnSpawn : Component
{
    public float seconds = 1;
    float time;

    public override void OnActivated()
    {
        time = 0;
        Object.LocalScale = new Vector3(0.01f);
    }

    public override void FrameTick()
    {
        if (time < seconds)
        {
            time += Time.Delta;
            Object.LocalScale = new Vector3(Math.Clamp(time / seconds, 0.01f, 1));
        }
    }
}
