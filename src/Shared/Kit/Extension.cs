/*
 * Gives a button press its click sound before its action runs, and switches objects on and off,
 * where the Component forms switch the whole object that carries the component.
 */
namespace AshBastion.Game;

/// <summary>Clicks with their sound, and shorter words for switching.</summary>
public static class Extension
{
    /// <summary>Every click sounds first, then calls back.</summary>
    public static void AddListener(this Button b, Action? callback, string buttonName = "", string screenName = "") =>
        b.onClick.Add(() => PlayClick(callback, buttonName, screenName));

    public static void PlayClick(Action? callback, string buttonName = "", string screenName = "")
    {
        AudioManager.Instance.PlaySound(SoundName.Button_Click);
        // A null callback is allowed and leaves just the sound, which is how Kit.Checkbox uses it.
        callback?.Invoke();
    }

    public static void Show(this SceneObject obj) => obj.SetActive(true);
    public static void Hide(this SceneObject obj) => obj.SetActive(false);
    public static void Show(this Component obj) => obj.Object.SetActive(true);
    public static void Hide(this Component obj) => obj.Object.SetActive(false);
}
