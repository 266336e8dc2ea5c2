/*
 * Asks for confirmation before a pack of the daily shop is bought. The caller hands SetData the
 * pack, its price and a buy action; SetData fills either the gear view or the plain one, lets
 * Arrange fit the frame and shows the popup. A press on the gold button hides it and runs the buy
 * action if ShopItem.CheckPrice does not object. Build makes both views in one frame, where they
 * share title, price and buttons.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>A pack of the daily shop, before it is paid. Gear shows what it can do.</summary>
public sealed partial class ShopDailyConfirmPopup : Panel
{
    public Button _button = null!;
    public BasicItem _item = null!, _equipmentItem = null!;
    public Label rarityTxt = null!, itemNameTxt = null!, itemDescriptionTxt = null!, levelTxt = null!, mainStatTxt = null!, quantityTxt = null!;
    public List<EquipmentSkillDescription> _skillDescriptions = [];
    public SceneObject atkImg = null!, hpImg = null!, equipmentGroup = null!, designGroup = null!;
    public ShopPriceValue _priceValue = null!;

    Action<Button>? buy;
    PriceData price = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        _button.AddListener(OnBuyPack);
    }

    /// <param name="price">The one that it shows is the one that it takes.</param>
    /// <param name="buy">Pays and claims; it gets the button that was pressed.</param>
    public void SetData(GroupItemData pack, PriceData price, Action<Button> buy)
    {
        (this.price, this.buy) = (price, buy);
        // Just the first reward is shown, and a pack without one fails here.
        var reward = pack.rewards[0];
        // DrawGear reads baseDatas[0], so equipment without base data has to go to the plain view.
        bool isGear = reward.type == ResourceType.Equipment && reward.baseDatas is { Count: > 0 };
        itemNameTxt.Text = Texts.Say(reward.name);
        equipmentGroup.SetActive(isGear);
        designGroup.SetActive(!isGear);
        if (isGear)
        {
            DrawGear(reward);
        }
        else
        {
            // Equipment that gets here has no base data. It and gadgets show their description in
            // place of a count; other rewards show the amount, such as x50.
            bool isLot = reward.type is ResourceType.Equipment or ResourceType.Gadget;
            quantityTxt.Text = isLot ? Texts.Say(reward.description) : $"x{reward.value}";
            _item.SetData(reward, activeOnSetData: true, isRandomTechPart: reward.type == ResourceType.Gadget);
            DailyShopItem.DrawUnknown(_item, reward);
            _item.valueTxt.Hidden(!isLot);      // it stands below
        }
        _priceValue.SetData(price, true);
        // Comes after the views are filled, because the height for gear depends on which skill
        // lines are active and how tall they are.
        Arrange(isGear);
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    void DrawGear(BaseRewardData gear)
    {
        _equipmentItem.SetData(gear, activeOnSetData: true);
        rarityTxt.Text = GameDataManager.Instance!.GetRichTextWithRarity(gear.currentRarity);
        levelTxt.Text = Texts.Say($"Level {gear.currentLevel}");
        itemDescriptionTxt.Text = Texts.Say(gear.description);
        var stat = gear.baseDatas[0];
        atkImg.SetActive(stat.type == StatType.BulletDamage);
        hpImg.SetActive(stat.type == StatType.MaxHP);
        // Base value plus the first level bonus, or plus 0 without one: 120 and 15 give +135.
        mainStatTxt.Text = string.Create(CultureInfo.InvariantCulture, $"+{stat.value + (gear.levelBonus?.FirstOrDefault()?.value ?? 0)}");
        int rarity = LoadResourcesController.GetIndexRarity((int)gear.currentRarity);
        for (int i = 0; i < _skillDescriptions.Count; i++)
        {
            // Line i opens at rarity index i + 2. With index 3 the first two lines are open and
            // the rest locked. A line without an effect gets the default value instead of failing.
            _skillDescriptions[i].SetData(gear.equipmentEffectDescriptions?.ElementAtOrDefault(i), isLocked: rarity < i + 2);
        }
        // Arrange measures these lines next, through LinesHeight, so the column has to be laid out
        // by then.
        lines.Rebuild();
    }

    public void OnBuyPack()
    {
        Hide();
        // A true result stops the purchase: buy runs only on false. The popup is hidden either
        // way.
        if (!ShopItem.CheckPrice(price))
        {
            buy?.Invoke(_button);
        }
    }
}

public sealed partial class ShopDailyConfirmPopup : ILayout
{
    const float Zoom = 1.22f;       // of the lines, which are made for the gear's own screen
    const float LinesTop = 426, Gap = 10;

    /// <summary>
    /// Build makes one skill line for each, in this order. DrawGear locks the lines by their
    /// position, so a change here must fit its i + 2.
    /// </summary>
    static readonly Rarity[] openedBy = [Rarity.Good, Rarity.Better, Rarity.Excellent, Rarity.Epic, Rarity.Legend];

    LayoutGroup lines = null!;
    Element box = null!, ribbon = null!;

    void ILayout.Build()
    {
        this.Spans(394, 1554);
        Popups.Ground(this, 886).Colour(0x329bfe, 0.4f);
        var frame = Popups.Frame(this, 960, 860, 800, out itemNameTxt);
        (box, ribbon) = (frame.Element, itemNameTxt.Object.Parent!.Get<Element>()!);

        var plain = frame.Group(430, 400, 860, 800, "Plain");
        designGroup = plain.Object;
        Popups.Light(plain).Colour(0x329bfe, 0.5f);
        _item = plain.Item(430, 326, 320);
        quantityTxt = plain.Paragraph("", 430, 626, 760, 120, 50).Centred().Outlined();

        var gear = frame.Group(430, 560, 860, 1120, "Gear");
        equipmentGroup = gear.Object;
        _equipmentItem = gear.Item(160, 270, 270);
        rarityTxt = gear.Title("", 480, 172, 340, 52).Left();
        levelTxt = gear.Title("", 700, 176, 220, 38).Right().Colour(Kit.QuietText);
        var stat = gear.Inset(566, 262, 508, 92);
        atkImg = Sign(stat, "Equipments/Icon/Equipment_1110000_0");
        hpImg = Sign(stat, "ui/battle/heart");
        mainStatTxt = stat.Title("", 380, 45, 200, 52).Right().Colour(Kit.GoodText);
        itemDescriptionTxt = gear.Paragraph("", 566, 366, 508, 88, 30).Left().Colour(Kit.QuietText);
        // The group is scaled by Zoom, so its width is divided by it and comes out as 800 again.
        // Half its height of 400, scaled, is added to LinesTop, which keeps the upper edge at
        // LinesTop.
        var powers = gear.Group(430, LinesTop + 200 * Zoom, 800 / Zoom, 400, "Powers");
        powers.Object.LocalScale = new Vector3(Zoom);
        lines = powers.Column(Gap, fits: false);
        foreach (var rarity in openedBy)
        {
            _skillDescriptions.Add(EquipmentSkillDescription.Make(powers, 800 / Zoom, rarity));
        }

        closeButton = frame.CloseButton(822, 140);
        _button = frame.Button(ButtonKind.Gold, "", 430, 792, 560, 184);
        _priceValue = ShopPriceValue.Make(_button, 280, 84, 460, 84, 0x7a2f1c);
        Gloss.On(_button);
        gamepadDefaultSelectable = closeButton;     // who hurries on with Enter must not pay
        designGroup.Add(new CanvasGroup { Interactable = false });      // from there Down leads to the price, not to a picture that does nothing
        equipmentGroup.Add(new CanvasGroup { Interactable = false });

        static SceneObject Sign(Image stat, string picture)
        {
            var sign = stat.Image(picture, 58, 44, 76, 66);
            sign.KeepsProportions = true;
            return sign.Object;
        }
    }

    /// <summary>Gear needs the taller frame, and long lines a taller one still: the price would lie on the last of them.</summary>
    void Arrange(bool isGear)
    {
        // Lines of 500 in all give 426 + 610 + 112 = 1148; lines of 300 give 904, and the frame
        // stays at 1020.
        float height = isGear ? Math.Max(1020, LinesTop + Zoom * LinesHeight() + 112) : 800;
        box.Height = height;
        ribbon.Place(430, 20);
        designGroup.Get<Element>()!.Place(430, 400);
        equipmentGroup.Get<Element>()!.Place(430, 560);
        // One popup serves both kinds in turn, so the place is set for plain packs too, not just
        // for gear.
        closeButton!.Element.Place(822, isGear ? 60 : 140);
        // Follows the frame's lower edge; a height of 800 gives the 792 of Build.
        _button.Element.Place(430, height - 8);
    }

    /// <summary>
    /// The sum counts a gap after the last line as well, which is taken off again: three lines of
    /// 60 give 210 - 10 = 200. With no active line it is -10, which the minimum in Arrange absorbs.
    /// ActiveSelf is asked because Arrange runs before Show, when the popup may still be inactive.
    /// </summary>
    float LinesHeight() => _skillDescriptions.Where(static line => line.Object.ActiveSelf).Sum(static line => line._rect.Height + Gap) - Gap;
}
