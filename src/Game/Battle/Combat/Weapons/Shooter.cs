namespace AshBastion.Game;

/// <summary>Turns a recipe and an aim into shots.</summary>
public class Shooter : Component
{
    public const string BulletShotEvent = "Shooter.BulletShotEvent";

    /// <summary>Path of the muzzle flash's template.</summary>
    public string? muzzleFlashTemplate;

    public readonly EventList onShoot = new();
    public SceneObject? weaponR;
    public SceneObject? IndicatorShot;
    public Vector3 direction;
    public SceneObject? rangeMeleeCombat;
    public string animProjecttile = "yellow";
    public float modifyRotate;
    public Projectile? pineappleProjectile;
    public int countNumberShot;

    public virtual bool fireOnStop => false;

    public virtual void OnStopShoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy) { }
    public virtual void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy) { }
    public virtual void SetDefault() { }
}
