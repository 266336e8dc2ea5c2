using System.Runtime.InteropServices;
using AshBastion.Engine;

namespace AshBastion.Desktop;

/// <summary>One file that explains the end of a program that died.</summary>
static class CrashReport
{
    /// <summary>A player can send it to whoever may help, so he is told where it lies.</summary>
    public static string Path => DataFolder.File("crash.txt");

    public static void Write(Exception e)
    {
        Log.Error("This ends the game", e);
        try
        {
            File.Delete(Path);      // it may be a link, see SafeFile
            File.WriteAllText(Path, $"""
                Ash Bastion {Device.Version}, {DateTime.UtcNow:u}
                {RuntimeInformation.OSDescription}, {Device.GraphicsName}
                Scene: {Scenes.Active}

                {e}
                """);
        }
        catch (Exception unwritten) when (unwritten is IOException or UnauthorizedAccessException)
        {
            // It still stands on the error stream.
        }
    }
}
