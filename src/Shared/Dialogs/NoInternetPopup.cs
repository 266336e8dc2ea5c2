namespace AshBastion.Game;

/// <summary>Stands while the game server cannot be reached. Its button goes on with what was interrupted, once it can.</summary>
public sealed partial class NoInternetPopup : Panel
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
}
