/*
 * Implements equipment powers that are set off by kills. Those that listen for themselves hear
 * Health.DeathEvent and ask the dead for an AIComponent, which sorts out deaths of anything else;
 * the others take their cue from KillCounterEffect, through Trigger, or from BigKillEffect,
 * through Begin and End. Gathered keeps a total or a 0-or-1 mark, which Init turns back into
 * bonuses or a shield. RadiationRing is shared with the power that lays rings while walking. A
 * Buff method is called with 1 and later with -1, and both calls must see the same values.
 */
using System.Collections;

namespace AshBastion.Game;

// Powers of equipment that answer to deaths.

/// <summary>The dead blow up.</summary>
public sealed class ExplosionOnKill : EquipmentEffect
{
    public string explosionOPTag = "GrenadeExplosion";
    public float multipleDamage = 1.5f;

    public override void Init()
    {
        // Taking the place of an older one doubles the multiple, from 1.5 to 3.
        if (Replace<ExplosionOnKill>() is not null)
        {
            multipleDamage *= 2;
        }
        Hear(Health.DeathEvent, (sender, _) =>
        {
            if (sender is not Health dead || dead.Get<AIComponent>() is null || Arena.Pool?.GetPooledObject(explosionOPTag) is not { } blast)
            {
                return;
            }
            if (blast.GetInChildren<Harmful>(true) is { } harm)
            {
                // Set for each blast, because a pooled object keeps the damage of its last use and
                // the player's damage may have changed since.
                harm.damageAmount = multipleDamage * BulletDamage;
            }
            blast.Position2 = dead.Position2;
            blast.LocalScale = Vector3.One;
            // Last, so that the blast starts with its damage, place and scale already set.
            blast.SetActive(true);
        });
    }
}

public sealed class GainDamageOnKill : KillCounterEffect
{
    public float percentageATK = 0.03f, maxPercentageATK = 0.3f;

    public override void Init()
    {
        // Puts back the bonus gathered earlier; Trigger then raises the stat and Gathered by the
        // same step.
        Stats[StatType.BulletDamage].AddBuffBonus(Gathered);
        base.Init();
    }

    protected override void Trigger()
    {
        // The margin of 0.01 keeps rounding from allowing one step too many: with 0.03 and 0.3 the
        // tenth step is the last.
        if (Gathered < maxPercentageATK - 0.01f)
        {
            Gathered += percentageATK;
            Stats[StatType.BulletDamage].AddBuffBonus(percentageATK);
        }
    }
}

public sealed class GainHPOnKill : KillCounterEffect
{
    public float percentageHPGain = 0.05f;

    /// <summary>
    /// Rounded down to whole hit points, so a share worth less than one heals nothing.
    /// </summary>
    protected override void Trigger() =>
        Arena.Heal(player, MathF.Floor(percentageHPGain * Health.maxHP * Stats[StatType.HealingEffect].Modify(0)), Position2);
}

/// <summary>Rings of radiation where enemies fall.</summary>
public sealed class GainRadiationRingOnKill : EquipmentEffect
{
    public string radiantionRingTemplate = "";
    public int maxInstances = 3;
    public float timetoLive = 5;
    /// <summary>
    /// Made once at the start and used again. A ring that is switched off counts as free, so no
    /// more than maxInstances burn together.
    /// </summary>
    readonly List<SceneObject> templateRingInstances = [];

    public override void Init()
    {
        for (int i = 0; i < maxInstances; i++)
        {
            // If the template cannot be made the list stays shorter, and with no rings at all the
            // handler just finds none free.
            if (Templates.Make(radiantionRingTemplate) is { } ring)
            {
                templateRingInstances.Add(ring);
            }
        }
        OnEnd(() => templateRingInstances.ForEach(ring => ring.OrNone()?.SetActive(false)));
        Hear(Health.DeathEvent, (sender, _) =>
        {
            // About every second death of an enemy passes the roll. When all rings are burning,
            // that death leaves none, and no burning ring is moved.
            if (sender is Health dead && dead.Get<AIComponent>() is not null && Rng.Value > 0.5f
                && templateRingInstances.Find(ring => !ring.ActiveSelf) is { } free)
            {
                RadiationRing.Lay(free, dead.Position2, player, timetoLive);
            }
        });
    }
}

static class RadiationRing
{
    public static void Lay(SceneObject ring, Vector2 at, PlayerController player, float seconds)
    {
        // Switched off first, so that the last line really turns it on, even when the ring still
        // lies burning somewhere else.
        ring.SetActive(false);
        ring.Position2 = at;
        // Size and damage are taken from the stats now; what the player gains later reaches only
        // rings laid after it.
        ring.LocalScale = new Vector3(player.stats[StatType.ProjectileSize].ModifyMultiplier(1) * player.radiationBuffRange);
        if (ring.Get<MolotovBurn>() is { } fire)
        {
            fire.damage = player.stats[StatType.BulletDamage].ModifyMultiplier(1) * player.radiationBuffDamage;
        }
        // The afterglow is added on top, so the burning itself gets the full number of seconds.
        ring.Get<TimeToLive>()?.SetLifeTime(seconds + MolotovBurn.Afterglow);
        ring.SetActive(true);
    }
}

public sealed class GainShieldOnKill : KillCounterEffect
{
    public PreventDamage preventDamage = null!;

    public override void Init()
    {
        base.Init();
        // The shield has to know the player before Trigger, which may run a few lines below, asks
        // it to protect him.
        preventDamage.OnUpdatePlayer(player);
        // Gathered is 1 from the kill until the shield has caught a hit, so a shield that was
        // still owed or unspent is raised again by the test below.
        Hear(preventDamage.OnDamagePrevented, () => Gathered = 0);
        if (Gathered > 0)
        {
            Trigger();
        }
    }

    /// <summary>It waits while something else protects the player.</summary>
    protected override void Trigger()
    {
        Gathered = 1;
        preventDamage.ApplyInvincibility();
        // If the shield did not take effect, the same method tries again after a second, and so on
        // until it does.
        if (!preventDamage.isActive)
        {
            this.StartDelayMethod(1, Trigger);
        }
    }
}

/// <summary>A big kill charges a shield that throws everybody back at the next hurt.</summary>
public sealed class GainShockwaveShieldOnKill : EquipmentEffect
{
    const float BuffTime = 5;

    public SceneObject? effectShield, shockwaveShield;
    public float radius = 3, knockbackForce = 2;
    public bool applyBuff, isActived;
    /// <summary>
    /// How many speed and damage buffs overlap at the moment; Buff uses it to change the reload
    /// rate only at the first start and the last end.
    /// </summary>
    int buffs;      // that run

    public override void Init()
    {
        effectShield.OrNone()?.SetActive(false);
        shockwaveShield.OrNone()?.SetActive(false);
        Replace<GainShockwaveShieldOnKill>();
        Hear(Health.DeathEvent, (sender, _) =>
        {
            // Only an elite or a boss charges the shield, and not while it is already charged, so
            // charges do not pile up.
            if (!isActived && sender is Health dead && dead.Get<AIComponent>() is { enemyType: EnemyType.Elite or EnemyType.Boss })
            {
                Charge();
            }
        });
        Hear(Health.onHurt, _ => Discharge());
        if (Gathered > 0)
        {
            Charge();
        }
    }

    void Charge()
    {
        Gathered = 1;
        isActived = true;
        effectShield.OrNone()?.SetActive(true);
    }

    void Discharge()
    {
        if (!isActived)
        {
            return;
        }
        Gathered = 0;
        // Cleared before the wave and the buff, and a hurt without a charge returns above, so one
        // charge answers one hurt.
        isActived = false;
        effectShield.OrNone()?.SetActive(false);
        if (shockwaveShield.Alive())
        {
            float reach = Sized(radius);
            Flash(shockwaveShield, reach);
            ForAround(Position2, reach, o => Arena.PushAway(o, knockbackForce));
        }
        if (applyBuff)
        {
            Buff(1);
            this.StartDelayMethod(BuffTime, () => Buff(-1));
        }
    }

    void Buff(int sign)
    {
        Stats[StatType.MoveSpeed].AddBuffBonus(sign);
        Stats[StatType.BulletDamage].AddBuffBonus(sign);
        buffs += sign;
        // With two overlapping buffs the count goes 1, 2, 1, 0: the rate falls by 0.5 at the first
        // 1 and rises again at 0. Speed and damage, in contrast, stack with each buff.
        if (buffs == (sign > 0 ? 1 : 0))
        {
            Stats[StatType.ReloadRate].AddBuffBonus(-0.5f * sign); // twice a half would leave no pause at all
        }
    }
}

public sealed class GainSpeedOnKill : KillCounterEffect
{
    public float duration = 5, buffvalue = 0.3f;
    public bool isUpgradeBuff;

    public override void Init()
    {
        // The operator |= evaluates its right side even when the flag is already true, so the
        // older effect is replaced in either case.
        isUpgradeBuff |= Replace<GainSpeedOnKill>() is not null;
        base.Init();
    }

    protected override void Trigger()
    {
        // Each trigger starts a buff with its own end, so kills close together stack their speed.
        Buff(1);
        this.StartDelayMethod(duration, () => Buff(-1));
    }

    void Buff(int sign)
    {
        Stats[StatType.MoveSpeed].AddBuffBonus(buffvalue * sign);
        if (isUpgradeBuff)
        {
            Stats[StatType.ReduceCollisionDamage].AddBuffBonus(-0.2f * sign);
            player.immuneBulletDamage = sign > 0; // whichever of them ends first ends it
        }
    }
}

public sealed class ReduceCDOnKill : KillCounterEffect
{
    public float percentageCD = 0.022f, maxPercentageCD = 0.1f;
    float totalPercentage;

    public override void Init()
    {
        Replace<StatUpOnKill>();
        base.Init();
        totalPercentage = Gathered;
        Stats[StatType.ReloadRate].AddEquipmentBonus(-totalPercentage);
        // The field is read when the effect ends and not now, so this gives back the whole total,
        // later steps included.
        OnEnd(() => Stats[StatType.ReloadRate].AddEquipmentBonus(totalPercentage));
    }

    protected override void Trigger()
    {
        // Tested before the step is added, so the last one may pass the limit: with 0.022 and 0.1,
        // four steps make 0.088 and the fifth ends at about 0.11.
        if (totalPercentage < maxPercentageCD)
        {
            Gathered = totalPercentage += percentageCD;
            Stats[StatType.ReloadRate].AddEquipmentBonus(-percentageCD);
        }
    }
}

/// <summary>Heals from a big kill to the next hurt.</summary>
public sealed class RegenHPOnKill : BigKillEffect
{
    public float timeInterval = 5, regenValue = 0.03f;
    /// <summary>
    /// Null until the first big kill, which is why End asks before it stops anything.
    /// </summary>
    Routine? healing;

    public override void Init()
    {
        Replace<RegenHPOnKill>();
        base.Init();
    }

    protected override void Begin() => healing = StartRoutine(Heal());

    protected override void End() => healing?.Stop();

    IEnumerator Heal()
    {
        // Heals at once and then after each interval; the loop has no end of its own and runs
        // until End stops the routine.
        while (true)
        {
            Arena.Heal(player, (int)(regenValue * Health.maxHP * Stats[StatType.HealingEffect].Modify(0)), Position2);
            yield return Wait.Seconds(timeInterval);
        }
    }
}

/// <summary>Stronger from a big kill to the next hurt.</summary>
public sealed class StatUpOnKill : BigKillEffect
{
    public StatChange[] statChanges = [];

    public override void Init()
    {
        Replace<StatUpOnKill>();
        base.Init();
    }

    protected override void Begin() => Buff(1);

    protected override void End() => Buff(-1);

    void Buff(int sign)
    {
        foreach (var change in statChanges)
        {
            // Adding with 1 and taking away with -1 cancel out only while statChanges stays the
            // same from Begin to End.
            Stats[change.type].AddBuffBonus(change.value * sign);
        }
    }
}

/// <summary>Stronger for some seconds after every kill, and at the beginning.</summary>
public sealed class StatUpTimerOnKill : TimedEffect
{
    public StatChange[] statChanges = [];

    public override void Init()
    {
        base.Init();
        Hear(Health.DeathEvent, (sender, _) =>
        {
            if (sender is Health dead && dead.Get<AIComponent>() is not null)
            {
                Renew();
            }
        });
        // Starts the bonus without a kill, after base.Init and the handler are in place.
        Renew();
    }

    protected override void Apply(int sign)
    {
        foreach (var change in statChanges)
        {
            Stats[change.type].AddEquipmentBonus(change.value * sign);
        }
    }
}
