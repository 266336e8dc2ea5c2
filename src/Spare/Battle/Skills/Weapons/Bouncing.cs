namespace AshBastion.Game;

/// <summary>A bullet that grows out of the muzzle.</summary>
public sealed class GunProjectile : Projectile
{
    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        Tweens.Cancel(Object);
        Object.LocalScale = Vector3.Zero;
        // The factory mirrors shots that fly to the left; the mirror must outlive the growing.
        Tweens.Value(Object, 0, recipe.size, 0.05f, s => Object.LocalScale = new Vector3(s, direction.X < 0 ? -s : s, s));
    }
}
