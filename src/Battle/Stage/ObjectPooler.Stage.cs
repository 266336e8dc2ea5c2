namespace AshBastion.Game;

/// <summary>What the pool makes ready before a battle: the run that is continued, and the creatures of the stage.</summary>
public sealed partial class ObjectPooler
{
    public override void OnCreated()
    {
        SharedInstance = this;
        foreach (var item in itemsToPool)
        {
            Build(item);
        }
        if (GameDataManager.Instance.OrNone()?.isLoadStageProgress == true)
        {
            NextRun.Restore();
        }
        if (SelectedMap.Stage is not { } chosen)
        {
            Log.Error("A battle needs a stage.");
            return;
        }
        // The battle changes its record, and the next one starts from the configuration again.
        var stage = SelectedMap.Stage = chosen.Clone();
        if (GameDataManager.Instance.OrNone()?.playMode == PlayMode.Trials && stage.stageType == MapType.kiln5)
        {
            stage.stageType = MapType.open; // a trial plays a chapter's waves without its floors
        }
        if (stage.stageType != MapType.square)
        {
            AddObject("ArenaBoss", "ArenaBoss", 1, true);
        }
        PoolEnemies(stage);
    }

    void PoolEnemies(Stage stage)
    {
        var mobs = new Dictionary<string, int>();
        List<string> elites = [], bosses = [];
        foreach (var row in stage.listDataSpawn)
        {
            if (row.mob >= 0)
            {
                foreach (var mob in GameDataManager.enemy!.listMob.Where(m => m.id == row.mob))
                {
                    mobs[mob.name] = Math.Max(mobs.GetValueOrDefault(mob.name), row.totalMonster);
                }
            }
            else if (row.elite >= 0)
            {
                elites.AddRange(GameDataManager.enemy!.listElite.Where(e => e.id == row.elite).Select(e => e.name));
            }
            else if (row.boss >= 0)
            {
                bosses.AddRange(GameDataManager.enemy!.listBoss.Where(b => b.id == row.boss).Select(b => b.asset));
            }
        }
        foreach (var (name, count) in mobs)
        {
            AddEnemy(name, count);
        }
        foreach (string name in elites.Distinct())
        {
            AddEnemy(name, 1);
        }
        foreach (string asset in bosses.Distinct())
        {
            if (!asset.Contains("Boss_002"))
            {
                AddEnemy(asset, 1);
                continue;
            }
            // This one loses its head, which is an enemy of its own.
            foreach (string part in (ReadOnlySpan<string>)[asset, "Boss_002_Death 1", "Boss_002_Death 2", "MiniBoss", "MiniBoss_Death"])
            {
                AddObject(part, "Enemys/" + part, 1, true);
            }
        }
    }

    void AddEnemy(string name, int count)
    {
        AddObject(name, "Enemys/" + name, count, true);
        AddObject(name + "_Death", "Enemys/" + name + "_Death", count, true);
    }
}
