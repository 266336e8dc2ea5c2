namespace AshBastion.Game;

/// <summary>A section of the live event. The server's state comes whole with every answer.</summary>
public interface ILiveOpsSection
{
    void SetData(LiveOpsGeneralPanel master, LiveOpsData data);
}

/// <summary>
/// The live event that runs now: three pages, whose sections follow from what the event has. All answers to its requests
/// end in <see cref="LoadData"/>.
/// </summary>
public sealed partial class LiveOpsGeneralPanel : Panel
{
    const int Hour = 3600;

    public LiveOpsGeneralLogin login = null!;
    public LiveOpsGeneralMission mission = null!;
    public LiveOpsGeneralExchange exChange = null!;
    public LiveOpsGeneralLottery lottery = null!;
    public LiveOpsGeneralConfirmUnlockLogin confirmUnlockLogin = null!;
    public BuyManyItemPopup buyManyItemPopup = null!;
    public ConfirmBuyMega confirmBuyMega = null!;

    public List<TabItem> tabItem = [];
    public List<SceneObject> panelTab = [];
    public Label nameTxt = null!, tokenCount = null!, ticketCount = null!;
    public BasicItem token = null!, ticket = null!;

    Countdown timeLeft = null!;
    int page;

    /// <summary>Lines taken on the board of the lottery, and tiles turned over in all.</summary>
    public int totalReward, totalItemOpen;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public LiveOpsData? currentData { get; private set; }

    public int eventId => currentData?.EventId ?? 0;

    public int totalToken => currentData?.EventToken ?? 0;

    public int totalTicket => currentData?.EventTicket ?? 0;

    /// <summary>Unix seconds: until then missions, lottery and early unlocking.</summary>
    public int missionEnd => currentData is { } data ? data.EventStartValue + data.EventExpiryValue * Hour : 0;

    /// <summary>Unix seconds: until then claims, exchange and shop.</summary>
    public int end => currentData is { } data ? missionEnd + data.EventExchangeTime * Hour : 0;

    /// <summary>It runs.</summary>
    public bool expiry => ServerTime.Now < end;

    /// <summary>Its missions run.</summary>
    public bool expiryMission => ServerTime.Now < missionEnd;

    public static string NameOf(int eventId) => Texts.Say(eventId == (int)EventLiveOpsType.Lottery ? "Cinder Tombola" : "Ember Carnival");

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < tabItem.Count; i++)
        {
            int index = i;
            tabItem[i].RegisterSelectAction(() => OnSelectTab(index));
            tabItem[i]._button.Next = way => way.Y < 0 ? lottery.FirstButton : null;        // past the prizes
        }
    }

    /// <summary>The event as it was when the lobby opened.</summary>
    public void Init(LiveOpsDataResponse reply)
    {
        if (GameDataManager.LoginData.dataStage.idStageCurrent > ChapterId.Second && reply.data is not null)
        {
            Take(reply);
        }
    }

    void Take(LiveOpsDataResponse reply)
    {
        (totalReward, totalItemOpen) = (reply.TotalRewardItem, reply.CurrentOpenItem);
        LoadData(reply.data);
    }

    /// <summary>Shows the event as the server knows it now.</summary>
    public override void Show()
    {
        if (!expiry)
        {
            return;
        }
        PellowTracking.Track_Client_Enter_Meta(((EventLiveOpsType)eventId).ToString(), "lobby_button");
        Transaction.Run(null, () => Protocol_Set.Protocol_GetLiveOpsData_Request(reply =>
        {
            if (reply.data is null)
            {
                return;
            }
            Take(reply);
            OnSelectTab(0);
            base.Show();
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        }, null));
    }

    public override void Hide()
    {
        if (!lottery.isPlayAnim)
        {
            base.Hide();
        }
    }

    protected override void OnHidden() => Lobby.OnCheckNotification();

    // ---- the server's answers ----

    /// <summary>What was granted, and the event after it.</summary>
    public void Take(RewardMissionLiveOps reply, string source)
    {
        GameDataManager.Instance!.ReloadLoginData(reply.data.user);
        ShowRewards(reply.data.item_list, source);
        LoadData(reply.data.live_ops_event);
    }

    public static void ShowRewards(List<BaseRewardData>? rewards, string source)
    {
        if (rewards is { Count: > 0 })
        {
            Lobby.showRewardItemsPanel!.SetData(rewards, source);
        }
    }

    /// <summary>Something was refused: what is shown may have ended, or been claimed elsewhere.</summary>
    public void LookAgain() => Protocol_Set.Protocol_GetLiveOpsData_Request(reply =>
    {
        if (reply.data is not null)
        {
            Take(reply);
        }
    }, static () => { });

    public void LoadData(LiveOpsData data)
    {
        currentData = data;
        GameDataManager.runningEvent = GameDataManager.Instance!.currentEventId = data.EventId;
        GameDataManager.activeEventLiveOps = expiry;
        nameTxt.Text = NameOf(data.EventId);
        tokenCount.Text = $"x{data.EventToken}";
        ticketCount.Text = $"x{data.EventTicket}";
        token.SetData(new BaseRewardData { type = ResourceType.EventToken, itemId = data.EventId });
        ticket.SetData(new BaseRewardData { type = ResourceType.EventTicket, itemId = data.EventId });
        ArrangePages(data);
        Draw(data);
        RunTime();
    }

    void Draw(LiveOpsData data)
    {
        foreach (var section in (ILiveOpsSection[])[login, mission, exChange, lottery, confirmBuyMega])
        {
            section.SetData(this, data);
        }
        Lobby.LiveOpsShop.OrNone()?.SetData(this, data);
        lastChance.SetActive(!expiryMission);
        OnCheckNoti(data);
    }

    // ---- pages ----

    public void OnSelectTab(int index)
    {
        if (lottery.isPlayAnim)
        {
            return;
        }
        page = index;
        for (int i = 0; i < tabItem.Count; i++)
        {
            tabItem[i].IsActive = i == index;
            panelTab[i].SetActive(i == index);
            if (i == index && head.Place is not null)
            {
                head.Rise(isUp: tabItem[i].tabType == TabType.Lottery);
            }
            EventTab.Arrange(tabItem[i]);
        }
        RunTime();
    }

    /// <summary>The exchange is open longer than the rest.</summary>
    void RunTime() => timeLeft.Run(page == 2 ? end : missionEnd, OnEnd);

    void OnEnd()
    {
        if (Object.ActiveInHierarchy && currentData is { } data)
        {
            Draw(data);     // what has ended can no longer be begun
        }
    }

    void OnCheckNoti(LiveOpsData data)
    {
        bool signIn = expiry && data.LiveOpsSignIn is { } days && days.Tabs.Exists(day => day.Free.State == TaskStatus.Completed || (days.MegaReward && day.Paid.State == TaskStatus.Completed));
        bool missions = expiry && data.LiveOpsMission.Exists(static mission => mission.State == TaskStatus.Completed);
        bool exchange = expiry && data.LiveOpsExchange.Exists(item => item.ExchangeChance > 0 && data.EventToken >= item.TokenCost);
        bool tickets = expiryMission && data.EventTicket > 0;
        tabItem[0].IsClaimable = data.LiveOpsSignIn is null ? missions : signIn;
        tabItem[1].IsClaimable = tickets;
        tabItem[2].IsClaimable = exchange || (data.LiveOpsSignIn is not null && missions);
        Lobby.eventsPanel.OrNone()?.liveOpsNoti.OrNone()?.SetActive(signIn || missions || exchange || tickets);
        var home = Lobby.mainGameUI.OrNone();
        home?.OnCheckNotiEvents();
        if (home?.currentTutorialStep >= TutorialStep.UnlockServerLaunch)
        {
            home.eventsBtn.OrNone()?.Object.SetActive(Lobby.eventsPanel.OrNone()?.CheckEventActive() == true);
        }
    }
}

/// <summary>What the messages of an event mean.</summary>
static class LiveOpsMeaning
{
    extension(LiveOpsTabData day)
    {
        /// <summary>Every player gets it.</summary>
        public LiveOpsTaskData Free => day.Task[0];

        /// <summary>It comes with the row that is sold.</summary>
        public LiveOpsTaskData Paid => day.Task[1];
    }

    extension(LiveOpsTaskData reward)
    {
        public TaskStatus State => (TaskStatus)reward.Status;
    }

    extension(LiveOpsLotteryItemData tile)
    {
        public TaskStatus State => (TaskStatus)tile.Status;
    }

    extension(LiveOpsMissionData mission)
    {
        /// <summary>The one that the player is at.</summary>
        public LiveOpsConditionMission Step => mission.Conditions.ConditionMissions[0];

        public TaskStatus State => (TaskStatus)mission.Step.Status;
    }
}

/// <summary>The live events by the server's numbers.</summary>
public enum EventLiveOpsType
{
    Autumn = 3000003,
    Lottery = 3000005,
}
