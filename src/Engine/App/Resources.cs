namespace AshBastion.Engine;

/// <summary>A function that builds an object, as a thing that can be handed around.</summary>
public sealed record Template(string Path)
{
    /// <summary>A fresh copy, inactive until its maker activates it.</summary>
    public SceneObject Make(SceneObject? parent = null) => Templates.Make(Path, parent)!;
}

/// <summary>
/// Everything authored, by path and kind: pictures, templates, texts, data. Paths are exact, letter case included.
/// What is missing, or of another kind, is none.
/// </summary>
public static class Resources
{
    static readonly Dictionary<string, object> assets = new(StringComparer.Ordinal);
    static readonly Dictionary<Type, Func<string, object?>> loaders = new()
    {
        [typeof(Template)] = path => Templates.Has(path) ? new Template(path) : null,
        [typeof(Sprite)] = ArtLibrary.Find,
        [typeof(string)] = LoadText,
    };

    /// <summary>Registers an asset that is made in code.</summary>
    public static void Add(string path, object asset) => assets[path] = asset;

    public static T? Load<T>(string path) where T : class =>
        assets.TryGetValue(path, out object? asset) ? asset as T : loaders.TryGetValue(typeof(T), out var load) ? load(path) as T : null;

    static string? LoadText(string path)
    {
        string file = Path.Combine(AppContext.BaseDirectory, "Content", "texts", path);
        foreach (string ending in new[] { ".csv", ".json", ".txt" })
        {
            if (File.Exists(file + ending))
            {
                return File.ReadAllText(file + ending);
            }
        }
        return null;
    }
}
