namespace AshBastion.Game;

/// <summary>Stands while the game server cannot be reached. Its button goes on with what was interrupted, once it can.</summary>
public sealed class NoInternetPopup : Panel, ILayout
{
    public Button retryButton = null!;

    Action? callbackWhenHaveInternet;

    public override void OnStarted()
    {
        base.OnStarted();
        retryButton.AddListener(OnRetry);
    }

    public void Show(Action? callback)
    {
        Show();
        callbackWhenHaveInternet = callback;
    }

    public override void Hide()
    {
        base.Hide();
        callbackWhenHaveInternet = null;
    }

    public void OnRetry()
    {
        if (UtilityGame.IsNoneConnectInternet)
        {
            return;
        }
        var callback = callbackWhenHaveInternet;
        Hide();
        callback?.Invoke();
    }

    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("dialog_offline_title"), 880, 620, out var corner);
        corner.Hidden();        // there is nothing to go back to
        box.Image("ui/common/no-internet", 440, 190, 170, 170).KeepsProportions = true;
        box.Paragraph(Texts.Of("dialog_offline_text"), 440, 350, 740, 140, 38);
        retryButton = box.Button(ButtonKind.Green, Texts.Of("btn_retry"), 440, 500, 340, 120);
    }
}
