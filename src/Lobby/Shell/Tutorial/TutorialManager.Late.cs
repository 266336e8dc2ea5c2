namespace AshBastion.Game;

// Players who were further than a new version's screens are introduced to them, too: one at each visit to the lobby.
public sealed partial class TutorialManager
{
    const string MissedKey = "tutorial_missed", Unknown = "?";

    /// <summary>Steps that passed while there was nothing to show.</summary>
    static List<TutorialStep> MissedSteps
    {
        get => News.ReadSteps(MissedKey);
        set => News.WriteSteps(MissedKey, value);
    }

    bool IntroducesLate(TitleScreenController lobby)
    {
        if (lobby.mainGameUI.OrNone() is not { } home || lobby.newsPopup.OrNone() is not { HasTold: false, HasLate: false } news
            || lobby.bottomTabGroup.GetCunrrentIndexTab() != BottomTabGroup.Home || !lobby.IsCloseAllPopup([lobby.modeSelectPanel, lobby.loadingScenePanel, lobby.loadingPanel]))
        {
            return false;
        }
        if (Preferences.GetString(MissedKey, Unknown) == Unknown)
        {
            // The first versions kept no list. They had talents and equipment.
            MissedSteps = [.. home.features.All.Where(feature => feature.Screen is not (TalentPanel or EquipmentPanel)).SelectMany(feature => feature.News).Select(news => news.Step).Where(step => step <= _tutorialStep)];
        }
        var missed = MissedSteps;
        int next = missed.FindIndex(step => home.features.All.Exists(feature => feature.IsThere && feature.News.Any(news => news.Step == step)));
        if (next < 0)
        {
            return false;
        }
        news.HasLate = true;
        var due = missed[next];
        missed.RemoveAt(next);
        MissedSteps = missed;
        News.Add(due);
        news.Tell(isAtRest: true);
        return true;
    }
}
