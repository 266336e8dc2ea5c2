/*
 * Compares the packages listed in the built program's deps.json with the names of the text files
 * in the licences folder, and fails with the list of those that no file covers.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class LicenceTests
{
    /// <summary>A licence is called after the beginning of its packages' names: "skiasharp" is that of SkiaSharp.NativeAssets.macOS too.</summary>
    [Fact]
    public void EveryPackageThatPlayersGetHasItsLicence()
    {
        string[] licences = [.. Directory.GetFiles(Licences(), "*.txt").Select(file => Path.GetFileNameWithoutExtension(file))];
        JsonNode program = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "AshBastion.deps.json")))!;
        // A key is a name and a version around a slash. "SkiaSharp.NativeAssets.macOS" becomes
        // "skiasharp-nativeassets-macos", which begins with "skiasharp".
        string[] missing =
        [
            .. from library in program["libraries"]!.AsObject()
               where (string?)library.Value!["type"] == "package"
               let name = library.Key.Split('/')[0].Replace('.', '-').ToLowerInvariant()
               where !licences.Any(name.StartsWith)
               select library.Key,
        ];
        Assert.True(missing.Length == 0, "no text in licences/ for " + string.Join(", ", missing));
    }

    /// <summary>
    /// The compiler fills in this source file's path, so the sources must still be there when the
    /// test runs.
    /// </summary>
    static string Licences([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../licences");
}
