using AshBastion.Desktop;
using AshBastion.Engine;

try
{
    using var window = new MainWindow(() =>
    {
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
