using System.Text.Json.Nodes;
using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>The shop's screens with the real server.</summary>
public sealed class ShopTests
{
    readonly string folder = Directory.CreateTempSubdirectory("ash-shop-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;

    static void Press(Button button)
    {
        WholeGame.Until(() => button.IsInteractable, button.Object.Name);
        button.Press();
    }

    static void PressBuy()
    {
        WholeGame.Until(() => StoreWindow.IsOpen, "the till");
        Press(Find.All<StoreWindow>()[0].buyBtn);
        WholeGame.Until(() => !StoreWindow.IsOpen && !Transaction.IsRunning, "the grant");
        WholeGame.Run(0.5f);
        Lobby.showRewardItemsPanel!.Hide();
    }

    [Theory]
    [InlineData("cards")]
    [InlineData("popup")]
    [InlineData("result")]
    public void Full_energy_grows_again_with_the_super_card(string boughtOn)
    {
        using var game = WholeGame.After(folder, player => player["Energy"] = boughtOn == "result" ? 30 + ModeSelectState.Price : 30);
        WholeGame.Until(() => GameDataManager.MonthlyCard is not null, "the cards");
        Panel seller = boughtOn == "cards" ? Lobby.monthlyCardPanel! : Lobby.superMonthlyCardPopup!;
        if (boughtOn == "result")
        {
            Lobby.modeSelectStartButton!.Press();
            WholeGame.UntilScene(SceneNames.Floors);
            Pilot.TakeOver();
            WholeGame.Until(() =>
            {
                if (GameTimer.SharedInstance!.timer > 5 && GameController.instance!.playerHealth is { isDead: false } health)
                {
                    health.HPChange(-1e9f);
                }
                return GameController.instance!.CurrentState is RunEndState;
            }, "the result");
            seller = GameController.instance!.superMonthlyCardPopup!;
        }
        seller.Show();
        WholeGame.Run(0.5f);
        Press(seller.Object.GetAllInChildren<CardPlate>().Find(plate => plate.isSuper)!.buyBtn);
        WholeGame.Until(() => StoreWindow.IsOpen, "the till");
        Press(Find.All<StoreWindow>()[0].buyBtn);
        WholeGame.Until(() => GameDataManager.userEnergyData!.maxEnergy == 50, "the room for more");
        if (boughtOn == "result")
        {
            WholeGame.GoHome(GameController.instance!);
            WholeGame.UntilLobbyIsOpen();
        }
        WholeGame.Run(1);
        Assert.Equal("30/50", Header.Instance.energyText.Text);
        Assert.NotEmpty(Header.Instance.timeRestoreText.Text);
    }

    [Fact]
    public void The_tab_has_no_dot_while_every_gift_takes_its_time()
    {
        using var game = WholeGame.After(folder, player =>
        {
            long later = WholeGame.Now.ToUnixTimeSeconds() + 60;
            (player["Stage"], player["SilverKey"]) = (1000005, 0);
            player["UsedToday"] = new JsonObject { ["shop 2320001-0"] = 1, ["shop 2370001-0"] = 2 };
            player["Until"] = new JsonObject { ["free 2320002"] = later, ["free 2350001"] = later, ["free 2350002"] = later };
        });
        WholeGame.Until(() => Lobby.shopPanel!.shopDataResponse is not null, "the shop");
        Assert.Equal(NotificationType.None, Lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Shop).NotificationType);
    }

    /// <summary>In a wide window the shop has two columns, and which of them reaches lower depends on what the player has bought.</summary>
    [Theory]
    [InlineData(1000000, false)]
    [InlineData(1000000, true)]
    [InlineData(1000001, false)]
    [InlineData(1000001, true)]
    [InlineData(1000006, true)]
    public void Whoever_lacks_something_is_led_to_where_it_is_sold(int stage, bool isWide)
    {
        using var game = WholeGame.After(folder, player =>
            (player["Stage"], player["StageSelected"], player["PurchaseCount"], player["Used"]) = (stage, stage, 1, new JsonObject { ["first purchase gift"] = 1 }));
        if (isWide)
        {
            var tall = Lobby;
            Canvas.SetWindow(1920, 1080);
            WholeGame.Until(() => Lobby.Alive() && !ReferenceEquals(Lobby, tall), "the wide lobby");
            WholeGame.UntilLobbyIsOpen();
        }
        Lobby.agenda!.Destroy();
        WholeGame.Until(() => Lobby.shopPanel!.shopDataResponse is not null, "the shop");
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());

        var offer = Lobby.shopInsufficientPopup!;
        (string Way, Action Go, ResourceType Wanted)[] ways =
        [
            ("+", Header.Instance.ShowShopGem, ResourceType.Gem), ("+", Header.Instance.ShowShopGold, ResourceType.Gold),
            ("Buy", () => Lack(ResourceType.Gem), ResourceType.Gem), ("Buy", () => Lack(ResourceType.Gold), ResourceType.Gold), ("Buy", () => Lack(ResourceType.Design), ResourceType.Design),
        ];
        foreach (var (way, go, wanted) in ways)
        {
            Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
            WholeGame.Run(0.5f);
            go();
            if (wanted == ResourceType.Design && stage == 1000000)
            {
                Assert.False(offer.goNowBtn.Object.ActiveSelf, "The shop of the day, which sells them, opens with the second chapter.");
                continue;
            }
            WholeGame.Run(1);
            List<ShopItem> sold = wanted == ResourceType.Design ? [.. Items<DailyShopItem>()] : [.. Items<ResourcesItem>()];
            sold = sold.FindAll(item => item.Object.ActiveInHierarchy && item.data.rewards[0].type == wanted);
            int seen = sold.Count(item => Canvas.ObjectAt(item._button.Object.TransformPoint(item._button.Element.Centre + new Vector2(0, item._button.Element.Height * 0.4f)))?.GetInParents<ShopItem>() == item);
            Assert.True(seen > 0 && seen == sold.Count, $"{way} {wanted}: {seen} of {sold.Count} are to be seen.");
        }

        void Lack(ResourceType type)
        {
            offer.SetData(new ResourceData { type = type, value = 1_000_000 });
            WholeGame.Run(0.3f);
            if (offer.goNowBtn.Object.ActiveSelf)
            {
                Press(offer.goNowBtn);
            }
        }
    }

    [Fact]
    public void Keys_and_gems_that_come_while_the_shop_is_open_are_seen_at_once()
    {
        using var game = WholeGame.After(folder, player => (player["Stage"], player["SilverKey"], player["FreeGem"]) = (1000005, 0, 0));
        Lobby.ShowpanelByType(ScreenType.Shop);
        WholeGame.Run(1);
        Assert.Contains(Prices(), price => price.StartsWith("<color=red>", StringComparison.Ordinal));
        var richer = GameHelper.Clone(Login);
        (richer.silverKey, richer.sKey, richer.gem) = (2, 3, 9000);
        Lobby.Receive(richer, [], "Gift");
        Assert.Superset(new HashSet<string> { "2/1", "3/1", "3/10" }, Prices());
        Assert.DoesNotContain(Prices(), price => price.StartsWith("<color=red>", StringComparison.Ordinal));

        static HashSet<string> Prices() => Lobby.shopPanel!.Object.GetAllInChildren<ShopPriceValue>().Select(price => price.value.Text).ToHashSet();
    }

    [Fact]
    public void A_purchase_opens_the_gift_and_a_card_gives_its_gems_once_a_day()
    {
        using var game = new WholeGame(folder);
        WholeGame.Until(() => Scenes.Active == SceneNames.Floors, "the first battle");
        WholeGame.Fight(SceneNames.Floors, () => GameTimer.SharedInstance!.timer > 5);
        WholeGame.UntilLobbyIsOpen();

        Lobby.shopInsufficientPopup!.SetData(CostType.Gem, Login.gem + 50);
        Assert.Contains("50", Lobby.shopInsufficientPopup.insufficientTxt.Text);
        LocalizationSystem.language = LocalizationSystem.Language.German;
        Lobby.shopInsufficientPopup.SetData(CostType.Gold, Login.gold + 5950);
        LocalizationSystem.language = LocalizationSystem.Language.English;
        Assert.Equal("Zu wenig Gold", Lobby.shopInsufficientPopup.nameTxt.Text);
        Assert.Contains("5.950", Lobby.shopInsufficientPopup.insufficientTxt.Text);
        Lobby.shopInsufficientPopup.Hide();

        Lobby.mainGameUI!.ShowMonthlyCardPanel();
        WholeGame.Until(() => Lobby.monthlyCardPanel!.Object.ActiveInHierarchy, "the cards");
        var card = Lobby.monthlyCardPanel!.Object.GetAllInChildren<CardPlate>().Find(plate => !plate.isSuper)!;
        Press(card.buyBtn);
        PressBuy();
        Assert.Equal(1, Login.purchaseCount);
        Assert.Contains("30", card.timeleft.Text);
        int gems = Login.gem;
        Press(card.claimBtn);
        WholeGame.Until(() => card.claimed.ActiveSelf, "the gems of the day");
        WholeGame.Run(0.5f);
        Assert.Equal(gems + 60, Login.gem);
        Assert.False(card.claimBtn.Object.ActiveSelf);
        Lobby.monthlyCardPanel.Hide();

        Lobby.firstPurchaseGiftPanel!.Show();
        WholeGame.Run(0.3f);
        Press(Lobby.firstPurchaseGiftPanel.claimBtn);
        WholeGame.Until(() => !Lobby.firstPurchaseGiftPanel.Object.ActiveInHierarchy, "the gift", 20);
        Assert.Equal(gems + 60 + 200, Login.gem);

        Lobby.mainGameUI.ShowMonthlyCardPanel();
        WholeGame.Until(() => card.claimed.ActiveInHierarchy, "the cards again");
        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(-3) - WholeGame.Now.DateTime;
        Lobby.shopPanel!.OnLoadShop();      // any answer tells what time it is
        WholeGame.Until(() => card.claimBtn.Object.ActiveSelf, "the gems of the next day", 900);
    }

    [Fact]
    public void Gear_in_a_chest_shows_its_card_before_it_is_chosen()
    {
        const int GearChest = 2410002;
        using var game = WholeGame.After(folder, player => player["Bag"] = new System.Text.Json.Nodes.JsonObject { [$"{GearChest}"] = 1 });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        var (bag, chest, card) = (Lobby.myBagPopup!, Lobby.choiceChestPopup!, Lobby.eqptInforPopup!);
        bag.Show();
        WholeGame.Until(() => bag.items.Count > 0, "the bag");
        WholeGame.Run(0.3f);
        Press(bag.items[0]._button);
        WholeGame.Until(() => chest.Object.ActiveInHierarchy, "the choice");
        WholeGame.Run(0.3f);

        Press(chest.items[0].item._button);
        WholeGame.Run(0.3f);
        Assert.True(card.Object.ActiveInHierarchy && !card.equipBtn.Object.ActiveSelf);
        string promised = card.mainStatTxt.Text;
        Press(card.closeButton!);

        Press(chest.items[0].add);
        Press(chest.useButton);
        WholeGame.Until(() => !chest.Object.ActiveInHierarchy, "the gear");
        Assert.Equal(promised, $"+{Login.equipmentDataResponse.equipmentDatas.MaxBy(item => item.currentRarity)!.baseDatas[0].value}");
    }

    [Fact]
    public void A_chest_among_rewards_tells_what_it_is_in_front_of_them()
    {
        using var game = WholeGame.After(folder, _ => { });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        var rewards = Lobby.showRewardItemsPanel!;
        rewards.SetData([new() { type = ResourceType.Equipment, itemType = EquipmentType.Choice, itemId = 2410002, currentRarity = Rarity.Excellent, value = 1, name = "Gear Chest" }], "");
        WholeGame.Run(0.5f);
        Press(rewards._items[0]._button);
        WholeGame.Run(0.3f);
        Assert.True(Lobby.blockInfo!.Object.ActiveInHierarchy);
        Assert.Equal("Gear Chest", Lobby.blockInfo.itemName.Text);
    }

    [Fact]
    public void More_rewards_than_a_screen_holds_are_all_seen()
    {
        using var game = WholeGame.After(folder, _ => { });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        var rewards = Lobby.showRewardItemsPanel!;
        rewards.SetData([.. Enumerable.Range(0, 33).Select(static _ => new BaseRewardData { type = ResourceType.Gem, value = 1 })], "");
        WholeGame.Run(5);
        var last = rewards._items[32].Object;
        Assert.Same(rewards._items[32], Canvas.ObjectAt(last.Position2)?.GetInParents<BasicItem>());
        Input.Click(1040, Canvas.FromWorld(last.Position2).Y);       // beside the last row
        WholeGame.Run(0.5f);
        Assert.False(rewards.Object.ActiveInHierarchy);
    }

    /// <summary>A film is long enough to change to the full screen, and so is what some screens show before they pay.</summary>
    [Theory]
    [InlineData("crate")]
    [InlineData("discount")]
    [InlineData("goodies")]
    [InlineData("goodies", true)]
    public void What_a_film_pays_is_seen_in_a_lobby_built_anew_meanwhile(string sold, bool isAnswered = false)
    {
        const long Week = 604800;
        using var game = WholeGame.After(folder, player =>
        {
            player["Stage"] = 1000005;
            player["Used"] = new System.Text.Json.Nodes.JsonObject { ["goodies"] = 1 };      // the next one is for a film
            player["Until"] = new System.Text.Json.Nodes.JsonObject { ["goodies"] = (WholeGame.Now.ToUnixTimeSeconds() / Week + 1) * Week };
        });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Func<Button?> film;
        switch (sold)
        {
            case "crate":
                Lobby.ShowpanelByType(ScreenType.Shop);
                film = () => Find.All<SupplyCrateItem>().FirstOrDefault()?.adsBtn;
                break;
            case "discount":
                Lobby.mainGameUI!.ShowDailyDiscountPanel();
                film = () => Find.All<PackDiscountUIController>().FirstOrDefault(row => row.packData.packPrice.priceType == CostType.Ads)?.buyBtn;
                break;
            default:
                Lobby.endlessGoodiesPopup!.LookAgain();
                WholeGame.Until(() => Lobby.endlessGoodiesPopup.expiry > 0, "the goodies");
                Lobby.endlessGoodiesPopup.Show();
                film = () => Find.All<EndlessGoodiesItem>()[0].buyBtn;
                break;
        }
        WholeGame.Until(() => film() is { IsInteractable: true } && AdsManager.instance!.IsReady, "a film");
        WholeGame.Run(0.5f);
        film()!.Press();
        WholeGame.Until(() => !isAnswered || !Transaction.IsRunning, "the answer");
        WholeGame.Run(0.05f);
        var left = Lobby;
        Canvas.SetWindow(1920, 1080);
        WholeGame.Until(() => TitleScreenController.instance.Alive() && Lobby != left, "the wide lobby");
        Lobby.agenda!.Destroy();
        WholeGame.Until(() => ((Panel)(sold == "crate" ? Lobby.shopOpenPackPanel! : Lobby.showRewardItemsPanel!)).Object.ActiveInHierarchy, "what it paid");
        if (sold == "crate")
        {
            var crate = Lobby.shopOpenPackPanel!;
            WholeGame.Until(() => crate.item.Object.ActiveInHierarchy, "what was in it");
            WholeGame.Run(0.5f);
            Assert.Equal(crate.tapToContinueBtn.Object, Canvas.ObjectAt(crate.item._button.Element.WorldCentre));      // "Click anywhere", also on the item
        }
    }

    /// <summary>"Continue" rests until the next thing is out. The focus went to "Skip" meanwhile, from where no arrow led back, and A took all ten away unseen.</summary>
    /// <param name="opened">Crates since the last S grade; every fiftieth has one.</param>
    /// <param name="early">Presses while that comes up, which takes three seconds.</param>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(45, 2)]
    public void With_a_pad_ten_things_come_out_of_their_crate_one_after_the_other(int opened, int early)
    {
        using var game = WholeGame.After(folder, player =>
        {
            (player["FreeGem"], player["Stage"]) = (9000, 1000005);
            player["Used"] = new System.Text.Json.Nodes.JsonObject { ["down 2340001"] = opened };
        });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Shop, 1f);
        WholeGame.Until(() => Items<SuppliesItem>().Exists(item => item.data is not null), "the shop");
        WholeGame.Run(1);
        Input.PadConnected(true);
        Focus.Show(Items<SuppliesItem>().Find(item => item.data.price[1].priceType == CostType.Gem)!.x10Btn);
        WholeGame.Run(0.5f);
        int presses = 0;
        for (; !Lobby.shopPackReceivedPanel!.Object.ActiveInHierarchy; presses++)
        {
            Input.Press(Microsoft.Xna.Framework.Input.Buttons.A);
            WholeGame.Run(1.2f);
        }
        Assert.Equal(1 + 10 + early, presses);
        Input.Press(Microsoft.Xna.Framework.Input.Buttons.A);
        WholeGame.Run(0.1f);
        Assert.False(Lobby.shopPackReceivedPanel.Object.ActiveInHierarchy);
    }

    [Fact]
    public void A_pad_that_turns_to_the_last_offer_is_left_with_the_way_back()
    {
        using var game = WholeGame.After(folder, player => player["Stage"] = 1000003);
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Shop, 1f);
        var offers = Lobby.shopPanel!.ChapterPack;
        WholeGame.Until(() => offers.cards.Count > 1, "the offers");
        WholeGame.Run(1);
        Input.PadConnected(true);
        foreach (var (arrow, back) in ((Button, Button)[])[(offers.leftBtn, offers.rightBtn), (offers.rightBtn, offers.leftBtn)])
        {
            offers.CurrentItem = arrow == offers.leftBtn ? 1 : offers.cards.Count - 2;
            Focus.Show(arrow);
            WholeGame.Run(0.5f);
            Input.Press(Microsoft.Xna.Framework.Input.Buttons.A);
            WholeGame.Run(1);
            Assert.Same(back, Focus.Current);
            Assert.True(Focus.IsSeen(back));
        }
    }

    static List<T> Items<T>() where T : ShopItem => Lobby.shopPanel!.Object.GetAllInChildren<T>(includeInactive: true).ToList();

    [Fact]
    public void At_midnight_the_open_shop_sells_the_new_day()
    {
        using var game = WholeGame.After(folder, player =>
        {
            (player["Stage"], player["StageSelected"], player["StageRewarded"]) = (1000004, 1000004, 1000004);
            (player["FreeGold"], player["FreeGem"], player["OpenRun"]) = (90000, 9000, "");
        });
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Shop, 1f);
        WholeGame.Until(() => Lobby.shopPanel!.shopDataResponse is not null && Items<DailyShopItem>().Count > 3, "the shop");
        Login.skipADS = true;       // films are over at once

        var pocketMoney = Items<DailyShopItem>()[0];
        Press(pocketMoney._button);
        WholeGame.Until(() => pocketMoney.priceData is null && !Transaction.IsRunning, "a gift of the shop");
        Lobby.showRewardItemsPanel!.Hide();
        var designs = Items<DailyShopItem>()[2];
        Focus.Show(designs._button);
        WholeGame.Run(0.5f);
        foreach (bool opens in (bool[])[true, false])
        {
            Input.Press(Keys.Enter);        // one press more than needed closes the card, and buys nothing
            WholeGame.Run(0.8f);
            Assert.Equal(opens, Lobby.shopDailyConfirmPopup!.Object.ActiveInHierarchy);
        }
        Assert.NotNull(designs.priceData);
        Press(designs._button);
        WholeGame.Run(0.5f);
        Input.Press(Keys.Down);
        WholeGame.Run(0.2f);
        Input.Press(Keys.Enter);
        WholeGame.Until(() => designs.priceData is null && !Transaction.IsRunning, "designs for gold");
        Lobby.showRewardItemsPanel!.Hide();
        int gold = Login.gold;
        designs.OnBuyPack();
        WholeGame.Run(0.3f);
        Assert.False(Lobby.shopDailyConfirmPopup!.Object.ActiveInHierarchy, "It was sold already.");

        var gear = Items<DailyShopItem>()[5];
        string yesterday = gear.packName.Text;
        Press(gear._button);
        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(-3) - WholeGame.Now.DateTime;
        Lobby.shopPanel!.OnLoadShop();      // any answer tells what time it is
        WholeGame.Until(() => pocketMoney.priceData is not null && designs.priceData is not null, "the new day", 900);

        // The card of yesterday's gear is still open: it buys nothing else in its name.
        Assert.NotEqual(yesterday, gear.packName.Text);
        Assert.Equal(yesterday, Lobby.shopDailyConfirmPopup.itemNameTxt.Text);
        int gems = Login.gem;
        Press(Lobby.shopDailyConfirmPopup._button);
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy && !Transaction.IsRunning, "the refusal");
        Lobby.networkErrorPanel!.Hide();
        Assert.Equal(gems, Login.gem);

        designs.OnBuyPack();
        WholeGame.Run(0.5f);
        Press(Lobby.shopDailyConfirmPopup._button);
        WholeGame.Until(() => Login.gold < gold && !Transaction.IsRunning, "designs on the next day");
        Assert.Equal(gold - 6000, Login.gold);
    }
}
