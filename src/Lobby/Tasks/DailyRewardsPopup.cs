using System.Globalization;

namespace AshBastion.Game;

/// <summary>The calendar: every day on which the player comes has its reward. It hands out by itself what is due.</summary>
public sealed partial class DailyRewardsPopup : Panel, IShowsGoals
{
    /// <summary>The bar begins this many days before the first chest.</summary>
    const int Lead = 2;

    public MilestoneBar milestones = null!;
    public Countdown timeCooldown = null!;
    public Cells<DailyRewardsItem> _dailyRewardsItems = null!;

    readonly List<BaseRewardData> granted = [];
    string refusedDay = "";

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        refusedDay = "";
        SetData();
    }

    public void OnReLoad(EventsDataResponse reply) => SetData();

    void SetData()
    {
        if (Goals.Of(EventType.DailyRewards) is not { } e)
        {
            return;
        }
        if (e.milestone.Count > 0)
        {
            milestones.Draw(e);
        }
        _dailyRewardsItems.Fill(Goals.TasksOf(e), static (cell, day, i) => cell.SetData(day, i + 1));
        timeCooldown.Run(ServerTime.EndOfDay);
    }

    /// <summary>The days are stamped one after the other. Whoever comes late sees all that they give at once, after the error where there was one; the chests he opens himself.</summary>
    public override void FrameTick()
    {
        if (TitleScreenController.instance!.AwaitsAnswer || MainGameUI.IsOpen(TitleScreenController.instance!.showRewardItemsPanel) || Goals.Of(EventType.DailyRewards) is not { } e)
        {
            return;
        }
        if (Goals.TasksOf(e).Find(static day => day.status == TaskStatus.Completed) is { } due && due.dataId != refusedDay)
        {
            // Without the close button: it would turn grey and red again with each day.
            Goals.Claim(null, Goals.KeyOf(e, due), Take, () => refusedDay = due.dataId, isSeenLater: true);
        }
        else
        {
            ShowGranted();
        }
    }

    /// <summary>A slow answer may find it closed.</summary>
    void Take(List<BaseRewardData> rewards)
    {
        granted.AddRange(rewards);
        if (!Object.ActiveInHierarchy)
        {
            ShowGranted();
        }
    }

    void ShowGranted()
    {
        if (granted.Count == 0)
        {
            return;
        }
        var rewards = Sum(granted);
        granted.Clear();
        TitleScreenController.instance!.Receive(GameDataManager.LoginData, rewards, "DailyReward");
    }

    /// <summary>Whoever closes it in the middle sees at once what he has got.</summary>
    public override void Hide()
    {
        base.Hide();
        ShowGranted();
    }

    protected override void OnHidden() => TitleScreenController.instance!.OnCheckNotification();

    static List<BaseRewardData> Sum(List<BaseRewardData> rewards) => [.. rewards
        .GroupBy(static reward => (reward.type, reward.itemId, reward.itemType, reward.currentRarity, reward.isSupper)).Select(static kind =>
        {
            var sum = Json.Copy(kind.First());
            sum.value = sum.quantity = kind.Sum(static reward => reward.value);
            return sum;
        })];
}

/// <summary>A day of the calendar.</summary>
public sealed class DailyRewardsItem : Component
{
    public Image bg = null!;
    public BasicItem item = null!;
    public SceneObject bought = null!, glow = null!;
    public Label number = null!;

    string shown = "";
    TaskStatus status;

    public void SetData(TaskData day, int n)
    {
        number.Text = n.ToString(CultureInfo.InvariantCulture);
        item.SetData(day.rewards[0]);
        item.ActiveShowInforReward(day.rewards[0]);
        bool isClaimed = day.status == TaskStatus.Claimed, isNew = isClaimed && shown == day.dataId && status == TaskStatus.Completed;
        (shown, status) = (day.dataId, day.status);
        glow.SetActive(day.status == TaskStatus.Completed);
        bought.SetActive(isClaimed);
        item.canvasGroup.Alpha = isClaimed ? 0.5f : 1;
        bg.Sprite = ArtLibrary.Find(isClaimed ? "ui/events/task-row-done" : day.status == TaskStatus.Completed ? "ui/events/task-row-ready" : "ui/events/task-row");
        if (isNew)
        {
            bought.Stamp();
        }
    }
}
