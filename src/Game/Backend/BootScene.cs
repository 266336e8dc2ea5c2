namespace AshBastion.Game;

/// <summary>The first scene.</summary>
public static partial class BootScene
{
    public const string Name = "Boot";
}
