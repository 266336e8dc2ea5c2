namespace AshBastion.Game;

/// <summary>Sells the paid row, and says what it is worth: now, and over the whole event.</summary>
public sealed class ConfirmBuyMega : Panel, ILiveOpsSection, ILayout
{
    const string Group = "Sign-in";

    const int MostCells = 6;

    public Button btnBuy = null!;
    public List<BasicItem> unlockReward = [], followReward = [];
    public Label priceValue = null!;

    LiveOpsGeneralPanel masterPanel = null!;
    LiveOpsSignInData? row;

    public override void OnStarted()
    {
        base.OnStarted();
        btnBuy.AddListener(MegaBuyClick);
    }

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data)
    {
        (masterPanel, row) = (master, data.LiveOpsSignIn);
        if (row is not { MegaReward: false } || Days(master, row).Count == 0)
        {
            Hide();     // the event has ended while it was open: nobody pays for what is over
            return;
        }
        priceValue.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(row.PackId) ?? "";
        Fill(unlockReward, Sum(row.Tabs.Where(static day => day.Paid.State == TaskStatus.Completed)));
        Fill(followReward, Sum(Days(master, row)));
    }

    /// <summary>What the row can still give: once the missions have ended, no further day opens.</summary>
    public static List<LiveOpsTabData> Days(LiveOpsGeneralPanel master, LiveOpsSignInData row) =>
        row.Tabs.FindAll(day => master.expiryMission || (master.expiry && day.Paid.State == TaskStatus.Completed));

    /// <summary>Gems and the like are summed; each box of gear stands for itself.</summary>
    static List<BaseRewardData> Sum(IEnumerable<LiveOpsTabData> days) => [.. days.SelectMany(static day => day.Paid.Items)
        .GroupBy(static r => (r.type, r.type == ResourceType.Equipment ? r.itemId : 0)).OrderBy(static kind => kind.Key.type == ResourceType.Equipment)
        .Select(static kind =>
        {
            var sum = Json.Copy(kind.First());
            if (sum.type != ResourceType.Equipment)
            {
                sum.value = sum.quantity = kind.Sum(static reward => reward.value);
            }
            return sum;
        })];

    static void Fill(List<BasicItem> cells, List<BaseRewardData> kinds)
    {
        for (int i = 0; i < cells.Count; i++)
        {
            cells[i].Object.SetActive(i < kinds.Count);
            if (i >= kinds.Count)
            {
                continue;
            }
            if (kinds[i].type == ResourceType.Equipment)
            {
                cells[i].SetData(kinds[i]);
            }
            else
            {
                cells[i].SetDataFakeWithValue(kinds[i], kinds[i].value);
            }
            cells[i].ActiveShowInforReward(kinds[i]);
        }
    }

    void MegaBuyClick()
    {
        if (row is { MegaReward: false })
        {
            Transaction.ForMoney(btnBuy, row.PackId, () => Protocol_Set.Protocol_BuyMegaLiveOps_Request(masterPanel.eventId, reply =>
            {
                Hide();
                masterPanel.Take(reply, Group);
            }, null), Sum(Days(masterPanel, row)), masterPanel.LookAgain, (Group, 0, (float)row.Price.priceValue), isShopItem: true);
        }
    }

    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("liveops_mega_row"), 960, 1180, out closeButton);
        box.Image("ui/liveops/mega-emblem", 480, 200, 230, 230);
        Row(360, Texts.Of("liveops_mega_at_once"), unlockReward);
        Row(680, Texts.Of("liveops_mega_in_all"), followReward);
        btnBuy = box.Button(ButtonKind.Gold, "", 480, 1064, 460, 170);
        priceValue = btnBuy.Title("", 230, 76, 400, 70).Bold(0x7a2f1c);

        void Row(float y, string title, List<BasicItem> cells)
        {
            box.Title(title, 480, y, 840, 40).Colour(Kit.NumberText);
            box.Inset(480, y + 140, 860, 216);
            var row = box.Group(480, y + 140, 820, 184).Row(12, fits: false);
            row.X = Along.Middle;
            for (int i = 0; i < MostCells; i++)
            {
                cells.Add(row.SmallItem(0, 0, 124, 30));
            }
        }
    }
}
