namespace AshBastion.Game;

/// <summary>The home screen.</summary>
public sealed partial class MainGameUI : Component
{
    public void CheckFirstPurchaseNoti()
    {
    }
}
