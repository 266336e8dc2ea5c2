using AshBastion.Server;
using Microsoft.Data.Sqlite;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Real purchases in the local store, and what becomes of those that were cut off.</summary>
public sealed class PurchaseTests
{
    const int Tin = 2360001, TinGems = 160;     // the first one counts twice

    readonly string folder = Directory.CreateTempSubdirectory("ash-purchase-").FullName;

    static LoginData Login => GameDataManager.LoginData;

    static void ToLobby()
    {
        WholeGame.Until(() => Scenes.Active is SceneNames.Lobby or SceneNames.Floors, "the start");
        if (Scenes.Active != SceneNames.Lobby)
        {
            WholeGame.Fight(SceneNames.Floors, () => GameTimer.SharedInstance!.timer > 5);
        }
        WholeGame.UntilLobbyIsOpen();
    }

    static void Order(Action granted) => Transaction.ForMoney(null, Tin, () => Protocol_Set.Protocol_ShopBuy_Request<BuyPackDataResponse>(
        PackageType.GemPack, Tin, null, reply =>
        {
            GameDataManager.Instance!.ReloadLoginData(reply.data.userData);
            granted();
        }, null));

    static void PressBuy()
    {
        var buy = Find.All<StoreWindow>()[0].buyBtn;
        WholeGame.Until(() => buy!.IsInteractable, "the till");
        buy!.Press();
    }

    /// <summary>The game must end now, before the grant arrives.</summary>
    internal static void PayOnly()
    {
        Order(() => Assert.Fail("Too fast."));
        PressBuy();
        WholeGame.Until(() => SaveSystem.data.purchases is [{ transaction.Length: > 0 }], "the payment");
    }

    /// <summary>Between the till and the server's answer he sees that something is under way.</summary>
    [Fact]
    public void The_card_that_the_dead_buys_lets_him_stand_up()
    {
        using var game = WholeGame.After(folder, player => (player["Stage"], player["StageSelected"]) = (1000006, 1000006));
        TitleScreenController.instance!.modeSelectStartButton!.Press();
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(2);
        var battle = GameController.instance!;
        var offer = battle.revivalSuperMonthlyCardUI;
        battle.numberRevival = 0;
        battle.playerHealth.AutoKill(true);
        WholeGame.Until(() => offer.Object.ActiveInHierarchy, "the card");
        offer.buyBtn.Press();
        game.Slowness = TimeSpan.FromSeconds(0.3);
        PressBuy();
        WholeGame.Until(() => !StoreWindow.IsOpen, "the till's end");
        Assert.True(battle.loadingPanel.Object.ActiveInHierarchy);
        WholeGame.Until(() => offer.reviveSMC.ActiveInHierarchy && !battle.loadingPanel.Object.ActiveInHierarchy, "the card's free lives");
        offer.reviveBtn.Press();
        Assert.Equal((false, 1), (battle.playerHealth.isDead, battle.numberRevivalFree));
    }

    /// <summary>Offers come by themselves: the next press of a key that was meant for something else must not pay.</summary>
    [Fact]
    public void Who_hurries_on_with_the_keyboard_pays_nothing()
    {
        using var game = new WholeGame(folder);
        ToLobby();
        Order(() => Assert.Fail("Nobody chose to buy."));
        WholeGame.Until(() => Find.All<StoreWindow>() is [{ buyBtn.IsInteractable: true }], "the till");
        for (int i = 0; i < 4; i++)
        {
            Input.KeyDown(Microsoft.Xna.Framework.Input.Keys.Enter);
            WholeGame.Run(0.1f);
            Input.KeyUp(Microsoft.Xna.Framework.Input.Keys.Enter);
            WholeGame.Run(0.3f);
        }
        Assert.False(StoreWindow.IsOpen);
        Assert.Empty(SaveSystem.data.purchases);
    }

    [Fact]
    public void A_pack_is_paid_and_granted()
    {
        using var game = new WholeGame(folder);
        ToLobby();
        Assert.Equal("0.99\u00a0$", IAPManager.instance!.FindIapPack_Price(Tin));
        int gems = Login.gem;
        bool isGranted = false;
        Order(() => isGranted = true);
        Order(() => Assert.Fail("A second purchase ran beside the first."));
        PressBuy();
        WholeGame.Until(() => isGranted, "the gems");
        Assert.Equal((gems + TinGems, 1), (Login.gem, Login.purchaseCount));
        Assert.Empty(SaveSystem.data.purchases);
        Assert.False(Transaction.IsRunning);
    }

    /// <summary>The other one had ended in the same session, and he watched films that he had paid to be spared.</summary>
    [Fact]
    public void The_better_card_spares_films_as_long_as_it_runs()
    {
        const int Day = 86400;
        using var game = WholeGame.After(folder, player => player["Until"] = new System.Text.Json.Nodes.JsonObject
        {
            ["card 30001021"] = (long)player["Registered"]! + Day,
            ["card 30001022"] = (long)player["Registered"]! + 3 * Day,
        });
        Assert.Equal([true, false], new[] { 2, 2 }.Select(days =>
        {
            game.Later += TimeSpan.FromDays(days);
            bool isTold = false, isPaid = false;
            Protocol_Set.Protocol_GetEnergyUserData_Request(_ => isTold = true, null);      // tells the time
            WholeGame.Until(() => isTold && AdsManager.instance!.IsReady && GameDataManager.MonthlyCard is not null, "the day, and the cards");
            AdsManager.instance!.ShowRewardAds(() => isPaid = true, "", null);
            return isPaid;
        }).ToList());
    }

    [Fact]
    public void A_purchase_and_a_watched_film_are_reported_once()
    {
        using var game = new WholeGame(folder);
        ToLobby();
        bool isGranted = false;
        Order(() => isGranted = true);
        PressBuy();
        WholeGame.Until(() => isGranted, "the gems");
        foreach (bool isWatched in (bool[])[false, true])
        {
            bool isOver = false;
            WholeGame.Until(() => AdsManager.instance!.IsReady, "a film");
            AdsManager.instance!.ShowRewardAds(() => isOver = true, "EnergyRewardVideo", null, () => isOver = true);
            if (!isWatched)
            {
                WholeGame.Run(1);
                Find.All<RewardedFilm>()[0].Close();
            }
            WholeGame.Until(() => isOver, "the film's end");
        }
        IAPManager.instance!.RestorePurchase();
        WholeGame.Run(3);
        PellowTracking.Instance!.StartToPutRecordList();
        WholeGame.Until(() => Http.Running == 0, "the reports");

        Assert.Equal($"""["{PellowTracking.Instance.transaction_id_purchase_flow}",0.99,"USD"]""", Told("attribution", Attribution.Purchase, "transaction_id", "revenue", "currency"));
        Assert.Equal("""["EnergyRewardVideo",0,"USD"]""", Told("attribution", Attribution.AdRevenue, "placement", "revenue", "currency"));
        Assert.Equal("""["ad_watched",0,"USD"]""", Told("attribution", Attribution.AdWatched, "event_name", "revenue", "currency"));
        Assert.Equal("""["rewarded_video",0,"USD"]""", Told("analytics", "ad_impression", "ad_format", "value", "currency"));

        // These members of every such record that the server has stored.
        string? Told(string service, string name, params string[] members)
        {
            using var store = new SqliteConnection($"Data Source={Path.Combine(folder, "server", "server.db")};Pooling=False");
            store.Open();
            using var read = store.CreateCommand();
            read.CommandText = $"SELECT group_concat(json_extract(record, '$.{string.Join("', '$.", members)}')) FROM tracking WHERE record ->> 'service' = '{service}' AND record ->> 'event_id' = '{name}'";
            return read.ExecuteScalar() as string;
        }
    }

    /// <summary>It gives nothing for a film that it has not heard of.</summary>
    [Fact]
    public void A_film_is_rewarded_also_where_the_server_hears_of_it_at_the_second_attempt()
    {
        using var game = WholeGame.After(folder, static _ => { });
        WholeGame.Until(() => AdsManager.instance!.IsReady, "a film");
        game.Refused = ServiceApi.Videos;
        bool isGranted = false;
        Transaction.ForFilm(null, "EnergyRewardVideo", () => Protocol_Set.Protocol_BuyEnergyByAds_Request(_ => isGranted = true, null), () => Assert.Fail(Protocol_Set.LastTrouble));
        WholeGame.Until(() => game.TakeRequests().Contains(ServiceApi.Videos), "the first attempt");
        game.Refused = "";
        WholeGame.Until(() => isGranted, "the reward");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_paid_and_not_granted_comes_once_with_the_next_start(bool storeHasAnswered)
    {
        int gems;
        using (new WholeGame(folder))
        {
            ToLobby();
            gems = Login.gem;
            PayOnly();
            if (!storeHasAnswered)
            {
                SaveSystem.data.purchases[0].transaction = "";
                SaveSystem.Save();
            }
        }
        for (int start = 0; start < 2; start++)
        {
            using (new WholeGame(folder))
            {
                ToLobby();
                WholeGame.Run(2);
                Assert.Equal((gems + TinGems, 1), (Login.gem, Login.purchaseCount));
                var rewards = TitleScreenController.instance!.showRewardItemsPanel!;
                Panel.Opened.FindAll(panel => panel != rewards).ForEach(panel => panel.Hide());     // they are not shown over anything else
                WholeGame.Run(0.1f);
                Assert.Equal(start == 0, rewards.Object.ActiveInHierarchy);
                Assert.Empty(SaveSystem.data.purchases);
            }
        }
    }

    /// <summary>The store knows its product and nothing else.</summary>
    [Fact]
    public void A_campaigns_pack_is_delivered_also_where_the_record_of_it_is_lost()
    {
        using var game = WholeGame.After(folder, static _ => { });
        int gems = Login.gem;
        bool isPaid = false;
        IAPManager.instance!.Pay(new PendingPurchase { order = "1", product = GameDataManager.crmCampaignData![0].IapPacks[0].campaignSku }, _ => isPaid = true);
        WholeGame.Until(() => isPaid, "the payment");
        SaveSystem.data.purchases.Clear();
        IAPManager.instance.RestorePurchase();
        WholeGame.Until(() => Login.gem > gems, "the delivery");
    }

    [Fact]
    public void What_a_delivery_brought_is_shown_also_after_a_lost_answer()
    {
        using var game = WholeGame.After(folder, static _ => { });
        int gems = Login.gem;
        bool isPaid = false;
        IAPManager.instance!.Pay(new PendingPurchase { order = "1", product = "com.drx.ashbastion.gem.pack.1", item = Tin }, _ => isPaid = true);
        WholeGame.Until(() => isPaid, "the payment");
        game.Lost = $"{Api.ShopBuy}{(int)PackageType.GemPack}/{Tin}";
        var lobby = TitleScreenController.instance!;
        WholeGame.Until(() =>
        {
            Panel.Opened.ToList().ForEach(panel => panel.Hide());
            return lobby.agenda!.IsAtRest;
        }, "a quiet lobby");
        var rewards = lobby.showRewardItemsPanel!;
        rewards.SetData([new BaseRewardData { type = ResourceType.Gold, value = 1 }], "");
        int told = 0;
        IAPManager.Delivered += (item, _) => told = item;
        IAPManager.instance.RestorePurchase();
        WholeGame.Until(() => told == Tin, "the news of it", 30);
        Assert.Equal(("", gems + TinGems), (game.Lost, Login.gem));

        // Nor does it take the place of what he is looking at, or go with this lobby.
        WholeGame.Run(1);
        lobby.BuildAnew();
        WholeGame.Until(() => TitleScreenController.instance is { } next && next != lobby && next.showRewardItemsPanel!.Object.ActiveInHierarchy, "the delivered gems");
    }

    /// <summary>One took the other's place unseen, and the player's state from before it took the gems back out of their counter.</summary>
    [Fact]
    public void A_delivery_and_what_is_being_handed_out_are_both_seen()
    {
        using var game = WholeGame.After(folder, static player => (player["Stage"], player["StageSelected"]) = (1000005, 1000005));
        var lobby = TitleScreenController.instance!;
        lobby.agenda!.Destroy();
        var (goodies, rewards) = (lobby.endlessGoodiesPopup!, lobby.showRewardItemsPanel!);
        bool isPaid = false;
        IAPManager.instance!.Pay(new PendingPurchase { order = "1", product = "com.drx.ashbastion.gem.pack.1", item = Tin }, _ => isPaid = true);
        goodies.SetUp(false);
        WholeGame.Until(() => isPaid && goodies.expiry > 0, "the payment, and the goodies");
        Panel.Opened.ToList().ForEach(static panel => panel.Hide());
        int gems = Login.gem;
        goodies.Show();
        WholeGame.Run(0.3f);
        Find.All<EndlessGoodiesItem>().First(pack => pack.buyBtn.IsInteractable).buyBtn.Press();
        WholeGame.Until(() => !Transaction.IsRunning, "the first pack");
        IAPManager.instance.RestorePurchase();
        WholeGame.Until(() => rewards._items.Count(static cell => cell.Object.ActiveInHierarchy) == 2, "both", 10);
        Assert.Equal(gems + TinGems + 10, Login.gem);
    }

    [Fact]
    public void A_refused_grant_is_announced_and_delivered()
    {
        using var game = new WholeGame(folder);
        ToLobby();
        int gems = Login.gem;
        game.Refused = $"{Api.ShopBuy}{(int)PackageType.GemPack}/{Tin}";
        Order(() => Assert.Fail("It was refused."));
        PressBuy();
        WholeGame.Until(() => TitleScreenController.instance!.networkErrorPanel!.Object.ActiveInHierarchy, "the comfort");
        Assert.False(Transaction.IsRunning);
        game.Refused = "";
        WholeGame.Until(() => Login.gem == gems + TinGems, "the delivery");
    }

    /// <summary>It stays written down for the next lobby.</summary>
    [Fact]
    public void What_the_server_refuses_for_good_is_asked_for_once_in_a_lobby()
    {
        const string Claim = "/api/v1/forgotten";
        using var game = WholeGame.After(folder, static _ => { });
        WholeGame.Until(() => Http.Running == 0, "the end of the lobby's own look");
        bool isPaid = false;
        IAPManager.instance!.Pay(new PendingPurchase { order = "1", product = "com.drx.ashbastion.gem.pack.1", item = Tin, path = Claim }, _ => isPaid = true);
        WholeGame.Until(() => isPaid, "the payment");
        IAPManager.instance.RestorePurchase();
        WholeGame.Run(20);
        Assert.Single(game.TakeRequests(), Claim);
        Assert.Single(SaveSystem.data.purchases);
    }

    /// <summary>The gems had not come yet, so he pressed again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_buys_again_what_is_on_its_way_pays_once(bool storeHasAnswered)
    {
        using var game = WholeGame.After(folder, static _ => { });
        int gems = Login.gem;
        bool isPaid = false, isGranted = false;
        var first = new PendingPurchase { order = "1", product = "com.drx.ashbastion.gem.pack.1", item = Tin, path = IAPManager.ClaimOf(Tin)!.Value.Path };
        IAPManager.instance!.Pay(first, _ => isPaid = true);
        WholeGame.Until(() => isPaid, "the payment");
        if (!storeHasAnswered)
        {
            first.transaction = "";
        }
        Order(() => isGranted = true);
        if (!storeHasAnswered)
        {
            PressBuy();
        }
        WholeGame.Until(() => isGranted, "the gems");
        Assert.Equal((gems + TinGems, 1), (Login.gem, Login.purchaseCount));
        Assert.Empty(SaveSystem.data.purchases);
    }

    /// <summary>He was told to try again, and paid for the next one, which costs more.</summary>
    [Fact]
    public void A_refill_of_energy_comes_also_where_its_answer_gets_lost()
    {
        using var game = WholeGame.After(folder, static player => player["FreeGem"] = 1000);
        var energy = Header.Instance.energyPanel!;
        energy.Show();
        WholeGame.Run(0.5f);
        game.Lost = Api.BuyEnergyGem;
        ((EnergyPanel)energy).gemBtn.Press();
        WholeGame.Until(() => !energy.Object.ActiveInHierarchy, "the refill");
        WholeGame.Until(() => Login.gem == 900, "its price");
    }

    [Fact]
    public void Every_pack_has_a_claim()
    {
        using var game = new WholeGame(folder);
        WholeGame.Until(() => IAPManager.instance is { IsInitialized: true }, "the store's goods");
        Assert.Empty(StoreListing.Products.Keys.Except(ServerTables.Store.Keys));
        Assert.All(ServerTables.Store, pack => Assert.True(IAPManager.ClaimOf(pack.Key) is not null && ArtLibrary.Has(pack.Value.picture), $"pack {pack.Key}: no claim, or no picture {pack.Value.picture}"));
        Assert.All(ServerTables.Offers, offer => Assert.Equal("/api/v1/" + offer.path, IAPManager.ClaimOf(offer.packId)?.Path));
        Assert.Equal(2310001, IAPManager.GetItemIDFromProductID("com.drx.ashbastion.stage.pack.1.x2"));
    }
}
