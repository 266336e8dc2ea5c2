namespace AshBastion.Game;

/// <summary>A shooter with a clock of its own.</summary>
public sealed class EnemyShot : Component
{
    public EnemySkill thisSkill = null!;
    public bool _isShooting;
    public float _shotTimer, shotCooldown = 2;

    public override void OnActivated() => Init();

    public void Init() => _shotTimer = shotCooldown;

    public override void FrameTick()
    {
        if (PauseController.isPaused)
        {
            return;
        }
        if (_shotTimer > 0)
        {
            _shotTimer -= Time.Delta;
            _isShooting = false;
        }
        else if (!_isShooting && Arena.Player is { } player)
        {
            _isShooting = true;
            _shotTimer += shotCooldown;
            shoot(GetProjectileRecipe(), player.Position2 - Position2);
        }
    }

    public ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = thisSkill.id.ToString(System.Globalization.CultureInfo.InvariantCulture),
        damage = thisSkill.damage,
        projectileSpeed = thisSkill.speed,
        size = thisSkill.size,
        piercing = thisSkill.piercing ? 10 : 0,
        lifeTimeDuration = thisSkill.duration,
    };

    public void shoot(ProjectileRecipe recipe, Vector2 direction) =>
        ProjectileFactory.SharedInstance.SpawnProjectile(recipe, direction, Position, 1, false, true);
}
