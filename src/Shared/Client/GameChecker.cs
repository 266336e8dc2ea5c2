namespace AshBastion.Game.Toolkit;

public enum UpdateState
{
    StateInit,
    StateServerInfo,
    StateUpdate,
    StateVerify,
    StateFinished,
    StateFailed,
}

/// <summary>Whether this game is new enough for its server. The start screen shows what it finds.</summary>
public sealed class GameChecker : Component
{
    static GameChecker? instance;

    static GameChecker() => World.WasReset += () => instance = null;

    /// <summary>For an update of the game or its data. The start compares other numbers, and leaves these at 0.</summary>
    public int gameVersion, dataVersion;

    UpdateState state;

    public static GameChecker Instance => instance.OrNone() ?? new SceneObject("GameChecker").Add<GameChecker>();

    /// <summary>Called with the state before.</summary>
    public readonly EventList<UpdateState> OnStateChange = new();

    public UpdateState State
    {
        get => state;
        set
        {
            var before = state;
            state = value;
            OnStateChange.Invoke(before);
        }
    }

    /// <summary>What went wrong, for the log.</summary>
    public string Error { get; private set; } = "";

    /// <summary>Where a newer game can be had; none while it has no page of its own.</summary>
    public static bool HasStore => GameSettings.Current.StoreURL.Length > 0;

    public override void OnCreated()
    {
        instance = this;
        Object.KeepAcrossScenes();
    }

    public void Fail(string error)
    {
        Log.Warning(Error = error);
        State = UpdateState.StateFailed;
    }

    public void OpenLinkStore() => OpenURL.Open(GameSettings.Current.StoreURL);
}
