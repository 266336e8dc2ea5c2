/*
 * Checks contacts between colliders, searches by circle, box and ray, and the crowd of walking
 * agents. The contact tests move bodies by hand, run the world for one physics step and compare
 * what a Listener wrote down. The searches ask Physics directly. The crowd tests set the goal, and
 * some of them walls, on the static Crowd and advance it by Crowd.Step alone, then judge where the
 * agents stand.
 */
using Microsoft.Xna.Framework;

namespace AshBastion.Engine.Tests;

public sealed class PhysicsTests : WorldTest
{
    readonly List<string> said = [];

    sealed class Listener : Component
    {
        public List<string> said = null!;
        public override void OnContact(Collider other) => said.Add("+" + other.Object.Name);
        public override void OnContactStay(Collider other) => said.Add("=" + other.Object.Name);
        public override void OnContactExit(Collider other) => said.Add("-" + other.Object.Name);
    }

    static SceneObject Body(string name, float x, float y, float radius, int layer = 0)
    {
        var o = new SceneObject(name) { Layer = layer, Position2 = new Vector2(x, y) };
        o.Add(new Collider { Radius = radius });
        return o;
    }

    string Step()
    {
        // Emptied first, so the result holds just what this one step of 0.02 s told.
        said.Clear();
        Run(0.02f);
        return string.Join(' ', said);
    }

    [Fact]
    public void Contacts_come_as_enter_stay_and_exit_however_a_body_moves_or_goes()
    {
        var trap = new SceneObject("trap");
        trap.Add(new Collider { Size = new Vector2(2, 1) });
        trap.Add(new Listener { said = said });
        var body = Body("body", 5, 0, 0.5f);
        Assert.Equal("", Step());
        body.Position2 = new Vector2(1.4f, 0);
        Assert.Equal("+body", Step());
        Assert.Equal("=body", Step());
        // The trap reaches to x 1 and y 0.5. From its corner to the body's centre it is (0.4,
        // 0.5), a length of 0.64 and more than the radius 0.5. The boxes around both still touch,
        // so this needs the true shape of the circle.
        body.Position2 = new Vector2(1.4f, 1);
        Assert.Equal("-body", Step());

        body.SetActive(false);
        // Moved while inactive: the step must not report it, though it now lies in the middle of
        // the trap.
        body.Position2 = Vector2.Zero;
        Assert.Equal("", Step());
        body.SetActive(true);
        Assert.Equal("+body", Step()); // it appeared inside
        said.Clear();
        body.SetActive(false);
        Assert.Equal("-body", string.Join(' ', said)); // told at once, once
        Assert.Equal("", Step());

        body.SetActive(true);
        Step();
        said.Clear();
        // The Listener sits on the trap itself, so it must hear the exit while its own object is
        // being destroyed.
        trap.DestroyNow();
        Assert.Equal("-body", string.Join(' ', said)); // whoever was in the trap must be let out
    }

    [Fact]
    public void Layers_that_may_not_touch_do_not()
    {
        Physics.SetTouching(3, 4, false);
        Body("a", 0, 0, 1, 3).Add(new Listener { said = said });
        Body("b", 0, 0, 1, 4);
        Body("c", 0, 0, 1, 5);
        Assert.Equal("+c", Step());
        Physics.SetTouching(3, 4, true);
        // The bodies have not moved. The changed rule alone makes b a new contact, while c was
        // there before and stays.
        Assert.Equal("=c +b", Step());
    }

    /// <summary>
    /// Worked through for (2.5, 0) with 0.6: b is 1 away, less than 0.6 + 0.6, and the box's corner
    /// at 2.59 is 0.09 away, but a is 2.5 away, more than 0.6 + 0.5. With radius 0.4 at the origin,
    /// b at 1.5 is out of reach.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, "a b")]
    [InlineData(0, 0, 0.4f, "a")]
    [InlineData(2.5f, 0, 0.6f, "b box")]
    [InlineData(10, 10, 3, "")]
    public void A_circle_finds_what_lies_in_it_in_part(float x, float y, float radius, string expected)
    {
        Body("a", 0, 0, 0.5f, 1);
        Body("b", 1.5f, 0, 0.6f, 1);
        Body("other layer", 0, 0, 5, 2);
        Body("shrunk to nothing", 0, 20, 1, 1).LocalScale = Vector3.Zero;
        var box = new SceneObject("box") { Layer = 1, Position2 = new Vector2(4, 0), Rotation = 45 };
        box.Add(new Collider { Size = new Vector2(2, 2) }); // turned, its corner reaches to 2.59
        Run(0.02f);
        // Made and moved after the last step, yet the box search below must find it at -50: a
        // search may not rely on places from the step before.
        var late = Body("late", 50, 0, 1, 1);
        late.Position2 = new Vector2(-50, 0);
        var found = Physics.OverlapCircle(new Vector2(x, y), radius, 1 << 1, []);
        Assert.Equal(expected, string.Join(' ', found.Select(c => c.Object.Name).Order()));
        Assert.Single(Physics.OverlapBox(new Vector2(-50, 0), Vector2.One, 1 << 1, []));
    }

    [Fact]
    public void A_ray_hits_the_nearest_on_its_layers()
    {
        Body("near", 3, 0, 0.5f, 2);
        Body("far", 6, 0, 1, 1);
        // The far circle begins at 6 - 1 = 5. The direction is 9 long, so the distance must come
        // in world units, not in multiples of the direction. The mask leaves out layer 2, and with
        // it the nearer body.
        Assert.Equal(5, Physics.Raycast(Vector2.Zero, new Vector2(9, 0), 20, 1 << 1)!.Value.Distance, 3);
        Assert.Equal("near", Physics.Raycast(Vector2.Zero, new Vector2(9, 0), 20, -1)!.Value.Collider.Object.Name);
        // The near circle begins at 2.5, and a ray of length 2 ends before it.
        Assert.Null(Physics.Raycast(Vector2.Zero, new Vector2(9, 0), 2, -1));
        Assert.Null(Physics.Raycast(Vector2.Zero, new Vector2(-1, 0), 20, -1));
    }

    // ---- crowds ----

    static NavAgent Agent(float x, float y, float speed = 3)
    {
        var o = new SceneObject { Position2 = new Vector2(x, y) };
        return o.Add(new NavAgent { Speed = speed });
    }

    static void Walk(float seconds)
    {
        // Steps the crowd and nothing else: no component ticks and no frame passes.
        for (int i = (int)(seconds / Time.Step); i > 0; i--)
        {
            Crowd.Step(Time.Step);
        }
    }

    [Fact]
    public void A_crowd_finds_its_way_out_of_a_pocket_and_keeps_out_of_the_walls()
    {
        // A wall with its open side away from the goal: walking straight ends in it.
        var walls = new TileMap(-10, -15, 20, 30);
        // Indexes count from the map's corner at (-10, -15), so row 18 lies at y 3 to 4, between
        // the agents, who start at y -1 to -5, and the goal at y 10.
        for (int i = 4; i <= 15; i++)
        {
            walls[i, 18] = true;
            walls[4, i] = walls[15, i] = i is > 12 and <= 18 || walls[4, i];
        }
        Crowd.Walls = walls;
        Crowd.Goal = new Vector2(0.5f, 10);
        Crowd.GoalRadius = 0.3f;
        var all = Enumerable.Range(0, 40).Select(i => Agent(i % 8 - 4, -i / 8 - 1)).ToArray();
        float inWall = 0;
        for (int i = 0; i < 1000; i++)
        {
            Crowd.Step(Time.Step);
            // Added up over 1000 steps, so one agent in a wall for a single step is enough to
            // fail.
            inWall += all.Count(a => walls.HasTile(a.Object.Position2));
        }
        Assert.Equal(0, inWall);
        Assert.All(all, a => Assert.InRange((a.Object.Position2 - Crowd.Goal).Length(), 0.5f, 5));
    }

    [Fact]
    public void Who_is_followed_blocks_nobodys_view_of_him()
    {
        Crowd.Walls = new TileMap(-10, -15, 20, 30);
        Crowd.Goal = new Vector2(0.5f, -9.5f); // the middle of a cell
        // The followed one is an obstacle himself and stands right on the goal. If he closed his
        // own cell, the straight line to him would count as blocked.
        new SceneObject { Position2 = Crowd.Goal }.Add(new NavObstacle { Size = new Vector2(0.05f), Moves = true });
        foreach (var place in new Vector2[] { new(8, 10), new(-4, 12), new(3, 0) })
        {
            // Along the cells they would all end up in one column.
            Assert.Equal(0, ((Crowd.Goal - place).Unit() - Crowd.DirectionFrom(place)).Length(), 4);
        }
    }

    [Fact]
    public void A_crowd_that_is_held_up_at_a_gap_goes_round_by_another()
    {
        var walls = new TileMap(-10, -10, 20, 20);
        for (int x = 0; x < 20; x++)
        {
            // The gaps lie at x -7 to -6 and 0 to 1. The second is straight below the goal, so it
            // is the shorter way for everybody until the crowd jams there.
            walls[x, 12] = x is not (3 or 10);
        }
        Crowd.Walls = walls;
        Crowd.Goal = new Vector2(0.5f, 4.5f);
        Crowd.GoalRadius = 0.5f;
        var all = Enumerable.Range(0, 60).Select(i => Agent(i % 10 - 4, -i / 10 - 1)).ToArray();
        var far = new HashSet<NavAgent>();
        for (int i = 0; i < 600; i++)
        {
            Crowd.Step(Time.Step);
            // Left of -5 and above the wall: where those come out who took the other gap. The set
            // counts an agent once, however long he stays there.
            far.UnionWith(all.Where(a => a.Object.Position2 is { X: < -5, Y: > 3 }));
        }
        Assert.InRange(far.Count, 5, 40);
    }

    [Fact]
    public void Agents_stop_before_the_goal_make_room_for_the_important_and_start_from_where_they_are_put()
    {
        Crowd.Goal = new Vector2(100, 0);
        Crowd.GoalRadius = 0.5f;
        var one = Agent(90, 0);
        Walk(5);
        // It stops 0.9 before the goal's centre, and GoalRadius is 0.5 of that.
        Assert.Equal(99.1f, one.Object.Position2.X, 2);
        one.Object.Position2 = new Vector2(100, 20);
        Walk(1);
        // One second at speed 3 from y 20. A crowd that kept its own copy of the old place would
        // pull the agent back there.
        Assert.Equal(17, one.Object.Position2.Y, 0);

        // Not walking does not mean not moving: this agent is pushed out of the boss, who stands
        // on the same spot with a higher Priority. The boss keeps his place, and so does the held
        // one, though they overlap.
        one.Walks = false;
        var boss = Agent(100, 17);
        (boss.Walks, boss.Radius, boss.Priority) = (false, 2, 20);
        var frozen = Agent(101, 17);
        frozen.Held = true;
        Walk(2);
        Assert.Equal(new Vector2(100, 17), boss.Object.Position2);
        Assert.Equal(new Vector2(101, 17), frozen.Object.Position2);
        Assert.InRange((one.Object.Position2 - boss.Object.Position2).Length(), 2.3f, 3);
    }

    [Fact]
    public void A_crowd_that_comes_from_one_side_closes_the_ring_around_its_goal()
    {
        Crowd.Goal = Vector2.Zero;
        Crowd.GoalRadius = 0.5f;
        var all = Enumerable.Range(0, 60).Select(i => Agent(15 + i / 6, i % 6 - 2.5f)).ToArray();
        // Nine seconds at speed 3 are 27 units, and the last column starts at x 24.
        Walk(9);
        var sides = all.GroupBy(a => (a.Object.Position2.X > 0, a.Object.Position2.Y > 0)).Select(g => g.Count()).ToList();
        // A quarter without agents makes no group, so the range below would not notice it. An even
        // ring has 15 in each.
        Assert.Equal(4, sides.Count);
        Assert.All(sides, count => Assert.InRange(count, 11, 19));      // it is loose, but nowhere open
    }
}
