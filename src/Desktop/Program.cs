using AshBastion.Desktop;
using AshBastion.Engine;
using AshBastion.Game;

StartTimes.Mark("program");
if (!MainWindow.HasDisplay)
{
    return EndUnseen();
}
Memory.TidyAfterLoading();
Action? tool = DeveloperTools.Find(args);
DeveloperTools.LendPilot(args);
Sentence problem = $"";
using var folder = tool is null ? DataFolderLock.Take(out problem) : null;
if (tool is null && folder is null)
{
    MessageBox.Show(problem);
    return 1;
}
AppDomain.CurrentDomain.UnhandledException += (_, e) =>
{
    CrashReport.Write((Exception)e.ExceptionObject);
    MessageBox.Show($"Ash Bastion had to stop because of an error. What happened is written in {CrashReport.Path}");
};
try
{
    await using var server = new LocalServer();
    if (tool is null)
    {
        GameSettings.Ready = server.Start();
        GameStart.WarmUp();
    }
    // What needs no window is done by other cores while the system opens it.
    var game = Task.Run(tool is null ? GameStart.Register : () => { });
    using var window = new MainWindow(() =>
    {
        StartTimes.Mark("window");
        game.GetAwaiter().GetResult();
        (tool ?? (() => Scenes.Load(SceneNames.Boot)))();
    })
    {
        Times = args.Contains("--frames") ? new FrameTimes() : null,
    };
    if (MainWindow.IsUnseen)
    {
        return EndUnseen();
    }
    Reminders.Start(window.BringForward);
    window.Run();
    return 0;
}
catch (Exception e) when (!MainWindow.HasOpened)
{
    // What the system says of missing graphics helps no player: on Windows it is "Object reference not set".
    CrashReport.Write(e);
    MessageBox.Show($"Ash Bastion cannot open its window. It needs OpenGL, which a new driver of the graphics card usually brings. What happened is written in {CrashReport.Path}");
    return 1;
}

static int EndUnseen()
{
    Log.Print("Ash Bastion needs a display to open its window.");
    return 1;
}
