/*
 * Offers the player's tech parts in two pop-ups: one picks a part for a given slot, the other
 * shows the whole stock with a filter by type. Both read the gadget list in the login data, sort
 * it by rarity and fill it into cells that a factory builds. A press on a listed part opens its
 * card through the owning TechPartPanel, and the picker's rows hand the chosen part and slot to
 * that same owner, which does the equipping. The owner must therefore set screen before a cell is
 * built. MyPartPanel also writes its sorted full list back to the login data.
 */
namespace AshBastion.Game;

/// <summary>Which part goes into a slot.</summary>
public sealed class EquipGadgetPopup : Panel, ILayout
{
    public TechPartPanel screen = null!;
    public Label nameContent = null!;
    public TabTechPartInfo techPartSelect = null!;

    Cells<TabTechPartInfo> techPartContent = null!;
    ScrollView scrollViewTechPart = null!;
    Label nothing = null!;

    /// <summary>What the tutorial points at.</summary>
    public Image? FirstChoice => Object.ActiveInHierarchy ? FirstRow?.replaceBtn.Face : null;

    /// <summary>The best part that can be put on.</summary>
    TabTechPartInfo? FirstRow => techPartContent.Shown.FirstOrDefault(row => row.replaceBtn.Object.ActiveSelf);

    /// <param name="gadgetSelect">The part that makes room; none for an empty slot.</param>
    public void Show(int type, int slot, Gadget? gadgetSelect)
    {
        bool isReplacing = gadgetSelect is not null;
        string action = isReplacing ? Texts.Of("tech_replace") : Texts.Of("item_equip");
        nameContent.Text = Texts.Say(isReplacing ? "Replace Tech Part" : "Equip Tech Part");
        techPartSelect.Hidden(!isReplacing);
        if (gadgetSelect is not null)
        {
            // Passing false for isEquipped gives this top row the worn mark instead of a button.
            techPartSelect.SetDataTabTechPartInfo(gadgetSelect, false, slot, action);
        }
        // For an empty slot a worn part rules out each owned part with its itemID. For a
        // replacement it rules out only those that share its rarity too: with an Excellent part of
        // itemID 7 in the slot, a Better 7 is offered but a second Excellent 7 is not. The
        // replaced part itself gets in by its _id.
        var choices = Choices(GameDataManager.LoginData.equipmentDataResponse.gadgets, screen.techPartEquipments, type, gadgetSelect);
        // The replaced part is in the list as well, and its row is the one without a button. With
        // an empty slot there is no id to match, so the rows get their buttons.
        techPartContent.Fill(choices, (row, part) => row.SetDataTabTechPartInfo(part, part._id != gadgetSelect?._id, slot, action));
        // The replaced part does not count as a choice, so the notice stays up when it is the only
        // one listed.
        nothing.Hidden(choices.Exists(part => part._id != gadgetSelect?._id));
        // The list always ends at 1330 and begins below the top row if there is one. Replacing
        // gives a height of 980 centred on 840, an empty slot 1210 centred on 725.
        float top = isReplacing ? 350 : 120;
        scrollViewTechPart.Element.Height = 1330 - top;
        scrollViewTechPart.Element.Place(480, (1330 + top) / 2);
        scrollViewTechPart.Offset = Vector2.Zero;
        // Must come after Fill, because FirstRow looks for the first row whose button was left
        // active. As Choices sorts by rarity, that is also the rarest part on offer.
        gamepadDefaultSelectable = FirstRow?.replaceBtn ?? closeButton;
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    /// <summary>
    /// Two parts of a kind do not work together, so an empty slot is offered none that is worn. Who replaces a part sees it among the
    /// others, and also copies of other rarities.
    /// </summary>
    public static List<Gadget> Choices(List<Gadget> owned, List<Gadget?> worn, int type, Gadget? replaced) => [.. owned
        .Where(part => part.itemType == type && (part._id == replaced?._id || !worn.Exists(other => other is not null && other.itemID == part.itemID
            && (replaced is null || other.current_rarity == part.current_rarity))))
        .OrderByDescending(part => part.current_rarity)];

    void ILayout.Build()
    {
        this.Spans(200, 1650);
        defaultCloseBtn = this.Cover().Object.Add(new Button { PressMove = 0 });
        var box = this.Frame(540, 950, 960, 1400);
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        nameContent = box.Ribbon("", 480, 26, 760);
        closeButton = box.CloseButton(926, 30);
        techPartSelect = TabTechPartInfo.Make(box, 480, 220);
        // This size and place last only until Show, which sets both to suit the slot.
        scrollViewTechPart = box.Scroll(480, 700, 900, 1200);
        var column = scrollViewTechPart.Content.Column(16);
        column.X = Along.Middle;
        column.Padding = new Vector4(0, 0, 10, 20);
        // TechPartPanel assigns screen once it has the finished panel, so screen may be read
        // inside this factory but not directly in Build.
        techPartContent = new(() =>
        {
            var row = TabTechPartInfo.Make(column, 0, 0);
            // The row has no part yet when it is built, so the listener reads part and slot from
            // it at the press and gets what was last set.
            row.replaceBtn.AddListener(() => screen.Equip(row.replaceBtn, row.thisTechPartData!, row.slotSelect));
            row.itemTechPart.clicked = screen.OpenCard;
            return row;
        });
        nothing = NoParts(box);
    }

    /// <summary>Stands where a list would.</summary>
    public static Label NoParts(EngineObject box) =>
        box.Paragraph(Texts.Say("No part here yet. Look for some in the daily challenge."), 480, 700, 720, 200, 36).Centred().Colour(Kit.QuietText).Hidden();
}

/// <summary>One part of that list.</summary>
public sealed class TabTechPartInfo : Component
{
    public ItemTechPart itemTechPart = null!;
    public Image iconType = null!;
    public Label typeText = null!, nameText = null!, valueText = null!;
    public Button replaceBtn = null!;
    public Image worn = null!;
    /// <summary>
    /// Null until SetDataTabTechPartInfo first runs; that call sets it together with slotSelect,
    /// and the button's listener relies on the pair matching.
    /// </summary>
    public Gadget? thisTechPartData;
    public int slotSelect;

    /// <param name="isEquipped">It can be put on.</param>
    public void SetDataTabTechPartInfo(Gadget techPartData, bool isEquipped, int slot, string nameBtn)
    {
        (thisTechPartData, slotSelect) = (techPartData, slot);
        itemTechPart.SetDataTechPart(techPartData);
        // The art is numbered from 5: itemType 1 takes icon 5 and itemType 2 takes icon 6, the
        // same two that stand beside the totals on the reactor.
        iconType.Sprite = ArtLibrary.Find($"Equipments/IconTypeTechPart/{techPartData.itemType + 4}");
        typeText.Text = Texts.Say(techPartData.itemType == 1 ? "ATK" : "HP");
        nameText.Text = Texts.Say(techPartData.itemName);
        valueText.Text = $"+{TechPartInfoPopup.BonusOf(techPartData)}";
        // Button and worn mark depend on the same flag, so exactly one of them shows. FirstRow
        // counts on this when it tells choices from the worn part.
        replaceBtn.Hidden(!isEquipped);
        worn.Hidden(isEquipped);
        Kit.TextOf(replaceBtn)!.Text = nameBtn;
    }

    public static TabTechPartInfo Make(EngineObject parent, float x, float y)
    {
        const float Width = 860, Height = 200;
        var inset = parent.Inset(x, y, Width, Height);
        var row = new TabTechPartInfo { itemTechPart = ItemTechPart.Make(inset, 108, 98, 164) };
        row.nameText = inset.Title("", 400, 58, 380, 36).Left();
        row.iconType = inset.Image(null, 240, 130, 56, 56);
        row.iconType.KeepsProportions = true;
        row.typeText = inset.Title("", 349, 130, 140, 32).Left().Colour(Kit.QuietText);
        row.valueText = inset.Title("", 496, 130, 130, 42).Left().Colour(Kit.GoodText);
        row.replaceBtn = inset.Button(ButtonKind.Green, "-", 712, 100, 250, 120, textSize: 40);
        // Overlaps the place of the button, which works because the two are not shown together.
        row.worn = MergeCell.WornMark(inset, 772, 100, 84);
        return inset.Object.Add(row);
    }
}

/// <summary>All parts that the player owns.</summary>
public sealed class MyPartPanel : Panel, ILayout
{
    const int Columns = 4;

    public TechPartPanel screen = null!;

    /// <summary>
    /// The index of a button is the type it filters by, so the order must stay all, attack,
    /// defence.
    /// </summary>
    readonly List<TabButton> filters = [];
    Cells<ItemTechPart> contentTechPart = null!;
    Label nothing = null!;
    ScrollView view = null!;

    /// <summary>
    /// The default selection depends on the cells, which exist only after LoadGadget. That is why a
    /// gamepad's selection is made here at the end, and not left to base.Show.
    /// </summary>
    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadGadget(0);
        gamepadDefaultSelectable = contentTechPart.Shown.FirstOrDefault()?.thisBtn ?? closeButton;
        if (Input.HasPad)
        {
            SelectDefault();
        }
    }

    /// <param name="type">0 all, 1 attack, 2 defence.</param>
    public void LoadGadget(int type)
    {
        // Type 0 lets each part through. The sort is stable, so parts of equal rarity keep the
        // order they had in the login data.
        List<Gadget> parts = [.. GameDataManager.LoginData.equipmentDataResponse.gadgets.Where(part => type == 0 || part.itemType == type).OrderByDescending(part => part.current_rarity)];
        // Only the full list may be written back; a filtered one would drop the parts of the other
        // type from the login data.
        if (type == 0)
        {
            GameDataManager.LoginData.equipmentDataResponse.gadgets = parts;       // the merge lists them as they were seen here
        }
        contentTechPart.Fill(parts, (cell, part) => cell.SetDataTechPart(part));
        nothing.Hidden(parts.Count > 0);
        view.Offset = Vector2.Zero;
        for (int i = 0; i < filters.Count; i++)
        {
            filters[i].IsOn = i == type;
        }
    }

    void ILayout.Build()
    {
        this.Spans(200, 1650);
        defaultCloseBtn = this.Cover().Object.Add(new Button { PressMove = 0 });
        var box = this.Frame(540, 950, 960, 1400);
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        box.Ribbon(Texts.Of("tech_my_parts"), 480, 26, 760);
        closeButton = box.CloseButton(926, 30);
        string[] names = ["All", "ATK", "DEF"];
        for (int i = 0; i < names.Length; i++)
        {
            // Each listener needs its own copy, since a captured loop variable would have reached
            // 3 by the time a button is pressed.
            int type = i;
            filters.Add(new TabButton(box, Texts.Say(names[i]), 190 + 290 * i, 170, () => LoadGadget(type)));
        }
        view = box.Scroll(480, 790, 900, 1080);
        var grid = view.Content.Grid(Columns, 200, 200, 20, 20);
        grid.X = Along.Middle;
        grid.Padding = new Vector4(0, 0, 12, 20);
        contentTechPart = new(() =>
        {
            var cell = ItemTechPart.Make(grid, 0, 0, 200);
            cell.clicked = screen.OpenCard;
            return cell;
        });
        nothing = EquipGadgetPopup.NoParts(box);
    }

    /// <summary>Blue while its list is shown, grey otherwise.</summary>
    sealed class TabButton
    {
        readonly Button button;

        public TabButton(EngineObject parent, string text, float x, float y, Action chosen) => button = parent.Button(ButtonKind.Blue, text, x, y, 270, 104, chosen, 40);

        /// <summary>
        /// Changes only the picture. The button can still be pressed while on, and then loads its
        /// list again from the top.
        /// </summary>
        public bool IsOn { set => button.Face!.Sprite = ArtLibrary.Find(value ? "ui/common/button-blue" : "ui/common/button-grey"); }
    }
}
