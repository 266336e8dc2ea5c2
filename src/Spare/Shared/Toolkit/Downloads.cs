/*
 * Adds download calls to GameChecker and keeps their state beside it in a weak table, made on
 * first use. DownloadMultipleFiles works through a stack by hanging the next call on the
 * completion of the current request; DownloadSingleFile keeps the running requests by address so
 * that later askers can join. Both hand VerifyOrDownloadFile to the checker as a routine.
 */
using System.Runtime.CompilerServices;

namespace AshBastion.Game.Toolkit;

/// <summary>Runs downloads across all scenes.</summary>
public static class Downloads
{
    sealed class Running
    {
        public readonly Dictionary<string, DownloadRequest> singleDownloadDic = [];
        public readonly DownloadManager manager = new();
        public bool arrived;
    }

    /// <summary>
    /// The checker is held weakly, so its manager and requests can go when it does.
    /// </summary>
    static readonly ConditionalWeakTable<GameChecker, Running> running = [];

    extension(GameChecker checker)
    {
        /// <summary>Whether a whole queue has arrived.</summary>
        public bool dowloadedData => running.GetOrCreateValue(checker).arrived;

        public DownloadManager Manager => running.GetOrCreateValue(checker).manager;

        /// <summary>One after the other. The first that fails ends it without a word.</summary>
        public void DownloadMultipleFiles(Stack<DownloadRequest> requestStack, Action? downloadCompleteCallback)
        {
            // The caller's stack is used up, the last one pushed first. An empty stack counts as
            // arrived at once.
            if (!requestStack.TryPop(out var request))
            {
                running.GetOrCreateValue(checker).arrived = true;
                downloadCompleteCallback?.Invoke();
                return;
            }
            // Hooked up before the routine starts, since a file that has already arrived may
            // complete on the first turn.
            request.MoreDownloadCompletedCallback(() => checker.DownloadMultipleFiles(requestStack, downloadCompleteCallback));
            checker.StartRoutine(request.VerifyOrDownloadFile());
        }

        /// <summary>An address that is being fetched already is not fetched twice: its end is told to both.</summary>
        public void DownloadSingleFile(DownloadRequest request, Action<float>? downloadingCallback = null, Action? downloadedCallback = null, Action? downloadFailedCallback = null)
        {
            var single = running.GetOrCreateValue(checker).singleDownloadDic;
            // Only the address is compared. The later request is not run itself; its completion
            // callback is hung on the running one.
            if (single.TryGetValue(request.Url, out var other))
            {
                other.MoreDownloadCompletedCallback(() => downloadedCallback?.Invoke());
                return;
            }
            single[request.Url] = request;
            // Progress runs from 0 to 100, the callback gets 0 to 1: 50 becomes 0.5.
            request.ProgressChanged += (_, progress) => downloadingCallback?.Invoke(progress / 100);
            request.StateChanged += (_, state) =>
            {
                if (state is DownloadState.Complete or DownloadState.Failed)
                {
                    // Removed before the callback, so that the callback can ask for the same
                    // address again and get a new download.
                    single.Remove(request.Url);
                    (state == DownloadState.Complete ? downloadedCallback : downloadFailedCallback)?.Invoke();
                }
            };
            // A request that somebody has already started is only listened to; a second routine
            // would work on the same file.
            if (request.State == DownloadState.Init)
            {
                checker.StartRoutine(request.VerifyOrDownloadFile());
            }
        }
    }
}
