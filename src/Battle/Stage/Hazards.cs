namespace AshBastion.Game;

/// <summary>Hurts the player once a second while he stands in it.</summary>
public sealed class Trap : Component
{
    public float dame = 1;

    public override void OnActivated() => dame = (SelectedMap.Stage?.stageAtkMultiplier ?? 1) * 25;

    public override void OnContact(Collider other)
    {
        if (other.Tag == "Player")
        {
            other.Get<PlayerController>()?.StartReduceHealth(1, dame);
        }
    }

    public override void OnContactExit(Collider other)
    {
        if (other.Tag == "Player")
        {
            other.Get<PlayerController>()?.StopReduceHealth();
        }
    }
}

/// <summary>A pit: who walks straight into it gets no further, only back out.</summary>
[RunOrder(Tick = 75)]
public sealed class TrenchCollider : Component
{
    public float radius = 0.7f;
    public string hitTag = "Enemy";
    public readonly List<MoveComponent2D> listMovement = [];

    public override void OnContact(Collider other)
    {
        if (other.Tag == hitTag && other.Get<MoveComponent2D>() is { } mover && !listMovement.Contains(mover))
        {
            listMovement.Add(mover);
        }
    }

    public override void OnContactExit(Collider other)
    {
        if (other.Get<MoveComponent2D>() is { } mover && listMovement.Remove(mover))
        {
            mover.manualMove = true;
        }
    }

    /// <summary>Runs after the steering, which says anew each step who moves a body.</summary>
    public override void PhysicsTick()
    {
        foreach (var mover in listMovement)
        {
            if (mover.manualMove && InBound(mover.NextStep))
            {
                mover.manualMove = false;
            }
        }
    }

    public bool InBound(Vector2 point) => (point - Position2).Length() <= radius;
}
