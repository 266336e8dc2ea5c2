namespace AshBastion.Game;

/// <summary>A shot that misses ends in a spark at the wall, and does not fly on over the land behind it.</summary>
public sealed class EndsAtWall : Component
{
    const float Depth = 0.6f;       // of the wall, in world units

    public override void PhysicsTick()
    {
        if (MapBeginConfigure.Instance.OrNone() is { } floor && floor.LimitBottomLeft != floor.LimitTopRight
            && Vector2.Clamp(Position2, floor.LimitBottomLeft - new Vector2(Depth), floor.LimitTopRight + new Vector2(Depth)) is var wall && wall != Position2)
        {
            Arena.Spawn(StatusTemplates.HitSpark, wall);
            Object.SetActive(false);
        }
    }
}
