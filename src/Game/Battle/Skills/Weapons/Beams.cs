namespace AshBastion.Game;

/// <summary>Sweeps from side to side between two bounds.</summary>
public sealed class LaserGoldProjectile : Projectile
{
    public float maxX, minX;

    /// <summary>On its way to <see cref="maxX"/>.</summary>
    public bool checkDirection;

    public void SetAnimLaser(float duration) { }
}

/// <summary>Spirals in on the place from which it was called.</summary>
public sealed class LaserEvoProjectile : Projectile
{
    public Vector2 center;
    public float rotationSpeed, radius;

    public void SetAnimLaser(float duration) { }
}
