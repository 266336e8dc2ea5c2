using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace AshBastion.Game;

// What becomes of a reply: the caller's callback, or the lobby's error dialog.
public sealed partial class Protocol_Set
{
    /// <summary>What the player reads when there was no answer.</summary>
    public const string NoMessage = "The server did not answer. Please try again.";

    /// <summary>The same for the last request that failed: for who shows its end himself.</summary>
    public static string LastTrouble { get; private set; } = NoMessage;

    /// <summary>Letters. Reading more than these takes a noticeable part of a frame.</summary>
    const int Large = 32_000;

    /// <summary>The server says so where an event has just ended. Nobody has to be told.</summary>
    public const string EventOver = "Event not found";

    public void Protocol_Data_Response<T>(GameRequest request, HttpReply? response, Action<T>? successCallback, Action? failCallback) where T : notnull =>
        Take(request, response, successCallback, failCallback, hidesLoading: true, EventOver);

    /// <summary>For large replies: they are read beside the frame.</summary>
    public void Protocol_Data_ResponseAsync<T>(GameRequest request, HttpReply? response, Action<T>? successCallback, Action? failCallback) where T : notnull =>
        Take(request, response, successCallback, failCallback, hidesLoading: true, background: true);

    public void Protocol_Data_Response_KeepLoadingAsync<T>(GameRequest request, HttpReply? response, Action<T>? successCallback, Action? failCallback) where T : notnull =>
        Take(request, response, successCallback, failCallback, hidesLoading: false, background: true);

    /// <summary>Keeps the text of a configuration file on this device, with its checksum.</summary>
    public void Protocol_Data_Response_SaveFile<T>(GameRequest request, HttpReply? response, string fileName, Action<T>? successCallback, Action? failCallback) where T : notnull =>
        Take<T>(request, response, reply =>
        {
            ConfigurationCache.Store(fileName, response!.Text);
            successCallback?.Invoke(reply);
        }, failCallback, hidesLoading: true, background: true);

    /// <param name="instead">What the player is told of a failure, whatever it was.</param>
    internal void Take<T>(GameRequest request, HttpReply? response, Action<T>? success, Action? fail, bool hidesLoading, string? quiet = null, bool background = false, string? instead = null) where T : notnull
    {
        int code = Get_ErrorCode(request, response);
        FollowUp(request, response);
        if (hidesLoading && isLoading && !Transaction.IsRunning)        // that one hides them itself
        {
            SceneScreens.Now?.HideWait();
        }
        if (code != 0)
        {
            Refuse();
            return;
        }
        if (background || response!.Text.Length > Large)
        {
            MainThread.Run(() => Parse<T>(response!.Text), Accept, _ => Refuse());
            return;
        }
        T reply;
        try
        {
            reply = Parse<T>(response!.Text);
        }
        catch (JsonException)
        {
            Refuse();
            return;
        }
        Accept(reply);

        void Accept(T reply)
        {
            request.Transaction?.Ended(isSuccess: true);
            if (request.WasReported)
            {
                // The caller has given up meanwhile. What the server granted is in the player's state.
                AskForNews();
            }
            else if (IsWanted(request))
            {
                success?.Invoke(reply);
            }
        }

        void Refuse()
        {
            Log.Warning($"{request.Verb} {new Uri(request.Url).AbsolutePath}: {(response is null ? "no answer" : response.IsSuccess ? "an answer that cannot be read" : $"refused with {response.Status}, {MessageOf(response.Text)}")}");
            var transaction = request.Transaction;
            if (request.WasReported || !IsWanted(request) || transaction?.TriesAgain(isLost: response is null) == true)
            {
                return;
            }
            request.WasReported = fail is not null;
            if (request is { Verb: not "GET", MustArrive: false, IsForAll: false })
            {
                LookAgain();
            }
            if (!request.MustArrive && unanswered.Contains(request))
            {
                return;     // it was asked once more, and the player knows
            }
            if (request.Verb == "GET" && fail is null && transaction is null && response is not { Status: < 500 })
            {
                Owe(request);       // a screen lacks it
            }
            LastTrouble = response is { IsSuccess: false } ? MessageOf(response.Text) : NoMessage;
            transaction?.Ended(isSuccess: false);
            if (fail is not null)
            {
                fail();
                if (transaction is null && instead is null)
                {
                    return;
                }
            }
            string message = instead ?? LastTrouble;
            if (message != quiet)
            {
                SceneScreens.Now?.ShowError(message, isAwaited: transaction is not null);
            }
        }
    }

    /// <summary>
    /// Whoever asked is gone with his scene. Only the start-up asks for everybody: some of its answers may come when the
    /// lobby stands already. At the end of the program there is nobody at all.
    /// </summary>
    static bool IsWanted(GameRequest request) => GameDataManager.Instance.Alive() && (request.Scene == scene || request.IsForAll);

    static T Parse<T>(string text) => Json.Read<T>(text) ?? throw new JsonException("The answer is null.");

    static string MessageOf(string text) => Json.TryRead<ErrorDataResponse>(text)?.data?.message ?? NoMessage;

    /// <summary>32 lower-case hexadecimal digits.</summary>
    public static string CalculateMD5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));
}
