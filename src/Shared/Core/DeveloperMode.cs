namespace AshBastion.Game;

/// <summary>Figures and the log over the game, for whoever works on it. Players never see them.</summary>
public static class DeveloperMode
{
    static DeveloperMode() => World.WasReset += () => Console = null;

    public static bool IsOn { get; } = Environment.GetEnvironmentVariable("ASHBASTION_DEVELOPER") is { Length: > 0 };

    /// <summary>The last lines of the log.</summary>
    public static SceneObject? Console { get; set; }
}
