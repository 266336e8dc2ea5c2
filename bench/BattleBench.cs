using System.Diagnostics;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Xna.Framework;

/// <summary>What a frame of a full battle costs without drawing.</summary>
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
        Trial.Player.playerXP.xp = 0; // a level-up would stop the time, and nothing would cost anything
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
}
