using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// The rectangle of a UI object. Sizes and local positions are canvas units, y up; the object's own place is the
/// <see cref="Pivot"/> point of its rectangle, so that a change of size leaves that point where it is.
/// </summary>
public sealed class Element : Component
{
    public Element() { }

    public Element(float width, float height) => Size = new Vector2(width, height);

    public Vector2 Size { get; set; }

    /// <summary>(0, 0) is the lower left corner, (1, 1) the upper right one.</summary>
    public Vector2 Pivot { get; set; } = new(0.5f, 0.5f);

    /// <summary>It lies over the whole window, for clicks too, however small its canvas stands in there.</summary>
    public bool CoversWindow { get; set; }

    /// <summary>The frame in which the object was last activated.</summary>
    public long ShownSince { get; private set; }

    public float Width { get => Size.X; set => Size = Size with { X = value }; }
    public float Height { get => Size.Y; set => Size = Size with { Y = value }; }

    /// <summary>Middle of the rectangle, seen from the object's place.</summary>
    public Vector2 Centre => (new Vector2(0.5f, 0.5f) - Pivot) * Size;

    /// <summary>Upper left corner, seen from the object's place.</summary>
    public Vector2 TopLeft => new(-Pivot.X * Size.X, (1 - Pivot.Y) * Size.Y);

    /// <summary>Middle of the rectangle in the world.</summary>
    public Vector2 WorldCentre => Object.TransformPoint(Centre);

    public override void OnActivated() => ShownSince = Time.Frame;

    public bool Contains(Vector2 world)
    {
        if (CoversWindow)
        {
            return true;
        }
        if (Math.Abs(Object.WorldScale.X) < 1e-5f)
        {
            return false;       // too small to tell one place from another: it would be hit from everywhere as it begins to grow
        }
        var p = Object.InverseTransformPoint(world) + Pivot * Size;
        return p.X >= 0 && p.Y >= 0 && p.X <= Size.X && p.Y <= Size.Y && Size != Vector2.Zero;
    }

    /// <summary>Large enough to reach every edge of the window from a middle that may lie beside the window's own.</summary>
    internal Vector2 SizeOverWindow(in Placement centre)
    {
        const float Margin = 0.2f; // world units: a screen may be sliding in
        var half = Canvas.WindowInWorld / 2 + new Vector2(Math.Abs(centre.X) + Margin, Math.Abs(centre.Y) + Margin);
        return Vector2.Max(Size, 2 * half / new Vector2(Math.Max(1e-5f, Math.Abs(centre.A)), Math.Max(1e-5f, Math.Abs(centre.D))));
    }

    /// <summary>A point of the world as <see cref="Place"/> takes it for something in this rectangle.</summary>
    public Vector2 FromWorld(Vector2 world)
    {
        var p = Object.InverseTransformPoint(world) - TopLeft;
        return new Vector2(p.X, -p.Y);
    }

    /// <summary>Lower left, upper left, upper right, lower right, in the world.</summary>
    public void WorldCorners(Span<Vector2> into)
    {
        var low = -Pivot * Size;
        var high = low + Size;
        into[0] = Object.TransformPoint(low);
        into[1] = Object.TransformPoint(new Vector2(low.X, high.Y));
        into[2] = Object.TransformPoint(high);
        into[3] = Object.TransformPoint(new Vector2(high.X, low.Y));
    }

    /// <summary>Puts the middle of this rectangle at a point counted from the parent's upper left corner, y down.</summary>
    public Element Place(float x, float y)
    {
        var corner = Object.Parent?.Get<Element>()?.TopLeft ?? Vector2.Zero;
        Object.LocalPosition = new Vector3(corner + new Vector2(x, -y) - Centre, Object.LocalPosition.Z);
        return this;
    }

    /// <summary>Where <see cref="Place"/> would put it now.</summary>
    public Vector2 PlaceInParent
    {
        get
        {
            var corner = Object.Parent?.Get<Element>()?.TopLeft ?? Vector2.Zero;
            var p = Object.LocalPosition.XY() + Centre - corner;
            return new Vector2(p.X, -p.Y);
        }
    }
}

/// <summary>Fades, locks or lets through everything on its object and below.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>False: nothing below can be pressed, but it still stops clicks.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>False: clicks pass through to what is behind.</summary>
    public bool BlocksInput { get; set; } = true;
}

/// <summary>Cuts off what its descendants draw outside of its rectangle, for clicks too.</summary>
public sealed class Mask : Component;
