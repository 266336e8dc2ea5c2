/*
 * Models what a player owns as items with an id and an amount, kept in lists by kind. Add and Sub
 * differ by class: currencies stop at zero when taken from, stacks keep to the int range, and
 * single pieces refuse both. The stores of ResourcesUtil change these same list objects in place,
 * so once they are bound a list has to be edited and not swapped for another.
 */
using System.Text.Json.Serialization;

namespace AshBastion.Game;

/// <summary>The kinds of things that a player made on this device can own.</summary>
public enum TypeResources { None = 0, Resources = 1, Artifact = 2, Fragment = 3 }

/// <summary>The ids of <see cref="TypeResources.Resources"/>.</summary>
public enum TypeResourcesValue { None = -1, Gold = 0, Gem = 1, Stamina = 2, Exp = 3, KeyGacha = 4 }

public abstract class ItemInventory
{
    public TypeResources type;
    public int idItem;

    [JsonIgnore] public abstract long Value { get; }

    public abstract void Add(long number);

    public abstract void Sub(long number);
}

public sealed class ItemResources : ItemInventory
{
    public long value;

    public override long Value => value;

    public override void Add(long number) => value += number;

    /// <summary>
    /// Taking more than there is leaves 0: 30 less 50 gives 0, not -20.
    /// </summary>
    public override void Sub(long number) => value = Math.Max(value - number, 0);
}

public abstract class ItemArtifact : ItemInventory
{
    public int idOnInventory;

    /// <summary>How many there are.</summary>
    public int fragment;

    public int level = 1;

    public override long Value => fragment;

    [JsonIgnore] public abstract bool IsCanStack { get; }
}

public sealed class ItemStack : ItemArtifact
{
    public override bool IsCanStack => true;

    /// <summary>
    /// The sum is made in long and then cut to the int range, so a count past int.MaxValue stays
    /// there instead of wrapping round to a negative one.
    /// </summary>
    public override void Add(long number) => fragment = (int)Math.Clamp(fragment + number, int.MinValue, int.MaxValue);

    public override void Sub(long number) => Add(-number);
}

/// <summary>One of its kind: there are never more of it.</summary>
public sealed class ItemDistinc : ItemArtifact
{
    public override bool IsCanStack => false;

    public override void Add(long number) => throw new NotSupportedException($"Item {idItem} cannot be stacked.");

    /// <summary>
    /// Ends in the exception of Add as well.
    /// </summary>
    public override void Sub(long number) => Add(-number);
}

/// <summary>The player's things, in the lists on which the stores of <see cref="ResourcesUtil"/> work.</summary>
public sealed class Inventory
{
    public List<ItemResources> resources = [];
    public List<ItemStack> artifacts = [];
    public List<ItemStack> fragments = [];

    [JsonIgnore] public bool IsEmptyArtifact => artifacts.Count == 0;

    /// <summary>
    /// Sorts in place, so stores bound to these lists keep working on them.
    /// </summary>
    public void SortAll()
    {
        resources.Sort(static (a, b) => a.idItem.CompareTo(b.idItem));
        artifacts.Sort(static (a, b) => a.idItem.CompareTo(b.idItem));
        fragments.Sort(static (a, b) => a.idItem.CompareTo(b.idItem));
    }
}

public sealed class DataItemArtifact(int level, ItemArtifact itemArtifact)
{
    public int level = level;
    public ItemArtifact itemArtifact = itemArtifact;
}
