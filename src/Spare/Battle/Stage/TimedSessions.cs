using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// Plays a stage's rows by the clock and not wave by wave. A session is all rows up to a boss, with him; those behind the
/// last boss belong to none. It lies on the object of its <see cref="HordeSpawner"/>.
/// </summary>
public sealed class TimedSessions : Component
{
    const float WarnsBefore = 5;    // seconds before a row begins
    const float PastBoss = 10;      // seconds: a run that goes on from there has him behind it

    public readonly List<List<DataSpawn>> spawnerSessions = [];

    /// <summary>The session's rows that have begun and come again and again.</summary>
    public readonly List<DataSpawn> activeSpawners = [];
    public int currentSS = -1;

    /// <summary>Where the run's clock stood when the session began.</summary>
    public float lastBossSpawnStart;

    HordeSpawner spawner = null!;

    public static TimedSessions Of(HordeSpawner spawner) => spawner.Get<TimedSessions>() ?? spawner.Object.Add<TimedSessions>();

    public override void OnCreated()
    {
        spawner = Get<HordeSpawner>()!;
        List<DataSpawn> session = [];
        foreach (var row in SelectedMap.Stage!.listDataSpawn)
        {
            session.Add(row);
            if (row.boss != -1)
            {
                spawnerSessions.Add(session);
                session = [];
            }
        }
    }

    /// <summary>
    /// Begins the next session that is not over at that time. Its boss is announced at once, and that pauses the spawner:
    /// elites come only after <c>ResumeSpawn</c>.
    /// </summary>
    public void NextSpawn(float lastBossTime, bool checkKillBoss)
    {
        lastBossSpawnStart = lastBossTime;
        spawner.isPauseSpawn = false;
        activeSpawners.Clear();
        do
        {
            currentSS++;
        }
        while (currentSS < spawnerSessions.Count && lastBossTime > spawnerSessions[currentSS][^1].timeStart);
        if (currentSS >= spawnerSessions.Count)
        {
            Log.Error("No moree Wave ");
            return;
        }
        foreach (var row in spawnerSessions[currentSS])
        {
            if (row.boss != -1)
            {
                spawner.bossSpawner.SpawnBoss(row, row.timeStart);
            }
            StartRoutine(Begin(row, checkKillBoss));
            if (row.commingWarning && row.timeStart > lastBossSpawnStart)
            {
                StartRoutine(WarnOf(row));
            }
        }
    }

    IEnumerator WarnOf(DataSpawn row)
    {
        yield return Wait.Seconds(row.timeStart - WarnsBefore - lastBossSpawnStart);
        yield return spawner.ComingWarning();
    }

    IEnumerator Begin(DataSpawn row, bool checkKillBoss)
    {
        yield return Wait.Seconds(row.timeStart - lastBossSpawnStart);
        spawner.MAX_DESPAWN_RADIUS_OUT = row.despawnRadius;
        Keep(row, checkKillBoss);
        if (row.intervalTime >= 0)
        {
            activeSpawners.Add(row);
            if (row.specialSpawn)
            {
                row.count_formation = Rng.Range(row.min_formation, row.max_formation + 1);
            }
            row.timer = 0;
            yield break;
        }
        if (row.elite != -1 && IsAfterCheckPoint(row))
        {
            spawner.Spawn(row.elite, row.hp, row.damage, spawner.GetSpawmPosition(row), isElite: true, showEffect: false);
        }
        if (row.boss != -1)
        {
            Log.Warning(FormattableString.Invariant($"Spawn BOSS:{row.timeStart}"));
        }
    }

    static bool IsAfterCheckPoint(DataSpawn row) =>
        GameDataManager.GameSegmentSetting?.CheckPointChapter != true || row.timeStart > SaveLoadLocalDataSystem.CheckPointChapterData.GetTimeStartAtCheckPoint();

    /// <summary>Notes the battle as a wave does, but with the row's time to go on from.</summary>
    static void Keep(DataSpawn row, bool checkKillBoss)
    {
        var save = SaveSystem.data;
        float reached = save.stageTimeMilestone;
        if (!RunSnapshot.Take())
        {
            return;
        }
        save.stageTimeMilestone = row.timeStart + (checkKillBoss || reached > row.timeStart ? PastBoss : 0);
        SaveSystem.SaveSoon();
        PellowTracking.Track_Client_Save_Stage_Process(save.skills);
    }
}
