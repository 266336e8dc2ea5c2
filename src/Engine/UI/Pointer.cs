using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>What the pointer does, told to the topmost object under it and from there upward to whoever listens.</summary>
public sealed class PointerEvent
{
    /// <summary>Canvas units from the upper left corner, y down.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last event of this kind, y down.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The same place in the coordinates of the objects.</summary>
    public Vector2 World => Canvas.ToWorld(Position);

    /// <summary>True while the mouse button or a finger is down.</summary>
    public bool Held { get; internal set; }

    /// <summary>1 for a single click, 2 for the second of a double click, and so on.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>Turns of the mouse wheel, up is positive.</summary>
    public float Wheel { get; internal set; }
}

/// <summary>An object with one of these takes the pointer: what lies behind it gets nothing.</summary>
public interface IPointerTarget;

public interface IPointerEnter : IPointerTarget
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit : IPointerTarget
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDown : IPointerTarget
{
    void OnPointerDown(PointerEvent e);
}

public interface IPointerUp : IPointerTarget
{
    void OnPointerUp(PointerEvent e);
}

public interface IPointerClick : IPointerTarget
{
    void OnPointerClick(PointerEvent e);
}

public interface IPointerDrag : IPointerTarget
{
    /// <summary>False leaves the movement to a parent: a row that scrolls sideways inside a list that scrolls up and down.</summary>
    bool WantsDrag(PointerEvent e) => true;

    void OnDragBegin(PointerEvent e) { }
    void OnDrag(PointerEvent e);
    void OnDragEnd(PointerEvent e) { }
}

public interface IPointerWheel : IPointerTarget
{
    void OnWheel(PointerEvent e);
}

/// <summary>Told to all components of an object that gains or loses the focus of keyboard and gamepad.</summary>
public interface IFocusEvents
{
    void OnSelect();
    void OnDeselect();
}

public interface ICancel
{
    /// <summary>False passes the key on to the parents.</summary>
    bool OnCancel();
}

public enum PointerEventType { Enter, Exit, Down, Up, Click, DragBegin, Drag, DragEnd, Wheel }

/// <summary>Pointer events as lists of listeners, one entry an event type.</summary>
public sealed class EventTrigger : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IPointerDrag
{
    public sealed class Entry(PointerEventType type)
    {
        public PointerEventType Type { get; } = type;
        public EventList<PointerEvent> Callback { get; } = new();
    }

    public List<Entry> Entries { get; } = [];

    void Raise(PointerEventType type, PointerEvent e)
    {
        for (int i = 0; i < Entries.Count; i++)
        {
            if (Entries[i].Type == type)
            {
                Entries[i].Callback.Invoke(e);
            }
        }
    }

    public void OnPointerEnter(PointerEvent e) => Raise(PointerEventType.Enter, e);
    public void OnPointerExit(PointerEvent e) => Raise(PointerEventType.Exit, e);
    public void OnPointerDown(PointerEvent e) => Raise(PointerEventType.Down, e);
    public void OnPointerUp(PointerEvent e) => Raise(PointerEventType.Up, e);
    public void OnPointerClick(PointerEvent e) => Raise(PointerEventType.Click, e);

    public bool WantsDrag(PointerEvent e) => Entries.Exists(static t => t.Type is PointerEventType.Drag or PointerEventType.DragBegin);
    public void OnDragBegin(PointerEvent e) => Raise(PointerEventType.DragBegin, e);
    public void OnDrag(PointerEvent e) => Raise(PointerEventType.Drag, e);
    public void OnDragEnd(PointerEvent e) => Raise(PointerEventType.DragEnd, e);
}
