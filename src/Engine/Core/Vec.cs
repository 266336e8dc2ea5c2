using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Plane geometry. Angles are degrees, counter-clockwise, 0 along +x.</summary>
public static class Vec
{
    const float Degrees = 180 / MathF.PI;

    public static Vector2 FromAngle(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees / Degrees);
        return new Vector2(cos, sin);
    }

    public static float Angle(this Vector2 v) => MathF.Atan2(v.Y, v.X) * Degrees;

    /// <summary>Unsigned angle between two directions; 0 where one has no length.</summary>
    public static float Between(Vector2 a, Vector2 b)
    {
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)) * Degrees;
    }

    public static Vector2 Rotated(this Vector2 v, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees / Degrees);
        return new Vector2(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos);
    }

    /// <summary>The unit vector; a vector no longer than 0.00001 gives zero.</summary>
    public static Vector2 Unit(this Vector2 v)
    {
        float length = v.Length();
        return length > 1e-5f ? v / length : Vector2.Zero;
    }

    public static Vector2 XY(this Vector3 v) => new(v.X, v.Y);

    public static Vector2 MoveTowards(Vector2 from, Vector2 to, float distance)
    {
        var way = to - from;
        float length = way.Length();
        return length <= distance || length < 1e-9f ? to : from + way * (distance / length);
    }
}

/// <summary>The one source of chance. Give it a seed to repeat a run.</summary>
public static class Rng
{
    static Random random = new();

    public static void Seed(int seed) => random = new Random(seed);

    /// <summary>A whole number from <paramref name="from"/> up to, without, <paramref name="to"/>.</summary>
    public static int Range(int from, int to) => to <= from ? from : random.Next(from, to);

    public static float Range(float from, float to) => from + (to - from) * random.NextSingle();

    /// <summary>0 to 1.</summary>
    public static float Value => random.NextSingle();

    public static Vector2 InsideUnitCircle => Vec.FromAngle(random.NextSingle() * 360) * MathF.Sqrt(random.NextSingle());

    public static Vector2 UnitDirection => Vec.FromAngle(random.NextSingle() * 360);
}
