namespace AshBastion.Game;

/// <summary>Deactivates its object after a time.</summary>
public sealed class TimeToLive : Component
{
    public float lifetime;

    /// <summary>On: the countdown starts with <see cref="SetLifeTime"/>. Off: with every activation.</summary>
    public bool callDeactivateWhenSetLifeTime;

    public void SetLifeTime(float value) { }
    public void Refresh() { }
    public void Deactivate() { }
}
