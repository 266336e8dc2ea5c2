namespace AshBastion.Game;

/// <summary>Experience and level of a run.</summary>
public sealed class PlayerXP : Component
{
    public readonly EventList<float> OnXPChanged = new();
    public readonly EventList<float> OnXPToLevelChanged = new();
    public readonly EventList<int> OnLevelChanged = new();

    /// <summary>For the effect of a gain on the screen.</summary>
    public readonly EventList<float> EffectXPChanged = new();

    public StatMod xpMultiplier = new();

    /// <summary>Collected towards the next level.</summary>
    public float xp;

    /// <summary>The last gain with all its bonuses.</summary>
    public float xpUp;

    bool levelingUp, expChanged;

    public int level { get; set; } = 1;

    /// <summary>The table's last entry is never reached: from there on the threshold stays.</summary>
    public float xpToLevel
    {
        get
        {
            var table = Loadout.CharacterSelection?.listExpLevelup;
            return table is { Count: > 1 } ? table[Math.Clamp(level, 1, table.Count - 1) - 1] : 10;
        }
    }

    public override void OnCreated()
    {
        var save = SaveSystem.data;
        var hub = GameDataManager.Instance.OrNone();
        bool resumes = hub?.isLoadStageProgress == true;
        xp = resumes ? save.exp : 0;
        expChanged = resumes;       // it may be enough for a level already
        level = resumes ? Math.Max(1, save.playerLevel) : 1;
        if (!resumes && hub is { playMode: PlayMode.Normal } && GameDataManager.GameSegmentSetting.CheckPointChapter
            && hub.checkPoint != MilestoneCheckPoint.START)
        {
            var start = SaveLoadLocalDataSystem.CheckPointChapterData.GetDataCheckPoint(hub.checkPoint);
            level = Math.Max(1, start?.level ?? 1);
        }
        OnLevelChanged.Invoke(level);
        OnXPToLevelChanged.Invoke(xpToLevel);
    }

    public override void PhysicsTick()
    {
        // Who lies dead gains no level: the menu would come before his way back to life, and take it from him. Nor does it come before a boss has burst.
        if (!expChanged || levelingUp || GameController.instance.OrNone()?.extraPicks > 0 || Get<Health>() is { isDead: true, maxHP: > 0 }
            || xp > xpToLevel && BossDeath.Instance.OrNone()?.Left > 0)
        {
            return;
        }
        expChanged = false;
        if (xp > xpToLevel)
        {
            levelingUp = true;
            expChanged = true; // what is left may be enough for another level
            xp -= xpToLevel;
            level++;
            OnLevelChanged.Invoke(level);
            PellowTracking.Track_Client_LevelUp_InGame(SkillGenerator.Instance.OrNone()?.skillSelecteds ?? []);
            OnXPToLevelChanged.Invoke(xpToLevel);
        }
        OnXPChanged.Invoke(xp);
        EffectXPChanged.Invoke(xp);
    }

    public void GainXP(float amount)
    {
        xpUp = xpMultiplier.ModifyMultiplier(amount * (GameController.instance.OrNone()?.multipleBioFuelValue ?? 1));
        expChanged = true;
        xp += xpUp;
    }

    /// <summary>Skills are being chosen: who gained a level meanwhile would get no choice for it.</summary>
    public void WaitForChoice() => levelingUp = true;

    /// <summary>The level-up has been dealt with; the next one may follow.</summary>
    public void CheckLevelUp() => levelingUp = false;

    public void LevelUp() => GainXP(xpToLevel + 10);
}

/// <summary>Gold found in a run.</summary>
public sealed class PlayerGold : Component
{
    public readonly EventList<float> OnGoldChanged = new();
    public StatMod goldMultiplier = new();
    public SceneObject? goldObject;
    float gold;

    /// <summary>Rounded, halves to the even neighbour.</summary>
    public int Gold => (int)MathF.Round(gold, MidpointRounding.ToEven);

    public override void OnCreated() =>
        gold = GameDataManager.Instance.OrNone()?.isLoadStageProgress == true ? SaveSystem.data.gold : 0;

    public override void OnStarted()
    {
        OnGoldChanged.Invoke(gold);
        if (GameDataManager.Instance.OrNone()?.playMode is PlayMode.Normal or PlayMode.Trials)
        {
            goldObject.OrNone()?.SetActive(GameDataManager.Instance!.playMode == PlayMode.Normal);
        }
    }

    public void GainGold(float amount)
    {
        gold += goldMultiplier.ModifyMultiplier(amount);
        OnGoldChanged.Invoke(gold);
    }
}
