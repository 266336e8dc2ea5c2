using System.Runtime.CompilerServices;

namespace AshBastion.Tests;

/// <summary>All that a run of tests writes lies in one folder, which goes when the run ends: saves, databases, pictures of hundreds of games.</summary>
static class TemporaryFolder
{
    [ModuleInitializer]
    internal static void Make()
    {
        string folder = Directory.CreateTempSubdirectory("ash-tests-").FullName;
        foreach (string name in new[] { "TMPDIR", "TMP", "TEMP" })
        {
            Environment.SetEnvironmentVariable(name, folder);       // for the programs that tests start, too
        }
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Something still writes there.
            }
        };
    }
}
