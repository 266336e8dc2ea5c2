/*
 * Adds three templates, each named "Managers/" and the type's name, whose callback puts that
 * manager on the object it gets.
 */
namespace AshBastion.Game;

public static class SpareManagers
{
    /// <summary>Beside what <see cref="GameStart.Register"/> makes known.</summary>
    public static void Add()
    {
        Add<GameManager>();
        Add<EventDispatcher>();
        Add<ResourcesUtil>();
    }

    static void Add<T>() where T : PersistentSingleton<T>, new() => Templates.Add("Managers/" + typeof(T).Name, o => o.Add<T>());
}
