namespace AshBastion.Game;

/// <summary>What the player had when he reached a checkpoint of the current chapter.</summary>
public sealed class CheckPoint
{
    public MilestoneCheckPoint milestone;
    public int timesReached;
    public int level;
    public int idBoss;
    public ActiveSkill? skillWeapon;
    public List<SkillData> skillData = [];
}

/// <summary>The checkpoints of the current chapter, kept on this device.</summary>
public sealed class CheckPointChapterData
{
    public int idStage;
    public List<CheckPoint> listCheckPoint = [];

    static string FilePath => DataFolder.File("CheckPointChapterData.json");

    Stage? Stage => GameDataManager.stages?.listStages?.Find(s => s.stageID == idStage);

    public void LoadFromLocal()
    {
        var stored = SaveLoadLocalDataSystem.Load<CheckPointChapterData>(FilePath);
        idStage = stored?.idStage ?? GameDataManager.LoginData?.dataStage?.idStageCurrent ?? 0;
        listCheckPoint = stored?.listCheckPoint ?? [];
    }

    public void SaveToLocal() => SaveLoadLocalDataSystem.Save(this, FilePath);

    public CheckPoint? GetDataCheckPoint(MilestoneCheckPoint milestone)
    {
        if (milestone == MilestoneCheckPoint.START)
        {
            return null;
        }
        LoadFromLocal();
        return listCheckPoint.Find(c => c.milestone == milestone);
    }

    /// <summary>Seconds on the run clock: the wave after the checkpoint's.</summary>
    public int GetTimeStartAtCheckPoint()
    {
        int from = (int)GameDataManager.Instance!.checkPoint;
        if (from == 0 || Stage?.listDataSpawn is not { } rows)
        {
            return 0;
        }
        int at = rows.FindIndex(row => (int)row.timeStart == from);
        return at >= 0 && at + 1 < rows.Count ? (int)rows[at + 1].timeStart : 0;
    }

    public Boss? GetBossNext(MilestoneCheckPoint milestone)
    {
        float time = milestone switch
        {
            MilestoneCheckPoint.TWO_MIN => 360,
            MilestoneCheckPoint.SIX_MIN => 480,
            MilestoneCheckPoint.FIVE_MIN => 600,
            MilestoneCheckPoint.TEN_MIN => 900,
            _ => 0,
        };
        var row = Stage?.listDataSpawn?.Find(r => r.boss > 0 && (milestone == MilestoneCheckPoint.START || r.timeStart == time));
        return row is null ? null : GameDataManager.enemy?.listBoss?.Find(b => b.id == row.boss);
    }

    /// <summary>Every checkpoint goes on with the gun that the player wears now.</summary>
    public void UpdateWeaponSkill(int id_newWeapon)
    {
        int id = id_newWeapon <= 0 ? 1110000 : id_newWeapon;
        var gun = GameDataManager.skill?.activeSkills?.Find(s => s.id == id);
        foreach (var checkPoint in listCheckPoint)
        {
            if (checkPoint.skillWeapon is not { } old || gun is null)
            {
                continue;
            }
            checkPoint.skillWeapon = gun;
            var skills = checkPoint.skillData;
            int at = skills.FindIndex(s => s.id == old.evoId);
            SkillData? replacement = at >= 0 ? GameDataManager.skill?.evoSkills?.Find(s => s.id == gun.evoId) : gun;
            if (at < 0)
            {
                at = skills.FindIndex(s => s.id == old.id);
            }
            if (at >= 0 && replacement is not null)
            {
                replacement = replacement.Clone();
                replacement.currentLevel = skills[at].currentLevel;
                skills[at] = replacement;
            }
        }
        SaveToLocal();
    }
}

public static partial class SaveLoadLocalDataSystem
{
    public static readonly CheckPointChapterData CheckPointChapterData = new();
}
