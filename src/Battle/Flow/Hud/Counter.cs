namespace AshBastion.Game;

/// <summary>A number on the HUD that hops when it grows.</summary>
public sealed class Counter : Component
{
    public Label label = null!;

    const float HopTime = 0.15f, HopSize = 1.15f;

    int shown = -1;
    float hop; // seconds of it left

    public void Show(int value)
    {
        if (value == shown)
        {
            return;
        }
        bool grows = value > shown && shown >= 0;
        shown = value;
        label.Text = UtilityGame.Whole(value);
        if (grows && hop <= 0)
        {
            hop = HopTime;
        }
    }

    // No tween: in a full battle it hops all the time, and each would leave garbage.
    public override void FrameTick()
    {
        if (hop <= 0)
        {
            return;
        }
        hop -= Time.UnscaledDelta;
        float left = Math.Max(0, hop / HopTime);
        Object.LocalScale = new Vector3(1 + (HopSize - 1) * left * left);
    }
}
