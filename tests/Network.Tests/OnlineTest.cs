using System.Diagnostics;
using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>The game as a player starts it, with its real server over HTTP, but without a window.</summary>
public abstract class OnlineTest : IAsyncDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    readonly List<string> asked = [];
    GameServer? server;
    int port;

    protected OnlineTest()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-online-").FullName;
        World.ThrowErrors = true;
        GameRequest.Patience = TimeSpan.FromSeconds(20);
        Restart();
    }

    /// <summary>What goes wrong, by the path of a request.</summary>
    protected Func<string, Trouble?> Trouble { get; set; } = _ => null;

    /// <summary>Requests for configuration files since the last look. Counting begins anew.</summary>
    protected List<string> Downloads()
    {
        lock (asked)
        {
            var files = asked.Where(path => path.StartsWith(Api.GameConfig)).Select(path => path.Split('/')[4]).Order().ToList();
            asked.Clear();
            return files;
        }
    }

    protected int Asked(string path)
    {
        lock (asked)
        {
            return asked.Count(path.Equals);
        }
    }

    /// <summary>Ends the game's process, as far as a test can, and begins a new one on the same data.</summary>
    protected static void Restart()
    {
        Reachability.Stop();
        Reachability.Report(true);
        World.Reset();
        SelectedMap.Stage = null;
        GameStart.Register();
    }

    protected async Task StartServer()
    {
        server = await GameServer.StartAsync(new ServerOptions
        {
            DataFolder = DataFolder.File("server"),
            Port = port,
            Trouble = path =>
            {
                lock (asked)
                {
                    asked.Add(path);
                }
                return Trouble(path);
            },
        });
        port = server.Address.Port;
        GameSettings.Use(server.Address, server.Keys);
    }

    /// <summary>Signs the device in as somebody who has been in the lobby before.</summary>
    protected async Task MakePlayer(TutorialStep step = TutorialStep.LootBioFuel)
    {
        using var http = new HttpClient { BaseAddress = new Uri(GameSettings.Current.ServerURL) };
        async Task<LoginData> Post(string path, string body)
        {
            var reply = await http.PostAsync(path, new StringContent(body, System.Text.Encoding.UTF8, "application/json"));
            return Json.Read<LoginDataResponse>(await reply.EnsureSuccessStatusCode().Content.ReadAsStringAsync())!.data;
        }
        var player = await Post(Api.LoginTessel, $$"""{"device_id":"{{Device.UniqueIdentifier}}","version":"1.0.0"}""");
        http.DefaultRequestHeaders.Add("x-access-token", player.token);
        player.tutorialStep = step;
        await Post(Api.TutorialStep, Json.Write(player));
        Downloads();
    }

    protected async Task StopServer()
    {
        await server!.DisposeAsync();
        server = null;
    }

    /// <summary>From the first scene on, until something holds.</summary>
    protected static void StartGame(Func<bool>? until = null)
    {
        Scenes.Load(SceneNames.Boot);
        Wait("the lobby", until ?? (() => Scenes.Active == SceneNames.Lobby));
    }

    protected static void Wait(string what, Func<bool> until)
    {
        var clock = Stopwatch.StartNew();
        for (double last = 0; !until();)
        {
            Assert.True(clock.Elapsed < Patience, $"waited in vain for {what}");
            Thread.Sleep(3);
            double now = clock.Elapsed.TotalSeconds;
            World.Frame((float)Math.Min(now - last, 0.1));
            last = now;
        }
    }

    protected static void Play(float seconds)
    {
        var clock = Stopwatch.StartNew();
        Wait("the time to pass", () => clock.Elapsed.TotalSeconds > seconds);
    }

    protected static NetworkErrorPanel Dialog => Find.All<NetworkErrorPanel>().Single(panel => panel.active);

    protected static bool HasDialog => Find.All<NetworkErrorPanel>().Any(panel => panel.active);

    public async ValueTask DisposeAsync()
    {
        Reachability.Stop();
        Reachability.Report(true);
        World.Reset();
        if (server != null)
        {
            await server.DisposeAsync();
        }
        GC.SuppressFinalize(this);
    }
}
