namespace AshBastion.Game;

public sealed partial class DailyRewardsPopup : ILayout
{
    const int Week = 7;
    const float CellWidth = 134, CellHeight = 196;

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("daily_rewards_title"), 1044, 1330, out closeButton);
        var pill = box.Image("ui/common/pill", 522, 138, 560, 62);
        pill.Image("ui/common/timer", 36, 30, 48, 48);
        timeCooldown = Countdown.On(pill.Title("", 304, 30, 470, 30).Colour(Kit.NumberText), static seconds => Texts.Say($"Next reward in: {Countdown.Units(seconds)}"));
        timeCooldown.idle = null;
        var tooltip = BlockRewards.Build(this);
        milestones = MilestoneBar.Build(box, 522, 310, 964, tooltip, 130);
        milestones.zero = static e => e.milestone[0].conditions[0].conditionValue - Lead;
        milestones.taskPointTxt.Element.Place(84, 146);
        milestones.Title(Texts.Say($"{0}\n<size=30>Day").Split('>')[^1], 84, 196, 150, 32).Colour(Kit.NumberText);
        milestones.iconStar.Get<Element>()!.Size = new Vector2(104);
        milestones.iconStar.Get<Element>()!.Place(84, 62);
        // A row is a week, and a chest waits at its end.
        var grid = box.Group(522, 870, Week * (CellWidth + 4), 4 * (CellHeight + 8)).Grid(Week, CellWidth, CellHeight, 4, 8, fits: false);
        _dailyRewardsItems = new(() => MakeDay(grid));
        tooltip.Object.MoveToLastSibling();
    }

    static DailyRewardsItem MakeDay(EngineObject parent)
    {
        var cell = parent.Group(0, 0, CellWidth, CellHeight, "Day");
        var glow = cell.Image("ui/common/glow-rays", CellWidth / 2, CellHeight / 2, 250, 250);
        var face = cell.Image("ui/events/task-row", CellWidth / 2, CellHeight / 2, CellWidth, CellHeight);
        face.BorderScale = 0.6f;
        return cell.Object.Add(new DailyRewardsItem
        {
            glow = glow.Object,
            bg = face,
            number = cell.Title("", CellWidth / 2, 32, 100, 30).Colour(Kit.NumberText),
            item = cell.SmallItem(CellWidth / 2, 114, 112),
            bought = cell.Image("ui/common/check", CellWidth / 2, 112, 76, 76).Object,
        });
    }
}
