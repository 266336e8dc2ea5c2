using System.Collections;

namespace AshBastion.Game;

// What happens later, or not while the game stands still.

public static partial class Extensions
{
    /// <summary>Calls back after scaled seconds, on a later frame at the earliest. It ends with its host.</summary>
    public static void StartDelayMethod(this Component mono, float time, Action? callback)
    {
        if (mono.Object.ActiveSelf)
        {
            mono.StartRoutine(Delay(time, callback));
        }
    }

    /// <summary>Calls back after seconds that no pause stops; with 0 at once.</summary>
    public static void StartDelayMethodRealTime(this Component mono, float time, Action? callback) => mono.StartRoutine(DelayReal(time, callback));

    public static IEnumerator Delay(float time, Action? callback)
    {
        yield return Wait.Seconds(time);
        Call(callback);
    }

    public static IEnumerator DelayReal(float time, Action? callback)
    {
        double end = Time.Real + time;
        while (Time.Real < end - 1e-6)
        {
            yield return null;
        }

        Call(callback);
    }

    static void Call(Action? callback)
    {
        if (callback is null)
        {
            Log.Trace("Call back is destroyed");
        }
        else
        {
            callback();
        }
    }
}

public static partial class GameHelper
{
    /// <summary>Like <see cref="Extensions.StartDelayMethod"/>, but silent when there is nothing to call.</summary>
    public static void StartDelayMethod(Component mono, float time, Action? callback) => mono.StartRoutine(Extensions.Delay(time, callback ?? (() => { })));
}

public static partial class ToolHelper
{
    /// <summary>One callback that waits to be called once.</summary>
    public static Action? VoidEvent;

    public static void RegisterVoidEvent(Action callback) => VoidEvent = callback;

    public static void RaiseAndRemoveVoidEvent()
    {
        VoidEvent?.Invoke();
        VoidEvent = null;
    }
}

public static partial class UtilityGame
{
    public static bool IsGamePause;

    public static void PauseGame() => (Time.Scale, IsGamePause) = (0, true);

    public static void UnPauseGame() => (Time.Scale, IsGamePause) = (1, false);
}

public static partial class GameUtilities
{
    public static Routine StartDelayMethodRealTime(Component host, float time, Action? callback) => host.StartRoutine(Extensions.DelayReal(time, callback));
}
