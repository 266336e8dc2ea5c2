using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// The stick on the screen: it comes to where a finger or the mouse presses inside its area. Keys and a gamepad's stick
/// steer through it too.
/// </summary>
public sealed class Joystick : Component, IPointerDown, IPointerUp, IPointerDrag
{
    static readonly List<Joystick> active = [];

    Element? element;
    Vector2 pull;
    Vector3 home;
    bool held;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    /// <summary>The plate, which moves under the finger, and the knob on it.</summary>
    public SceneObject? Plate { get; set; }
    public SceneObject? Knob { get; set; }

    /// <summary>How far the knob can leave the middle, in canvas units.</summary>
    public float Reach { get; set; } = 90;

    /// <summary>0 to 1 long, y up.</summary>
    public Vector2 Direction => !Enabled || !Object.ActiveInHierarchy ? Vector2.Zero : held ? pull : Actions.Move.Value;

    /// <summary>True while a stick is in use: time runs and no screen covers it.</summary>
    public static bool IsSteering
    {
        get
        {
            if (Time.Scale == 0)
            {
                return false;
            }
            foreach (var stick in active)
            {
                var hit = Canvas.ObjectAt(stick.Plate.OrNone()?.Position2 ?? stick.Element.WorldCentre);
                if (ReferenceEquals(hit, stick.Object))
                {
                    return true;
                }
            }
            return false;
        }
    }

    public override void OnCreated() => home = Plate.OrNone()?.LocalPosition ?? Vector3.Zero;

    public override void OnActivated() => active.Add(this);

    public override void OnDeactivated()
    {
        active.Remove(this);
        Release();
    }

    public override void FrameTick()
    {
        if (!held && Knob.OrNone() is { } knob)
        {
            knob.LocalPosition = new Vector3(Direction * Reach, 0);
        }
    }

    public void OnPointerDown(PointerEvent e)
    {
        held = true;
        pull = Vector2.Zero;
        if (Plate.OrNone() is { } plate)
        {
            plate.Position2 = e.World;
        }
    }

    public void OnDrag(PointerEvent e)
    {
        var way = new Vector2(e.Position.X - e.PressPosition.X, e.PressPosition.Y - e.Position.Y) / Reach;
        pull = way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
        if (Knob.OrNone() is { } knob)
        {
            knob.LocalPosition = new Vector3(pull * Reach, 0);
        }
    }

    public void OnPointerUp(PointerEvent e) => Release();

    void Release()
    {
        held = false;
        pull = Vector2.Zero;
        if (Plate.OrNone() is { } plate)
        {
            plate.LocalPosition = home;
        }
    }
}
