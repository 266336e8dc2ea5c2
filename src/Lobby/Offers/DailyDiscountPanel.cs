using System.Globalization;

namespace AshBastion.Game;

/// <summary>Packs of the day, the week and the month. Days with a purchase lead to presents.</summary>
public sealed partial class DailyDiscountPanel : Panel, ISells
{
    const string Source = "Daily discount", Placement = "BuyDailyPackRewardVideo";

    static readonly (string Picture, string Title)[] looks = [("discount-daily", "Daily Discount"), ("discount-weekly", "Weekly Discount"), ("discount-monthly", "Monthly Discount")];

    TypeDailyDiscount currentTab;

    /// <summary>When it was fetched, by the server's clock: what it says about times counts from there.</summary>
    int fetched;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static DailyDiscountData? Data => GameDataManager.dailyDiscountData?.data?.FirstOrDefault();

    static bool IsForFilm(PackDiscount pack) => pack.packPrice is { priceType: CostType.Ads, buyLimit: > 0 };

    /// <summary>The home screen has just fetched what it shows.</summary>
    public override void Show()
    {
        if (Data is null || Object.ActiveInHierarchy)
        {
            return;
        }
        fetched = ServerTime.Now;
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadUI();
        PellowTracking.Track_Client_Enter_Shop("DailyDiscount", true);
    }

    public void SwitchTabDiscount(TypeDailyDiscount tab)
    {
        if (currentTab != tab)
        {
            currentTab = tab;
            LoadUI();
        }
    }

    public void LoadUI()
    {
        if (Data is not { } data)
        {
            return;
        }
        var (picture, name) = looks[(int)currentTab];
        bg.Sprite = ArtLibrary.Find("ui/offers/" + picture);
        title.Text = Texts.Say(name);
        var packs = data.packsDiscount.FindAll(pack => pack.packType == currentTab);
        rows.Fill(packs, (row, pack) => row.Init(pack, Buy));
        for (int i = 0; i < tabs.Length; i++)
        {
            tabs[i].IsActive = i == (int)currentTab;
            EventTab.Arrange(tabs[i]);
            tabs[i].IsClaimable = data.packsDiscount.Exists(pack => (int)pack.packType == i && IsForFilm(pack));
        }
        milestoneCtrl.Init(data.total_day, data.totalDaysPurchase, Collect);
        if (packs is [{ refreshTime: > 0 } first, ..])
        {
            time.Run(fetched + (int)first.refreshTime, Refresh);
        }
        else
        {
            time.Stop();
        }
    }

    /// <summary>Another period has begun: there are other packs.</summary>
    void Refresh() => Protocol_Set.Protocol_DailyDiscount_Request(reply =>
    {
        GameDataManager.dailyDiscountData = reply;
        fetched = ServerTime.Now;
        if (this != null)
        {
            LoadUI();
            Lobby.mainGameUI.OrNone()?.OnCheckNotificationDailyDiscount(reply);
        }
    });

    public void Delivered(int item)
    {
        if (Object.ActiveInHierarchy)
        {
            Refresh();
        }
    }

    void Buy(Button button, PackDiscount pack)
    {
        PellowTracking.Track_Client_Click_Item("DailyDiscount", pack.packID.ToString(CultureInfo.InvariantCulture), "0", 0, pack.packPrice.priceType.ToString(), pack.packPrice.value);
        void Claim() => Protocol_Set.Protocol_BuyDailyDiscount_Request(pack.packID, pack.packPrice.priceType, OnBuyDailyDiscount, null);
        if (pack.packPrice.priceType == CostType.Ads)
        {
            Transaction.ForFilm(button, Placement, Claim, Refresh);
        }
        else
        {
            Transaction.ForMoney(button, pack.packID, Claim, pack.itemList, Refresh, ("0", 0, pack.packPrice.value));
        }
    }

    void OnBuyDailyDiscount(DailyDiscountReturn reply)
    {
        if (Data is { } data)
        {
            // By the end of the film, or of the payment, there may be the packs of another day.
            data.packsDiscount.Find(row => row.packID == reply.data.packDiscount.packID)?.packPrice.buyLimit = 0;
            (data.total_day, data.totalDaysPurchase) = (reply.data.totalDay, reply.data.milestone);
        }
        Granted(reply.data.user, reply.data.packDiscount.itemList);
    }

    void Collect(DiscountMilestone cell, MileStone milestone) =>
        Transaction.Run(cell.item._button, () => Protocol_Set.Protocol_ClaimDailyDiscountMilestone_Request(milestone.taskName, reply =>
        {
            Data?.totalDaysPurchase = reply.data;
            Granted(reply.user, reply.item_list);
        }));

    void Granted(LoginData player, List<BaseRewardData> rewards)
    {
        GameDataManager.Instance!.ReloadLoginData(player);
        LoadUI();
        Lobby.mainGameUI.OrNone()?.OnCheckNotificationDailyDiscount(GameDataManager.dailyDiscountData!);
        Lobby.showRewardItemsPanel.OrNone()?.SetData(rewards, Source);
    }
}

/// <summary>A pack: what is in it, by how much it is worth more than it costs, and its price.</summary>
public sealed class PackDiscountUIController : Component
{
    public PackDiscount packData = null!;
    public Button buyBtn = null!;

    Cells<BasicItem> rewards = null!;
    Image bg = null!, tag = null!, tick = null!, film = null!;
    Label value = null!, price = null!;
    Action<Button, PackDiscount>? buy;

    public override void OnStarted() => buyBtn.AddListener(() => buy?.Invoke(buyBtn, packData));

    public void Init(PackDiscount pack, Action<Button, PackDiscount> buy)
    {
        (packData, this.buy) = (pack, buy);
        rewards.Fill(pack.itemList, (cell, reward) =>
        {
            cell.SetDataDailyDiscountItem(reward);
            cell.ActiveShowInforReward(reward);
        });
        bool isBought = pack.packPrice.buyLimit <= 0, isFilm = pack.packPrice.priceType == CostType.Ads;
        bg.Sprite = ArtLibrary.Find("ui/offers/discount-row-" + (isBought ? "bought" : isFilm ? "free" : pack.packType.ToString().ToLowerInvariant()));
        tick.Hidden(!isBought);
        buyBtn.Hidden(isBought);
        buyBtn.ShowFilm(film, isFilm);
        tag.Hidden(isFilm || isBought);
        value.Text = Texts.Say($"{pack.value}%<br>value");
        price.Text = isFilm ? Texts.Of("btn_free") : IAPManager.instance.OrNone()?.FindIapPack_Price(pack.packID) ?? "";
        price.Bold(isFilm ? Kit.Ink : 0x7a2f1c);
        buyBtn.Face!.Sprite = ArtLibrary.Find(isFilm ? "ui/common/button-blue" : "ui/common/button-gold");
    }

    public static PackDiscountUIController Make(EngineObject list)
    {
        var row = list.Inset(0, 0, 930, 196);
        var cells = row.Group(240, 98, 440, 160, "Rewards");
        cells.Row(14, fits: false);
        var buy = row.Button(ButtonKind.Gold, " ", 776, 100, 270, 130, textSize: 46);
        var pack = new PackDiscountUIController
        {
            rewards = new(() => cells.Item(size: 156)),
            bg = row,
            tag = row.Image("ui/common/tag-discount", 560, 96, 158, 158).Turned(-8),
            tick = row.Image("ui/common/check", 776, 98, 110, 110),
            buyBtn = buy,
            price = Kit.TextOf(buy)!,
            film = buy.Film(62, 62),
        };
        pack.value = pack.tag.Paragraph("", 79, 76, 120, 80, 32).Centred().Bold();
        return row.Object.Add(pack);
    }
}

/// <summary>Days with a purchase fill a bar that leads to presents.</summary>
public sealed class MilestoneDiscountUIController : Component
{
    const float BarLeft = 90, BarWidth = 770;

    Label days = null!;
    Image fill = null!;
    Cells<DiscountMilestone> milestones = null!;

    public void Init(int totalDays, List<MileStone> data, Action<DiscountMilestone, MileStone> collect)
    {
        days.Text = Texts.Of("discount_days") + " " + totalDays.ToString(CultureInfo.InvariantCulture);
        fill.FillAmount = data.Count == 0 ? 0 : MilestoneBar.EvenShare(totalDays, data.ConvertAll(milestone => milestone.taskName));
        milestones.Fill(data, (cell, milestone, i) =>
        {
            cell.Object.Get<Element>()!.Place(BarLeft + BarWidth * (i + 1f) / data.Count, 132);
            cell.Draw(milestone, collect);
        });
    }

    public static MilestoneDiscountUIController Make(EngineObject frame, float x, float y)
    {
        var bar = frame.Inset(x, y, 960, 246);
        return bar.Object.Add(new MilestoneDiscountUIController
        {
            days = bar.Caption("", 480, 32, 900, 30).Colour(Kit.QuietText),
            fill = bar.Bar("energy", BarLeft + BarWidth / 2, 124, BarWidth + 20, 44),
            milestones = new(() => DiscountMilestone.Make(bar)),
        });
    }
}

/// <summary>A present for days with a purchase.</summary>
public sealed class DiscountMilestone : Component
{
    public BasicItem item = null!;

    Label label = null!;

    public void Draw(MileStone milestone, Action<DiscountMilestone, MileStone> collect)
    {
        var reward = milestone.itemList[0];
        item.SetData(reward, status: milestone.status);
        item.claimed!.SetActive(milestone.status == TaskStatus.Claimed);
        item.canClaim!.SetActive(milestone.status == TaskStatus.Completed);
        label.Text = milestone.taskName.ToString(CultureInfo.InvariantCulture);
        item.BasicItem_AddListener(() => TitleScreenController.instance!.ShowCard(reward, item.Object.Position));
        if (milestone.status != TaskStatus.Inprogress)
        {
            item.BasicItem_AddListener(() =>
            {
                if (milestone.status == TaskStatus.Completed)
                {
                    collect(this, milestone);
                }
            });
        }
    }

    public static DiscountMilestone Make(EngineObject bar)
    {
        var place = bar.Group(0, 0, 116, 116, "Milestone");
        var disc = place.Image("ui/common/pill", 58, 132, 70, 44);
        return place.Object.Add(new DiscountMilestone { item = place.Item(58, 50, 112), label = disc.Title("", 35, 21, 60, 30) });
    }
}
