namespace AshBastion.Game;

/// <summary>What a server's reply tells of an offer.</summary>
/// <param name="End">Unix seconds. Without it the offer could begin, but has not.</param>
public sealed record Offer(OfferedPack Pack, int? End, int Discount = 0);

/// <summary>
/// A pack that is sold for a short while after something has happened: a lost battle, a talent too dear. The server decides
/// whether and until when. A member of the family says where it is asked for and bought, and how it looks.
/// </summary>
public abstract class PopupInteration2_3_Base : OfferPopup
{
    Offer? offer;
    Action? currentFallback;
    bool isAsking, shows, isPressed;

    public int Expiry => offer?.End ?? 0;

    public bool haveEvent => Expiry > ServerTime.Now;

    /// <summary>How the lobby's row for it is found.</summary>
    OfferButton? MainButton => Lobby.mainGameUI.OrNone()?.features.All.Find(feature => feature.Screen == this)?.Offer.OrNone();

    /// <summary>Name of its rewards in the statistics.</summary>
    protected abstract string Source { get; }

    /// <param name="check">Only looks. Otherwise the offer begins if it may.</param>
    protected abstract void Ask(bool check, Action<Offer?> answer, Action failed);

    protected abstract void Claim();

    /// <summary>It comes without having been asked for.</summary>
    protected virtual bool OpensByItself() => DailyShowPopup.IsFree;

    /// <summary>One that began before this lobby has its button again.</summary>
    public void Look() => Ask(true, reply => Take(reply), Ended);

    /// <param name="isShow">Show it, if there is a live offer.</param>
    /// <param name="isBtn">The player pressed its button.</param>
    /// <param name="fallBack">Called when it stays closed.</param>
    public void SetUp(bool isShow, bool isBtn, Action? fallBack)
    {
        (shows, isPressed, currentFallback) = (isShow, isBtn, fallBack);
        if (haveEvent)
        {
            Open();
        }
        else if (!isAsking)
        {
            isAsking = true;
            Ask(false, reply =>
            {
                isAsking = false;
                Take(reply);
                Open();
            }, () =>
            {
                isAsking = false;
                Ended();
                Open();
            });
        }
    }

    void Open()
    {
        var next = currentFallback;
        currentFallback = null;
        if (this == null || !shows)
        {
            return;
        }
        if (haveEvent && isPressed)
        {
            Show();
        }
        else if (haveEvent && OpensByItself())
        {
            ShowNext();
        }
        else
        {
            next?.Invoke();
        }
    }

    /// <summary>Two that come together come one after the other.</summary>
    void ShowNext()
    {
        if (IsAnyOpen)
        {
            Tweens.Call(0.3f, ShowNext, Lobby.Object).SetUnscaled();
        }
        else if (haveEvent)
        {
            Show();
        }
    }

    void Take(Offer? reply)
    {
        if (this == null)
        {
            return;     // the lobby was left
        }
        offer = reply;
        if (!haveEvent)
        {
            Ended();
            return;
        }
        MainButton?.ShowUntil(Expiry, Ended);
        Draw(offer!.Pack.PackName, offer.Pack.PackId, offer.Pack.ItemList, Expiry, offer.Discount);
    }

    void Ended()
    {
        offer = null;
        if (this != null)
        {
            MainButton?.Hide();
        }
    }

    public override void Delivered(int item)
    {
        if (offer?.Pack.PackId == item)
        {
            OutDateEvent();
        }
    }

    protected override void OutDateEvent()
    {
        Hide();
        Ended();
    }

    public override void Show()
    {
        if (offer is null || Object.ActiveInHierarchy)
        {
            return;
        }
        base.Show();
        TrackShown(offer.Pack.PackId, offer.Pack.Price.priceValue);
    }

    public override void Buy()
    {
        if (offer is { } sold)
        {
            Transaction.ForMoney(buyBtn, sold.Pack.PackId, Claim, sold.Pack.ItemList);
        }
    }

    protected void ClaimReward(LoginData? player, List<BaseRewardData> rewards)
    {
        Ended();
        Granted(player, rewards, Source);
    }
}
