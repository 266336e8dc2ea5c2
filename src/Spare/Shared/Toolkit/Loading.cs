using System.Collections;

namespace AshBastion.Game.Toolkit;

/// <summary>Loads what came with the game, at once or in the next frame.</summary>
public sealed class ResourceLoader : Component
{
    public static T? Load<T>(string path) where T : class => Resources.Load<T>(path);

    public void LoadWaitOneFrame<T>(string path, Action<T?, string> callBack) where T : class
    {
        StartRoutine(Wait());

        IEnumerator Wait()
        {
            yield return null;
            callBack(Load<T>(path), path);
        }
    }
}

/// <summary>For tools that keep tables in a folder.</summary>
public sealed class LoadDataHelper : Component
{
    public string targetCsvFolder = "";

    public static string ReadDataText(string pathFile) => File.ReadAllText(pathFile);

    public static void CreateDirectory(string path) => Directory.CreateDirectory(path);
}
