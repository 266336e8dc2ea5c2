namespace AshBastion.Game;

/// <summary>Plays the main stage once more.</summary>
public sealed class TransitionToRetryState : TransitionState
{
    protected override string Target => SceneNames.Floors;
    protected override int BuildIndex => 2;

    public override void Enter()
    {
        GameDataManager.Instance!.playMode = PlayMode.Normal;
        base.Enter();
    }
}
