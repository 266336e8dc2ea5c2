using System.Globalization;

namespace AshBastion.Game;

/// <summary>What the player has still to be told: levels, a chapter, features, skills. It stays due until he has confirmed it, also over the end of the program.</summary>
public static class News
{
    const string StepsKey = "news_steps", LevelKey = "news_level", RatingKey = "news_rating";

    /// <summary>Steps of the tutorial that only announce something.</summary>
    public static List<TutorialStep> Steps
    {
        get => ReadSteps(StepsKey);
        private set => WriteSteps(StepsKey, value);
    }

    /// <summary>How he likes the game is asked when there is nothing else to tell.</summary>
    public static bool IsRatingDue { get => Preferences.GetInt(RatingKey) == 1; set => Preferences.SetInt(RatingKey, value ? 1 : 0); }

    public static bool IsLevelDue => PlayerDataPrefs.levelPlayer < GameDataManager.LoginData.level && !Header.Instance.checkLevelUpFx;

    /// <summary>The chapter that the last victory opened. The second one has a step of the tutorial.</summary>
    public static Stage? Chapter => Preferences.GetInt(NewFeaturePopup.keyUnlockNewStage, -1) is var id and > 0 && id != ChapterId.Second && id == GameDataManager.LoginData.dataStage.idStageCurrent
        ? GameDataManager.stages?.listStages.Find(stage => stage.stageID == id) : null;

    /// <summary>Skills that the next battles may bring.</summary>
    public static IReadOnlyList<int> Skills => GameDataManager.GameSegmentSetting.rebalance1311 ? SaveSystem.data.unlockSkillFeature.newSkills : [];

    public static void ConfirmSkills(IReadOnlyCollection<int> told)
    {
        var queue = SaveSystem.data.unlockSkillFeature;
        while (queue.newSkills is [var next, ..] && told.Contains(next))
        {
            queue.GetNewSkillUnlock();
        }
        SaveSystem.Save();
    }

    public static bool IsAnyDue => IsLevelDue || Chapter is not null || Steps.Count > 0;

    public static void Add(TutorialStep step)
    {
        var steps = Steps;
        if (!steps.Contains(step))
        {
            Steps = [.. steps, step];
        }
    }

    public static void Confirm(TutorialStep step) => Steps = [.. Steps.Where(due => due != step)];

    public static void ConfirmChapter() => Preferences.SetInt(NewFeaturePopup.keyUnlockNewStage, -1);

    public static void ConfirmLevel(int level)
    {
        PlayerDataPrefs.levelPlayer = level;
        Preferences.SetInt(LevelKey, level);
    }

    /// <summary>Signing in takes the level as known. One that was reached just before the program ended is still to be celebrated.</summary>
    public static void Recall() => ConfirmLevel(Math.Min(PlayerDataPrefs.levelPlayer, Preferences.GetInt(LevelKey, int.MaxValue)));

    internal static List<TutorialStep> ReadSteps(string key) => [.. Preferences.GetString(key).Split(',')
        .Where(text => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out _)).Select(text => (TutorialStep)int.Parse(text, CultureInfo.InvariantCulture))];

    internal static void WriteSteps(string key, IEnumerable<TutorialStep> steps) => Preferences.SetString(key, string.Join(',', steps.Select(step => (int)step)));
}
