namespace AshBastion.Game;

// Changes to a number that is being worked out.

public abstract class Modifier(int sortOrder)
{
    public readonly int sortOrder = sortOrder;
}

public abstract class ValueModifier(int sortOrder) : Modifier(sortOrder)
{
    /// <param name="fromValue">The number before anybody changed it.</param>
    /// <param name="toValue">What the modifiers before this one made of it.</param>
    public abstract float Modify(float fromValue, float toValue);
}

public static class IntExtensions
{
    // Every hit of a battle asks for modifiers. Posts may nest, hence several lists.
    static readonly Stack<List<ValueModifier>> spare = [];

    /// <summary>Lets observers of <paramref name="notification"/> change a number: they append to the list that it carries.</summary>
    public static float NotifyModifiers(this float value, string notification, object notifier)
    {
        List<ValueModifier> modifiers = spare.Count > 0 ? spare.Pop() : [];
        try
        {
            notifier.PostNotification(notification, modifiers);
            return Fold(modifiers, value, value);
        }
        finally
        {
            modifiers.Clear();
            spare.Push(modifiers);
        }
    }

    public static int Compare(ValueModifier x, ValueModifier y) => x.sortOrder.CompareTo(y.sortOrder);

    public static float Fold(List<ValueModifier> modifiers, float fromValue, float toValue)
    {
        if (modifiers.Count > 1)
        {
            modifiers.Sort(Compare);
        }

        foreach (ValueModifier modifier in modifiers)
        {
            toValue = modifier.Modify(fromValue, toValue);
        }

        return toValue;
    }
}
