/*
 * Runs the game and its server as a child process, kills it again and again, and audits what is
 * left on disk. Torment starts one life after another on the same temporary folder and waits for
 * words that the child prints at known points; Live, Fight and Claim are the child's side of that
 * conversation. After a last life that is allowed to finish, AddUp compares the journal, the
 * server's stored answers and the player's gold. Damage then repeats single starts on copies with
 * one changed byte. The phase words and the words of the verdict are matched as text, so both ends
 * must change together.
 */
using System.Diagnostics;
using AshBastion.Contract;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;
using Microsoft.Data.Sqlite;

/// <summary>
/// Kills game and server at random moments of battles, result screens and claims, starts them again on the same data, and
/// adds up afterwards: every battle that had ended is paid, once, and nobody has a coin that he was not given.
/// <c>damage</c> turns over a byte at each tenth of each file of such a player: the next start must play on.
/// </summary>
public static class KillBench
{
    const float Frame = 1 / 60f;
    const int HoursBetweenStarts = 2;       // gives the energy for more battles
    const string Journal = "ended.txt";     // battles whose report the game has made, written by the game itself

    /// <summary>
    /// The number is the upper bound of the random delay between reading the word and the kill, so
    /// it sets how far past that point a kill can fall.
    /// </summary>
    static readonly (string Phase, int Milliseconds)[] moments = [("battle", 2500), ("result", 300), ("claims", 40)];

    public static int Run(string[] args)
    {
        // The command line that Start puts together, without the leading "kills", which the main
        // program has cut off.
        if (args is ["life", var home, var starts, ..])
        {
            return Live(home, int.Parse(starts), args.Contains("settle"));
        }
        // The number must come first if there are arguments. Below 12 kills one player takes them
        // all, otherwise four share them, rounded down: 50 kills become 12 for each, 48 in total.
        int kills = args.Length > 0 ? int.Parse(args[0]) : 200, players = kills < 12 ? 1 : 4;
        var results = new string[players];
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = players }, p => results[p] = Torment(kills / players, p, args.Contains("damage")));
        Console.WriteLine(string.Join('\n', results));
        // Both words are needed: a player whose books are right has "nothing lost" in his line,
        // and Damage may still append a "LOST" to it. An early return of Torment has neither and
        // fails as well.
        return results.All(r => r.Contains("nothing lost") && !r.Contains("LOST")) ? 0 : 1;
    }

    static string Torment(int kills, int seed, bool damage)
    {
        string home = Directory.CreateTempSubdirectory("ash-kills-").FullName;
        var dice = new Random(seed);
        int starts = 0;
        var died = new Dictionary<string, int>();
        for (int i = 0; i < kills; i++)
        {
            // The phases take turns: 50 kills are 17 in battle, 17 at the result and 16 in the
            // claims.
            var (phase, longest) = moments[i % moments.Length];
            using var life = Start(home, starts++, "");
            if (!WaitFor(life, phase))
            {
                return $"player {seed}: start {starts} did not get as far as \"{phase}\"; its data are in {home}";
            }
            // Seeded by the player's number, so the delays are the same in each run, though the
            // child's progress in that time is not.
            Thread.Sleep(dice.Next(longest));
            life.Kill();
            life.WaitForExit();
            died[phase] = died.GetValueOrDefault(phase) + 1;
        }
        // This life is not killed: it delivers what is still unsent, so that a report merely under
        // way is not taken for a lost one.
        using (var last = Start(home, starts++, "settle"))
        {
            if (!WaitFor(last, "settled"))
            {
                return $"player {seed}: the last start does not settle; its data are in {home}";
            }
            // The word comes shortly before the process ends; its files are read next, so wait
            // until it has gone.
            last.WaitForExit();
        }
        string sum = AddUp(home, out bool isRight);
        string told = $"player {seed}: killed {string.Join(", ", died.Select(d => $"{d.Value} times in {d.Key}"))}; {sum}";
        if (isRight && damage)
        {
            told += "; " + Damage(home, starts);
        }
        // The folder is removed only when the books are right. Otherwise it stays, and the verdict
        // names it.
        if (isRight)
        {
            Directory.Delete(home, true);
        }
        return told;
    }

    static string Damage(string home, int starts)
    {
        // Taken from the undamaged folder, to compare each damaged copy with.
        var (id, gold) = Player(home);
        // The configuration is only a copy of the server's, and loaded again.
        string[] own = ["gamedata", "preferences", "tracking_current", "keys"];
        // From 10 bytes on, the ten places are ten different bytes. A path with ".json" in it
        // counts only if the file name up to its first dot is in the list, so a name such as
        // "keys.json.old" would count too.
        string[] files = [.. Directory.GetFiles(home, "*", SearchOption.AllDirectories).Where(f => new FileInfo(f).Length >= 10
            && !f.Contains(".damaged") && (!f.Contains(".json") || own.Contains(Path.GetFileName(f).Split('.')[0])))];
        var lost = new System.Collections.Concurrent.ConcurrentBag<string>();
        var places = files.SelectMany(file => Enumerable.Range(0, 10).Select(tenth => (Name: Path.GetRelativePath(home, file), Tenth: tenth))).ToList();
        Parallel.ForEach(places, new ParallelOptions { MaxDegreeOfParallelism = 4 }, place =>
        {
            // Each place gets a fresh copy of the whole folder, so one start meets one changed
            // byte and the source stays as it was for the other threads.
            string copy = Directory.CreateTempSubdirectory("ash-damage-").FullName;
            foreach (string part in Directory.GetFiles(home, "*", SearchOption.AllDirectories))
            {
                string to = Path.Combine(copy, Path.GetRelativePath(home, part));
                Directory.CreateDirectory(Path.GetDirectoryName(to)!);
                File.Copy(part, to);
            }
            string damaged = Path.Combine(copy, place.Name);
            byte[] bytes = File.ReadAllBytes(damaged);
            // In a file of 1,000 bytes, tenth 3 is byte 300. The mask has bits set, so the byte is
            // sure to change.
            bytes[bytes.Length * place.Tenth / 10] ^= 0x55;
            File.WriteAllBytes(damaged, bytes);
            using var life = Start(copy, starts, "");
            bool plays = WaitFor(life, "battle");
            life.Kill();
            life.WaitForExit();
            var now = Player(copy);
            // Reaching a battle is not enough: it must be the same player, with at least half his
            // gold, so a start that quietly makes a new account counts as lost. Of 1,001 gold, 500
            // must be left.
            if (!plays || now.Id != id || now.Gold < gold / 2)
            {
                lost.Add($"{place.Tenth}/10 of {place.Name} (plays {plays}, {now.Gold} gold, see {copy})");
                return;
            }
            Directory.Delete(copy, true);
        });
        return lost.IsEmpty ? $"{places.Count} damaged bytes in {files.Length} files stopped nobody" : $"LOST by damaged bytes at {string.Join(", ", lost)}";
    }

    /// <summary>
    /// Starts this same assembly again in its "life" mode. The path and the folder are quoted
    /// because they may hold spaces.
    /// </summary>
    static Process Start(string home, int starts, string more)
    {
        string program = typeof(KillBench).Assembly.Location;
        return Process.Start(new ProcessStartInfo("dotnet", $"\"{program}\" kills life \"{home}\" {starts} {more}") { RedirectStandardOutput = true })!;
    }

    /// <summary>
    /// Reads the child's output up to the wanted word and skips other lines. False means that the
    /// output ended first, be it by an error, an exit or the timer, which kills a child that hangs
    /// for five minutes and so ends the blocking read.
    /// </summary>
    static bool WaitFor(Process life, string phase)
    {
        using var patience = new Timer(_ => life.Kill(), null, 300_000, Timeout.Infinite);
        while (life.StandardOutput.ReadLine() is { } line)
        {
            if (line == phase)
            {
                return true;
            }
            if (line.StartsWith("error", StringComparison.Ordinal))
            {
                Console.Error.WriteLine(line);
            }
        }
        return false;
    }

    // ---- afterwards ----

    static (string Id, int Gold) Player(string home)
    {
        // Reads the server's database directly, so no child may still be writing to it. The first
        // row is taken; without a player this throws.
        using var store = Open(home);
        var state = Read(store, "SELECT state FROM player", row => System.Text.Encoding.UTF8.GetString(row.GetFieldValue<byte[]>(0)))[0];
        // The stored bytes may go on after the JSON, so everything behind the last closing brace
        // is cut off before parsing.
        var player = System.Text.Json.Nodes.JsonNode.Parse(state[..(state.LastIndexOf('}') + 1)])!;
        return ((string)player["Id"]!, (int)(player["FreeGold"] ?? 0)! + (int)(player["PaidGold"] ?? 0)!);
    }

    static string AddUp(string home, out bool isRight)
    {
        const int FirstGold = 500;
        using var store = Open(home);
        // The key of an "end" answer is the run's ID, the same that Fight writes to the journal;
        // the key of a "bonus" answer is the md5 of the reward it raises.
        var paid = Read(store, "SELECT key, reply FROM answer WHERE action = 'end'", row => (Run: row.GetString(0), Reply: Json.Read<EndGamePlayData>(row.GetFieldValue<byte[]>(1))!));
        var raised = Read(store, "SELECT key, reply FROM answer WHERE action = 'bonus'", row => (Bonus: row.GetString(0), Reply: Json.Read<EndGamePlayData>(row.GetFieldValue<byte[]>(1))!));
        // A raised reward replaces the first one, so only the difference is added: 120 gold raised
        // to 240 adds 120 more. Each bonus must belong to a paid run, found by its md5.
        int expected = FirstGold + paid.Sum(p => Gold(p.Reply)) + raised.Sum(r => Gold(r.Reply) - Gold(paid.Find(p => p.Reply.md5 == r.Bonus).Reply));
        string journal = Path.Combine(home, Journal);
        // No journal means that no battle got that far. Repeated IDs count once.
        string[] ended = File.Exists(journal) ? [.. File.ReadAllLines(journal).Distinct()] : [];
        // Checked in this direction only: a kill between payment and journal leaves a paid run
        // that the journal does not know, and that is no loss.
        string[] lost = [.. ended.Except(paid.Select(p => p.Run))];
        int has = Player(home).Gold;
        // Equality, not a lower bound, so a reward that was paid twice fails too.
        isRight = lost.Length == 0 && has == expected;
        return $"{ended.Length} battles ended, {paid.Count} paid, {raised.Count} raised by a film, {has} gold: "
            + (isRight ? "nothing lost" : $"LOST {string.Join(' ', lost)}, {expected} gold expected; see {home}");

        static int Gold(EndGamePlayData reply) => reply.listItemReward.Where(r => r.type == ResourceType.Gold).Sum(r => r.value);
    }

    static SqliteConnection Open(string home)
    {
        // Without pooling, disposing the connection closes the file, which must not stay open when
        // the folder is deleted.
        var connection = new SqliteConnection($"Data Source={Path.Combine(home, "server", "server.db")};Pooling=False");
        connection.Open();
        return connection;
    }

    static List<T> Read<T>(SqliteConnection store, string sql, Func<SqliteDataReader, T> row)
    {
        using var command = store.CreateCommand();
        command.CommandText = sql;
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
        {
            rows.Add(row(reader));
        }
        return rows;
    }

    // ---- the game that is killed ----

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>
    /// Returns 0 only after settling. Otherwise it plays battle after battle until it is killed or
    /// something throws.
    /// </summary>
    static int Live(string home, int starts, bool settles)
    {
        try
        {
            World.ThrowErrors = true;
            DataFolder.Path = home;
            // Game and server get the same shifted clock: start number 3 lives six hours ahead of
            // the real time.
            DateTimeOffset Now() => DateTimeOffset.UtcNow.AddHours(starts * HoursBetweenStarts);
            Clock.UtcNow = Now;
            var server = GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(home, "server"), UtcNow = Now }).Result;
            Device.Restore(server.OnlyDevice);
            GameSettings.Use(server.Address, server.Keys);
            GameStart.Register();
            Scenes.Load(SceneNames.Boot);
            // A life may come up in the lobby or straight in a battle; in the second case the loop
            // below goes to Fight without the lobby.
            Until(() => Scenes.Active is SceneNames.Lobby or SceneNames.Floors);
            if (settles)
            {
                // Unsent reports and running requests must both be gone before the game quits and
                // the server is taken down.
                Until(() => SaveSystem.data.unsent.Count == 0 && Http.Running == 0);
                App.SendQuit();
                World.Reset();
                server.DisposeAsync().AsTask().Wait();
                Console.WriteLine("settled");
                return 0;
            }
            while (true)
            {
                if (Scenes.Active == SceneNames.Lobby)
                {
                    GoToBattle();
                }
                Fight();
                Scenes.Load(SceneNames.Lobby);
                Until(() => Scenes.Active == SceneNames.Lobby);
            }
        }
        catch (Exception e)
        {
            // Put on one line with "error" in front, because WaitFor reads line by line and passes
            // on lines that begin so.
            Console.WriteLine("error " + e.ToString().ReplaceLineEndings(" "));
            return 1;
        }
    }

    static void GoToBattle()
    {
        Until(() => !Lobby.loadingScenePanel!.Object.ActiveInHierarchy && Lobby.CurrentState is ModeSelectState);
        var state = (ModeSelectState)Lobby.CurrentState!;
        // With a battle left to continue, that one is played on instead of a new one.
        if (SaveSystem.data.countContinue > 0)
        {
            state.OnClickContinue();
        }
        else
        {
            state.OnClickPlay();
        }
        Until(() => Scenes.Active == SceneNames.Floors);
    }

    static void Fight()
    {
        var battle = GameController.instance!;
        // Keeps the player from dying before the chosen length is over; undone below, or the final
        // blow could not work.
        battle.playerHealth.isInvincible.Flip();
        Pilot.TakeOver();
        Console.WriteLine("battle");
        // 25 to 44 seconds of game time. The condition takes off one frame at each check, so 25 s
        // are about 1,500 frames with at least 1 ms of sleep each, and a late kill can fall after
        // the battle.
        float length = 25 + Random.Shared.Next(20);
        Until(() => (length -= Frame) < 0);
        battle.playerGold.GainGold(100 + Random.Shared.Next(100));
        battle.playerHealth.isInvincible.UnFlip();
        // The condition also acts: it strikes at each check while the player is not dead, so the
        // wait does not hang on a single blow.
        Until(() =>
        {
            if (!battle.playerHealth.isDead)
            {
                battle.playerHealth.HPChange(-1e9f);
            }
            return battle.CurrentState is RunEndState && SaveSystem.data.countContinue == 0;
        });
        // Written before the word "result", so a kill that follows the word finds the battle in
        // the journal.
        File.AppendAllText(DataFolder.File(Journal), GameDataManager.userEnergyData!.gameSessionID + "\n");
        Console.WriteLine("result");
        Until(() => SaveSystem.data.unsent.Count == 0);
        Claim();
    }

    /// <summary>Two films: one raises the reward, one buys energy.</summary>
    static void Claim()
    {
        // Three chains of requests run side by side, and each ends in exactly one of its
        // callbacks. Failures count as well, so a refused claim does not hold up the next battle.
        int done = 0;
        // Printed before the first request, so that the short delay lets kills fall while the
        // claims are under way.
        Console.WriteLine("claims");
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, _ => done++, () => done++);
        Protocol_Set.Protocol_WatchedVideo_Request("kills", _ => Protocol_Set.Protocol_BuyEnergyByAds_Request(_ => done++, () => done++), () => done++);
        // The reward's ID is looked up when the film has been reported, not when the chain starts.
        Protocol_Set.Protocol_WatchedVideo_Request("kills", _ => Protocol_Set.Protocol_PostEndMainStageBonus_Request(
            new BonusReward { md5 = LastReward, bonus_value = 2, item_list = [] }, _ => done++, () => done++), () => done++);
        Until(() => done == 3);
    }

    static string LastReward => Find.All<ResultPopup>().FirstOrDefault(p => p.IsReported)?.RewardId ?? "";

    /// <summary>
    /// Checks first, then runs a frame, so a condition that already holds costs none. It has no
    /// limit of its own; the parent's timer ends a wait that never comes true.
    /// </summary>
    static void Until(Func<bool> condition)
    {
        while (!condition())
        {
            World.Frame(Frame);
            Thread.Sleep(1);
        }
    }
}
