namespace AshBastion.Game;

/// <summary>Turns a recipe into a flying shot.</summary>
public sealed class ProjectileFactory : Component
{
    public static ProjectileFactory SharedInstance { get; private set; } = null!;

    static ProjectileFactory() => World.SceneEnded += () => SharedInstance = null!;

    /// <summary>Where missiles fly that are spawned next.</summary>
    public Vector2 targetenemy;

    Projectile? blank;

    public override void OnCreated() => SharedInstance = this;

    /// <summary>
    /// The shot is set up while it sleeps and activated last. Where its tag has no pool the caller gets a blank: it can be
    /// set up and never flies.
    /// </summary>
    public Projectile SpawnProjectile(ProjectileRecipe recipe, Vector2 direction, Vector3 position, float damageMultiplier = 1, bool isSecondary = false, bool rotate = true)
    {
        var o = Arena.Pool?.GetPooledObject(recipe.objectPoolTag);
        if (o?.Get<Projectile>() is not { } shot)
        {
            return blank.Alive() ? blank : blank = new SceneObject("Blank", Object, active: false).Add<Projectile>();
        }
        o.Position = position;
        shot.isSecondary = isSecondary;
        shot.vector = direction.Unit() * recipe.projectileSpeed;
        shot.SetSize(recipe.size);
        shot.SetExplosionSize(recipe.areaSize);
        shot.damage = Math.Max(recipe.damage * damageMultiplier, 1);
        shot.knockback = recipe.knockback;
        shot.bounce = recipe.bounce;
        shot.piercing = recipe.piercing;
        shot.SetLifeTime(recipe.lifeTimeDuration);
        if (shot is MissileProjectile missile)
        {
            missile.Target = targetenemy;
        }
        recipe.damageMultiplier = damageMultiplier;
        shot.SetUpPrivateData(recipe, direction, position);
        if (rotate)
        {
            var way = shot.vector;
            o.Rotation = way.Angle();
            o.LocalScale = o.LocalScale with { Y = way.X < 0 ? -Math.Abs(o.LocalScale.Y) : Math.Abs(o.LocalScale.Y) };
        }
        shot.thisIsBow = recipe.thisIsBow;
        shot.isGadgetSkill = recipe.isGadgetSkill;
        o.SetActive(true);
        return shot;
    }
}
