namespace AshBastion.Game;

/// <summary>The button of an offer, with the time that it still stands. It goes with its offer.</summary>
public sealed class OfferButton : Component
{
    public Button btn = null!;
    public Countdown time = null!;

    /// <param name="expiry">Unix seconds of the server. Without an end, or past it, there is no button.</param>
    public bool ShowUntil(int? expiry, Action? ended = null)
    {
        bool isLive = expiry > ServerTime.Now;
        Object.SetActive(isLive);
        if (isLive)
        {
            time.Run(expiry!.Value, () =>
            {
                Hide();
                ended?.Invoke();
            });
        }
        return isLive;
    }

    public void Hide() => Object.SetActive(false);
}
