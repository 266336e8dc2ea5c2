using System.Collections;

namespace AshBastion.Game;

/// <summary>Feedback over the whole screen: the pulse of a warning, the blinks of a death.</summary>
public sealed class ScreenFlash : Component
{
    const float Fade = 0.2f;            // seconds
    const float Afterwards = 4.65f;     // seconds until the panel is put away
    const float Blink = 0.1f;           // seconds shown, and hidden

    public Panel flashPanel;

    /// <summary>From this colour a pulse fades to <see cref="endColor"/>, which should be see-through: the panel stays a while.</summary>
    public Color beginColor = Colors.Rgb(0xc0392b, 0.16f);
    public Color endColor = Colors.Rgb(0xc0392b, 0);
    public Graphic image;

    Routine? fading, blinking;

    /// <summary>Blinks so many times, in a pause, too; during a blink it begins anew.</summary>
    public void Flash(int numTimes)
    {
        blinking?.Stop();
        blinking = StartRoutine(BlinkCR(numTimes));
    }

    IEnumerator BlinkCR(int numTimes)
    {
        for (int i = 0; i < numTimes; i++)
        {
            image.Color = beginColor;
            flashPanel.Show();
            yield return Wait.RealSeconds(Blink);
            flashPanel.HideKeepAlive();
            yield return Wait.RealSeconds(Blink);
        }
        image.Color = endColor;         // a warning may show the panel again
    }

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
