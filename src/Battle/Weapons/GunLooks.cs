namespace AshBastion.Game;

/// <summary>Fire at the mouth of the gun, where that is drawn, however the gunner turns meanwhile.</summary>
public sealed class MuzzleFire : Component
{
    public override void OnActivated()
    {
        // No two are alike.
        bool other = Time.Frame % 2 == 0;
        Object.LocalScale = new Vector3(other ? 1 : 0.86f, other ? 1 : -0.86f, 1);
        LateFrameTick();
    }

    public override void LateFrameTick()
    {
        if (Arena.Player?.playerAnimator.OrNone() is { } gunner)
        {
            Object.Position2 = gunner.Muzzle;
            Object.Rotation = gunner.Aim ?? 0;
        }
    }
}

/// <summary>What a swung blade leaves in the air: from over the shoulder, through, and gone.</summary>
public sealed class SwingTrail : Component
{
    const float Begins = 0.1f, Through = 0.2f, Gone = 0.32f;    // seconds after the gesture's beginning
    const float From = 95, To = -50;                            // degrees to the aim

    public SpriteRenderer glow = null!, core = null!;
    public Color color;

    float age, angle, side;

    public void Swing(Vector2 aim)
    {
        (age, angle, side) = (0, aim.Angle(), aim.X < 0 ? -1 : 1);
        Object.SetActive(true);
        Show(0);
    }

    public override void FrameTick()
    {
        age += Time.Delta;
        if (age >= Gone)
        {
            Object.SetActive(false);
            return;
        }
        Show(age < Begins ? 0 : Math.Min(1, (Gone - age) / (Gone - Through)));
    }

    void Show(float alpha)
    {
        float way = Ease.OutQuad.At(Math.Clamp((age - Begins) / (Through - Begins), 0, 1));
        if (Arena.Player is { } player)
        {
            Object.Position2 = player.Position2;
        }
        Object.Rotation = angle + side * (From + (To - From) * way);
        Object.LocalScale = new Vector3(1, side, 1);
        glow.Color = color.WithAlpha(alpha * 0.85f);
        core.Color = Color.White.WithAlpha(alpha);
    }
}

/// <summary>The lash shoots out of the hand, cracks and goes slack.</summary>
public sealed class LashLook : Component
{
    const float Out = 0.06f, Slack = 0.13f, End = 0.2f;     // seconds
    const float Windup = 50;                                // degrees

    public SpriteRenderer picture = null!;

    float age;

    public override void OnActivated() => Show(age = 0);

    public override void FrameTick() => Show(age += Time.Delta);

    void Show(float t)
    {
        float way = Ease.OutQuad.At(Math.Min(1, t / Out));
        Object.LocalRotation = 90 + Windup * (1 - way);
        Object.LocalScale = new Vector3(0.35f + 0.65f * way + 0.1f * Math.Max(0, 1 - Math.Abs(t - Out) / Out), 0.6f + 0.4f * way, 1);
        picture.Color = Color.White.WithAlpha(Math.Clamp((End - t) / (End - Slack), 0, 1));
    }
}
