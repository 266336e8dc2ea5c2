namespace AshBastion.Game;

/// <summary>
/// A pack that is sold for a short while after something has happened: a lost battle, a talent too dear. The server decides
/// whether and until when. A member of the family says where it is asked for and bought, how it looks and when it comes.
/// The <see cref="Agenda"/> has two rows for each: one asks whether it is live (<see cref="IsDue"/>), one shows it (<see cref="IsWaiting"/>).
/// </summary>
public abstract class PopupInteration2_3_Base : OfferPopup
{
    TimedOfferData? offer;
    bool shows, isPressed, wasSetUp, isAgain, comes;

    public int Expiry => offer?.Expiry ?? 0;

    public bool haveEvent => Expiry > ServerTime.Now;

    /// <summary>How the lobby's row for it is found.</summary>
    public OfferButton? MainButton => Lobby.mainGameUI.OrNone()?.features.All.Find(feature => feature.Screen == this)?.Offer.OrNone();

    /// <summary>Name of its rewards in the statistics.</summary>
    public abstract string Source { get; }

    /// <summary>Where it is asked for and bought, such as <see cref="Api.OutOfGold"/>.</summary>
    public abstract string Path { get; }

    /// <summary>Of its button on the home screen: a drawing in "ui/home", or one with its folder.</summary>
    public abstract string Icon { get; }

    /// <summary>Under its button: several may stand side by side.</summary>
    public virtual string? Title => null;

    /// <summary>The statistics count who saw it.</summary>
    protected virtual bool IsCounted => true;

    /// <summary>It may put itself forward, once in a visit.</summary>
    public virtual bool IsDue => false;

    /// <param name="check">Only looks. Otherwise the offer begins if it may.</param>
    protected void Ask(bool check, Action<TimedOfferData?> answer, Action? failed) =>
        Protocol_Set.Protocol_GetTimedOffer_Request(Path, check, reply => answer(reply.data?.FirstOrDefault()), failed);

    /// <summary>It comes without having been asked for. Asked about once more in this lobby, it comes as long as it runs.</summary>
    protected virtual bool OpensByItself() => true;

    /// <summary>It is live and comes as soon as the lobby is free.</summary>
    public bool IsWaiting => comes && haveEvent;

    public bool IsAsking { get; private set; }

    /// <summary>One that began before this lobby has its button again.</summary>
    public void Look() => Ask(true, Take, null);

    /// <param name="isShow">Show it, if there is a live offer.</param>
    /// <param name="isBtn">The player pressed its button.</param>
    public void SetUp(bool isShow, bool isBtn)
    {
        (shows, isPressed) = (isShow, isBtn);
        (isAgain, wasSetUp) = (wasSetUp && haveEvent, true);
        if (haveEvent)
        {
            Open();
        }
        else if (!IsAsking)
        {
            IsAsking = true;
            Ask(false, reply =>
            {
                IsAsking = false;
                Take(reply);
                Open();
            }, () =>
            {
                IsAsking = false;
                Ended();
                Open();
            });
        }
    }

    void Open()
    {
        if (this == null || !shows || !haveEvent)
        {
            return;
        }
        if (isPressed)
        {
            Show();
        }
        else
        {
            comes = OpensByItself() || isAgain;
        }
    }

    void Take(TimedOfferData? reply)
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
        Draw(offer!.PackName, offer.PackId, offer.ItemList, Expiry, offer.DiscountValue);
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
        if (offer?.PackId == item)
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
        comes = false;
        base.Show();
        if (IsCounted)
        {
            TrackShown(offer.PackId, offer.Price.priceValue);
        }
    }

    public override void Buy()
    {
        if (offer is { } sold)
        {
            Transaction.ForMoney(buyBtn, sold.PackId, () => Protocol_Set.Protocol_BuyTimedOffer_Request(Path, Claimed, null), sold.ItemList, ids: (Path, []));
        }
    }

    void Claimed(GrantedResponse reply)
    {
        Ended();
        Granted(reply.data.UserData, reply.data.ItemList, Source);
    }
}
