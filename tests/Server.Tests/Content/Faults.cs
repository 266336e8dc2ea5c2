/*
 * Gathers broken rules as lines of text while a test runs; only AssertNone at the end turns them
 * into a failure.
 */
using System.Runtime.CompilerServices;
using Xunit;

namespace AshBastion.Server.Tests;

/// <summary>Collects every broken rule of the content, so that one run names them all.</summary>
sealed class Faults
{
    readonly List<string> found = [];

    public void Need(bool holds, object where, string rule)
    {
        if (!holds)
        {
            found.Add($"{where}: {rule}");
        }
    }

    public void Unique<T>(IEnumerable<T> ids, string where) where T : notnull
    {
        // Grouping gives one fault for each repeated value, however often it occurs.
        foreach (var id in ids.GroupBy(id => id).Where(group => group.Count() > 1))
        {
            Need(false, where, $"{id.Key} occurs {id.Count()} times");
        }
    }

    public void Picture(string path, string where) => Need(File.Exists(Path.Combine(ArtFolder(), path + ".svg")), where, $"no picture {path}");

    public void AssertNone() => Assert.True(found.Count == 0, string.Join('\n', found));

    /// <summary>
    /// The compiler fills in the path of this source file, so the art is found from the sources,
    /// not from the build folder.
    /// </summary>
    static string ArtFolder([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../../assets/art"));
}
