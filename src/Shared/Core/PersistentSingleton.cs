namespace AshBastion.Game;

/// <summary>The one object of its class for the whole run of the program. It is made from the template "Managers/" + class name.</summary>
public abstract class PersistentSingleton<T> : Component where T : PersistentSingleton<T>
{
    static readonly Lock _lock = new();
    static T? _instance;
    static bool applicationIsQuitting;

    public string className = "";

    static PersistentSingleton() => World.WasReset += () => (_instance, applicationIsQuitting) = (null, false);

    /// <summary>None where there is no template, and for good once an object of this class has been destroyed, as at quit.</summary>
    public static T? Instance
    {
        get
        {
            lock (_lock)
            {
                if (applicationIsQuitting)
                {
                    return null;
                }

                if (_instance.Alive())
                {
                    return _instance;
                }

                _instance = Find.First<T>();
                if (_instance is not null)
                {
                    return _instance;
                }

                string template = "Managers/" + typeof(T).Name;
                if (!Templates.Has(template))
                {
                    return null;
                }

                SceneObject made = Templates.Make(template)!;
                // Known before it wakes: its own hooks may ask for it.
                _instance = made.Get<T>();
                made.Name = "(singleton) " + typeof(T).Name;
                made.KeepAcrossScenes();
                made.SetActive(true);
                return _instance;
            }
        }
    }

    public override void OnDestroyed() => applicationIsQuitting = true;
}
