using Microsoft.Xna.Framework.Input;
using System.Text.Json.Nodes;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class EquipmentScreenTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;
    static EquipmentPanel Screen => Lobby.equipmentPanel!;
    static LoginData Login => GameDataManager.LoginData;

    /// <summary>Items as "kind rarity super level id"; equal ones keep their order.</summary>
    [Theory]
    [InlineData(EquipmentPanelSortType.Rarity, "b c a d e")]
    [InlineData(EquipmentPanelSortType.Slot, "a e b c d")]
    [InlineData(EquipmentPanelSortType.Level, "d b c e a")]
    public void Items_are_sorted(EquipmentPanelSortType by, string order)
    {
        EquipmentData[] items =
        [
            new() { dataId = "a", equipmentType = EquipmentType.Weapon, currentRarity = Rarity.Better, currentLevel = 1, isSupper = true },
            new() { dataId = "b", equipmentType = EquipmentType.Armor, currentRarity = Rarity.Legend, currentLevel = 5 },
            new() { dataId = "c", equipmentType = EquipmentType.Armor, currentRarity = Rarity.Legend, currentLevel = 5 },
            new() { dataId = "d", equipmentType = EquipmentType.Shoes, currentRarity = Rarity.Good, currentLevel = 9 },
            new() { dataId = "e", equipmentType = EquipmentType.Weapon, currentRarity = Rarity.Normal, currentLevel = 4 },
        ];
        Assert.Equal(order, string.Join(' ', EquipmentPanel.Sorted(items, by).Select(item => item.dataId)));
    }

    [Theory]
    [InlineData(0, 184)]
    [InlineData(5, 184)]
    [InlineData(6, 393)]
    [InlineData(11, 602)]
    public void The_grid_is_as_high_as_its_rows(int count, float height) => Assert.Equal(height, EquipmentPanel.GridHeight(count));

    [Fact]
    public void An_open_item_is_there_again_in_a_window_of_the_other_shape()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-gear-").FullName, static past =>
            past["Gear"] = new JsonArray(new JsonObject { ["Id"] = "g0", ["Kind"] = 1110001, ["Rarity"] = 1, ["Level"] = 0 }));
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Equipment, 0f);
        WholeGame.Run(0.5f);
        Open(Screen.CellOf("g0")!);
        var tall = Lobby;
        Canvas.SetWindow(1920, 1080);
        WholeGame.Until(() => Lobby.Alive() && Lobby != tall && Lobby.equipmentLevelUpPopup is { Object.ActiveInHierarchy: true, _equipmentItem.Data.dataId: "g0" }, "the item");
    }

    /// <summary>At its last level the button that raised it goes; the one beside it takes the item off.</summary>
    [Fact]
    public void Who_levels_an_item_with_a_pad_goes_on_wearing_it()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-gear-").FullName, static past =>
        {
            past["Gear"] = new JsonArray(new JsonObject { ["Id"] = "g0", ["Kind"] = 1110002, ["Rarity"] = 1, ["Level"] = 8 });
            past["Worn"] = new JsonObject { ["Weapon"] = "g0" };
            past["Designs"] = new JsonObject { ["Weapon"] = 500 };
            past["FreeGold"] = 900_000;
        });
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Equipment, 0f);
        WholeGame.Run(0.5f);
        var slot = Screen.GetEquipedItemByType(EquipmentType.Weapon)!;
        Open(slot);
        WholeGame.Run(0.5f);
        var popup = Lobby.equipmentLevelUpPopup!;
        Focus.Show(popup.equipBtn);         // lies on the way
        Focus.Show(popup.levelUpBtn);
        for (int press = 0; press < 4; press++)
        {
            Input.Press(Buttons.A);
            WholeGame.Run(0.8f);
        }
        Assert.Equal((slot.Data?.maxLevel, "g0"), (slot.Data?.currentLevel, slot.Data?.dataId));
    }

    /// <summary>The first item of a new player's life: worn, levelled as far as the gold goes, felt in a battle, taken back, taken off.</summary>
    [Fact]
    public void An_item_is_worn_levelled_and_given_back()
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-gear-").FullName);
        WholeGame.UntilScene(SceneNames.Floors);
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilLobbyIsOpen();
        Lobby.uiTutorial!.Hide();
        Protocol_Set.Protocol_ShopBuy_Request<BuyPackDataResponse>(PackageType.SupplyCratePack, 2350001, new PriceData { priceType = CostType.Key, dataId = "2350001-1" },
            reply => GameDataManager.Instance!.ReloadLoginData(reply.data.userData), null);
        WholeGame.Until(() => Login.equipmentDataResponse.equipmentDatas.Count == 1, "an item");

        Screen.Show();
        WholeGame.Run(0.3f);
        var cell = Screen._equipmentItems[0];
        var item = cell.Data!;
        var (attack, hp) = (Screen.atkTxt.Text, Screen.hpTxt.Text);
        Open(cell);
        Lobby.equipmentLevelUpPopup!.equipBtn.Press();
        WholeGame.Until(() => BattleStats.Worn(Login.equipmentDataResponse)[(int)item.equipmentType] is not null, "the item in its slot");
        WholeGame.Run(0.3f);
        var slot = Screen.GetEquipedItemByType(item.equipmentType)!;
        Assert.Equal(item.dataId, slot.Data!.dataId);
        Assert.Empty(Screen.equipmentDatas);
        Assert.NotEqual((attack, hp), (Screen.atkTxt.Text, Screen.hpTxt.Text));

        // What is too dear never reaches the server.
        var (gold, designs) = (Login.gold, Designs(item.equipmentType));
        int level = 0;
        for (; EquipmentItem.CanLevelUp(slot.Data!); level++)
        {
            Open(slot);
            Lobby.equipmentLevelUpPopup.levelUpBtn.Press();
            WholeGame.Until(() => slot.Data!.currentLevel == level + 1, $"level {level + 1}");
        }
        Assert.True(level > 0 && Login.gold < gold && Designs(item.equipmentType) < designs);
        game.TakeRequests();
        Lobby.equipmentLevelUpPopup.levelUpBtn.Press();
        Assert.True(Lobby.equipmentLevelUpPopup.Object.ActiveInHierarchy);      // he clicks on: what he lacks now he has yet to see
        WholeGame.Run(1);
        Lobby.equipmentLevelUpPopup.levelUpBtn.Press();
        WholeGame.Run(0.5f);
        Assert.True(Lobby.shopInsufficientPopup!.Object.ActiveInHierarchy);
        Assert.DoesNotContain(game.TakeRequests(), path => path.EndsWith(Api.LevelUpEquipment, StringComparison.Ordinal));
        Assert.False(Lobby.equipmentLevelUpPopup.onChanged);        // or the next card sparkles for this item's levels

        Open(slot);
        Lobby.equipmentLevelUpPopup.downBtn.Press();
        WholeGame.Run(0.3f);
        Lobby.restoreEquipmentPopup!._levelDown.levelDownBtn.Press();
        WholeGame.Until(() => slot.Data!.currentLevel == 0, "the levels taken back");
        Assert.Equal((gold, designs), (Login.gold, Designs(item.equipmentType)));

        // The totals still run up to what the level has brought when the item leaves.
        Open(slot);
        Lobby.equipmentLevelUpPopup.levelUpBtn.Press();
        WholeGame.Until(() => slot.Data!.currentLevel == 1, "a level");
        Lobby.equipmentLevelUpPopup.equipBtn.Press();
        WholeGame.Until(() => slot.Data is null && Screen.equipmentDatas.Count == 1, "the item in the grid");
        WholeGame.Run(1);
        Assert.Equal((attack, hp), (Screen.atkTxt.Text, Screen.hpTxt.Text));
        Assert.All(BattleStats.Worn(Login.equipmentDataResponse), Assert.Null);

        // Of two equal items the one that rises takes the first cell; the popup stays with it.
        LoginData WithTwin(int level)
        {
            var login = Json.Copy(Login);
            var twin = Json.Copy(item);
            (twin.dataId, twin.currentLevel) = ("twin", level);
            login.equipmentDataResponse.equipmentDatas = [Json.Copy(item), twin];
            return login;
        }
        GameDataManager.Instance!.ReloadLoginData(WithTwin(item.currentLevel));
        Screen.OnLoadData(false);
        Open(Screen.CellOf("twin")!);
        Lobby.equipmentLevelUpPopup.OnRefreshItem(new LoginDataResponse { data = WithTwin(item.currentLevel + 1) });
        Assert.Equal("twin", Screen._equipmentItems[0].Data!.dataId);
        Lobby.equipmentLevelUpPopup.equipBtn.Press();
        Assert.Equal("twin", slot.Data!.dataId);
        WholeGame.Until(() => Http.Running == 0, "the last answer");
    }

    static int Designs(EquipmentType type) => GameDataManager.Instance!.GetResourceValueByType(ResourceType.Design, type);

    static void Open(EquipmentItem cell)
    {
        cell.OnShowPopup();
        WholeGame.Run(0.3f);
        Lobby.uiTutorial!.Hide();
    }
}
