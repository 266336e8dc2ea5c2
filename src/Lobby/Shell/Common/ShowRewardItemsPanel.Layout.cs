namespace AshBastion.Game;

public sealed partial class ShowRewardItemsPanel : ILayout
{
    const int Columns = 5, Cells = 20;

    Element area = null!;
    SceneObject rays = null!;

    void ILayout.Build()
    {
        this.Spans(364, 1610);
        this.Cover(alpha: 0.92f);
        closeBtn = closeButton = this.Area(540, 960, Canvas.Width, Canvas.Height);
        this.WideRays(800);
        rays = this.Image("ui/common/glow-rays", 540, 800, 900, 900).Object;
        rays.Add(new Spinning { spin = new Vector3(0, 0, 12) });
        this.Ribbon(Texts.Of("label_rewards"), 540, 470, 760);
        area = this.Group(540, 860, 1040, 800, "Cells");
        for (int i = 0; i < Cells; i++)
        {
            var cell = area.Item();
            cell.Hidden();
            _items.Add(cell);
        }
        this.Caption(Texts.Of("tap_to_continue"), 540, 1590, 700, 40).Object.Add(new Breathing());
        gamepadDefaultSelectable = this.Area(540, 1590, 700, 90, () => closeBtn.Press());      // in the middle lies a reward
    }

    /// <summary>Rows of cells round the middle.</summary>
    void Arrange(int count)
    {
        count = Math.Min(count, Cells);
        int rows = (count + Columns - 1) / Columns;
        for (int i = 0; i < count; i++)
        {
            int row = i / Columns, inRow = Math.Min(Columns, count - row * Columns);
            _items[i].Object.Get<Element>()!.Place(520 + (i % Columns - (inRow - 1) / 2f) * 204, 400 + (row - (rows - 1) / 2f) * 209);
        }
    }
}
