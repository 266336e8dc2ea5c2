using System.Collections;

namespace AshBastion.Game;

/// <summary>Calls that come later, and lists.</summary>
public static class Extensions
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

    public static IEnumerator Delay(float time, Action? callback) => DelayedCall.After(time, callback);

    public static IEnumerator DelayReal(float time, Action? callback)
    {
        double end = Time.Real + time;
        while (Time.Real < end - 1e-6)
        {
            yield return null;
        }

        Call(callback);
    }

    internal static void Call(Action? callback)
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

    /// <summary>Replaces the first element equal to <paramref name="oldValue"/>; gives its index, or -1.</summary>
    public static int Replace<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        int index = source.IndexOf(oldValue);
        if (index >= 0)
        {
            source[index] = newValue;
        }

        return index;
    }
}
