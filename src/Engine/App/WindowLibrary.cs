using System.Runtime.InteropServices;

namespace AshBastion.Engine;

/// <summary>The library that opens the window. It knows more of the system than the framework above it tells.</summary>
public static class WindowLibrary
{
    static readonly string[] names = OperatingSystem.IsWindows() ? ["SDL2.dll"] : OperatingSystem.IsMacOS() ? ["libSDL2-2.0.0.dylib", "libSDL2.dylib"] : ["libSDL2-2.0.so.0"];

    /// <summary>None where the library is older than the function, or is not there.</summary>
    public static T? Find<T>(string function) where T : Delegate
    {
        foreach (string name in names)
        {
            if (NativeLibrary.TryLoad(name, typeof(WindowLibrary).Assembly, null, out nint library) && NativeLibrary.TryGetExport(library, function, out nint address))
            {
                return Marshal.GetDelegateForFunctionPointer<T>(address);
            }
        }
        return null;
    }
}
