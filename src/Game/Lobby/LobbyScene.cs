namespace AshBastion.Game;

/// <summary>
/// The scene between the battles. The home screen and the other tabs' screens lie on one canvas below the bars; popups
/// lie above, in the order in which they are made here.
/// </summary>
public static class LobbyScene
{
    public const string Name = "TitleScreen";

    /// <summary>What the bars cover of a tab's screen, in canvas units from the top and from the bottom.</summary>
    public const float HeaderHeight = 150, TabsHeight = 184;

    public static void Add()
    {
        Templates.Add("Managers/TutorialManager", o => o.Add(new TutorialManager()));
        Scenes.Add(Name, Build);
    }

    static void Build()
    {
        var lobby = new TitleScreenController();
        var screens = Canvas.Make("Lobby", ScreenOrder.Screens);
        lobby.equipmentPanel = screens.Panel<EquipmentPanel>();
        lobby.talentPanel = screens.Panel<TalentPanel>();
        new SceneObject("Lobby").Add(lobby);
    }
}
