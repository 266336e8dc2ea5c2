using System.Globalization;

namespace AshBastion.Game;

/// <summary>Points that an event's tasks have given, on the way to its chests.</summary>
public sealed class MilestoneBar : Component
{
    const float From = 186, Height = 52, BarTop = 136;
    const float Lead = 34;          // the bar begins so much before its first point, and ends as much behind the last
    const float Flight = 1.35f;     // seconds until the first points that were claimed have arrived

    public SceneObject iconStar = null!;
    public Label taskPointTxt = null!;
    public Image milestoneProgress = null!;
    public BlockRewards blockRewards = null!;

    /// <summary>Chests stand at equal distances, whatever they cost. Otherwise where the bar is when their points are reached.</summary>
    public bool isEvenlySpacedMilestoneProgress;

    /// <summary>Points where the bar begins.</summary>
    public Func<EventData, int> zero = static _ => 0;

    readonly List<ChestRewardItem> _chestRewardItems = [];
    Element lights = null!;
    float width, chestSize;
    int shownPoints = -1;
    string shownEvent = "";

    /// <summary>Whoever comes sees it fill.</summary>
    public override void OnActivated() => shownEvent = "";

    public void Draw(EventData e)
    {
        var goals = e.milestone.ConvertAll(task => task.conditions[0].conditionValue);
        for (int i = 0; i < goals.Count; i++)
        {
            float rank = goals.Count > 1 ? i / (goals.Count - 1f) : 1;
            if (i == _chestRewardItems.Count)
            {
                _chestRewardItems.Add(ChestRewardItem.Build(this, lights, 0, BarTop, chestSize * (0.78f + 0.22f * rank)));
            }
            var chest = _chestRewardItems[i];
            var place = chest.Object.Get<Element>()!;
            place.Place(From + width * ShareOf(goals[i], goals, zero(e)), place.PlaceInParent.Y);
            chest.glow.Get<Element>()!.Place(place.PlaceInParent.X, place.PlaceInParent.Y);
            chest.SetData(e.milestone[i], Goals.KeyOf(e, e.milestone[i]), blockRewards, 1 + (int)MathF.Round(4 * rank));
        }
        for (int i = 0; i < _chestRewardItems.Count; i++)
        {
            _chestRewardItems[i].Object.SetActive(i < goals.Count);
            _chestRewardItems[i].glow.SetActive(i < goals.Count && _chestRewardItems[i].glow.ActiveSelf);
        }
        Grow(e, ShareOf(e.taskPoint, goals, zero(e)));
    }

    /// <summary>New points are counted up before the player's eyes.</summary>
    void Grow(EventData e, float share)
    {
        bool isKnown = shownEvent == e.dataId;
        int from = isKnown ? shownPoints : 0, to = e.taskPoint;
        (shownEvent, shownPoints) = (e.dataId, to);
        float start = from == 0 ? 0 : milestoneProgress.FillAmount;
        share = FillOf(share);
        Tweens.Cancel(milestoneProgress.Object);
        if (from == to)
        {
            (milestoneProgress.FillAmount, taskPointTxt.Text) = (share, to.ToString(CultureInfo.InvariantCulture));
            return;
        }
        var passed = _chestRewardItems.FindAll(chest => chest.Object.ActiveSelf && chest.Goal > from && chest.Goal <= to);
        passed.ForEach(static chest => chest.Wait());
        Tweens.Value(milestoneProgress.Object, 0, 1, 0.4f, t =>
        {
            int points = (int)MathF.Round(from + (to - from) * t);
            milestoneProgress.FillAmount = start + (share - start) * t;
            taskPointTxt.Text = points.ToString(CultureInfo.InvariantCulture);
            passed.FindAll(chest => chest.Goal <= points).ForEach(static chest => chest.Pass());
            passed.RemoveAll(chest => chest.Goal <= points);
        }).SetEase(Ease.OutQuad).SetDelay(isKnown && to > from ? Flight : 0).SetUnscaled();
    }

    /// <summary>The fill that ends where a share of the points stands.</summary>
    float FillOf(float share) => share <= 0 ? 0 : share >= 1 ? 1 : (Lead + width * share) / (width + 2 * Lead);

    float ShareOf(int points, List<int> goals, int zero) => isEvenlySpacedMilestoneProgress ? EvenShare(points, goals) : PlainShare(points, goals, zero);

    public static float PlainShare(int points, List<int> goals, int zero) => goals is [.., var last] && last > zero ? Math.Clamp((points - zero) / (float)(last - zero), 0, 1) : 0;

    public static float EvenShare(int points, List<int> goals)
    {
        int next = goals.FindIndex(goal => goal > points), n = goals.Count;
        if (next < 0)
        {
            return 1;
        }
        int before = next == 0 ? 0 : goals[next - 1];
        return next / (float)n + (points - before) / (float)(goals[next] - before) / n;
    }

    /// <summary>A list of chests on their bar, 232 high.</summary>
    /// <param name="blockRewards">Lies over all that comes below.</param>
    public static MilestoneBar Build(EngineObject parent, float x, float y, float w, BlockRewards blockRewards, float chestSize = 142)
    {
        var box = parent.Inset(x, y, w, 232);
        box.Image("ui/common/glow", 84, 82, 250, 250).Colour(0xff9a3a, 0.5f);
        var star = box.Image("Currency/7", 84, 82, 136, 136);
        float width = w - From - 86;
        return box.Object.Add(new MilestoneBar
        {
            iconStar = star.Object,
            taskPointTxt = box.Title("", 84, 176, 150, 60).Colour(Kit.NumberText),
            milestoneProgress = box.Bar("energy", From + width / 2, BarTop + Height / 2, width + 2 * Lead, Height),
            lights = box.Group(w / 2, 116, w, 232, "Lights"),
            blockRewards = blockRewards,
            width = width,
            chestSize = chestSize,
        });
    }
}
