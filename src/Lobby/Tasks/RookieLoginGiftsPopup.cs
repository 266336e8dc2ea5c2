/*
 * Lists the login gifts, one row for each tab of the event, with a countdown to the event's end.
 * Show and OnReLoad both lead to SetData, which reads the event afresh from Goals and either fills
 * the rows or hides the popup. Each row draws its rewards and then takes on the status of its
 * task, which decides between waiting text and face.
 */
namespace AshBastion.Game;

/// <summary>A gift for each of the first seven days on which a new player comes.</summary>
public sealed class RookieLoginGiftsPopup : Panel, IShowsGoals, ILayout
{
    const float RowHeight = 168;

    public Countdown timeCoolDown = null!;
    public Cells<RookieLoginGiftItem> _items = null!;

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        SetData();
    }

    /// <summary>
    /// The first gift that can be claimed gets the selection; if there is none, it stays as the
    /// base left it.
    /// </summary>
    public override void ComeUp()
    {
        base.ComeUp();
        _items.Shown.FirstOrDefault(static row => row.TaskStatus == TaskStatus.Completed)?.claimBtn.Select();
    }

    protected override void OnHidden()
    {
        TitleScreenController.instance!.OnCheckNotification();
        TitleScreenController.instance.CheckTutorialSoon();
    }

    public void OnReLoad(EventsDataResponse reply) => SetData();

    void SetData()
    {
        // The event may be missing or over, even right after Show, so the popup can close again at
        // once.
        if (Goals.Of(EventType.RookieLoginGifts) is not { } e || !Goals.IsRunning(e))
        {
            Hide();
            return;
        }
        _items.Fill(e.tabs, (row, day, i) =>
        {
            // Days count from 1 while the index counts from 0: the first tab reads the text day_1.
            row.dayTxt.Text = Texts.Of($"day_{i + 1}");
            row.SetData(day.tasks[0], Goals.KeyOf(e, day.tasks[0], day));
        });
        // The popup hides itself when the time runs out, so no rows of an ended event stay open.
        timeCoolDown.Run((int)e.eventEndDate, Hide);
    }

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("home_rookie_gifts"), 1000, 1440, out closeButton);
        var pill = box.Image("ui/common/pill", 500, 140, 560, 62);
        pill.Image("ui/common/timer", 36, 30, 48, 48);
        timeCoolDown = Countdown.On(pill.Title("", 304, 30, 470, 30).Colour(Kit.NumberText), static seconds => Texts.Say($"Event ends in: {Countdown.Units(seconds)}"));
        // Room for seven rows: 7 * (168 + 4) = 1204 units. More tabs than that would run past the
        // group's height.
        var rows = box.Group(500, 800, 924, 7 * (RowHeight + 4)).Column(4, fits: false);
        _items = new(() => RookieLoginGiftItem.Build(rows.Object, RowHeight));
    }
}

public sealed class RookieLoginGiftItem : BaseMissionItem
{
    public Label dayTxt = null!, coolDownTxt = null!;
    public Image face = null!;
    public Cells<BasicItem> _basicItems = null!;

    public override void SetData(TaskData task, EventRequestData request)
    {
        base.SetData(task, request);
        _basicItems.Fill(task.rewards, (cell, reward, i) =>
        {
            // Cells are 126 wide and 142 apart, which leaves gaps of 16. The third is centred at
            // 554 and ends at 617, short of the claim button's edge at 640; a fourth would run
            // into it.
            cell.Object.Get<Element>()!.Place(270 + 142 * i, 82);
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
            cell.canvasGroup.Alpha = task.status == TaskStatus.Claimed ? 0.5f : 1;
        });
        TaskStatus = task.status;
    }

    /// <summary>
    /// None and Inprogress look alike here: both show the waiting text on the plain face.
    /// </summary>
    protected override void ShowStatus(TaskStatus status)
    {
        coolDownTxt.Object.SetActive(status is TaskStatus.None or TaskStatus.Inprogress);
        face.Sprite = ArtLibrary.Find(status switch { TaskStatus.Completed => "ui/events/task-row-ready", TaskStatus.Claimed => "ui/events/task-row-done", _ => "ui/events/task-row" });
    }

    public static RookieLoginGiftItem Build(SceneObject parent, float height)
    {
        var row = parent.Group(0, 0, 924, height, "Gift");
        var item = new RookieLoginGiftItem
        {
            face = row.Image("ui/events/task-row", 462, height / 2, 924, height),
            dayTxt = row.Title("", 110, height / 2 - 4, 170, 42),
            coolDownTxt = row.Title(Texts.Of("rookie_wait"), 768, height / 2 - 4, 240, 36).Colour(Kit.QuietText),
            claimBtn = row.Button(ButtonKind.Green, Texts.Of("btn_claim"), 768, height / 2 - 4, 256, 112),
            tickIcon = row.Image("ui/common/check", 768, height / 2 - 4, 92, 92).Object,
            _basicItems = new(() => row.SmallItem(0, 0, 126)),
        };
        item.claimBtn.Badge(246, 12, 54).Object.SetActive(true);
        return row.Object.Add(item);
    }
}
