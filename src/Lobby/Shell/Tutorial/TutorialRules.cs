using static AshBastion.Contract.TutorialStep;

namespace AshBastion.Game;

/// <summary>How far a player's progress lets the tutorial go.</summary>
public static class TutorialRules
{
    /// <param name="b">The step he may reach as it stands. The first rule that holds moves it.</param>
    /// <param name="isAtHome">The home screen is shown.</param>
    /// <returns>None where no rule holds.</returns>
    public static TutorialStep? Next(TutorialStep b, LoginData login, bool isAtHome)
    {
        var setting = GameDataManager.GameSegmentSetting;
        int stage = login.dataStage.idStageCurrent;
        float survived = login.dataStage.timeSurvived;
        bool card = setting.MonthlyCardRework, played = survived > 0;

        if (b is LootBioFuel or UnlockEvolve)
        {
            return b + 1;
        }
        if (b <= TargetEvolveItemUnlock && ((stage == ChapterId.First && survived >= 360) || Segment.IsGuided))
        {
            return UnlockShop;
        }
        if (b == UnlockShop)
        {
            return TargetShopTab;
        }
        if (b <= TargetShopCrate && login.equipmentDataResponse?.equipmentDatas is { Count: > 0 })
        {
            return UnlockEquipment;
        }
        if (b == TargetEquipmentEquip && card)
        {
            return UnlockMonthlyCardSoon;
        }
        if (b == UnlockEquipment)
        {
            return TargetEquipmentTab;
        }
        if (b <= UnlockMonthlyCardSoon && stage == ChapterId.Second && isAtHome)
        {
            return UnlockStage2;
        }
        switch (b)
        {
            case UnlockStage2 or UnlockRookieGift or TargetPatrol: return b + 1;
            case UnlockServerLaunch:
                Preferences.SetInt(FirstOpenRockie.KEY, 1);
                return UnlockRookieGift;
            case UnlockPatrol: return card ? TargetPatrol : UnlockMonthlyCard;
            case UnlockMonthlyCard when !card: return TargetPatrol;
        }
        if (stage >= ChapterId.Second && b <= TargetPatrolClaim && played)
        {
            return UnlockDailyShop;
        }
        if (b == UnlockDailyShop)
        {
            return UnlockRateting;
        }
        if (stage == ChapterId.Second && played && b <= UnlockPiggyBank)
        {
            return b <= UnlockRateting ? UnlockPiggyBank : UnlockGrowFund;
        }
        if (stage >= ChapterId.Third && b <= UnlockRateting)
        {
            return UnlockPiggyBank;
        }
        if (stage == ChapterId.Third && b <= UnlockGrowFund)
        {
            return UnlockDailyMissions;
        }
        if (b == UnlockTrials)
        {
            return UnlockQuickEarning;
        }
        if (b == UnlockDailyMissions && stage >= ChapterId.Sixth)
        {
            return UnlockTrials;
        }
        if (stage >= ChapterId.Third && b <= UnlockQuickEarning && played)
        {
            Preferences.SetInt(FirstOpenLiveOps.KEY, 1);
            Preferences.SetInt(FirstOpenLiveOpsShop.KEY, 1);
            return UnlockDailyRewards;
        }
        if (stage >= ChapterId.Fourth && b <= UnlockDailyRewards)
        {
            Preferences.SetInt(DailyRewardPref.KEY, 1);
            return UnlockDailyDiscount;
        }
        return b switch
        {
            UnlockDailyDiscount when stage == ChapterId.Fifth && survived >= 360 => survived >= 600 || StageVariants.Active ? UnlockDailyEvent : null,
            UnlockDailyDiscount when stage > ChapterId.Fifth => UnlockDailyEvent,
            UnlockDailyEvent when stage > ChapterId.Sixth || (stage == ChapterId.Sixth && played) => UnlockDailyChallenge,
            UnlockDailyChallenge or UnlockDailyChallenge_Enter => b + 1,
            UnlockTechPart or TechPartTab or OpenTechPart or FirstTechPart when HasPartToWear(login) => b + 1,
            UnlockDailyChallenge_Start when login.dailyChallenge is { timeSurvived: >= 1 } => UnlockTechPart,
            _ => null,
        };
    }

    /// <summary>The lesson fills the first slot, which takes parts for the attack only.</summary>
    static bool HasPartToWear(LoginData login) => login.equipmentDataResponse?.gadgets?.Exists(static part => part.itemType == 1) == true;
}
