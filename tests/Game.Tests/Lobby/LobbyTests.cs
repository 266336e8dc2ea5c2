using Xunit;

namespace AshBastion.Game.Tests;

public sealed class LobbyTests : WorldTest
{
    /// <summary>Step reached, chapter, survived, items owned, test group, monthly card reworked, and the step that comes next (0 = none).</summary>
    [Theory]
    [InlineData(3, 1000000, 0, 0, 1000, false, 4)]
    [InlineData(5, 1000000, 359, 0, 1000, false, 0)]
    [InlineData(5, 1000000, 360, 0, 1000, false, 8)]
    [InlineData(5, 1000000, 0, 0, 1001, false, 8)]
    [InlineData(9, 1000000, 0, 0, 1001, false, 0)]
    [InlineData(9, 1000000, 0, 1, 1001, false, 11)]
    [InlineData(14, 1000000, 0, 1, 1001, true, 15)]
    [InlineData(14, 1000000, 0, 1, 1001, false, 0)]
    [InlineData(14, 1000001, 0, 1, 1001, false, 16)]
    [InlineData(19, 1000001, 0, 1, 1001, true, 21)]
    [InlineData(19, 1000001, 0, 1, 1001, false, 20)]
    [InlineData(25, 1000001, 3, 1, 1001, false, 26)]
    [InlineData(29, 1000002, 0, 1, 1001, false, 0)]
    [InlineData(29, 1000002, 1, 1, 1001, false, 30)]
    [InlineData(31, 1000004, 400, 1, 1001, false, 0)]
    [InlineData(31, 1000004, 600, 1, 1001, false, 32)]
    [InlineData(32, 1000006, 0, 1, 1001, false, 33)]
    public void Progress_opens_the_next_lesson(int step, int chapter, float survived, int items, int group, bool card, int next)
    {
        GameDataManager.segmentID = group;
        GameDataManager.GameSegmentSetting.MonthlyCardRework = card;
        var login = new LoginData
        {
            dataStage = new DataStage { idStageCurrent = chapter, timeSurvived = survived },
            equipmentDataResponse = new EquipmentDataResponse { equipmentDatas = [.. Enumerable.Range(0, items).Select(_ => new EquipmentData())] },
        };
        Assert.Equal(next, TutorialRules.Next(step, login, isAtHome: true) ?? 0);
    }

    [Fact]
    public void Everything_worn_adds_up_for_the_battle()
    {
        GameDataManager.character = new Character { baseStats = new BaseStats { attack = 40, hp = 200 } };
        var login = new LoginData
        {
            evolve = new Evolve { bonusStatsData = [new() { value = 30 }, new() { value = 5 }] },
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipedData = new EquipedData { equipedWeapon = "a", equipedBelt = "gone" },
                equipmentDatas =
                [
                    new() { dataId = "a", baseDatas = [new() { type = StatType.BulletDamage, value = 12 }], effectBonus = [new() { value = 20 }, new() { value = 50 }] },
                    new() { dataId = "b", baseDatas = [new() { type = StatType.BulletDamage, value = 1000 }] },
                ],
                gadgetSlots = new GadgetSlots { attack_2 = "g" },
                gadgets = [new() { _id = "g", bonusAtk = 3 }],
            },
        };
        var stats = BattleStats.Build(login)!;
        Assert.Equal(72, stats[StatType.BulletDamage].Modify(0), 0.001f);
        Assert.Equal(230, stats[StatType.MaxHP].Modify(0), 0.001f);

        login.equipmentDataResponse.equipmentDatas[0].baseDatas = null!;
        Assert.Null(BattleStats.Build(login));
    }
}

/// <summary>The lobby in a bad network.</summary>
public sealed class LobbyInTroubleTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    [Fact]
    public void It_asks_six_times_and_then_the_player()
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-trouble-").FullName);
        WholeGame.UntilScene(BattleScene.Floors);
        TutorialManager.Instance!.TutorialStep = TutorialStep.UnlockStage2;
        game.Refused = Api.Profile;
        game.TakeRequests();
        Scenes.Load(LobbyScene.Name);
        WholeGame.UntilScene(LobbyScene.Name);
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the question");
        Assert.Equal(6, game.TakeRequests().Count(path => path == Api.Profile));
        Assert.True(Lobby.loadingScenePanel!.Object.ActiveInHierarchy);

        game.Refused = "";
        WholeGame.Run(0.5f);
        Input.Click(Lobby.networkErrorPanel!.retryBtn);
        WholeGame.UntilLobbyIsOpen();
        Assert.Single(game.TakeRequests(), Api.Profile);

        // Too little energy starts no battle, and asks the server nothing.
        GameDataManager.userEnergyData!.energy = 4;
        WholeGame.Until(() => Lobby.IsCloseAllPopup() || Close(), "a free screen");
        Input.Click(Lobby.modeSelectStartButton!);
        WholeGame.Run(0.5f);
        Assert.DoesNotContain(Api.PlayMainStage, game.TakeRequests());
        Assert.True(Header.Instance.energyPanel!.Object.ActiveInHierarchy);

        static bool Close()
        {
            Lobby.popupOpenning[^1].Hide();
            return false;
        }
    }
}
