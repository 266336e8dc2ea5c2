namespace AshBastion.Game;

/// <summary>A number on the HUD that hops when it grows.</summary>
public sealed class Counter : Component
{
    public Label label = null!;

    int shown = -1;

    public void Show(int value)
    {
        if (value == shown)
        {
            return;
        }
        bool grows = value > shown && shown >= 0;
        shown = value;
        label.Text = Kit.Number(value);
        if (grows && !Tweens.IsTweening(Object))
        {
            Object.LocalScale = new Vector3(1.15f);
            Tweens.Scale(Object, 1, 0.15f).SetUnscaled();
        }
    }
}
