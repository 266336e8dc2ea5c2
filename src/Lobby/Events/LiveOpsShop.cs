using System.Globalization;

namespace AshBastion.Game;

/// <summary>The event's own shop: packs for films and for money, each a few times.</summary>
public sealed class LiveOpsShop : Panel, ISells, ILayout, IWide
{
    const int Tabs = 3;

    public Image logo = null!;
    public Cells<LiveOpsShopItem> itemList = null!;
    public List<TabItem> tabItem = [];
    public Label nameTxt = null!;

    EventHead head = null!;
    Countdown timeLeft = null!;
    ScrollView view = null!;
    int selected = 1;
    LiveOpsShopAnimUI? icon;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public LiveOpsGeneralPanel masterPanel { get; private set; } = null!;

    /// <summary>The lottery ends before the shop: from then on nobody could use a ticket.</summary>
    List<LiveOpsShopData> Packs => masterPanel.currentData?.LiveOpsShop.FindAll(pack => masterPanel.expiryMission || !pack.Items.Exists(static item => item.type == ResourceType.EventTicket)) ?? [];

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < Tabs; i++)
        {
            int index = i + 1;
            tabItem[i].RegisterSelectAction(() => SelectTab(index));
        }
    }

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data)
    {
        masterPanel = master;
        nameTxt.Text = LiveOpsGeneralPanel.NameOf(data.EventId);
        head.SetEvent(data.EventId, hasHero: false);
        logo.Sprite = LoadResourcesController.Instance.LoadLiveOpsEventIcon(data.EventId);
        bool isDue = false;
        int tabs = Packs.Count == 0 ? 0 : Packs.Max(static pack => pack.TabType), place = 0;
        for (int i = 0; i < Tabs; i++)
        {
            var packs = Packs.FindAll(pack => pack.TabType == i + 1);
            tabItem[i].IsClaimable = packs.Exists(static pack => pack.PackPrice.priceType is CostType.Free or CostType.Ads && pack.PackPurchaseChance > 0);
            isDue |= tabItem[i].IsClaimable;
            tabItem[i].Object.SetActive(tabs > 1 && packs.Count > 0);
            tabItem[i]._button.Element.Place(194 + 346 * place, LiveOpsGeneralPanel.PanelTop - 51);
            place += packs.Count > 0 ? 1 : 0;
            Kit.TextOf(tabItem[i])!.Text = packs is [var first, ..] ? Texts.Say(first.TabName) : "";
        }
        if (Lobby.mainGameUI.OrNone()?.liveOpsShopUI.OrNone() is { } button)
        {
            icon ??= LiveOpsShopAnimUI.On(button);
            icon.Run(master.end, isDue);
        }
        if (Object.ActiveInHierarchy)
        {
            Draw();
        }
    }

    public override void Show()
    {
        if (!masterPanel.Alive() || !masterPanel.expiry)
        {
            return;
        }
        PellowTracking.Track_Client_Enter_Shop($"Event {(EventLiveOpsType)masterPanel.eventId} Shop", true);
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        timeLeft.Run(masterPanel.end, Hide);
        SelectTab(1);
    }

    /// <summary>Also the paid row of the event's days.</summary>
    public void Delivered(int item)
    {
        if (masterPanel.OrNone() is { } master && IAPManager.ClaimOf(item)?.Path is { } path && (path.StartsWith(Api.EventShop, StringComparison.Ordinal) || path.StartsWith(Api.SignInMega, StringComparison.Ordinal)))
        {
            master.LookAgain();
        }
    }

    public void SelectTab(int index)
    {
        selected = index;
        view.Offset = Vector2.Zero;
        Draw();
    }

    void Draw()
    {
        for (int i = 0; i < Tabs; i++)
        {
            tabItem[i].IsActive = i + 1 == selected;
            EventTab.Arrange(tabItem[i]);
        }
        itemList.Fill(Packs.FindAll(pack => pack.TabType == selected), (row, pack) => row.SetData(this, pack));
    }

    void ILayout.Build()
    {
        head = EventHead.Build(this);
        EngineObject on = Canvas.IsWide ? head.Place! : this;
        float middle = Canvas.IsWide ? 558 : 540;
        on.Image("ui/common/rays", middle, 350, 620, 620).Colour(0xffe27a, 0.35f).Object.Add(new Spinning { spin = new Vector3(0, 0, 6) });
        nameTxt = Canvas.IsWide ? on.Ribbon("", 558, 14, 800, 68) : on.Ribbon("", 490, 112, 800, 68);
        logo = on.Image(null, middle, Canvas.IsWide ? 350 : 318, 250, 250);
        var clock = on.Image("ui/common/pill", middle, Canvas.IsWide ? 740 : 474, 480, 64);
        clock.Image("ui/common/timer", 36, 31, 48, 48);
        timeLeft = Countdown.On(clock.Title("", 264, 31, 400, 32).Colour(Kit.NumberText), static seconds => Texts.Say($"Time left: {LiveOpsGeneralPanel.Left(seconds)}"));
        var body = this.Group(540, 960, 1080, 1920, "Body").WideBy(1310, -352);
        body.Object.Add(new Rising());
        for (int i = 0; i < Tabs; i++)
        {
            tabItem.Add(EventTab.Build(body, null, " ", 0, 0, 336, new TabItem()));
        }
        var frame = body.Frame(540, LiveOpsGeneralPanel.PanelTop + 662, 1100, 1324).Wide(540, 1196, 1100, 1136);
        view = body.Scroll(540, LiveOpsGeneralPanel.PageMiddle, 1040, LiveOpsGeneralPanel.PageHeight);
        frame.Scrolls(view);
        var column = view.Content.Column(14);
        column.X = Along.Middle;
        column.Padding = new Vector4(0, 0, 10, 40);
        itemList = new(() => LiveOpsShopItem.Build(column));
        body.ListEnd();
        gamepadDefaultSelectable = closeButton = this.CloseButton(1006, 90).Wide(2442, 224);
    }
}

public sealed class LiveOpsShopItem : Component
{
    const string Placement = "BuyLiveOpsShopItemRewardVideo";

    public Cells<BasicItem> items = null!;
    public Label chancesLeft = null!, discountValue = null!, price = null!;
    public Button videoRewardBtn = null!, buyBtn = null!;
    public SceneObject tick = null!, discount = null!;

    LiveOpsShop shop = null!;
    LiveOpsShopData pack = null!;

    LiveOpsGeneralPanel Master => shop.masterPanel;

    public override void OnStarted()
    {
        videoRewardBtn.AddListener(() => Transaction.ForFilm(videoRewardBtn, Placement, ClaimOf(pack, Master.eventId), Master.LookAgain));
        buyBtn.AddListener(() => Transaction.ForMoney(buyBtn, pack.PackId, ClaimOf(pack, Master.eventId), pack.Items, Master.LookAgain, (pack.TabName, 0, (float)pack.PackPrice.priceValue), isShopItem: true));
    }

    /// <summary>By the time it is paid this row may show another pack.</summary>
    Action ClaimOf(LiveOpsShopData chosen, int eventId) => () =>
        Protocol_Set.Protocol_LiveOpsShopIAP_Request(chosen.PackId, eventId, chosen.PackPrice.priceType, reply => Master.Take(reply, $"ShopLiveOps_{chosen.PackId}"), null);

    public void SetData(LiveOpsShop shop, LiveOpsShopData data)
    {
        (this.shop, pack) = (shop, data);
        bool isLeft = data.PackPurchaseChance > 0, isFilm = data.PackPrice.priceType is CostType.Free or CostType.Ads;
        discount.SetActive(data.PackDiscountValue != -1);
        discountValue.Text = Texts.Say($"{data.PackDiscountValue}%\nValue");
        tick.SetActive(!isLeft);
        chancesLeft.Object.SetActive(isLeft);
        chancesLeft.Text = data.PackPurchaseChance == 1 ? Texts.Say("1 Chance Left") : Texts.Say($"{data.PackPurchaseChance} Chances Left");
        videoRewardBtn.Object.SetActive(isLeft && isFilm);
        buyBtn.Object.SetActive(isLeft && data.PackPrice.priceType == CostType.IAP);
        price.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(data.PackId) ?? "";
        items.Fill(data.Items, (cell, reward, i) =>
        {
            cell.Object.Get<Element>()!.Place(164 + 162 * i, 114);
            cell.SetData(reward, isRandomTechPart: true);
            cell.showInfoAction = () =>
            {
                PellowTracking.Track_Client_Click_Item("EventAutumnLeaves", pack.PackId.ToString(CultureInfo.InvariantCulture), pack.TabName, 0, "cash", (float)pack.PackPrice.priceValue);
                if (reward.itemType == EquipmentType.Choice)
                {
                    TitleScreenController.instance!.choiceChestPopup.OrNone()?.ShowInfo(reward, viewOnly: true);
                }
                else
                {
                    SceneScreens.Now?.ShowInfo(reward, cell.Object.Position);
                }
            };
        });
        discount.MoveToLastSibling();
    }

    public static LiveOpsShopItem Build(EngineObject parent)
    {
        var row = parent.Group(0, 0, 1020, 232, "Pack");
        row.Image("ui/liveops/shop-item", 510, 116, 1020, 232);
        var made = new LiveOpsShopItem { items = new(() => row.SmallItem(0, 0, 148, 34)) };
        var sign = row.Image("ui/common/tag-discount", 52, 44, 138, 138);
        (made.discount, made.discountValue) = (sign.Object, sign.Paragraph("", 69, 66, 100, 70, 25).Bold().Centred());
        made.chancesLeft = row.Text("", 838, 46, 290, 27).Colour(Kit.QuietText);
        made.videoRewardBtn = row.PriceButton(ButtonKind.Blue, "", "ui/common/video", Texts.Of("btn_free"), 838, 132, 290, 120, out _);
        made.buyBtn = row.Button(ButtonKind.Gold, "", 838, 132, 290, 120);
        made.price = made.buyBtn.Title("", 145, 54, 250, 46).Bold(0x7a2f1c);
        made.tick = row.Image("ui/common/check", 838, 116, 110, 110).Object;
        return row.Object.Add(made);
    }
}

/// <summary>The shop's button on the home screen: its picture floats, and it tells how long the event lasts.</summary>
public sealed class LiveOpsShopAnimUI : Component
{
    const float Radius = 5, Duration = 6;

    public Button button = null!;
    public Label time = null!;
    public SceneObject moveObj = null!;

    int endTime;
    Vector3 centre;

    public void Run(int end, bool isDue)
    {
        endTime = end;
        Object.SetActive(ServerTime.Now < end);
        Kit.BadgeOf(button)?.SetActive(isDue);
    }

    public override void FrameTick()
    {
        float angle = (float)(Engine.Time.Real / Duration % 1) * MathF.Tau;
        moveObj.LocalPosition = centre + new Vector3(Radius * MathF.Cos(angle), Radius * MathF.Sin(angle), 0);
        int left = endTime - ServerTime.Now;
        if (left <= 0)
        {
            Object.SetActive(false);
            return;
        }
        string text = Texts.Say($"{left / 86400}d {(left % 86400 / 3600).ToString("D2", CultureInfo.InvariantCulture)}h");
        if (time.Text != text)
        {
            time.Text = text;
        }
    }

    public static LiveOpsShopAnimUI On(Button button)
    {
        var picture = button.Object.GetAllInChildren<Image>().Find(image => image != button.Face)!.Object;
        return button.Object.Add(new LiveOpsShopAnimUI { button = button, moveObj = picture, centre = picture.LocalPosition, time = button.Caption("", 70, 112, 132, 24).Colour(Kit.NumberText) });
    }
}
