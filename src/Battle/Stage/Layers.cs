namespace AshBastion.Game;

/// <summary>Physics layers, and who may touch whom. Most hits don't use contacts: they ask the enemy controller.</summary>
public static class Layers
{
    public const int Default = 0, Player = 3, Enemy = 6, Pickup = 7, PlayerShot = 8;

    /// <summary>Enemy shots and bosses share a layer: some weapons look for both.</summary>
    public const int BossAndEnemyShot = 9;

    /// <summary>Traps, pits and gates.</summary>
    public const int Floor = 10;

    /// <summary>Each pair stands here once. Who begins a row touches nobody else.</summary>
    static readonly (int Layer, int[] Touched)[] pairs =
    [
        (Pickup, [Player]),
        (Enemy, [Player, PlayerShot, Floor, Default]),
        (PlayerShot, [BossAndEnemyShot, Default]),
        (BossAndEnemyShot, [Player, Default]),
        (Floor, [Player]),
    ];

    public static void SetUp() => Physics.SetTouchingOnly(pairs);
}
