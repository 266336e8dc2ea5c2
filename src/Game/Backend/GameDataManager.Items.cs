namespace AshBastion.Game;

/// <summary>What the cells of rewards and items look up.</summary>
public sealed partial class GameDataManager : PersistentSingleton<GameDataManager>
{
    /// <summary>The player's gadgets.</summary>
    public static List<Gadget>? gadgetsData;

    /// <summary>The event whose token icon the cells show.</summary>
    public int currentEventId;
}
