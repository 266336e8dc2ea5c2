/*
 * Runs the built AshBastion.dll in a process of its own and judges it by its exit code and error
 * output. Both tests go through Start, which gives the child a controlled environment, and both
 * run on Linux only.
 */
using System.Diagnostics;
using Xunit;

namespace AshBastion.Desktop.Tests;

/// <summary>Starts the real program, as a player's system does.</summary>
public sealed class ProgramTests
{
    [Fact]
    public async Task WithoutADisplayItSaysSoInOneLine()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "other systems always have a display");
        using Process game = Start(driver: null);
        // Read to the end before waiting for the exit: a child that fills the pipe would otherwise
        // block, and neither side would go on.
        string said = await game.StandardError.ReadToEndAsync(TestContext.Current.CancellationToken);
        await game.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.Equal(1, game.ExitCode);
        Assert.Single(said.Trim().Split('\n'));
    }

    [Fact]
    public async Task ASignalEndsItCleanly()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "signals are sent with kill");
        using Process game = Start("offscreen");
        // Gives the program time to start, so that the signal meets it running.
        await Task.Delay(4000, TestContext.Current.CancellationToken);
        Assert.False(game.HasExited, "it ended by itself");
        using (Process kill = Process.Start("kill", ["-TERM", game.Id.ToString()]))
        {
            await kill.WaitForExitAsync(TestContext.Current.CancellationToken);
        }
        Assert.True(game.WaitForExit(10_000), "it went on after the signal");
        Assert.Equal(0, game.ExitCode);
    }

    static Process Start(string? driver)
    {
        var info = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "AshBastion.dll")]) { RedirectStandardError = true };
        // Whatever display the tests themselves run on must not reach the child; without a driver
        // it then finds none.
        foreach (string name in new[] { "DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER" })
        {
            info.Environment.Remove(name);
        }
        if (driver is not null)
        {
            info.Environment["SDL_VIDEODRIVER"] = driver;
        }
        info.Environment["ALSOFT_DRIVERS"] = "null";
        // A new folder for each start, so no saved data of the user or of another run is read or
        // changed.
        info.Environment["XDG_DATA_HOME"] = Directory.CreateTempSubdirectory("ash-desktop-").FullName;
        Process game = Process.Start(info)!;
        return game;
    }
}
