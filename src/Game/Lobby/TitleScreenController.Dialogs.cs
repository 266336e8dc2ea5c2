namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    public LoadingPanel? loadingPanel;

    /// <summary>Stands while a purchase is under way.</summary>
    public LoadingPanel? LoadingPurchase;

    public NetworkErrorPanel? networkErrorPanel;
    public NoInternetPopup? noInternetPopup;
    public MainGameUI? mainGameUI;
}
