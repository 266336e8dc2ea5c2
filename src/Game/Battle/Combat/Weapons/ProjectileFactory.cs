namespace AshBastion.Game;

/// <summary>Turns a recipe into a flying shot.</summary>
public sealed class ProjectileFactory : Component
{
    public static ProjectileFactory SharedInstance = null!;

    /// <summary>Where missiles fly that are spawned next.</summary>
    public Vector2 targetenemy;

    public Projectile SpawnProjectile(ProjectileRecipe recipe, Vector2 direction, Vector3 position, float damageMultiplier = 1, bool isSecondary = false, bool rotate = true) => null!;
}
