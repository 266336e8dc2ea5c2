namespace AshBastion.Game;

/// <summary>Brings in the bosses of a wave row, and ends the floor or the stage when they are dead.</summary>
public sealed partial class BossSpawner : Component
{
    public HordeSpawner hordeSpawner = null!;
    public float healthMultiplier = 1, cooldownRate = 1;
    public int enemyDamage = 1;
    public int numberBoss = 1;
}
