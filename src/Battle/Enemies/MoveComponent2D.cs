namespace AshBastion.Game;

/// <summary>
/// Velocity of an enemy, an enemy shot or a player's projectile. <see cref="MoveSystem2D"/> moves the body; whoever
/// steers it writes <see cref="vector"/>.
/// </summary>
public sealed class MoveComponent2D : Component
{
    public Vector2 _vector, vectorLastFrame, vectorBeforeKnockback;

    /// <summary>Share of the velocity that goes each second, exponentially.</summary>
    public float drag;
    public bool knockbackImmune;
    public float knockbackForce;
    public bool rotateTowardsMove;

    /// <summary>Clear while the crowd steering moves this body.</summary>
    public bool manualMove = true;
    public float timeKnockback, timeBefore = 1, timeReloadKnockBack;

    /// <summary>0 = full speed, 1 = stopped.</summary>
    public float percentSlowDown;

    /// <summary>Share of its speed that the slows leave.</summary>
    public float SpeedLeft => Math.Clamp(1 - percentSlowDown, 0, 1);
    public BlackHole? thisBlackhole;
    public ShieldBlackHole? shieldBlackHole;
    public SceneObject? slowDown;
    public bool slowGadgetSkill;

    public Vector2 vector
    {
        get => _vector * SpeedLeft;
        set
        {
            vectorLastFrame = _vector;
            _vector = value;
        }
    }

    /// <summary>Where the body will stand after the next step.</summary>
    public Vector2 NextStep => Position2 + vector * Time.Step;

    public override void OnStarted() => manualMove = true;

    public override void OnActivated()
    {
        MoveSystem2D.Register(this);
        thisBlackhole = null;
        shieldBlackHole = null;
        percentSlowDown = 0;
        timeKnockback = 0;
    }

    public override void OnDeactivated()
    {
        vector = Vector2.Zero;
        HideVfxSlowdown();
        MoveSystem2D.UnRegister(this);
        thisBlackhole = null;
    }

    /// <summary>Lets go of a black hole that has ended or dropped this body. Called before each step of the system.</summary>
    internal void CheckBlackHoles()
    {
        if (thisBlackhole is not null
            && (!thisBlackhole.Alive() || !thisBlackhole.Object.ActiveInHierarchy || thisBlackhole.listGOMove?.Contains(Object) == false))
        {
            thisBlackhole = null;
        }
        if (shieldBlackHole is not null && (!shieldBlackHole.Alive() || !shieldBlackHole.Object.ActiveInHierarchy))
        {
            shieldBlackHole = null;
        }
    }

    /// <summary>The first black hole keeps the body until it lets go.</summary>
    public void SetBlackHole(BlackHole blackHole)
    {
        if (thisBlackhole == null)
        {
            thisBlackhole = blackHole;
        }
    }

    /// <summary>Slows act side by side, each once. Whoever adds one takes it off again.</summary>
    public void AddSlow(float share)
    {
        percentSlowDown += share;
        ShowVfxSlow(0);
    }

    public void RemoveSlow(float share)
    {
        percentSlowDown -= share;
        if (percentSlowDown <= 0.0001f)
        {
            percentSlowDown = 0;
            HideVfxSlowdown();
        }
    }

    /// <summary>Shows the ring of a slow. With a share above 0 that share ends 2 s later; callers add it before.</summary>
    public void ShowVfxSlow(float slowPercentage)
    {
        if (percentSlowDown == 0 || !Object.ActiveSelf)
        {
            return;
        }
        if (slowPercentage > 0)
        {
            StartRoutine(EndSlow(slowPercentage));
        }
        if (slowDown != null)
        {
            return;
        }
        slowDown = ObjectPooler.SharedInstance.OrNone()?.GetPooledObject("SlowDown");
        if (slowDown is not null)
        {
            slowDown.SetParent(Object, false);
            slowDown.LocalScale = Object.LocalScale;
            slowDown.LocalPosition = new Vector3(0, -0.36f, 0);
            slowDown.SetActive(true);
        }
    }

    System.Collections.IEnumerator EndSlow(float share)
    {
        yield return Wait.Seconds(2);
        slowGadgetSkill = false;
        RemoveSlow(share);
    }

    public void HideVfxSlowdown()
    {
        if (slowDown is null)
        {
            return;
        }
        if (slowDown.Alive())
        {
            slowDown.SetActive(false);
            slowDown.SetParent(ObjectPooler.SharedInstance.OrNone()?.Object, false);
        }
        slowDown = null;
        slowGadgetSkill = false;
    }
}
