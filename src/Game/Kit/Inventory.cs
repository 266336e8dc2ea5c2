namespace AshBastion.Game;

/// <summary>What a player made on this device owns.</summary>
public sealed partial class Inventory
{
}

public static partial class ResourcesUtil
{
    /// <summary>Binds the stores of owned things to the player.</summary>
    public static void InitResources()
    {
    }
}
