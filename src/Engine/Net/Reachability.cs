namespace AshBastion.Engine;

/// <summary>
/// Whether the network is there, which for this game means one thing: its server answers. It asks again every few seconds
/// once <see cref="Watch"/> has been called, and tells of changes on the main thread.
/// </summary>
public static class Reachability
{
    static readonly TimeSpan Interval = TimeSpan.FromSeconds(5);
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(4);

    static CancellationTokenSource? watching;

    /// <summary>The last answer. True before the first one, so that nothing waits for it.</summary>
    public static bool IsReachable { get; private set; } = true;

    public static event Action<bool>? Changed;

    /// <summary>Watches the server behind <paramref name="url"/>; any HTTP answer will do.</summary>
    public static void Watch(string url)
    {
        Stop();
        var own = watching = new CancellationTokenSource();
        Task.Run(async () =>
        {
            while (!own.IsCancellationRequested)
            {
                HttpReply reply = await Http.Ask(new HttpCall("GET", url) { Timeout = Patience }, own.Token);
                MainThread.Post(() =>
                {
                    if (!own.IsCancellationRequested)
                    {
                        Report(reply.Status != 0);
                    }
                });
                await Task.Delay(Interval, own.Token).ContinueWith(_ => { });
            }
        });
    }

    public static void Stop()
    {
        watching?.Cancel();
        watching = null;
    }

    /// <summary>For whoever has just learnt it by a request of his own, and for tests.</summary>
    public static void Report(bool reachable)
    {
        if (reachable == IsReachable)
        {
            return;
        }

        IsReachable = reachable;
        Changed?.Invoke(reachable);
    }
}
