namespace AshBastion.Game;

/// <summary>A beam from the sky that stands on the ground.</summary>
public abstract class LaserProjectile : Projectile
{
    const float EndTime = 0.3f;             // seconds in which the beam closes
    const float GadgetSlow = 0.3f;

    /// <summary>Closes at the end of its life.</summary>
    public SceneObject? beam;

    double closesAt;

    public void SetAnimLaser(float duration) => closesAt = Time.Now + duration - EndTime;

    public override void OnActivated()
    {
        base.OnActivated();
        if (beam.OrNone() is { } b)
        {
            b.LocalScale = Vector3.One;
        }
    }

    protected void Close()
    {
        if (beam.OrNone() is { } b && Time.Now > closesAt)
        {
            b.LocalScale = new Vector3(Math.Max(0, 1 - (float)(Time.Now - closesAt) / EndTime), 1, 1);
        }
    }

    public override void OnTriggerTarget(SceneObject target)
    {
        if (isGadgetSkill && target.Tag.Contains(hitTag, StringComparison.Ordinal) && target.Tag != Tags.Boss
            && target.Get<MoveComponent2D>() is { slowGadgetSkill: false } body)
        {
            body.slowGadgetSkill = true;
            body.percentSlowDown += GadgetSlow;
            body.ShowVfxSlow(GadgetSlow);
        }
        base.OnTriggerTarget(target);
    }
}

/// <summary>Sweeps from side to side between two bounds.</summary>
public sealed class LaserGoldProjectile : LaserProjectile
{
    public float maxX, minX;

    /// <summary>On its way to <see cref="maxX"/>.</summary>
    public bool checkDirection;

    public override void FrameTick()
    {
        if (checkDirection ? Position2.X > maxX : Position2.X < minX)
        {
            checkDirection = !checkDirection;
            vector = vector with { X = -vector.X };
        }
        Close();
    }
}

/// <summary>Spirals in on the place from which it was called.</summary>
public sealed class LaserEvoProjectile : LaserProjectile
{
    const float Closing = 3;        // units a second
    const float Turn = 25;          // degrees a second for each unit of speed

    public Vector2 center;
    public float rotationSpeed, radius;

    public override void FrameTick()
    {
        radius = Math.Max(0, radius - Closing * Time.Delta);
        var place = center + (Position2 - center).Rotated(-rotationSpeed * Time.Delta * Turn);
        Position2 = Vec.MoveTowards(place, center + (place - center).Unit() * radius, rotationSpeed * Time.Delta);
        Object.Rotation = 0;
        Close();
    }
}

/// <summary>Calls strikes on enemies in the view; each one throws out a ring of its own.</summary>
public sealed class ETBeamEvoSummon : SkillEvoSummon
{
    const string Strike = "ThunderETBeam";

    public int thundersPerAttack = 1;
    Vector2 range;

    public override void Init()
    {
        base.Init();
        ObjectPooler.SharedInstance.OrNone()?.AddObject(Strike, "Weapons/" + Strike, 10, true);
        var corner = Camera.Main.OrNone()?.ViewportToWorld(Vector2.Zero) ?? player.Position2 - new Vector2(8, 15);
        range = new Vector2(Math.Abs(corner.X - player.Position2.X) - 2, Math.Abs(corner.Y - player.Position2.Y) - 2);
    }

    public override bool Attack()
    {
        SceneObject? target = null;
        int damage = (int)MathF.Floor(summonDamageMod.Modify(GetProjectileRecipe().damage));
        for (int i = 0; i < thundersPerAttack; i++)
        {
            target = EnemyFinder.GetRandomEnemy(Position2, range);
            if (target is not null)
            {
                ThunderGenerator.SharedInstance!.GenerateAt(target, damage, Strike, skillData.id);
            }
        }
        return target is not null;
    }
}

/// <summary>On a strike: when it has ended, a ring of shots leaves its place.</summary>
public sealed class ETBeamThunder : Component
{
    public string projectileTemplate = "";
    public Shooter shooter = null!;

    /// <summary>Record with the values of the ring.</summary>
    public int evoIDWave;

    bool started;

    string PoolTag => Arena.TagOf(projectileTemplate);

    public override void OnStarted()
    {
        ObjectPooler.SharedInstance.OrNone()?.AddObject(PoolTag, projectileTemplate, 50, true);
        started = true;
    }

    public override void OnDeactivated()
    {
        if (started && Blasts.MayGoOff && SkillGenerator.Instance.OrNone()?.GetEvolution(evoIDWave) is { } skill)
        {
            var recipe = Waves.Recipe(skill, PoolTag);
            shooter.Shoot(recipe, Vector2.Zero, recipe.numOfProjectiles, 0, 0);
        }
    }
}

/// <summary>Fires all its shooters at once, each in small steps round the circle.</summary>
public sealed class MechaPhoenixEvoSummon : SkillEvoSummon
{
    const int StepsRound = 180;

    public readonly List<Shooter> _shooters = [];

    public override void Shoot(Vector2 direction)
    {
        var recipe = GetProjectileRecipe();
        recipe.numOfProjectiles = StepsRound;
        AllShooterShoot(recipe, direction, isShootAllProjectileImediate ? numProjectiles : 1, numProjectiles * 15 - 15, 0);
    }

    public void AllShooterShoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        foreach (var shooter in _shooters)
        {
            shooter.Shoot(recipe, pointDirection, numProjectiles, spread, inaccuracy);
        }
    }
}
