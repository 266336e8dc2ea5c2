using System.Collections;

namespace AshBastion.Game;

/// <summary>The first scene: the title picture, and below it how far the start is.</summary>
public static class BootScene
{
    public const string Name = "Boot";

    public static void Add() => Scenes.Add(Name, Build);

    static void Build()
    {
        var canvas = Canvas.Make("Boot");
        canvas.Image("title/background", 540, 960);
        var logo = canvas.Image("title/logo", 540, 330);
        logo.Object.LocalScale = new Vector3(0.9f, 0.9f, 1);
        Tweens.Scale(logo.Object, Vector3.One, 0.6f).SetEase(Ease.OutBack).SetUnscaled();

        var bar = canvas.Group(540, 1700, 820, 120, "Progress");
        var fill = bar.Bar("energy", 410, 70, 820, 56);
        var percentage = bar.Title("0%", 410, 68, 300, 34);

        // Off until its server is known.
        var o = new SceneObject("LoadDataController", active: false);
        o.Add(new LoadDataController
        {
            percentageText = percentage,
            percentagImageFill = fill,
            networkErrorPanel = canvas.Panel<NetworkErrorPanel>(),
            noInternetPopup = canvas.Panel<NoInternetPopup>(),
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
                Loader.Get<LoadDataController>()!.networkErrorPanel.SetData($"The game server does not start: {error.Message}", NetworkPanelType.SHOW_INFO, App.Quit, null, null);
                yield break;
            }
            GameStart.AddServices();
            Loader.SetActive(true);
        }
    }
}
