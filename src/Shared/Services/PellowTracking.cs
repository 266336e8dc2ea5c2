using System.Collections;
using System.Text.Json;

namespace AshBastion.Game;

/// <summary>
/// Reports what players do to the publisher's event service: in batches, signed, and again until they arrive. What waits
/// is kept in a file, so that it outlives the program.
/// </summary>
public sealed partial class PellowTracking : Component
{
    const int maxNumberRecordPerBatch = 10;
    const long DEFAULT_WAIT_INTERVAL = 200, MAX_WAIT_INTERVAL = 5000;       // milliseconds
    const float SaveDelay = 1;                                              // seconds: gathers what a battle reports at once

    static PellowTracking? instance;

    static PellowTracking() => World.WasReset += () => instance = null;

    public static PellowTracking? Instance => instance.OrNone();

    public string AccessKey = "", SecretKey = "", AddressFull = "", AppName = "", Environment = "", AddressHost = "", AddressEnd = "";
    public string platform = "", OS_VERSION = "";
    public int MaxRetryCount = 10;

    /// <summary>Tells the log more, and sends at once what waits when the space bar is pressed.</summary>
    public bool DebugEnabled;

    // Where the player is, as far as his address tells.
    public string nameCountry = "", nameCity = "", namestate = "", ipAddress = "";

    // How he came to the game.
    public string trackName = "", netWork = "", campaign = "", adgroup = "", creative = "";

    /// <summary>Marks everything from an offer or a shop's opening to the purchase.</summary>
    public string context_id_purchase_flow = "";

    /// <summary>The store's id of the purchase that is being granted.</summary>
    public string transaction_id_purchase_flow = "";

    public string content_client_reachability_funnel_FTUE = "";

    /// <summary>The running battle, as the server named it.</summary>
    public string game_session_id = "";

    public string contextIDLevelUp = "", contextIDPN = "";
    public bool isInited;

    List<string> recordList = [];
    float unsavedFor = -1;

    static string FilePath => DataFolder.File("tracking_current.json");

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
        }
        Object.KeepAcrossScenes();
        OS_VERSION = System.Environment.OSVersion.Version.ToString();
        DetectCountry();
    }

    public void Initialize(string accessKey, string secretKey, string addressFull, string appName, string environment)
    {
        (AccessKey, SecretKey, AddressFull, AppName, Environment) = (accessKey, secretKey, addressFull, appName, environment);
        string[] parts = addressFull.Contains("https://") && addressFull.Contains(".com") ? addressFull.Split(".com") : [];
        (AddressHost, AddressEnd) = parts.Length >= 2 ? ((parts[0] + ".com").Replace("https://", ""), parts[1]) : ("", "");
        platform = ServiceApi.DeviceType;
        if (!isInited)
        {
            // What was reported before belongs behind what the last run left.
            recordList = [.. LoadLocalTrackingFromFile(), .. recordList];
        }
        isInited = true;
    }

    public override void FrameTick()
    {
        if (unsavedFor >= 0 && (unsavedFor += Time.UnscaledDelta) >= SaveDelay)
        {
            SaveLocalTrackingToFile(inBackground: true);
        }
        if (DebugEnabled && Input.Pressed(Microsoft.Xna.Framework.Input.Keys.Space))
        {
            StartToPutRecordList();
        }
    }

    public override void OnAppPause(bool paused)
    {
        if (paused)
        {
            SaveLocalTrackingToFile(inBackground: false);
        }
    }

    // ---- the queue ----

    public void StartToPutRecord(string recordDataStr)
    {
        recordList.Add(recordDataStr);
        if (isInited && recordList.Count(IsOwn) >= maxNumberRecordPerBatch)
        {
            StartToPutRecordList();
        }
        unsavedFor = Math.Max(unsavedFor, 0);
    }

    /// <summary>Other services' records travel along and take no place of a batch.</summary>
    static bool IsOwn(string record) => !record.Contains("\"service\":\"", StringComparison.Ordinal);

    /// <summary>Sends all that waits as one batch.</summary>
    public void StartToPutRecordList()
    {
        var batch = recordList;
        recordList = [];
        unsavedFor = Math.Max(unsavedFor, 0);
        StartToPutRecordList(batch);
    }

    public void StartToPutRecordList(List<string> recordDataList) => StartRoutine(PutRecord(GetRecordBatchBody(recordDataList), recordDataList.Count));

    public static string GetRecordBatchBody(List<string> recordDataList) => "[" + string.Join(',', recordDataList) + "]";

    IEnumerator PutRecord(string body, int count)
    {
        for (int tried = 0; tried < MaxRetryCount; tried++)
        {
            if (tried > 0)
            {
                yield return Wait.Seconds(GetWaitTimeMs(tried) / 1000f);
                Log.Trace($"[BiEventSender] attempt {tried + 1} to send {count} records");
            }
            HttpReply? reply = null;
            Http.Send(GetSignedRequest(body), answer => reply = answer);
            while (reply is null)
            {
                yield return null;
            }
            if (reply.Status == 200 && GetRecordResponseFailedCount(reply.Text) == 0)
            {
                yield break;
            }
            if (DebugEnabled)
            {
                Log.Warning($"[BiEventSender] status code:{reply.Status} error:{reply.Error}");
            }
        }
        Log.Warning($"[BiEventSender] Retry Over: {count} records were given up");
    }

    public static long GetWaitTimeMs(int retriedCount) => (long)Math.Min(DEFAULT_WAIT_INTERVAL * Math.Pow(2, retriedCount - 1), MAX_WAIT_INTERVAL);

    /// <summary>0 for whatever says nothing of failures.</summary>
    public static int GetRecordResponseFailedCount(string textJson)
    {
        try
        {
            using var reply = JsonDocument.Parse(textJson);
            return reply.RootElement.GetProperty("data").GetProperty("FailedRecordCount").GetInt32();
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            return 0;
        }
    }

    static List<string> LoadLocalTrackingFromFile() => SafeFile.Read(FilePath, text => Json.Read<List<string>>(text) is { } list && !list.Contains(null!) ? list : null) ?? [];

    void SaveLocalTrackingToFile(bool inBackground)
    {
        if (unsavedFor < 0 || !isInited)
        {
            return;
        }
        unsavedFor = -1;
        string path = FilePath, text = Json.Write(recordList);
        // One after the other, or an older list could end up over a newer one.
        writing = writing.ContinueWith(_ => SafeFile.Write(path, text), TaskScheduler.Default);
        if (!inBackground)
        {
            writing.Wait();
        }
    }

    static Task writing = Task.CompletedTask;

    // ---- where the player is ----

    /// <summary>What the location service knows of an address.</summary>
    sealed class Country
    {
        public string country = "", query = "", city = "", regionName = "";
    }

    void DetectCountry() => Http.Send(new HttpCall("GET", GameSettings.Current.ServerURL + ServiceApi.Location), reply =>
    {
        if (reply.Status == 0)
        {
            nameCountry = "error : " + reply.Error;     // reports tell why they know no country
        }
        else if (reply.IsSuccess && Json.TryRead<Country>(reply.Text) is { } found)
        {
            (nameCountry, ipAddress, nameCity, namestate) = (found.country, found.query, found.city, found.regionName);
        }
    });
}
