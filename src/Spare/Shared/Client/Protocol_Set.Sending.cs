/*
 * Adds the sending side to a Protocol_Set: taking up waiting requests, PUT, DELETE, the picture
 * upload and the handling of replies. The Call methods build a GameRequest and give it to
 * SendOrKeep, and the reply comes back through the callback stored in the request.
 * Send_Reservation_Protocol does nothing unless the network check passes.
 */
namespace AshBastion.Game;

public static partial class Protocol_SetExtras
{
    extension(Protocol_Set way)
    {
        public void Send_Reservation_Protocol()
        {
            if (!way.CallForCheckGameplayNetwork())
            {
                return;
            }
            // A last request in any state but Sent goes out again, and the reservations wait for a
            // later call. They start only when there is no last request or it is Sent.
            if (way.Sended_Protocol is { State: not RequestState.Sent } last)
            {
                last.Send();
            }
            else if (way.Reservation_Protocol.Count > 0)
            {
                way.StartSending();
            }
        }

        public bool CheckServerErrorCode(int errorCode) => errorCode != 0;

        public void CallPutByHTTP(string url, string? token, string? rawData, Action<GameRequest, HttpReply?> callBack) =>
            way.SendOrKeep(Protocol_Set.WithToken(Protocol_Set.Make("PUT", url, rawData, callBack), token));

        public void CallDeleteByHTTP(string url, string? token, string? rawData, Action<GameRequest, HttpReply?> callBack) =>
            way.SendOrKeep(Protocol_Set.WithToken(Protocol_Set.Make("DELETE", url, rawData, callBack), token));

        /// <param name="picture">A picture as PNG.</param>
        public void CallPostUploadImageByHTTP(string url, string token, byte[] picture, Action<GameRequest, HttpReply?> callBack)
        {
            var request = new GameRequest("POST", url, null, callBack)
            {
                Scene = Protocol_Set.scene,
                Form = () =>
                {
                    // Form is a function so that each sending builds new content around the same
                    // bytes; an HttpContent is disposed along with its request and cannot serve
                    // twice.
                    var part = new ByteArrayContent(picture);
                    part.Headers.ContentType = new("images/png");
                    return new MultipartFormDataContent { { part, "avatar", "test.png" } };
                },
            };
            request.Headers["x-access-token"] = token;
            request.Headers["accept"] = "application/json";
            way.SendOrKeep(request);
        }

        /// <summary>Leaves the loading panels as they are.</summary>
        public void Protocol_Data_Response_KeepLoading<T>(GameRequest request, HttpReply? response, Action<T>? successCallback, Action? failCallback) where T : notnull =>
            way.Take(request, response, successCallback, failCallback, hidesLoading: false);

        public void Protocol_UploadAvatar_Response(GameRequest request, HttpReply? response)
        {
            // The response! further down relies on this check: a code of 0 has to mean that there
            // is a reply.
            if (way.Get_ErrorCode(request, response) != 0)
            {
                Log.Warning("The picture could not be sent.");
                return;
            }
            Log.Info(LoadDataController.WithoutSecrets(response!.Text));     // a player's state has his token in it
        }
    }
}
