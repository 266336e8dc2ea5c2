namespace AshBastion.Game;

/// <summary>
/// Moves every registered body once a physics step, after the enemy controller has steered. Bodies whose
/// <see cref="MoveComponent2D.manualMove"/> is clear are walked by the crowd.
/// </summary>
[RunOrder(Tick = 100)]
public sealed class MoveSystem2D : Component
{
    /// <summary>Every active body, in the order of activation; none outside a battle.</summary>
    public static List<MoveComponent2D>? moveComponents { get; private set; }

    public override void OnCreated() => moveComponents = [];

    public override void OnDestroyed() => moveComponents = null;

    public static void Register(MoveComponent2D m) => moveComponents?.Add(m);

    public static void UnRegister(MoveComponent2D m) => moveComponents?.Remove(m);

    public override void PhysicsTick()
    {
        const float dt = Time.Step;
        for (int i = 0; i < moveComponents!.Count; i++)
        {
            var m = moveComponents[i];
            m.CheckBlackHoles();
            if (!m.manualMove || !m.Object.ActiveSelf)
            {
                continue;
            }
            m.vectorLastFrame = m._vector;
            if (m.drag != 0)
            {
                m._vector *= MathF.Exp(-m.drag * dt);
            }
            var step = m.vector * dt;
            var o = m.Object;
            if (step != Vector2.Zero)
            {
                o.Position = new Vector3(o.Position2 + step, 0);
            }
            if (m.rotateTowardsMove)
            {
                var vector = m.vector;
                o.Rotation = vector.Angle();
                float upright = Math.Abs(o.LocalScale.Y);
                o.LocalScale = new Vector3(o.LocalScale.X, vector.X < 0 ? -upright : upright, o.LocalScale.Z);
            }
        }
        Crowd.Step(dt);
    }
}
