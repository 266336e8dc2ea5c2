using System.Diagnostics;
using System.Text.Json.Nodes;
using Xunit;
using TaskStatus = AshBastion.Contract.TaskStatus;

namespace AshBastion.Game.Tests;

/// <summary>Offers come at their moment, one at a time, and give what was paid for.</summary>
public sealed class OfferTests
{
    readonly string folder = Directory.CreateTempSubdirectory("ash-offers-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static MainGameUI Home => Lobby.mainGameUI!;
    static LoginData Login => GameDataManager.LoginData;

    static bool IsOpen(Panel? panel) => panel is { Object.ActiveInHierarchy: true };

    static void Reach(JsonObject player, int stage) => (player["Stage"], player["StageSelected"]) = (stage, stage);

    /// <summary>Closes whatever else comes first.</summary>
    static void UntilOpen(Func<Panel?> panel)
    {
        float shown = 0;
        WholeGame.Until(() =>
        {
            if (IsOpen(panel()))
            {
                return true;
            }
            shown += 1 / 60f;
            if (shown > 1 && Panel.Opened.FindLast(p => IsOpen(p) && p.interactable && p != Lobby.modeSelectPanel) is { } other)
            {
                shown = 0;
                if (other is NewFeaturePopup feature)
                {
                    feature.Hide();
                }
                else if (!other.OnCancel())
                {
                    other.Hide();
                }
            }
            return false;
        }, "the offer", 90);
    }

    static void Pay()
    {
        WholeGame.Until(() => Find.All<StoreWindow>().Any(window => window.Object.ActiveInHierarchy && window.buyBtn.IsInteractable), "the till");
        Find.All<StoreWindow>()[0].buyBtn.Press();
        WholeGame.Until(() => IsOpen(Lobby.showRewardItemsPanel), "the rewards");
    }

    [Fact]
    public void An_offer_that_runs_has_its_button_during_the_first_lessons_too()
    {
        using var game = WholeGame.After(folder, player => player["Tutorial"] = (int)TutorialStep.UnlockEvolve);
        Lobby.purpleGauntletPopup!.SetUp(false, false);     // it begins
        WholeGame.Run(1);
        Scenes.Load(SceneNames.Lobby);
        WholeGame.Run(0.1f);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);
        Assert.True(Lobby.purpleGauntletPopup!.MainButton!.Object.ActiveSelf);
    }

    [Fact]
    public void After_a_lost_battle_one_offer_follows_the_other_and_leaves_its_button()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        Lobby.modeSelectStartButton!.Press();
        WholeGame.Fight(SceneNames.Floors, () => GameTimer.SharedInstance!.timer > 5);
        WholeGame.UntilLobbyIsOpen();
        UntilOpen(() => Lobby.purpleGauntletPopup);
        WholeGame.Run(1);
        Assert.False(IsOpen(Lobby.kickStartPack299Popup));
        Assert.InRange(Lobby.purpleGauntletPopup!.MainButton!.time.End - ServerTime.Now, 7100, 7200);

        int gems = Login.gem;
        Lobby.purpleGauntletPopup!.buyBtn.Press();
        Pay();
        Assert.Equal(gems + 300, Login.gem);
        Assert.False(Lobby.purpleGauntletPopup.MainButton.Object.ActiveSelf);
        Lobby.showRewardItemsPanel!.Hide();
        UntilOpen(() => Lobby.kickStartPack299Popup);
        Assert.False(IsOpen(Lobby.newbieUpSalePopup) || GameDataManager.showSurPack);       // the purchase has brought it, and it went first
        Lobby.kickStartPack299Popup!.OnCancel();
        WholeGame.Run(3);
        Assert.False(IsOpen(Lobby.kickStartPack299Popup));
        Assert.True(Lobby.kickStartPack299Popup!.MainButton!.Object.ActiveSelf);
        var button = Lobby.kickStartPack299Popup.MainButton.btn;
        foreach (var more in Find.All<Button>().Where(more => more.GetInChildren<Label>()?.Text == Texts.Of("home_more")))
        {
            if (!button.Object.ActiveInHierarchy)
            {
                more.Press(); // its column is full
                WholeGame.Run(0.3f);
            }
        }
        button.Press();
        WholeGame.Until(() => IsOpen(Lobby.kickStartPack299Popup), "the offer behind its button");
    }

    [Fact]
    public void A_first_purchase_shows_what_it_brought_and_leads_to_one_offer_more()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000001);
            player["UsedToday"] = new JsonObject { ["free goodies"] = 1 };
            player["StageResults"] = new JsonArray(new JsonObject { ["stage_id"] = 1000001, ["lose_time"] = 1 });
        });
        UntilOpen(() => Lobby.agenda!.IsAtRest && Lobby.endlessGoodiesPopup!.expiry > 0 ? Lobby.modeSelectPanel : null);

        // Today's free pack is taken: it promises nothing.
        Lobby.endlessGoodiesPopup!.Show();
        WholeGame.Run(0.5f);
        Assert.False(Find.All<EndlessGoodiesItem>()[0].buyBtn.IsInteractable);
        Assert.False(Lobby.eventsPanel!.endlessNoti!.ActiveSelf);
        Lobby.endlessGoodiesPopup.Hide();

        Home.ShowMonthlyCardPanel();
        UntilOpen(() => Lobby.monthlyCardPanel);
        Lobby.monthlyCardPanel!.Object.GetAllInChildren<CardPlate>().Find(plate => plate.isSuper)!.buyBtn.Press();
        Pay();
        WholeGame.Until(() => Header.Instance.energyText.Text.EndsWith("/50", StringComparison.Ordinal), "the room for more energy");
        Lobby.showRewardItemsPanel!.Hide();
        Lobby.monthlyCardPanel.Hide();

        // The card's own popup stays behind what it gave.
        var card = Lobby.superMonthlyCardPopup!;
        card.Show();
        WholeGame.Run(0.5f);
        var plate = card.Object.GetInChildren<CardPlate>()!;
        plate.claimBtn.Press();
        WholeGame.Until(() => IsOpen(Lobby.showRewardItemsPanel), "the gems of the day");
        Lobby.showRewardItemsPanel.Hide();
        Assert.True(IsOpen(card) && plate.claimed.ActiveSelf);
        card.Hide();
        var next = Lobby.timedOffers.OfType<NewbieUpSaleControl>().Single();
        Home.ShowIAPAndEvent();
        UntilOpen(() => next);
        next.Hide();
        Home.ShowIAPAndEvent();
        WholeGame.Run(1);
        Assert.False(IsOpen(next));
    }

    [Fact]
    public void A_talent_too_dear_brings_gold_once_for_two_hours()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000001);
            (player["FreeGold"], player["Level"], player["StatTalent"]) = (0, 30, 60);
        });
        Lobby.settingPopup!.Show();         // nothing else comes meanwhile
        Canvas.SetWindow(1920, 1080);       // here the next talent's card is always open
        WholeGame.Run(2);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(0.5f);
        Lobby.settingPopup.Hide();
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        Lobby.talentPanel!.popupTalent.upLevelBtn!.Press();
        WholeGame.Run(0.5f);
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
        UntilOpen(() => Lobby.outOfGoldPopup);
        Lobby.outOfGoldPopup!.Hide();
        PopupTalent.CheckHaveOutOfGold();
        WholeGame.Run(1);
        Assert.False(IsOpen(Lobby.outOfGoldPopup));
        Assert.True(Lobby.outOfGoldPopup!.MainButton!.Object.ActiveSelf);

        game.Later = TimeSpan.FromHours(2.1);
        Lobby.outOfGoldPopup.MainButton.btn.Press();       // the game learns the time by asking for anything
        Protocol_Set.Protocol_GetPatrol_Request(_ => { });
        WholeGame.Until(() => !Lobby.outOfGoldPopup.MainButton.Object.ActiveSelf && !IsOpen(Lobby.outOfGoldPopup), "the end of the offer");
    }

    /// <summary>Some campaigns come only with the first visit.</summary>
    [Fact]
    public void A_lobby_built_anew_is_no_other_visit()
    {
        using var game = WholeGame.After(folder, static _ => { });
        var tall = Lobby;
        Canvas.SetWindow(1920, 1080);
        WholeGame.Until(() => TitleScreenController.instance.Alive() && Lobby != tall, "the wide lobby");
        Assert.Equal(0, GameDataManager.CRMTriggerCheck[CRMTriggerConditionEnum.LOGIN]);
    }

    [Fact]
    public void Five_defeats_bring_a_campaign_that_is_bought_once()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000001);
            player["StageResults"] = new JsonArray(new JsonObject { ["stage_id"] = 1000001, ["lose_time"] = 5 });
        });
        GameDataManager.CRMTriggerCheck[CRMTriggerConditionEnum.STAGE_LOSE_STAGE] = 1000001;
        var campaign = GameDataManager.crmCampaignData!.Find(c => c.campaignID == 101)!;
        Lobby.crmPopupPanel!.CheckCampaign(CRMLocationCheckEnum.ENTER_MAIN_MENU);
        UntilOpen(() => Lobby.crmPopupPanel.popup);
        Assert.False(CampaignHistory.CheckValid(campaign));
        Assert.True(Home.CRMPopupBtn!.Object.ActiveSelf);
        int gems = Login.gem;
        Find.All<Button>().First(button => button.Object.ActiveInHierarchy && Kit.TextOf(button)?.Text == IAPManager.instance!.FindIapPack_Price(campaign.IapPacks[0].campaignSku)).Press();
        Pay();
        Assert.Equal(gems + 300, Login.gem);
        Lobby.showRewardItemsPanel!.Hide();
        WholeGame.Run(1);
        Assert.False(IsOpen(Lobby.crmPopupPanel.popup));
        Assert.False(Home.CRMPopupBtn.Object.ActiveSelf);
    }

    [Fact]
    public void Running_campaigns_are_leafed_through_from_end_to_end_and_one_comes_again_with_the_lobby()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        UntilOpen(() => Lobby.agenda!.IsAtRest ? Lobby.modeSelectPanel : null);
        var running = GameDataManager.crmCampaignData!.FindAll(c => c.campaignID is 102 or 103);
        running.ForEach(CampaignHistory.UpdateTriggerValue);
        GameDataManager.Instance!.ResetActiveCRM();
        Lobby.crmPopupPanel!.CheckCampaign(CRMLocationCheckEnum.ENTER_MAIN_MENU);      // only the second one wants to
        var popup = Lobby.crmPopupPanel.popup;
        UntilOpen(() => popup);
        Assert.Equal((true, false), (popup.previousBtn.Object.ActiveSelf, popup.nextBtn.Object.ActiveSelf));
        popup.previousBtn.Press();
        Assert.Equal((false, true), (popup.previousBtn.Object.ActiveSelf, popup.nextBtn.Object.ActiveSelf));
        popup.closeButton!.Press();
        WholeGame.Run(2);
        Assert.False(IsOpen(popup));
    }

    [Fact]
    public void A_campaign_comes_where_its_crates_were_opened()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        UntilOpen(() => Lobby.agenda!.IsAtRest ? Lobby.modeSelectPanel : null);
        Lobby.ShowpanelByType(ScreenType.SupplyCrateShop);
        WholeGame.Run(0.5f);
        GameDataManager.CRMTriggerCheck[CRMTriggerConditionEnum.OPEN_CRATE_CRATE] = 1;
        GameDataManager.CRMTriggerCount["OPEN_CRATE_TIMES_1"] = 25;
        GameDataManager.Instance!.isDefeat = StateStatus.Defeat;
        Home.SetValueCRM(CRMLocationCheckEnum.EXIT_OPEN_CRATE, true);
        WholeGame.Run(3);
        Assert.False(IsOpen(Lobby.crmPopupPanel!.popup));       // after a lost battle comes the offer for it, and nothing else
        GameDataManager.Instance.isDefeat = StateStatus.Victory;
        WholeGame.Until(() => IsOpen(Lobby.crmPopupPanel.popup), "the campaign in the shop");
        Assert.False(IsOpen(Lobby.modeSelectPanel));
    }

    [Fact]
    public void Without_offers_nothing_is_asked_for()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        string[] offers = ["starter_pack", "blue_revolver", "undoubtedly_need", "embral_pack", "purple_gauntlet", "out_of_gold", "need_more_upgrade", "kick_start", "combat_care", "equipment_quality", "adventure", "shop_live_ops"];
        List<string> Asked()
        {
            game.TakeRequests();
            Scenes.Load(SceneNames.Lobby);
            WholeGame.Run(1);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(3);
            return game.TakeRequests().FindAll(path => offers.Any(offer => path.Contains(offer, StringComparison.Ordinal)));
        }
        Assert.NotEmpty(Asked());
        foreach (var flag in typeof(GameSegmentABTestSetting).GetFields().Where(field => field.FieldType == typeof(bool)))
        {
            flag.SetValue(GameDataManager.GameSegmentSetting, false);
        }
        Assert.Empty(Asked());
    }

    /// <summary>Offers come by themselves, with their price over the Battle tab.</summary>
    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1920, 1080)]
    [InlineData(1440, 1080)]
    public void A_second_click_on_one_spot_pays_nothing(int width, int height)
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        if (width > height)
        {
            var tall = Lobby;
            Canvas.SetWindow(width, height);
            WholeGame.Until(() => TitleScreenController.instance.Alive() && !ReferenceEquals(Lobby, tall), "the wide lobby");
            WholeGame.UntilLobbyIsOpen();
        }
        var tab = Lobby.bottomTabGroup.Object.GetAllInChildren<Button>().MinBy(button => Math.Abs(button.Element.WorldCentre.X))!.Element;
        var campaign = Lobby.crmPopupPanel!.popup;
        List<(string Name, Vector2[] Corners)> clicked = [("the Battle tab", Corners(tab))];
        foreach (var offer in World.Roots.SelectMany(root => root.GetAllInChildren<OfferPopup>(includeInactive: true)).Append<Panel>(campaign).ToList())
        {
            offer.Show();
            WholeGame.Run(1);
            var price = offer.Object.GetInChildren<Breathing>(includeInactive: true)!.Get<Element>()!;
            clicked.Add((offer.GetType().Name, Corners(price)));
            offer.Hide();
        }
        Assert.Contains(clicked, place => place.Name == nameof(StarterPackPanel));

        var till = TillAfterClickAt(tab.WorldCentre);
        var buy = Corners(till.buyBtn.Element);
        Assert.Empty(clicked.Where(place => Meet(place.Corners, buy)).Select(place => place.Name));
        ClickAt(tab.WorldCentre with { Y = till.buyBtn.Element.WorldCentre.Y });
        WholeGame.Run(1);
        Assert.False(StoreWindow.IsOpen);

        // A price in a list can lie anywhere.
        var spot = (buy[0] + buy[1]) / 2;
        TillAfterClickAt(spot);
        ClickAt(spot);
        WholeGame.Run(2);
        Assert.Equal(Canvas.IsWide, StoreWindow.IsOpen);        // in a tall window Cancel reaches that far
        Assert.DoesNotContain(SaveSystem.data.purchases, purchase => purchase.transaction is { Length: > 0 });

        static StoreWindow TillAfterClickAt(Vector2 world)
        {
            var at = Canvas.FromWorld(world);
            Input.PointerMove(at.X, at.Y);
            WholeGame.Run(0.1f);
            Transaction.ForMoney(null, 2360001, () => Protocol_Set.Protocol_ShopBuy_Request<BuyPackDataResponse>(PackageType.GemPack, 2360001, null, _ => Assert.Fail("Nobody chose to buy."), null));
            WholeGame.Until(() => Find.All<StoreWindow>() is [{ buyBtn.IsInteractable: true }], "the till");
            WholeGame.Run(1);
            return Find.All<StoreWindow>()[0];
        }

        static void ClickAt(Vector2 world) => Input.Click(Canvas.FromWorld(world).X, Canvas.FromWorld(world).Y);

        static Vector2[] Corners(Element box) => [box.Object.TransformPoint(box.Centre - box.Size / 2), box.Object.TransformPoint(box.Centre + box.Size / 2)];

        static bool Meet(Vector2[] a, Vector2[] b) => a[0].X < b[1].X && b[0].X < a[1].X && a[0].Y < b[1].Y && b[0].Y < a[1].Y;
    }

    [Fact]
    public void An_offer_that_ends_while_the_till_is_open_is_granted()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        GameDataManager.Instance!.isDefeat = StateStatus.Defeat;
        Lobby.purpleGauntletPopup!.SetUp(true, true);
        UntilOpen(() => Lobby.purpleGauntletPopup);
        int gems = Login.gem;
        Lobby.purpleGauntletPopup.buyBtn.Press();
        WholeGame.Until(() => StoreWindow.IsOpen, "the till");
        game.Later = TimeSpan.FromHours(2.1);
        Protocol_Set.Protocol_GetPatrol_Request(_ => { });
        WholeGame.Until(() => !IsOpen(Lobby.purpleGauntletPopup), "the end of the offer");
        Pay();
        Assert.Equal(gems + 300, Login.gem);
        Assert.False(Transaction.IsRunning);
        Assert.False(Lobby.purpleGauntletPopup!.MainButton!.Object.ActiveSelf);
    }

    [Theory]
    [InlineData("standard")]
    [InlineData("variants")]
    public void A_gem_pack_pays_what_its_card_promises(string profile)
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000005);
            player["DayCount"] = 3;     // with the coupon, where there is one
        }, profile);
        Lobby.shopPanel!.Show();
        WholeGame.Until(() => Find.All<ResourcesItem>().Any(card => card.data?.packId == 2360006), "the gem packs");
        for (int i = 0; i < 12; i++)
        {
            using (var store = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={Path.Combine(folder, "server", "server.db")};Pooling=False"))
            {
                store.Open();
                using var fill = store.CreateCommand();
                fill.CommandText = "UPDATE purse SET cents = 10000";
                fill.ExecuteNonQuery();
            }
            var card = Find.All<ResourcesItem>().First(card => card.data?.packId == 2360001 + i % 6);
            int promised = Digits(card.quantity.Text) + (card.bonusValue.Object.Parent!.ActiveSelf ? Digits(card.bonusValue.Text.Split('+')[1]) : 0), gems = Login.gem;
            card._button.Press();
            Pay();
            Assert.Equal((card.data.packId, promised), (card.data.packId, Login.gem - gems));
            Lobby.showRewardItemsPanel!.Hide();
            WholeGame.Run(1);
        }

        static int Digits(string text) => int.Parse(string.Concat(text.Where(char.IsDigit)), System.Globalization.CultureInfo.InvariantCulture);
    }

    [Theory]
    [InlineData(Api.GrowthFunds)]
    [InlineData(Api.MonthlyCard)]
    [InlineData(Api.PurpleGauntlet)]
    [InlineData(Api.Adventure)]
    public void What_is_delivered_late_is_not_sold_twice(string path)
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000005));
        UntilOpen(() => Lobby.agenda!.IsAtRest ? Lobby.modeSelectPanel : null);
        Panel screen;
        switch (path)
        {
            case Api.GrowthFunds:
                Home.ShowGrowthFundsPanel();
                screen = Lobby.growthFundsPanel!;
                break;
            case Api.MonthlyCard:
                screen = Lobby.superMonthlyCardPopup!;
                screen.Show();
                break;
            case Api.PurpleGauntlet:
                Lobby.purpleGauntletPopup!.SetUp(true, true);
                screen = Lobby.purpleGauntletPopup;
                break;
            default:
                screen = Lobby.valuePackPopup!;
                Lobby.valuePackPopup!.Show(IAPValuePackType.Adventure);
                break;
        }
        WholeGame.Until(() => IsOpen(screen), "what is sold");
        WholeGame.Run(0.1f);
        var buy = screen switch { GrowthFundsPanel funds => funds.buyPremium, OfferPopup offer => offer.buyBtn, _ => screen.GetInChildren<CardPlate>()!.buyBtn };
        game.Refused = path;
        buy.Press();
        WholeGame.Until(() => Find.All<StoreWindow>().Any(window => window.buyBtn.IsInteractable), "the till");
        Find.All<StoreWindow>()[0].buyBtn.Press();
        WholeGame.Until(() => IsOpen(Lobby.networkErrorPanel), "the comfort");
        Assert.True(buy.Object.ActiveInHierarchy);
        game.Refused = "";
        WholeGame.Until(() => !buy.Object.ActiveInHierarchy, "the news");
    }

    [Theory]
    [InlineData("{\"101_FIRST_TIME_SHOW\": tomorrow")]
    [InlineData("[1, 2]")]
    [InlineData("{\"101_FIRST_TIME_SHOW\": 2147483647, \"101_TRIGGER_COUNT\": -5}")]
    public void Unreadable_counters_and_an_unknown_template_leave_a_campaign_that_can_be_seen(string counters)
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        Preferences.SetString("CRMTriggerCount", counters);
        Preferences.SetString("CRMTriggerData", counters);
        GameDataManager.LoadCRMLocalData();
        var campaign = GameDataManager.crmCampaignData!.Find(c => c.campaignID == 101)!;
        campaign.campaignTemplate = 77;
        campaign.campaignAssets = [];
        Assert.InRange(CampaignHistory.Left(campaign), 0, campaign.campaignTimer);
        Lobby.crmPopupPanel!.CheckAndShowCampaign(campaign);
        UntilOpen(() => Lobby.crmPopupPanel.popup);
        Assert.NotNull(CRMPopupBase.PictureOf(campaign, 2));
        Lobby.crmPopupPanel.popup.Hide();
        Home.ShowCampaigns();
        WholeGame.Run(1);
        Assert.True(Home.CRMPopupBtn!.Object.ActiveSelf);
    }

    [Fact]
    public void A_campaign_that_nobody_buys_comes_again_as_often_as_it_may()
    {
        World.Reset();
        GameDataManager.LoginData = new LoginData();
        GameDataManager.CRMTriggerData = [];
        var campaign = new CRMCampaignData
        {
            campaignID = 7,
            campaignTimer = 60,
            campaignRepeatTimes = 2,
            campaignRepeatCondition = [new() { condition_type = CRMRepeatConditionType.AFTER_HOURS, condition_value = 48 }],
        };
        List<int> shown = [];
        for (int hour = 0; hour < 300; hour++)
        {
            if (CampaignHistory.CheckValid(campaign))
            {
                shown.Add(hour);
                CampaignHistory.UpdateTriggerValue(campaign);
                Assert.Equal(60, CampaignHistory.Left(campaign));
            }
            foreach (string time in new[] { "7_FIRST_TIME_SHOW", "7_AFTER_HOURS" })
            {
                GameDataManager.CRMTriggerData[time] -= 60;
            }
        }
        Assert.Equal([0, 48, 96], shown);
    }

    [Fact]
    public void Offers_come_by_themselves_once_in_a_run_of_the_program()
    {
        string[] all = [nameof(PurpleGauntletPopup), nameof(EndlessGoodiesControl), nameof(KickStartPack299Control)];
        using (WholeGame.After(folder, player =>
        {
            Reach(player, 1000001);
            player["StageResults"] = new JsonArray(new JsonObject { ["stage_id"] = 1000001, ["lose_time"] = 1 });
        }))
        {
            Assert.Equal(all, AfterDefeat());
            Assert.Empty(AfterDefeat());
        }
        using var again = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        Assert.Equal(all, AfterDefeat());

        // A server that has no goodies holds nothing up, and is not asked without end.
        (again.Refused, GameDataManager.showEndless, GameDataManager.showKickStart) = (Api.ShopLiveOps, true, true);
        again.TakeRequests();
        Assert.Equal([nameof(KickStartPack299Control)], AfterDefeat());
        Assert.InRange(again.TakeRequests().Count(path => path == Api.ShopLiveOps), 1, 5);

        List<string> AfterDefeat()
        {
            var before = Lobby;
            GameDataManager.Instance!.isDefeat = StateStatus.Defeat;
            Scenes.Load(SceneNames.Lobby);
            WholeGame.Until(() => !before.Alive(), "the next visit");
            WholeGame.UntilLobbyIsOpen();
            List<string> seen = [];
            for (int quiet = 0; quiet < 8; quiet++)
            {
                WholeGame.Run(1);
                if (Panel.Opened.FindLast(p => IsOpen(p) && p.interactable && p != Lobby.modeSelectPanel) is { } front && front.OnCancel())
                {
                    seen.Add(front.GetType().Name);
                    quiet = 0;
                }
            }
            return seen.FindAll(all.Contains);
        }
    }

    [Fact]
    public void Each_value_pack_has_its_button_until_it_is_bought()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000001);
            (player["PurchaseCount"], player["Level"]) = (1, 20);
        });
        UntilOpen(() => Lobby.agenda!.IsAtRest ? Lobby.modeSelectPanel : null);
        Preferences.SetInt(ValuePackControl.TIME_END_STAGE, 400);       // how long he held out in the battle that he lost
        foreach (var theme in ValuePackTheme.All)
        {
            var button = theme.Feature(Home.features).Offer!;
            Home.askedPacks.Clear();
            ValuePackManager.LookForPack(Home, theme.Type);
            WholeGame.Until(() => button.Object.ActiveSelf, $"the button of {theme.Type}");
            Lobby.valuePackPopup!.Show(theme.Type);
            WholeGame.Until(() => IsOpen(Lobby.valuePackPopup), theme.Type.ToString());
            int bought = Login.purchaseCount;
            Lobby.valuePackPopup.buyBtn.Press();
            Pay();
            Assert.Equal((bought + 1, false, false), (Login.purchaseCount, IsOpen(Lobby.valuePackPopup), button.Object.ActiveSelf));
            Lobby.showRewardItemsPanel!.Hide();
            WholeGame.Run(1);
        }
    }

    [Fact]
    public void Discounts_and_goodies_are_taken()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000005);
            player["StageResults"] = new JsonArray(new JsonObject { ["stage_id"] = 1000001, ["lose_time"] = 1 });
        });
        UntilOpen(() => Lobby.endlessGoodiesPopup);
        Assert.Equal(1, Preferences.GetInt(DailyRewardPref.KEY));      // after the day's own
        WholeGame.Run(0.5f);
        int gems = Login.gem;
        var first = Find.All<EndlessGoodiesItem>()[0];
        int pack = first.packId;
        first.buyBtn.Press();
        WholeGame.Until(() => IsOpen(Lobby.showRewardItemsPanel), "the free pack");
        Assert.NotEqual(pack, first.packId);
        Lobby.showRewardItemsPanel!.Hide();
        Lobby.endlessGoodiesPopup!.Hide();

        Home.ShowDailyDiscountPanel();
        UntilOpen(() => Lobby.dailyDiscountPanel);
        var paid = Find.All<PackDiscountUIController>().First(row => row.Object.ActiveInHierarchy && row.packData.packPrice.priceType == CostType.IAP);
        paid.buyBtn.Press();
        Pay();
        Lobby.showRewardItemsPanel.Hide();
        Assert.False(paid.buyBtn.Object.ActiveSelf);
        gems = Login.gem;
        Find.All<DiscountMilestone>()[0].item._button.Press();      // the first day with a purchase
        WholeGame.Until(() => Login.gem == gems + 60, "the present");
        Assert.Equal(TaskStatus.Claimed, GameDataManager.dailyDiscountData!.data[0].totalDaysPurchase[0].status);
        Lobby.showRewardItemsPanel.Hide();

        // Midnight comes during a film: what it pays for lies in the new day's list.
        static PackDiscountUIController Free() => Find.All<PackDiscountUIController>().First(row => row.Object.ActiveInHierarchy && row.packData.packPrice.priceType == CostType.Ads);
        WholeGame.Until(() => AdsManager.instance!.IsReady, "a film");
        var old = Free().packData;
        Free().buyBtn.Press();
        game.Later = TimeSpan.FromHours(12.1);
        Protocol_Set.Protocol_GetPatrol_Request(_ => { });
        WholeGame.Until(() => Free().packData != old, "the new day's packs");
        Assert.True(Transaction.IsRunning);
        WholeGame.Until(() => IsOpen(Lobby.showRewardItemsPanel), "what the film pays");
        Assert.False(Free().buyBtn.Object.ActiveSelf);
    }

    [Fact]
    public void The_last_piggy_bank_waits_once()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000005);
            player["Used"] = new JsonObject { ["piggy tier"] = 3, ["piggy gems"] = 4000 };
            player["Until"] = new JsonObject { ["piggy sale"] = WholeGame.Now.AddHours(1).ToUnixTimeSeconds() };
        });
        WholeGame.Until(() => Home.piggyBankUI!.noti.ActiveSelf, "the full bank");
        game.Later = TimeSpan.FromHours(1.1);
        Protocol_Set.Protocol_GetPatrol_Request(_ => { });      // any answer tells what time it is
        WholeGame.Until(() => !Home.piggyBankBtn!.Object.ActiveSelf, "its end");
        Assert.True(PiggyBank.IsOver);
    }

    [Fact]
    public void A_piggy_bank_that_was_closed_at_its_end_stays_closed()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000005);
            player["Used"] = new JsonObject { ["piggy gems"] = 320 };
            player["Until"] = new JsonObject { ["piggy sale"] = WholeGame.Now.AddHours(1).ToUnixTimeSeconds() };
        });
        Lobby.PiggyBankPopup!.Show();
        UntilOpen(() => Lobby.PiggyBankPopup);
        WholeGame.Run(0.1f);
        game.Slowness = TimeSpan.FromSeconds(0.5);
        game.Later = TimeSpan.FromHours(1.1);
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        game.TakeRequests();
        WholeGame.Until(() => game.TakeRequests().Contains(Api.PiggyBank), "the question what is in it now");
        Lobby.PiggyBankPopup.Hide();
        WholeGame.Until(() => Http.Running == 0, "the answer");
        WholeGame.Run(0.1f);
        Assert.False(Lobby.PiggyBankPopup.Object.ActiveInHierarchy);
    }

    [Fact]
    public void Campaigns_wait_for_what_they_name()
    {
        World.Reset();
        GameDataManager.LoginData = new LoginData { dayCount = 3, dataStage = new DataStage { countWinLoseStages = [new() { stageId = 1000002, loseTime = 4 }, new() { stageId = 1000000, loseTime = 9 }] } };
        GameDataManager.CRMTriggerCheck = Enumerable.Range(0, 35).ToDictionary(i => (CRMTriggerConditionEnum)i, _ => -1);
        GameDataManager.CRMTriggerCheck[CRMTriggerConditionEnum.STAGE_LOSE_STAGE] = 1000002;
        GameDataManager.CRMTriggerCount = new() { ["OPEN_CRATE_TIMES_1"] = 10, ["OPEN_CRATE_TIMES_2"] = 15 };
        var conditions = new CampaignConditions { multiLevelUp = [9, 10] };
        (bool Holds, CRMLocationCheckEnum Place, string Rule, (int, string, int)[] Asked)[] cases =
        [
            (true, CRMLocationCheckEnum.NEC, "AND", []),
            (true, CRMLocationCheckEnum.ENTER_MAIN_MENU, "AND", [(1, ">=", 1000001), (3, ">=", 4)]),
            (false, CRMLocationCheckEnum.ENTER_MAIN_MENU, "AND", [(1, ">=", 1000001), (3, ">=", 5)]),
            (true, CRMLocationCheckEnum.ENTER_MAIN_MENU, "AND", [(3, ">=", 13)]),
            (false, CRMLocationCheckEnum.NEC, "AND", [(8, "<", 5)]),                        // nothing was missing yet
            (true, CRMLocationCheckEnum.NEC, "AND", [(8, "=", 99999)]),
            (false, CRMLocationCheckEnum.NEC, "OR", [(8, "=", 99999), (10, "=", 1)]),       // all must hold there
            (true, CRMLocationCheckEnum.EXIT_LEVEL_UP, "AND", [(7, ">=", 10)]),
            (true, CRMLocationCheckEnum.EXIT_OPEN_CRATE, "AND", [(17, "=", 99999), (19, ">=", 25)]),
            (false, CRMLocationCheckEnum.EXIT_OPEN_CRATE, "AND", [(17, "=", 99999), (19, ">=", 26)]),
            (true, CRMLocationCheckEnum.ENTER_MAIN_MENU, "OR", [(30, "=", 3), (7, ">=", 1)]),
            (false, CRMLocationCheckEnum.ENTER_MAIN_MENU, "OR", [(7, ">=", 1), (30, "=", 3)]),      // not asked at this place
            (false, CRMLocationCheckEnum.ENTER_MAIN_MENU, "AND", [(30, "like", 3)]),
        ];
        CRMCampaignData Make(string rule, (int Type, string Operation, int Value)[] asked) => new()
        {
            campaignRule = rule,
            CampaignTriggerConditions = [.. asked.Select(a => new CRMCapaignTriggerCondition { condition_type = (CRMTriggerConditionEnum)a.Type, condition_operation = a.Operation, condition_value = a.Value })],
        };
        Assert.Equal(cases.Select(c => c.Holds), cases.Select(c => conditions.IsMet(Make(c.Rule, c.Asked), c.Place)));

        // Fifty of them are looked through within a frame, and nobody notices.
        var many = Enumerable.Range(0, 50).Select(i => Make("AND", cases[i % cases.Length].Asked)).ToList();
        double best = Enumerable.Range(0, 50).Min(_ =>
        {
            long start = Stopwatch.GetTimestamp();
            many.ForEach(campaign => conditions.IsMet(campaign, CRMLocationCheckEnum.EXIT_OPEN_CRATE));
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        });
        Assert.True(best < 1, $"{best} ms");
    }
}
