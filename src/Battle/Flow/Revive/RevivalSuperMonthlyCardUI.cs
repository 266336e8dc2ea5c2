namespace AshBastion.Game;

/// <summary>The free revive of those who own the super monthly card; the card itself for the others.</summary>
public sealed partial class RevivalSuperMonthlyCardUI : GravePanel
{
    const int FreeRevives = 2;
    const string Name = "respawn_super_monthly_card";

    public SceneObject buySMC = null!, reviveSMC = null!;
    public Label instantText = null!, dailyText = null!, priceText = null!, reviveText = null!;
    public Button buyBtn = null!, reviveBtn = null!, closeBtn = null!;

    /// <summary>The loading picture stands behind the store's window, and after it until the card works.</summary>
    bool isBuying;

    static GameController Game => GameController.instance!;
    static IAPMonthlyCardData? Card => GameDataManager.MonthlyCard?.ElementAtOrDefault(1);

    public override void OnStarted()
    {
        buyBtn.AddListener(BuyMonthyCard);
        reviveBtn.AddListener(Revival);
        closeBtn.AddListener(CloseRevive);
    }

    public override void Show()
    {
        bool owned = Game.numberRevivalFree > 0 || Card is null || GameDataManager.LoginData.subscriptions.Exists(s => s.packID == Card.packID);
        gamepadDefaultSelectable = owned ? reviveBtn : buyBtn;       // closing it gives the battle up
        base.Show();
        buySMC.SetActive(!owned);
        reviveSMC.SetActive(owned);
        reviveText.Text = Game.numberRevivalFree.ToString();
        if (Card is { } card)
        {
            instantText.Text = "x " + card.itemList?.FirstOrDefault()?.value;
            dailyText.Text = "x " + card.dailyReward?.FirstOrDefault()?.value;
            priceText.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(card.packID) ?? "";
        }
    }

    public override void Hide()
    {
        base.Hide();
        PellowTracking.Track_Client_Popup(Name, "close");
    }

    public void CloseRevive()
    {
        if (Transaction.IsRunning)
        {
            return; // the card is being paid for
        }
        Hide();
        PellowTracking.Track_Client_Popup(Name, "click");
        PauseController.SharedInstance!.UnPause();
        Game.ChangeState<PlayerDeadState>();
    }

    public void Revival()
    {
        if (Game.numberRevivalFree <= 0)
        {
            return;
        }
        Hide();
        PellowTracking.Track_Client_Popup("Revival_Free", "click");
        PellowTracking.Track_Client_Respawn("super_monthly_card", 0, 0);
        PellowTracking.Track_Client_Popup(Name, "click");
        Game.numberRevivalFree--;
        BackToLife.Run(false);
    }

    public void BuyMonthyCard()
    {
        if (Card is not { } card)
        {
            return;
        }
        PellowTracking.Track_Client_Popup(Name, "click");
        PellowTracking.Track_Client_Click_Item("RevivePopUp", card.packID.ToString(), "", 0, card.price?.priceType ?? "", card.price?.value ?? 0);
        isBuying = true;
        Game.loadingPanel.typeLoading = LoadingScenePanel.Purchase;
        Game.loadingPanel.Show();
        Transaction.ForMoney(buyBtn, card.packID, () => Protocol_Set.Protocol_BuyMonthlyCard_Request(card.packID, ReloadData, null), card.itemList);
    }

    public override void FrameTick()
    {
        base.FrameTick();
        if (!Transaction.IsRunning)
        {
            HidePicture();      // he did not buy it, or the answer failed
        }
    }

    void HidePicture()
    {
        if (isBuying)
        {
            isBuying = false;
            Game.loadingPanel.Hide();
        }
    }

    public void ReloadData(MonthlyCardRewardResponse reply)
    {
        HidePicture();
        Game.numberRevivalFree = FreeRevives;
        CardPlate.Apply(reply.data);
        Show();
    }
}
