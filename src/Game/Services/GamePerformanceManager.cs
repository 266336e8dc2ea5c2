namespace AshBastion.Game;

/// <summary>Measures how long scenes load.</summary>
public sealed partial class GamePerformanceManager : Component
{
    public static void LoadScene(int buildIndex, int mode) { }
}
