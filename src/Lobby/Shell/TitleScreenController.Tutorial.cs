namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>The player is about to see what he gets, or reads why he gets nothing. Until then the lobby stays as it is, and nothing else comes.</summary>
    public bool AwaitsAnswer => Transaction.IsRunning || loadStageProgressPopup.OrNone() is { IsPaying: true } || MainGameUI.IsOpen(networkErrorPanel);

    /// <summary>Something is being presented, or will be in a moment: what comes after it waits.</summary>
    public bool IsTelling => delivered.Count > 0 || ShapeWatch.IsOnWayBack || uiTutorial.OrNone() is { IsTelling: true } || mainGameUI.OrNone()?.DailyChallengePanel.OrNone() is { IsComing: true }
        || ((Panel?[])[newFeaturePopup, newsPopup, levelUpPanel, equipmentLevelUpPopup, dailyRewardsPopup, dailyTutorial]).Any(MainGameUI.IsOpen);

    /// <summary>Finds out how far the player's progress lets the tutorial go, and lets it go one step; what is new is told. At once, also on an open screen: some lessons go on there.</summary>
    public void OnCheckTutorial()
    {
        if (!_isDoneLoadData || TutorialManager.Instance is not { } tutorial || IsTelling)
        {
            return;
        }
        var login = GameDataManager.LoginData;
        if (tutorial.TargetStep < login.tutorialStep)
        {
            tutorial.TargetStep = login.tutorialStep;
        }
        if (!tutorial.WaitsForNews && TutorialRules.Next(tutorial.TargetStep, login, mainGameUI.OrNone() is { Object.ActiveInHierarchy: true }) is { } next)
        {
            tutorial.TargetStep = next;
        }
        if (tutorial.TargetStep > login.tutorialStep)
        {
            login.tutorialStep = tutorial.TargetStep;
        }
        tutorial.OnSetTutorialStep(login.tutorialStep);
    }

    /// <summary>The same as soon as nothing lies over the lobby.</summary>
    public void CheckTutorialSoon() => agenda.OrNone()?.CheckTutorialSoon();

    /// <summary>What was told may lead on by itself.</summary>
    public void GoOnAfterNews(IReadOnlyCollection<TutorialStep> told, bool hadSkills)
    {
        if (told.Contains(TutorialStep.UnlockServerLaunch))
        {
            OnLoadEventsData();
        }
        // Both come here in place of their rows in the agenda, which count as done: TutorialRules sees to that.
        if (told.Contains(TutorialStep.UnlockRookieGift) && MainGameUI.HasClaimableRookieGift() && Preferences.GetInt(FirstOpenRockie.KEY) == 1 && rookieLoginGiftsPopup.OrNone() is { } gifts)
        {
            gifts.ComeUp();
            return;
        }
        if (told.Contains(TutorialStep.UnlockDailyRewards) && dailyRewardsPopup.OrNone() is { } calendar)
        {
            calendar.ComeUp();
            return;
        }
        if (hadSkills && PlayerDataPrefs.FirstTimeShowUnlockSkill && News.Skills.Count == 0 && modeSelectStartButton.OrNone()?.Face is { } start)
        {
            uiTutorial.OrNone()?.FitToTargetCanClose(start);
            PlayerDataPrefs.FirstTimeShowUnlockSkill = false;
        }
    }
}
