using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Xna.Framework;

/// <summary>What a frame of a full battle costs without drawing.</summary>
static class BattleBench
{
    const int Shots = 300;

    static void Open()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-bench-").FullName;
        Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
    }

    /// <summary>A crowd that never gets smaller, gems everywhere, and every skill that the pilot could take.</summary>
    public static void Run()
    {
        Open();
        Console.WriteLine($"{"frame of a battle",-56}{"median ms",11}{"99 % ms",11}{"bytes",9}{"gen 0/1/2",12}");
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
        Evolve(6);
        var took = new double[Frames];
        long before = 0;
        int killedBefore = 0;
        int[] collections = new int[3];
        for (int i = -600; i < Frames; i++)
        {
            Fill(enemies);
            if (i == 0)
            {
                GC.Collect();
                killedBefore = Trial.Map.enemyKilled;
                before = GC.GetAllocatedBytesForCurrentThread();
                collections = [GC.CollectionCount(0), GC.CollectionCount(1), GC.CollectionCount(2)];
            }
            double start = ThreadTime.Milliseconds;
            World.Frame(1 / 60f);
            if (Time.Delta == 0)
            {
                i--; // a chest's roll is open: this frame was for nothing
            }
            else if (i >= 0)
            {
                took[i] = ThreadTime.Milliseconds - start;
            }
        }
        double bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Frames;
        string collected = string.Join('/', Enumerable.Range(0, 3).Select(g => GC.CollectionCount(g) - collections[g]));
        Array.Sort(took);
        if (Time.Scale == 0 || Trial.IsOver)
        {
            throw new InvalidOperationException("The battle stands still: these times would say nothing.");
        }
        int killed = Trial.Map.enemyKilled - killedBefore;
        int shots = Find.CountWithTag(Tags.EnemyShot) + Find.CountWithTag(Tags.PlayerShot), gems = Find.CountWithTag(Tags.Pickup);
        Console.WriteLine(FormattableString.Invariant(
            $"{$"{AIController.aiComponents.Count} enemies, {shots} shots, {gems} pickups, {killed} killed",-56}{took[Frames / 2],11:0.000}{took[Frames * 99 / 100],11:0.000}{bytes,9:0}{collected,12}"));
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
