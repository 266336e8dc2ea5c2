using System.Globalization;

namespace AshBastion.Game;

/// <summary>A reward or a price: so much of one thing. Its text form is "Resources:Gold:100" or "1:0:100".</summary>
public sealed class Item(TypeResources type = TypeResources.None, int id = -1, int value = 0)
{
    public TypeResources type = type;
    public int id = id;
    public int value = value;

    public Item(Item item) : this(item.type, item.id, item.value)
    {
    }

    /// <exception cref="FormatException">The kind or the id cannot be read.</exception>
    public Item(string itemData) : this()
    {
        string[] parts = itemData.Split(':');
        if (parts.Length < 2 || !Enum.TryParse(parts[0], out type))
        {
            throw new FormatException($"\"{itemData}\" names no item.");
        }
        if (!int.TryParse(parts[1], CultureInfo.InvariantCulture, out id))
        {
            id = type == TypeResources.Resources && Enum.TryParse(parts[1], out TypeResourcesValue named) ? (int)named
                : throw new FormatException($"\"{itemData}\" names no item.");
        }
        if (parts.Length > 2 && int.TryParse(parts[2], CultureInfo.InvariantCulture, out int amount))
        {
            value = amount;
        }
    }
}
