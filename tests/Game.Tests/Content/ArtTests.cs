using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>A missing picture is no error at run time, so it would only be noticed by a player.</summary>
public sealed partial class ArtTests
{
    [Fact]
    public void EveryPictureNamedInTheCodeExists()
    {
        HashSet<string> folders = [.. ArtLibrary.Paths.Where(p => p.Contains('/')).Select(p => p[..p.IndexOf('/')])];
        string[] missing =
        [
            .. from file in Directory.EnumerateFiles(Source("src"), "*.cs", SearchOption.AllDirectories)
               where !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")
               from line in File.ReadLines(file)
               where !line.TrimStart().StartsWith("//")
               from Match match in PathText().Matches(line)
               let path = match.Groups[1].Value
               where folders.Contains(path[..path.IndexOf('/')]) && !Exists(path)
               select $"{Path.GetFileName(file)}: {path}",
        ];
        Assert.Empty(missing);

        // The first part of a path that is put together must at least begin one.
        static bool Exists(string path) => ArtLibrary.Has(path) || path[^1] is '/' or '-' or '_' && ArtLibrary.Paths.Any(p => p.StartsWith(path));
    }

    [Theory]
    [InlineData("enemy.mob.csv", "figures/mobs/{0}")]
    [InlineData("enemy.elite.csv", "figures/elites/{0}")]
    [InlineData("enemy.boss.csv", "figures/bosses/{0}")]
    [InlineData("enemy.boss.csv", "figures/bosses/portrait-{0}")]
    [InlineData("equipment.csv", "Equipments/Icon/Equipment_{0}_1")]
    [InlineData("skill.active_skill.csv", "Icon/icon_skill_{0}")]
    [InlineData("skill.evo_skill.csv", "Icon/icon_skill_{0}")]
    [InlineData("skill.item_skill.csv", "Icon/icon_skill_{0}")]
    [InlineData("stage.stages.csv", "Trials/{0}")]
    public void EveryRowHasItsPicture(string table, string path)
    {
        string file = Directory.EnumerateFiles(Source("src/Server"), table, SearchOption.AllDirectories).First(f => !f.Contains("bin"));
        string[] ids = [.. File.ReadLines(file).Select(l => l.Split(',')[0]).Where(id => id.Length > 0 && id.All(char.IsDigit)).Distinct()];
        Assert.NotEmpty(ids);
        string[] neverShown = ["1120018", "1120022", "1120023", "1120031"]; // skills that only hold another one's values
        string[] missing = [.. ids.Except(neverShown).Select(id => string.Format(path, id)).Where(p => !ArtLibrary.Has(p))];
        Assert.Empty(missing);
    }

    static string Source(string folder, [CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../..", folder);

    [GeneratedRegex("(?<!\\$)\"([A-Za-z]+/[A-Za-z0-9_/-]+)\"")]
    private static partial Regex PathText();
}
