using Xunit;

namespace AshBastion.Game.Tests;

public sealed class PowerupTests : ArenaTest
{
    [Fact]
    public void APowerupIsOfferedWhenItsTimeHasComeAndAddsUp()
    {
        Open();
        var ammo = new StatPowerup { powerupType = PowerupType.Active, statChanges = [new(StatType.MaxAmmo, 0, isFlatMod: true, flatValue: 2), new(StatType.FireRate, -0.2f)] };
        var later = new StatPowerup { powerupType = PowerupType.Active, prereqs = [ammo] };
        var pool = new SceneObject("Powerups").Add<PowerupGenerator>();
        pool.AddToPool([ammo, later, new StatPowerup { powerupType = PowerupType.Passive }]);
        Assert.Equal([ammo], pool.GetRandom(3));
        pool.RemoveFromPool(ammo);
        Assert.Equal([later], pool.GetRandom(3));

        new SceneObject("Triple", Player.Object).Add(new TripleNextPowerup());
        Run(0.02f);
        ammo.ApplyAndNotify(Player.Object);
        Assert.Equal(6 + 3 * 2, Player.gun.maxAmmo);
        Assert.Equal(0.5f / (0.8f * 0.8f * 0.8f), Player.gun.shotCooldown, 4);
        Player.loadedCharacter!.hp = 100; // they are in the stat already
        new StatPowerup { statChanges = [new(StatType.MaxHP, 0, isFlatMod: true, flatValue: 10)] }.Apply(Player.Object);
        Assert.Equal(110, Player.playerHealth.maxHP);
        LocalizationSystem.language = LocalizationSystem.Language.German;
        Assert.StartsWith("Magazin", ammo.description);
        LocalizationSystem.language = LocalizationSystem.Language.English;
        Assert.Contains("+2</color><br>", ammo.description);
        Assert.Contains("-20%</color><br>", ammo.description);
    }

    [Fact]
    public void AFreezeDiesWithItsBearer()
    {
        Open();
        Player.disableAction.Flip();
        var freezing = new SceneObject("Ice").Add<FreezeSystem>();
        var enemy = Place(5, 5, 10);
        Run(0.02f);
        freezing.Freeze(enemy.Object, 3);
        Run(1.5f);
        Assert.True(enemy.Get<AIComponent>()!.frozen);
        enemy.HPChange(-10);
        enemy.Object.SetActive(true); // the pool gives the body to the next one
        Run(0.1f);
        Assert.False(enemy.Get<AIComponent>()!.frozen);
    }

    /// <summary>All effects of power-ups at once in a fight that gives each of them its cause.</summary>
    [Fact]
    public void EveryEffectOfAPowerupLivesThroughAFight()
    {
        Open(Gun(3, 0.1f, 0.3f));
        new SceneObject("Ice").Add<FreezeSystem>();
        Templates.Add("Chip", o =>
        {
            GunTemplates.MakeShot<Projectile>(o, 0.5f);
            o.Add(new SeekEnemy());
        });
        foreach (LastingRune effect in (LastingRune[])
        [
            new ProjectileOnShoot { projectileTemplate = "Chip", shotsPerAttack = 2 }, new ThunderOnAttack { baseDamage = 5 },
            new AmmoOnThunder { staticTemplate = "Chip", chanceToActivate = 1 }, new AmmoOnXP { chanceToActivate = 1 },
            new BuffWhenStanding { damageBoostPerTick = 0.1f }, new RefundAmmoWhenStanding { chanceToRefund = 0.1f },
            new ExplosionOnBurningThunder { explosionTemplate = "GrenadeExplosion" }, new IceShatterOnDeath { shatterTemplate = "GrenadeExplosion" },
            new IcicleOnLastAmmo { icicleTemplate = "Chip" }, new SprayOnLastAmmo(), new ShootBulletsBehind { numOfBullets = 2 },
            new SummonOnEnemyDeath { summonTemplate = "Chip" }, new ThunderOverTime { baseDamage = 5, cooldown = 0.5f },
            new ThunderDuringHolyShield(), new ReloadRateUpOnKill { bonusPerStack = 0.1f },
        ])
        {
            new SceneObject("Effect", Player.Object).Add<EquipmentEffect>(effect);
        }
        foreach (TimedEffect effect in (TimedEffect[])
            [new BuffOnXP { fireRateBoost = 1, duration = 0.5f }, new FireRateOnHurt { fireRateBoost = 1, duration = 0.5f }, new DamageUpOnReload { duration = 0.5f }])
        {
            new SceneObject("Effect", Player.Object).Add<EquipmentEffect>(effect);
        }
        for (int i = 0; i < 100; i++)
        {
            var enemy = Place(3, i % 5 - 2, 30);
            BurnSystem.SharedInstance.Burn(enemy.Object, 1);
            FreezeSystem.SharedInstance.Freeze(enemy.Object, 1);
            if (i % 10 == 0)
            {
                Player.playerHealth.HPChange(-1);
            }
            Run(0.05f);
        }
        Run(6);
        Player.disableAction.Flip();
        Run(1);
        Assert.Equal(0.1f, Player.gun.shotCooldown, 4); // all boosts have ended
    }

    [Fact]
    public void A_dash_leaves_fading_pictures_of_the_player_behind()
    {
        Open();
        var dash = new ShadowClonePassive { spriteTrail = Player.playerSprite!.Add(new SpriteTrail()) };
        new SceneObject("Dash", Player.Object).Add(dash);
        Run(0.1f);
        Actions.Get("Skill").Started.Invoke();
        Run(0.19f);
        Assert.Equal(2, Pictures());
        Run(0.7f);
        Assert.Equal(0, Pictures());

        int Pictures() => World.Roots.Count(o => o.ActiveSelf && o.Get<SpriteRenderer>() is { Sprite: { } seen } && seen == Player.playerAnimator!.Sprite);
    }

    /// <summary>Throws at whoever is near, as often as its level has shots in three seconds.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 12)]
    public void A_throwing_companion_takes_the_values_of_its_level(int level, float back)
    {
        Open();
        Player.disableAction.Flip(); // his gun rests
        Templates.Add("Chip", o => GunTemplates.MakeShot<Projectile>(o, 0.5f));
        ThrowingSummon thrower = back > 0 ? new BoomerangSummon() : new RPGSummon();
        (thrower.projectileTemplate, thrower.attackCooldown, thrower.bounce) = ("Chip", 5, 2);
        new SceneObject("Thrower", Player.Object).Add<AttackingSummon>(thrower);
        thrower.shooter = thrower.Object.Add<Shooter>();
        thrower.SetSkillData(new ActiveSkill
        {
            currentLevel = level,
            listNumberOfProjecttiles = [1, 3],
            listDamageMultiplier = [10, 20],
            listProjectilesFlightSpeed = [5, 6],
            listProjectilesFlightSpeed2 = [11, 12],
            listBulletSize = [1, 1],
            listKnockback = [0, 0],
            listPiercing = [0, 0],
            listDuration = [2, 2],
        });
        var enemy = Place(3, 0);
        Run(0.02f);
        Assert.Equal(3f / (level == 1 ? 1 : 3), thrower.attackCooldown, 3);
        Assert.Equal((5f + level - 1, back, 2), (thrower.GetProjectileRecipe().projectileSpeed, thrower.GetProjectileRecipe().projectileSpeed2, thrower.GetProjectileRecipe().bounce));
        Run(2);
        Assert.True(enemy.HP < 1000);
    }
}
