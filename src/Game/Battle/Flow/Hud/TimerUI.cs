namespace AshBastion.Game;

/// <summary>Shows the run clock, or the boss's name during his fight.</summary>
public sealed partial class TimerUI : Component
{
    public static string nameBoss = "";

    public Label timerText = null!;
}
