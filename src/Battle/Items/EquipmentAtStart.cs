namespace AshBastion.Game;

// Powers of equipment that act once, when the battle begins.

/// <summary>Critical hits draw blood.</summary>
public sealed class CritBurnOnHit : EquipmentEffect
{
    public StatChange[] statChanges = [];

    public override void Init()
    {
        foreach (var change in statChanges)
        {
            Stats[change.type].AddEquipmentBonus(change.value);
        }
        player.bleedOnCrit = true;
    }
}

/// <summary>The healthier an enemy, the more it hurts him.</summary>
public sealed class DamageUpOnHP : EquipmentEffect
{
    public float maxDamageUpPercentage = 0.4f;

    public override void Init()
    {
        player.item_tweakDamageOnEnemyHP = true;
        player.item_maxDamageUpEnemyOnHP += maxDamageUpPercentage; // a gun and gloves can both have it
    }
}

/// <summary>The first blow counts for more.</summary>
public sealed class DamageUpOnMaxHP : EquipmentEffect
{
    public float damageUpPercenate = 0.3f;

    public override void Init()
    {
        player.item_tweakDamageOnEnemyMaxHP = true;
        player.item_damageUpEnemyOnMaxHP = damageUpPercenate;
    }
}

/// <summary>An area around the player that hurts on its own.</summary>
public sealed class EquipActiveSkill : EquipmentEffect
{
    public ProjectileRecipe data = new();
    public Projectile _projectile = null!;

    public override void Init()
    {
        if (Replace<EquipActiveSkill>() is not null)
        {
            player.radiationBuffDamage = 2;
        }
        data.damage = BulletDamage * player.radiationBuffDamage;
        data.size = Sized(data.size) * player.radiationBuffRange;
        _projectile.SetUpPrivateData(data, Vector2.Zero, Position);
    }
}

public sealed class GainRadiationRingBuff : EquipmentEffect
{
    public float buffDamageRatio = 2;

    public override void Init() => player.radiationBuffDamage = buffDamageRatio;
}

public sealed class GainRadiationRingBuffRange : EquipmentEffect
{
    public float buffRangeRatio = 2;

    public override void Init() => player.radiationBuffRange = buffRangeRatio;
}

public sealed class PassiveSlotUp : EquipmentEffect
{
    public int slot;
    public float UpEffect = 0.3f;

    public override void Init()
    {
        if ((uint)slot >= (uint)player.passiveUpRate.Length)
        {
            return;
        }
        player.passiveUpRate[slot] = 1 + UpEffect;
        // A belt may have given the passive already, or the battle goes on with it.
        if (SkillGenerator.Instance.OrNone()?.passiveSkills is { } owned && slot < owned.Count)
        {
            var passive = owned.GetAt(slot).Value;
            passive.UpgradeSkill(passive.passiveData);
            LoadoutInitializer.Instance.RestoreHealth();
        }
    }
}

/// <summary>The quiver is filled sooner. The battle changes its own copy of the gun, never the configuration.</summary>
public sealed class ReduceCDBow : EquipmentEffect
{
    const float Shortest = 0.1f;

    public float reduceCD = 2;

    public override void Init()
    {
        if (player.gun.gunData is not { } gun)
        {
            return;
        }
        GameDataManager.ActiveBowCooldown = true;
        var faster = gun.Clone();
        faster.cooldown = gun.cooldown.ConvertAll(seconds => Math.Max(Shortest, seconds - reduceCD));
        player.gun.gunData = faster;
        if (SkillGenerator.Instance.OrNone() is { } skills)
        {
            skills.weaponSelected = faster;
            if (skills.GetEvolution(gun.evoId) is { } evolution)
            {
                evolution.cooldown = Math.Max(Shortest, evolution.cooldown - reduceCD);
            }
        }
    }
}

public sealed class StartWithRandomSkill : EquipmentEffect
{
    public int numberSkill = 2;
    public PowerupType typeSkill = PowerupType.Evo;

    public override void Init()
    {
        for (int i = 0; i < numberSkill; i++)
        {
            SkillGenerator.Instance.OrNone()?.ApplyRandomSkill(typeSkill);
        }
    }
}

/// <summary>Raises base values for the whole battle.</summary>
public sealed class StatBaseOnEnemy : EquipmentEffect
{
    public StatChange[] statChanges = [];

    public override void Init()
    {
        foreach (var change in Replace<StatBaseOnEnemy>()?.statChanges ?? [])
        {
            Stats[change.type].AddBaseValue(-change.value);
        }
        foreach (var change in statChanges)
        {
            Stats[change.type].AddBaseValue(change.value);
        }
    }
}

/// <summary>Arrows that kill come back.</summary>
public sealed class TriggerBows : EquipmentEffect
{
    public override void Init() => player.gun.checkRestoreBows = true;
}
