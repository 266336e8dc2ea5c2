using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using AshBastion.Engine;
using AshBastion.Tests;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Xunit;
using Xunit.v3;

[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

// The log belongs to the test that wrote it, and is printed when that one fails.
[assembly: Xunit.CaptureConsole]

namespace AshBastion.Desktop.Tests;

/// <summary>
/// A real graphics device without a screen. There is one for all tests, on a thread of its own and never disposed,
/// because a second one in the same process crashes.
/// </summary>
sealed class Host : Microsoft.Xna.Framework.Game
{
    public const int Width = 540, Height = 960;

    static readonly BlockingCollection<Action<Host>> jobs = [];
    static readonly Lazy<Thread> thread = new(() =>
    {
        var thread = new Thread(() =>
        {
            var host = new Host();
            host.RunOneFrame();
            foreach (Action<Host> job in jobs.GetConsumingEnumerable())
            {
                job(host);
            }
        })
        { IsBackground = true };
        thread.Start();
        return thread;
    });

    RenderTarget2D target = null!;

    Host() => _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef };

    public Painter Painter { get; private set; } = null!;

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    [ModuleInitializer]
    internal static void Prepare()
    {
        if (OperatingSystem.IsLinux())
        {
            _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
            _ = setenv("ALSOFT_DRIVERS", "null", 1);
        }
    }

    protected override void LoadContent()
    {
        Painter = new Painter(GraphicsDevice);
        target = new RenderTarget2D(GraphicsDevice, Width, Height);
    }

    protected override void Draw(GameTime gameTime)
    {
    }

    /// <summary>Runs a test's drawing, with an empty world before and after.</summary>
    public static T Do<T>(Func<Host, T> test)
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "a Mac opens windows on a program's first thread only");
        Assert.SkipWhen(OperatingSystem.IsLinux() && !Unseen.Works, Unseen.Needs);
        _ = thread.Value;
        var result = new TaskCompletionSource<T>();
        jobs.Add(host =>
        {
            try
            {
                World.ThrowErrors = true;
                World.Reset();
                result.SetResult(test(host));
            }
            catch (Exception e)
            {
                result.SetException(e);
            }
            finally
            {
                World.Reset();
            }
        });
        return result.Task.GetAwaiter().GetResult();
    }

    /// <summary>The world and the screens as the window would show them.</summary>
    public Color[] Shot()
    {
        do
        {
            DrawOnly();
        }
        while (Atlas.Working > 0); // a slow machine may show some pictures a frame later
        DrawOnly();
        GraphicsDevice.SetRenderTarget(null);
        var pixels = new Color[Width * Height];
        target.GetData(pixels);
        return pixels;
    }

    public void DrawOnly()
    {
        GraphicsDevice.SetRenderTarget(target);
        Painter.DrawFrame(Color.Black);
    }
}
