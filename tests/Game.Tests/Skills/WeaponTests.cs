using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class WeaponTests : SkillTest
{
    public static TheoryData<int, int> AllWeapons()
    {
        var data = new TheoryData<int, int>();
        foreach (var skill in GameTables.Skill.activeSkills.Where(s => !GunKind.Has(s.id)))
        {
            data.Add(skill.id, 1);
            data.Add(skill.id, 5);
        }
        foreach (var skill in GameTables.Skill.evoSkills.Where(s => !GunKind.Has(s.id) && s.partOf == 0))
        {
            data.Add(skill.id, 1);
        }
        return data;
    }

    /// <summary>What a new row of a skill, a gun or an enemy's skill needs beside it.</summary>
    [Fact]
    public void EveryRowHasItsTemplateItsPicturesAndItsTexts()
    {
        CombatTemplates.Add();
        SkillTemplates.AddPassives(GameTables.Skill.passiveEffects);
        EnemyTemplates.Add(GameTables.Enemy);
        var faults = new List<string>();
        var all = GameTables.Skill.activeSkills.Concat<SkillData>(GameTables.Skill.passiveEffects).Concat(GameTables.Skill.evoSkills).Concat(GameTables.Skill.rewardSkills);
        foreach (var skill in all.Where(s => s is not EvoSkill { partOf: not 0 }))
        {
            bool isGun = GameTables.Weapons.Exists(gun => gun.id == skill.id || gun.evoId == skill.id);
            string template = isGun ? $"Weapons/Weapon_{skill.id}" : $"Skills/PF_Skill_{skill.id}";
            Expect(skill is RewardSkill || Templates.Has(template), $"skill {skill.id}: no template \"{template}\"");
            Expect(ArtLibrary.Has($"Icon/icon_skill_{skill.id}"), $"skill {skill.id}: no picture \"Icon/icon_skill_{skill.id}\"");
            Expect(skill.name is { Length: > 0 } && skill.listDescription is { Count: > 0 } texts && texts.TrueForAll(t => t.Length > 0), $"skill {skill.id}: no name or no text for a level");
            Expect(skill is not PassiveEffects { effect: PassiveEffect.None }, $"skill {skill.id}: the column \"effect\" is empty");
        }
        foreach (int gun in GameTables.Weapons.SelectMany(w => new[] { w.id, w.evoId }))
        {
            Expect(GunKind.Has(gun), $"gun {gun}: no row in GunKind.All");
            Expect(GameTables.Skill.activeSkills.Exists(s => s.id == gun) || GameTables.Skill.evoSkills.Exists(s => s.id == gun), $"gun {gun}: no row with its texts among the skills");
            foreach (string picture in new[] { $"weapons/gun_{gun}", GunKind.Of(gun).Pattern == GunPattern.TwinCuts ? $"weapons/shot_{gun}_yellow" : $"weapons/shot_{gun}" })
            {
                Expect(ArtLibrary.Has(picture), $"gun {gun}: no picture \"{picture}\"");
            }
        }
        foreach (var skill in GameTables.Enemy.listEnemySkill.Where(s => !string.IsNullOrEmpty(s.bulletType)))
        {
            Expect(EnemyTemplates.Pools.Any(pool => pool.tag == skill.bulletType && Templates.Has(pool.objectToPool)), $"enemy skill {skill.id}: no pool \"{skill.bulletType}\"");
        }
        Assert.Empty(faults);

        void Expect(bool found, string what)
        {
            if (!found)
            {
                faults.Add(what);
            }
        }
    }

    [Theory]
    [MemberData(nameof(AllWeapons))]
    public void EveryWeaponHurtsWhoStandsAroundAndIsCreditedWithIt(int id, int level)
    {
        OpenWithSkills(prepare: () =>
        {
            GameDataManager.segmentID = id is >= 1120024 and <= 1120027 ? 1002 : 1000;
            GameDataManager.LoginData = new LoginData();
        });
        Player.disableAction.Flip(); // the gun is silent
        if (Skills.GetSkillById(id) is null)
        {
            var late = Skills.Records.activeSkills.Concat<SkillData>(Skills.Records.evoSkills).First(s => s.id == id);
            Skills._skillDatas.Add(late);
        }
        for (int i = 0; i < 12; i++)
        {
            var place = Vec.FromAngle(i * 30) * (1.5f + i % 3 * 1.7f);
            Place(place.X, place.Y, 1_000_000);
        }
        Take(id, level);
        Run(14);
        Assert.True(Skills.totalSkillDamages[id] > 0, "it dealt nothing");
        float lost = AIController.aiComponents.Sum(ai => ai.Object.Get<Health>()!.maxHP - ai.Object.Get<Health>()!.HP);
        Assert.InRange(Skills.totalSkillDamages[id], lost * 0.9f, lost * 1.1f + 30);
    }

    [Fact]
    public void AVolleyKeepsItsRhythmAndNoBonusStopsTime()
    {
        var neutral = new StatMod();
        var schedule = new Schedule();
        schedule.Set(3, 0.2f, 2, single: false);
        Assert.Equal([0.2f, 0.2f, 1.6f], schedule.Waits.Select(w => MathF.Round(w, 3)));
        Assert.True(schedule.Advance(0.001f, neutral), "a new level attacks at once");

        schedule.SetCycle(0.2f, 0.1f);
        var hasty = new StatMod();
        hasty.AddMultiplierBonus(1e6f);
        int attacks = 0;
        for (int i = 0; i < 50; i++)
        {
            attacks += schedule.Advance(0.02f, hasty) ? 1 : 0;
        }
        Assert.InRange(attacks, 1, 25);
    }

    [Theory]
    [InlineData(4, 3)]
    [InlineData(-5, 1)]
    [InlineData(1, -6)]
    public void AHuntingArrowFliesThroughWhoStandsAlone(float x, float y)
    {
        OpenWithSkills();
        Player.disableAction.Flip();
        Place(x, y, 1_000_000);
        Take(1120013);
        Run(10);
        Assert.True(Skills.totalSkillDamages[1120013] > 300, $"{Skills.totalSkillDamages[1120013]}");
    }

    /// <summary>A player who lets his shield evolve must not lose his protection, nor the blow against whoever stands before him.</summary>
    [Theory]
    [InlineData(1120010)]
    [InlineData(1120021)]
    public void AShieldAndWhatItBecomesStopShotsAndHurtWhoIsClose(int id)
    {
        OpenWithSkills();
        Player.disableAction.Flip();
        EnemyTemplates.Add(GameTables.Enemy);
        string shot = EnemyTemplates.ShotTags.First();
        ObjectPooler.SharedInstance!.AddObject(shot, shot, 20, true);
        var flying = Enumerable.Range(0, 20).Select(i =>
        {
            var o = ObjectPooler.SharedInstance.GetPooledObject(shot)!;
            o.Position2 = new Vector2(2 + 0.3f * i, 0);
            o.SetActive(true);
            o.Get<Projectile>()!.SetLifeTime(60);
            return o;
        }).ToList();
        var enemy = Place(1, 0, 1_000_000);
        Run(1);
        Assert.All(flying, o => Assert.True(o.ActiveInHierarchy));
        Take(id);
        Run(1);
        Assert.True(enemy.HP < enemy.maxHP);
        Assert.Contains(flying, o => !o.ActiveInHierarchy);
    }

    [Fact]
    public void TheShieldOfABlackHoleStopsShots()
    {
        OpenWithSkills(GunId.HoleCannon);
        EnemyTemplates.Add(GameTables.Enemy);
        string shot = EnemyTemplates.ShotTags.First();
        ObjectPooler.SharedInstance!.AddObject(shot, shot, 2, true);
        SceneObject inside = Arena.Spawn(shot, new Vector2(1.9f, 0))!, outside = Arena.Spawn(shot, new Vector2(4, 0))!;
        Arena.Spawn("ShieldBlackHole", Vector2.Zero)!.Get<ShieldBlackHole>()!.offsetDistance = 2;
        Run(0.1f);
        Assert.Equal((false, true), (inside.ActiveSelf, outside.ActiveSelf));
    }

    [Theory]
    [InlineData(1120006, "PF_SheriffBadge")]
    [InlineData(1120016, "PF_ProtectiveBadge")]
    public void ABadgeStopsShotsButNotThoseOfABoss(int id, string badge)
    {
        OpenWithSkills();
        EnemyTemplates.Add(GameTables.Enemy);
        string shot = EnemyTemplates.ShotTags.First();
        ObjectPooler.SharedInstance!.AddObject(shot, shot, 2, true);
        SkillTrial.Give(id, 1);
        Run(1);
        var place = ObjectPooler.SharedInstance.GetAllPooledObjects(badge)!.First(o => o.ActiveInHierarchy).Position2;
        SceneObject common = Arena.Spawn(shot, place)!, boss = Arena.Spawn(shot, place)!;
        boss.Get<Projectile>()!.BossProjectile = true;
        Run(0.1f);
        Assert.Equal((false, true), (common.ActiveSelf, boss.ActiveSelf));
    }

    [Theory]
    [InlineData(1120028, 1, 0, "PF_Pineapple")]
    [InlineData(1120006, 5, 0.6f, "PF_SheriffBadge")]
    [InlineData(1120016, 1, 0, "PF_ProtectiveBadge")]
    public void WhatNeverPausesIsThereAtOnceOnTheNextFloor(int id, int level, float longer, string shot)
    {
        OpenWithSkills();
        Player.stats[StatType.ProjectileDuration].UpdatePassiveBonus(longer);
        SkillTrial.Give(id, level);
        Run(1);
        Skills.StopPlayActiveSkills();
        Run(1);
        Skills.ContinueActiveSkills();
        Run(0.1f);
        Assert.Contains(ObjectPooler.SharedInstance!.GetAllPooledObjects(shot)!, o => o.ActiveInHierarchy);
    }

    /// <summary>How far out they circle, whether the mushroom or the ring came first.</summary>
    [Theory]
    [InlineData(1120006, "3", "4.5", "3.2")]
    [InlineData(1120026, "1 2 3", "1.5 3 4.5", "1.1 2.1 3.2")]
    public void WhatCirclesGrowsAsAWhole(int id, string own, string mushroom, string bigger)
    {
        OpenWithSkills(prepare: () => GameDataManager.segmentID = 1002);
        Player.ActiveMushroom();
        Take(id);
        Run(1.5f);
        Assert.Equal(mushroom, Circles());
        Run(9);
        Assert.Equal(own, Circles());
        Player.ActiveMushroom();
        Run(1);
        Assert.Equal(mushroom, Circles());
        Run(10);
        Take(1130005);
        Run(1);
        Assert.Equal(bigger, Circles());

        string Circles() => string.Join(' ', Find.All<Orbital>().Where(o => o.Object.ActiveInHierarchy)
            .Select(o => $"{(o.Position2 - Player.Position2).Length():0.#}").Distinct().Order());
    }

    public static TheoryData<int> Guns() => [.. GameTables.Weapons.Select(w => w.id)];

    /// <summary>A gun that kills a crowd faster and a lone boss more slowly would make its evolution a trap.</summary>
    [Theory]
    [MemberData(nameof(Guns))]
    public void AnEvolvedGunIsStrongerAgainstWhoStandsAlone(int gun)
    {
        int evolved = GameTables.Weapons.Find(w => w.id == gun)!.evoId;
        float before = Dealt(() => Take(gun, 5)), after = Dealt(() => Evolve(evolved));
        Assert.True(after > before, $"{before} became {after}");

        float Dealt(Action grow)
        {
            World.Reset();
            OpenWithSkills(gun);
            var boss = Place(3, 0, 1_000_000);
            grow();
            Run(30);
            return boss.maxHP - boss.HP;
        }
    }

    /// <summary>What goes with the old gun the pools would still hand out.</summary>
    [Theory]
    [MemberData(nameof(Guns))]
    public void AnEvolutionTakesNothingFromThePools(int gun)
    {
        OpenWithSkills(gun);
        Place(3, 0, 1_000_000);
        Take(gun, 5);
        Run(15);
        Evolve(GameTables.Weapons.Find(w => w.id == gun)!.evoId);
        Run(0.1f);
        Assert.Equal([], ObjectPooler.SharedInstance!.pooledObjectsDictionary.Where(static pool => pool.Value.Exists(static o => !o.Alive())).Select(static pool => pool.Key));
    }

    /// <summary>Whom another hole has just struck a burst passes over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.36f)]
    public void BlackHolesBurstAtEveryFrameRate(float longer)
    {
        float slow = Dealt(50), fast = Dealt(120);
        Assert.InRange(fast, slow * 0.97f, slow * 1.03f);

        float Dealt(int rate)
        {
            World.Reset();
            OpenWithSkills(GunId.HoleCannon);
            Player.stats[StatType.CritRate].UpdateBaseValue(0);
            Player.stats[StatType.ProjectileDuration].UpdatePassiveBonus(longer);
            var boss = Place(3, 0, 1_000_000);
            Take(GunId.HoleCannon, 5);
            for (int i = 0; i < 30 * rate; i++)
            {
                World.Frame(1f / rate);
            }
            return boss.maxHP - boss.HP;
        }
    }

    /// <summary>Whoever walks takes his badges along in every step. They must not go in and out of a monster twice a frame.</summary>
    [Fact]
    public void BadgesStrikeAsOftenAtEveryFrameRate()
    {
        int slow = Strikes(25), fast = Strikes(50);
        Assert.InRange(slow, fast * 0.9f, fast * 1.1f);

        int Strikes(int rate)
        {
            World.Reset();
            OpenWithSkills();
            Player.gun.Enabled = false;
            Player.pilot = () => Vector2.UnitX.Rotated((float)Time.Now * 40);
            int strikes = 0;
            for (int i = 0; i < 100; i++)
            {
                Place(i % 10 * 2 - 9, i / 10 * 2 - 5, 1_000_000).onHurt.Add(_ => strikes++);
            }
            Evolve(1120016);
            Run(20, 1f / rate);
            return strikes;
        }
    }

    /// <summary>Each of them moves, waits or reloads in frames. Players see 25 to 240 pictures a second.</summary>
    [Theory]
    [InlineData(GunId.Whip)]
    [InlineData(GunId.Scattergun)]
    [InlineData(GunId.HoleCannon)]
    [InlineData(1120027)]   // a spinner with plasma
    [InlineData(1120032)]   // rays that close in
    public void StrikesAsHardOnEveryScreen(int id)
    {
        float slow = Dealt(25), fast = Dealt(240);
        Assert.InRange(slow, fast * 0.97f, fast * 1.03f);

        float Dealt(int picturesASecond)
        {
            World.Reset();
            bool isGun = GunKind.Has(id);
            OpenWithSkills(isGun ? id : GunId.Revolver, () => GameDataManager.segmentID = 1002);
            Player.gun.Enabled = isGun;
            Player.stats[StatType.CritRate].UpdateBaseValue(0);
            var target = Place(2.5f, 0, 1_000_000);
            if (!isGun)
            {
                Open(id);
                Evolve(id);
            }
            for (int i = 0; i < 60 * picturesASecond; i++)
            {
                World.Picture(1f / picturesASecond);
            }
            return target.maxHP - target.HP;
        }
    }

    /// <summary>Their last burn falls on their last moment.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FiresBurnAsOftenOnEveryScreen(bool isTrail)
    {
        float slow = Dealt(60), fast = Dealt(isTrail ? 144 : 80);
        Assert.InRange(fast, slow * 0.97f, slow * 1.03f);

        float Dealt(int framesASecond) => DealtToAField(isTrail, framesASecond, () =>
        {
            if (isTrail)
            {
                LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2150002, currentRarity = Rarity.Excellent });
            }
            else
            {
                Take(1120008);
            }
        });
    }

    /// <summary>The shoes' and the one that is a day's gift.</summary>
    [Fact]
    public void TwoTrailsOfFireHurtTwiceAsMuch()
    {
        Assert.InRange(Dealt(2) / Dealt(1), 1.8f, 2.2f);

        float Dealt(int trails) => DealtToAField(walks: true, 60, () =>
        {
            for (int i = 0; i < trails; i++)
            {
                var rune = Templates.Make("Runes/BurningFloor")!;
                rune.SetActive(true);
                rune.Get<Rune>()!.Attach(Player, 1);
            }
        });
    }

    /// <summary>In 15 seconds, by what <paramref name="arm"/> gives the player.</summary>
    float DealtToAField(bool walks, int framesASecond, Action arm)
    {
        World.Reset();
        OpenWithSkills();
        Player.disableAction.Flip();
        Player.stats[StatType.CritRate].UpdateBaseValue(0);
        var enemies = Enumerable.Range(0, 400).Select(i => Place(i % 20 - 9.5f, i / 20 - 9.5f, 1_000_000)).ToList();
        int steps = 0;
        Player.pilot = () => walks ? Vec.FromAngle(++steps) : Vector2.Zero;
        arm();
        Run(15, 1f / framesASecond);
        return enemies.Sum(enemy => enemy.maxHP - enemy.HP);
    }

    [Theory]
    [InlineData(25)]
    [InlineData(240)]
    public void AChiliBurnsAsLongAsItsCardSays(int picturesASecond)
    {
        OpenWithSkills();
        var chili = new SceneObject("Chili", Player.Object).Add(new ChiliPepperSkill { record = 1410014 });
        World.Frame(0.02f);
        chili.Begin();
        int pictures = 0;
        for (; chili.numberShot > 0; pictures++)
        {
            World.Picture(1f / picturesASecond);
        }
        Assert.Equal(3.2f, pictures / (float)picturesASecond, 0.1f);
    }

    /// <summary>To the nearest each time, until that is the one it came from; and the volley's own time lasts until the reload changes.</summary>
    [Fact]
    public void LightningJumpsOnAndKeepsItsRhythm()
    {
        const int nimbus = 1120024;
        OpenWithSkills(prepare: () => GameDataManager.segmentID = 1002);
        Player.disableAction.Flip();
        Health[] row = [Place(1.5f, 0), Place(4, 0), Place(5.5f, 0), Place(7.5f, 0)];
        var record = Take(nimbus, 4);
        Run(1);
        Assert.Equal([true, true, true, false], row.Select(enemy => enemy.HP < enemy.maxHP));

        var cloud = Skills.activeSkills[nimbus];
        float pause = ((ActiveSkill)record).listCooldown[3], volley = ((ActiveSkill)record).listFireRate[3] * cloud.numProjectiles;
        Assert.Equal(pause + volley, cloud.listAttackCooldown.Sum(), 0.001f);
        Player.stats[StatType.ReloadRate].UpdatePassiveBonus(-0.2f);
        Assert.Equal(0.8f * pause, cloud.listAttackCooldown.Sum(), 0.001f);
    }

    /// <summary>Also one that is used again.</summary>
    [Fact]
    public void APoolOnTheGroundBeginsWithASplash()
    {
        OpenWithSkills();
        Arena.Pool!.AddObject("MolotovExplosion", "Weapons/MolotovExplosion", 1, false);
        for (int use = 0; use < 2; use++)
        {
            var pool = Arena.Spawn("MolotovExplosion", Vector2.Zero, 3)!;
            var splash = pool.Get<MolotovBurn>()!.explosive!;
            Run(0.15f);
            Assert.True(splash.ActiveInHierarchy && splash.LocalScale.X > 2);
            Assert.All(pool.Children, part => Assert.Equal(-MapDesign.FeetBelow, part.Position2.Y, 0.01f)); // a large one lies no lower
            Run(0.5f);
            Assert.False(splash.ActiveInHierarchy);
            pool.SetActive(false);
        }
    }

    /// <summary>A row, a template and an icon are all that a new skill needs.</summary>
    [Fact]
    public void ANewSkillIsOfferedWithoutAnotherLine()
    {
        const int weapon = 1129001, passive = 1139001;
        OpenWithSkills(prepare: () =>
        {
            var table = GameTables.Skill;
            var newWeapon = (ActiveSkill)table.activeSkills.Find(s => s.id == 1120009)!.Clone();
            var newPassive = (PassiveEffects)table.passiveEffects.Find(s => s.effect == PassiveEffect.MoveSpeed)!.Clone();
            (newWeapon.id, newWeapon.evoId, newPassive.id) = (weapon, 0, passive);
            GameDataManager.skill = new Skill { activeSkills = [.. table.activeSkills, newWeapon], passiveEffects = [.. table.passiveEffects, newPassive], evoSkills = table.evoSkills };
            Templates.Add($"Skills/PF_Skill_{weapon}", o => o.Add(new SkillAttackingSummon { shooter = o.Add(new Shooter()), projectileTemplate = "Weapons/PF_Rocket" }));
        });
        var offered = new HashSet<int>();
        for (int draw = 0; draw < 100; draw++)
        {
            offered.UnionWith(Skills.GetRandomSkill(3).Select(s => s.id));
        }
        Assert.Superset(new HashSet<int> { weapon, passive }, offered);
        float speed = Player.stats[StatType.MoveSpeed].Modify(0);
        Take(weapon);
        Take(passive);
        Place(3, 0);
        Run(2);
        Assert.True(Skills.totalSkillDamages[weapon] > 0);
        Assert.True(Player.stats[StatType.MoveSpeed].Modify(0) > speed);
    }

    /// <summary>What a fight shows of a skill: all its damage, its strongest hit, and its shots.</summary>
    readonly record struct Seen(float Damage, float Hit, float Speed, float Size, float Push, float Slow, float Far);

    /// <summary>Also a skill that the player would not have come far enough for.</summary>
    static void Open(int id)
    {
        if (Skills.GetSkillById(id) is null)
        {
            Skills._skillDatas.Add(Skills.Records.activeSkills.Concat<SkillData>(Skills.Records.evoSkills).First(s => s.id == id));
        }
    }

    Seen Watch(int id, bool gadget)
    {
        World.Reset();
        OpenWithSkills(prepare: () => GameDataManager.segmentID = GameTables.Skill.activeSkills.Find(s => s.id == id || s.evoId == id)!.variant > 0 ? 1002 : 1000);
        GameDataManager.GadgetEquip = gadget ? [new Gadget { itemRelateSkill = [id], current_rarity = Rarity.Epic }] : [];
        Player.disableAction.Flip(); // the gun is silent
        // Lightning goes on as long as the next one stands nearer than the last.
        bool jumps = id is 1120024 or 1120025;
        var enemies = Enumerable.Range(0, 16).Select(i => jumps ? new Vector2(30 - 28.5f * MathF.Pow(0.95f, i), 0) : Vec.FromAngle(i * 22.5f) * (1.5f + i % 4 * 1.3f))
            .Select(at => Place(at.X, at.Y, 1_000_000)).ToList();
        Open(id);
        Take(id, 1);
        var seen = new Seen();
        for (int step = 0; step < 1500; step++)
        {
            float[] before = [.. enemies.Select(e => e.HP)];
            Run(0.02f);
            foreach (var push in Find.All<Knockback>())
            {
                var o = push.Object;
                seen = seen with
                {
                    Speed = Math.Max(seen.Speed, o.Get<MoveComponent2D>()?.vector.Length() ?? 0),
                    Size = Math.Max(seen.Size, Math.Abs(o.LocalScale.X)),
                    Push = Math.Max(seen.Push, push.knockbackForce),
                    Far = o.Get<PineappleProjectile>() is null ? seen.Far : Math.Max(seen.Far, (o.Position2 - Player.Position2).Length()),
                };
            }
            seen = seen with
            {
                Hit = Math.Max(seen.Hit, enemies.Select((e, i) => before[i] - e.HP).Max()),
                Slow = Math.Max(seen.Slow, AIController.aiComponents.Max(ai => ai.moveComponent!.percentSlowDown)),
                Size = Math.Max(seen.Size, Find.All<MolotovBurn>().Select(pool => pool.offsetDistance).Concat(Find.All<DamageBurn>().Select(ring => ring.Object.WorldScale.X)).DefaultIfEmpty(0).Max()),
            };
        }
        return seen with { Damage = Skills.totalSkillDamages[id] };
    }

    public static TheoryData<int> Enhanced() => [.. GameTables.Skill.gadgetEffects.Select(e => e.skill).Distinct()];

    [Theory]
    [MemberData(nameof(Enhanced))]
    public void AGadgetDoesWhatItSaysAndNeverWeakensItsSkill(int id)
    {
        Seen without = Watch(id, false), with = Watch(id, true);
        Assert.True(with.Damage > without.Damage * 0.9f, $"{without} became {with}");
        foreach (var effect in GameTables.Skill.gadgetEffects.Where(e => e.skill == id))
        {
            Assert.True(effect.value switch
            {
                GadgetValue.Speed => with.Speed > without.Speed * 1.15f,
                GadgetValue.Knockback => with.Push > without.Push * 1.9f,
                GadgetValue.Size => MathF.Abs(with.Size - without.Size * effect.times) < 0.01f,
                GadgetValue.Damage => with.Hit > without.Hit * 1.2f,
                GadgetValue.Behaviour when id is 1120008 or 1120019 => with.Size > without.Size * 1.4f,
                GadgetValue.Behaviour when id is 1120028 or 1120030 => with.Far < without.Far - 1,
                GadgetValue.Behaviour when id is 1120029 or 1120032 => (without.Slow, with.Slow) == (0, 0.3f),
                _ => with.Damage > without.Damage * 1.1f,
            }, $"{effect.value}: {without} became {with}");
        }
    }

    [Fact]
    public void AGadgetChangesOneBattleAndNotTheConfiguration()
    {
        int before = GameTables.Skill.activeSkills.Find(s => s.id == 1120007)!.listNumberOfProjecttiles[0];
        for (int battle = 0; battle < 2; battle++)
        {
            World.Reset();
            OpenWithSkills(prepare: () => GameDataManager.GadgetEquip = [new Gadget { itemRelateSkill = [1120007], current_rarity = Rarity.Epic }]);
            GameDataManager.GadgetEquip = [new Gadget { itemRelateSkill = [1120007], current_rarity = Rarity.Epic }];
            Take(1120007);
            Assert.Equal(before + 2, Skills.activeSkills[1120007].numProjectiles);
        }
        Assert.Equal(before, GameTables.Skill.activeSkills.Find(s => s.id == 1120007)!.listNumberOfProjecttiles[0]);
    }
}
