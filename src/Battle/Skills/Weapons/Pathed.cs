namespace AshBastion.Game;

/// <summary>Flies out and comes back past its thrower. A gadget lets the player catch it.</summary>
public sealed class BoomerangProjectile : Projectile
{
    const string Ghost = "BoomerangProjectile_PF_Ghost";
    const float TimeBackward = 4;       // seconds
    const float CatchableAfter = 0.5f;

    public Vector2 flight;
    public float distanceForward = 8, distanceBackward = 24;
    public float defaultTimeForward = 0.5f;

    /// <summary>Who threw it.</summary>
    public SkillAttackingSummon? skillAttackingSummon;

    SceneObject? trailObj;
    Vector2 from;
    float flown;        // seconds
    bool wasNear;

    public override Vector2 Heading => flown < defaultTimeForward ? Vector2.Zero : -flight;

    public override void OnActivated()
    {
        base.OnActivated();
        wasNear = true; // it begins in the player's hand
    }

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        distanceForward = recipe.projectileSpeed;
        distanceBackward = recipe.projectileSpeed2 * TimeBackward / defaultTimeForward;
        SetLifeTime(recipe.lifeTimeDuration);
        SetVector(direction.Unit());
    }

    public void SetVector(Vector2 u)
    {
        (flight, from, flown) = (u, Position2, 0);
        vector = Vector2.Zero; // it flies by its own clock

        HideGhost();
        trailObj = ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(Ghost);
        if (trailObj is { } ghost)
        {
            ghost.Position = Position;
            ghost.LocalScale = Object.LocalScale;
            ghost.SetActive(true);
        }
    }

    /// <summary>Moves in the steps in which it strikes: moved with the frames it missed some on a slow machine.</summary>
    void Fly()
    {
        flown += Time.Step;
        Position2 = Way(distanceForward);
        trailObj.OrNone()?.Position2 = Way(distanceForward * 0.9f);
    }

    Vector2 Way(float outwards)
    {
        float back = (flown - defaultTimeForward) / TimeBackward;
        return from + flight * (back < 0 ? outwards * Ease.OutQuad.At(flown / defaultTimeForward) : float.Lerp(outwards, -distanceBackward, Ease.InQuad.At(Math.Min(1, back))));
    }

    void HideGhost()
    {
        trailObj.OrNone()?.SetActive(false);
        trailObj = null;
    }

    public override void PhysicsTick()
    {
        Fly();
        if (isGadgetSkill && flown >= CatchableAfter)
        {
            float reach = radiusTrigger * Math.Abs(Object.WorldScale.X) + 0.2f;
            bool near = Vector2.DistanceSquared(AIController.SharedInstance!.Player.playerHealth.Position2, Position2) < reach * reach;
            if (near && !wasNear)
            {
                Object.SetActive(false);
                skillAttackingSummon.OrNone()?.ShotPickSkill();
                return;
            }
            wasNear = near;
        }
        base.PhysicsTick();
    }

    public override void OnDeactivated()
    {
        base.OnDeactivated();
        HideGhost();
    }
}

/// <summary>Spirals outwards, faster and faster.</summary>
public sealed class WingbladeProjectile : Projectile
{
    public float circleSpeed = 4;           // degrees a second
    public float circleSize = 1;            // units a second
    public float circleGrowSpeed = 0.01f;   // a physics step
    float angles;

    public override void OnActivated()
    {
        base.OnActivated();
        circleSize = 1;
    }

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        circleSpeed = recipe.projectileSpeed * 30;
        angles = 90 - direction.Angle();
        SetLifeTime(recipe.lifeTimeDuration);
    }

    public override void PhysicsTick()
    {
        angles += Time.Step * circleSpeed;
        vector = Vec.FromAngle(angles) * circleSize;
        circleSize += circleGrowSpeed;
        base.PhysicsTick();
    }
}

/// <summary>Hunts one enemy after the other and strikes whoever it flies through.</summary>
public sealed class WhistlingArrowProjectile : Projectile
{
    public float acceleration;
    public float lerpTime = 1;
    public float timeForClearTriggedObjs = 0.2f;

    float seekDistanceX, seekDistanceY;
    SceneObject? _target;
    Vector2 heading = Vector2.UnitX;
    float countTimeForClearTriggedObjs;
    float mushroomBonus, ownSize;       // without the mushroom

    static PlayerController Player => AIController.SharedInstance!.Player;

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        acceleration = recipe.projectileSpeed;
        heading = direction.Unit();
        mushroomBonus = Player.mushroomBonus;
        ownSize = recipe.size / mushroomBonus;
    }

    public override void OnStarted()
    {
        GetNewTarget();
        if (Camera.Main.OrNone() is { } camera)
        {
            var corner = camera.ViewportToWorld(Vector2.Zero) - Player.Position2;
            (seekDistanceX, seekDistanceY) = (Math.Abs(corner.X) - 2, Math.Abs(corner.Y) - 2);
        }
    }

    public void GetNewTarget()
    {
        _target = EnemyFinder.GetRandomEnemy(Camera.Main.OrNone()?.Position2 ?? Player.Position2, new Vector2(seekDistanceX, seekDistanceY));
        if (_target is null)
        {
            CheckPositionOutOfCamera();
        }
    }

    public void CheckPositionOutOfCamera()
    {
        var away = Position2 - Player.Position2;
        if (Math.Abs(away.X) >= seekDistanceX + 4 || Math.Abs(away.Y) >= seekDistanceY + 4)
        {
            Position2 = Player.Position2;
            Get<TrailRenderer>()?.Clear();
        }
    }

    public override void PhysicsTick()
    {
        FollowMushroom();
        if (_target.OrNone() is { ActiveInHierarchy: true } target)
        {
            var way = target.Position2 - Position2;
            if (way.LengthSquared() < 1)
            {
                GetNewTarget();
            }
            // A little behind the enemy, so that it flies through and never stops inside one.
            var wanted = (way + heading * 2).Unit();
            heading = Vector2.Lerp(Object.Right, wanted, Math.Clamp(lerpTime, 0, 1)).Unit();
            vector = heading * acceleration;
            Object.Rotation = heading.Angle();
        }
        else
        {
            vector = heading * 0.01f;
            GetNewTarget();
        }
        countTimeForClearTriggedObjs += Time.Step;
        if (countTimeForClearTriggedObjs >= timeForClearTriggedObjs)
        {
            countTimeForClearTriggedObjs = 0;
            _triggedObjects.Clear();
        }
        base.PhysicsTick();
    }

    void FollowMushroom()
    {
        if (Player.mushroomBonus == mushroomBonus)
        {
            return;
        }
        mushroomBonus = Player.mushroomBonus;
        Tweens.Scale(Object, ownSize * mushroomBonus, 0.3f);
        AdjustDamage();
    }
}
