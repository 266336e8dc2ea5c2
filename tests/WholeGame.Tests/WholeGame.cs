using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;
using System.Text.Json.Nodes;
using AshBastion.Server;
using Microsoft.Data.Sqlite;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>The whole program without its window: the real server, the start, and every scene after it. Closing and opening again is a restart.</summary>
public sealed class WholeGame : IDisposable
{
    const float Frame = 1 / 60f;
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    readonly GameServer server;

    /// <summary>Every request since the last look, by its path.</summary>
    readonly ConcurrentQueue<string> requests = new();

    /// <summary>A picture, template or pool that is not there is none for a player, and a line in the log.</summary>
    readonly ConcurrentQueue<string> missing = new();

    public WholeGame(string folder, string profile = "standard")
    {
        Log.Written += NoteMissing;
        World.ThrowErrors = true;
        World.Reset();
        App.Reset();
        Clock.UtcNow = () => Now;
        DataFolder.Path = folder;
        server = GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(folder, "server"), RandomSeed = 1, Trouble = Note, Profile = profile, UtcNow = () => Now + Later }).Result;
        GameSettings.Use(server.Address, server.Keys);
        GameStart.Register();
        Scenes.Load(SceneNames.Boot);
    }

    static readonly Stopwatch sinceNoon = Stopwatch.StartNew();

    /// <summary>What time it is for game and server: the same day on each run, and no midnight comes between the beginner they share and a test.</summary>
    public static DateTimeOffset Now => new DateTimeOffset(2026, 3, 2, 12, 0, 0, TimeSpan.Zero) + sinceNoon.Elapsed;

    /// <summary>The data of somebody who has just begun, by profile: made once, then copied.</summary>
    static readonly Dictionary<string, string> beginners = [];

    /// <summary>The lobby of a player who is through the tutorial, and owns and has done what is said here.</summary>
    public static WholeGame After(string folder, Action<JsonObject> past, string profile = "standard")
    {
        if (!beginners.TryGetValue(profile, out string? beginner))
        {
            beginner = beginners[profile] = Directory.CreateTempSubdirectory("ash-beginner-").FullName;
            using var first = new WholeGame(beginner, profile);
            UntilScene(SceneNames.Floors);
        }
        foreach (string file in Directory.GetFiles(beginner, "*", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(folder, Path.GetRelativePath(beginner, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
        using (var store = new SqliteConnection($"Data Source={Path.Combine(folder, "server", "server.db")};Pooling=False"))
        {
            store.Open();
            using var read = store.CreateCommand();
            read.CommandText = "SELECT state FROM player";
            string state = Encoding.UTF8.GetString((byte[])read.ExecuteScalar()!);
            var player = JsonNode.Parse(state[..(state.LastIndexOf('}') + 1)])!.AsObject();
            player["Tutorial"] = (int)TutorialStep.TechPartEquip;
            past(player);
            using var write = store.CreateCommand();
            write.CommandText = "UPDATE player SET state = $state";
            write.Parameters.AddWithValue("$state", Encoding.UTF8.GetBytes(player.ToJsonString()));
            write.ExecuteNonQuery();
        }
        var game = new WholeGame(folder, profile);
        UntilLobbyIsOpen();
        if (Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy)
        {
            Lobby.loadStageProgressPopup.GiveUp();
        }
        return game;
    }

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>The server refuses this path.</summary>
    public string Refused { get; set; } = "";

    /// <summary>The server does what this path asks, but its next answer is lost.</summary>
    public string Lost { get; set; } = "";

    Trouble? Note(string path)
    {
        requests.Enqueue(path);
        if (path == Lost)
        {
            Lost = "";
            return new Trouble(CutOff: true);
        }
        return path == Refused ? new Trouble(Status: 503) : Slowness > TimeSpan.Zero ? new Trouble(Delay: Slowness) : null;
    }

    /// <summary>How long each answer of the server takes.</summary>
    public TimeSpan Slowness { get; set; }

    /// <summary>By how much the server's clock is ahead.</summary>
    public TimeSpan Later { get; set; }

    public List<string> TakeRequests()
    {
        var taken = requests.ToList();
        requests.Clear();
        return taken;
    }

    public static void Run(float seconds)
    {
        for (float t = 0; t < seconds; t += Frame)
        {
            Step();
        }
    }

    /// <summary>Runs until something holds; a minute of the game is enough for anything but a battle.</summary>
    public static void Until(Func<bool> condition, string what, float seconds = 60)
    {
        var clock = Stopwatch.StartNew();
        for (float t = 0; !condition(); t += Frame)
        {
            if (t >= seconds)
            {
                // The game's seconds fly; what a clock on the wall or another thread brings gets some real ones too.
                Assert.True(clock.Elapsed < Patience, "It never happened: " + what);
                Thread.Sleep(1);
            }
            Step();
        }
    }

    /// <summary>A frame. While an answer is awaited it takes as long as a real one.</summary>
    static void Step()
    {
        World.Frame(Frame);
        for (int i = 0; i < 16 && (Http.Running > 0 || MainThread.Working > 0); i++)
        {
            Thread.Sleep(1);
        }
    }

    public static void UntilScene(string name) => Until(() => Scenes.Active == name, name);

    /// <summary>The lobby with its loading picture away.</summary>
    public static void UntilLobbyIsOpen()
    {
        UntilScene(SceneNames.Lobby);
        Until(() => !Lobby.loadingScenePanel!.Object.ActiveInHierarchy, "the lobby");
    }

    /// <summary>Plays the battle that loads now, and goes home from its result.</summary>
    /// <param name="isOver">Ends it by the player's death; without it he cannot die, and wins.</param>
    /// <returns>With how much he went in.</returns>
    public static (float Hp, float Attack) Fight(string scene, Func<bool>? isOver = null)
    {
        UntilScene(scene);
        var battle = GameController.instance!;
        var health = battle.playerHealth;
        health.isInvincible.Flip();
        Pilot.TakeOver();
        var stats = AIController.SharedInstance!.Player.stats;
        var began = (stats[StatType.MaxHP].Modify(0), stats[StatType.BulletDamage].Modify(0));
        for (float t = 0; battle.CurrentState is not RunEndState; t += Frame)
        {
            Assert.True(t < 2400, "The battle does not end.");
            World.Frame(Frame);
            if (isOver?.Invoke() == true && !health.isDead)
            {
                health.isInvincible.UnFlip();
                health.HPChange(-1e9f);
            }
        }
        GoHome(battle);
        return began;
    }

    /// <summary>From the result of a battle to the next scene, without what a film would bring.</summary>
    public static void GoHome(GameController battle)
    {
        string scene = Scenes.Active;
        Button[] home = [battle.retryRunButton, battle.noThanksD, battle.retrySurvivalButton, battle.noThanksV];
        Until(() =>
        {
            if (battle.Alive() && battle.CurrentState is RunEndState && home.FirstOrDefault(b => b.IsInteractable && b.Object.ActiveInHierarchy) is { } button)
            {
                button.Press();
            }
            return Scenes.Active != scene;
        }, "the way home");
    }

    public void Dispose()
    {
        App.SendQuit();
        Reachability.Stop();
        World.Reset();
        App.Reset();
        server.DisposeAsync().AsTask().Wait();
        Log.Written -= NoteMissing;
        Assert.Empty(missing);
    }

    void NoteMissing(string level, string text)
    {
        // A campaign may name a template that the game does not know.
        if (text.StartsWith("There is no ", StringComparison.Ordinal) && !text.Contains("CRMAsset"))
        {
            missing.Enqueue(text);
        }
    }
}
