namespace AshBastion.Game;

/// <summary>
/// All that the lobby shows without having been asked, a row each. As soon as it is free, the first row that is due opens. However
/// that is closed, the next look begins at the top again: no popup knows what follows it, and none lies over another.
/// </summary>
public sealed class Agenda : Component
{
    const float Aiming = 0.2f;   // seconds for which a mouse that was moved still means something
    const float Rest = 0.4f;     // seconds without any popup, so that one that leads to the next is not cut in two

    public enum Where
    {
        /// <summary>On the home screen, once nothing has lain over it for a moment.</summary>
        Home,

        /// <summary>On the other tabs, too.</summary>
        Anywhere,

        /// <summary>On every tab, and without that moment.</summary>
        AtOnce,
    }

    /// <param name="IsDue">As long as it holds, the rows below wait. What opens ends it, at the latest when it closes.</param>
    /// <param name="Open">None: the rows below only wait.</param>
    public sealed record Row(string Name, Func<bool> IsDue, Action? Open, Where Where = Where.Home);

    readonly HashSet<Panel> asked = [];
    List<Row> rows = [];
    float clearFor;
    bool isTutorialDue, isPaused, hasRested, isDayOver;

    /// <summary>What came by itself is still open.</summary>
    public bool IsShowing { get; private set; }

    /// <summary>The last look found nothing to open.</summary>
    public bool IsAtRest { get; private set; }

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static MainGameUI Home => Lobby.mainGameUI!;
    static CRMPopupPanel? Campaigns => Lobby.crmPopupPanel.OrNone();
    static EndlessGoodiesControl? Goodies => Lobby.endlessGoodiesPopup.OrNone();
    static bool IsHome => Lobby.bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Home;

    public override void OnStarted() => rows =
    [
        // First: the lesson there points at the start only when they have been read.
        new("the daily challenge's cards", () => Home.DailyChallengePanel.OrNone() is { HasNewCards: true, Object.ActiveInHierarchy: true }, () => Home.DailyChallengePanel!.ShowCards(), Where.AtOnce),
        new("coupon", () => Lobby.showRewardItemsPanel.OrNone() is { HasCoupon: true }, () => Lobby.showRewardItemsPanel!.ShowCoupon(), Where.AtOnce),

        // News, and then the next step of the tutorial.
        new("level", () => News.IsLevelDue, () => Lobby.levelUpPanel!.ComeUp(), Where.AtOnce),
        new("chapter", () => News.Chapter is not null, () => Lobby.newFeaturePopup!.CheckUnlockNewStage(), Where.AtOnce),
        new("rating", () => News.Step == TutorialStep.UnlockRateting, () => Lobby.ratePopup!.ComeUp(), Where.AtOnce),
        new("feature", () => News.Step != TutorialStep.None, () => Lobby.newFeaturePopup!.Show(), Where.AtOnce),
        new("tutorial", () => isTutorialDue, CheckTutorial, Where.AtOnce),

        // After a battle.
        new("piggy bank", () => PlayerDataPrefs.OpenPiggyBankEndGame && Lobby.PiggyBankPopup.Alive(), () =>
        {
            PlayerDataPrefs.OpenPiggyBankEndGame = false;
            Lobby.PiggyBankPopup!.ComeUp();
        }),
        new("skill", () => News.Skills.Count > 0, () => Lobby.newFeaturePopup!.UnlockNewSkill(News.Skills[0])),

        new("popup of the day", () => !isDayOver && Lobby.dailyShowPopup.IsDue, Lobby.dailyShowPopup.CheckDailyShowPopup),

        // What was found to be live.
        new("campaign", () => Campaigns is { HasNext: true }, () => Campaigns!.ShowPopupInQueue(), Where.Anywhere),
        .. Lobby.timedOffers.Select(offer => new Row(offer.Icon, () => offer.IsWaiting, offer.ComeUp, offer is ShortageOffer ? Where.Anywhere : Where.Home)),
        new("goodies", () => Goodies is { IsWaiting: true }, () => Goodies!.ComeUp()),
        new("a pause, or an answer of the server", () => isPaused || Lobby.timedOffers.Exists(offer => offer.IsAsking) || Goodies is { IsAsking: true }, null),

        new("look for the first campaigns", () => !PlayerDataPrefs.CheckedCampaignAfterUnlockSMC, () =>
        {
            PlayerDataPrefs.CheckedCampaignAfterUnlockSMC = true;
            Home.LookForCampaigns();
        }),

        // Offers: the server is asked whether they are live.
        .. Lobby.timedOffers.Where(offer => offer is not KickStartOffer).Select(Ask),
        new("ask for goodies", () => Goodies is { IsDue: true }, () => Goodies!.SetUp(GameDataManager.showEndless)),
        .. Lobby.timedOffers.Where(offer => offer is KickStartOffer).Select(Ask),
        // Nothing follows the offer for a lost battle, also where it is not live, and also on the other tabs.
        new("the end after a lost battle", () => Lobby.timedOffers.Exists(offer => offer is KickStartOffer { IsDue: true }), null, Where.Anywhere),
        // On another tab only for what was done right there. At home that would be forgotten.
        new("look for campaigns", () => !Home.isShowCRM && (IsHome || Home.CRMLocationCheckEnum > CRMLocationCheckEnum.BACK_MAIN_MENU), () => Home.LookForCampaigns(), Where.Anywhere),
    ];

    /// <summary>Once in a visit.</summary>
    Row Ask(PopupInteration2_3_Base offer) => new("ask for " + offer.Icon, () => offer.IsDue && !asked.Contains(offer), () =>
    {
        asked.Add(offer);
        offer.SetUp(true, false);
    });

    void CheckTutorial()
    {
        isTutorialDue = isPaused = false;
        Lobby.OnCheckTutorial();
    }

    /// <summary>The player may have got further. After whatever was closed at home that happens by itself.</summary>
    public void CheckTutorialSoon() => isTutorialDue = true;

    /// <summary>Enough for the moment: offers wait for the next check of the tutorial.</summary>
    public void Pause() => isPaused = true;

    /// <summary>The server's midnight opens nothing: where the popups of the day are through, what it brings waits for the next visit.</summary>
    public void OnNewDay() => isDayOver |= hasRested;

    public override void FrameTick()
    {
        isTutorialDue |= IsHome && Panel.Opened.Exists(static panel => LiesOver(panel) && panel is not (UITutorial or LoadingPanel));
        isPaused |= MainGameUI.IsOpen(Lobby.uiTutorial);
        IsShowing &= Panel.Opened.Exists(LiesOver);
        if (!IsClear || !Lobby._isDoneLoadData)
        {
            (clearFor, IsAtRest) = (0, false);
            return;
        }
        clearFor += Time.UnscaledDelta;
        bool isHome = IsHome, isFree = clearFor > Rest && (IsFree || !isHome);
        var next = rows.Find(row => (row.Where == Where.AtOnce || isFree && (isHome || row.Where == Where.Anywhere)) && row.IsDue());
        if (next?.Open is { } open)
        {
            Log.Trace("The lobby goes on: " + next.Name);
            open();
            (IsShowing, IsAtRest) = (Panel.Opened.Exists(LiesOver), false);
        }
        else if (isFree)
        {
            (clearFor, IsAtRest) = (0, true);       // it looks again in a moment
            hasRested |= isHome;
        }
    }

    static bool LiesOver(Panel panel) => panel.Alive() && panel.Object.ActiveInHierarchy && panel.canvasGroup.Alpha > 0 && panel != Lobby.modeSelectPanel;

    /// <summary>What comes by itself may come now: the player stands on the home screen, and <see cref="IsClear"/>.</summary>
    public static bool IsFree => IsClear && IsHome && Lobby.mainGameUI.OrNone() is not ({ IsDrawerOpen: true } or { MainCampaignPanel.ActiveSelf: false } or { StageUI.Object.ActiveSelf: true });

    /// <summary>Nothing lies over the screen or is on its way, and the player is not about to press something.</summary>
    public static bool IsClear => !Lobby.AwaitsAnswer && !Lobby.IsAboutToShow && !ShapeWatch.IsOnWayBack && !Header.Instance.checkLevelUpFx && Lobby.loadingScenePanel.OrNone() is not { Object.ActiveInHierarchy: true }
        && !Input.IsHeld && Input.PointerRests > Aiming
        && !Panel.Opened.Exists(LiesOver);
}
