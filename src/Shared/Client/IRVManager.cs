namespace AshBastion.Game;

public enum NetStatus
{
    Offline = 0,
    PendingVerification = 1,
    Error = 2,
    Mismatch = 3,
    NetVerified = 4,
}

/// <summary>
/// Remembers whether the way to the game server is open. Every request asks before it goes out. What is known outlives
/// the scene.
/// </summary>
public sealed class IRVManager : Component
{
    public static IRVManager? instance { get; private set; }

    /// <summary>Verified until somebody says otherwise, so that the first requests wait for nothing.</summary>
    public static NetStatus CurrentNetStatus { get; private set; } = NetStatus.NetVerified;

    static IRVManager() => World.WasReset += () => (instance, CurrentNetStatus) = (null, NetStatus.NetVerified);

    public override void OnCreated()
    {
        instance = this;
        Object.KeepAcrossScenes();
    }

    public override void OnStarted() => Reachability.Changed += Report;

    public override void OnDestroyed() => Reachability.Changed -= Report;

    void Report(bool reachable) => netStatusChanged(reachable ? NetStatus.NetVerified : NetStatus.Offline);

    public void netStatusChanged(NetStatus status)
    {
        Log.Info($"Network: {status}");
        CurrentNetStatus = status;
        if (status == NetStatus.NetVerified)
        {
            Protocol_Set.Instance.Send_Remain_Protocol();
        }
    }
}
