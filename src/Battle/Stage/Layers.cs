namespace AshBastion.Game;

/// <summary>Physics layers, and who may touch whom. Most hits don't use contacts: they ask the enemy controller.</summary>
public static class Layers
{
    public const int Default = 0, Player = 3, Enemy = 6, Pickup = 7, PlayerShot = 8;

    /// <summary>Enemy shots and bosses share a layer: some weapons look for both.</summary>
    public const int BossAndEnemyShot = 9;

    /// <summary>Traps, pits and gates.</summary>
    public const int Floor = 10;

    public static void SetUp()
    {
        Physics.SetTouchingOnly(Pickup, Player);
        Physics.SetTouchingOnly(Enemy, Player, PlayerShot, Floor, Default);
        Physics.SetTouchingOnly(PlayerShot, Enemy, BossAndEnemyShot, Default);
        Physics.SetTouchingOnly(BossAndEnemyShot, Player, PlayerShot, Default);
        Physics.SetTouchingOnly(Floor, Player, Enemy);
    }
}
