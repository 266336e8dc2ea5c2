using System.Diagnostics;
using System.Globalization;
using System.Text.Json;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

/// <summary>
/// Lets the pilot play whole battles and tells how they went. <c>balance</c> plays every chapter as the player who
/// reaches it after that many days, <c>balance 1000001 40</c> one stage with 40 seeds, and a third number replaces the
/// outfit by so many times the attack and health of a new player. <c>gun=1110004</c> puts another gun into his hand, <c>gun=all</c>
/// each of the guns in turn, <c>gun=evolved</c> what they become, from the first second on. With <c>lives</c> nobody dies: the
/// lives that a run would have cost tell more than whether it was won, and a tenth of the runs is enough to compare guns.
/// <c>boss</c> begins with the chapter's last boss, against somebody without skills who cannot die: its minutes are the time that
/// the gun needs for whoever stands alone. <c>daily</c> plays the challenges of so many days, for each chapter from the sixth on,
/// and tells who lasts long enough for each chest. <c>trial1</c> to <c>trial3</c> play a difficulty of each chapter's trials,
/// <c>mine</c> the gold mine of whoever has reached that chapter. <c>worn=2120001</c> puts on an item: against a boss with all its powers, else in the place and with the rarity
/// of what the player would wear there; <c>worn=Gloves</c> each of a slot in turn, beside runs with nothing there.
/// <c>fps=25</c> plays with so many frames a second in place of 60: as many battles must be won.
/// <c>without=1120006</c> takes that skill out of all level-ups, and with it what it becomes; <c>without=all</c> each skill in turn, beside runs that have them all.
/// </summary>
static class BalanceBench
{
    const float LongestRun = 1800; // seconds of the game
    static readonly int Processes = Environment.ProcessorCount; // a battle lives in static fields: each process plays one at a time

    /// <summary>What a player with three battles a day and no money has when the chapter is due: the middle of 40 simulated lives.</summary>
    /// <param name="Items">Equipment id and rarity.</param>
    sealed record Outfit(int Day, float Attack, float Health, int KeyTalents, string Items);

    static readonly Outfit[] outfits =
    [
        new(1, 1, 1, 0, ""),
        new(1, 1.64f, 1.59f, 1, "1110000:2 2130005:1 2110001:1 2140003:1 2120002:2 2150001:3"),
        new(2, 2.09f, 1.90f, 2, "1110000:4 2130005:2 2110001:2 2140001:2 2120000:2 2150001:3"),
        new(4, 3.23f, 2.56f, 3, "1110000:4 2130004:4 2110002:4 2140001:3 2120001:3 2150001:3"),
        new(7, 4.52f, 3.50f, 4, "1110000:6 2130003:4 2110002:2 2140004:2 2120002:5 2150001:4"),
        new(11, 7.93f, 5.00f, 4, "1110000:7 2130003:5 2110003:4 2140004:3 2120002:4 2150002:3"),
        new(16, 10.48f, 7.97f, 5, "1110000:7 2130004:6 2110001:5 2140001:5 2120003:5 2150004:3"),
        new(22, 13.71f, 12.72f, 6, "1110000:7 2130003:7 2110003:6 2140002:6 2120001:5 2150001:5"),
        new(31, 19.64f, 19.69f, 7, "1110000:7 2130003:7 2110004:7 2140000:7 2120001:7 2150003:7"),
        new(36, 24.99f, 23.27f, 7, "1110000:8 2130001:7 2110000:7 2140000:7 2120000:7 2150001:7"),
    ];

    sealed record Pick(int Id, float Share, int Levels);

    /// <param name="Lives">What he lost, in full bars of health.</param>
    /// <param name="Clock">The seconds that a challenge's chests count: without bosses.</param>
    sealed record Run(int Stage, int Gun, int Worn, int Without, int Seed, bool Won, float Lives, float Seconds, float Clock, int Floor, int Level, int Kills, int Gold, float MostEnemies, List<Pick> Damage, List<float> Levels,
        Dictionary<string, float> Hurt, string Death, List<float> FloorSeconds, string Skills);

    public static void Play(string[] args)
    {
        if (args is ["one", ..])
        {
            PlayOnes(args);
            return;
        }
        string gun = args.FirstOrDefault(a => a.StartsWith("gun=", StringComparison.Ordinal))?[4..] ?? "0";
        string kind = args.FirstOrDefault(a => a is "lives" or "boss" or "daily" or "mine" or "trial1" or "trial2" or "trial3") ?? "life";
        string item = args.FirstOrDefault(a => a.StartsWith("worn=", StringComparison.Ordinal))?[5..] ?? "0";
        string fps = args.FirstOrDefault(a => a.StartsWith("fps=", StringComparison.Ordinal))?[4..] ?? "60";
        string missing = args.FirstOrDefault(a => a.StartsWith("without=", StringComparison.Ordinal))?[8..] ?? "0";
        int[] worn = int.TryParse(item, out int one) ? [one] : [(int)Enum.Parse<EquipmentType>(item), .. Items.AllKinds.Where(i => $"{i.itemType}" == item).Select(i => i.itemId)];
        args = [.. args.Where(a => !a.Contains('=') && a != kind)];
        int first = kind is "daily" or "mine" ? ChapterId.Sixth : ChapterId.First;
        int[] stages = args.Length == 0 || args[0] == "all" ? [.. Enumerable.Range(first, ChapterId.First + 10 - first)] : [int.Parse(args[0])];
        int seeds = args.Length > 1 ? int.Parse(args[1]) : 12;
        string strength = args.Length > 2 ? args[2] : kind == "boss" ? "4" : "0";
        int[] guns = gun switch
        {
            "all" => [.. GameTables.Weapons.Select(w => w.id)],
            "evolved" => [.. GameTables.Weapons.Select(w => w.evoId)],
            _ => [.. gun.Split(',').Select(int.Parse)],
        };
        Configure();
        int[] without = missing == "all" ? [0, .. OfferedToAll().Select(s => s.id)] : [int.Parse(missing)];
        var runs = Gather(stages, guns, worn, without, seeds, strength, kind, fps);
        if (kind == "boss")
        {
            TellBosses(runs);
            return;
        }
        if (without.Length > 1 || worn.Length > 1)
        {
            TellWorth(runs, without.Length > 1 ? r => r.Without : r => r.Worn);
            return;
        }
        if (stages.Length == 1 && guns.Length == 1)
        {
            Console.WriteLine(" seed  end   time floor level kills  cause of death / skills");
            foreach (var run in runs)
            {
                Console.WriteLine($"{run.Seed,5}  {(run.Won ? "won " : "lost")} {run.Seconds,5:0} {run.Floor + 1,5} {run.Level,5} {run.Kills,5}  {(run.Won ? "" : run.Death + " / ")}{run.Skills}");
            }
        }
        Console.WriteLine("chapter day attack health  won    lives        min s   level  kills  crowd  lost on floor     hurt by");
        foreach (int stage in stages)
        {
            foreach (int id in guns)
            {
                if (id != 0)
                {
                    Console.WriteLine(NameOf(id));
                }
                var own = runs.FindAll(r => r.Stage == stage && r.Gun == id);
                Tell(stage, strength, own);
                if (kind == "daily")
                {
                    Console.WriteLine("        lasted " + string.Join(", ", ServerTables.DailyChallengeChests.Select(chest => $"{chest.milestone} s: {own.Count(r => r.Won || r.Clock >= chest.milestone)}")));
                }
            }
        }
        TellSkills(runs);
    }

    static void TellBosses(List<Run> runs)
    {
        Console.WriteLine("seconds for the last boss alone");
        foreach (var group in runs.GroupBy(r => (r.Stage, r.Gun, r.Worn)))
        {
            var seconds = group.Select(r => r.Seconds).ToList();
            Console.WriteLine($"{group.Key.Stage % 10 + 1,3} {NameOf(group.Key.Gun),-16} {group.Key.Worn,8} {seconds.Average(),5:0} ±{Error(seconds):0}");
        }
    }

    static void Tell(int stage, string strength, List<Run> runs)
    {
        if (runs.Count == 0)
        {
            return;
        }
        var (day, attack, health, _, _) = strength == "0" ? outfits[stage % 10] : new Outfit(0, Number(strength), Number(strength), 0, "");
        var finished = runs.FindAll(r => r.Won) is { Count: > 0 } won ? won : runs;
        var lost = runs.FindAll(r => !r.Won).GroupBy(r => r.Floor + 1).OrderBy(g => g.Key).Select(g => $"{g.Key}:{g.Count()}");
        var hurt = runs.SelectMany(r => r.Hurt).GroupBy(h => h.Key).Select(g => (g.Key, Sum: g.Sum(h => h.Value))).OrderByDescending(h => h.Sum).ToList();
        float all = Math.Max(0.001f, hurt.Sum(h => h.Sum));
        Console.WriteLine($"{stage % 10 + 1,7} {day,3} {attack,6:0.00} {health,6:0.00} {runs.Count(r => r.Won),3}/{runs.Count,-3} {runs.Average(r => r.Lives),5:0.00} ±{Error(runs.ConvertAll(r => r.Lives)):0.00}  {TimeSpan.FromSeconds(finished.Average(r => r.Seconds)):mm\\:ss}  "
            + $"{finished.Average(r => r.Level),5:0.0}  {finished.Average(r => r.Kills),5:0}  {runs.Average(r => r.MostEnemies),5:0}  {string.Join(" ", lost),-16}  "
            + string.Join(", ", hurt.Take(6).Select(h => $"{h.Key} {h.Sum / all:P0}")));
        Console.WriteLine("        level at minute " + string.Join("  ", Enumerable.Range(1, 15).Select(m => (Minute: m, At: runs.FindAll(r => r.Levels.Count >= m).ConvertAll(r => r.Levels[m - 1])))
            .Where(x => x.At.Count > runs.Count / 4).Select(x => $"{x.Minute}: {x.At.Average():0}"))
            + $" | gold {runs.Average(r => r.Gold):0}, at most {runs.Max(r => r.Gold)} | seconds a floor " + string.Join(" ", Enumerable.Range(0, 9).Select(f => runs.FindAll(r => r.FloorSeconds.Count > f).ConvertAll(r => r.FloorSeconds[f])).Where(f => f.Count > 0).Select(f => $"{f.Average():0}")));
    }

    /// <summary>How far off an average easily is.</summary>
    static float Error(List<float> values)
    {
        float middle = values.Average();
        return MathF.Sqrt(values.Sum(v => (v - middle) * (v - middle))) / values.Count;
    }

    /// <summary>What a level of a skill adds to the damage, against the average level of the same run.</summary>
    static void TellSkills(List<Run> runs)
    {
        Console.WriteLine("damage a pick, against the average of the same run (share of the damage, runs):");
        var skills = runs.SelectMany(r => r.Damage.Select(d => (d.Id, d.Share, Worth: d.Share / d.Levels * r.Damage.Sum(x => x.Levels)))).GroupBy(s => s.Id)
            .Select(g => (Id: g.Key, Worth: g.Average(s => s.Worth), Share: g.Average(s => s.Share), Runs: g.Count())).OrderByDescending(s => s.Worth);
        foreach (var (id, worth, share, count) in skills)
        {
            Console.WriteLine($"{NameOf(id),-24} {worth,5:0.00}  ({share:P0}, {count})");
        }
    }

    /// <summary>What a level-up can offer to every player who has come far enough, but for his gun.</summary>
    static List<SkillData> OfferedToAll() =>
        [.. GameDataManager.skill!.activeSkills.Concat<SkillData>(GameDataManager.skill.passiveEffects).Where(s => s.IsIn(GameDataManager.segmentID) && GameTables.Weapons.TrueForAll(w => w.id != s.id))];

    /// <summary>How many of 100 runs are won more without each skill than with all, or with each item of a slot than with none.</summary>
    static void TellWorth(List<Run> runs, Func<Run, int> changed)
    {
        var groups = runs.GroupBy(changed).Select(g => (g.Key, Won: g.Average(r => r.Won ? 100.0 : 0), Lives: g.Average(r => r.Lives), Runs: g.Count())).ToList();
        var usual = groups.MinBy(g => g.Key);
        Console.WriteLine($"won {usual.Won:0.0} of 100 runs, {usual.Lives:0.00} lives; against that:");
        foreach (var (id, won, lives, count) in groups.FindAll(g => g.Key != usual.Key).OrderBy(g => g.Won))
        {
            double error = Math.Sqrt(won * (100 - won) / count + usual.Won * (100 - usual.Won) / usual.Runs);
            Console.WriteLine($"{NameOf(id),-24} {won - usual.Won,5:+0.0;-0.0} ±{error:0.0}   lives {lives - usual.Lives,5:+0.00;-0.00}");
        }
    }

    static List<Run> Gather(int[] stages, int[] guns, int[] worn, int[] without, int seeds, string strength, string kind, string fps)
    {
        var jobs = new Queue<string[]>();
        foreach (var (stage, gun, item, missing) in stages.SelectMany(s => guns.SelectMany(g => worn.SelectMany(w => without.Select(m => (s, g, w, m))))))
        {
            const int Batch = 10; // a process needs its first seconds to get fast
            for (int seed = 1; seed <= seeds; seed += Batch)
            {
                jobs.Enqueue(["balance", "one", $"{stage}", $"{seed}", $"{Math.Min(seeds, seed + Batch - 1)}", strength, $"{gun}", kind, $"{item}", fps, $"{missing}"]);
            }
        }
        var runs = new List<Run>();
        Parallel.ForEach(jobs, new ParallelOptions { MaxDegreeOfParallelism = Processes }, job =>
        {
            bool hosted = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet";
            string[] arguments = hosted ? [typeof(BalanceBench).Assembly.Location, .. job] : job;
            using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
            process.ErrorDataReceived += (_, _) => { }; // the game's log
            process.BeginErrorReadLine();
            while (process.StandardOutput.ReadLine() is { } line)
            {
                if (line.StartsWith("{\"Stage\"", StringComparison.Ordinal))
                {
                    lock (runs)
                    {
                        runs.Add(JsonSerializer.Deserialize<Run>(line)!);
                    }
                }
            }
            process.WaitForExit();
        });
        return [.. runs.OrderBy(r => r.Stage).ThenBy(r => r.Gun).ThenBy(r => r.Worn).ThenBy(r => r.Without).ThenBy(r => r.Seed)];
    }

    static void Configure() => Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);

    static void PlayOnes(string[] args)
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-balance-").FullName;
        Configure();
        int without = int.Parse(args[9]);
        OfferedToAll().Find(s => s.id == without)?.opens = int.MaxValue;
        for (int seed = int.Parse(args[2]); seed <= int.Parse(args[3]); seed++)
        {
            Console.WriteLine(JsonSerializer.Serialize(PlayOne(int.Parse(args[1]), seed, Number(args[4]), int.Parse(args[5]), args[6], int.Parse(args[7]), int.Parse(args[8])) with { Without = without }));
        }
        App.SendQuit();     // else a save that is still on its way would come into the folder while it is deleted
        Directory.Delete(DataFolder.Path, true);
    }

    static Run PlayOne(int stage, int seed, float strength, int gun, string kind, int worn, int fps)
    {
        float length = 1f / fps;
        bool lives = kind is "lives" or "boss";
        if (kind == "boss")
        {
            int row = GameDataManager.stages!.listStages.Find(s => s.stageID == stage)!.listDataSpawn.FindLastIndex(r => r.boss > 0);
            Trial.Start(stage, seed, strength: strength, row: row, gun: gun, login: Items.Kind(worn) is null ? null : Wearing([new EquipmentData { dataId = "item", equipmentId = worn, currentRarity = Rarity.Legend }], ["item"]));
        }
        else if (strength > 0)
        {
            Trial.Start(stage, seed, strength: strength, gun: gun);
        }
        else
        {
            var outfit = outfits[stage % 10];
            var today = kind == "daily" ? DailyChallenges.BattleOf(seed, stage) : null;
            var mode = kind switch { "life" or "lives" => PlayMode.Normal, "daily" => PlayMode.DailyChallenge, "mine" => PlayMode.GoldMine, _ => PlayMode.Trials };
            var login = Dress(outfit, gun, worn);
            login.dataStage = new DataStage { idStageCurrent = stage };
            if (mode == PlayMode.Trials)
            {
                int difficulty = kind[^1] - '0';
                NextRun.SetTrial(stage, difficulty, ServerTables.Trials.Find(t => t.stageId == stage)!.trialsStageDatas[difficulty - 1].difficultDatas);
            }
            Trial.Start(today?.stage_id ?? stage, seed, mode, outfit.Attack, health: outfit.Health, login: login, gun: gun, today: today);
        }
        World.Picture(length);
        Trial.TakeOver();
        var levels = new List<float>();
        var floors = new List<float>();
        var hurt = new Dictionary<string, float>();
        var last = new Queue<(float At, string Cause, float Share)>();
        float seconds = 0, floorBegan = 0;
        int most = 0, floor = 0, spent = 0;
        var health = Trial.Player.playerHealth;
        void OnHurt(float change)
        {
            string cause = Cause(health);
            float share = -change / health.maxHP;
            hurt[cause] = hurt.GetValueOrDefault(cause) + share;
            last.Enqueue((seconds, cause, share));
            if (lives && health.HP == 0)
            {
                health.HP = health.maxHP;
                spent++;
            }
        }
        health.onHurt.Add(OnHurt);
        for (int frame = 0; frame < LongestRun * fps * 3 && !Trial.IsOver && seconds < LongestRun; frame++)
        {
            double before = Time.Now;
            World.Picture(length);
            seconds += (float)(Time.Now - before);
            if (seconds >= (levels.Count + 1) * 60)
            {
                levels.Add(GameController.instance!.playerXP.level);
            }
            most = Math.Max(most, AIController.aiComponents.Count);
            if (GameController.instance!.stageProgress!.currentFloor > floor)
            {
                floor = GameController.instance.stageProgress.currentFloor;
                floors.Add(seconds - floorBegan);
                floorBegan = seconds;
            }
            while (last.TryPeek(out var old) && old.At < seconds - 8)
            {
                last.Dequeue();
            }
        }
        var game = GameController.instance!;
        var skills = SkillGenerator.Instance!;
        float all = Math.Max(1, skills.totalSkillDamages.Values.Sum());
        var damage = skills.totalSkillDamages.Where(d => skills.GetSkillById(d.Key) is ActiveSkill or EvoSkill).Select(d => new Pick(d.Key, d.Value / all, skills.GetSkillById(d.Key) is ActiveSkill { currentLevel: > 0 } active ? active.currentLevel : 6)).ToList();
        string death = seconds >= LongestRun ? "no end, left: " + string.Join(" ", AIController.aiComponents.Select(e => $"{e.Object.Name} at {e.Position2}")) : string.Join(", ", last.GroupBy(l => l.Cause).Select(g => (g.Key, Sum: g.Sum(l => l.Share))).OrderByDescending(g => g.Sum).Take(2).Select(g => $"{g.Key} {g.Sum:P0}"));
        return new Run(stage, gun, worn, 0, seed, Trial.Won && spent == 0, spent + 1 - health.HP / health.maxHP, seconds, GameTimer.SharedInstance!.dailyChallengeTimer, game.stageProgress!.currentFloor, game.playerXP.level, Trial.Map.enemyKilled, game.playerGold.Gold, most, damage, levels, hurt, death, floors,
            string.Join(", ", skills.skillSelecteds.Select(s => $"{s.name} {s.currentLevel}")));
    }

    /// <summary>What touched the player, or the code that hurt him.</summary>
    static string Cause(Health health)
    {
        if (health.isFromCollision)
        {
            var here = Trial.Player.Position2;
            var nearest = AIController.aiComponents.MinBy(ai => (ai.Position2 - here).Length() - (ai.enemyType == EnemyType.Boss ? 1.5f : 0));
            return nearest is null ? "touch" : $"touch of {nearest.enemyType}";
        }
        foreach (var frame in new StackTrace(2).GetFrames())
        {
            var type = frame.GetMethod()?.DeclaringType;
            while (type?.DeclaringType is { } outer)
            {
                type = outer;
            }
            if (type is not null && type != typeof(Health) && type != typeof(BalanceBench) && type.Namespace == typeof(Health).Namespace)
            {
                return type.Name switch { "Harmful" or "Projectile" => "shots", "PlayerController" => "spikes", "MolotovBurn" => "fire", "EnemyMoves" or "GroundSkills" => "blasts", var other => other };
            }
        }
        return "?";
    }

    /// <param name="instead">An item in the place of his own, or an <see cref="EquipmentType"/> to leave empty.</param>
    static LoginData Dress(Outfit outfit, int gun, int instead)
    {
        var worn = new List<string>();
        var items = new List<EquipmentData>();
        foreach (string item in outfit.Items.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = item.Split(':');
            int id = gun != 0 && items.Count == 0 ? GameTables.Weapons.Find(w => w.id == gun || w.evoId == gun)!.id : int.Parse(parts[0]);
            var slot = Items.Kind(id)!.itemType;
            id = Items.Kind(instead)?.itemType == slot ? instead : id;
            worn.Add((int)slot == instead && instead > 0 ? "" : item);
            items.Add(new EquipmentData { dataId = item, equipmentId = id, currentRarity = (Rarity)int.Parse(parts[1]) });
        }
        return Wearing(items, worn, outfit.KeyTalents);
    }

    static LoginData Wearing(List<EquipmentData> items, List<string> worn, int keyTalents = 0)
    {
        string At(int i) => i < worn.Count ? worn[i] : "";
        return new LoginData
        {
            evolve = new Evolve { keyEvolve = [.. Enumerable.Range(1, keyTalents)], bonusStatsData = [] },
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipmentDatas = items,
                equipedData = new EquipedData { equipedWeapon = At(0), equipedArmor = At(1), equipedNecklace = At(2), equipedBelt = At(3), equipedGloves = At(4), equipedShoes = At(5) },
            },
        };
    }

    static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);

    static string NameOf(int id)
    {
        var skill = GameDataManager.skill!;
        return skill.activeSkills.Find(s => s.id == id)?.name ?? skill.evoSkills.Find(s => s.id == id)?.name ?? skill.passiveEffects.Find(s => s.id == id)?.name ?? Items.Kind(id)?.itemName ?? id.ToString();
    }
}
