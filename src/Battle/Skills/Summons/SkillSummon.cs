namespace AshBastion.Game;

/// <summary>What active skills and evolutions have in common: attacks on a schedule, through a shooter.</summary>
public abstract class SkillSummon : Summon
{
    protected const int PooledShots = 50;
    const int PooledEffects = 8;

    /// <summary>Template of the shot; its name is its pool tag.</summary>
    public string? projectileTemplate;

    /// <summary>Templates of what its shots leave behind.</summary>
    public string[] effectTemplates = [];

    public Shooter? shooter;
    public FigureRenderer? animator;

    /// <summary>The weapon that floats beside the player.</summary>
    public SceneObject? look;

    /// <summary>The damage of the gun instead of the skill's own.</summary>
    public bool inheritPlayerDamage;

    public bool isTargetClosestEnemy;

    /// <summary>One attack fires all shots of the level as a fan.</summary>
    public bool isShootAllProjectileImediate;

    /// <summary>One attack a cycle, whatever the count.</summary>
    public bool isSingleWait;

    public int numProjectiles;
    public int bounce;
    public int numberPoolerDefault = PooledShots;

    /// <summary>Heard with every attack. None where its shots sound as they strike.</summary>
    public SoundName soundName;

    public float attackCooldown { get; protected set; }

    protected internal readonly Schedule schedule = new();

    /// <summary>Shots that stay with the player for good and follow each upgrade.</summary>
    readonly List<Projectile> _projectiles = [];

    public IReadOnlyList<float> listAttackCooldown => schedule.Waits;

    protected string PoolTag => projectileTemplate is null ? "" : Arena.TagOf(projectileTemplate);

    protected virtual bool IsHeld => false;

    public override void Init()
    {
        if (projectileTemplate is not null)
        {
            Arena.Pool?.AddObject(PoolTag, projectileTemplate, numberPoolerDefault, true);
        }
        foreach (string effect in effectTemplates)
        {
            Arena.Pool?.AddObject(Arena.TagOf(effect), effect, PooledEffects, true);
        }
    }

    public override void OnDestroyed()
    {
        if (stats is not null)
        {
            reloadRateMod.ChangedEvent -= OnReloadRateChanged;
        }
    }

    void OnReloadRateChanged(object? sender, EventArgs e) => UpdateReloadRate();

    public override void FrameTick()
    {
        if (IsHeld || Time.Scale == 0 || !schedule.Advance(Time.Delta, summonAtkSpdMod))
        {
            return;
        }
        if (!Attack())
        {
            return;
        }
        animator?.Play("Attack");
        AudioManager.Instance.PlaySound(soundName);
    }

    /// <summary>False where there was nothing to strike.</summary>
    public virtual bool Attack()
    {
        var target = isTargetClosestEnemy
            ? EnemyFinder.GetClosestEnemy(Position2, 15)
            : EnemyFinder.GetRandomEnemy(Position2, new Vector2(20));
        Shoot(target is null ? Vector2.UnitY : target.Position2 - Position2);
        return true;
    }

    public virtual void Shoot(Vector2 direction) => shooter!.Shoot(GetProjectileRecipe(), direction,
        isShootAllProjectileImediate ? numProjectiles : 1, numProjectiles * 15 - 15, 0);

    public abstract ProjectileRecipe GetProjectileRecipe();

    public abstract void UpdateReloadRate();

    protected void FindOwner()
    {
        if (stats is null)
        {
            player = GetInParents<PlayerController>()!;
            stats = player.stats;
            reloadRateMod.ChangedEvent += OnReloadRateChanged; // a continued run restores passives in the frame in which weapons are made
        }
    }

    /// <summary>
    /// Its shots stayed on the old floor. Those that last until the next ones come are there again at once. Rings that stay
    /// with the player have come along.
    /// </summary>
    public void Renew()
    {
        if (_projectiles.Count == 0 && GetProjectileRecipe().lifeTimeDuration >= attackCooldown)
        {
            schedule.Restart();
        }
    }

    public void AddToProjectiles(Projectile projectile) => _projectiles.Add(projectile);

    /// <summary>Feeds the new level to the shots that stay. True when there is none left to be made.</summary>
    protected bool UpgradeAttached(ref int count)
    {
        if (_projectiles.Count == 0)
        {
            return false;
        }
        var recipe = GetProjectileRecipe();
        foreach (var projectile in _projectiles)
        {
            projectile.SetUpPrivateData(recipe, Vector2.Zero, Vector3.Zero);
        }
        if (count == 1 || count == _projectiles.Count)
        {
            return true;
        }
        count--;
        return false;
    }

    /// <summary>What the worn gadgets change of a skill. Of those of a good rarity each names the skills that it makes better.</summary>
    protected static List<GadgetEffect> GadgetEffects(int skill) => GameDataManager.GadgetEquip?.Exists(g => g.itemRelateSkill?.Contains(skill) == true) == true
        ? SkillGenerator.Instance.OrNone()?.Records.gadgetEffects.FindAll(e => e.skill == skill) ?? []
        : [];
}
