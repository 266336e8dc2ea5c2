/*
 * Listens for projectile impacts and, when a random roll succeeds and the thing hit is an enemy,
 * has the shared ThunderGenerator strike it with baseDamage.
 */
namespace AshBastion.Game;

/// <summary>Shots may call thunder.</summary>
public sealed class ThunderOnHit : BattleListener
{
    public float chanceToHit;
    public int baseDamage;

    protected override string Notification => Projectile.ImpactEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (Rng.Value < chanceToHit && argument is SceneObject target && target.IsEnemy())
        {
            ThunderGenerator.SharedInstance.OrNone()?.GenerateAt(target, baseDamage);
        }
    }
}
