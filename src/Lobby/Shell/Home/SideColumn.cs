namespace AshBastion.Game;

/// <summary>
/// A column of buttons beside the chapter. Those that are shown close ranks; what finds no room waits behind the last place,
/// which opens a drawer and carries the dots of what lies in it.
/// </summary>
public sealed class SideColumn : Component
{
    const int InRail = 4;   // tiles side by side where the window is wide
    const int InRow = 3;
    const float LongName = 200;         // canvas units: in one line its letters would become small
    const float CellWidth = 208, CellHeight = 206, Edge = 30;

    /// <summary>The sixth of a column would lie on what stands beside the start button; a rail has two rows.</summary>
    int room = 5;

    readonly List<Button> buttons = [];
    readonly List<Button> shown = [];

    /// <summary>What lies in the drawer, in its places. Nothing moves up while it is open: a finger on its way would meet another button than the one it was meant for.</summary>
    readonly List<Button> inDrawer = [];
    readonly List<Button> inColumn = [];

    LayoutGroup column = null!;

    // Only a column that can grow long has these.
    Element? drawer;
    Button? more;
    Image? box;

    int state = -1;

    public bool IsOpen => box.OrNone() is { Object.ActiveInHierarchy: true };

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

    /// <summary>Rows in the sky of a wide window, from its corner inward.</summary>
    public static SideColumn BuildRail(SceneObject parent, float x, float y, bool isRight)
    {
        const float Pitch = 188, RowPitch = 196, Tile = 140, Width = (InRail - 1) * Pitch + Tile;
        var place = parent.Group(isRight ? x + Tile / 2 - Width / 2 : x - Tile / 2 + Width / 2, y, Width, Tile, "Rail");
        place.Pivot = new Vector2(0.5f, 1);
        place.Place(place.PlaceInParent.X, y);
        var rows = place.Grid(InRail, Tile, Tile, Pitch - Tile, RowPitch - Tile);
        rows.FromRight = isRight;
        return place.Object.Add(new SideColumn { column = rows, room = 2 * InRail });
    }

    /// <summary>A row that closes ranks toward its right end.</summary>
    public static SideColumn BuildRow(SceneObject parent, float x, float y)
    {
        var place = parent.Group(x, y, 516, 140, "Row");
        var row = place.Row(48, fits: false);
        row.X = Along.End;
        return place.Object.Add(new SideColumn { column = row });
    }

    /// <summary>The drawer lies over both columns, so it is made last.</summary>
    public void BuildDrawer(SceneObject parent, bool opensLeft)
    {
        more = column.Tile("ui/common/icon-more", Texts.Of("home_more"), 70, 70, Toggle).Hidden();
        box = parent.Image("ui/common/panel", opensLeft ? 560 : 520, 985, 700, 460).Wide(opensLeft ? 2136 : 424, 790).Blocks().Hidden().Named("Drawer");
        HangFromTop(box.Element);
        drawer = box.Group(350, Edge + 200, InRow * CellWidth, 400, "More");
        HangFromTop(drawer);
        AfterFit.Add(box, () => box.Element.Height = drawer.Height + 2 * Edge);

        static void HangFromTop(Element element)
        {
            var place = element.PlaceInParent;
            element.Pivot = new Vector2(0.5f, 1);
            element.Place(place.X, place.Y);
        }
    }

    public Button Add(string icon, string name)
    {
        var button = column.Tile(icon, name, 70, 70).Hidden();
        if (Canvas.IsWide && name.Contains(' ') && Kit.TextOf(button) is { } label && label.PreferredWidth > LongName)
        {
            // The rows stand far enough apart for a second line.
            (label.FontSize, label.Wraps, label.Row) = (26, true, TextRow.Top);
            label.Element.Size = new Vector2(182, 66);
            label.Element.Place(70, 124 + 33);
        }
        buttons.Add(button);
        return button;
    }

    /// <summary>What opens the drawer in which this one lies.</summary>
    public Button? DrawerOf(Button button) => inDrawer.Contains(button) ? more : null;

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

    public void Close() => box.OrNone()?.Object.SetActive(false);

    public override void OnDeactivated() => Close();

    public override void LateFrameTick()
    {
        if (more is null || box is null || drawer is null)
        {
            return;
        }
        foreach (var button in inDrawer)
        {
            // Nothing in a closed drawer counts by itself, and an offer ends there, too.
            button.Object.Get<OfferButton>()?.time.FrameTick();
        }
        shown.Clear();
        int now = IsOpen ? 17 : 19;
        foreach (var button in buttons)
        {
            if (button.Object.ActiveSelf)
            {
                shown.Add(button);
                now = now * 31 + button.Object.Id;
            }
        }
        if (now != state)
        {
            state = now;
            Share(more, box, drawer);
        }
        Kit.BadgeOf(more)?.SetActive(inDrawer.Exists(static button => button.Object.ActiveSelf && Kit.BadgeOf(button) is { ActiveSelf: true }));
        // A tap beside the open drawer closes it; one on a button in it has opened that screen.
        if (box.Object.ActiveSelf && Time.Frame > openedAt && (Input.TappedOutside(box.Element) || Panel.Opened.Count > panelsBefore))
        {
            box.Object.SetActive(false);
        }
    }

    void Share(Button more, Image box, Element drawer)
    {
        if (IsOpen)
        {
            inDrawer.AddRange(shown.FindAll(button => !inColumn.Contains(button) && !inDrawer.Contains(button)));
        }
        else
        {
            int free = shown.Count > room ? room - 1 : room;
            inColumn.Clear();
            inDrawer.Clear();
            inColumn.AddRange(shown.Take(free));
            inDrawer.AddRange(shown.Skip(free));
        }
        foreach (var button in inColumn)
        {
            button.Object.SetParent(column.Object);
            button.Object.MoveToLastSibling();
        }
        more.Object.SetActive(inDrawer.Count > 0);
        more.Object.MoveToLastSibling();
        drawer.Height = (inDrawer.Count + InRow - 1) / InRow * CellHeight;
        box.Element.Height = drawer.Height + 2 * Edge;
        for (int i = 0; i < inDrawer.Count; i++)
        {
            inDrawer[i].Object.SetParent(drawer.Object);
            inDrawer[i].Element.Place((i % InRow + 0.5f) * CellWidth, (i / InRow + 0.5f) * CellHeight);
        }
        column.Rebuild();       // it has already looked in this frame: one picture would show the old order
    }
}
