/*
 * Reports what happens outside the battle: the first-session funnel, video ads, offers, shop and
 * purchases, menus, tutorial, downloads and notifications. The methods start a record with Begin
 * and send it at once, and some tell the analytics or the test service as well. Purchases are tied
 * together by one id on the tracker: an offer or a shop visit opens the flow, and the later click,
 * transaction and acquisition reports repeat that id. They must therefore come in this order to be
 * joined.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// The member's name, not its number, is sent as the step, so renaming a member changes the
/// reports.
/// </summary>
public enum FUNNEL_DEFAULT_STEP
{
    LOGIN = 0,
    LOBBY = 1,
    GAME_ENTER = 2,
    GAME_FINISH = 3,
}

// Reports of the lobby, the shop and the first session.
public sealed partial class PellowTracking
{
    /// <summary>
    /// Stage numbers are derived by taking BeforeFirstStage from the id: 1000001 - 999999 = 2. An
    /// id of 0, for no stage, would give -999999.
    /// </summary>
    const int LastTrackedStage = ChapterId.Third, BeforeFirstStage = 999999;

    /// <summary>The kinds of offers. Others are named by their pack's id.</summary>
    public enum IAM_ID
    {
        /// <summary>
        /// The offer report sends the number and not the name, so a changed value would give later
        /// reports another meaning.
        /// </summary>
        FIRST_PURCHASE = 0,
        RESTORRE_PURCHASE = 1,
        MONTHLY_CARD = 2,
        STARTER_PACK = 3,
        GROWTH_FUND = 4,
        NEC_GOLD = 5,
        NEC_GEM = 6,
        NEC_DESIGN = 7,
    }

    public static void Track_Client_Lobby() => Begin("client_lobby").Send();

    public static void Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP step)
    {
        if (Instance is not { } tracker)
        {
            return;
        }
        // LOGIN opens the funnel with a new id and the later steps reuse it, so LOGIN has to be
        // reported first for the steps to be joined.
        if (step == FUNNEL_DEFAULT_STEP.LOGIN)
        {
            tracker.content_client_reachability_funnel_FTUE = NewContext();
        }
        Begin("client_reachability_funnel").Add("type", "FTUE").Add("step", step.ToString()).Add("context_id", tracker.content_client_reachability_funnel_FTUE).Send();
    }

    /// <param name="action">"click", "show" or "complete".</param>
    public static void Track_Client_VideoAd(string? location, string action, double revenue)
    {
        const string Name = "client_video_ad";
        // Columns common to both events. A missing placement is sent as a single space, and the
        // country is null without a tracker. The revenue is added separately, because the record
        // takes it as culture-independent text and the analytics as a number.
        TrackedEvent AddVideo(TrackedEvent record) => record
            .Add("type_of_ad", AdsManager.Network)
            .Add("placement", location ?? " ")
            .Add("action", action)
            .Add("country", Instance?.nameCountry);
        AddVideo(Begin(Name)).Add("ad_revenue", revenue.ToString(CultureInfo.InvariantCulture)).SendAlone();
        AddVideo(AnalyticsTracking.Begin(Name)).Add("ad_revenue", revenue).Send();
        // Only a click sends ad_start to the test service, with an ad_length fixed at 0.
        if (action == "click")
        {
            ABTestManager.SendEvent("ad_start", new() { ["ad_type"] = "rv", ["ad_length"] = 0, ["ad_revenue"] = revenue });
            AnalyticsTracking.Track_Ad_Rv_Click(location);
        }
        else
        {
            AnalyticsTracking.Track_Ad_Rv_Success(location);
        }
    }

    /// <param name="iam_id">An <see cref="IAM_ID"/> or a pack's id.</param>
    public static void Track_Client_Trigger_Iam(int iam_id)
    {
        // OpenPurchaseFlow replaces the stored id while this record is being built. The analytics
        // line must come after it, so that PurchaseFlow reads the same new id.
        Begin("client_trigger_iam").Add("iam_id", iam_id.ToString()).Add("context_id", OpenPurchaseFlow()).SendAlone();
        AnalyticsTracking.LogEvent("client_trigger_iam", ("iam_id", iam_id), ("context_id", PurchaseFlow));
    }

    /// <param name="isHadContentIdPurchaseFlow">An offer led here: its flow goes on.</param>
    public static void Track_Client_Enter_Shop(string shopId, bool isHadContentIdPurchaseFlow) =>
        Begin("client_enter_shop").Add("enter_type", "default").Add("shop_id", shopId).Add("context_id", isHadContentIdPurchaseFlow ? PurchaseFlow : OpenPurchaseFlow()).Send();

    /// <summary>
    /// The id of the flow opened last. It is empty without a tracker, and reading it never starts a
    /// new flow.
    /// </summary>
    static string PurchaseFlow => Instance?.context_id_purchase_flow ?? "";

    /// <summary>
    /// Stores the new id on the tracker and returns it in one step, so earlier flows can no longer
    /// be continued.
    /// </summary>
    static string OpenPurchaseFlow() => Instance is { } tracker ? tracker.context_id_purchase_flow = NewContext() : "";

    /// <summary>
    /// Continues the open flow instead of starting one, which ties the click to the offer or shop
    /// visit before it.
    /// </summary>
    public static void Track_Client_Click_Item(string shopId, string itemId, string idGroupId, int itemGroupOrder, string currencyType, float price) =>
        Begin("client_click_item")
            .Add("shop_id", shopId)
            .Add("item_id", itemId)
            .Add("item_group_id", idGroupId)
            .Add("item_group_order", itemGroupOrder)
            .Add("currency_type", currencyType)
            .Add("price", price)
            .Add("context_id", PurchaseFlow)
            .Send();

    public static void Track_Client_IAP_Create_Progress(string itemId, string idGroupId, int itemGroupOrder, float price, string status, string errorCode = "", string errorDescription = "") =>
        TrackPurchase("client_iap_create_progress", itemId, idGroupId, itemGroupOrder, price, status, errorCode, errorDescription);

    public static void Track_Client_IAP_Transaction(string itemId, string idGroupId, int itemGroupOrder, float price, string status, string errorCode = "", string errorDescription = "") =>
        TrackPurchase("client_iap_transaction", itemId, idGroupId, itemGroupOrder, price, status, errorCode, errorDescription);

    /// <summary>
    /// Both purchase reports have the same columns and differ only in the event name, so a column
    /// added here appears in both. When the caller gives no error, code and description are passed
    /// as empty strings.
    /// </summary>
    static void TrackPurchase(string event_id, string itemId, string idGroupId, int itemGroupOrder, float price, string status, string errorCode, string errorDescription) =>
        Begin(event_id)
            .Add("item_id", itemId)
            .Add("item_group_id", idGroupId)
            .Add("item_group_order", itemGroupOrder)
            .Add("price", price)
            .Add("context_id", PurchaseFlow)
            .Add("status", status)
            .Add("error_code", errorCode)
            .Add("error_description", errorDescription)
            .Send();

    public static void Track_Client_Item_Acquired(string shopId, string itemId, string idGroupId, string currencyType, float price)
    {
        Begin("client_item_acquired")
            .Add("shop_id", shopId)
            .Add("item_id", itemId)
            .Add("item_group_id", idGroupId)
            .Add("currency_type", currencyType)
            .Add("price", price)
            .Add("context_id", PurchaseFlow)
            .Send();
        // The test service asks for names beside ids. None are at hand here, so the item id and
        // the group id fill both places.
        ABTestManager.SendEvent("purchase_item", new()
        {
            ["currency_type"] = currencyType,
            ["value"] = price,
            ["item_id"] = itemId,
            ["item_name"] = itemId,
            ["item_category_id"] = idGroupId,
            ["item_category_name"] = idGroupId,
        });
    }

    /// <param name="actionType">"open", "close" or "click".</param>
    public static void Track_Client_Popup(string popup_name, string actionType) => Begin("client_popup").Add("popup_name", popup_name).Add("type", actionType).Send();

    /// <summary>Only the analytics hear which screen it was.</summary>
    public static void Track_Client_Enter_Meta(string metaType, string enter_type)
    {
        Begin("client_enter_meta").SendAlone();
        AnalyticsTracking.LogEvent("client_enter_meta", ("meta_type", metaType), ("enter_type", enter_type));
    }

    public static void Track_Client_Sort_Equipments(string sortType) => Begin("client_sort_equipments").Add("type", sortType).Send();

    /// <summary>
    /// The content fills two columns, consumable_content and consumable_type.
    /// </summary>
    public static void Track_Client_Play_Lottery(string content, int ticketId, string itemName, string type) =>
        Begin("client_play_lottery")
            .Add("consumable_content", content)
            .Add("consumable_id", ticketId)
            .Add("consumable_type", content)
            .Add("consumable_name", itemName)
            .Add("type", type)
            .Send();

    /// <param name="stageIndex">-1 takes it from the stage's id.</param>
    public static void Track_Client_Unlock_Meta(string unlock_feature, int stageId, int stageIndex)
    {
        // Stages above the limit send nothing. Below it, a stageIndex other than -1 is sent as
        // given, even if it does not match the id.
        if (stageId <= LastTrackedStage)
        {
            Begin("client_unlock_meta").Add("unlocked_feature", unlock_feature).Add("stage_id", stageId).Add("stage", stageIndex == -1 ? stageId - BeforeFirstStage : stageIndex).Send();
        }
    }

    public static void Track_Client_Tutorial(string step) => Begin("client_tutorial").Add("tutorial_step", step).Send();

    public static void Track_Client_Download_Resource(int step)
    {
        // The record takes the step as text, and the analytics take it as a number under another
        // event name.
        Begin("client_download_resources").Add("step", step.ToString()).SendAlone();
        AnalyticsTracking.LogEvent("resources_download", ("step", step));
    }

    public static void Track_Client_Click_Notification()
    {
        if (Instance is not { } tracker)
        {
            return;
        }
        // One clock reading serves as ts, message_time and context id, so the three agree exactly.
        long ts = Milliseconds;
        tracker.contextIDPN = ts.ToString();
        // Skips the common columns that Begin would add, which is why ts is added by hand. Title
        // and content are looked up through lastPNID, so it must still point to the clicked
        // notification when this runs.
        TrackedEvent.Begin("client_click_notification").Own()
            .Add("ts", ts)
            .Add("message_time", ts)
            .Add("context_id", tracker.contextIDPN)
            .Add("message_title", NotificationScript.GetTitlePN(NotificationScript.lastPNID))
            .Add("message_content", NotificationScript.GetContent(NotificationScript.lastPNID))
            .Send();
    }
}
