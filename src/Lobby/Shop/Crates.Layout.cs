namespace AshBastion.Game;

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
        item.timeCr = Countdown.On(clock, seconds => Texts.Say($"Free Timer: {Countdown.Units(seconds)}"));
        item.timeCoolDown = wait.Object;
        return card.Object.Add(item);
    }

    void Draw()
    {
        bool isFree = IsGift, isKey = Paid.priceType == CostType.Key;
        bool hasKeys = isKey && GameDataManager.Instance!.GetResourceValue(Paid) >= Paid.priceValue;
        adsBtn.Hidden(!isFree);
        timeCoolDown.SetActive(IsCooling);
        freeChangeToday.Text = Texts.Say($"Free Chance Today: {Film.countLimitPerDay}");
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
