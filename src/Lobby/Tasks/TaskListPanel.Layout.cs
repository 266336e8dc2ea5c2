namespace AshBastion.Game;

public abstract partial class TaskListPanel
{
    const float Bottom = 1920, PanelTop = 580;

    Element window = null!;
    SceneObject clock = null!;

    /// <param name="picture">Stands in the head.</param>
    /// <param name="tabs">Icon, if any, and name.</param>
    protected void Build(string picture, IReadOnlyList<(string? Icon, string Name)> tabs)
    {
        this.Backdrop();
        // In a wide window the head stands left, with the chests, and the list right.
        var head = this.Group(540, 330, 1080, 660, "Head").Wide(1280, 720, Canvas.WideWidth, Canvas.WideHeight);
        head.Image("ui/common/rays", 226, 386, 2000, 2000).Wide(668, 480).Colour(0xffe08a, 0.34f).Object.Add(new Spinning { spin = new Vector3(0, 0, 4) });
        head.Image(picture, 222, 326, 316, 316).Wide(668, 470, 600, 600);
        titleTxt = Canvas.IsWide ? head.Ribbon("", 668, 826, 760, 66) : head.Ribbon("", 688, 250, 640, 66);
        var pill = head.Image("ui/common/pill", 700, 352, 520, 62).Wide(668, 938);
        pill.Image("ui/common/timer", 36, 30, 48, 48);
        clock = pill.Object;
        timeCooldownTxt = pill.Title("", 284, 30, 430, 32).Colour(Kit.NumberText);
        countdown = Countdown.On(timeCooldownTxt);
        countdown.idle = null;

        var body = this.Group(540, 960, 1080, 1920, "Body").WideBy(1310, -304);
        body.Object.Add(new Rising());
        float pitch = 1038f / tabs.Count;
        for (int i = 0; i < tabs.Count; i++)
        {
            _tabItems.Add(MakeTab(body, tabs[i].Icon, tabs[i].Name, 26 + pitch * (i + 0.5f) - 5, 529, pitch - 10));
        }
        var frame = body.Frame(540, PanelTop + 700, 1100, 1400).Wide(540, 1148, 1100, 1136);
        var tooltip = BlockRewards.Build(this);
        milestones = Canvas.IsWide ? MilestoneBar.Build(head, 668, 1156, 1024, tooltip) : MilestoneBar.Build(body, 540, 730, 1024, tooltip);
        var scroll = body.Scroll(540, 1380, 1044, 1060);
        window = scroll.Element;
        frame.Scrolls(scroll);
        rows = scroll.Object.Add(new RecyclingList { Source = this, Spacing = 10, Padding = 10 });
        body.ListEnd();
        tooltip.Object.MoveToLastSibling();
        closeButton = this.CloseButton(1010, 196, 88).Wide(2442, 224);
        gamepadDefaultSelectable = _tabItems[0]._button;
    }

    protected virtual TabItem MakeTab(EngineObject parent, string? icon, string name, float x, float y, float w) => EventTab.Build(parent, icon, name, x, y, w, new TabItem());

    void StretchList(bool hasChests)
    {
        var (top, bottom) = Canvas.IsWide ? (606, 1694) : (hasChests ? 852 : 606, Bottom);
        window.Height = bottom - top;
        window.Place(540, (top + bottom) / 2);
    }
}

/// <summary>A tab on the upper edge of a panel. Built before the panel, so that its foot lies behind the edge.</summary>
public static class EventTab
{
    const float Height = 150, TextSize = 38;

    public static T Build<T>(EngineObject parent, string? icon, string name, float x, float y, float w, T tab) where T : TabItem
    {
        var button = parent.Area(x, y, w, Height);
        button.Object.Name = name;
        button.Image("ui/events/tab", w / 2, Height / 2 + 8, w, Height);
        var on = button.Image("ui/events/tab-on", w / 2, Height / 2, w, Height + 6);
        if (icon is not null)
        {
            tab.icon = button.Image(icon, 0, 0);
            tab.icon.KeepsProportions = true;
        }
        button.Title(name, w / 2, 78, w, TextSize);
        tab._button = button;
        tab.activeImg = on.Hidden();
        tab.notiImg = button.Badge(w - 10, 18, 54);
        button.Object.Add(tab);
        Arrange(tab);
        return tab;
    }

    /// <summary>Icon and name stand together in the middle; those of the chosen tab are larger. Call it when one of them has changed.</summary>
    public static void Arrange(TabItem tab)
    {
        var name = Kit.TextOf(tab)!;
        bool isOn = tab.IsActive;
        float w = tab._button.Element.Width, middle = isOn ? 74 : 82;
        float icon = tab.icon is null ? 0 : isOn ? 84 : 66, gap = icon > 0 ? 10 : 0;
        name.FontSize = isOn ? TextSize * 1.13f : TextSize * 0.95f;
        name.Colour(isOn ? 0xffffff : Kit.QuietText);
        if (icon > 0 && name.PreferredWidth > w - icon - 54)
        {
            (icon, gap) = (54, 4);      // long names need the room
            name.FontSize = TextSize * 0.95f;
        }
        float room = w - (icon > 0 ? 44 : 48) - icon - gap;
        float text = Math.Min(name.PreferredWidth + 8, room), left = (w - icon - gap - text) / 2;
        name.Element.Width = text;
        name.Element.Place(left + icon + gap + text / 2, middle);
        if (tab.icon is { } picture)
        {
            picture.Element.Size = new Vector2(icon);
            picture.Element.Place(left + icon / 2, middle - 2);
            picture.Alpha = isOn ? 1 : 0.8f;
        }
    }
}

/// <summary>The ground of a screen that lets nothing of the home screen through. Beside the canvas a wide window goes on showing its scene.</summary>
public sealed class Backdrop : Component
{
    /// <summary>One of these screens may open before the last one has closed.</summary>
    static int shown;

    public static bool IsShown => shown > 0;

    static Backdrop() => World.WasReset += () =>
    {
        shown = 0;
        Canvas.Covered.Clear();
    };

    public override void OnActivated()
    {
        shown++;
        var lobby = TitleScreenController.instance!;
        Canvas.Covered.UnionWith([lobby.modeSelectPanel!.Object, lobby.bottomTabGroup.Object]);
        Canvas.Covered.UnionWith(((Component?[])[lobby.shopPanel, lobby.equipmentPanel, lobby.talentPanel, lobby.trialsPanel, lobby.buySMCRework]).Where(static tab => tab.Alive()).Select(static tab => tab!.Object));
    }

    public override void OnDeactivated()
    {
        if (--shown == 0)
        {
            Canvas.Covered.Clear();
        }
    }
}

/// <summary>Comes from a little below each time it is shown.</summary>
public sealed class Rising : Component
{
    float home;

    public override void OnCreated() => home = Object.LocalPosition.Y;

    public override void OnActivated()
    {
        Object.LocalPosition = Object.LocalPosition with { Y = home - 80 };
        Tweens.MoveLocalY(Object, home, 0.2f).SetEase(Ease.OutCubic).SetUnscaled();
    }
}
