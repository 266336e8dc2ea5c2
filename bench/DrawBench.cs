using System.Runtime.InteropServices;
using AshBastion.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

/// <summary>A graphics device without a screen, and what it costs to hand a frame's sprites to its driver.</summary>
sealed class DrawBench : Game
{
    const int Sprites = 3000;

    Painter painter = null!;
    RenderTarget2D? target;

    public static (int Width, int Height) Usual => (540, 960);

    /// <summary>Pixels of the picture that is drawn.</summary>
    public static (int Width, int Height) Size { get; set; } = Usual;

    public static Painter Painter => device.Value.painter;

    // Never disposed: the graphics library does not survive a second device in one process.
    DrawBench() => _ = new GraphicsDeviceManager(this) { GraphicsProfile = GraphicsProfile.HiDef };

    static readonly Lazy<DrawBench> device = new(() =>
    {
        if (OperatingSystem.IsLinux())
        {
            _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
        }
        var bench = new DrawBench();
        bench.RunOneFrame();
        return bench;
    });

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    public static void MeasureSprites()
    {
        new SceneObject("Camera").Add(new Camera());
        string[] pictures = ["figures/mobs/1210000", "figures/mobs/1210001", "pickups/xp_green", "pickups/xp_blue"];
        for (int i = 0; i < Sprites; i++)
        {
            var place = new Vector3(i % 50 * 0.3f - 7.5f, i / 50 * 0.3f - 9, 0);
            new SceneObject { Position = place, LocalScale = new Vector3(0.2f) }.Add(new SpriteRenderer(pictures[i % pictures.Length]));
        }
        do
        {
            World.Frame(1 / 60f);
            DrawFrame();
        }
        while (Atlas.Working > 0);
        EngineBench.Measure("3,000 sprites submitted", DrawFrame, 300);
        World.Reset();
    }

    protected override void LoadContent() => painter = new Painter(GraphicsDevice);

    protected override void Draw(GameTime gameTime)
    {
    }

    /// <summary>
    /// Waits for the picture, as a window does when it shows it. A processor that draws would fall behind otherwise, and
    /// the pictures that wait would take more and more memory.
    /// </summary>
    public static void Finish() => device.Value.GraphicsDevice.GetBackBufferData(new Rectangle(0, 0, 1, 1), pixel, 0, 1);

    static readonly Color[] pixel = new Color[1];

    /// <summary>Draws the world as it is.</summary>
    public static void DrawFrame()
    {
        var bench = device.Value;
        if (bench.target is null || (bench.target.Width, bench.target.Height) != Size)
        {
            bench.target?.Dispose();
            bench.target = new RenderTarget2D(bench.GraphicsDevice, Size.Width, Size.Height);
        }
        bench.GraphicsDevice.SetRenderTarget(bench.target);
        bench.painter.DrawFrame(Color.Black);
    }
}
