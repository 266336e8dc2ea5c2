namespace AshBastion.Game;

/// <summary>Pushes back what comes into reach of a projectile or an orbiting weapon, away from the player.</summary>
public sealed class Knockback : Component
{
    static readonly List<SceneObject> found = [];

    static Knockback() => World.SceneEnded += () => found.Clear();

    /// <summary>Part of the tag of what is pushed.</summary>
    public string hitTag = "Enemy";

    /// <summary>Tenths of a second that a push lasts.</summary>
    public float knockbackForce;
    public float radiusTrigger = 0.9f;

    /// <summary>Set by shots that push by themselves.</summary>
    public bool byPassKnockBack;

    /// <summary>Pushed already and still in reach.</summary>
    public readonly List<SceneObject> objectPusheds = new(16);

    public override void OnCreated() => byPassKnockBack = false;

    public override void OnActivated() => objectPusheds.Clear();

    public override void PhysicsTick()
    {
        if (byPassKnockBack || AIController.SharedInstance.OrNone() is not { } enemies)
        {
            return;
        }
        float reach = Math.Abs(Object.LocalScale.X) * radiusTrigger;
        enemies.GetArenaAI(Position2, reach, false, found);
        objectPusheds.KeepOnly(found);
        var player = enemies.followTransform.Position2;
        foreach (var target in found)
        {
            if (objectPusheds.Contains(target))
            {
                if (target.Get<MoveComponent2D>() is { } again && (again.timeReloadKnockBack += Time.Step) > 1)
                {
                    again.timeReloadKnockBack = 0;
                    objectPusheds.Remove(target);
                }
            }
            else if (target.Tag.Contains(hitTag) && target.Get<MoveComponent2D>() is { knockbackImmune: false } body)
            {
                Push(body, (target.Position2 - player).Unit(), knockbackForce);
                objectPusheds.Add(target);
            }
        }
    }

    /// <summary>A push grows with the speed of the one that is pushed. Who has no force of his own to give stands firm.</summary>
    public static void Push(MoveComponent2D body, Vector2 away, float force)
    {
        if (body.knockbackForce <= 0)
        {
            return;
        }
        float before = body.timeKnockback;
        if (before <= 0)
        {
            float speed = body._vector.Length() * body.knockbackForce;
            body.vector = away * (speed * 2);
            body.vectorBeforeKnockback = away * speed;
        }
        if (force * 0.1f > before)
        {
            body.timeReloadKnockBack = 0;
            body.timeKnockback = body.timeBefore = force * 0.1f;
        }
    }
}
