namespace AshBastion.Game;

/// <summary>How far a player's progress lets the tutorial go.</summary>
public static class TutorialRules
{
    /// <param name="b">The step he may reach as it stands. The first rule that holds moves it.</param>
    /// <param name="isAtHome">The home screen is shown.</param>
    /// <returns>None where no rule holds.</returns>
    public static int? Next(int b, LoginData login, bool isAtHome)
    {
        var setting = GameDataManager.GameSegmentSetting;
        int stage = login.dataStage.idStageCurrent;
        float survived = login.dataStage.timeSurvived;
        bool card = setting.MonthlyCardRework, played = survived > 0;

        if (b is 3 or 4)
        {
            return b + 1;
        }
        if (b <= 7 && ((stage == ChapterId.First && survived >= 360) || GameDataManager.segmentID is 1001 or 1002))
        {
            return 8;
        }
        if (b == 8)
        {
            return 9;
        }
        if (b <= 10 && login.equipmentDataResponse?.equipmentDatas is { Count: > 0 })
        {
            return 11;
        }
        if (b == 14 && card)
        {
            return 15;
        }
        if (b == 11)
        {
            return 12;
        }
        if (b <= 15 && stage == ChapterId.Second && isAtHome)
        {
            return 16;
        }
        switch (b)
        {
            case 16 or 18 or 21: return b + 1;
            case 17:
                Preferences.SetInt(FirstOpenRockie.KEY, 1);
                return 18;
            case 19: return card ? 21 : 20;
            case 20 when !card: return 21;
        }
        if (stage >= ChapterId.Second && b <= 22 && played)
        {
            return 23;
        }
        if (b == 23)
        {
            return 24;
        }
        if (stage == ChapterId.Second && played && b <= 25)
        {
            return b <= 24 ? 25 : 26;
        }
        if (stage >= ChapterId.Third && b <= 24)
        {
            return 25;
        }
        if (stage == ChapterId.Third && b <= 26)
        {
            return 27;
        }
        if (b == 28)
        {
            return 29;
        }
        if (b == 27 && stage >= ChapterId.Sixth)
        {
            return 28;
        }
        if (stage >= ChapterId.Third && b <= 29 && played)
        {
            Preferences.SetInt(FirstOpenLiveOps.KEY, 1);
            Preferences.SetInt(FirstOpenLiveOpsShop.KEY, 1);
            return 30;
        }
        if (stage >= ChapterId.Fourth && b <= 30)
        {
            Preferences.SetInt(DailyRewardPref.KEY, 1);
            return 31;
        }
        return b switch
        {
            31 when stage == ChapterId.Fifth && survived >= 360 => survived >= 600 || StageVariants.Active ? 32 : null,
            31 when stage > ChapterId.Fifth => 32,
            32 when stage > ChapterId.Sixth || (stage == ChapterId.Sixth && played) => 33,
            33 or 34 or 36 or 37 or 38 or 39 => b + 1,
            // Whoever does not care for the daily challenge gets the tech parts a little later.
            35 when login.dailyChallenge is { timeSurvived: >= 1 } || stage > ChapterId.Seventh || (stage == ChapterId.Seventh && played) => 36,
            _ => null,
        };
    }
}
