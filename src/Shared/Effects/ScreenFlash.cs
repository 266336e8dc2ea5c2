using System.Collections;

namespace AshBastion.Game;

/// <summary>Feedback over the whole screen: the pulse of a warning.</summary>
public sealed class ScreenFlash : Component
{
    const float Fade = 0.2f;            // seconds
    const float Afterwards = 4.65f;     // seconds until the panel is put away

    public Panel flashPanel;

    /// <summary>From this colour a pulse fades to <see cref="endColor"/>, which should be see-through: the panel stays a while.</summary>
    public Color beginColor = Colors.Rgb(0xc0392b, 0.16f);
    public Color endColor = Colors.Rgb(0xc0392b, 0);
    public Graphic image;

    Routine? fading;

    /// <summary>Pulses so many times. While it runs, another call only shows the panel.</summary>
    public void FlashEffect(int numTimes)
    {
        flashPanel.Show();
        if (fading is not { IsRunning: true })
        {
            fading = StartRoutine(FadeCR(numTimes));
        }
    }

    IEnumerator FadeCR(int numTimes)
    {
        flashPanel.Show();
        // Two beats make one pulse: a whole screen must not light up more than three times a second.
        for (int i = 0; i < numTimes; i += 2)
        {
            Tweens.Value(Object, 0, 1, Fade, v => image.Color = Color.Lerp(endColor, beginColor, v));
            yield return Wait.Seconds(Fade);
            Tweens.Value(Object, 0, 1, Fade, v => image.Color = Color.Lerp(beginColor, endColor, v));
            yield return Wait.Seconds(Fade);
        }
        yield return Wait.Seconds(Afterwards);
        flashPanel.HideKeepAlive();
    }
}
