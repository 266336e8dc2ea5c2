using System.Diagnostics.CodeAnalysis;

namespace AshBastion.Engine;

/// <summary>
/// Base of everything that can be destroyed. A destroyed object compares equal to null, so that statics and caches
/// left over from an earlier scene read as empty. "?." and "??" do not ask this operator: use <see cref="Life.OrNone"/>.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    public int Id { get; } = Interlocked.Increment(ref lastId);

    public bool IsDestroyed { get; internal set; }

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        bool noA = a is null || a.IsDestroyed, noB = b is null || b.IsDestroyed;
        return noA || noB ? noA && noB : ReferenceEquals(a, b);
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => Id;
}

public static class Life
{
    /// <summary>True for an object that is set and not destroyed.</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is not null && !o.IsDestroyed;

    /// <summary>The object, or null where it is destroyed: <c>controller.OrNone()?.Show()</c>.</summary>
    public static T? OrNone<T>(this T? o) where T : EngineObject => o is not null && !o.IsDestroyed ? o : null;
}
