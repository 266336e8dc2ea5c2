using AshBastion.Game;

namespace AshBastion.Desktop;

/// <summary>How large the window opens: as the player left it, and at first so that it suits the screen.</summary>
static class WindowSize
{
    const int Smallest = 320; // pixels

    /// <summary>What was left on a larger screen would not fit any more.</summary>
    public static (int Width, int Height) Choose(int screenWidth, int screenHeight)
    {
        int width = DeviceSettings.WindowWidth.Value, height = DeviceSettings.WindowHeight.Value;
        return width >= Smallest && height >= Smallest && width <= screenWidth && height <= screenHeight ? (width, height) : First(screenWidth, screenHeight);
    }

    /// <summary>16:9 on a screen that lies, 9:16 on one that stands, with room for the window's frame and the desktop's bars.</summary>
    static (int Width, int Height) First(int screenWidth, int screenHeight)
    {
        const float Wide = 0.95f, High = 0.85f;
        float shape = screenWidth > screenHeight ? 16 / 9f : 9 / 16f, height = Math.Min(screenHeight * High, screenWidth * Wide / shape);
        return ((int)(height * shape), (int)height);
    }

    public static void Remember(bool isFullScreen, bool isMaximised, int width, int height)
    {
        DeviceSettings.FullScreen.Value = isFullScreen;
        if (!isFullScreen)
        {
            DeviceSettings.Maximised.Value = isMaximised;
            (DeviceSettings.WindowWidth.Value, DeviceSettings.WindowHeight.Value) = (width, height);
        }
    }
}
