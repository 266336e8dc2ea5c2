namespace AshBastion.Game;

/// <summary>Everything that a shooter decides about one shot. Whoever keeps it has a copy of his own.</summary>
public struct ProjectileRecipe()
{
    public string objectPoolTag = "";
    public float damage;
    public float projectileSpeed;
    public float size;
    public float areaSize;
    public float knockback;
    public int bounce;
    public int piercing;
    public float lifeTimeDuration;
    public float projectileSpeed2;
    public int numOfProjectiles;
    public float interval;

    /// <summary>Multiplier of the last spawn.</summary>
    public float damageMultiplier;

    public SkillData? originalData;
    public int idSkill;
    public bool thisIsBow;
    public bool isGadgetSkill;
}
