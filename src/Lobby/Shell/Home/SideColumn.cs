namespace AshBastion.Game;

/// <summary>
/// A column of buttons beside the chapter. Those that are shown close ranks; what finds no room waits behind the last place,
/// which opens a drawer and carries the dots of what lies in it.
/// </summary>
public sealed class SideColumn : Component
{
    const int Room = 5;     // the sixth would lie on what stands beside the start button
    const float CellWidth = 208, CellHeight = 206;

    readonly List<Button> buttons = [];
    readonly List<Button> shown = [];

    LayoutGroup column = null!;

    // Only a column that can grow long has these.
    LayoutGroup? drawer;
    Button? more;
    Image? box;

    int state = -1;

    /// <summary>Panels that were open when the drawer was opened.</summary>
    int panelsBefore;

    /// <summary>Frame in which the drawer was opened: its own tap must not close it.</summary>
    long openedAt;

    public static SideColumn Build(SceneObject parent, float x, float top)
    {
        var place = parent.Group(x, top - 70, 140, 140, "Side");
        place.Pivot = new Vector2(0.5f, 1);
        place.Place(x, top);
        return place.Object.Add(new SideColumn { column = place.Column(40) });
    }

    /// <summary>The drawer lies over both columns, so it is made last.</summary>
    public void BuildDrawer(SceneObject parent, bool opensLeft)
    {
        more = column.Tile("ui/common/icon-more", Texts.Of("home_more"), 70, 70, Toggle).Hidden();
        box = parent.Image("ui/common/panel", opensLeft ? 560 : 520, 985, 700, 460).Blocks().Hidden().Named("Drawer");
        drawer = box.Group(350, 230, 640, 400, "More").Object.Add(new LayoutGroup { Kind = LayoutKind.Grid, CellSize = new Vector2(CellWidth, CellHeight), Columns = 3 });
    }

    public Button Add(string icon, string name)
    {
        var button = column.Tile(icon, name, 70, 70).Hidden();
        buttons.Add(button);
        return button;
    }

    void Toggle()
    {
        if (box is null)
        {
            return;
        }
        box.Object.SetActive(!box.Object.ActiveSelf);
        if (box.Object.ActiveSelf)
        {
            (panelsBefore, openedAt) = (Panel.Opened.Count, Time.Frame);
            box.Object.MoveToLastSibling();
            box.Object.LocalScale = new Vector3(0.8f);
            Tweens.Scale(box.Object, 1, 0.15f).SetEase(Ease.OutBack).SetUnscaled();
        }
    }

    public override void LateFrameTick()
    {
        if (more is null || box is null || drawer is null)
        {
            return;
        }
        shown.Clear();
        int now = 17;
        bool hasDot = false;
        foreach (var button in buttons)
        {
            if (button.Object.ActiveSelf)
            {
                shown.Add(button);
                hasDot |= shown.Count >= Room && Kit.BadgeOf(button) is { ActiveSelf: true };
                now = now * 31 + button.Object.Id;
            }
        }
        if (now != state)
        {
            state = now;
            Share(drawer, more, box);
        }
        Kit.BadgeOf(more)?.SetActive(hasDot && more.Object.ActiveSelf);
        // A tap beside the open drawer closes it; one on a button in it has opened that screen.
        if (box.Object.ActiveSelf && Time.Frame > openedAt && (Input.TappedOutside(box.Element) || Panel.Opened.Count > panelsBefore))
        {
            box.Object.SetActive(false);
        }
    }

    void Share(LayoutGroup drawer, Button more, Image box)
    {
        bool overflows = shown.Count > Room;
        for (int i = 0; i < shown.Count; i++)
        {
            shown[i].Object.SetParent((overflows && i >= Room - 1 ? drawer : column).Object);
        }
        more.Object.SetActive(overflows);
        more.Object.MoveToLastSibling();
        int rows = (Math.Max(1, shown.Count - Room + 1) + 2) / 3;
        box.Element.Height = rows * CellHeight + 60;
        drawer.Element.Height = rows * CellHeight;
        if (!overflows)
        {
            box.Object.SetActive(false);
        }
    }
}
