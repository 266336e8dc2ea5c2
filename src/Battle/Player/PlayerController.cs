using System.Collections;

namespace AshBastion.Game;

/// <summary>The battle's player: movement, the state machine of the automatic fire, and the way to all its parts.</summary>
[RunOrder(Started = -10)]
public sealed class PlayerController : StateMachine
{
    const float MOVING_OFFSET_RATIO_XY = 1.25f;
    const float MOVING_SCALE_RATIO = 1.25f;
    public const float CircleRadius = 18;
    const float BodyRadius = 0.35f;
    const float Clearance = 0.5f; // mobs stop around him instead of standing on him; they still touch
    const float MushroomFactor = 1.5f;
    const float MushroomSeconds = 10;

    static readonly StatType[] grownStats =
    [
        StatType.ProjectileSpeed, StatType.ProjectileDuration, StatType.ProjectileSize, StatType.BulletDamage,
        StatType.SummonDamage, StatType.ReduceDamage, StatType.MoveSpeed,
    ];

    static readonly InputAction move = Actions.Get("Move");

    public SceneObject? playerSprite;
    public FigureRenderer? playerAnimator;
    public Health playerHealth = null!;
    public PlayerXP playerXP = null!;
    public PlayerGold playerGold = null!;
    public PlayerCollider playerCollider = null!;
    public StatsHolder stats = new();
    public Gun gun = null!;
    public Ammo ammo = null!;
    public PlayerSlideBar? ammoReloadBar;
    public BaseStats? loadedCharacter;
    public float movementSpeed = 8;
    public int armor;
    public Joystick? _joystick;

    /// <summary>Steers instead of the joystick: a scripted player.</summary>
    public Func<Vector2>? pilot;

    public float moveSpeedMultiplier = 1;
    public Vector3 moveVec;
    public bool faceMouse;
    public BoolToggle disableMove = new(false), disableAction = new(false), disableAnimation = new(false);
    public Vector2 limitBottomLeftRange, limitTopRightRange;

    /// <summary>Arena mode: fences hold the player, and far enemies stay where they are.</summary>
    public bool isBossSpawning;

    public Vector2 centerCircle;

    /// <summary>Contacts do no harm.</summary>
    public bool isImmortal;

    /// <summary>The last direction of the joystick, as long as it was pulled.</summary>
    public Vector3 lastDirection = new(1, 0, 0);

    public NavObstacle? _navMeshObstacle;
    public SceneObject? tutorialBox;
    public SceneObject pickupRange = null!;
    public SceneObject? shield;
    public SceneObject? arrowToGate;
    public SceneObject? checkPointReached;
    public SceneObject? vfxMushroom;
    public SceneObject? bows;

    public bool bleedOnCrit;
    public readonly float[] passiveUpRate = [1, 1, 1, 1, 1, 1];
    public bool item_tweakDamageOnEnemyMaxHP;
    public float item_damageUpEnemyOnMaxHP;
    public bool item_tweakDamageOnEnemyHP;
    public float item_maxDamageUpEnemyOnHP;

    /// <summary>Shots that are still softened, the first of ten the most.</summary>
    public int numberBulletBlock;

    public bool immuneBulletDamage;
    public float radiationBuffDamage = 1, radiationBuffRange = 1;
    public readonly EventList onPickup = new();
    public bool stop;
    public MapType stageType;
    public ChiliPepperSkill? chiliPepperSkill;
    public float mushroomBonus = 1;
    public Vector3 nextStep;

    string animation = "";
    Routine? reduceHealth, mushroom;
    double lastTimeReduceHp = double.NegativeInfinity;
    int detectTrap, protections;

    /// <summary>Where the stick is pulled.</summary>
    public Vector2 PlayerDirection => pilot?.Invoke() ?? _joystick.OrNone()?.Direction ?? move.Value;

    public bool IsShowTutorialBox { set => tutorialBox.OrNone()?.SetActive(value); }

    public bool IsActiveNavMeshObstacle
    {
        set
        {
            if (_navMeshObstacle.Alive())
            {
                _navMeshObstacle.Enabled = value;
                Crowd.GoalRadius = value ? Clearance : 0;
            }
        }
    }

    public override void OnCreated()
    {
        ChangeState<IdleState>();
        DisableMove();
    }

    public override void OnStarted()
    {
        SetLimits();
        IsActiveNavMeshObstacle = true;
        mushroomBonus = 1;
        bows.OrNone()?.SetActive(gun.Kind.Quiver);
        checkPointReached.OrNone()?.SetActive(false);
    }

    public override void OnDeactivated()
    {
        moveVec = Vector3.Zero;
        CurrentState.OrNone()?.Exit();
    }

    /// <summary>The music plays on after the battle.</summary>
    public override void OnDestroyed()
    {
        if (mushroomBonus != 1)
        {
            AudioManager.Instance.OrNone()?.musicSource.Pitch = 1;
        }
    }

    public override void PhysicsTick()
    {
        OnMove(PlayerDirection);
        if (!PauseController.isPaused && !playerHealth.isDead && !stop)
        {
            MovePlayer();
            UpdateSprite();
        }
        else if (playerHealth.isDead && mushroomBonus != 1)
        {
            EndMushroom();
        }
    }

    public override void LateFrameTick()
    {
        if (arrowToGate.Alive() && arrowToGate.ActiveInHierarchy && MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is { } gate)
        {
            arrowToGate.Rotation = (gate.Position2 - Position2).Angle() - 90;
        }
    }

    void SetLimits()
    {
        stageType = SelectedMap.Stage?.stageType ?? MapType.open;
        switch (stageType)
        {
            case MapType.vertical:
                (limitBottomLeftRange, limitTopRightRange) = (new(-7, -18), new(7, 15));
                // A scene without floors has nobody else who lets the player go.
                EnableMove();
                break;
            case MapType.square:
                (limitBottomLeftRange, limitTopRightRange) = (new(-16, -17.5f), new(16, 14.5f));
                isBossSpawning = true;
                EnableMove();
                break;
            case MapType.kiln5:
                if (MapBeginConfigure.Instance.OrNone() is { } floor)
                {
                    (limitBottomLeftRange, limitTopRightRange) = (floor.LimitBottomLeft + Vector2.One, floor.LimitTopRight - Vector2.One);
                }
                else
                {
                    EnableMove();
                }
                isBossSpawning = true;
                break;
            default:
                EnableMove();
                break;
        }
    }

    // ---- movement ----

    public void OnMove(Vector2 direction)
    {
        var unit = direction.Unit();
        moveVec = new Vector3(unit.X * MOVING_SCALE_RATIO, unit.Y * MOVING_OFFSET_RATIO_XY * MOVING_SCALE_RATIO, 0);
        if (unit != Vector2.Zero)
        {
            lastDirection = new Vector3(direction, 0);
        }
    }

    /// <summary>How far a second takes the player in a direction of length 1.</summary>
    public Vector2 Stride(Vector2 direction) =>
        direction * new Vector2(MOVING_SCALE_RATIO, MOVING_OFFSET_RATIO_XY * MOVING_SCALE_RATIO) * (moveSpeedMultiplier * stats[StatType.MoveSpeed].Modify(0));

    /// <summary>Where his legs would take him in a second.</summary>
    public Vector2 Velocity => moveVec.XY() * (moveSpeedMultiplier * stats[StatType.MoveSpeed].Modify(0));

    /// <summary>The edges of the area; both the same where there are none. A lane ends only at its sides, until a fence stands across it.</summary>
    public (Vector2 Low, Vector2 High) Area => stageType == MapType.vertical && !isBossSpawning
        ? (limitBottomLeftRange with { Y = float.MinValue }, limitTopRightRange with { Y = float.MaxValue }) : (limitBottomLeftRange, limitTopRightRange);

    /// <summary>Neither past the edge of the area nor in a prop.</summary>
    public bool CanStandAt(Vector2 place)
    {
        var (low, high) = Area;
        return (low == high || Vector2.Clamp(place, low, high) == place)
            && (MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone() is not { } floor || floor.footing.Walk(place, place, BodyRadius, low, high) == place);
    }

    public void DisableMove() => stop = true;

    public void EnableMove() => stop = false;

    public void MovePlayer()
    {
        if (disableMove.value || stop)
        {
            return;
        }
        nextStep = Position + moveVec * (moveSpeedMultiplier * stats[StatType.MoveSpeed].Modify(0) * Time.Step * Time.Scale);
        bool clampX = false, clampY = false;
        switch (stageType)
        {
            case MapType.open when isBossSpawning && centerCircle == Vector2.Zero:
            case MapType.square:
            case MapType.kiln5:
                clampX = clampY = true;
                break;
            case MapType.open when isBossSpawning:
                float distance = (Position2 - centerCircle).Length();
                if (distance > CircleRadius)
                {
                    nextStep = new Vector3(centerCircle + (nextStep.XY() - centerCircle) * (CircleRadius / distance), 0);
                }
                break;
            case MapType.vertical:
                clampX = true;
                clampY = isBossSpawning;
                break;
        }
        if (clampX)
        {
            nextStep.X = Math.Clamp(nextStep.X, limitBottomLeftRange.X, Math.Max(limitBottomLeftRange.X, limitTopRightRange.X));
        }
        if (clampY)
        {
            nextStep.Y = Math.Clamp(nextStep.Y, limitBottomLeftRange.Y, Math.Max(limitBottomLeftRange.Y, limitTopRightRange.Y));
        }
        if (MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone() is { } floor)
        {
            nextStep = new Vector3(floor.footing.Walk(Position2, nextStep.XY(), BodyRadius, limitBottomLeftRange, limitTopRightRange), nextStep.Z);
        }
        Position = nextStep;
    }

    public void UpdateSprite()
    {
        if (disableAnimation.value)
        {
            return;
        }
        bool standing = moveVec == Vector3.Zero || disableMove.value;
        if (playerAnimator.Alive())
        {
            playerAnimator.Speed = mushroomBonus == MushroomFactor && standing ? 1.5f : 1;
        }
        bool blades = gun.Kind.IsBlade;
        Animate(standing ? blades ? "Atk2" : "Idle" : moveSpeedMultiplier >= 1 ? blades ? "Atk1" : "Run" : "Walk");
        if (!playerSprite.Alive())
        {
            Log.Once("error", "No sprite renderer on player");
            return;
        }
        if (moveVec.X != 0)
        {
            var scale = playerSprite.LocalScale;
            playerSprite.LocalScale = scale with { X = MathF.CopySign(scale.X, moveVec.X) };
        }
    }

    /// <summary>Once a change: a shot or a hit that plays meanwhile is not cut short.</summary>
    void Animate(string state)
    {
        if (state != animation)
        {
            animation = state;
            playerAnimator.OrNone()?.SetTrigger(state);
        }
    }

    /// <summary>Shows a state that the next step may change again.</summary>
    public void PlayOnce(string state)
    {
        animation = "";
        playerAnimator.OrNone()?.Play(state);
    }

    public void PlayWalkAnim() => Animate(gun.Kind.IsBlade ? "Atk1" : "Run");

    /// <summary>Moves a point half a unit inside the edges that it has crossed.</summary>
    public Vector2 ClampInsideAreaLimit(float x, float y)
    {
        var (low, high) = Area;
        if (MapBeginConfigure.Instance.OrNone() is { } floor)
        {
            (low, high) = (floor.LimitBottomLeft, floor.LimitTopRight);
        }
        else if (stageType == MapType.open && !isBossSpawning)
        {
            return new Vector2(x, y); // open ground has no edges but a fence
        }
        else if (low == high)
        {
            var away = new Vector2(x, y) - centerCircle;
            return centerCircle + (away.Length() > CircleRadius ? away.Unit() * (CircleRadius - 0.5f) : away);
        }
        return new Vector2(
            x < low.X ? low.X + 0.5f : x > high.X ? high.X - 0.5f : x,
            y < low.Y ? low.Y + 0.5f : y > high.Y ? high.Y - 0.5f : y);
    }

    public void ShowCheckpointReached()
    {
        checkPointReached.OrNone()?.SetActive(true);
        this.StartDelayMethod(2, () => checkPointReached.OrNone()?.SetActive(false));
    }

    // ---- revival ----

    /// <summary>Gives back all that the death took, and clears the air.</summary>
    public void OnRevival(float hpRevive)
    {
        playerCollider.TakeBackDeath();
        playerHealth.HPChange(hpRevive);
        ChangeState<IdleState>();
        GameTimer.SharedInstance.OrNone()?.GoOn();
        PauseController.SharedInstance.OrNone()?.UnPause();
        this.ShowOn("Revive", new Vector2(0, 1.2f), 1.5f, attached: false);
        Protect(1); // some of those around him burst when they die
        using (var enemies = Arena.Tagged(Tags.Enemy))
        {
            foreach (var enemy in enemies)
            {
                enemy.Get<Health>()?.HPChange(-1);
            }
        }
        ClearEnemyShots();
    }

    public static void ClearEnemyShots()
    {
        using var shots = Arena.Tagged(Tags.EnemyShot);
        foreach (var shot in shots)
        {
            if (shot.Get<Projectile>() is { hitTag: Tags.Player } flying)
            {
                flying.enemySkill = null; // or it would burst into new ones
                shot.SetActive(false);
            }
        }
    }

    /// <summary>Nothing hurts him, everybody keeps away, and one sees it.</summary>
    public void Protect(float seconds, bool inRealTime = false)
    {
        protections++;
        ShowProtection();
        playerHealth.isInvincible.Flip();
        if (inRealTime)
        {
            this.StartDelayMethodRealTime(seconds, End);
        }
        else
        {
            this.StartDelayMethod(seconds, End);
        }

        void End()
        {
            protections--;
            ShowProtection();
            playerHealth.isInvincible.UnFlip();
        }
    }

    void ShowProtection()
    {
        shield.OrNone()?.SetActive(protections > 0);
        Arena.Enemies?.playerRepel = protections > 0;
    }

    // ---- magnets ----

    public void ShowVFXMagnet() => this.ShowOn("VFXMagnet", Vector2.Zero, 2);

    public void CollectAllPickup(Action? onComplete) => Magnetise(onComplete, static pickup => pickup.typePickUp switch
    {
        CrateType.Magnet or CrateType.Bomb or CrateType.ChiliPepper => null,
        CrateType.Meat or CrateType.ChestSkill => 1.5f,
        _ => 0,
    });

    /// <param name="delay">Seconds before a pickup takes off; none leaves it where it is.</param>
    internal void Magnetise(Action? onComplete, Func<Pickup, float?> delay)
    {
        int flying = 1;
        using (var found = Arena.Tagged(Tags.Pickup))
        {
            foreach (var o in found)
            {
                if (o.Get<Pickup>() is not { } pickup || delay(pickup) is not { } seconds)
                {
                    continue;
                }
                flying++;
                if (seconds == 0)
                {
                    Fetch(pickup);
                }
                else
                {
                    this.StartDelayMethod(seconds, () => Fetch(pickup));
                }
            }
        }
        Arrived();

        void Fetch(Pickup pickup)
        {
            if (pickup.Alive() && pickup.Object.ActiveInHierarchy)
            {
                pickup.OnPickup(pickupRange, true, Arrived);
            }
            else
            {
                Arrived();
            }
        }

        void Arrived()
        {
            if (--flying == 0)
            {
                onComplete?.Invoke();
            }
        }
    }

    // ---- traps ----

    public void StartReduceHealth(float interval, float dameValue)
    {
        detectTrap++;
        if (reduceHealth is not { IsRunning: true })
        {
            reduceHealth = StartRoutine(ReduceHealth(interval, dameValue));
        }
    }

    public void StopReduceHealth()
    {
        if (reduceHealth is null)
        {
            return;
        }
        detectTrap--;
        Log.Trace($"Trap: {detectTrap}");
        if (detectTrap <= 0)
        {
            detectTrap = 0;
            reduceHealth?.Stop();
            reduceHealth = null;
        }
    }

    IEnumerator ReduceHealth(float interval, float damage)
    {
        double rest = lastTimeReduceHp + interval - Time.Now;
        if (rest > 0)
        {
            yield return Wait.Seconds((float)rest);
        }
        while (playerHealth.HP > 0 && Object.ActiveSelf)
        {
            playerHealth.HPChange(-damage);
            playerCollider.SpawnHitBlood();
            Log.Trace(FormattableString.Invariant($"Reduce ({Time.Now}): {damage}"));
            lastTimeReduceHp = Time.Now;
            yield return Wait.Seconds(interval);
        }
    }

    // ---- mushroom ----

    public void ActiveMushroom()
    {
        if (mushroomBonus != 1)
        {
            return;
        }
        mushroomBonus = MushroomFactor;
        Grow(MushroomFactor, 0.1f, 0.15f);
        vfxMushroom.OrNone()?.SetActive(false);
        vfxMushroom.OrNone()?.SetActive(true);
        GameController.instance.OrNone()?.flashScreen.OrNone()?.Flash(1, 0.5f);
        this.ShowOn("Revive", new Vector2(0, 1.6f), 1.5f, 1.5f);
        Protect(1);
        foreach (var stat in grownStats)
        {
            stats[stat].mushroomBonus = MushroomFactor;
        }
        AudioManager.Instance.musicSource.Pitch = 1.1f;
        mushroom = StartRoutine(Extensions.Delay(MushroomSeconds, EndMushroom));
    }

    void EndMushroom()
    {
        mushroom?.Stop(); // it may end early, and the next one has its own time
        mushroomBonus = 1;
        Grow(1, 0.3f, 0);
        vfxMushroom.OrNone()?.SetActive(false);
        foreach (var stat in grownStats)
        {
            stats[stat].mushroomBonus = 1;
        }
        AudioManager.Instance.musicSource.Pitch = 1;
    }

    void Grow(float size, float seconds, float delay)
    {
        if (playerSprite.Alive())
        {
            Tweens.Cancel(playerSprite);
            Tweens.Scale(playerSprite, new Vector3(MathF.CopySign(size, playerSprite.LocalScale.X), size, size), seconds).SetDelay(delay);
        }
    }
}
