/*
 * Shows how long the coupon shop stays open and leads the player there. Show runs the countdown
 * from the login data, and the button closes the open panels before it changes tabs.
 */
namespace AshBastion.Game;

/// <summary>The coupon shop is open for a while.</summary>
public sealed partial class CongratsPopup : Panel
{
    public Button claimBtn = null!;
    public Label timeText = null!;

    Countdown time = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        claimBtn.AddListener(ClaimCongrats);
    }

    public override void Show()
    {
        base.Show();
        time.Run((int)GameDataManager.LoginData.couponShopExpiry);
    }

    public void ClaimCongrats()
    {
        foreach (var open in Opened.Where(panel => panel.Alive() && panel != TitleScreenController.instance!.modeSelectPanel).ToList())
        {
            open.Hide();
        }
        var tabs = TitleScreenController.instance!.bottomTabGroup;
        // Home comes first because Select ignores an active tab: were the shop chosen already, its
        // screen would not be shown again.
        tabs.SelectBottom(BottomTabGroup.Home, 0f);
        tabs.SelectBottom(BottomTabGroup.Shop, ScreenType.GemPackShop);
    }
}
