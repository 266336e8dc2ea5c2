namespace AshBastion.Game;

/// <summary>The requests to the game server.</summary>
public static partial class Protocol_Set
{
    /// <summary>Tells that a wave has begun. Nobody waits for the answer.</summary>
    public static void FinishWave(int currentWave) { }
}
