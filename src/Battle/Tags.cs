namespace AshBastion.Game;

/// <summary>
/// Tags by which the things of a battle know each other. "IsEnemy" and its kin take every tag that contains the word;
/// a comparison takes one kind alone.
/// </summary>
public static class Tags
{
    public const string Player = "Player";
    public const string PickupRange = "Pickupper";
    public const string Vision = "PlayerVision";
    public const string Enemy = "Enemy";
    public const string Boss = "EnemyChampion";
    public const string Fence = "HarmfulToPlayer";
    public const string EnemyShot = "EProjectile";
    public const string PlayerShot = "Bullet";
    public const string Whip = "Whip";
    public const string Pickup = "Pickup";
    public const string ShotObstacle = "ObstacleProjectile";

    public static bool Is(this SceneObject o, string part) => o.Tag.Contains(part, StringComparison.Ordinal);

    public static bool IsEnemy(this SceneObject o) => o.Is(Enemy);
}
