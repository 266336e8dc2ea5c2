namespace AshBastion.Game;

/// <summary>A cell of the merge screen: an item, or a material.</summary>
public sealed partial class UnifyItem : Component
{
    public EquipmentData? Data { get; private set; }

    /// <summary>Not 0 for a material.</summary>
    public int materialId;
}
