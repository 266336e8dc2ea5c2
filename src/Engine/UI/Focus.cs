using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A screen that says which of its controls is meant when nothing is chosen yet.</summary>
public interface IFirstChoice
{
    Selectable? FirstChoice { get; }
}

/// <summary>
/// The control that keyboard and gamepad act on. Everything that a click can reach can be reached with them too: the focus
/// goes to the nearest control in the direction pressed. While the player steers the hero the screens leave the keys alone.
/// </summary>
public static class Focus
{
    const float FirstRepeat = 0.4f, NextRepeat = 0.13f;
    const float EntersList = 2, FarAway = 1000;     // world units

    const int Remembered = 64;      // more than anybody walks through on one screen

    static readonly List<Selectable> found = [], before = [];
    static Selectable? current;
    static Vector2 lastWay;
    static float repeatIn, lostFor;
    static bool free, stillWalks, guessed;

    /// <summary>The focus came here by itself, and he had only passed it on his way: the first press shows that, and takes nothing from him.</summary>
    static bool isOnlyPassed;

    /// <summary>When a press did no more than that.</summary>
    static double askedAt = -10;

    /// <summary>What had the focus at the last press of Enter or A, and when that was. An arrow forgets it.</summary>
    static Selectable? pressed;
    static double pressedAt = -10;

    static Focus() => World.SceneEnded += static () =>
    {
        // One control left in them would hold the whole scene.
        found.Clear();
        before.Clear();
        (current, pressed) = (current.OrNone(), pressed.OrNone());
    };

    public static Selectable? Current => current.OrNone();

    /// <summary>A pointer that the gamepad moves takes the place of the focus.</summary>
    public static bool HasCursor { get; set; }

    /// <summary>The frame round the chosen control shows only while keys or a pad are used.</summary>
    public static bool IsShown { get; private set; }

    public static Sprite? Ring { get; set; }

    public static void Select(Selectable? control)
    {
        isOnlyPassed = false;
        if (control is not null)
        {
            control.IsPassed = false;
        }
        if (ReferenceEquals(control, current))
        {
            return;
        }
        var old = current.OrNone();
        current = control;
        IsShown |= Input.UsesPad;
        if (old is not null && !guessed)
        {
            old.IsPassed = false;
            before.Remove(old);
            before.Add(old);
            if (before.Count > Remembered)
            {
                before.RemoveAt(0);
            }
        }
        guessed = false;
        Tell(old, false);
        if (ReferenceEquals(control, current))
        {
            Tell(control, true);
        }
    }

    public static void Clear()
    {
        Select(null);
        before.Clear();
        pressedAt = -10;
        lastWay = Vector2.Zero;
        IsShown = HasCursor = stillWalks = false;
        lostFor = 0;
    }

    /// <summary>A screen that opens anew begins with its first choice, not with what was chosen when it was left.</summary>
    public static void Forget(SceneObject screen)
    {
        before.RemoveAll(IsThere);

        bool IsThere(Selectable control)
        {
            var o = control.IsDestroyed ? screen : control.Object;
            for (; o is not null && !ReferenceEquals(o, screen); o = o.Parent)
            {
            }
            return o is not null;
        }
    }

    static void Tell(Selectable? control, bool selected)
    {
        if (control is null || control.IsDestroyed)
        {
            return;
        }
        if (selected)
        {
            control.OnSelect();
        }
        var parts = control.Object.Components;
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i] is IFocusEvents told)
            {
                if (selected)
                {
                    told.OnSelect();
                }
                else
                {
                    told.OnDeselect();
                }
            }
        }
    }

    /// <summary>Decides for this frame whether the screens or the hero get the keys.</summary>
    internal static void TakeTurn() => free = !Joystick.IsSteering;

    internal static void Update()
    {
        if (Input.WasPressed || Input.WasTurned)
        {
            IsShown = false;
        }
        if (!free || HasCursor && Input.UsesPad)
        {
            stillWalks = !free;
            IsShown = false;
            return;
        }
        Navigate();
        KeepShown();
        if (Actions.Submit.WasPressed && !IsSecondHalf)
        {
            (pressed, pressedAt) = (current, Time.Real);
            if (IsSeen(Current))
            {
                IsShown = true;
                if (isOnlyPassed)
                {
                    isOnlyPassed = false;
                    askedAt = Time.Real;
                    pressed = null;     // a double press is no more than one
                    return;
                }
                guessed = current!.IsPassed = false;
                World.Guard(current.OnSubmit);
            }
            else if (Reachable(Current))
            {
                Show(current!);     // nobody buys what has scrolled away
            }
            else if (SelectAgain() && AllReachable().Count == 1)
            {
                World.Guard(current!.OnSubmit);     // nothing to choose between
            }
        }
        else if (Actions.Cancel.WasPressed)
        {
            Cancel();
        }
    }

    /// <summary>The second half of a double press, as of a double click, is not meant for what the first half has brought into focus.</summary>
    static bool IsSecondHalf => !ReferenceEquals(pressed, current) && Time.Real - Time.UnscaledDelta - pressedAt < Input.DoubleClickSeconds;

    /// <summary>Whoever holds a pad, or has used the arrows, sees what a press would do, also on a screen that has just come or lies free again.</summary>
    static void KeepShown()
    {
        const float Settles = 0.6f;     // seconds; a control that is covered while a screen moves, or rests for a moment, keeps the focus
        const float Hitch = 0.1f;       // in the longest frame nothing has moved yet
        if (!Input.UsesPad && !IsShown)
        {
            return;
        }
        if (guessed && before is [.., var his] && IsSeen(his))
        {
            Show(his);      // it has only rested
        }
        else if (IsSeen(Current))
        {
            IsShown = true;
            lostFor = 0;
        }
        else if ((lostFor += Math.Min(Time.UnscaledDelta, Hitch)) >= Settles)
        {
            lostFor = 0;
            bool isBack = SelectLast();
            guessed = isBack || SelectFirst();      // a button that rests while its press takes effect is where he still is
            isOnlyPassed = isBack && current!.IsPassed;
        }
    }

    static bool SelectAgain() => SelectLast() || SelectFirst();

    /// <summary>Where the player was before the screen that has just closed.</summary>
    static bool SelectLast()
    {
        var last = before.FindLast(static c => !c.IsDestroyed && IsSeen(c));
        if (last is not null)
        {
            bool wasPassed = last.IsPassed;
            Show(last);
            last.IsPassed = wasPassed;
        }
        return last is not null;
    }

    static void Navigate()
    {
        var way = Actions.Move.Value;
        if (stillWalks && way != Vector2.Zero)
        {
            return;     // the push that moved the hero when a screen came up chooses nothing there
        }
        stillWalks = false;
        way = IsLevel(way) ? new Vector2(Math.Sign(way.X), 0) : new Vector2(0, Math.Sign(way.Y));
        if (way == Vector2.Zero || way != lastWay)
        {
            lastWay = way;
            repeatIn = FirstRepeat;
            if (way == Vector2.Zero)
            {
                return;
            }
        }
        else if ((repeatIn -= Time.UnscaledDelta) > 0)
        {
            return;
        }
        else
        {
            repeatIn = Math.Max(0, repeatIn + NextRepeat);     // after a hitch it does not run on
        }
        pressedAt = -10;
        if (!Reachable(Current) || !IsShown && Current is null)
        {
            SelectAgain();
            return;
        }
        IsShown = true;
        if (current!.OnMove(way))
        {
            return;
        }
        if ((current.Next?.Invoke(way) is { } wanted && Reachable(wanted) ? wanted : Nearest(current, way)) is { } next)
        {
            var (from, wasPassed) = (current, current.IsPassed);
            Show(next);
            (next.IsPassed, from.IsPassed) = (true, wasPassed);     // the end of a row may lead to itself
            // What he has only passed in a list might cost him something: it does not get the focus when his own is used up.
            before.RemoveAll(static c => Reachable(c) && ListAround(c) is not null);
        }
    }

    /// <summary>A thumb that pushes a stick aslant sways: it goes on as it began, until the other way is clearly meant. Two keys do not sway.</summary>
    static bool IsLevel(Vector2 way)
    {
        const float Sways = 0.75f;
        float wide = Math.Abs(way.X), high = Math.Abs(way.Y);
        bool isAslant = wide != high && Math.Min(wide, high) > Sways * Math.Max(wide, high);
        return isAslant && lastWay != Vector2.Zero ? lastWay.X != 0 : wide > high;
    }

    /// <summary>Chooses a control for somebody who uses keys or a pad.</summary>
    public static void Show(Selectable control)
    {
        Select(control);
        IsShown = true;
        for (var list = ListAround(control); list is not null; list = ListAround(list))
        {
            if (IsBehindFront(control.Element, list))
            {
                list.GlideTo(list.OffsetFor(control.Element), 0.2f);
            }
            else
            {
                list.BringIntoView(control.Element);
            }
        }
    }

    static ScrollView? ListAround(Component inner) => (inner is ScrollView ? inner.Object.Parent : inner.Object)?.GetInParents<ScrollView>();

    /// <summary>A list may reach under a bar, or past the window's edge: is a part of this there?</summary>
    static bool IsBehindFront(Element element, ScrollView list)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        element.WorldCorners(corners);
        var middle = element.WorldCentre;
        foreach (var corner in corners)
        {
            var at = Vector2.Lerp(corner, middle, 0.1f);
            if (list.Element.Contains(at) && !IsHit(list.Object, at))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Chooses what the screen in front wants, else the uppermost control. What has scrolled away comes last.</summary>
    public static bool SelectFirst()
    {
        var all = AllReachable();
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (FirstChoiceAround(all[i].Object) is { } first && all.Contains(first) && IsSeen(first))
            {
                Show(first);
                return true;
            }
        }
        Selectable? best = null;
        float bestScore = float.MaxValue;
        foreach (var control in AllReachable())
        {
            var p = control.Element.WorldCentre;
            float score = -p.Y + Math.Abs(p.X) * 0.1f + (IsSeen(control) ? 0 : FarAway);
            if (score < bestScore)
            {
                (best, bestScore) = (control, score);
            }
        }
        if (best is not null)
        {
            Show(best);
        }
        return best is not null;
    }

    static Selectable? FirstChoiceAround(SceneObject? o)
    {
        for (; o is not null; o = o.Parent)
        {
            for (int i = 0; i < o.Components.Count; i++)
            {
                if (o.Components[i] is IFirstChoice { FirstChoice: { } first })
                {
                    return first;
                }
            }
        }
        return null;
    }

    static Selectable? Nearest(Selectable from, Vector2 way) => Nearest(from, way, false) ?? (way.Y != 0 ? Nearest(from, way, true) : null);

    /// <param name="farAside">What lies more aside than ahead, if all of it is ahead.</param>
    static Selectable? Nearest(Selectable from, Vector2 way, bool farAside)
    {
        var (start, list) = (from.Element.WorldCentre, ListAround(from));
        Selectable? best = null;
        float bestScore = float.MaxValue;
        foreach (var control in All())
        {
            var d = control.Element.WorldCentre - start;
            float ahead = Vector2.Dot(d, way), aside = Math.Abs(d.X * way.Y - d.Y * way.X);
            float score = ahead + aside * 2.5f;
            if (ReferenceEquals(control, from) || control.Element.CoversWindow || ahead < 0.05f
                || (farAside ? ahead < Reach(from) + Reach(control) : aside > ahead * 3) || score >= bestScore || !Reachable(control))
            {
                continue;
            }
            if (!ReferenceEquals(ListAround(control), list))
            {
                // A list is entered where it is seen, and left at its end.
                if (!IsHit(control.Object, control.Element.WorldCentre))
                {
                    continue;
                }
                score += list is not null && way.Y != 0 ? FarAway : EntersList;
            }
            if (score < bestScore)
            {
                (best, bestScore) = (control, score);
            }
        }
        return best;

        float Reach(Selectable control) => Math.Abs(Vector2.Dot(control.Element.Size, way)) / 2 * Math.Abs(control.Object.WorldScale.X);
    }

    static List<Selectable> All()
    {
        found.Clear();
        foreach (var canvas in Canvas.All)
        {
            canvas.Object.GetAllInChildren(false, found);
        }
        return found;
    }

    static List<Selectable> AllReachable()
    {
        All().RemoveAll(static c => !Reachable(c));
        return found;
    }

    /// <summary>A control that a click would reach now, or after scrolling to it.</summary>
    static bool Reachable(Selectable? control)
    {
        if (control is null || !control.IsInteractable && !IsHisPlace(control))
        {
            return false;
        }
        var (element, at) = (control.Element, control.Element.WorldCentre);
        for (var list = ListAround(control); list is not null && !IsHit(element.Object, at); list = ListAround(list))
        {
            if (IsCutOff(element, list, at) || !list.CanShow(at) || list.Element.Contains(at) && IsHit(list.Object, at))
            {
                return false;       // what covers it there moves along with it
            }
            (element, at) = (list.Element, list.Element.WorldCentre);
        }
        return IsHit(element.Object, at);
    }

    /// <summary>Where he was in a list he stays until an arrow leads on, also once that rests, or has given way to a tick or a clock.</summary>
    static bool IsHisPlace(Selectable control) =>
        !control.IsDestroyed && (ReferenceEquals(control, current) || before.Contains(control)) && (control.KeepsFocus || ListAround(control) is not null);

    /// <summary>A click would reach it now.</summary>
    public static bool IsSeen(Selectable? control) => Reachable(control) && IsHit(control!.Object, control.Element.WorldCentre);

    /// <summary>A page that was turned over inside a list does not come back by scrolling.</summary>
    static bool IsCutOff(Element element, ScrollView list, Vector2 at)
    {
        for (var o = element.Object.Parent; o is not null && !ReferenceEquals(o, list.Object); o = o.Parent)
        {
            if (o.Get<Mask>() is { Enabled: true } && o.Get<Element>() is { } window && !window.Contains(at))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Whether a click there reaches this object or something in it.</summary>
    static bool IsHit(SceneObject o, Vector2 at)
    {
        var window = Canvas.WindowInWorld / 2;
        if (Math.Abs(at.X) > window.X || Math.Abs(at.Y) > window.Y)
        {
            return false;
        }
        if (!o.ActiveSelf)
        {
            // Its card is still there, and nothing else to press in its place. Where it lay in a row or a grid itself, others have moved up.
            return o.Parent is { ActiveInHierarchy: true } card && card.Get<LayoutGroup>() is null && card.GetInParents<ScrollView>() is { } list
                && Canvas.ObjectAt(at)?.GetInParents<Selectable>() is null && IsHit(list.Object, at);
        }
        for (var hit = Canvas.ObjectAt(at); hit is not null; hit = hit.Parent)
        {
            if (ReferenceEquals(hit, o))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>The chosen control's screen is asked first, then what lies in front.</summary>
    static void Cancel()
    {
        if (Reachable(Current) && CancelFrom(current!.Object))
        {
            return;
        }
        var reachable = AllReachable();
        for (int i = reachable.Count - 1; i >= 0; i--)
        {
            if (CancelFrom(reachable[i].Object))
            {
                return;
            }
        }
    }

    static bool CancelFrom(SceneObject? o)
    {
        for (; o is not null; o = o.Parent)
        {
            for (int i = 0; i < o.Components.Count; i++)
            {
                if (o.Components[i] is ICancel handler && handler.OnCancel())
                {
                    return true;
                }
            }
        }
        return false;
    }

    internal static void DrawRing(IPainter painter)
    {
        // Round the whole window it would say nothing.
        if (!IsShown || Ring is null || Current is not { Element.CoversWindow: false } control || !Reachable(control))
        {
            return;
        }
        var outline = control.Outline is { Object.ActiveInHierarchy: true } larger ? larger : control.Element;
        var (low, high) = WithName(outline);
        var centre = (low + high) / 2;
        var at = Placement.Of(outline.Object).Moved(centre.X, centre.Y);
        float grow = 22 + 5 * MathF.Sin((float)Time.Real * 6) + 60 * MathF.Max(0, 1 - (float)(Time.Real - askedAt) / 0.3f);      // here!
        painter.DrawSliced(Ring, at, high - low + new Vector2(grow), Color.White);
    }

    /// <summary>A name that stands on the lower edge, or close under it, is not crossed out by the ring.</summary>
    static (Vector2 Low, Vector2 High) WithName(Element e)
    {
        const float Gap = 14;
        Vector2 low = e.Centre - e.Size / 2, high = e.Centre + e.Size / 2;
        float edge = low.Y;
        foreach (var child in e.Object.Children)
        {
            if (child.ActiveSelf && child.Get<Label>() is { Text.Length: > 0 } name)
            {
                var middle = child.LocalPosition.XY() + name.Element.Centre;
                var half = new Vector2(Math.Min(name.PreferredWidth, name.Element.Width), name.ShownSize) / 2;
                if (middle.Y - half.Y < edge && middle.Y + half.Y > edge - Gap)
                {
                    half += new Vector2(Gap);
                    (low, high) = (Vector2.Min(low, middle - half), Vector2.Max(high, middle + half));
                }
            }
        }
        return (low, high);
    }
}
