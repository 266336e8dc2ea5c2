namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>Finds out how far the player's progress lets the tutorial go, and lets it go one step.</summary>
    public void OnCheckTutorial()
    {
        // What is being presented goes on with this when it closes; nothing new is presented over an open item.
        if (!_isDoneLoadData || TutorialManager.Instance is not { } tutorial || newFeaturePopup.OrNone() is { Object.ActiveInHierarchy: true }
            || equipmentLevelUpPopup.OrNone() is { Object.ActiveInHierarchy: true })
        {
            return;
        }
        var login = GameDataManager.LoginData;
        if (tutorial.TargetStep < login.tutorialStep)
        {
            tutorial.TargetStep = login.tutorialStep;
        }
        if (TutorialRules.Next((int)tutorial.TargetStep, login, mainGameUI.OrNone() is { Object.ActiveInHierarchy: true }) is { } next)
        {
            tutorial.TargetStep = (TutorialStep)next;
        }
        if (tutorial.TargetStep > login.tutorialStep)
        {
            login.tutorialStep = tutorial.TargetStep;
        }
        tutorial.OnSetTutorialStep(login.tutorialStep);
    }

    /// <summary>A step is shown only where what it introduces is in the game.</summary>
    public bool HasScreenOf(TutorialStep step) => step switch
    {
        TutorialStep.UnlockEvolve or TutorialStep.TargetEvolveTab or TutorialStep.TargetEvolveItem or TutorialStep.TargetEvolveItemUnlock => talentPanel.Alive(),
        TutorialStep.UnlockShop or TutorialStep.TargetShopTab or TutorialStep.TargetShopCrate or TutorialStep.UnlockDailyShop => shopPanel.Alive(),
        TutorialStep.UnlockMonthlyCardSoon or TutorialStep.UnlockMonthlyCard => monthlyCardPanel.Alive(),
        TutorialStep.UnlockServerLaunch => eventsPanel.Alive(),
        TutorialStep.UnlockRookieGift => rookieLoginGiftsPopup.Alive(),
        TutorialStep.UnlockPatrol or TutorialStep.TargetPatrol or TutorialStep.TargetPatrolClaim or TutorialStep.UnlockQuickEarning => patrolPanel.Alive(),
        TutorialStep.UnlockPiggyBank => PiggyBankPopup.Alive(),
        TutorialStep.UnlockGrowFund => growthFundsPanel.Alive(),
        TutorialStep.UnlockDailyMissions => rewardPopup.Alive(),
        TutorialStep.UnlockTrials => trialsPanel.Alive(),
        TutorialStep.UnlockDailyRewards => dailyRewardsPopup.Alive(),
        TutorialStep.UnlockDailyDiscount => dailyDiscountPanel.Alive(),
        TutorialStep.UnlockDailyEvent => dailyEventPanel.Alive(),
        TutorialStep.UnlockDailyChallenge or TutorialStep.UnlockDailyChallenge_Enter or TutorialStep.UnlockDailyChallenge_Start =>
            mainGameUI.OrNone()?.DailyChallengePanel.Alive() == true,
        >= TutorialStep.UnlockTechPart and <= TutorialStep.TechPartEquip => techPartPanel.Alive(),
        _ => true,
    };
}
