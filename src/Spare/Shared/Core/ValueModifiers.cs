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

    public override float Modify(float fromValue, float toValue) => toValue < min ? min : toValue > max ? max : toValue;
}

/// <summary>A rule that a listener may turn over.</summary>
public class BaseException(bool defaultToggle)
{
    public readonly bool defaultToggle = defaultToggle;

    public bool toggle { get; set; } = defaultToggle;

    public void FlipToggle() => toggle = !defaultToggle;
}

public sealed class ValueChangeException(float fromValue, float toValue) : BaseException(true)
{
    public readonly float fromValue = fromValue, toValue = toValue;
    List<ValueModifier>? modifiers;

    public float delta => toValue - fromValue;

    public void AddModifier(ValueModifier m) => (modifiers ??= []).Add(m);

    public float GetModifiedValue() => modifiers is null ? toValue : IntExtensions.Fold(modifiers, fromValue, toValue);
}
