namespace AshBastion.Game;

/// <summary>Listeners that many objects share. One that fails does not keep the others from hearing.</summary>
public abstract class EventChannel<T> where T : Delegate
{
    public List<T> OnEventRaised { get; } = [];

    public void Register(T listener) => OnEventRaised.Add(listener);

    public void Remove(T listener) => OnEventRaised.Remove(listener);

    public void RemoveAll() => OnEventRaised.Clear();

    /// <summary>Who comes while it is raised waits for the next time.</summary>
    protected void Raise(Action<T> call)
    {
        int count = OnEventRaised.Count;
        for (int i = 0; i < Math.Min(count, OnEventRaised.Count); i++)
        {
            try
            {
                call(OnEventRaised[i]);
            }
            catch (Exception e)
            {
                Log.Error("A listener of a channel failed", e);
            }
        }
    }
}

public sealed class IntEventChannel : EventChannel<Action<int>>
{
    public void RaiseEvent(int value) => Raise(listener => listener(value));
}

public sealed class VoidEventChannel : EventChannel<Action>
{
    public void RaiseEvent() => Raise(static listener => listener());
}
