namespace AshBastion.Game;

/// <summary>Moves every registered body once a physics step, after the enemy controller has steered.</summary>
[RunOrder(Tick = 100)]
public sealed class MoveSystem2D : Component
{
    /// <summary>Every active body, in the order of activation; none outside a battle.</summary>
    public static List<MoveComponent2D>? moveComponents;

    public override void OnCreated() => moveComponents = [];

    public override void OnDestroyed() => moveComponents = null;

    public static void Register(MoveComponent2D m) => moveComponents?.Add(m);

    public static void UnRegister(MoveComponent2D m) => moveComponents?.Remove(m);

    public override void PhysicsTick()
    {
    }
}
