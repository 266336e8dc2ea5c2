namespace AshBastion.Game;

public sealed partial class EquipmentPanel : ILayout, IWide
{
    const int Columns = 5;
    const float ListWidth = 1020;

    void ILayout.Build()
    {
        if (!Canvas.IsWide)      // else the city goes on behind
        {
            this.Image("ui/gear/background", 540, 960).Blocks();
            this.Group(540, 500, Canvas.Width, 900, "Embers").Object.Add(new Embers());
        }
        BuildGunner();
        BuildSlots();
        atkTxt = Total("Equipments/Icon/Equipment_1110000_0", 392, 552);
        hpTxt = Total("ui/battle/heart", 688, 848);

        techPartBtn = this.Tile("Equipments/IconTechPart/2161000_1", Texts.Of("gear_tech_parts"), 976, 832, size: 104).Wide(1120, 1074).Hidden();

        var frame = this.Image("ui/common/panel", 540, 1450, 1108, 1100).Wide(1932, 696, 1108, 1052).Blocks();
        this.Title(Texts.Of("gear_items"), 130, 958, 160, 46).WideBy(1392, -724).Left();
        countTxt = this.Text("", 300, 961, 160, 33).WideBy(1392, -724).Left().Colour(Kit.QuietText);
        countTxt.Weight = FontWeight.Black;
        sortBtn = this.Button(ButtonKind.Blue, Texts.Say(_sortType.ToString()), 645, 966, 250, 92, textSize: 35).WideBy(1392, -724);
        sortTxt = Kit.TextOf(sortBtn)!;
        unifyBtn = this.Button(ButtonKind.Green, Texts.Of("btn_merge"), 913, 966, 254, 92, textSize: 35).WideBy(1392, -724);
        notiIcon = unifyBtn.Badge(242, 8, 48).Object;
        BuildList();
        frame.Scrolls(content);

        // Above all else, because it flies from a slot over the list.
        var landing = this.Group(540, 1130, 184, 184, "Landing").Wide(1932, 384);
        _equipmentItemPref = EquipmentItem.Make(landing, 92, 92);
        _equipmentItemPref.canvasGroup.BlocksInput = false;
        _equipmentItemPref.Clear();
        gains = GainShow.Make(this);
    }

    void BuildGunner()
    {
        var glow = this.Image("ui/common/glow-rays", 540, 480, 760, 760).Wide(700, 620, 1240, 1240).Named("Glow");
        this.Image("ui/common/pedestal", 540, 714, 430).Wide(700, 892, scale: 560 / 430f);
        var stand = this.Group(548, 694, 10, 10, "Gunner").Wide(710, 867, scale: 560 / 430f);
        var feet = stand.Group(5, 5, 10, 10, "Feet");      // changes its own size
        var figure = feet.Figure("figures/player", 5, 5 - 185, 430);
        characterAnimator = feet.Object.Add(new CharacterPreview { figure = figure, glow = glow });
    }

    void BuildSlots()
    {
        for (int i = 0; i < 6; i++)
        {
            var (x, y) = Canvas.IsWide ? (i < 3 ? 280 : 1120, 340 + 250 * (i % 3)) : (i < 3 ? 132 : 948, 268 + 200 * (i % 3));
            var place = this.Image(Segment.IsMoonlit ? "ui/common/tile-button" : "Equipments/BackgroundRarity/1", x, y, 184, 184).Named("Empty");
            var glyph = place.Image($"Equipments/DesignIcon/NewDesignIcon/{i}", 92, 88, 92, 92);
            glyph.KeepsProportions = true;
            if (Segment.IsMoonlit)
            {
                glyph.Colour(0x273c79);
            }
            else
            {
                place.Colour(0x8a80a8, 0.55f);
                glyph.Colour(0xffffff, 0.35f);
            }
            var slot = EquipmentItem.Make(this, x, y);
            slot.isEquipedItem = true;
            slot._equipmentType = (EquipmentType)i;
            slot.Clear();
            equipedItems.Add(slot);
        }
        gamepadDefaultSelectable = equipedItems[0].button;
    }

    Label Total(string icon, float x, float wideX)
    {
        var label = this.Pill(icon, "0", Canvas.IsWide ? wideX : x, Canvas.IsWide ? 1082 : 840, 260);
        label.FontSize = 42;
        return label;
    }

    void BuildList()
    {
        content = this.Scroll(540, 1382, 1060, 716).Wide(1932, 741, 1060, 898);
        var column = content.Content.Column(25);
        column.X = Along.Middle;
        column.Padding = new Vector4(0, 0, 12, 60);
        equipmentGroup = Cells();
        var designs = Cells();
        designs.Fits = true;
        for (int i = 0; i < 6; i++)
        {
            designItems.Add(DesignItem.Make(designs));
        }
        var materials = Cells();
        materials.Fits = true;
        for (int i = 0; i < 12; i++)
        {
            materialItems.Add(MaterialItem.Make(materials));
        }

        LayoutGroup Cells() => column.Group(0, 0, ListWidth, FirstRow, "Cells").Grid(Columns, 184, 184, RowPitch - 184, RowPitch - 184, fits: false);
    }
}
