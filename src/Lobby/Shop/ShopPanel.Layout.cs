/*
 * Builds the shop tab once and animates its entrance. In a wide window the sections stand in two
 * columns that scroll together; otherwise one column takes them in the order they are built. Build
 * fills the fields that the rest of ShopPanel works with, and leaves the catalogue's sections
 * hidden until SetData finds packs for them. Sections hold makers for their cells instead of
 * finished cells, because the number of packs comes with the server's reply. Enter runs at each
 * Show, before the catalogue is asked for, and moves only what is visible by then.
 */
namespace AshBastion.Game;

public sealed partial class ShopPanel : ILayout, IWide
{
    static float Top => Canvas.IsWide ? 126 : 150;
    static float Bottom => Canvas.IsWide ? 1350 : 1740;
    /// <summary>
    /// Kept free at the head of the list, so that the first section starts below the awning.
    /// Narrow: the awning ends at 204 + 58 = 262, the section starts at 150 + 118 = 268.
    /// ScrollToPosition takes the same amount off, or the awning would cover its target.
    /// </summary>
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
            // The padding takes Beside off at each end, which leaves exactly two columns of
            // Canvas.Width.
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
            // Both names mean the same list here, so the order of the calls below is the order on
            // the screen.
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
        // SupplyCratePack pairs these with the packs by index: the first pack goes left, the
        // second right, and an item without a pack is hidden.
        _supplyCratePack.supplyCrateItems.Add(SupplyCrateItem.Make(row, 252, Rarity.Normal));
        _supplyCratePack.supplyCrateItems.Add(SupplyCrateItem.Make(row, 780, Rarity.Excellent));
        // The shop of the day opens with the second chapter.
        _dailyPack = Grid(right, Texts.Of("shop_daily"), 256, 264, DailyShopItem.Make, () => GameDataManager.LoginData.dataStage.idStageCurrent > ChapterId.First);
        _gemPack = Grid(right, Texts.Of("label_gems"), 344, 358, ResourcesItem.Make);
        // Section makes the ribbon before Grid adds the cells, so it is the first child. Anything
        // put in front of it would get the pill instead.
        var ribbon = _gemPack.Object.Children[0];
        var pill = ribbon.Image("ui/common/pill", 900, 46, 230, 60);
        pill.Image("ui/common/timer", 30, 28, 54, 54);
        timeCouponShopText = pill.Title("", 134, 29, 170, 30);
        coupon = Countdown.On(timeCouponShopText, Countdown.Digits);
        coupon.idle = "00:00:00";
        // Hidden until DrawCoupon finds an offer that still runs.
        couponGemContent = pill.Hidden().Object;
        _goldPack = Grid(right, Texts.Say("Gold"), 344, 358, ResourcesItem.Make);

        retry = this.Button(ButtonKind.Blue, Texts.Of("btn_retry"), 540, 1200, 420, 140, Open).Wide(1280, 690).Hidden();
        // Views reads the fields afresh, so this has to follow the last assignment of a pack. The
        // first purchase is not among them and is hidden by its own Build.
        foreach (var (_, view) in Views)
        {
            view.Hidden();      // until it is known what it sells
        }
        awning = this.Group(540, 204, Canvas.Width, 116, "Awning").Wide(1280, 184, keeps: Edge.Top);
        if (Canvas.IsWide)
        {
            // The stripes of the middle, one piece beside the other, over the whole window.
            const float Piece = 900;
            // Seven pieces have their middles from -2160 to 3240 and so cover -2610 to 3690. Each
            // mask cuts its picture to its own piece.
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

    /// <summary>
    /// The first holds the crates, the last the gold. With a single column both ends are the same
    /// object and BelowGold is 0. With 2400 on the left and 2000 on the right it is 400, and
    /// ScrollTo(0) stops that much earlier, with the gold still in view.
    /// </summary>
    SceneObject[] columns = [];

    /// <summary>In a wide window the crates beside it may reach lower.</summary>
    float BelowGold => Math.Max(0, columns[0].Get<Element>()!.Height - columns[^1].Get<Element>()!.Height);

    /// <summary>
    /// The title is a key here and is looked up for the ribbon and again for each card, whereas
    /// Grid takes finished words.
    /// </summary>
    static ShopPackList<SuppliesItem> Supplies(SceneObject list, string title, string look, string picture)
    {
        var section = ShopPack.Section(list, Texts.Of(title));
        var place = section.Group(0, 0, 1032, 400, "Supplies");
        return section.Object.Add(new ShopPackList<SuppliesItem> { items = new(() => SuppliesItem.Make(place, Texts.Of(title), look, picture)) });
    }

    /// <summary>
    /// While isOpen says no, SetData passes null on and the whole section disappears, ribbon
    /// included. It is asked again with every catalogue, so a section can open without a new Build.
    /// </summary>
    static ShopPackList<TItem> Grid<TItem>(SceneObject list, string title, float height, float pitch, Func<EngineObject, TItem> make, Func<bool>? isOpen = null) where TItem : ShopItem
    {
        var section = ShopPack.Section(list, title);
        var cells = section.Group(0, 0, 1032, height, "Packs");
        // Three cells of 328 and two gaps of 24 fill the 1032 exactly. The pitch counts from row
        // to row: 358 - 344 leaves 14 between the rows of gems.
        cells.Grid(3, 328, height, 24, pitch - height);
        return section.Object.Add(new ShopPackList<TItem> { items = new(() => make(cells)), isOpen = isOpen ?? (() => true) });
    }

    /// <summary>
    /// Taken at the first Enter only. Read again during a swing, it would make a displaced position
    /// the new home.
    /// </summary>
    Vector3? awningHome;

    /// <summary>The groups in view rise one after the other, and the awning swings.</summary>
    void Enter()
    {
        // Counts over all columns: four groups of the left and one of the right may fade in, the
        // last after 0.2 seconds. Later ones are simply there.
        int number = 0;
        foreach (var group in columns.SelectMany(static column => column.Children.Where(static group => group.ActiveSelf).Take(4)))
        {
            if (group.ActiveSelf && number < 5 && group.Get<CanvasGroup>() is { } fade)
            {
                fade.Alpha = 0;
                Tweens.Value(group, 0, 1, 0.18f, t => fade.Alpha = t).SetDelay(0.05f * number++).SetUnscaled();
            }
        }
        // Worked out from the layout, not read from the object, which may still be gliding from
        // the last Enter. It turns a distance from the top into a height above the middle: in a
        // panel 1920 high, 960 - 945 = 15.
        var list = scroll.Object.LocalPosition with { Y = Object.Get<Element>()!.Height / 2 - (Top + Bottom) / 2 };
        Tweens.Value(scroll.Object, 0, 1, 0.28f, t => scroll.Object.LocalPosition = list - new Vector3(0, 40 * (1 - t), 0)).SetEase(Ease.OutCubic).SetUnscaled();
        var home = awningHome ??= awning.Object.LocalPosition;
        awning.Object.LocalPosition = home;
        // The swing dies away with 1 - t: after a third of the time it hangs 24 * 2/3 = 16 lower,
        // at two thirds it passes home, rises slightly above it and ends there exactly.
        Tweens.Value(awning.Object, 0, 1, 0.5f, t => awning.Object.LocalPosition = home - new Vector3(0, 24 * MathF.Sin(t * MathF.PI * 1.5f) * (1 - t), 0)).SetUnscaled();
    }
}

public abstract partial class ShopPack
{
    /// <summary>A group with its ribbon, for the list.</summary>
    public static Element Section(EngineObject list, string title)
    {
        var section = list.Group(0, 0, Canvas.Width, 100, title);
        // Enter fades a section through this group and passes over any that lacks it.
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
        // The lines end 28 before the ribbon. Words 346 wide give a ribbon of 500 and lines of 516
        // - 250 - 28 = 238: the left one runs from 24 to 262, the ribbon starts at 290. The upper
        // limit of 860 still leaves lines of 58.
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
    /// <summary>
    /// Where the strip lies with the first card in view. CurrentItem counts its slide from here.
    /// </summary>
    float home;

    /// <summary>
    /// Does the steps of Section itself, because the pack keeps the ribbon's label. The pack joins
    /// the section last, when its arrows exist, since OnStarted attaches to both.
    /// </summary>
    public static ChapterPack Build(EngineObject list)
    {
        var section = list.Group(0, 0, Canvas.Width, 100, "Chapter packs");
        section.Object.Add<CanvasGroup>();
        section.Column(-12).X = Along.Middle;
        var pack = new ChapterPack { chapterPackTxt = Ribbon(section, GameDataManager.GameSegmentSetting.KickStartShop ? Texts.Say("Special Offers") : Texts.Say("Chapter Pack")) };
        var window = section.Group(0, 0, Canvas.Width, 610, "Window");
        window.Object.Add<Mask>();
        // Only the strip slides. The arrows hang on the window, so they stay in place, and its
        // mask hides the neighbouring cards.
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

    /// <summary>
    /// Bought outweighs free: a free pack that was taken gets the bought plate and no badge.
    /// </summary>
    public void Draw(bool isFree, bool isBought)
    {
        plate.Sprite = ArtLibrary.Find(isBought ? "ui/shop/item-card-bought" : isFree ? "ui/shop/item-card-free" : "ui/shop/item-card");
        badge.Hidden(!isFree || isBought);
        // What was added to the plate after the constructor would otherwise cover the badge.
        badge.Object.MoveToLastSibling();
    }
}

/// <summary>The gift that waits for the first purchase.</summary>
static class FirstPurchaseLayout
{
    public static FirstTimePurchasePack Build(EngineObject list)
    {
        var section = ShopPack.Section(list, Texts.Of("home_first_gift"));
        var card = section.Button("ui/shop/supplies-card-event", 0, 0, 1032, 400, () => TitleScreenController.instance?.firstPurchaseGiftPanel.OrNone()?.Show());
        card.Image("Shop/first_purchase_gift", 170, 190, 260, 260);
        var text = card.Caption("", 660, 92, 660, 34);
        var cells = card.Group(660, 246, 700, 190, "Rewards");
        cells.Row(14, fits: false).X = Along.Middle;
        // SetDataReward shows it again; the catalogue does not touch it.
        section.Hidden();
        return section.Object.Add(new FirstTimePurchasePack { _items = new(() => cells.Item(size: 160)), text = text, noti = card.Badge(1014, 18, 60).Object });
    }
}
