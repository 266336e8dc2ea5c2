namespace AshBastion.Game;

/// <summary>The first blow of each firing cycle heals a little.</summary>
public sealed class KatanaProjectile : Projectile
{
    const float HealShare = 0.03f;

    public override void OnTriggerTarget(SceneObject target)
    {
        if (target.Is(hitTag) && Arena.Player is { gun.checkHealth: false } player)
        {
            player.gun.checkHealth = true;
            float share = player.stats[StatType.HealingEffect].Modify(0) * HealShare;
            player.playerHealth.HPChange((int)(share * player.playerHealth.maxHP));
        }
        base.OnTriggerTarget(target);
    }
}

/// <summary>A pellet that goes through nobody.</summary>
public sealed class ShotgunProjectile : Projectile
{
    public override void OnTriggerTarget(SceneObject target)
    {
        base.OnTriggerTarget(target);
        if (piercing < 0)
        {
            Object.SetActive(false);
        }
    }
}

/// <summary>The strike of a whip. Its lash is seen to the end of the swing, also when it can hurt nobody more.</summary>
public sealed class LashProjectile : Projectile
{
    bool spent;
    float held;
    Vector2 fromPlayer;

    protected override bool IsSpent => spent || base.IsSpent;

    public override void OnActivated()
    {
        base.OnActivated();
        spent = false;
        kb!.byPassKnockBack = true; // it pushes whom it strikes
    }

    /// <summary>It stays on whom it was meant for, also when the gunner turns to the next one meanwhile.</summary>
    public void Hold(Vector2 aim)
    {
        var player = Arena.Player!.Position2;
        held = Object.Rotation;
        Object.LocalPosition = Vector3.Zero;
        fromPlayer = aim.Unit() * (Position2 - player).Length();
        Keep();
    }

    /// <summary>It has few blows: they go to those in front.</summary>
    protected override void Strike(List<SceneObject> targets)
    {
        for (int i = 1; i < targets.Count; i++)
        {
            var target = targets[i];
            float away = Away(target);
            int at = i;
            for (; at > 0 && Away(targets[at - 1]) > away; at--)
            {
                targets[at] = targets[at - 1];
            }
            targets[at] = target;
        }
        base.Strike(targets);

        float Away(SceneObject o) => (o.Position2 - Position2).LengthSquared();
    }

    void Keep()
    {
        if (Arena.Player is { } player)
        {
            Object.Rotation = held;
            Position2 = player.Position2 + fromPlayer;
        }
    }

    public override void FrameTick()
    {
        Keep();
        base.FrameTick();
    }

    public override void PhysicsTick()
    {
        Keep();
        if (!spent)
        {
            base.PhysicsTick();
        }
    }

    protected override void End() => spent = true;

    public override void OnTriggerTarget(SceneObject target)
    {
        if (Arena.Player is { gun.Kind.Strands: true })
        {
            Arena.Spawn(LashStrand.Template, Position2)?.Get<LashStrand>()?.Strike(target.Position2);
        }
        base.OnTriggerTarget(target);
    }
}

/// <summary>A flying cut: it grows out of the swing and cuts enemy shots.</summary>
public sealed class LightBladeProjectile : Projectile
{
    const float GrowTime = 0.2f;
    float full;

    public override void SetSize(float size)
    {
        full = size;
        // Not zero: the shot's direction is read from the signs of its scale.
        Object.LocalScale = new Vector3(0.01f * size);
    }

    public override void OnActivated()
    {
        base.OnActivated();
        var scale = Object.LocalScale;
        Tweens.Scale(Object, new Vector3(full, MathF.CopySign(full, scale.Y), full), GrowTime);
    }

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(Tags.EnemyShot) && other.Object.Get<Projectile>() is null or { isDestroyable: true })
        {
            other.Object.SetActive(false);
        }
    }
}

/// <summary>Flies in a fixed arc, up and over to one side.</summary>
public sealed class BrickProjectile : Projectile
{
    public float p = -0.498f;
    public int k = 7;
    public bool isRightDirection = true;
    public float projectileSpeed = 5;
    public float min = -0.1f, max = -0.1f, divicde = 13;
    Vector3 basePos;
    Vector2 deltaPos;

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        basePos = position;
        deltaPos = Vector2.Zero;
        vector = Vector2.Zero;
        Object.Rotation = 0;
        p = Rng.Range(min, max) / 10;
        isRightDirection = Rng.Range(0, 2) == 0;
        float side = isRightDirection ? 1 : -1;
        Get<Spinning>()?.SetSpining(-30 * side);
        Object.LocalScale = new Vector3(recipe.size * side, recipe.size, recipe.size);
        projectileSpeed = recipe.projectileSpeed * MathF.Sqrt(Math.Abs(p) * 120) / divicde;
    }

    public override void PhysicsTick()
    {
        deltaPos.X += (isRightDirection ? 1 : -1) * Time.Step * projectileSpeed;
        float out_ = Math.Abs(deltaPos.X) - MathF.Sqrt(-4 * p * k);
        Position = basePos + new Vector3(deltaPos.X, out_ * out_ / (4 * p) + k, 0);
        base.PhysicsTick();
    }
}
