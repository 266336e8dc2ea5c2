namespace AshBastion.Contract;

public enum PowerupType
{
    Active = 0,
    Passive = 1,
    Evo = 2,
    RewardSkill = 3,
}

/// <summary>A skill that a battle can offer. A battle works on copies, because <see cref="currentLevel"/> is its own.</summary>
public abstract class SkillData
{
    public const string AppliedNotifcation = "Powerup.AppliedNotifcation";

    public int id;
    public string name;
    public string mechanics;
    public List<string> listDescription;
    public PowerupType powerupType;
    public int currentLevel;

    // Who is offered it. A row that says nothing is for everybody from the first battle on.

    /// <summary>1: only the test group 1002 has it; -1: everybody but that group.</summary>
    public int variant;

    /// <summary>The main stage with which it comes.</summary>
    public int opens;

    /// <summary>The same under the flag "LimitPoolSkill"; -1 is never.</summary>
    public int opensInSteps;

    /// <summary>The same under the flag "limitPoolSkill2", which also counts battles.</summary>
    public int opensSlowly, afterBattles;

    public bool IsIn(int group) => variant == 0 || variant > 0 == (group == 1002);

    public SkillData Clone()
    {
        return (SkillData)MemberwiseClone();
    }
}

public sealed class ActiveSkill : SkillData
{
    public List<int> listLevel;
    public List<float> listDamageMultiplier;
    public List<int> listNumberOfProjecttiles;
    public List<float> listFireRate;
    public List<float> listCooldown;
    public List<float> listProjectilesFlightSpeed;
    public List<float> listProjectilesFlightSpeed2;
    public List<float> listBulletSize;
    public List<float> listAreaSize;
    public List<float> listDuration;
    public List<float> listInterval;
    public List<int> listPiercing;
    public List<float> listKnockback;
    public int prereqId;
    public int evoId;
    public bool isGadgetSkill;
}

public sealed class PassiveEffects : SkillData
{
    public List<int> listLevelUp;
    public PassiveEffect effect;
}

/// <summary>What a passive skill raises. The small numbers are older than the skill ids.</summary>
public enum PassiveEffect
{
    None,
    ProjectileSpeed,
    MaxHP,
    Size,
    PickupRange,
    Experience,
    Gold,
    Reload,
    Regeneration,
    Duration,
    Damage,
    Protection,
    MoveSpeed,
}

public sealed class EvoSkill : SkillData
{
    public float combine;
    public float damageMultiplier;
    public int numberOfProjectiles;
    public float fireRate;
    public float spread;
    public float cooldown;
    public float projectilesFlightSpeed;
    public float bulletSize;
    public float areaSize;
    public float duration;
    public float interval;
    public int piercing;
    public float knockback;
    public bool isGadgetSkill;

    /// <summary>The evolution for whose later shots this record holds the values; nobody is offered it. 0 for a skill of its own.</summary>
    public int partOf;

    /// <summary>An evolved gun has one level, and the gun reads its values like those of any other.</summary>
    public static Weapon GetNewWeapon(EvoSkill evoSkill)
    {
        return new Weapon
        {
            id = evoSkill.id,
            mechanics = evoSkill.mechanics,
            listLevel = [],
            description = [evoSkill.listDescription?.FirstOrDefault() ?? ""],
            damageMultiplier = [evoSkill.damageMultiplier],
            numberOfProjectiles = [evoSkill.numberOfProjectiles],
            spread = [evoSkill.spread],
            fire_rate = [evoSkill.fireRate],
            cooldown = [evoSkill.cooldown],
            projectilesFightSpeed = [evoSkill.projectilesFlightSpeed],
            bulletSize = [evoSkill.bulletSize],
            areaSize = [evoSkill.areaSize],
            duration = [evoSkill.duration],
            interval = [evoSkill.interval],
            piercing = [evoSkill.piercing],
            knockback = [evoSkill.knockback],
        };
    }
}

public sealed class RewardSkill : SkillData;

/// <summary>What a tech part changes of a skill that it names.</summary>
public sealed class GadgetEffect
{
    public int skill;
    public GadgetValue value;
    public float times = 1;
    public float plus;

    public float Of(float before) => before * times + plus;
}

public enum GadgetValue
{
    /// <summary>The skill's own code does something more: there it asks for <c>isGadgetSkill</c>.</summary>
    Behaviour,
    Damage,
    Count,
    FireRate,
    Cooldown,
    Speed,
    Size,
    Duration,
    Piercing,
    Knockback,
}

public sealed class ItemSkill
{
    public int id;
    public string name;
    public string mechanics;
    public float combine;
    public List<string> listDescription;
    public float damageMultiplier;
    public float spread;
    public int numberOfProjectiles;
    public float fireRate;
    public float cooldown;
    public float projectilesFlightSpeed;
    public float bulletSize;
    public float areaSize;
    public float range;
    public float duration;
    public float interval;
    public int piercing;
    public float knockback;
}

public sealed class Weapon
{
    public int id;
    public string mechanics;
    public List<int> listLevel;
    public List<string> description;
    public List<float> damageMultiplier;
    public List<float> spread;
    public List<int> numberOfProjectiles;
    public List<float> fire_rate;
    public List<float> cooldown;
    public List<float> projectilesFightSpeed;
    public List<float> bulletSize;
    public List<float> areaSize;
    public List<float> range;
    public List<float> duration;
    public List<float> interval;
    public List<int> piercing;
    public List<float> knockback;
    public int prereqId;
    public int evoId;
    public Rarity currentRarity;

    public Weapon Clone()
    {
        return (Weapon)MemberwiseClone();
    }
}

// What the scripted first stage offers.

public sealed class SkillPriority
{
    public List<SkillPriorityData> data;
}

public sealed class SkillPriorityData
{
    public int priority;
    public int skill;
}

public sealed class SkillLevelUp
{
    public List<DataSkillLevelUp> data;
}

public sealed class DataSkillLevelUp
{
    public int skillSelectTime;
    public int skill_1;
    public int skill_2;
    public int skill_3;
}

public sealed class SkillLuckyTrain
{
    public List<DataSkillLuckyTrain> data;
}

public sealed class DataSkillLuckyTrain
{
    public int timeUse;
    public int type;
    public int prioritySkill;
}
