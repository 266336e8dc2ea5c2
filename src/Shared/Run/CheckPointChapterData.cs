namespace AshBastion.Game;

/// <summary>What the player had when he reached a checkpoint of the current chapter.</summary>
public sealed class CheckPoint
{
    public MilestoneCheckPoint milestone;
    public int timesReached;
    public int level;
    public int idBoss;
    public SkillData? skillWeapon;
    public List<SkillData> skillData = [];
}

/// <summary>The checkpoints of the current chapter, kept on this device.</summary>
public sealed class CheckPointChapterData
{
    public int idStage;
    public List<CheckPoint> listCheckPoint = [];

    static string FilePath => DataFolder.File("CheckPointChapterData.json");

    Stage? Stage => GameDataManager.stages?.listStages.Find(s => s.stageID == idStage);

    public void LoadFromLocal()
    {
        var stored = SaveLoadLocalDataSystem.Load<CheckPointChapterData>(FilePath);
        idStage = stored?.idStage ?? GameDataManager.LoginData.dataStage.idStageCurrent;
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

    /// <summary>Checkpoints of another chapter are worth nothing here.</summary>
    public void Enter(int stage)
    {
        if (idStage != stage)
        {
            (idStage, listCheckPoint) = (stage, []);
            SaveToLocal();
        }
    }

    /// <summary>What the file has for a chapter. Whoever only looks at another one must not lose it.</summary>
    public void LookAt(int stage)
    {
        LoadFromLocal();
        (idStage, listCheckPoint) = (stage, idStage == stage ? listCheckPoint : []);
    }

    /// <summary>The checkpoints of a map, in their order: where its two chests on the way stand.</summary>
    public static MilestoneCheckPoint[] MilestonesOf(Stage stage) => stage.stageType == MapType.square
        ? [MilestoneCheckPoint.TWO_MIN, MilestoneCheckPoint.SIX_MIN]
        : [MilestoneCheckPoint.FIVE_MIN, MilestoneCheckPoint.TEN_MIN];

    /// <summary>Floors to clear for a checkpoint.</summary>
    public static int FloorOf(Stage stage, MilestoneCheckPoint milestone) =>
        milestone == MilestoneCheckPoint.START ? 0 : stage.FloorOfChest(milestone is MilestoneCheckPoint.TWO_MIN or MilestoneCheckPoint.FIVE_MIN ? 0 : 1);

    /// <summary>Notes what the player has, when a floor that ends at a checkpoint is cleared.</summary>
    /// <returns>False where there is none.</returns>
    public bool Reach(Stage stage, int floor, int level, int gun, List<SkillData> skills)
    {
        var milestone = Array.Find(MilestonesOf(stage), m => FloorOf(stage, m) == floor);
        if (milestone == MilestoneCheckPoint.START)
        {
            return false;
        }
        Enter(stage.stageID);
        if (listCheckPoint.Find(c => c.milestone == milestone) is not { } point)
        {
            listCheckPoint.Add(point = new CheckPoint { milestone = milestone });
        }
        point.timesReached++;
        point.level = level;
        point.idBoss = GetBossNext(milestone)?.id ?? 0;
        point.skillWeapon = GameDataManager.skill?.activeSkills.Find(s => s.id == gun);     // an evolved gun is not among the skills any more
        point.skillData = skills.ConvertAll(s => s.Clone());
        SaveToLocal();
        PellowTracking.Track_Client_Reach_Checkpoint(stage, point);
        return true;
    }

    /// <summary>The first row of the floor that follows a checkpoint.</summary>
    int RowAfter(MilestoneCheckPoint milestone)
    {
        if (milestone == MilestoneCheckPoint.START || Stage is not { } stage)
        {
            return 0;
        }
        int left = FloorOf(stage, milestone);
        return stage.listDataSpawn.FindIndex(row => (row.isLastWave || row.boss > 0) && --left == 0) + 1;
    }

    /// <summary>Seconds on the run clock at which a run from the chosen checkpoint begins. Not whole ones: short chapters begin their rows between two, and he would be back at the end of the floor before.</summary>
    public float GetTimeStartAtCheckPoint() =>
        RowAfter(GameDataManager.Instance!.checkPoint) is > 0 and var row && row < Stage!.listDataSpawn.Count ? Stage.listDataSpawn[row].timeStart : 0;

    public Boss? GetBossNext(MilestoneCheckPoint milestone)
    {
        var row = Stage?.listDataSpawn?.Skip(RowAfter(milestone)).FirstOrDefault(r => r.boss > 0);
        return row is null ? null : GameDataManager.enemy?.listBoss.Find(b => b.id == row.boss);
    }

    /// <summary>Every checkpoint goes on with the gun that the player wears now.</summary>
    public void UpdateWeaponSkill(int id_newWeapon)
    {
        var gun = GunOf(id_newWeapon <= 0 ? Loadout.BareGun : id_newWeapon);
        foreach (var checkPoint in listCheckPoint)
        {
            if (gun is not null && GunOf(checkPoint.skillWeapon?.id) is { } old)
            {
                checkPoint.skillWeapon = gun;
                Exchange(checkPoint.skillData, old, gun);
            }
        }
        SaveToLocal();
    }

    static ActiveSkill? GunOf(int? id) => GameDataManager.skill?.activeSkills.Find(skill => skill.id == id);

    /// <summary>At the same level, and evolved where the old one was.</summary>
    static void Exchange(List<SkillData> skills, ActiveSkill old, ActiveSkill gun)
    {
        bool isEvolved = skills.Exists(skill => skill.id == old.evoId);
        int at = skills.FindIndex(skill => skill.id == (isEvolved ? old.evoId : old.id));
        SkillData? found = isEvolved ? GameDataManager.skill?.evoSkills.Find(skill => skill.id == gun.evoId) : gun;
        if (at >= 0 && found is not null)
        {
            var taken = found.Clone();
            taken.currentLevel = skills[at].currentLevel;
            skills[at] = taken;
        }
    }
}

public static partial class SaveLoadLocalDataSystem
{
    public static readonly CheckPointChapterData CheckPointChapterData = new();
}
