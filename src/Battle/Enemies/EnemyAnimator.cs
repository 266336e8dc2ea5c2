namespace AshBastion.Game;

/// <summary>Plays the named states of an enemy on its figure.</summary>
public sealed class EnemyAnimator : Component
{
    public FigureRenderer figure = null!;

    public string State => figure.State;

    public float Speed { get => figure.Speed; set => figure.Speed = value; }

    /// <summary>Starts the state anew, also when it is the one that runs.</summary>
    public void Play(string state) => figure.Play(state);

    public override void OnActivated() => (Speed, figure.Above) = (1, 0);
}
