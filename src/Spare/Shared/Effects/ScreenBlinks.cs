using System.Collections;

namespace AshBastion.Game;

/// <summary>Shows and hides the panel of a <see cref="ScreenFlash"/>, so many times.</summary>
public sealed class ScreenBlinks : Component
{
    const float Blink = 0.1f;           // seconds shown, and hidden

    Routine? blinking;

    internal void Begin(ScreenFlash flash, int numTimes)
    {
        blinking?.Stop();
        flash.image.Color = flash.beginColor;
        blinking = StartRoutine(BlinkCR(flash.flashPanel, numTimes));
    }

    static IEnumerator BlinkCR(Panel panel, int numTimes)
    {
        for (int i = 0; i < numTimes; i++)
        {
            panel.Show();
            yield return Wait.RealSeconds(Blink);
            panel.HideKeepAlive();
            yield return Wait.RealSeconds(Blink);
        }
        panel.HideKeepAlive();
    }
}

public static class ScreenFlashExtras
{
    /// <summary>Blinks so many times; during a blink it begins anew. It ends hidden.</summary>
    public static void Flash(this ScreenFlash flash, int numTimes) => flash.Object.GetOrAdd<ScreenBlinks>().Begin(flash, numTimes);
}
