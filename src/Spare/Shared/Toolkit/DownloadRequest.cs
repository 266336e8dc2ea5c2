/*
 * Takes one file from its address to a checked place as a routine that looks again at short
 * intervals. Each turn of VerifyOrDownloadFile first sees whether the file has arrived, then asks
 * the manager about DownloadId and waits, moves and checks the file, gives up or starts anew.
 * Requests for the same address and place share a transfer through the id stored in a common
 * manager. The properties raise their events as they are set, so attach listeners before the
 * routine runs.
 */
using System.Collections;

namespace AshBastion.Game.Toolkit;

public enum DownloadState { Init, Downloading, Moving, Complete, Failed }

/// <summary>One file on its way from an address to its place. Run <see cref="VerifyOrDownloadFile"/> on a component.</summary>
public sealed class DownloadRequest(string url, string destPath, string md5Hash = "", DownloadManager? manager = null)
{
    const float Step = 0.01f;    // seconds between two looks
    const float Pause = 1;       // second until a server that had trouble is asked again
    const int MostDamaged = 4;

    /// <summary>
    /// Without a manager the request gets one of its own, not the shared instance, and then finds
    /// no downloads of others.
    /// </summary>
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
            // Raised on each assignment, even of the same value: while a download runs, listeners
            // hear Downloading at every look. DownloadId reports changes only.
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

    /// <summary>
    /// Adds to the callbacks already there; they run in the order they were added.
    /// </summary>
    public void MoreDownloadCompletedCallback(Action callback) => StateChanged += (_, state) =>
    {
        if (state == DownloadState.Complete)
        {
            callback();
        }
    };

    /// <summary>
    /// Listeners of DownloadIdChanged stay.
    /// </summary>
    public void ResetEvent() => (StateChanged, ProgressChanged) = (null, null);

    /// <summary>A server in trouble is asked until it answers. Only a file that keeps arriving damaged is given up.</summary>
    public IEnumerator VerifyOrDownloadFile()
    {
        // With nothing running the id is "", which the manager does not know. That gives status -1
        // and ERROR_UNKNOWN_ID, which counts as worth a retry, so the first turn goes straight on
        // to start a download.
        DownloadId = _manager.GetDownloadID(Url, DestinationPath) ?? "";
        for (int damaged = 0; ;)
        {
            // Asked before CheckDownload: the request that moved the file has also removed the id,
            // and a follower would take the -1 for a failure and load it again.
            if (_manager.Arrived.Contains(DownloadId))
            {
                Progress = 100;
                State = DownloadState.Complete;
                yield break;
            }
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
                // Ends the transfer even if the move fails, so a further try needs a new id.
                bool moved = _manager.MoveFile(DownloadId, DestinationPath);
                if (moved && DownloadManager.VerifyFile(DestinationPath, Md5Hash))
                {
                    _manager.Arrived.Add(DownloadId);
                    State = DownloadState.Complete;
                    yield break;
                }
                if (moved)
                {
                    // Removed at once, so that no damaged file stays in the final place.
                    File.Delete(DestinationPath);
                    damaged++;
                }
                error = "The file arrived damaged";
            }
            else
            {
                Progress = 0;
                error = _manager.GetError(DownloadId);
            }
            // The && binds first. The fourth damaged file ends the request, and so does an error
            // such as 404 or an exception's message; 503 or an unknown id leads to another try.
            if (damaged == MostDamaged || status != 100 && !DownloadManager.ErrorIsRecoverableWithRetry(error))
            {
                // Set before State, so listeners to Failed can already read it.
                ErrorCode = error;
                _manager.StoreDownloadId(Url, DestinationPath, "");
                State = DownloadState.Failed;
                yield break;
            }
            // An unknown id says nothing about the server, so there is no need to wait.
            if (error != DownloadManager.ERROR_UNKNOWN_ID)
            {
                yield return Wait.Seconds(Pause);
            }
            if (_manager.GetDownloadID(Url, DestinationPath) is { } newer && newer != DownloadId)
            {
                DownloadId = newer; // somebody else who waits for this file has begun anew: to do so too would cut him off
                continue;
            }
            // Clears away a failed transfer that is still stored, together with its temporary
            // file, before a new id takes its key.
            _manager.StoreDownloadId(Url, DestinationPath, "");
            State = DownloadState.Downloading;
            DownloadId = _manager.StartDownload(Url, Guid.NewGuid() + ".tmp");
            _manager.StoreDownloadId(Url, DestinationPath, DownloadId);
            yield return Wait.Seconds(Step);
        }
    }
}
