namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>The player is about to see what he gets, or reads why he gets nothing. Until then the lobby stays as it is, and nothing else comes.</summary>
    public bool AwaitsAnswer => Transaction.IsRunning || loadStageProgressPopup.OrNone() is { IsPaying: true } || MainGameUI.IsOpen(networkErrorPanel)
        || currentLiveOps.OrNone()?.lottery is { isPlayAnim: true, Object.ActiveInHierarchy: true };

    /// <summary>Something will be shown in a moment: what comes by itself waits.</summary>
    public bool IsAboutToShow => delivered.Count > 0 || mainGameUI.OrNone()?.DailyChallengePanel.OrNone() is { IsComing: true };

    /// <summary>Finds out how far the player's progress lets the tutorial go, and lets it go one step. At once, also on an open screen: some lessons go on there.</summary>
    public void OnCheckTutorial()
    {
        if (!_isDoneLoadData || News.IsAnyDue || TutorialManager.Instance is not { } tutorial)
        {
            return;
        }
        var login = GameDataManager.LoginData;
        if (tutorial.TargetStep < login.tutorialStep)
        {
            tutorial.TargetStep = login.tutorialStep;
        }
        if (TutorialRules.Next(tutorial.TargetStep, login, mainGameUI.OrNone() is { Object.ActiveInHierarchy: true }) is { } next)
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
}
