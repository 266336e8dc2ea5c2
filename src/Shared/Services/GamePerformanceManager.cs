/*
 * Times scene loads: LoadScene stores a timestamp, and the next Scenes.Changed event makes Loaded
 * log the milliseconds since then and clear it.
 */
using System.Diagnostics;

namespace AshBastion.Game;

/// <summary>Writes down how long announced scene loads take.</summary>
public sealed class GamePerformanceManager : Component
{
    /// <summary>
    /// 0 means no load is pending, so an unannounced scene change logs nothing; a second
    /// announcement before the change restarts the count.
    /// </summary>
    static long announced;

    public override void OnCreated()
    {
        Object.KeepAcrossScenes();
        Scenes.Changed += Loaded;
    }

    public override void OnDestroyed() => Scenes.Changed -= Loaded;

    public static void LoadScene(int buildIndex, int mode) => announced = Stopwatch.GetTimestamp();

    static void Loaded(string scene)
    {
        if (announced != 0)
        {
            Log.Info($"{scene} stood {Stopwatch.GetElapsedTime(announced).TotalMilliseconds:0} ms after it was ready to load");
            announced = 0;
        }
    }
}
