namespace AshBastion.Game;

/// <summary>The skills of the running battle: what is on offer, what is owned, what each one has dealt.</summary>
[RunOrder(Started = -100)]
public sealed partial class SkillGenerator : Component
{
    public static SkillGenerator? Instance { get; private set; }

    static SkillGenerator() => World.SceneEnded += () => Instance = null;

    /// <summary>A free re-roll of the level-up choices is allowed.</summary>
    public static bool CanReroll;

    /// <summary>Owned skills in the order of acquisition; the gun's own skill is the first.</summary>
    public List<SkillData> skillSelecteds = [];

    // What each owned skill has made under the player.
    public Dictionary<int, SkillAttackingSummon> activeSkills = [];
    public OrderedDictionary<int, SkillPassiveSummon> passiveSkills = [];   // the place is the slot of the passive
    public Dictionary<int, SkillEvoSummon> evoSkills = [];
    public Dictionary<int, SceneObject> activeSkillPrefs = [];

    /// <summary>Damage by skill id. Only ids that stand in it are counted.</summary>
    public Dictionary<int, float> totalSkillDamages = [];

    public Weapon? weaponSelected;

    /// <summary>The skills that this run can offer. The records are the battle's own: levels and gadgets change them.</summary>
    public List<SkillData> _skillDatas = [];

    public List<ActiveSkill> tempActiveSkills = [];

    /// <summary>The choices drawn last.</summary>
    public List<SkillData> listSkillRnd = [];

    /// <summary>An evolution has been owned: the first run need not push one any more.</summary>
    public bool firstSkillEvo;

    /// <summary>The player walks to the next floor.</summary>
    public bool stopPlayActiveSkill;

    /// <summary>Draws made so far, up to 3.</summary>
    public int numActiveSelect;

    static int StageId => SelectedMap.Stage?.stageID ?? 0;
    static GameSegmentABTestSetting Flags => GameDataManager.GameSegmentSetting;
    static PlayMode Mode => GameDataManager.Instance!.playMode;

    /// <summary>The battle's copies of all configured skills, those outside the pool too.</summary>
    public Skill Records { get; private set; } = new();

    public override void OnCreated()
    {
        if (Instance == null)
        {
            Instance = this;
        }
        else if (Instance != this)
        {
            Destroy();
        }
        CanReroll = false;
        firstSkillEvo = false;
        if (Mode == PlayMode.Normal && StageId == ChapterId.First)
        {
            PlayerDataPrefs.NumberForcedSkill++;
        }
        PlayerDataPrefs.NumberPlayGame++;
    }

    public override void OnStarted()
    {
        stopPlayActiveSkill = false;
        numActiveSelect = 0;
        Records = CopyOf(GameDataManager.skill ?? new());
        SkillTemplates.AddPassives(Records.passiveEffects);
        foreach (var pool in SkillTemplates.Pools)
        {
            Arena.Pool?.AddObject(pool.tag, pool.objectToPool, pool.amountToPool, pool.shouldExpand);
        }
        Object.GetOrAdd<ImpactSparks>();
        BuildPool();
        weaponSelected = Loadout.GunSelection;
        if (!RestoresEvolvedGun())
        {
            GrantGunSkill();
        }
    }

    /// <summary>A battle raises levels and gadgets change values: neither may reach the next battle.</summary>
    static Skill CopyOf(Skill configured) => new()
    {
        activeSkills = configured.activeSkills.ConvertAll(s => (ActiveSkill)s.Clone()),
        passiveEffects = configured.passiveEffects.ConvertAll(s => (PassiveEffects)s.Clone()),
        evoSkills = configured.evoSkills.ConvertAll(s => (EvoSkill)s.Clone()),
        rewardSkills = configured.rewardSkills.ConvertAll(s => (RewardSkill)s.Clone()),
        itemSkill = configured.itemSkill,
        gadgetEffects = configured.gadgetEffects,
    };

    void BuildPool()
    {
        var ids = LoadSkillsSegment(Candidates());
        var all = Records.activeSkills.Concat<SkillData>(Records.passiveEffects).Concat(Records.evoSkills).ToLookup(s => s.id);
        _skillDatas = ids.SelectMany(id => all[id]).Distinct().ToList();
        tempActiveSkills = _skillDatas.OfType<ActiveSkill>().ToList();
        foreach (var skill in _skillDatas)
        {
            skill.currentLevel = 0;
        }
    }

    /// <summary>The restore brings the evolved gun back; its base must not come before it.</summary>
    static bool RestoresEvolvedGun()
    {
        int evolved = Loadout.GunSelection?.evoId ?? 0;
        if (GameDataManager.Instance!.isLoadStageProgress)
        {
            return SaveSystem.data.skills.Exists(s => s.id == evolved);
        }
        return CheckPoint()?.skillData?.Exists(s => s.id == evolved) == true;
    }

    /// <summary>The stored checkpoint from which this run starts, or none.</summary>
    static CheckPoint? CheckPoint()
    {
        var milestone = GameDataManager.Instance!.checkPoint;
        return Flags.CheckPointChapter && Mode == PlayMode.Normal && milestone != MilestoneCheckPoint.START
            ? SaveLoadLocalDataSystem.CheckPointChapterData.GetDataCheckPoint(milestone)
            : null;
    }

    void GrantGunSkill()
    {
        if (weaponSelected is null || GetSkillById(weaponSelected.id) is not { } skill)
        {
            return;
        }
        this.PostNotification(SkillData.AppliedNotifcation, skill);
        skillSelecteds.Add(skill);
        AddTotalDamageSkill(skill.id);
        CampaignFacts.Note(CRMTriggerConditionEnum.WEAR_JUST_IN_BATTLE, 1);
    }

    public SkillData? GetSkillById(int id)
    {
        foreach (var skill in _skillDatas)
        {
            if (skill.id == id)
            {
                return skill;
            }
        }
        return null;
    }

    /// <summary>The battle's record of an evolution, pooled or not: some carry only the values of a wave.</summary>
    public EvoSkill? GetEvolution(int id)
    {
        foreach (var skill in Records.evoSkills)
        {
            if (skill.id == id)
            {
                return skill;
            }
        }
        return null;
    }
}
