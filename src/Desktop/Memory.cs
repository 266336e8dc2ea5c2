using System.Runtime.InteropServices;
using AshBastion.Engine;
using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>
/// A game that makes little garbage is hardly ever tidied up by itself, and keeps what loading has left behind. So that is
/// given back to the system when a new scene begins: its loading picture still stands, and nobody sees the pause.
/// </summary>
static class Memory
{
    const int TrimThreshold = -1, MapThreshold = -3, ArenaMax = -8;     // of the system's allocator

    static readonly TimeSpan AfterMaking = TimeSpan.FromSeconds(8);

    public static void TidyAfterLoading()
    {
        string before = "";
        Native(() =>
        {
            // Textures and sounds go back to the system once they are freed, in place of leaving holes. What a frame takes and gives
            // back stays here: a processor that draws needs some megabytes each time, and to get them anew takes longer than to draw.
            Set(MapThreshold, 1 << 20);
            Set(TrimThreshold, 64 << 20);
            Set(ArenaMax, 2);
        });
        Scenes.Changed += scene =>
        {
            // Not while the program starts: little is left behind by then, and the player waits.
            if (before is SceneNames.Lobby or SceneNames.Floors or SceneNames.OpenGround)
            {
                // With the next frame: by then other threads draw the scene's pictures, and do not wait for this.
                MainThread.Post(() =>
                {
                    GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
                    Native(() => Trim(0));
                });
            }
            before = scene;
            // Once more when the scene's pictures and sounds have been made: that leaves as much behind.
            Task.Delay(AfterMaking).ContinueWith(_ => Native(() => Trim(0)));
        };
    }

    /// <summary>Other systems, and some Linuxes, have an allocator of their own that knows no such wishes.</summary>
    static void Native(Action wish)
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }
        try
        {
            wish();
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
        }
    }

    [DllImport("libc", EntryPoint = "mallopt")]
    static extern int Set(int option, int value);

    [DllImport("libc", EntryPoint = "malloc_trim")]
    static extern int Trim(nuint left);
}
