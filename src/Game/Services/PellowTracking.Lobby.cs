/*
 * Declares the static calls that report what happens around the battles: funnel steps, ads,
 * offers, the shop, purchases, equipment, lottery and tutorial. The two enums give numbers to
 * funnel steps and kinds of offers. The bodies are empty, so a call has no effect.
 */
namespace AshBastion.Game;

/// <summary>
/// Explicit numbers keep each step's value when members are added or moved.
/// </summary>
public enum FUNNEL_DEFAULT_STEP
{
    LOGIN = 0,
    LOBBY = 1,
    GAME_ENTER = 2,
    GAME_FINISH = 3,
}

public sealed partial class PellowTracking
{
    /// <summary>The kinds of offers. Others are named by their pack's id.</summary>
    public enum IAM_ID
    {
        /// <summary>
        /// Track_Client_Trigger_Iam takes an int, so a member has to be cast: MONTHLY_CARD goes in
        /// as 2. A pack's id goes through the same parameter.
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

    public static void Track_Client_Lobby() { }
    public static void Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP step) { }
    public static void Track_Client_VideoAd(string? location, string action, double revenue) { }
    public static void Track_Client_Trigger_Iam(int iam_id) { }
    public static void Track_Client_Enter_Shop(string shopId, bool isHadContentIdPurchaseFlow) { }
    public static void Track_Client_Click_Item(string shopId, string itemId, string idGroupId, int itemGroupOrder, string currencyType, float price) { }
    /// <summary>
    /// Has the same parameters as Track_Client_IAP_Transaction, so the compiler does not notice
    /// when one is called for the other. Both error texts can be left out and are then empty.
    /// </summary>
    public static void Track_Client_IAP_Create_Progress(string itemId, string idGroupId, int itemGroupOrder, float price, string status, string errorCode = "", string errorDescription = "") { }
    public static void Track_Client_IAP_Transaction(string itemId, string idGroupId, int itemGroupOrder, float price, string status, string errorCode = "", string errorDescription = "") { }
    public static void Track_Client_Item_Acquired(string shopId, string itemId, string idGroupId, string currencyType, float price) { }
    public static void Track_Client_Popup(string popup_name, string actionType) { }
    public static void Track_Client_Enter_Meta(string metaType, string enter_type) { }
    public static void Track_Client_Sort_Equipments(string sortType) { }
    public static void Track_Client_My_Bag(List<BaseRewardData> inventory) { }
    public static void Track_Client_Play_Lottery(string content, int ticketId, string itemName, string type) { }
    /// <summary>
    /// The stage's id and its index are both ints; their order is all that tells them apart.
    /// </summary>
    public static void Track_Client_Unlock_Meta(string unlock_feature, int stageId, int stageIndex) { }
    public static void Track_Client_Tutorial(string step) { }
    public static void Track_Client_Download_Resource(int step) { }
    public static void Track_Client_Click_Notification() { }
}
