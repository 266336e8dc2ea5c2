namespace AshBastion.Game;

/// <summary>One flag a choice; true = unlocked.</summary>
public sealed class UnlockData
{
    public bool[] unlocks = [];

    public UnlockData() { }
    public UnlockData(int size) => unlocks = new bool[size];
}

/// <summary>One level a choice.</summary>
public sealed class TieredUnlockData
{
    public int[] unlocks = [];

    public TieredUnlockData() { }
    public TieredUnlockData(int size) => unlocks = new int[size];
}

/// <summary>Points that battles earn and unlocks cost. The sum goes on from the run save.</summary>
public static class PointsTracker
{
    static int? _pts;

    public static event Action<int>? PointsChangedEvent;

    static PointsTracker() => Engine.World.WasReset += () => _pts = null;

    public static int pts
    {
        get => _pts ??= SaveSystem.data.points;
        set
        {
            _pts = value;
            PointsChangedEvent?.Invoke(value);
        }
    }
}
