/*
 * Links contacts, notifications and walking to burns, freezes, damage and healing. The collision
 * components act on touch, while the BattleListener ones name a Notification and react in
 * OnNotified. Freezing posts an event that BurnOnFreeze and DamageOnFreeze answer, so one effect
 * can lead to another. The burn and freeze systems are reached through SharedInstance.OrNone(),
 * which lets a call lapse when there is no system.
 */
namespace AshBastion.Game;

public sealed class BurnOnCollision : Component
{
    public string hitTag = Tags.Enemy;
    public int burnDamage;

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(hitTag))
        {
            BurnSystem.SharedInstance.OrNone()?.Burn(other.Object, burnDamage);
        }
    }
}

public sealed class FreezeOnCollision : Component
{
    public string hitTag = Tags.Enemy;
    public float duration;

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(hitTag))
        {
            FreezeSystem.SharedInstance.OrNone()?.Freeze(other.Object, duration);
        }
    }
}

public sealed class BurnOnFreeze : BattleListener
{
    public int burnDamage;

    protected override string Notification => FreezeSystem.InflictFreezeEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (argument is SceneObject target && target.IsEnemy())
        {
            BurnSystem.SharedInstance.OrNone()?.Burn(target, burnDamage);
        }
    }
}

/// <summary>Whip strikes may draw blood.</summary>
public sealed class BurnOnHit : Rune
{
    public float chanceToHit;

    /// <summary>
    /// Subscribes by hand, as it is a Rune and no BattleListener; OnDestroyed must take back the
    /// same handler and event.
    /// </summary>
    public override void OnStarted() => this.AddObserver(OnImpact, Projectile.ImpactEvent);

    public override void OnDestroyed() => this.RemoveObserver(OnImpact, Projectile.ImpactEvent);

    void OnImpact(object? sender, object? argument)
    {
        if (Rng.Value < chanceToHit && BattleListener.HitBy(Tags.Whip, sender, argument) is { } target)
        {
            // The stat is applied to a base of 0, so the burn is only what the stat itself yields,
            // and the cast drops any fraction.
            BurnSystem.SharedInstance.OrNone()?.WhipBurn(target, (int)player.stats[StatType.BulletDamage].Modify(0));
        }
    }
}

public sealed class BurnOnLightning : BattleListener
{
    protected override string Notification => ThunderGenerator.ThunderHitEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (argument is SceneObject target)
        {
            BurnSystem.SharedInstance.OrNone()?.Burn(target, 3);
        }
    }
}

/// <summary>Every few steps the ground around catches fire.</summary>
public sealed class BurnOnWalk : Component
{
    public ParticleEmitter? particles;
    public float range = 2, distanceToCast = 5;
    public int burnDamage;
    float _distanceCtr;
    Vector2 _lastPos;

    /// <summary>
    /// Without this the first frame would count the way from the zero point as walked.
    /// </summary>
    public override void OnStarted() => _lastPos = Position2;

    public override void FrameTick()
    {
        // Adds up the path walked, not the distance from a start, so pacing to and fro counts too.
        _distanceCtr += (Position2 - _lastPos).Length();
        _lastPos = Position2;
        if (_distanceCtr < distanceToCast)
        {
            return;
        }
        // The surplus is kept: at 5.3 walked with a distance of 5, 0.3 goes into the next round.
        _distanceCtr -= distanceToCast;
        particles.OrNone()?.Play();
        using var found = Arena.Around(_lastPos, range);
        foreach (var o in found)
        {
            // Narrows the find to enemies whose own position lies within range; comparing squares
            // spares the root.
            if (o.Tag == Tags.Enemy && (o.Position2 - _lastPos).LengthSquared() <= range * range)
            {
                BurnSystem.SharedInstance.OrNone()?.Burn(o, burnDamage);
                o.GetInChildren<FlashSprite>()?.Flash();
            }
        }
    }
}

public sealed class FreezeOnHit : BattleListener
{
    public float chanceToHit, freezeDuration;

    protected override string Notification => Projectile.ImpactEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (Rng.Value < chanceToHit && HitBy(Tags.PlayerShot, sender, argument) is { } target)
        {
            FreezeSystem.SharedInstance.OrNone()?.Freeze(target, freezeDuration);
        }
    }
}

public sealed class DamageOnFreeze : BattleListener
{
    public float percentDamage, championPercentDamage;

    protected override string Notification => FreezeSystem.InflictFreezeEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (argument is SceneObject target && target.Get<Health>() is { } health)
        {
            // The percentages are fractions of maxHP, and the product is rounded down: 0.25 of 10
            // HP costs 2.
            health.HPChange(-MathF.Floor((target.IsBoss() ? championPercentDamage : percentDamage) * health.maxHP));
        }
    }
}

public sealed class HealOnBurn : BattleListener
{
    public float chanceToHeal;

    protected override string Notification => BurnSystem.InflictBurnEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (Rng.Value < chanceToHeal)
        {
            // Heals 1 HP, and only if a PlayerController is found among the parents.
            GetInParents<PlayerController>()?.playerHealth.HPChange(1);
        }
    }
}

public sealed class OnBurnEvent : BattleListener
{
    /// <summary>
    /// Invoked without arguments, so handlers do not learn who burns.
    /// </summary>
    public readonly EventList onBurn = new();

    protected override string Notification => BurnSystem.InflictBurnEvent;

    protected override void OnNotified(object? sender, object? argument) => onBurn.Invoke();
}
