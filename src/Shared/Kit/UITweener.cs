namespace AshBastion.Game;

/// <summary>How a screen, or a part of it, comes and goes. The <see cref="Panel"/> above calls these.</summary>
public abstract class UITweener : Component
{
    /// <summary>Seconds.</summary>
    public float duration = 0.1f;

    public abstract void Show();
    public abstract void Hide();

    /// <summary>Takes the hidden pose, one frame after the screen has started.</summary>
    public abstract void SetOff();
}

/// <summary>Pops up from nothing. It goes with its object.</summary>
public sealed class GeneralPopupTweener : UITweener
{
    public Func<float, float> animationCurve = t => Ease.OutBack.At(t);

    public override void Show()
    {
        Tweens.Scale(Object, 0, 0).SetUnscaled();
        Tweens.Scale(Object, Vector3.One, duration).SetEase(animationCurve).SetUnscaled();
    }

    public override void Hide() { }

    public override void SetOff() { }
}
