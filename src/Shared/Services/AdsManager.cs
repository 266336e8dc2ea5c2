using System.Collections;

namespace AshBastion.Game;

/// <summary>Loads rewarded videos ahead of time and shows them. Whoever asks for one is called back when it was watched.</summary>
public sealed class AdsManager : Component
{
    public const string NoFilm = "No film can be shown now. Please try again later.";

    /// <summary>What reports name as the platform and the network of a video: the films are our own.</summary>
    public const string Network = "ashbastion";

    const int LongestWait = 6; // as a power of two, in seconds
    const float LongestReport = 2; // seconds

    public static AdsManager? instance { get; private set; }

    static AdsManager() => World.WasReset += () => instance = null;

    /// <summary>What the running video is watched for.</summary>
    Action? rewardAdsRewardedCallback, notWatched;

    /// <summary>Earned, but the video still covers the game.</summary>
    Action? due;
    string? AdsLocation;
    int rewardedRetryAttempt;
    bool isLoading;
    RewardedFilm? film;

    /// <summary>Of the last video. Our own film earns nothing.</summary>
    public double Ad_Revenue { get; private set; }

    /// <summary>A video can be shown now.</summary>
    public bool IsReady { get; private set; }

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
            // The social service hears that the game was opened, and nothing else.
            TrackedEvent.Begin("game_opened").Add("service", "social").Add("id", Guid.NewGuid().ToString()).SendAlone();
        }
    }

    public override void OnStarted() => LoadRewardVideoAds();

    public override void OnAppPause(bool paused)
    {
        if (!paused && !IsReady)
        {
            LoadRewardVideoAds();
        }
    }

    // ---- loading ----

    public void LoadRewardVideoAds()
    {
        if (isLoading || IsReady)
        {
            return;
        }
        isLoading = true;
        Http.Send(new HttpCall("GET", GameSettings.Current.ServerURL + ServiceApi.NextVideo), reply =>
        {
            isLoading = false;
            IsReady = reply.IsSuccess;
            if (IsReady)
            {
                rewardedRetryAttempt = 0;
                return;
            }
            rewardedRetryAttempt++;
            StartRoutine(LoadLater(1 << Math.Min(LongestWait, rewardedRetryAttempt)));
        });
    }

    IEnumerator LoadLater(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
        LoadRewardVideoAds();
    }

    // ---- showing ----

    /// <summary>The better card spares them. Once it has ended, the server wants to know of a film again.</summary>
    static bool SkipsFilms => GameDataManager.LoginData is { skipADS: true } player
        && !(GameDataManager.MonthlyCard is [_, var super, ..] && player.subscriptions.Exists(card => card.packID == super.packID && card.expiryDate <= ServerTime.Now));

    /// <param name="reward">Run once, when the video was watched to its end and the player is back.</param>
    /// <param name="placement">Where it was offered.</param>
    /// <param name="notWatched">Run when there is no video, or when it was closed too early.</param>
    public void ShowRewardAds(Action reward, string placement, string? buttonName, Action? notWatched = null)
    {
        AdsLocation = placement;
        PellowTracking.Track_Client_VideoAd(placement, "click", Ad_Revenue);
        if (SkipsFilms)
        {
            reward();
            return;
        }
        if (!IsReady || film.Alive())
        {
            Log.Info("No rewarded video is available.");
            SceneScreens.Now?.ShowMessage(NoFilm);
            LoadRewardVideoAds();
            notWatched?.Invoke();
            return;
        }
        (rewardAdsRewardedCallback, this.notWatched) = (reward, notWatched);
        IsReady = false;
        film = RewardedFilm.Play(OnWatched, OnClosed);
        PellowTracking.Track_Client_VideoAd(placement, "show", Ad_Revenue);
    }

    void OnWatched()
    {
        var (reward, placement) = (rewardAdsRewardedCallback, AdsLocation);
        (rewardAdsRewardedCallback, notWatched, AdsLocation) = (null, null, null);
        ReportImpression(placement);
        bool isRewarded = false;
        void Reward()
        {
            if (isRewarded)
            {
                return;
            }
            isRewarded = true;
            if (film.Alive())
            {
                due += Give;
                film!.Close();
            }
            else
            {
                Give();
            }
        }
        void Give()
        {
            reward?.Invoke();
            PellowTracking.Track_Client_VideoAd(placement, "complete", Ad_Revenue);
        }
        // The server gives the reward for the film, so it hears of the film first, if need be at the second attempt. But some rewards need no server.
        Protocol_Set.Protocol_WatchedVideo_Request(placement ?? "", _ => Reward(), static () => { });
        StartRoutine(RewardAnyway(Reward));
    }

    void ReportImpression(string? placement)
    {
        const string Currency = "USD", Format = "rewarded_video", UnitName = "own_film";
        Attribution.Begin(Attribution.AdRevenue)
            .Add("source", Network)
            .Add("revenue", Ad_Revenue)
            .Add("currency", Currency)
            .Add("network", Network)
            .Add("unit", Format)
            .Add("placement", placement)
            .Send();
        Attribution.Begin(Attribution.AdWatched).Add("event_name", "ad_watched").Add("revenue", Ad_Revenue).Add("currency", Currency).Send();
        AnalyticsTracking.LogEvent("ad_impression", ("ad_platform", Network), ("ad_source", Network), ("ad_unit_name", UnitName), ("ad_format", Format), ("currency", Currency), ("value", Ad_Revenue));
        AnalyticsTracking.Track_Ad_Watched(Ad_Revenue);
    }

    static IEnumerator RewardAnyway(Action reward)
    {
        yield return Wait.RealSeconds(LongestReport);
        reward();
    }

    void OnClosed()
    {
        var ended = notWatched + due;
        film = null;
        (rewardAdsRewardedCallback, notWatched, due) = (null, null, null); // closed early: nobody is rewarded later
        LoadRewardVideoAds();
        ended?.Invoke();
    }
}
