using System.Collections;

namespace AshBastion.Game.Toolkit;

public enum DownloadState { Init, Downloading, Moving, Complete, Failed }

/// <summary>One file on its way from an address to its place. Run <see cref="VerifyOrDownloadFile"/> on a component.</summary>
public sealed class DownloadRequest(string url, string destPath, string md5Hash = "", DownloadManager? manager = null)
{
    const float Step = 0.01f;    // seconds between two looks
    const float Pause = 1;       // second until a server that had trouble is asked again
    const int Attempts = 4;

    readonly DownloadManager _manager = manager ?? new DownloadManager();

    public event Action<DownloadRequest, DownloadState>? StateChanged;
    public event Action<DownloadRequest, float>? ProgressChanged;
    public event Action<DownloadRequest, string>? DownloadIdChanged;

    public string Url { get; } = url;
    public string DestinationPath { get; } = destPath;
    public string Md5Hash { get; } = md5Hash;
    public string ErrorCode { get; private set; } = "";

    public DownloadState State
    {
        get;
        private set
        {
            field = value;
            StateChanged?.Invoke(this, value);
        }
    }

    /// <summary>0 to 100.</summary>
    public float Progress
    {
        get;
        private set
        {
            field = value;
            ProgressChanged?.Invoke(this, value);
        }
    }

    public string DownloadId
    {
        get;
        private set
        {
            if (field != value)
            {
                field = value;
                DownloadIdChanged?.Invoke(this, value);
            }
        }
    } = "";

    public void MoreDownloadCompletedCallback(Action callback) => StateChanged += (_, state) =>
    {
        if (state == DownloadState.Complete)
        {
            callback();
        }
    };

    public void ResetEvent() => (StateChanged, ProgressChanged) = (null, null);

    public IEnumerator VerifyOrDownloadFile()
    {
        DownloadId = _manager.GetDownloadID(Url, DestinationPath) ?? "";
        for (int attempt = 0; ;)
        {
            int status = _manager.CheckDownload(DownloadId);
            if (status is >= 0 and < 100)
            {
                State = DownloadState.Downloading;
                Progress = status;
                yield return Wait.Seconds(Step);
                continue;
            }
            string error;
            if (status == 100)
            {
                Progress = 100;
                bool moved = _manager.MoveFile(DownloadId, DestinationPath);
                if (moved && DownloadManager.VerifyFile(DestinationPath, Md5Hash))
                {
                    State = DownloadState.Complete;
                    yield break;
                }
                if (moved)
                {
                    File.Delete(DestinationPath);
                }
                error = moved ? "The file arrived damaged" : "The file cannot be stored";
            }
            else
            {
                Progress = 0;
                error = _manager.GetError(DownloadId);
            }
            bool isFirst = attempt == 0 && error == DownloadManager.ERROR_UNKNOWN_ID;
            if (++attempt > Attempts || status != 100 && !DownloadManager.ErrorIsRecoverableWithRetry(error))
            {
                ErrorCode = error;
                _manager.StoreDownloadId(Url, DestinationPath, "");
                State = DownloadState.Failed;
                yield break;
            }
            if (!isFirst)
            {
                yield return Wait.Seconds(Pause);
            }
            _manager.StoreDownloadId(Url, DestinationPath, "");
            State = DownloadState.Downloading;
            DownloadId = _manager.StartDownload(Url, Guid.NewGuid() + ".tmp");
            _manager.StoreDownloadId(Url, DestinationPath, DownloadId);
            yield return Wait.Seconds(Step);
        }
    }
}
