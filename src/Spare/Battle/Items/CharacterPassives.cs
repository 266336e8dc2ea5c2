/*
 * Runs the skills that the player triggers with the "Skill" action, and the extras that hang on
 * the dash. SkillPassive takes the input, checks pause and cooldown, and calls PerformSkill, which
 * starts a routine in both skills here. The dash raises onUse when it begins and onEnd when it is
 * over, and the two dash extras subscribe to these to do damage, protect the player or reload.
 * They look for the ShadowClonePassive once at their start, so it must be under the player by
 * then; without it they do nothing.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>An ability of a character that the player triggers himself.</summary>
public abstract class SkillPassive : Component
{
    public float cooldown = 5;
    protected PlayerController player = null!;
    /// <summary>
    /// Seconds until the next use; ready at zero or below.
    /// </summary>
    float _timer;

    public override void OnStarted()
    {
        player = Object.Root.GetInChildren<PlayerController>()!;
        Actions.Get("Skill").Started.Add(Use);
        // Comes after player is set, because overrides of Init use it.
        Init();
    }

    public override void OnDestroyed() => Actions.Get("Skill").Started.Remove(Use);

    public override void FrameTick()
    {
        if (_timer > 0)
        {
            _timer -= Time.Delta;
        }
    }

    void Use()
    {
        if (_timer <= 0 && !PauseController.isPaused)
        {
            // Charged before the skill runs, so it is spent even when PerformSkill decides to do
            // nothing.
            _timer += cooldown;
            PerformSkill();
        }
    }

    public virtual void Init() { }

    public abstract void PerformSkill();
}

/// <summary>A dash that leaves a shadow behind.</summary>
public sealed class ShadowClonePassive : SkillPassive
{
    public float dashSpeedMulti = 3, dashDuration = 0.2f;
    public SceneObject? shadowClone;
    public TimeToLive? shadowCloneLifetime;
    public SpriteTrail? spriteTrail;
    public readonly EventList onUse = new();
    public readonly EventList onEnd = new();

    public override void Init()
    {
        shadowClone.OrNone()?.SetActive(false);
        if (spriteTrail.Alive())
        {
            spriteTrail.mLeadingSprite = player.playerAnimator!;
        }
    }

    public override void PerformSkill()
    {
        StartRoutine(Dash());
        SummonShadowClone();
        onUse.Invoke();
    }

    /// <summary>
    /// Raises the speed for dashDuration and puts it back. The cooldown has to outlast the dash: a
    /// second one begun in between would save the raised speed as before and restore that.
    /// </summary>
    IEnumerator Dash()
    {
        // Paired with the UnFlip at the end, so the player can't act during the dash.
        player.disableAction.Flip();
        float before = player.movementSpeed;
        player.movementSpeed *= dashSpeedMulti;
        player.moveSpeedMultiplier *= dashSpeedMulti;
        spriteTrail.OrNone()?.SetEnabled(true);
        yield return Wait.Seconds(dashDuration);
        player.movementSpeed = before;
        // Set to 1 outright, unlike movementSpeed, which returns to its saved value.
        player.moveSpeedMultiplier = 1;
        spriteTrail.OrNone()?.SetEnabled(false);
        player.disableAction.UnFlip();
        onEnd.Invoke();
    }

    public void SummonShadowClone()
    {
        if (shadowClone.Alive())
        {
            // Moved before it is activated, so it doesn't appear at the place of the last dash.
            shadowClone.Position2 = player.Position2;
            shadowClone.SetActive(true);
            // Starts the lifetime afresh for a clone that is used again.
            shadowCloneLifetime?.Refresh();
        }
    }
}

public sealed class DamageOnShadowCloneDash : Component
{
    public Harmful harm = null!;
    public SceneObject? knockbackObj;
    public float damageMultiplier = 1;
    PlayerController player = null!;
    ShadowClonePassive? shadowClone;

    public override void OnStarted()
    {
        player = Object.Root.GetInChildren<PlayerController>()!;
        shadowClone = player.Object.GetInChildren<ShadowClonePassive>();
        shadowClone?.onUse.Add(OnShadowCloneStart);
        shadowClone?.onEnd.Add(OnShadowCloneEnd);
    }

    public override void OnDestroyed()
    {
        shadowClone?.onUse.Remove(OnShadowCloneStart);
        shadowClone?.onEnd.Remove(OnShadowCloneEnd);
    }

    void OnShadowCloneStart()
    {
        player.playerHealth.isInvincible.Flip();
        // Read at each dash, so it follows the gun's current damage: 1.5 times 15 is 22.5 and
        // gives 22.
        harm.damageAmount = MathF.Floor(damageMultiplier * player.gun.damage);
        harm.Object.SetActive(true);
    }

    void OnShadowCloneEnd()
    {
        knockbackObj.OrNone()?.SetActive(true);
        // Protection outlasts the dash by half a second: with a dash of 0.2 seconds it holds for
        // about 0.7. It gives back the Flip made at the start.
        this.StartDelayMethod(0.5f, player.playerHealth.isInvincible.UnFlip);
    }
}

public sealed class ReloadOnShadowCloneDash : Component
{
    ShadowClonePassive? shadowClone;
    Ammo ammo = null!;

    public override void OnStarted()
    {
        var player = Object.Root.GetInChildren<PlayerController>()!;
        ammo = player.ammo;
        shadowClone = player.Object.GetInChildren<ShadowClonePassive>();
        shadowClone?.onUse.Add(ammo.Reload);
    }

    public override void OnDestroyed() => shadowClone?.onUse.Remove(ammo.Reload);
}

/// <summary>Empties the magazine in all directions.</summary>
public sealed class DumpAmmoPassive : SkillPassive
{
    public float shotCDMultiplier = 0.3f;
    public Shooter shooter = null!;
    /// <summary>
    /// Keeps a second spray from starting when the cooldown ends before the magazine is down.
    /// </summary>
    bool _isSpraying;

    public override void PerformSkill()
    {
        if (!player.ammo.outOfAmmo && !_isSpraying && !player.playerHealth.isDead)
        {
            StartRoutine(Spray());
        }
    }

    IEnumerator Spray()
    {
        _isSpraying = true;
        player.disableAction.Flip();
        player.disableAnimation.Flip();
        player.gun.gunObj.OrNone()?.SetActive(false);
        player.PlayOnce("Special");
        // Stops with one round left, which is fired after the control is given back. Nothing in
        // the loop lowers the amount itself; it relies on what ShootRandom sets off.
        while (player.ammo.amount > 1)
        {
            ShootRandom();
            yield return Wait.Seconds(player.gun.shotCooldown * shotCDMultiplier);
        }
        player.disableAnimation.UnFlip();
        player.PlayOnce("Idle");
        player.gun.gunObj.OrNone()?.SetActive(true);
        _isSpraying = false;
        player.disableAction.UnFlip();
        // The last round comes after both flips are undone and the gun is visible again.
        ShootRandom();
    }

    void ShootRandom()
    {
        var gun = player.gun;
        var way = Rng.UnitDirection;
        // The shooters share one random direction, each turned 10 further than the one before: the
        // third by 20.
        for (int i = 0; i < gun.shooters.Length; i++)
        {
            shooter.Shoot(gun.GetProjectileRecipe(), way.Rotated(10 * i), gun.numOfProjectiles, gun.spread, 0);
        }
        Arena.Play(gun.Kind.Sound);
        // Raised once per call however many shooters fired, so listeners count the volley as one
        // shot.
        gun.OnShoot.Invoke();
    }
}
