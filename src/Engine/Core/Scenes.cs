namespace AshBastion.Engine;

/// <summary>A load that is under way. It stands at 0.9 until <see cref="AllowActivation"/>.</summary>
public sealed class SceneLoad
{
    public string Scene { get; internal init; } = "";
    public bool AllowActivation { get; set; } = true;
    public bool IsDone { get; internal set; }
    public float Progress => IsDone ? 1 : 0.9f;
}

/// <summary>
/// Scenes by name. A load replaces the whole scene: the old one is deactivated and destroyed, except for what was
/// kept by <see cref="SceneObject.KeepAcrossScenes"/>. The old scene runs on until the new one is ready.
/// </summary>
public static class Scenes
{
    static readonly Dictionary<string, Action> builders = [];
    static SceneLoad? next;

    /// <summary>Raised before the old scene's objects are deactivated.</summary>
    public static event Action? Changing;

    /// <summary>Raised when the new scene's objects have started.</summary>
    public static event Action<string>? Changed;

    /// <summary>Asked with every frame before a scene goes: true when something stands before it, so that nobody sees the change.</summary>
    public static Func<string, bool>? IsHidden { get; set; }

    public static string Active { get; private set; } = "";

    /// <summary>True from the moment in which the old scene begins to end until the new one stands.</summary>
    public static bool IsChanging { get; private set; }

    public static void Add(string name, Action build) => builders[name] = build;

    public static bool Has(string name) => builders.ContainsKey(name);

    /// <summary>Asks for a scene. Asking again for the one that is on its way gives the same load.</summary>
    public static SceneLoad LoadAsync(string name)
    {
        if (next is { } running && running.Scene == name)
        {
            return running;
        }
        if (!builders.ContainsKey(name))
        {
            throw new ArgumentException($"There is no scene \"{name}\".");
        }
        return next = new SceneLoad { Scene = name };
    }

    /// <summary>Loads at the start of the next frame.</summary>
    public static void Load(string name) => LoadAsync(name).AllowActivation = true;

    internal static void Advance()
    {
        if (next is not { AllowActivation: true } load || IsHidden?.Invoke(load.Scene) == false)
        {
            return;
        }
        next = null;
        Change(load);
    }

    static void Change(SceneLoad load)
    {
        IsChanging = true;
        if (Active.Length > 0)
        {
            World.Guard(() => Changing?.Invoke());
        }
        World.UnloadScene();
        World.BeginAnew();
        Active = load.Scene;
        World.Build(builders[load.Scene]);
        load.IsDone = true;
        IsChanging = false;
        World.Guard(() => Changed?.Invoke(load.Scene));
    }

    internal static void Reset()
    {
        if (Active.Length > 0)
        {
            World.Guard(() => Changing?.Invoke());
        }
        next = null;
        Active = "";
        IsChanging = false;
    }
}

/// <summary>Object templates by path: functions that build one object. A copy is one more call.</summary>
public static class Templates
{
    static readonly Dictionary<string, Action<SceneObject>> all = new(StringComparer.Ordinal);

    public static void Add(string path, Action<SceneObject> build) => all[path] = build;

    public static void Remove(string path) => all.Remove(path);

    public static bool Has(string path) => all.ContainsKey(path);

    /// <summary>
    /// A fresh copy, inactive until its maker activates it; no callback runs before. None where there is no template.
    /// </summary>
    public static SceneObject? Make(string path, SceneObject? parent = null)
    {
        if (!all.TryGetValue(path, out var build))
        {
            Log.Once("warning", $"There is no template \"{path}\".");
            return null;
        }
        var o = new SceneObject(path[(path.LastIndexOf('/') + 1)..], parent, active: false);
        build(o);
        return o;
    }
}

/// <summary>What the window tells the game about the program, and the other way round.</summary>
public static class App
{
    /// <summary>Set by the window: ends the program.</summary>
    public static Action QuitRequested { get; set; } = () => { };

    /// <summary>Set by the window: fills the screen, or takes a size in pixels; 0: the size it had.</summary>
    public static Action<bool, int, int> ResizeWindow { get; set; } = (_, _, _) => { };

    public static bool IsFullScreen { get; set; }

    public static bool IsQuitting { get; private set; }
    public static bool IsPaused { get; private set; }
    public static bool IsFocused { get; private set; } = true;

    public static void Quit() => QuitRequested();

    public static event Action<bool>? Paused;
    public static event Action? Quitting;

    public static void SendPause(bool paused)
    {
        if (IsPaused == paused)
        {
            return;
        }
        IsPaused = paused;
        World.Tell(c => c.OnAppPause(paused));
        Paused?.Invoke(paused);
    }

    public static void SendFocus(bool focused)
    {
        if (IsFocused == focused)
        {
            return;
        }
        IsFocused = focused;
        World.Tell(c => c.OnAppFocus(focused));
    }

    /// <summary>Closing the window: focus lost, paused, then the end, so that a running battle is saved.</summary>
    public static void SendQuit()
    {
        if (IsQuitting)
        {
            return;
        }
        SendFocus(false);
        SendPause(true);
        IsQuitting = true;
        World.Tell(static c => c.OnAppQuit());
        Quitting?.Invoke();
    }

    /// <summary>For tests that begin anew in the same process.</summary>
    public static void Reset() => (IsQuitting, IsPaused, IsFocused) = (false, false, true);
}
