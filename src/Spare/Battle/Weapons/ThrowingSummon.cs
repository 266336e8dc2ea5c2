/*
 * Lets companions throw a skill's projectiles with the values of its current level. SetSkillData
 * must run before a recipe is asked for, because At reads the level from skillData. The number of
 * projectiles per level becomes a faster rhythm of single throws, not a bigger volley.
 */
namespace AshBastion.Game;

/// <summary>A companion that throws what a skill throws, in a rhythm of its own.</summary>
public abstract class ThrowingSummon : ArmedSummon
{
    const float Round = 3;      // seconds for all shots of a level

    protected override int Volley => 1;

    /// <summary>
    /// Level 1 takes the first value, and a level beyond the list takes the last. An empty list
    /// makes Clamp throw.
    /// </summary>
    protected T At<T>(List<T> values) => values[Math.Clamp(skillData!.currentLevel - 1, 0, values.Count - 1)];

    public override void Init() => Arena.Pool?.AddObject(PoolTag, projectileTemplate, PooledShots, true);

    public override void SetSkillData(SkillData skillData)
    {
        base.SetSkillData(skillData);
        float most = Round / At(this.skillData!.listNumberOfProjecttiles);
        // Four projectiles allow at most 3 / 4 = 0.75 s between throws; a shorter cooldown is left
        // as it is.
        if (attackCooldown > most)
        {
            // Filling the timer as well makes the first throw due almost at once instead of after
            // a full wait.
            attackCooldown = _timer = most;
        }
    }

    public override ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = PoolTag,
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
        // The only value a boomerang needs beyond the common recipe, taken from the same level.
        recipe.projectileSpeed2 = At(skillData!.listProjectilesFlightSpeed2);
        return recipe;
    }
}

/// <summary>
/// Helpers for thrown projectiles. The lifetime one needs a TimeToLive on the object and overwrites
/// its value: 1 s of forward flight gives 5 s in all.
/// </summary>
public static class ShotExtras
{
    public static void LookTowards(this WingbladeProjectile blade, Vector2 direction) => blade.Object.Rotation = direction.Angle();

    /// <summary>Until it is back, however far it flies.</summary>
    public static void SetTimeToLiveFollowDistance(this BoomerangProjectile boomerang) => boomerang.Get<TimeToLive>()!.lifetime = boomerang.defaultTimeForward + 4;
}
