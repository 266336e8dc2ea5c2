namespace AshBastion.Game;

/// <summary>An active skill at work.</summary>
public class SkillAttackingSummon : SkillSummon
{
    public ActiveSkill skillData = null!;

    /// <summary>Every upgrade clears the shots that are out.</summary>
    public bool isCleanBulletOnUpgrade;

    public bool isProjectileAttackToPlayer;

    int gadgetLevel;    // the highest level whose values a gadget has changed

    protected override bool IsHeld => SkillGenerator.Instance.OrNone()?.stopPlayActiveSkill == true;

    /// <summary>The entry of the current level; one entry serves every level.</summary>
    T At<T>(List<T>? values) where T : struct =>
        values is not { Count: > 0 } ? default : values[Math.Clamp(skillData.currentLevel - 1, 0, values.Count - 1)];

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
        isGadgetSkill = skillData.isGadgetSkill,
    };

    public virtual void UpgradeSkill(ActiveSkill skillData)
    {
        this.skillData = skillData;
        FindOwner();
        LoadSkillGadget();
        numProjectiles = At(skillData.listNumberOfProjecttiles);
        int count = isShootAllProjectileImediate ? 1 : numProjectiles;
        if (isProjectileAttackToPlayer && UpgradeAttached(ref count))
        {
            return;
        }
        float fireRate = At(skillData.listFireRate);
        attackCooldown = reloadRateMod.ModifyMultiplier(At(skillData.listCooldown));
        if (skillData.id is 1120024 or 1120025)
        {
            attackCooldown += fireRate * numProjectiles;
        }
        schedule.Set(count, fireRate, attackCooldown, single: skillData.id == 1120029);
        if (isCleanBulletOnUpgrade && projectileTemplate is not null)
        {
            ObjectPooler.SharedInstance.OrNone()?.DeActiveAllPoolObject(PoolTag);
        }
    }

    public override void UpdateReloadRate()
    {
        numProjectiles = At(skillData.listNumberOfProjecttiles);
        attackCooldown = reloadRateMod.ModifyMultiplier(At(skillData.listCooldown));
        schedule.SetCycle(At(skillData.listFireRate), attackCooldown);
    }

    /// <summary>The player has caught the horseshoe: the next throw comes soon.</summary>
    public void ShotPickSkill() => schedule.AttackIn(0.2f, summonAtkSpdMod);

    public void LoadSkillGadget()
    {
        if (skillData.currentLevel <= gadgetLevel || !HasGadget(skillData.id))
        {
            return;
        }
        gadgetLevel = skillData.currentLevel;
        var s = skillData;
        switch (s.id)
        {
            case 1120000 or 1120008 or 1120028 or 1120029: s.isGadgetSkill = true; break;
            case 1120001: Change(ref s.listPiercing, _ => 9999); break;
            case 1120002: Change(ref s.listProjectilesFlightSpeed, v => v * 1.2f); break;
            case 1120003 or 1120004:
                s.isGadgetSkill = true;
                Change(ref s.listFireRate, v => v * 0.5f);
                break;
            case 1120005:
                Change(ref s.listBulletSize, v => v * 0.75f);
                Change(ref s.listDamageMultiplier, v => v * 2);
                break;
            case 1120006: Change(ref s.listKnockback, v => v * 2); break;
            case 1120007: Change(ref s.listNumberOfProjecttiles, v => v + 2); break;
            case 1120009: Change(ref s.listCooldown, v => v - 0.5f); break;
            case 1120010: Change(ref s.listDamageMultiplier, v => v * 1.3f); break;
            case 1120024: Change(ref s.listPiercing, v => v + 2); break;
            case 1120026: Change(ref s.listDuration, v => v + 2); break;
        }
    }

    /// <summary>The record is the battle's own, its lists are not: a changed one is a new one.</summary>
    void Change<T>(ref List<T> values, Func<T, T> change)
    {
        if (values is { Count: > 0 })
        {
            values = [.. values];
            int at = Math.Clamp(skillData.currentLevel - 1, 0, values.Count - 1);
            values[at] = change(values[at]);
        }
    }
}
