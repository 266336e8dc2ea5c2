/*
 * Defines the upgrades a player can take. ApplyAndNotify runs Apply and then posts the
 * notification, while Apply alone makes the change silently. StatPowerup works through a list of
 * stat changes, and its subclasses call that base step first and then add their own effect. The
 * others derive from Powerup directly and act on the player's children, the shared burn system or
 * the power-up pool. What they change lives in those objects, so a repeated application builds on
 * the result of the one before.
 */
using System.Text;

namespace AshBastion.Game;

/// <summary>Changes the player for good. It keeps nothing of a run, so it can be applied any number of times.</summary>
public abstract class Powerup
{
    public const string AppliedNotifcation = SkillData.AppliedNotifcation;

    public Sprite? icon;
    public string nameStringID = "", descriptionStringID = "";
    public bool isRepeatable;

    /// <summary>The first of <see cref="prereqs"/> is enough.</summary>
    public bool anyPrereqFulfill;

    public PowerupType powerupType;
    public List<Powerup> prereqs = [];
    public int level = 1;

    public string nameString => SpareTexts.Of(nameStringID);

    public virtual string description => SpareTexts.Of(descriptionStringID);

    /// <param name="target">The player's object.</param>
    public abstract void Apply(SceneObject target);

    public void ApplyAndNotify(SceneObject target)
    {
        // Comes before the notification, so that listeners find the change already made.
        Apply(target);
        this.PostNotification(AppliedNotifcation);
    }
}

/// <summary>Changes stats.</summary>
public class StatPowerup : Powerup
{
    public List<StatChange> statChanges = [];

    public override void Apply(SceneObject target)
    {
        // The target must carry the controller itself; its children are not searched here, and a
        // null would fail at the first change.
        var player = target.Get<PlayerController>()!;
        foreach (var change in statChanges)
        {
            var stat = player.stats[change.type];
            if (change.isFlatMod)
            {
                stat.AddFlatBonus(change.flatValue);
            }
            else if (change.value > 0)
            {
                stat.AddMultiplierBonus(change.value);
            }
            else if (change.value < 0)
            {
                // The reduction takes the share that remains, not the share that is lost: a value
                // of -0.2 hands over 0.8.
                stat.AddMultiplierReduction(1 + change.value);
            }
            // Runs after the change, because it reads the new value of the stat to bring size,
            // health and ranges up to it.
            BuffPlayerStats.Derive(player, change.type);
        }
    }

    /// <summary>What it changes, one line a stat, and then the text of its own.</summary>
    public override string description
    {
        get
        {
            var text = new StringBuilder();
            foreach (var change in statChanges)
            {
                // Percentages are stored as shares, so 0.25 is shown as 25, while flat values are
                // shown as they are.
                float amount = change.isFlatMod ? change.flatValue : change.value * 100;
                // A stat without a label appears under the name of its enum member.
                text.Append(StatLabels.Labels.TryGetValue(change.type, out string? key) ? SpareTexts.Of(key) : change.type.ToString()).Append(' ');
                if (amount != 0)
                {
                    // Only the plus is written, since a negative number brings its own sign.
                    // Rounding goes downwards: 12.5 shows as +12 and -12.5 as -13.
                    text.Append(amount > 0 ? "<color=#f5d6c1>+" : "<color=#fd5161>").Append((int)MathF.Floor(amount)).Append(change.isFlatMod ? "</color><br>" : "%</color><br>");
                }
            }
            return text.Append(base.description).ToString();
        }
    }
}

/// <summary>Hangs objects on the player that act from then on; those that circle share their circle.</summary>
public sealed class AttachTemplatePowerup : StatPowerup
{
    public string objectTemplate = "";
    public int amountToAttach = 1;
    public Vector3 posOffset;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // Makes a new copy each round and stops at the first one that cannot be made; with an
        // amount of zero no template is touched.
        for (int i = 0; i < amountToAttach && Templates.Make(objectTemplate, target) is { } copy; i++)
        {
            copy.LocalPosition = posOffset;
            copy.SetActive(true);
            // Called once per copy with the whole player object, so that each newcomer is reckoned
            // in among those already there.
            SkillApplication.SpaceOrbitals(copy, target);
        }
    }
}

/// <summary>The spray of the magazine goes twice as fast.</summary>
public sealed class AbilityHastenPowerup : Powerup
{
    public override void Apply(SceneObject target)
    {
        if (target.GetInChildren<DumpAmmoPassive>() is { } spray)
        {
            // Compounds with each application: a factor of 1 becomes 0.5 and then 0.25. Without a
            // spray under the player nothing happens.
            spray.shotCDMultiplier *= 0.5f;
        }
    }
}

/// <summary>Opens others.</summary>
public sealed class AddToPUPoolPowerup : Powerup
{
    public List<Powerup> powerupsToAdd = [];

    public override void Apply(SceneObject target) => PowerupGenerator.Instance.OrNone()?.AddToPool(powerupsToAdd);
}

/// <summary>A burst of strength that passes.</summary>
public sealed class AdrenalinePowerup : Powerup
{
    public float duration = 5;
    public List<StatChange> statChanges = [];

    public override void Apply(SceneObject target)
    {
        var player = target.Get<PlayerController>()!;
        Change(1);
        // The lambda holds on to the player, so overlapping bursts each take off their own share:
        // with a duration of 5, bursts at 0 and 3 seconds end at 5 and 8.
        player.StartDelayMethod(duration, () => Change(-1));

        void Change(int sign)
        {
            foreach (var change in statChanges)
            {
                player.stats[change.type].AddMultiplierBonus(change.value * sign);
            }
        }
    }
}

public sealed class BulletEnhanceSummonPowerup : StatPowerup
{
    public string SummonTypeID = "";
    public Vector3 addedSize;
    public float overallMultiplierBonus;
    public int additionalBounces;
    public bool addBurn;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // Reaches the summons of this type that are under the player at this moment; one that
        // joins later keeps its own values.
        foreach (var summon in target.GetAllInChildren<BulletEnhanceSummon>().FindAll(s => s.SummonTypeID == SummonTypeID))
        {
            summon.Object.LocalScale += addedSize;
            summon.overallMultiplier += overallMultiplierBonus;
            summon.additionalBounces += additionalBounces;
            summon.addBurn = addBurn;
        }
    }
}

public sealed class BurnDamageUp : Powerup
{
    public float burnDamageMulti;

    /// <summary>
    /// Goes to the shared burn system and not to the player, which is why the target is not used.
    /// </summary>
    public override void Apply(SceneObject target) => BurnSystem.SharedInstance.burnDamageMultiplier.AddMultiplierBonus(burnDamageMulti);
}

public sealed class DoubleBaseProjectilePowerup : StatPowerup
{
    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // Adds a flat one and does not double: a base of 3 gains one projectile, not three.
        target.GetInChildren<PlayerController>()?.stats[StatType.Projectiles].AddFlatBonus(1);
    }
}

/// <summary>Fire, thunder and ice.</summary>
public sealed class ElementStatPowerup : StatPowerup
{
    public float burnDamageMulti, burnDurationMulti, thunderDamageMulti, freezeDurationMutli;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // The four shares go to shared systems and not to the player's stats; a field left at zero
        // adds nothing.
        BurnSystem.SharedInstance.burnDamageMultiplier.AddMultiplierBonus(burnDamageMulti);
        BurnSystem.SharedInstance.burnDurationMultiplier.AddMultiplierBonus(burnDurationMulti);
        ThunderGenerator.SharedInstance.damageMod.AddMultiplierBonus(thunderDamageMulti);
        FreezeSystem.SharedInstance.durationMod.AddMultiplierBonus(freezeDurationMutli);
    }
}

public sealed class HaloActivatePowerup : StatPowerup
{
    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        target.GetInChildren<GuardianHalo>()?.ActivateSprite();
    }
}

/// <summary>One piece more; the first brings the halo's keeper.</summary>
public sealed class HaloPiecePowereup : Powerup
{
    public string haloManagerTemplate = "";

    public override void Apply(SceneObject target)
    {
        // An existing halo is looked for first, so that a later piece goes to it instead of
        // bringing a second keeper.
        if (target.GetInChildren<GuardianHalo>() is { } halo)
        {
            halo.CollectPiece();
        }
        else if (Templates.Make(haloManagerTemplate, target) is { } keeper)
        {
            keeper.LocalPosition = Vector3.Zero;
            keeper.SetActive(true);
        }
    }
}

public sealed class PreventDamageCDRPowerup : Powerup
{
    public float cdr;

    public override void Apply(SceneObject target)
    {
        if (target.GetInChildren<PreventDamage>(true) is { } shield)
        {
            // Takes off a fixed amount and not a share: with a cdr of 2, a cooldown of 10 becomes
            // 8 and then 6.
            shield.cooldownTime -= cdr;
        }
    }
}

/// <summary>For all of a kind, also those that wait in their pool.</summary>
public sealed class ShooterSummonBuffPowerup : StatPowerup
{
    public string SummonTypeID = "";
    public int projectileMod;
    public bool modifyCooldown;
    public float cooldownMultiplier = 1;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // Starts from the roots of the world, because waiting summons are not found by a search
        // under the player.
        foreach (var summon in World.Roots.SelectMany(root => root.GetAllInChildren<ShootingSummon>(true)).Where(s => s.SummonTypeID == SummonTypeID))
        {
            summon.numProjectiles += projectileMod;
            // The multiplier counts only when modifyCooldown is set; otherwise the factor of 1
            // leaves the cooldown as it was.
            summon.attackCooldown *= modifyCooldown ? cooldownMultiplier : 1;
        }
    }
}

public sealed class ThunderDamageUp : StatPowerup
{
    public float thunderDamageMulti;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        ThunderGenerator.SharedInstance.damageMod.AddMultiplierBonus(thunderDamageMulti);
        // Multiplied and not added, so two applications give 1.75 * 1.75 = 3.0625 times the size.
        ThunderGenerator.SharedInstance.sizeMultiplier *= 1.75f;
    }
}

public sealed class TripleBaseAmmoPowerup : StatPowerup
{
    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        // The pattern demands a gun and at least one entry, since index 0 is read below.
        if (target.GetInChildren<PlayerController>() is { gun.gunData.numberOfProjectiles: { Count: > 0 } magazine } player)
        {
            // Twice the first entry on top of the entry itself makes three times as much: 6 brings
            // 12 more, 18 in all before other changes.
            player.stats[StatType.MaxAmmo].AddFlatBonus(2 * magazine[0]);
        }
    }
}

public sealed class VisionPowerup : StatPowerup
{
    public float visionDamageMultiplierBonus, visionTickSpeedMultiplierBonus;
    public bool setOnHitTrigger;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        if (target.GetInChildren<AttachVisionDamage>()?.visionDamage is { } harm)
        {
            // Can only switch the trigger on; a power-up without it leaves one that was set
            // earlier in place.
            harm.triggerOnHit |= setOnHitTrigger;
            // Rounded down after each application: 5 with a bonus of 0.5 gives 7.5 and so 7, and
            // the next application starts from 7.
            harm.damageAmount = MathF.Floor(harm.damageAmount * (1 + visionDamageMultiplierBonus));
            // A higher tick speed means a shorter wait, hence the division: 0.5 seconds with a
            // bonus of 0.25 become 0.4.
            harm.secondsPerTick /= 1 + visionTickSpeedMultiplierBonus;
        }
    }
}

public sealed class XPUpPowerup : StatPowerup
{
    public float xpMultiplier;

    public override void Apply(SceneObject target)
    {
        base.Apply(target);
        target.GetInChildren<PlayerXP>()?.xpMultiplier.AddMultiplierBonus(xpMultiplier);
    }
}
