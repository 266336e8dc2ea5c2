/*
 * Builds one tab of the lobby's bottom bar: its touch area, icon, lock sign, two captions and
 * badge. The component is added to its object only at the end, when its fields are filled, because
 * OnCreated reads the icon's sprite and sets the lock sign and the badge.
 */
namespace AshBastion.Game;

public sealed partial class BottomTab
{
    /// <summary>The icon's places are counted from here: so high above the lower edge.</summary>
    const float Foot = 10;

    public static BottomTab Build(EngineObject parent, string name, string picture, TutorialStep step, Panel? panel, float x, float width)
    {
        var place = parent.Group(x, 116, width, 184, name);
        var tab = new BottomTab { stepToUnlockTab = step, _panel = panel, lockedIcon = ArtLibrary.Find($"ui/home/tab-{picture}-locked") };
        tab.plate = place.Image("ui/common/tab-on", width / 2, 66, 248, 236).Hidden();
        tab._button = place.Area(width / 2, 92, width, 184);
        tab._button.PressMove = 0;
        tab._button.Outline = tab.plate.Element;

        // The foot lies at 174 and the icon 90 above it, at 84. That is the normalPlace to which
        // IsActive moves the icon back, and the 0.9 below is its scale at rest.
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
