using AshBastion.Desktop;
using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

if (!MainWindow.HasDisplay)
{
    Console.Error.WriteLine("Ash Bastion needs a display to open its window.");
    return 1;
}
try
{
    using var window = new MainWindow(() =>
    {
        int battle = Array.IndexOf(args, "--battle");
        if (battle >= 0)
        {
            TestBattle.Open(args[(battle + 1)..]);
            return;
        }
        int gallery = Array.IndexOf(args, "--gallery");
        if (gallery >= 0)
        {
            Gallery.Open(args.ElementAtOrDefault(gallery + 1));
            return;
        }
        if (args.Contains("--battle"))
        {
            Trial.Configure(name => ConfigFiles.Find(name)!.Bytes);
            Trial.Open(args);
            return;
        }
        SceneObject title = Canvas.Make("Title").Object;
        title.Image("title/background", 540, 960);
        title.Image("title/logo", 540, 330);
    });
    window.Run();
    return 0;
}
catch (Exception e) when (!MainWindow.HasOpened)
{
    Console.Error.WriteLine($"Ash Bastion cannot open its window: {e.GetBaseException().Message.ReplaceLineEndings(" ")}");
    return 1;
}
