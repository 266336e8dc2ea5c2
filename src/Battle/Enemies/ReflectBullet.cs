namespace AshBastion.Game;

/// <summary>Lets an enemy shot bounce off the boss fence and the arena's walls, and brings some back to their boss.</summary>
public sealed class ReflectBullet : Component
{
    const float Beyond = 0.8f;

    public Vector3 directionStart;
    public float speed;
    public float radiusTrigger = 0.5f;
    public SceneObject? previousTrigger;
    public bool eIsBounce;
    public SceneObject? boss;

    /// <summary>On the vertical map, a shot that leaves above or below comes back instead of ending.</summary>
    public bool triggerFence = true;
    public bool bounceBack, followBoss;
    public Projectile projectileComponent = null!;

    public override void OnActivated()
    {
        previousTrigger = null;
        followBoss = false;
        triggerFence = true;
        projectileComponent ??= Get<Projectile>()!;
    }

    public override void PhysicsTick()
    {
        if (projectileComponent.piercing > 0)
        {
            BounceOffFence();
        }
        if (eIsBounce && Arena.Player is { } player)
        {
            BounceOffWalls(player);
        }
    }

    void BounceOffFence()
    {
        float reach = Math.Abs(Object.LocalScale.X) * radiusTrigger;
        if (Arena.Enemies?.GetClosestAI(Position2, reach, false) is { Tag: Tags.Fence } piece && piece != previousTrigger)
        {
            previousTrigger = piece;
            var away = piece.Position2 - Position2;
            Reflect(vertical: Math.Abs(away.Y) <= Math.Abs(away.X));
        }
    }

    /// <summary>Off a vertical wall, or off a horizontal one.</summary>
    void Reflect(bool vertical)
    {
        directionStart = vertical ? directionStart with { X = -directionStart.X } : directionStart with { Y = -directionStart.Y };
        projectileComponent.vector = directionStart.XY().Unit() * speed;
    }

    void BounceOffWalls(PlayerController player)
    {
        if (projectileComponent is { IsMultiBounce: true, amountBounce: < 1 })
        {
            ReturnToBoss();
            return;
        }
        var (low, high, at) = (player.limitBottomLeftRange, player.limitTopRightRange, Position2);
        bool right = at.X > high.X + Beyond, left = at.X < low.X - Beyond, below = at.Y < low.Y - Beyond, above = at.Y > high.Y + Beyond;
        switch (SelectedMap.Stage?.stageType)
        {
            case MapType.vertical when bounceBack && player.isBossSpawning:
                if (boss.Alive() && (right || left || below || above))
                {
                    TurnToBoss(right || left);
                }
                break;
            case MapType.vertical:
                if (right || left)
                {
                    Reflect(vertical: true);
                }
                if (player.isBossSpawning && (below || above))
                {
                    if (triggerFence)
                    {
                        Reflect(vertical: false);
                    }
                    else
                    {
                        Object.SetActive(false);
                    }
                }
                break;
            case MapType.square or MapType.kiln5:
                // Only while it flies outward: one step may not bring it back over the line.
                var v = directionStart;
                if (right && v.X > 0 || left && v.X < 0)
                {
                    Reflect(vertical: true);
                }
                else if (below && v.Y < 0 || above && v.Y > 0)
                {
                    Reflect(vertical: false);
                }
                break;
        }
    }

    void TurnToBoss(bool vertical)
    {
        var home = (boss!.Position2 - Position2).Unit();
        projectileComponent.SetLifeTime(100);
        if (projectileComponent is { IsMultiBounce: true, amountBounce: > 1 })
        {
            home = vertical ? new Vector2(-directionStart.X, directionStart.Y) : new Vector2(directionStart.X, -directionStart.Y);
        }
        projectileComponent.vector = home.Unit() * (speed * 1.3f);
        followBoss = true;
    }

    void ReturnToBoss()
    {
        if (boss.OrNone() is not { ActiveInHierarchy: true } home || (home.Position2 - Position2).Length() < 0.6f)
        {
            followBoss = false;
            Object.SetActive(false);
            return;
        }
        projectileComponent.vector = (home.Position2 - Position2).Unit() * (speed * 1.3f);
    }
}

/// <summary>Shows where a boss is about to go.</summary>
public sealed class ArrowSkillBoss : Component
{
    public Vector2 direction;

    public override void OnActivated()
    {
        Object.LocalScale = Vector3.Zero;
        Tweens.Scale(Object, new Vector3(1, 1, 0), 1);
        Turn();
    }

    public override void FrameTick() => Turn();

    void Turn()
    {
        if (Arena.Player is { } player)
        {
            direction = (player.Position2 + Looks.Underfoot.XY() - Position2).Unit();
        }
        Object.Rotation = direction.Angle() - 90;
    }
}
