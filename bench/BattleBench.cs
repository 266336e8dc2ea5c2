using System.Diagnostics.Tracing;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Xna.Framework;

/// <summary>What a frame of a full battle costs: a boss, elites and a crowd that never get fewer, shots and gems everywhere, six evolved weapons.</summary>
static class BattleBench
{
    const int Shots = 300, Gems = 800, Elites = 6;
    const int WarmUp = 10_800, Frames = 3600;   // pools grow to their full size first, and counters to where they are short
    const int Drawn = 10;                       // times fewer are drawn: a processor has to do it

    /// <param name="garbage">Tells of what kinds the memory is that a frame leaves behind.</param>
    public static void Run(bool garbage)
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-bench-").FullName;
        Console.WriteLine($"{"frame of a battle",-66}{"median ms",11}{"99 % ms",11}{"bytes",9}{"gen 0/1/2",12}");
        Fight(200, draws: false, garbage);
        if (!garbage)
        {
            Fight(400, draws: false, false);
            Fight(800, draws: false, false);
            RunDrawn(200, DrawBench.Usual);
        }
    }

    /// <summary>The battle as a window of a size shows it.</summary>
    public static void RunDrawn(int enemies, (int Width, int Height) window)
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-bench-").FullName;
        DrawBench.Size = window;
        Fight(enemies, draws: true, false);
    }

    static void Fight(int enemies, bool draws, bool garbage)
    {
        Rng.Seed(1);
        Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
        int boss = GameDataManager.stages!.listStages[0].listDataSpawn.FindIndex(row => row.boss > 0);
        Trial.Start(strength: 1, row: boss);
        World.Frame(1 / 60f);
        var pilot = Pilot.TakeOver(); // closes what opens at the beginning; its thoughts are no part of a frame
        for (int i = 0; i < 900; i++)
        {
            World.Frame(1 / 60f); // until the boss has arrived
        }
        pilot.Object.Destroy();
        Evolve(6);
        var player = Trial.Player;
        player.pilot = () => Vec.FromAngle((float)Time.Now * 50); // round and round, through the gems
        foreach (var elite in GameDataManager.enemy!.listElite)
        {
            ObjectPooler.SharedInstance!.AddObject(elite.name, "Enemys/" + elite.name, 2, true);
        }
        int frames = Frames / (draws ? Drawn : 1);
        double[] took = new double[frames], drawing = new double[frames];
        long pictures = 0, batches = 0;
        long before = 0;
        int[] collections = new int[3];
        using var kinds = garbage ? new GarbageKinds() : null;
        for (int i = -WarmUp; i < frames; i++)
        {
            // At first all are of one kind, then of the other: so many may have to be there at once later.
            Fill(enemies, i < -WarmUp * 3 / 4 ? 1 : i < -WarmUp / 2 ? 0 : 0.25f);
            if (i == 0)
            {
                GC.Collect();
                Trial.Map.enemyKilled = 0; // a battle's kills are below 10,000, and their texts are there
                before = GC.GetAllocatedBytesForCurrentThread();
                collections = [GC.CollectionCount(0), GC.CollectionCount(1), GC.CollectionCount(2)];
                kinds?.Clear();
            }
            double start = ThreadTime.Milliseconds;
            World.Frame(1 / 60f);
            double drew = ThreadTime.Milliseconds;
            bool isDrawn = draws && i >= -WarmUp / Drawn;
            if (isDrawn)
            {
                DrawBench.DrawFrame();
            }
            if (i >= 0)
            {
                double end = ThreadTime.Milliseconds;
                (took[i], drawing[i]) = (end - start, end - drew);
                if (draws)
                {
                    pictures += DrawBench.Painter.Drawn;
                    batches += DrawBench.Painter.Batches;
                }
            }
            if (isDrawn)
            {
                DrawBench.Finish();
            }
            if (Time.Delta == 0 || Trial.IsOver)
            {
                throw new InvalidOperationException($"The battle stands still after {i} frames in {GameController.instance!.CurrentState}: these times would say nothing.");
            }
        }
        double bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)frames;
        string collected = string.Join('/', Enumerable.Range(0, 3).Select(g => GC.CollectionCount(g) - collections[g]));
        Array.Sort(took);
        int killed = Trial.Map.enemyKilled;
        int shots = Find.CountWithTag(Tags.EnemyShot) + Find.CountWithTag(Tags.PlayerShot), gems = Find.CountWithTag(Tags.Pickup);
        Console.WriteLine(FormattableString.Invariant(
            $"{$"{AIController.aiComponents.Count} enemies, {shots} shots, {gems} pickups, {killed} killed{(draws ? ", drawn" : "")}",-66}{took[frames / 2],11:0.000}{took[frames * 99 / 100],11:0.000}{bytes,9:0}{collected,12}"));
        if (draws)
        {
            Array.Sort(drawing);
            Console.WriteLine(FormattableString.Invariant(
                $"{$"  of it drawing {pictures / frames} pictures in {batches / (double)frames:0.0} batches, {DrawBench.Size.Width} x {DrawBench.Size.Height}",-66}{drawing[frames / 2],11:0.000}{drawing[frames * 99 / 100],11:0.000}"));
        }
        kinds?.Tell();
        World.Reset();
    }

    /// <summary>Gives the player the first weapons that can evolve, at full level and evolved.</summary>
    static void Evolve(int count)
    {
        var skills = SkillGenerator.Instance!;
        void Raise(SkillData skill)
        {
            while (skill.currentLevel < 5)
            {
                skills.OnConfirmUpdateSkill(skill);
            }
        }
        foreach (var weapon in skills.tempActiveSkills.ToArray())
        {
            if (count > 0 && skills.GetSkillById(weapon.prereqId) is PassiveEffects partner && skills.GetSkillById(weapon.evoId) is EvoSkill { currentLevel: 0 } evolution)
            {
                Raise(weapon);
                Raise(partner);
                skills.OnConfirmUpdateSkill(evolution);
                count--;
            }
        }
        if (count > 0)
        {
            throw new InvalidOperationException($"{count} evolutions are missing.");
        }
    }

    /// <summary>Keeps the numbers up, and alive whoever would end the battle or stop its time.</summary>
    static void Fill(int enemies, float sprinters)
    {
        Trial.Player.playerHealth.HP = Trial.Player.playerHealth.maxHP;
        Trial.Player.playerXP.xp = 0; // a level-up would stop the time, and nothing would cost anything
        int elites = 0;
        foreach (var ai in AIController.aiComponents)
        {
            if (ai.enemyType != EnemyType.Mob && ai.Object.Get<Health>() is { } health)
            {
                health.HP = health.maxHP;
                elites += ai.enemyType == EnemyType.Elite ? 1 : 0;
            }
        }
        var pool = ObjectPooler.SharedInstance!;
        var horde = Trial.Horde;
        horde.isPauseSpawn = false; // held while a boss lives
        for (; elites < Elites; elites++)
        {
            horde.Spawn(1220000 + elites % 4, 100_000, 1, Somewhere(), true, false);
        }
        for (int missing = Math.Min(20, enemies - AIController.aiComponents.Count); missing > 0; missing--)
        {
            horde.Spawn(Rng.Value < sprinters ? 1210003 : 1210000, 60, 1, Somewhere(), false, false);
        }
        horde.isPauseSpawn = true;
        for (int missing = Math.Min(20, Shots - Find.CountWithTag(Tags.EnemyShot) - Find.CountWithTag(Tags.PlayerShot)); missing > 0; missing--)
        {
            if (pool.GetPooledObject("enemy_shot_spit") is { } o && o.Get<Projectile>() is { } shot)
            {
                o.Position2 = Trial.Player.Position2 + Vec.FromAngle(Rng.Range(0f, 360f)) * Rng.Range(3f, 12f);
                o.SetActive(true);
                shot.SetLifeTime(4);
                shot.vector = Vec.FromAngle(Rng.Range(0f, 360f)) * 3;
            }
        }
        for (int missing = Math.Min(20, Gems - Find.CountWithTag(Tags.Pickup)); missing > 0; missing--)
        {
            if (pool.GetPooledObject("SmallXP") is { } gem)
            {
                gem.Position2 = Somewhere();
                gem.SetActive(true);
                gem.Get<XPPickup>()!.setExp(XPType.XP_MINI);
            }
        }

        static Vector2 Somewhere() => new(Rng.Range(-9f, 9f), Rng.Range(-13f, 13f));
    }

    /// <summary>Counts by type what the runtime samples of new memory, about every 100 KB.</summary>
    sealed class GarbageKinds : EventListener
    {
        readonly Dictionary<string, int> counts = [];

        public void Clear()
        {
            lock (counts)
            {
                counts.Clear();
            }
        }

        protected override void OnEventSourceCreated(EventSource source)
        {
            if (source.Name == "Microsoft-Windows-DotNETRuntime")
            {
                EnableEvents(source, EventLevel.Verbose, (EventKeywords)1);
            }
        }

        protected override void OnEventWritten(EventWrittenEventArgs e)
        {
            if (e.EventName?.StartsWith("GCAllocationTick", StringComparison.Ordinal) == true && e.Payload![5] is string type && counts is not null)
            {
                lock (counts)
                {
                    counts[type] = counts.GetValueOrDefault(type) + 1;
                }
            }
        }

        public void Tell()
        {
            Thread.Sleep(500); // the events come late
            lock (counts)
            {
                foreach (var (type, count) in counts.OrderByDescending(c => c.Value).Take(40))
                {
                    Console.WriteLine($"{count,6}  {type}");
                }
            }
        }
    }
}
