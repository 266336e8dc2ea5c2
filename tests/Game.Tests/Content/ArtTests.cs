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
            .. from code in Code()
               from Match match in PathText().Matches(code.Line)
               let path = match.Groups[1].Value
               where folders.Contains(path[..path.IndexOf('/')]) && !Exists(path)
               select $"{code.File}: {path}",
        ];
        Assert.Empty(missing);

        // The first part of a path that is put together must at least begin one.
        static bool Exists(string path) => ArtLibrary.Has(path) || path[^1] is '/' or '-' or '_' && ArtLibrary.Paths.Any(p => p.StartsWith(path));
    }

    /// <summary>A group that a picture lacks cannot be moved, and nothing says so.</summary>
    [Fact]
    public void EveryGroupNamedInTheCodeExists()
    {
        HashSet<string> groups = [];
        foreach (string path in ArtLibrary.Paths)
        {
            foreach (SpriteLayer layer in ArtLibrary.Find(path)!.Layers)
            {
                groups.Add(layer.Id);
                groups.Add($"{path}#{layer.Id}");
            }
        }
        Assert.Empty(from code in Code()
                     from Match match in GroupText().Matches(code.Line)
                     let name = match.Groups["name"].Value
                     where !groups.Contains(name)
                     select $"{code.File}: {name}");
    }

    /// <summary>A limb that is misspelt is drawn, and does not move.</summary>
    [Fact]
    public void EveryCreatureHasTheGroupsThatItsListNames()
    {
        var listed = new Dictionary<string, IEnumerable<string>>();
        foreach (string list in Directory.EnumerateFiles(Source("assets/art/figures"), "LIST*.md", SearchOption.AllDirectories))
        {
            int column = 0;
            foreach (string line in File.ReadLines(list).Where(line => line.StartsWith('|')))
            {
                string[] cells = line.Split('|', StringSplitOptions.TrimEntries);
                column = Math.Max(column, Array.FindIndex(cells, cell => cell.StartsWith("Groups")));
                listed[$"figures/{Path.GetFileName(Path.GetDirectoryName(list))}/{Path.GetFileNameWithoutExtension(cells[1])}"] = Brackets().Replace(cells[column], "").Split(',', StringSplitOptions.TrimEntries);
            }
        }
        string[] wrong =
        [
            .. from path in ArtLibrary.Paths
               where path.StartsWith("figures/") && path.Count(c => c == '/') == 2 && !path.Contains("portrait") && !path.Contains('~')
               let groups = ArtLibrary.Find(path)!.Layers.Select(layer => layer.Id).Where(id => id != "" && !id.StartsWith("muzzle")).ToHashSet()
               let names = listed.GetValueOrDefault(path, [])
               where !groups.SetEquals(names)
               select $"{path} has {string.Join(", ", groups)}; its LIST.md says {string.Join(", ", names)}",
        ];
        Assert.True(wrong.Length == 0, string.Join('\n', wrong));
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
    [InlineData("live_ops.csv", "LiveOps/IconLiveOps_{0}")]
    [InlineData("live_ops.csv", "LiveOps/TicketLiveOps_{0}")]
    [InlineData("live_ops.csv", "LiveOps/icon_events_liveops_{0}")]
    [InlineData("live_ops.csv", "ui/liveops/banner-{0}")]
    [InlineData("live_ops.csv", "ui/liveops/header-{0}")]
    [InlineData("live_ops.csv", "ui/liveops/lottery-board-{0}")]
    [InlineData("live_ops.csv", "ui/liveops/striker-{0}")]
    public void EveryRowHasItsPicture(string table, string path)
    {
        string file = Directory.EnumerateFiles(Source("src/Server"), table, SearchOption.AllDirectories).First();
        string[] ids = [.. File.ReadLines(file).Select(l => l.Split(',')[0]).Where(id => id.Length > 0 && id.All(char.IsDigit)).Distinct()];
        Assert.NotEmpty(ids);
        string[] neverShown = ["1120018", "1120022", "1120023", "1120031"]; // skills that only hold another one's values
        string[] missing = [.. ids.Except(neverShown).Select(id => string.Format(path, id)).Where(p => !ArtLibrary.Has(p))];
        Assert.Empty(missing);
    }

    static IEnumerable<(string File, string Line)> Code() =>
        from file in Directory.EnumerateFiles(Source("src"), "*.cs", SearchOption.AllDirectories)
        where !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")
        from line in File.ReadLines(file)
        where !line.TrimStart().StartsWith("//")
        select (Path.GetFileName(file), line);

    static string Source(string folder, [CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../../..", folder);

    [GeneratedRegex("(?<!\\$)\"([A-Za-z]+/[A-Za-z0-9_/-]+)\"")]
    private static partial Regex PathText();

    [GeneratedRegex(@" ?\([^)]*\)")]
    private static partial Regex Brackets();

    [GeneratedRegex("\\.Part\\(\"(?<name>[a-z-]+)\"|(?<!\\$)\"(?<name>[A-Za-z]+/[A-Za-z0-9_/-]+#[a-z-]+)\"")]
    private static partial Regex GroupText();
}
