namespace AshBastion.Game;

/// <summary>Plays the named states of an enemy. A state that an enemy doesn't know leaves it as it is.</summary>
public sealed class EnemyAnimator : Component
{
    public string State { get; private set; } = "";

    public float Speed { get; set; } = 1;

    /// <summary>Starts the state anew, also when it is the one that runs.</summary>
    public void Play(string state) => State = state;
}
