namespace AshBastion.Game;

/// <summary>An evolution at work. It goes on while the player walks to the next floor.</summary>
public class SkillEvoSummon : SkillSummon
{
    public EvoSkill skillData = null!;
    public bool isProjectileAttachToPlayer;

    /// <summary>Pool tag of the base skill's shots, which still circle: the new ones take their place.</summary>
    public string replacedShots = "";

    /// <summary>
    /// The weapon is drawn from the side and turns to where it shoots. Only its picture does: what circles the player
    /// must not jump to the other side.
    /// </summary>
    public override void Shoot(Vector2 direction)
    {
        if (direction.X != 0 && look.OrNone() is { } weapon)
        {
            weapon.LocalScale = new Vector3(Math.Sign(direction.X), 1, 1);
        }
        base.Shoot(direction);
    }

    public override ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = PoolTag,
        damage = inheritPlayerDamage
            ? summonDamageMod.Modify(player.gun.damage)
            : bulletDamageMod.ModifyMultiplier(skillData.damageMultiplier),
        projectileSpeed = projectileSpeed.ModifyMultiplier(skillData.projectilesFlightSpeed),
        size = projectileSizeMod.ModifyMultiplier(skillData.bulletSize),
        areaSize = projectileSizeMod.ModifyMultiplier(skillData.areaSize),
        knockback = skillData.knockback,
        bounce = bounce,
        piercing = skillData.piercing,
        lifeTimeDuration = skillData.duration,
        numOfProjectiles = skillData.numberOfProjectiles,
        interval = skillData.interval,
        originalData = skillData,
        idSkill = skillData.id, // or its damage would count for nobody
        isGadgetSkill = skillData.isGadgetSkill,
    };

    public virtual void UpgradeSkill(EvoSkill skillData)
    {
        bool first = !ReferenceEquals(this.skillData, skillData);
        this.skillData = skillData;
        FindOwner();
        if (first)
        {
            LoadSkillGadget(); // the schedule below is made of its values
        }
        numProjectiles = skillData.numberOfProjectiles;
        int count = isShootAllProjectileImediate ? 1 : numProjectiles;
        if (!isProjectileAttachToPlayer || !UpgradeAttached(ref count))
        {
            attackCooldown = reloadRateMod.ModifyMultiplier(skillData.cooldown);
            schedule.Set(count, skillData.fireRate, attackCooldown, isSingleWait);
        }
        if (replacedShots.Length > 0)
        {
            ObjectPooler.SharedInstance.OrNone()?.DeActiveAllPoolObject(replacedShots);
        }
    }

    public override void UpdateReloadRate()
    {
        numProjectiles = skillData.numberOfProjectiles;
        attackCooldown = reloadRateMod.ModifyMultiplier(skillData.cooldown);
        schedule.SetCycle(skillData.fireRate, attackCooldown);
    }

    public void LoadSkillGadget()
    {
        var s = skillData;
        foreach (var effect in GadgetEffects(s.id))
        {
            switch (effect.value)
            {
                case GadgetValue.Behaviour: s.isGadgetSkill = true; break;
                case GadgetValue.Damage: s.damageMultiplier = effect.Of(s.damageMultiplier); break;
                case GadgetValue.Count: s.numberOfProjectiles = (int)effect.Of(s.numberOfProjectiles); break;
                case GadgetValue.FireRate: s.fireRate = effect.Of(s.fireRate); break;
                case GadgetValue.Cooldown: s.cooldown = effect.Of(s.cooldown); break;
                case GadgetValue.Speed: s.projectilesFlightSpeed = effect.Of(s.projectilesFlightSpeed); break;
                case GadgetValue.Size: s.bulletSize = effect.Of(s.bulletSize); break;
                case GadgetValue.Duration: s.duration = effect.Of(s.duration); break;
                case GadgetValue.Piercing: s.piercing = (int)effect.Of(s.piercing); break;
                case GadgetValue.Knockback: s.knockback = effect.Of(s.knockback); break;
            }
        }
    }
}
