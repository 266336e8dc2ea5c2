/*
 * Builds the requests for the shop, offers, campaigns and live events, and keeps store payments
 * apart from everything else. What was paid in the store goes through Purchase, which adds the
 * transaction's ids, tells IAPManager when the server has granted it and asks for a later delivery
 * when the claim fails. Gifts, films and prices within the game go through Post and leave no
 * purchase behind. PurchaseOrClaim picks between the two by the price. PellowTracking must hold
 * the ids of the current purchase before Purchase is called, since they are read at that moment.
 */
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Shop, offers, purchases, campaigns and the live events.
public sealed partial class Protocol_Set
{
    /// <summary>
    /// Handed to Take for a paid claim that fails, where an ordinary error would sound as if the
    /// money were lost.
    /// </summary>
    const string WillBeDelivered = "This pack is paid. You will get it as soon as the server answers.";

    /// <summary>Claims what was paid in the store. It can be asked for again and is granted once; until then the purchase stays written down.</summary>
    static void Purchase<T>(string path, JsonObject body, Action<T>? success, Action? fail, bool loading = true) where T : notnull
    {
        // Must come before Text(body) below: the ids are written into the object itself, and once
        // it has been turned into text they would no longer reach the server.
        AddTransaction(body);
        // Kept in a local for the callback. By the time the answer comes, PellowTracking may hold
        // the ids of another purchase, and that one must not be marked as granted. It cannot be
        // null, as AddTransaction has just set it.
        string transaction = body["transaction_id"]!.GetValue<string>();
        // Goes past PostText because the answer needs Take, with its own words for failure.
        Instance.CallPostByHTTP(GameDataManager.TestURL + path, Token, Text(body), (q, r) => Instance.Take<T>(q, r, reply =>
        {
            // Comes before the caller's code: if success threw first, a purchase that the server
            // has granted would still stand as open and be claimed again.
            IAPManager.Granted(transaction);
            success?.Invoke(reply);
        }, () =>
        {
            // The purchase is still written down, so another attempt is asked for before the
            // caller hears of the failure. Without a living manager that step is skipped, and fail
            // runs all the same.
            IAPManager.instance.OrNone()?.DeliverSoon();
            fail?.Invoke();
        }, hidesLoading: true, instead: WillBeDelivered), loading);
    }

    /// <summary>Such packs stand among others that cost nothing, or a film. Of those nothing was paid that could be delivered later.</summary>
    static void PurchaseOrClaim<T>(CostType price, string path, int packId, Action<T> success, Action? fail, bool loading = true) where T : notnull
    {
        // The choice matters beyond the path. A free pack sent through Purchase would carry
        // whatever transaction PellowTracking last held, and its success would mark that purchase
        // as granted although its goods never came.
        if (price == CostType.IAP)
        {
            // Pack 7 starts as {"pack_id":7} and gets transaction_id and context_id inside
            // Purchase.
            Purchase(path, Pack(packId), success, fail, loading);
        }
        else
        {
            // The same path and pack_id, but without transaction ids. A failure goes to the caller
            // only, and nothing is tried again from here.
            Post(path, Pack(packId), success, fail, loading: loading);
        }
    }

    /// <summary>The same for a purchase that no screen waits for.</summary>
    /// <param name="again">Called where another attempt may soon do better. What the server has refused it would refuse again: that waits for the next lobby.</param>
    public static void Protocol_Deliver_Request(string path, JsonObject body, Action<JsonNode> success, Action again) =>
        Instance.CallPostByHTTP(GameDataManager.TestURL + path, Token, Text(body), (q, r) => Instance.Protocol_Data_Response(q, r, success, () =>
        {
            // The failure callback runs for a refusal as well as for a lost answer, so the
            // response has to be examined here. Look draws the same line before it asks for the
            // profile again.
            if (!IsDecided(r))
            {
                again();
            }
        }), isLoading: false);

    /// <summary>
    /// Changes the given object and overwrites ids already in it, so it is for new purchases only.
    /// Protocol_Deliver_Request leaves it out on purpose of its body, which must already hold the
    /// ids of the purchase being delivered; the current ones may belong to another.
    /// </summary>
    static void AddTransaction(JsonObject body)
    {
        // Without tracking the key is still written, as "", which is why Purchase can read it back
        // without a check.
        body["transaction_id"] = PellowTracking.Instance?.transaction_id_purchase_flow ?? "";
        body["context_id"] = PellowTracking.Instance?.context_id_purchase_flow ?? "";
    }

    /// <summary>
    /// Has to be a new object for each request, because Purchase writes the transaction's ids into
    /// it.
    /// </summary>
    static JsonObject Pack(int id) => new() { ["pack_id"] = id };

    /// <summary>True only asks whether there is an offer, false fetches it.</summary>
    static JsonObject Check(bool check) => new() { ["check"] = check };

    // ---- shop ----

    public static void Protocol_GetShopInfo_Request(Action<ShopDataResponse> success, Action? failure = null) => Get(Api.Shop, success, failure);

    /// <param name="priceData">None completes the purchase that the preference "packId" names.</param>
    public static void Protocol_ShopBuy_Request<T>(PackageType groupId, int packId, PriceData? priceData, Action<T> success, Action? failCallback) where T : notnull
    {
        // The cast puts the group's number into the path, not its name: group 3 and pack 12 end it
        // with "3/12".
        string path = $"{Api.ShopBuy}{(int)groupId}/{packId}";
        // A purchase completed later has no PriceData at hand, so the price's id comes from the
        // preference. That must have been written when the purchase began, or the body names no
        // price.
        var body = new JsonObject { ["price_id"] = priceData is null ? Preferences.GetString("packId") : priceData.dataId };
        // A missing price counts as paid in the store, since only such purchases are completed
        // later. The null test must stay first, as priceType is read from the same object.
        if (priceData is null || priceData.priceType == CostType.IAP)
        {
            // Adds the transaction's ids to this same body, next to price_id.
            Purchase(path, body, success, failCallback);
        }
        else
        {
            // Other prices are settled by the server from price_id alone, so a failure leaves
            // nothing to deliver.
            Post(path, body, success, failCallback, loading: true);
        }
    }

    /// <summary>
    /// Looks at the reward; the claim below posts to the same path.
    /// </summary>
    public static void Protocol_GetFirstPurchaseReward_Request(Action<ShopDataResponse> success) => Get(Api.FirstIap, success);

    /// <summary>
    /// Uses Post in spite of its name: the reward follows from a purchase but is not one, so no
    /// transaction goes with it.
    /// </summary>
    public static void Protocol_ClaimFirstPurchaseReward_Request<T>(Action<T> success) where T : notnull => Post(Api.FirstIap, null, success, loading: true);

    // ---- offers ----

    public static void Protocol_GetStarterPack_Request(bool check, Action<StarterPackDataResponse> success, Action? fail) => Get(Api.StarterPack, success, fail, Check(check));

    /// <summary>
    /// The empty body does not go out empty: Purchase fills in transaction_id and context_id.
    /// </summary>
    public static void Protocol_ClaimStarterPack_Request<T>(Action<T> success, Action? failCallback) where T : notnull => Purchase(Api.StarterPack, [], success, failCallback);

    /// <summary>
    /// Has no check flag, unlike the first starter pack, so it cannot merely ask whether the offer
    /// exists.
    /// </summary>
    public static void Protocol_GetStarterPack2_Request(Action<StarterPackDataResponse> success, Action? fail) => Get(Api.BlueRevolver, success, fail);

    public static void Protocol_ClaimStarterPack2_Request<T>(Action<T> success, Action? failCallback) where T : notnull => Purchase(Api.BlueRevolver, [], success, failCallback);

    public static void Protocol_GetUndoubtedlyNeed_Request(bool check, Action<StarterPackDataResponse> success, Action? fail) => Get(Api.UndoubtedlyNeed, success, fail, Check(check));

    public static void Protocol_ClaimUndoubtedlyNeed_Request<T>(Action<T> success, Action? failCallback) where T : notnull => Purchase(Api.UndoubtedlyNeed, [], success, failCallback);

    /// <param name="urlContext">Which one, such as <see cref="Api.OutOfGold"/>.</param>
    public static void Protocol_GetTimedOffer_Request(string urlContext, bool check, Action<TimedOfferResponse> success, Action? fail) => Get(urlContext, success, fail, Check(check));

    /// <summary>
    /// Takes the same urlContext that the offer was fetched with; the verb makes a purchase of it.
    /// It is for store payments only, as no price is asked for.
    /// </summary>
    public static void Protocol_BuyTimedOffer_Request(string urlContext, Action<GrantedResponse> success, Action? failCallback) => Purchase(urlContext, [], success, failCallback);

    public static void Protocol_GetEndlessGoodies_Request(Action<EndlessGoodiesDataResponse> success, Action? fail) => Get(Api.ShopLiveOps, success, fail);

    /// <summary>
    /// The price must be that of this very pack, since it alone decides whether a transaction is
    /// attached.
    /// </summary>
    public static void Protocol_BuyEndlessPack_Request<T>(int packId, CostType price, Action<T> success, Action? failCallback) where T : notnull =>
        PurchaseOrClaim(price, Api.ShopLiveOps, packId, success, failCallback);

    /// <param name="urlContext">The path of the pack's kind, such as <see cref="Api.Adventure"/>.</param>
    public static void Protocol_GetIAPValuePack_Request(Action<IAPValuePackRespone> success, string urlContext, Action? fail) => Get(urlContext, success, fail);

    /// <summary>
    /// Takes no price and treats the pack as paid in the store. For a free one it would tie the
    /// claim to an unrelated transaction.
    /// </summary>
    public static void Protocol_BuyIAPValuePack_Request<T>(int packID, string urlContext, Action<T> success, Action? failCallback) where T : notnull => Purchase(urlContext, Pack(packID), success, failCallback);

    /// <summary>Claims what costs nothing and needs no words: a gift, a daily reward.</summary>
    public static void Protocol_Claim_Request(string urlContext, Action<GrantedResponse> success) => Post(urlContext, null, success, loading: true);

    // ---- films ----

    /// <summary>Tells that a film was watched to its end: the proof that its reward takes.</summary>
    public static void Protocol_WatchedVideo_Request(string placement, Action<JsonNode> success, Action fail) =>
        Post(ServiceApi.Videos, new JsonObject { ["id"] = Guid.NewGuid().ToString("N"), ["placement"] = placement }, success, fail, mustArrive: true);

    // ---- what lasts for days ----

    public static void Protocol_DailyDiscount_Request(Action<DailyDiscountRespone> success) => Get(Api.DailyDiscount, success);

    /// <summary>
    /// Switches off the loading that PurchaseOrClaim turns on by default, for the paid and the free
    /// way alike.
    /// </summary>
    public static void Protocol_BuyDailyDiscount_Request(int id, CostType price, Action<DailyDiscountReturn> success, Action? fallCallback) =>
        PurchaseOrClaim(price, Api.DailyDiscount, id, success, fallCallback, loading: false);

    /// <summary>
    /// Despite its key, task_name is a number. The claim has its own path, apart from that of the
    /// discounts.
    /// </summary>
    public static void Protocol_ClaimDailyDiscountMilestone_Request(int taskName, Action<GetMilestoneRewardRespone> success) =>
        Post(Api.ClaimTotalDays, new JsonObject { ["task_name"] = taskName }, success, loading: true);

    public static void Protocol_MonthlyCard_Request(Action<IAPMonthlyCardDataResponse> success) => Get(Api.MonthlyCard, success);

    /// <summary>
    /// Buys the card, with a transaction. Collecting from it is Protocol_ClaimMonthlyCard_Request,
    /// which sends the same pack_id to another path without one.
    /// </summary>
    public static void Protocol_BuyMonthlyCard_Request(int id, Action<MonthlyCardRewardResponse> success, Action? fallBack) => Purchase(Api.MonthlyCard, Pack(id), success, fallBack, loading: false);

    public static void Protocol_ClaimMonthlyCard_Request(int id, Action<MonthlyCardRewardResponse> success) => Post(Api.ClaimMonthlyCard, Pack(id), success);

    public static void Protocol_GrowthFunds_Request(Action<GrowthFundsDataUserResponse> success) => Get(Api.GrowthFunds, success);

    public static void Protocol_BuyGrowthFunds_Request(int id, Action<GrowthFundsDataUserResponse> success, Action? fallBack) => Purchase(Api.GrowthFunds, Pack(id), success, fallBack, loading: false);

    /// <summary>
    /// Needs both numbers: the fund alone does not say which of its levels is being collected.
    /// </summary>
    public static void Protocol_ClaimGrowthFunds_Request(int id, int level, Action<GrowthFundsRewardDataResponse> success) =>
        Post(Api.ClaimGrowthFunds, new JsonObject { ["pack_id"] = id, ["level_required"] = level }, success);

    public static void Protocol_PiggyBank_Request(Action<PiggyBankUserResponse> success) => Get(Api.PiggyBank, success);

    public static void Protocol_BuyPiggyBank_Request(int id, Action<PiggyBankPurchaseData> success, Action? fallBack) => Purchase(Api.PiggyBank, Pack(id), success, fallBack, loading: false);

    // ---- campaigns and chests ----

    public static void Protocol_PostCRM_Request(Action<CRMCampaignDataResponse> success, Action? falseCallback) => Post(Api.Campaign, null, success, falseCallback);

    /// <summary>
    /// Builds its own body because Pack would write pack_id, while here the key is iap_pack_id and
    /// the campaign must be named too.
    /// </summary>
    public static void Protocol_BuyCRMCampaign_Request(int campaignID, int packID, Action<CRMPopupDataClaimResponse> success, Action? failCallback) =>
        Purchase(Api.BuyCampaign, new JsonObject { ["campaign_id"] = campaignID, ["iap_pack_id"] = packID }, success, failCallback);

    /// <summary>
    /// Nobody waits for the result: success is null, so the type has to be written out, as the
    /// compiler cannot infer it from null.
    /// </summary>
    public static void Protocol_SetTemplateExpire_Request(int template, int expire) =>
        Post<JsonNode>(Api.SetTemplateExpire, new JsonObject { ["template"] = template, ["expire"] = expire }, null, loading: true);

    public static void Protocol_GetChoiceChest_Request(int chestId, Action<ChoiceChestDataResponse> success, Action? fail) => Get($"{Api.ChoiceChest}{chestId}", success, fail);

    /// <summary>
    /// Posts the choice to the path that the chest was read from. The items are a class and not a
    /// JsonObject, hence Json.Write and PostText with the token given explicitly.
    /// </summary>
    public static void Protocol_UseChoiceChest_Request(ChoiceItemPostData items, int chestId, Action<ChoiceChestDataResponse> success, Action? fallback) =>
        PostText($"{Api.ChoiceChest}{chestId}", Json.Write(items), Token, success, fallback, loading: true);

    // ---- live events ----

    public static void Protocol_GetLiveOpsData_Request(Action<LiveOpsDataResponse> success, Action? fallback) => Get(Api.LiveOps, success, fallback);

    /// <summary>
    /// The event stands in the path and the mission in the body, so data must belong to the event
    /// named by eventId.
    /// </summary>
    public static void Protocol_ClaimMissionLiveOps_Request(int eventId, MissionLiveOpsRequestBody data, Action<RewardMissionLiveOps> success) =>
        PostText($"{Api.Mission}{eventId}", Json.Write(data), Token, success, loading: true);

    public static void Protocol_ClaimExchangeLiveOps_Request(int eventId, ExchangeLiveOpsRequestBody data, Action<RewardMissionLiveOps> success) =>
        PostText($"{Api.Exchange}{eventId}", Json.Write(data), Token, success, loading: true);

    /// <summary>
    /// Shares its body type with the missions; the path alone tells the server that a sign-in day
    /// is meant.
    /// </summary>
    public static void Protocol_ClaimSignInLiveOps_Request(int eventId, MissionLiveOpsRequestBody data, Action<RewardMissionLiveOps> success) =>
        PostText($"{Api.SignIn}{eventId}", Json.Write(data), Token, success, loading: true);

    /// <summary>
    /// Paid in the store, unlike Protocol_LiveOpsUnlockLogin_Request, which goes through Post and
    /// carries no transaction.
    /// </summary>
    public static void Protocol_BuyMegaLiveOps_Request(int eventId, Action<RewardMissionLiveOps> success, Action? fallBack) => Purchase($"{Api.SignInMega}{eventId}", [], success, fallBack);

    /// <summary>
    /// Mind the order of the two ints, which the compiler cannot tell apart: packId 4 and eventId 9
    /// give a path ending in 9 and a pack_id of 4.
    /// </summary>
    public static void Protocol_LiveOpsShopIAP_Request(int packId, int eventId, CostType price, Action<RewardMissionLiveOps> success, Action? failCallback) =>
        PurchaseOrClaim(price, $"{Api.EventShop}{eventId}", packId, success, failCallback);

    public static void Protocol_LiveOpsUnlockLogin_Request(int eventId, Action<RewardMissionLiveOps> success, Action? failCallback) =>
        Post($"{Api.UnlockSignIn}{eventId}", null, success, failCallback, loading: true);

    /// <param name="reset">Asks for a new board in place of a tile.</param>
    public static void Protocol_FlipCardLottery_Request(int eventId, bool reset, Action<LotteryFlipCardDataResponse> success, Action? fallback) =>
        Post($"{Api.EventLottery}{eventId}", reset ? new JsonObject { ["reset"] = true } : null, success, fallback, loading: true);

    /// <summary>
    /// Here too the event comes second: 5 tickets for event 9 send {"quantity":5} to a path ending
    /// in 9. No price is sent.
    /// </summary>
    public static void Protocol_BuyTicketLiveOps_Request(int countTicket, int eventId, Action<BuyTicketDataResponse> success, Action? fallback) =>
        Post($"{Api.BuyTicket}{eventId}", new JsonObject { ["quantity"] = countTicket }, success, fallback, loading: true);

    // ---- test groups ----

    public static void Protocol_PostABTestSegment_Request(string segment, Action<GameSegmentResponse> success, Action? failCallback) =>
        Post(Api.AbSegment, new JsonObject { ["ab_test_segment"] = segment, ["game_version"] = Device.Version }, success, failCallback);
}
