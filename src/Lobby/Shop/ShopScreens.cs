namespace AshBastion.Game;

// What the lobby asks of the shop's and the offers' screens.

public abstract class ValuePackPopup : Panel
{
    public abstract void Show(IAPValuePackType type);
}

public enum IAPValuePackType
{
    CombatCare = 1,
    Eqpt = 2,
    Adventure = 3,
}

/// <summary>An offer that fetches itself.</summary>
public abstract class PopupInteration2_3_Base : Panel
{
    /// <param name="isShow">Show it, if there is a live offer.</param>
    public abstract void SetUp(bool isShow, bool isBtn, Action? fallBack);
}

public abstract class EndlessGoodiesControl : Panel
{
    public bool fisrtInit;

    /// <summary>Unix seconds; 0 without an offer.</summary>
    public int expiry;

    public abstract void SetUp(bool isShow);
}

/// <summary>Shows campaigns where their conditions hold.</summary>
public abstract class CRMPopupPanel : Panel
{
    /// <summary>Account levels gained just now.</summary>
    public List<int> multiLevelUp = [];

    public abstract void CheckCampaign(CRMLocationCheckEnum location);
}

public abstract class CRMButtonControl : Panel
{
    public abstract void Init();

    public abstract void GetBtnCoolDown();

    public abstract void SetUpPosition(Vector3 position);
}
