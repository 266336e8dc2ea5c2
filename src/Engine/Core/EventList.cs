namespace AshBastion.Engine;

/// <summary>
/// Listeners bound by templates and layouts, called in the order of adding.
/// One that is removed while the list runs is not called any more; one that is added waits for the next call.
/// </summary>
public abstract class ListenerList<TAction> where TAction : Delegate
{
    TAction[] listeners = [];
    int calls;                      // that run now

    // The list as it was before a change, until the calls that still go through it are over; then the next change takes it.
    TAction[] before = [];
    int callsBefore;

    public int Count { get; private set; }

    public void Add(TAction action)
    {
        Own(Count + 1);
        listeners[Count++] = action;
    }

    public void Remove(TAction action)
    {
        int at = Array.IndexOf(listeners, action, 0, Count);
        if (at >= 0)
        {
            Own(Count);
            Array.Copy(listeners, at + 1, listeners, at, --Count - at);
            listeners[Count] = null!;
        }
    }

    public void Clear() => (listeners, Count, calls, before, callsBefore) = ([], 0, 0, [], 0);

    /// <summary>A call that runs now goes on with the list as it was; otherwise a change makes nothing new.</summary>
    void Own(int size)
    {
        if (calls == 0 && size <= listeners.Length)
        {
            return;
        }
        TAction[] copy = [];
        if (callsBefore == 0)
        {
            (copy, before) = (before, copy);
        }
        if (copy.Length < size)
        {
            copy = new TAction[Math.Max(size, listeners.Length)];
        }
        Array.Copy(listeners, copy, Count);
        if (calls > 0)
        {
            (before, callsBefore) = (listeners, calls);
        }
        (listeners, calls) = (copy, 0);
    }

    protected TAction[] Begin(out int count)
    {
        calls++;
        count = Count;
        return listeners;
    }

    protected bool StillBound(TAction[] called, TAction action) =>
        ReferenceEquals(called, listeners) || Array.IndexOf(listeners, action, 0, Count) >= 0;

    protected void End(TAction[] called)
    {
        if (ReferenceEquals(called, listeners) && calls > 0)
        {
            calls--;
        }
        else if (ReferenceEquals(called, before) && callsBefore > 0 && --callsBefore == 0)
        {
            Array.Clear(before);
        }
    }
}

public sealed class EventList : ListenerList<Action>
{
    public void Invoke()
    {
        var called = Begin(out int count);
        for (int i = 0; i < count; i++)
        {
            if (StillBound(called, called[i]))
            {
                called[i]();
            }
        }
        End(called);
    }
}

public class EventList<T> : ListenerList<Action<T>>
{
    public void Invoke(T value)
    {
        var called = Begin(out int count);
        for (int i = 0; i < count; i++)
        {
            if (StillBound(called, called[i]))
            {
                called[i](value);
            }
        }
        End(called);
    }
}
