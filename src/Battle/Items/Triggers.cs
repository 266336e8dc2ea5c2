namespace AshBastion.Game;

/// <summary>Remembers whether the player has got through unhurt.</summary>
public sealed class HitlessDetector : Component
{
    public Health playerHealth = null!;

    public bool hitless { get; set; } = true;

    public override void OnStarted()
    {
        hitless = true;
        this.StartDelayMethod(0.01f, () => playerHealth.onHurt.Add(OnHit));
    }

    public override void OnDestroyed() => playerHealth.OrNone()?.onHurt.Remove(OnHit);

    void OnHit(float change) => hitless = false;
}
