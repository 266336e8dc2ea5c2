using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Xunit;

[assembly: AssemblyFixture(typeof(AshBastion.Tests.TemporaryFolder))]

namespace AshBastion.Tests;

/// <summary>All that a run of tests writes lies in one folder, which goes when the run ends: saves, databases, pictures of hundreds of games.</summary>
public sealed class TemporaryFolder : IDisposable
{
    static readonly string folder = Directory.CreateTempSubdirectory("ash-tests-").FullName;

    [ModuleInitializer]
    internal static void Make()
    {
        foreach (string name in new[] { "TMPDIR", "TMP", "TEMP" })
        {
            Environment.SetEnvironmentVariable(name, folder);       // for the programs that tests start, too
        }
        SpeakEnglish();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Tidy(() => Directory.Delete(folder, recursive: true));
    }

    /// <summary>The game speaks the system's language, and tests read what it says.</summary>
    static void SpeakEnglish()
    {
        Environment.SetEnvironmentVariable("LC_ALL", "C.UTF-8");
        const string Elsewhere = "SDL_PREFERRED_LOCALES";       // on Windows and macOS the window library is asked
        Environment.SetEnvironmentVariable(Elsewhere, "en_US");
        if (OperatingSystem.IsMacOS())
        {
            _ = setenv(Elsewhere, "en_US", 1);      // there .NET keeps its variables to itself
        }
    }

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    /// <summary>
    /// The files go after the last test. On a busy machine thousands of them take many seconds, and the runner fails a run
    /// whose process takes so long to exit. The folders stay until then: a game may still write its settings.
    /// </summary>
    public void Dispose() => Tidy(() =>
    {
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
        {
            File.Delete(file);
        }
    });

    static void Tidy(Action delete)
    {
        try
        {
            delete();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Something still writes there.
        }
    }
}
