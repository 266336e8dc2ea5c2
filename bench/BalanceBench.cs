using System.Diagnostics;
using System.Globalization;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

/// <summary>Lets the pilot play a stage many times and tells how it went: <c>balance [stage] [seeds] [strength]</c>.</summary>
static class BalanceBench
{
    const float LongestRun = 1800; // seconds of the game

    sealed record Run(int Seed, bool Won, float Seconds, float Clock, int Floor, int Level, int Kills, int Gold, Dictionary<int, float> Damage, List<float> Levels, string Skills);

    public static void Play(string[] args)
    {
        int stage = args.Length > 0 ? int.Parse(args[0]) : 1000000, seeds = args.Length > 1 ? int.Parse(args[1]) : 10;
        float strength = args.Length > 2 ? float.Parse(args[2], CultureInfo.InvariantCulture) : 1;
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-balance-").FullName;
        Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
        var runs = new List<Run>();
        var watch = Stopwatch.StartNew();
        Console.WriteLine($"Stage {stage}, strength {strength}\n seed  end   time   clock floor level kills  gold  skills");
        for (int seed = 1; seed <= seeds; seed++)
        {
            var run = PlayOne(stage, seed, strength);
            runs.Add(run);
            Console.WriteLine($"{run.Seed,5}  {(run.Won ? "won " : "lost")} {run.Seconds,5:0} {run.Clock,6:0} {run.Floor,5} {run.Level,5} {run.Kills,5} {run.Gold,5}  {run.Skills}");
        }
        Console.WriteLine($"won {runs.Count(r => r.Won)} of {runs.Count}; {watch.Elapsed.TotalSeconds / runs.Count:0.0} s of computing a run");
        Console.WriteLine("level at minute: " + string.Join("  ", Enumerable.Range(1, 15).Select(m => (Minute: m, At: runs.Where(r => r.Levels.Count >= m).Select(r => r.Levels[m - 1]).ToList()))
            .Where(x => x.At.Count > 0).Select(x => $"{x.Minute}: {x.At.Average():0.#}")));
        var totals = runs.SelectMany(r => r.Damage).GroupBy(d => d.Key).Select(g => (Id: g.Key, Sum: g.Sum(d => d.Value), Runs: g.Count())).OrderByDescending(t => t.Sum).ToList();
        float all = Math.Max(1, totals.Sum(t => t.Sum));
        foreach (var (id, sum, count) in totals.Where(t => t.Sum > 0))
        {
            Console.WriteLine($"{NameOf(id),-26} {sum / all,6:P1} of all damage, in {count} runs");
        }
    }

    static Run PlayOne(int stage, int seed, float strength)
    {
        const float Frame = 1 / 60f;
        Trial.Start(stage, seed, strength: strength);
        World.Frame(Frame);
        Trial.TakeOver();
        var levels = new List<float>();
        float seconds = 0;
        for (int frame = 0; frame < LongestRun * 60 * 3 && !Trial.IsOver && seconds < LongestRun; frame++)
        {
            World.Frame(Frame);
            seconds += Time.Delta;
            if (seconds >= (levels.Count + 1) * 60)
            {
                levels.Add(GameController.instance!.playerXP.level);
            }
        }
        var game = GameController.instance!;
        var skills = SkillGenerator.Instance!;
        return new Run(seed, Trial.Won, seconds, GameTimer.SharedInstance!.timer, game.stageProgress!.currentFloor, game.playerXP.level, Trial.Map.enemyKilled, game.playerGold.Gold,
            new(skills.totalSkillDamages), levels, string.Join(", ", skills.skillSelecteds.Select(s => $"{s.name} {s.currentLevel}")));
    }

    static string NameOf(int id)
    {
        var skill = GameDataManager.skill!;
        return skill.activeSkills.Find(s => s.id == id)?.name ?? skill.evoSkills.Find(s => s.id == id)?.name ?? skill.passiveEffects.Find(s => s.id == id)?.name ?? id.ToString();
    }
}
