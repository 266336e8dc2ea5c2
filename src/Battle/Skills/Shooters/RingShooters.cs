namespace AshBastion.Game;

/// <summary>Fires round a circle: each shot leaves one step further than the one before.</summary>
public abstract class RingShooter : Shooter
{
    public Vector2 startDirection = Vector2.UnitY;

    protected int ringSize;     // the largest number of shots that was ever asked for
    protected int countShooted;
    protected float degrees;
    protected float step;

    /// <summary>A larger number begins a new ring; a smaller one leaves the ring as it is.</summary>
    protected void Resize(ProjectileRecipe recipe)
    {
        if (ringSize < recipe.numOfProjectiles)
        {
            ringSize = recipe.numOfProjectiles;
            step = 360 / ringSize;
            countShooted = 0;
            degrees = 0;
        }
        if (startDirection.LengthSquared() < 1e-10f)
        {
            startDirection = Vector2.UnitY;
        }
    }

    protected Vector2 RingDirection => startDirection.Rotated(degrees);

    protected void Next(bool clockwise = false)
    {
        degrees += clockwise ? -step : step;
        countShooted++;
    }

    /// <summary>Turns the ring by chance. Only its direction counts, so it is kept at length 1.</summary>
    protected void TurnStart()
    {
        var turned = startDirection + startDirection.Rotated(Rng.Range(0, 360));
        startDirection = turned.LengthSquared() < 1e-6f ? startDirection : turned.Unit();
    }
}

/// <summary>The shot travels with the shooter.</summary>
public sealed class AttachTemplateShooter : Shooter
{
    public readonly EventList<Projectile> onShootAttach = new();

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        var shot = Spawn(recipe, pointDirection);
        shot.Object.SetParent(Object);
        shot.Object.LocalPosition = Vector3.Zero;
        onShootAttach.Invoke(shot);
        Announce(shot);
    }
}

/// <summary>A whole ring at once.</summary>
public sealed class ShooterAllProjectileImediate : RingShooter
{
    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        if (numProjectiles < 2)
        {
            return;
        }
        Resize(recipe);
        for (int i = 0; i < numProjectiles; i++)
        {
            Announce(Spawn(recipe, RingDirection));
            Next();
            onShoot.Invoke();
        }
    }
}

/// <summary>A whole ring at once, turned by chance each time.</summary>
public sealed class OverideProjectileShooter : RingShooter
{
    public readonly EventList<Projectile> onOverideShoot = new();
    public int countEvoID;

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        if (numProjectiles < 2)
        {
            return;
        }
        Resize(recipe);
        TurnStart();
        for (int i = 0; i < numProjectiles; i++)
        {
            Announce(Spawn(recipe, RingDirection));
            Next();
        }
    }
}

/// <summary>Throws one at a time round the player; missiles with a gadget go for the nearest enemy.</summary>
public sealed class MolotovShooter : RingShooter
{
    const float AimRange = 6;

    public bool isRandomStartPosition = true;
    public bool isClockwise;

    /// <summary>With a gadget it goes for the nearest enemy.</summary>
    public bool canAim;

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        var factory = ProjectileFactory.SharedInstance;
        if (canAim && recipe.isGadgetSkill && EnemyFinder.GetClosestEnemy(AIController.SharedInstance!.Player.Position2, AimRange) is { } enemy)
        {
            factory.targetenemy = enemy.Position2;
            Announce(Spawn(recipe, enemy.Position2 - AIController.SharedInstance!.Player.Position2));
            factory.targetenemy = Vector2.Zero;
            onShoot.Invoke();
            return;
        }
        Resize(recipe);
        if (isRandomStartPosition && countShooted % Math.Max(ringSize, 1) == 0)
        {
            TurnStart();
        }
        factory.targetenemy = Vector2.Zero;
        Announce(Spawn(recipe, RingDirection));
        onShoot.Invoke();
        Next(isClockwise);
    }
}

/// <summary>Sets weapons on an orbit round the player.</summary>
public sealed class BadgeShooter : RingShooter
{
    const float Grow = 0.5f, Spare = 0.1f;     // seconds

    SceneObject? last;

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        Resize(recipe);
        if (last.OrNone() is { ActiveSelf: true } old)
        {
            // The old ring is still there. In its gaps the new one would be seen as twice as many badges.
            startDirection = old.LocalPosition.XY().Unit();
            degrees = 0;
        }
        for (int i = 0; i < numProjectiles; i++)
        {
            if (Orbit(recipe) is { } badge)
            {
                Tweens.Cancel(badge);
                badge.LocalScale = new Vector3(0.01f);
                Tweens.Scale(badge, recipe.size, Grow).SetEase(Ease.OutBack).OnComplete(Once.With((badge, rest: recipe.lifeTimeDuration - 2 * Grow), static x =>
                    Tweens.Scale(x.badge, 0, Grow).SetDelay(x.rest)));
            }
            onShoot.Invoke();
            Next();
        }
    }

    SceneObject? Orbit(ProjectileRecipe recipe)
    {
        var badge = ObjectPooler.SharedInstance!.GetPooledObject(recipe.objectPoolTag);
        if (badge is null)
        {
            return null;
        }
        badge.SetParent(Object, false);
        badge.LocalPosition = new Vector3(RingDirection, 0);
        Orbitals.Prepare(badge, recipe, 1, Spare);
        badge.SetActive(true);
        badge.Get<Orbital>()!.ManualOnEnable();
        return last = badge;
    }
}

/// <summary>Arms of orbs that sweep round the player.</summary>
public sealed class PlasmaShooter : RingShooter
{
    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        Resize(recipe);
        int segments = recipe.size > 0 ? (int)MathF.Floor(recipe.areaSize / (2 * recipe.size)) : 0;
        for (int i = 0; i < numProjectiles; i++)
        {
            for (int j = 1; j <= segments; j++)
            {
                if (ObjectPooler.SharedInstance!.GetPooledObject(recipe.objectPoolTag) is not { } orb)
                {
                    continue;
                }
                orb.SetParent(Object, false);
                orb.LocalPosition = new Vector3(RingDirection, 0);
                orb.LocalScale = new Vector3(recipe.size);
                Orbitals.Prepare(orb, recipe, (float)j / segments, 0.1f);
                orb.SetActive(true);
                var orbital = orb.Get<Orbital>()!;
                orbital.ManualOnEnable();
                if (j == segments)
                {
                    orbital.EnableVFX(recipe.areaSize);
                }
            }
            onShoot.Invoke();
            Next();
        }
    }
}

static class Orbitals
{
    /// <param name="reach">Its share of the skill's radius: an arm has orbs further in as well.</param>
    public static void Prepare(SceneObject o, ProjectileRecipe recipe, float reach, float spare)
    {
        if (o.Get<OrbitalWeapon>() is { } weapon)
        {
            (weapon.recipe, weapon.reach) = (recipe, reach);
            weapon.SetDamage(recipe.damage, recipe.originalData?.id ?? recipe.idSkill);
        }
        if (o.Get<TimeToLive>() is { } life)
        {
            life.SetLifeTime(recipe.lifeTimeDuration + spare);
        }
        var orbital = o.Get<Orbital>()!;
        orbital.rotationSpeed = 10 * recipe.projectileSpeed;
        orbital.radius = reach * (recipe.areaSize == 0 ? 3 : recipe.areaSize / Orbital.Mushroom);
        o.Get<Knockback>()!.knockbackForce = recipe.knockback;
    }
}
