using System.Collections;

namespace AshBastion.Game;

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

    public static void ReplaceAll<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        for (int i = 0; i < source.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(source[i], oldValue))
            {
                source[i] = newValue;
            }
        }
    }

    public static IEnumerable<T> Replace<T>(this IEnumerable<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        return source.Select(x => EqualityComparer<T>.Default.Equals(x, oldValue) ? newValue : x);
    }
}

public static class Extension
{
    /// <summary>Every click sounds first, then calls back.</summary>
    public static void AddListener(this Button b, Action? callback, string buttonName = "", string screenName = "") =>
        b.onClick.Add(() => PlayClick(callback, buttonName, screenName));

    public static void PlayClick(Action? callback, string buttonName = "", string screenName = "")
    {
        AudioManager.Instance.PlaySound(SoundName.Button_Click);
        callback?.Invoke();
    }

    public static void Show(this SceneObject obj) => obj.SetActive(true);
    public static void Hide(this SceneObject obj) => obj.SetActive(false);
    public static void Show(this Component obj) => obj.Object.SetActive(true);
    public static void Hide(this Component obj) => obj.Object.SetActive(false);

    public static T? Cast<T>(this Component mono) where T : class => mono as T;
}
