using static AshBastion.Contract.TutorialStep;

namespace AshBastion.Game;

/// <summary>How far a player's progress lets the tutorial go.</summary>
public static class TutorialRules
{
    /// <param name="reached">The step he may reach as it stands. The first rule that holds moves it.</param>
    /// <param name="isAtHome">The home screen is shown.</param>
    /// <returns>None where no rule holds.</returns>
    public static TutorialStep? Next(TutorialStep reached, LoginData login, bool isAtHome)
    {
        int stage = login.dataStage.idStageCurrent;
        float survived = login.dataStage.timeSurvived;      // seconds, in that stage
        bool hasPlayed = survived > 0, hasGear = login.equipmentDataResponse.equipmentDatas is { Count: > 0 };
        bool hasEarlyCard = GameDataManager.GameSegmentSetting.MonthlyCardRework;
        TutorialStep? next = reached switch
        {
            LootBioFuel or UnlockEvolve => reached + 1,
            <= TargetEvolveItemUnlock when Segment.IsGuided || (stage == ChapterId.First && survived >= 360) => UnlockShop,
            UnlockShop => TargetShopTab,
            <= TargetShopCrate when hasGear => UnlockEquipment,
            UnlockEquipment => TargetEquipmentTab,
            TargetEquipmentEquip when hasEarlyCard => UnlockMonthlyCardSoon,
            <= UnlockMonthlyCardSoon when stage == ChapterId.Second && isAtHome => UnlockStage2,
            UnlockStage2 or UnlockServerLaunch or UnlockRookieGift => reached + 1,
            UnlockPatrol => hasEarlyCard ? TargetPatrol : UnlockMonthlyCard,
            UnlockMonthlyCard when !hasEarlyCard => TargetPatrol,
            TargetPatrol => TargetPatrolClaim,
            <= TargetPatrolClaim when stage >= ChapterId.Second && hasPlayed => UnlockDailyShop,
            UnlockDailyShop => UnlockRateting,
            <= UnlockRateting when stage >= ChapterId.Third || (stage == ChapterId.Second && hasPlayed) => UnlockPiggyBank,
            UnlockPiggyBank when stage == ChapterId.Second && hasPlayed => UnlockGrowFund,
            <= UnlockGrowFund when stage == ChapterId.Third => UnlockDailyMissions,
            UnlockDailyMissions when stage >= ChapterId.Sixth => UnlockTrials,
            UnlockTrials => UnlockQuickEarning,
            <= UnlockQuickEarning when stage >= ChapterId.Third && hasPlayed => UnlockDailyRewards,
            <= UnlockDailyRewards when stage >= ChapterId.Fourth => UnlockDailyDiscount,
            UnlockDailyDiscount when stage > ChapterId.Fifth || (stage == ChapterId.Fifth && survived >= (StageVariants.Active ? 360 : 600)) => UnlockDailyEvent,
            UnlockDailyEvent when stage > ChapterId.Sixth || (stage == ChapterId.Sixth && hasPlayed) => UnlockDailyChallenge,
            UnlockDailyChallenge or UnlockDailyChallenge_Enter => reached + 1,
            UnlockDailyChallenge_Start when login.dailyChallenge is { timeSurvived: >= 1 } => UnlockTechPart,
            UnlockTechPart or TechPartTab or OpenTechPart or FirstTechPart when HasPartToWear(login) => reached + 1,
            _ => null,
        };
        // These popups come with the news of the step, not by themselves on the same day.
        string[] shownToday = next switch
        {
            UnlockRookieGift => [FirstOpenRockie.KEY],
            UnlockDailyRewards => [FirstOpenLiveOps.KEY, FirstOpenLiveOpsShop.KEY],
            UnlockDailyDiscount => [DailyRewardPref.KEY],
            _ => [],
        };
        Array.ForEach(shownToday, static popup => Preferences.SetInt(popup, 1));
        return next;
    }

    /// <summary>The lesson fills the first slot, which takes parts for the attack only.</summary>
    static bool HasPartToWear(LoginData login) => login.equipmentDataResponse.gadgets.Exists(static part => part.itemType == 1);
}
