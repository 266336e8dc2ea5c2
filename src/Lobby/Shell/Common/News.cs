namespace AshBastion.Game;

/// <summary>What the player has still to be told, one after the other: levels, a chapter, what a step of the tutorial has opened, skills. It stays due until he has closed its popup, also over the end of the program.</summary>
public static class News
{
    const string StepKey = "news_step", LevelKey = "news_level";

    public static bool IsLevelDue => PlayerDataPrefs.levelPlayer < GameDataManager.LoginData.level && !Header.Instance.checkLevelUpFx;

    /// <summary>The chapter that the last victory opened. The second one has a step of the tutorial.</summary>
    public static Stage? Chapter => Preferences.GetInt(NewFeaturePopup.keyUnlockNewStage, -1) is var id and > 0 && id != ChapterId.Second && id == GameDataManager.LoginData.dataStage.idStageCurrent
        ? GameDataManager.stages?.listStages.Find(stage => stage.stageID == id) : null;

    /// <summary>A step of the tutorial that has a popup.</summary>
    public static TutorialStep Step { get => (TutorialStep)Preferences.GetInt(StepKey); set => Preferences.SetInt(StepKey, (int)value); }

    /// <summary>The next step waits for them.</summary>
    public static bool IsAnyDue => IsLevelDue || Chapter is not null || Step != TutorialStep.None;

    /// <summary>Skills that the next battles may bring.</summary>
    public static IReadOnlyList<int> Skills => GameDataManager.GameSegmentSetting.rebalance1311 ? SaveSystem.data.unlockSkillFeature.newSkills : [];

    public static void ConfirmSkill()
    {
        SaveSystem.data.unlockSkillFeature.GetNewSkillUnlock();
        SaveSystem.Save();
    }

    public static void ConfirmLevel(int level)
    {
        PlayerDataPrefs.levelPlayer = level;
        Preferences.SetInt(LevelKey, level);
    }

    /// <summary>Signing in takes the level as known. One that was reached just before the program ended is still to be celebrated.</summary>
    public static void Recall() => ConfirmLevel(Math.Min(PlayerDataPrefs.levelPlayer, Preferences.GetInt(LevelKey, int.MaxValue)));
}
