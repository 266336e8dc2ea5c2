using System.Collections;

namespace AshBastion.Game;

// What happens later, or not while the game stands still.

/// <summary>A routine that waits and calls. It serves again as soon as it has ended.</summary>
sealed class DelayedCall : IEnumerator, IDisposable
{
    static readonly Stack<DelayedCall> spare = new();

    float seconds;
    Action? call;
    bool hasWaited;

    public object? Current => Wait.Seconds(seconds);

    public static IEnumerator After(float seconds, Action? call)
    {
        var delayed = spare.Count > 0 ? spare.Pop() : new DelayedCall();
        (delayed.seconds, delayed.call, delayed.hasWaited) = (seconds, call, false);
        return delayed;
    }

    public bool MoveNext()
    {
        if (hasWaited)
        {
            Extensions.Call(call);
            return false;
        }
        return hasWaited = true;
    }

    public void Reset() => hasWaited = false;

    public void Dispose()
    {
        call = null;
        spare.Push(this);
    }
}

/// <summary>
/// Actions that are called once and have to know something. A function that remembers is garbage afterwards; this is used
/// again: <c>Once.With((shooter, aim), static x => x.shooter.Strike(x.aim))</c>.
/// </summary>
public static class Once
{
    public static Action With<T>(T about, Action<T> call) => Memory<T>.Take(about, call);

    sealed class Memory<T>
    {
        static readonly Stack<Memory<T>> spare = new();

        readonly Action run;
        T about = default!;
        Action<T> call = null!;

        Memory() => run = Run;

        public static Action Take(T about, Action<T> call)
        {
            var memory = spare.Count > 0 ? spare.Pop() : new Memory<T>();
            (memory.about, memory.call) = (about, call);
            return memory.run;
        }

        void Run()
        {
            var (about, call) = (this.about, this.call);
            (this.about, this.call) = (default!, null!);
            spare.Push(this);
            call(about);
        }
    }
}
