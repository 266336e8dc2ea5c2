namespace AshBastion.Game;

/// <summary>Shows that something was hit: its picture turns white, or takes a colour, for a moment.</summary>
public sealed class FlashSprite : Component
{
    /// <summary>Off: only the colour is shown.</summary>
    public bool flashMaterial = true;
    public float duration = 0.1f;       // seconds
    public float strength = 1;          // 1 = white but for the outlines

    /// <summary>None: the picture on this object.</summary>
    public Drawable? sprite;

    HitBlend blend = new(fadePerSecond: 0.01f);
    Drawable? spriteRenderer;
    float left;                         // seconds until it ends; 0 = no flash

    public override void OnCreated() => spriteRenderer = sprite ?? Get<Drawable>();

    public override void OnActivated()
    {
        if (spriteRenderer is not null)
        {
            spriteRenderer.Color = Color.White;
        }
    }

    public override void OnDeactivated() => StopFlash();

    /// <summary>Again during a flash: it lasts longer.</summary>
    public void Flash()
    {
        if (!Object.ActiveInHierarchy || spriteRenderer is null)
        {
            return;
        }

        left = MathF.Max(duration, 1e-3f);
        if (!flashMaterial)
        {
            return;
        }

        blend.Begin(spriteRenderer);
        spriteRenderer.Flash *= strength;
    }

    public void Flash(Color color)
    {
        if (spriteRenderer is not null)
        {
            spriteRenderer.Color = color;
        }

        Flash();
    }

    public void StopFlash()
    {
        if (left <= 0 || spriteRenderer is null)
        {
            return;
        }

        left = 0;
        blend.End(spriteRenderer);
        spriteRenderer.Color = Color.White;
    }

    // Counted here and not in a routine: a battle flashes some hundred times a second.
    public override void FrameTick()
    {
        if (left <= 0)
        {
            return;
        }

        blend.Advance(spriteRenderer!, Time.Delta);
        spriteRenderer!.Flash *= strength;
        if (left > Time.Delta)
        {
            left -= Time.Delta;
        }
        else
        {
            StopFlash();
        }
    }
}
