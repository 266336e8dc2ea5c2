/*
 * Burns enemies through one routine per victim, which hurts it at intervals until its time or its
 * life is over. Burn and WhipBurn first look in _currentTargets: a victim already there has its
 * entry changed, and only a new one with a Health gets a routine. The routine registers its entry
 * through Begin, reads it anew at each tick, and must finish through End, which drops the entry
 * and parks the flames. Victim keeps a burn from passing to the next fighter in a reused body.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Puts damage over time on enemies.</summary>
public sealed class BurnSystem : Component
{
    public const string InflictBurnEvent = "BurnSystem.InflictBurnEvent";

    const int PooledFlames = 100;
    const float BurnTick = 1, WhipTime = 1, WhipTick = 0.1f;     // seconds

    internal sealed class BurnTarget
    {
        public Victim victim;
        /// <summary>
        /// The sum of the burns still alight; Burning stops when it falls to zero.
        /// </summary>
        public int damage;
        /// <summary>
        /// Seconds left of a bleeding. Burning does not read it, as its stacks time themselves.
        /// </summary>
        public float duration;
    }

    public static BurnSystem SharedInstance { get; private set; } = null!;

    static BurnSystem() => World.SceneEnded += () => SharedInstance = null!;

    public string burnFXTemplate = "Effects/Burn", burnFXOPTag = "Burn";

    /// <summary>Makes the damage of a tick from the burns that lie on a target.</summary>
    public StatMod burnDamageMultiplier = new();

    public StatMod burnDurationMultiplier = new();
    public float baseBurnDuration = 4;

    readonly List<BurnTarget> _currentTargets = [];

    /// <summary>
    /// The extra 0.1 lets the last tick find its burn still there: if the modifier leaves 4 as it
    /// is, the burn lasts 4.1 seconds and the tick at about 4 still counts.
    /// </summary>
    public float burnDuration => burnDurationMultiplier.Modify(baseBurnDuration) + 0.1f;

    public override void OnCreated() => SharedInstance = this;

    public override void OnStarted() => Arena.Pool?.AddObject(burnFXOPTag, burnFXTemplate, PooledFlames, true);

    /// <summary>Burns add up; each goes out in its own time.</summary>
    public void Burn(SceneObject target, int burnDamage)
    {
        if (target.Tag == Tags.Player)
        {
            return;
        }
        if (Entry(target) is { } burning)
        {
            AddStack(burning, burnDamage);
        }
        else if (HealthOf(target) is { } health)
        {
            StartRoutine(Burning(target, health, burnDamage));
        }
        this.PostNotification(InflictBurnEvent);
    }

    /// <summary>A bleeding of one second.</summary>
    public void WhipBurn(SceneObject target, int burnDamage)
    {
        if (target.Tag == Tags.Player)
        {
            return;
        }
        if (Entry(target) is { } burning)
        {
            // Starts the second anew but keeps the damage of the entry; burnDamage matters only
            // for a new one.
            burning.duration = WhipTime;
        }
        else if (HealthOf(target) is { } health)
        {
            StartRoutine(Bleeding(target, health, burnDamage));
        }
        this.PostNotification(InflictBurnEvent);
    }

    internal BurnTarget? Entry(SceneObject target)
    {
        foreach (var entry in _currentTargets)
        {
            if (entry.victim.Is(target))
            {
                return entry;
            }
        }
        return null;
    }

    static Health? HealthOf(SceneObject target)
    {
        var health = target.Get<Health>();
        if (health is null)
        {
            Log.Warning("No health attached to burn target: " + target.Name);
        }
        return health;
    }

    /// <summary>
    /// Each burn takes away just what it added. With 4.1 seconds each, 10 at second 0 and 5 at
    /// second 2 make 15 until 4.1, then 5 until 6.1. The duration is fixed when the burn is added.
    /// </summary>
    void AddStack(BurnTarget entry, int damage)
    {
        entry.damage += damage;
        this.StartDelayMethod(burnDuration, Once.With((entry, damage), static x => x.entry.damage -= x.damage));
    }

    IEnumerator Burning(SceneObject target, Health health, int damage)
    {
        var entry = new BurnTarget { victim = new Victim(target) };
        // Comes before the loop, which would end at once on a damage of zero.
        AddStack(entry, damage);
        var flames = Begin(entry, target);
        yield return null;
        float time = 0;
        while (entry.victim.Lives && entry.damage > 0)
        {
            for (; time < BurnTick && entry.victim.Lives; time += Time.Delta)
            {
                yield return null;
            }
            // Subtracting keeps the overshoot: with frames of 0.3 seconds the tick falls at 1.2,
            // and the 0.2 left over shortens the next wait.
            time -= BurnTick;
            if (entry.victim.Lives)
            {
                Hurt(health, entry); // also when the last fire went out meanwhile
            }
        }
        End(entry, flames);
    }

    IEnumerator Bleeding(SceneObject target, Health health, int damage)
    {
        var entry = new BurnTarget { victim = new Victim(target), damage = damage, duration = WhipTime };
        var flames = Begin(entry, target);
        yield return null;
        // Ten ticks of 0.1 use up the second. Repeated subtraction of floats may miss zero by a
        // hair, and the 0.001 keeps such a remainder from giving an eleventh tick.
        while (entry.victim.Lives && entry.damage > 0 && entry.duration > 0.001f)
        {
            yield return Wait.Seconds(WhipTick);
            if (entry.victim.Lives)
            {
                Hurt(health, entry);
            }
            entry.duration -= WhipTick;
        }
        End(entry, flames);
    }

    /// <summary>
    /// The multiplier is read at each tick, so a change reaches burns already running. Fractions
    /// are dropped after it: 7.8 hurts for 7.
    /// </summary>
    void Hurt(Health health, BurnTarget entry) => health.HPChange(-MathF.Floor(burnDamageMultiplier.Modify(entry.damage)));

    SceneObject? Begin(BurnTarget entry, SceneObject target)
    {
        _currentTargets.Add(entry);
        return StatusEffects.Hang(burnFXOPTag, target);
    }

    void End(BurnTarget entry, SceneObject? flames)
    {
        _currentTargets.Remove(entry);
        flames.Park();
    }
}

/// <summary>One life of a pooled fighter. Whoever wakes in the same body later is somebody else.</summary>
readonly struct Victim(SceneObject body)
{
    readonly AIComponent? ai = body.Get<AIComponent>();
    /// <summary>
    /// The number noted at the hit; a different one later means that the body has been given to
    /// another fighter. A body without AIComponent counts as the same throughout.
    /// </summary>
    readonly int life = body.Get<AIComponent>()?.lifeNumber ?? 0;

    public bool Lives => body.Alive() && body.ActiveInHierarchy && IsSame;

    bool IsSame => ai is null || ai.lifeNumber == life;

    /// <summary>Also after its death, as long as nobody else has the body.</summary>
    public bool Is(SceneObject other) => ReferenceEquals(body, other) && IsSame;
}

static class StatusEffects
{
    /// <summary>
    /// Gives null when there is no pool or it has nothing to lend; the burn then runs without
    /// flames.
    /// </summary>
    public static SceneObject? Hang(string tag, SceneObject target)
    {
        var effect = Arena.Pool?.GetPooledObject(tag);
        if (effect is not null)
        {
            effect.SetParent(target, false);
            effect.LocalPosition = Vector3.Zero;
            effect.SetActive(true);
        }
        return effect;
    }
}
