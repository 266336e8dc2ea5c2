using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using AshBastion.Game.Toolkit;
using Step = AshBastion.Game.TitleScreenController.LOADING_STEP;

namespace AshBastion.Game;

/// <summary>
/// Turns a cold start into a filled <see cref="GameDataManager"/>, then loads the lobby: version record, publisher's
/// sign-in, game server's sign-in, configuration. It lives in the first scene only.
/// </summary>
public sealed partial class LoadDataController : Component
{
    const float CONNECTION_TIMEOUT_TESSEL = 7;                  // seconds: the publisher is not worth a longer wait
    const float ABTestPatience = 3;                             // seconds
    const int MIN_EXPERIMENT_KEY = 7, MAX_EXPERIMENT_KEY = 20;  // the last one is not asked
    const float DataShare = 0.8f;                               // of the bar; the rest is the lobby's own load
    const float FirstPause = 0.5f;                              // seconds before a failed load is tried again; then twice as long
    const int MostFailures = 5;                                 // of one load, before the player is asked

    public NetworkErrorPanel networkErrorPanel = null!;
    public NoInternetPopup noInternetPopup = null!;

    /// <summary>For developers; players never see them.</summary>
    public SceneObject? PerformanceMonitorObject, LogConsoleObject;

    public Label percentageText = null!;
    public Image percentagImageFill = null!;

    readonly Dictionary<string, int> failures = [];
    GameVersionData gameVersionData = new();
    Dictionary<Step, bool> loadingStatus = [];
    float timeoutLoadTessel = CONNECTION_TIMEOUT_TESSEL;
    bool allowLoginWithOutTessel = true, allowCheckOnInterupt, isFinishLoadDataFromServer, isCheckVerionDone;

    static string baseHttpURL => GameSettings.Current.ServerURL;

    GameChecker? checker;

    static GameDataManager Data => GameDataManager.Instance!;

    public override void OnCreated()
    {
        Tessel.Initialize();
        loadingStatus = NothingDone();
    }

    static Dictionary<Step, bool> NothingDone() => Enumerable.Range(0, (int)Step.STEP_COUNT).ToDictionary(i => (Step)i, _ => false);

    public override void OnStarted()
    {
        SaveSystem.Load();
        SetLoadingPercentage(0);
        PlayerDataPrefs.BackgroundNumber = 0;
        (checker = GameChecker.Instance).OnStateChange.Add(ShowVersion);
        OnlineOr(GameConfigRequest);
        allowCheckOnInterupt = true;
    }

    public override void OnDestroyed() => checker?.OnStateChange.Remove(ShowVersion);

    /// <summary>A game that is too old must not go on.</summary>
    void ShowVersion(UpdateState before)
    {
        if (checker!.State == UpdateState.StateUpdate)
        {
            networkErrorPanel.SetData("", NetworkPanelType.UPGRADE, null, null, GameChecker.HasStore ? checker.OpenLinkStore : null);
        }
    }

    public override void FrameTick()
    {
        if (isFinishLoadDataFromServer)
        {
            return;
        }
        // Only behind an accepted version record: a game that is refused must not sign in.
        if (loadingStatus[Step.GAME_CONFIG] && !loadingStatus[Step.LOGIN_TESSEL] && allowLoginWithOutTessel)
        {
            timeoutLoadTessel -= Time.Delta;
            if (timeoutLoadTessel < 0)
            {
                LoginToGameServer();
                loadingStatus[Step.LOGIN_TESSEL] = true;
                return;
            }
        }
        int done = loadingStatus.Values.Count(finished => finished);
        SetLoadingPercentage(done * DataShare / (int)Step.STEP_COUNT);
        if (done < (int)Step.STEP_COUNT)
        {
            return;
        }
        StartTimes.Mark("data");
        if (PellowTracking.Instance?.isInited == true)
        {
            PellowTracking.Track_Client_Download_Resource((int)Step.STEP_COUNT);
        }
        isFinishLoadDataFromServer = true;
        TutorialManager.Instance!.SetTutorialStepOnLoadData(GameDataManager.LoginData.tutorialStep, () => StartRoutine(LoadTitleScene()));
    }

    public override void OnAppPause(bool paused)
    {
        if (!paused && allowCheckOnInterupt && !isFinishLoadDataFromServer)
        {
            OnlineOr(ReloadData);
        }
    }

    public void SetLoadingPercentage(float fraction)
    {
        percentageText.Text = $"{MathF.Round(fraction * 100)}%";
        percentagImageFill.FillAmount = fraction;
    }

    /// <summary>Goes on at once, or when the player says that his network is back.</summary>
    void OnlineOr(Action goOn)
    {
        if (UtilityGame.IsNoneConnectInternet)
        {
            noInternetPopup.Show(goOn);
            return;
        }
        noInternetPopup.Hide();
        goOn();
    }

    void AskToRetry(string message, Action retry, bool isOffline = false) => networkErrorPanel.SetData(message, NetworkPanelType.RETRY, null, retry, null, isOffline);

    /// <summary>A refusal may repeat what it was sent, and players pass pictures of this dialog around.</summary>
    internal static string WithoutSecrets(string? reason) => Secret.Replace(reason ?? "", "***");

    /// <summary>Tokens, keys and the device's id are longer than a word. The tracking's access key is the shortest.</summary>
    [GeneratedRegex("[A-Za-z0-9_+/=-]{20,}|[0-9A-Fa-f]{16,}")]
    static partial Regex Secret { get; }

    // ---- which server ----

    public void GameConfigRequest()
    {
        loadingStatus = NothingDone();
        checker!.State = UpdateState.StateServerInfo;
        Http.Send(new HttpCall("GET", baseHttpURL + Api.GameVersion + Device.Version) { Timeout = GameRequest.Patience }, ResponseGameConfig);
    }

    void ResponseGameConfig(HttpReply reply)
    {
        if (this == null)
        {
            return;
        }
        if (!reply.IsSuccess)
        {
            bool isOffline = reply.Status == 0;
            string reason = isOffline ? WithoutSecrets(reply.Error) : reply.Status.ToString(CultureInfo.InvariantCulture);
            checker!.Fail($"No version record: {reason}");
            AskToRetry(Texts.Say($"Can't connect to server : ({reason})"), GameConfigRequest, isOffline);
            return;
        }
        var record = Json.TryRead<GConfigDataResponse>(reply.Text);
        if (record is { errorCode: not 0 })
        {
            checker!.Fail($"No version record: error {record.errorCode}");
            AskToRetry(Texts.Say($"Get game config error : ({record.errorCode})"), GameConfigRequest);
        }
        else if (record?.configData is null)
        {
            checker!.Fail("No version record: an answer that cannot be read");
            AskToRetry("Can't connect to server!", GameConfigRequest);
        }
        else if (InitGame(record.configData))
        {
            checker!.State = UpdateState.StateFinished;
            loadingStatus[Step.GAME_CONFIG] = true;
            StartTimes.Mark("version");
        }
    }

    /// <summary>False when the game may not go on.</summary>
    bool InitGame(GConfigData record)
    {
        if (!record.is_valid)
        {
            checker!.State = UpdateState.StateUpdate;
            return false;
        }
        bool isPublic = record.server_env == "production";
        if (!isPublic && record.server_env is not ("development" or "alpha"))
        {
            checker!.Fail($"Unknown environment \"{record.server_env}\"");
            AskToRetry("Can't connect to server!", GameConfigRequest);
            return false;
        }
        Tessel.ChangeEnv(isPublic ? TesselEnv.Production : TesselEnv.Alpha);
        GameDataManager.TestURL = record.server_url;
        Reachability.Watch(record.server_url + Api.GameVersion + Device.Version);
        if (PellowTracking.Instance is { } tracker)
        {
            var keys = GameSettings.Current.TrackingKeys.GetValueOrDefault(record.server_env) ?? new("", "");
            tracker.Initialize(keys.AccessKey, keys.SecretKey, record.tracking_url, record.tracking_region, record.tracking_env);
            tracker.DebugEnabled |= !isPublic;
        }
        PerformanceMonitorObject.OrNone()?.SetActive(!isPublic || DeveloperMode.IsOn);
        LogConsoleObject.OrNone()?.SetActive(!isPublic || DeveloperMode.IsOn);
        DeveloperMode.Console = LogConsoleObject;
        StartRoutine(WaitABTestInitialized());
        return true;
    }

    IEnumerator WaitABTestInitialized()
    {
        // A service for experiments must not keep anybody from playing.
        for (double end = Time.Real + ABTestPatience; !ABTestManager.isInited && Time.Real < end;)
        {
            yield return null;
        }
        if (PellowTracking.Instance is { nameCountry.Length: > 0 } tracker)
        {
            ABTestManager.SetUserProperty("country", tracker.nameCountry);
        }
        ABTestManager.SendEvent("app_launch", new() { ["day_play"] = DaysSinceFirstOpen() });
        if (NotificationScript.lastPNID != 0)
        {
            PellowTracking.Track_Client_Click_Notification();
        }
        LoginToTesselService();
    }

    static int DaysSinceFirstOpen() =>
        DateTimeOffset.TryParse(Preferences.GetString("first_day_open"), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var first) ? (int)(Clock.UtcNow() - first).TotalDays : 0;

    // ---- who plays ----

    public void LoginToTesselService()
    {
        allowLoginWithOutTessel = true;
        timeoutLoadTessel = CONNECTION_TIMEOUT_TESSEL;
        for (var step = Step.ENEMY; step < Step.STEP_COUNT; step++)
        {
            loadingStatus[step] = false;
        }
        TesselAuthentication.GetOAuthToken(IdType.Guest, null, null, result =>
        {
            bool isSignedIn = result.TryGetValue(out var token, out var error);
            if (isSignedIn)
            {
                (GameDataManager.TesselToken, GameDataManager.TesselTokenTime) = (token!.accessToken, Clock.LocalNow);
            }
            if (this == null)
            {
                return;     // the lobby did not wait for it
            }
            if (isSignedIn)
            {
                LoginToGameServer();
                loadingStatus[Step.LOGIN_TESSEL] = true;
                return;
            }
            allowLoginWithOutTessel = false;
            if (error is null)
            {
                Log.Warning("The publisher's sign-in got no answer");
                AskToRetry(Protocol_Set.NoMessage, LoginToTesselService);
                return;
            }
            string reason = WithoutSecrets(error.message);
            Log.Warning($"Tessel Authorization Fail({error.statusCode}) + {reason}");
            AskToRetry(Texts.Say($"Tessel Authorization Fail({error.statusCode}) + {reason}"), LoginToTesselService);
        });
    }

    public void LoginToGameServer() => Protocol_Set.CallLoginTesselConnect(GameDataManager.TesselToken, OnLoginDone, OnGuestConnectFailRetry);

    void LoginToGameServerRetry() => Protocol_Set.CallLoginTesselConnect(GameDataManager.TesselToken, OnLoginDone, OnGuestConnectFail);

    void OnGuestConnectFailRetry()
    {
        if (this != null)
        {
            OnlineOr(LoginToGameServerRetry);
        }
    }

    void OnGuestConnectFail()
    {
        if (this != null)
        {
            // What a player can mend, such as a full disk, he must be told.
            string reason = WithoutSecrets(Protocol_Set.LastTrouble);
            bool isOffline = reason == Protocol_Set.NoMessage;
            string message = isOffline ? Texts.Say("Connect to server Error") : Texts.Say($"Connect to server Error : ({reason})");
            OnlineOr(() => AskToRetry(message, LoginToGameServer, isOffline));
        }
    }

    void OnLoginDone(LoginDataResponse reply)
    {
        StartTimes.Mark("sign-in");
        Preferences.SetString("user_id", reply.data.playerID);
        Data.UpdateLoginData(reply);
        Protocol_Set.SendUnsent();
        LoadChecksums();
    }

    void LoadChecksums() => Protocol_Set.Protocol_GetGameDataMD5_Request(OnLoadGameversionDone, () =>
    {
        if (this != null)
        {
            AskToRetry(WithoutSecrets(Protocol_Set.LastTrouble), LoadChecksums);
        }
    });

    void OnLoadGameversionDone(GameVersionDataResponse reply)
    {
        gameVersionData = GameDataManager.gameVersionData = reply.data;
        isCheckVerionDone = true;
        failures.Clear();
        foreach (var (_, load) in Loaders)
        {
            load();
        }
        LoadDataGadget();
        LoadDataLiveOps();
        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.LOGIN);
    }

    // ---- what the player has and may do ----

    void LoadDataEnergyUserData() => Protocol_Set.Protocol_GetEnergyUserData_Request(OnLoadEnergyUserData, () => TryAgain(Step.ENERGY_USER));

    void OnLoadEnergyUserData(UserEnergyDataResponse reply)
    {
        GameDataManager.userEnergyData = reply.data;
        Finish(Step.ENERGY_USER);
    }

    static void LoadDataGadget() => Protocol_Set.Protocol_GetGadgetsData_Request(reply => GameDataManager.gadgetsData = reply.data.gadgetsData);

    static void LoadDataLiveOps() => Protocol_Set.Protocol_GetLiveOpsData_Request(reply => Data.initDataLiveOps = reply, null);

    void LoadDataEvent() => Protocol_Set.Protocol_GetEvent_Request(OnLoadEvent, () => TryAgain(Step.EVENTS));

    void OnLoadEvent(EventsDataResponse reply)
    {
        GameDataManager.eventsDataResponse = reply;
        Data.isNew = this != null;      // an interrupted start asks twice, and the lobby may stand when the second answer comes
        Finish(Step.EVENTS);
    }

    void LoadDataCRM() => Protocol_Set.Protocol_PostCRM_Request(OnLoadDataCRM, () => TryAgain(Step.CRM));

    void OnLoadDataCRM(CRMCampaignDataResponse reply)
    {
        GameDataManager.crmCampaignData = reply.data;
        Finish(Step.CRM, tracked: false);
    }

    void OnLoadABTest()
    {
        ABTestManager.SendUserProperty1st(GameDataManager.LoginData);
        string variation = "DEFAULT";
        for (int key = MIN_EXPERIMENT_KEY; key < MAX_EXPERIMENT_KEY; key++)
        {
            if (ABTestManager.Decide(key) is { } own)
            {
                variation = key + own;
                Log.Info($"Experiment: {variation}");
                break;
            }
        }
        GameDataManager.segmentID = ABTestManager.RemoteInt("default_ab_test_version", 1001);
        UIControllerSegment.Dress();
        GameDataManager.segmentTestVariationID = variation;
        Protocol_Set.Protocol_PostABTestSegment_Request(variation, reply =>
        {
            GameDataManager.GameSegmentSetting = reply.data;
            Finish(Step.GET_SEGMENT);
        }, () => TryAgain(Step.GET_SEGMENT));
    }

    // ---- steps ----

    void Finish(Step step, bool tracked = true)
    {
        loadingStatus[step] = true;
        if (tracked)
        {
            PellowTracking.Track_Client_Download_Resource((int)step);
        }
    }

    /// <summary>After a pause that grows from failure to failure. At last the player decides.</summary>
    void TryAgain(Step step)
    {
        if (this == null)
        {
            return;
        }
        int failed = failures[step.ToString()] = failures.GetValueOrDefault(step.ToString()) + 1;
        if (failed < MostFailures)
        {
            this.StartDelayMethod(FirstPause * (1 << (failed - 1)), Loaders[step]);
            return;
        }
        AskToRetry(WithoutSecrets(Protocol_Set.LastTrouble), () =>
        {
            failures.Clear();
            ReloadData();
        });
    }

    /// <summary>Goes on at the first thing that is not done.</summary>
    public void ReloadData()
    {
        if (!loadingStatus[Step.GAME_CONFIG])
        {
            GameConfigRequest();
        }
        else if (!loadingStatus[Step.LOGIN_TESSEL])
        {
            LoginToTesselService();
        }
        else if (!isCheckVerionDone)
        {
            LoginToGameServer();
        }
        else
        {
            foreach (var (step, load) in Loaders)
            {
                if (!loadingStatus[step])
                {
                    load();
                }
            }
        }
    }

    IEnumerator LoadTitleScene()
    {
        yield return null;
        var load = Scenes.LoadAsync("TitleScreen");
        load.AllowActivation = false;
        while (!load.IsDone)
        {
            SetLoadingPercentage(DataShare + (1 - DataShare) * load.Progress);
            if (load.Progress >= 0.9f)
            {
                GamePerformanceManager.LoadScene(1, 0);
                load.AllowActivation = true;
            }
            yield return null;
        }
    }
}
