using AshBastion.Contract;

namespace AshBastion.Server.Tests;

public sealed class PlayTests
{
    static object Report(string run, int status = 0, int time = 0, int gold = 0, int designs = 0, int items = 0, int checkpoint = 0) => new
    {
        status,
        time = status == 1 ? 900 : time,
        enemy = 300,
        boss = 1,
        gold,
        random_designs = designs,
        random_equipments = items,
        monster_drop = 0,
        total_spt = 1000,
        stage = 1000000,
        game_session_id = run,
        active_skill = new Dictionary<string, int>(),
        checkpoint,
    };

    static async Task<string> Play(TestClient client) => (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;

    static int Value(EndGamePlayData data, ResourceType type) => data.listItemReward.Where(reward => reward.type == type).Sum(reward => reward.value);

    [Fact]
    public async Task A_won_run_is_paid_once_and_opens_the_next_chapter()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var before = await client.Profile();
        var run = await Play(client);
        Assert.Equal(before.energy - 5, (await client.Profile()).energy);

        var report = Report(run, status: 1, gold: 700, designs: 3, items: 1);
        var paid = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report)).data;
        var after = await client.Profile();
        Assert.Equal(before.gold + Value(paid, ResourceType.Gold), after.gold);
        Assert.True(Value(paid, ResourceType.Gold) > 700);
        Assert.Equal(3, Value(paid, ResourceType.Design));
        Assert.Single(after.equipmentDataResponse.equipmentDatas);
        Assert.Equal((1000001, 1000001), (after.dataStage.idStageCurrent, after.dataStage.idStageSelect));
        Assert.Equal(1000001, (await client.Post<LoginDataResponse>(Api.Profile, before)).data.dataStage.idStageSelect);      // beside the victory a card was bought
        Assert.Equal(ServerTables.PiggyBanks[0].gemPerRun, (await client.Get<PiggyBankUserResponse>(Api.PiggyBank)).PiggyBankUserDataConfig[0].CurrentGem);

        var again = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report)).data;
        Assert.Equal(Json.Write(paid), Json.Write(again));
        Assert.Equal(Json.Write(after), Json.Write(await client.Profile()));
        await client.Refused(Api.EndMainStage, Report("unknown", 1));
    }

    [Fact]
    public async Task A_report_whose_answer_was_cut_off_can_be_sent_again()
    {
        var cut = false;
        await using var test = await TestServer.StartAsync(trouble: path => path == Api.EndMainStage && !cut ? new Trouble(CutOff: cut = true) : null);
        var client = await test.SignIn();
        var report = Report(await Play(client), gold: 100);
        await Assert.ThrowsAnyAsync<Exception>(() => client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report));
        var before = (await client.Profile()).gold;
        Assert.Equal(before, (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, report)).data.gold);
        Assert.Equal(600, before);
    }

    [Fact]
    public async Task A_report_cannot_claim_more_than_the_stage_gives()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var paid = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), 0, 1_000_000, 1_000_000_000, 9999, 9999))).data;
        Assert.InRange(Value(paid, ResourceType.Gold), 1, 5000);
        Assert.InRange(Value(paid, ResourceType.Design), 1, 10);
        Assert.InRange(paid.listItemReward.Count(reward => reward.type == ResourceType.Equipment), 1, 3);
        Assert.Equal(1000000, (await client.Profile()).dataStage.idStageCurrent);
        await client.Refused(Api.EndMainStage, Report(await Play(client), gold: -5));
        // The floors before its checkpoint were paid when he fought there.
        var start = GameTables.Stages[0].FloorOfChest(1);
        Assert.Empty((await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), time: start, checkpoint: 600))).data.listItemReward);
    }

    /// <summary>The two parts for skills of one test group are blanks in the other, and those of late skills are for nobody yet.</summary>
    [Theory]
    [InlineData("standard", 2161003, 2161004)]
    [InlineData("variants", 2161011, 2161012)]
    public async Task Nobody_is_given_a_tech_part_for_a_skill_that_he_is_not_offered(string profile, int first, int second)
    {
        await using var test = await TestServer.StartAsync(profile: profile);
        var client = await test.SignIn();
        var parts = (await client.Get<ChoiceChestDataResponse>(Api.ChoiceChest + "2410101")).data.Rewards.ConvertAll(option => option.itemId);
        Assert.Equal(new HashSet<int> { first, second, 2161000, 2161001, 2161002, 2161005, 2161006, 2161007, 2161008, 2161009, 2161010 }, [.. parts]);
    }

    [Fact]
    public async Task The_largest_roll_of_a_gold_chest_is_paid_in_full()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), status: 1));
        var roll = 2 * GoldRoll.Largest(2, daily: false); // twice, for a film
        var paid = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), gold: 3000 + roll))).data;
        Assert.Equal(3000 + roll, Value(paid, ResourceType.Gold));
    }

    [Fact]
    public async Task A_short_chapter_has_its_chests_on_the_way_too()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        foreach (var floors in new[] { 2, 3 })
        {
            await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), time: floors - 1));
            await client.Refused(Api.RewardStage);
            await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), time: floors));
            await client.Post<GetRewardStageDataRespond>(Api.RewardStage);
        }
        await client.Refused(Api.RewardStage);
        Assert.Contains((await client.Profile()).equipmentDataResponse.equipmentDatas, item => Items.Kind(item.equipmentId)!.itemType == EquipmentType.Weapon);
    }

    [Fact]
    public async Task The_first_battle_needs_no_visit_to_the_lobby()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var energy = (await client.Get<UserEnergyDataResponse>(Api.Energy)).data;
        Assert.Equal(30, energy.energy);
        await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(energy.gameSessionID, time: 2));
        var stage = (await client.Profile()).dataStage;
        Assert.Equal((2f, 1), (stage.timeSurvived, stage.countWinLoseStages[0].loseTime));
    }

    [Fact]
    public async Task A_bonus_pays_the_part_above_one_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var paid = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), 1, gold: 700, items: 2))).data;
        var before = await client.Profile();
        await client.WatchFilm();
        await client.Refused(Api.EndMainStageBonus, new { paid.md5, bonus_value = 100, item_list = paid.listItemReward });
        await client.Refused(Api.EndMainStageBonus, new { md5 = "", bonus_value = 2 });
        for (var i = 0; i < 2; i++)
        {
            var raised = (await client.Post<EndGamePlayDataResponse>(Api.EndMainStageBonus, new { paid.md5, bonus_value = 2.5f })).data;
            var after = await client.Profile();
            Assert.Equal(2.5 * Value(paid, ResourceType.Gold), Value(raised, ResourceType.Gold));
            Assert.Equal(before.gold + 1.5 * Value(paid, ResourceType.Gold), after.gold);
            Assert.Equal(4, Value(raised, ResourceType.Equipment));
            Assert.Equal(before.equipmentDataResponse.equipmentDatas.Count + 2, after.equipmentDataResponse.equipmentDatas.Count);
        }
    }

    [Fact]
    public async Task Energy_comes_back_with_the_clock()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        for (var i = 0; i < 6; i++)
        {
            await Play(client);
        }
        Assert.Contains("energy", await client.Refused(Api.PlayMainStage));

        test.Later = TimeSpan.FromSeconds(1199);
        Assert.Equal(0, (await client.Get<UserEnergyDataResponse>(Api.Energy)).data.energy);
        test.Later = TimeSpan.FromSeconds(6001);
        var energy = (await client.Get<UserEnergyDataResponse>(Api.Energy)).data;
        Assert.Equal((5, 6000 + 1200), (energy.energy, energy.timeNextDay - (int)TestServer.Start.ToUnixTimeSeconds()));
        Assert.Equal(5, (await client.Profile()).energy);
        await Play(client);
        test.Later = TimeSpan.FromDays(3);
        Assert.Equal(30, (await client.Get<UserEnergyDataResponse>(Api.Energy)).data.energy);
    }

    [Fact]
    public async Task A_revival_costs_what_the_server_says()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await Play(client);
        await client.Refused(Api.Revive, new { price_type = "ReviveToken", price_value = 0 });
        await client.Refused(Api.Revive, new { price_type = "Gem", price_value = 80 });
        await client.Refused(Api.Revive, new { price_type = "Gold", price_value = 1 });
        var left = (await client.Post<DataReviveResponse>(Api.Revive, new { price_type = "ReviveToken", price_value = 1 })).data;
        Assert.Equal((0, 50), (left.revive_token, left.gem));
        await client.Refused(Api.Revive, new { price_type = "ReviveToken", price_value = 1 });
    }

    [Fact]
    public async Task Talents_are_bought_in_order_and_count_in_the_battle()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<LoginData> Buy(int id)
        {
            var (status, body) = await client.Send(HttpMethod.Patch, Api.EvolveUpdateEvolve + id, new { id = id.ToString() });
            return status == System.Net.HttpStatusCode.OK ? Json.Read<LoginDataResponse>(body)!.data : null!;
        }
        Assert.Null(await Buy(2));
        var one = await Buy(1);
        Assert.Equal((1, 400), (one.evolve.currentEvolveID, one.gold));
        Assert.Equal(1, one.evolve.bonusStatsData[1].value);
        Assert.Equal(400, (await Buy(1)).gold);
    }

    [Fact]
    public async Task Key_talents_are_paid_once_and_the_strongest_raise_plain_numbers()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var price = GameTables.Evolve.Where(row => row.keyEvolve?.keyEvoID is 9 or 10).Sum(row => row.keyEvolve.cost.value);
        test.Change(player => (player.Level, player.Dna, player.KeyTalent) = (50, price, 8));
        List<string> seen = [];
        foreach (var id in new[] { 10, 9, 9, 10 })
        {
            var (status, _) = await client.Send(HttpMethod.Patch, Api.EvolveUpdateKeyEvolve + id, new { id = id.ToString() });
            seen.Add($"{status}: {string.Join(' ', (await client.Profile()).evolve.bonusStatsData.Select(stat => stat.value))}");
        }
        Assert.Equal(["BadRequest: 0 0 0 0", "OK: 600 60 0 0", "OK: 600 60 0 0", "OK: 600 60 10 0"], seen);
        Assert.Equal(0, (await client.Profile()).dna);
    }

    [Fact]
    public void Gold_never_turns_into_debts()
    {
        var player = new PlayerRecord { FreeGold = int.MaxValue - 8, PaidGold = 5 };
        player.AddGold(100, true);
        player.AddGold(100, false);
        Assert.Equal(int.MaxValue, player.Gold);
    }

    [Fact]
    public async Task Gear_is_worn_levelled_and_merged_without_losing_anything()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        // The first openings of this crate are fixed, and a new player holds the key for one.
        async Task<string> Bag() => string.Join(' ', (await client.Get<MyBagDataResponse>(Api.MyBag)).data.datas.Select(held => $"{held.value} {held.name}"));
        Assert.Contains("1 Silver Key", await Bag());
        var bought = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2350000/2350001", new { price_id = "2350001-1" })).data;
        var item = Assert.Single(bought.userData.equipmentDataResponse.equipmentDatas);
        await client.Refused(Api.ShopBuy + "2350000/2350001", new { price_id = "2350001-1" });
        Assert.DoesNotContain("Silver Key", await Bag());

        var slot = item.equipmentType.ToString().ToLowerInvariant();
        var wrong = slot == "weapon" ? "shoes" : "weapon";
        var worn = (await client.Post<LoginDataResponse>(Api.EquipBySlot, new Dictionary<string, string> { [slot] = item.dataId, [wrong] = item.dataId })).data;
        Assert.Single(Json.Write(worn.equipmentDataResponse.equipedData).Split($"\"{item.dataId}\"").Skip(1));

        var gold = worn.gold;
        var up = (await client.Post<LoginDataResponse>(Api.LevelUpEquipment, new { id = item.dataId })).data;
        Assert.Equal((1, gold - (int)item.levelUpPrice.First(price => price.type == ResourceType.Gold).value), (up.equipmentDataResponse.equipmentDatas[0].currentLevel, up.gold));
        await client.Refused(Api.LevelUpMaxEquipment, new { id = item.dataId });
        var down = (await client.Post<LoginDataResponse>(Api.LevelDownEquipment, new { id = item.dataId })).data;
        Assert.Equal(Json.Write(worn), Json.Write(down));
        await client.Refused(Api.MergeEquipment, new { id = item.dataId, sacrifice = new[] { item.dataId, item.dataId } });
        await client.Refused(Api.MergeAllEquipment);
    }

    [Fact]
    public async Task Three_of_a_kind_merge_into_the_next_rarity()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        // Enough runs that some item comes three times.
        for (var day = 0; ; day++)
        {
            test.Later = TimeSpan.FromDays(day);
            for (var i = 0; i < 6; i++)
            {
                await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Report(await Play(client), 1, items: 2));
                await client.Post<LoginDataResponse>(Api.Profile, new { data_stage = new { id_stage_current = 1000009, id_stage_select = 1000000 } });
            }
            var items = (await client.Profile()).equipmentDataResponse.equipmentDatas;
            var three = items.Where(item => item.currentRarity == Rarity.Normal).GroupBy(item => item.equipmentId).FirstOrDefault(kind => kind.Count() >= 3)?.ToList();
            if (three == null)
            {
                Assert.True(day < 30);
                continue;
            }
            var other = items.First(item => item.equipmentId != three[0].equipmentId);
            await client.Refused(Api.MergeEquipment, new { id = three[0].dataId, sacrifice = new[] { three[1].dataId, other.dataId } });
            await client.Refused(Api.MergeEquipment, new { id = three[0].dataId, sacrifice = new[] { three[1].dataId, three[1].dataId } });
            await client.Post<LoginDataResponse>(Api.LevelUpEquipment, new { id = three[1].dataId });
            var merged = (await client.Post<MergeSuccessDataResponse>(Api.MergeEquipment, new { id = three[0].dataId, sacrifice = new[] { three[1].dataId, three[2].dataId } })).data;
            Assert.Equal((three[0].dataId, Rarity.Good), (merged.rewards[0].dataID, merged.rewards[0].currentRarity));
            Assert.Equal(three[1].levelUpPrice.Sum(price => price.value), merged.downRewards.Sum(refund => refund.value));
            await client.Refused(Api.MergeEquipment, new { id = other.dataId, sacrifice = new[] { three[1].dataId, three[2].dataId } });
            await client.Refused(Api.MergeEquipment, new { id = merged.rewards[0].dataID, sacrifice = new[] { "2420000", "2420000" } });
            Assert.Equal(items.Count - 2, merged.user.equipmentDataResponse.equipmentDatas.Count);
            return;
        }
    }

    [Fact]
    public async Task Presents_tasks_and_patrols_pay_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var message = (await client.Get<InAppMessageRespone>(Api.Inbox)).data[0];
        var gift = (await client.Post<ClaimRewardMessageRespone>(Api.InboxItem + message.id)).data;
        Assert.Equal(MessageStatus.Claimed, gift.messageData.status);
        Assert.Equal(gift.user.gold, (await client.Post<ClaimRewardMessageRespone>(Api.InboxItem + message.id)).data.user.gold);

        var login = (await client.Get<EventsDataResponse>(Api.Events)).EventDatas.Find(row => row.eventType == EventType.RookieLoginGifts)!;
        Assert.Equal([TaskStatus.Completed, TaskStatus.None], login.tabs.Take(2).Select(tab => tab.status));
        var claim = new EventRequestData(login.dataId, login.tabs[0].tasks[0].dataId, login.tabs[0].dataId);
        var gems = (await client.Post<EventsDataResponse>(Api.ClaimEventTask, claim)).data.userData.gem;
        Assert.True(gems > gift.user.gem);
        Assert.Equal(gems, (await client.Post<EventsDataResponse>(Api.ClaimEventTask, claim)).data.userData.gem);
        await client.Refused(Api.ClaimEventTask, new EventRequestData(login.dataId, login.tabs[1].tasks[0].dataId, login.tabs[1].dataId));

        await client.Post<DataRewardPatrolResponse>(Api.OfflineEarning);    // a new player finds something at once
        await client.Refused(Api.OfflineEarning);
        test.Later = TimeSpan.FromHours(2);
        var patrol = (await client.Post<DataRewardPatrolResponse>(Api.OfflineEarning)).data;
        Assert.Equal(6000, patrol.listItems[0].value);
        await client.Refused(Api.OfflineEarning);
    }

    /// <summary>The red dot calls after ten minutes. Only whole designs came, one an hour: who followed it got none.</summary>
    [Fact]
    public async Task A_patrol_that_is_claimed_often_brings_as_many_designs()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var designs = 0;
        for (var claims = 0; claims < 96; claims++)
        {
            test.Later += TimeSpan.FromMinutes(15);
            designs += (await client.Post<DataRewardPatrolResponse>(Api.OfflineEarning)).data.listItems.Where(reward => reward.type == ResourceType.Design).Sum(reward => reward.value);
        }
        Assert.InRange(designs, 12, 36);        // 24 hours
    }

    [Fact]
    public async Task The_store_must_know_a_purchase_and_it_counts_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var buy = new { price_id = "2360001-0", transaction_id = "made up", context_id = "" };
        await client.Refused(Api.ShopBuy + "2360000/2360001", buy);
        await client.Refused(Api.FirstIap);

        var purchase = await client.Post<StorePurchase>(ServiceApi.StorePurchases, new StoreOrder { product = "com.drx.ashbastion.gem.pack.1", order = "1" });
        Assert.Single(await client.Get<List<StorePurchase>>(ServiceApi.StorePurchases));
        buy = buy with { transaction_id = purchase.transaction };
        await client.Refused(Api.ShopBuy + "2360000/2360002", buy with { price_id = "2360002-0" });
        var first = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2360000/2360001", buy)).data.userData;
        var second = (await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2360000/2360001", buy)).data.userData;
        Assert.True(first.paidGem > 0);
        Assert.Equal((first.gem, 1), (second.gem, second.purchaseCount));
        Assert.Empty(await client.Get<List<StorePurchase>>(ServiceApi.StorePurchases));
        await client.Post<BuyPackDataResponse>(Api.FirstIap);
    }
}
