namespace AshBastion.Game;

/// <summary>A companion that throws what a skill throws, in a rhythm of its own.</summary>
public abstract class ThrowingSummon : AttackingSummon
{
    const int PooledShots = 50;
    const float Round = 3;      // seconds for all shots of a level

    /// <summary>Path of its shot's template; its name is the pool tag.</summary>
    public string projectileTemplate = "";

    public Shooter? shooter;
    public bool inheritPlayerDamage;
    public int numProjectiles = 1, bounce;

    protected T At<T>(List<T> values) => values[Math.Clamp(skillData!.currentLevel - 1, 0, values.Count - 1)];

    public override void Init() => Arena.Pool?.AddObject(Arena.TagOf(projectileTemplate), projectileTemplate, PooledShots, true);

    public override void SetSkillData(SkillData skillData)
    {
        base.SetSkillData(skillData);
        float most = Round / At(this.skillData!.listNumberOfProjecttiles);
        if (attackCooldown > most)
        {
            attackCooldown = _timer = most;
        }
    }

    public override bool Attack()
    {
        if (EnemyFinder.GetRandomEnemy(Position2, new Vector2(9, 6)) is not { } enemy)
        {
            return false;
        }
        Shoot(enemy.Position2 - Position2);
        return true;
    }

    public void Shoot(Vector2 direction)
    {
        if (direction.X != 0)
        {
            Object.LocalScale = new Vector3(Math.Sign(direction.X), 1, 1);
        }
        shooter.OrNone()?.Shoot(GetProjectileRecipe(), direction, 1, 15 * numProjectiles - 15, 0);
    }

    public virtual ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = Arena.TagOf(projectileTemplate),
        damage = inheritPlayerDamage ? summonDamageMod.Modify(player.gun.damage) : bulletDamageMod.ModifyMultiplier(At(skillData!.listDamageMultiplier)),
        projectileSpeed = At(skillData!.listProjectilesFlightSpeed),
        size = At(skillData.listBulletSize),
        knockback = At(skillData.listKnockback),
        bounce = bounce,
        piercing = At(skillData.listPiercing),
        lifeTimeDuration = At(skillData.listDuration),
    };
}

public sealed class RPGSummon : ThrowingSummon;

public sealed class BoomerangSummon : ThrowingSummon
{
    public override ProjectileRecipe GetProjectileRecipe()
    {
        var recipe = base.GetProjectileRecipe();
        recipe.projectileSpeed2 = At(skillData!.listProjectilesFlightSpeed2);
        return recipe;
    }
}

public static class ShotExtras
{
    public static void LookTowards(this WingbladeProjectile blade, Vector2 direction) => blade.Object.Rotation = direction.Angle();

    /// <summary>Until it is back, however far it flies.</summary>
    public static void SetTimeToLiveFollowDistance(this BoomerangProjectile boomerang) => boomerang.Get<TimeToLive>()!.lifetime = boomerang.defaultTimeForward + 4;
}
