using System.Runtime.InteropServices;
using AshBastion.Engine;

namespace AshBastion.Desktop;

/// <summary>One file that explains the end of a program that died.</summary>
static class CrashReport
{
    public static void Write(Exception e)
    {
        try
        {
            File.WriteAllText(DataFolder.File("crash.txt"), $"""
                Ash Bastion {Device.Version}, {DateTime.UtcNow:u}
                {RuntimeInformation.OSDescription}, {Device.GraphicsName}
                Scene: {Scenes.Active}

                {e}
                """);
        }
        catch (IOException)
        {
            // The error itself still reaches the error stream.
        }
    }
}
