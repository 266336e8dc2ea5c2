/*
 * Builds the shop's cards for chapter packs, daily items and resources, and fits them to what they
 * show. Each Make creates the card's pictures and labels, keeps those that change later in fields
 * and adds the item to the card's object. Draw, Arrange and DrawPrice work on a card that already
 * has its data: they choose between price, countdown and check mark, and place texts by their
 * measured width.
 */
namespace AshBastion.Game;

public sealed partial class ShopChapterPackItem
{
    public Image bg = null!, hero = null!;
    public Label packName = null!, price = null!, originPrice = null!, discountValueTxt = null!;
    public Cells<BasicItem> _rewardItems = null!;
    Element strike = null!;

    public static ShopChapterPackItem Make(EngineObject strip)
    {
        var card = strip.Group(540, 300, 1032, 590, "Pack");
        var opening = card.Group(516, 293, 1008, 562, "Picture");
        // Cuts the square picture, 1052 each way, down to the opening of 1008 by 562. The frame is
        // added later and so lies over the edge.
        opening.Object.Add<Mask>();
        var item = new ShopChapterPackItem { bg = opening.Image(null, 504, 330, 1052, 1052) };
        item.hero = opening.Image("ui/offers/hero-kick-start", 640, 138, 540, 380).Hidden();
        for (int i = 1; i <= 30; i++)
        {
            // Thirty faint plates share the lower edge at 562 and grow by 10 each, up to a height
            // of 300. All of them overlap at the bottom, where they cover about 75% (1 -
            // 0.955^30), and just one reaches the top, so the picture darkens smoothly downwards.
            opening.Plate(504, 562 - 5 * i, 1008, 10 * i, 0x1c1228, 0.045f);
        }
        card.Image("ui/shop/pack-frame", 516, 295, 1032, 590);
        item.packName = card.Title("", 360, 66, 600, 52).Left();
        var tag = card.Image("ui/common/tag-discount", 930, 104, 164, 164).Turned(8);
        item.discountValueTxt = tag.Paragraph(Texts.Say($"{100 * Worth}%\nValue"), 82, 79, 122, 94, 33).Centred().Bold();
        var cells = card.Group(336, 450, 596, 180, "Rewards");
        cells.Row(12, fits: false);
        item._rewardItems = new(() => cells.Item(size: 180));
        item.originPrice = card.Title("", 836, 368, 260, 38);
        item.strike = card.Plate(836, 370, 170, 5, 0xff5a5a).Element;
        item._button = card.Button(ButtonKind.Gold, " ", 836, 478, 320, 132, textSize: 58);
        item.price = Kit.TextOf(item._button)!;
        return card.Object.Add(item);
    }

    /// <summary>
    /// The offset counts from the middle of the strip: 0 gives 540, where Make put the card.
    /// </summary>
    public void Place(float x) => Object.Get<Element>()!.Place(540 + x, 300);
}

public sealed partial class DailyShopItem
{
    public Image discountImg = null!;
    public Label packName = null!, discountTxt = null!;
    public BasicItem _rewardItem = null!;
    public ShopPriceValue _priceValue = null!;
    Image bought = null!;
    Label waiting = null!;
    Countdown cooldown = null!;
    PackCard card = null!;

    public static DailyShopItem Make(EngineObject parent)
    {
        var button = parent.Button("ui/shop/item-card", 0, 0, 328, 256);
        var item = new DailyShopItem { _button = button, card = new(button.Face!) };
        item.packName = button.Title("", 164, 42, 280, 26);
        item._rewardItem = button.Item(164, 120, 132);
        item._priceValue = ShopPriceValue.Make(button, 164, 206, 280, 32);
        item.waiting = button.Title("", 164, 206, 280, 30).Hidden();
        item.cooldown = Countdown.On(item.waiting, Countdown.Plain);
        item.bought = button.Image("ui/common/check", 164, 204, 56, 56).Hidden();
        item.discountImg = button.Image("ui/common/tag-discount", 286, 46, 108, 108);
        item.discountTxt = item.discountImg.Paragraph("", 54, 52, 92, 70, 25).Centred().Bold();
        return button.Object.Add(item);
    }

    void Draw()
    {
        // A missing price means bought; with a price the item is either cooling down or for sale.
        // Check mark, countdown and price stand in the same place, so the price is given null in
        // the first two cases.
        bool isBought = priceData is null, isCooling = !isBought && IsCooling;
        card.Draw(IsGift, isBought);
        // A name makes room for the discount beside it.
        bool isShort = discountImg.Object.ActiveSelf;
        // The discount picture must be switched on or off before Draw. The name's left edge hardly
        // moves (131 - 105 = 26 against 164 - 140 = 24), while the right one goes from 304 back to
        // 236.
        packName.Element.Width = isShort ? 210 : 280;
        packName.Element.Place(isShort ? 131 : 164, 42);
        bought.Hidden(!isBought);
        waiting.Hidden(!isCooling);
        _priceValue.SetData(isCooling ? null : priceData, false);
    }
}

public sealed partial class ResourcesItem
{
    public Label priceOld = null!, quantity = null!, bonusValue = null!, bonusDescription = null!;
    public Image iconPack = null!, iconBonus = null!;
    ShopPriceValue priceValue = null!;
    Image soldOut = null!;
    PackCard card = null!;
    Cover strike = null!;

    public static ResourcesItem Make(EngineObject parent)
    {
        var button = parent.Button("ui/shop/item-card", 0, 0, 328, 344);
        var item = new ResourcesItem { _button = button, card = new(button.Face!) };
        var glow = button.Image("ui/common/glow-rays", 164, 160, 250, 250).Colour(0xff7ac0, 0.25f);
        glow.Object.Name = "Glow";
        item.quantity = button.Title("", 120, 52, 200, 42);
        item.priceOld = button.Title("", 50, 54, 80, 27).Colour(Kit.QuietText);
        // A child of the old amount: it moves and hides with it, and Arrange places it in that
        // label's own coordinates.
        item.strike = item.priceOld.Plate(40, 18, 80, 4, 0xff5a5a);
        item.iconPack = button.Image(null, 164, 158, 176, 176);
        item.iconPack.KeepsProportions = true;
        var pill = button.Image("ui/common/pill", 164, 232, 200, 46);
        pill.BorderScale = 46 / 68f;
        item.iconBonus = pill.Image("Currency/1", 32, 22, 44, 44);
        item.bonusValue = pill.Title("", 114, 22, 150, 28).Colour(Kit.GoodText);
        item.bonusDescription = button.Caption("", 164, 196, 280, 24).Colour(Kit.NumberText).Hidden();
        item.priceValue = ShopPriceValue.Make(button, 164, 293, 290, 36);
        item.soldOut = button.Image("ui/common/check", 164, 292, 56, 56).Hidden();
        return button.Object.Add(item);
    }

    /// <summary>The amount stands in the middle; heading and picture say of what. With a coupon the amount without it stands before it.</summary>
    void Arrange()
    {
        // Widths are measured from the texts, so these and the old amount's visibility must be set
        // before this runs.
        bool isCut = priceOld.Object.ActiveSelf;
        float old = isCut ? priceOld.PreferredWidth + 6 : 0, gap = isCut ? 12 : 0;
        // The group is centred on the card's width of 328. An old amount of 60, the gap of 12 and
        // a number of 100 give left = 78: the old amount is centred at 108, the number at 200, and
        // 78 remain on the right. A number wider than 190 is held to 190.
        float number = Math.Min(quantity.PreferredWidth + 6, 190), left = (328 - old - gap - number) / 2;
        (priceOld.Element.Width, strike.Element.Width) = (old, old + 6);
        priceOld.Element.Place(left + old / 2, 56);
        strike.Element.Place(old / 2, priceOld.Element.Height / 2);
        left += old + gap;
        quantity.Element.Width = number;
        quantity.Element.Place(left + number / 2, 52);

        float bonus = bonusValue.PreferredWidth + 6;
        // The 74 are 54 up to the right edge of the bonus picture (32 + 22) and 20 left free
        // behind the text. The text then starts at 54 whatever its width.
        bonusValue.Object.Parent!.Get<Element>()!.Width = bonus + 74;
        bonusValue.Element.Width = bonus;
        bonusValue.Element.Place(54 + bonus / 2, 22);
        iconBonus.Element.Place(32, 22);
    }

    /// <summary>
    /// Needs priceData and groupData to be set; a missing price does not mean bought here, as it
    /// does for DailyShopItem.
    /// </summary>
    public override void DrawPrice()
    {
        var price = priceData!;
        // Only an item paid for with ads can be sold out, when its count for the day is down to 0.
        bool isSoldOut = price.priceType == CostType.Ads && price.countLimitPerDay <= 0;
        card.Draw(IsGift, isSoldOut);
        priceValue.SetData(isSoldOut ? null : price, true, before: "");
        soldOut.Hidden(!isSoldOut);
        // Both branches draw over what SetData has put there, so they must follow it. A gem pack
        // takes the store's price if there is one and otherwise keeps the price from the data; an
        // ad item with 3 views left shows the video picture and (3).
        if (groupData.groupId == PackageType.GemPack && IAPManager.instance.OrNone()?.FindIapPack_Price(data.packId) is { } money)
        {
            priceValue.Draw(null, money);
        }
        else if (price.priceType == CostType.Ads && !isSoldOut)
        {
            priceValue.Draw(ArtLibrary.Find("ui/common/video"), $"({price.countLimitPerDay})");     // the last one is counted, too
        }
    }
}
