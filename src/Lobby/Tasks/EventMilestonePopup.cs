using System.Globalization;

namespace AshBastion.Game;

/// <summary>An event whose tabs are its days, such as the challenge of a new server.</summary>
public sealed class EventMilestonePopup : TaskListPanel, ILayout
{
    const int Days = 7;

    public EventType _eventType = EventType.ServerLaunchChallenge;

    bool wasOpen;

    EventData? Event => Goals.Of(_eventType);

    /// <summary>At first the newest day with something to do, later the first day.</summary>
    protected override int FirstTab => wasOpen ? 0 : Math.Max(0, Event?.tabs.FindLastIndex(tab => tab.status == TaskStatus.Inprogress) ?? 0);

    protected override string TitleOf(int tab) => Texts.Say(Event?.eventTitle);

    protected override (EventData? Event, TabData? Tab) PageOf(int tab) => Event is { } e ? (e, e.tabs.ElementAtOrDefault(tab)) : default;

    protected override bool IsClaimable(int tab) => Event?.tabs.ElementAtOrDefault(tab) is { } day && day.status != TaskStatus.None && Goals.IsClaimable(day.tasks);

    protected override (Func<string, string> Say, long End) TimeOf(EventData e) => (static time => Texts.Say($"Time left: {time}"), e.eventEndDate);

    /// <summary>Ends at the goal.</summary>
    public override string ProgressOf(ConditionData condition) =>
        string.Create(CultureInfo.InvariantCulture, $"{Math.Min(condition.currentValue, condition.conditionValue)}/{condition.conditionValue}");

    public override void Show()
    {
        base.Show();
        wasOpen = true;
    }

    /// <summary>Of the ready ones the last stands on top.</summary>
    protected override List<TaskData> Sort(List<TaskData> all)
    {
        var sorted = base.Sort(all);
        sorted.Reverse(0, sorted.Count(static task => task.status == TaskStatus.Completed));
        return sorted;
    }

    protected override void OnTimeOver() => Hide();

    protected override void DrawTab(int index, TabItem tab)
    {
        base.DrawTab(index, tab);
        ((ServerLaunchTabItem)tab).Status = Event?.tabs.ElementAtOrDefault(index)?.status ?? TaskStatus.None;
    }

    public override void OnReLoad(EventsDataResponse reply)
    {
        if (Goals.IsRunning(Event))
        {
            base.OnReLoad(reply);
        }
        else
        {
            Hide();
        }
    }

    void ILayout.Build()
    {
        Build("ui/home/feature-05-server-launch", [.. Enumerable.Range(1, Days).Select(day => ((string?)null, Texts.Of($"day_{day}")))]);
        milestones.isEvenlySpacedMilestoneProgress = true;
    }

    protected override TabItem MakeTab(EngineObject parent, string? icon, string name, float x, float y, float w)
    {
        var tab = EventTab.Build(parent, icon, name, x, y, w, new ServerLaunchTabItem());
        tab.lockIcon = tab.Image("ui/common/lock", w - 16, 26, 50, 50);
        return tab;
    }
}

/// <summary>A day's tab. It is locked until its day comes.</summary>
public sealed class ServerLaunchTabItem : TabItem
{
    public Image lockIcon = null!;

    TaskStatus _status;

    public TaskStatus Status
    {
        get => _status;
        set
        {
            _status = value;
            _button.Interactable = value != TaskStatus.None;
            lockIcon.Object.SetActive(value == TaskStatus.None);
        }
    }
}
