using AshBastion.Engine;

namespace AshBastion.Desktop;

/// <summary>
/// A game that makes little garbage is hardly ever tidied up by itself, and keeps what loading has left behind. So that is
/// given back to the system when a new scene begins: its loading picture still stands, and nobody sees the pause.
/// </summary>
static class Memory
{
    public static void TidyAfterLoading() => Scenes.Changed += _ => GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
}
