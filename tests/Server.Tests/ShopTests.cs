/*
 * Tests the shop against a running server, from the store purse to the contents of packs and
 * crates. Gems are bought in two steps: Pay takes money from the purse and returns a transaction,
 * and a post to the shop trades that transaction for the pack. Waiting times, daily limits and the
 * purse's growth are reached by setting the test server's Later. Each test starts a server of its
 * own, so balances and counters begin afresh.
 */
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>The purse, the till behind it, and what the shop promises on its cards.</summary>
public sealed class ShopTests
{
    /// <summary>
    /// Ends inside the pack id; the pack number completes it, so 2 gives 2360000/2360002.
    /// </summary>
    const string GemPack = Api.ShopBuy + "2360000/236000";

    static async Task<RewardData> BuyGems(TestClient client, int number, string suffix = "")
    {
        // The suffix ".x2" pays through the product's twin, while the pack asked for below stays
        // the same.
        var paid = await client.Pay($"gem.pack.{number}{suffix}");
        return (await client.Post<BuyPackDataResponse>(GemPack + number, new { price_id = $"236000{number}-0", transaction_id = paid })).data;
    }

    /// <summary>
    /// The purse starts at 50, gains 2 a day and stops at 100.
    /// </summary>
    [Fact]
    public async Task The_purse_pays_what_it_holds_and_fills_by_the_day()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<double> Balance() => (await client.Get<StorePurse>(ServiceApi.StorePurse)).balance;
        Assert.Equal(50, await Balance());
        var order = new StoreOrder { product = "com.drx.ashbastion.gem.pack.5", order = "1" };
        var first = await client.Post<StorePurchase>(ServiceApi.StorePurchases, order);
        // Repeating an order number returns the first transaction and charges nothing more: the
        // balance falls once, from 50 to 0.01.
        Assert.Equal(first.transaction, (await client.Post<StorePurchase>(ServiceApi.StorePurchases, order)).transaction);
        Assert.Equal(0.01, await Balance());
        Assert.Contains("declined", await client.Refused(ServiceApi.StorePurchases, new StoreOrder { product = "com.drx.ashbastion.gem.pack.1", order = "2" }));
        test.Later = TimeSpan.FromDays(2);
        // Two days at 2 each on top of 0.01.
        Assert.Equal(4.01, await Balance());
        // Setting the clock back must neither take money away nor add any.
        test.Later = TimeSpan.FromDays(1);
        Assert.Equal(4.01, await Balance());
        test.Later = TimeSpan.FromDays(200);
        await client.LogIn("device");
        // 198 further days at 2 would bring nearly 400, so this is the ceiling.
        Assert.Equal(100, await Balance());
    }

    [Fact]
    public async Task A_purchase_pays_only_for_its_own_pack_and_its_own_player()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        // Paid through the twin, yet good for pack 1 itself.
        var paid = await client.Pay("gem.pack.1.x2");
        object Buy(int number) => new { price_id = $"236000{number}-0", transaction_id = paid };
        // The two refusals come before the valid purchase on purpose: they show that a failed
        // attempt does not use up the payment.
        await (await test.SignIn("other")).Refused(GemPack + "1", Buy(1));
        await client.Refused(GemPack + "2", Buy(2));
        var bought = (await client.Post<BuyPackDataResponse>(GemPack + "1", Buy(1))).data;
        // Used up: again the same answer for its own pack, none for another.
        Assert.Equal(bought.userData.gem, (await client.Post<BuyPackDataResponse>(GemPack + "1", Buy(1))).data.userData.gem);
        await client.Refused(GemPack + "2", Buy(2));
        // Asked for only after a paid purchase has gone through.
        Assert.NotEmpty((await client.Post<BuyPackDataResponse>(Api.FirstIap)).data.rewards);
        // The monthly card is listed twice; either listing pays for it, under either number.
        var card = new { pack_id = 3000224, transaction_id = await client.Pay("monthly.card.3000224") };
        // Paid under the number 3000224, the card must show 30 days left.
        Assert.Equal(30, (await client.Post<MonthlyCardRewardResponse>(Api.MonthlyCard, card)).data.monthlyCardData[0].timeLeftIAP);
    }

    [Fact]
    public async Task Every_product_has_its_twin_at_the_same_price()
    {
        await using var test = await TestServer.StartAsync();
        var products = (await (await test.SignIn()).Get<List<StoreProduct>>(ServiceApi.StoreProducts)).ToDictionary(product => product.id);
        var twins = products.Values.Where(product => product.id.EndsWith(".x2")).ToList();
        // One twin for each entry of the store table, plus 200 products that are outside the table
        // and have no twin.
        Assert.Equal((ServerTables.Store.Count, 2 * ServerTables.Store.Count + 200), (twins.Count, products.Count));
        // Cutting the last three characters, ".x2", gives the id of the plain product.
        Assert.All(twins, twin => Assert.Equal(products[twin.id[..^3]].price, twin.price));
        Assert.All(products.Values, product => Assert.InRange(product.price, 0.01, 200));
    }

    /// <summary>
    /// Signing in on three days running opens the coupon shop, and the first pack then brings more
    /// than the second.
    /// </summary>
    [Fact]
    public async Task Gem_packs_bring_what_their_cards_promise()
    {
        await using var test = await TestServer.StartAsync(profile: "variants");
        var client = await test.SignIn();
        Assert.Equal(0, (await client.Profile()).couponShopExpiry);
        // SignIn was day 0; these logins are days 1 and 2.
        for (var day = 1; day < 3; day++)
        {
            test.Later = TimeSpan.FromDays(day);
            await client.LogIn("device");
        }
        var me = await client.Profile();
        // Three days after Start, which is 24 hours after the third login.
        Assert.Equal((TestServer.Start + TimeSpan.FromDays(3)).ToUnixTimeSeconds(), me.couponShopExpiry);
        // 1410 gems for the first pack and the plain 450 for the same pack right after; the coupon
        // then counts as used.
        Assert.Equal(3 * 450 + 60, (await BuyGems(client, 2)).rewards[0].value);
        Assert.Equal(450, (await BuyGems(client, 2)).rewards[0].value);
        Assert.True((await client.Profile()).isUseCoupon);
    }

    [Fact]
    public async Task After_the_last_free_crate_of_a_day_the_next_one_comes_at_midnight()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        // Pairs of hours since Start and hours to wait. The crate opened at hour 4 is the day's
        // last, so its wait runs 12 hours to midnight at hour 16; there a new day begins with the
        // usual 4.
        foreach (var (hour, wait) in new[] { (0, 4), (4, 12), (16, 4) })     // midnight is 16 hours away
        {
            test.Later = TimeSpan.FromHours(hour);
            await client.WatchFilm();
            var opened = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2350000/2350001", new { price_id = "2350001-0" })).data;
            // The server reports the wait in seconds, so 4 hours are 14400.
            Assert.Equal(wait * 3600, opened.itemData.timeRemaining);
        }
    }

    [Fact]
    public async Task Crates_keep_their_promise_and_free_ones_their_pause()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var key = new { price_id = "2320002-0" };
        await client.WatchFilm();
        await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2320000/2320002", key);
        // Straight after the first opening, with no new film, the same crate is refused.
        await client.Refused(Api.ShopBuy + "2320000/2320002", key);
        // The pause must be over after 299 seconds.
        test.Later = TimeSpan.FromSeconds(299);
        await client.WatchFilm();
        await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2320000/2320002", key);

        // Two packs supply the gems for the 18 crates below.
        await BuyGems(client, 4);
        await BuyGems(client, 4);
        var supplies = new { price_id = "2340001-0" };
        // The shop's listing gives the counter before the first crate; afterwards each answer
        // serves as the state before the next.
        GroupItemData before = (await client.Get<ShopDataResponse>(Api.Shop)).data.Find(group => group.groupId == PackageType.SGradeSuppliesPack)!.packItems[0];
        var plain = 0;
        for (var i = 0; i < 18; i++)
        {
            var opened = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2340000/2340001", supplies)).data;
            var excellent = opened.rewards[0].currentRarity >= Rarity.Excellent;
            // upOpen counts the crates up to the promised one: at 1, the next must be excellent,
            // above 1 it may be.
            Assert.True(excellent || before.upOpen > 1);
            plain += excellent ? 0 : 1;
            // An excellent item resets the counter to 8, even when it comes early; otherwise it
            // drops by one, as from 8 to 7.
            Assert.Equal(excellent ? 8 : before.upOpen - 1, opened.itemData.upOpen);
            before = opened.itemData;
        }
        // At least 6 plain crates are needed, so a server that always gave excellent gear would
        // fail.
        Assert.True(plain > 5, $"only {plain} of 18 were not excellent");
    }

    /// <summary>
    /// Both cases start from the same past, with 49 crates of 2340001 already counted.
    /// </summary>
    [Theory]
    [InlineData("2340000/2340001", "2340001-0", true)]      // the fiftieth of the dearest
    [InlineData("2350000/2350001", "2350001-1", false)]     // one that promises nothing
    public async Task The_best_gear_comes_when_it_was_promised_and_not_with_every_crate(string crate, string price, bool promised)
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        // Done after signing in, because the player must exist, and before the crate is opened,
        // which has to see the changed state.
        test.Change(player => (player.FreeGem, player.SilverKey, player.Used["down 2340001"]) = (300, 1, 49));
        var opened = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + crate, new { price_id = price })).data;
        // The promised crate must carry both the mark and the rarity, the other neither.
        Assert.Equal((promised, promised), (opened.rewards[0].isSupper, opened.rewards[0].currentRarity >= Rarity.Excellent));
        // The fiftieth crate sets the countdown back to 50; a crate without a promise reports 0.
        Assert.Equal(promised ? 50 : 0, opened.itemData.downOpen);
    }
}
