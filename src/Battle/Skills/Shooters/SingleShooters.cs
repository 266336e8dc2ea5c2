namespace AshBastion.Game;

// Shooters of skills that fire one thing at a time in a way of their own.

/// <summary>Throws what comes back to the thrower.</summary>
public sealed class BoomerangShooter : Shooter
{
    protected override void ShootOne(ProjectileRecipe recipe, Vector2 aim)
    {
        var shot = Spawn(recipe, aim);
        if (shot is BoomerangProjectile boomerang)
        {
            boomerang.skillAttackingSummon = Object.Parent?.Get<SkillAttackingSummon>();
        }
        Announce(shot);
    }
}

/// <summary>The next one takes the place of the last: only one is in play.</summary>
public sealed class LonelyShooter : Shooter
{
    public Projectile? pineappleProjectile;

    protected override void ShootOne(ProjectileRecipe recipe, Vector2 aim)
    {
        pineappleProjectile.OrNone()?.Object.SetActive(false);
        pineappleProjectile = Spawn(recipe, Vec.FromAngle(45));
    }

    public override void OnDeactivated()
    {
        pineappleProjectile.OrNone()?.Object.SetActive(false);
        base.OnDeactivated();
    }
}

/// <summary>All beams of a level at once, across the ground around the player.</summary>
public sealed class SweepShooter : Shooter
{
    int countNumberShot;

    protected override void ShootOne(ProjectileRecipe recipe, Vector2 aim)
    {
        for (int i = 0; i < recipe.numOfProjectiles; i++)
        {
            LogicLaserGold(recipe);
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
}

/// <summary>All rays of a level at once, from a circle inwards.</summary>
public sealed class SpiralShooter : Shooter
{
    int countNumberShot;

    protected override void ShootOne(ProjectileRecipe recipe, Vector2 aim)
    {
        for (int i = 0; i < recipe.numOfProjectiles; i++)
        {
            LogicLaserEvo(recipe);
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
