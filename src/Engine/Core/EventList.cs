namespace AshBastion.Engine;

/// <summary>
/// Listeners bound by templates and layouts, called in the order of adding.
/// One that is removed while the list runs is not called any more; one that is added waits for the next call.
/// </summary>
public abstract class ListenerList<TAction> where TAction : Delegate
{
    TAction[] listeners = [];

    public int Count => listeners.Length;

    public void Add(TAction action) => listeners = [.. listeners, action];

    public void Remove(TAction action)
    {
        int at = Array.IndexOf(listeners, action);
        if (at >= 0)
        {
            listeners = [.. listeners[..at], .. listeners[(at + 1)..]];
        }
    }

    public void Clear() => listeners = [];

    protected TAction[] Snapshot => listeners;

    protected bool StillBound(TAction[] snapshot, TAction action) =>
        ReferenceEquals(snapshot, listeners) || Array.IndexOf(listeners, action) >= 0;
}

public sealed class EventList : ListenerList<Action>
{
    public void Invoke()
    {
        var all = Snapshot;
        foreach (var action in all)
        {
            if (StillBound(all, action))
            {
                action();
            }
        }
    }
}

public class EventList<T> : ListenerList<Action<T>>
{
    public void Invoke(T value)
    {
        var all = Snapshot;
        foreach (var action in all)
        {
            if (StillBound(all, action))
            {
                action(value);
            }
        }
    }
}

public sealed class EventList<T1, T2> : ListenerList<Action<T1, T2>>
{
    public void Invoke(T1 first, T2 second)
    {
        var all = Snapshot;
        foreach (var action in all)
        {
            if (StillBound(all, action))
            {
                action(first, second);
            }
        }
    }
}
