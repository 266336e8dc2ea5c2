using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Engine;

/// <summary>
/// Pointer, keyboard and gamepad. The window (or a test, or a pilot without a window) reports what happens through plain
/// methods; the game reads it once a picture. A press and its release are always at least one picture apart, so that a click
/// that falls between two pictures is never lost. Pointer places are canvas units from the upper left corner, y down.
/// </summary>
public static class Input
{
    enum What { Move, Down, Up, Lost, Wheel, KeyDown, KeyUp, PadDown, PadUp }

    readonly record struct Report(What What, float X, float Y, int Code);

    /// <summary>A finger or the mouse may stray so far before a press becomes a drag.</summary>
    const float DragDistance = 14;

    internal const float DoubleClickSeconds = 0.35f;

    /// <summary>A hand that clicks on in one place takes so long to stop: half a second once it sees something new, and that is only when what lay over it has half faded.</summary>
    public const float SecondsToStop = 0.65f;

    /// <summary>Two clicks no further apart than this are meant for the same thing.</summary>
    const float SamePlace = 40;

    static readonly Queue<Report> reports = new();
    static readonly HashSet<Keys> keys = [], keysPressed = [];
    static readonly HashSet<Buttons> buttons = [], buttonsPressed = [];
    static readonly PointerEvent pointer = new(), hover = new();
    static readonly List<SceneObject> hovered = [], below = [];

    static SceneObject? pressed;
    static SceneObject? clickTarget;
    static Component? dragged;
    static SceneObject? lastClicked;
    static double lastClickAt = -10;
    static Vector2 lastClickPlace, restsAt;
    static int clicks;
    static long pressFrame, picture;
    static double ignoredUntil = -10, movedAt = -10, pressedAt;
    static float toIgnore;

    /// <summary>Seconds for which the last press may have waited: it may be as old as the last picture.</summary>
    static float waited;

    static Input()
    {
        World.FrameBegins += BeginFrame;
        World.WasReset += Reset;
    }

    // ---- reported by the window ----

    public static void PointerMove(float x, float y) => reports.Enqueue(new Report(What.Move, x, y, 0));

    /// <summary>The primary mouse button or a finger goes down.</summary>
    public static void PointerDown(float x, float y) => reports.Enqueue(new Report(What.Down, x, y, 0));

    public static void PointerUp(float x, float y) => reports.Enqueue(new Report(What.Up, x, y, 0));

    /// <summary>The window does not hear of the release any more: another one has come in front. Nothing was pressed.</summary>
    public static void PointerLost() => reports.Enqueue(new Report(What.Lost, 0, 0, 0));

    /// <summary>A pointer that a gamepad moves is pressed or released; the gamepad stays the device in use.</summary>
    public static void PadPointer(bool down, float x, float y) => reports.Enqueue(new Report(down ? What.Down : What.Up, x, y, 1));

    /// <summary>Turns of the wheel, up is positive.</summary>
    public static void Wheel(float turns) => reports.Enqueue(new Report(What.Wheel, 0, turns, 0));

    public static void KeyDown(Keys key) => reports.Enqueue(new Report(What.KeyDown, 0, 0, (int)key));

    public static void KeyUp(Keys key) => reports.Enqueue(new Report(What.KeyUp, 0, 0, (int)key));

    public static void PadConnected(bool connected)
    {
        HasPad = connected;
        if (!connected)
        {
            LeftStick = RightStick = Vector2.Zero;
            buttons.Clear();
        }
    }

    public static void PadDown(Buttons button) => reports.Enqueue(new Report(What.PadDown, 0, 0, (int)button));

    public static void PadUp(Buttons button) => reports.Enqueue(new Report(What.PadUp, 0, 0, (int)button));

    /// <summary>-1 to 1 on each axis, y up.</summary>
    public static void PadSticks(Vector2 left, Vector2 right) => (LeftStick, RightStick) = (left, right);

    // ---- asked of the window ----

    /// <summary>Whether the system's pointer is shown over the window.</summary>
    public static bool ShowsPointer { get; set; } = true;

    /// <summary>Set by the window: puts the system's pointer at a place of the canvas.</summary>
    public static Action<Vector2> WarpPointer { get; set; } = _ => { };

    /// <summary>Set by the window: what stands on the player's key in the place of this American one.</summary>
    public static Func<char, string> NameOf { get; set; } = static key => key.ToString();

    /// <summary>For some seconds presses of buttons and keys mean nothing. They count from the picture of this frame, however long it takes.</summary>
    public static void Ignore(float seconds) => (toIgnore, ignoredUntil) = (seconds, double.MaxValue);

    /// <summary>Seconds since the pointer was moved. A hand on a fine mouse, or a pen over its tablet, is never quite still.</summary>
    public static double PointerRests => Time.Real - movedAt;

    // ---- for tests and pilots ----

    /// <summary>Clicks a place of the canvas. It takes two pictures.</summary>
    public static void Click(float x, float y)
    {
        PointerMove(x, y);
        PointerDown(x, y);
        PointerUp(x, y);
    }

    /// <summary>Clicks the middle of a control. What covers it gets the click.</summary>
    public static void Click(Component control)
    {
        var p = Canvas.FromWorld((control.Get<Element>() ?? throw new ArgumentException($"{control} has no rectangle.")).WorldCentre);
        Click(p.X, p.Y);
    }

    public static void Press(Keys key)
    {
        KeyDown(key);
        KeyUp(key);
    }

    public static void Press(Buttons button)
    {
        PadDown(button);
        PadUp(button);
    }

    /// <summary>Forgets everything held and reported.</summary>
    public static void Reset()
    {
        reports.Clear();
        keys.Clear();
        buttons.Clear();
        hovered.Clear();
        (pressed, clickTarget, dragged, lastClicked) = (null, null, null, null);
        (LeftStick, RightStick, HasPad) = (Vector2.Zero, Vector2.Zero, false);
        (IsHeld, WasPressed, WasReleased) = (false, false, false);
        lastClickAt = ignoredUntil = movedAt = -10;
        picture = 0;
        Position = restsAt = Vector2.Zero;
        UsesPad = false;
        Focus.Clear();
        Actions.Reset();
    }

    // ---- read by the game ----

    public static Vector2 Position { get; private set; }

    /// <summary>The pointer in the coordinates of the UI's objects.</summary>
    public static Vector2 WorldPosition => Canvas.ToWorld(Position);

    /// <summary>Where the last press began.</summary>
    public static Vector2 PressPosition => pointer.PressPosition;

    /// <summary>The primary mouse button or a finger is down.</summary>
    public static bool IsHeld { get; private set; }

    public static bool WasPressed { get; private set; }
    public static bool WasReleased { get; private set; }

    /// <summary>The wheel was turned, wherever the pointer is.</summary>
    public static bool WasTurned { get; private set; }

    /// <summary>Fingers on the screen; a held mouse button counts as one.</summary>
    public static int TouchCount => IsHeld ? 1 : 0;

    public static bool HasPad { get; private set; }

    /// <summary>How strongly the gamepad shakes, 0 to 1. The window passes it on.</summary>
    public static float Rumble { get; set; }

    /// <summary>Whether the last input came from a gamepad. It stays true when that one is unplugged.</summary>
    public static bool UsesPad { get; private set; }

    public static Vector2 LeftStick { get; private set; }
    public static Vector2 RightStick { get; private set; }

    public static bool Holds(Keys key) => keys.Contains(key);
    public static bool Holds(Buttons button) => buttons.Contains(button);
    public static bool Pressed(Keys key) => keysPressed.Contains(key);
    public static bool Pressed(Buttons button) => buttonsPressed.Contains(button);

    /// <summary>Every key that went down in this frame.</summary>
    public static IReadOnlyCollection<Keys> PressedKeys => keysPressed;
    public static IReadOnlyCollection<Buttons> PressedButtons => buttonsPressed;

    /// <summary>
    /// True in the frame in which a press ends that began and ended outside of an element. The click that made the element
    /// appear does not count.
    /// </summary>
    public static bool TappedOutside(Element element) =>
        WasReleased && pressFrame > element.ShownSince && !element.Contains(WorldPosition) && !element.Contains(Canvas.ToWorld(pointer.PressPosition));

    // ---- once a frame ----

    static void BeginFrame()
    {
        bool isSeen = picture != Time.Picture, isFirstSeen = isSeen && ignoredUntil == double.MaxValue;
        picture = Time.Picture;
        WasPressed = WasReleased = WasTurned = false;
        keysPressed.Clear();
        buttonsPressed.Clear();
        while (isSeen && reports.TryPeek(out var next) && CanFollow(next))
        {
            reports.Dequeue();
            Take(next);
        }
        if (Math.Max(LeftStick.LengthSquared(), RightStick.LengthSquared()) > 0.25f)
        {
            UsesPad = true;
        }
        if (isFirstSeen)
        {
            // What was reported until now was meant for the picture before.
            ignoredUntil = Time.Real + toIgnore;
        }
        Hover();
        Actions.Update();
        Focus.Update();
    }

    /// <summary>One press or one release a picture: what a click reveals can never get the same click.</summary>
    static bool CanFollow(in Report r) => r.What switch
    {
        What.Down or What.Up or What.Lost => !WasPressed && !WasReleased,
        What.KeyUp => !keysPressed.Contains((Keys)r.Code),
        What.PadUp => !buttonsPressed.Contains((Buttons)r.Code),
        _ => true,
    };

    static void Take(in Report r)
    {
        switch (r.What)
        {
            case What.Move:
                MoveTo(new Vector2(r.X, r.Y));
                break;
            case What.Down:
                UsesPad = r.Code == 1;
                MoveTo(new Vector2(r.X, r.Y));
                if (!IsHeld)
                {
                    Down(!IsDeaf);
                }
                break;
            case What.Up:
                MoveTo(new Vector2(r.X, r.Y));
                if (IsHeld)
                {
                    Up();
                }
                break;
            case What.Lost when IsHeld:
                clickTarget = null;
                Up();
                break;
            case What.Wheel:
                UsesPad = false;
                pointer.Position = Position;
                pointer.Wheel = r.Y;
                WasTurned = true;
                var under = Canvas.ObjectAt(WorldPosition);
                if ((HandlerOf<IPointerWheel>(under) ?? ListOf(under)) is { } wheel)
                {
                    Call(wheel, static (h, e) => h.OnWheel(e));
                }
                break;
            case What.KeyDown:
                UsesPad = false;
                if (keys.Add((Keys)r.Code) && !IsDeaf)
                {
                    keysPressed.Add((Keys)r.Code);
                }
                break;
            case What.KeyUp:
                keys.Remove((Keys)r.Code);
                break;
            case What.PadDown:
                UsesPad = HasPad = true;
                if (buttons.Add((Buttons)r.Code) && !IsDeaf)
                {
                    buttonsPressed.Add((Buttons)r.Code);
                }
                break;
            case What.PadUp:
                buttons.Remove((Buttons)r.Code);
                break;
        }
    }

    /// <summary>Beside a screen's only list the wheel means that one.</summary>
    static ScrollView? ListOf(SceneObject? under)
    {
        for (var o = under; o is not null; o = o.Parent)
        {
            if (o.Components.Any(static part => part is ICancel))
            {
                return o.GetAllInChildren<ScrollView>().FindAll(static list => list.Range != Vector2.Zero) is [var only] ? only : null;
            }
        }
        return null;
    }

    /// <summary>A press may be as old as the last picture.</summary>
    static bool IsDeaf => Time.Real - Time.UnscaledDelta < ignoredUntil;

    /// <param name="counts">Else it hits nothing and is only held, as a key: whoever goes on holding it steers once the screen has closed.</param>
    static void Down(bool counts)
    {
        (IsHeld, WasPressed) = (true, counts);
        pressFrame = counts ? Time.Frame : 0;
        waited = Time.UnscaledDelta;
        pressedAt = Time.Real - waited;
        dragged = null;
        pointer.Held = true;
        pointer.PressPosition = pointer.Position = Position;
        pointer.Delta = Vector2.Zero;
        var hit = counts ? Canvas.ObjectAt(WorldPosition) : null;
        pressed = ObjectOf<IPointerDown>(hit);
        clickTarget = ObjectOf<IPointerClick>(hit);
        below.Clear();
        for (var o = hit; o is not null; o = o.Parent)
        {
            below.Add(o);
            if (First<ScrollView>(o)?.Stop() == true)
            {
                (pressed, clickTarget) = (null, null);
            }
        }
        Tell<IPointerDown>(pressed, static (h, e) => h.OnPointerDown(e));
    }

    static void MoveTo(Vector2 to)
    {
        if (to == Position)
        {
            return;
        }
        pointer.Delta = to - Position;
        Position = pointer.Position = to;
        if ((to - restsAt).Length() > DragDistance)
        {
            (restsAt, movedAt) = (to, Time.Real);
        }
        if (!IsHeld)
        {
            return;
        }
        // Until somebody takes it: a pull along a list may begin across it.
        if (dragged is null && (to - pointer.PressPosition).Length() > DragDistance)
        {
            var step = pointer.Delta;
            pointer.Delta = to - pointer.PressPosition;
            BeginDrag();
            pointer.Delta = step;
        }
        if (dragged.Alive() && dragged is IPointerDrag on)
        {
            Call(on, static (h, e) => h.OnDrag(e));
        }
    }

    static void BeginDrag()
    {
        dragged = FindDragged();
        if (dragged is not IPointerDrag drag)
        {
            return;
        }
        // A press that becomes a drag of something else is no click any more.
        if (!ReferenceEquals(dragged.Object, clickTarget))
        {
            clickTarget = null;
            if (!ReferenceEquals(dragged.Object, pressed))
            {
                Tell<IPointerUp>(pressed, static (h, e) => h.OnPointerUp(e));
                pressed = null;
            }
        }
        Call(drag, static (h, e) => h.OnDragBegin(e));
    }

    static Component? FindDragged()
    {
        foreach (var o in below)
        {
            if (o.IsDestroyed || !o.ActiveInHierarchy)
            {
                continue;
            }
            for (int i = 0; i < o.Components.Count; i++)
            {
                if (o.Components[i] is { Enabled: true } c and IPointerDrag drag && drag.WantsDrag(pointer))
                {
                    return c;
                }
            }
        }
        return null;
    }

    static void Up()
    {
        IsHeld = false;
        WasReleased = true;
        pointer.Held = false;
        pointer.Position = Position;
        var hit = ObjectOf<IPointerClick>(Canvas.ObjectAt(WorldPosition));
        var target = clickTarget;
        Tell<IPointerUp>(pressed, static (h, e) => h.OnPointerUp(e));
        if (dragged.Alive() && dragged is IPointerDrag drag)
        {
            Call(drag, static (h, e) => h.OnDragEnd(e));
        }
        (pressed, clickTarget, dragged) = (null, null, null);
        if (target is null || target.IsDestroyed || !ReferenceEquals(target, hit))
        {
            return;
        }
        // The release may have waited, too: only one of both is taken in a picture.
        double since = Time.Real - Time.UnscaledDelta - waited - lastClickAt;
        bool isSame = ReferenceEquals(lastClicked, target), again = isSame && since < DoubleClickSeconds;
        // The second half of a double click is not meant for what the first half opened or uncovered. Where the first one's control can still be clicked, it has only moved on, as chapters do.
        // What costs something goes by when the press began: a hand stops before a press, not in the middle of it.
        bool isTooSoon = target.Get<Selectable>() is { Costs: true } ? pressedAt - lastClickAt < SecondsToStop : since < DoubleClickSeconds;
        if (!isSame && isTooSoon && (Position - lastClickPlace).Length() < SamePlace && !(lastClicked.OrNone()?.Get<Selectable>() is { IsInteractable: true } first && Focus.IsSeen(first)))
        {
            return;
        }
        clicks = again ? clicks + 1 : 1;
        (lastClicked, lastClickAt, lastClickPlace) = (target, Time.Real, Position);
        pointer.ClickCount = clicks;
        Tell<IPointerClick>(target, static (h, e) => h.OnPointerClick(e));
    }

    /// <summary>Tells the objects under the pointer and their parents that it came or went; also when they moved, not it.</summary>
    static void Hover()
    {
        hover.Position = Position;
        hover.Held = IsHeld;
        var hit = Canvas.ObjectAt(WorldPosition);
        for (int i = hovered.Count - 1; i >= 0; i--)
        {
            var o = hovered[i];
            if (o.IsDestroyed || !IsAtOrAbove(o, hit))
            {
                hovered.RemoveAt(i);
                if (!o.IsDestroyed)
                {
                    Tell<IPointerExit>(o, static (h, e) => h.OnPointerExit(e), hover);
                }
            }
        }
        for (var o = hit; o.Alive(); o = o.Parent)
        {
            if (!hovered.Contains(o))
            {
                hovered.Add(o);
                Tell<IPointerEnter>(o, static (h, e) => h.OnPointerEnter(e), hover);
            }
        }
    }

    static bool IsAtOrAbove(SceneObject o, SceneObject? hit)
    {
        for (; hit is not null; hit = hit.Parent)
        {
            if (ReferenceEquals(o, hit))
            {
                return true;
            }
        }
        return false;
    }

    static SceneObject? ObjectOf<T>(SceneObject? from) where T : class
    {
        for (var o = from; o is not null; o = o.Parent)
        {
            if (First<T>(o) is not null)
            {
                return o;
            }
        }
        return null;
    }

    static T? HandlerOf<T>(SceneObject? from) where T : class => ObjectOf<T>(from) is { } o ? First<T>(o) : null;

    static T? First<T>(SceneObject o) where T : class
    {
        for (int i = 0; i < o.Components.Count; i++)
        {
            if (o.Components[i] is { Enabled: true, IsDestroyed: false } c and T handler)
            {
                return handler;
            }
        }
        return null;
    }

    static void Tell<T>(SceneObject? o, Action<T, PointerEvent> what, PointerEvent? e = null) where T : class
    {
        if (o is null || o.IsDestroyed)
        {
            return;
        }
        for (int i = 0; i < o.Components.Count; i++)
        {
            if (o.Components[i] is { Enabled: true, IsDestroyed: false } c and T handler)
            {
                Call(handler, what, e);
            }
        }
    }

    static void Call<T>(T handler, Action<T, PointerEvent> what, PointerEvent? e = null)
    {
        try
        {
            what(handler, e ?? pointer);
        }
        catch (Exception fault) when (!World.ThrowErrors)
        {
            Log.Error($"{handler}: {fault}");
        }
    }
}
