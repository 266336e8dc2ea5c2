using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

public enum Ease
{
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, OutQuart, InQuint, OutQuint, InSine, OutSine, InOutSine,
    InCirc, OutCirc, InExpo, OutExpo, InBack, OutBack, InOutBack, OutElastic, OutBounce,
}

public static class Eases
{
    public static float At(this Ease ease, float t)
    {
        const float Pull = 1.70158f;
        switch (ease)
        {
            case Ease.InQuad: return t * t;
            case Ease.OutQuad: return 1 - (1 - t) * (1 - t);
            case Ease.InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
            case Ease.InCubic: return t * t * t;
            case Ease.OutCubic: return 1 - MathF.Pow(1 - t, 3);
            case Ease.InOutCubic: return t < 0.5f ? 4 * t * t * t : 1 - 4 * MathF.Pow(1 - t, 3);
            case Ease.OutQuart: return 1 - MathF.Pow(1 - t, 4);
            case Ease.InQuint: return MathF.Pow(t, 5);
            case Ease.OutQuint: return 1 - MathF.Pow(1 - t, 5);
            case Ease.InSine: return 1 - MathF.Cos(t * MathF.PI / 2);
            case Ease.OutSine: return MathF.Sin(t * MathF.PI / 2);
            case Ease.InOutSine: return (1 - MathF.Cos(t * MathF.PI)) / 2;
            case Ease.InCirc: return 1 - MathF.Sqrt(1 - t * t);
            case Ease.OutCirc: return MathF.Sqrt(1 - (t - 1) * (t - 1));
            case Ease.InExpo: return t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10);
            case Ease.OutExpo: return t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t);
            case Ease.InBack: return (Pull + 1) * t * t * t - Pull * t * t;
            case Ease.OutBack: return 1 + (Pull + 1) * MathF.Pow(t - 1, 3) + Pull * (t - 1) * (t - 1);
            case Ease.InOutBack:
                const float Both = Pull * 1.525f;
                return t < 0.5f
                    ? 2 * t * (2 * t) * ((Both + 1) * 2 * t - Both) / 2
                    : ((2 * t - 2) * (2 * t - 2) * ((Both + 1) * (2 * t - 2) + Both) + 2) / 2;
            case Ease.OutElastic:
                return t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, -10 * t) * MathF.Sin((10 * t - 0.75f) * (2 * MathF.PI / 3)) + 1;
            case Ease.OutBounce:
                const float N = 7.5625f, D = 2.75f;
                return t < 1 / D ? N * t * t
                    : t < 2 / D ? N * (t -= 1.5f / D) * t + 0.75f
                    : t < 2.5f / D ? N * (t -= 2.25f / D) * t + 0.9375f
                    : N * (t -= 2.625f / D) * t + 0.984375f;
            default: return t;
        }
    }
}

/// <summary>
/// A running change of a value. The start value is taken when it starts to run, after its delay.
/// Ends without a word when its target is destroyed.
/// </summary>
public sealed class Tween
{
    internal SceneObject? target;
    internal Action<float>? apply;
    internal Action? begin;
    internal float duration, delay, played;
    internal int loops = 1;
    internal bool unscaled, pingPong, begun, inSequence;
    internal long since;
    internal Func<float, float>? curve;
    internal List<(float At, Tween Step)>? steps;
    internal float length;
    Ease ease = Ease.OutQuad;
    Action? completed, started;
    Action<float>? updated;

    /// <summary>False once it ended or was cancelled.</summary>
    public bool IsRunning { get; internal set; } = true;

    public Tween SetEase(Ease value)
    {
        ease = value;
        return this;
    }

    /// <summary>An own curve over 0 to 1; it may overshoot.</summary>
    public Tween SetEase(Func<float, float> value)
    {
        curve = value;
        return this;
    }

    public Tween SetDelay(float seconds)
    {
        delay = seconds;
        return this;
    }

    public Tween SetUnscaled(bool value = true)
    {
        unscaled = value;
        return this;
    }

    /// <summary>Plays so many times, -1 for ever; with <paramref name="backAndForth"/> every second time backwards.</summary>
    public Tween SetLoops(int count, bool backAndForth = false)
    {
        (loops, pingPong) = (count, backAndForth);
        return this;
    }

    public Tween OnStart(Action action)
    {
        started += action;
        return this;
    }

    /// <summary>Called after each change with the eased progress.</summary>
    public Tween OnUpdate(Action<float> action)
    {
        updated += action;
        return this;
    }

    public Tween OnComplete(Action action)
    {
        completed += action;
        return this;
    }

    /// <summary>Ends it where it stands; its completion does not run.</summary>
    public void Cancel() => IsRunning = false;

    // ---- sequences ----

    /// <summary>Adds a step after all others.</summary>
    public Tween Append(Tween step) => Insert(length, step);

    /// <summary>Adds a step that begins together with the one before.</summary>
    public Tween Join(Tween step) => Insert(steps is { Count: > 0 } ? steps[^1].At : 0, step);

    public Tween Insert(float at, Tween step)
    {
        step.inSequence = true;
        (steps ??= []).Add((at, step));
        length = Math.Max(length, at + step.delay + step.Length);
        return this;
    }

    public Tween AppendInterval(float seconds)
    {
        length += seconds;
        return this;
    }

    public Tween AppendCallback(Action action) => Append(Tweens.Call(0, action));

    float Length => steps is not null ? length : duration * Math.Max(1, loops);

    /// <summary>Moves on by some seconds; false when it is over.</summary>
    internal bool Advance(float seconds)
    {
        if (!IsRunning || target is { IsDestroyed: true })
        {
            IsRunning = false;
            return false;
        }
        if (delay > 0)
        {
            delay -= seconds;
            if (delay > 1e-6f)
            {
                return true;
            }
            seconds = -delay;
            delay = 0;
        }
        if (!begun)
        {
            begun = true;
            begin?.Invoke();
            started?.Invoke();
        }
        played += seconds;
        if (steps is not null)
        {
            AdvanceSteps(seconds);
            if (!IsRunning || played < length - 1e-6f || steps.Any(static s => s.Step.IsRunning))
            {
                return IsRunning;
            }
        }
        else
        {
            float round = duration <= 0 ? loops < 0 ? 0 : loops : played / duration;
            bool over = loops >= 0 && round >= loops - 1e-5f;
            int whole = over ? loops - 1 : (int)round;
            float t = over ? 1 : round - whole;
            if (pingPong && (whole & 1) == 1)
            {
                t = 1 - t;
            }
            float eased = curve is not null ? curve(t) : ease.At(t);
            apply?.Invoke(eased);
            updated?.Invoke(eased);
            if (!over || !IsRunning)
            {
                return IsRunning;
            }
        }
        IsRunning = false;
        completed?.Invoke();
        return false;
    }

    void AdvanceSteps(float seconds)
    {
        // By index: a step's callback may append to the sequence.
        for (int i = 0; i < steps!.Count; i++)
        {
            var (at, step) = steps[i];
            if (step.IsRunning && played >= at - 1e-6f)
            {
                step.Advance(Math.Min(seconds, played - at));
            }
        }
    }
}

/// <summary>
/// Makes and runs tweens. Two tweens on one value both write, in the order in which they were started.
/// </summary>
public static class Tweens
{
    static readonly List<Tween> running = [];

    /// <summary>A number that runs from one value to another.</summary>
    public static Tween Value(SceneObject? target, float from, float to, float seconds, Action<float> apply) =>
        Start(target, seconds, t => apply(from + (to - from) * t));

    public static Tween Value(SceneObject? target, Color from, Color to, float seconds, Action<Color> apply) =>
        Start(target, seconds, t => apply(Color.Lerp(from, to, t)));

    /// <summary>Like Value, with the start taken when it begins to run.</summary>
    public static Tween To(SceneObject? target, Func<float> get, float to, float seconds, Action<float> apply)
    {
        float from = 0;
        return Start(target, seconds, t => apply(from + (to - from) * t), () => from = get());
    }

    public static Tween Scale(SceneObject target, Vector3 to, float seconds)
    {
        var from = Vector3.One;
        return Start(target, seconds, t => target.LocalScale = Vector3.LerpPrecise(from, to, t), () => from = target.LocalScale);
    }

    public static Tween Scale(SceneObject target, float to, float seconds) => Scale(target, new Vector3(to), seconds);

    public static Tween ScaleX(SceneObject target, float to, float seconds) =>
        To(target, () => target.LocalScale.X, to, seconds, v => target.LocalScale = target.LocalScale with { X = v });

    public static Tween ScaleY(SceneObject target, float to, float seconds) =>
        To(target, () => target.LocalScale.Y, to, seconds, v => target.LocalScale = target.LocalScale with { Y = v });

    public static Tween MoveLocal(SceneObject target, Vector3 to, float seconds)
    {
        var from = Vector3.Zero;
        return Start(target, seconds, t => target.LocalPosition = Vector3.LerpPrecise(from, to, t), () => from = target.LocalPosition);
    }

    public static Tween MoveLocalX(SceneObject target, float to, float seconds) =>
        To(target, () => target.LocalPosition.X, to, seconds, v => target.LocalPosition = target.LocalPosition with { X = v });

    public static Tween MoveLocalY(SceneObject target, float to, float seconds) =>
        To(target, () => target.LocalPosition.Y, to, seconds, v => target.LocalPosition = target.LocalPosition with { Y = v });

    public static Tween Move(SceneObject target, Vector3 to, float seconds)
    {
        var from = Vector3.Zero;
        return Start(target, seconds, t => target.Position = Vector3.LerpPrecise(from, to, t), () => from = target.Position);
    }

    /// <summary>Turns to an angle in degrees.</summary>
    public static Tween Rotate(SceneObject target, float to, float seconds) =>
        To(target, () => target.LocalRotation, to, seconds, v => target.LocalRotation = v);

    /// <summary>Calls an action after some time.</summary>
    public static Tween Call(float seconds, Action action, SceneObject? target = null) =>
        Start(target, 0, null, null, true).SetDelay(seconds).OnComplete(action);

    /// <summary>An empty sequence: append and join steps to it.</summary>
    public static Tween Sequence(SceneObject? target = null)
    {
        var sequence = Start(target, 0, null, null, true);
        sequence.steps = [];
        return sequence;
    }

    static Tween Start(SceneObject? target, float seconds, Action<float>? apply, Action? begin = null, bool quiet = false)
    {
        var tween = new Tween { target = target, apply = apply, begin = begin, duration = seconds, since = Time.Frame };
        if (seconds <= 0 && !quiet)
        {
            begin?.Invoke();
            apply?.Invoke(1); // no time: the value stands at once, not one frame later
        }
        if (target is not null)
        {
            target.tweens++;
        }
        running.Add(tween);
        return tween;
    }

    public static bool IsTweening(SceneObject target) =>
        target.tweens > 0 && running.Exists(t => t.IsRunning && ReferenceEquals(t.target, target));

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
                running[i].IsRunning = false;
            }
        }
    }

    public static int Count => running.Count;

    internal static void Run()
    {
        int count = running.Count;
        for (int i = 0; i < count; i++)
        {
            var t = running[i];
            if (t.inSequence || !t.IsRunning)
            {
                continue;
            }
            float seconds = t.unscaled ? Time.UnscaledDelta : Time.Delta;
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
            }
            else if (t.target is not null)
            {
                t.target.tweens--;
            }
        }
        running.RemoveRange(to, running.Count - to);
    }

    /// <summary>Ends the tweens that belong to no object, such as delayed calls of a scene that is gone.</summary>
    internal static void ClearWithoutTarget()
    {
        foreach (var t in running)
        {
            if (t.target is null)
            {
                t.IsRunning = false;
            }
        }
    }

    public static void Clear()
    {
        foreach (var t in running)
        {
            t.IsRunning = false;
            if (t.target is not null)
            {
                t.target.tweens = 0;
            }
        }
        running.Clear();
    }
}
