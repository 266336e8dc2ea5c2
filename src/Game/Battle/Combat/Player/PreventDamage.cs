namespace AshBastion.Game;

/// <summary>A shield: the player is invincible until a refused hit breaks it.</summary>
public sealed class PreventDamage : Component
{
    public float cooldownTime;
    public float duration = 1;
    public readonly EventList OnDamagePrevented = new();
    public readonly EventList OnCooldownDone = new();
    public Health playerHealth = null!;

    public bool isActive { get; set; }

    public void OnUpdatePlayer(PlayerController player) { }
    public void ApplyInvincibility() { }
    public void OnPreventDamage() { }
}
