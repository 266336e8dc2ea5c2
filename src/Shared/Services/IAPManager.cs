using System.Collections;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

/// <summary>What the store was asked to sell and the game server has not granted yet. It outlives the program.</summary>
public sealed class PendingPurchase
{
    /// <summary>Drawn once for each press of "Buy": the same order twice is one purchase.</summary>
    public string order = "";
    public string product = "";
    public int item;

    /// <summary>The store's proof of the payment; empty until its answer has come.</summary>
    public string transaction = "";

    // What claims it: where to, and the ids that belong to it.
    public string path = "";
    public string ids = "{}";
    public string context = "";
}

/// <summary>How a payment ended.</summary>
public enum Payment
{
    Paid,

    /// <summary>Too little in the purse.</summary>
    Declined,

    /// <summary>Nobody knows yet whether it was paid. If it was, it will be delivered.</summary>
    Unanswered,
}

/// <summary>
/// Purchases in the store. Screens use <see cref="Transaction.ForMoney"/>. What was paid is written down until the game
/// server has granted it: a purchase that was cut off is delivered in the lobby.
/// </summary>
public sealed class IAPManager : Component
{
    const int LongestWait = 6;              // as a power of two, in seconds
    const int Attempts = 3;                 // to hear the store's answer to one order
    const string FirstPurchase = "DRX_PurchaseCount", Twin = ".x2";

    public static IAPManager? instance { get; private set; }

    /// <summary>Something was granted that no screen waited for. The reply is the game server's.</summary>
    public static event Action<int, JsonNode>? Delivered;

    readonly Dictionary<string, StoreProduct> products = [];

    /// <summary>What the caller who waits is told: whether it was bought, and the product's id or what went wrong.</summary>
    Action<bool, string>? callbackPay;
    string isoCurrencySymbol = "";
    int IAPRetryAttempt;
    bool isRestoring;
    Routine? redelivery;

    static IAPManager() => World.WasReset += () => (instance, Delivered) = (null, null);

    static List<PendingPurchase> Pending => SaveSystem.data.purchases;

    public bool IsInitialized => products.Count > 0;

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
        }
    }

    public override void OnStarted() => InitializePurchasing();

    // ---- the store's goods ----

    public void InitializePurchasing()
    {
        if (IsInitialized)
        {
            return;
        }
        Http.Send(new HttpCall("GET", GameSettings.Current.ServerURL + ServiceApi.StoreProducts), reply =>
        {
            if (reply.IsSuccess && Json.TryRead<List<StoreProduct>>(reply.Text) is { Count: > 0 } listed)
            {
                IAPRetryAttempt = 0;
                listed.ForEach(product => products[product.id] = product);
                isoCurrencySymbol = GetCurrencySymbol(listed[^1].currency);
                return;
            }
            Log.Warning($"OnInitializeFailed InitializationFailureReason:{reply.Status}");
            IAPRetryAttempt++;
            StartRoutine(InitializeLater(1 << Math.Min(LongestWait, IAPRetryAttempt)));
        });
    }

    IEnumerator InitializeLater(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        InitializePurchasing();
    }

    static string GetCurrencySymbol(string? code) => code switch
    {
        "USD" => "$",
        "EUR" => "€",
        "GBP" => "£",
        "JPY" => "¥",
        _ => code ?? "",
    };

    public string FindIapPack_Price(int itemId) => FindIapPack_Price(GetProducIdFromItemId(Sold(itemId)));

    public string FindIapPack_Price(string productId) => products.TryGetValue(productId, out var product) ? PriceText((decimal)product.price) : "";

    public string NameOf(int itemId) => products.TryGetValue(StoreListing.ProductOf(itemId), out var product) ? product.title : "";

    public decimal FindIapPack_PriceValue(int itemId) => products.TryGetValue(StoreListing.ProductOf(itemId), out var product) ? (decimal)product.price : 0;

    /// <summary>"4.99 $", with the decimal sign of the player's language.</summary>
    public string PriceText(decimal price) => $"{Texts.Number((double)price)}\u00a0{isoCurrencySymbol}";

    public static string GetProducIdFromItemId(int itemId) => StoreListing.ProductOf(itemId) + (GameDataManager.GameSegmentSetting.totalPriceRework ? Twin : "");

    /// <summary>0 for what is not one of our packs.</summary>
    public static int GetItemIDFromProductID(string productId) =>
        StoreListing.PackOf(productId.EndsWith(Twin, StringComparison.Ordinal) ? productId[..^Twin.Length] : productId);

    /// <summary>The cards are sold under two ids each.</summary>
    static int Sold(int itemId) => !GameDataManager.GameSegmentSetting.MonthlyCardRework ? itemId : itemId switch
    {
        30001021 => 3000224,
        30001022 => 3000225,
        _ => itemId,
    };

    /// <summary>The request that grants a pack: its path, and the ids in its body. None for what is not ours, or until the store has told.</summary>
    public static (string Path, JsonObject Ids)? ClaimOf(int item) =>
        instance.OrNone()?.products.GetValueOrDefault(StoreListing.ProductOf(item)) is { claim: { } path }
            ? (path.Replace("{event}", GameDataManager.runningEvent.ToString()), new JsonObject { ["pack_id"] = item }) : null;

    // ---- buying ----

    /// <param name="callback">Called once, later or at once: whether it is paid, then the product or what went wrong.</param>
    /// <param name="contents">Shown in the store's window.</param>
    /// <param name="claim">What claims it, where the pack alone does not tell: a path and ids.</param>
    public void BuyProduct(int itemId, Action<bool, string> callback, IReadOnlyList<BaseRewardData>? contents = null, (string Path, JsonObject Ids)? claim = null)
    {
        int item = Sold(itemId);
        if (IsInitialized && !products.ContainsKey(StoreListing.ProductOf(item)))
        {
            callback(false, "Item is not register in IAP pack ");
            return;
        }
        Buy(GetProducIdFromItemId(item), item, callback, contents, claim ?? ClaimOf(item));
    }

    /// <summary>Buys a product that no pack of the game is listed under.</summary>
    /// <param name="name">What the player calls the pack; the store knows only its price.</param>
    /// <param name="itemId">What the game itself calls it.</param>
    public void BuyProduct(string productId, string name, int itemId, Action<bool, string> callback, IReadOnlyList<BaseRewardData>? contents, (string Path, JsonObject Ids) claim) =>
        Buy(productId, itemId, callback, contents, claim, name);

    void Buy(string productId, int item, Action<bool, string> callback, IReadOnlyList<BaseRewardData>? contents, (string Path, JsonObject Ids)? claim, string? name = null)
    {
        GameDataManager.CheckUpdateTesselToken();
        if (!IsInitialized)
        {
            callback(false, "BuyProductID FAIL. Not initialized.");
            return;
        }
        if (!products.TryGetValue(productId, out var product) || claim is not var (path, ids) || StoreWindow.IsOpen)
        {
            callback(false, "BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
            return;
        }
        // He has bought it before and not got it yet. The same press claims what is paid, and pays what may be paid under the same order.
        var begun = Pending.Find(p => (p.product, p.item, p.path) == (productId, item, path));
        if (begun is { transaction.Length: > 0 })
        {
            Begin(begun);
            callback(true, productId);
            return;
        }
        callbackPay = callback;
        var purchase = begun ?? new PendingPurchase
        {
            order = Guid.NewGuid().ToString("N"),
            product = productId,
            item = item,
            path = path,
            ids = ids.ToJsonString(),
            context = PellowTracking.Instance?.context_id_purchase_flow ?? "",
        };
        StoreWindow.Open(this, product, purchase, contents, name ?? product.title);
    }

    /// <summary>Asks the store for the player's purse.</summary>
    public void GetPurse(Action<StorePurse?> answer) => Ask("GET", ServiceApi.StorePurse, null, 1, reply => answer(reply.IsSuccess ? Json.TryRead<StorePurse>(reply.Text) : null));

    /// <summary>Takes the money. The purchase is written down before anything is paid.</summary>
    public void Pay(PendingPurchase purchase, Action<Payment> ended)
    {
        if (!Pending.Contains(purchase))
        {
            Pending.Add(purchase);
            SaveSystem.Save();
        }
        var order = new StoreOrder { product = purchase.product, order = purchase.order };
        Ask("POST", ServiceApi.StorePurchases, Json.Write(order), Attempts, reply =>
        {
            if (reply.IsSuccess && Json.TryRead<StorePurchase>(reply.Text) is { transaction.Length: > 0 } bought)
            {
                purchase.transaction = bought.transaction;
                SaveSystem.Save();
                ended(Payment.Paid);
            }
            else if (reply.Status is >= 400 and < 500)
            {
                Drop(purchase);
                ended(Payment.Declined);
            }
            else
            {
                ended(Payment.Unanswered);
            }
        });
    }

    /// <summary>The window has closed after a payment.</summary>
    public void ProcessPurchase(PendingPurchase purchase)
    {
        var caller = callbackPay;
        callbackPay = null;
        Log.Info($"[IAP] ProcessPurchase: PASS. Product: '{purchase.product}'");
        if (caller is null)
        {
            DeliverSoon();
            return;
        }
        Begin(purchase);
        var product = products[purchase.product];
        if (Preferences.GetInt(FirstPurchase, GameDataManager.LoginData.purchaseCount) == 0)
        {
            AnalyticsTracking.Track_First_Purchase(purchase.product, (decimal)product.price, product.currency);
            Preferences.SetInt(FirstPurchase, 1);
        }
        CampaignFacts.Note(CRMTriggerConditionEnum.BUY_IAP_PACK, purchase.item);
        CampaignFacts.Note(CRMTriggerConditionEnum.BUY_IAP_TIMES, CampaignFacts.Count(CampaignFacts.Bought + purchase.item));
        Attribution.Begin(Attribution.Purchase).Add("transaction_id", purchase.transaction).Add("revenue", product.price).Add("currency", product.currency).Send();
        caller(true, purchase.product);
    }

    public void OnPurchaseFailed(PendingPurchase purchase, string reason)
    {
        var caller = callbackPay;
        callbackPay = null;
        string message = $"OnPurchaseFailed: FAIL. Product: '{purchase.product}', PurchaseFailureReason: {reason}";
        Log.Info(message);
        caller?.Invoke(false, message);
    }

    /// <summary>Whoever waited is gone with his scene. What is paid is delivered later.</summary>
    public void Forget() => callbackPay = null;

    /// <summary>The next claims name this purchase.</summary>
    static void Begin(PendingPurchase purchase)
    {
        if (PellowTracking.Instance is { } tracker)
        {
            tracker.transaction_id_purchase_flow = purchase.transaction;
        }
    }

    static void Drop(PendingPurchase purchase)
    {
        if (Pending.Remove(purchase))
        {
            SaveSystem.Save();
        }
    }

    /// <summary>The game server has confirmed the grant.</summary>
    public static void Granted(string transaction)
    {
        if (transaction.Length > 0 && Pending.RemoveAll(purchase => purchase.transaction == transaction) > 0)
        {
            SaveSystem.Save();
        }
    }

    void Ask(string verb, string path, string? json, int attempts, Action<HttpReply> answer)
    {
        bool isRenewed = false;
        Send();

        void Send()
        {
            var call = new HttpCall(verb, GameSettings.Current.ServerURL + path, json) { Timeout = GameRequest.Patience };
            call.Headers["Authorization"] = "Bearer " + Tessel.AccessToken;
            Http.Send(call, reply =>
            {
                if (reply.Status == 401 && !isRenewed)
                {
                    isRenewed = true;
                    TesselAuthentication.RefreshAccessToken(result =>
                    {
                        if (result.TryGetValue(out var token))
                        {
                            (GameDataManager.TesselToken, GameDataManager.TesselTokenTime) = (token!.accessToken, Clock.LocalNow);
                        }
                        Send();
                    });
                }
                else if (reply.Status is 0 or >= 500 && --attempts > 0)
                {
                    StartRoutine(Again(Send));
                }
                else
                {
                    answer(reply);
                }
            });
        }

        static IEnumerator Again(Action send)
        {
            yield return Wait.RealSeconds(0.5f);
            send();
        }
    }

    // ---- what was cut off ----

    /// <summary>Delivers whatever is paid and not granted. The store knows what that is; the records here, what it was for.</summary>
    public void RestorePurchase()
    {
        if (isRestoring || StoreWindow.IsOpen || Transaction.IsRunning)
        {
            DeliverSoon();
            return;
        }
        isRestoring = true;
        var asked = Pending.ToList();
        Ask("GET", ServiceApi.StorePurchases, null, 1, reply =>
        {
            isRestoring = false;
            if (Delivered is null)
            {
                return;     // a battle has begun, where nobody would see what it brings; the next lobby asks again
            }
            if (reply.IsSuccess && Json.TryRead<List<StorePurchase>>(reply.Text) is { } unused)
            {
                Deliver(asked, unused);
            }
            else if (asked.Count > 0)
            {
                DeliverSoon();
            }
        });
    }

    /// <param name="asked">What was waiting here when the store was asked.</param>
    /// <param name="unused">What the store holds: it is paid, and not granted.</param>
    void Deliver(List<PendingPurchase> asked, List<StorePurchase> unused)
    {
        foreach (var purchase in asked)
        {
            bool isPaid = purchase.transaction.Length > 0;
            if (unused.Find(p => isPaid ? p.transaction == purchase.transaction : p.product == purchase.product) is { } held)
            {
                purchase.transaction = held.transaction;
                continue;
            }
            // It was never paid, or is granted already.
            if (isPaid)
            {
                callbackRestore(new StorePurchase { product = purchase.product, transaction = purchase.transaction });      // the answer was lost: once more, for him to see what he got
            }
            Drop(purchase);
        }
        if (unused.Count == 0)
        {
            Log.Info("No IAP Restore!");
            return;
        }
        PellowTracking.Track_Client_Trigger_Iam((int)PellowTracking.IAM_ID.RESTORRE_PURCHASE);
        unused.ForEach(callbackRestore);
    }

    /// <summary>Sends the claim that the purchase was made for.</summary>
    void callbackRestore(StorePurchase paid)
    {
        var purchase = Pending.Find(p => p.transaction == paid.transaction);
        int item = purchase?.item ?? GetItemIDFromProductID(paid.product);
        if (purchase is { path.Length: > 0 })
        {
            Claim(purchase.path, Json.TryRead<JsonObject>(purchase.ids) ?? [], purchase.context);
        }
        else if (ClaimOf(item) is var (path, ids))
        {
            Claim(path, ids, "");
        }
        else if (CampaignPackOf(paid.product) is var (campaign, pack))
        {
            item = pack;
            Claim(Api.BuyCampaign, new JsonObject { ["campaign_id"] = campaign, ["iap_pack_id"] = pack }, "");
        }
        else if (!IsInitialized)
        {
            DeliverSoon(); // the store has not yet told what grants it
        }

        void Claim(string path, JsonObject ids, string context)
        {
            ids["transaction_id"] = paid.transaction;
            ids["context_id"] = context;
            Protocol_Set.Protocol_Deliver_Request(path, ids, reply =>
            {
                Granted(paid.transaction);
                Log.Info($"[IAP] ProcessPurchase: PASS. Product: '{paid.product}'");
                Delivered?.Invoke(item, reply);
            }, DeliverSoon);
        }
    }

    /// <summary>Campaigns sell packs that are not listed with the others.</summary>
    static (int Campaign, int Pack)? CampaignPackOf(string product)
    {
        foreach (var campaign in GameDataManager.crmCampaignData ?? [])
        {
            if (campaign.IapPacks?.Find(pack => pack.campaignSku == product) is { } pack)
            {
                return (campaign.campaignID, pack.packId);
            }
        }
        return null;
    }

    /// <summary>Tries again after a while, as long as there is a lobby to show it in; otherwise the next lobby does.</summary>
    public void DeliverSoon()
    {
        if (redelivery is not { IsRunning: true })
        {
            redelivery = StartRoutine(DeliverLater());
        }
    }

    IEnumerator DeliverLater()
    {
        yield return Wait.RealSeconds(8);
        redelivery = null;
        if (Scenes.Active == SceneNames.Lobby)
        {
            RestorePurchase();
        }
    }
}
