using System.Diagnostics;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Xna.Framework;

/// <summary>What a frame of a full battle costs without drawing, and how hard the stages are.</summary>
static class BattleBench
{
    static void Open()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-bench-").FullName;
        Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
    }

    /// <summary>A crowd that never gets smaller, gems everywhere, and every skill that the pilot could take.</summary>
    public static void Run()
    {
        Open();
        Console.WriteLine($"{"frame of a battle",-44}{"median ms",11}{"99 % ms",11}{"bytes",9}{"gen 0/1/2",12}");
        foreach (int enemies in new[] { 200, 400, 800 })
        {
            Fight(enemies);
        }
    }

    static void Fight(int enemies)
    {
        const int Frames = 1800;
        Trial.Start(strength: 1, row: 22);
        World.Frame(1 / 60f);
        Trial.TakeOver();
        for (int level = 0; level < 30; level++)
        {
            if (SkillGenerator.Instance!.GetRandom(3, false) is [{ } first, ..])
            {
                SkillGenerator.Instance.OnConfirmUpdateSkill(first);
            }
        }
        var took = new double[Frames];
        long before = 0;
        int[] collections = new int[3];
        for (int i = -600; i < Frames; i++)
        {
            Fill(enemies);
            if (i == 0)
            {
                GC.Collect();
                before = GC.GetAllocatedBytesForCurrentThread();
                collections = [GC.CollectionCount(0), GC.CollectionCount(1), GC.CollectionCount(2)];
            }
            long start = Stopwatch.GetTimestamp();
            World.Frame(1 / 60f);
            if (i >= 0)
            {
                took[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
        }
        double bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames;
        string collected = string.Join('/', Enumerable.Range(0, 3).Select(g => GC.CollectionCount(g) - collections[g]));
        Array.Sort(took);
        int shots = Find.CountWithTag(Tags.EnemyShot) + Find.CountWithTag(Tags.PlayerShot), gems = Find.CountWithTag(Tags.Pickup);
        Console.WriteLine(FormattableString.Invariant(
            $"{$"{AIController.aiComponents.Count} enemies, {shots} shots, {gems} pickups",-44}{took[Frames / 2],11:0.000}{took[Frames * 99 / 100],11:0.000}{bytes,9:0}{collected,12}"));
        World.Reset();
    }

    /// <summary>Keeps the numbers up, and the player alive.</summary>
    static void Fill(int enemies)
    {
        Trial.Player.playerHealth.HP = Trial.Player.playerHealth.maxHP;
        var pool = ObjectPooler.SharedInstance!;
        for (int missing = Math.Min(20, enemies - AIController.aiComponents.Count); missing > 0; missing--)
        {
            Trial.Horde.Spawn(Rng.Range(0, 4) == 0 ? 1210003 : 1210000, 60, 1, new Vector2(Rng.Range(-9f, 9f), Rng.Range(-13f, 13f)), false, false);
        }
        for (int missing = Math.Min(20, 800 - Find.CountWithTag(Tags.Pickup)); missing > 0; missing--)
        {
            if (pool.GetPooledObject("SmallXP") is { } gem)
            {
                gem.Position2 = new Vector2(Rng.Range(-9f, 9f), Rng.Range(-13f, 13f));
                gem.SetActive(true);
                gem.Get<XPPickup>()!.setExp(XPType.XP_MINI);
            }
        }
    }

    /// <summary>The pilot plays a stage with many seeds.</summary>
    public static void Balance(int stage, int runs, float strength)
    {
        Open();
        int won = 0;
        var minutes = new List<double>();
        var levels = new List<int>();
        var rows = new List<int>();
        for (int seed = 1; seed <= runs; seed++)
        {
            Trial.Start(stage, seed, strength: strength);
            World.Frame(1 / 60f);
            Trial.TakeOver();
            double start = Time.Now;
            while (!Trial.IsOver && Time.Now - start < 2400)
            {
                Trial.Run(5);
            }
            won += Trial.Won ? 1 : 0;
            minutes.Add((Time.Now - start) / 60);
            levels.Add(Trial.Player.playerXP.level);
            rows.Add(Trial.Horde.indexCurrentWave);
            var damage = SkillGenerator.Instance!.totalSkillDamages;
            double all = Math.Max(1, damage.Values.Sum());
            string best = string.Join("  ", damage.OrderByDescending(d => d.Value).Take(6).Select(d => $"{d.Key} {d.Value / all:P0}"));
            Console.WriteLine(FormattableString.Invariant(
                $"seed {seed,3} {(Trial.Won ? "won " : "lost")} {minutes[^1],5:0.0} min  row {rows[^1],3}  level {levels[^1],3}  kills {Trial.Map.enemyKilled,5}  {best}"));
            World.Reset();
        }
        Console.WriteLine(FormattableString.Invariant($"stage {stage}, strength {strength}: won {won} of {runs}, {minutes.Average():0.0} min, level {levels.Average():0.0}"));
    }
}
