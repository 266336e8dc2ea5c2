/*
 * Scales a mask from 10 to 0 to close the view, and back to open it, both through Zoom. ZoomIn has
 * to come first: without it ZoomOut returns at once and does not run its callback.
 */
namespace AshBastion.Game;

/// <summary>Closes the view to a point and opens it again.</summary>
public sealed class ScreenTransitionPanel : Panel
{
    const float Open = 10;

    public Element mask = null!;
    public float zoomTime = 0.4f;
    public Ease ease = Ease.Linear;

    bool isZoomed;

    public void ZoomIn(Action? callback)
    {
        Show();
        isZoomed = true;
        Zoom(Open, 0, callback);
    }

    public void ZoomOut(Action? callback)
    {
        if (!isZoomed)
        {
            return;
        }
        isZoomed = false;
        Zoom(0, Open, () =>
        {
            callback?.Invoke();
            Hide();
        });
    }

    void Zoom(float from, float to, Action? done)
    {
        // A zoom still running would otherwise go on setting the same scale.
        Tweens.Cancel(mask.Object);
        mask.Object.LocalScale = new Vector3(from);
        // Unscaled, so it also runs while game time stands still.
        Tweens.Scale(mask.Object, to, zoomTime).SetEase(ease).SetUnscaled().OnComplete(() => done?.Invoke());
    }
}

/// <summary>Keeps the transition across scenes.</summary>
public sealed class UIController : PersistentSingleton<UIController>
{
    public ScreenTransitionPanel? screenTransitionPanel;
}
