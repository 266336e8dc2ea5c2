using Microsoft.Xna.Framework.Input;
using System.Text.Json.Nodes;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Merging, tech parts and the patrol, pressed as a player presses them, against the real server.</summary>
public sealed class GearTests
{
    const int Whip = 1110002, Spring = 2161000;

    readonly string folder = Directory.CreateTempSubdirectory("ash-gear-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;
    static List<EquipmentData> Items => Login.equipmentDataResponse.equipmentDatas;

    WholeGame Start(Action<JsonObject> owns)
    {
        var game = WholeGame.After(folder, owns);
        WholeGame.Run(0.1f);        // with the half second for a screen enough for a lobby that just opened to hear clicks
        return game;
    }

    static JsonObject Item(string id, int kind, Rarity rarity, int level = 0) => new() { ["Id"] = id, ["Kind"] = kind, ["Rarity"] = (int)rarity, ["Level"] = level, ["Super"] = level > 0 };

    static void Tap(float x, float y, float wait = 0.6f)
    {
        Input.Click(x, y);
        WholeGame.Run(wait);
    }

    static void Battle()
    {
        Panel.Opened.Where(open => open is IFullScreen).ToList().ForEach(open => open.Hide());
        WholeGame.Run(0.1f);
        Lobby.modeSelectStartButton!.Press();
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(0.5f);
    }

    [Fact]
    public void Three_guns_become_a_better_one_that_goes_into_battle()
    {
        using var game = Start(player =>
        {
            player["Gear"] = new JsonArray(Item("a", Whip, Rarity.Normal), Item("b", Whip, Rarity.Normal, 3), Item("c", Whip, Rarity.Normal), Item("x", 2120000, Rarity.Good), Item("y", 1110001, Rarity.Normal));
            player["Worn"] = new JsonObject { ["Weapon"] = "a" };
        });
        int gold = Login.gold;
        Lobby.ShowpanelByType(ScreenType.Merge);
        WholeGame.Run(0.5f);
        game.TakeRequests();
        Tap(122, 738);      // the levelled one, which is super, comes first
        var preview = MergeRules.Preview(Items.Find(item => item.dataId == "b")!);
        Tap(122, 1342, 0.1f);
        Tap(122, 1342, 0.1f);       // once more: it lies in its slot already
        Assert.False(Lobby.mergePanel!.mergeBtn.Object.ActiveSelf);
        Tap(331, 1342);

        // Without an answer everything stays as it was.
        game.Refused = Api.MergeEquipment;
        Tap(618, 1816, 1);
        Assert.True(Lobby.networkErrorPanel!.Object.ActiveInHierarchy);
        Assert.Equal(5, Items.Count);
        Assert.False(Transaction.IsRunning);
        Lobby.networkErrorPanel.Hide();
        game.Refused = "";
        game.TakeRequests();

        Input.Click(618, 1816);
        World.Frame(1 / 60f);
        Tap(618, 1816, 1);      // an impatient player
        Assert.Single(game.TakeRequests(), Api.MergeEquipment);
        Assert.True(Lobby.mergeSuccessPanel!.Object.ActiveInHierarchy);

        var merged = Items.Find(item => item.dataId == "b")!;
        Assert.Equal(3, Items.Count);
        Assert.Equal((preview.currentRarity, preview.maxLevel, preview.baseDatas[0].value), (merged.currentRarity, merged.maxLevel, merged.baseDatas[0].value));
        Assert.Equal(Rarity.Good, merged.currentRarity);
        Assert.Equal(gold, Login.gold);
        Assert.Equal("b", Login.equipmentDataResponse.equipedData.equipedWeapon);       // one that he wore melted
        Assert.Equal(Whip, Loadout.GunSelection!.id);
        WholeGame.Run(2);
        Assert.True(Lobby.mergeSuccessPanel.Object.ActiveInHierarchy);      // he may still be reading
        WholeGame.Run(1.5f);
        Assert.False(Lobby.mergeSuccessPanel.Object.ActiveInHierarchy);
        Battle();
        Assert.Equal(Whip, Loadout.GunSelection!.id);
    }

    [Fact]
    public void After_a_failure_the_screens_show_what_the_server_holds()
    {
        using var game = Start(player =>
        {
            player["Gear"] = new JsonArray(Item("a", Whip, Rarity.Normal), Item("b", 1110001, Rarity.Good), Item("c", 2120000, Rarity.Good));
            (player["Worn"], player["FreeGold"], player["Designs"]) = (new JsonObject { ["Weapon"] = "a" }, 100_000, new JsonObject { ["Gloves"] = 50 });
        });
        Lobby.ShowpanelByType(ScreenType.Equipment);
        WholeGame.Run(0.5f);
        var screen = Lobby.equipmentPanel!;
        var card = Lobby.equipmentLevelUpPopup!;
        string? Worn() => screen.equipedItems[0].Data?.dataId;

        // It was refused after the slot had been drawn. What the player has opened meanwhile stays open.
        game.Refused = Api.EquipBySlot;
        game.TakeRequests();
        screen.CellOf("b")!.OnShowPopup();
        WholeGame.Run(0.3f);
        card.equipBtn.Press();
        WholeGame.Until(() => Worn() == "b", "the gun in its slot");
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the refusal");
        Lobby.networkErrorPanel!.Hide();
        screen.CellOf("c")!.OnShowPopup();
        WholeGame.Until(() => Worn() == "a", "the old gun");
        Assert.Equal(("c", true, Whip), (card._equipmentItem.Data!.dataId, card.Object.ActiveInHierarchy, Loadout.GunSelection!.id));
        WholeGame.Run(3);
        Assert.Single(game.TakeRequests(), Api.Profile);

        // It was done, but nobody heard of it.
        game.Lost = Api.LevelUpEquipment;
        WholeGame.Run(0.3f);
        card.levelUpBtn.Press();
        WholeGame.Until(() => Lobby.networkErrorPanel.Object.ActiveInHierarchy, "the failure");
        WholeGame.Until(() => card._equipmentItem.Data.currentLevel == 1, "the better item");
        WholeGame.Until(() => Header.Instance.goldTxt.Text == UtilityGame.ConvertKMT(Login.gold), "its price");
        Lobby.networkErrorPanel.Hide();
        card.levelUpBtn.Press();
        WholeGame.Until(() => card._equipmentItem.Data.currentLevel == 2, "the next level");
    }

    /// <summary>The grid moves on below it, as where a late payment brings a better one: the next item was put on, or lost its levels.</summary>
    [Fact]
    public void An_open_card_keeps_its_item_when_another_arrives()
    {
        using var game = Start(player =>
        {
            player["Gear"] = new JsonArray(Item("a", 1110001, Rarity.Good), Item("b", 2120000, Rarity.Normal), Item("g", Whip, Rarity.Normal));
            (player["Worn"], player["FreeGold"], player["Designs"]) = (new JsonObject(), 100_000, new JsonObject { ["Gloves"] = 50 });
        });
        Lobby.agenda!.Destroy();
        Lobby.ShowpanelByType(ScreenType.Equipment);
        WholeGame.Run(0.5f);
        var card = Lobby.equipmentLevelUpPopup!;
        int Level() => Items.Find(item => item.dataId == "b")!.currentLevel;
        void Open()
        {
            Lobby.equipmentPanel!.CellOf("b")!.OnShowPopup();
            WholeGame.Run(0.3f);
        }
        void Arrive(string id)
        {
            var better = GameHelper.Clone(Items.Find(static item => item.dataId == "a")!);
            (better.dataId, better.currentRarity) = (id, Rarity.Excellent);
            Items.Add(better);
            Lobby.showRewardItemsPanel!.SetData([new BaseRewardData { type = ResourceType.Gold, value = 1 }], "");
            Lobby.showRewardItemsPanel.Hide();
        }
        Open();
        card.levelUpBtn.Press();
        WholeGame.Until(() => Level() == 1, "a level");
        card.downBtn.Press();
        WholeGame.Run(0.3f);
        Arrive("c");
        Lobby.restoreEquipmentPopup!._levelDown.levelDownBtn.Press();
        WholeGame.Until(() => Level() == 0, "the level given back");
        WholeGame.Until(() => !card.Object.ActiveInHierarchy, "the way out");

        Open();
        Arrive("d");
        card.equipBtn.Press();
        WholeGame.Run(1);
        Assert.Equal(["b"], BattleStats.Worn(Login.equipmentDataResponse).Where(item => item is not null).Select(item => item!.dataId));

        // What made room is still on its way into the grid.
        foreach (string gun in (string[])["a", "g"])
        {
            WholeGame.Run(1);
            Lobby.equipmentPanel!.CellOf(gun)!.OnShowPopup();
            WholeGame.Run(0.3f);
            card.equipBtn.Press();
        }
        WholeGame.Run(0.2f);
        GameDataManager.LoginData = Json.Copy(Login);
        Arrive("e");
        WholeGame.Run(1);
        Assert.Equal("ae", string.Concat(Lobby.equipmentPanel!._equipmentItems.Select(static cell => cell.Data?.dataId).Order()));
    }

    /// <summary>The player's state was on its way, and did not know of it: the screen took it off again, on the server too.</summary>
    [Fact]
    public void What_is_put_on_while_a_late_battle_is_paid_stays_on()
    {
        using var game = Start(player => player["Gear"] = new JsonArray(Item("n", 2120000, Rarity.Normal)));
        game.Refused = Api.EndMainStage;
        Protocol_Set.Protocol_EndMainStage_Request(1, 900, 0, 0, [0, 0, 0], 100, GameDataManager.userEnergyData!.gameSessionID, _ => { });
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilLobbyIsOpen();
        Lobby.agenda!.Destroy();
        Lobby.ShowpanelByType(ScreenType.Equipment);
        WholeGame.Run(0.5f);
        Lobby.equipmentPanel!.CellOf("n")!.OnShowPopup();
        WholeGame.Run(0.3f);
        game.TakeRequests();
        (game.Refused, game.Slowness) = ("", TimeSpan.FromMilliseconds(80));
        WholeGame.Until(() => game.TakeRequests().Contains(Api.EndMainStage), "the report");
        WholeGame.Until(() => game.TakeRequests().Contains(Api.Profile), "the question what it has brought");
        Lobby.equipmentLevelUpPopup!.equipBtn.Press();
        WholeGame.Run(0.3f);
        Assert.Contains(Lobby.equipmentPanel.equipedItems, static slot => slot.Data?.dataId == "n");
    }

    [Fact]
    public void A_super_item_melts_only_when_the_player_says_so()
    {
        using var game = Start(player => player["Gear"] = new JsonArray(Item("a", Whip, Rarity.Normal, 1), Item("b", Whip, Rarity.Normal, 3), Item("c", Whip, Rarity.Normal)));
        Lobby.ShowpanelByType(ScreenType.Merge);
        WholeGame.Run(0.5f);
        Tap(122, 738);
        Tap(122, 1342);
        Tap(331, 1342);
        var screen = Lobby.mergePanel!;
        screen.mergeBtn.Press();
        WholeGame.Run(0.5f);
        Assert.True(screen._confirmMergePopup.Object.ActiveInHierarchy);
        Assert.Equal(3, Items.Count);
        game.Slowness = TimeSpan.FromSeconds(1);
        Input.Click(screen._confirmMergePopup._confirmButton);
        WholeGame.Run(0.5f);
        screen.OnCancel();      // with a key one can leave before the answer comes
        WholeGame.Until(() => Items.Count == 1, "the merge");
        Assert.False(screen.Object.ActiveInHierarchy);
        Assert.Equal((Rarity.Good, true), (Items[0].currentRarity, Items[0].isSupper));
    }

    /// <summary>In an upright window it went to the picture of what the merge brings, where a press does nothing.</summary>
    [Fact]
    public void With_a_pad_the_frame_goes_on_to_the_first_ingredient_also_where_that_is_a_material()
    {
        using var game = Start(player => (player["Gear"], player["Materials"]) = (new JsonArray(Item("a", Whip, Rarity.Excellent)), new JsonObject { ["2170040"] = 2 }));
        Lobby.ShowpanelByType(ScreenType.Merge);
        WholeGame.Run(0.5f);
        Press(Buttons.A, free: 1);      // only shows the frame
        Press(Buttons.A, free: 2);
        Press(Buttons.A, free: 1);
        Press(Buttons.DPadUp, free: 1);
        Press(Buttons.DPadRight, free: 1);
        Press(Buttons.A, free: 2);      // given back
        Press(Buttons.A, free: 1);      // and chosen again: the frame has not gone to the piece itself

        static void Press(Buttons button, int free)
        {
            Input.Press(button);
            WholeGame.Run(2);
            Assert.Equal(free, Lobby.mergePanel!.Object.GetInChildren<RecyclingList>()!.Object.GetAllInChildren<UnifyItem>().Count(cell => cell.State == UnifyItemState.Available));
        }
    }

    [Fact]
    public void With_a_pad_who_gives_a_piece_back_does_not_merge_all_with_the_next_press()
    {
        using var game = Start(player => player["Gear"] = new JsonArray(Item("a", Whip, Rarity.Normal), Item("b", Whip, Rarity.Normal), Item("c", Whip, Rarity.Normal)));
        Lobby.ShowpanelByType(ScreenType.Merge);
        WholeGame.Run(0.5f);
        Focus.Show(Lobby.mergePanel!.mergeAllBtn);      // he comes past it
        foreach (var press in (Buttons[])[Buttons.DPadUp, Buttons.A, Buttons.DPadUp, Buttons.A, Buttons.A])
        {
            Input.Press(press);
            WholeGame.Run(2);
        }
        Assert.Equal(3, Items.Count);
    }

    [Theory]
    [InlineData(Rarity.Excellent_1, null)]      // takes plain ones
    [InlineData(Rarity.Excellent_2, "2")]
    public void An_empty_slot_bears_the_rank_that_it_needs(Rarity rarity, string? rank)
    {
        using var game = Start(player => player["Gear"] = new JsonArray(Item("a", Whip, rarity), Item("b", Whip, rarity)));
        Lobby.ShowpanelByType(ScreenType.Merge);
        WholeGame.Run(0.5f);
        string? Wanted() => Lobby.mergePanel!.Object.GetAllInChildren<Label>().SingleOrDefault(label => label.Object is { ActiveInHierarchy: true, Parent.Name: "Wanted rank" })?.Text;
        Tap(122, 738);
        Assert.Equal(rank, Wanted());
        Tap(122, 1342);
        Assert.Null(Wanted());
    }

    [Fact]
    public void Tech_parts_wait_for_their_merge_in_the_order_in_which_they_are_owned()
    {
        Rarity[] owned = [Rarity.Normal, Rarity.Good, Rarity.Excellent, Rarity.Better, Rarity.Good, Rarity.Good];
        using var game = Start(player => player["Gadgets"] = new JsonArray([.. owned.Select((rarity, i) => new JsonObject { ["Id"] = $"{i}", ["Kind"] = Spring, ["Rarity"] = (int)rarity })]));
        var merge = Lobby.techPartPanel!.mergeGadgetPanel;
        Lobby.techPartPanel.Show();
        merge.ShowMergeGadgetPanel();
        WholeGame.Run(0.5f);
        Assert.Equal("01345", Listed());

        // After a failure the player's state comes anew, and the same part is another object there: it was its own ingredient.
        Login.equipmentDataResponse.gadgets = Json.Copy(Login.equipmentDataResponse.gadgets);
        Tap(122, 738, 1.5f);
        Assert.Equal("01345", Listed());
        Assert.Equal("0", Listed(UnifyItemState.Picked));
        Assert.Equal("1345", Listed(UnifyItemState.Locked));

        string Listed(UnifyItemState? state = null) => string.Concat(merge.Object.GetAllInChildren<ItemMergeGadget>()
            .Where(cell => cell.Object.ActiveInHierarchy && cell.Object.GetInParents<ListCell>().Alive() && (state ?? cell.State) == cell.State)
            .Select(cell => cell.GetInChildren<ItemTechPart>()!.thisGadget!._id));
    }

    /// <summary>The furnace takes the upper half of the list: the chosen part slid out of the lower one, and keys had to walk past all the locked ones to the button.</summary>
    [Fact]
    public void A_tech_part_that_is_chosen_far_down_stays_in_sight_and_the_button_lies_next_to_it()
    {
        using var game = Start(player => player["Gadgets"] = new JsonArray([.. Enumerable.Range(0, 60).Select(i => new JsonObject { ["Id"] = $"{i}", ["Kind"] = Spring, ["Rarity"] = (int)Rarity.Normal })]));
        var merge = Lobby.techPartPanel!.mergeGadgetPanel;
        Lobby.techPartPanel.Show();
        merge.ShowMergeGadgetPanel();
        WholeGame.Run(0.5f);
        Tap(122, 738 + 4 * 209, 1.5f);
        var list = merge.Object.GetInChildren<RecyclingList>()!;
        var chosen = list.Object.GetAllInChildren<ItemMergeGadget>().Single(cell => cell.State == UnifyItemState.Picked && cell.GetInChildren<ItemTechPart>()!.thisGadget!._id == "20");
        Assert.True(list.View.Element.Contains(chosen.Object.Position2));

        Focus.Show(chosen.GetInChildren<Button>()!);
        Input.Press(Keys.Down);
        WholeGame.Run(0.1f);
        Assert.Same(merge.mergeBtn, Focus.Current);

        float place = list.Offset;
        chosen.GetInChildren<Button>()!.Press();
        WholeGame.Run(0.5f);
        Assert.False(merge.mergeBtn.Object.ActiveSelf);
        Assert.Equal(place, list.Offset);
    }

    /// <summary>With each answer his parts come anew, without the marks of what can be merged. The button shone on and did nothing.</summary>
    [Fact]
    public void All_tech_parts_can_be_merged_after_a_refusal()
    {
        using var game = Start(player => player["Gadgets"] = new JsonArray([.. Enumerable.Range(0, 3).Select(i => new JsonObject { ["Id"] = $"g{i}", ["Kind"] = Spring, ["Rarity"] = (int)Rarity.Better })]));
        var merge = Lobby.techPartPanel!.mergeGadgetPanel;
        Lobby.techPartPanel.Show();
        merge.ShowMergeGadgetPanel();
        WholeGame.Run(0.5f);
        game.Refused = Api.MergeAllGadget;
        merge.mergeAllBtn.Press();
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the refusal");
        WholeGame.Run(1);
        game.Refused = "";
        merge.mergeAllBtn.Press();
        WholeGame.Until(() => Login.equipmentDataResponse.gadgets.Count == 1, "the merge");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]      // closing the rewards asks for the coupon, and the answer broke the celebration off
    public void A_patrol_fills_while_the_game_is_closed(bool hasCoupons)
    {
        using var game = Start(player => player["PatrolAt"] = WholeGame.Now.ToUnixTimeSeconds() - 3 * 86400);
        GameDataManager.GameSegmentSetting.CouponShop = hasCoupons;
        int gold = Login.gold;
        Lobby.mainGameUI!.patrolBtn!.Press();
        WholeGame.Until(() => Lobby.patrolPanel!.Object.ActiveInHierarchy, "the patrol");
        Assert.Equal("Max time reached", Lobby.patrolPanel!.timePatrolText.Text);
        WholeGame.Run(0.5f);
        Lobby.patrolPanel.claimBtn.Press();
        Lobby.patrolPanel.claimBtn.Press();
        WholeGame.Run(1);
        Assert.False(Lobby.networkErrorPanel!.Object.ActiveInHierarchy);        // a second claim would be refused
        Assert.Equal(gold + 24 * 3000, Login.gold);
        Assert.False(Lobby.patrolPanel.claimBtn.Interactable);

        // Level after level is celebrated, and the bar above shows what they have brought.
        Assert.True(Login.level > 2);
        Lobby.showRewardItemsPanel!.Hide();
        WholeGame.Until(() =>
        {
            Lobby.levelUpPanel!.Hide();
            return !Header.Instance.checkLevelUpFx;
        }, "the last level");
        Assert.Equal((Login.level, UtilityGame.ConvertKMT(Login.gem)), (PlayerDataPrefs.levelPlayer, Header.Instance.gemTxt.Text));
        Assert.Equal(Login.exp / GameDataManager.playerAccountLevelData!.config[Login.level - 1].exp_required, Header.Instance.fillLevel.FillAmount, 0.01f);
    }

    [Fact]
    public void A_claimed_patrol_is_empty_also_when_its_answer_got_lost_and_the_server_is_away_for_a_while()
    {
        using var game = Start(player => player["PatrolAt"] = WholeGame.Now.ToUnixTimeSeconds() - 3 * 86400);
        Lobby.mainGameUI!.patrolBtn!.Press();
        WholeGame.Until(() => Lobby.patrolPanel!.Object.ActiveInHierarchy, "the patrol");
        game.Lost = Api.OfflineEarning;
        Lobby.patrolPanel!.claimBtn.Press();
        Assert.True(SpinWait.SpinUntil(() => game.Lost.Length == 0, TimeSpan.FromSeconds(20)));
        game.Refused = Api.OfflineEarning;
        WholeGame.Run(2);
        game.Refused = "";
        WholeGame.Until(() => !Lobby.patrolPanel.claimBtn.Interactable, "the new patrol");
    }

    /// <summary>Pressed once more after a failure, the server gives the answer that got lost, with the player as he was then.</summary>
    [Fact]
    public void A_late_answer_takes_back_nothing_that_was_done_since()
    {
        using var game = Start(player => (player["Gear"], player["FreeGold"], player["Designs"]) = (new JsonArray(Item("a", Whip, Rarity.Normal)), 100_000, new JsonObject { ["Weapon"] = 50 }));
        Lobby.mainGameUI!.patrolBtn!.Press();
        WholeGame.Until(() => Lobby.patrolPanel!.Object.ActiveInHierarchy, "the patrol");
        void GoOut()
        {
            Lobby.patrolPanel!.popupQuickPatrol.LoadDataQuickEarnings();
            WholeGame.Run(0.5f);
            Lobby.patrolPanel.popupQuickPatrol.EnergyBtn.Press();
            WholeGame.Run(1.5f);
        }
        game.Lost = Api.QuickOfflineEarning;
        GoOut();
        Lobby.networkErrorPanel!.Hide();
        Protocol_Set.Protocol_LevelUpEquipment_Request("a", GameDataManager.Instance!.ReloadLoginData);
        WholeGame.Until(() => Items[0].currentLevel == 1, "the level");
        GoOut();
        Assert.Equal(1, Items[0].currentLevel);

        // Nor does it stand for what he chooses again.
        game.Lost = Api.EquipBySlot;
        foreach (string? gun in (string?[])["a", null, "a"])
        {
            Protocol_Set.Protocol_UpdateEquipedSlot_Request([gun], GameDataManager.Instance!.ReloadLoginData);
            WholeGame.Run(2);
        }
        Assert.Equal("a", Login.equipmentDataResponse.equipedData!.equipedWeapon);
    }

    [Fact]
    public void A_tech_part_is_worn_merged_and_felt()
    {
        using var game = Start(player => player["Gadgets"] = new JsonArray([.. Enumerable.Range(0, 3).Select(i => new JsonObject { ["Id"] = $"g{i}", ["Kind"] = Spring, ["Rarity"] = (int)Rarity.Better })]));
        float attack = BattleStats.Build(Login)![StatType.BulletDamage].Modify(0);
        var screen = Lobby.techPartPanel!;
        screen.Show();
        WholeGame.Run(0.5f);
        Input.PadConnected(true);
        screen.SlotEquip[0].Press();
        WholeGame.Run(0.3f);
        Input.Press(Buttons.A);       // a pad begins at the part, not at Close
        WholeGame.Until(() => screen.techPartEquipments[0] is not null, "the part in its slot");
        Input.PadConnected(false);
        Assert.Contains("Excellent", TechPartPanel.SpecialText(screen.techPartEquipments[0]!));

        screen.mergeBtn.Press();
        WholeGame.Run(0.5f);
        Tap(331, 738, 1.5f);        // the worn one melts, and what it becomes takes its slot
        Tap(618, 1816, 3);
        var part = Assert.Single(Login.equipmentDataResponse.gadgets);
        Assert.Equal(Rarity.Excellent, part.current_rarity);
        Input.Press(Keys.Enter);        // "Continue" is all there is to choose
        WholeGame.Run(0.5f);
        Assert.False(screen.mergeGadgetPanel.mergeGadgetSuccessPanel.Object.ActiveSelf);
        screen.mergeGadgetPanel.backBtn.Press();
        Assert.DoesNotContain("Upgrade", TechPartPanel.SpecialText(screen.techPartEquipments[0]!));
        Assert.True(BattleStats.Build(Login)![StatType.BulletDamage].Modify(0) > attack);
        Battle();
        Assert.Equal(Spring, Assert.Single(GameDataManager.GadgetEquip).itemID);
    }

    // ---- the rules ----

    static EquipmentData Own(string id, EquipmentType type, int kind, Rarity rarity) => new() { dataId = id, equipmentType = type, equipmentId = kind, currentRarity = rarity };

    /// <param name="owned">Type, kind and rarity of each item.</param>
    /// <param name="expected">The ids of those that can be merged, by their place.</param>
    [Theory]
    [InlineData("W1-1 W1-1 W1-1 W2-1 W2-1", 0, "012", true)]
    [InlineData("W1-2 W1-2", 0, "", false)]
    [InlineData("G1-4", 1, "0", false)]
    [InlineData("G1-4", 0, "", false)]
    [InlineData("W1-5 W2-5 W3-5", 0, "", false)]
    [InlineData("W1-5 W2-4 W3-4", 0, "012", false)]
    [InlineData("W1-6 W2-6", 0, "", false)]
    [InlineData("W1-10 W1-10 W1-11 W1-11 W1-11", 0, "01", false)]
    public void What_can_be_merged(string owned, int gloveMaterials, string expected, bool isForAll)
    {
        List<EquipmentData> items = [.. owned.Split(' ').Select((text, i) =>
            Own($"{i}", text[0] == 'W' ? EquipmentType.Weapon : EquipmentType.Gloves, text[1], (Rarity)int.Parse(text[3..])))];
        List<MaterialData> materials = [new() { type = EquipmentType.Gloves, rarity = Rarity.Excellent, quantity = gloveMaterials }];
        var found = MergeRules.MergeAble(items, materials, out bool all);
        Assert.Equal(expected, string.Concat(found.Select(item => item.dataId).Order()));
        Assert.Equal(isForAll, all);
    }

    [Fact]
    public void A_slot_takes_no_second_part_of_a_kind_but_another_copy()
    {
        static Gadget Part(string id, int kind, Rarity rarity) => new() { _id = id, itemID = kind, itemType = 1, current_rarity = rarity };
        Gadget worn = Part("worn", 1, Rarity.Good), copy = Part("copy", 1, Rarity.Good), better = Part("better", 1, Rarity.Epic), worse = Part("worse", 1, Rarity.Normal), other = Part("other", 2, Rarity.Normal);
        List<Gadget> owned = [worn, copy, worse, other, better];
        Assert.Equal([other], EquipGadgetPopup.Choices(owned, [worn, null], 1, null));
        var drawn = Part("worn", 1, Rarity.Good);       // each answer of the server brings the parts anew
        Assert.Equal([better, worn, worse, other], EquipGadgetPopup.Choices(owned, [drawn, null], 1, drawn));
    }
}
