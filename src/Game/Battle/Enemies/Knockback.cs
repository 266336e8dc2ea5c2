namespace AshBastion.Game;

/// <summary>Pushes back what comes into reach of a projectile or an orbiting weapon.</summary>
public sealed class Knockback : Component
{
    /// <summary>Part of the tag of what is pushed.</summary>
    public string hitTag = "Enemy";
    public float knockbackForce;
    public float radiusTrigger = 0.9f;

    /// <summary>Set by shots that push by themselves.</summary>
    public bool byPassKnockBack;
}
