namespace AshBastion.Game;

/// <summary>A gift for the first purchase, whatever it was.</summary>
public sealed class FirstPurchaseGiftPanel : Panel, ILayout
{
    public Button browseShopBtn = null!, claimBtn = null!;
    public Cells<BasicItem> _items = null!;

    /// <summary>What is in it; other offers show it too.</summary>
    public List<BaseRewardData> listFirstPurchaseReward = [];

    Puppet box = null!;
    Label words = null!;

    public static bool IsEarned => GameDataManager.LoginData.purchaseCount > 0;

    public static string Words => IsEarned ? Texts.Say("You have bought something: all of this is yours.") : Texts.Of("shop_first_purchase_text");

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        browseShopBtn.AddListener(OnBrowseShop);
        claimBtn.AddListener(() => Transaction.Run(claimBtn, () => Protocol_Set.Protocol_ClaimFirstPurchaseReward_Request<BuyPackDataResponse>(OnUpdateClaim)));
    }

    public void SetData(List<BaseRewardData> rewards)
    {
        listFirstPurchaseReward = rewards;
        _items.Fill(rewards, (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Draw();
        PellowTracking.Track_Client_Trigger_Iam((int)PellowTracking.IAM_ID.FIRST_PURCHASE);
    }

    /// <summary>The first purchase may also come late, while it is open.</summary>
    public void Draw()
    {
        words.Text = Words;
        browseShopBtn.Hidden(IsEarned);
        claimBtn.Hidden(!IsEarned);
    }

    public override void FrameTick()
    {
        // Somebody looks out of it.
        float t = (float)(Time.Real % 3);
        box["lid"].Turn = t < 0.8f ? 7 * MathF.Sin(t / 0.8f * MathF.PI) : 0;
    }

    public void OnBrowseShop()
    {
        Lobby.ShowpanelByType(ScreenType.Shop);
        PellowTracking.Track_Client_Enter_Meta("shop", "FirstPurchaseGiftPanel");
        PellowTracking.Track_Client_Enter_Shop("0", true);
        Hide();
    }

    public void OnUpdateClaim(BuyPackDataResponse reply)
    {
        if (reply.data.userData is { } player)
        {
            GameDataManager.Instance!.ReloadLoginData(player);
            Hide();
            Lobby.shopPanel.OrNone()?.firstTimePurchasePack.Hidden();
            Lobby.mainGameUI.OrNone()?.rewardBtn.OrNone()?.Hide();
        }
        Lobby.showRewardItemsPanel.OrNone()?.SetData(reply.data.rewards, "FirstPurchase");
    }

    void ILayout.Build()
    {
        this.Spans(494, 1468);
        Popups.Ground(this, 700).Colour(0xffb53e, 0.4f);
        var frame = Popups.Frame(this, 1000, 940, 900, out var title);
        title.Text = Texts.Of("home_first_gift");
        box = frame.Puppet("Shop/first_purchase_gift", 470, 232, 330, 330);
        words = frame.Paragraph("", 470, 440, 800, 90, 36).Centred().Outlined();
        frame.Inset(470, 596, 860, 220);
        var cells = frame.Group(470, 596, 840, 190, "Rewards");
        cells.Row(18, fits: false).X = Along.Middle;
        _items = new(() => cells.Item(size: 184));
        browseShopBtn = frame.Button(ButtonKind.Gold, Texts.Of("shop_browse"), 470, 830, 600, 176, textSize: 70);
        claimBtn = frame.Button(ButtonKind.Green, Texts.Of("btn_claim"), 470, 830, 600, 176, textSize: 76);
        closeButton = frame.CloseButton(906, 110);
        gamepadDefaultSelectable = claimBtn;
    }
}
