/*
 * Implements lasting effects under the player that act on events or with time. Init is where they
 * subscribe through Hear or HearKills and prepare their objects through Pool. AttackOnShoot counts
 * shots and PeriodicEffect counts time for their subclasses, which supply only the action. The
 * heirs of TimedEffect call Renew on their trigger and put the bonus on or off in Apply, according
 * to the sign. Effects that take an object from the pool themselves set it up first and activate
 * it last.
 */
using System.Collections;

namespace AshBastion.Game;

// What the templates of power-ups carry: effects under the player that answer to his shots, kills, gems and steps.

/// <summary>Every so many shots something more.</summary>
public abstract class AttackOnShoot : LastingRune
{
    public int shotsPerAttack = 5;
    int _counter;

    public override void Init() => Hear(player.gun.OnShoot, () =>
    {
        // With 5 shots per attack, the first four only count, and the fifth attacks and starts the
        // count again.
        if (++_counter >= shotsPerAttack)
        {
            _counter = 0;
            Attack();
        }
    });

    protected abstract void Attack();
}

public sealed class ProjectileOnShoot : AttackOnShoot
{
    public string projectileTemplate = "";
    public float speed = 20, inaccuracy = 45;

    public override void Init()
    {
        // The base hooks up the shots; without this call Attack would never run.
        base.Init();
        Pool(projectileTemplate, 50);
    }

    protected override void Attack()
    {
        if (Arena.Pool?.GetPooledObject(Arena.TagOf(projectileTemplate))?.Get<Projectile>() is not { } shot)
        {
            return;
        }
        // Aims at the closest enemy and then strays by up to half the inaccuracy to either side:
        // 45 gives a turn between -22.5 and 22.5 degrees.
        var way = (AIController.GetClosestAIPos() - Position2).Unit().Rotated(Rng.Range(-inaccuracy / 2, inaccuracy / 2));
        shot.vector = way * speed;
        shot.Object.Rotation = way.Angle();
        // Starts 0.7 ahead in the direction of flight, and is placed before the activation below,
        // so that it does not appear at its former place.
        shot.Object.Position2 = Position2 + way * 0.7f;
        shot.Object.SetActive(true);
    }
}

public sealed class ThunderOnAttack : AttackOnShoot
{
    public int baseDamage, numThunderPerAttack = 1;

    protected override void Attack()
    {
        for (int i = 0; i < numThunderPerAttack; i++)
        {
            // The search is centred on the enemy closest at that moment and is made anew for each
            // thunder; a round that finds no target is passed over.
            if (EnemyFinder.GetClosestEnemy(AIController.GetClosestAIPos(), 15) is { } target)
            {
                ThunderGenerator.SharedInstance.GenerateAt(target, baseDamage);
            }
        }
    }
}

/// <summary>Thunder loads the gun.</summary>
public sealed class AmmoOnThunder : LastingRune
{
    public string staticTemplate = "";
    public float chanceToActivate;
    public int ammoRefillAmount = 1;

    public override void Init()
    {
        Object.LocalPosition = Vector3.Zero;
        Pool(staticTemplate, 5);
        Hear(ThunderGenerator.ThunderHitEvent, (_, _) =>
        {
            // Rolled anew for each thunder hit; the ammunition and the visible effect come
            // together or not at all.
            if (Rng.Value < chanceToActivate)
            {
                player.ammo.GainAmmo(ammoRefillAmount);
                StatusEffects.Hang(Arena.TagOf(staticTemplate), Object);
            }
        });
    }
}

/// <summary>Gems load the gun.</summary>
public sealed class AmmoOnXP : LastingRune
{
    public float chanceToActivate;
    public int ammoRefillAmount = 1;

    public override void Init()
    {
        Object.LocalPosition = Vector3.Zero;
        Hear(XPPickup.XPPickupEvent, (_, _) =>
        {
            // Each gem rolls for itself, so several gathered at once can each load the gun.
            if (Rng.Value < chanceToActivate)
            {
                player.ammo.GainAmmo(ammoRefillAmount);
            }
        });
    }
}

/// <summary>Gems make the gun fast.</summary>
public sealed class BuffOnXP : TimedEffect
{
    public float fireRateBoost;

    public override void Init()
    {
        base.Init();
        // A gem only renews the effect; the bonus itself is changed in Apply.
        Hear(XPPickup.XPPickupEvent, (_, _) => Renew());
    }

    /// <summary>
    /// A boost of 0.2 adds 0.2 with a sign of 1 and -0.2 with a sign of -1, so the field must not
    /// change while the effect is on.
    /// </summary>
    protected override void Apply(int sign) => Stats[StatType.FireRate].AddMultiplierBonus(fireRateBoost * sign);
}

/// <summary>Pain makes fast.</summary>
public sealed class FireRateOnHurt : TimedEffect
{
    public float fireRateBoost, reloadRateBoost;

    public override void Init()
    {
        base.Init();
        Hear(Health.onHurt, _ => Renew());
    }

    protected override void Apply(int sign)
    {
        // Both rates follow the same sign, so they rise and fall together.
        Stats[StatType.FireRate].AddMultiplierBonus(fireRateBoost * sign);
        Stats[StatType.ReloadRate].AddMultiplierBonus(reloadRateBoost * sign);
    }
}

/// <summary>A full magazine hits harder.</summary>
public sealed class DamageUpOnReload : TimedEffect
{
    public float damageBonus;

    public override void Init()
    {
        base.Init();
        Hear(player.ammo.OnReload, Renew);
    }

    protected override void Apply(int sign) => Stats[StatType.BulletDamage].AddMultiplierBonus(damageBonus * sign);
}

/// <summary>Acts again and again.</summary>
public abstract class PeriodicEffect : LastingRune
{
    float _timer;

    protected abstract float Interval { get; }

    protected virtual bool Runs => true;

    public override void FrameTick()
    {
        // Time counts only while Runs holds, because && stops before the addition; a pause keeps
        // the time gathered so far.
        if (Runs && (_timer += Time.Delta) > Interval)
        {
            // Subtracts the interval instead of setting zero, so that the surplus carries over:
            // 1.02 seconds with an interval of 1 leave 0.02. There is at most one act a frame.
            _timer -= Interval;
            Act();
        }
    }

    protected abstract void Act();
}

/// <summary>Companions grow with time.</summary>
public abstract class SummonBuffOverTime : PeriodicEffect
{
    public string SummonTypeID = "";
    public float secondsPerBuff = 30;
    List<ShootingSummon> _summons = [];

    protected override float Interval => secondsPerBuff;

    /// <summary>
    /// The companions are gathered once, inactive ones included, and Act works from this list
    /// without searching again.
    /// </summary>
    public override void Init() => _summons = player.Object.GetAllInChildren<ShootingSummon>(true).FindAll(s => s.SummonTypeID == SummonTypeID);

    protected override void Act()
    {
        foreach (var summon in _summons)
        {
            // The list can outlast its companions, so those that are gone are passed over.
            if (summon.Alive())
            {
                Buff(summon);
            }
        }
    }

    protected abstract void Buff(ShootingSummon summon);
}

public sealed class BuffSummonAttackSpeedOverTime : SummonBuffOverTime
{
    public float attackSpeedBuff;

    /// <summary>
    /// Dividing raises the speed by the given share, and it compounds: with 0.25, a cooldown of 2
    /// becomes 1.6 and then 1.28.
    /// </summary>
    protected override void Buff(ShootingSummon summon) => summon.attackCooldown /= 1 + attackSpeedBuff;
}

public sealed class BuffSummonDamageOverTime : SummonBuffOverTime
{
    public int damageBuff;

    /// <summary>
    /// Adds the same amount each time, so the growth is even and does not compound.
    /// </summary>
    protected override void Buff(ShootingSummon summon) => summon.baseDamage += damageBuff;
}

public sealed class ThunderOverTime : PeriodicEffect
{
    public int baseDamage, thundersPerWave = 1;
    public float cooldown = 5, rangeX = 8, rangeY = 12;

    protected override float Interval => cooldown;

    protected override void Act()
    {
        // Disposed of when the method ends, so the list must not be kept beyond it.
        using var enemies = Arena.Tagged(Tags.Enemy);
        // Leaves those in a rectangle around the player. The ranges are half its sides: with a
        // rangeX of 8, an enemy exactly 8 to the side already drops out.
        enemies.List.RemoveAll(o => Math.Abs(o.Position2.X - player.Position2.X) >= rangeX || Math.Abs(o.Position2.Y - player.Position2.Y) >= rangeY);
        for (int i = 0; i < thundersPerWave && enemies.Any; i++)
        {
            // Drawn anew each time without removing anyone, so one enemy can be struck several
            // times in a wave. An empty list ends the loop before the draw.
            ThunderGenerator.SharedInstance.GenerateAt(enemies.List[Rng.Range(0, enemies.List.Count)], baseDamage);
        }
    }
}

public sealed class ThunderDuringHolyShield : PeriodicEffect
{
    public int baseDamage, thundersPerWave = 1;
    public float cooldown = 1;
    public Vector2 range = new(8, 12);
    PreventDamage? holyShield;

    protected override float Interval => cooldown;

    /// <summary>
    /// The shield is searched for until one is found and is then kept. While there is none, or it
    /// is not active, the timer stands still.
    /// </summary>
    protected override bool Runs => (holyShield ??= player.Object.GetInChildren<PreventDamage>(true))?.isActive == true;

    protected override void Act()
    {
        for (int i = 0; i < thundersPerWave; i++)
        {
            if (EnemyFinder.GetRandomEnemy(player.Position2, range) is { } target)
            {
                ThunderGenerator.SharedInstance.GenerateAt(target, baseDamage);
            }
        }
    }
}

/// <summary>Stronger the longer the player stands.</summary>
public sealed class BuffWhenStanding : LastingRune
{
    public float damageBoostPerTick, secsPerTick = 1;
    public int maxTicks = 5;
    Vector2 _lastFramePos;
    int _ticks;
    float _timer;

    public override void Init() => _lastFramePos = Position2;

    public override void FrameTick()
    {
        if (Position2 != _lastFramePos)
        {
            // A step takes off all ticks at once: with 3 gathered, Change(-3) brings the count and
            // its bonus back to zero.
            Change(-_ticks);
            _timer = 0;
        }
        else if ((_timer += Time.Delta) >= secsPerTick)
        {
            _timer -= secsPerTick;
            // At the limit the timer goes on but adds nothing, so with 5 ticks of 0.1 the bonus
            // stays at 0.5.
            Change(_ticks < maxTicks ? 1 : 0);
        }
        _lastFramePos = Position2;
    }

    void Change(int ticks)
    {
        // Count and bonus change only here and together, so _ticks tells how much has to come off
        // again.
        _ticks += ticks;
        Stats[StatType.BulletDamage].AddMultiplierBonus(damageBoostPerTick * ticks);
    }
}

/// <summary>Who stands still may keep his shot.</summary>
public sealed class RefundAmmoWhenStanding : LastingRune
{
    public float chanceToRefund;
    Vector2 _lastFramePos, _thisFramePos;

    public override void Init()
    {
        _lastFramePos = _thisFramePos = Position2;
        Hear(player.gun.OnShoot, () =>
        {
            // Standing means that the last two frame ticks saw the same place; the shot event
            // itself tells nothing of movement.
            if (_lastFramePos == _thisFramePos && Rng.Value < chanceToRefund)
            {
                player.ammo.GainAmmo(1);
            }
        });
    }

    /// <summary>
    /// The right side is read in full before anything is assigned, so the former place moves on to
    /// _lastFramePos before it is replaced.
    /// </summary>
    public override void FrameTick() => (_lastFramePos, _thisFramePos) = (_thisFramePos, Position2);
}

/// <summary>Thunder blows up who burns.</summary>
public sealed class ExplosionOnBurningThunder : LastingRune
{
    public string explosionTemplate = "";
    public ExplosionShake2D? cameraShaker;

    public override void Init()
    {
        Pool(explosionTemplate, 5);
        Hear(ThunderGenerator.ThunderHitEvent, (_, argument) =>
        {
            // Only a scene object that burns at the moment of the hit sets off the explosion.
            if (argument is SceneObject struck && BurnSystem.SharedInstance.IsBurning(struck))
            {
                Arena.Spawn(Arena.TagOf(explosionTemplate), struck.Position2);
                cameraShaker.OrNone()?.Shake();
            }
        });
    }
}

/// <summary>The frozen shatter.</summary>
public sealed class IceShatterOnDeath : LastingRune
{
    public string shatterTemplate = "";
    public float shatterPercentDamage = 0.1f;

    public override void Init()
    {
        Pool(shatterTemplate, 25);
        HearKills(dead =>
        {
            if (FreezeSystem.SharedInstance.IsFrozen(dead.Object))
            {
                // The damage is a share of the victim's maximum health, rounded down: a maximum of
                // 55 with 0.1 gives 5.
                Blasts.At(Arena.TagOf(shatterTemplate), dead.Position2, Vector3.One, MathF.Floor(shatterPercentDamage * dead.maxHP), 0);
            }
        });
    }
}

/// <summary>The empty magazine lets go of icicles that hunt.</summary>
public sealed class IcicleOnLastAmmo : LastingRune
{
    public string icicleTemplate = "";
    public int numIcicles = 3;

    public override void Init()
    {
        Pool(icicleTemplate, 10);
        Hear(player.ammo.OnAmmoChanged, amount =>
        {
            // The amount is tested before the pool is asked, so other changes of ammunition take
            // no icicle out. The loop also ends early when the pool gives none.
            for (int i = 0; amount == 0 && i < numIcicles && Arena.Pool?.GetPooledObject(Arena.TagOf(icicleTemplate)) is { } icicle; i++)
            {
                icicle.Position2 = player.Position2;
                if (icicle.Get<SeekEnemy>() is { } seeker)
                {
                    seeker.player = player.Object;
                }
                if (icicle.Get<MoveComponent2D>() is { } body)
                {
                    // Each icicle draws its own direction, so they scatter before they hunt.
                    body.vector = Rng.UnitDirection;
                }
                icicle.SetActive(true);
            }
        });
    }
}

/// <summary>The empty magazine sprays to all sides.</summary>
public sealed class SprayOnLastAmmo : LastingRune
{
    public int numOfBullets = 8;
    public float damageMultiplier = 1, delayBetweenShots = 0.05f;

    public override void Init() => Hear(player.ammo.OnAmmoChanged, amount =>
    {
        if (amount == 0)
        {
            StartRoutine(Spray());
        }
    });

    IEnumerator Spray()
    {
        // The first direction is drawn once for the whole spray, so that the bullets share one
        // circle with a random start.
        var (gun, first) = (player.gun, Rng.UnitDirection);
        // Waits as long as the gun does between two shots, so that the spray follows the last shot
        // instead of falling together with it.
        yield return Wait.Seconds(gun.shotCooldown);
        for (int i = 0; i < numOfBullets; i++)
        {
            // The full turn is split evenly: 8 bullets go out 45 degrees apart, from 0 to 315. The
            // recipe is fetched for each bullet, so changes to the gun during the spray count.
            ProjectileFactory.SharedInstance.SpawnProjectile(gun.GetProjectileRecipe(), first.Rotated(360f * i / numOfBullets), Position, damageMultiplier);
            Arena.Play(gun.Kind.Sound);
            yield return Wait.Seconds(delayBetweenShots);
        }
    }
}

/// <summary>Covers the player's back.</summary>
public sealed class ShootBulletsBehind : LastingRune
{
    public int numOfBullets = 1;
    public float spread = 20, damageMultiplier = 0.5f;

    public override void Init() => Hear(player.gun.OnShoot, () =>
    {
        var back = -player.lastDirection.XY().Unit();
        for (int i = 0; i < numOfBullets; i++)
        {
            // Spreads the bullets evenly around the back: 3 with a spread of 20 turn by -10, 0 and
            // 10 degrees. A single one goes straight, which also avoids dividing by zero.
            float turn = numOfBullets < 2 ? 0 : spread * (i / (numOfBullets - 1f) - 0.5f);
            ProjectileFactory.SharedInstance.SpawnProjectile(player.gun.GetProjectileRecipe(), back.Rotated(turn), Position, damageMultiplier, true);
        }
    });
}

/// <summary>The dead fight on for the player.</summary>
public sealed class SummonOnEnemyDeath : LastingRune
{
    public string summonTemplate = "";

    public override void Init()
    {
        Pool(summonTemplate, 200);
        HearKills(dead =>
        {
            if (Arena.Pool?.GetPooledObject(Arena.TagOf(summonTemplate)) is { } summon)
            {
                // Parent and place are set before the activation, so that the summon starts under
                // the player and where the enemy fell.
                summon.SetParent(player.Object);
                summon.Position2 = dead.Position2;
                summon.SetActive(true);
            }
        });
    }
}

public sealed class NoBulletDamage : LastingRune
{
    public override void Init()
    {
        var damage = Stats[StatType.BulletDamage];
        // The reduction takes the share that remains, so zero leaves nothing of the multiplier.
        damage.AddMultiplierReduction(0);
        Log.Trace(FormattableString.Invariant($"{damage.Modify(1)}"));
    }
}

/// <summary>Kills hasten the next reload.</summary>
public sealed class ReloadRateUpOnKill : LastingRune
{
    public float bonusPerStack;
    int _stacks;

    public override void Init()
    {
        HearKills(_ => Change(1));
        // A reload takes off all stacks at once: four kills at 0.1 give 0.4, and Change(-4) brings
        // it back to zero.
        Hear(player.ammo.OnReload, () => Change(-_stacks));
    }

    void Change(int stacks)
    {
        // The count moves together with the bonus, so that the reload can take off exactly what
        // the kills have added.
        _stacks += stacks;
        Stats[StatType.ReloadRate].AddMultiplierBonus(bonusPerStack * stacks);
    }
}
