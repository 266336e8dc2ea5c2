namespace AshBastion.Game;

/// <summary>A screen of the pause menu. The battle stays paused.</summary>
public sealed class OptionsState : GameState
{
    public void OnBack() => owner.ChangeState<PauseState>();
}

/// <inheritdoc cref="OptionsState"/>
public sealed class SynergyUIState : GameState
{
    public void OnBack() => owner.ChangeState<PauseState>();
}

public static class PauseMenuScreens
{
    public static void OnOptions(this PauseState state) => state.Get<GameController>()!.ChangeState<OptionsState>();

    public static void OnSynergies(this PauseState state) => state.Get<GameController>()!.ChangeState<SynergyUIState>();

    /// <summary>The button of a defeat that begins anew.</summary>
    public static void OnClickRetry(this PlayerDeadState state) => state.Get<GameController>()!.ChangeState<TransitionToRetryState>();
}
