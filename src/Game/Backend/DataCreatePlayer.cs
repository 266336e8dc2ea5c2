namespace AshBastion.Game;

/// <summary>The record of a player that was made on this device.</summary>
public sealed partial class DataCreatePlayer
{
}
