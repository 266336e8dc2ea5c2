namespace AshBastion.Game;

/// <summary>Sells the paid row, and says what it is worth: now, and over the whole event.</summary>
public sealed class ConfirmBuyMega : Panel, ILiveOpsSection, ILayout
{
    const string Group = "Sign-in";

    /// <summary>The rewards are summed by kinds.</summary>
    static readonly Func<BaseRewardData, bool>[] kinds =
    [
        static r => r.type == ResourceType.Gem, static r => r.type == ResourceType.Design, static r => r.type == ResourceType.ReviveToken,
        static r => r is { type: ResourceType.Equipment, itemType: EquipmentType.All },
    ];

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
        if (row is not { MegaReward: false })
        {
            return;
        }
        priceValue.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(row.PackId) ?? "";
        for (int kind = 0; kind < kinds.Length; kind++)
        {
            Sum(unlockReward[kind], row.Tabs.Where(static day => day.Task[1].Status == 2), kinds[kind]);
            Sum(followReward[kind], row.Tabs, kinds[kind]);
        }
    }

    static void Sum(BasicItem cell, IEnumerable<LiveOpsTabData> days, Func<BaseRewardData, bool> isOfKind)
    {
        var rewards = days.SelectMany(static day => day.Task[1].Items).Where(isOfKind).ToList();
        cell.Object.SetActive(rewards.Count > 0);
        if (rewards.Count > 0)
        {
            cell.SetDataFakeWithValue(rewards[0], rewards.Sum(static reward => reward.value));
            cell.ActiveShowInforReward(rewards[0]);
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
            }, null), [.. row.Tabs.SelectMany(static day => day.Task[1].Items)], masterPanel.LookAgain, (Group, 0, (float)row.Price.priceValue));
        }
    }

    void ILayout.Build()
    {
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
            var row = box.Group(480, y + 140, 820, 184).Row(16, fits: false);
            row.X = Along.Middle;
            for (int i = 0; i < kinds.Length; i++)
            {
                cells.Add(row.Item(0, 0, 176));
            }
        }
    }
}
