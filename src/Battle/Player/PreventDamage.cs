using System.Collections;

namespace AshBastion.Game;

/// <summary>A shield: the player is invincible until a refused hit breaks it.</summary>
public sealed class PreventDamage : Component
{
    public float cooldownTime;

    /// <summary>Hits in the first seconds do not break the shield.</summary>
    public float duration = 1;

    public readonly EventList OnDamagePrevented = new();
    public readonly EventList OnCooldownDone = new();
    public Health playerHealth = null!;

    Routine? breaking;
    double startTime;

    /// <summary>The object that shows the shield; the component's own object where none is set.</summary>
    public SceneObject? shell;

    public bool isActive
    {
        get => (shell ?? Object).ActiveSelf;
        set => (shell ?? Object).SetActive(value);
    }

    public void OnUpdatePlayer(PlayerController player)
    {
        breaking = null;
        playerHealth = player.playerHealth;
        playerHealth.onDamagePrevented.Add(OnPreventDamage);
    }

    public override void OnDestroyed() => playerHealth.OrNone()?.onDamagePrevented.Remove(OnPreventDamage);

    public void ApplyInvincibility()
    {
        if (playerHealth.isInvincible.flips > 0)
        {
            return;
        }
        startTime = Time.Real;
        playerHealth.isInvincible.Flip();
        isActive = true;
        OnCooldownDone.Invoke();
    }

    public void OnPreventDamage()
    {
        if (breaking is not null || !isActive || duration > 0 && Math.Floor(Time.Real - startTime) <= duration)
        {
            return;
        }
        // The player carries the routine: the shield's own object may be hidden before it ends.
        breaking = playerHealth.StartRoutine(Break());
    }

    IEnumerator Break()
    {
        OnDamagePrevented.Invoke();
        yield return Wait.Seconds(0.5f);
        playerHealth.isInvincible.UnFlip();
        isActive = false;
        breaking = null;
    }
}
