/*
 * Turns contacts, deactivation, enemy deaths and the player's healing, injuries, health level and
 * reloads into events without arguments. Those that depend on the player subscribe when started
 * and unsubscribe when destroyed. PlayerListener does this for its subclasses, which supply only
 * the source event and the reaction. The half-health pair puts a test of the health share in
 * between. ActivateObjectOnReload raises no list and switches an object on directly.
 */
namespace AshBastion.Game;

// Each of these raises its list when something happens. Templates bind the lists.

public sealed class OnBodyContactEvent : Component
{
    public string targetTag = Tags.Enemy;
    public readonly EventList onCollision = new();

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(targetTag))
        {
            onCollision.Invoke();
        }
    }
}

public sealed class OnDisableEvent : Component
{
    public readonly EventList onDisableEvent = new();

    public override void OnDeactivated() => onDisableEvent.Invoke();
}

public sealed class OnEnemyDeathEvent : BattleListener
{
    public readonly EventList onEnemyDeath = new();

    protected override string Notification => Health.DeathEvent;

    protected override void OnNotified(object? sender, object? argument) => onEnemyDeath.Invoke();
}

/// <summary>Answers to an event of the player above it.</summary>
public abstract class PlayerListener<T> : Component
{
    /// <summary>
    /// Remembered so that OnDestroyed removes the handler from the very list it was added to,
    /// without going through the player again; it stays null if the component was never started.
    /// </summary>
    EventList<T>? list;
    protected PlayerController player = null!;

    public override void OnStarted()
    {
        // Has to come before Source is read, because the subclasses reach their event through this
        // field. A player above the component is a precondition.
        player = GetInParents<PlayerController>()!;
        list = Source;
        list.Add(OnRaised);
    }

    public override void OnDestroyed() => list?.Remove(OnRaised);

    protected abstract EventList<T> Source { get; }

    protected abstract void OnRaised(T value);
}

public sealed class OnPlayerHealedEvent : PlayerListener<float>
{
    public readonly EventList onHealed = new();

    protected override EventList<float> Source => player.playerHealth.onHeal;

    protected override void OnRaised(float value) => onHealed.Invoke();
}

public sealed class OnPlayerHurtEvent : PlayerListener<float>
{
    public readonly EventList onHurt = new();

    protected override EventList<float> Source => player.playerHealth.onHurt;

    protected override void OnRaised(float value) => onHurt.Invoke();
}

public abstract class OnPlayerHPHalf : PlayerListener<float>
{
    public bool orEqualTo;
    public readonly EventList onHPBelowHalf = new();

    protected override EventList<float> Source => player.playerHealth.onHealthChange;

    public override void OnStarted()
    {
        base.OnStarted();
        // The event tells only of changes, so the health at the start is tested once by hand;
        // otherwise a player who already meets the condition would go unnoticed until the next
        // change.
        this.StartDelayMethod(0, () => OnRaised(player.playerHealth.HP));
    }

    protected override void OnRaised(float value)
    {
        // The first test keeps the division from a maximum of zero. The list is raised at each
        // change for which the condition holds, not only when the half is crossed.
        if (player.playerHealth.maxHP > 0 && Holds(value / player.playerHealth.maxHP))
        {
            onHPBelowHalf.Invoke();
        }
    }

    protected abstract bool Holds(float share);
}

public sealed class OnPlayerHPAboveHalf : OnPlayerHPHalf
{
    /// <summary>
    /// With 2 of 4 health the share is exactly 0.5 and counts only when orEqualTo is set; 3 of 4
    /// counts either way.
    /// </summary>
    protected override bool Holds(float share) => share > 0.5f || orEqualTo && share == 0.5f;
}

public sealed class OnPlayerHPBelowHalf : OnPlayerHPHalf
{
    protected override bool Holds(float share) => share < 0.5f || orEqualTo && share == 0.5f;
}

public sealed class OnPlayerReloadEvent : Component
{
    public readonly EventList onReload = new();
    Ammo? ammo;

    public override void OnStarted()
    {
        ammo = GetInParents<PlayerController>()?.ammo;
        // Delegates made from the same method of the same object are equal, so OnDestroyed can
        // name the method again instead of keeping the delegate.
        ammo?.OnReload.Add(onReload.Invoke);
    }

    public override void OnDestroyed() => ammo?.OnReload.Remove(onReload.Invoke);
}

public sealed class ActivateObjectOnReload : Component
{
    public SceneObject? obj;
    Ammo? ammo;

    public override void OnStarted()
    {
        ammo = GetInParents<PlayerController>()?.ammo;
        ammo?.OnReload.Add(Activate);
    }

    public override void OnDestroyed() => ammo?.OnReload.Remove(Activate);

    void Activate() => obj.OrNone()?.SetActive(true);
}
