namespace AshBastion.Game;

/// <summary>Marks ground for whoever draws a floor; in play it is not seen.</summary>
public sealed class DisableSpawnArea : Component
{
    public SpriteRenderer? spriteRenderer;

    public override void OnActivated() => spriteRenderer.OrNone()?.Enabled = false;
}
