using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>Offers begin, end and come back by the clock; what was paid is handed out, however late it arrives.</summary>
public sealed class OfferTests
{
    static async Task<T> Ask<T>(TestClient client, string path, bool check)
    {
        var (_, text) = await client.Send(HttpMethod.Get, path, new { check });
        return Json.Read<T>(text)!;
    }

    [Fact]
    public async Task An_offer_returns_after_its_pause()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<int?> End(bool check) => (await Ask<TimedOfferResponse>(client, Api.PurpleGauntlet, check)).data[0].Expiry;
        var first = await End(check: false);
        test.Later = TimeSpan.FromHours(3);
        Assert.Equal((first, first), (await End(check: true), await End(check: false)));
        // The pause is over: nobody has begun the next one yet.
        test.Later = TimeSpan.FromHours(25);
        Assert.Null(await End(check: true));
        Assert.Equal(first + 25 * 3600, await End(check: false));

        var late = new { transaction_id = await client.Pay("pack.purple.gauntlet") };
        test.Later = TimeSpan.FromHours(30);
        Assert.NotEmpty((await client.Post<GrantedResponse>(Api.PurpleGauntlet, late)).data.ItemList);
    }

    /// <summary>Such a pack stands for a whole day: its next one could follow at once.</summary>
    [Fact]
    public async Task A_pack_that_was_bought_does_not_come_again_on_that_day()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<long> Left() => (await client.Get<IAPValuePackRespone>(Api.CombatCare)).data[0].combatCareExpiry - (TestServer.Start + test.Later).ToUnixTimeSeconds();
        Assert.Equal(86400, await Left());
        await client.Post<IAPValuePackBuyRespone>(Api.CombatCare, new { transaction_id = await client.Pay(StoreListing.ProductOf(3000170)["com.drx.ashbastion.".Length..]) });
        Assert.InRange(await Left(), long.MinValue, 0);
        test.Later = TimeSpan.FromDays(1);
        Assert.Equal(86400, await Left());
    }

    [Fact]
    public async Task A_new_chain_of_goodies_follows_the_old_one()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<(int First, int Expiry)> Chain() => (await client.Get<EndlessGoodiesDataResponse>(Api.ShopLiveOps)).data is var data ? (data.packs[0].packId, data.Expiry) : default;
        var before = await Chain();
        await client.Refused(Api.ShopLiveOps, new { pack_id = before.First + 1 });
        var next = (await client.Post<BuyEndlessDataResponse>(Api.ShopLiveOps, new { pack_id = before.First })).data.packs;
        Assert.Equal((3, before.First + 1), (next.Count, next[0].packId));
        var late = new { pack_id = 300000403, transaction_id = await client.Pay("endless.goodies.1.300000403") };
        test.Later = DateTimeOffset.FromUnixTimeSeconds(before.Expiry) - TestServer.Start;
        await client.LogIn("device");
        var after = await Chain();
        Assert.NotEqual((before.First, before.First + 1), (after.First, after.First));
        var bought = (await client.Post<BuyEndlessDataResponse>(Api.ShopLiveOps, late)).data;
        Assert.NotEmpty(bought.rewardData);
        Assert.Equal(after.First, bought.packs[0].packId);
    }

    [Fact]
    public async Task The_next_free_pack_says_when_it_opens()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var packs = (await client.Get<EndlessGoodiesDataResponse>(Api.ShopLiveOps)).data.packs;
        int free = 0;
        while (true)
        {
            bool isShut = free == 1 && packs[0].price.priceType == CostType.Free;
            Assert.Equal(isShut ? TestServer.Start.Date.AddDays(1) : DateTime.UnixEpoch, DateTimeOffset.FromUnixTimeSeconds(packs[0].opensAt).UtcDateTime);
            if (isShut)
            {
                break;
            }
            free += packs[0].price.priceType == CostType.Free ? 1 : 0;
            string transaction = "";
            if (packs[0].price.priceType == CostType.Ads)
            {
                await client.WatchFilm();
            }
            else if (packs[0].price.priceType == CostType.IAP)
            {
                transaction = await client.Pay(StoreListing.ProductOf(packs[0].packId)["com.drx.ashbastion.".Length..]);
            }
            packs = (await client.Post<BuyEndlessDataResponse>(Api.ShopLiveOps, new { pack_id = packs[0].packId, transaction_id = transaction })).data.packs;
        }
        await client.Refused(Api.ShopLiveOps, new { pack_id = packs[0].packId });
        test.Later = TimeSpan.FromDays(1);
        Assert.Equal(0, (await client.Get<EndlessGoodiesDataResponse>(Api.ShopLiveOps)).data.packs[0].opensAt);
    }

    /// <summary>Level 1 paid for the packs of level 35; some games buy them under the product's second name.</summary>
    [Theory]
    [InlineData(300000655, Api.OutOfGold)]
    [InlineData(300000653, Api.NeedMoreUpgrade)]
    [InlineData(3000172, Api.CombatCare)]
    [InlineData(3000182, Api.EquipmentQualityUp)]
    public async Task A_pack_that_was_paid_comes_whatever_level_the_player_has_now(int pack, string path)
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        string product = StoreListing.ProductOf(pack)["com.drx.ashbastion.".Length..];
        Assert.DoesNotContain("\"item_list\":[]", (await client.Send(HttpMethod.Post, path, new { transaction_id = await client.Pay(product + ".x2") })) is (System.Net.HttpStatusCode.OK, var reply) ? reply : "\"item_list\":[]");
    }

    [Fact]
    public async Task Days_with_a_discount_count_until_the_month_ends()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.WatchFilm();
        var bought = (await client.Post<DailyDiscountReturn>(Api.DailyDiscount, new { pack_id = 30001601 })).data;
        Assert.Equal((1, TaskStatus.Completed), (bought.totalDay, bought.milestone[0].status));
        Assert.Equal(16 * 3600, bought.packDiscount.refreshTime);
        var gems = bought.user.gem;
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(gems + 60, (await client.Post<GetMilestoneRewardRespone>(Api.ClaimTotalDays, new { task_name = 1 })).user.gem);
        }
        await client.Refused(Api.ClaimTotalDays, new { task_name = 3 });
        test.Later = TimeSpan.FromDays(30);
        var april = (await client.Get<DailyDiscountRespone>(Api.DailyDiscount)).data[0];
        Assert.Equal((0, TaskStatus.Inprogress), (april.total_day, april.totalDaysPurchase[0].status));
    }

    [Fact]
    public async Task Each_template_has_its_campaign_and_each_campaign_its_packs()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var campaigns = (await client.Post<CRMCampaignDataResponse>(Api.Campaign)).data;
        Assert.Equal([1, 2, 3, 4, 5, 6], campaigns.Select(campaign => campaign.campaignTemplate).Order());
        foreach (var campaign in campaigns.Where(campaign => campaign.campaignID != 104))
        {
            Assert.InRange(campaign.IapPacks[0].campaignRewardList.Count, 1, 3);
            Assert.NotEmpty(campaign.CampaignTriggerConditions);
            Assert.Equal(campaign.campaignRepeat, campaign.campaignRepeatCondition.Count > 0);
        }
        // One purchase ends a campaign: that with three packs, too, and those that would repeat.
        foreach (int id in new[] { 102, 104 })
        {
            var pack = campaigns.Find(campaign => campaign.campaignID == id)!.IapPacks[0];
            var paid = new { campaign_id = id, iap_pack_id = pack.packId, transaction_id = await client.Pay(pack.campaignSku["com.drx.ashbastion.".Length..]) };
            Assert.NotEmpty((await client.Post<CRMPopupDataClaimResponse>(Api.BuyCampaign, paid)).data.Items);
        }
        test.Later = TimeSpan.FromDays(30);
        Assert.Equal([101, 103, 105, 106], (await client.Post<CRMCampaignDataResponse>(Api.Campaign)).data.Select(campaign => campaign.campaignID));
    }
}
