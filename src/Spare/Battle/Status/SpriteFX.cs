/*
 * Plays a sprite sequence in real time on each activation, looking up the renderer on its own
 * object if none was set.
 */
namespace AshBastion.Game;

/// <summary>Runs pictures also while the game is paused.</summary>
public sealed class SpriteFXRealtime : Component
{
    public SpriteRenderer? spriteRenderer;
    public float secPerFrame = 0.05f;
    public bool loop;
    public Sprite[] sprites = [];

    public override void OnActivated() =>
        StartRoutine(SpriteFrames.Play(spriteRenderer ??= Get<SpriteRenderer>(), sprites, secPerFrame, loop, realTime: true));
}
