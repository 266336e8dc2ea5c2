namespace AshBastion.Game;

/// <summary>Everything of the game that is found by name: managers, templates, scenes.</summary>
public static class GameStart
{
    /// <summary>Once, before the first scene.</summary>
    public static void Register()
    {
        Kit.Prepare();
        Scenes.IsHidden = LoadingScenePanel.Covers;
        AddManager<GameDataManager>();
        BootScene.Add();
        LobbyScene.Add();
        BattleScene.Add();
        LocalizationSystem.Init();
    }

    /// <summary>
    /// Goes once through what the first scenes need, on other cores while the window opens: the art, the letters,
    /// and how the largest records are read.
    /// </summary>
    public static void WarmUp()
    {
        Task.Run(() =>
        {
            ArtLibrary.Find("title/logo")?.ToBytes(8, 8);
            Fonts.File(FontWeight.Black);
        });
        Task.Run(static () => Preferences.HasKey(""));
        Task.Run(() => SaveLoadLocalDataSystem.Read<SaveData>(SaveSystem.SavePath));
        Task.Run(() =>
        {
            Json.TryRead<StageDataResponse>(ConfigurationCache.Peek("stage"));
            Json.TryRead<SkillDataRespond>(ConfigurationCache.Peek("skill"));
            Json.TryRead<DataEnemyResponse>(ConfigurationCache.Peek("enemy"));
        });
    }

    static void AddManager<T>() where T : PersistentSingleton<T>, new() => Templates.Add("Managers/" + typeof(T).Name, o => o.Add<T>());

    /// <summary>What works for the whole run of the program beside the scenes. It asks the servers from its first moment on.</summary>
    public static void AddServices()
    {
        var services = new SceneObject("Services");
        services.KeepAcrossScenes();
        services.Add<IRVManager>();
        services.Add<PellowTracking>();
        services.Add<AnalyticsTracking>();
        services.Add<ABTestManager>();
        services.Add<GamePerformanceManager>();
        services.Add<AdsManager>();
        services.Add<IAPManager>();
    }
}
