using System.Globalization;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

/// <summary>
/// A claim or a purchase, from the press of its button to its end. Meanwhile the button is off and the screen waits; a
/// second one cannot begin. However it ends, the button works again, and the player knows why nothing came.
/// <code>
/// Transaction.Run(claimBtn, () => Protocol_Set.Protocol_GetRewardStage_Request(reply => Show(reply.data)));
/// </code>
/// The requests that are made inside belong to it, whatever callbacks they have of their own.
/// </summary>
public sealed class Transaction
{
    static Transaction? running;
    static double endedAt = -10;

    readonly Button? button;
    readonly Action send;
    readonly Action? refused;
    readonly bool isOnlyChance;
    int attempts;       // left
    int unanswered;     // requests; with the answer to the last one it ends
    bool wasRefused;

    static Transaction()
    {
        World.WasReset += () => (running, Sending, endedAt) = (null, null, -10);
        // Nobody waits for it in the next scene.
        Scenes.Changed += _ => running = null;
    }

    /// <summary>Holds from the press on: whoever watches a film, or pays, must not lose his place to another one.</summary>
    Transaction(Button? button, Action send, Action? refused, int attempts, bool isOnlyChance = false)
    {
        (this.button, this.send, this.refused, this.attempts, this.isOnlyChance) = (button, send, refused, attempts, isOnlyChance);
        running = this;
        button.OrNone()?.SetBusy();
    }

    /// <summary>Requests made now belong to this one.</summary>
    public static Transaction? Sending { get; private set; }

    public static bool IsRunning => running is not null;

    /// <summary>What the last press brought, and took, the player can hardly have seen yet.</summary>
    public static bool HasJustEnded => Time.Real - endedAt < Input.SecondsToStop;

    /// <summary>The server has been asked. Until then a film runs, or the store asks the player: nothing is paid yet.</summary>
    public static bool IsSent => running is { unanswered: > 0 };

    /// <param name="button">None where no button leads here.</param>
    /// <param name="refused">Called when a request or a payment has failed, for a screen that has to be drawn anew.</param>
    /// <param name="attempts">How often it is sent before the player learns that it failed.</param>
    /// <param name="isOnlyChance">The player cannot press again. An answer that got lost is asked for once more: it may be paid for.</param>
    /// <returns>False while another one is under way: then nothing happens.</returns>
    public static bool Run(Button? button, Action send, Action? refused = null, int attempts = 1, bool isOnlyChance = false)
    {
        if (IsRunning)
        {
            return false;
        }
        new Transaction(button, send, refused, isOnlyChance ? 2 : attempts, isOnlyChance).Ask();
        return true;
    }

    /// <summary>What a screen asks for when it opens. Without a way to the server the player reads why nothing comes, and it comes when there is one again.</summary>
    public static void ForScreen(Action ask)
    {
        if (!UtilityGame.IsNoneConnectInternet || !Run(null, ask, ask))
        {
            ask();
        }
    }

    /// <summary>Pays with a film. What was watched counts: one failed request does not take its reward.</summary>
    public static void ForFilm(Button? button, string placement, Action send, Action? refused = null)
    {
        if (IsRunning)
        {
            return;
        }
        if (AdsManager.instance.OrNone() is not { } films)
        {
            SceneScreens.Now?.ShowMessage(AdsManager.NoFilm);
            return;
        }
        var next = new Transaction(button, send, refused, 2);
        films.ShowRewardAds(next.Ask, placement, null, next.End);
    }

    /// <summary>
    /// Pays in the store, then claims. The store's window asks the player; a claim that fails is delivered later.
    /// <code>
    /// Transaction.ForMoney(buyBtn, pack.PackId, () => Protocol_Set.Protocol_BuyTimedOffer_Request(Api.OutOfGold, Show, null), pack.ItemList);
    /// </code>
    /// </summary>
    /// <param name="contents">What is in the pack, for the store's window.</param>
    /// <param name="ids">What claims it, where the pack's id alone does not tell; such as a campaign's.</param>
    /// <param name="product">The store's product, where it is none of the listed packs, and what the pack is called.</param>
    /// <param name="isShopItem">The start is reported too, not only the end: for what lies in a shop, not for offers and cards.</param>
    public static void ForMoney(Button? button, int itemId, Action claim, IReadOnlyList<BaseRewardData>? contents = null, Action? refused = null,
        (string Group, int Order, float Price) report = default, (string Path, JsonObject Ids)? ids = null, (string Id, string Name)? product = null,
        bool isShopItem = false)
    {
        if (IsRunning || IAPManager.instance.OrNone() is not { } store)
        {
            return;
        }
        var next = new Transaction(button, claim, refused, 2);
        string item = itemId.ToString(CultureInfo.InvariantCulture), group = report.Group ?? "";
        if (isShopItem)
        {
            PellowTracking.Track_Client_IAP_Create_Progress(item, group, report.Order, report.Price, "success");
        }
        if (product is var (id, name))
        {
            store.BuyProduct(id, name, itemId, Paid, contents, ids!.Value);
        }
        else
        {
            store.BuyProduct(itemId, Paid, contents, ids);
        }

        void Paid(bool isPaid, string message)
        {
            PellowTracking.Track_Client_IAP_Transaction(item, group, report.Order, report.Price, isPaid ? "success" : "fail", isPaid ? "" : "-1", isPaid ? "" : message);
            if (isPaid)
            {
                next.Ask();
                return;
            }
            Log.Info("Purchase Fail:" + message);
            next.wasRefused = true;
            next.End();
        }
    }

    /// <summary>Whatever it costs beside the request is paid.</summary>
    void Ask()
    {
        SceneScreens.Now?.ShowWait();
        Send();
    }

    void Send()
    {
        attempts--;
        Sending = this;
        unanswered++;       // until all are on their way
        try
        {
            send();
        }
        finally
        {
            Sending = null;
            Answered();
        }
    }

    public void Began() => unanswered++;

    /// <summary>One of its requests has failed. As long as attempts are left, all of it is sent once more, and nobody need know.</summary>
    /// <param name="isLost">There was no answer.</param>
    public bool TriesAgain(bool isLost)
    {
        if (attempts == 0 || isOnlyChance && !isLost)
        {
            return false;
        }
        Send();
        Answered();
        return true;
    }

    /// <summary>One of its requests has ended.</summary>
    public void Ended(bool isSuccess)
    {
        wasRefused |= !isSuccess;
        Answered();
    }

    void Answered()
    {
        if (--unanswered == 0)
        {
            End();
        }
    }

    /// <summary>The screen is usable before the answer is shown: that may begin the next one.</summary>
    void End()
    {
        if (running != this)
        {
            return;
        }
        running = null;
        SceneScreens.Now?.HideWait();
        if (button is not null)
        {
            endedAt = Time.Real;
        }
        button.OrNone()?.Interactable = true;
        if (wasRefused)
        {
            refused?.Invoke();
        }
    }
}
