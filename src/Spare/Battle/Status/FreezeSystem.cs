/*
 * Holds enemies still for a time by stopping their AI and their figure's animation. Freeze either
 * starts a Freezing routine for a new victim or lengthens the entry of one already frozen. That
 * entry in _currentTargets is shared: the routine counts its duration down frame by frame, so a
 * later write to it prolongs the running freeze. OnStarted has to fill the pool before the ice
 * that Freezing hangs on a target can be had.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Freezes enemies. Bosses thaw ten times as fast.</summary>
public sealed class FreezeSystem : Component
{
    public const string InflictFreezeEvent = "FreezeSystem.InflictFreezeEvent";

    const int PooledIce = 100;

    sealed class FreezeTarget
    {
        public Victim victim;
        public float duration;
    }

    public static FreezeSystem SharedInstance { get; private set; } = null!;

    /// <summary>
    /// The static reference would outlive the scene; clearing it makes OrNone callers skip the call
    /// instead of reaching an old system.
    /// </summary>
    static FreezeSystem() => World.SceneEnded += () => SharedInstance = null!;

    public StatMod durationMod = new();
    public string freezeFXTemplate = "Effects/Freeze", freezeFXLargeTemplate = "Effects/FreezeLarge";

    readonly List<FreezeTarget> _currentTargets = [];

    public override void OnCreated() => SharedInstance = this;

    public override void OnStarted()
    {
        Templates.Add("Effects/Freeze", o => Ice(o, 1));
        Templates.Add("Effects/FreezeLarge", o => Ice(o, 2.5f));
        Arena.Pool?.AddObject("Freeze", freezeFXTemplate, PooledIce, true);
        Arena.Pool?.AddObject("FreezeLarge", freezeFXLargeTemplate, PooledIce / 10, true);
    }

    static void Ice(SceneObject o, float size)
    {
        var block = new SceneObject("Ice", o) { LocalScale = new Vector3(size) };
        block.Add(new SpriteRenderer("weapons/blackhole_shield", DrawLayer.Effect) { Color = new Color(0x9d, 0xe8, 0xff, 0xb0), Size = new Vector2(1.9f) });
    }

    /// <summary>A shorter freeze never cuts a longer one.</summary>
    public void Freeze(SceneObject target, float duration)
    {
        if (target.IsBoss())
        {
            duration /= 10;
        }
        if (Entry(target) is not { } frozen)
        {
            StartRoutine(Freezing(target, new FreezeTarget { victim = new Victim(target), duration = durationMod.Modify(duration) }));
        }
        else if (duration > frozen.duration)
        {
            // The new time replaces the rest and is not added to it: 3 s on top of 1 s left gives
            // 3 s put through durationMod, not 4.
            frozen.duration = durationMod.Modify(duration);
        }
    }

    public bool IsFrozen(SceneObject target) => Entry(target) is not null;

    FreezeTarget? Entry(SceneObject target) => _currentTargets.Find(entry => entry.victim.Is(target));

    IEnumerator Freezing(SceneObject target, FreezeTarget entry)
    {
        // Listed before the notification goes out, so a listener asking IsFrozen gets true.
        _currentTargets.Add(entry);
        var ai = target.Get<AIComponent>();
        var figure = target.GetInChildren<FigureRenderer>();
        Still(true);
        this.PostNotification(InflictFreezeEvent, target);
        var ice = StatusEffects.Hang(target.IsBoss() ? "FreezeLarge" : "Freeze", target);
        // Duration is read anew each frame, and the victim's death ends the wait early.
        while (entry.duration > 0 && entry.victim.Lives)
        {
            yield return null;
            entry.duration -= Time.Delta;
        }
        // Must come before the IsFrozen check, which would otherwise find this very entry and
        // leave the target still.
        _currentTargets.Remove(entry);
        if (!IsFrozen(target)) // somebody else in this body may have been frozen meanwhile
        {
            Still(false);
        }
        ice.Park();

        void Still(bool on)
        {
            if (ai.Alive())
            {
                ai.frozen = on;
            }
            if (figure.Alive())
            {
                figure.Speed = on ? 0 : 1;
            }
        }
    }
}

public static class BurnSystemExtras
{
    /// <summary>How long a bleeding still lasts.</summary>
    public static void AddDurationBurnCR(this BurnSystem system, SceneObject target, float duration) => system.Entry(target)?.duration = duration;
}
