using System.Globalization;

namespace AshBastion.Game;

/// <summary>A screen that shows events of the server's model. It is told when there is a new one while it is open.</summary>
public interface IShowsGoals
{
    void OnReLoad(EventsDataResponse reply);
}

/// <summary>
/// The player's tasks. The server counts and decides; here lies its last answer, and the one way to claim. Every claim
/// brings the whole model again.
/// </summary>
public static class Goals
{
    static Goals() => World.WasReset += () => IsOld = false;

    /// <summary>Something was refused, and how things really stand could not be asked.</summary>
    public static bool IsOld { get; private set; }

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public static EventData? Of(EventType type) => GameDataManager.eventsDataResponse?.data.datas.Find(e => e.eventType == type);

    public static bool IsRunning(EventData? e) => e is not null && ServerTime.Now < e.eventEndDate;

    public static List<TaskData> TasksOf(EventData? e) => e?.tabs is [{ tasks: { } tasks }, ..] ? tasks : [];

    public static bool IsClaimable(List<TaskData>? tasks) => tasks?.Exists(task => task.status == TaskStatus.Completed) == true;

    /// <summary>A task of its list or one of its chests.</summary>
    public static bool IsClaimable(EventData? e) => IsClaimable(TasksOf(e)) || IsClaimable(e?.milestone);

    /// <summary>The same where each tab is a day; one that has not come yet does not count.</summary>
    public static bool IsAnyDayClaimable(EventData? e) =>
        IsRunning(e) && (e!.tabs?.Exists(tab => tab.status != TaskStatus.None && IsClaimable(tab.tasks)) == true || IsClaimable(e.milestone));

    public static EventRequestData KeyOf(EventData e, TaskData task, TabData? tab = null) => new(e.dataId, task.dataId, (tab ?? e.tabs[0]).dataId);

    /// <summary>0 to 1.</summary>
    public static float Share(ConditionData condition) => condition.conditionValue > 0 ? Math.Clamp(condition.currentValue / (float)condition.conditionValue, 0, 1) : 1;

    /// <summary>All that was done, also beyond the goal.</summary>
    public static string Progress(ConditionData condition) => string.Create(CultureInfo.InvariantCulture, $"{condition.currentValue}/{condition.conditionValue}");

    // ---- claiming ----

    // One press may bring the rewards of several tasks: the server decides it.

    /// <param name="source">For the statistics.</param>
    public static void Claim(Button? button, EventRequestData key, string source) => Claim(button, key, rewards => ShowRewards(rewards, source));

    /// <param name="granted">Gets what was granted, before the screens are drawn anew.</param>
    /// <param name="isSeenLater">The counters wait until the caller shows it.</param>
    public static void Claim(Button? button, EventRequestData key, Action<List<BaseRewardData>> granted, Action? refused = null, bool isSeenLater = false) =>
        Transaction.Run(button, () => Protocol_Set.Protocol_ClaimEventTask_Request(key, reply => Take(reply, granted, isSeenLater), null), () => LookAgain(refused), isOnlyChance: true);      // after a lost answer it counts as claimed

    /// <param name="granted">As above.</param>
    public static void Open(Button? button, EventRequestData chest, Action<List<BaseRewardData>> granted, Action? refused = null) =>
        Transaction.Run(button, () => Protocol_Set.Protocol_ClaimEventMilestone_Request(chest, reply => Take(reply, granted)), () => LookAgain(refused), isOnlyChance: true);

    public static void ShowRewards(List<BaseRewardData> rewards, string source)
    {
        if (rewards.Count > 0)
        {
            Lobby.showRewardItemsPanel!.SetData(rewards, source);
        }
    }

    /// <summary>What was refused is not as it was shown: claimed elsewhere, or its day is over.</summary>
    static void LookAgain(Action? refused)
    {
        refused?.Invoke();
        Protocol_Set.Protocol_GetEvent_Request(Show, () => IsOld = true);
    }

    static void Take(EventsDataResponse reply, Action<List<BaseRewardData>> granted, bool isSeenLater = false)
    {
        if (isSeenLater)
        {
            GameDataManager.Keep(reply.data.userData);
        }
        else
        {
            GameDataManager.Instance!.ReloadLoginData(reply.data.userData);
        }
        granted(reply.data.claimRewards ?? []);
        Show(reply);
    }

    /// <summary>Draws all that shows tasks anew.</summary>
    public static void Show(EventsDataResponse reply)
    {
        GameDataManager.eventsDataResponse = reply;
        IsOld = false;
        foreach (var panel in Panel.Opened.ToArray())
        {
            if (panel.Alive() && panel is IShowsGoals shown)
            {
                shown.OnReLoad(reply);
            }
        }
        Lobby.mainQuestPopup.OrNone()?.TrySetCurrentQuest();
        Lobby.mainGameUI.OrNone()?.ShowGoalDots();
    }
}
