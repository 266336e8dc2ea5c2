/*
 * Gives the player's runes their effects. RuneDataExtras.Apply makes a copy of the template,
 * activates it and attaches it to the player with its level; the Init methods rely on both. Most
 * runes then subscribe through Hear to health, shots or notifications, and start a delay or a
 * routine when their moment comes. Stat bonuses and invincibility are taken back by an equal
 * opposite call, so those calls must stay paired. GuardianRune's notification is also what makes
 * DedicationRune count the summons again.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>The empty magazine strikes around.</summary>
public sealed class ActivateObjOnLastAmmoRune : LastingRune
{
    public float percentBulletDamagePerLevel = 1, delayAfterLastAmmo;
    public Harmful harm = null!;

    public override void Init() => Hear(player.ammo.OnAmmoChanged, amount =>
    {
        if (amount == 0)
        {
            After(delayAfterLastAmmo, () =>
            {
                // Worked out when the delay ends, with the gun's damage at that time, and set
                // before the harmful object is activated.
                harm.damageAmount = MathF.Floor(percentBulletDamagePerLevel * player.gun.damage * level);
                harm.Object.SetActive(true);
            });
        }
    });
}

/// <summary>Whoever the player sees takes more damage.</summary>
public sealed class AttachDamageBoostToVisionRune : LastingRune
{
    public string damageBoostTemplate = "";
    public float damageBoostPerLevel;

    public override void Init()
    {
        if (Find.FirstWithTag(Tags.Vision) is { } vision && Templates.Make(damageBoostTemplate, vision) is { } copy)
        {
            // Centred on its parent and unscaled, so the boost covers an area that moves with the
            // player's vision.
            copy.LocalPosition = Vector3.Zero;
            copy.LocalScale = Vector3.One;
            if (copy.Get<DamageBoostInRange>() is { } boost)
            {
                // Set before activation. At 0.1 per level, level 3 gives 0.3.
                boost.damageBoost = damageBoostPerLevel * level;
            }
            copy.SetActive(true);
        }
    }
}

/// <summary>Hangs objects on the player; those that circle are spread evenly.</summary>
public sealed class AttachObjectRune : LastingRune
{
    public string objectTemplate = "";
    public int amountToAttach = 1;
    public Vector3 posOffset;

    public override void Init()
    {
        for (int i = 0; i < amountToAttach; i++)
        {
            if (Templates.Make(objectTemplate, player.Object) is not { } copy)
            {
                // A template that can't be made will not work on the next round either, so the
                // loop ends.
                return;
            }
            copy.LocalPosition = posOffset;
            copy.SetActive(true);
            // Repeated after each copy, because each one changes how many have to share the
            // circle.
            SkillApplication.SpaceOrbitals(copy, player.Object);
        }
    }
}

/// <summary>Some hits burn, some freeze.</summary>
public sealed class BurnFreezeOnHitRune : LastingRune
{
    public float chancePerLevel = 0.05f;
    public int burnDamge = 5;
    public float freezeDuration = 1;

    public override void Init() => Hear(Projectile.ImpactEvent, (sender, argument) =>
    {
        if (BattleListener.HitBy(Tags.PlayerShot, sender, argument) is not { } target)
        {
            return;
        }
        // Burn and freeze are rolled separately, so one hit can do both. At level 2 the chance is
        // 0.1 for either and 0.01 for both together.
        if (Rng.Value < chancePerLevel * level)
        {
            BurnSystem.SharedInstance.OrNone()?.Burn(target, burnDamge);
        }
        if (Rng.Value < chancePerLevel * level)
        {
            FreezeSystem.SharedInstance.OrNone()?.Freeze(target, freezeDuration);
        }
    });
}

/// <summary>The last shot of each cycle goes through everybody.</summary>
public sealed class CadenceRune : LastingRune
{
    public float bonusStatsPerLevel;
    public int shotsPerBuff = 5;
    int _counter;

    /// <summary>
    /// With 5 shots per buff, the fourth shot adds the bonus for the fifth, and the fifth takes it
    /// away and restarts the count. shotsPerBuff must be at least 2, or the bonus would be taken
    /// away without having been added.
    /// </summary>
    public override void Init() => Hear(player.gun.OnShoot, () =>
    {
        _counter++;
        if (_counter == shotsPerBuff - 1)
        {
            Buff(1);
        }
        else if (_counter >= shotsPerBuff)
        {
            _counter = 0;
            Buff(-1);
        }
    });

    /// <summary>
    /// Called with 1 and then -1. The level and bonusStatsPerLevel have to be the same both times
    /// for the stats to return to where they were.
    /// </summary>
    void Buff(int sign)
    {
        Stats[StatType.Piercing].AddFlatBonus(99 * sign);
        Stats[StatType.ProjectileSize].AddMultiplierBonus(bonusStatsPerLevel * level * sign);
        Stats[StatType.BulletDamage].AddMultiplierBonus(bonusStatsPerLevel * level * sign);
    }
}

/// <summary>A summon that is alone works for two.</summary>
public sealed class DedicationRune : LastingRune
{
    public float summonStatBuffPerLevel;
    /// <summary>
    /// Whether the buff is in the stats now.
    /// </summary>
    bool active;

    public override void Init()
    {
        // Counts at once, since a single summon may be there before any notification comes.
        Check();
        Hear(GuardianRune.SummonDestroyedNotification, (_, _) => Check());
        Hear(SkillData.AppliedNotifcation, (_, _) => Check());
    }

    void Check()
    {
        bool alone = Find.All<Summon>().Count == 1;
        // Acts only when the answer changes. This keeps the buff from being added twice, and from
        // being subtracted when it was never given.
        if (alone != active)
        {
            active = alone;
            float buff = summonStatBuffPerLevel * level * (alone ? 1 : -1);
            Stats[StatType.SummonDamage].AddMultiplierBonus(buff);
            Stats[StatType.SummonAttackSpeed].AddMultiplierBonus(buff);
        }
    }
}

/// <summary>Counts burns and freezes; then something happens for a while, and then it rests.</summary>
public abstract class ElementalRune : LastingRune
{
    public float secondsPerLevel = 3, cooldown = 5;
    public int inflictsToActivate = 20;
    int inflictCounter;
    /// <summary>
    /// True from activation until the rest is over; burns and freezes in that time are not counted.
    /// </summary>
    bool disableInflictGain;

    public override void Init()
    {
        Hear(BurnSystem.InflictBurnEvent, (_, _) => Gain());
        Hear(FreezeSystem.InflictFreezeEvent, (_, _) => Gain());
    }

    void Gain()
    {
        // The order matters: while gaining is off, the counter isn't touched. With 20 needed, the
        // twentieth inflict starts the effect.
        if (!disableInflictGain && ++inflictCounter >= inflictsToActivate)
        {
            inflictCounter = 0;
            disableInflictGain = true;
            StartRoutine(Run());
        }
    }

    /// <summary>
    /// At level 2 with the default values the effect lasts 6 seconds and the rest 5, so counting
    /// resumes after 11.
    /// </summary>
    IEnumerator Run()
    {
        Switch(true);
        yield return Wait.Seconds(secondsPerLevel * level);
        Switch(false);
        yield return Wait.Seconds(cooldown);
        disableInflictGain = false;
    }

    /// <summary>
    /// Called with true and later with false; the second call must undo exactly what the first one
    /// did.
    /// </summary>
    protected abstract void Switch(bool on);
}

/// <summary>Burns and ice make the gun fast.</summary>
public sealed class ElementalBarrageRune : ElementalRune
{
    public float bonusStatMulti = 0.25f;

    /// <summary>
    /// Twice the field's value: 0.25 adds 0.5 to the fire rate.
    /// </summary>
    protected override void Switch(bool on) => Stats[StatType.FireRate].AddMultiplierBonus(2 * bonusStatMulti * (on ? 1 : -1));
}

/// <summary>Burns and ice make a shield.</summary>
public sealed class ElementalShieldRune : ElementalRune
{
    protected override void Switch(bool on) => Protect(player, on);

    /// <summary>
    /// Shared with LastStandRune. Each call with true needs one with false, or the player stays
    /// invincible.
    /// </summary>
    internal static void Protect(PlayerController player, bool on)
    {
        var flasher = player.Object.GetInChildren<PlayerFlasher>();
        if (on)
        {
            player.playerHealth.isInvincible.Flip();
            flasher?.Flash();
        }
        else
        {
            player.playerHealth.isInvincible.UnFlip();
            flasher?.StopFlash();
        }
    }
}

/// <summary>Levels bring something to heal with.</summary>
public sealed class GrowthRune : LastingRune
{
    public float xpMultiplierPerLevel;
    public int levelPerHPDrop = 5;
    public string hpTemplate = "";

    public override void Init()
    {
        Pool(hpTemplate);
        player.playerXP.xpMultiplier.AddMultiplierBonus(xpMultiplierPerLevel * level);
        Hear(player.playerXP.OnLevelChanged, reached =>
        {
            // The first test avoids a division by zero and lets 0 turn the drops off. With 5,
            // levels 5, 10, 15 and so on bring a drop.
            if (levelPerHPDrop > 0 && reached % levelPerHPDrop == 0)
            {
                // The position is read after the delay, so the drop lands where the rune is then.
                After(0.1f, () => Arena.Spawn(Arena.TagOf(hpTemplate), Position2));
            }
        });
    }
}

/// <summary>With one hit point left, summons give themselves for the player.</summary>
public sealed class GuardianRune : LastingRune
{
    public const string SummonDestroyedNotification = "GuardianRune.SummonDestroyedNotification";

    public SceneObject? summonDeathFXObj, knockbackObj;
    /// <summary>
    /// Whether this rune holds one flip of the player's invincibility.
    /// </summary>
    bool active;
    /// <summary>
    /// Counts the hits that were blocked under this rune's protection; level is how many of them
    /// summons can pay for.
    /// </summary>
    int counter;

    public override void Init()
    {
        Hear(Health.onHealthChange, OnHealth);
        Hear(Health.onDamagePrevented, OnBlocked);
    }

    void OnHealth(float hp)
    {
        if (counter >= level)
        {
            return;
        }
        if (hp != 1 && active)
        {
            active = false;
            Health.isInvincible.UnFlip();
        }
        else if (hp == 1 && !active && Find.First<Summon>() is not null)
        {
            // HP may change during the delay, and more than one of these calls may be waiting. So
            // the state is tested again, and only one of them flips.
            After(0.1f, () =>
            {
                if (!active && Health.HP == 1)
                {
                    active = true;
                    Health.isInvincible.Flip();
                }
            });
        }
    }

    void OnBlocked()
    {
        // More than one flip means something else protects the player too, and then the hit costs
        // no summon.
        if (!active || Health.isInvincible.flips != 1)
        {
            return;
        }
        counter++;
        var summons = Find.All<Summon>();
        // At level 2 the first two blocked hits cost a summon each. A third, or one with no summon
        // left, ends the protection and kills the player.
        if (counter <= level && summons.Count > 0)
        {
            StartRoutine(Sacrifice(summons[Rng.Range(0, summons.Count)].Object));
        }
        else
        {
            active = false;
            Health.isInvincible.UnFlip();
            Health.AutoKill(true);
        }
    }

    IEnumerator Sacrifice(SceneObject summon)
    {
        PauseController.SharedInstance.OrNone()?.Pause();
        // The waits run in real time because the game is paused; the whole scene takes one second.
        yield return Wait.RealSeconds(0.3f);
        if (summonDeathFXObj.Alive())
        {
            summonDeathFXObj.Position2 = summon.Position2;
            summonDeathFXObj.SetActive(true);
        }
        summon.Destroy();
        yield return Wait.RealSeconds(0.4f);
        summonDeathFXObj.OrNone()?.SetActive(false);
        yield return Wait.RealSeconds(0.3f);
        knockbackObj.OrNone()?.SetActive(true);
        PauseController.SharedInstance.OrNone()?.UnPause();
        // Posted after the summon is destroyed and the game goes on, so that DedicationRune counts
        // what is left.
        this.PostNotification(SummonDestroyedNotification);
    }
}

/// <summary>Once a battle, the last hit point cannot be taken for a while.</summary>
public sealed class LastStandRune : LastingRune
{
    public float invulnDurationPerLevel = 5;
    public SceneObject? knockbackObj;
    /// <summary>
    /// Never set back, so reaching 1 HP again doesn't start a second routine.
    /// </summary>
    bool active;

    public override void Init() => Hear(Health.onHealthChange, hp =>
    {
        if (hp == 1 && !active)
        {
            active = true;
            StartRoutine(Stand());
        }
    });

    IEnumerator Stand()
    {
        ElementalShieldRune.Protect(player, true);
        knockbackObj.OrNone()?.SetActive(true);
        // Game time, so a pause doesn't use up the protection. With the default value, level 2
        // lasts 10 seconds.
        yield return Wait.Seconds(invulnDurationPerLevel * level);
        ElementalShieldRune.Protect(player, false);
        // The rune is spent; it goes only after the protection has been taken back.
        Object.Destroy();
    }
}

/// <summary>Gems make fast.</summary>
public sealed class MomentumRune : TimedEffect
{
    public float moveSpeedBoostPerLevel;

    /// <summary>
    /// duration is inherited, so its default of two seconds is set here.
    /// </summary>
    public MomentumRune() => duration = 2;

    public override void Init()
    {
        base.Init();
        // Every gem renews the effect.
        Hear(XPPickup.XPPickupEvent, (_, _) => Renew());
    }

    protected override void Apply(int sign) => Stats[StatType.MoveSpeed].AddMultiplierBonus(moveSpeedBoostPerLevel * level * sign);
}

/// <summary>Once a battle, the last hit point brings back some more.</summary>
public sealed class SecondWindRune : LastingRune
{
    public int amountHealed = 50;
    public SceneObject? knockbackObj;
    public ParticleEmitter? particleFX;
    bool used;

    public override void Init() => Hear(Health.onHealthChange, hp =>
    {
        if (hp == 1 && !used)
        {
            used = true;
            StartRoutine(Breathe());
        }
    });

    /// <summary>
    /// The player is invincible from before the pause until a moment after it. He is healed while
    /// the game stands still, so with the default value 1 HP becomes 51 before anything can strike
    /// again, if the maximum allows it.
    /// </summary>
    IEnumerator Breathe()
    {
        var health = Health;
        health.isInvincible.Flip();
        PauseController.SharedInstance.OrNone()?.Pause();
        yield return Wait.RealSeconds(0.3f);
        knockbackObj.OrNone()?.SetActive(true);
        particleFX.OrNone()?.Play();
        yield return Wait.RealSeconds(0.5f);
        health.HPChange(amountHealed);
        PauseController.SharedInstance.OrNone()?.UnPause();
        // Game time, unlike the waits above, so it has to come after UnPause.
        yield return Wait.Seconds(0.1f);
        health.isInvincible.UnFlip();
        Object.Destroy();
    }
}

/// <summary>Two wards beside the player.</summary>
public sealed class SeismicWardRune : LastingRune
{
    public string seismicWardTemplate = "";
    public float baseCooldown = 5, cdrPerLevel = 1;

    public override void Init()
    {
        // One ward at 1 and one at -1 on the player's Y axis.
        foreach (float side in stackalloc[] { 1f, -1f })
        {
            if (Templates.Make(seismicWardTemplate, player.Object) is { } ward)
            {
                ward.LocalPosition = new Vector3(0, side, 0);
                if (ward.Get<AttackingSummon>() is { } summon)
                {
                    // Set before the ward is activated. With the default values level 3 gives 2
                    // seconds; cdrPerLevel times level has to stay below baseCooldown.
                    summon.attackCooldown = baseCooldown - cdrPerLevel * level;
                }
                ward.SetActive(true);
            }
        }
    }
}

/// <summary>Leaves something at the player's feet, again and again.</summary>
public sealed class SpawnerRune : LastingRune
{
    public string spawnTemplate = "";
    public float cooldownReductionPerLevel, baseCooldown = 5;
    float _timer;

    /// <summary>
    /// Worked out anew on each read, so a change of the summons' attack speed affects the wait that
    /// is already running.
    /// </summary>
    public float cooldown => Stats[StatType.SummonAttackSpeed].ModifyInverse(baseCooldown - cooldownReductionPerLevel * level);

    public override void Init() => Pool(spawnTemplate, 10);

    public override void FrameTick()
    {
        // Until Attach there is no player, and the timer doesn't run.
        if (player is null || (_timer += Time.Delta) <= cooldown)
        {
            return;
        }
        // Keeps the overshoot for the next round. The time is spent even if the pool has nothing
        // to give.
        _timer -= cooldown;
        if (Arena.Pool?.GetPooledObject(Arena.TagOf(spawnTemplate)) is { } copy)
        {
            copy.Position2 = Position2;
            if (copy.Get<Spawn>() is { } placed)
            {
                // Handed over before activation, so the spawn knows its player from the beginning.
                placed.player = player;
            }
            copy.SetActive(true);
        }
    }
}

/// <summary>The dead hand on their fire and their ice.</summary>
public sealed class SpreadStatusRune : LastingRune
{
    public float spreadChancePerLevel = 0.5f;
    public string burnSpreadTemplate = "", freezeSpreadTemplate = "";

    public override void Init()
    {
        Pool(burnSpreadTemplate);
        Pool(freezeSpreadTemplate);
        Hear(Health.DeathEvent, (sender, _) =>
        {
            // One roll decides for both: a target that burned and was frozen passes on both or
            // neither. The chance is 0.5 at level 1 and reaches 1 at level 2.
            if (sender is not Health dead || Rng.Value > spreadChancePerLevel * level)
            {
                return;
            }
            if (BurnSystem.SharedInstance.OrNone()?.IsBurning(dead.Object) == true)
            {
                Arena.Spawn(Arena.TagOf(burnSpreadTemplate), dead.Position2);
            }
            if (FreezeSystem.SharedInstance.OrNone()?.IsFrozen(dead.Object) == true)
            {
                Arena.Spawn(Arena.TagOf(freezeSpreadTemplate), dead.Position2);
            }
        });
    }
}

/// <summary>A skill and the gun begin at a higher level.</summary>
public sealed class StartOffWithLevel : LastingRune
{
    public int skillID, levelStart;

    public override void Init()
    {
        // If the skill isn't among the selected ones, the gun keeps its level as well.
        if (SkillGenerator.Instance.OrNone()?.skillSelecteds.Find(s => s.id == skillID) is { } skill)
        {
            // Replaces the level instead of adding to it.
            skill.currentLevel = levelStart;
            player.gun.weaponLevel = levelStart;
        }
    }
}

/// <summary>
/// Turns rune data into a working rune on the player; a template that can't be made or has no Rune
/// on it gives no effect.
/// </summary>
public static class RuneDataExtras
{
    /// <summary>Gives the player the rune at its level.</summary>
    public static void Apply(this RuneData data, PlayerController player)
    {
        if (Templates.Make(data.runeTemplate) is { } copy && copy.Get<Rune>() is { } rune)
        {
            // Active before it has its player, so a rune must cope without one until Attach;
            // SpawnerRune's FrameTick tests for that.
            copy.SetActive(true);
            rune.Attach(player, data.level);
        }
    }
}
