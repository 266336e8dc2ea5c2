using System.Globalization;

namespace AshBastion.Game;

public sealed partial class LiveOpsGeneralPanel : ILayout, IWide
{
    public const float PanelTop = 636;
    const int Day = 86400;

    static float CounterY => Canvas.IsWide ? 740 : 234;

    internal static float PageMiddle => Canvas.IsWide ? 1196 : 1290;
    internal static float PageHeight => Canvas.IsWide ? 1072 : 1260;

    EventHead head = null!;
    ScrollView missionPage = null!, exchangePage = null!;
    LayoutGroup exchangeList = null!;
    SceneObject lastChance = null!;

    void ILayout.Build()
    {
        head = EventHead.Build(this);
        // In a wide window the counters stand below the picture.
        EngineObject on = Canvas.IsWide ? head.Place! : this;
        nameTxt = Canvas.IsWide ? on.Ribbon("", 558, 14, 800, 68) : on.Ribbon("", 490, 112, 800, 68);
        (token, tokenCount) = Canvas.IsWide ? Counter(163, 190) : Counter(34, 190);
        (ticket, ticketCount) = Canvas.IsWide ? Counter(763, 190) : Counter(860, 190);
        var clock = on.Image("ui/common/pill", Canvas.IsWide ? 558 : 540, CounterY, 230, 64);
        clock.Image("ui/common/timer", 34, 31, 48, 48);
        timeLeft = Countdown.On(clock.Title("", 134, 31, 150, 34).Colour(Kit.NumberText), Left);
        timeLeft.idle = $"<color=red>{Texts.Of("liveops_ended")}</color>";

        var body = this.Group(540, 960, 1080, 1920, "Body").WideBy(1310, -352);
        body.Object.Add(new Rising());
        (string Icon, string Name, TabType Type)[] tabs =
        [
            ("ui/home/daily-rewards", Texts.Of("liveops_sign_in"), TabType.Signin), ("LiveOps/icon_events_liveops_3000005", Texts.Of("liveops_lottery"), TabType.Lottery), ("LiveOps/IconLiveOps_3000003", Texts.Of("liveops_trade"), TabType.Exchange),
        ];
        for (int i = 0; i < tabs.Length; i++)
        {
            tabItem.Add(EventTab.Build(body, tabs[i].Icon, tabs[i].Name, 194 + 346 * i, PanelTop - 51, 336, new TabItem { tabType = tabs[i].Type }));
        }
        var frame = body.Frame(540, PanelTop + 662, 1100, 1324).Wide(540, 1196, 1100, 1136);
        for (int i = 0; i < tabs.Length; i++)
        {
            panelTab.Add(body.Layer(tabs[i].Name).Object);
        }
        login = LiveOpsGeneralLogin.Build(panelTab[0]);
        missionPage = panelTab[0].Scroll(540, PageMiddle, 1040, PageHeight);
        var missions = missionPage.Content.Column(14);
        missions.X = Along.Middle;
        missions.Padding = new Vector4(0, 0, 14, 40);
        lottery = LiveOpsGeneralLottery.Build(panelTab[1]);
        exchangePage = panelTab[2].Scroll(540, PageMiddle, 1040, PageHeight);
        exchangeList = exchangePage.Content.Column(14);
        exchangeList.X = Along.Middle;
        exchangeList.Padding = new Vector4(0, 0, 14, 40);
        lastChance = exchangePage.Content.Group(0, 0, 1020, 70, "Last chance").Object;
        lastChance.Caption(Texts.Say("What is not exchanged is gone when the event ends."), 510, 35, 980, 32).Colour(0xffb070);
        mission = LiveOpsGeneralMission.Build(exchangePage.Content);
        exChange = LiveOpsGeneralExchange.Build(exchangePage.Content);
        frame.Scrolls(login.view, missionPage, exchangePage);
        panelTab[0].ListEnd();
        panelTab[2].ListEnd();
        closeButton = this.CloseButton(1006, 90).Wide(2442, 224);
        gamepadDefaultSelectable = tabItem[0]._button;

        (BasicItem, Label) Counter(float left, float w)
        {
            var pill = on.Image("ui/common/pill", left + w / 2, CounterY, w, 64);
            var icon = pill.RewardIcon(30, 36, 108);
            icon._button.Enabled = false;
            return (icon, pill.Title("", 118, 31, w - 76, 36));
        }
    }

    /// <summary>Called by the lobby: they open over everything that belongs to the tabs.</summary>
    public void AddQuestions(Canvas popups)
    {
        confirmUnlockLogin = popups.Panel<LiveOpsGeneralConfirmUnlockLogin>();
        buyManyItemPopup = popups.Panel<BuyManyItemPopup>();
        confirmBuyMega = popups.Panel<ConfirmBuyMega>();
    }

    /// <summary>An event without days to sign in has its missions on the first page; with them they stand above the exchange, which takes the tokens they bring.</summary>
    void ArrangePages(LiveOpsData data)
    {
        bool hasDays = data.LiveOpsSignIn is not null;
        login.Object.SetActive(hasDays);
        missionPage.Object.SetActive(!hasDays);
        mission.Object.SetParent(hasDays ? exchangePage.Content : missionPage.Content);
        mission.Object.SiblingIndex = expiryMission ? 0 : int.MaxValue;     // what has ended does not stand before the exchange
        tabItem[0].tabType = hasDays ? TabType.Signin : TabType.Mission;
        Kit.TextOf(tabItem[0])!.Text = hasDays ? Texts.Of("liveops_sign_in") : Texts.Of("home_missions");
        tabItem[0].icon!.Sprite = ArtLibrary.Find(hasDays ? "ui/home/daily-rewards" : "ui/common/icon-missions");
        tabItem[2].icon!.Sprite = LoadResourcesController.Instance.LoadLiveOpsTokenIcon(data.EventId);
        tabItem.ForEach(EventTab.Arrange);
        head.SetEvent(data.EventId);
        lottery.SetEvent(data.EventId);
    }

    public static string Left(int seconds)
    {
        string text = Texts.Say($"{seconds / Day}d{(seconds % Day / 3600).ToString("D2", CultureInfo.InvariantCulture)}h");
        return seconds <= Day ? $"<color=red>{text}</color>" : text;
    }
}
