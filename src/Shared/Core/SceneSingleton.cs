namespace AshBastion.Game;

/// <summary>The one object of its class in the running scene, found or made when somebody asks for it.</summary>
public abstract class SceneSingleton<T> : Component where T : SceneSingleton<T>, new()
{
    static readonly Lock syncRoot = new();
    static T? instance;

    static SceneSingleton() => World.SceneEnded += () => instance = instance.OrNone();

    public static T Instance
    {
        get
        {
            lock (syncRoot)
            {
                if (instance.Alive())
                {
                    return instance;
                }

                instance = Find.First<T>();
                return instance ??= new SceneObject(typeof(T).Name).Add<T>();
            }
        }
    }

    public static bool IsNull => !instance.Alive();

    /// <summary>A second one removes itself. Subclasses that override this are registered by <see cref="Instance"/> alone.</summary>
    public override void OnCreated()
    {
        if (instance.Alive() && !ReferenceEquals(instance, this))
        {
            Object.Destroy();
        }
        else
        {
            instance = (T)this;
        }
    }
}
