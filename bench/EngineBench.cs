/*
 * Prices parts of the engine one scenario at a time. A scenario fills the world with objects and
 * hands one step as a delegate to Measure, which repeats it, prints a row of the table and resets
 * the world. The scenarios share the engine's static state (World, Crowd, Physics, Rng), so they
 * must run one after another, and each builds its own scene first. The sprites are set up in
 * DrawBench but timed by the same Measure.
 */
using AshBastion.Engine;
using Microsoft.Xna.Framework;

/// <summary>What the engine's parts cost, each with the numbers of a full battle and well above.</summary>
static class EngineBench
{
    sealed class Ticker : Component
    {
        public float sum;
        public override void FrameTick() => sum += Time.Delta;
    }

    /// <summary>
    /// Overrides nothing, so it adds to the number of components without a callback of its own;
    /// Programs also needs it as the owner of its routines.
    /// </summary>
    sealed class Silent : Component;

    sealed class Hurt : Component
    {
        public int touched;
        public override void OnContact(Collider other) => touched++;
    }

    public static void Run()
    {
        Console.WriteLine($"{"one step or frame",-58}{"median ms",11}{"99 % ms",11}{"bytes",9}");
        Objects();
        foreach (int count in new[] { 300, 1000 })
        {
            Walkers(count, open: true);
            Walkers(count, open: false);
        }
        Contacts("300 enemies, 300 shots, 800 gems", 300, 300, 800);
        Contacts("1,000 moving circles on two layers", 500, 500, 0);
        Programs();
        DrawBench.MeasureSprites();
    }

    /// <summary>Routines that wait a little again and again, and tweens without end.</summary>
    static void Programs()
    {
        for (int i = 0; i < 1000; i++)
        {
            var o = new SceneObject();
            // Ten different waits, from 0.05 s to 0.14 s, keep the routines from all waking in the
            // same frame.
            o.Add<Silent>().StartRoutine(Waits(0.05f + i % 10 * 0.01f));
            Tweens.MoveLocalX(o, 1, 0.5f).SetLoops(-1, true);
        }
        Measure("frame, 1,000 routines and 1,000 tweens", () => World.Frame(1 / 60f));

        static System.Collections.IEnumerator Waits(float seconds)
        {
            while (true)
            {
                yield return Wait.Seconds(seconds);
            }
        }
    }

    /// <summary>
    /// A third as many steps run unmeasured first: 1,500 times means 500 to warm up and then 1,500
    /// timed. The reset at the end takes the scene away, so a scene serves one call. At least one
    /// timed step is needed, or there is no median to pick.
    /// </summary>
    internal static void Measure(string name, Action step, int times = 1500)
    {
        for (int i = 0; i < times / 3; i++)
        {
            step();
        }
        GC.Collect();
        var took = new double[times];
        // Read after the array for the times exists, so that array is not counted. The counter is
        // this thread's: what a step allocates on other threads is not in the result.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < times; i++)
        {
            double start = ThreadTime.Milliseconds;
            step();
            took[i] = ThreadTime.Milliseconds - start;
        }
        double bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)times;
        Array.Sort(took);
        // Of 1,500 sorted times, entry 750 is the median and entry 1,485 the 99 % value.
        Console.WriteLine(FormattableString.Invariant($"{name,-58}{took[times / 2],11:0.000}{took[times * 99 / 100],11:0.000}{bytes,9:0}"));
        World.Reset();
    }

    static void Objects()
    {
        for (int i = 0; i < 1500; i++)
        {
            var o = new SceneObject();
            o.Add<Silent>();
            o.Add<Silent>();
            // True for 1,000 of the 1,500 objects: 3,000 silent and 2,000 ticking components give
            // the numbers in the name.
            if (i % 3 > 0)
            {
                o.Add<Ticker>();
                o.Add<Ticker>();
            }
        }
        Measure("frame, 1,500 objects, 2,000 of 5,000 components tick", () => World.Frame(1 / 60f));
    }

    static void Walkers(int count, bool open)
    {
        // The same seed gives the same crowd in each run of the bench. The walls draw from it
        // first, so the agents of the walled case stand elsewhere than those of the open one.
        Rng.Seed(1);
        if (!open)
        {
            var walls = new TileMap(-32, -32, 64, 64);
            for (int i = 0; i < 60; i++)
            {
                int x = Rng.Range(2, 58), y = Rng.Range(2, 58);
                for (int k = 0; k < 4; k++)
                {
                    // Four cells in a row, along x for even i and along y for odd. The start
                    // leaves room for them: even 58 + 3 = 61 is below 64.
                    walls[x + (i % 2 == 0 ? k : 0), y + (i % 2 == 0 ? 0 : k)] = true;
                }
            }
            Crowd.Walls = walls;
        }
        for (int i = 0; i < count; i++)
        {
            new SceneObject { Position2 = new Vector2(Rng.Range(-30f, 30f), Rng.Range(-30f, 30f)) }.Add(new NavAgent { Speed = 3 });
        }
        float angle = 0;
        Measure($"crowd step, {count} agents, {(open ? "open ground" : "64 x 64 cells with walls")}", () =>
        {
            // Turning the goal before each step keeps the crowd from settling around a fixed
            // point.
            angle += 0.3f;
            Crowd.Goal = Vec.FromAngle(angle) * 12;
            Crowd.Step(Time.Step);
        });
    }

    static void Contacts(string name, int enemies, int shots, int gems)
    {
        const int Player = 1, Enemy = 2, Shot = 3, Gem = 4;
        // Each pair is listed once: Enemy already names Shot, so Shot's own list is empty. Player
        // has no entry here, which is why its contact with itself is set on its own line.
        Physics.SetTouchingOnly([(Gem, [Player]), (Enemy, [Player, Shot]), (Shot, [])]);
        Physics.SetTouching(Player, Player, false);
        Rng.Seed(2);
        var moving = new List<(SceneObject Body, Vector2 Speed)>();
        void Add(int layer, int count, float radius, bool moves, bool listens)
        {
            for (int i = 0; i < count; i++)
            {
                var o = new SceneObject { Layer = layer, Position2 = new Vector2(Rng.Range(-12f, 12f), Rng.Range(-16f, 16f)) };
                o.Add(new Collider { Radius = radius });
                if (listens)
                {
                    o.Add<Hurt>();
                }
                if (moves)
                {
                    moving.Add((o, Rng.UnitDirection * 0.1f));
                }
            }
        }
        Add(Player, 1, 1, true, true);
        Add(Enemy, enemies, 0.5f, true, false);
        Add(Shot, shots, 0.3f, true, true);
        Add(Gem, gems, 0.3f, false, true);
        Measure("frame, contacts of " + name, () =>
        {
            for (int i = 0; i < moving.Count; i++)
            {
                var (body, speed) = moving[i];
                var to = body.Position2 + speed;
                if (Math.Abs(to.X) > 12 || Math.Abs(to.Y) > 16)
                {
                    // The turn counts from the next step: from X 11.95 a body still goes to 12.05,
                    // then comes back to 11.95.
                    moving[i] = (body, -speed);
                }
                body.Position2 = to;
            }
            World.Frame(Time.Step);
        });
    }
}
