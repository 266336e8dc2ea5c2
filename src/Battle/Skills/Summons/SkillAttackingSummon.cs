/*
 * Runs an active skill from the lists in its record, which hold one value per level. UpgradeSkill
 * takes the record, lets LoadSkillGadget change the values of the current level, and then sets the
 * schedule from them. GetProjectileRecipe reads the same lists through At whenever a recipe is
 * asked for, so gadget changes reach the shots as well as the rhythm. UpdateReloadRate alters only
 * the count and the cooldown, without a new level.
 */
namespace AshBastion.Game;

/// <summary>An active skill at work.</summary>
public class SkillAttackingSummon : SkillSummon
{
    /// <summary>
    /// Null until UpgradeSkill sets it; the recipe and the reload rate cannot be worked out before
    /// that.
    /// </summary>
    public ActiveSkill skillData = null!;

    /// <summary>Every upgrade clears the shots that are out.</summary>
    public bool isCleanBulletOnUpgrade;

    /// <summary>
    /// Makes UpgradeSkill ask UpgradeAttached first, which can change the count or take over the
    /// rest of the upgrade.
    /// </summary>
    public bool isProjectileAttackToPlayer;

    /// <summary>The shots of a volley make the cycle longer, instead of being a part of it, until the reload changes.</summary>
    public bool isVolleyBesideCycle;

    const float CatchPause = 0.2f;  // seconds
    bool rethrows;
    int gadgetLevel;    // the highest level whose values a gadget has changed

    /// <summary>
    /// Holds the skill while the player walks to the next floor; without a SkillGenerator nothing
    /// holds it.
    /// </summary>
    protected override bool IsHeld => SkillGenerator.Instance.OrNone()?.stopPlayActiveSkill == true;

    /// <summary>The entry of the current level; one entry serves every level.</summary>
    T At<T>(List<T>? values) where T : struct =>
        values is not { Count: > 0 } ? default : values[Math.Clamp(skillData.currentLevel - 1, 0, values.Count - 1)];

    /// <summary>
    /// Made anew at each call, so a shooter may change its recipe, as WeaponShooter does with the
    /// size, without touching the next one. Damage comes either from the player's gun or from the
    /// skill's own list, never from both.
    /// </summary>
    public override ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = PoolTag,
        damage = inheritPlayerDamage
            ? summonDamageMod.Modify(player.gun.damage)
            : bulletDamageMod.ModifyMultiplier(At(skillData.listDamageMultiplier)),
        projectileSpeed = projectileSpeed.ModifyMultiplier(At(skillData.listProjectilesFlightSpeed)),
        projectileSpeed2 = At(skillData.listProjectilesFlightSpeed2),
        size = projectileSizeMod.ModifyMultiplier(At(skillData.listBulletSize)),
        areaSize = projectileSizeMod.ModifyMultiplier(At(skillData.listAreaSize)),
        knockback = At(skillData.listKnockback),
        bounce = bounce,
        piercing = At(skillData.listPiercing),
        lifeTimeDuration = lifeTimeDuration.ModifyMultiplier(At(skillData.listDuration)),
        numOfProjectiles = At(skillData.listNumberOfProjecttiles),
        interval = At(skillData.listInterval),
        originalData = skillData,
        idSkill = skillData.id,
        isGadgetSkill = skillData.isGadgetSkill && !rethrows,
    };

    public virtual void UpgradeSkill(ActiveSkill skillData)
    {
        // Comes first, because At and LoadSkillGadget read the level and the lists from this
        // field.
        this.skillData = skillData;
        FindOwner();
        // Must run before the lists are read below, or a gadget's extra shots and shorter cooldown
        // would miss this level's schedule.
        LoadSkillGadget();
        numProjectiles = At(skillData.listNumberOfProjecttiles);
        // A shooter that fires the whole number at once needs one attack for it, not one for each
        // shot.
        int count = isShootAllProjectileImediate ? 1 : numProjectiles;
        if (isProjectileAttackToPlayer && UpgradeAttached(ref count))
        {
            return;
        }
        float fireRate = At(skillData.listFireRate);
        // With 3 shots 0.2 apart and a cooldown of 2, the cycle is 2, or 2.6 beside the volley; a
        // newly built schedule then ends in a long wait of 1.6 or 2.2.
        attackCooldown = reloadRateMod.ModifyMultiplier(At(skillData.listCooldown)) + (isVolleyBesideCycle ? fireRate * numProjectiles : 0);
        schedule.Set(count, fireRate, attackCooldown, isSingleWait);
        if (isCleanBulletOnUpgrade && projectileTemplate is not null)
        {
            // Goes by tag, so everything out of that pool is switched off.
            ObjectPooler.SharedInstance.OrNone()?.DeActiveAllPoolObject(PoolTag);
        }
    }

    /// <summary>
    /// Only the long wait is replaced: the running timer and the place in the volley stay, so no
    /// attack comes early.
    /// </summary>
    public override void UpdateReloadRate()
    {
        numProjectiles = At(skillData.listNumberOfProjecttiles);
        attackCooldown = reloadRateMod.ModifyMultiplier(At(skillData.listCooldown));
        schedule.SetCycle(At(skillData.listFireRate), attackCooldown);
    }

    /// <summary>The player has caught the horseshoe: it flies again at once, beside the rhythm of the others, and that time for good.</summary>
    public void ShotPickSkill() => this.StartDelayMethod(CatchPause, () =>
    {
        // Up only during Attack, so that a recipe built there has isGadgetSkill off and the shots
        // after it have it on again.
        rethrows = true;
        Attack();
        rethrows = false;
    });

    public void LoadSkillGadget()
    {
        // Each level is changed once. A second pass would add to values already changed: a count
        // raised from 3 to 4 would become 5.
        if (skillData.currentLevel <= gadgetLevel)
        {
            return;
        }
        gadgetLevel = skillData.currentLevel;
        var s = skillData;
        foreach (var effect in GadgetEffects(s.id))
        {
            switch (effect.value)
            {
                case GadgetValue.Behaviour: s.isGadgetSkill = true; break;
                case GadgetValue.Damage: Change(ref s.listDamageMultiplier, effect.Of); break;
                // The cast drops the fraction: 4.5 shots become 4.
                case GadgetValue.Count: Change(ref s.listNumberOfProjecttiles, v => (int)effect.Of(v)); break;
                case GadgetValue.FireRate: Change(ref s.listFireRate, effect.Of); break;
                case GadgetValue.Cooldown: Change(ref s.listCooldown, effect.Of); break;
                case GadgetValue.Speed: Change(ref s.listProjectilesFlightSpeed, effect.Of); break;
                case GadgetValue.Size: Change(ref s.listBulletSize, effect.Of); break;
                case GadgetValue.Duration: Change(ref s.listDuration, effect.Of); break;
                case GadgetValue.Piercing: Change(ref s.listPiercing, v => (int)effect.Of(v)); break;
                case GadgetValue.Knockback: Change(ref s.listKnockback, effect.Of); break;
            }
        }
    }

    /// <summary>The record is the battle's own, its lists are not: a changed one is a new one.</summary>
    void Change<T>(ref List<T> values, Func<T, T> change)
    {
        // A missing or empty list stays so: a gadget cannot give a skill a value it has no list
        // for.
        if (values is { Count: > 0 })
        {
            // Copied before the write, and put back through the ref so that the record holds the
            // new list. Writing into the old one would carry the change into later battles.
            values = [.. values];
            // The same index as in At, so the entry changed is the one that will be read at this
            // level.
            int at = Math.Clamp(skillData.currentLevel - 1, 0, values.Count - 1);
            values[at] = change(values[at]);
        }
    }
}
