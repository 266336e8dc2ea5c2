using static AshBastion.Game.Looks;

namespace AshBastion.Game;

/// <summary>The weapon of every skill: what floats beside the player, what flies, and what it leaves behind.</summary>
public static partial class SkillTemplates
{
    const string Skills = ResourcesFolderPath.FOLDER_SKILLS, Weapons = ResourcesFolderPath.FOLDER_WEAPONS;
    const string GoldSpark = "SparkGold", SteelSpark = "SparkSteel", IceSpark = "SparkIce", AcidSpark = "SparkAcid", FireSpark = "SparkFire", VioletSpark = "SparkViolet";

    /// <summary>Where a shot turns back at an edge that nobody sees.</summary>
    public const string EdgeRipple = "EdgeRipple";

    /// <summary>Half the width of the round pools and of the rings, as they are drawn.</summary>
    const float PoolRadius = 1.56f, AuraRadius = 1.86f;

    /// <summary>What every battle needs, whichever skills come.</summary>
    public static readonly ObjectPoolItem[] Pools =
    [
        new("SkillChest", "SkillChest", 2, true),
        new(EdgeRipple, EdgeRipple, 6, true),
        .. new[] { GoldSpark, SteelSpark, IceSpark, AcidSpark, FireSpark, VioletSpark }.Select(s => new ObjectPoolItem(s, s, 8, true)),
    ];

    public static void Add()
    {
        AddEffects();
        AddThrown();
        AddExploding();
        AddAround();
        AddFromAbove();
        AddHoles();
        AddChest();
        Templates.Add(Skills + "ChiliPepper", o => o.Add(new ChiliPepperSkill { record = 1410014 }));
    }

    // ---- how a weapon is put together ----

    /// <summary>An active skill. Its shooter sits on a child, as shooters ask their parent whose they are.</summary>
    static void Active<TSummon, TShooter>(int id, SoundName sound, string? shot, Action<SceneObject, TSummon, TShooter>? more = null)
        where TSummon : SkillSummon, new() where TShooter : Shooter, new() => Templates.Add($"{Skills}PF_Skill_{id}", o =>
    {
        var shooter = new TShooter();
        var summon = new TSummon { projectileTemplate = shot is null ? null : Weapons + shot, shooter = shooter, soundName = sound };
        more?.Invoke(o, summon, shooter);
        new SceneObject("Shooter", o).Add(shooter);
        o.Add(summon);
    });

    /// <summary>A shot: reach is its hit radius at size 1, chosen to fit its picture.</summary>
    static void Shot<T>(string name, float reach, string? spark, Action<SceneObject, T> more) where T : Projectile, new() =>
        Templates.Add(Weapons + name, o =>
        {
            var shot = GunTemplates.MakeShot<T>(o, reach);
            if (spark is not null)
            {
                Impact(o, spark);
            }
            more(o, shot);
            o.Add(new LeavesFromBehind());
        });

    /// <summary>Shots that bounce off the limits of a floor, not off what stands on it.</summary>
    static void Bounces(SceneObject o) => o.Add(new ProjectileLimit { ignoreObstacle = true });

    /// <summary>Something that hovers beside the player and bobs.</summary>
    static SceneObject Hovering(SceneObject o, string picture, Vector2 at, float size = 1)
    {
        var anchor = new SceneObject("Look", o) { LocalPosition = new Vector3(at, 0) };
        var thing = Picture(anchor, picture, DrawLayer.Effect + 2, size: size);
        thing.Add(new VerticleBounce { bounceHeight = 0.12f, bouncePerSecond = 0.8f });
        return anchor;
    }

    // ---- sparks, slows, smoke ----

    static void AddEffects()
    {
        Spark(GoldSpark, Gold);
        Spark(SteelSpark, Steel);
        Spark(IceSpark, Ice);
        Spark(AcidSpark, Acid);
        Spark(FireSpark, Fire);
        Spark(VioletSpark, Violet);
        Templates.Add(EdgeRipple, o => Pop.Make(o, "effects/shock-ring", new Pop { seconds = 0.45f }, DrawLayer.Effect - 1)
            .Get<SpriteRenderer>()!.Size = new Vector2(1.5f, 4));

        static void Spark(string name, Color color) => Templates.Add(name, o =>
        {
            var picture = Pop.Make(o, "effects/hit", new Pop { seconds = 0.16f, from = 0.25f, to = 0.7f, fadeAfter = 0.6f, spin = 240 }, DrawLayer.Effect + 3);
            picture.Get<SpriteRenderer>()!.Color = color;
        });
    }

    // ---- thrown ----

    static void AddThrown()
    {
        Active<SkillAttackingSummon, BoomerangShooter>(1120000, SoundName.Horseshoe, "PF_Horseshoe", (_, summon, _) =>
        {
            summon.isTargetClosestEnemy = true;
            summon.effectTemplates = [Weapons + "BoomerangProjectile_PF_Ghost"];
        });
        Shot<BoomerangProjectile>("PF_Horseshoe", 0.7f, SteelSpark, (o, _) =>
        {
            o.Add(new EndsAtWall());
            Picture(o, "weapons/horseshoe", spin: 900);
            Trail(o, Steel, 0.5f);
        });
        Templates.Add(Weapons + "BoomerangProjectile_PF_Ghost", o =>
        {
            o.Interpolated = true;
            Picture(o, "weapons/horseshoe_ghost", DrawLayer.Effect - 1, 900).Get<SpriteRenderer>()!.Color = new Color(255, 255, 255, 90);
        });

        Active<SkillEvoSummon, Shooter>(1120011, SoundName.Wingblade, "PF_Wingblade");
        Shot<WingbladeProjectile>("PF_Wingblade", 1, SteelSpark, (o, _) =>
        {
            Picture(o, "weapons/wingblade", spin: 1080);
            o.Add(new AppearsAway());
            Trail(o, Ice, 0.9f, 0.3f);
        });

        Active<SkillAttackingSummon, Shooter>(1120001, SoundName.Hammer, "PF_Hammer");
        Shot<BrickProjectile>("PF_Hammer", 0.8f, GoldSpark, (o, _) =>
        {
            o.Add(new SpriteRenderer("weapons/hammer", DrawLayer.Effect));
            o.Add(new Spinning());
            Trail(o, Steel, 0.5f, 0.12f);
        });
        Active<SkillEvoSummon, ShooterAllProjectileImediate>(1120012, SoundName.Mjolnir, "PF_AnvilMaul", (_, summon, _) => summon.isShootAllProjectileImediate = true);
        Shot<Projectile>("PF_AnvilMaul", 1, GoldSpark, (o, _) =>
        {
            o.Add(new EndsAtWall());
            Picture(o, "weapons/anvil_maul", spin: -720);
            Trail(o, Gold, 0.8f);
            Sparks(o, Gold, 14, 0.3f);
        });

        Active<SkillAttackingSummon, Shooter>(1120002, SoundName.Drill, "PF_Drill");
        Shot<DrillProjectile>("PF_Drill", 0.7f, SteelSpark, (o, _) =>
        {
            o.Add(new SpriteRenderer("weapons/drill", DrawLayer.Effect));
            Sparks(o, Fire, 16, 0.22f, new Vector2(0.9f, 0));
            Bounces(o);
        });
        Active<SkillEvoSummon, Shooter>(1120013, SoundName.Whistling_Arrow, "PF_WhistlingArrow");
        Shot<WhistlingArrowProjectile>("PF_WhistlingArrow", 0.9f, IceSpark, (o, _) =>
        {
            o.Add(new SpriteRenderer("weapons/whistling_arrow", DrawLayer.Effect));
            Trail(o, Ice, 0.6f, 0.45f);
        });

        Active<SkillAttackingSummon, Shooter>(1120010, SoundName.Guard_Shield, "PF_GuardShield", (_, summon, _) => summon.isTargetClosestEnemy = true);
        Shot<GuardShieldProjectile>("PF_GuardShield", 0.8f, GoldSpark, (o, shot) =>
        {
            Picture(o, "weapons/guard_shield", spin: 300);
            shot._blockEnemyProjectTile = EnemyShots;
            Bounces(o);
        });
        Active<SkillEvoSummon, Shooter>(1120021, SoundName.Quantum_Disc, "PF_QuantumDisc", (_, summon, _) => summon.isTargetClosestEnemy = true);
        Shot<QuantumDiscProjectile>("PF_QuantumDisc", 1, VioletSpark, (o, shot) =>
        {
            var picture = Picture(o, "weapons/quantum_disc_1", spin: 540).Get<SpriteRenderer>()!;
            shot.look = o.Add(new StateSprites { sprite = picture });
            for (int i = 0; i < 3; i++)
            {
                shot.look.states[$"{i}"] = ArtLibrary.Find($"weapons/quantum_disc_{i + 1}");
            }
            shot.evoIDQuantumDisc.AddRange([1120022, 1120023]);
            shot._blockEnemyProjectTile = EnemyShots; // what the shield could, its evolution can
            shot.shooter = new SceneObject("Shooter", o).Add(new OverideProjectileShooter());
            Trail(o, Violet, 0.7f);
            Bounces(o);
        });

        Active<SkillAttackingSummon, LonelyShooter>(1120028, SoundName.Pineapple, "PF_Pineapple");
        Shot<PineappleProjectile>("PF_Pineapple", 0.75f, GoldSpark, (o, _) =>
        {
            o.Add(new SpriteRenderer("weapons/pineapple", DrawLayer.Effect));
            Trail(o, Gold, 0.6f);
            Bounces(o);
        });
        Active<SkillEvoSummon, LonelyShooter>(1120030, SoundName.Iron_Pineapple, "PF_IronPineapple", (o, _, _) =>
        {
            var spikes = new SceneObject("Caltrops", o);
            var shooter = new Shooter();
            spikes.Add(new SkillCaltrops { record = 1120031, shooter = shooter });
            new SceneObject("Shooter", spikes).Add(shooter);
        });
        Shot<PineappleProjectile>("PF_IronPineapple", 0.95f, SteelSpark, (o, shot) =>
        {
            o.Add(new SpriteRenderer("weapons/iron_pineapple", DrawLayer.Effect));
            Trail(o, Steel, 0.8f);
            Bounces(o);
        });
        Shot<CaltropsProjectile>("CaltropsSpike", 0.5f, SteelSpark, (o, _) =>
        {
            Picture(o, "weapons/caltrops", spin: 500, size: 1.4f);
            Bounces(o);
        });
        Shot<Projectile>("ChiliFlame", 0.5f, FireSpark, (o, _) => Picture(o, "weapons/chili_flame", at: new Vector2(-0.5f, 0)));
    }

    // ---- what goes off ----

    static void AddExploding()
    {
        Active<SkillAttackingSummon, Shooter>(1120009, SoundName.Rocket, "PF_Rocket", (_, summon, _) =>
        {
            summon.isTargetClosestEnemy = true;
            summon.effectTemplates = [Weapons + "RocketExplosion"];
        });
        Shot<ExplosiveProjectile>("PF_Rocket", 0.5f, null, (o, shot) =>
        {
            o.Add(new SpriteRenderer("weapons/rocket", DrawLayer.Effect));
            Exhaust(o, 0.6f);
            shot.explosionOPTag = "RocketExplosion";
        });
        Blast("RocketExplosion", Color.White, 0.4f);

        Active<SkillEvoSummon, Shooter>(1120020, SoundName.Super_Mega_Rocket, "PF_SharkmawRocket", (_, summon, _) =>
        {
            summon.isTargetClosestEnemy = true;
            summon.effectTemplates = [Weapons + "SharkmawExplosion"];
        });
        Shot<SharkmawRocketProjectile>("PF_SharkmawRocket", 1, FireSpark, (o, shot) =>
        {
            o.Add(new SpriteRenderer("weapons/sharkmaw_rocket", DrawLayer.Effect));
            Exhaust(o, 1, 1.3f);
            shot.explosionOPTag = "SharkmawExplosion";
        });
        Blast("SharkmawExplosion", Color.White, 0.5f, shake: 0.14f);

        Missile(1120003, SoundName.Black_Hawk, "PF_BlackHawk", "weapons/missile_hawk", Violet, clockwise: false, size: 0.9f);
        Missile(1120004, SoundName.White_Eagle, "PF_WhiteEagle", "weapons/missile_eagle", Color.White, clockwise: true, size: 1.5f); // fewer and heavier
        Templates.Add(Weapons + "MissileMark", o => Picture(o, "weapons/missile_mark", DrawLayer.Decal + 6, 60).Get<SpriteRenderer>()!.Color = new Color(255, 255, 255, 200));
        Blast("MissileExplosion", Color.White, 0.35f, strength: 0.7f);

        Templates.Add($"{Skills}PF_Skill_1120014", o =>
        {
            var summon = new MechaPhoenixEvoSummon
            {
                projectileTemplate = Weapons + "PF_PhoenixFeather",
                soundName = SoundName.Mecha_Phoenix,
                effectTemplates = [Weapons + "MissileMark", Weapons + "MissileExplosion"],
            };
            foreach (bool clockwise in new[] { false, true })
            {
                var shooter = new MolotovShooter { isClockwise = clockwise, canAim = true };
                new SceneObject("Shooter", o).Add(shooter);
                summon._shooters.Add(shooter);
            }
            summon.look = Phoenix(o);
            o.Add(summon);
        });
        Missile("PF_PhoenixFeather", "weapons/phoenix_feather", Fire);

        Active<SkillAttackingSummon, MolotovShooter>(1120008, SoundName.None, "PF_AcidBottle", (_, summon, _) => summon.effectTemplates = [Weapons + "MolotovExplosion"]);
        Bottle("PF_AcidBottle", "weapons/acid_bottle", "MolotovExplosion", SoundName.Acid_Bottle);
        Puddle<MolotovBurn>("MolotovExplosion", "weapons/acid_pool");

        Active<SkillEvoSummon, MolotovShooter>(1120019, SoundName.None, "PF_AcidDevice", (_, summon, _) => summon.effectTemplates = [Weapons + "AcidDeviceExplosion"]);
        Bottle("PF_AcidDevice", "weapons/acid_device", "AcidDeviceExplosion", SoundName.Acid_Device);
        Puddle<AcidDeviceBurn>("AcidDeviceExplosion", "weapons/acid_device_pool");
    }

    static void Missile(int id, SoundName sound, string name, string picture, Color trail, bool clockwise, float size)
    {
        Active<SkillAttackingSummon, MolotovShooter>(id, sound, name, (_, summon, shooter) =>
        {
            (shooter.isClockwise, shooter.canAim) = (clockwise, true);
            summon.effectTemplates = [Weapons + "MissileMark", Weapons + "MissileExplosion"];
        });
        Missile(name, picture, trail, size);
    }

    static void Missile(string name, string picture, Color trail, float size = 1) => Shot<MissileProjectile>(name, 0.5f, null, (o, shot) =>
    {
        Picture(o, picture, DrawLayer.Effect + 1, size: size);
        Trail(o, trail, 0.4f * size * size, 0.3f * size);
        shot.explosionOPTag = "MissileExplosion";
        shot.missileTargetTag = "MissileMark";
    });

    /// <summary>Hurts everybody in reach once; its scale is its reach.</summary>
    static void Blast(string name, Color tint, float seconds, float shake = 0, float strength = 1) => Templates.Add(Weapons + name, o =>
    {
        o.Add(new Harmful { isUseFixedUpdate = true });
        var frame = new SceneObject("Frame", o) { LocalScale = new Vector3(1 / Pop.BlastRadius) };
        var picture = Pop.Blast(frame, new Pop { seconds = seconds, from = 0.35f, to = 1, fadeAfter = 0.55f, strength = strength, settles = true, whole = o });
        picture.Get<SpriteRenderer>()!.Color = tint;
        if (shake > 0)
        {
            o.Add(new ShakeOnActivate { shaker = o.Add(new ExplosionShake2D { positionStrength = shake, rotationStrength = 0.2f }) });
        }
    });

    static void Bottle(string name, string picture, string pool, SoundName sound) => Shot<MolotovProjectile>(name, 0.5f, null, (o, shot) =>
    {
        o.Add(new EndsAtWall());
        Picture(o, picture, DrawLayer.Effect + 1, 620);
        shot.explosionOPTag = pool;
        shot.soundName = sound;
    });

    /// <summary>A pool on the ground. Its children are the splash at its beginning and the picture that fades.</summary>
    static void Puddle<T>(string name, string picture) where T : MolotovBurn, new() => Templates.Add(Weapons + name, o =>
    {
        var splash = Splash(o, Acid, DrawLayer.Decal + 3);
        Ground("Picture", o).Add(new SpriteRenderer(picture, DrawLayer.Decal + 2));
        Ground("Bubbles", o).Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Order = DrawLayer.Decal + 3,
            Rate = 7,
            Duration = 0,
            Radius = 1.1f,
            Lifetime = new Vector2(0.4f, 0.7f),
            Speed = new Vector2(0.3f, 0.9f),
            Direction = new Vector2(80, 100),
            StartSize = new Vector2(0.1f, 0.22f),
            EndSize = 0,
            Color = Acid,
        });
        var burn = new T { radiusTrigger = PoolRadius, explosive = splash, endColor = new(255, 255, 255, 130) }; // it burns to its end
        o.Add(burn);
        o.Add(new TimeToLive());
        if (burn is AcidDeviceBurn crawling)
        {
            crawling._moveComponent2D = o.Add(new MoveComponent2D());
            crawling.speedMoveToPlayer = 0.5f; // slower, and nobody sees that it follows him
        }
    });

    static SceneObject Phoenix(SceneObject o)
    {
        const string path = "weapons/mecha_phoenix";
        var anchor = new SceneObject("Look", o) { LocalPosition = new Vector3(-1.5f, 1.7f, 0), LocalScale = new Vector3(1) };
        var bird = new SceneObject("Bird", anchor) { LocalScale = new Vector3(0.62f) };
        bird.Add(new VerticleBounce { bounceHeight = 0.15f, bouncePerSecond = 1 });
        Part(bird, path, "glow", DrawLayer.Effect + 1);
        Part(bird, path, "wing-left", DrawLayer.Effect + 2).Add(new Sway { amplitude = 22, period = 0.55f });
        Part(bird, path, "wing-right", DrawLayer.Effect + 2).Add(new Sway { amplitude = -22, period = 0.55f });
        Part(bird, path, "body", DrawLayer.Effect + 3);
        return anchor;
    }

    // ---- round the player ----

    static void AddAround()
    {
        Active<SkillAttackingSummon, AttachTemplateShooter>(1120005, SoundName.Electric_Guitar, "PF_GuitarAura", (o, summon, shooter) =>
        {
            summon.isProjectileAttackToPlayer = true;
            summon.numberPoolerDefault = 2;
            shooter.onShootAttach.Add(summon.AddToProjectiles);
            summon.look = Hovering(o, "weapons/guitar", new Vector2(-1.75f, 1.1f), 0.9f);
        });
        Aura<ElectricGuitar, DamageBurn>("PF_GuitarAura", "weapons/guitar_aura");
        Active<SkillEvoSummon, AttachTemplateShooter>(1120015, SoundName.Supersonic_Speaker, "PF_SpeakerAura", (o, summon, shooter) =>
        {
            summon.isProjectileAttachToPlayer = true;
            summon.numberPoolerDefault = 2;
            shooter.onShootAttach.Add(summon.AddToProjectiles);
            summon.look = Hovering(o, "weapons/speaker", new Vector2(-1.75f, 1.1f), 0.9f);
        });
        Aura<SupersonicSpeakerProjectile, SupersonicSpeaker>("PF_SpeakerAura", "weapons/speaker_aura");

        Active<SkillAttackingSummon, BadgeShooter>(1120006, SoundName.Sheriff_Badge, "PF_SheriffBadge", (_, summon, _) => summon.isShootAllProjectileImediate = true);
        Orbiting("PF_SheriffBadge", "weapons/badge", 0.5f, 240, Gold, stopsBosses: false);
        Active<SkillEvoSummon, BadgeShooter>(1120016, SoundName.Protective_Badge, "PF_ProtectiveBadge", (_, summon, _) =>
        {
            summon.isShootAllProjectileImediate = true;
            summon.replacedShots = "PF_SheriffBadge";
        });
        Orbiting("PF_ProtectiveBadge", "weapons/badge_protective", 0.5f, 0, Gold, stopsBosses: false);

        Active<SkillAttackingSummon, PlasmaShooter>(1120026, SoundName.Plasma_Device, "PF_PlasmaOrb", (_, summon, _) =>
        {
            summon.isShootAllProjectileImediate = true;
            summon.effectTemplates = [Weapons + "VFX_PlasmaHead_Yellow"];
        });
        Orbiting("PF_PlasmaOrb", "weapons/plasma_orb", 1, 90, null, 2.2f);
        Active<SkillEvoSummon, PlasmaShooter>(1120027, SoundName.Destructive_Spinner, "PF_SpinnerOrb", (_, summon, _) =>
        {
            summon.isShootAllProjectileImediate = true;
            summon.effectTemplates = [Weapons + "VFX_PlasmaHead_Yellow"];
        });
        Orbiting("PF_SpinnerOrb", "weapons/spinner_orb", 1, 180, null, 1.8f);
        Templates.Add(Weapons + "VFX_PlasmaHead_Yellow", o => Picture(o, "weapons/plasma_head", DrawLayer.Effect + 1, size: 2));
    }

    /// <summary>A ring of sound. It is no "Bullet": those are cleared at every change of floor, and it comes only once.</summary>
    static void Aura<T, TArea>(string name, string picture) where T : AuraProjectile, new() where TArea : DamageBurn, new() =>
        Templates.Add(Weapons + name, o =>
        {
            o.Add(new TArea { radiusTrigger = AuraRadius });
            o.Add(new T());
            Part(o, picture, "base", DrawLayer.Decal + 3);
            Part(o, picture, "ring", DrawLayer.Decal + 4).Add(new Spinning { spin = new Vector3(0, 0, 70) });
        });

    /// <param name="reach">It hits whom it touches so near, and stops shots half as far again: there its picture ends.</param>
    /// <param name="stopsBosses">Whether it also stops shots that are marked as a boss's; most bosses fire common ones.</param>
    static void Orbiting(string name, string picture, float reach, float spin, Color? trail, float drawn = 1, bool stopsBosses = true) => Templates.Add(Weapons + name, o =>
    {
        o.Tag = Tags.PlayerShot;
        o.Layer = Layers.PlayerShot;
        var orbital = new Orbital { radiusSpeed = 6, dontRotate = true };
        o.Add(orbital);
        var weapon = new OrbitalWeapon { orbital = orbital, radiusTrigger = reach };
        o.Add(weapon);
        weapon._projectTileCanNotBlock.AddRange(stopsBosses ? [] : EnemyShots);
        o.Add(new Knockback { radiusTrigger = reach * 1.2f });
        o.Add(new TimeToLive());
        Picture(o, picture, spin: spin, size: drawn);
        if (trail is { } color)
        {
            Trail(o, color, 0.45f, 0.22f);
        }
        o.Add(new LeavesFromBehind());
    });

    // ---- from above ----

    static void AddFromAbove()
    {
        Active<ThunderAttackSummon, Shooter>(1120007, SoundName.Laser_Beamm, null);
        Strike("Thunder", "weapons/laser_strike", new Vector2(64, 222), Ice);
        Active<ETBeamEvoSummon, Shooter>(1120017, SoundName.ET_Beam, null);
        Strike("ThunderETBeam", "weapons/visitor_strike", new Vector2(80, 216), Acid, o =>
        {
            var shooter = new ShooterAllProjectileImediate();
            new SceneObject("Shooter", o).Add(shooter);
            o.Add(new ETBeamThunder { evoIDWave = 1120018, projectileTemplate = Weapons + "PF_VisitorDisc", shooter = shooter });
        });
        Shot<Projectile>("PF_VisitorDisc", 0.5f, AcidSpark, (o, _) =>
        {
            o.Add(new EndsAtWall());
            o.Add(new SpriteRenderer("weapons/visitor_disc", DrawLayer.Effect));
            Trail(o, Acid, 0.3f);
        });

        Active<LightningAttackSummon, Shooter>(1120024, SoundName.Lightning_Nimbus, null, (o, summon, _) =>
        {
            summon.isVolleyBesideCycle = true;
            (summon.firePoint, summon.particleSystem) = Cloud(o, summon, "weapons/nimbus");
        });
        Active<EvoLightningAttackSummon, Shooter>(1120025, SoundName.Electro_Storm, null, (o, summon, _) => (summon.firePoint, summon.particleSystem) = Cloud(o, summon, "weapons/electro_storm"));
        Bolt("Lightning", "weapons/bolt_");
        Bolt("LightningEvo", "weapons/bolt_evo_");

        Active<SkillAttackingSummon, SweepShooter>(1120029, SoundName.X_Ray, "PF_GoldLaser", (_, summon, _) => summon.isSingleWait = true);
        Ray<LaserGoldProjectile>("PF_GoldLaser", "weapons/laser_gold", 0.9f);
        Active<SkillEvoSummon, SpiralShooter>(1120032, SoundName.Death_Ray, "PF_DeathRay", (_, summon, _) => summon.isSingleWait = true);
        Ray<LaserEvoProjectile>("PF_DeathRay", "weapons/laser_evo", 1);
    }

    /// <summary>Moves a picture so that a point of it, in its canvas, lies on the object's place.</summary>
    static Vector2 Grounded(string picture, Vector2 point) =>
        ((ArtLibrary.Find(picture)?.Size ?? new Vector2(128, 256)) / 2 - point) * new Vector2(1, -1) / Sprite.UnitsPerWorld;

    static void Strike(string name, string picture, Vector2 ground, Color color, Action<SceneObject>? more = null) => Templates.Add(Weapons + name, o =>
    {
        const float reach = 2, drawn = 120 / Sprite.UnitsPerWorld;
        var beam = new SceneObject("Beam", o) { LocalPosition = Underfoot + new Vector3(Grounded(picture, ground), 0) };
        beam.Add(new SpriteRenderer(picture, DrawLayer.Effect + 2));
        beam.Add(new StrikeLook());
        var frame = new SceneObject("Reach", o) { LocalScale = new Vector3(reach) };
        var area = new SceneObject("Area", frame);
        area.Add(new Harmful { isUseFixedUpdate = true });
        // Its light falls on all whom it strikes.
        var light = Pop.Make(Ground("Light", area), "weapons/strike_light", new Pop { seconds = StrikeLook.End, from = 0.85f / drawn, to = 1.1f / drawn, whole = o }, DrawLayer.Decal + 5);
        light.Get<SpriteRenderer>()!.Color = color;
        o.Add(new TimeToLive { lifetime = StrikeLook.End });
        more?.Invoke(o);
    });

    static (SceneObject, ParticleEmitter) Cloud(SceneObject o, SkillSummon summon, string picture)
    {
        summon.look = Hovering(o, picture, new Vector2(0, 2.7f), 1.1f);
        var point = new SceneObject("Fire point", o) { LocalPosition = new Vector3(0, 2.2f, 0) };
        var sparks = point.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            PlayOnActivate = false,
            Burst = 6,
            Rate = 0,
            Lifetime = new Vector2(0.15f, 0.3f),
            Speed = new Vector2(2, 4),
            StartSize = new Vector2(0.15f, 0.3f),
            EndSize = 0,
            Color = Ice,
        });
        return (point, sparks);
    }

    static void Bolt(string name, string frames) => Templates.Add(Weapons + name, o =>
    {
        var line = o.Add(new LineRenderer { Order = DrawLayer.Effect + 2 });
        var looks = new[] { 1, 1, 2, 3, 4, 2, 4 }; // a jump shows the first and the last two, a direct bolt the rest
        o.Add(new ChainLightning { lineRenderer = line, chainMaterial = [.. looks.Select(i => ArtLibrary.Find(frames + i))] });
        Picture(o, "weapons/bolt_hit", DrawLayer.Effect + 3, 400, size: 0.9f);
    });

    static void Ray<T>(string name, string picture, float reach) where T : LaserProjectile, new() => Shot<T>(name, reach, FireSpark, (o, shot) =>
    {
        var standing = new SceneObject("Ray", Ground("Ground", o)) { LocalPosition = new Vector3(Grounded(picture, new Vector2(64, 226)), 0) };
        shot.beam = Part(standing, picture, "beam", DrawLayer.Effect + 1);
        Part(standing, picture, "impact", DrawLayer.Effect + 2);
    });

    // ---- passives ----

    /// <summary>A passive that raises a value is its row alone; one that acts by itself has a component for it.</summary>
    public static void AddPassives(List<PassiveEffects> rows)
    {
        foreach (var row in rows)
        {
            var effect = row.effect;
            Templates.Add($"{Skills}PF_Skill_{row.id}", o =>
            {
                o.Add(new SkillPassiveSummon { skillID = effect });
                if (effect == PassiveEffect.Regeneration)
                {
                    o.Add(new RegenHPOvertime { timeToRegen = 10 });
                }
            });
        }
    }

    // ---- black holes ----

    static void AddHoles()
    {
        const float drawn = 120f / Sprite.UnitsPerWorld;    // radius of the hole in its picture
        Hole("BlackHole", "weapons/blackhole");
        Hole("BlackHoleEvo", "weapons/blackhole_evo");
        Templates.Add(Weapons + "BigBangBlackHole", o =>
        {
            o.Add(new ExplodesBlackHole());
            o.Add(new TimeToLive { lifetime = 0.1f });
            o.Add(new LeavesFlash { pool = "BlackHoleFlash" });
        });
        Templates.Add(Weapons + "BlackHoleFlash", o => Pop.Make(new SceneObject("Size", o) { LocalScale = new Vector3(1 / drawn) }, "weapons/blackhole_burst",
            new Pop { seconds = 0.3f, from = 0.5f, to = 1.2f, fadeAfter = 0.35f, spin = 120, whole = o }));
        Templates.Add(Weapons + "ShieldBlackHole", o =>
        {
            o.Add(new ShieldBlackHole());
            o.Add(new TimeToLive());
            Picture(o, "weapons/blackhole_shield", DrawLayer.Decal + 5, 40, size: 1 / drawn);
        });

        static void Hole(string name, string picture) => Templates.Add(Weapons + name, o =>
        {
            o.Add(new BlackHole());
            o.Add(new TimeToLive());
            o.Add(new FadesAtTheEnd());
            var disc = new SceneObject("Disc", o) { LocalScale = new Vector3(1 / drawn) };
            Part(disc, picture, "glow", DrawLayer.Decal + 4);
            Part(disc, picture, "swirl", DrawLayer.Decal + 5).Add(new Spinning { spin = new Vector3(0, 0, -260) });
            Part(disc, picture, "core", DrawLayer.Decal + 6).Add(new ScaleBounce { scaleTo = new Vector3(1.1f), bouncePerSecond = 3 });
        });
    }
}

/// <summary>A shot that starts on the gunner hides him until it has left him.</summary>
public sealed class AppearsAway : Component
{
    const float Near = 1.2f, Far = 2.6f;        // world units from him

    SpriteRenderer[] pictures = [];

    public override void OnCreated() => pictures = [.. Object.GetAllInChildren<SpriteRenderer>(true)];

    /// <summary>It is drawn before its first frame.</summary>
    public override void OnActivated() => FrameTick();

    public override void FrameTick()
    {
        if (Arena.Player is { } player)
        {
            float seen = Math.Clamp(((Position2 - player.Position2).Length() - Near) / (Far - Near), 0.25f, 1);
            foreach (var picture in pictures)
            {
                picture.Color = picture.Color.WithAlpha(seen);
            }
        }
    }
}

/// <summary>Opens quickly and closes before its time is over, instead of being gone at once.</summary>
public sealed class FadesAtTheEnd : Component
{
    const float Opens = 0.15f, Closes = 0.35f;  // seconds

    readonly List<(SpriteRenderer Picture, float Alpha)> pictures = [];
    TimeToLive life = null!;
    float age;

    public override void OnCreated()
    {
        life = Get<TimeToLive>()!;
        foreach (var picture in Object.GetAllInChildren<SpriteRenderer>(true))
        {
            pictures.Add((picture, picture.Color.A / 255f));
        }
    }

    public override void OnActivated() => Show(age = 0);

    public override void FrameTick() => Show(age += Time.Delta);

    void Show(float t)
    {
        float seen = Math.Clamp(Math.Min(t / Opens, (life.lifetime - t) / Closes), 0, 1);
        foreach (var (picture, alpha) in pictures)
        {
            picture.Color = picture.Color.WithAlpha(alpha * seen);
        }
    }
}

/// <summary>What is over in a moment is seen for longer than it hurts.</summary>
public sealed class LeavesFlash : Component
{
    public string pool = "";

    public override void OnActivated()
    {
        if (Arena.Pool?.GetPooledObject(pool) is { } flash)
        {
            flash.Position2 = Position2;
            flash.LocalScale = Object.LocalScale;
            flash.SetActive(true);
        }
    }
}

/// <summary>A beam falls, stands and narrows.</summary>
public sealed class StrikeLook : Component
{
    public const float End = 0.35f;                 // seconds
    const float Fall = 0.06f, Stand = 0.2f;

    float age;

    public override void OnActivated() => Show(age = 0);

    public override void FrameTick() => Show(age += Time.Delta);

    void Show(float t) => Object.LocalScale = new Vector3(
        t < Fall ? 0.5f + t / Fall * 0.7f : t < Stand ? 1.2f - (t - Fall) : Math.Max(0, (End - t) / (End - Stand)), 1, 1);
}

public sealed class ShakeOnActivate : Component
{
    public ExplosionShake2D shaker = null!;

    public override void OnActivated() => shaker.Shake();
}
