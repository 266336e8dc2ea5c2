using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// An area that touches others: a circle where <see cref="Radius"/> is set, else a box. Sizes grow with the object's
/// scale. Contacts are found after the physics ticks, also for objects that were moved by writing their place.
/// All components of the two objects hear of them.
/// </summary>
public sealed class Collider : Component
{
    internal int layer = -1, place = -1, contacts, seenComponents = -1;
    internal float left, right;
    internal Shape shape;
    bool listens;

    /// <summary>Centre, in the object's own units.</summary>
    public Vector2 Offset { get; set; }

    public float Radius { get; set; }

    /// <summary>Full width and height of a box.</summary>
    public Vector2 Size { get; set; }

    public string Tag => Object.Tag;

    /// <summary>True where a component of the object overrides a contact hook. Two that don't listen cost nothing.</summary>
    internal bool Listens
    {
        get
        {
            if (seenComponents != Object.Components.Count)
            {
                seenComponents = Object.Components.Count;
                listens = false;
                for (int i = 0; i < seenComponents; i++)
                {
                    listens |= Object.Components[i].Facts.Contacts;
                }
            }
            return listens;
        }
    }

    public override void OnActivated() => Physics.Add(this);

    public override void OnDeactivated() => Physics.Remove(this);

    /// <summary>Reads the place from the object, which may have moved since the last step. Gives half the width.</summary>
    internal float Refresh()
    {
        Object.WorldMatrix(out float a, out float b, out float c, out float d, out float x, out float y);
        shape.X = x + a * Offset.X + c * Offset.Y;
        shape.Y = y + b * Offset.X + d * Offset.Y;
        float width = MathF.Sqrt(a * a + b * b), height = MathF.Sqrt(c * c + d * d);
        if (Radius > 0)
        {
            return shape.Radius = Math.Max(1e-6f, Radius * Math.Max(width, height)); // with 0 it would be a box
        }
        shape.Radius = 0;
        shape.HalfWidth = Size.X * width / 2;
        shape.HalfHeight = Size.Y * height / 2;
        (shape.Cos, shape.Sin) = width > 1e-9f ? (a / width, b / width) : (1, 0);
        return Math.Abs(shape.Cos) * shape.HalfWidth + Math.Abs(shape.Sin) * shape.HalfHeight;
    }
}

/// <summary>A circle, or a box that may be turned.</summary>
struct Shape
{
    public float X, Y, Radius, HalfWidth, HalfHeight, Cos, Sin;

    public static bool Touch(in Shape a, in Shape b)
    {
        if (a.Radius > 0)
        {
            if (b.Radius > 0)
            {
                float dx = a.X - b.X, dy = a.Y - b.Y, reach = a.Radius + b.Radius;
                return dx * dx + dy * dy <= reach * reach;
            }
            return b.DistanceSquared(a.X, a.Y) <= a.Radius * a.Radius;
        }
        if (b.Radius > 0)
        {
            return a.DistanceSquared(b.X, b.Y) <= b.Radius * b.Radius;
        }
        return Overlap(a, b) && Overlap(b, a);
    }

    /// <summary>Squared distance of a point from the box, 0 inside.</summary>
    public readonly float DistanceSquared(float x, float y)
    {
        float dx = x - X, dy = y - Y;
        float u = Math.Max(0, Math.Abs(dx * Cos + dy * Sin) - HalfWidth);
        float v = Math.Max(0, Math.Abs(dy * Cos - dx * Sin) - HalfHeight);
        return u * u + v * v;
    }

    /// <summary>True when neither axis of the first box parts the two.</summary>
    static bool Overlap(in Shape a, in Shape b)
    {
        float dx = b.X - a.X, dy = b.Y - a.Y;
        float cos = Math.Abs(a.Cos * b.Cos + a.Sin * b.Sin), sin = Math.Abs(a.Cos * b.Sin - a.Sin * b.Cos);
        return Math.Abs(dx * a.Cos + dy * a.Sin) <= a.HalfWidth + b.HalfWidth * cos + b.HalfHeight * sin
            && Math.Abs(dy * a.Cos - dx * a.Sin) <= a.HalfHeight + b.HalfWidth * sin + b.HalfHeight * cos;
    }

    /// <summary>How far along a ray of unit direction it enters this shape; negative where it misses.</summary>
    public readonly float Ray(float x, float y, float dx, float dy)
    {
        if (Radius > 0)
        {
            float ox = x - X, oy = y - Y, b = ox * dx + oy * dy, c = ox * ox + oy * oy - Radius * Radius;
            if (c <= 0)
            {
                return 0;
            }
            float root = b * b - c;
            return b > 0 || root < 0 ? -1 : -b - MathF.Sqrt(root);
        }
        float px = (x - X) * Cos + (y - Y) * Sin, py = (y - Y) * Cos - (x - X) * Sin;
        float ux = dx * Cos + dy * Sin, uy = dy * Cos - dx * Sin;
        float near = 0, far = float.MaxValue;
        return Slab(px, ux, HalfWidth, ref near, ref far) && Slab(py, uy, HalfHeight, ref near, ref far) ? near : -1;

        static bool Slab(float p, float u, float half, ref float near, ref float far)
        {
            if (Math.Abs(u) < 1e-9f)
            {
                return Math.Abs(p) <= half;
            }
            float t1 = (-half - p) / u, t2 = (half - p) / u;
            near = Math.Max(near, Math.Min(t1, t2));
            far = Math.Min(far, Math.Max(t1, t2));
            return near <= far;
        }
    }
}
