using System.Collections;

namespace AshBastion.Game;

/// <summary>What the spawner of waves can count, clear away and find out besides.</summary>
public static class SpawnerExtras
{
    extension(HordeSpawner spawner)
    {
        public void NextSpawn(float lastBossTime, bool checkKillBoss) => TimedSessions.Of(spawner).NextSpawn(lastBossTime, checkKillBoss);

        /// <summary>The size of a next group that keeps to the row's total.</summary>
        public int GetNumberMob(DataSpawn row) => Math.Max(0, Math.Min(row.limitPerInterval, row.totalMonster - spawner.monsterSpawnedInWave));

        public int CountActiveObjects(int mobId) => Active(spawner, HordeSpawner.FindById(GameDataManager.enemy!.listMob, mobId)?.name).Count;

        public int CountActiveElites(int eliteId) => Active(spawner, HordeSpawner.FindById(GameDataManager.enemy!.listElite, eliteId)?.name).Count;

        public int CountAllActiveMob() => spawner.listMobInSpawner.Sum(id => spawner.CountActiveObjects(id));

        /// <summary>Brings back all of a pool who were left behind, on every kind of stage and in a boss's arena too.</summary>
        public void CheckDespawn(string tag)
        {
            foreach (var o in Active(spawner, tag))
            {
                if (Vector2.Distance(o.Position2, spawner.playerTransform.Position2) > spawner.MAX_DESPAWN_RADIUS_OUT && o.Get<AIComponent>() is { } enemy)
                {
                    spawner.DespawnEnemy(enemy);
                }
            }
        }

        /// <summary>Kills it when its time is over.</summary>
        public IEnumerator AutoDespawnCR(SceneObject o, float seconds)
        {
            int? life = o.Get<AIComponent>()?.lifeNumber;
            yield return Wait.Seconds(seconds);
            // Who has gone back to the pool meanwhile may be somebody else by now.
            if (o.Alive() && o.ActiveInHierarchy && o.Get<AIComponent>()?.lifeNumber == life)
            {
                o.Get<Health>()?.AutoKill(true);
            }
        }

        /// <summary>The free cells of the floor that was last looked at, each named by its lower left corner in the world.</summary>
        public Dictionary<(int X, int Y), (int X, int Y, int Z)> nonBlockedPositions => (spawner.Get<FreeCells>() ?? spawner.Object.Add<FreeCells>()).cells;

        public void DetectNonBlockedPositions(MapDesign map)
        {
            var (free, tiles) = (spawner.nonBlockedPositions, map.obstacleTile);
            free.Clear();
            for (int x = tiles.Left; x < tiles.Left + tiles.Width; x++)
            {
                for (int y = tiles.Bottom; y < tiles.Bottom + tiles.Height; y++)
                {
                    if (!tiles.HasTile(new Vector2(x, y)))
                    {
                        free[(x, y)] = (x, y, 0);
                    }
                }
            }
        }
    }

    static List<SceneObject> Active(HordeSpawner spawner, string? tag) =>
        (tag is null ? null : spawner.OP.GetAllPooledObjects(tag))?.FindAll(o => o.ActiveInHierarchy) ?? [];

    sealed class FreeCells : Component
    {
        public readonly Dictionary<(int X, int Y), (int X, int Y, int Z)> cells = [];
    }
}
