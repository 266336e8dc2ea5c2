using System.Collections;

namespace AshBastion.Game;

/// <summary>Lets the picture behind a <see cref="UIBar"/> flash up to a value for a moment. It lies on the bar's object.</summary>
public sealed class BarFlash : Component
{
    const float Lasts = 0.05f;  // seconds

    Routine? flashRoutine;

    public void Flash(Image fillEffect, float share)
    {
        if (flashRoutine is not { IsRunning: true })
        {
            flashRoutine = StartRoutine(Hold(fillEffect, share));
        }
    }

    static IEnumerator Hold(Image fillEffect, float share)
    {
        // In every frame: the bar itself draws this picture after its fill.
        for (float t = 0; t < Lasts; t += Time.Delta)
        {
            fillEffect.FillAmount = share;
            yield return null;
        }
        fillEffect.FillAmount = 0;
    }
}

/// <summary>The bar for one value, without its list of bosses.</summary>
public static class UIBarExtras
{
    extension(UIBar bar)
    {
        public void SetValue(int value) => bar.Show(value);

        public void SetValue(float value) => bar.Show(value);

        /// <summary>The bosses stay.</summary>
        public void SetMax(float maxValue) => bar.maxHp = maxValue;

        public void SetFillEffect(int value) => bar.SetFillEffect((float)value);

        public void SetFillEffect(float value)
        {
            if (bar is { Object.ActiveInHierarchy: true, fillEffect: { } effect })
            {
                (bar.Get<BarFlash>() ?? bar.Object.Add<BarFlash>()).Flash(effect, bar.maxHp > 0 ? value / bar.maxHp : 0);
            }
        }
    }
}
