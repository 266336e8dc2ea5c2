/*
 * Runs iterators as routines that spread over many frames. Routines.Start advances a new one at
 * once up to its first wait, and Run goes on with those whose wait is over, in one pass for
 * ordinary waits and another for the end of the frame. Advance copies what was yielded into the
 * routine's Running, where IsDue reads it. Stopping only lowers a flag; the end-of-frame pass
 * takes ended routines out of the list and keeps their Running for the next Start, while Life
 * keeps old handles from touching the new user.
 */
using System.Collections;

namespace AshBastion.Engine;

/// <summary>
/// What a routine yields: <c>yield return Wait.Seconds(1.5f);</c>. Null waits for the next frame, another IEnumerator
/// runs to its end first. One shared object carries the values, so that waiting makes no garbage: yield it at once,
/// never keep it.
/// </summary>
public sealed class Wait
{
    /// <summary>
    /// Frame has to stay first: End resets waiting to default, which must not look like a Scaled or
    /// Real wait when the next routine makes its first wait.
    /// </summary>
    internal enum Kind { Frame, Scaled, Real, EndOfFrame, Tween, Routine }

    static readonly Wait shared = new();

    internal Kind kind;
    internal float seconds;
    internal Tween tween;

    /// <summary>Scaled time; 0 still ends on a later frame.</summary>
    public static Wait Seconds(float seconds) => Set(Kind.Scaled, seconds);

    /// <summary>Time that no time scale touches.</summary>
    public static Wait RealSeconds(float seconds) => Set(Kind.Real, seconds);

    /// <summary>After all ticks of this frame.</summary>
    public static Wait EndOfFrame => Set(Kind.EndOfFrame);

    public static Wait For(Tween tween)
    {
        Set(Kind.Tween).tween = tween;
        return shared;
    }

    static Wait Set(Kind kind, float seconds = 0)
    {
        shared.kind = kind;
        shared.seconds = seconds;
        return shared;
    }
}

/// <summary>Handle of a routine.</summary>
public readonly struct Routine
{
    readonly Running? running;
    readonly int life;

    /// <summary>
    /// Remembers the Life of this use. Once End has raised it, the handle reads as ended, even
    /// while the same Running serves another routine.
    /// </summary>
    internal Routine(Running running) => (this.running, life) = (running, running.Life);

    public bool IsRunning => running is { IsRunning: true } && running.Life == life;

    public void Stop()
    {
        if (IsRunning)
        {
            // Only a mark: the list stays as it is, so a routine can stop itself or another in the
            // middle of a pass.
            running!.IsRunning = false;
        }
    }
}

/// <summary>The routine itself, used again for the next one.</summary>
sealed class Running
{
    public Component? host;
    public IEnumerator steps = null!;
    public readonly Stack<IEnumerator> outer = new();
    public Wait.Kind waiting;
    /// <summary>
    /// Moment at which a Scaled or Real wait is over, on the clock of its kind; IsDue reads it for
    /// no other wait.
    /// </summary>
    public double until;
    public long waitedSince;
    public Tween tween;
    public Routine other;

    /// <summary>Grows with every end: older handles mean nothing then.</summary>
    public int Life { get; private set; }

    public bool IsRunning { get; set; }

    public void End()
    {
        // Comes before the disposing, so that finally blocks in the steps already see their own
        // handle as ended. The innermost iterator is disposed first, then the outer ones, as if
        // the calls were unwinding.
        Life++;
        IsRunning = false;
        (steps as IDisposable)?.Dispose();
        while (outer.Count > 0)
        {
            (outer.Pop() as IDisposable)?.Dispose();
        }
        (host, steps, waiting, tween, other) = (null, null!, default, default, default);
    }
}

static class Routines
{
    static readonly List<Running> running = [];
    static readonly Stack<Running> spare = new();

    public static Routine Start(Component host, IEnumerator steps)
    {
        var routine = spare.Count > 0 ? spare.Pop() : new Running();
        (routine.host, routine.steps) = (host, steps);
        // Made before the first advance: if the steps end at once, PutBack raises Life and this
        // handle correctly says that nothing runs.
        var handle = new Routine(routine);
        // With a sleeping or destroyed host no step runs, and the caller gets a handle that has
        // already ended.
        if (host.Object.Alive() && host.Object.ActiveInHierarchy && !host.IsDestroyed)
        {
            routine.IsRunning = true;
            Advance(routine);
        }
        if (routine.IsRunning)
        {
            running.Add(routine);
        }
        else
        {
            PutBack(routine);
        }
        return handle;
    }

    static void PutBack(Running routine)
    {
        routine.End();
        spare.Push(routine);
    }

    public static void StopOf(Component host)
    {
        for (int i = 0; i < running.Count; i++)
        {
            if (ReferenceEquals(running[i].host, host))
            {
                running[i].IsRunning = false;
            }
        }
    }

    public static void Clear() => running.Clear();

    /// <summary>The scaled time begins anew: who goes on waiting waits as long as before.</summary>
    public static void TurnBack(double seconds)
    {
        foreach (var r in running)
        {
            // Only Scaled waits hang on the clock that is set back. With until at 130.5 and 130
            // seconds taken off, it becomes 0.5, still half a second ahead.
            if (r.waiting == Wait.Kind.Scaled)
            {
                r.until -= seconds;
            }
        }
    }

    public static void Run(bool endOfFrame)
    {
        // Routines started during this pass have just run their first part in Start, so the count
        // is taken beforehand to leave them out.
        int count = running.Count;
        for (int i = 0; i < count; i++)
        {
            var r = running[i];
            // Reads as (waiting is EndOfFrame) == endOfFrame: each pass takes only its own kind of
            // wait.
            if (r.IsRunning && r.waiting == Wait.Kind.EndOfFrame == endOfFrame && IsDue(r))
            {
                Advance(r);
            }
        }
        if (!endOfFrame)
        {
            return;
        }
        // Moves the running ones together in their old order and cuts off the rest. Indices change
        // only here, never in the loop that advances.
        int to = 0;
        for (int i = 0; i < running.Count; i++)
        {
            if (running[i].IsRunning)
            {
                running[to++] = running[i];
            }
            else
            {
                PutBack(running[i]);
            }
        }
        running.RemoveRange(to, running.Count - to);
    }

    static bool IsDue(Running r) => r.waiting switch
    {
        Wait.Kind.EndOfFrame => true,
        _ when r.waitedSince >= Time.Frame => false, // a wait always ends on a later frame
        Wait.Kind.Frame => true,
        Wait.Kind.Scaled => Time.Now >= r.until && Time.Scale > 0,
        Wait.Kind.Real => Time.Real >= r.until,
        Wait.Kind.Tween => !r.tween.IsRunning,
        _ => !r.other.IsRunning,
    };

    static void Advance(Running r)
    {
        try
        {
            while (true)
            {
                if (!r.steps.MoveNext())
                {
                    // An inner iterator has ended: the outer one goes on in the same frame,
                    // without a wait between them.
                    if (r.outer.Count > 0)
                    {
                        (r.steps as IDisposable)?.Dispose();
                        r.steps = r.outer.Pop();
                        continue;
                    }
                    r.IsRunning = false;
                    return;
                }
                if (r.steps.Current is IEnumerator inner)
                {
                    r.outer.Push(r.steps);
                    r.steps = inner;
                    continue;
                }
                break;
            }
        }
        catch (Exception e) when (!World.ThrowErrors)
        {
            Log.Error($"Routine of {r.host}: {e}");
            // The iterators are not disposed here; PutBack does that when the routine leaves the
            // list, or in Start if it never got there.
            r.IsRunning = false;
            return;
        }
        r.waitedSince = Time.Frame;
        switch (r.steps.Current)
        {
            // Copied out at once, because the next wait of another routine overwrites the shared
            // object. The tween is also cleared there, so that the shared object does not keep it.
            case Wait wait:
                var (now, delta) = wait.kind == Wait.Kind.Real ? (Time.Real, Math.Min(Time.UnscaledDelta, Time.MaxCatchUp)) : (Time.Now, Time.Delta);
                // The small slack keeps rounding from pushing the end of a wait one frame further.
                double from = now - 1e-6;
                // Repeated waits of one kind join up. With waits of 0.1, the last due at 1.00 and
                // resumed at 1.01 after a frame of 0.016, the next is due at 1.10, not 1.11. No
                // more than one frame is made up.
                if (wait.kind is Wait.Kind.Scaled or Wait.Kind.Real && r.waiting == wait.kind)
                {
                    // Where the wait before was over, not with the frame after: what repeats comes as often on every screen.
                    from = Math.Max(r.until, from - delta);
                }
                (r.waiting, r.until) = (wait.kind, from + wait.seconds);
                (r.tween, wait.tween) = (wait.tween, default);
                break;
            case Routine other:
                (r.waiting, r.other) = (Wait.Kind.Routine, other);
                break;
            case Tween tween:
                (r.waiting, r.tween) = (Wait.Kind.Tween, tween);
                break;
            default:
                r.waiting = Wait.Kind.Frame;
                break;
        }
    }
}
