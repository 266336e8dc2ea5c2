using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>A new player's first evening, against the real server.</summary>
public sealed class JourneyTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;
    static TutorialStep Step => TutorialManager.Instance!.TutorialStep;

    [Fact]
    public void A_new_player_fights_grows_and_finds_everything_again()
    {
        string folder = Directory.CreateTempSubdirectory("ash-journey-").FullName;
        using (var game = new WholeGame(folder))
        {
            WholeGame.UntilScene(BattleScene.Floors);
            WholeGame.Run(1);
            EndBattle(won: true);
            game.TakeRequests();
            WholeGame.UntilLobbyIsOpen();
            foreach (string r in game.TakeRequests()) Console.WriteLine(r);
            for (int i = 0; i < 25; i++)
            {
                WholeGame.Run(2.2f);
                Console.WriteLine($"{i} {Step} target {TutorialManager.Instance!.TargetStep} tab {Lobby.bottomTabGroup.GetCunrrentIndexTab()} open {string.Join(",", Lobby.popupOpenning.Select(p => p.GetType().Name))} req {string.Join(" ", game.TakeRequests())}");
                Follow();
            }
            Console.WriteLine(folder);
            var menu = Lobby.mainGameUI!.btnMenu!;
            var at = Canvas.FromWorld(menu.Element.WorldCentre);
            Console.WriteLine($"{at} {Canvas.ObjectAt(menu.Element.WorldCentre)} parent {Canvas.ObjectAt(menu.Element.WorldCentre)?.Parent} {menu.onClick.Count} {menu.IsInteractable}");
            Input.Click(at.X, at.Y);
            WholeGame.Run(1);
            Console.WriteLine(Lobby.settingPopup!.Object.ActiveInHierarchy);
            Console.WriteLine($"{Step} {Lobby.newFeaturePopup!.Object.ActiveInHierarchy} gold {Login.gold} {Login.equipmentDataResponse.equipmentDatas.Count}");
        }
    }

    static void Follow()
    {
        if (Lobby.popupOpenning.LastOrDefault(p => p is not UITutorial) is { } popup)
        {
            Input.Click(540, 1300);
        }
        else if (Lobby.uiTutorial!.Object.ActiveInHierarchy)
        {
            var p = Canvas.FromWorld(Lobby.uiTutorial.handImg.vfx.Object.Position2);
            Input.Click(p.X, p.Y);
        }
        else if (Lobby.bottomTabGroup.GetCunrrentIndexTab() != 2)
        {
            Input.Click(540, 1820);
        }
    }

    static void EndBattle(bool won)
    {
        bool done = false;
        TutorialManager.Instance!.OnCheckTutorial(TutorialStep.MoveTutorial);
        Console.WriteLine($"{Step} {GameController.instance.Alive()} {AIController.SharedInstance.Alive()}");
        TutorialManager.Instance!.OnCheckTutorial(TutorialStep.LootBioFuel);
        Protocol_Set.Protocol_EndMainStage_Request(won ? 1 : 0, 900, 100, 1, [0, 0, 0], 100, GameDataManager.userEnergyData!.gameSessionID, _ => done = true);
        WholeGame.Until(() => done, "the battle's report");
        Time.Scale = 1;
        Scenes.Load(LobbyScene.Name);
    }
}
