namespace AshBastion.Game;

/// <summary>A shot that misses ends in a spark at the wall, and does not fly on over the land behind it.</summary>
public sealed class EndsAtWall : Component
{
    const float Depth = 0.6f;       // of the wall, in world units

    Projectile? shot;

    public override void OnActivated() => shot ??= Get<Projectile>();

    public override void PhysicsTick()
    {
        // What bounces comes back.
        if (shot is null or { IsMultiBounce: true } or { BackToBoss: true } or { followerPlayer: true }
            || Get<ReflectBullet>() is { eIsBounce: true } || Walls() is not var (low, high))
        {
            return;
        }
        var wall = Vector2.Clamp(Position2, low, high);
        if (wall != Position2 && Vector2.Dot(shot.Heading, Position2 - wall) > 0)
        {
            Arena.Spawn(StatusTemplates.HitSpark, wall);
            Object.SetActive(false);
        }
    }

    /// <summary>The ground between the walls; none where it is open.</summary>
    internal static (Vector2 Low, Vector2 High)? Walls()
    {
        if (MapBeginConfigure.Instance.OrNone() is { } floor)
        {
            return floor.LimitBottomLeft == floor.LimitTopRight ? null : (floor.LimitBottomLeft - new Vector2(Depth), floor.LimitTopRight + new Vector2(Depth));
        }
        if (Arena.Player is not { stageType: MapType.vertical or MapType.square } player)
        {
            return null;
        }
        var (low, high) = (player.limitBottomLeftRange - new Vector2(Depth), player.limitTopRightRange + new Vector2(Depth));
        return player.stageType == MapType.square ? (low, high) : (low with { Y = float.MinValue }, high with { Y = float.MaxValue }); // a lane without an end
    }
}
