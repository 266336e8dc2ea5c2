using System.Globalization;

namespace AshBastion.Game;

/// <summary>Points that an event's tasks have given, on the way to its chests.</summary>
public sealed class MilestoneBar : Component
{
    const float From = 208, Height = 52;

    public SceneObject iconStar = null!;
    public Label taskPointTxt = null!;
    public Image milestoneProgress = null!;
    public BlockRewards blockRewards = null!;

    /// <summary>Chests stand at equal distances, whatever they cost. Otherwise where the bar is when their points are reached.</summary>
    public bool isEvenlySpacedMilestoneProgress;

    /// <summary>Points where the bar begins.</summary>
    public Func<EventData, int> zero = static _ => 0;

    readonly List<ChestRewardItem> _chestRewardItems = [];
    float width, chestSize;
    int shownPoints = -1;
    string shownEvent = "";

    public IReadOnlyList<ChestRewardItem> Chests => _chestRewardItems;

    public void Draw(EventData e)
    {
        var goals = e.milestone.ConvertAll(task => task.conditions[0].conditionValue);
        for (int i = 0; i < goals.Count; i++)
        {
            float rank = goals.Count > 1 ? i / (goals.Count - 1f) : 1;
            if (i == _chestRewardItems.Count)
            {
                _chestRewardItems.Add(ChestRewardItem.Build(this, 0, 124, chestSize * (0.78f + 0.22f * rank)));
            }
            var chest = _chestRewardItems[i];
            var place = chest.Object.Get<Element>()!;
            place.Place(From + width * ShareOf(goals[i], goals, zero(e)), place.PlaceInParent.Y);
            chest.SetData(e.milestone[i], Goals.KeyOf(e, e.milestone[i]), blockRewards, 1 + (int)MathF.Round(4 * rank));
        }
        for (int i = 0; i < _chestRewardItems.Count; i++)
        {
            _chestRewardItems[i].Object.SetActive(i < goals.Count);
        }
        Grow(e, ShareOf(e.taskPoint, goals, zero(e)));
    }

    /// <summary>New points are counted up before the player's eyes.</summary>
    void Grow(EventData e, float share)
    {
        int from = shownEvent == e.dataId ? shownPoints : 0, to = e.taskPoint;
        (shownEvent, shownPoints) = (e.dataId, to);
        float start = from == 0 ? 0 : milestoneProgress.FillAmount;
        Tweens.Cancel(milestoneProgress.Object);
        if (from == to)
        {
            (milestoneProgress.FillAmount, taskPointTxt.Text) = (share, to.ToString(CultureInfo.InvariantCulture));
            return;
        }
        Tweens.Value(milestoneProgress.Object, 0, 1, 0.4f, t =>
        {
            milestoneProgress.FillAmount = start + (share - start) * t;
            taskPointTxt.Text = ((int)MathF.Round(from + (to - from) * t)).ToString(CultureInfo.InvariantCulture);
        }).SetEase(Ease.OutQuad).SetUnscaled();
    }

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
        var star = box.Image("Currency/7", 84, 82, 136, 136);
        float width = w - From - 86;
        return box.Object.Add(new MilestoneBar
        {
            iconStar = star.Object,
            taskPointTxt = box.Title("", 84, 176, 150, 60).Colour(Kit.NumberText),
            // The frame's edge lies outside of the way that the points measure.
            milestoneProgress = box.Bar("energy", From + width / 2, 158, width + 2 * Height * 0.167f, Height),
            blockRewards = blockRewards,
            width = width,
            chestSize = chestSize,
        });
    }
}
