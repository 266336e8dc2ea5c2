/*
 * Runs the built AshBastion.dll as a child process and judges it by its lines on standard error,
 * its exit code and the files it leaves. Start gives the process an offscreen video driver, a null
 * sound driver and the test's own temporary folder as its home. LineWith then reads until a wanted
 * text comes. xUnit makes a new instance for each test, so processes started in one test share a
 * folder and those of two tests do not.
 */
using System.Diagnostics;
using Xunit;

namespace AshBastion.Desktop.Tests;

/// <summary>Starts of the whole game, with what players' machines do to them.</summary>
public sealed class StartTests
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    readonly string folder = Directory.CreateTempSubdirectory("ash-start-").FullName;

    [Fact]
    public void AStartAfterAKillInTheMiddleOfOneReachesTheFirstBattle()
    {
        // At three moments of the first download.
        foreach (int files in new[] { 1, 8, 16 })
        {
            using Process killed = Start();
            var clock = Stopwatch.StartNew();
            // The number of JSON files tells how far the start has come. Files of a killed round
            // stay in the folder, so the next round begins with them.
            while (Directory.GetFiles(folder, "*.json").Length < files && clock.Elapsed < Patience)
            {
                Thread.Sleep(1);
            }
            killed.Kill();
            killed.WaitForExit();
        }
        using Process game = Start();
        Assert.Contains("first battle", LineWith(game, "start: "));
        game.Kill();
        game.WaitForExit();
        Assert.Empty(Directory.GetFiles(folder, "*.damaged"));
    }

    [Fact]
    public void ASecondStartSaysSoAndLeavesTheFirstAlone()
    {
        using Process first = Start();
        Assert.Contains("first battle", LineWith(first, "start: "));
        using Process second = Start();
        Assert.Contains("already running", LineWith(second, "Ash Bastion"));
        Assert.True(second.WaitForExit(Patience));
        Assert.Equal(1, second.ExitCode);
        Assert.False(first.HasExited);
        first.Kill();
        first.WaitForExit();
    }

    static string LineWith(Process game, string text)
    {
        // ReadLine blocks while the game is silent, so it runs in a task and Wait can give up
        // after Patience. If the stream ends first, the result is "", which fails the caller's
        // Contains.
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

    Process Start()
    {
        var info = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "AshBastion.dll")]) { RedirectStandardError = true };
        info.Environment.Remove("DISPLAY");
        info.Environment.Remove("WAYLAND_DISPLAY");
        info.Environment["SDL_VIDEODRIVER"] = "offscreen";
        info.Environment["ALSOFT_DRIVERS"] = "null";
        info.Environment["ASHBASTION_HOME"] = folder;
        return Process.Start(info)!;
    }
}
