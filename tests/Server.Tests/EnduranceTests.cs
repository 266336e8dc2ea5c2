using System.Diagnostics;
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

public sealed class EnduranceTests
{
    static readonly object lost = new { status = 0, time = 0, enemy = 1, boss = 0, gold = 10, random_designs = 0, random_equipments = 0, monster_drop = 0, total_spt = 1 };

    static async Task<int> PlayAndReport(TestClient client)
    {
        var run = (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;
        var report = Json.Write(lost)[..^1] + $",\"game_session_id\":\"{run}\"}}";
        return (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report)).data.listItemReward[0].value;
    }

    [Fact]
    public async Task A_restart_keeps_everything_and_every_session()
    {
        var folder = Directory.CreateTempSubdirectory("ash-server-").FullName;
        try
        {
            string before;
            TestClient client;
            await using (var test = await TestServer.StartAsync(folder))
            {
                client = await test.SignIn();
                await PlayAndReport(client);
                before = Json.Write(await client.Profile());
            }
            await using var again = await TestServer.StartAsync(folder);
            var returned = new TestClient(again.Server.Address, again.Server.Keys) { Token = client.Token };
            Assert.Equal(before, Json.Write(await returned.Profile()));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public async Task Battles_of_long_ago_are_forgotten_and_never_paid_again()
    {
        var folder = Directory.CreateTempSubdirectory("ash-server-").FullName;
        try
        {
            string report;
            await using (var test = await TestServer.StartAsync(folder))
            {
                test.Later = TimeSpan.FromDays(-20);
                var client = await test.SignIn();
                var run = (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;
                report = Json.Write(lost)[..^1] + $",\"game_session_id\":\"{run}\"}}";
                await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report);
            }
            await using var again = await TestServer.StartAsync(folder);
            var returned = await again.SignIn();
            var gold = (await returned.Profile()).gold;
            await returned.Refused(Api.EndMainStage, report);
            Assert.Equal(gold, (await returned.Profile()).gold);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public async Task A_hundred_players_at_once_lose_nothing()
    {
        await using var test = await TestServer.StartAsync();
        await Task.WhenAll(Enumerable.Range(0, 100).Select(async number =>
        {
            var client = await test.SignIn("device " + number);
            var expected = (await client.Profile()).gold;
            for (var i = 0; i < 6; i++)
            {
                expected += await PlayAndReport(client);
            }
            var after = await client.Profile();
            Assert.Equal((expected, 0), (after.gold, after.energy));
        }));
    }

    /// <summary>The server as its own program, killed while players write: what was answered is there, and nothing is half done.</summary>
    [Fact]
    public async Task A_kill_in_the_middle_of_writing_leaves_whole_requests()
    {
        var folder = Directory.CreateTempSubdirectory("ash-server-").FullName;
        try
        {
            var program = Path.Combine(AppContext.BaseDirectory, "AshBastion.Server.dll");
            using var process = Process.Start(new ProcessStartInfo("dotnet", [program, folder]) { RedirectStandardOutput = true })!;
            var line = await process.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken);
            var address = new Uri(line!.Split(' ').First(word => word.StartsWith("http")).TrimEnd(','));
            var keys = KeyFile.LoadOrCreate(folder);

            var answered = new (string Token, int Gold, int Runs)[8];
            var players = Enumerable.Range(0, answered.Length).Select(number => Task.Run(async () =>
            {
                var client = new TestClient(address, keys);
                answered[number] = (client.Token, (await client.LogIn("device " + number)).gold, 0);
                answered[number].Token = client.Token;
                try
                {
                    while (true)
                    {
                        answered[number].Gold += await PlayAndReport(client);
                        answered[number].Runs++;
                    }
                }
                catch (Exception error) when (error is HttpRequestException or IOException or Xunit.Sdk.XunitException)
                {
                    // The server is gone, or the energy.
                }
            })).ToList();
            while (answered.Sum(player => player.Runs) < 20 && !players.TrueForAll(player => player.IsCompleted))
            {
                await Task.Delay(1, TestContext.Current.CancellationToken);
            }
            process.Kill();
            await Task.WhenAll(players);
            await process.WaitForExitAsync(TestContext.Current.CancellationToken);

            await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
            foreach (var (token, gold, runs) in answered)
            {
                var player = await new TestClient(server.Address, server.Keys) { Token = token }.Profile();
                var results = player.dataStage.countWinLoseStages.Sum(stage => stage.loseTime);
                // One report at most was written without its answer getting out, and it was written whole.
                Assert.InRange(results, runs, runs + 1);
                Assert.Equal(results == runs ? gold : gold + 10, player.gold);
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }
}
