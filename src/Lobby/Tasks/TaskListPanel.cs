namespace AshBastion.Game;

/// <summary>
/// Tasks on tabs, with chests for the points that they give. What the tabs are, the screen says: lists of their own, or the
/// days of one event. Ready tasks stand on top, claimed ones below.
/// </summary>
public abstract partial class TaskListPanel : Panel, IWide, IListSource, IShowsGoals
{
    public Label titleTxt = null!, timeCooldownTxt = null!;
    public List<TabItem> _tabItems = [];
    public MilestoneBar milestones = null!;
    public RecyclingList rows = null!;

    const float Pitch = MissionRewardItem.Height + 10;

    Countdown countdown = null!;
    List<TaskData> tasks = [];

    /// <summary>There is news, but the rewards still lie over the list: what changes shall be seen.</summary>
    bool isStale;

    /// <summary>Where the points fly.</summary>
    public SceneObject iconStar => milestones.iconStar;

    public int Selected { get; private set; }

    protected EventData? _data { get; private set; }
    protected TabData? Tab { get; private set; }

    /// <summary>Name of the open list in the statistics; without one they hear nothing.</summary>
    protected virtual string TrackingName => "";

    public void Report(string action)
    {
        if (TrackingName.Length > 0)
        {
            PellowTracking.Track_Client_Popup(TrackingName, action);
        }
    }

    protected abstract string TitleOf(int tab);

    protected abstract (EventData? Event, TabData? Tab) PageOf(int tab);

    protected abstract bool IsClaimable(int tab);

    /// <summary>The countdown: its sentence, and when it ends.</summary>
    protected abstract (Func<string, string> Say, long End) TimeOf(EventData e);

    public virtual string ProgressOf(ConditionData condition) => Goals.Progress(condition);

    protected virtual int FirstTab => 0;

    protected virtual bool HasChests => true;

    public override void OnStarted()
    {
        base.OnStarted();
        closeButton!.AddListener(() => Report("close"));
        for (int i = 0; i < _tabItems.Count; i++)
        {
            int index = i;
            _tabItems[i].RegisterSelectAction(() => OnSelectTab(index));
            // Under the tab lies a reward's picture, but what is wanted there is to claim it.
            _tabItems[i]._button.Next = way => way.Y < 0 ? Rows.MinBy(static row => row.DataIndex)?.claimBtn : null;
        }
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        OnSelectTab(FirstTab);
    }

    public void ShowTab(int index)
    {
        Show();
        OnSelectTab(index);
    }

    protected override void OnHidden() => TitleScreenController.instance!.OnCheckNotification();

    public virtual void OnSelectTab(int index)
    {
        Selected = index;
        milestones.blockRewards.Hide();
        Draw();
        rows.Offset = 0;
        foreach (var row in Rows)
        {
            row.Glide(new Vector2(Canvas.Width, 0), 0.04f * row.DataIndex);
        }
        Report("open");
    }

    public virtual void OnReLoad(EventsDataResponse reply) => isStale = true;

    IEnumerable<MissionRewardItem> Rows => rows.ShownCells.OfType<MissionRewardItem>();

    public override void FrameTick()
    {
        if (isStale && !RewardIcons.AreShown)
        {
            var places = tasks.Select(static (task, i) => (task.dataId, i)).ToDictionary();
            Draw();
            foreach (var row in Rows)
            {
                // A row that comes into view comes from below.
                float rise = row.DataIndex - places.GetValueOrDefault(row.TaskData.dataId, row.DataIndex + 1);
                if (rise != 0)
                {
                    row.Glide(new Vector2(0, rise * Pitch));
                }
            }
        }
    }

    void Draw()
    {
        isStale = false;
        for (int i = 0; i < _tabItems.Count; i++)
        {
            DrawTab(i, _tabItems[i]);
        }
        titleTxt.Text = TitleOf(Selected);
        (_data, Tab) = PageOf(Selected);
        tasks = Sort(Tab?.tasks ?? []);
        bool hasChests = HasChests && _data?.milestone is { Count: > 0 };
        milestones.Object.SetActive(hasChests);
        if (hasChests)
        {
            milestones.Draw(_data!);
        }
        StretchList(hasChests);
        rows.ReloadData();
        var (say, end) = _data is { } e ? TimeOf(e) : default;
        clock.SetActive(end > 0);
        if (end > 0)
        {
            countdown.format = seconds => say(Countdown.Units(seconds));
            countdown.Run((int)end, OnTimeOver);
        }
    }

    protected virtual void OnTimeOver() { }

    protected virtual void DrawTab(int index, TabItem tab)
    {
        tab.IsActive = index == Selected;
        tab.IsClaimable = IsClaimable(index);
        EventTab.Arrange(tab);
    }

    /// <summary>Claimable, in progress, claimed; each in the order of the server.</summary>
    protected virtual List<TaskData> Sort(List<TaskData> all) => [.. all.OrderBy(static task => Rank(task.status))];

    public static int Rank(TaskStatus status) => status switch { TaskStatus.Completed => 0, TaskStatus.Claimed => 2, _ => 1 };

    // ---- the list ----

    int IListSource.CellCount(RecyclingList list) => tasks.Count;

    float IListSource.CellSize(RecyclingList list, int index) => MissionRewardItem.Height;

    ListCell IListSource.Cell(RecyclingList list, int index)
    {
        var row = list.Take(MakeRow);
        row.SetData(tasks[index], Goals.KeyOf(_data!, tasks[index], Tab));
        row.ShowPoints(milestones.Object.ActiveSelf);
        return row;
    }

    MissionRewardItem MakeRow(SceneObject parent) => MissionRewardItem.Build(parent, this);
}
