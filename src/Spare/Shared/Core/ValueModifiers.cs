/*
 * Lets listeners alter a number or overturn a rule before it takes effect. NotifyModifiers posts
 * an empty list, listeners add their modifiers, and IntExtensions.Fold applies them to the value.
 * A ValueChangeException collects modifiers on itself instead and applies them when
 * GetModifiedValue is called. The Info classes bundle what a notification carries.
 */
namespace AshBastion.Game;

// What notifications carry.

public class InfoEventArgs<T> : EventArgs
{
    public T? info;

    public InfoEventArgs() { }
    public InfoEventArgs(T info) => this.info = info;
}

public sealed class AddValueModifier(int sortOrder, float toAdd) : ValueModifier(sortOrder)
{
    public readonly float toAdd = toAdd;

    public override float Modify(float fromValue, float toValue) => toValue + toAdd;
}

public sealed class MultValueModifier(int sortOrder, float toMultiply) : ValueModifier(sortOrder)
{
    public readonly float toMultiply = toMultiply;

    public override float Modify(float fromValue, float toValue) => toValue * toMultiply;
}

public sealed class ClampValueModifier(int sortOrder, float min, float max) : ValueModifier(sortOrder)
{
    public readonly float min = min, max = max;

    /// <summary>
    /// With bounds 0 and 10, 12 becomes 10, -3 becomes 0, and 10 itself stays.
    /// </summary>
    public override float Modify(float fromValue, float toValue) => toValue < min ? min : toValue > max ? max : toValue;
}

/// <summary>A rule that a listener may turn over.</summary>
public class BaseException(bool defaultToggle)
{
    public readonly bool defaultToggle = defaultToggle;

    public bool toggle { get; set; } = defaultToggle;

    /// <summary>
    /// Works from the default and not from the present toggle, so a second call does not turn it
    /// back.
    /// </summary>
    public void FlipToggle() => toggle = !defaultToggle;
}

public sealed class ValueChangeException(float fromValue, float toValue) : BaseException(true)
{
    public readonly float fromValue = fromValue, toValue = toValue;
    /// <summary>
    /// Null until the first modifier arrives; while it is null, GetModifiedValue returns toValue
    /// unchanged.
    /// </summary>
    List<ValueModifier>? modifiers;

    public float delta => toValue - fromValue;

    public void AddModifier(ValueModifier m) => (modifiers ??= []).Add(m);

    public float GetModifiedValue() => modifiers is null ? toValue : IntExtensions.Fold(modifiers, fromValue, toValue);
}

public static partial class IntExtensionsExtras
{
    /// <summary>The same with something to tell beside the list; the result is rounded up.</summary>
    public static int NotifyModifiers<T>(this float value, string notification, object notifier, T e)
    {
        var modifiers = new List<ValueModifier>();
        // Listeners fill the list through arg0 of the Info, so the post has to come before the
        // fold.
        notifier.PostNotification(notification, new Info<List<ValueModifier>, T>(modifiers, e));
        // 4.1 becomes 5, and -1.5 becomes -1.
        return (int)MathF.Ceiling(IntExtensions.Fold(modifiers, value, value));
    }
}

public class Info<T0>(T0 arg0)
{
    public T0 arg0 = arg0;
}

public class Info<T0, T1>(T0 arg0, T1 arg1) : Info<T0>(arg0)
{
    public T1 arg1 = arg1;
}

public class Info<T0, T1, T2>(T0 arg0, T1 arg1, T2 arg2) : Info<T0, T1>(arg0, arg1)
{
    public T2 arg2 = arg2;
}

public class Info<T0, T1, T2, T3>(T0 arg0, T1 arg1, T2 arg2, T3 arg3) : Info<T0, T1, T2>(arg0, arg1, arg2)
{
    public T3 arg3 = arg3;
}
