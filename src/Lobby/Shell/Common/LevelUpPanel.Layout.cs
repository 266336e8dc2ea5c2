/*
 * Lays out the level-up celebration: a dark cover, turning rays, the level in its hexagon and two
 * rewards. Show fills in the level and the amounts each time.
 */
namespace AshBastion.Game;

public sealed partial class LevelUpPanel : ILayout
{
    void ILayout.Build()
    {
        this.Spans(364, 1610);
        this.Cover(alpha: 0.94f);
        this.WideRays(760);
        // The close button has no picture and is as large as the canvas, so the tap that the
        // caption below asks for need not hit a certain spot.
        closeButton = this.Area(540, 960, Canvas.Width, Canvas.Height);
        var box = this.Group(540, 860, 1000, 1000, "Box");
        box.Object.Add(new GeneralPopupTweener { duration = 0.25f });
        box.Image("ui/common/glow-rays", 500, 400, 900, 900).Object.Add(new Spinning { spin = new Vector3(0, 0, 14) });
        var hex = box.Image("ui/common/level-hex-blue", 500, 400, 300, 318);
        levelText = hex.Title("1", 150, 159, 220, 130);
        box.Ribbon(Texts.Of("account_level_up"), 500, 130, 760);
        descriptionLevelText = box.Title("", 500, 640, 900, 50);
        var rewards = box.Inset(500, 780, 640, 150);
        rewards.Image("Currency/1", 130, 74, 92, 92);
        gemText = rewards.Title("", 268, 74, 150, 46).Left();
        rewards.Image("Currency/6", 400, 74, 92, 92);
        energyText = rewards.Title("", 538, 74, 150, 46).Left();
        this.Caption(Texts.Of("tap_to_continue"), 540, 1590, 700, 40).Object.Add(new Breathing());
    }
}
