/*
 * Moves objects up and down with tweens that start on activation and are cancelled on
 * deactivation, either as one hop or as an endless bob.
 */
namespace AshBastion.Game;

/// <summary>A hop when its object shows up.</summary>
public sealed class BounceOnSpawn : Component
{
    /// <summary>World units; seconds.</summary>
    public float bounceHeight = 0.5f, duration = 0.6f;

    Vector3 _startPos;
    /// <summary>
    /// Holds whichever leg is running, since Fall replaces the rise, so cancelling stops the right
    /// one.
    /// </summary>
    Tween? hop;

    public override void OnActivated()
    {
        _startPos = Object.LocalPosition;
        hop = Tweens.MoveLocalY(Object, _startPos.Y + bounceHeight, duration * 0.25f).SetEase(Ease.OutSine).OnComplete(Fall);
    }

    public override void OnDeactivated() => hop?.Cancel();

    void Fall() => hop = Tweens.MoveLocalY(Object, _startPos.Y, duration * 0.75f).SetEase(Ease.OutBounce);
}

/// <summary>An endless bob up and down.</summary>
public sealed class HorizontalBounce : Component
{
    public float bounceHeight = 0.3f, bouncePerSecond = 1;

    Tween? bob;

    /// <summary>
    /// One leg takes 1 / (bouncePerSecond * 0.5) seconds, 2 s at the default; bouncePerSecond must
    /// not be zero.
    /// </summary>
    public override void OnActivated() =>
        bob = Tweens.MoveLocalY(Object, Object.LocalPosition.Y + bounceHeight, 1 / (bouncePerSecond * 0.5f)).SetLoops(-1, backAndForth: true);

    public override void OnDeactivated() => bob?.Cancel();
}
