namespace AshBastion.Game;

/// <summary>Turns a recipe and an aim into shots.</summary>
public class Shooter : Component
{
    public const string BulletShotEvent = "Shooter.BulletShotEvent";

    const int PooledFlashes = 20;
    const float NarrowestFan = 30;

    /// <summary>Path of the muzzle flash's template.</summary>
    public string? muzzleFlashTemplate;

    public readonly EventList onShoot = new();
    public FigureRenderer? animator;

    /// <summary>The weapon in hand, which turns with the aim.</summary>
    public SceneObject? weaponR;

    /// <summary>Shows where the player faces.</summary>
    public SceneObject? IndicatorShot;

    /// <summary>The player's facing.</summary>
    public Vector3 direction = new(1, 0, 0);

    /// <summary>Area of a weapon that strikes without flying.</summary>
    public SceneObject? rangeMeleeCombat;

    public string animProjecttile = "yellow";

    /// <summary>Degrees by which the weapon is thrown up: the recoil.</summary>
    public float modifyRotate;

    string flashTag = "";

    public virtual bool fireOnStop => false;

    public override void OnStarted()
    {
        if (muzzleFlashTemplate is not null)
        {
            flashTag = Arena.TagOf(muzzleFlashTemplate);
            Arena.Pool?.AddObject(flashTag, muzzleFlashTemplate, PooledFlashes, true);
        }
    }

    public override void OnDeactivated() => SetDefault();

    public override void FrameTick()
    {
        if (Arena.Player is not { } player)
        {
            return;
        }
        direction = new Vector3(player.lastDirection.XY().Unit(), 0);
        float angle = direction.XY().Angle();
        if (IndicatorShot.Alive())
        {
            // Ahead of the gun as it would point that way: some are turned to an enemy elsewhere.
            IndicatorShot.Position2 = player.Position2 + direction.XY() * (GunnerLook.ArmLength + 1.5f);
            IndicatorShot.Rotation = angle - 90;
            if (player.gun.Kind.ShowsFacing)
            {
                IndicatorShot.SetActive(player.moveVec != Vector3.Zero);
            }
        }
        if (weaponR.Alive())
        {
            float side = player.playerSprite.OrNone()?.LocalScale.X >= 0 ? 1 : -1;
            weaponR.Rotation = angle + modifyRotate * side;
            weaponR.LocalScale = new Vector3(side, side, 0);
        }
    }

    /// <summary>Fires a fan or a single shot.</summary>
    public virtual void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        var aim = RandomizeDirection(pointDirection, inaccuracy);
        if (numProjectiles >= 2)
        {
            float fan = Math.Max(spread, NarrowestFan);
            for (int i = 0; i < numProjectiles; i++)
            {
                Announce(Spawn(recipe, aim.Rotated(fan * i / numProjectiles - fan / 2)));
            }
        }
        else
        {
            ShootOne(recipe, aim);
        }
        ShowMuzzleFlash();
        onShoot.Invoke();
    }

    protected virtual void ShootOne(ProjectileRecipe recipe, Vector2 aim) => Announce(Spawn(recipe, aim));

    public virtual void OnStopShoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy) { }

    public virtual void SetDefault() { }

    // ---- for the shooters with patterns of their own ----

    protected static Vector2 RandomizeDirection(Vector2 direction, float degrees) =>
        degrees == 0 ? direction : direction.Rotated(Rng.Range(-degrees / 2, degrees / 2));

    protected Projectile Spawn(ProjectileRecipe recipe, Vector2 way, Vector2? from = null) =>
        ProjectileFactory.SharedInstance!.SpawnProjectile(recipe, way, new Vector3(from ?? Position2, 0));

    protected void Announce(Projectile shot) => this.PostNotification(BulletShotEvent, shot);

    protected void ShowMuzzleFlash()
    {
        if (flashTag.Length > 0 && Arena.Pool?.GetPooledObject(flashTag) is { } flash)
        {
            // Not on the gun itself: that one goes when it evolves, and would take them along.
            flash.SetParent(Object.Parent ?? Object, false);
            flash.LocalPosition = Vector3.Zero;
            flash.LocalRotation = 0;
            flash.SetActive(true);
        }
    }
}
