using System.Collections;
using System.Globalization;

namespace AshBastion.Game;

/// <summary>The coupon shop is open for a while.</summary>
public sealed partial class CongratsPopup : Panel
{
    public Button claimBtn = null!;
    public Label timeText = null!;

    /// <summary>Seconds.</summary>
    public int timeLeft;

    Routine? timerRoutine;

    public override void OnStarted()
    {
        base.OnStarted();
        claimBtn.AddListener(ClaimCongrats);
    }

    public override void Show()
    {
        base.Show();
        timeLeft = (int)(GameDataManager.LoginData.couponShopExpiry - Clock.UnixSeconds);
        Draw();
        timerRoutine?.Stop();
        timerRoutine = StartRoutine(Countdown());
    }

    void Draw() => timeText.Text = Texts.Say($"Exprires in : {string.Create(CultureInfo.InvariantCulture, $"{timeLeft / 3600:#00}:{timeLeft % 3600 / 60:00}:{timeLeft % 60:00}")}");

    IEnumerator Countdown()
    {
        while (timeLeft > 0)
        {
            yield return Wait.Seconds(1);
            timeLeft--;
            Draw();
        }
        timeText.Text = "00:00:00";
    }

    public void ClaimCongrats()
    {
        foreach (var sibling in Object.Parent!.Children.ToArray())
        {
            if (sibling.ActiveSelf)
            {
                sibling.Get<Panel>()?.Hide();
            }
        }
        var tabs = TitleScreenController.instance!.bottomTabGroup;
        tabs.SelectBottom(BottomTabGroup.Home, 0f);
        tabs.SelectBottom(BottomTabGroup.Shop, 0.15f);
    }
}
