using AshBastion.Contract;
using AshBastion.Server;
using Microsoft.Xna.Framework;
using Xunit;
using Tile = Microsoft.Xna.Framework.Point;

namespace AshBastion.Game.Tests;

public sealed class FloorTests
{
    readonly List<string> faults = [];

    [Fact]
    public void EveryStageHasItsFloors()
    {
        foreach (var stage in GameTables.Stages)
        {
            var row = 0;
            var floors = stage.GetTotalFloor();
            for (var floor = 0; floor < floors; floor++)
            {
                var where = $"{stage.stageID}-{floor}";
                var map = FloorMap.Load(stage.stageID, floor);
                if (map == null)
                {
                    faults.Add($"{where}: missing");
                    continue;
                }
                DataSpawn wave;
                do
                {
                    wave = stage.listDataSpawn[row++];
                    Need(wave.mapWidth == map.Width && wave.mapHeight == map.Height, where, $"wave {row - 1} expects another size");
                    Need(!CoversObstacle(wave, map), where, $"wave {row - 1} appears on an obstacle or outside");
                }
                while (!wave.isLastWave && wave.boss <= 0);
                Need(map.Gate == null == (floor == floors - 1), where, "a gate on every floor but the last");
                CrowdFindsItsWay(map, where);
                DangerIsSeen(map, where);
                if (wave.boss > 0)
                {
                    Need(map.PlayerStart.Length() >= 5, where, "the player starts where the boss arrives");
                    Need(map.Walls.Count == 0 && Cells(map).All(cell => !map.Obstacles[cell.X, cell.Y] || !IsMiddle(map.Obstacles.Centre(cell.X, cell.Y))), where, "a boss needs the middle free, and no walls");
                    Need(!map.Pits.Exists(IsMiddle), where, "a boss needs the middle free of pits");
                }
            }
            Need(FloorMap.Load(stage.stageID, floors) == null, stage.name, "a floor that no wave plays on");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void TilesLieAroundTheOrigin()
    {
        var map = FloorMap.Parse(1000000, "..GGG.\nbbb..#\nbbb.##\n....P.\n");
        Assert.Equal((6, 4), (map.Width, map.Height));
        Assert.Equal(new Vector2(0.5f, 1.5f), map.Gate);
        Assert.Equal(new Vector2(1.5f, -1.5f), map.PlayerStart);
        Assert.Equal(new FloorProp("world/01-burnt-road/prop-bus", new Vector2(-1.5f, -1), new Tile(3, 2)), Assert.Single(map.Props));
        Assert.True(map.Obstacles.HasTile(new Vector2(-2.5f, 0.5f)) && !map.Obstacles.HasTile(new Vector2(0.5f, 0.5f)));
        Assert.Equal([4, 2, 9], map.Walls.Select(wall => wall.Piece));
        Assert.Throws<FormatException>(() => FloorMap.Parse(1000000, "bb\nbb\n"));
    }

    void Need(bool holds, string where, string rule)
    {
        if (!holds)
        {
            faults.Add($"{where}: {rule}");
        }
    }

    /// <summary>Two tiles wide everywhere, an open ring along the edge, one connected floor, no wide front to get stuck at.</summary>
    void CrowdFindsItsWay(FloorMap map, string where)
    {
        var solid = map.Obstacles;
        Need(Cells(map).All(cell => !solid[cell.X, cell.Y] || (cell.X is > 1 && cell.X < map.Width - 2 && cell.Y is > 1 && cell.Y < map.Height - 2)), where, "the two outer rings must stay open");

        var wide = Cells(map).Where(cell => cell.X < map.Width - 1 && cell.Y < map.Height - 1
            && !solid[cell.X, cell.Y] && !solid[cell.X + 1, cell.Y] && !solid[cell.X, cell.Y + 1] && !solid[cell.X + 1, cell.Y + 1]).ToHashSet();
        var reached = new HashSet<Tile> { wide.First() };
        var open = new Queue<Tile>(reached);
        while (open.TryDequeue(out var cell))
        {
            foreach (var step in new[] { new Tile(1, 0), new Tile(-1, 0), new Tile(0, 1), new Tile(0, -1) })
            {
                if (wide.Contains(cell + step) && reached.Add(cell + step))
                {
                    open.Enqueue(cell + step);
                }
            }
        }
        Need(reached.Count == wide.Count, where, "a place that the crowd cannot reach");

        foreach (var cell in Cells(map).Where(cell => !solid[cell.X, cell.Y]))
        {
            Need(wide.Contains(cell) || wide.Contains(cell - new Tile(1, 0)) || wide.Contains(cell - new Tile(0, 1)) || wide.Contains(cell - new Tile(1, 1)), where, $"a gap of one tile at {cell}");
        }
        Need(!Cells(map).Any(cell => !solid[cell.X, cell.Y] && IsPocket(solid, cell)), where, "a pocket, in which those that walk straight at the player get stuck");
        Need(Cells(map).All(cell => Enumerable.Range(0, 7).Any(i => !solid[cell.X + i, cell.Y])), where, "a front wider than 6");
    }

    /// <summary>One obstacle closes the tile in on three sides, at most three steps away.</summary>
    static bool IsPocket(TileMap solid, Tile cell)
    {
        var sides = new[] { new Tile(1, 0), new Tile(-1, 0), new Tile(0, 1), new Tile(0, -1) }
            .Select(step => Enumerable.Range(1, 3).Select(i => new Tile(cell.X + step.X * i, cell.Y + step.Y * i)).Where(at => solid[at.X, at.Y]).Take(1).ToList())
            .Where(side => side.Count > 0).Select(side => side[0]).ToList();
        return sides.Count > 2 && sides.Exists(side =>
        {
            var obstacle = Connected(solid, side);
            return sides.Count(obstacle.Contains) > 2;
        });
    }

    static HashSet<Tile> Connected(TileMap solid, Tile start)
    {
        var found = new HashSet<Tile> { start };
        var open = new Queue<Tile>(found);
        while (open.TryDequeue(out var cell))
        {
            for (var i = 0; i < 9; i++)
            {
                var next = new Tile(cell.X + i % 3 - 1, cell.Y + i / 3 - 1);
                if (solid[next.X, next.Y] && found.Add(next))
                {
                    open.Enqueue(next);
                }
            }
        }
        return found;
    }

    /// <summary>Pictures rise up to three tiles above their feet.</summary>
    void DangerIsSeen(FloorMap map, string where)
    {
        var dangers = map.Pits.Concat(map.Traps.SelectMany(trap => new[] { trap + new Vector2(-0.5f, -0.5f), trap + new Vector2(0.5f, -0.5f) }));
        foreach (var danger in dangers)
        {
            var hides = map.Props.Find(prop => Math.Abs(danger.X - prop.Foot.X) < prop.Size.X / 2f && danger.Y > prop.Foot.Y && danger.Y < prop.Foot.Y + prop.Size.Y + 2);
            Need(hides == null, where, $"danger at {danger} hidden behind {hides?.Picture}");
        }
    }

    static bool CoversObstacle(DataSpawn wave, FloorMap map)
    {
        if (wave.widthArea <= 0 || wave.heightArea <= 0)
        {
            return false;
        }
        var (halfWidth, halfHeight) = (wave.widthArea / 2, wave.heightArea / 2);
        return Math.Abs(wave.posX) + halfWidth > map.Width / 2f
            || wave.posY + halfHeight > map.Height / 2f
            || wave.posY - halfHeight < 1 - map.Height / 2f
            || Cells(map).Any(cell => map.Obstacles[cell.X, cell.Y]
                && Math.Abs(map.Obstacles.Centre(cell.X, cell.Y).X - wave.posX) < halfWidth + 0.5f
                && Math.Abs(map.Obstacles.Centre(cell.X, cell.Y).Y - wave.posY) < halfHeight + 0.5f);
    }

    static bool IsMiddle(Vector2 point) => Math.Abs(point.X) < 4.5f && Math.Abs(point.Y) < 4.5f;

    static IEnumerable<Tile> Cells(FloorMap map)
    {
        return Enumerable.Range(0, map.Width * map.Height).Select(i => new Tile(i % map.Width, i / map.Width));
    }
}
