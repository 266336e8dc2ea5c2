/*
 * Fires on the ground that hurt whatever stands in them, once per interval. Each physics step adds
 * to a clock; when an interval is full, a player's fire burns the targets around it through
 * BurnAround, which TrailBurn shares, while an enemy's fire first checks whether it is quenched
 * and then hurts the player. SetValue gives the damage and the rhythm, and activation measures the
 * radius and decides the side from hitTag. AcidDeviceBurn only adds movement to this.
 */
namespace AshBastion.Game;

/// <summary>A pool of fire on the ground, the player's or an enemy's.</summary>
[RunOrder(Tick = 120)]
public class MolotovBurn : Component
{
    /// <summary>Seconds that a fire outlasts its time: the last burn falls on the end of that, and the screen would decide whether it comes.</summary>
    public const float Afterglow = 0.03f;

    const float BurstTime = 0.1f, BurstSize = 2.4f;
    const float FadeTime = 0.35f;
    const float PlayerRadius = 0.6f;

    /// <summary>Where the player stands fast, enemies' fire goes out.</summary>
    static readonly string[] quenching = ["MolotovExplosion", "AcidDeviceExplosion", "PF_TrailBurn", "BlackHole", "BlackHoleEvo"];

    /// <summary>The burst at the beginning.</summary>
    public SceneObject? explosive;

    /// <summary>
    /// Has to be set before activation, which derives isEnemySkill from it.
    /// </summary>
    public string hitTag = Tags.Enemy;
    public float damage, interval = 0.5f;

    /// <summary>Seconds before it fades.</summary>
    public float timeOpacity;

    public Color beginColor = Color.White, endColor = new(255, 255, 255, 0);
    public int IDForCalculateTotalDamage;
    public Color _color;

    /// <summary>Radius at scale 1.</summary>
    public float radiusTrigger = 0.5f;

    protected float time;
    public bool isEnemySkill;

    /// <summary>A boss's fire does not go out.</summary>
    public bool isBoss;

    /// <summary>Radius in the world.</summary>
    public float offsetDistance;

    /// <summary>Grows by half.</summary>
    public bool checkGadgetSkill;

    Tween? fade;
    /// <summary>
    /// Made once and kept, so that later fades need no new delegate.
    /// </summary>
    Action<Color>? paint;

    /// <summary>
    /// The picture is the second child; a fire with fewer children has none and skips colouring and
    /// fading.
    /// </summary>
    Drawable? Picture => Object.Children.Count > 1 ? Object.Children[1].Get<Drawable>() : null;

    public void SetValue(float dmg, float i, int idSkill)
    {
        damage = dmg;
        interval = i;
        IDForCalculateTotalDamage = idSkill;
        // A full clock makes the first physics step burn at once instead of after one interval.
        time = i;
    }

    public override void OnActivated()
    {
        if (explosive.Alive())
        {
            explosive.SetActive(true);
            explosive.LocalScale = Vector3.Zero;
            Tweens.Scale(explosive, BurstSize, BurstTime);
        }
        if (Picture is { } picture)
        {
            picture.Color = beginColor;
        }
        // Newer pools lie on top.
        GameController.numberMolotovBurn = (GameController.numberMolotovBurn + 1) % 101;
        // Z runs from 0 down to -1 in steps of 0.01, then begins again at 0.
        Position = Position with { Z = GameController.numberMolotovBurn * -0.01f };
        Measure();
        isEnemySkill = hitTag == Tags.Player;
        if (checkGadgetSkill)
        {
            // The scale is read when the delay ends, not at activation. Measuring on each update
            // lets the burning radius grow with the picture, for instance from 1 to 1.5.
            this.StartDelayMethod(0.1f, () => Tweens.Scale(Object, Object.LocalScale * 1.5f, 0.5f).OnUpdate(_ => Measure()));
        }
    }

    public override void OnDeactivated()
    {
        // A fade left running would go on painting this object after it has been put away or used
        // again.
        fade?.Cancel();
        fade = null;
    }

    /// <summary>
    /// The absolute value keeps the radius positive for a mirrored object. Apart from the gadget's
    /// growth it is taken only at activation, so the scale must be right by then.
    /// </summary>
    void Measure() => offsetDistance = radiusTrigger * Math.Abs(Object.WorldScale.X);

    /// <summary>Lets it fade after <see cref="timeOpacity"/>.</summary>
    public void ColorOpacity()
    {
        // Two fades at once would both set the colour, so the older one ends first.
        fade?.Cancel();
        if (Picture is { } picture)
        {
            picture.Color = beginColor;
            fade = Tweens.Value(Object, beginColor, endColor, FadeTime, paint ??= c => Picture!.Color = c).SetDelay(timeOpacity);
        }
    }

    public override void PhysicsTick()
    {
        time += Time.Step;
        if (time < interval || Arena.Player is not { } player)
        {
            return;
        }
        // Carries the surplus over, which keeps the average rhythm exact. At most one interval is
        // paid off in a step.
        time -= interval;
        if (!isEnemySkill)
        {
            BurnAround(this, hitTag, offsetDistance, damage, _color, IDForCalculateTotalDamage);
            return;
        }
        // Tested only when a burn is due; a quenched fire goes out without dealing that burn.
        if (!isBoss && IsQuenched())
        {
            Object.SetActive(false);
            return;
        }
        var health = player.playerHealth;
        // The player counts as a circle of 0.6: a fire of radius 1 reaches him while his centre is
        // less than 1.6 away.
        if (!health.isBurning && (player.Position2 - Position2).Length() < offsetDistance + PlayerRadius)
        {
            health.HPChange(-damage, _color);
            player.playerCollider.SpawnHitBlood();
        }
    }

    /// <summary>Of all the player's fires in which an enemy stands, one burns it in a step.</summary>
    internal static void BurnAround(Component fire, string hitTag, float radius, float damage, Color colour, int skill)
    {
        using var found = Arena.Around(fire.Position2, radius);
        foreach (var o in found)
        {
            // A health already marked as burning is passed over, neither hurt nor credited. Fences
            // burn whatever the hitTag.
            if ((o.Is(hitTag) || o.Tag == Tags.Fence) && o.Get<Health>() is { isBurning: false } health)
            {
                health.HPBurnChange(-damage, colour);
                if (skill != 0)
                {
                    // Credits the full damage for each target, so three enemies at 10 add 30 to
                    // the skill. Skill 0 keeps no account.
                    Arena.Credit(skill, damage);
                }
            }
        }
    }

    bool IsQuenched()
    {
        foreach (string tag in quenching)
        {
            if (Arena.Pool?.GetAllPooledObjects(tag) is not { } pool)
            {
                continue;
            }
            for (int i = 0; i < pool.Count; i++)
            {
                // Touching circles are enough: radii of 1.2 and 0.8 quench at any distance below
                // 2.
                if (pool[i].ActiveInHierarchy && (pool[i].Position2 - Position2).Length() < offsetDistance + RadiusOf(pool[i]))
                {
                    return true;
                }
            }
        }
        return false;
    }

    /// <summary>
    /// Takes the measured radius of a fire; anything else counts its world scale as its radius.
    /// </summary>
    static float RadiusOf(SceneObject o) =>
        o.Get<MolotovBurn>()?.offsetDistance ?? o.Get<TrailBurn>()?.offsetDistance ?? Math.Abs(o.WorldScale.X);
}

/// <summary>A pool that crawls after the player.</summary>
public sealed class AcidDeviceBurn : MolotovBurn
{
    public MoveComponent2D? _moveComponent2D;
    public float speedMoveToPlayer = 0.2f;

    public override void FrameTick()
    {
        if (Arena.Player is { } player && (_moveComponent2D ??= Get<MoveComponent2D>()) is { } move)
        {
            // The direction is renewed each frame, so the pool turns with the player. Without a
            // player the last vector stays.
            move.vector = (player.Position2 - Position2).Unit() * speedMoveToPlayer;
        }
    }
}

/// <summary>One piece of the player's trail of fire.</summary>
[RunOrder(Tick = 120)]
public sealed class TrailBurn : Component
{
    public string hitTag = Tags.Enemy;
    public float damage, interval = 0.1f;
    public float radiusTrigger = 0.5f;
    public float offsetDistance;
    float time;

    public void SetValue(float dmg, float i)
    {
        damage = dmg;
        interval = i;
        // As with the larger fires, a full clock lets the piece burn in its first step.
        time = i;
    }

    public override void OnActivated() => offsetDistance = radiusTrigger * Math.Abs(Object.WorldScale.X);

    public override void PhysicsTick()
    {
        time += Time.Step;
        if (time >= interval)
        {
            time -= interval;
            // The 0 means that the trail's damage is credited to no skill.
            MolotovBurn.BurnAround(this, hitTag, offsetDistance, damage, default, 0);
        }
    }
}
