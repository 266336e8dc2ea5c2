namespace AshBastion.Game;

public sealed partial class ShopPanel : ILayout, IWide
{
    static float Top => Canvas.IsWide ? 126 : 150;
    static float Bottom => Canvas.IsWide ? 1350 : 1740;
    static float UnderAwning => Canvas.IsWide ? 94 : 118;

    Element awning = null!;

    /// <summary>Where the server did not tell what is sold.</summary>
    Button retry = null!;

    void ILayout.Build()
    {
        SceneObject list, right;
        if (Canvas.IsWide)
        {
            // What is opened stands left, what has a price tag right. Both scroll together.
            const float Beside = 1200;      // reaches the edges of the widest window
            scroll = this.Scroll(Canvas.WideWidth / 2, (Top + Bottom) / 2, 2 * (Canvas.Width + Beside), Bottom - Top)
                .Wide(Canvas.WideWidth / 2, (Top + Bottom) / 2, reaches: Edge.Both);
            scrollContent = scroll.Content.Row(0);
            scrollContent.Padding = new Vector4(Beside, Beside, UnderAwning, 140);
            (list, right) = (Column("Left"), Column("Right"));
            columns = [list, right];
        }
        else
        {
            this.Image("ui/talents/background", 540, 960).Blocks().Colour(0xb9a8e6);
            this.Group(540, 900, Canvas.Width, 1500, "Embers").Object.Add(new Embers());
            scroll = this.Scroll(540, (Top + Bottom) / 2, Canvas.Width, Bottom - Top);
            scrollContent = scroll.Content.Column(10);
            scrollContent.X = Along.Middle;
            scrollContent.Padding = new Vector4(0, 0, UnderAwning, 60);
            list = right = scroll.Content;
            columns = [list];
        }

        firstTimePurchasePack = FirstPurchaseLayout.Build(right);
        _chapterPack = ChapterPack.Build(list);
        _eventSuppliesPack = Supplies(list, "shop_event_supplies", "-event", "Shop/supplies_event");
        _sGradeSuppliesPack = Supplies(list, "shop_s_supplies", "", "Shop/supply_crate_7");
        var crates = ShopPack.Section(list, Texts.Of("shop_crates"));
        var row = crates.Group(0, 0, 1032, 476, "Crates");
        _supplyCratePack = crates.Object.Add(new SupplyCratePack());
        _supplyCratePack.supplyCrateItems.Add(SupplyCrateItem.Make(row, 252, Rarity.Normal));
        _supplyCratePack.supplyCrateItems.Add(SupplyCrateItem.Make(row, 780, Rarity.Excellent));
        // The shop of the day opens with the second chapter.
        _dailyPack = Grid(right, Texts.Of("shop_daily"), 256, 264, DailyShopItem.Make, () => GameDataManager.LoginData.dataStage.idStageCurrent > ChapterId.First);
        _gemPack = Grid(right, Texts.Of("label_gems"), 344, 358, ResourcesItem.Make);
        var ribbon = _gemPack.Object.Children[0];
        var pill = ribbon.Image("ui/common/pill", 900, 46, 230, 60);
        pill.Image("ui/common/timer", 30, 28, 54, 54);
        timeCouponShopText = pill.Title("", 134, 29, 170, 30);
        coupon = Countdown.On(timeCouponShopText, Countdown.Digits);
        coupon.idle = "00:00:00";
        couponGemContent = pill.Hidden().Object;
        _goldPack = Grid(right, Texts.Say("Gold"), 344, 358, ResourcesItem.Make);

        retry = this.Button(ButtonKind.Blue, Texts.Of("btn_retry"), 540, 1200, 420, 140, Open).Wide(1280, 690).Hidden();
        foreach (var (_, view) in Views)
        {
            view.Hidden();      // until it is known what it sells
        }
        awning = this.Group(540, 204, Canvas.Width, 116, "Awning").Wide(1280, 184, keeps: Edge.Top);
        if (Canvas.IsWide)
        {
            // The stripes of the middle, one piece beside the other, over the whole window.
            const float Piece = 900;
            for (int i = -3; i <= 3; i++)
            {
                var window = awning.Group(540 + i * Piece, 58, Piece, 116, "Piece");
                window.Object.Add<Mask>();
                window.Image("ui/shop/awning", Piece / 2, 58).Blocks();
            }
        }
        else
        {
            awning.Image("ui/shop/awning", 540, 58).Blocks();
        }

        SceneObject Column(string name)
        {
            var column = scroll.Content.Group(0, 0, Canvas.Width, 100, name);
            column.Column(10).X = Along.Middle;
            return column.Object;
        }
    }

    SceneObject[] columns = [];

    static ShopPackList<SuppliesItem> Supplies(SceneObject list, string title, string look, string picture)
    {
        var section = ShopPack.Section(list, Texts.Of(title));
        var place = section.Group(0, 0, 1032, 400, "Supplies");
        return section.Object.Add(new ShopPackList<SuppliesItem> { items = new(() => SuppliesItem.Make(place, Texts.Of(title), look, picture)) });
    }

    static ShopPackList<TItem> Grid<TItem>(SceneObject list, string title, float height, float pitch, Func<EngineObject, TItem> make, Func<bool>? isOpen = null) where TItem : ShopItem
    {
        var section = ShopPack.Section(list, title);
        var cells = section.Group(0, 0, 1032, height, "Packs");
        cells.Grid(3, 328, height, 24, pitch - height);
        return section.Object.Add(new ShopPackList<TItem> { items = new(() => make(cells)), isOpen = isOpen ?? (() => true) });
    }

    Vector3? awningHome;

    /// <summary>The groups in view rise one after the other, and the awning swings.</summary>
    void Enter()
    {
        int number = 0;
        foreach (var group in columns.SelectMany(static column => column.Children.Where(static group => group.ActiveSelf).Take(4)))
        {
            if (group.ActiveSelf && number < 5 && group.Get<CanvasGroup>() is { } fade)
            {
                fade.Alpha = 0;
                Tweens.Value(group, 0, 1, 0.18f, t => fade.Alpha = t).SetDelay(0.05f * number++).SetUnscaled();
            }
        }
        var list = scroll.Object.LocalPosition with { Y = Object.Get<Element>()!.Height / 2 - (Top + Bottom) / 2 };
        Tweens.Value(scroll.Object, 0, 1, 0.28f, t => scroll.Object.LocalPosition = list - new Vector3(0, 40 * (1 - t), 0)).SetEase(Ease.OutCubic).SetUnscaled();
        var home = awningHome ??= awning.Object.LocalPosition;
        awning.Object.LocalPosition = home;
        Tweens.Value(awning.Object, 0, 1, 0.5f, t => awning.Object.LocalPosition = home - new Vector3(0, 24 * MathF.Sin(t * MathF.PI * 1.5f) * (1 - t), 0)).SetUnscaled();
    }
}

public abstract partial class ShopPack
{
    /// <summary>A group with its ribbon, for the list.</summary>
    public static Element Section(EngineObject list, string title)
    {
        var section = list.Group(0, 0, Canvas.Width, 100, title);
        section.Object.Add<CanvasGroup>();
        var column = section.Column(-12);
        column.X = Along.Middle;
        Ribbon(section, title);
        return section;
    }

    /// <summary>As wide as its words; the lines beside it fill the rest.</summary>
    protected static Label Ribbon(EngineObject section, string title)
    {
        const float Size = 42, Edge = 130;
        var head = section.Group(0, 0, Canvas.Width, 92, "Ribbon");
        var lines = head.Layer("Lines");
        var ribbon = head.Image("ui/common/ribbon", 540, 46, 520, 92);
        ribbon.BorderScale = 92 / 152f;
        var text = ribbon.Title(title, 260, 42, 800, Size);
        float width = Math.Clamp(text.PreferredWidth + Edge + 24, 420, 860), line = 516 - width / 2 - 28;
        ribbon.Element.Width = width;
        text.Element.Width = width - Edge;
        text.Element.Place(width / 2, 42);
        foreach (int side in (int[])[-1, 1])
        {
            lines.Plate(540 + side * (516 - line / 2), 48, line, 6, Kit.Ink);
            lines.Plate(540 + side * (516 - line / 2), 47, line - 4, 3, 0x8577b8);
            lines.Plate(540 + side * (516 - line - 4), 48, 18, 18, Kit.Ink).Turned(45);
            lines.Plate(540 + side * (516 - line - 4), 48, 12, 12, 0xffc94d).Turned(45);
        }
        return text;
    }
}

public sealed partial class ChapterPack
{
    float home;

    public static ChapterPack Build(EngineObject list)
    {
        var section = list.Group(0, 0, Canvas.Width, 100, "Chapter packs");
        section.Object.Add<CanvasGroup>();
        section.Column(-12).X = Along.Middle;
        var pack = new ChapterPack { chapterPackTxt = Ribbon(section, GameDataManager.GameSegmentSetting.KickStartShop ? Texts.Say("Special Offers") : Texts.Say("Chapter Pack")) };
        var window = section.Group(0, 0, Canvas.Width, 610, "Window");
        window.Object.Add<Mask>();
        var strip = window.Group(540, 300, Canvas.Width, 600, "Strip");
        pack._rectTransform = strip.Object;
        pack.home = strip.Object.LocalPosition.X;
        pack.cards = new(() => ShopChapterPackItem.Make(strip));
        pack.leftBtn = Arrow(50, "left");
        pack.rightBtn = Arrow(1030, "right");
        return section.Object.Add(pack);

        Button Arrow(float x, string way)
        {
            var arrow = window.Area(x, 300, 100, 160);
            arrow.Image("ui/common/arrow-" + way, 50, 80, 88, 88).KeepsProportions = true;
            return arrow;
        }
    }
}

public sealed partial class ShopChapterPackItem
{
    public Image bg = null!, hero = null!;
    public Label packName = null!, price = null!, originPrice = null!;
    public Cells<BasicItem> _rewardItems = null!;
    Element strike = null!;

    public static ShopChapterPackItem Make(EngineObject strip)
    {
        var card = strip.Group(540, 300, 1032, 590, "Pack");
        var opening = card.Group(516, 293, 1008, 562, "Picture");
        opening.Object.Add<Mask>();
        var item = new ShopChapterPackItem { bg = opening.Image(null, 504, 330, 1052, 1052) };
        item.hero = opening.Image("ui/offers/hero-kick-start", 640, 138, 540, 380).Hidden();
        for (int i = 1; i <= 30; i++)
        {
            opening.Plate(504, 562 - 5 * i, 1008, 10 * i, 0x1c1228, 0.045f);
        }
        card.Image("ui/shop/pack-frame", 516, 295, 1032, 590);
        item.packName = card.Title("", 360, 66, 600, 52).Left();
        var cells = card.Group(336, 450, 596, 180, "Rewards");
        cells.Row(12, fits: false);
        item._rewardItems = new(() => cells.Item(size: 180));
        item.originPrice = card.Title("", 836, 368, 260, 38);
        item.strike = card.Plate(836, 370, 170, 5, 0xff5a5a).Element;
        item._button = card.Button(ButtonKind.Gold, " ", 836, 478, 320, 132, textSize: 58);
        item.price = Kit.TextOf(item._button)!;
        return card.Object.Add(item);
    }

    public void Place(float x) => Object.Get<Element>()!.Place(540 + x, 300);
}

/// <summary>The plate of a pack: its colour and its badge say whether there is something for nothing.</summary>
public sealed class PackCard
{
    readonly Image plate;
    readonly Image badge;

    public PackCard(Image plate)
    {
        this.plate = plate;
        badge = plate.Badge(plate.Element.Width - 18, 18, 50);
    }

    public void Draw(bool isFree, bool isBought)
    {
        plate.Sprite = ArtLibrary.Find(isBought ? "ui/shop/item-card-bought" : isFree ? "ui/shop/item-card-free" : "ui/shop/item-card");
        badge.Hidden(!isFree || isBought);
        badge.Object.MoveToLastSibling();
    }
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
        bool isBought = priceData is null, isCooling = !isBought && IsCooling;
        card.Draw(IsGift, isBought);
        // A name makes room for the discount beside it.
        bool isShort = discountImg.Object.ActiveSelf;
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
        item.strike = item.priceOld.Plate(40, 18, 80, 4, 0xff5a5a);
        item.iconPack = button.Image(null, 164, 158, 176, 176);
        item.iconPack.KeepsProportions = true;
        var pill = button.Image("ui/common/pill", 164, 232, 200, 46);
        pill.BorderScale = 46 / 68f;
        item.iconBonus = pill.Image("Currency/1", 32, 22, 44, 44);
        item.bonusValue = pill.Title("", 114, 22, 150, 28);
        item.bonusDescription = button.Caption("", 164, 196, 280, 24).Colour(Kit.NumberText).Hidden();
        item.priceValue = ShopPriceValue.Make(button, 164, 293, 290, 36);
        item.soldOut = button.Image("ui/common/check", 164, 292, 56, 56).Hidden();
        return button.Object.Add(item);
    }

    /// <summary>The amount stands in the middle; heading and picture say of what. With a coupon the amount without it stands before it.</summary>
    void Arrange()
    {
        bool isCut = priceOld.Object.ActiveSelf;
        float old = isCut ? priceOld.PreferredWidth + 6 : 0, gap = isCut ? 12 : 0;
        float number = Math.Min(quantity.PreferredWidth + 6, 190), left = (328 - old - gap - number) / 2;
        (priceOld.Element.Width, strike.Element.Width) = (old, old + 6);
        priceOld.Element.Place(left + old / 2, 56);
        strike.Element.Place(old / 2, priceOld.Element.Height / 2);
        left += old + gap;
        quantity.Element.Width = number;
        quantity.Element.Place(left + number / 2, 52);

        float bonus = bonusValue.PreferredWidth + 6;
        bonusValue.Object.Parent!.Get<Element>()!.Width = bonus + 74;
        bonusValue.Element.Width = bonus;
        bonusValue.Element.Place(54 + bonus / 2, 22);
        iconBonus.Element.Place(32, 22);
    }

    void DrawPrice(PriceData price, string? money)
    {
        bool isSoldOut = price.priceType == CostType.Ads && price.countLimitPerDay <= 0;
        card.Draw(IsGift, isSoldOut);
        priceValue.SetData(isSoldOut ? null : price, true);
        soldOut.Hidden(!isSoldOut);
        if (money is not null)
        {
            priceValue.Draw(null, money);
        }
        else if (price.priceType == CostType.Ads && !isSoldOut)
        {
            priceValue.Draw(ArtLibrary.Find("ui/common/video"), $"({price.countLimitPerDay})");     // the last one is counted, too
        }
    }
}

public sealed partial class SupplyCrateItem
{
    public Button adsBtn = null!, priceBtn = null!, keyBtn = null!;
    public ShopPriceValue _priceValue = null!, keyTxt = null!;
    public Label infoTxt = null!, freeChangeToday = null!;
    public SceneObject keyNoti = null!, timeCoolDown = null!;
    Countdown timeCr = null!;
    Hopping picture = null!;

    public static SupplyCrateItem Make(EngineObject row, float x, Rarity rarity)
    {
        bool isPlain = rarity == Rarity.Normal;
        var card = row.Image($"ui/shop/crate-card-{(int)rarity}", x, 238, 504, 476).Named("Crate");
        var item = new SupplyCrateItem { crateRarity = rarity };
        item.picture = card.Image($"Shop/supply_crate_{(int)rarity}", 252, 156, 184, 184).Object.Add(new Hopping());
        card.Title(Texts.Of(isPlain ? "shop_crate_plain" : "shop_crate_better"), 252, 46, 440, 38);
        item.infoTxt = card.Paragraph(isPlain ? Texts.Of("shop_crate_plain_text") : "", 252, isPlain ? 296 : 288, 470, isPlain ? 66 : 104, 24).Centred().Outlined();
        item.freeChangeToday = card.Caption("", 252, 350, 460, 25).Colour(Kit.NumberText);
        item.adsBtn = card.Button(ButtonKind.Green, "", 142, 408, 208, 92);
        ShopPriceValue.Make(item.adsBtn, 104, 40, 180, 36).Draw(ArtLibrary.Find("ui/common/video"), Texts.Of("btn_free"));
        item.keyBtn = card.Button(ButtonKind.Blue, "", 362, 408, 208, 92);
        item.keyTxt = ShopPriceValue.Make(item.keyBtn, 104, 40, 190, 36);
        item.keyNoti = item.keyBtn.Badge(196, 8, 48).Object;
        item.priceBtn = card.Button(ButtonKind.Blue, "", 362, 408, 208, 92);
        item._priceValue = ShopPriceValue.Make(item.priceBtn, 104, 40, 190, 36);
        var wait = card.Group(142, 404, 210, 80, "Wait");
        wait.Image("ui/common/timer", 26, 40, 48, 48);
        var clock = wait.Paragraph("", 128, 40, 156, 72, 26).Centred().Outlined();
        item.timeCr = Countdown.On(clock, seconds => Texts.Say($"Free in: {Countdown.Units(seconds)}"));
        item.timeCoolDown = wait.Object;
        return card.Object.Add(item);
    }

    void Draw()
    {
        bool isFree = IsGift, isKey = Paid.priceType == CostType.Key;
        bool hasKeys = isKey && GameDataManager.Instance!.GetResourceValue(Paid) >= Paid.priceValue;
        adsBtn.Hidden(!isFree);
        timeCoolDown.SetActive(IsCooling);
        freeChangeToday.Text = Texts.Say($"Free today: {Film.countLimitPerDay}");
        freeChangeToday.Hidden(!isFree);
        keyBtn.Hidden(!isKey);
        priceBtn.Hidden(isKey);
        // Alone it stands in the middle.
        float x = isFree || IsCooling ? 362 : 252;
        keyBtn.Element.Place(x, 408);
        priceBtn.Element.Place(x, 408);
        keyBtn.Face!.Sprite = ArtLibrary.Find(hasKeys ? "ui/common/button-gold" : "ui/common/button-blue");
        keyTxt.SetData(Paid, false);
        _priceValue.SetData(Paid, false);
        keyNoti.SetActive(hasKeys);
        picture.isOn = hasKeys || isFree;
    }
}

public sealed partial class SuppliesItem
{
    public Button x1Btn = null!, x10Btn = null!;
    public ShopPriceValue x1Price = null!, x10Price = null!;
    public Label infoTxt = null!, promiseTxt = null!;

    public static SuppliesItem Make(EngineObject place, string name, string look, string picture)
    {
        var card = place.Image("ui/shop/supplies-card" + look, 516, 200, 1032, 400).Named("Card");
        card.Image(picture, 190, 188, 320, 320);
        card.Title(name, 680, 54, 640, 46);
        var item = new SuppliesItem
        {
            infoTxt = card.Caption("", 680, 112, 660, 33),
            promiseTxt = card.Caption("", 680, 162, 660, 27),
            x1Btn = card.Button(ButtonKind.Blue, Texts.Say($"Open {1}"), 520, 276, 296, 132, textSize: 38),
            x10Btn = card.Button(ButtonKind.Gold, Texts.Say($"Open {10}"), 840, 276, 296, 132, textSize: 38),
        };
        item.x1Price = PriceOn(item.x1Btn, Kit.Ink);
        item.x10Price = PriceOn(item.x10Btn, 0x7a2f1c);
        return card.Object.Add(item);

        static ShopPriceValue PriceOn(Button button, int outline)
        {
            Kit.TextOf(button)!.Element.Place(148, 36);
            return ShopPriceValue.Make(button, 148, 86, 250, 36, outline);
        }
    }
}

/// <summary>Hops now and then while it is on: there is something to open.</summary>
public sealed class Hopping : Component
{
    const float Period = 2.4f, Jump = 0.3f, Height = 10;

    public bool isOn;

    Vector3 home;

    public override void OnStarted() => home = Object.LocalPosition;

    public override void FrameTick()
    {
        float t = (float)(Time.Real % Period) / Jump;
        float up = isOn && t < 2 ? MathF.Abs(MathF.Sin(t * MathF.PI)) * (t < 1 ? 1 : 0.4f) : 0;
        Object.LocalPosition = home + new Vector3(0, Height * up, 0);
    }
}

/// <summary>The gift that waits for the first purchase.</summary>
static class FirstPurchaseLayout
{
    public static FirstTimePurchasePack Build(EngineObject list)
    {
        var section = ShopPack.Section(list, Texts.Of("shop_first_purchase_title"));
        var card = section.Button("ui/shop/supplies-card-event", 0, 0, 1032, 400, () => TitleScreenController.instance?.firstPurchaseGiftPanel.OrNone()?.Show());
        card.Image("Shop/first_purchase_gift", 170, 190, 260, 260);
        var text = card.Caption("", 660, 92, 660, 34);
        var cells = card.Group(660, 246, 700, 190, "Rewards");
        cells.Row(14, fits: false).X = Along.Middle;
        section.Hidden();
        return section.Object.Add(new FirstTimePurchasePack { _items = new(() => cells.Item(size: 160)), text = text, noti = card.Badge(1014, 18, 60).Object });
    }
}
