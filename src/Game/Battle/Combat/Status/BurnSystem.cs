using System.Collections;

namespace AshBastion.Game;

/// <summary>Puts damage over time on enemies.</summary>
public sealed class BurnSystem : Component
{
    public const string InflictBurnEvent = "BurnSystem.InflictBurnEvent";

    const int PooledFlames = 100;
    const float WhipTime = 1, WhipTick = 0.1f;

    sealed class BurnTarget
    {
        public SceneObject target = null!;
        public int damage;
        public float duration;
    }

    public static BurnSystem SharedInstance = null!;

    public string burnFXTemplate = "Effects/Burn", burnFXOPTag = "Burn";

    /// <summary>Makes the damage of a tick from the burns that lie on a target.</summary>
    public StatMod burnDamageMultiplier = new();

    public StatMod burnDurationMultiplier = new();
    public float baseBurnDuration = 4;

    readonly List<BurnTarget> _currentTargets = [];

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
            burning.duration = WhipTime;
        }
        else if (HealthOf(target) is { } health)
        {
            StartRoutine(Bleeding(target, health, burnDamage));
        }
        this.PostNotification(InflictBurnEvent);
    }

    public bool IsBurning(SceneObject target) => Entry(target) is not null;

    BurnTarget? Entry(SceneObject target)
    {
        foreach (var entry in _currentTargets)
        {
            if (ReferenceEquals(entry.target, target))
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

    void AddStack(BurnTarget entry, int damage)
    {
        entry.damage += damage;
        this.StartDelayMethod(burnDuration, () => entry.damage -= damage);
    }

    IEnumerator Burning(SceneObject target, Health health, int damage)
    {
        var entry = new BurnTarget { target = target };
        AddStack(entry, damage);
        var flames = Begin(entry);
        yield return null;
        while (target.ActiveInHierarchy && entry.damage > 0)
        {
            yield return Wait.Seconds(1);
            Hurt(target, health, entry);
        }
        End(entry, flames);
    }

    IEnumerator Bleeding(SceneObject target, Health health, int damage)
    {
        var entry = new BurnTarget { target = target, damage = damage, duration = WhipTime };
        var flames = Begin(entry);
        yield return null;
        while (target.ActiveInHierarchy && entry.damage > 0 && entry.duration > 0.001f)
        {
            yield return Wait.Seconds(WhipTick);
            Hurt(target, health, entry);
            entry.duration -= WhipTick;
        }
        End(entry, flames);
    }

    /// <summary>A target that has died meanwhile is somebody else's body by now.</summary>
    void Hurt(SceneObject target, Health health, BurnTarget entry)
    {
        if (target.ActiveInHierarchy)
        {
            health.HPChange(-MathF.Floor(burnDamageMultiplier.Modify(entry.damage)));
        }
    }

    SceneObject? Begin(BurnTarget entry)
    {
        _currentTargets.Add(entry);
        return StatusEffects.Hang(burnFXOPTag, entry.target);
    }

    void End(BurnTarget entry, SceneObject? flames)
    {
        _currentTargets.Remove(entry);
        flames.Park();
    }
}

static class StatusEffects
{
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
