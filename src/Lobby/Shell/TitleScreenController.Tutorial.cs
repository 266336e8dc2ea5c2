namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>Finds out how far the player's progress lets the tutorial go, and lets it go one step.</summary>
    public void OnCheckTutorial()
    {
        // What is being presented goes on with this when it closes; nothing new is presented over an open item or the calendar.
        if (!_isDoneLoadData || TutorialManager.Instance is not { } tutorial || newFeaturePopup.OrNone() is { Object.ActiveInHierarchy: true }
            || equipmentLevelUpPopup.OrNone() is { Object.ActiveInHierarchy: true } || dailyRewardsPopup.OrNone() is { Object.ActiveInHierarchy: true })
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

    /// <summary>A step is shown only where what it introduces is in the game.</summary>
    public bool HasScreenOf(TutorialStep step) => mainGameUI.OrNone()?.features.Of(step) is not { IsThere: false };
}
