namespace AshBastion.Game;

/// <summary>
/// What each piece of equipment can do in a battle: item, place among its powers (the rarity opens them one by one), effect.
/// Places that are missing here are plain percentages, which the item's stats hold.
/// </summary>
public static class EquipmentTemplates
{
    const string Ring = "Effects/RadiationRing";

    static readonly Color radiation = new(0xd0, 0xf0, 0x7e), holy = new(0xff, 0xe2, 0x7a, 0xb0), storm = new(0x9d, 0xe8, 0xff, 0xc0);

    static readonly (int Item, int Index, Func<SceneObject, EquipmentEffect> Make)[] powers =
    [
        // weapons
        (1110000, 1, Base((StatType.CritRate, 5))),
        (1110000, 2, Base((StatType.RevolverBonus, 0.2f))),
        (1110000, 3, _ => new DamageUpOnMaxHP { damageUpPercenate = 0.3f }),
        (1110001, 1, Base((StatType.DamageOnElite, 0.15f))),
        (1110001, 2, Base((StatType.ShortGunProjectileDuration, 0.3f))),
        (1110001, 3, _ => new DamageUpOnHP { maxDamageUpPercentage = 0.4f }),
        (1110002, 1, Base((StatType.ProjectileSize, 0.1f))),
        (1110002, 2, Rage((StatType.BulletDamage, 0.15f))),
        (1110002, 3, Base((StatType.ReloadRate, -0.1f))),
        (1110003, 1, Base((StatType.CritDamage, 20))),
        (1110003, 2, Base((StatType.ReloadRate, -0.1f))),
        (1110003, 3, _ => new StatUpTimerOnKill { statChanges = Changes((StatType.BulletDamage, 0.2f)), duration = 3 }),
        (1110004, 1, Base((StatType.CritRate, 5))),
        (1110004, 2, o => new TriggerKatana { _shooter = o.Add(new Shooter()) }),
        (1110004, 3, Base((StatType.DamageOnBoss, 0.25f))),
        (1110009, 1, Base((StatType.DamageOnElite, 0.15f))),
        (1110009, 2, _ => new TriggerBows()),
        (1110009, 3, _ => new ReduceCDBow { reduceCD = 0.5f }),
        (1110010, 1, Base((StatType.ProjectileSize, 0.1f))),
        (1110010, 2, Base((StatType.DamageOnBoss, 0.2f))),
        (1110010, 3, _ => new ExplosionOnKill { multipleDamage = 1 }),

        // necklaces
        (2110000, 2, Radiator),
        (2110000, 3, Radiator),
        (2110001, 1, Base((StatType.DamageOnElite, 0.1f))),
        (2110001, 2, Rage((StatType.BulletDamage, 0.2f))),
        (2110001, 3, Rage((StatType.BulletDamage, 0.4f))),
        (2110002, 2, Rage((StatType.ReloadRate, -0.15f))),
        (2110002, 3, _ => new ReduceCDOnKill { baseKillThreshold = 100, percentageCD = 0.05f, maxPercentageCD = 0.24f }),
        (2110003, 1, Base((StatType.CritDamage, 15))),
        (2110003, 2, Frost(3, 0.2f)),
        (2110003, 3, Frost(4, 0.35f)),
        (2110004, 1, Base((StatType.HealingEffect, 0.1f))),
        (2110004, 2, _ => new StatUpOnPickup { statType = StatType.BulletDamage, percentage = 0.03f, maxPercentage = 0.3f }),
        (2110004, 3, Base((StatType.HealingEffect, 0.3f))),

        // gloves
        (2120000, 2, Base((StatType.DamageOnElite, 0.15f), (StatType.DamageOnBoss, 0.15f))),
        (2120000, 3, Base((StatType.DamageOnElite, 0.3f), (StatType.DamageOnBoss, 0.3f))),
        (2120001, 1, Base((StatType.CritRate, 5))),
        (2120001, 2, _ => new CritBurnOnHit()),
        (2120001, 3, Base((StatType.CritDamage, 40))),
        (2120002, 2, _ => new ExplosionOnKill { multipleDamage = 1 }),
        (2120002, 3, _ => new ExplosionOnKill { multipleDamage = 1 }),
        (2120003, 1, Base((StatType.CritRate, 4))),
        (2120003, 2, _ => new AutoKill { autoKillPercent = 0.02f }),
        (2120003, 3, _ => new AutoKill { autoKillPercent = 0.02f }),
        (2120004, 2, _ => new GainDamageOnKill { baseKillThreshold = 200, percentageATK = 0.03f, maxPercentageATK = 0.3f }),
        (2120004, 3, _ => new DamageUpOnHP { maxDamageUpPercentage = 0.3f }),

        // armour
        (2130000, 2, _ => new RevivePlayerOnDeath { percentHPOnRevive = 0.3f }),
        (2130000, 3, _ => new RevivePlayerOnDeath { percentHPOnRevive = 0.6f, statChanges = Changes((StatType.BulletDamage, 0.2f)) }),
        (2130001, 1, Base((StatType.HealingEffect, 0.1f))),
        (2130001, 2, _ => new GainHPOnKill { baseKillThreshold = 60, percentageHPGain = 0.04f }),
        (2130001, 3, Base((StatType.HealingEffect, 0.3f))),
        (2130002, 2, _ => new ReduceDamageOnPlayer { percenDamageReduce = 0.15f, duration = 3 }),
        (2130002, 3, Base((StatType.ReduceCollisionDamage, -0.15f))),
        (2130003, 1, Base((StatType.HealingEffect, 0.1f))),
        (2130003, 2, Regeneration(0.03f)),
        (2130003, 3, Regeneration(0.06f)),
        (2130004, 2, Blocks(5)),
        (2130004, 3, Blocks(10)),
        (2130005, 2, Answer(5, false)),
        (2130005, 3, Answer(8, true)),

        // belts
        (2140000, 1, Base((StatType.ProjectileDuration, 0.1f))),
        (2140000, 2, o => new TriggerOnAttacks { shotsPerBuff = 8, numOfBullets = 4, _shooter = o.Add(new Shooter()) }),
        (2140000, 3, Base((StatType.ReloadRate, -0.1f))),
        (2140001, 2, _ => new StartWithRandomSkill { numberSkill = 1, typeSkill = PowerupType.Active }),
        (2140001, 3, _ => new StartWithRandomSkill { numberSkill = 1, typeSkill = PowerupType.Passive }),
        (2140002, 2, Shockwave(false)),
        (2140002, 3, Shockwave(true)),
        (2140003, 2, HolyShield),
        (2140003, 3, Base((StatType.ReduceDamage, -0.08f))),
        (2140004, 1, Base((StatType.HealingEffect, 0.1f))),
        (2140004, 2, o => new GainRadiationRingOnHeal { radius = 3, damageMultiple = 8, radiatorRingObject = StatusTemplates.Ring(o, radiation) }),
        (2140004, 3, Base((StatType.HealingEffect, 0.3f))),

        // shoes
        (2150000, 2, _ => new GainHPOnMove { percentageHPGain = 0.01f, duration = 4 }),
        (2150000, 3, _ => new GainHPOnMove { percentageHPGain = 0.01f, duration = 4 }),
        (2150001, 2, o => new InvicibleOnPlayer { duration = 1, timerCoolDown = 20, vfxInvicible = StatusTemplates.Shell(o, holy) }),
        (2150001, 3, Base((StatType.ReduceDamage, -0.08f))),
        (2150002, 1, Base((StatType.MoveSpeed, 0.2f))),
        (2150002, 2, _ => new TrailOnMove { cooldown = 0.15f }),
        (2150002, 3, Base((StatType.MoveSpeed, 0.4f))),
        (2150003, 2, _ => new GainSpeedOnKill { baseKillThreshold = 100, duration = 5, buffvalue = 0.3f }),
        (2150003, 3, _ => new GainSpeedOnKill { baseKillThreshold = 100, duration = 5, buffvalue = 0.3f }),
        (2150004, 2, _ => new GainRadiationRingOnMove { radiantionRingTemplate = Ring }),
        (2150004, 3, _ => new GainRadiationRingOnMove { radiantionRingTemplate = Ring }),
    ];

    public static void Add()
    {
        foreach (var (item, index, make) in powers)
        {
            string name = $"PF_EquipmentSkill_{item}_{index}";
            Templates.Add(ResourcesFolderPath.FOLDER_EQUIPMENT_SKILLS + name, o =>
            {
                var effect = make(o);
                effect.runeName = name;
                o.Add<EquipmentEffect>(effect);
            });
        }
    }

    static StatChange[] Changes(params ReadOnlySpan<(StatType Type, float Value)> changes)
    {
        var made = new StatChange[changes.Length];
        for (int i = 0; i < made.Length; i++)
        {
            made[i] = new StatChange(changes[i].Type, changes[i].Value);
        }
        return made;
    }

    static Func<SceneObject, EquipmentEffect> Base(params (StatType, float)[] changes) =>
        _ => new StatBaseOnEnemy { statChanges = Changes(changes) };

    static Func<SceneObject, EquipmentEffect> Rage((StatType, float) change) => o => new StatUpOnKill
    {
        statChanges = Changes(change),
        effect = StatusTemplates.Shell(o, new Color(0xff, 0x8a, 0x2a, 0x80)),
    };

    static Func<SceneObject, EquipmentEffect> Frost(float radius, float slow) => o =>
    {
        var ring = StatusTemplates.Ring(o, new Color(0x9d, 0xe8, 0xff, 0x60));
        ring.LocalScale = new Vector3(radius);
        ring.SetActive(true);
        return new AuraSlow { radius = radius, slowPercentage = slow };
    };

    static Func<SceneObject, EquipmentEffect> Regeneration(float share) => o => new RegenHPOnKill
    {
        timeInterval = 5,
        regenValue = share,
        effect = StatusTemplates.Shell(o, new Color(0x7d, 0xf0, 0x5a, 0x60)),
    };

    static Func<SceneObject, EquipmentEffect> Blocks(int count)
    {
        return o =>
        {
            var burst = new SceneObject("Burst", o, active: false);
            Pop.Make(burst, "weapons/speaker_aura", new Pop { seconds = 1, from = 0.5f, to = 2.2f, fadeAfter = 0.3f });
            return new ReduceProjectileDamageOnPlayer { numberBulletBlock = count, knockbackForce = 3.2f, effect = burst };
        };
    }

    static Func<SceneObject, EquipmentEffect> Answer(float damage, bool push) => o => new GainRadiationRingOnDamage
    {
        radius = 3,
        cooldown = 3,
        damageMultiple = damage,
        isKnockback = push,
        knockbackForce = 3.2f,
        radiatorRingObject = StatusTemplates.Ring(o, radiation),
    };

    static Func<SceneObject, EquipmentEffect> Shockwave(bool buff) => o => new GainShockwaveShieldOnKill
    {
        radius = 3,
        knockbackForce = 2,
        applyBuff = buff,
        effectShield = StatusTemplates.Shell(o, storm),
        shockwaveShield = StatusTemplates.Ring(o, storm),
    };

    static EquipmentEffect HolyShield(SceneObject o)
    {
        var shield = o.Add(new PreventDamage { shell = StatusTemplates.Shell(o, holy) });
        return new GainShieldOnKill { baseKillThreshold = 100, preventDamage = shield };
    }

    static EquipmentEffect Radiator(SceneObject o)
    {
        var area = new SceneObject("Radiation", o);
        area.Add(new DamageBurn());
        var projectile = GunTemplates.MakeShot<RadiatorNecklaceExcellentSkill>(area, 1);
        StatusTemplates.Ring(area, new Color(0xd0, 0xf0, 0x7e, 0x70)).SetActive(true);
        return new EquipActiveSkill { data = new ProjectileRecipe { size = 2.5f, interval = 0.5f }, _projectile = projectile };
    }
}
