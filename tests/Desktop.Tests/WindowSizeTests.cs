/*
 * Checks the window size chosen for a screen, and that a size left in full screen does not replace
 * the window's own.
 */
using AshBastion.Engine;
using AshBastion.Game;
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class WindowSizeTests
{
    [Fact]
    public void TheWindowSuitsItsScreenAndOpensAsItWasLeft()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash-window-").FullName;
        Assert.Equal((1632, 918), WindowSize.Choose(1920, 1080));
        Assert.Equal((612, 1088), WindowSize.Choose(720, 1280));
        WindowSize.Remember(false, false, 1500, 700);
        WindowSize.Remember(true, false, 1920, 1080);
        Assert.True(DeviceSettings.FullScreen.Value);
        Assert.Equal((1500, 700), WindowSize.Choose(1920, 1080));
        // 1500 is wider than 1366, so 85 % of the height counts: 650, and 1156 beside it.
        Assert.Equal((1156, 650), WindowSize.Choose(1366, 765)); // a smaller screen than then
    }
}
