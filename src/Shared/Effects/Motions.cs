namespace AshBastion.Game;

public sealed class Spinning : Component
{
    /// <summary>Degrees a second about the depth axis (z); the plane knows no other.</summary>
    public Vector3 spin;

    public void SetSpining(float spinV) => spin.Z = spinV;

    public override void FrameTick() => Object.LocalRotation += spin.Z * Time.Delta;
}

/// <summary>Grows and shrinks without end.</summary>
public sealed class ScaleBounce : Component
{
    public Vector3 scaleTo = Vector3.One;
    public float bouncePerSecond = 1;
    public bool ignoreTimeScale;

    Tween? _tweenID;
    Vector3 rest;

    public override void OnActivated()
    {
        rest = Object.LocalScale;
        _tweenID = Tweens.Scale(Object, scaleTo, 1 / (bouncePerSecond * 0.5f)).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true).SetUnscaled(ignoreTimeScale);
    }

    /// <summary>It begins from its size: what comes back from a pool would grow less each time.</summary>
    public override void OnDeactivated()
    {
        _tweenID?.Cancel();
        Object.LocalScale = rest;
    }
}

/// <summary>Floats up and down without end.</summary>
public sealed class VerticleBounce : Component
{
    public float bounceHeight;
    public float bouncePerSecond = 1;

    Tween? _tweenID;
    float rest;

    public override void OnActivated()
    {
        rest = Object.LocalPosition.Y;
        _tweenID = Tweens.MoveLocalY(Object, rest + bounceHeight, 1 / (bouncePerSecond * 0.5f)).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true);
    }

    /// <summary>Back to its place: it would float higher each time it is shown.</summary>
    public override void OnDeactivated()
    {
        _tweenID?.Cancel();
        Object.LocalPosition = Object.LocalPosition with { Y = rest };
    }
}

public static class Motions
{
    /// <summary>Hops, waits, and hops again.</summary>
    public static Tween Beckon(SceneObject what, float size)
    {
        const float Up = 0.1f, Down = 0.18f, Rest = 0.55f;
        const float All = Up + Down + Rest;
        return Tweens.Value(what, 0, All, All, t =>
        {
            float grown = t < Up ? t / Up : t < Up + Down ? 1 - (t - Up) / Down : 0;
            what.LocalScale = new Vector3(1 + (size - 1) * grown);
        }).SetEase(Ease.Linear).SetUnscaled().SetLoops(-1);
    }
}
