/*
 * Builds the bar at the lower edge of the lobby: first the wall and the bar's pictures, then one
 * tab for each row of the table, and last the group itself, which by then holds its tabs.
 */
namespace AshBastion.Game;

public sealed partial class BottomTabGroup
{
    /// <summary>
    /// The order must match the constants Shop to Evolve, since the group finds its tabs in the
    /// list by those numbers.
    /// </summary>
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
        // Each row reads panels at its own index, so a missing screen needs a null in its place; a
        // shorter array throws.
        for (int i = 0; i < tabs.Length; i++)
        {
            // Half a width is added to reach the tab's middle: tab 2 stands at 2.5 widths, the
            // centre of the bar.
            group._bottomTabs.Add(BottomTab.Build(bar, tabs[i].Name, tabs[i].Picture, tabs[i].Step, panels[i], (i + 0.5f) * Width, Width));
        }
        return bar.Object.Add(group);
    }
}
