namespace AshBastion.Game;

/// <summary>The home screen.</summary>
public sealed partial class MainGameUI : Component
{
    public void CheckFirstPurchaseNoti()
    {
    }

    /// <summary>Remembers where the player just was.</summary>
    public void SetValueCRM(CRMLocationCheckEnum value, bool checkTut)
    {
    }

    /// <summary>The lobby is free for popups that come by themselves.</summary>
    public bool CheckLoadTut() => true;
}
