namespace AshBastion.Game;

/// <summary>What an enemy leaves behind: experience, a chest, its remains.</summary>
public sealed class SpawnFromObjectPool : Component
{
    public string tagEnemyDeath = "";

    public void SpawnExp(int idMob) { }
    public void Spawn(string objectPoolTag) { }
    public void SpawnEnemyDeathFX(Color color) { }
}
