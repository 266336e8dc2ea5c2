using System.Runtime.InteropServices;

namespace AshBastion.Tests;

/// <summary>Windows off the screen, in which the game draws as ever.</summary>
static class Unseen
{
    public const string Needs = "only Linux draws off the screen, with EGL (Debian: libegl1, libgl1-mesa-dri)";

    public static bool Works { get; } = OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libEGL.so.1", out _);
}
