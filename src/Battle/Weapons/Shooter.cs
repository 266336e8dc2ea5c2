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

    /// <summary>Only one of them is in play.</summary>
    public Projectile? pineappleProjectile;

    public int countNumberShot;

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

    public override void OnDeactivated()
    {
        pineappleProjectile.OrNone()?.Object.SetActive(false);
        SetDefault();
    }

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
            IndicatorShot.Position2 = (Object.Parent ?? Object).Position2 + direction.XY() * 1.5f;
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

    /// <summary>Fires a fan, a single shot, or the pattern of one of the skills that have their own.</summary>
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

    void ShootOne(ProjectileRecipe recipe, Vector2 aim)
    {
        var owner = Object.Parent?.Get<SkillSummon>();
        switch (owner)
        {
            case SkillAttackingSummon { skillData: { id: 1120029 } skill }:
                int sweeps = skill.listNumberOfProjecttiles[Math.Clamp(skill.currentLevel - 1, 0, skill.listNumberOfProjecttiles.Count - 1)];
                for (int i = 0; i < sweeps; i++)
                {
                    LogicLaserGold(recipe);
                }
                break;
            case SkillEvoSummon { skillData: { id: 1120032 } skill }:
                for (int i = 0; i < skill.numberOfProjectiles; i++)
                {
                    LogicLaserEvo(recipe);
                }
                break;
            case SkillAttackingSummon { skillData.id: 1120028 } or SkillEvoSummon { skillData.id: 1120030 }:
                pineappleProjectile.OrNone()?.Object.SetActive(false);
                pineappleProjectile = Spawn(recipe, Vec.FromAngle(45));
                break;
            case SkillAttackingSummon { skillData.id: 1120000 } thrower:
                var horseshoe = Spawn(recipe, aim);
                if (horseshoe is BoomerangProjectile boomerang)
                {
                    boomerang.skillAttackingSummon = thrower;
                }
                Announce(horseshoe);
                break;
            default:
                Announce(Spawn(recipe, aim));
                break;
        }
    }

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
            flash.SetParent(Object, false);
            flash.LocalPosition = Vector3.Zero;
            flash.LocalRotation = 0;
            flash.SetActive(true);
        }
    }

    /// <summary>One of four sweeps that cross the ground around the player.</summary>
    public void LogicLaserGold(ProjectileRecipe recipe)
    {
        var centre = Position2;
        float r = recipe.areaSize, k = r > 3 ? 2 : 1;
        int sweep = countNumberShot % 4;
        countNumberShot = (countNumberShot + 1) % 4;
        float side = sweep % 2 == 0 ? -1 : 1, height = sweep < 2 ? 1 : -1;
        var start = centre + new Vector2(side * r, height * k);
        var shot = ProjectileFactory.SharedInstance!.SpawnProjectile(
            recipe, new Vector2(-side * 2 * r, -height * 2 * k), new Vector3(start, 0), rotate: false);
        if (shot is LaserGoldProjectile laser)
        {
            laser.maxX = centre.X + r;
            laser.minX = centre.X - r;
            laser.SetAnimLaser(recipe.lifeTimeDuration);
            laser.checkDirection = side < 0;
        }
    }

    /// <summary>A ray that spirals in on the player.</summary>
    public void LogicLaserEvo(ProjectileRecipe recipe)
    {
        var centre = Position2;
        float radius = recipe.areaSize * 1.1f;
        var way = Vector2.UnitY.Rotated(countNumberShot * 45);
        countNumberShot = countNumberShot + 1 >= recipe.numOfProjectiles ? 0 : countNumberShot + 1;
        var shot = Spawn(recipe, Vector2.Zero, centre + way * radius);
        if (shot is LaserEvoProjectile laser)
        {
            laser.center = centre;
            laser.rotationSpeed = recipe.projectileSpeed;
            laser.radius = radius;
            laser.SetAnimLaser(recipe.lifeTimeDuration);
        }
    }
}

/// <summary>Charges while the trigger is held, and fires one strong volley when it is let go.</summary>
public sealed class ChargedShooter : Shooter
{
    public SceneObject? chargeUpSprite, maxChargeAnimationObj;
    public int maxCharge = 1;
    int _charge = -1;

    public override bool fireOnStop => true;

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        if (_charge >= maxCharge)
        {
            return;
        }
        _charge++;
        ShowCharge((float)_charge / maxCharge);
    }

    public override void OnStopShoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        int charge = _charge;
        _charge = -1;
        ShowCharge(0);
        if (charge < 0)
        {
            return; // nothing was charged
        }
        recipe.damage *= 1 + 0.5f * charge;
        recipe.size *= 1 + 0.25f * charge;
        recipe.piercing += charge == maxCharge ? 999 : charge;
        base.Shoot(recipe, pointDirection, numProjectiles, spread, inaccuracy);
    }

    void ShowCharge(float share)
    {
        if (chargeUpSprite.Alive())
        {
            chargeUpSprite.LocalScale = new Vector3(share);
        }
        maxChargeAnimationObj.OrNone()?.SetActive(share >= 1);
    }
}
