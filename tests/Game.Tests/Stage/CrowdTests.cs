using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class CrowdTests : WorldTest
{
    [Fact]
    public void Nobody_gets_stuck_on_any_floor()
    {
        const float Radius = 0.45f, Step = 0.04f;
        Rng.Seed(3);
        var stuck = new List<string>();
        var walker = new SceneObject("Walker").Add(new NavAgent());
        foreach (var stage in GameTables.Stages)
        {
            for (int floor = 0; FloorMap.Load(stage.stageID, floor) is { } map; floor++)
            {
                Crowd.Walls = map.Obstacles;
                var pits = map.Pits.ConvertAll(pit => new SceneObject("Pit") { Position2 = pit });
                pits.ForEach(pit => pit.Add(new NavObstacle { IsRound = true, Size = new Vector2(1.4f) }));
                for (int walk = 0; walk < 150; walk++)
                {
                    if (walk % 30 == 0)
                    {
                        Crowd.Goal = Free(map);
                    }
                    var from = Free(map);
                    var at = from;
                    walker.Lane = walk % 3 - 1; // on the straight way, and on the outermost on both sides
                    for (int i = 0; i < 2200 && (at - Crowd.Goal).Length() > 1; i++)
                    {
                        walker.Object.Position2 = at;
                        at = Crowd.OutOfWalls(at + Crowd.WayOf(walker) * Step, Radius);
                    }
                    if ((at - Crowd.Goal).Length() > 1)
                    {
                        stuck.Add($"{stage.stageID}-{floor}: from {from} to {Crowd.Goal}, stuck at {at}");
                    }
                }
                pits.ForEach(pit => pit.DestroyNow());
            }
        }
        Assert.True(stuck.Count == 0, string.Join('\n', stuck));

        static Vector2 Free(FloorMap map)
        {
            while (true)
            {
                var at = new Vector2(Rng.Range(-map.Width / 2f + 0.5f, map.Width / 2f - 0.5f), Rng.Range(-map.Height / 2f + 0.5f, map.Height / 2f - 0.5f));
                if (Crowd.OutOfWalls(at, Radius) == at)
                {
                    return at;
                }
            }
        }
    }
}
