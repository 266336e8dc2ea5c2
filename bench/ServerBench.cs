/*
 * Loads a server in this process over HTTP and prints how long its answers take. Run signs in 100
 * clients, warms up, measures groups of 1, 10 and 100 with and without a pause, and ends with a
 * long run. Measure lets a group play at the same time and merges the times, sorted, for Part to
 * pick from. All clients share one HTTP client and one artificial clock. Each client keeps its own
 * account of the gold it was promised, which is compared with the server's at the end.
 */
using System.Diagnostics;
using System.Text;
using AshBastion.Contract;
using AshBastion.Server;

/// <summary>
/// How long the server takes to answer, with 1, 10 and 100 players at once. A read is the energy request, a write the
/// start or the report of a run. Each player sends his next request 100 ms after the last answer, still far more often
/// than any player does; "full speed" is without that pause.
/// </summary>
static class ServerBench
{
    static readonly TimeSpan pause = TimeSpan.FromMilliseconds(100);
    /// <summary>
    /// The limit lies above the 100 clients, each with one request at a time, so none waits here
    /// for a free connection and has that counted as the server's time.
    /// </summary>
    static readonly HttpClient http = new(new SocketsHttpHandler { MaxConnectionsPerServer = 200 });
    /// <summary>
    /// The server's time in seconds, which moves only when a client adds to it. Many threads touch
    /// it, hence the interlocked access on both sides.
    /// </summary>
    static long clock = new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    public static async Task Run(int seconds)
    {
        var folder = Directory.CreateTempSubdirectory("ash-bench-").FullName;
        try
        {
            var start = Stopwatch.GetTimestamp();
            // Declared inside the try, so the server is shut down before the finally block deletes
            // its folder.
            await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder, UtcNow = () => DateTimeOffset.FromUnixTimeSeconds(Interlocked.Read(ref clock)) });
            Console.WriteLine($"server up after {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms");
            var clients = await Task.WhenAll(Enumerable.Range(0, 100).Select(number => Client.SignIn(server.Address, number)));
            // Warms up client and server; the times are thrown away, but the gold of these runs
            // still counts in the final check.
            await Measure(clients[..10], 100, TimeSpan.Zero);

            Console.WriteLine("players   reads: median    p99     writes: median    p99");
            foreach (var count in (int[])[1, 10, 100])
            {
                // One player makes 25 reads and 50 writes here, so his 99 % values are simply the
                // slowest ones; with 100 players they stand on 2,500 and 5,000.
                var (reads, writes) = await Measure(clients[..count], 25, pause);
                Console.WriteLine($"{count,7}{Part(reads, 50),12:0.00} ms{Part(reads, 99),7:0.00} ms{Part(writes, 50),13:0.00} ms{Part(writes, 99),7:0.00} ms");
            }
            foreach (var count in (int[])[1, 10, 100])
            {
                var began = Stopwatch.GetTimestamp();
                // The same work for each group: 4,000 rounds in total, or 12,000 requests, whether
                // one player does 4,000 or a hundred do 40 each.
                var (reads, writes) = await Measure(clients[..count], 4000 / count, TimeSpan.Zero);
                var second = (reads.Count + writes.Count) / Stopwatch.GetElapsedTime(began).TotalSeconds;
                Console.WriteLine($"{count,7}{Part(reads, 50),12:0.00} ms{Part(reads, 99),7:0.00} ms{Part(writes, 50),13:0.00} ms{Part(writes, 99),7:0.00} ms   full speed, {second:0} requests a second");
            }

            // The long run: everybody plays without a pause, and afterwards nobody may miss a coin.
            var end = Stopwatch.GetTimestamp() + seconds * Stopwatch.Frequency;
            // The time is checked between batches, and a batch of 100 players with 10 rounds each
            // is played to its end, so the run lasts somewhat longer than asked.
            while (Stopwatch.GetTimestamp() < end)
            {
                await Measure(clients, 10, TimeSpan.Zero);
            }
            // Asked only when all play has ended; a run under way would make the two sums differ.
            var wrong = (await Task.WhenAll(clients.Select(client => client.MissesGold()))).Count(misses => misses);
            Console.WriteLine($"{clients.Sum(client => client.Runs)} runs played by {clients.Length} players; {wrong} of them have other gold than they were paid");
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    static async Task<(List<double> Reads, List<double> Writes)> Measure(Client[] clients, int rounds, TimeSpan pause)
    {
        var times = await Task.WhenAll(clients.Select(client => Task.Run(() => client.Play(rounds, pause))));
        return ([.. times.SelectMany(time => time.Reads).Order()], [.. times.SelectMany(time => time.Writes).Order()]);
    }

    /// <summary>
    /// The list must be sorted and not empty, and the percentage below 100: of 200 times, 99 % is
    /// entry 198.
    /// </summary>
    static double Part(List<double> sorted, int percent)
    {
        return sorted[sorted.Count * percent / 100];
    }

    /// <summary>
    /// Adds to its gold without a lock, so a client may be in one Play at a time; Run awaits each
    /// Measure before the next.
    /// </summary>
    sealed class Client(Uri address, string token, int startGold)
    {
        long gold = startGold;

        public int Runs { get; private set; }

        public static async Task<Client> SignIn(Uri address, int number)
        {
            // The number makes the device ID, so each client gets a player of its own. The token
            // is still empty at this point.
            var body = await Send(address, "", HttpMethod.Post, Api.LoginTessel, $"{{\"device_id\":\"bench {number}\",\"version\":\"1.0.0\"}}");
            var player = Json.Read<LoginDataResponse>(body)!.data;
            return new Client(address, player.token, player.gold);
        }

        /// <summary>
        /// Any difference counts, too much as well as too little.
        /// </summary>
        public async Task<bool> MissesGold()
        {
            return Json.Read<LoginDataResponse>(await Send(address, token, HttpMethod.Get, Api.Profile, null))!.data.gold != gold;
        }

        public async Task<(List<double> Reads, List<double> Writes)> Play(int rounds, TimeSpan pause)
        {
            var (reads, writes) = (new List<double>(), new List<double>());
            async Task<string> Time(List<double> times, HttpMethod method, string path, string? body)
            {
                // The pause comes before the clock is started, so it is not part of the time.
                if (pause > TimeSpan.Zero)
                {
                    await Task.Delay(pause);
                }
                var start = Stopwatch.GetTimestamp();
                var reply = await Send(address, token, method, path, body);
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                return reply;
            }
            // Spreads the first requests over one pause, so that the players do not move in step.
            // Without a pause the bound is 1 and the delay 0.
            await Task.Delay(Random.Shared.Next((int)pause.TotalMilliseconds + 1));
            for (var i = 0; i < rounds; i++)
            {
                // As much time as the energy of one run needs.
                Interlocked.Add(ref clock, 6000);
                await Time(reads, HttpMethod.Get, Api.Energy, null);
                // The report below must name the run that this answer opens, so the two writes
                // cannot be sent together.
                var run = Json.Read<UserEnergyDataResponse>(await Time(writes, HttpMethod.Post, Api.PlayMainStage, null))!.data.gameSessionID;
                var reply = await Time(writes, HttpMethod.Post, Api.EndMainStage, $$"""{"status":0,"time":1,"enemy":200,"boss":0,"gold":100,"random_designs":0,"random_equipments":0,"monster_drop":0,"total_spt":1000,"game_session_id":"{{run}}"}""");
                // Adds what the answer says was paid, not the 100 gold that were reported; rewards
                // of other types are left out.
                gold += Json.Read<EndGamePlayDataResponse>(reply)!.data.listItemReward.Where(reward => reward.type == ResourceType.Gold).Sum(reward => reward.value);
                Runs++;
            }
            return (reads, writes);
        }

        static async Task<string> Send(Uri address, string token, HttpMethod method, string path, string? body)
        {
            using var request = new HttpRequestMessage(method, new Uri(address, path));
            request.Headers.Add("x-access-token", token);
            // Each writing request carries a fresh ID, so no two of them look like the same
            // request sent again.
            if (method != HttpMethod.Get)
            {
                request.Headers.Add("x-request-id", Guid.NewGuid().ToString("N"));
            }
            request.Content = body == null ? null : new StringContent(body, Encoding.UTF8, "application/json");
            using var response = await http.SendAsync(request);
            var text = await response.Content.ReadAsStringAsync();
            // Anything but success ends the bench with the server's own text; the body is read
            // before the status is checked, so that it is there for the message.
            return response.IsSuccessStatusCode ? text : throw new InvalidOperationException($"{path}: {text}");
        }
    }
}
