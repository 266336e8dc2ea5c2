using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// The stick on the screen: it comes to where a finger or the mouse presses inside its area, and follows a pull that goes
/// further than it reaches, so that the way back is short. It also takes over a press that began on a screen which has
/// closed since: whoever holds the button walks. Keys and a gamepad's stick steer through it too, and go before the mouse:
/// who walks with them holds its button to shoot, and moves it to aim.
/// </summary>
public sealed class Joystick : Component, IPointerDrag
{
    const float Slack = 8; // canvas units that a resting hand may stray

    static readonly List<Joystick> active = [];

    Element? element;
    Vector2 middle;
    Vector3 home;
    bool pulled;

    /// <summary>Keys or a gamepad have steered since the mouse was pressed: until it is let go it does not.</summary>
    bool onlyAims;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    /// <summary>The plate, which moves under the finger, and the knob on it.</summary>
    public SceneObject? Plate { get; set; }
    public SceneObject? Knob { get; set; }

    /// <summary>How far the knob can leave the middle, in canvas units.</summary>
    public float Reach { get; set; } = 90;

    /// <summary>A finger or the mouse steers with it.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>0 to 1 long, y up.</summary>
    public Vector2 Direction => !Enabled || !Object.ActiveInHierarchy ? Vector2.Zero : IsHeld && Input.IsHeld ? Pull() : Actions.Move.Value;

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

    /// <summary>Not where keys choose on a menu. Less is a gamepad's stick that lies there and drifts.</summary>
    static bool IsSteeredOtherwise => Time.Scale > 0 && Actions.Move.Value.LengthSquared() > 0.25f;

    public override void FrameTick()
    {
        onlyAims = Input.IsHeld && (onlyAims || IsSteeredOtherwise);
        if (IsHeld && (!Input.IsHeld || onlyAims))
        {
            Release();
        }
        else if (!IsHeld && Input.IsHeld && !onlyAims && Time.Scale > 0 && IsPressed)
        {
            (IsHeld, pulled) = (true, false);
            MoveTo(Input.PressPosition);
        }
        if (Knob.OrNone() is { } knob)
        {
            knob.LocalPosition = new Vector3(Direction * Reach, 0);
        }
    }

    /// <summary>Nothing covers it where the press began. A quick hand may be over a button by the first picture.</summary>
    bool IsPressed => ReferenceEquals(Canvas.ObjectAt(Canvas.ToWorld(Input.PressPosition)), Object);

    /// <summary>Without this a press that moves would belong to whoever lies below. The stick asks for the pointer's place itself.</summary>
    public void OnDrag(PointerEvent e)
    {
    }

    void MoveTo(Vector2 at)
    {
        middle = at;
        if (Plate.OrNone() is { } plate)
        {
            plate.Position2 = Canvas.ToWorld(at);
        }
    }

    Vector2 Pull()
    {
        var way = Input.Position - middle;
        float length = way.Length();
        pulled |= length > Slack;
        if (!pulled)
        {
            return Vector2.Zero;
        }
        if (length > Reach)
        {
            MoveTo(Input.Position - way * (Reach / length));
            way *= Reach / length;
        }
        return new Vector2(way.X, -way.Y) / Reach;
    }

    void Release()
    {
        IsHeld = false;
        if (Plate.OrNone() is { } plate)
        {
            plate.LocalPosition = home;
        }
    }
}
