using System.Security.Cryptography;
using System.Text;

namespace AshBastion.Game;

// What becomes of a reply: the caller's callback, or the lobby's error dialog.
public sealed partial class Protocol_Set
{
    /// <summary>What the player reads when there was no answer.</summary>
    public const string NoMessage = "Response failed";

    /// <summary>The same for the last request that failed: for who shows its end himself.</summary>
    public static string LastTrouble { get; private set; } = NoMessage;

    /// <summary>Letters. Reading more than these takes a noticeable part of a frame.</summary>
    const int Large = 32_000;

    /// <summary>The server says so where an event has just ended, or an offer does not run. Nobody has to be told.</summary>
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

    /// <param name="quiet">The one message that the player is spared.</param>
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
            End(default);
        }
        else if (background || response!.Text.Length > Large)
        {
            MainThread.Run(() => Json.TryRead<T>(response!.Text), End, _ => End(default));
        }
        else
        {
            End(Json.TryRead<T>(response.Text));
        }

        void End(T? reply)
        {
            if (reply is null)
            {
                Refuse(request, response, fail, quiet, instead);
                return;
            }
            request.Transaction?.Ended(isSuccess: true);
            if (IsWanted(request))
            {
                success?.Invoke(reply);
            }
        }
    }

    /// <summary>Nothing came of it. Decides who is told: nobody, the caller, the player, or both.</summary>
    void Refuse(GameRequest request, HttpReply? response, Action? fail, string? quiet, string? instead)
    {
        string trouble = response is { IsSuccess: false } ? MessageOf(response.Text) : NoMessage;
        Note(request, response, trouble);
        var transaction = request.Transaction;
        if (!IsWanted(request) || transaction?.TriesAgain(isLost: response is null) == true)
        {
            return;
        }
        if (request.IsRepeated && !IsDecided(response))
        {
            return;     // the player knows since the first time
        }
        if (request is { Id: not null, MustArrive: false, Scene: not null })
        {
            LookAgain();
        }
        else if (request.Id is null && fail is null && transaction is null && !IsDecided(response))
        {
            // A screen lacks it: from now on it is asked for until the server can answer.
            unanswered.Add(request);
            SendSoon();
        }
        LastTrouble = trouble;       // before the screens, which may show it
        transaction?.Ended(isSuccess: false);
        if (fail is not null)
        {
            request.Forget(Settle);     // a failure that was told cannot become a success any more
            fail();
            if (transaction is null)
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

    static void Note(GameRequest request, HttpReply? response, string trouble)
    {
        string end = response is null ? "no answer" : response.IsSuccess ? "an answer that cannot be read" : $"refused with {response.Status}, {trouble}";
        string line = $"{request.Verb} {new Uri(request.Url).AbsolutePath}: {end}";
        if (trouble == EventOver && request.Verb == "GET")
        {
            Log.Trace(line);        // no fault: the lobby asks for offers that may not run
        }
        else
        {
            Log.Warning(line);
        }
    }

    /// <summary>
    /// Whoever asked is gone with his scene. Only the start-up asks for everybody: some of its answers may come when the
    /// lobby stands already. At the end of the program there is nobody at all.
    /// </summary>
    static bool IsWanted(GameRequest request) => GameDataManager.Instance.Alive() && (request.Scene is null || request.Scene == scene);

    static string MessageOf(string text) => Json.TryRead<ErrorDataResponse>(text)?.data?.message ?? NoMessage;

    /// <summary>32 lower-case hexadecimal digits.</summary>
    public static string CalculateMD5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));
}
