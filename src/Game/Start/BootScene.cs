using System.Collections;

namespace AshBastion.Game;

/// <summary>The first scene: the title picture, and below it how far the start is.</summary>
public static class BootScene
{
    /// <summary>The large ones, which take longest to draw.</summary>
    public static readonly string[] Pictures = ["title/background", "title/logo"];

    public static void Add() => Scenes.Add(SceneNames.Boot, Build);

    static void Build()
    {
        new SceneObject("Language").Add(new LanguageSetter());
        var canvas = Canvas.Make("Boot");
        canvas.Object.Add<LanguageSetter>();     // before the first text
        TitleSides.Build(canvas);
        canvas.Image("title/background", 540, 960);
        var logo = canvas.Image("title/logo", 540, 330);
        logo.Object.LocalScale = new Vector3(0.9f, 0.9f, 1);
        Tweens.Scale(logo.Object, Vector3.One, 0.6f).SetEase(Ease.OutBack).SetUnscaled();

        var fill = canvas.Bar("energy", 540, 1826, 860, 58);
        var percentage = canvas.Title("0%", 540, 1823, 300, 34);
        canvas.Caption(Texts.Say($"Version {Device.Version}"), 540, 1886, 400, 24).Colour(Kit.QuietText, 0.8f);

        var (monitor, console) = DeveloperOverlay.Make();
        // Off until its server is known.
        var o = new SceneObject("LoadDataController", active: false);
        o.Add(new LoadDataController
        {
            percentageText = percentage,
            percentagImageFill = fill,
            networkErrorPanel = canvas.Panel<NetworkErrorPanel>(),
            noInternetPopup = canvas.Panel<NoInternetPopup>(),
            PerformanceMonitorObject = monitor,
            LogConsoleObject = console,
        });
        canvas.Object.Add(new Opening { Loader = o });
        StartTimes.Mark("title");
    }

    /// <summary>The picture stands while the server beside the game is still starting.</summary>
    sealed class Opening : Component
    {
        public SceneObject Loader = null!;

        public override void OnStarted() => StartRoutine(Open());

        IEnumerator Open()
        {
            while (!GameSettings.Ready.IsCompleted)
            {
                yield return null;
            }
            if (GameSettings.Ready.Exception?.GetBaseException() is { } error)
            {
                Log.Error("The game server does not start", error);
                Loader.Get<LoadDataController>()!.networkErrorPanel.SetData(Texts.Say($"The game server does not start: {error.Message}"), NetworkPanelType.SHOW_INFO, App.Quit, null, null);
                yield break;
            }
            GameStart.AddServices();
            Loader.SetActive(true);
        }
    }
}
