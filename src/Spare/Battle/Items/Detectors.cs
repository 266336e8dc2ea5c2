/*
 * Keeps simple flags about how the player fights, for others to read. The flags are reset at the
 * start, and then the player's events only ever switch them one way.
 */
namespace AshBastion.Game;

/// <summary>Remembers whether the player has got through unhurt.</summary>
public sealed class HitlessDetector : Component
{
    public Health playerHealth = null!;

    public bool hitless { get; set; } = true;

    public override void OnStarted()
    {
        hitless = true;
        // Listening begins a moment late, so harm done right at the start doesn't count.
        this.StartDelayMethod(0.01f, () => playerHealth.onHurt.Add(OnHit));
    }

    public override void OnDestroyed() => playerHealth.OrNone()?.onHurt.Remove(OnHit);

    void OnHit(float change) => hitless = false;
}

/// <summary>Remembers whether the player has fired, and whether by hand.</summary>
public sealed class ShootDetector : Component
{
    public Gun playerGun = null!;

    public bool usedShooting { get; set; }
    public bool usedManualShooting { get; set; }

    public override void OnStarted()
    {
        (usedShooting, usedManualShooting) = (false, false);
        playerGun.OnShoot.Add(OnShoot);
        Actions.Get("Fire").Started.Add(OnManualShoot);
    }

    public override void OnDestroyed()
    {
        playerGun.OrNone()?.OnShoot.Remove(OnShoot);
        Actions.Get("Fire").Started.Remove(OnManualShoot);
    }

    public void OnShoot() => usedShooting = true;

    /// <summary>
    /// A press during a pause doesn't count, and a flag already set stays set.
    /// </summary>
    public void OnManualShoot() => usedManualShooting |= !PauseController.isPaused;
}
