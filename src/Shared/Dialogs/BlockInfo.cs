namespace AshBastion.Game;

/// <summary>Name and description of a reward, shown above its cell until the next touch, key or turn of the wheel, or until another screen opens or closes.</summary>
public sealed class BlockInfo : Component
{
    const float Lift = 0.7f;        // world units over the cell's middle
    const float Overlap = 24;       // canvas units

    public Label itemName = null!, itemDescription = null!;

    /// <summary>Moves sideways, so that it stays on the screen.</summary>
    public Element groupDescription = null!;

    public Element? group, desParent;

    static readonly InputAction move = Actions.Get("Move");

    Panel? screen;
    long shownAt;

    public void OnShow(BaseRewardData data, Vector3 targetPos)
    {
        if (group is not null)
        {
            group.Size = new Vector2(330, 135);
        }
        if (desParent is not null)
        {
            desParent.Size = new Vector2(313, 81);
        }
        float height = Lift;
        if (Focus.IsShown && Focus.Current is { } cell)
        {
            height = Math.Max(height, (cell.Element.Height / 2 - Overlap) * cell.Object.WorldScale.Y);     // the chosen cell's frame lies over everything
        }
        Object.Position = new Vector3(targetPos.X, targetPos.Y + height, Object.Position.Z);
        var place = groupDescription.Object.LocalPosition;
        groupDescription.Object.LocalPosition = place with { X = (int)(targetPos.X / -1.9f) * 85 };
        itemName.Text = Texts.Say(data.name);
        itemDescription.Text = Texts.Say(data.description);
        if (group is not null)
        {
            ToolHelper.ChangeTextWidthAndParent(itemName, group);
            if (desParent is not null)
            {
                desParent.Width = group.Width - 15;
            }
        }
        if (Canvas.IsWide)
        {
            groupDescription.KeepInWindow(12);
        }
        screen = Panel.Opened.LastOrDefault();
        shownAt = Time.Frame;
        Object.SetActive(true);
    }

    public override void FrameTick()
    {
        bool isKeyPressed = Time.Frame > shownAt && (move.WasPressed || Input.PressedKeys.Count + Input.PressedButtons.Count > 0);
        if (isKeyPressed || Input.TouchCount > 0 || Input.WasTurned || screen != Panel.Opened.LastOrDefault())
        {
            Object.SetActive(false);
        }
    }

    public static BlockInfo Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 0, 0, "Tooltip");
        place.Object.SetActive(false);
        var box = place.Image("ui/common/tooltip", 0, -90, 330, 135).Element;
        place.Image("ui/common/tooltip-tail", 0, -4, 72, 56);
        var text = box.Paragraph("", 165, 82, 300, 76, 26).Colour(Kit.PanelFill).Centred();
        return place.Object.Add(new BlockInfo
        {
            groupDescription = box,
            group = box,
            itemName = box.Text("", 165, 28, 300, 32).Colour(Kit.Ink),
            itemDescription = text,
        });
    }
}
