namespace AshBastion.Game;

/// <summary>Everything of the game that is found by name: managers, templates, scenes.</summary>
public static class GameStart
{
    /// <summary>Once, before the first scene.</summary>
    public static void Register()
    {
        Kit.Prepare();
        AddManager<GameDataManager>();
        AddManager<GameManager>();
        BootScene.Add();
        LobbyScene.Add();
        BattleScene.Add();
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
    }
}
