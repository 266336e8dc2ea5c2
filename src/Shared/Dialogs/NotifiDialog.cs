namespace AshBastion.Game;

/// <summary>A short message that rises and fades.</summary>
public sealed class NotifiDialog : Component
{
    const float Fades = 0.5f, Stands = 1.2f, Letter = 0.03f;     // seconds; a long text stands longer

    public CanvasGroup dialog = null!;
    public Label notifiTxt = null!;

    public void OnShow(string content)
    {
        notifiTxt.Text = Texts.Say(content);
        Object.LocalPosition = Vector3.Zero;
        dialog.Alpha = 0;
        Object.SetActive(true);
        float reading = Math.Max(Stands, Letter * notifiTxt.Text.Length);
        Tweens.Value(Object, 0, 1, Fades, Fade).SetUnscaled().OnComplete(() => Tweens.Value(Object, 1, 0, Fades, Fade).SetDelay(reading).SetUnscaled().OnComplete(() => Object.SetActive(false)));
        Tweens.MoveLocalY(Object, 300, 1).SetEase(Ease.OutQuart).SetUnscaled();
    }

    void Fade(float alpha) => dialog.Alpha = alpha;

    public static NotifiDialog Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 860, 124, "Message");
        place.Object.SetActive(false);
        place.Image("ui/common/panel-inset", 430, 62, 860, 124);
        return place.Object.Add(new NotifiDialog
        {
            dialog = place.Object.Add(new CanvasGroup { BlocksInput = false }),
            notifiTxt = place.Title("", 430, 62, 800, 42),
        });
    }
}
