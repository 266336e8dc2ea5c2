/*
 * Draws ribbons as rows of quads: LineRenderer through given points, TrailRenderer along the
 * recent way of its object. Both work out a sideways vector at the two ends of a piece and pass
 * the corners to Painter.Quad; neighbouring pieces use the same vector at their common point, so
 * no gap opens. The trail gathers its places in LateFrameTick and only reads them in Draw, where
 * the last piece runs on to the object's present place.
 */
using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A line through points of the world, plain or with a picture along it.</summary>
public sealed class LineRenderer : Drawable
{
    public LineRenderer() => Order = DrawLayer.Effect;

    public List<Vector2> Points { get; } = [];

    /// <summary>In world units.</summary>
    public float StartWidth { get; set; } = 0.1f;
    public float EndWidth { get; set; } = 0.1f;

    public bool Closed { get; set; }

    /// <summary>Repeated along the line, from left to right; none = a plain line.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Points are relative to the object instead of the world.</summary>
    public bool Local { get; set; }

    /// <summary>
    /// Replaces the former points with copies, so the caller's span is not kept.
    /// </summary>
    public void Set(params ReadOnlySpan<Vector2> points)
    {
        Points.Clear();
        Points.AddRange(points);
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        // Three points make two pieces, or three when closed, the last leading back to the first.
        // Without points an open line gets -1 and the loop does not run.
        int pieces = Closed ? Points.Count : Points.Count - 1;
        float along = 0;
        for (int i = 0; i < pieces; i++)
        {
            Vector2 a = Point(i), b = Point(i + 1), way = b - a;
            float length = way.Length();
            // So short a piece has no dependable direction.
            if (length < 1e-4f)
            {
                continue;
            }
            // The width changes by the number of pieces, not by their length: with four pieces,
            // the second covers 0.25 to 0.5 however long it is.
            float from = i / (float)pieces, to = (i + 1f) / pieces;
            Vector2 sideA = Side(i, from), sideB = Side(i + 1, to);
            var part = Vector4.Zero;
            if (Sprite is not null)
            {
                // Picture units per world unit, chosen so that the picture's height fills
                // StartWidth: height 16 on width 0.5 gives 32, and a piece 2 long uses 64 of the
                // picture. The Max keeps a zero width from dividing by zero.
                float unit = Sprite.Size.Y / Math.Max(0.01f, StartWidth);
                part = new Vector4(along, 0, along + length * unit, Sprite.Size.Y);
                along += length * unit;
            }
            painter.Quad(Sprite?.Picture, a + sideA, b + sideB, b - sideB, a - sideA, part, Color, Color);
        }
    }

    Vector2 Point(int i)
    {
        // Wraps around, so -1 is the last point and Count the first; closed lines need both.
        Vector2 p = Points[(i + Points.Count) % Points.Count];
        return Local ? Object.TransformPoint(p) : p;
    }

    /// <summary>Half the width, across the middle of the directions before and after a point, so that corners close.</summary>
    Vector2 Side(int i, float t)
    {
        bool first = !Closed && i == 0, last = !Closed && i == Points.Count - 1;
        Vector2 before = first ? Vector2.Zero : (Point(i) - Point(i - 1)).Unit(), after = last ? Vector2.Zero : (Point(i + 1) - Point(i)).Unit();
        Vector2 way = (before + after).Unit();
        // The line turns straight back here and the two directions cancel out, so the outgoing one
        // is used.
        if (way == Vector2.Zero)
        {
            way = after;
        }
        // Slanting across a corner would thin the line, so the side is lengthened: at a right
        // angle the dot product is 0.707 and the side grows 1.41 times. The floor of 0.4 limits
        // spikes at sharp corners to 2.5 times.
        float miter = first || last ? 1 : Math.Max(0.4f, Vector2.Dot(way, after));
        return new Vector2(-way.Y, way.X) * ((StartWidth + (EndWidth - StartWidth) * t) / 2 / miter);
    }
}

/// <summary>Leaves a fading ribbon behind a moving object.</summary>
public sealed class TrailRenderer : Drawable
{
    const int Most = 32;

    /// <summary>
    /// A ring shared with times: the entry at first is the oldest, and length entries follow it,
    /// wrapping at Most.
    /// </summary>
    readonly Vector2[] places = new Vector2[Most];
    readonly double[] times = new double[Most];
    int first, length;

    public TrailRenderer() => Order = DrawLayer.Effect;

    public float Width { get; set; } = 0.3f;

    /// <summary>Seconds after which a piece has faded.</summary>
    public float Duration { get; set; } = 0.3f;

    /// <summary>
    /// Drops remembered places, or the ribbon could stretch from where the object was last active.
    /// </summary>
    public override void OnActivated()
    {
        Clear();
        Join();
    }

    /// <summary>Forgets the way so far: call it after placing the object anew.</summary>
    public void Clear() => length = 0;

    public override void LateFrameTick()
    {
        // Entries are in order of time, so removing from the old end until one is young enough
        // suffices.
        while (length > 0 && Time.Now - times[first] > Duration)
        {
            first = (first + 1) % Most;
            length--;
        }
        int last = (first + length - 1) % Most;
        // Adds nothing while time stands still, nor before a thirtieth of Duration has passed:
        // 0.01 s for 0.3 s, so the ring can span the whole Duration at any frame rate. With an
        // empty ring last may be -1, but the length check comes first and it is not used.
        if (Time.Delta <= 0 || length > 0 && Time.Now - times[last] < Duration / (Most - 2))
        {
            return;
        }
        if (length == Most)
        {
            first = (first + 1) % Most;
            length--;
        }
        // Uses the old length for the free slot and raises it in the same step.
        int next = (first + length++) % Most;
        places[next] = Object.Position2 + Object.DrawOffset;
        times[next] = Time.Now;
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        Vector2 head = Object.Position2 + Object.DrawOffset, lastSide = Vector2.Zero;
        // The absolute value keeps a mirrored object from giving a negative width.
        float size = Width * Math.Abs(Object.WorldScale.X);
        for (int i = 0; i < length; i++)
        {
            int n = (first + i) % Most;
            Vector2 a = places[n], b = i + 1 < length ? places[(n + 1) % Most] : head, way = (b - a).Unit();
            if (way == Vector2.Zero)
            {
                continue;
            }
            float t0 = Strength(times[n]), t1 = i + 1 < length ? Strength(times[(n + 1) % Most]) : 1;
            var across = new Vector2(-way.Y, way.X) * (size / 2);
            // Starts with the side on which the previous piece ended; only the first piece drawn
            // uses its own direction.
            Vector2 sideA = lastSide == Vector2.Zero ? across * t0 : lastSide;
            lastSide = across * t1;
            // Strength scales both the sides and the alpha, so the ribbon narrows as it fades.
            painter.Quad(null, a + sideA, b + lastSide, b - lastSide, a - sideA, default, Color.WithAlpha(Color.A / 255f * t0), Color.WithAlpha(Color.A / 255f * t1));
        }
    }

    /// <summary>
    /// From 1 when new to 0 at Duration: after 0.1 s of 0.3 s it is about 0.67.
    /// </summary>
    float Strength(double since) => Math.Clamp(1 - (float)(Time.Now - since) / Duration, 0, 1);
}
