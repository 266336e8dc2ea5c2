namespace AshBastion.Game;

/// <summary>Loads straight from the resources, without the cache of <see cref="LoadResourcesController"/>.</summary>
public static class ResourceLoader
{
    public static T? Load<T>(string path) where T : class => Resources.Load<T>(path);
}
