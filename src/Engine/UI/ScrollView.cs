using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// A window onto a larger content, moved by dragging, flinging, the mouse wheel and by code. It runs in real time.
/// The content's place is its upper left corner: things in it are placed from there, whatever its size becomes.
/// </summary>
public sealed class ScrollView : Component, IPointerDrag, IPointerDown, IPointerWheel
{
    /// <summary>Part of the speed that is left after a second.</summary>
    const float Glide = 0.135f;

    Element? element, contentElement;
    Vector2 offset, velocity, placedSize, glideFrom, glideTo;
    float glideTime, glideLength;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    public SceneObject Content { get; set; } = null!;

    public Element ContentElement => contentElement ??= Content.GetOrAdd<Element>();

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;

    /// <summary>Gets the wheel's notches instead, for a list that goes by whole steps: 1 is onward, -1 back.</summary>
    public Action<int>? WheelSteps { get; set; }

    /// <summary>Canvas units a second, in the directions of <see cref="Offset"/>.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public bool IsDragged { get; private set; }

    /// <summary>How far the content is moved: x to the left, y upward; 0 shows its beginning.</summary>
    public Vector2 Offset
    {
        get => offset;
        set
        {
            offset = value;
            Place();
        }
    }

    /// <summary>The largest offset.</summary>
    public Vector2 Range => Vector2.Max(Vector2.Zero, ContentElement.Size * new Vector2(Content.LocalScale.X, Content.LocalScale.Y) - Element.Size);

    /// <summary>0 to 1 on each axis; 0 is left and bottom. What does not scroll stands at 0 and 1.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var range = Range;
            return new Vector2(range.X > 0 ? offset.X / range.X : 0, range.Y > 0 ? 1 - offset.Y / range.Y : 1);
        }
        set
        {
            var range = Range;
            glideLength = 0;
            velocity = Vector2.Zero;
            Offset = new Vector2(Horizontal ? value.X * range.X : offset.X, Vertical ? (1 - value.Y) * range.Y : offset.Y);
        }
    }

    /// <summary>Moves there in some seconds, slowing down.</summary>
    public void GlideTo(Vector2 targetOffset, float seconds = 0.3f)
    {
        targetOffset = Vector2.Clamp(targetOffset, Vector2.Zero, Range);
        velocity = Vector2.Zero;
        if (seconds <= 0)
        {
            glideLength = 0;
            Offset = targetOffset;
            return;
        }
        (glideFrom, glideTo, glideTime, glideLength) = (offset, targetOffset, 0, seconds);
    }

    /// <summary>The offset at which an element of the content stands in the middle, as far as the ends allow.</summary>
    public Vector2 OffsetFor(Element item)
    {
        var p = Content.InverseTransformPoint(item.WorldCentre) - ContentElement.TopLeft;
        var wanted = new Vector2(p.X * Content.LocalScale.X, -p.Y * Content.LocalScale.Y) - Element.Size / 2;
        wanted = Vector2.Clamp(wanted, Vector2.Zero, Range);
        return new Vector2(Horizontal ? wanted.X : offset.X, Vertical ? wanted.Y : offset.Y);
    }

    /// <summary>Whether scrolling can bring a place of the content into view: not where it lies beside the track.</summary>
    internal bool CanShow(Vector2 world)
    {
        var p = Object.InverseTransformPoint(world) - Element.Centre;
        return (Horizontal || Math.Abs(p.X) <= Element.Width / 2) && (Vertical || Math.Abs(p.Y) <= Element.Height / 2);
    }

    /// <summary>Scrolls to an element only where it is not seen whole.</summary>
    public void BringIntoView(Element item)
    {
        var half = item.Size / 2;
        var p = Object.InverseTransformPoint(item.WorldCentre) - Element.Centre;
        var free = Element.Size / 2 - half;
        if (Math.Abs(p.X) > free.X && Horizontal || Math.Abs(p.Y) > free.Y && Vertical)
        {
            GlideTo(OffsetFor(item), 0.2f);
        }
    }

    void Place()
    {
        var corner = Element.TopLeft - ContentElement.TopLeft * new Vector2(Content.LocalScale.X, Content.LocalScale.Y);
        placedSize = Element.Size;
        Content.LocalPosition = new Vector3(corner.X - offset.X, corner.Y + offset.Y, 0);
    }

    public override void OnStarted() => Place();

    public override void LateFrameTick()
    {
        float dt = Time.UnscaledDelta;
        if (dt <= 0)
        {
            return;
        }
        var before = offset;
        var range = Range;
        if (IsDragged)
        {
            dragTime += dt;
            if (picture != Time.Picture)        // the hand moves once in each
            {
                velocity = Vector2.Lerp(velocity, (offset - dragBefore) / dragTime, Math.Min(1, dragTime * 20));
                (picture, dragBefore, dragTime) = (Time.Picture, offset, 0);
            }
        }
        else if (glideLength > 0)
        {
            glideTime = Math.Min(glideLength, glideTime + dt);
            float left = 1 - glideTime / glideLength;
            offset = glideFrom + (glideTo - glideFrom) * (1 - left * left);
            if (glideTime >= glideLength)
            {
                glideLength = 0;
            }
        }
        else
        {
            offset = new Vector2(Run(offset.X, ref velocity.X, range.X, dt), Run(offset.Y, ref velocity.Y, range.Y, dt));
        }
        if (offset != before || placedSize != Element.Size)
        {
            Place();
        }
    }

    float Run(float at, ref float speed, float range, float dt)
    {
        float beyond = at < 0 ? at : at > range ? at - range : 0;
        if (beyond != 0)
        {
            // Back to the end, fast at first.
            speed = 0;
            float left = beyond * MathF.Pow(0.00002f, dt);
            return at - beyond + (Math.Abs(left) < 0.5f ? 0 : left);
        }
        if (speed == 0)
        {
            return at;
        }
        speed *= MathF.Pow(Glide, dt);
        if (Math.Abs(speed) < 10)
        {
            speed = 0;
        }
        at += speed * dt;
        if (Math.Abs(speed) < 300 && (at < 0 || at > range))
        {
            speed = 0;
            return Math.Clamp(at, 0, range);
        }
        return at;
    }

    // ---- pointer ----

    Vector2 dragStart, dragBefore;
    float dragTime;     // since it was measured last
    long picture;

    /// <summary>A press stops it, also one on a control that passes by. True where it ran: nothing else was meant.</summary>
    internal bool Stop()
    {
        const float Crawls = 150;       // canvas units a second; what is slower can be aimed at
        bool ran = velocity.Length() > Crawls;
        velocity = Vector2.Zero;
        return ran;
    }

    public void OnPointerDown(PointerEvent e)
    {
        velocity = Vector2.Zero;
        glideLength = 0;
    }

    public bool WantsDrag(PointerEvent e) =>
        Horizontal && Vertical || (Math.Abs(e.Delta.X) > Math.Abs(e.Delta.Y) ? Horizontal : Vertical);

    public void OnDragBegin(PointerEvent e)
    {
        IsDragged = true;
        dragStart = dragBefore = offset;
        dragTime = 0;
        velocity = Vector2.Zero;
        glideLength = 0;
    }

    public void OnDrag(PointerEvent e)
    {
        // The hand moves over the window, the content in its own units.
        var to = dragStart + (e.PressPosition - e.Position) / (Math.Max(1e-5f, Object.WorldScale.X) * Canvas.UnitsPerWorldUnit);
        var range = Range;
        offset = new Vector2(Horizontal ? Soft(to.X, range.X) : offset.X, Vertical ? Soft(to.Y, range.Y) : offset.Y);
        Place();

        float Soft(float v, float end)
        {
            float beyond = v < 0 ? v : v > end ? v - end : 0;
            return v - beyond + beyond * 0.45f;
        }
    }

    public void OnDragEnd(PointerEvent e) => IsDragged = false;

    public void OnWheel(PointerEvent e)
    {
        const float Turn = 140;
        if (IsDragged)
        {
            return;     // it would jump there when it is let go
        }
        if (WheelSteps is not null)
        {
            WheelSteps(-Math.Sign(e.Wheel));
            return;
        }
        var way = Vertical ? new Vector2(0, -e.Wheel * Turn) : new Vector2(-e.Wheel * Turn, 0);
        GlideTo((glideLength > 0 ? glideTo : offset) + way, 0.18f);
    }

    public override void OnDeactivated()
    {
        IsDragged = false;
        velocity = Vector2.Zero;
    }
}

/// <summary>Hands wheel and drags on to a list, from a frame that is larger. Of several lists one is shown at a time.</summary>
public sealed class ScrollsFor : Component, IPointerDrag, IPointerDown, IPointerWheel
{
    public required ScrollView[] Lists { get; init; }

    ScrollView List => Array.Find(Lists, static list => list.Object.ActiveInHierarchy) ?? Lists[0];

    public void OnPointerDown(PointerEvent e) => List.OnPointerDown(e);

    public bool WantsDrag(PointerEvent e) => List.WantsDrag(e);

    public void OnDragBegin(PointerEvent e) => List.OnDragBegin(e);

    public void OnDrag(PointerEvent e) => List.OnDrag(e);

    public void OnDragEnd(PointerEvent e) => List.OnDragEnd(e);

    public void OnWheel(PointerEvent e) => List.OnWheel(e);
}
