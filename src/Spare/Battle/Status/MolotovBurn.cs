/*
 * Deals damage in ticks to the Health components in contact with it. Contact callbacks keep the
 * target list, and FrameTick walks it once per interval. The derived class adds only a growing
 * burst on activation.
 */
namespace AshBastion.Game;

/// <summary>Hurts whoever stays in touch with it.</summary>
public class PersistentHarm : Component
{
    public string hitTag = Tags.Enemy;
    public float damageAmount, secondsPerTick = 1;
    public bool triggerOnHit;
    public Color _color = Color.White;
    readonly List<Health> _damageTargets = [];
    float _timer;

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(hitTag) && other.Object.Get<Health>() is { } health)
        {
            _damageTargets.Add(health);
        }
    }

    public override void OnContactExit(Collider other)
    {
        if (other.Object.Get<Health>() is { } health)
        {
            _damageTargets.Remove(health);
        }
    }

    public override void FrameTick()
    {
        _timer += Time.Delta;
        if (_timer < secondsPerTick)
        {
            return;
        }
        // Only one interval is taken off, so surplus time counts towards the next tick.
        _timer -= secondsPerTick;
        for (int i = _damageTargets.Count - 1; i >= 0; i--)
        {
            var health = _damageTargets[i];
            if (!health.Alive() || !health.Object.ActiveInHierarchy)
            {
                continue;
            }
            health.HPChange(-damageAmount, _color);
            // The hit may have ended the contact; only a target still listed is reported.
            if (triggerOnHit && _damageTargets.Contains(health))
            {
                this.PostNotification(Projectile.ImpactEvent, health.Object);
            }
            // A hit can shorten the list. If it drops to 2 entries at i = 4, i becomes 2 and the
            // loop goes on at 1, the last valid index.
            i = Math.Min(i, _damageTargets.Count);
        }
    }
}

/// <summary>Hurts what it touches, and shows a burst that grows out of it when it appears.</summary>
public sealed class MolotovPersistentHarm : PersistentHarm
{
    public SceneObject explosive = null!;

    public override void OnActivated()
    {
        base.OnActivated();
        explosive.LocalScale = Vector3.Zero;
        Tweens.Scale(explosive, 2.4f, 0.5f);
    }
}
