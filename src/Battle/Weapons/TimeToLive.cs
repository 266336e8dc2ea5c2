namespace AshBastion.Game;

/// <summary>Deactivates its object after a time.</summary>
public sealed class TimeToLive : Component
{
    public float lifetime = 1;

    /// <summary>On: the countdown starts with <see cref="SetLifeTime"/>. Off: with every activation.</summary>
    public bool callDeactivateWhenSetLifeTime;

    Projectile? projectile;
    const float MaxEncore = 5;      // seconds; open ground has no walls that use up its bounces
    float left = -1, encore;
    float shrinking, shrinkTime;    // seconds that it still shrinks, and of how many
    Vector3 full;                   // its scale before

    public override void OnCreated() => projectile = Get<Projectile>();

    public override void OnActivated()
    {
        if (!callDeactivateWhenSetLifeTime)
        {
            Refresh();
        }
    }

    public override void OnDeactivated() => left = shrinking = -1;

    public void SetLifeTime(float value)
    {
        lifetime = value;
        if (callDeactivateWhenSetLifeTime)
        {
            Refresh();
        }
    }

    public void Refresh() => (left, encore, shrinking) = (lifetime, 0, -1);

    // Counted here, not by a routine: there are hundreds of shots.
    public override void FrameTick()
    {
        if (left >= 0 && (left -= Time.Delta) <= 0)
        {
            left = -1;
            Deactivate();
        }
        else if (shrinking > 0)
        {
            shrinking -= Time.Delta;
            if (shrinking <= 0)
            {
                Object.SetActive(false);
                return;
            }
            Object.LocalScale = full * (1 - Ease.OutQuad.At(1 - shrinking / shrinkTime));
        }
    }

    /// <summary>Enemy shots shrink away. Those that bounce still use their bounces and fly home, and some fly on to the end of the arena.</summary>
    public void Deactivate()
    {
        if (projectile is not { scalingOnDisable: true, hitTag: Tags.Player })
        {
            Object.SetActive(false);
            return;
        }
        bool bouncing = projectile.enemySkill is { bounce: true };
        if (bouncing && encore < MaxEncore || projectile.projectileLimit is { EndsAtLimits: true })
        {
            left = 0.1f;
            encore += left;
            return;
        }
        (full, shrinking) = (Object.LocalScale, shrinkTime = bouncing ? 0.07f : 0.2f);
    }
}
