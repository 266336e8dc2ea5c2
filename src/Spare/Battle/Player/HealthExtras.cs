/*
 * Runs damage over time on a fighter: a burn tied to Health.isBurning, and a drain that lasts
 * until the health is gone. The extension methods are the way in; they get the fighter's
 * SteadyDamage through Of, which adds one when it is missing. The running routines and one hurt
 * handler are kept there, so that the matching stop or remove call can find them. Deactivation
 * forgets the two routines but leaves the handler.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Hurts its fighter again and again. Each call of the methods below keeps to one of them.</summary>
public sealed class SteadyDamage : Component
{
    /// <summary>
    /// BurnDamage takes only null as free, whereas StartReduceHealth also accepts a routine that
    /// has ended by itself.
    /// </summary>
    internal Routine? burning, reducing;
    internal Action<float>? hurtAction;

    internal static SteadyDamage Of(Component fighter) => fighter.Get<SteadyDamage>() ?? fighter.Object.Add<SteadyDamage>();

    /// <summary>The next life of a pooled fighter begins without them.</summary>
    public override void OnDeactivated() => (burning, reducing) = (null, null);

    internal IEnumerator Burn(Health health, float damage, float interval, Color colour, int damageID)
    {
        // Hurts first and waits afterwards, so the first damage comes without delay. Clearing
        // isBurning ends the loop at its next check.
        while (Object.ActiveInHierarchy && health.isBurning)
        {
            health.HPChange(-damage, colour);
            Arena.Credit(damageID, damage);
            yield return Wait.Seconds(interval);
        }
    }

    internal IEnumerator Reduce(float damage, float interval)
    {
        var health = Get<Health>();
        // Ends once the health reaches zero, and at once when the fighter has no Health, since the
        // pattern also rejects null.
        while (health is { HP: > 0 })
        {
            health.HPChange(-damage, Color.Transparent);
            yield return Wait.Seconds(interval);
        }
    }
}

public static class HealthExtras
{
    public static void HPChangeFromProjectile(this Health health, float change, Color colour = default)
    {
        // Set before the change, so that it can already be read while the change is carried out.
        health.isFromProjectile = true;
        health.HPChange(change, colour);
    }

    public static void BurnDamage(this Health health, float burnDamage, float intervalBurn, Color colour, int damageID)
    {
        var steady = SteadyDamage.Of(health);
        // A fighter that already burns keeps its first burn: a second call neither adds to it nor
        // alters its damage or interval.
        if (health.Object.ActiveInHierarchy && steady.burning is null && !health.isBurning)
        {
            // Has to be set before the routine starts, as Burn checks it before its first damage
            // and would end at once.
            health.isBurning = true;
            steady.burning = steady.StartRoutine(steady.Burn(health, MathF.Floor(burnDamage), intervalBurn, colour, damageID));
        }
    }

    public static void StopBurnDamage(this Health health)
    {
        health.isBurning = false;
        var steady = SteadyDamage.Of(health);
        steady.burning?.Stop();
        steady.burning = null;
    }

    /// <summary>
    /// The assignment inside the call stores the same delegate that goes onto the list, so
    /// RemoveHurtAction can take off even a lambda the caller has not kept.
    /// </summary>
    public static void AddHurtAction(this Health health, Action<float> action) =>
        health.onHurt.Add(SteadyDamage.Of(health).hurtAction = action);

    public static void RemoveHurtAction(this Health health)
    {
        var steady = SteadyDamage.Of(health);
        if (steady.hurtAction is { } action)
        {
            health.onHurt.Remove(action);
            steady.hurtAction = null;
        }
    }

    public static void StartReduceHealth(this AIComponent enemy, float interval, float dameValue)
    {
        var steady = SteadyDamage.Of(enemy);
        // A drain that still runs keeps its own damage and interval; one that has ended may be
        // started anew.
        if (steady.reducing is not { IsRunning: true } && enemy.Object.ActiveInHierarchy)
        {
            steady.reducing = steady.StartRoutine(steady.Reduce(dameValue, interval));
        }
    }

    public static void StopReduceHealth(this AIComponent enemy)
    {
        var steady = SteadyDamage.Of(enemy);
        steady.reducing?.Stop();
        steady.reducing = null;
    }
}
