using System.Globalization;

namespace AshBastion.Game;

/// <summary>What something costs: white where the player can pay it, red where he cannot, and then the way to more.</summary>
public static class Price
{
    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    /// <param name="before">Such as "x".</param>
    public static void Draw(Label label, int price, int owned, string before = "") =>
        label.Text = $"<color={(owned < price ? "red" : "white")}>{before}{price.ToString(CultureInfo.InvariantCulture)}</color>";

    /// <summary>True where the player has enough. Otherwise he is shown where to get more, and the screen that asked makes room.</summary>
    public static bool CoversOrOffers(CostType type, int price, int owned, Panel? from = null) =>
        owned >= price || Refuse(type == CostType.Gold ? "Not enough gold" : type == CostType.Gem ? "Not enough gems" : "Not enough chest keys", from, offer => offer.SetData(type, price));

    public static bool CoversOrOffers(ResourceData price, int owned, Panel? from = null) =>
        owned >= price.value || Refuse(price.type == ResourceType.Gold ? "Not enough gold" : price.type == ResourceType.Gem ? "Not enough gems" : "Not enough designs", from, offer => offer.SetData(price));

    static bool Refuse(string message, Panel? from, Action<ShopInsufficientPopup> show)
    {
        AudioManager.Instance.PlaySound(SoundName.Denied);
        if (Transaction.HasJustEnded)
        {
            return false;       // he clicks on, and it was his last click that took the rest
        }
        if (Lobby?.shopInsufficientPopup.OrNone() is { } offer)
        {
            from.OrNone()?.Hide();
            show(offer);
        }
        else
        {
            Lobby?.OnShowNotifiDialog(message);
        }
        return false;
    }
}
