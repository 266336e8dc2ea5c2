namespace AshBastion.Game;

// The daily challenge has its own play area.
public sealed partial class MainGameUI
{
    const int Day = 86400;
    const float NextLook = 10;      // seconds, after a server that could not answer

    /// <summary>The day of the record, in days of the server.</summary>
    int challengeDay;

    public DailyChallengeControl? DailyChallengePanel;
    public Button? dailyChallengeBackBtn, startDailyChallenge, buyGemDailyChallenge;

    /// <summary>The player has fought in the sixth chapter.</summary>
    public static bool UnlockDailyChallenge => Login.dataStage is { idStageCurrent: > ChapterId.Sixth } or { idStageCurrent: ChapterId.Sixth, timeSurvived: > 0 };

    public bool HasChallengeButton => UnlockDailyChallenge && GameDataManager.dailyChallengeData is not null && DailyChallengePanel.OrNone() is { Object.ActiveInHierarchy: false };

    void ShowChallengeButton() =>
        dailyChallengeBtn.OrNone()?.Object.SetActive(HasChallengeButton && TutorialManager.Instance?.TutorialStep >= TutorialStep.UnlockDailyChallenge);

    /// <summary>Those of the challenge and of the gold mine, as far as the player has them.</summary>
    public void ShowDailyButtons(bool areShown)
    {
        dailyEventBtn.OrNone()?.Hidden(!areShown || TutorialManager.Instance?.TutorialStep < TutorialStep.UnlockDailyEvent);
        if (areShown)
        {
            ShowChallengeButton();
        }
        else
        {
            dailyChallengeBtn.OrNone()?.Hide();
        }
    }

    public void OnLoadDailyChallenge()
    {
        if (!UnlockDailyChallenge)
        {
            return;     // who has none has no run of it either
        }
        Protocol_Set.Protocol_GetDailyChallengeData_Request(reply =>
        {
            if (this != null)
            {
                OnLoadDailyDataChallengeData(reply);
                ShowChallengeButton();
            }
        }, () =>
        {
            if (this != null)
            {
                dailyChallengeBtn.OrNone()?.Hide();
                OfferBrokenOff(null);
                Tweens.Call(NextLook, OnLoadDailyChallenge, Object).SetUnscaled();
            }
        });
    }

    /// <summary>At midnight those that nobody opened are gone.</summary>
    public void LookForChests() => Dot(dailyChallengeBtn, GameDataManager.dailyChallengeData?.milestone_chest?.Exists(chest => chest.status == (int)ChestStatus.Unlocked) == true);

    void OnLoadDailyDataChallengeData(DailyChallengeResponse reply)
    {
        challengeDay = ServerTime.Now / Day;
        var today = GameDataManager.dailyChallengeData = reply.data.daily_challenge;
        OfferBrokenOff(today);
        DrawRuns(today.limit_play_daily_challenge);
        LookForChests();
        DailyChallengePanel.OrNone()?.SetUp(today.milestone_chest, today.limit_play_daily_challenge);
    }

    /// <summary>A run that was broken off can go on only as long as its day lasts.</summary>
    static void OfferBrokenOff(DailyChallengeData? today)
    {
        if (SaveSystem.data is not { playerMode: PlayMode.DailyChallenge, countContinue: > 0 } run || Lobby.loadStageProgressPopup.OrNone() is not { } question)
        {
            return;
        }
        if (run.idStageChallenge == today?.stage_id && ServerTime.Now < run.dayEnds && !LoadStageProgressPopup.IsUnknown)
        {
            question.Show();
            return;
        }
        if (today is not null)
        {
            question.GiveUp();
        }
    }

    void DrawRuns(int left)
    {
        startDailyChallenge.OrNone()?.Object.SetActive(left > 0);
        buyGemDailyChallenge.OrNone()?.Object.SetActive(left < 1);
    }

    public void OnShowDailyChallenge()
    {
        if (!DailyChallengePanel.Alive())
        {
            return;
        }
        MainCampaignPanel.Hide();
        DailyChallengePanel.Show();
        dailyChallengeBtn.OrNone()?.Hide();
        dailyChallengeBackBtn.OrNone()?.Show();
        MakeRoomForBack(true);
        ChooseStart();
        PellowTracking.Track_Client_Enter_Meta("daily_challenge", "lobby_button");
    }

    void ChooseStart()
    {
        if (Focus.IsShown && DailyChallengePanel?.FirstChoice is { } first)
        {
            Focus.Show(first);
        }
    }

    public void OnShowMainCampaign()
    {
        MainCampaignPanel.Show();
        DailyChallengePanel.OrNone()?.Hide();
        dailyChallengeBackBtn.OrNone()?.Hide();
        MakeRoomForBack(false);
        ShowChallengeButton();
        if (UnlockDailyChallenge && TutorialManager.Instance?.TutorialStep >= TutorialStep.UnlockDailyChallenge)
        {
            var now = Clock.LocalNow;
            NotificationScript.Instance.SetNotificationDailyChallenge(Clock.UnixSeconds + (int)(now.Date.AddDays(1) - now).TotalSeconds);
        }
    }

    public void OnStartDailyChallenge()
    {
        if (DailyChallengePanel.OrNone() is { IsComing: true })
        {
            return;     // a second press of A comes before the cards
        }
        if (GameDataManager.dailyChallengeData is not { } today || challengeDay != ServerTime.Now / Day)
        {
            // Another day has begun, with another map and other cards: they are shown before anybody pays.
            Transaction.Run(startDailyChallenge, () => Protocol_Set.Protocol_GetDailyChallengeData_Request(OnLoadDailyDataChallengeData, null));
        }
        else if (NextRun.MapOf(today) is { } map)
        {
            Runs.StartRun(startDailyChallenge, DailyChallengeControl.Price, () => Protocol_Set.Protocol_PlayDailyChallenge_Request(reply => OnDailyChallengeStarted(reply, today, map)), OnLoadDailyChallenge);
        }
    }

    static void OnDailyChallengeStarted(UserEnergyDataResponse reply, DailyChallengeData today, Stage map)
    {
        GameDataManager.userEnergyData = reply.data;
        NextRun.SetChallenge(today, map);
        SelectedMap.HasGoldChest = true;
        Runs.Enter(PlayMode.DailyChallenge);
    }

    /// <summary>The server says whether the player can pay.</summary>
    public void OnBuyGemDailyChallenge() => Transaction.Run(buyGemDailyChallenge, () => Protocol_Set.Protocol_BuyGemDailyChallenge_Request(reply =>
    {
        GameDataManager.userEnergyData = reply.data;
        Login.gem = reply.data.gem;
        Header.Instance.UpdateResources();
        GameDataManager.dailyChallengeData!.limit_play_daily_challenge = 1;
        DrawRuns(1);
        DailyChallengePanel!.SetChances(1);
        ChooseStart();
    }), OnLoadDailyChallenge);
}
