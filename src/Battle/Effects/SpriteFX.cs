using System.Collections;

namespace AshBastion.Game;

/// <summary>An effect that plays once it is switched on: faces the player, runs its pictures, flashes and wobbles.</summary>
public sealed class SpriteFX : Component
{
    const float StretchDelay = 0.01f;   // seconds

    public Drawable? spriteRenderer;
    public float secPerFrame = 0.05f;
    public bool loop;
    public Sprite[] sprites = [];
    public float elasticityUp = 1.2f;
    public float elasticityDown = 0.8f;

    /// <summary>Whether it begins with a white flash, for <see cref="duration"/> seconds.</summary>
    public bool flashMaterial;
    public float duration;
    public bool isStretch = true;

    HitBlend blend = new(fadePerSecond: 0.1f);
    Wobble wobble;
    Vector2 startScale;

    public override void OnCreated() => spriteRenderer ??= Get<Drawable>();

    public override void OnActivated()
    {
        startScale = Object.LocalScale.XY();
        FacePlayer();
        StartRoutine(SpriteFrames.Play(spriteRenderer as SpriteRenderer, sprites, secPerFrame, loop, realTime: false));
        if (flashMaterial)
        {
            StartRoutine(Flash());
        }

        if (isStretch && elasticityDown != 0)
        {
            wobble.Start(startScale, elasticityUp, elasticityDown, StretchDelay);
        }
    }

    public override void FrameTick()
    {
        if (spriteRenderer is not null)
        {
            blend.Advance(spriteRenderer, Time.Delta);
        }

        wobble.Advance(Object, Time.Delta);
    }

    public override void OnDeactivated()
    {
        wobble.Stop();
        Object.LocalScale = new Vector3(startScale, 0);
        if (spriteRenderer is null)
        {
            return;
        }

        spriteRenderer.Color = Color.White;
        blend.End(spriteRenderer);
    }

    void FacePlayer()
    {
        if (AIController.SharedInstance.OrNone()?.followTransform.OrNone() is not { } player)
        {
            return;
        }

        float width = MathF.Abs(startScale.X);
        startScale.X = player.Position2.X >= Position2.X ? width : -width;
        Object.LocalScale = new Vector3(startScale, 0);
    }

    IEnumerator Flash()
    {
        if (spriteRenderer is null)
        {
            yield break;
        }

        blend.Begin(spriteRenderer);
        yield return Wait.Seconds(duration);
        blend.End(spriteRenderer);
    }
}

static class SpriteFrames
{
    public static IEnumerator Play(SpriteRenderer? renderer, Sprite[] sprites, float secPerFrame, bool loop, bool realTime)
    {
        if (renderer is null)
        {
            yield break;
        }

        do
        {
            foreach (Sprite sprite in sprites)
            {
                renderer.Sprite = sprite;
                yield return realTime ? Wait.RealSeconds(secPerFrame) : Wait.Seconds(secPerFrame);
            }
        }
        while (loop && sprites.Length > 0);
    }
}
