namespace AshBastion.Game;

public sealed partial class BottomTabGroup
{
    static readonly (string Name, string Picture, TutorialStep Step)[] tabs =
    [
        ("Shop", "shop", TutorialStep.UnlockShop), ("Gear", "gear", TutorialStep.UnlockEquipment), ("Battle", "home", TutorialStep.None),
        ("Trials", "trials", TutorialStep.UnlockTrials), ("Evolve", "evolve", TutorialStep.UnlockEvolve),
    ];

    /// <param name="panels">In the order of the tabs; none where there is no such screen.</param>
    public static BottomTabGroup Build(EngineObject parent, params Panel?[] panels)
    {
        const float Width = Canvas.Width / 5;
        var bar = parent.Group(Canvas.Width / 2, 1816, Canvas.Width, 208, "Tabs").Wide(Canvas.WideWidth / 2, 1336, keeps: Edge.Bottom);
        // The wall that bears it, where the window is taller than the canvas.
        bar.Plate(Canvas.Width / 2, 208 + 1700, Canvas.Width, 1800, 0x1a1230);
        bar.Image("ui/home/tall-wall", Canvas.Width / 2, 208 + 450).Object.Add(new OnlyInTall());
        bar.Image("ui/common/tabbar", Canvas.Width / 2, 104, Canvas.Width, 208).Blocks();
        if (Canvas.IsWide)
        {
            bar.Image("ui/wide/tabbar-pier", -32, 96, 120, 216);
            bar.Image("ui/wide/tabbar-pier", Canvas.Width + 32, 96, 120, 216).Object.LocalScale = new Vector3(-1, 1, 1);
        }
        var group = new BottomTabGroup();
        for (int i = 0; i < tabs.Length; i++)
        {
            group._bottomTabs.Add(BottomTab.Build(bar, tabs[i].Name, tabs[i].Picture, tabs[i].Step, panels[i], (i + 0.5f) * Width, Width));
        }
        return bar.Object.Add(group);
    }
}

public sealed partial class BottomTab
{
    /// <summary>The icon's places are counted from here: so high above the lower edge.</summary>
    const float Foot = 32;

    public static BottomTab Build(EngineObject parent, string name, string picture, TutorialStep step, Panel? panel, float x, float width)
    {
        var place = parent.Group(x, 116, width, 184, name);
        var tab = new BottomTab { stepToUnlockTab = step, _panel = panel, lockedIcon = ArtLibrary.Find($"ui/home/tab-{picture}-locked") };
        tab.plate = place.Image("ui/common/tab-on", width / 2, 66, 248, 236).Hidden();
        tab._button = place.Area(width / 2, 92, width, 184);
        tab._button.PressMove = 0;
        tab._button.Outline = tab.plate.Element;

        var foot = tab._button.Group(width / 2, 184 - Foot, 0, 0, "Foot");
        tab.icon = foot.Image("ui/common/tab-" + picture, 0, -90, 84, 84);
        tab.icon.KeepsProportions = true;
        tab.icon.Object.LocalScale = new Vector3(0.9f);
        tab.lockSign = tab.icon.Image("UI_icon_lock_main", 62, 62, 48, 48).Object;
        tab.quietName = place.Caption(Texts.Of("tab_" + name.ToLowerInvariant()), width / 2, 142, width - 12, 28).Colour(Kit.QuietText);
        tab.tabName = place.Title(Texts.Of("tab_" + name.ToLowerInvariant()), width / 2, 142, width - 8, 38).Hidden();
        tab.notiImg = place.Image("ui/home/badge-default", width - 44, 22, 50, 50).Named("Badge").Hidden();
        return place.Object.Add(tab);
    }
}
