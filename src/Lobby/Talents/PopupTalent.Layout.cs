/*
 * Builds the talent popup in two forms: one with price and button, one with a strip that names the
 * needed level. Make sets the box above a talent's point, MakeCard below a fixed place. Both add
 * the tail to the root first and then call Fill, which relies on that order and reads from the
 * sign of middle which side the tail is on. The fields of the other form stay null.
 */
namespace AshBastion.Game;

public sealed partial class PopupTalent
{
    const float Width = 640, ToTalent = 96, HeaderRoom = 170, LockHeight = 104, LockGap = 8;
    const int Dark = 0x4a3358;

    /// <param name="sells">With price and button.</param>
    public static PopupTalent Make(EngineObject parent, bool sells)
    {
        var root = parent.Group(0, 0, 0, 0, sells ? "PopupTalent" : "PopupTalentInfo");
        root.Image("ui/common/tooltip-tail", 0, -ToTalent + 8);
        // With a button the middle is -96 - 200 = -296, so the box ends 96 above the talent and
        // the tail laps over that edge.
        return Fill(root, sells, -ToTalent - HeightOf(sells) / 2);
    }

    /// <summary>Below a place that it keeps.</summary>
    public static PopupTalent MakeCard(EngineObject parent, bool sells, float x, float top)
    {
        var root = parent.Group(x, top, 0, 0, sells ? "PopupTalent" : "PopupTalentInfo");
        root.Image("ui/common/tooltip-tail-up", 0, -18);
        var card = Fill(root, sells, HeightOf(sells) / 2);
        card.stays = true;
        return card;
    }

    static float HeightOf(bool sells) => sells ? 400 : 250;

    static PopupTalent Fill(Element root, bool sells, float middle)
    {
        root.Object.SetActive(false);
        float height = HeightOf(sells);
        // The bounds grow upwards only. Without a button they are 250 + 282 = 532 high and their
        // middle moves up by 141, which leaves the lower edge at that of the box.
        float above = HeaderRoom + (sells ? 0 : LockHeight + LockGap);
        var popup = new PopupTalent { rectContentBound = root.Group(0, middle - above / 2, 200, height + above, "Bounds") };
        var box = root.Image("ui/common/tooltip", 0, middle, Width, height).Blocks();
        popup.body = box.Element;
        // Children[0] is the tail only while nothing is added to the root before it.
        root.Object.Children[0].MoveToLastSibling();        // the tail lies on the edge of the box
        popup.name = box.Text("", Width / 2, 54, Width - 60, 46).Colour(Dark);
        popup.name.Weight = FontWeight.Black;
        popup.effectChange = box.Text("", Width / 2, 112, Width - 60, 36).Colour(0xc0462a);
        popup.effectChange.Weight = FontWeight.Black;
        popup.description = box.Paragraph("", Width / 2, 184, Width - 70, 90, 29).Centred().Colour(Dark);
        if (sells)
        {
            box.Image("ui/common/pill", 148, 312, 238, 76);
            popup.parent = box.Group(148, 310, 240, 80, "Price");
            var row = popup.parent.Group(120, 40, 240, 80, "Row").Row(5);
            row.X = row.Y = Along.Middle;
            popup.iconCoin = row.Image("Currency/0", 0, 0, 66, 66);
            popup.iconCoin.KeepsProportions = true;
            popup.costText = row.Title("", 0, 0, 160, 34).Left();
            popup.costText.Shrinks = false;
            popup.upLevelBtn = box.Button(ButtonKind.Gold, Texts.Of("btn_learn"), 440, 318, 340, 124, textSize: 46);
            popup.btnPopupTalent = popup.upLevelBtn.Object.Add<BtnPopupTalent>();
        }
        else
        {
            // On the side of the box that has no tail.
            float away = LockGap + LockHeight / 2;
            var strip = box.Inset(Width / 2, middle < 0 ? -away : height + away, Width, LockHeight).Hidden();
            strip.Image("ui/common/lock", 56, LockHeight / 2, 64, 64).KeepsProportions = true;
            // ShowLevelNeeded switches the strip through this label's parent, so the label must
            // stay a direct child of the strip.
            popup.levelNeeded = strip.Paragraph("", 360, LockHeight / 2, 520, LockHeight - 16, 30).Centred().Colour(Kit.NumberText);
        }
        return root.Object.Add(popup);
    }
}
