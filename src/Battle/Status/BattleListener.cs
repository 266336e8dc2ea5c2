namespace AshBastion.Game;

/// <summary>Answers to a notification of the battle from its start to its end.</summary>
public abstract class BattleListener : Component
{
    protected abstract string Notification { get; }

    protected abstract void OnNotified(object? sender, object? argument);

    public override void OnStarted() => this.AddObserver(OnNotified, Notification);

    public override void OnDestroyed() => this.RemoveObserver(OnNotified, Notification);

    /// <summary>The struck enemy, when one of the player's shots with this tag has struck one.</summary>
    internal static SceneObject? HitBy(string shotTag, object? sender, object? argument) =>
        sender is Component shot && shot.Object.Tag == shotTag && argument is SceneObject target && target.IsEnemy() ? target : null;
}
