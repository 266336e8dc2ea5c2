namespace AshBastion.Game;

/// <summary>Lights the whole screen for a moment.</summary>
public sealed partial class FlashScreen : Component
{
    public void Flash(int times, float seconds) { }
}
