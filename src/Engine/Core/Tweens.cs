/*
 * Changes values over time: numbers, colours and the transforms of scene objects. The methods of
 * Tweens take a Motion from the spare ones, fill it and list it, and return a Tween, a handle that
 * sets options or builds sequences until the Motion's Life moves on. Run advances each listed
 * Motion, which counts down its delay, takes its start value, then shows the eased value or drives
 * the steps of a sequence. Cancelling and ending only lower IsRunning; Run afterwards removes
 * ended entries, keeps the object's count of tweens right and puts the Motions back for use again.
 */
using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Each name needs its line in Eases.At; Motion.Begin chooses OutQuad where nothing else is set.
/// </summary>
public enum Ease
{
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutQuart, InQuint, OutQuint, InSine, OutSine, InOutSine,
    InCirc, OutCirc, InExpo, OutExpo, InBack, OutBack, InOutBack, OutElastic, OutBounce,
}

public static class Eases
{
    /// <summary>
    /// Pull sets how far the Back curves overshoot: OutBack peaks at about 1.1 near t = 0.58 before
    /// it settles at 1. Both is the stronger pull for InOutBack, whose two halves meet at 0.5.
    /// </summary>
    const float Pull = 1.70158f, Both = Pull * 1.525f;

#pragma warning disable CS8524 // Only numbers without a name are left out: a new ease without its line does not compile.
    /// <summary>
    /// Expects t from 0 to 1; beyond 1 the Circ curves would take the root of a negative number.
    /// The Expo and Elastic curves only come near their ends, as 2 to the power of -10 is not 0, so
    /// those ends are given exactly. Back and Elastic results leave the range 0 to 1 on the way.
    /// </summary>
    public static float At(this Ease ease, float t) => ease switch
    {
        Ease.Linear => t,
        Ease.InQuad => t * t,
        Ease.OutQuad => 1 - (1 - t) * (1 - t),
        Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.InCubic => t * t * t,
        Ease.OutCubic => 1 - MathF.Pow(1 - t, 3),
        Ease.InOutCubic => t < 0.5f ? 4 * t * t * t : 1 - 4 * MathF.Pow(1 - t, 3),
        Ease.OutQuart => 1 - MathF.Pow(1 - t, 4),
        Ease.InQuint => MathF.Pow(t, 5),
        Ease.OutQuint => 1 - MathF.Pow(1 - t, 5),
        Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
        Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
        Ease.InCirc => 1 - MathF.Sqrt(1 - t * t),
        Ease.OutCirc => MathF.Sqrt(1 - (t - 1) * (t - 1)),
        Ease.InExpo => t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10),
        Ease.OutExpo => t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t),
        Ease.InBack => (Pull + 1) * t * t * t - Pull * t * t,
        Ease.OutBack => 1 + (Pull + 1) * MathF.Pow(t - 1, 3) + Pull * (t - 1) * (t - 1),
        Ease.InOutBack => t < 0.5f
            ? 2 * t * (2 * t) * ((Both + 1) * 2 * t - Both) / 2
            : ((2 * t - 2) * (2 * t - 2) * ((Both + 1) * (2 * t - 2) + Both) + 2) / 2,
        Ease.OutElastic => t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, -10 * t) * MathF.Sin((10 * t - 0.75f) * (2 * MathF.PI / 3)) + 1,
        Ease.OutBounce => Bounce(t),
    };
#pragma warning restore CS8524

    /// <summary>
    /// Four parabolas that meet at 1. N is D squared, so the first reaches 1 at t = 1 / D; the
    /// later ones dip to 0.75, 0.9375 and 0.984375.
    /// </summary>
    static float Bounce(float t)
    {
        const float N = 7.5625f, D = 2.75f;
        // The assignment inside the product moves t to the middle of its arc before the second
        // factor reads it, so the product is a square.
        return t < 1 / D ? N * t * t
            : t < 2 / D ? N * (t -= 1.5f / D) * t + 0.75f
            : t < 2.5f / D ? N * (t -= 2.25f / D) * t + 0.9375f
            : N * (t -= 2.625f / D) * t + 0.984375f;
    }
}

/// <summary>
/// A running change of a value. The start value is taken when it starts to run, after its delay.
/// Ends without a word when its target is destroyed. This is only its handle: what runs is used again for the next one,
/// because a battle begins hundreds a second.
/// </summary>
public readonly struct Tween
{
    readonly Motion? motion;
    readonly int life;

    internal Tween(Motion motion) => (this.motion, life) = (motion, motion.Life);

    /// <summary>
    /// Null for a default handle and for one whose Motion has been put back. The setters below then
    /// do nothing, so a late call cannot change the tween that uses the Motion now.
    /// </summary>
    internal Motion? Motion => motion is { } m && m.Life == life ? m : null;

    /// <summary>False once it ended or was cancelled.</summary>
    public bool IsRunning => Motion is { IsRunning: true };

    public Tween SetEase(Ease value)
    {
        Motion?.ease = value;
        return this;
    }

    /// <summary>An own curve over 0 to 1; it may overshoot.</summary>
    public Tween SetEase(Func<float, float> value)
    {
        Motion?.curve = value;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        // Tweens are listed when they are made, but advance only in Run, so options chained right
        // after the making count from the first frame.
        Motion?.delay = seconds;
        return this;
    }

    public Tween SetUnscaled(bool value = true)
    {
        Motion?.unscaled = value;
        return this;
    }

    /// <summary>Plays so many times, -1 for ever; with <paramref name="backAndForth"/> every second time backwards.</summary>
    public Tween SetLoops(int count, bool backAndForth = false)
    {
        if (Motion is { } m)
        {
            (m.loops, m.pingPong) = (count, backAndForth);
        }
        return this;
    }

    public Tween OnStart(Action action)
    {
        // Adds to the callbacks already there, as OnUpdate and OnComplete do; a second call does
        // not replace the first.
        Motion?.started += action;
        return this;
    }

    /// <summary>Called after each change with the eased progress.</summary>
    public Tween OnUpdate(Action<float> action)
    {
        Motion?.updated += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        Motion?.completed += action;
        return this;
    }

    /// <summary>Ends it where it stands; its completion does not run.</summary>
    public void Cancel() => Motion?.IsRunning = false;

    // ---- sequences ----

    /// <summary>Adds a step after all others.</summary>
    public Tween Append(Tween step) => Insert(Motion?.length ?? 0, step);

    /// <summary>Adds a step that begins together with the one before.</summary>
    public Tween Join(Tween step) => Insert(Motion is { steps: { Count: > 0 } steps } ? steps[^1].At : 0, step);

    public Tween Insert(float at, Tween step)
    {
        if (Motion is { } m && step.Motion is { } part)
        {
            // The mark makes Tweens.Run leave the step alone and drop it from its list; from then
            // on only the sequence advances it, with the sequence's time, so the step's own
            // unscaled setting has no effect.
            part.inSequence = m.isSequence = true;
            m.steps.Add((at, part));
            // Delay and length are read now, so set a step's delay and loops before adding it.
            // After a step of 0.3, appending one of 0.2 with a delay of 0.1 gives 0.3 + 0.1 + 0.2
            // = 0.6.
            m.length = Math.Max(m.length, at + part.delay + part.Length);
        }
        return this;
    }

    public Tween AppendInterval(float seconds)
    {
        // No step is needed for a pause: the next Append starts at the longer length, and RunSteps
        // does not end the sequence before it.
        Motion?.length += seconds;
        return this;
    }

    public Tween AppendCallback(Action action) => Append(Tweens.Call(0, action));
}

/// <summary>What a tween changes.</summary>
enum MotionKind : byte { Nothing, Number, Followed, Color, Scale, ScaleX, ScaleY, Local, LocalX, LocalY, Place, Rotation }

/// <summary>The tween itself. Where it stands and what it changes are plain fields: functions that remember them would be garbage.</summary>
sealed class Motion
{
    public SceneObject? target;
    public MotionKind kind;
    /// <summary>
    /// Kinds that change a single number use only X of both, also ScaleY and LocalY.
    /// </summary>
    public Vector3 from, to;
    public Color fromColor, toColor;
    public Func<float>? get;
    public Action<float>? set;
    public Action<Color>? setColor;
    /// <summary>
    /// duration is one round, delay is what is left of the wait, and length is used by sequences
    /// only.
    /// </summary>
    public float duration, delay, length;
    /// <summary>
    /// Seconds since the delay was over, through all rounds.
    /// </summary>
    public double played;       // one without end may go on for days
    public int loops;
    public bool unscaled, pingPong, begun, inSequence, isSequence;
    public Func<float, float>? curve;
    public readonly List<(float At, Motion Step)> steps = [];
    public Ease ease;
    public Action? completed, started;
    public Action<float>? updated;

    /// <summary>Grows with every end: older handles mean nothing then.</summary>
    public int Life { get; private set; }

    public bool IsRunning { get; set; }

    /// <summary>
    /// A tween without end counts as one round here, so what is appended after it in a sequence
    /// still gets a finite place.
    /// </summary>
    public float Length => isSequence ? length : duration * Math.Max(1, loops);

    /// <summary>
    /// Sets the defaults for a new use. Start and end values are left to the maker or to TakeStart,
    /// and callbacks and steps were already cleared by End.
    /// </summary>
    public void Begin(SceneObject? newTarget, MotionKind newKind, float seconds)
    {
        (target, kind, duration, loops, ease, IsRunning) = (newTarget, newKind, seconds, 1, Ease.OutQuad, true);
        (delay, played, length) = (0, 0, 0);
        unscaled = pingPong = begun = inSequence = isSequence = false;
    }

    public void End()
    {
        // From here on every handle to this use is stale. The references are dropped as well, so
        // that a spare Motion keeps no object or closure alive.
        Life++;
        IsRunning = false;
        target = null;
        (get, set, setColor, curve) = (null, null, null, null);
        (completed, started, updated) = (null, null, null);
        steps.Clear();
    }

    public void TakeStart()
    {
        // Number and Color have no case, since their start was given when they were made.
        switch (kind)
        {
            case MotionKind.Followed: from.X = get!(); break;
            case MotionKind.Scale: from = target!.LocalScale; break;
            case MotionKind.ScaleX: from.X = target!.LocalScale.X; break;
            case MotionKind.ScaleY: from.X = target!.LocalScale.Y; break;
            case MotionKind.Local: from = target!.LocalPosition; break;
            case MotionKind.LocalX: from.X = target!.LocalPosition.X; break;
            case MotionKind.LocalY: from.X = target!.LocalPosition.Y; break;
            case MotionKind.Place: from = target!.Position; break;
            case MotionKind.Rotation: from.X = target!.LocalRotation; break;
        }
    }

    public void Apply(float t)
    {
        // Not clamped, so that curves which overshoot carry the value past its end and back.
        // Color.Lerp does clamp, so colours stay between their two ends.
        float number = from.X + (to.X - from.X) * t;
        switch (kind)
        {
            case MotionKind.Number or MotionKind.Followed: set!(number); break;
            case MotionKind.Color: setColor!(Color.Lerp(fromColor, toColor, t)); break;
            case MotionKind.Scale: target!.LocalScale = Vector3.LerpPrecise(from, to, t); break;
            case MotionKind.ScaleX: target!.LocalScale = target.LocalScale with { X = number }; break;
            case MotionKind.ScaleY: target!.LocalScale = target.LocalScale with { Y = number }; break;
            case MotionKind.Local: target!.LocalPosition = Vector3.LerpPrecise(from, to, t); break;
            case MotionKind.LocalX: target!.LocalPosition = target.LocalPosition with { X = number }; break;
            case MotionKind.LocalY: target!.LocalPosition = target.LocalPosition with { Y = number }; break;
            case MotionKind.Place: target!.Position = Vector3.LerpPrecise(from, to, t); break;
            case MotionKind.Rotation: target!.LocalRotation = number; break;
        }
    }

    public void Advance(float seconds)
    {
        // A destroyed target ends the tween before anything touches it, and OnComplete does not
        // run.
        if (!IsRunning || target is { IsDestroyed: true })
        {
            IsRunning = false;
            return;
        }
        if (delay > 0)
        {
            delay -= seconds;
            if (delay > 1e-6f)
            {
                return;
            }
            // What the frame had beyond the delay is played at once. A delay of 0.05 with frames
            // of 0.02 leaves 0.03, then 0.01, and the third frame plays 0.01.
            seconds = -delay;
            delay = 0;
        }
        if (!begun)
        {
            begun = true;
            // Read before the callback, so what OnStart writes to the value does not become its
            // start.
            TakeStart();
            started?.Invoke();
        }
        played += Math.Max(0, seconds);     // rounding may begin it a hair early
        bool isOver = isSequence ? RunSteps(seconds) : Show();
        // Asked again because a setter or OnUpdate may have cancelled the tween just now;
        // OnComplete must not run then.
        if (isOver && IsRunning)
        {
            // Lowered first, so that OnComplete finds the tween ended. The Motion is put back only
            // later in Run, so a tween started in the callback cannot get this one.
            IsRunning = false;
            completed?.Invoke();
        }
    }

    /// <summary>Sets the value of this moment; true when it was the last.</summary>
    bool Show()
    {
        // Rounds played so far, with a fraction. Without a duration, a tween with an end counts as
        // through at once, and an endless one stays at the start of its first round.
        double round = duration <= 0 ? loops < 0 ? 0 : loops : played / duration;
        // The slack lets a last round that is short by rounding alone end in this frame.
        bool isOver = loops >= 0 && round >= loops - 1e-5f;
        int whole = isOver ? loops - 1 : (int)round;
        float t = isOver ? 1 : (float)(round - whole);
        // Odd rounds run backwards. With a duration of 0.5 and 0.8 played, round is 1.6, so whole
        // is 1 and t turns from 0.6 to 0.4. Two rounds in all therefore end at the start value,
        // three at the end value.
        if (pingPong && (whole & 1) == 1)
        {
            t = 1 - t;
        }
        float eased = curve is not null ? curve(t) : ease.At(t);
        Apply(eased);
        updated?.Invoke(eased);
        return isOver;
    }

    /// <summary>Moves on the steps that have begun; true when all have ended.</summary>
    bool RunSteps(float seconds)
    {
        // By index: a step's callback may append to the sequence.
        for (int i = 0; i < steps.Count; i++)
        {
            var (at, step) = steps[i];
            if (step.IsRunning && played >= at - 1e-6f)
            {
                // A step gets only the time since its own beginning. If it begins at 0.3 and a
                // frame of 0.02 brings played to 0.31, it gets 0.01.
                step.Advance(Math.Min(seconds, (float)(played - at)));
            }
        }
        // Both are needed: the length covers an interval at the end, the steps cover one that runs
        // longer than was reckoned when it was added.
        return played >= length - 1e-6f && !steps.Exists(static s => s.Step.IsRunning);
    }
}

/// <summary>
/// Makes and runs tweens. Two tweens on one value both write, in the order in which they were started.
/// </summary>
public static class Tweens
{
    /// <summary>
    /// running holds the tweens in the order of their start, ended ones included until Run clears
    /// them out; over is used only within Run.
    /// </summary>
    static readonly List<Motion> running = [], over = [];
    static readonly Stack<Motion> spare = new();

    /// <summary>A number that runs from one value to another.</summary>
    public static Tween Value(SceneObject? target, float from, float to, float seconds, Action<float> apply)
    {
        var m = Take(target, MotionKind.Number, seconds);
        (m.from.X, m.to.X, m.set) = (from, to, apply);
        return Start(m);
    }

    public static Tween Value(SceneObject? target, Color from, Color to, float seconds, Action<Color> apply)
    {
        var m = Take(target, MotionKind.Color, seconds);
        (m.fromColor, m.toColor, m.setColor) = (from, to, apply);
        return Start(m);
    }

    /// <summary>Like Value, with the start taken when it begins to run.</summary>
    public static Tween To(SceneObject? target, Func<float> get, float to, float seconds, Action<float> apply)
    {
        var m = Take(target, MotionKind.Followed, seconds);
        (m.get, m.to.X, m.set) = (get, to, apply);
        return Start(m);
    }

    public static Tween Scale(SceneObject target, Vector3 to, float seconds) => Change(target, MotionKind.Scale, to, seconds);

    public static Tween Scale(SceneObject target, float to, float seconds) => Scale(target, new Vector3(to), seconds);

    public static Tween ScaleX(SceneObject target, float to, float seconds) => Change(target, MotionKind.ScaleX, new Vector3(to), seconds);

    public static Tween ScaleY(SceneObject target, float to, float seconds) => Change(target, MotionKind.ScaleY, new Vector3(to), seconds);

    public static Tween MoveLocal(SceneObject target, Vector3 to, float seconds) => Change(target, MotionKind.Local, to, seconds);

    public static Tween MoveLocalX(SceneObject target, float to, float seconds) => Change(target, MotionKind.LocalX, new Vector3(to), seconds);

    public static Tween MoveLocalY(SceneObject target, float to, float seconds) => Change(target, MotionKind.LocalY, new Vector3(to), seconds);

    public static Tween Move(SceneObject target, Vector3 to, float seconds) => Change(target, MotionKind.Place, to, seconds);

    /// <summary>Turns to an angle in degrees.</summary>
    public static Tween Rotate(SceneObject target, float to, float seconds) => Change(target, MotionKind.Rotation, new Vector3(to), seconds);

    /// <summary>Calls an action after some time.</summary>
    public static Tween Call(float seconds, Action action, SceneObject? target = null) =>
        Start(Take(target, MotionKind.Nothing, 0)).SetDelay(seconds).OnComplete(action);

    /// <summary>An empty sequence: append and join steps to it.</summary>
    public static Tween Sequence(SceneObject? target = null)
    {
        // Marked at once, so that even an empty sequence goes through RunSteps; with length 0 it
        // completes in the next Run. Add its steps before that.
        var m = Take(target, MotionKind.Nothing, 0);
        m.isSequence = true;
        return Start(m);
    }

    static Tween Change(SceneObject target, MotionKind kind, Vector3 to, float seconds)
    {
        var m = Take(target, kind, seconds);
        m.to = to;
        return Start(m);
    }

    static Motion Take(SceneObject? target, MotionKind kind, float seconds)
    {
        var m = spare.Count > 0 ? spare.Pop() : new Motion();
        m.Begin(target, kind, seconds);
        return m;
    }

    static Tween Start(Motion m)
    {
        // Nothing is left out because delayed calls and sequences also have no duration, but no
        // value to set. The tween is listed all the same, so its callbacks still come in Run.
        if (m.duration <= 0 && m.kind != MotionKind.Nothing)
        {
            m.TakeStart();
            m.Apply(1); // no time: the value stands at once, not one frame later
        }
        if (m.target is { } target)
        {
            // Counts the object's entries in the list, which lets Cancel and IsTweening return
            // early for objects that have none.
            target.tweens++;
        }
        running.Add(m);
        return new Tween(m);
    }

    public static bool IsTweening(SceneObject target)
    {
        for (int i = 0; target.tweens > 0 && i < running.Count; i++)
        {
            // The count also includes ended entries that Run has not removed yet, so each one's
            // flag is asked too.
            if (running[i].IsRunning && ReferenceEquals(running[i].target, target))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Ends all tweens of an object; no completion runs.</summary>
    public static void Cancel(SceneObject target)
    {
        if (target.tweens == 0)
        {
            return;
        }
        for (int i = 0; i < running.Count; i++)
        {
            if (ReferenceEquals(running[i].target, target))
            {
                // The entry and the count stay until Run removes them, so this can be called from
                // a tween's own callback.
                running[i].IsRunning = false;
            }
        }
    }

    internal static void Run()
    {
        // Tweens started by callbacks wait for the next Run; otherwise they would play a whole
        // frame in which they did not exist.
        int count = running.Count;
        for (int i = 0; i < count; i++)
        {
            var t = running[i];
            if (t.inSequence || !t.IsRunning)
            {
                continue;
            }
            float seconds = t.unscaled ? Time.UnscaledDelta : Time.Delta;
            // At scale 0 scaled tweens are passed over altogether: they do not begin, and OnUpdate
            // is not called with an unchanged value.
            if (!t.unscaled && Time.Scale == 0)
            {
                continue;
            }
            try
            {
                t.Advance(seconds);
            }
            catch (Exception e) when (!World.ThrowErrors)
            {
                Log.Error($"Tween of {t.target}: {e}");
                // An error in a step arrives here through its sequence, so it ends the whole
                // sequence.
                t.IsRunning = false;
            }
        }
        int to = 0;
        for (int i = 0; i < running.Count; i++)
        {
            var t = running[i];
            if (t.IsRunning && !t.inSequence)
            {
                running[to++] = t;
                continue;
            }
            if (t.target is { } target)
            {
                // Also for steps that now belong to a sequence: once they leave the list, Cancel
                // and IsTweening no longer find them.
                target.tweens--;
            }
            if (!t.inSequence)
            {
                // Steps are not added, because their sequence puts them back. It waits until the
                // loop is done, as End clears a step's target, and an entry further on still needs
                // it to lower the count.
                over.Add(t);
            }
        }
        running.RemoveRange(to, running.Count - to);
        // Only now: a step can still have stood in the list when its sequence ended.
        foreach (var t in over)
        {
            PutBack(t);
        }
        over.Clear();
    }

    static void PutBack(Motion m)
    {
        // Steps go first, as End empties the list that leads to them; sequences within sequences
        // are followed down.
        foreach (var (_, step) in m.steps)
        {
            PutBack(step);
        }
        m.End();
        spare.Push(m);
    }

    /// <summary>Ends the tweens that belong to no object, such as delayed calls of a scene that is gone.</summary>
    internal static void ClearWithoutTarget()
    {
        foreach (var t in running)
        {
            if (t.target is null)
            {
                // Only marked; the next Run puts them back in the usual way.
                t.IsRunning = false;
            }
        }
    }

    public static void Clear()
    {
        foreach (var t in running)
        {
            // Handles can outlive the emptied list. Life does not grow here, so this flag is what
            // tells them that the tween has ended.
            t.IsRunning = false;
            if (t.target is not null)
            {
                t.target.tweens = 0;
            }
        }
        running.Clear();
    }
}
