namespace AshBastion.Game;

/// <summary>Plays the wave rows of a stage one after another.</summary>
public sealed partial class HordeSpawner : Component
{
    public float healthMultiplier = 1, eliteHealthMultiplier = 1;
    public float enemyDamageMultiplier = 1, eliteDamageMultiplier = 1;
    public float speedMultiplier = 1, eliteSpeedMultiplier = 1;
    public float spawnRateMulitplier = 1;
    public bool forceEnemyknockbackImmune;

    public DataSpawn? currentWave;
    public int indexCurrentWave = -1;
    public int monsterSpawnedInWave;
    public int totalMobsActive, totalElitessActive, countVfxSummon;
    public bool isClearedFloor, isPauseSpawn;
    public float currentSpawnRadius = 20;

    public DataSpawn? CurrentWave => currentWave;
    public int IndexCurrentWave => indexCurrentWave;
    public int currentNumberMonster => totalMobsActive + totalElitessActive;

    /// <summary>True while no row follows the running one.</summary>
    public bool CheckIsLastFloor() => true;

    public void SpawnNextWave()
    {
    }

    public void ClearFloor()
    {
    }

    public void PauseSpawn() => isPauseSpawn = true;

    public void ResumeSpawn() => isPauseSpawn = false;
}
