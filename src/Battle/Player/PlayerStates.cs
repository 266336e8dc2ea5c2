/*
 * Decides when the player's gun fires, reloads or rests, through states that hand over to each
 * other with owner.ChangeState. Enter puts a state's key handlers on and Exit takes them off; ammo
 * changes and the disableAction toggle come in through handlers that the base class keeps. An
 * empty magazine leads from shooting to reloading, a filled one back to shooting, and a disabled
 * player waits in DisabledState until the toggle is released. A running reload and its elapsed
 * time are held in ReloadState and can outlast a visit to it.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>The gun fires on its own: idle, shoot until the magazine is empty, reload, shoot again.</summary>
public abstract class PlayerState : State
{
    protected PlayerController owner = null!;

    // Made once: the states change with every magazine.
    readonly Action fire, reload;
    readonly Action<int> ammoChanged;
    readonly EventHandler<bool> toggled;

    /// <summary>
    /// The lambda in toggled has to be kept: -= finds a handler by equality, and a second lambda
    /// would not equal the first, so the old one would stay on.
    /// </summary>
    protected PlayerState() => (fire, reload, ammoChanged, toggled) = (OnFireAction, OnReloadAction, OnAmmoChanged, (_, disabled) => OnDisableToggleChange(disabled));

    protected Gun gun => owner.gun;
    protected Ammo ammo => owner.ammo;
    /// <summary>
    /// Shared by the states, so a key handler left on after Exit would still answer in a state that
    /// is no longer current.
    /// </summary>
    protected static readonly InputAction Fire = Actions.Get("Fire"), ReloadKey = Actions.Get("Reload");

    public override void OnCreated() => owner = GetInParents<PlayerController>()!;

    protected override void AddListeners()
    {
        ammo.OnAmmoChanged.Add(ammoChanged);
        owner.disableAction.ToggleEvent += toggled;
    }

    protected override void RemoveListeners()
    {
        ammo.OnAmmoChanged.Remove(ammoChanged);
        owner.disableAction.ToggleEvent -= toggled;
    }

    protected void StopHearingAmmo() => ammo.OnAmmoChanged.Remove(ammoChanged);

    protected void HearKeys(bool fires, bool reloads)
    {
        if (fires)
        {
            Fire.Started.Add(fire);
        }
        if (reloads)
        {
            ReloadKey.Started.Add(reload);
        }
    }

    /// <summary>
    /// Takes off both, whichever HearKeys put on; in ShootingState it can run twice, first in
    /// WaitForReload and then in Exit.
    /// </summary>
    protected void StopHearingKeys()
    {
        Fire.Started.Remove(fire);
        ReloadKey.Started.Remove(reload);
    }

    protected virtual void OnFireAction() { }

    protected virtual void OnReloadAction() { }

    protected virtual void OnAmmoChanged(int amount) { }

    protected virtual void OnDisableToggleChange(bool disabled)
    {
        if (disabled)
        {
            owner.ChangeState<DisabledState>();
        }
    }
}

public sealed class IdleState : PlayerState
{
    public override void Enter()
    {
        base.Enter();
        HearKeys(fires: true, reloads: true);
        owner.moveSpeedMultiplier = 1;
        owner.faceMouse = false;
        StartRoutine(StartToShoot());
    }

    public override void Exit()
    {
        base.Exit();
        StopHearingKeys();
    }

    /// <summary>Goes on when the state is left; only a player whose hands are tied stays as he is.</summary>
    IEnumerator StartToShoot()
    {
        yield return Wait.RealSeconds(2);
        // Asked after the two seconds, since his hands may have been tied meanwhile.
        if (!owner.disableAction.value)
        {
            owner.ChangeState<ShootingState>();
        }
    }

    protected override void OnFireAction()
    {
        if (PauseController.isPaused)
        {
            return;
        }
        if (ammo.outOfAmmo)
        {
            owner.ChangeState<ReloadState>();
        }
        else
        {
            owner.ChangeState<ShootingState>();
        }
    }

    protected override void OnReloadAction()
    {
        if (!PauseController.isPaused && !ammo.fullOnAmmo)
        {
            owner.ChangeState<ReloadState>();
        }
    }

    protected override void OnAmmoChanged(int amount)
    {
        if (amount == 0)
        {
            owner.ChangeState<ReloadState>();
        }
    }
}

public sealed class ShootingState : PlayerState
{
    /// <summary>
    /// Kept as IEnumerable, not IEnumerator: each start gets an enumerator that runs the body from
    /// the top, so one object serves for every magazine.
    /// </summary>
    IEnumerable? waitForReload;

    public override void Enter()
    {
        base.Enter();
        HearKeys(fires: false, reloads: true);
        gun.StartShooting();
        owner.faceMouse = true;
    }

    public override void Exit()
    {
        base.Exit();
        StopHearingKeys();
        gun.StopShooting();
    }

    protected override void OnReloadAction()
    {
        if (!PauseController.isPaused)
        {
            owner.ChangeState<ReloadState>();
        }
    }

    protected override void OnAmmoChanged(int amount)
    {
        if (amount == 0)
        {
            StartRoutine(waitForReload ??= WaitForReload());
        }
    }

    /// <summary>The last shot's pause still counts.</summary>
    internal IEnumerable WaitForReload()
    {
        // From here a second change to zero starts no second wait, and the reload key cannot cut
        // the pause short. The disable toggle is still heard.
        StopHearingAmmo();
        StopHearingKeys();
        do
        {
            yield return Wait.EndOfFrame;
        }
        while (!gun.shotReady);
        // The toggle may have led to DisabledState during the wait; reloading from there would
        // undo it.
        if (owner.CurrentState == this)
        {
            owner.ChangeState<ReloadState>();
        }
    }
}

public sealed class ReloadState : PlayerState
{
    /// <summary>
    /// Null when no reload runs; Enter reads it to choose between beginning one and letting the old
    /// one go on.
    /// </summary>
    Routine? reloading;
    IEnumerable? reload;
    float time;

    public override void Enter()
    {
        base.Enter();
        HearKeys(fires: true, reloads: false);
        owner.moveSpeedMultiplier = 1;
        owner.faceMouse = false;
        if (ammo.infiniteAmmo.value)
        {
            reloading?.Stop();
            Begin(gun.reloadDuration - 0.001f); // the magazine had just run out; a frame fills it
            return;
        }
        if (reloading is null)
        {
            Begin(0);
        }
        gun.SetAnimationTrigger("Reload");
        if (gun.Kind.ReloadSound is not SoundName.None and var sound)
        {
            this.StartDelayMethod(0.5f, Once.With(sound, static sound => Arena.Play(sound)));
        }
    }

    public override void Exit()
    {
        base.Exit();
        StopHearingKeys();
        gun.SetAnimationTrigger("Still");
    }

    /// <summary>Fills the magazine at once.</summary>
    public override void Reload()
    {
        reloading?.Stop();
        Begin(gun.reloadDuration);
    }

    /// <summary>
    /// Starts a reload that already has this many seconds behind it. With a duration of 1.5,
    /// Begin(0) waits until the frame times add up to 1.5, while Begin(1.5) skips the loop and
    /// refills without waiting a frame.
    /// </summary>
    void Begin(float from)
    {
        reloading = null;
        time = from;
        var routine = StartRoutine(reload ??= Reloading());
        // With nothing to wait for it has ended already.
        reloading = routine.IsRunning ? routine : null;
    }

    IEnumerable Reloading()
    {
        var bar = owner.ammoReloadBar.OrNone();
        bar?.Object.SetActive(true);
        float duration = gun.reloadDuration;
        if (bar is not null)
        {
            bar.maxValue = duration;
            bar.Value = time;
        }
        // A state cannot be left while it is being entered, so a reload from the start takes a frame at least.
        while (time < duration || time == 0)
        {
            if (bar is not null)
            {
                bar.Value = time;
            }
            yield return null;
            time += Time.Delta;
        }
        if (bar is not null)
        {
            bar.Value = duration;
        }
        // Cleared before the refill: a handler that runs inside ammo.Reload() may leave the state,
        // and a later Enter must not take this reload for a running one.
        reloading = null;
        ammo.Reload();
        // A disabled player keeps the full magazine; DisabledState picks the next state at
        // release.
        if (!owner.disableAction.value)
        {
            owner.ChangeState<ShootingState>();
        }
    }

    void Abandon()
    {
        reloading?.Stop();
        reloading = null;
        owner.ammoReloadBar.OrNone()?.Object.SetActive(false);
    }

    /// <summary>
    /// A magazine with something left can be fired instead of filled: the reload is dropped without
    /// a refill, and an ordinary next one begins at 0.
    /// </summary>
    protected override void OnFireAction()
    {
        if (!ammo.outOfAmmo && !PauseController.isPaused)
        {
            owner.ChangeState<ShootingState>();
            Abandon();
        }
    }

    protected override void OnAmmoChanged(int amount)
    {
        // No Abandon here: a routine still running keeps its time, and the next ordinary Enter
        // lets it go on.
        if (amount > 0 && Fire.IsHeld)
        {
            owner.ChangeState<ShootingState>();
        }
    }

    protected override void OnDisableToggleChange(bool disabled)
    {
        if (disabled)
        {
            owner.ChangeState<DisabledState>();
            Abandon();
        }
    }
}

/// <summary>Somebody holds the player's hands.</summary>
public sealed class DisabledState : PlayerState
{
    public override void Enter()
    {
        base.Enter();
        owner.moveSpeedMultiplier = 1;
        owner.faceMouse = false;
    }

    protected override void OnDisableToggleChange(bool disabled)
    {
        if (disabled)
        {
            return;
        }
        // Keys are not heard here, so Fire is read at release: an empty magazine reloads even with
        // Fire held, otherwise a held Fire shoots at once and a free one idles.
        if (ammo.outOfAmmo)
        {
            owner.ChangeState<ReloadState>();
        }
        else if (!Fire.IsHeld)
        {
            owner.ChangeState<IdleState>();
        }
        else
        {
            owner.ChangeState<ShootingState>();
        }
    }
}
