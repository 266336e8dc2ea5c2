namespace AshBastion.Game;

public sealed partial class ShowRewardItemsPanel : ILayout
{
    const int Columns = 5;
    const float Pitch = 209, Top = 546, Shown = 980, Middle = 860;      // canvas units; the rows have room between the ribbon and the last line

    ScrollView view = null!;
    Mask edges = null!;

    void ILayout.Build()
    {
        this.Spans(364, 1610);
        this.Cover(alpha: 0.92f);
        this.WideRays(Middle);
        this.Image("ui/common/glow-rays", 540, Middle, 900, 900).Object.Add(new Spinning { spin = new Vector3(0, 0, 12) });
        closeBtn = closeButton = this.Area(540, 960, Canvas.Width, Canvas.Height);
        view = closeBtn.Scroll(540, Top + Shown / 2, Canvas.Width, Shown);      // in the button: a click between the cells closes, too
        edges = view.Object.Get<Mask>()!;
        this.Ribbon(Texts.Of("label_rewards"), 540, 470, 760);
        this.Caption(Texts.Of("tap_to_continue"), 540, 1590, 700, 40).Object.Add(new Breathing());
        gamepadDefaultSelectable = this.Area(540, 1590, 700, 90, () => closeBtn.Press());      // in the middle lies a reward
    }

    /// <summary>Rows of cells round the middle; many rows scroll.</summary>
    void Arrange(int count)
    {
        int rows = (count + Columns - 1) / Columns;
        float first = Math.Max(Pitch / 2, Middle - Top - (rows - 1) / 2f * Pitch);
        view.Enabled = edges.Enabled = rows * Pitch > Shown;
        view.ContentElement.Size = new Vector2(Canvas.Width, Math.Max(Shown, rows * Pitch));
        view.Offset = Vector2.Zero;
        for (int i = 0; i < count; i++)
        {
            int row = i / Columns, inRow = Math.Min(Columns, count - row * Columns);
            _items[i].Object.Get<Element>()!.Place(540 + (i % Columns - (inRow - 1) / 2f) * 204, first + row * Pitch);
        }
    }

    /// <summary>Nobody must scroll to see what comes. Who has gone back to look at something stays there.</summary>
    void ShowRow(int row)
    {
        float end = (row + 1) * Pitch - Shown;
        if (view.Offset.Y < end && view.Offset.Y > end - 1.5f * Pitch && !view.IsDragged)
        {
            view.GlideTo(new Vector2(0, end), 0.2f);
        }
    }
}
