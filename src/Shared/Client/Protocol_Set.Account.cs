/*
 * Builds the requests about the player's account and belongings and ties them to the type of their
 * answer. A public method puts path and body together, then hands them to Get, Post, PostText or
 * Patch, which add the server's address and the session token; a few go straight to the
 * CallGetByHTTP and CallPostByHTTP methods because their answer is handled differently. The answer
 * later reaches Protocol_Data_Response or a variant of it, together with the callbacks. Nothing is
 * returned, so work that needs the answer belongs in success. LoginData must hold a token before
 * the requests that rely on it.
 */
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Sign-in, profile, friends, equipment, talents, energy, patrol, events.
public sealed partial class Protocol_Set
{
    /// <summary>
    /// Read anew whenever a request is built, so a request made after a new sign-in carries the new
    /// token without anyone passing it on.
    /// </summary>
    internal static string Token => GameDataManager.LoginData.token;

    // ---- the common form of all requests ----

    internal static string? Text(JsonObject? body) => body?.ToJsonString(plain);

    static readonly System.Text.Json.JsonSerializerOptions plain = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>
    /// The token has three cases: "" (the default) stands for the session's own token, null sends
    /// no token field at all, and other text is sent as given. The marker is needed because a
    /// default value must be a constant, which Token is not. A body may go along with a GET; the
    /// offers use that for their "check" flag.
    /// </summary>
    internal static void Get<T>(string path, Action<T>? success, Action? fail = null, JsonObject? body = null, string? token = "") where T : notnull =>
        Instance.CallGetByHTTP(GameDataManager.TestURL + path, Fields(token == "" ? Token : token), Text(body), (q, r) => Instance.Protocol_Data_Response(q, r, success, fail));

    /// <summary>
    /// For bodies built as a JsonObject, sent with the session's token. A null body stays null
    /// through Text, and the request then goes out without JSON.
    /// </summary>
    internal static void Post<T>(string path, JsonObject? body, Action<T>? success, Action? fail = null, bool loading = false, bool mustArrive = false) where T : notnull =>
        PostText(path, Text(body), Token, success, fail, loading, mustArrive);

    /// <summary>
    /// For bodies that are text already, or a token other than the session's. Unlike in Get, "" has
    /// no special meaning here: the token is passed on as it is, and sign-in gives null because it
    /// has no session yet.
    /// </summary>
    internal static void PostText<T>(string path, string? body, string? token, Action<T>? success, Action? fail = null, bool loading = false, bool mustArrive = false) where T : notnull =>
        Instance.CallPostByHTTP(GameDataManager.TestURL + path, token, body, (q, r) => Instance.Protocol_Data_Response(q, r, success, fail), loading, mustArrive);

    /// <summary>
    /// Takes no failure callback and passes null in its place, so callers learn only of success.
    /// Whatever they changed on the screen beforehand they cannot take back through this route.
    /// </summary>
    static void Patch<T>(string path, JsonObject body, Action<T>? success) where T : notnull =>
        Instance.CallPatchByHTTP(GameDataManager.TestURL + path, Fields(Token), Text(body), (q, r) => Instance.Protocol_Data_Response<T>(q, r, success, null), false);

    /// <summary>What names the session; nothing for the open requests.</summary>
    static Dictionary<string, string?> Fields(string? token) => token is null ? [] : new() { ["x-access-token"] = token };

    // ---- sign-in ----

    public static void CallLoginTesselConnect(string tesselToken, Action<LoginDataResponse> success, Action failCallback)
    {
        // May be null, so the fields taken from it fall back to "" and sign-in goes out without
        // tracking. The keys stay in the body either way. A lastPNID other than 0 is what turns
        // the login type from "default" to "push_notification".
        var tracking = PellowTracking.Instance;
        PostText(Api.LoginTessel, Text(new JsonObject
        {
            ["tesselToken"] = tesselToken,
            ["version"] = Device.Version,
            ["device_id"] = Tessel.DeviceUniqueIdentifier,
            ["adid"] = Attribution.Identifier,
            ["os"] = tracking?.platform ?? "",
            ["os_version"] = tracking?.OS_VERSION ?? "",
            ["client_version"] = VersionNumber,
            ["tracker_name"] = tracking?.trackName ?? "",
            ["network"] = tracking?.netWork ?? "",
            ["campaign"] = tracking?.campaign ?? "",
            ["adgroup"] = tracking?.adgroup ?? "",
            ["creative"] = tracking?.creative ?? "",
            ["locale"] = Device.Language,
            ["timezone_offset"] = Math.Abs(Device.UtcOffset.Hours),
            ["ip_address"] = tracking?.ipAddress ?? "",
            ["country"] = tracking?.nameCountry ?? "",
            ["state"] = tracking?.namestate ?? "",
            ["city"] = tracking?.nameCity ?? "",
            ["device_name"] = Device.Name.Replace('"', '_'),
            ["language"] = Device.Language,
            ["ab_test_segment"] = "",
            ["login_type"] = NotificationScript.lastPNID != 0 ? "push_notification" : "default",
            ["context_id"] = tracking?.contextIDPN ?? "",
        }), null, success, failCallback);
    }

    /// <summary>The version without its points: 1.10.2 gives 1102.</summary>
    public static long VersionNumber => long.TryParse(Device.Version.Replace(".", ""), out long number) ? number : 0;

    // ---- profile ----

    public static void Protocol_GetProfile_Request(string token, Action<LoginDataResponse> success, Action? fail) => Get(Api.Profile, success, fail, token: token);

    /// <summary>Of all that is sent, the server takes the chosen stage.</summary>
    public static void Protocol_UpdateProfile_Request(LoginData loginData, Action<LoginDataResponse>? success) =>
        PostText(Api.Profile, Json.Write(loginData), loginData.token, success);

    /// <summary>
    /// Sends the whole LoginData, not just the step, and uses the token inside that object instead
    /// of Token. Data and token thus belong to the same account even if the current LoginData has
    /// been replaced meanwhile.
    /// </summary>
    public static void Protocol_UpdateTutorialStep_Request(LoginData loginData, Action<LoginDataResponse>? success) =>
        PostText(Api.TutorialStep, Json.Write(loginData), loginData.token, success);

    /// <summary>
    /// Offers no failure callback, so a caller must not block something that only success would
    /// free again.
    /// </summary>
    public static void Protocol_GetMyBag_Request(Action<MyBagDataResponse> success) => Get(Api.MyBag, success);

    /// <summary>The names, versions and checksums of the configuration files.</summary>
    public static void Protocol_GetGameDataMD5_Request(Action<GameVersionDataResponse> success, Action? fail = null) => Get(Api.GameMd5 + Device.Version, success, fail, token: null);

    /// <summary>T is the class of that configuration file.</summary>
    public static void Protocol_GetGameConfig_Request<T>(ConfigData data, Action<T> success, Action falseCallback) where T : notnull =>
        Instance.CallGetByHTTP(GameDataManager.TestURL + Api.GameConfig + data.name + "/" + data.version, [], null, (q, r) => Instance.Protocol_Data_Response_SaveFile(q, r, data.name, success, falseCallback));

    // ---- equipment ----

    /// <param name="equiped">What lies in the six slots, by id, in the order of <see cref="EquipmentType"/>.</param>
    public static void Protocol_UpdateEquipedSlot_Request(List<string?> equiped, Action<LoginDataResponse> success)
    {
        // Becomes one object with a key for each entry of the list, not an array. The position
        // alone decides the slot, so a list in another order would put items into the wrong slots
        // without an error here.
        var body = new JsonObject();
        // Runs over the list as it is and does not check for six entries: a shorter list leaves
        // the later slots out of the body, and an index that the enum does not name would be sent
        // as its digits.
        for (int i = 0; i < equiped.Count; i++)
        {
            body[((EquipmentType)i).ToString().ToLowerInvariant()] = equiped[i] ?? "";
        }
        // Sent once for the whole list, after the loop, so a change of several slots is one
        // request and one answer.
        Post(Api.EquipBySlot, body, success, loading: true);
    }

    /// <summary>
    /// Names only the item. Neither the level nor the cost is sent, so the result has to be taken
    /// from the answer and not reckoned beforehand.
    /// </summary>
    public static void Protocol_LevelUpEquipment_Request(string dataId, Action<LoginDataResponse> success) => Post(Api.LevelUpEquipment, OfItem(dataId), success, loading: true);

    /// <summary>
    /// The same body as for a single level; only the path tells the server to go further.
    /// </summary>
    public static void Protocol_LevelUpMaxEquipment_Request(string dataId, Action<LoginDataResponse> success) => Post(Api.LevelUpMaxEquipment, OfItem(dataId), success, loading: true);

    /// <summary>
    /// Also carries nothing but the id: how many levels are taken back is not for the caller to
    /// say.
    /// </summary>
    public static void Protocol_LevelDownEquipment_Request(string dataId, Action<LoginDataResponse> success) => Post(Api.LevelDownEquipment, OfItem(dataId), success, loading: true);

    /// <param name="id">What is kept.</param>
    /// <param name="sacrifice">What it swallows: ids of items and of materials.</param>
    public static void Protocol_MergeEquipment_Request(string id, List<string> sacrifice, Action<MergeSuccessDataResponse> success) =>
        PostText(Api.MergeEquipment, Json.Write(new MergeEquipmentRequestData { id = id, sacrifice = [.. sacrifice] }), Token, success, loading: true);

    /// <summary>
    /// Sends no list of items, so what was merged can be learned only from the answer.
    /// </summary>
    public static void Protocol_MergeAllEquipment_Request(Action<MergeSuccessDataResponse> success) => Post(Api.MergeAllEquipment, null, success, loading: true);

    /// <summary>Shows what a downgrade gives back.</summary>
    public static void Protocol_GetRewardDowngrade_Request(string dataId, Action<GetDowngradeResponse> success) => Post(Api.PreDowngradeEquipment, OfItem(dataId), success, loading: true);

    /// <summary>
    /// Carries out what Protocol_GetRewardDowngrade_Request only shows. Both take the same id but
    /// go to different paths, so confusing the two would turn a look into a change.
    /// </summary>
    public static void Protocol_SetRewardDowngrade_Request(string dataId, Action<DowngradeResponse> success) => Post(Api.DowngradeEquipment, OfItem(dataId), success, loading: true);

    /// <summary>
    /// Makes a new object on every call. The "id" key is shared by the equipment, gadget and talent
    /// requests, so renaming it changes all of them.
    /// </summary>
    static JsonObject OfItem(string id) => new() { ["id"] = id };

    // ---- gadgets ----

    public static void Protocol_GetGadgetsData_Request(Action<GadgetDataResponse> success) => Get(Api.Gadgets, success);

    /// <param name="slot">"attack_1" to "defense_3".</param>
    public static void Protocol_EquipGadget_Request(string slot, string id, Action<LoginDataResponse> success) => Post(Api.EquipGadget, new JsonObject { ["slot"] = slot, ["id"] = id }, success);

    /// <summary>
    /// Needs no slot, unlike equipping: the gadget's id is enough to find where it lies.
    /// </summary>
    public static void Protocol_UnEquipGadget_Request(string id, Action<LoginDataResponse> success) => Post(Api.UnEquipGadget, OfItem(id), success);

    /// <param name="gadgets">First what is kept, then what it swallows.</param>
    public static void Protocol_MergeGadget_Request(List<Gadget> gadgets, Action<MergeGadgetsDataResponse> success) =>
        PostText(Api.MergeGadget, Json.Write(new MergeEquipmentRequestData { id = gadgets[0]._id, sacrifice = [.. gadgets.Skip(1).Select(g => g._id)] }), Token, success);

    /// <summary>
    /// Like merging all equipment, it names no gadgets and leaves the choice to the server.
    /// </summary>
    public static void Protocol_MergeAllGadget_Request(Action<MergeGadgetsDataResponse> success) => Post(Api.MergeAllGadget, null, success);

    // ---- talents ----

    public static void Protocol_LevelUpTalent_Request(string dataId, Action<LoginDataResponse> success) => Patch(Api.EvolveUpdateEvolve + dataId, OfItem(dataId), success);

    /// <summary>
    /// The id goes twice: dataId "12" ends the path and is also sent as {"id":"12"}. As it runs
    /// through Patch, a failure is not reported to the caller.
    /// </summary>
    public static void Protocol_LevelUpEvoTalent_Request(string dataId, Action<LoginDataResponse> success) => Patch(Api.EvolveUpdateKeyEvolve + dataId, OfItem(dataId), success);

    // ---- energy and patrol ----

    public static void Protocol_GetEnergyUserData_Request(Action<UserEnergyDataResponse> success, Action? fallCallback) => Get(Api.Energy, success, fallCallback);

    /// <summary>
    /// States neither amount nor price, and has no failure callback, unlike the way by film below.
    /// </summary>
    public static void Protocol_BuyEnergyByGem_Request(Action<UserEnergyDataResponse> success) => Post(Api.BuyEnergyGem, null, success, loading: true);

    /// <summary>
    /// The request has no body and so says nothing of the film itself; that is reported apart, by
    /// Protocol_WatchedVideo_Request.
    /// </summary>
    public static void Protocol_BuyEnergyByAds_Request(Action<UserEnergyDataResponse> success, Action? fallCallback) => Post(Api.BuyEnergyAds, null, success, fallCallback, loading: true);

    /// <summary>
    /// Reads from the same path that Protocol_PostPatrol_Request posts to. The verb alone separates
    /// looking from collecting.
    /// </summary>
    public static void Protocol_GetPatrol_Request(Action<DataPatrolResponse> success, Action? fallCallback = null) => Get(Api.OfflineEarning, success, fallCallback);

    /// <summary>
    /// Collects, and its answer has another type than the look: the reward, not the state of the
    /// patrol.
    /// </summary>
    public static void Protocol_PostPatrol_Request(Action<DataRewardPatrolResponse> success) => Post(Api.OfflineEarning, null, success, loading: true);

    /// <summary>
    /// Only looks at the quick patrol; Protocol_PostQuickPatrol_Request starts and pays for it on
    /// the same path.
    /// </summary>
    public static void Protocol_QuickPatrol_Request(Action<DataQuickPatrolResponse> success) => Get(Api.QuickOfflineEarning, success);

    /// <param name="data">"Ads" or "Energy": how it is paid.</param>
    public static void Protocol_PostQuickPatrol_Request(string data, Action<DataRewardPatrolResponse> success, Action? fallCallback) =>
        Post(Api.QuickOfflineEarning, new JsonObject { ["cost_type"] = data }, success, fallCallback, loading: true);

    // ---- events ----

    public static void Protocol_GetEvent_Request(Action<EventsDataResponse> success, Action? fallCallback, bool isloading = false) =>
        Instance.CallGetByHTTP(GameDataManager.TestURL + Api.Events, Fields(Token), null, (q, r) => Instance.Protocol_Data_ResponseAsync(q, r, success, fallCallback));

    /// <summary>
    /// Does not use PostText, since that would bind the answer to Protocol_Data_Response. This
    /// claim needs the variant that keeps the loading display, although the request itself is sent
    /// with loading off.
    /// </summary>
    public static void Protocol_ClaimEventTask_Request(EventRequestData data, Action<EventsDataResponse> success, Action? fallCallback) =>
        Instance.CallPostByHTTP(GameDataManager.TestURL + Api.ClaimEventTask, Token, Json.Write(data), (q, r) => Instance.Protocol_Data_Response_KeepLoadingAsync(q, r, success, fallCallback), false);

    /// <summary>
    /// Uses the plain async variant, not the one that keeps loading, and passes null for failure:
    /// only success is told.
    /// </summary>
    public static void Protocol_ClaimEventMilestone_Request(EventRequestData data, Action<EventsDataResponse> success) =>
        Instance.CallPostByHTTP(GameDataManager.TestURL + Api.ClaimEventMilestone, Token, Json.Write(data), (q, r) => Instance.Protocol_Data_ResponseAsync(q, r, success, null), false);

    // ---- inbox ----

    public static void Protocol_Get_In_App_Message(Action<InAppMessageRespone> success) => Get(Api.Inbox, success);

    /// <summary>
    /// The id is joined to the path as it stands, without escaping, so it must be fit for a URL.
    /// There is no body.
    /// </summary>
    public static void Protocol_Claim_Reward_Message(string id, Action<ClaimRewardMessageRespone> success, Action? fallCallback) => Post(Api.InboxItem + id, null, success, fallCallback);
}
