using System.Collections;

namespace AshBastion.Game;

/// <summary>The first scene: the title picture, and below it how far the start is.</summary>
public static class BootScene
{
    public static void Add() => Scenes.Add(SceneNames.Boot, Build);

    static void Build()
    {
        PrepareMusic();
        // The setter wakes only when the scene stands, and the dialogs get their words before that.
        LocalizationSystem.LoadChoice();
        new SceneObject("Language").Add(new LanguageSetter());
        // Before the picture: that one is in front of everything older.
        var picture = LoadingScenePanel.Instance;
        picture.ShowStart();
        var canvas = Canvas.Make("Boot", ScreenOrder.Loading, wide: true);

        var (monitor, console) = DeveloperOverlay.Make();
        // Off until its server is known.
        var o = new SceneObject("LoadDataController", active: false);
        o.Add(new LoadDataController
        {
            percentageText = picture.percentage,
            percentagImageFill = picture.bar,
            networkErrorPanel = canvas.Panel<NetworkErrorPanel>(),
            noInternetPopup = canvas.Panel<NoInternetPopup>(),
            PerformanceMonitorObject = monitor,
            LogConsoleObject = console,
        });
        canvas.Object.Add(new Opening { Loader = o });
        StartTimes.Mark("title");
    }

    /// <summary>
    /// The lobby's takes as long to make as the rest of the start; any earlier it would delay the window. The first start of
    /// all needs every core for its pictures, and leads into a battle.
    /// </summary>
    static void PrepareMusic()
    {
        if (PlayerDataPrefs.FirstTimeLoadSound != 0)
        {
            AudioLibrary.Find(nameof(SoundName.Lobby_BGM))?.Prepare();
        }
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
