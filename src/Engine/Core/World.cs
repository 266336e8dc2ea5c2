using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Runs everything: one call of <see cref="Frame"/> is one frame. It needs no window, so that a test can run a whole
/// battle faster than real time.
/// </summary>
public static class World
{
    internal static readonly List<SceneObject> roots = [];
    static readonly Dictionary<string, List<SceneObject>> byTag = [];
    static readonly TickList physics = new(c => ref c.physicsSlot), frame = new(c => ref c.frameSlot), late = new(c => ref c.lateSlot);
    static readonly List<Component> toStart = [], startingNow = [];
    static readonly List<EngineObject> toDestroy = [];
    static readonly List<SceneObject> moved = [];
    static readonly Stack<List<Component>> scratch = new();
    static float pending;
    static bool starting;

    /// <summary>Runs after the physics ticks of every step: contacts, crowds.</summary>
    public static event Action? AfterPhysicsTicks;

    /// <summary>Runs first in every frame: input.</summary>
    public static event Action? FrameBegins;

    /// <summary>Raised when a scene's objects are gone and nothing of the next one is there: statics let go of them.</summary>
    public static event Action? SceneEnded;

    /// <summary>Raised by <see cref="Reset"/>: statics of the game begin anew.</summary>
    public static event Action? WasReset;

    /// <summary>Tests set this, so that a fault in a component fails the test instead of being logged.</summary>
    public static bool ThrowErrors { get; set; }

    internal static bool IsBuilding { get; private set; }

    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>
    /// What happens between two pictures of the window: one frame, or several after a picture that took long. So a slow machine
    /// plays the same game: no timer runs over its end by much, and nothing moves further at once than on a fast one.
    /// </summary>
    public static void Picture(float seconds) => Play(seconds, Time.Step);

    /// <summary>
    /// One frame: waiting work, input, physics steps, frame ticks, routines and tweens, after-frame ticks,
    /// end-of-frame routines. Drawing follows, by the window.
    /// </summary>
    public static void Frame(float seconds) => Play(seconds, Time.MaxCatchUp);

    /// <param name="longest">Of a frame.</param>
    static void Play(float seconds, float longest)
    {
        const float Spare = 0.1f;       // a screen of 50 pictures a second is not exact
        seconds = seconds > Time.Asleep ? 0 : seconds;
        float played = Math.Min(seconds, Time.MaxCatchUp);
        int frames = Math.Max(1, (int)MathF.Ceiling(played / longest - Spare));
        Time.Picture++;
        for (int i = 0; i < frames; i++)
        {
            // What is dropped is over with the first: it takes nothing from what begins in the others.
            Pass(played / frames, i == 0 ? seconds - played : 0);
        }
    }

    /// <param name="dropped">Passes only in real time.</param>
    static void Pass(float seconds, float dropped)
    {
        Time.Frame++;
        Time.Played = seconds;
        Time.UnscaledDelta = seconds + dropped;
        Time.Real += Time.UnscaledDelta;
        MainThread.Pump();
        Scenes.Advance();
        Raise(FrameBegins);

        pending = Math.Min(pending + seconds * Time.Scale, Time.MaxCatchUp);
        while (pending >= Time.Step - 1e-6f && Time.Scale > 0)
        {
            pending = Math.Max(0, pending - Time.Step);
            PhysicsStep();
        }
        Time.BetweenSteps = Math.Clamp(pending / Time.Step, 0, 1);

        Time.Delta = seconds * Time.Scale;
        Time.Now += Time.Delta;
        RunStarts();
        frame.Run(static c => c.FrameTick());
        Routines.Run(endOfFrame: false);
        Tweens.Run();
        RunStarts();
        late.Run(static c => c.LateFrameTick());
        Routines.Run(endOfFrame: true);
        DestroyPending();
    }

    static void PhysicsStep()
    {
        Time.Delta = Time.Step;
        foreach (var o in moved)
        {
            o.RememberPosition();
        }
        RunStarts();
        physics.Run(static c => c.PhysicsTick());
        RunStarts();
        Raise(AfterPhysicsTicks);
    }

    static void Raise(Action? handlers)
    {
        if (handlers is not null)
        {
            Guard(handlers);
        }
    }

    /// <summary>Runs game code; a fault in it is logged and does not stop the frame.</summary>
    public static void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (!ThrowErrors)
        {
            Log.Error(e.ToString());
        }
    }

    static void Guard(Component component, Action<Component> action)
    {
        try
        {
            action(component);
        }
        catch (Exception e) when (!ThrowErrors)
        {
            Log.Error($"{component}: {e}");
        }
    }

    // ---- life cycle ----

    internal static void Create(Component c)
    {
        if (c.created || c.IsDestroyed)
        {
            return;
        }
        c.created = true;
        Guard(c, static c => c.OnCreated());
    }

    internal static void Activate(Component c)
    {
        if (c.activated || !c.created || c.IsDestroyed || !c.Enabled || !c.Object.ActiveInHierarchy)
        {
            return;
        }
        c.activated = true;
        if (c.Facts.Physics)
        {
            physics.Add(c);
        }
        if (c.Facts.Frame)
        {
            frame.Add(c);
        }
        if (c.Facts.Late)
        {
            late.Add(c);
        }
        if (!c.started && !c.waitingForStart)
        {
            c.waitingForStart = true;
            toStart.Add(c);
        }
        Guard(c, static c => c.OnActivated());
    }

    internal static void Deactivate(Component c)
    {
        if (!c.activated)
        {
            return;
        }
        c.activated = false;
        physics.Remove(c);
        frame.Remove(c);
        late.Remove(c);
        Guard(c, static c => c.OnDeactivated());
    }

    /// <summary>Carries a switch through the hierarchy: all flags first, then the callbacks.</summary>
    internal static void Switch(SceneObject top, bool active)
    {
        var list = scratch.Count > 0 ? scratch.Pop() : [];
        Mark(top, active, list, false);
        if (active)
        {
            // By index: callbacks may add to other lists, never to this one.
            for (int i = 0; i < list.Count; i++)
            {
                if (list[i].Object.ActiveInHierarchy)
                {
                    Create(list[i]);
                }
            }
            for (int i = 0; i < list.Count; i++)
            {
                Activate(list[i]);
            }
        }
        else
        {
            for (int i = 0; i < list.Count; i++)
            {
                if (!list[i].Object.ActiveInHierarchy)
                {
                    Routines.StopOf(list[i]);
                    Deactivate(list[i]);
                }
            }
        }
        list.Clear();
        scratch.Push(list);
    }

    static void Mark(SceneObject o, bool active, List<Component> list, bool pooled)
    {
        if (o.ActiveInHierarchy != active)
        {
            o.ActiveInHierarchy = active;
            Tagged(o, active);
            if (o.Interpolated)
            {
                Interpolate(o, active);
            }
        }
        pooled |= o.Pooled;
        if (!active && pooled && o.tweens > 0)
        {
            Tweens.Cancel(o);
        }
        for (int i = 0; i < o.Components.Count; i++)
        {
            list.Add(o.Components[i]);
        }
        for (int i = 0; i < o.Children.Count; i++)
        {
            if (o.Children[i].ActiveSelf)
            {
                Mark(o.Children[i], active, list, pooled);
            }
        }
    }

    internal static void Interpolate(SceneObject o, bool on)
    {
        if (on)
        {
            o.RememberPosition();
            moved.Add(o);
        }
        else
        {
            int at = moved.IndexOf(o);
            if (at >= 0)
            {
                moved[at] = moved[^1];
                moved.RemoveAt(moved.Count - 1);
            }
        }
    }

    /// <summary>Runs OnStarted of everything activated since, in declared order, until nothing is left.</summary>
    internal static void RunStarts()
    {
        if (toStart.Count == 0 || starting)
        {
            return;
        }
        starting = true;
        for (int round = 0; toStart.Count > 0 && round < 1000; round++)
        {
            startingNow.AddRange(toStart);
            toStart.Clear();
            SortStable(startingNow, static c => c.Facts.StartedOrder);
            for (int i = 0; i < startingNow.Count; i++)
            {
                var c = startingNow[i];
                c.waitingForStart = false;
                if (c.started || !c.activated)
                {
                    continue; // switched off meanwhile: it starts after its next activation
                }
                c.started = true;
                Guard(c, static c => c.OnStarted());
            }
            startingNow.Clear();
        }
        starting = false;
    }

    static void SortStable(List<Component> list, Func<Component, int> order)
    {
        // Insertion sort: the lists are nearly always in order already, and equal ones keep their places.
        for (int i = 1; i < list.Count; i++)
        {
            var c = list[i];
            int k = order(c), j = i - 1;
            while (j >= 0 && order(list[j]) > k)
            {
                list[j + 1] = list[j];
                j--;
            }
            list[j + 1] = c;
        }
    }

    // ---- building scenes ----

    /// <summary>Makes the objects of a scene, then runs all OnCreated, all OnActivated and all OnStarted.</summary>
    internal static void Build(Action make)
    {
        int before = roots.Count;
        var list = new List<Component>();
        IsBuilding = true;
        try
        {
            Guard(make);
        }
        finally
        {
            IsBuilding = false;
        }
        foreach (var root in roots.Skip(before).ToArray())
        {
            if (root.ActiveSelf && !root.ActiveInHierarchy)
            {
                Mark(root, true, list, false);
            }
        }
        SortStable(list, static c => c.Facts.CreatedOrder);
        foreach (var c in list)
        {
            if (!c.IsDestroyed && c.Object.ActiveInHierarchy)
            {
                Create(c);
            }
        }
        foreach (var c in list)
        {
            Activate(c);
        }
        RunStarts();
    }

    internal static void UnloadScene()
    {
        var old = roots.Where(o => !o.Persistent).ToArray();
        foreach (var root in old)
        {
            if (root.ActiveInHierarchy)
            {
                Switch(root, false);
            }
        }
        foreach (var root in old)
        {
            DestroyNow(root);
        }
        // What the callbacks of the leaving scene still made belongs to it.
        foreach (var root in roots.Where(o => !o.Persistent).ToArray())
        {
            DestroyNow(root);
        }
        toStart.RemoveAll(static c => c.IsDestroyed);
    }

    // ---- destroying ----

    internal static void Destroy(EngineObject o)
    {
        if (o.IsDestroyed || o is SceneObject { destroyPending: true })
        {
            return;
        }
        if (o is SceneObject s)
        {
            s.destroyPending = true;
        }
        toDestroy.Add(o);
    }

    static void DestroyPending()
    {
        for (int i = 0; i < toDestroy.Count; i++)
        {
            DestroyNow(toDestroy[i]);
        }
        toDestroy.Clear();
    }

    internal static void DestroyNow(EngineObject o)
    {
        switch (o)
        {
            case SceneObject s when !s.IsDestroyed:
                if (s.ActiveInHierarchy)
                {
                    Switch(s, false);
                }
                Bury(s);
                s.Detach();
                break;
            case Component c when !c.IsDestroyed:
                Routines.StopOf(c);
                Deactivate(c);
                if (c.created)
                {
                    Guard(c, static c => c.OnDestroyed());
                }
                c.IsDestroyed = true;
                c.Object.Forget(c);
                break;
        }
    }

    static void Bury(SceneObject s)
    {
        for (int i = 0; i < s.Components.Count; i++)
        {
            var c = s.Components[i];
            if (c.created && !c.IsDestroyed)
            {
                Guard(c, static c => c.OnDestroyed());
            }
        }
        for (int i = 0; i < s.Children.Count; i++)
        {
            Bury(s.Children[i]);
        }
        if (s.tweens > 0)
        {
            Tweens.Cancel(s);
        }
        foreach (var c in s.Components)
        {
            c.IsDestroyed = true;
        }
        s.IsDestroyed = true;
    }

    // ---- looking things up ----

    internal static void Tagged(SceneObject o, bool add)
    {
        if (o.Tag.Length == 0)
        {
            return;
        }
        if (!byTag.TryGetValue(o.Tag, out var list))
        {
            byTag[o.Tag] = list = [];
        }
        if (add)
        {
            list.Add(o);
        }
        else
        {
            list.Remove(o);
        }
    }

    internal static List<SceneObject>? WithTag(string tag) => byTag.GetValueOrDefault(tag);

    // ---- the program ----

    internal static void Tell(Action<Component> hook)
    {
        foreach (var root in roots.ToArray())
        {
            if (root.ActiveInHierarchy)
            {
                foreach (var c in root.GetAllInChildren<Component>())
                {
                    if (!c.IsDestroyed && c.Object.ActiveInHierarchy)
                    {
                        Guard(c, hook);
                    }
                }
            }
        }
    }

    /// <summary>
    /// Between two scenes: nothing of the one that ended reaches the next, so that a scene with the same seed and the same
    /// steps runs the same way whatever was played before, and nothing holds its objects.
    /// </summary>
    internal static void BeginAnew()
    {
        Tweens.ClearWithoutTarget();
        Routines.TurnBack(Time.Now);
        Crowd.Reset();
        Time.Now = Time.Delta = pending = 0;
        Raise(SceneEnded);
    }

    /// <summary>Ends everything, the objects that outlive scenes too. Tests begin with it.</summary>
    public static void Reset()
    {
        UnloadScene();
        foreach (var root in roots.ToArray())
        {
            DestroyNow(root);
        }
        roots.Clear();
        byTag.Clear();
        moved.Clear();
        toStart.Clear();
        startingNow.Clear();
        starting = false;       // a test may have failed in the middle of it
        toDestroy.Clear();
        Clock.UtcNow = () => DateTimeOffset.UtcNow;     // a test may have stopped it
        Tweens.Clear();
        Routines.Clear();
        MainThread.Clear();
        Scenes.Reset();
        App.Reset();
        Time.Scale = 1;
        Time.Real = 0;
        Time.Frame = Time.Picture = 0;
        BeginAnew();
        Raise(WasReset);
    }
}

/// <summary>The components that have one kind of tick, by declared order, then by activation.</summary>
sealed class TickList(TickList.SlotOf slot)
{
    public delegate ref int SlotOf(Component c);

    sealed class Group
    {
        public int Order, Gaps;
        public readonly List<Component?> Members = [];
    }

    List<Group> groups = [];        // replaced, never changed: a walk ends in the one in which it began
    bool running;

    public void Add(Component c)
    {
        int at = 0;
        while (at < groups.Count && groups[at].Order < c.Facts.TickOrder)
        {
            at++;
        }
        if (at == groups.Count || groups[at].Order != c.Facts.TickOrder)
        {
            groups = [.. groups[..at], new Group { Order = c.Facts.TickOrder }, .. groups[at..]];
        }
        slot(c) = groups[at].Members.Count;
        groups[at].Members.Add(c);
    }

    public void Remove(Component c)
    {
        ref int place = ref slot(c);
        if (place < 0)
        {
            return;
        }
        foreach (var group in groups)
        {
            if (group.Order == c.Facts.TickOrder)
            {
                group.Members[place] = null;
                group.Gaps++;
            }
        }
        place = -1;
    }

    public void Run(Action<Component> tick)
    {
        if (running)
        {
            return;
        }
        running = true;
        try
        {
            foreach (var group in groups)
            {
                Run(group, tick);
            }
        }
        finally
        {
            running = false;        // a test may have failed in the middle of it
        }
    }

    void Run(Group group, Action<Component> tick)
    {
        Compact(group);
        int count = group.Members.Count; // what is activated during the walk waits for the next one
        for (int i = 0; i < count; i++)
        {
            if (group.Members[i] is { started: true } c)
            {
                try
                {
                    tick(c);
                }
                catch (Exception e) when (!World.ThrowErrors)
                {
                    Log.Once("error", $"{c}: {e}");
                }
            }
        }
    }

    void Compact(Group group)
    {
        if (group.Gaps == 0)
        {
            return;
        }
        int to = 0;
        var members = group.Members;
        for (int i = 0; i < members.Count; i++)
        {
            if (members[i] is { } c)
            {
                slot(c) = to;
                members[to++] = c;
            }
        }
        members.RemoveRange(to, members.Count - to);
        group.Gaps = 0;
    }
}

/// <summary>Finds active objects. The lists are snapshots: what is killed while you walk one stays in it.</summary>
public static class Find
{
    public static SceneObject? FirstWithTag(string tag) => World.WithTag(tag) is { Count: > 0 } list ? list[0] : null;

    public static int CountWithTag(string tag) => World.WithTag(tag)?.Count ?? 0;

    public static List<SceneObject> AllWithTag(string tag, List<SceneObject>? into = null)
    {
        into ??= [];
        into.Clear();
        if (World.WithTag(tag) is { } list)
        {
            into.AddRange(list);
        }
        return into;
    }

    /// <summary>The first active component of a type, in the order of the hierarchy.</summary>
    public static T? First<T>() where T : class
    {
        foreach (var root in World.Roots)
        {
            if (root.ActiveInHierarchy && root.GetInChildren<T>() is { } found)
            {
                return found;
            }
        }
        return null;
    }

    public static List<T> All<T>(List<T>? into = null) where T : class
    {
        into ??= [];
        foreach (var root in World.Roots)
        {
            if (root.ActiveInHierarchy)
            {
                root.GetAllInChildren(false, into);
            }
        }
        return into;
    }
}
