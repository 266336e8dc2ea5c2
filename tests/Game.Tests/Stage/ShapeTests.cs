using Xunit;

namespace AshBastion.Game.Tests;

public sealed class ShapeTests : BattleTest
{
    /// <summary>They get their places when a roll ends.</summary>
    static readonly string[] placedLater = ["/Result ", "/roll-card "];

    /// <summary>A battle cannot be built anew when its window is pulled from wide to tall, or back.</summary>
    [Theory]
    [InlineData(1920, 1080, 1080, 1920)]
    [InlineData(1080, 1920, 1920, 1080)]
    public void A_battle_that_is_pulled_into_another_shape_looks_as_if_it_had_begun_there(int width, int height, int newWidth, int newHeight)
    {
        var expected = Places(newWidth, newHeight, newWidth, newHeight);
        World.Reset();
        Trial.Configure(name => Server.ConfigFiles.Find(name)!.Bytes);
        var pulled = Places(width, height, newWidth, newHeight);
        var faults = new List<string>();
        foreach (var (path, place) in pulled)
        {
            if (expected.TryGetValue(path, out var there) && !IsSame(place, there) && !placedLater.Any(path.Contains) && !faults.Exists(fault => path.StartsWith(fault[..fault.IndexOf(':')], StringComparison.Ordinal)))
            {
                faults.Add($"{path}: {place}, not {there}");
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>In a tall window there is room for one of the two.</summary>
    [Theory]
    [InlineData(1920, 1080, 1080, 1920, false)]
    [InlineData(1080, 1920, 1920, 1080, true)]
    public void Experience_and_a_boss_share_a_window_only_where_it_is_wide(int width, int height, int newWidth, int newHeight, bool both)
    {
        Canvas.SetWindow(width, height);
        Start(row: GameDataManager.stages!.listStages[0].listDataSpawn.FindLastIndex(row => row.boss > 0), health: 1000);
        var game = GameController.instance!;
        Assert.True(RunUntil(() => game.hpBoss!.ActiveSelf));
        Canvas.SetWindow(newWidth, newHeight);
        Trial.Run(0.1f);
        Assert.Equal((true, both), (game.hpBoss!.ActiveSelf, game.XPbar!.ActiveSelf));
    }

    static bool IsSame((Vector2 Centre, Vector2 Size) a, (Vector2 Centre, Vector2 Size) b) => Vector2.Distance(a.Centre, b.Centre) < 0.05f && Vector2.Distance(a.Size, b.Size) < 0.05f;

    static Dictionary<string, (Vector2 Centre, Vector2 Size)> Places(int width, int height, int newWidth, int newHeight)
    {
        Canvas.SetWindow(width, height);
        Start();
        Canvas.SetWindow(newWidth, newHeight);
        Trial.Run(0.1f);
        var places = new Dictionary<string, (Vector2, Vector2)>();
        foreach (var root in World.Roots.Where(root => root.Get<Canvas>() is not null))
        {
            Add(root, root.Name);
        }
        return places;

        void Add(SceneObject o, string path)
        {
            if (o.Get<Element>() is { CoversWindow: false } element)
            {
                places[path] = (element.WorldCentre, element.Size * new Vector2(o.WorldScale.X, o.WorldScale.Y));
            }
            for (int i = 0; i < o.Children.Count; i++)
            {
                Add(o.Children[i], $"{path}/{o.Children[i].Name} {i}");
            }
        }
    }
}
