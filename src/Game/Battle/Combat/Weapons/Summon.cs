namespace AshBastion.Game;

/// <summary>Something that fights for the player.</summary>
public class Summon : Component
{
    public string SummonTypeID = "";
    public bool dontParent;
    public PlayerController player = null!;
    public StatsHolder stats = null!;

    public StatMod summonDamageMod => stats[StatType.SummonDamage];
    public StatMod summonAtkSpdMod => stats[StatType.SummonAttackSpeed];
    public StatMod bulletDamageMod => stats[StatType.BulletDamage];
    public StatMod projectileSizeMod => stats[StatType.ProjectileSize];
    public StatMod projectileSpeed => stats[StatType.ProjectileSpeed];
    public StatMod lifeTimeDuration => stats[StatType.ProjectileDuration];
    public StatMod reloadRateMod => stats[StatType.ReloadRate];

    public override void OnStarted()
    {
        player = GetInParents<PlayerController>()!;
        stats = player.stats;
        if (dontParent)
        {
            Object.SetParent(null);
        }
        Init();
    }

    public virtual void Init() { }
}

/// <summary>A summon that attacks whenever its cooldown has passed.</summary>
public abstract class AttackingSummon : Summon
{
    public float attackCooldown;
    public ActiveSkill? skillData;
    protected float _timer;

    public float finalAttackCooldown => summonAtkSpdMod.ModifyInverse(attackCooldown);

    public virtual void SetSkillData(SkillData skillData) => this.skillData = (ActiveSkill)skillData;

    /// <summary>False where there was nothing to attack; the cooldown is spent all the same.</summary>
    public abstract bool Attack();

    /// <summary>At most one attack a frame; surplus time carries over.</summary>
    public override void FrameTick()
    {
        _timer += Time.Delta;
        if (_timer >= finalAttackCooldown)
        {
            _timer -= finalAttackCooldown;
            Attack();
        }
    }
}
