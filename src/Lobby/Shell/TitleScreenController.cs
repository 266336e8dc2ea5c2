using System.Collections;

namespace AshBastion.Game;

/// <summary>The lobby's state machine, and the way to every screen of the lobby. There is none in a battle.</summary>
[RunOrder(Created = -100, Started = -100)]
public sealed partial class TitleScreenController : StateMachine, ISceneScreens
{
    const int MostRetries = 6;
    const float LongPause = 3;       // minutes
    const float AnswerTime = 1;      // seconds; nobody waits longer for what decorates the home screen

    public static TitleScreenController? instance;

    public List<Panel> popupOpenning => Panel.Opened;

    /// <summary>The player's state is here; until then the tutorial waits.</summary>
    public bool _isDoneLoadData;

    int retryCount;

    /// <summary>This visit has got its data.</summary>
    bool isOpen;
    DateTime lastTimeWake;

    /// <summary>Before which way to play the player stood when the lobby was built anew. None: he comes from a battle, or from the start.</summary>
    static PlayMode? stoodAt;

    /// <summary>Until its data is here. It is no other visit.</summary>
    public static bool IsBuiltAnew => stoodAt is not null;

    static TitleScreenController() => World.WasReset += () =>
    {
        (instance, stoodAt) = (null, null);
        delivered.Clear();
        deliveredNames.Clear();
    };

    public override void OnCreated()
    {
        Time.Scale = 1;     // a battle may have been left while it stood still
        instance = this;
        isFromStart = GameDataManager.Instance!.isNew && GameDataManager.timeRequest == GameDataManager.timeLogin;
        GameDataManager.Instance.isNew = false;
        Panel.Opened.Clear();
        SceneScreens.Now = this;
        News.Recall();
        GameDataManager.PlayerChanged += OnPlayerChanged;
        GameDataManager.ChapterReached += OnLoadDataStage;
        GameDataManager.EnergyCounted += CountEnergy;
        IAPManager.Delivered += OnDelivered;
        lastTimeWake = Clock.LocalNow;
        loadingScenePanel.OrNone()?.Show();
        PlayerDataPrefs.BackgroundNumber = 1;
        StageVariants.Apply();
    }

    public override void OnStarted()
    {
        ChangeState<InitState>();
        OnLoadData();
        PellowTracking.Track_Client_Lobby();
        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.LOBBY);
        GameDataManager.CheckUpdateTesselToken();
        buySMCRework.OrNone()?.AddListener(ShowSuperMonthlyCard);
    }

    public override void OnDestroyed()
    {
        GameDataManager.PlayerChanged -= OnPlayerChanged;
        GameDataManager.ChapterReached -= OnLoadDataStage;
        GameDataManager.EnergyCounted -= CountEnergy;
        IAPManager.Delivered -= OnDelivered;
        if (ReferenceEquals(SceneScreens.Now, this))
        {
            SceneScreens.Now = null;
        }
    }

    /// <summary>For another language, or another shape of the window.</summary>
    public void BuildAnew()
    {
        stoodAt = bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Trials ? PlayMode.Trials
            : mainGameUI.OrNone()?.DailyChallengePanel.OrNone() is { Object.ActiveSelf: true } ? PlayMode.DailyChallenge : PlayMode.Normal;
        TutorialManager.Instance?.RepeatHint();
        Scenes.Load(SceneNames.Lobby);
    }

    // ---- the player's state ----

    void OnPlayerChanged(PlayerChange change)
    {
        // A level-up raises the counters when it is celebrated.
        if (Scenes.Active == SceneNames.Lobby && (change.IsWhole || !Header.Instance.checkLevelUpFx))
        {
            Header.Instance.UpdateResources();
            if (change.IsNews || change.IsCorrection && Header.Instance.IsBehind)
            {
                Header.Instance.FxGold();
            }
        }
        if (change.IsNews)
        {
            OnLoadDataStage();      // a battle that was reported late may have gone further than any before
            OnLoadEventsData();     // and have fulfilled a task
        }
        if (change.IsCorrection || change.IsNews)
        {
            Correct();
        }
        mainGameUI.OrNone()?.CheckFirstPurchaseNoti();
        firstPurchaseGiftPanel.OrNone()?.Draw();
        shopPanel.OrNone()?.firstTimePurchasePack.Draw();
        shopPanel.OrNone()?.DrawPrices();
    }

    /// <summary>Whatever was drawn before the server had agreed, or was done without the player seeing it.</summary>
    void Correct()
    {
        if (mainGameUI.OrNone()?.StageUI.OrNone() is { } chooser && GameDataManager.stages!.listStages[chooser.posStage].stageID != GameDataManager.LoginData.dataStage.idStageSelect)
        {
            OnLoadDataStage();
        }
        if (Goals.IsOld)
        {
            OnLoadEventsData();
        }
        equipmentPanel.OrNone()?.Correct();
        techPartPanel.OrNone()?.Correct();
        talentPanel.OrNone()?.Correct();
    }

    void CountEnergy(int seconds)
    {
        if (Scenes.Active == SceneNames.Lobby)
        {
            Header.Instance.LoadEnergyUI(seconds);
        }
    }

    // ---- what requests and cells show ----

    void ISceneScreens.ShowWait() => loadingPanel.OrNone()?.OnLoad();

    void ISceneScreens.HideWait()
    {
        loadingPanel.OrNone()?.Hide();
        LoadingPurchase.OrNone()?.Hide();
    }

    void ISceneScreens.ShowError(string message, bool isAwaited)
    {
        // The lobby goes on only from the button of its own question.
        if (networkErrorPanel.OrNone() is { IsAsking: false } panel)
        {
            panel.SetData(message, NetworkPanelType.SHOW_INFO, null, null, null);
        }
    }

    void ISceneScreens.ShowMessage(string message) => OnShowNotifiDialog(message);

    void ISceneScreens.ShowInfo(BaseRewardData reward, Vector3 place) => blockInfo.OrNone()?.OnShow(reward, place);

    /// <summary>A certain piece of gear shows all that it can do.</summary>
    public void ShowCard(BaseRewardData reward, Vector3 place)
    {
        if (reward is { type: ResourceType.Equipment, baseDatas.Count: > 0 } && eqptInforPopup.OrNone() is { } card)
        {
            card.ShowInforEqptReward(reward);
        }
        else
        {
            SceneScreens.Now?.ShowInfo(reward, place);
        }
    }

    void ISceneScreens.FlyToCounter(BaseRewardData reward) => SetClaimEffect(reward, Vector3.Zero);

    public void OnLoadData()
    {
        if (UtilityGame.IsNoneConnectInternet)
        {
            // The request would wait for the network, and the player behind the loading picture would not know why.
            noInternetPopup.OrNone()?.Show(OnLoadData);
            return;
        }
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, OnProfileLoaded, OnProfileLoadFailed);
    }

    void OnProfileLoadFailed()
    {
        if (++retryCount < MostRetries)
        {
            OnLoadData();
            return;
        }
        networkErrorPanel.OrNone()?.SetData("Connection failed!", NetworkPanelType.RETRY, null, OnLoadData, null);
    }

    void OnProfileLoaded(LoginDataResponse reply)
    {
        if (this == null)
        {
            return;     // the lobby was left meanwhile
        }
        var data = GameDataManager.Instance!;
        var home = mainGameUI.OrNone();
        _isDoneLoadData = isOpen = true;
        data.ReloadLoginData(reply);
        if (myBagPopup.Alive())
        {
            Protocol_Set.Protocol_GetMyBag_Request(OnLoadMyBag);
        }
        if (menuPanel.Alive())
        {
            Protocol_Set.Protocol_Get_In_App_Message(inbox =>
            {
                data.inAppMessageRespone = inbox;
                menuPanel.OrNone()?.CheckNotiInbox();
            });
        }
        OnLoadCharacterData();
        Header.Instance.UpdateInfoUser();
        Header.Instance.UpdateEnergyUI();
        OnLoadDataStage();
        OnCheckEvents();
        home?.UpdateNotification();
        home?.OnLoadDailyChallenge();
        InitLiveOps();
        if (endlessGoodiesPopup.OrNone() is { IsDue: true } goodies)
        {
            goodies.LookAgain();        // its button would come a second later, and push the others aside
        }
        StartRoutine(Open());
        data.isLoadStageProgress = false;
        var mode = stoodAt ?? data.playMode;
        stoodAt = null;
        if (mode == PlayMode.Trials && trialsPanel.Alive())
        {
            ShowpanelByType(ScreenType.Trials);
        }
        CheckTutorialSoon();
        if (SaveSystem.data is { countContinue: <= 0, run.isOwed: true })
        {
            loadStageProgressPopup.OrNone()?.GiveUp();      // it was continued as often as it can be, or given up after its day
        }
        else if (SaveSystem.data is { countContinue: > 0, playerMode: not PlayMode.DailyChallenge })        // that one waits for the day's record
        {
            if (LoadStageProgressPopup.IsUnknown)
            {
                loadStageProgressPopup.OrNone()?.GiveUp();      // the server's answer says so
            }
            else
            {
                loadStageProgressPopup.OrNone()?.Show();
            }
        }
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Evolve);
        if (mode == PlayMode.DailyChallenge)
        {
            home?.OnShowDailyChallenge();
        }
        else
        {
            home?.OnShowMainCampaign();
        }
    }

    /// <summary>The picture goes when the home screen is whole, with all that the answers add to it.</summary>
    IEnumerator Open()
    {
        double latest = Engine.Time.Real + AnswerTime;
        yield return loadingScenePanel!.UntilWhole(() => wings.IsReady && CurrentState is ModeSelectState && (Http.Running == 0 || Engine.Time.Real > latest));
        loadingScenePanel.Hide();
        Input.Ignore(Panel.Surprise);     // a press that was still meant for the picture must not begin a battle
        shopPanel.OrNone()?.OnLoadShop();
        StartRoutine(ShowDelivered());
        IAPManager.instance.OrNone()?.RestorePurchase();
    }

    public void OnLoadMyBag(MyBagDataResponse dataResponse)
    {
        if (dataResponse.data?.datas is { } items)
        {
            myBagPopup.OrNone()?.SetData(items);
        }
    }

    /// <summary>What the player takes into the next battle.</summary>
    public void OnLoadCharacterData()
    {
        if (equipmentPanel.Alive())
        {
            equipmentPanel.OnLoadData(false);
            Canvas.Prepare(equipmentPanel.Object);
        }
        if (BattleStats.Build(GameDataManager.LoginData) is { } stats)
        {
            Loadout.stats = stats;
        }
    }

    public void OnLoadDataStage()
    {
        int chosen = GameDataManager.LoginData.dataStage.idStageSelect, number = 0;
        var stages = GameDataManager.stages!.listStages;
        for (int i = 0; i < stages.Count; i++)
        {
            if (stages[i].stageID == chosen)
            {
                SelectedMap.Stage = stages[i];
                number = i + 1;
                if (mainGameUI.OrNone()?.StageUI.OrNone() is { } chooser)
                {
                    chooser.posStage = i;
                }
            }
        }
        if (SelectedMap.Stage is { } stage)
        {
            mainGameUI.OrNone()?.UpdateStageUI(stage, number);
        }
        TutorialManager.onReachStep.Invoke(TutorialManager.Instance?.TutorialStep ?? TutorialStep.None);
    }

    /// <param name="ignorePanel">These may stay open.</param>
    public bool IsCloseAllPopup(List<Panel?>? ignorePanel = null)
    {
        foreach (var panel in popupOpenning)
        {
            if (panel.Alive() && panel.Object.ActiveInHierarchy && panel.interactable && ignorePanel?.Contains(panel) != true)
            {
                return false;
            }
        }
        return true;
    }

    // ---- away and back ----

    public override void OnAppPause(bool pauseStatus)
    {
        if (pauseStatus)
        {
            lastTimeWake = Clock.LocalNow;
        }
        else if (UtilityGame.IsNoneConnectInternet)
        {
            noInternetPopup.OrNone()?.Show(isOpen ? ResumeGame : OnLoadData);
        }
        else
        {
            if (noInternetPopup.OrNone() is { Object.ActiveInHierarchy: true } notice)
            {
                notice.OnRetry();       // what it interrupted goes on
            }
            ResumeGame();
        }
    }

    /// <summary>After a long pause the energy has grown.</summary>
    public void ResumeGame()
    {
        if ((Clock.LocalNow - lastTimeWake).TotalMinutes > LongPause)
        {
            Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, _ => Header.Instance.UpdateEnergyUI(), OnResumeProfileFailed);
        }
    }

    void OnResumeProfileFailed()
    {
        if (++retryCount < MostRetries)
        {
            Header.Instance.UpdateEnergyUI();
            return;
        }
        networkErrorPanel.OrNone()?.SetData("Connection failed!", NetworkPanelType.RETRY, null, () => Header.Instance.UpdateEnergyUI(), null);
    }
}
