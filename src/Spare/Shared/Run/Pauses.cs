/*
 * Pauses the battle for a time. Both ways in lead to Begin on the one Minipause that sits on the
 * controller's object.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>For whoever needs a short pause and knows nobody.</summary>
public sealed class Minipause : Component
{
    Routine? pauseRoutine;

    public void Pause(float duration) => PauseController.SharedInstance.OrNone()?.Pause(duration);

    internal void Begin(PauseController controller, float duration)
    {
        // Stops the earlier countdown before it can unpause: five seconds, followed a second later
        // by two, end at three.
        StopRoutine(pauseRoutine);
        pauseRoutine = StartRoutine(PauseFor(controller, duration));
    }

    static IEnumerator PauseFor(PauseController controller, float duration)
    {
        controller.Pause();
        yield return Wait.RealSeconds(duration);
        controller.UnPause();
    }
}

public static class PauseControllerExtras
{
    /// <summary>Pauses for some seconds. The last call counts.</summary>
    public static void Pause(this PauseController controller, float duration) => controller.Object.GetOrAdd<Minipause>().Begin(controller, duration);
}
