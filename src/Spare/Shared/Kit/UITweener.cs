/*
 * Animates position, scale or alpha when an object is shown or hidden. MoveTween, ScaleTween and
 * AlphaTween prepare themselves in OnCreated, so that has to run before Show, Hide or SetOff.
 * ItemRewardPopupTweener acts only on Show. ButtonTweener is no UITweener: it answers pointer
 * events and keeps one flag, so that each shrink is followed by one return.
 */
namespace AshBastion.Game;

public enum Direction { Up, Down, Left, Right }

/// <summary>Slides in from a side.</summary>
public sealed class MoveTween : UITweener
{
    public Ease easeType = Ease.Linear;
    public Direction entranceFrom;

    /// <summary>How far outside it waits, in canvas units.</summary>
    public float moveAmount;

    public Vector3 moveVector;
    public Vector3 startPosition;
    public Element rectTransform = null!;

    public override void OnCreated()
    {
        // The way from the resting place to the hidden one. Left with an amount of 300 gives
        // (-300, 0, 0), so the object waits on the left and moves right to appear.
        moveVector = entranceFrom switch
        {
            Direction.Up => new Vector3(0, moveAmount, 0),
            Direction.Down => new Vector3(0, -moveAmount, 0),
            Direction.Left => new Vector3(-moveAmount, 0, 0),
            _ => new Vector3(moveAmount, 0, 0),
        };
        rectTransform = Object.GetOrAdd<Element>();
        // Read once, so the layout must have the object in its resting place at creation. It is
        // not moved out here; until Hide or SetOff does that, Show has no distance to cover.
        startPosition = Object.LocalPosition with { Z = 0 };
    }

    public override void Show() => Tweens.MoveLocal(Object, startPosition, duration).SetEase(easeType).SetUnscaled();

    public override void Hide() => Tweens.MoveLocal(Object, startPosition + moveVector, duration).SetUnscaled();

    /// <summary>
    /// A duration of 0 turns the same tween into a jump.
    /// </summary>
    public override void SetOff() => Tweens.MoveLocal(Object, startPosition + moveVector, 0).SetUnscaled();
}

public sealed class ScaleTween : UITweener
{
    public Ease easeType = Ease.Linear;
    public float startScaleX = 1, startScaleY = 1;

    /// <summary>
    /// Applied at once, unlike the offset of MoveTween. With the default of 1 on both axes Show has
    /// nothing to change.
    /// </summary>
    public override void OnCreated() => Object.LocalScale = new Vector3(startScaleX, startScaleY, 1);

    public override void Show()
    {
        Tweens.ScaleX(Object, 1, duration).SetEase(easeType).SetUnscaled();
        Tweens.ScaleY(Object, 1, duration).SetEase(easeType).SetUnscaled();
    }

    public override void Hide()
    {
        Tweens.ScaleX(Object, startScaleX, duration).SetUnscaled();
        Tweens.ScaleY(Object, startScaleY, duration).SetUnscaled();
    }

    public override void SetOff() => Hide();
}

public sealed class AlphaTween : UITweener
{
    public CanvasGroup canvasGroup = null!;

    public override void OnCreated() => canvasGroup = Object.GetOrAdd<CanvasGroup>();

    public override void Show() => ToolHelper.TweenChangeAlphaCanvasGroup(canvasGroup, 1, duration, true);

    public override void Hide() => ToolHelper.TweenChangeAlphaCanvasGroup(canvasGroup, 0, duration, true);

    public override void SetOff() => canvasGroup.Alpha = 0;
}

/// <summary>Pops up a little later, for cells that appear one after the other.</summary>
public sealed class ItemRewardPopupTweener : UITweener
{
    public float delayTime = 0.5f;
    public Func<float, float> animationCurve = t => Ease.OutBack.At(t);

    public override void Show()
    {
        // Goes to nothing first, so that the cell stays unseen during delayTime; then it grows,
        // and the default curve overshoots full size a little before settling.
        Tweens.Scale(Object, 0, 0);
        this.StartDelayMethod(delayTime, () => Tweens.Scale(Object, Vector3.One, duration).SetEase(animationCurve));
    }

    public override void Hide() { }

    public override void SetOff() { }
}

/// <summary>
/// Shrinks a button while it is pressed. With a finger the press is what enters the button; a mouse that only passes over
/// must not shrink it.
/// </summary>
public sealed class ButtonTweener : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
{
    public Button? _button;
    public float pressDown_duration = 0.1f;
    /// <summary>
    /// Used as the scale itself, not multiplied by the object's own. Release goes to 1, so the
    /// button should rest at 1.
    /// </summary>
    public float pressDown_scaleRatio = 0.8f;
    public float onClick_duration = 0.3f;
    public Func<float, float> onClick_Curve = t => Ease.OutBack.At(t);

    /// <summary>
    /// True while the shrink is in force. Enter and down may both arrive for one touch, as may up
    /// and exit; the flag lets only the first of each pair start a tween.
    /// </summary>
    bool isDown;

    public override void OnStarted() => _button = Get<Button>();

    public void OnPointerEnter(PointerEvent e)
    {
        if (e.Held && !isDown)
        {
            isDown = true;
            Tweens.Scale(Object, pressDown_scaleRatio, pressDown_duration);
        }
    }

    public void OnPointerExit(PointerEvent e)
    {
        if (isDown)
        {
            isDown = false;
            Tweens.Scale(Object, 1, onClick_duration).SetEase(onClick_Curve);
        }
    }

    /// <summary>
    /// Shares the test for e.Held, so the press shrinks the button only if the event already
    /// reports it as held.
    /// </summary>
    public void OnPointerDown(PointerEvent e) => OnPointerEnter(e);

    public void OnPointerUp(PointerEvent e) => OnPointerExit(e);

    public void OnPointerClick(PointerEvent e) { }

    public override void OnDeactivated()
    {
        if (isDown)
        {
            isDown = false;
            // Set directly, without a tween: the release may never reach an inactive object, and
            // it would come back small.
            Object.LocalScale = Vector3.One;
        }
    }
}

/// <summary>Listeners that take a share or an amount.</summary>
public sealed class FloatEvent : EventList<float>;
