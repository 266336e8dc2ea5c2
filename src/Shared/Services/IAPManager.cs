namespace AshBastion.Game;

/// <summary>Purchases in the platform's store.</summary>
public sealed partial class IAPManager : Component
{
    public static IAPManager? instance;

    /// <param name="outcome">Called once: whether it was bought, and what went wrong if not.</param>
    public void BuyProduct(int itemId, Action<bool, string> outcome) => outcome(false, "The store is closed");

    public string FindIapPack_Price(int itemId) => "";
}
