/*
 * Works out numbers that modifiers, a level and other stats can change, and keeps them by StatType
 * in a StatCollection. Each layer builds on the one below: Stat holds a base, StatModifiable adds
 * modifiers, Attribute puts level and linkers into the base, and Vital has an amount that gets
 * used up. Changes travel by events: a modifier's new Value recalculates its stat, whose
 * OnValueChange reaches linkers and through them other attributes. Modifiers added or removed need
 * UpdateModifiers afterwards, and setting StatBaseValue raises no event.
 */
namespace AshBastion.Game.Toolkit;

/// <summary>Changes a stat. Those of one <see cref="Order"/> work together, the lower orders first.</summary>
public abstract class StatModifier(float value = 0, bool stacks = true)
{
    float value = value;

    public event EventHandler? OnValueChange;

    public abstract int Order { get; }

    public bool Stacks { get; set; } = stacks;

    public float Value
    {
        get => value;
        set
        {
            if (this.value != value)
            {
                this.value = value;
                OnValueChange?.Invoke(this, EventArgs.Empty);
            }
        }
    }

    /// <summary>
    /// Returns the share to add, not the new stat: StatModBasePercent with 0.2 on 100 gives 20. The
    /// statValue passed in is the stat as the lower orders left it.
    /// </summary>
    public abstract float ApplyModifier(float statValue, float modValue);
}

public sealed class StatModBasePercent(float value = 0, bool stacks = true) : StatModifier(value, stacks)
{
    public override int Order => 1;
    public override float ApplyModifier(float statValue, float modValue) => statValue * modValue;
}

public sealed class StatModBaseAdd(float value = 0, bool stacks = true) : StatModifier(value, stacks)
{
    public override int Order => 2;
    public override float ApplyModifier(float statValue, float modValue) => modValue;
}

public sealed class StatModTotalPercent(float value = 0, bool stacks = true) : StatModifier(value, stacks)
{
    public override int Order => 3;
    public override float ApplyModifier(float statValue, float modValue) => statValue * modValue;
}

public sealed class StatModTotalAdd(float value = 0, bool stacks = true) : StatModifier(value, stacks)
{
    public override int Order => 4;
    public override float ApplyModifier(float statValue, float modValue) => modValue;
}

public class Stat
{
    protected float statBaseValue;

    public string StatName { get; set; } = "";
    public virtual float StatValue => StatBaseValue;
    public virtual float StatBaseValue { get => statBaseValue; set => statBaseValue = value; }
}

/// <summary>A stat with modifiers. Adding or taking one shows with the next <see cref="UpdateModifiers"/>; a new value of one at once.</summary>
public class StatModifiable : Stat
{
    /// <summary>
    /// Joins the candidates for the best modifier, because Max throws on an empty sequence of
    /// floats when the whole group stacks.
    /// </summary>
    const float NoBest = -9999;

    readonly List<StatModifier> statMods = [];

    public event EventHandler? OnValueChange;

    public float StatModifierValue { get; private set; }
    public override float StatValue => Math.Clamp(StatBaseValue + StatModifierValue, 0, float.MaxValue);

    public void AddModifier(StatModifier mod)
    {
        statMods.Add(mod);
        mod.OnValueChange += OnModValueChange;
    }

    public void RemoveModifier(StatModifier mod)
    {
        // List entry and subscription go together; a modifier that left the list but stayed
        // subscribed would still trigger UpdateModifiers.
        if (statMods.Remove(mod))
        {
            mod.OnValueChange -= OnModValueChange;
        }
    }

    public void ClearModifiers()
    {
        statMods.ForEach(mod => mod.OnValueChange -= OnModValueChange);
        statMods.Clear();
    }

    /// <summary>Of those that do not stack only the best of their order counts.</summary>
    public void UpdateModifiers()
    {
        // Starts from nothing, so repeated calls do not pile up. Base 100 with base percent 0.2,
        // base add 30, total percent 0.1 and total add 5 runs through 20, 50, 65 and 70, as the
        // 0.1 works on 150; StatValue is then 170.
        StatModifierValue = 0;
        foreach (var group in statMods.GroupBy(mod => mod.Order).OrderBy(group => group.Key))
        {
            // Those that stack are summed and compete with the best single one: 5 and 3 that stack
            // against 6 and 10 that do not give 10, not 18.
            float sum = group.Where(mod => mod.Stacks).Sum(mod => mod.Value), best = group.Where(mod => !mod.Stacks).Select(mod => mod.Value).Append(NoBest).Max();
            // The first modifier calculates for its whole group, so those that share an Order need
            // the same formula.
            StatModifierValue += group.First().ApplyModifier(StatBaseValue + StatModifierValue, Math.Max(sum, best));
        }
        TriggerValueChange();
    }

    public void TriggerValueChange() => OnValueChange?.Invoke(this, EventArgs.Empty);

    void OnModValueChange(object? sender, EventArgs args) => UpdateModifiers();
}

/// <summary>What one stat counts for another.</summary>
public abstract class StatLinker
{
    public event EventHandler? OnValueChange;

    protected StatLinker(Stat stat)
    {
        LinkedStat = stat;
        if (stat is StatModifiable changing)
        {
            // Only a StatModifiable tells of changes; a plain Stat's new value counts with the
            // next UpdateLinkers.
            changing.OnValueChange += (_, _) => OnValueChange?.Invoke(this, EventArgs.Empty);
        }
    }

    public Stat LinkedStat { get; }
    public abstract int Value { get; }
}

/// <summary>A part of it.</summary>
public sealed class StatLinkerBasic(Stat stat, float ratio) : StatLinker(stat)
{
    /// <summary>
    /// Cut towards zero for each linker before the sum: 15 at 0.25 is 3.75 and counts 3.
    /// </summary>
    public override int Value => (int)(LinkedStat.StatValue * ratio);
}

/// <summary>A stat that also grows with a level and with other stats.</summary>
public class Attribute : StatModifiable
{
    readonly List<StatLinker> statLinkers = [];

    public float StatLevelValue { get; private set; }
    public float StatLinkerValue { get; private set; }
    /// <summary>
    /// Reading gives the total, writing sets only the raw part. With 10 raw, level 3 and linkers 4,
    /// StatBaseValue += 1 stores 18 and then reads 25.
    /// </summary>
    public override float StatBaseValue { get => statBaseValue + StatLevelValue + StatLinkerValue; set => statBaseValue = value; }

    /// <summary>
    /// The level is added as it is, so level 5 means 5 more. Percent modifiers keep their last
    /// result until UpdateModifiers runs.
    /// </summary>
    public void ScaleStat(float level)
    {
        StatLevelValue = level;
        TriggerValueChange();
    }

    public void AddLinker(StatLinker linker)
    {
        statLinkers.Add(linker);
        linker.OnValueChange += OnLinkerValueChange;
    }

    public void RemoveLinker(StatLinker linker)
    {
        if (statLinkers.Remove(linker))
        {
            linker.OnValueChange -= OnLinkerValueChange;
        }
    }

    public void ClearLinkers()
    {
        statLinkers.ForEach(linker => linker.OnValueChange -= OnLinkerValueChange);
        statLinkers.Clear();
    }

    /// <summary>
    /// Ends in OnValueChange, which linkers of further attributes pass on. Links must therefore
    /// form no circle, or the calls would never end.
    /// </summary>
    public void UpdateLinkers()
    {
        StatLinkerValue = statLinkers.Sum(linker => linker.Value);
        TriggerValueChange();
    }

    void OnLinkerValueChange(object? sender, EventArgs args) => UpdateLinkers();
}

/// <summary>An attribute that is used up and filled again, such as life.</summary>
public sealed class Vital : Attribute
{
    float statCurrentValue;

    public event EventHandler? OnCurrentValueChange;

    public float StatCurrentValue
    {
        // Reading also stores the clamped value. At 100 of 100, a maximum that drops to 80 and is
        // read then leaves 80, even when it rises to 100 again, and OnCurrentValueChange is not
        // raised for it.
        get => statCurrentValue = Math.Clamp(statCurrentValue, 0, StatValue);
        set
        {
            if (statCurrentValue != value)
            {
                statCurrentValue = value;
                TriggerCurrentValueChange();
            }
        }
    }

    public void TriggerCurrentValueChange() => OnCurrentValueChange?.Invoke(this, EventArgs.Empty);

    /// <summary>
    /// Uses the maximum as last calculated, so newly added modifiers need UpdateModifiers first.
    /// </summary>
    public void SetCurrentValueToMax() => StatCurrentValue = StatValue;
}

/// <summary>The stats of somebody, one of a type.</summary>
public class StatCollection
{
    public Dictionary<StatType, Stat> StatDict { get; } = [];

    /// <summary>Those who always have the same stats make them here.</summary>
    public virtual void ConfigureStats() { }

    public bool ContainStat(StatType type) => StatDict.ContainsKey(type);

    public Stat? GetStat(StatType type) => StatDict.GetValueOrDefault(type);

    public T? GetStat<T>(StatType type) where T : Stat => GetStat(type) as T;

    public T CreateOrGetStat<T>(StatType type) where T : Stat, new()
    {
        if (GetStat<T>(type) is { } stat)
        {
            return stat;
        }
        // Reached also when the type holds a stat of another class; CreateStat then throws on the
        // duplicate key.
        return CreateStat<T>(type);
    }

    /// <summary>There must be none of this type yet.</summary>
    public T CreateStat<T>(StatType type) where T : Stat, new()
    {
        var stat = new T();
        StatDict.Add(type, stat);
        return stat;
    }

    public void AddStatModifier(StatType target, StatModifier mod, bool update = false) =>
        Change(target, update, stat => stat.AddModifier(mod), "add Stat Modifier to", "Stats");

    public void RemoveStatModifier(StatType target, StatModifier mod, bool update = false) =>
        Change(target, update, stat => stat.RemoveModifier(mod), "remove Stat Modifier from");

    public void ClearStatModifier(StatType target, bool update = false) => Change(target, update, stat => stat.ClearModifiers(), "clear Stat Modifiers from");

    public void ClearStatModifiers(bool update = false)
    {
        foreach (var type in StatDict.Keys)
        {
            ClearStatModifier(type, update);
        }
    }

    public void UpdateStatModifer(StatType target) => Change(target, true, _ => { }, "Update Stat Modifiers for", article: "a ");

    public void UpdateStatModifiers()
    {
        // Listeners that run during this loop must not add stats, since a dictionary that grows
        // breaks its enumeration. Stats without modifiers are logged and skipped.
        foreach (var type in StatDict.Keys)
        {
            UpdateStatModifer(type);
        }
    }

    /// <param name="attempt">What the log says was tried, where there is no such stat or it takes no modifiers.</param>
    void Change(StatType target, bool update, Action<StatModifiable> change, string attempt, string place = "StatCollection", string article = "")
    {
        if (GetStat<StatModifiable>(target) is not { } stat)
        {
            Log.Info(ContainStat(target) ? $"[Stats] Trying to {attempt} {article}non modifiable stat \"{target}\""
                : $"[Stats] Trying to {attempt} \"{target}\", but {place} does not contain that stat");
            return;
        }
        change(stat);
        // Left off by default, so that several modifiers can be added first and calculated once at
        // the end.
        if (update)
        {
            stat.UpdateModifiers();
        }
    }

    public void ScaleStat(StatType target, int level)
    {
        // Needs an Attribute: a StatModifiable has no level, so it is only logged.
        if (GetStat<Attribute>(target) is { } stat)
        {
            stat.ScaleStat(level);
        }
        else
        {
            Log.Info(ContainStat(target) ? $"[Stats] Trying to Scale Stat with a non scalable stat \"{target}\""
                : $"[Stats] Trying to Scale Stat for \"{target}\", but StatCollection does not contain that stat");
        }
    }

    public void ScaleStatCollection(int level)
    {
        foreach (var type in StatDict.Keys)
        {
            ScaleStat(type, level);
        }
    }
}
