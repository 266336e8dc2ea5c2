using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>The shop's screens with the real server.</summary>
public sealed class ShopTests
{
    readonly string folder = Directory.CreateTempSubdirectory("ash-shop-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;

    static void Press(Button button)
    {
        WholeGame.Until(() => button.IsInteractable, button.Object.Name);
        button.Press();
    }

    static void PressBuy()
    {
        WholeGame.Until(() => StoreWindow.IsOpen, "the till");
        Press((Button)Find.All<StoreWindow>()[0].gamepadDefaultSelectable!);
        WholeGame.Until(() => !StoreWindow.IsOpen && !Transaction.IsRunning, "the grant");
        WholeGame.Run(0.5f);
        Lobby.showRewardItemsPanel!.Hide();
    }

    [Fact]
    public void A_purchase_opens_the_gift_and_a_card_gives_its_gems_once_a_day()
    {
        using var game = new WholeGame(folder);
        WholeGame.Until(() => Scenes.Active == SceneNames.Floors, "the first battle");
        WholeGame.Fight(SceneNames.Floors, () => GameTimer.SharedInstance!.timer > 5);
        WholeGame.UntilLobbyIsOpen();

        Lobby.shopInsufficientPopup!.SetData(CostType.Gem, Login.gem + 50);
        Assert.Contains("50", Lobby.shopInsufficientPopup.insufficientTxt.Text);
        Lobby.shopInsufficientPopup.Hide();

        Lobby.mainGameUI!.ShowMonthlyCardPanel();
        WholeGame.Until(() => Lobby.monthlyCardPanel!.Object.ActiveInHierarchy, "the cards");
        var card = Lobby.monthlyCardPanel!.Object.GetAllInChildren<CardPlate>().Find(plate => !plate.isSuper)!;
        Press(card.buyBtn);
        PressBuy();
        Assert.Equal(1, Login.purchaseCount);
        Assert.Contains("30", card.timeleft.Text);
        int gems = Login.gem;
        Press(card.claimBtn);
        WholeGame.Until(() => card.claimed.ActiveSelf, "the gems of the day");
        WholeGame.Run(0.5f);
        Assert.Equal(gems + 60, Login.gem);
        Assert.False(card.claimBtn.Object.ActiveSelf);
        Lobby.monthlyCardPanel.Hide();

        Lobby.firstPurchaseGiftPanel!.Show();
        WholeGame.Run(0.3f);
        Press(Lobby.firstPurchaseGiftPanel.claimBtn);
        WholeGame.Until(() => !Lobby.firstPurchaseGiftPanel.Object.ActiveInHierarchy, "the gift", 20);
        Assert.Equal(gems + 60 + 200, Login.gem);
    }
}
