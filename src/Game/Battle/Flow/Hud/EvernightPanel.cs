namespace AshBastion.Game;

/// <summary>Darkness with a clear circle around the player.</summary>
public sealed partial class EvernightPanel : Component
{
    public void SetRadius(float radius)
    {
    }
}
