namespace AshBastion.Game;

public sealed partial class PatrolPanel : ILayout, IWide
{
    void ILayout.Build()
    {
        this.Veil(0.78f);
        // In a wide window the scene stands left, and right what it brings.
        var box = this.Frame(540, 957, 1020, 1486).Wide(1280, 740, 2040, 824);
        box.Object.Add(new GeneralPopupTweener { duration = 0.25f });
        // Numbers are read off the screen; the frame begins at 30, 214.
        var place = box.Group(540 - 30, 960 - 214, Canvas.Width, Canvas.Height, "Content").Wide(1020, 392, Canvas.WideWidth, Canvas.WideHeight);

        scene = PatrolScene.Make(place, 540, 577, 956, 590).WideBy(230, 130);
        var clock = place.Image("ui/common/pill", 540, 872, 580, 88).WideBy(230, 130);
        clock.Image("ui/common/icon-patrol", 34, 38, 104, 104).Object.Add(new Swaying());
        timePatrolText = clock.Title("", 320, 42, 430, 38);
        hourlyGoldBonusText = Rate("Currency/0", 300);
        hourlyExpBonusText = Rate("Currency/8", 780);

        place.Inset(540, 1249, 956, 346).WideBy(1250, -520);
        place.Title(Texts.Of("patrol_loot"), 540, 1134, 800, 38).WideBy(1250, -520).Colour(Kit.QuietText);
        var found = place.Group(540, 960, Canvas.Width, Canvas.Height, "Found").WideBy(1250, -520);
        loot = PatrolLoot.Make(found, 190, 1286, 218, 233);

        quickEarningsBtn = place.Button(ButtonKind.Blue, Texts.Of("patrol_quick"), 276, 1548, 400, 152, textSize: 42).WideBy(1250, -534);
        quickEarningsBtn.Image("Currency/6", 56, 66, 76, 76);
        Kit.TextOf(quickEarningsBtn)!.Element.Place(234, 66);
        Kit.TextOf(quickEarningsBtn)!.Element.Width = 264;
        claimBtn = place.Button(ButtonKind.Green, Texts.Of("btn_claim"), 752, 1548, 512, 176, textSize: 78).WideBy(1250, -534);
        claimBtn.Badge(492, 12);

        place.Ribbon(Texts.Of("home_patrol"), Canvas.IsWide ? 1280 : 540, Canvas.IsWide ? 342 : 212, 640, 70);
        closeButton = place.CloseButton(1004, 232, 96).Wide(2260, 362);
        gamepadDefaultSelectable = claimBtn;
        popupQuickPatrol = this.Panel<PopupQuickPatrol>();

        Label Rate(string icon, float x)
        {
            var inset = place.Inset(x, 998, 436, 108).WideBy(1250, -520);
            inset.Image(icon, 66, 54, 92, 92).KeepsProportions = true;
            return inset.Title("", 270, 52, 290, 54).Colour(Kit.NumberText);
        }
    }

    /// <summary>Until quick patrols are known, the claim has the row for itself.</summary>
    void PlaceButtons(bool hasQuick)
    {
        quickEarningsBtn.Hidden(!hasQuick);
        var face = claimBtn.Face!.Element;
        face.Width = hasQuick ? 512 : 760;
        var (x, y) = Canvas.IsWide ? (1250, 1014) : (0, 1548);
        face.Place(x + (hasQuick ? 752 : 540), y);
        Kit.TextOf(claimBtn)!.Element.Place(face.Width / 2, 78);
        Kit.BadgeOf(claimBtn)!.Get<Element>()!.Place(face.Width - 20, 12);
    }
}

/// <summary>Hangs and swings a little.</summary>
public sealed class Swaying : Component
{
    const float Period = 2.4f;      // seconds

    public float degrees = 4;

    public override void FrameTick() => Object.LocalRotation = degrees * MathF.Sin((float)(Time.Real % Period) / Period * MathF.Tau);
}
