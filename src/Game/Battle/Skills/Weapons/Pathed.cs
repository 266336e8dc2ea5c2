namespace AshBastion.Game;

/// <summary>Flies out and comes back past its thrower.</summary>
public sealed class BoomerangProjectile : Projectile
{
    /// <summary>Who threw it.</summary>
    public SkillAttackingSummon? skillAttackingSummon;
}
