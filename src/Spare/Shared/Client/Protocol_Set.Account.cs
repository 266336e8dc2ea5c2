/*
 * Adds the account calls to Protocol_Set as static methods: friends, sign-in and registration,
 * configuration, avatar and profile. They build the body, pick an Api path and hand both to Get,
 * Post or PostText; accepting, deleting and the avatar go through the Instance instead and
 * complete the address with TestURL themselves. Answers come back through callbacks, not as return
 * values. Calls that work without a signed-in player pass null as the token.
 */
using System.Text.Json.Nodes;

namespace AshBastion.Game;

public static partial class Protocol_SetExtras
{
    extension(Protocol_Set)
    {
        // ---- friends ----

        public static void Protocol_GetFriendsInfo_Request(string token, Action<FriendDataResponse> success) => Protocol_Set.Get(Api.FriendsAllinfo, success, token: token);

        // Unlike the overload without ids, this one uses another path and names the wanted friends
        // in the body, as in {"friendIds":["a","b"]}. An empty array still sends the property,
        // with an empty list.
        public static void Protocol_GetFriendsInfo_Request(string token, string[] friendIds, Action<FriendDataResponse> success) =>
            Protocol_Set.Get(Api.FriendsInfo, success, body: new JsonObject { ["friendIds"] = new JsonArray([.. friendIds.Select(id => JsonValue.Create(id))]) }, token: token);

        public static void Protocol_GetFriendsRequests_Request(string token, Action<FriendDataResponse> success) => Protocol_Set.Get(Api.FriendsRequests, success, token: token);

        public static void Protocol_GetPendingRequests_Request(string token, Action<FriendDataResponse> success) => Protocol_Set.Get(Api.FriendsPending, success, token: token);

        // The reply is read as FriendIdData, not as the FriendDataResponse of the calls above, so
        // the callbacks cannot be exchanged.
        public static void Protocol_GetFriendsId_Request(string token, Action<FriendIdData> success) => Protocol_Set.Get(Api.FriendsAll, success, token: token);

        public static void Protocol_SendFriendRequest_Request(string token, string friendId, Action<LoginDataResponse> success) =>
            Protocol_Set.PostText(Api.FriendsRequests, Friend(friendId), token, success);

        // Sending, accepting and deleting a request share the path FriendsRequests, and only the
        // verb (POST, PUT or DELETE) tells them apart. The reply has to be passed to
        // Protocol_Data_Response here, because CallPutByHTTP hands it over raw; the null means
        // that no callback of the caller hears of a failure.
        public static void Protocol_AcceptFriendRequest_Request(string token, string friendId, Action<LoginDataResponse> success) =>
            Protocol_Set.Instance.CallPutByHTTP(GameDataManager.TestURL + Api.FriendsRequests, token, Friend(friendId), (q, r) => Protocol_Set.Instance.Protocol_Data_Response(q, r, success, null));

        public static void Protocol_DeleteFriendRequest_Request(string token, string friendId, Action<LoginDataResponse> success) => Delete(Api.FriendsRequests, token, friendId, success);

        public static void Protocol_DeleteFriend_Request(string token, string friendId, Action<LoginDataResponse> success) => Delete(Api.FriendsDelete, token, friendId, success);

        public static void Protocol_BlockUser_Request(string token, string friendId, Action<LoginDataResponse> success) =>
            Protocol_Set.PostText(Api.FriendsBlock, Friend(friendId), token, success, loading: true);

        // Serves both the removal of a request and the removal of a friend, which differ only in
        // their path. The friend's id travels in the body of the DELETE, not in the address.
        static void Delete(string path, string token, string friendId, Action<LoginDataResponse> success) =>
            Protocol_Set.Instance.CallDeleteByHTTP(GameDataManager.TestURL + path, token, Friend(friendId), (q, r) => Protocol_Set.Instance.Protocol_Data_Response(q, r, success, null));

        // Sending, accepting, deleting and blocking share this body; for the id "42" it is
        // {"friendId":"42"}.
        static string? Friend(string id) => Protocol_Set.Text(new JsonObject { ["friendId"] = id });

        // ---- configuration ----

        public static void Protocol_GetGameVersion_Request(Action<GameVersionDataResponse> success) => Protocol_Set.Get(Api.GameVersion + Device.Version, success, token: null);

        // The data is written as a whole by Json.Write, and no token goes with it, so nobody has
        // to be signed in first.
        public static void Protocol_GetGameConfigs_Request(GameVersionData data, Action<GameConfigsDataResponse> success) =>
            Protocol_Set.PostText(Api.GameConfigs, Json.Write(data), null, success, loading: true);

        // Takes a callback for failure as well, unlike the friend calls, which offer the caller
        // success only.
        public static void CallLoginEmailConnect(string email, string password, Action<LoginDataResponse> loginSuccess, Action failCallback) =>
            Protocol_Set.PostText(Api.Login, Protocol_Set.Text(new JsonObject { ["email"] = email, ["password"] = password }), null, loginSuccess, failCallback);

        /// <param name="password">The guest's own; there is none built in.</param>
        public static void CallLoginGuestConnect(string userId, string password, Action<LoginDataResponse> success, Action failCallback) =>
            Protocol_Set.PostText(Api.LoginGuest, Protocol_Set.Text(new JsonObject { ["userId"] = userId, ["password"] = password, ["version"] = Device.Version }), null, success, failCallback);

        // The body holds no user id, so the token alone tells which guest is to be linked. It has
        // to be the guest's token, got from an earlier sign-in.
        public static void LinkGuest(string token, string email, string password, Action<LoginDataResponse> success, Action failCallback) =>
            Protocol_Set.PostText(Api.LinkGuest, Protocol_Set.Text(new JsonObject { ["email"] = email, ["password"] = password }), token, success, failCallback, loading: true);

        public static void Protocol_Register_Request(string email, string password, string first_name, string last_name, Action<RegisterDataResponse> success, Action failCallback) =>
            Protocol_Set.PostText(Api.Register, Protocol_Set.Text(new JsonObject { ["email"] = email, ["password"] = password, ["first_name"] = first_name, ["last_name"] = last_name }), null, success, failCallback, loading: true);

        // Reads the segment at the moment of the call, so GameDataManager.segmentID has to be set
        // before.
        public static void Protocol_UpdateSegment_Request() =>
            Protocol_Set.Post<LoginDataResponse>(Api.UpdateSegment, new JsonObject { ["ab_test_segment"] = GameDataManager.segmentID }, null);

        /// <param name="tex">A picture as PNG.</param>
        public static void Protocol_UploadAvatar_Request(byte[] tex) =>
            Protocol_Set.Instance.CallPostUploadImageByHTTP(GameDataManager.TestURL + Api.Avatar, Protocol_Set.Token, tex, (q, r) => Protocol_Set.Instance.Protocol_UploadAvatar_Response(q, r));

        // The id in the body says whose profile is wanted; the asking player is not named, since
        // the token is null.
        public static void Protocol_PublicProfile_Request(string userId, Action<LoginDataResponse> success) =>
            Protocol_Set.PostText(Api.PublicProfile, Protocol_Set.Text(new JsonObject { ["userId"] = userId }), null, success);
    }
}
