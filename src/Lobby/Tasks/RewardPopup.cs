/*
 * Fills the tabs of TaskListPanel with the daily, weekly and lasting tasks. A tab's number is its
 * index in one table, from which the overrides take event, title and tracking name, so a new kind
 * of mission begins with a row there. Achievements differ from the others in having no chests and
 * a sort order of their own.
 */
namespace AshBastion.Game;

/// <summary>The missions: those of the day, those of the week, and those for good.</summary>
public sealed class RewardPopup : TaskListPanel, ILayout
{
    /// <summary>
    /// The order here is the order of the tabs, as the layout is built from the same table.
    /// </summary>
    static readonly (EventType Type, string Icon, string Title, string Tracking)[] lists =
    [
        (EventType.Dailies, "ui/common/icon-missions", "Dailies", "daily_challenge"),
        (EventType.Weeklies, "ui/common/icon-events", "Weeklies", "weekly_challenge"),
        (EventType.Achievement, "Currency/7", "Achievements", "achievement"),
    ];

    /// <summary>Empty until a list was shown.</summary>
    public string currentPopUpName => _data is null ? "" : lists[Selected].Tracking;

    protected override string TrackingName => currentPopUpName;

    /// <summary>
    /// Also chooses the order in Sort: without chests, tasks of rank 1 are grouped by condition
    /// type.
    /// </summary>
    protected override bool HasChests => lists[Selected].Type != EventType.Achievement;

    protected override string TitleOf(int tab) => Texts.Say(lists[tab].Title);

    /// <summary>
    /// Takes the event's first tab, so an event without tabs would throw; without an event both
    /// halves are null.
    /// </summary>
    protected override (EventData? Event, TabData? Tab) PageOf(int tab) => Goals.Of(lists[tab].Type) is { } e ? (e, e.tabs[0]) : default;

    protected override bool IsClaimable(int tab) => Goals.IsClaimable(Goals.Of(lists[tab].Type));

    protected override (Func<string, string> Say, long End) TimeOf(EventData e) => (static time => Texts.Say($"Refresh Timer: {time}"), e.eventNextRestart);

    /// <summary>There are many for good: those of a kind stand together.</summary>
    protected override List<TaskData> Sort(List<TaskData> all) => HasChests ? base.Sort(all)
        : [.. all.OrderBy(static task => Rank(task.status)).ThenBy(static task => Rank(task.status) == 1 ? task.conditions[0].conditionType : 0)];

    void ILayout.Build() => Build("ui/home/feature-11-daily-missions", [.. lists.Select(static list => (list.Icon, Texts.Say(list.Title)))]);
}
