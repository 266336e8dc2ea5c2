using System.Diagnostics;
using AshBastion.Tests;
using Xunit;
using Xunit.v3;

// Each test waits for programs of its own.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.All)]

namespace AshBastion.Programs.Tests;

/// <summary>Starts of the real program, with what players' machines do to them.</summary>
public sealed class StartTests : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(4);    // seconds, but on a busy machine

    readonly string folder = Directory.CreateTempSubdirectory("ash-start-").FullName;
    readonly List<Process> started = [];

    /// <summary>Nobody else would end a game whose test has failed.</summary>
    public void Dispose()
    {
        foreach (Process game in started)
        {
            game.Kill();
            game.WaitForExit();
            game.Dispose();
        }
    }

    [Fact]
    public void AStartAfterAKillInTheMiddleOfOneReachesTheFirstBattle()
    {
        Assert.SkipUnless(Unseen.Works, Unseen.Needs);
        // At three moments of the first download.
        foreach (int files in new[] { 1, 8, 16 })
        {
            Process killed = Start();
            var clock = Stopwatch.StartNew();
            while (Directory.GetFiles(folder, "*.json").Length < files && clock.Elapsed < Patience)
            {
                Thread.Sleep(1);
            }
            killed.Kill();
            killed.WaitForExit();
        }
        Process game = Start();
        Assert.Contains("first battle", LineWith(game, "start: "));
        game.Kill();
        game.WaitForExit();
        Assert.Empty(Directory.GetFiles(folder, "*.damaged"));
    }

    [Fact]
    public void ASecondStartSaysSoAndLeavesTheFirstAlone()
    {
        Assert.SkipUnless(Unseen.Works, Unseen.Needs);
        Process first = Start();
        Assert.Contains("first battle", LineWith(first, "start: "));
        string elsewhere = Path.Combine(folder, "elsewhere");
        File.CreateSymbolicLink(Path.Combine(folder, "game.try"), elsewhere);
        Process second = Start();
        Assert.Contains("already running", LineWith(second, "Ash Bastion"));
        Assert.False(File.Exists(elsewhere));
        Assert.True(second.WaitForExit(Patience));
        Assert.Equal(1, second.ExitCode);
        Assert.False(first.HasExited);
    }

    [Fact]
    public void WithoutAPlaceForItsDataItSaysSo()
    {
        string file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        Assert.Contains("cannot write to its data folder", LineWith(Start(home: Path.Combine(file, "home")), "Ash Bastion"));
    }

    /// <param name="display">None, or one that lets nobody in.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(":4711")]
    public void WithoutADisplayItSaysSoInOneLine(string? display)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "other systems always have a display");
        Process game = Start(driver: null, display: display);
        string said = game.StandardError.ReadToEnd();
        Assert.True(game.WaitForExit(Patience));
        Assert.Equal(1, game.ExitCode);
        Assert.Single(said.Trim().Split('\n'));
    }

    [Fact]
    public void ASignalEndsItCleanly()
    {
        Assert.SkipUnless(Unseen.Works, Unseen.Needs);
        Process game = Start();
        Assert.Contains("first battle", LineWith(game, "start: "));
        using (Process kill = Process.Start("sh", ["-c", $"kill -TERM {game.Id}"]))
        {
            kill.WaitForExit();
        }
        Assert.True(game.WaitForExit(Patience), "it went on after the signal");
        Assert.Equal(0, game.ExitCode);
    }

    static string LineWith(Process game, string text)
    {
        var reading = Task.Run(() =>
        {
            while (game.StandardError.ReadLine() is { } line)
            {
                if (line.Contains(text))
                {
                    return line;
                }
            }
            return "";
        });
        Assert.True(reading.Wait(Patience), $"it never said \"{text}\"");
        return reading.Result;
    }

    Process Start(string? driver = "offscreen", string? home = null, string? display = null)
    {
        var info = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "AshBastion.dll")]) { RedirectStandardError = true };
        foreach (string name in new[] { "DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER" })
        {
            info.Environment.Remove(name);
        }
        if (driver is not null)
        {
            info.Environment["SDL_VIDEODRIVER"] = driver;
        }
        if (display is not null)
        {
            info.Environment["DISPLAY"] = display;
            info.Environment["XDG_RUNTIME_DIR"] = folder;       // a library says so where there is none
        }
        info.Environment["ALSOFT_DRIVERS"] = "null";
        info.Environment["ASHBASTION_HOME"] = home ?? folder;
        started.Add(Process.Start(info)!);
        return started[^1];
    }
}
