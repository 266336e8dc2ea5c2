namespace AshBastion.Game;

/// <summary>Knows where the map ends for a shot, and what stands in its way.</summary>
[RunOrder(Tick = 105)]
public sealed class ProjectileLimit : Component
{
    const int DefaultLayers = 1;
    const float Margin = 0.5f;

    public Projectile? projectile;

    /// <summary>Obstacles reflect instead of stopping.</summary>
    public bool enableBounce;

    public bool ignoreObstacle;

    /// <summary>Enemy skills whose shots vanish outside the limits, and not by time.</summary>
    public List<int> idSkillDisable = [];

    public readonly EventList impactLimitRange = new();

    /// <summary>How far ahead an obstacle is seen.</summary>
    public float distanceDetectBlock = 0.5f;

    public string topEdgeTag = "TopEdge", bottomEdgeTag = "BottomEdge", rightEdgeTag = "RightEdge", leftEdgeTag = "LeftEdge";

    PlayerController? player;

    /// <summary>On open ground without a fence only time can end it.</summary>
    public bool EndsAtLimits => player is { } arena && (arena.limitBottomLeftRange != arena.limitTopRightRange || arena.centerCircle != Vector2.Zero)
        && projectile?.enemySkill is { } skill && idSkillDisable.Contains(skill.id);

    public override void OnStarted()
    {
        projectile ??= Get<Projectile>();
        player = Arena.Player;
        impactLimitRange.Clear();
        impactLimitRange.Add(DisableBulletSkill);
    }

    public override void PhysicsTick()
    {
        if (!player.Alive() || projectile is null)
        {
            return;
        }
        // Many shots stay upright or spin: what matters is where they fly. Those that are lobbed fly over everything.
        var (p, ahead) = (Position2, projectile.vector);
        if (Vector2.Dot(ahead, Outside(player, p)) > 0) // who stands at the edge shoots in from beyond it
        {
            impactLimitRange.Invoke();
        }
        if (ignoreObstacle || ahead == Vector2.Zero)
        {
            return;
        }
        if (Physics.Raycast(p, ahead, distanceDetectBlock, DefaultLayers) is not { } hit)
        {
            projectile.currentEdgeImpact = ImpactEdgeLimit.None;
            return;
        }
        if (!enableBounce && hit.Collider.Tag == Tags.ShotObstacle)
        {
            Object.SetActive(false);
            return;
        }
        string name = hit.Collider.Object.Name;
        projectile.ReflectBlock(
            name == topEdgeTag ? ImpactEdgeLimit.Top :
            name == bottomEdgeTag ? ImpactEdgeLimit.Bottom :
            name == rightEdgeTag ? ImpactEdgeLimit.Right :
            name == leftEdgeTag ? ImpactEdgeLimit.Left : ImpactEdgeLimit.None);
    }

    /// <summary>The way from the arena to a place beyond its edge; zero for all others.</summary>
    static Vector2 Outside(PlayerController arena, Vector2 place)
    {
        var (low, high) = (arena.limitBottomLeftRange, arena.limitTopRightRange);
        if (low != high)
        {
            return place - Vector2.Clamp(place, low - new Vector2(Margin), high + new Vector2(Margin));
        }
        var fromCentre = place - arena.centerCircle; // a round fence sets no limits
        return arena.centerCircle != Vector2.Zero && fromCentre.Length() > PlayerController.CircleRadius + Margin ? fromCentre : Vector2.Zero;
    }

    /// <summary>The map ends at its walls, and where it has none at the edge of the view. A lane has walls at its sides.</summary>
    public ImpactEdgeLimit DetectLimit()
    {
        var map = SelectedMap.Stage?.stageType ?? MapType.open;
        var (at, view) = (Position2, Edges.View(Position2));
        if (map == MapType.open || (player ??= Arena.Player) is not { } limits)
        {
            return view.Y < 0 ? ImpactEdgeLimit.Bottom
                : view.Y > 1 ? ImpactEdgeLimit.Top
                : view.X < 0 ? ImpactEdgeLimit.Left
                : view.X > 1 ? ImpactEdgeLimit.Right : ImpactEdgeLimit.None;
        }
        var (low, high) = (limits.limitBottomLeftRange, limits.limitTopRightRange);
        return map == MapType.vertical
            ? Edges.Beyond(new Vector2(at.X, view.Y), new Vector2(low.X, 0), new Vector2(high.X, 1))
            : Edges.Beyond(at, low, high);
    }

    void DisableBulletSkill()
    {
        if (EndsAtLimits)
        {
            Arena.Spawn(StatusTemplates.HitSpark, Position2);
            Object.SetActive(false);
        }
    }
}
