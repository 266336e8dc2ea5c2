namespace AshBastion.Game;

/// <summary>An evolution at work. It goes on while the player walks to the next floor.</summary>
public class SkillEvoSummon : SkillSummon
{
    public EvoSkill skillData = null!;
    public bool isProjectileAttachToPlayer;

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
        if (skillData.id == 1120014)
        {
            skillData.numberOfProjectiles = 1;
        }
        numProjectiles = skillData.numberOfProjectiles;
        int count = isShootAllProjectileImediate ? 1 : numProjectiles;
        if (!isProjectileAttachToPlayer || !UpgradeAttached(ref count))
        {
            attackCooldown = reloadRateMod.ModifyMultiplier(skillData.cooldown);
            schedule.Set(count, skillData.fireRate, attackCooldown, single: skillData.id == 1120032);
        }
        if (skillData.id == 1120016)
        {
            // The badges of the base skill still circle; the new ones take their place.
            ObjectPooler.SharedInstance.OrNone()?.DeActiveAllPoolObject("PF_SheriffBadge");
        }
        if (first)
        {
            LoadSkillGadget();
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
        if (!HasGadget(s.id))
        {
            return;
        }
        switch (s.id)
        {
            case 1120013: s.projectilesFlightSpeed *= 1.2f; break;
            case 1120014:
                s.isGadgetSkill = true;
                s.fireRate *= 0.5f;
                break;
            case 1120015:
                s.bulletSize *= 0.75f;
                s.damageMultiplier *= 2;
                break;
            case 1120016: s.knockback *= 2; break;
            case 1120017: s.numberOfProjectiles += 2; break;
            case 1120019 or 1120030 or 1120032: s.isGadgetSkill = true; break;
            case 1120020: s.cooldown -= 0.5f; break;
            case 1120021:
                s.isGadgetSkill = true;
                s.damageMultiplier *= 1.3f;
                break;
            case 1120025: s.piercing += 2; break;
            case 1120027: s.duration += 2; break;
        }
    }
}
