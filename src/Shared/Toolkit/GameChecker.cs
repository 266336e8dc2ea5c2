namespace AshBastion.Game.Toolkit;

/// <summary>Runs downloads across all scenes.</summary>
public sealed class GameChecker : Component
{
    static GameChecker? instance;

    static GameChecker() => World.WasReset += () => instance = null;

    readonly Dictionary<string, DownloadRequest> singleDownloadDic = [];

    public static GameChecker Instance => instance.OrNone() ?? new SceneObject("GameChecker").Add<GameChecker>();

    /// <summary>Whether a whole queue has arrived.</summary>
    public bool dowloadedData;

    public DownloadManager Manager { get; } = new();

    public override void OnCreated()
    {
        instance = this;
        Object.KeepAcrossScenes();
    }

    /// <summary>One after the other. The first that fails ends it without a word.</summary>
    public void DownloadMultipleFiles(Stack<DownloadRequest> requestStack, Action? downloadCompleteCallback)
    {
        if (!requestStack.TryPop(out var request))
        {
            dowloadedData = true;
            downloadCompleteCallback?.Invoke();
            return;
        }
        request.MoreDownloadCompletedCallback(() => DownloadMultipleFiles(requestStack, downloadCompleteCallback));
        StartRoutine(request.VerifyOrDownloadFile());
    }

    /// <summary>An address that is being fetched already is not fetched twice: its end is told to both.</summary>
    public void DownloadSingleFile(DownloadRequest request, Action<float>? downloadingCallback = null, Action? downloadedCallback = null, Action? downloadFailedCallback = null)
    {
        if (singleDownloadDic.TryGetValue(request.Url, out var running))
        {
            running.MoreDownloadCompletedCallback(() => downloadedCallback?.Invoke());
            return;
        }
        singleDownloadDic[request.Url] = request;
        request.ProgressChanged += (_, progress) => downloadingCallback?.Invoke(progress / 100);
        request.StateChanged += (_, state) =>
        {
            if (state is DownloadState.Complete or DownloadState.Failed)
            {
                singleDownloadDic.Remove(request.Url);
                (state == DownloadState.Complete ? downloadedCallback : downloadFailedCallback)?.Invoke();
            }
        };
        if (request.State == DownloadState.Init)
        {
            StartRoutine(request.VerifyOrDownloadFile());
        }
    }
}
