namespace AshBastion.Game;

/// <summary>The edges off which skill shots bounce: those of the view and those of the floor.</summary>
static class Edges
{
    public static Vector2 View(Vector2 world) => Camera.Main.OrNone()?.WorldToViewport(world) ?? new Vector2(0.5f);

    /// <summary>The side beyond which a point lies; one at a time.</summary>
    /// <param name="known">A side of the view that was dealt with already.</param>
    public static ImpactEdgeLimit Beyond(Vector2 view, ImpactEdgeLimit floor, ImpactEdgeLimit known = ImpactEdgeLimit.None) =>
        view.X < 0 && known != ImpactEdgeLimit.Left || floor == ImpactEdgeLimit.Left ? ImpactEdgeLimit.Left
        : view.X > 1 && known != ImpactEdgeLimit.Right || floor == ImpactEdgeLimit.Right ? ImpactEdgeLimit.Right
        : view.Y < 0 && known != ImpactEdgeLimit.Bottom || floor == ImpactEdgeLimit.Bottom ? ImpactEdgeLimit.Bottom
        : view.Y > 1 && known != ImpactEdgeLimit.Top || floor == ImpactEdgeLimit.Top ? ImpactEdgeLimit.Top
        : ImpactEdgeLimit.None;

    /// <summary>The side of a box beyond which a point lies; one at a time.</summary>
    public static ImpactEdgeLimit Beyond(Vector2 point, Vector2 low, Vector2 high) =>
        point.X < low.X ? ImpactEdgeLimit.Left
        : point.X > high.X ? ImpactEdgeLimit.Right
        : point.Y < low.Y ? ImpactEdgeLimit.Bottom
        : point.Y > high.Y ? ImpactEdgeLimit.Top
        : ImpactEdgeLimit.None;

    /// <summary>Turns what flies outwards back in; what flies inwards keeps its course and cannot stick to the edge.</summary>
    public static Vector2 TurnIn(Vector2 v, ImpactEdgeLimit edge) => edge switch
    {
        ImpactEdgeLimit.Left => v with { X = Math.Abs(v.X) },
        ImpactEdgeLimit.Right => v with { X = -Math.Abs(v.X) },
        ImpactEdgeLimit.Bottom => v with { Y = Math.Abs(v.Y) },
        ImpactEdgeLimit.Top => v with { Y = -Math.Abs(v.Y) },
        _ => v,
    };

    /// <summary>Turns a shot in. A wide window shows the ground beyond the view, too: a ripple tells there what it met.</summary>
    /// <returns>Whether it flew outwards.</returns>
    public static bool Turn(Projectile shot, ImpactEdgeLimit edge)
    {
        var turned = TurnIn(shot.vector, edge);
        if (turned == shot.vector)
        {
            return false;
        }
        bool isAside = turned.X != shot.vector.X;
        shot.vector = turned;
        if (isAside && Canvas.IsWide && View(shot.Position2) is { X: < 0 or > 1 } view && Camera.Main.OrNone() is { } camera)
        {
            Arena.Spawn(SkillTemplates.EdgeRipple, camera.ViewportToWorld(view with { X = Math.Clamp(view.X, 0, 1) }));
        }
        return true;
    }

    public static Vector2 Reflect(Vector2 v, Vector2 normal) => v - 2 * Vector2.Dot(v, normal) * normal;

    /// <summary>
    /// How discs and rockets leave an enemy: back or on, and somewhat to the side, at the same speed. That speed counts in the
    /// reflection, too: it keeps them near their line.
    /// </summary>
    public static Vector2 OffEnemy(SceneObject shot, Vector2 v) =>
        Reflect(shot.Right, v).Unit().Rotated(Rng.Range(-45, 45)) * v.Length();
}

/// <summary>Bounces off the view, the floor and the fence of a boss fight.</summary>
public abstract class ArenaBouncer : Projectile
{
    const float FenceRadius = 17.5f;
    const float FencePause = 0.1f;      // seconds until the round fence turns it again

    double fenceFreeAt;

    protected void Bounce()
    {
        Edges.Turn(this, Edges.Beyond(Edges.View(Position2), DetectLimitMap()));
        if (AIController.SharedInstance.OrNone()?.Player.OrNone() is not { isBossSpawning: true } player)
        {
            return;
        }
        var (low, high) = (player.limitBottomLeftRange, player.limitTopRightRange);
        if (low != high)
        {
            vector = Edges.TurnIn(vector, Edges.Beyond(Position2, low, high));
            return;
        }
        var toCentre = player.centerCircle - Position2; // a round fence sets no limits
        if (Time.Now >= fenceFreeAt && toCentre.LengthSquared() > FenceRadius * FenceRadius)
        {
            fenceFreeAt = Time.Now + FencePause;
            vector = Edges.Reflect(vector, toCentre.Unit());
        }
    }
}

/// <summary>A disc that breaks into smaller ones on the enemies that it hits.</summary>
public sealed class QuantumDiscProjectile : ArenaBouncer
{
    static readonly float[] Smallest = [1, 0.8f, 0.9f];     // of the picture's own size
    const float ArmedAfter = 0.1f;      // seconds: new discs must get away from the enemy that made them

    /// <summary>Evolution records of the generations that follow the first.</summary>
    public readonly List<int> evoIDQuantumDisc = [];

    /// <summary>Makes the ring of the next generation.</summary>
    public Shooter shooter = null!;

    public StateSprites? look;
    internal int countEvoID;
    double armedAt;
    bool spent;

    public override void OnActivated()
    {
        base.OnActivated();
        spent = false;
        armedAt = Time.Now + ArmedAfter;
    }

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        countEvoID = evoIDQuantumDisc.IndexOf(recipe.idSkill) + 1;
        SetLifeTime(recipe.lifeTimeDuration);
        if (look is not null)
        {
            // The last ones are small, but nobody should have to search for them.
            look.Play(UtilityGame.Whole(countEvoID));
            look.sprite.Object.LocalScale = new Vector3(Math.Max(1, Smallest[Math.Clamp(countEvoID, 0, 2)] / Math.Max(0.1f, recipe.size)));
        }
    }

    public override void FrameTick() => Bounce();

    /// <summary>A thrown disc does not forget whom it met before it was armed; one that an enemy made passes over him.</summary>
    protected override void Strike(List<SceneObject> targets)
    {
        if (countEvoID > 0 || Time.Now >= armedAt)
        {
            base.Strike(targets);
        }
    }

    public override void OnTriggerTarget(SceneObject target)
    {
        if (spent || Time.Now < armedAt || !target.Tag.Contains(hitTag, StringComparison.Ordinal))
        {
            return;
        }
        harm?.X(target, false);
        if (target.Tag == Tags.Fence)
        {
            return;
        }
        if (target.Get<Health>() is { isDead: true })
        {
            this.PostNotification(KillEvent, target);
        }
        this.PostNotification(ImpactEvent, target);
        if (piercing > 0)
        {
            piercing--;
            return;
        }
        GenerateNewWave();
        if (bounce == 0)
        {
            spent = true;
            Object.SetActive(false);
            return;
        }
        bounce--;
        vector = Edges.OffEnemy(Object, vector);
    }

    public void GenerateNewWave()
    {
        if (countEvoID >= evoIDQuantumDisc.Count || SkillGenerator.Instance.OrNone()?.GetEvolution(evoIDQuantumDisc[countEvoID]) is not { } skill)
        {
            return;
        }
        var recipe = GetProjectileRecipe(skill);
        if (isGadgetSkill)
        {
            skill.isGadgetSkill = true;
            recipe.damage *= 1.3f;
        }
        shooter.Shoot(recipe, Vector2.Zero, recipe.numOfProjectiles, 0, 0);
    }

    ProjectileRecipe GetProjectileRecipe(EvoSkill skill)
    {
        var recipe = Waves.Recipe(skill, "PF_QuantumDisc");
        recipe.bounce = skill.id == evoIDQuantumDisc[^1] ? 100 : 0;
        recipe.isGadgetSkill = skill.isGadgetSkill;
        return recipe;
    }
}

/// <summary>Shots that a skill's own shots or strikes make, from a record of their own.</summary>
static class Waves
{
    public static ProjectileRecipe Recipe(EvoSkill skill, string poolTag)
    {
        var stats = AIController.SharedInstance!.Player.stats;
        return new ProjectileRecipe
        {
            objectPoolTag = poolTag,
            damage = stats[StatType.BulletDamage].ModifyMultiplier(skill.damageMultiplier),
            projectileSpeed = stats[StatType.ProjectileSpeed].ModifyMultiplier(skill.projectilesFlightSpeed),
            size = stats[StatType.ProjectileSize].ModifyMultiplier(skill.bulletSize),
            areaSize = skill.areaSize,
            knockback = skill.knockback,
            piercing = skill.piercing,
            lifeTimeDuration = skill.duration,
            numOfProjectiles = skill.numberOfProjectiles,
            interval = skill.interval,
            originalData = skill,
            idSkill = skill.id,
        };
    }
}

/// <summary>A shield that pops out and bounces about.</summary>
public sealed class GuardShieldProjectile : ArenaBouncer
{
    const float Pop = 0.5f;     // seconds, at both ends of its life

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        Tweens.Cancel(Object);
        Object.LocalScale = Vector3.Zero;
        Tweens.Scale(Object, recipe.size, Pop).SetEase(Ease.OutBack).OnComplete(Once.With((shield: Object, rest: recipe.lifeTimeDuration - 2 * Pop), static x =>
            Tweens.Scale(x.shield, 0, Pop).SetDelay(x.rest)));
    }

    public override void FrameTick() => Bounce();
}

/// <summary>Bounces off the view, once a side in a row, and off the floor's limits.</summary>
public abstract class EdgeBouncer : Projectile
{
    ImpactEdgeLimit currentScreenEdge;

    public override void OnActivated()
    {
        base.OnActivated();
        currentScreenEdge = ImpactEdgeLimit.None;
    }

    public override void FrameTick()
    {
        var edge = Edges.Beyond(Edges.View(Position2), DetectLimitMap(), currentScreenEdge);
        if (edge == ImpactEdgeLimit.None)
        {
            return;
        }
        currentScreenEdge = edge;
        if (Edges.Turn(this, edge))
        {
            Object.Rotation = vector.Angle();
        }
    }
}

public sealed class DrillProjectile : EdgeBouncer;

public sealed class CaltropsProjectile : EdgeBouncer;

/// <summary>A pineapple that ricochets through the view. A gadget keeps it in a box round the player.</summary>
public sealed class PineappleProjectile : Projectile
{
    const float GadgetBox = 7, Margin = 0.05f;

    ImpactEdgeLimit currentScreenEdge;
    float mushroomBonus;
    Vector3 scale;      // without the mushroom

    public override void OnActivated()
    {
        base.OnActivated();
        currentScreenEdge = ImpactEdgeLimit.None;
        mushroomBonus = AIController.SharedInstance!.Player.mushroomBonus;
        scale = Object.LocalScale / mushroomBonus;
    }

    public override void FrameTick()
    {
        var player = AIController.SharedInstance!.Player;
        FollowMushroom(player);
        Object.Rotation -= 300 * Time.Delta;

        var edge = HitEdge(player);
        if (edge != ImpactEdgeLimit.None && edge != currentScreenEdge)
        {
            currentScreenEdge = edge;
            Edges.Turn(this, edge);
        }
        StayInBox(player);
    }

    void FollowMushroom(PlayerController player)
    {
        if (player.mushroomBonus == mushroomBonus)
        {
            return;
        }
        mushroomBonus = player.mushroomBonus;
        Tweens.Scale(Object, scale * mushroomBonus, 0.3f);
        AdjustDamage();
    }

    ImpactEdgeLimit HitEdge(PlayerController player)
    {
        var p = Position2;
        var floor = DetectLimitMap();
        if (floor == ImpactEdgeLimit.None && isGadgetSkill)
        {
            var d = p - player.Position2;
            floor = d.X <= -GadgetBox ? ImpactEdgeLimit.Left : d.X >= GadgetBox ? ImpactEdgeLimit.Right
                : d.Y <= -GadgetBox ? ImpactEdgeLimit.Bottom : d.Y >= GadgetBox ? ImpactEdgeLimit.Top : floor;
        }
        return Edges.Beyond(Edges.View(p), floor, currentScreenEdge);
    }

    /// <summary>The player may run away from it faster than it flies.</summary>
    void StayInBox(PlayerController player)
    {
        if (Camera.Main.OrNone() is not { } camera)
        {
            return;
        }
        var half = isGadgetSkill ? new Vector2(GadgetBox) : camera.ViewSize / 2;
        Vector2 low, high, floorLow = player.limitBottomLeftRange, floorHigh = player.limitTopRightRange;
        switch (SelectedMap.Stage?.stageType)
        {
            case MapType.square:
                low = new Vector2(Math.Max(floorLow.X, camera.Position2.X - half.X), floorLow.Y);
                high = new Vector2(Math.Min(floorHigh.X, camera.Position2.X + half.X), floorHigh.Y);
                break;
            case MapType.vertical:
                low = new Vector2(floorLow.X, player.Position2.Y - half.Y);
                high = new Vector2(floorHigh.X, player.Position2.Y + half.Y);
                break;
            case MapType.open:
                low = player.Position2 - half;
                high = player.Position2 + half;
                break;
            default:
                return;
        }
        var margin = new Vector2(Margin);
        Position2 = Vector2.Min(Vector2.Max(Position2, low + margin), high - margin);
    }
}
