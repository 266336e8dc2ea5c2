using System.Collections.Concurrent;

namespace AshBastion.Engine;

/// <summary>Brings what other threads have finished back to the game's own thread, which takes it up once a frame.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<Action> waiting = new();

    static int world, working;

    /// <summary>How much of what <see cref="Run"/> was given is not done yet.</summary>
    public static int Working => Volatile.Read(ref working);

    /// <summary>Runs <paramref name="action"/> in the next frame. May be called from any thread.</summary>
    public static void Post(Action action) => waiting.Enqueue(action);

    /// <summary>
    /// For work that takes a while: call it when the work begins, and post with what it gives. What ends after a reset
    /// of the world is dropped, since whoever asked for it is gone.
    /// </summary>
    public static Action<Action> Promise()
    {
        int begunIn = Volatile.Read(ref world);
        return action => Post(() =>
        {
            if (begunIn == world)
            {
                action();
            }
        });
    }

    /// <summary>Works in the background, then hands over the result on the main thread.</summary>
    public static void Run<T>(Func<T> work, Action<T> then, Action<Exception>? failed = null)
    {
        Action<Action> post = Promise();
        Interlocked.Increment(ref working);
        Task.Run(() =>
        {
            try
            {
                T result = work();
                post(() => then(result));
            }
            catch (Exception e)
            {
                post(() =>
                {
                    if (failed is null)
                    {
                        Log.Error("Work in the background failed", e);
                    }
                    else
                    {
                        failed(e);
                    }
                });
            }
            finally
            {
                Interlocked.Decrement(ref working);
            }
        });
    }

    /// <summary>Drops what waits: whoever it was meant for is gone.</summary>
    internal static void Clear()
    {
        Interlocked.Increment(ref world);
        waiting.Clear();
    }

    /// <summary>Called by the engine at the start of each frame. What is posted meanwhile waits for the next one.</summary>
    public static void Pump()
    {
        for (int left = waiting.Count; left > 0 && waiting.TryDequeue(out Action? action); left--)
        {
            try
            {
                action();
            }
            catch (Exception e) when (!World.ThrowErrors)
            {
                // One broken reply must not take the others with it.
                Log.Error("A callback failed", e);
            }
        }
    }
}
