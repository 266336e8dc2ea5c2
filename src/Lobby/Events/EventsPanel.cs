/*
 * Lists up to four events beside their home button, each in a row with a countdown. Show asks the
 * lobby for event data, finds the button and then redraws the rows through OnCheckShowEvent, which
 * OnReLoad and each row's finished countdown call as well. A redraw hands each row an end time, or
 * 0 to hide it, then counts the visible rows to place the frame. The position in at is shared by
 * the holder and the frame, so both have to be measured from the same value.
 */
namespace AshBastion.Game;

/// <summary>The events that run now, beside the home screen's button for them: how long each still runs, and whether something waits.</summary>
public sealed class EventsPanel : Panel, IShowsGoals, ILayout, IWide
{
    const int Noon = 12;
    const float Width = 700, Beside = 44, Gap = 12, Top = 160;

    public EventButton rookieGiftBtn = null!, serverLaunchChallengeBtn = null!, liveOpsBtn = null!, endlessBtn = null!;
    public Element btnHolder = null!;

    Image frame = null!;
    /// <summary>
    /// Centre of the home button in this panel's coordinates. The start value fits the holder that
    /// Build puts at 160, 356, since 92 + 68 = 160.
    /// </summary>
    Vector2 at = new(92, 356);

    static TitleScreenController Lobby => TitleScreenController.instance!;

    static EventData? Rookie => Goals.Of(EventType.RookieLoginGifts);
    static EventData? ServerLaunch => Goals.Of(EventType.ServerLaunchChallenge);

    /// <summary>The dots that the live event and the endless goodies set themselves.</summary>
    public SceneObject? liveOpsNoti => Kit.BadgeOf(liveOpsBtn.button);
    public SceneObject? endlessNoti => Kit.BadgeOf(endlessBtn.button);

    public override void OnStarted()
    {
        base.OnStarted();
        rookieGiftBtn.button.AddListener(() => Open(Lobby.rookieLoginGiftsPopup));
        serverLaunchChallengeBtn.button.AddListener(() => Open(Lobby.serverLaunchChallengePopup));
        liveOpsBtn.button.AddListener(() => Open(Lobby.currentLiveOps));
        endlessBtn.button.AddListener(() =>
        {
            PellowTracking.Track_Client_Enter_Shop("endless_goodies", true);
            Open(Lobby.endlessGoodiesPopup);
        });
    }

    /// <summary>
    /// Without a screen nothing is shown, but the list still closes.
    /// </summary>
    void Open(Panel? screen)
    {
        screen.OrNone()?.Show();
        Hide();
    }

    public override void Show()
    {
        Lobby.OnLoadEventsData();
        // The place comes before the rows, because OnCheckShowEvent measures the frame's offset
        // from at.
        OnUpdatePosition();
        OnCheckShowEvent();
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public void OnReLoad(EventsDataResponse reply) => OnCheckShowEvent();

    void OnUpdatePosition()
    {
        // Without a button on the home screen the last known place stays in use.
        if (Lobby.mainGameUI.OrNone()?.eventsBtn.OrNone() is { } button)
        {
            at = Object.Get<Element>()!.FromWorld(button.Object.Position2);
            btnHolder.Place(at.X + 68, at.Y);
        }
    }

    void OnCheckShowEvent()
    {
        // An end of 0 hides the row. Passing this method as the callback makes a row that runs out
        // vanish and the frame be measured again.
        rookieGiftBtn.Run(Lobby.rookieLoginGiftsPopup.Alive() && Goals.IsRunning(Rookie) ? Rookie!.eventEndDate : 0, OnCheckShowEvent);
        serverLaunchChallengeBtn.Run(Lobby.serverLaunchChallengePopup.Alive() && Goals.IsRunning(ServerLaunch) ? ServerLaunch!.eventEndDate : 0, OnCheckShowEvent);
        if (ServerLaunch is { } launch)
        {
            serverLaunchChallengeBtn.name.Text = Texts.Say(launch.eventTitle);      // as its screen is called
        }
        var live = Lobby.currentLiveOps.OrNone();
        // Here expiry only says whether the event runs and end holds the time; for the endless
        // goodies below, expiry is itself the end time.
        liveOpsBtn.Run(live is { expiry: true } ? live.end : 0, OnCheckShowEvent);
        // Without a valid number the row keeps the icon and name it already has.
        if (live is { eventId: > 0 })
        {
            liveOpsBtn.icon.Sprite = LoadResourcesController.Instance.LoadLiveOpsEventIcon(live.eventId);
            liveOpsBtn.name.Text = LiveOpsGeneralPanel.NameOf(live.eventId);
        }
        var goodies = Lobby.endlessGoodiesPopup.OrNone();
        endlessBtn.Run(goodies is not null && Lobby.mainGameUI!.currentTutorialStep > TutorialStep.UnlockRookieGift ? goodies.expiry : 0, OnCheckShowEvent);
        Kit.BadgeOf(rookieGiftBtn.button)?.SetActive(Goals.IsAnyDayClaimable(Rookie));
        Kit.BadgeOf(serverLaunchChallengeBtn.button)?.SetActive(Goals.IsAnyDayClaimable(ServerLaunch));
        // The list stands beside its button, but never over the counters.
        int shown = new[] { rookieGiftBtn, serverLaunchChallengeBtn, liveOpsBtn, endlessBtn }.Count(static row => row.Object.ActiveSelf);
        // 62 is the column's padding, 28 above and 34 below; the last row has no gap after it.
        // Three rows give 62 + 3 * 162 - 12 = 536.
        float height = 62 + shown * (EventButton.Height + Gap) - Gap;
        // The offset counts from the holder at at.Y. With the button at 356, two rows (374 high)
        // stay centred on it, while three need a centre of 160 + 268 = 428 and so move down by 72.
        frame.Element.Place(Beside + Width / 2, Math.Max(at.Y, Top + height / 2) - at.Y);
        if (Goals.IsRunning(ServerLaunch))
        {
            RemindAtNoon();
        }
    }

    static void RemindAtNoon()
    {
        // The reminder is for the next local noon: at 10:00 it is 7200 seconds away, at 15:00 it
        // is -10800 + 86400 = 75600. Less than a whole second before noon already counts as
        // tomorrow.
        var now = Clock.LocalNow;
        int seconds = (int)(now.Date.AddHours(Noon) - now).TotalSeconds;
        NotificationScript.Instance.SetNotificationServerLaunchChallenge12AM(Clock.UnixSeconds + (seconds < 1 ? seconds + 86400 : seconds));
    }

    /// <summary>Something runs: the home screen has a button for it.</summary>
    public bool CheckEventActive() => Goals.IsRunning(Rookie) || Goals.IsRunning(ServerLaunch)
        || Lobby.endlessGoodiesPopup.OrNone() is { expiry: > 0 } || Lobby.currentLiveOps.OrNone() is { expiry: true };

    void ILayout.Build()
    {
        var cover = this.Cover(alpha: 0.5f);
        defaultCloseBtn = cover.Object.Add(new Button { PressMove = 0 });
        btnHolder = this.Group(160, 356, 0, 0, "Events");
        frame = btnHolder.Frame(Beside + Width / 2, 0, Width, 100);
        btnHolder.Image("ui/home/menu-tail", 31, 0, 64, 104).Object.LocalScale = new Vector3(-1, 1, 1);
        btnHolder.Object.Add(new GeneralPopupTweener { duration = 0.15f });
        var rows = frame.Column(Gap);
        // The 26 on either side leaves 700 - 52 = 648, the width of a row; 28 and 34 are the 62 in
        // OnCheckShowEvent. Change them together.
        rows.Padding = new Vector4(26, 26, 28, 34);
        rookieGiftBtn = EventButton.Build(frame, "ui/home/rookie-gift", Texts.Of("home_rookie_gifts"));
        serverLaunchChallengeBtn = EventButton.Build(frame, "ui/home/launch-challenge", Texts.Of("home_launch_challenge"));
        liveOpsBtn = EventButton.Build(frame, "ui/home/ember-carnival", Texts.Of("home_ember_carnival"));
        endlessBtn = EventButton.Build(frame, "ui/home/endless-goodies", Texts.Of("home_endless_goodies"));
    }
}

/// <summary>A row of the list of events. It is there as long as its event runs.</summary>
public sealed class EventButton : Component
{
    public const float Height = 150;

    public Button button = null!;
    public Image icon = null!;
    public Label name = null!;
    public Countdown time = null!;

    /// <summary>
    /// The end is in seconds on the server's clock. One that is not in the future, such as 0, hides
    /// the row and starts no countdown.
    /// </summary>
    public void Run(long end, Action ended)
    {
        bool isRunning = end > ServerTime.Now;
        Object.SetActive(isRunning);
        if (isRunning)
        {
            time.Run((int)end, ended);
        }
    }

    public static EventButton Build(EngineObject parent, string icon, string name)
    {
        var button = parent.Button("ui/events/task-row", 0, 0, 648, Height);
        button.Object.Name = name;
        button.Badge(632, 14, 54);
        var timer = button.Image("ui/common/timer", 190, 100, 40, 40);
        return button.Object.Add(new EventButton
        {
            button = button,
            icon = button.Image(icon, 88, 70, 112, 112),
            name = button.Title(name, 390, 50, 440, 40).Left(),
            time = Countdown.On(button.Title("", 420, 100, 400, 32).Left().Colour(Kit.NumberText), Countdown.Minutes),
        });
    }
}
