namespace AshBastion.Game;

/// <summary>
/// One number that equipment, talents, gadgets, skills and buffs can change. Each source writes its own term;
/// the three read formulas put the terms together at every read.
/// </summary>
public sealed class StatMod
{
    float _flatBonus;
    float _multiplierBonus;
    float _multiplierReduction = 1;
    float _baseValue = 1;
    float _talentTree;
    float _gadget;
    const float _equipmentValue = 0;
    float _equipmentBonus;
    float _passiveBonus;
    float _buffBonus;

    /// <summary>The factor of the mushroom, written without raising <see cref="ChangedEvent"/>.</summary>
    public float mushroomBonus = 1;

    public event EventHandler? ChangedEvent;

    public float baseValue => _baseValue;
    public float talentTree => _talentTree;
    public float equipmentBonus => _equipmentBonus;

    float Product => mushroomBonus * ((_baseValue + _talentTree + _equipmentValue + _gadget)
        * (1 + _equipmentBonus) * (1 + _passiveBonus) * (1 + _buffBonus));

    /// <summary>The stat's own value, with the caller's figure added.</summary>
    public float Modify(float x) => _flatBonus + (Product + x);

    /// <summary>The caller's figure, scaled by the stat.</summary>
    public float ModifyMultiplier(float x) => _flatBonus + Product * x;

    /// <summary>For cooldowns: a positive multiplier bonus shortens the result.</summary>
    public float ModifyInverse(float x) => _flatBonus + x / ((1 + _multiplierBonus) * _multiplierReduction);

    public void AddFlatBonus(float v) => Set(ref _flatBonus, _flatBonus + v);
    public void AddMultiplierBonus(float v) => Set(ref _multiplierBonus, _multiplierBonus + v);
    public void AddMultiplierReduction(float v) => Set(ref _multiplierReduction, _multiplierReduction * v);
    public void UpdateBaseValue(float v) => Set(ref _baseValue, v);
    public void AddBaseValue(float v) => Set(ref _baseValue, _baseValue + v);
    public void UpdatePassiveBonus(float v) => Set(ref _passiveBonus, v);
    public void AddEquipmentBonus(float v) => Set(ref _equipmentBonus, _equipmentBonus + v);
    public void AddBuffBonus(float v) => Set(ref _buffBonus, _buffBonus + v);
    public void UpdateTalentTreeValue(float v) => Set(ref _talentTree, v);
    public void UpdateGadgetValue(float v) => Set(ref _gadget, v);

    /// <summary>Changes no term: the speed that a talent grants is part of the base value.</summary>
    public void AddTalentTreeValue(float v)
    {
        Log.Trace(FormattableString.Invariant($"{_talentTree} {v}"));
        ChangedEvent?.Invoke(this, EventArgs.Empty);
    }

    public float Pvalue() => _passiveBonus;
    public float GetEquipmentBonusValue() => 1 + _equipmentBonus;

    /// <summary>The same terms without the listeners.</summary>
    public StatMod Copy()
    {
        var copy = (StatMod)MemberwiseClone();
        copy.ChangedEvent = null;
        return copy;
    }

    void Set(ref float term, float value)
    {
        term = value;
        ChangedEvent?.Invoke(this, EventArgs.Empty);
    }
}

/// <summary>A fighter's stat block: one <see cref="StatMod"/> per <see cref="StatType"/>.</summary>
public sealed class StatsHolder
{
    readonly StatMod[] _data = new StatMod[(int)StatType.Count];

    public StatsHolder()
    {
        for (int i = 0; i < _data.Length; i++)
        {
            _data[i] = new StatMod();
        }
    }

    public StatMod this[StatType type] => _data[(int)type];

    public StatsHolder Copy()
    {
        var copy = new StatsHolder();
        for (int i = 0; i < _data.Length; i++)
        {
            copy._data[i] = _data[i].Copy();
        }
        return copy;
    }
}

/// <summary>
/// A switch that several sources can hold at once. It counts the holds: every <see cref="Flip"/> needs its
/// <see cref="UnFlip"/>, and the event comes with each of them, also when the value stays.
/// </summary>
public sealed class BoolToggle(bool defaultValue)
{
    int _flip;

    public event EventHandler<bool>? ToggleEvent;

    public bool defaultValue { get; set; } = defaultValue;
    public bool value => defaultValue ^ _flip > 0;
    public int flips => _flip;

    public void Flip()
    {
        _flip++;
        ToggleEvent?.Invoke(this, value);
    }

    public void UnFlip()
    {
        _flip--;
        ToggleEvent?.Invoke(this, value);
    }
}
