namespace AshBastion.Game;

/// <summary>Base of every shot, the player's and the enemies'. Shots are pooled and find their targets by themselves.</summary>
public class Projectile : Component
{
    public const string ImpactEvent = "Projectile.ImpactEvent";
    public const string KillEvent = "Projectile.KillEvent";

    public string hitTag = "Enemy";
    public Harmful? harm;
    public int bounce;
    public int piercing;
    public bool isSecondary;
    public bool scalingOnDisable = true;
    public bool isDestroyable = true;
    public float radiusTrigger = 0.5f;
    public bool isTriggerClosest;
    public float weaponAngle;
    public float normalRadius, finalRadiusTrigger;
    public bool followerPlayer;
    public float speed;
    public EnemySkill? enemySkill;
    public bool thisIsBow;
    public readonly List<string> _blockEnemyProjectTile = [];
    public bool BackToBoss, BossProjectile;
    public bool isGadgetSkill, firstPick, ignoreSkillMC;
    public ImpactEdgeLimit currentEdgeImpact;
    public readonly List<SceneObject> _triggedObjects = [];

    public virtual float damage { get; set; }
    public float knockback { set { } }
    public float angle { set { } }
    public float size { set => SetSize(value); }
    public float explosionSize { set => SetExplosionSize(value); }
    public Vector2 vector { get; set; }
    public bool IsMultiBounce { get; private set; }
    public int amountBounce { get; set; }

    public void SetMultiBounce(int amount) { }
    public virtual void SetSize(float size) { }
    public virtual void SetExplosionSize(float size) { }
    public virtual void SetLifeTime(float value) { }
    public virtual void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position) { }
    public virtual void ReflectBlock(ImpactEdgeLimit edge) { }
    public virtual void OnTriggerTarget(SceneObject target) { }
    public virtual ImpactEdgeLimit DetectLimitMap() => ImpactEdgeLimit.None;
}

/// <summary>The edge off which a shot was reflected last.</summary>
public enum ImpactEdgeLimit
{
    None = 0,
    Top = 1,
    Bottom = 2,
    Left = 3,
    Right = 4,
}
