using System.Collections;

namespace AshBastion.Game;

/// <summary>Loads rewarded videos ahead of time and shows them. Whoever asks for one is called back when it was watched.</summary>
public sealed class AdsManager : Component
{
    const int LongestWait = 6; // as a power of two, in seconds
    const float LongestReport = 2; // seconds

    public static AdsManager? instance;

    static AdsManager() => World.WasReset += () => instance = null;

    /// <summary>What the running video is watched for.</summary>
    Action? rewardAdsRewardedCallback;
    string? AdsLocation;
    int rewardedRetryAttempt;
    bool isReady, isLoading;
    RewardedFilm? film;

    /// <summary>Of the last video. Our own film earns nothing.</summary>
    public double Ad_Revenue { get; private set; }

    /// <summary>A video can be shown now.</summary>
    public bool IsReady => isReady;

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
        }
    }

    public override void OnStarted() => LoadRewardVideoAds();

    public override void OnAppPause(bool paused)
    {
        if (!paused && !isReady)
        {
            LoadRewardVideoAds();
        }
    }

    // ---- loading ----

    public void LoadRewardVideoAds()
    {
        if (isLoading || isReady)
        {
            return;
        }
        isLoading = true;
        Http.Send(new HttpCall("GET", GameSettings.Current.ServerURL + ServiceApi.NextVideo), reply =>
        {
            isLoading = false;
            isReady = reply.IsSuccess;
            if (isReady)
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

    /// <param name="reward">Run once, when the video was watched to its end.</param>
    /// <param name="placement">Where it was offered.</param>
    public void ShowRewardAds(Action reward, string placement, string? buttonName)
    {
        AdsLocation = placement;
        PellowTracking.Track_Client_VideoAd(placement, "click", Ad_Revenue);
        if (GameDataManager.LoginData.skipADS)
        {
            reward();
            return;
        }
        if (!isReady || film.Alive())
        {
            Log.Info("No rewarded video is available.");
            LoadRewardVideoAds();
            return;
        }
        rewardAdsRewardedCallback = reward;
        isReady = false;
        film = RewardedFilm.Play(OnWatched, OnClosed);
        PellowTracking.Track_Client_VideoAd(placement, "show", Ad_Revenue);
    }

    void OnWatched()
    {
        var (reward, placement) = (rewardAdsRewardedCallback, AdsLocation);
        (rewardAdsRewardedCallback, AdsLocation) = (null, null);
        bool isRewarded = false;
        void Reward()
        {
            if (isRewarded)
            {
                return;
            }
            isRewarded = true;
            reward?.Invoke();
            PellowTracking.Track_Client_VideoAd(placement, "complete", Ad_Revenue);
        }
        // The server gives the reward for the film, so it hears of the film first. But some rewards need no server.
        Protocol_Set.Protocol_WatchedVideo_Request(placement ?? "", _ => Reward(), Reward);
        StartRoutine(RewardAnyway(Reward));
    }

    static IEnumerator RewardAnyway(Action reward)
    {
        yield return Wait.RealSeconds(LongestReport);
        reward();
    }

    void OnClosed()
    {
        film = null;
        rewardAdsRewardedCallback = null; // closed early: nobody is rewarded later
        LoadRewardVideoAds();
    }
}
