using System.Globalization;

namespace AshBastion.Game;

/// <summary>A reward for every few account levels, in three columns; two of them are sold.</summary>
public sealed partial class GrowthFundsPanel : Panel, ISells
{
    const int Premium = 30001032, Super = 30001033;

    public Button buyPremium = null!, buySuper = null!;
    public SceneObject boughtPremium = null!, boughtSuper = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static List<PackageData> Packages => GameDataManager.growthFundsData!.groupPackages[0].packages;
    static List<GrowthFundsDataUser> Owned => GameDataManager.growthFundsDataUser!;

    public override void OnStarted()
    {
        base.OnStarted();
        buyPremium.AddListener(() => BuyGrowthFunds(Premium, buyPremium));
        buySuper.AddListener(() => BuyGrowthFunds(Super, buySuper));
    }

    public override void Show()
    {
        if (GameDataManager.growthFundsData is null || GameDataManager.growthFundsDataUser is not { Count: >= 3 })
        {
            return;
        }
        LoadDataUI();
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        ShowFirstClaim();
        PellowTracking.Track_Client_Trigger_Iam((int)PellowTracking.IAM_ID.GROWTH_FUND);
    }

    public override void Hide()
    {
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen)
        {
            Lobby.mainGameUI.OrNone()?.LookForGrowthFund();
        }
    }

    public void Delivered(int item)
    {
        if (Object.ActiveInHierarchy)
        {
            Protocol_Set.Protocol_GrowthFunds_Request(reply =>
            {
                GameDataManager.growthFundsDataUser = reply.data;
                LoadDataUI();
            });
        }
    }

    public void LoadDataUI()
    {
        var store = IAPManager.instance.OrNone();
        Kit.TextOf(buyPremium)!.Text = store?.FindIapPack_Price(Premium) ?? "";
        Kit.TextOf(buySuper)!.Text = store?.FindIapPack_Price(Super) ?? "";
        buyPremium.Hidden(Owned[1].status);
        boughtPremium.SetActive(Owned[1].status);
        buySuper.Hidden(Owned[2].status);
        boughtSuper.SetActive(Owned[2].status);
        for (int column = 0; column < 3; column++)
        {
            var (package, owned) = (Packages[column], Owned[column]);
            columns[column].Fill(package.rewardDatas, (cell, reward, i) =>
            {
                cell.Place(column, i);
                cell.SetData(package.packID, reward, owned);
            });
        }
        int level = GameDataManager.LoginData.level;
        levels.Fill(Packages[0].rewardDatas, (mark, reward, i) => mark.SetData(i, reward.levelRequired, reward.levelRequired <= level));
        gamepadDefaultSelectable = columns.SelectMany(static column => column.Shown).FirstOrDefault(static cell => cell.IsReady)?.thisBtn
            ?? Array.Find([buyPremium, buySuper], static price => price.Object.ActiveSelf) ?? closeButton;
        DrawTrack(Packages[0].rewardDatas.Count(reward => reward.levelRequired <= level));
    }

    void BuyGrowthFunds(int packId, Button button) =>
        Transaction.ForMoney(button, packId, () => Protocol_Set.Protocol_BuyGrowthFunds_Request(packId, reply =>
        {
            GameDataManager.growthFundsDataUser = reply.data;
            LoadDataUI();
            Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, player => GameDataManager.Instance!.ReloadLoginData(player), () => { });
        }, null), [new BaseRewardData { type = ResourceType.Gem, value = Packages[packId == Premium ? 1 : 2].rewardDatas.Where(reward => reward.type == ResourceType.Gem).Sum(reward => reward.value) }]);

    public void ClickReward(int packId, int level, Button button)
    {
        var owned = Owned.FindLast(column => column.packID == packId);
        if (owned is { status: true } && GameDataManager.LoginData.level >= level && owned.progress?.Contains(level) != true)
        {
            Transaction.Run(button, () => Protocol_Set.Protocol_ClaimGrowthFunds_Request(packId, level, LoadReward));
        }
    }

    void LoadReward(GrowthFundsRewardDataResponse reply)
    {
        GameDataManager.Instance!.ReloadLoginData(reply.data.userData);
        GameDataManager.growthFundsDataUser = reply.data.data;
        LoadDataUI();
        Lobby.showRewardItemsPanel.OrNone()?.SetData(reply.data.rewardDatas, "RewardPatrol");
    }
}

public sealed partial class GrowthFundsPanel : ILayout, IWide
{
    const float Top = 812, Step = 280, Track = 3160;

    static readonly string[] looks = ["free", "premium", "super"];

    readonly Cells<GrowthFundsItem>[] columns = new Cells<GrowthFundsItem>[3];
    Cells<FundLevel> levels = null!;
    ScrollView scroll = null!;
    Element content = null!, shade = null!, line = null!;
    Cover rail = null!;

    public static float ColumnX(int column) => 320 + 290 * column;

    public static float CellY(int row) => 45 + Step / 2 + Step * row;

    void ILayout.Build()
    {
        if (Canvas.IsWide)
        {
            this.Backdrop();
            this.Image("ui/common/rays", 668, 540, 2000, 2000).Colour(0xffe08a, 0.34f).Object.Add(new Turning { speed = 3 });
            this.Image("Shop/growth_fund", 668, 530, 600, 600);
            this.Ribbon(Texts.Of("home_growth_fund"), 668, 900, 760, 66);
            this.Paragraph(Texts.Of("fund_text"), 668, 1070, 760, 180, 34).Centred().Outlined();
        }
        else
        {
            this.Cover(0x150c26, 0).Blocks().Object.Add(new Backdrop());
            var sky = this.Group(540, 300, Canvas.Width, 600, "Sky");
            sky.Object.Add<Mask>();
            sky.Image("ui/shop/fund-sky", 540, 300, Canvas.Width, 600);
            sky.Image("ui/common/glow-rays", 230, 400, 2400, 2400).Colour(0xffe27a, 0.55f).Object.Add(new Turning { speed = 3 });
            this.MeetsSky();
            this.Image("Shop/growth_fund", 226, 396, 340, 340);
            this.Ribbon(Texts.Of("home_growth_fund"), 690, 270, 640, 60);
            this.Paragraph(Texts.Of("fund_text"), 690, 450, 620, 130, 29).Centred().Outlined();
        }
        var frame = this.Image("ui/common/panel", 540, 1290, 1108, 1420).Wide(1850, 781, 1100, 1262).Blocks();
        scroll = Canvas.IsWide ? this.Scroll(1850, 883, Canvas.Width, 994) : this.Scroll(540, (Top + 1920) / 2, Canvas.Width, 1920 - Top);
        frame.Scrolls(scroll);
        if (Canvas.IsWide)
        {
            this.Image("ui/common/fade", 1850, 398, 1060, 24).Turned(180);       // below the heads
        }
        content = scroll.Content.Get<Element>()!;
        content.Size = new Vector2(Canvas.Width, Track);
        content.Plate(96, Track / 2, 26, Track, Kit.Ink);
        rail = content.Plate(96, 0, 14, 0, 0xffb53e);
        for (int i = 0; i < 3; i++)
        {
            content.Image("ui/shop/fund-" + looks[i], ColumnX(i), Track / 2, 278, Track + 80);
        }
        shade = content.Plate(540, 0, Canvas.Width - 40, 0, Kit.Ink, 0.42f).Element;
        line = content.Group(540, 0, 1040, 12, "Line");
        line.Plate(520, 6, 1040, 14, Kit.Ink);
        line.Plate(520, 6, 1032, 7, 0xffc94d);
        for (int i = 0; i < 3; i++)
        {
            columns[i] = new(() => GrowthFundsItem.Make(content, this));
        }
        levels = new(() => FundLevel.Make(content));

        var heads = this.Group(540, 960, Canvas.Width, Canvas.Height, "Heads").WideBy(1310, -430);
        if (!Canvas.IsWide)
        {
            heads.Plate(540, 705, Canvas.Width, 214, Kit.PanelFill);
        }
        heads.Caption(Texts.Of("label_level"), 96, 705, 150, 28).Colour(Kit.QuietText);
        var free = Head(0, Texts.Of("btn_free"));
        free.Image("ui/common/gift", 139, 124, 92, 92);
        (buyPremium, boughtPremium) = Sold(1, "fund_premium");
        (buySuper, boughtSuper) = Sold(2, "fund_super");
        closeButton = this.CloseButton(1010, 200, 88).Wide(2442, 196);

        Image Head(int column, string name)
        {
            var head = heads.Image("ui/shop/fund-" + looks[column], ColumnX(column), 709, 278, 194);
            head.Title(name, 139, 44, 240, 40);
            return head;
        }

        (Button, SceneObject) Sold(int column, string name)
        {
            var head = Head(column, Texts.Of(name));
            var bought = head.Group(139, 124, 240, 80, "Bought");
            bought.Image("ui/common/check", 42, 40, 62, 62);
            bought.Title(Texts.Say("Bought"), 156, 40, 150, 32).Colour(Kit.GoodText);
            return (head.Button(ButtonKind.Gold, " ", 139, 126, 244, 104, textSize: 46), bought.Object);
        }
    }

    void DrawTrack(int reached)
    {
        float filled = reached == 0 ? 0 : reached * Step + 45;
        (shade.Height, rail.Element.Height) = (Track - filled, filled);
        shade.Place(540, (filled + Track) / 2);
        rail.Element.Place(96, filled / 2);
        line.Place(540, filled);
    }

    void ShowFirstClaim()
    {
        int row = columns.SelectMany(column => column.Shown.Select((cell, i) => (cell, i))).Where(at => at.cell.IsReady).Select(at => at.i).DefaultIfEmpty(-1).Min();
        int level = GameDataManager.LoginData.level;
        row = row < 0 ? Packages[0].rewardDatas.Count(reward => reward.levelRequired <= level) - 1 : row;
        scroll.GlideTo(new Vector2(0, CellY(Math.Max(0, row)) - (Canvas.IsWide ? 172 : 320)), 0.4f);
    }
}

/// <summary>A level of the growth fund, on the rail beside its columns.</summary>
public sealed class FundLevel : Component
{
    Image mark = null!;
    Label number = null!;

    public static FundLevel Make(EngineObject parent)
    {
        var mark = parent.Image("ui/shop/fund-level", 96, 0, 118, 118);
        return mark.Object.Add(new FundLevel { mark = mark, number = mark.Title("", 59, 59, 84, 42) });
    }

    public void SetData(int row, int level, bool isReached)
    {
        mark.Element.Place(96, GrowthFundsPanel.CellY(row));
        mark.Sprite = ArtLibrary.Find(isReached ? "ui/shop/fund-level-on" : "ui/shop/fund-level");
        number.Text = level.ToString(CultureInfo.InvariantCulture);
        number.Colour(isReached ? 0xffffff : Kit.QuietText);
    }
}

/// <summary>A reward of the growth fund.</summary>
public sealed class GrowthFundsItem : Component
{
    public Button thisBtn = null!;
    public Image icon = null!;
    public Label value = null!;
    public SceneObject popupClaimed = null!, iconLock = null!, claimedObject = null!, noti = null!;

    GrowthFundsPanel panel = null!;
    int id, level, row;

    /// <summary>It can be taken now.</summary>
    public bool IsReady { get; private set; }

    public override void OnStarted() => thisBtn.AddListener(() => panel.ClickReward(id, level, thisBtn));

    public void Place(int column, int row)
    {
        this.row = row;
        thisBtn.Element.Place(GrowthFundsPanel.ColumnX(column), GrowthFundsPanel.CellY(row));
    }

    public void SetData(int pack, BaseRewardData reward, GrowthFundsDataUser column)
    {
        bool isSame = id == pack && level == reward.levelRequired, wasReady = isSame && IsReady, wasLocked = isSame && iconLock.ActiveSelf;
        (id, level) = (pack, reward.levelRequired);
        bool isReached = GameDataManager.LoginData.level >= level, isOpen = isReached && column.status;
        bool isClaimed = isOpen && column.progress?.Contains(level) == true;
        IsReady = isOpen && !isClaimed;
        thisBtn.Face!.Sprite = ArtLibrary.Find(IsReady ? "ui/shop/fund-cell-ready" : isReached ? "ui/shop/fund-cell" : "ui/shop/fund-cell-off");
        icon.Sprite = LoadResourcesController.Instance.LoadIconCurrency(reward.type);
        icon.Alpha = isReached ? 1 : 0.62f;
        value.Text = "x " + reward.value.ToString(CultureInfo.InvariantCulture);
        popupClaimed.SetActive(IsReady);
        icon.Element.Place(106, IsReady ? 70 : 84);         // room for what stands on its foot
        value.Element.Place(106, IsReady ? 138 : 160);
        noti.SetActive(IsReady);
        claimedObject.SetActive(isClaimed);
        if (isClaimed && wasReady)
        {
            claimedObject.Children[0].Stamp();
        }
        if (isOpen && wasLocked)
        {
            OpenLock();
        }
        else
        {
            iconLock.SetActive(!isOpen);
        }
    }

    /// <summary>The column was bought: its locks jump off from top to bottom.</summary>
    void OpenLock()
    {
        var home = iconLock.LocalPosition;
        Tweens.Value(iconLock, 0, 1, 0.35f, t =>
        {
            iconLock.LocalPosition = home + new Vector3(60 * t, 150 * t - 260 * t * t, 0);
            iconLock.LocalRotation = -120 * t;
            iconLock.LocalScale = new Vector3(1 - 0.6f * t);
        }).SetDelay(0.3f + 0.06f * row).SetUnscaled().OnComplete(() =>
        {
            iconLock.SetActive(false);
            (iconLock.LocalPosition, iconLock.LocalRotation, iconLock.LocalScale) = (home, 0, Vector3.One);
        });
    }

    public static GrowthFundsItem Make(EngineObject parent, GrowthFundsPanel panel)
    {
        var button = parent.Button("ui/shop/fund-cell", 0, 0, 212, 212);
        var item = new GrowthFundsItem { panel = panel, thisBtn = button };
        item.icon = button.Image(null, 106, 84, 124, 124);
        item.icon.KeepsProportions = true;
        item.value = button.Title("", 106, 160, 160, 38);
        var over = button.Plate(106, 104, 184, 180, Kit.Ink, 0.62f);
        over.Image("ui/common/check", 92, 90, 112, 112);
        item.claimedObject = over.Object;
        var tag = button.Image("ui/common/button-green", 106, 204, 180, 72);
        tag.BorderScale = 0.6f;
        tag.Title(Texts.Of("btn_claim"), 90, 31, 150, 30);
        item.popupClaimed = tag.Object;
        item.iconLock = button.Image("ui/common/lock", 190, 24, 60, 72).Object;
        item.noti = button.Badge(196, 16).Object;
        return button.Object.Add(item);
    }
}
