using System.Net;
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>Plays on through the modes, the shop and the events that open later.</summary>
public sealed class LifeTests
{
    static async Task<EndGamePlayData> Win(TestClient client)
    {
        var run = (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;
        return (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, new
        {
            status = 1,
            time = 900,
            enemy = 500,
            boss = 2,
            gold = 900,
            random_designs = 6,
            random_equipments = 2,
            monster_drop = 0,
            total_spt = 600000,
            game_session_id = run,
            active_skill = new Dictionary<string, int>(),
        })).data;
    }

    static async Task<TestClient> Veteran(TestServer test, int stages = 5)
    {
        var client = await test.SignIn();
        for (var i = 0; i < stages; i++)
        {
            await Win(client);
        }
        return client;
    }

    static async Task<StorePurchase> Pay(TestClient client, string product) =>
        await client.Post<StorePurchase>(ServiceApi.StorePurchases, new StoreOrder { product = "com.drx.ashbastion." + product, order = Guid.NewGuid().ToString() });

    [Fact]
    public async Task Stage_chests_come_in_their_order()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.Refused(Api.RewardStage);
        await Win(client);
        for (var chest = 0; chest < 3; chest++)
        {
            var next = (await client.Get<RewardStageDataRespond>(Api.RewardStage)).data;
            Assert.Equal((1000000, chest), (next.dataStage.idStageReward, next.dataStage.currentReward));
            var claimed = (await client.Post<GetRewardStageDataRespond>(Api.RewardStage)).data.claimed;
            Assert.Equal(next.rewards.Select(reward => (reward.type, reward.value)), claimed.Select(reward => (reward.type, reward.value)));
        }
        Assert.Equal(1000001, (await client.Profile()).dataStage.idStageReward);
        await client.Refused(Api.RewardStage);
    }

    [Fact]
    public async Task A_trial_opens_the_next_and_pays_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.Refused(Api.EndTrials, new TrialsRequestData(1000000, 2, 2));
        await client.Refused(Api.TrialsReward, new TrialsRequestData(1000000, 0, 1));
        await client.Post<TrialsDataResponse>(Api.EndTrials, new TrialsRequestData(1000000, 2, 1));
        var paid = (await client.Post<TrialsDataResponse>(Api.TrialsReward, new TrialsRequestData(1000000, 0, 1))).data;
        Assert.Equal([TaskStatus.Claimed, TaskStatus.Inprogress, TaskStatus.None], paid.trialsChapterDatas[0].trialsStageDatas.Select(trial => trial.status));
        Assert.True(paid.user.dna > 0);
        Assert.Equal(paid.user.dna, (await client.Post<TrialsDataResponse>(Api.TrialsReward, new TrialsRequestData(1000000, 0, 1))).data.user.dna);
    }

    /// <summary>There are thirty of them, and the mission comes every week.</summary>
    [Fact]
    public async Task A_trial_that_is_won_again_is_the_weeks_trial_and_no_new_one()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.Post<TrialsDataResponse>(Api.EndTrials, new TrialsRequestData(1000000, 2, 1));
        test.Later = TimeSpan.FromDays(7);
        Assert.Equal((0, 1), await Won());
        await client.Post<TrialsDataResponse>(Api.EndTrials, new TrialsRequestData(1000000, 2, 1));
        Assert.Equal((1, 1), await Won());

        async Task<(int Week, int Ever)> Won()
        {
            var events = (await client.Get<EventsDataResponse>(Api.Events)).EventDatas;
            int In(EventType type) => events.Find(row => row.eventType == type)!.tabs.SelectMany(tab => tab.tasks)
                .First(task => task.conditions[0].conditionType == TaskConditionType.TASK_CONDITION_17_CLEAR_CHALLENGE_STAGE_X_TIMES).conditions[0].currentValue;
            return (In(EventType.Weeklies), In(EventType.Achievement));
        }
    }

    [Fact]
    public async Task The_daily_challenge_has_its_runs_and_chests()
    {
        await using var test = await TestServer.StartAsync();
        await (await test.SignIn()).Refused(Api.PlayDailyChallenge);
        var client = await Veteran(test);
        test.Later = TimeSpan.FromDays(1);
        var run = (await client.Post<UserEnergyDataResponse>(Api.PlayDailyChallenge)).data;
        Assert.Equal(20, run.energy);
        await client.Refused(Api.PlayDailyChallenge);
        test.Later += TimeSpan.FromSeconds(400);
        var paid = (await End(status: 0, time: 90000)).data.listItemReward;
        Assert.Equal(2, paid.Count(reward => reward.type == ResourceType.Equipment));
        Assert.Equal([2, 2, 0], await Chests());
        await client.Post<MileStoneChestRewardResponse>(Api.ClaimDailyChallenge, new { milestone = 180 });
        await client.Refused(Api.ClaimDailyChallenge, new { milestone = 600 });
        await client.Refused(Api.ClaimDailyChallenge, new { milestone = 181 });
        Assert.Contains("gems", await client.Refused(Api.PlayDailyChallengeWithGem));

        test.Later += TimeSpan.FromDays(1);
        run = (await client.Post<UserEnergyDataResponse>(Api.PlayDailyChallenge)).data;
        test.Later += TimeSpan.FromSeconds(400);
        await End(status: 1, time: 400);
        Assert.Equal([2, 2, 2], await Chests());

        // The chests of a day that is gone cannot be opened any more, also when its map is back.
        test.Later += TimeSpan.FromDays(1);
        run = (await client.Post<UserEnergyDataResponse>(Api.PlayDailyChallenge)).data;
        test.Later += TimeSpan.FromDays(7);
        await client.Post<UserEnergyDataResponse>(Api.PlayDailyChallenge);      // the next one begins before the report of that day arrives
        Assert.Equal(20, (await End(status: 0, time: 400)).data.listItemReward.Find(reward => reward.type == ResourceType.Gem)?.value);
        Assert.Equal([0, 0, 0], await Chests());

        async Task<IEnumerable<int>> Chests() =>
            (await client.Get<DailyChallengeResponse>(Api.DailyChallenge)).data.daily_challenge.milestone_chest.Select(chest => chest.status);

        Task<EndGamePlayDataResponse> End(int status, int time) => client.Post<EndGamePlayDataResponse>(Api.EndDailyChallenge, new
        {
            status,
            time,
            enemy = 500,
            boss = 0,
            gold = 100,
            random_designs = 0,
            random_equipments = 0,
            random_gadgets = 0,
            monster_drop = 3,
            total_spt = 1,
            game_session_id = run.gameSessionID,
        });
    }

    [Fact]
    public async Task The_gold_mine_pays_for_runs_that_were_started()
    {
        await using var test = await TestServer.StartAsync();
        var client = await Veteran(test);
        await client.Refused(Api.EndGoldMine, new { status = 1, gold = 9000 });
        var first = (await client.Post<GoldMineDataResponse>(Api.PlayGoldMine)).data;
        Assert.Equal((1, 0), (first.playRemain, (await client.Post<GoldMineDataResponse>(Api.PlayGoldMine)).data.playRemain));
        await client.Refused(Api.PlayGoldMine);
        Assert.Contains("gems", await client.Refused(Api.Revive, new { price_type = "Gem", price_value = 1280 }));     // a later revival's price is known here too
        var before = (await client.Profile()).gold;
        // The first one's report comes late. That of an older game names no run, and comes twice.
        Assert.Equal(before + 5000, (await client.Post<GoldMineDataResponse>(Api.EndGoldMine, new { status = 1, gold = 5000, game_session_id = first.gameSessionID })).data.gold);
        Assert.Equal(before + 14000, (await client.Post<GoldMineDataResponse>(Api.EndGoldMine, new { status = 1, gold = 9000 })).data.gold);
        Assert.Equal((before + 14000, 9000), await client.Post<GoldMineDataResponse>(Api.EndGoldMine, new { status = 1, gold = 9000 }) is { data: var again } ? (again.gold, again.rewardGold) : default);
    }

    [Fact]
    public async Task Cards_funds_and_offers_are_sold_and_pay_by_the_day()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<int> Patrol() => (await client.Get<DataPatrolResponse>(Api.OfflineEarning)).data.goldPerHour;
        var gold = await Patrol();
        var card = await Pay(client, "monthly.card.2");
        var bought = (await client.Post<MonthlyCardRewardResponse>(Api.MonthlyCard, new { pack_id = 30001022, transaction_id = card.transaction })).data;
        Assert.True(bought.user.skipAds);
        Assert.Equal((0, 30), (bought.monthlyCardData[0].timeLeftIAP, bought.monthlyCardData[1].timeLeftIAP));
        Assert.Equal(50, (await client.Get<UserEnergyDataResponse>(Api.Energy)).data.maxEnergy);
        Assert.Equal(1.4 * gold, await Patrol());
        var gems = (await client.Post<MonthlyCardRewardResponse>(Api.ClaimMonthlyCard, new { pack_id = 30001022 })).data.user.gem;
        Assert.Equal(gems, (await client.Post<MonthlyCardRewardResponse>(Api.ClaimMonthlyCard, new { pack_id = 30001022 })).data.user.gem);
        await client.Refused(Api.ClaimMonthlyCard, new { pack_id = 30001021 });

        // A look does not start the offer; opening its popup does.
        static object Check(bool test) => new { check = test };
        var (_, look) = await client.Send(HttpMethod.Get, Api.NeedMoreUpgrade, Check(true));
        Assert.Null(Json.Read<TimedOfferResponse>(look)!.data[0].Expiry);
        var (_, open) = await client.Send(HttpMethod.Get, Api.NeedMoreUpgrade, Check(false));
        Assert.Equal(7200, Json.Read<TimedOfferResponse>(open)!.data[0].Expiry - TestServer.Start.ToUnixTimeSeconds());
        var offer = await Pay(client, "pack.needmoreupgrade");
        var packed = (await client.Post<GrantedResponse>(Api.NeedMoreUpgrade, new { transaction_id = offer.transaction })).data;
        Assert.Equal(2, packed.UserData.purchaseCount);
        Assert.NotEmpty(packed.ItemList);

        test.Later = TimeSpan.FromDays(2);
        Assert.Equal(24 * await Patrol(), (await client.Get<DataPatrolResponse>(Api.OfflineEarning)).data.listItems[0].value);

        // What came in while the card ran stays.
        test.Later = TimeSpan.FromDays(31);
        var afterwards = await client.Profile();
        Assert.Equal((50, false), (afterwards.energy, afterwards.skipADS));
    }

    [Fact]
    public async Task A_fund_pays_each_level_that_was_reached_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        test.Change(player => player.Level = 10);
        const int Free = 30001031, Premium = 30001032;
        static object Row(int fund, int level) => new { pack_id = fund, level_required = level };
        await client.Refused(Api.ClaimGrowthFunds, Row(Premium, 10));
        await client.Post<GrowthFundsDataUserResponse>(Api.GrowthFunds, new { pack_id = Premium, transaction_id = (await Pay(client, "growth.fundpremium")).transaction });
        foreach (var fund in new[] { Free, Premium })
        {
            await client.Refused(Api.ClaimGrowthFunds, Row(fund, 15));
            var before = await client.Profile();
            var paid = (await client.Post<GrowthFundsRewardDataResponse>(Api.ClaimGrowthFunds, Row(fund, 10))).data.rewardDatas[0];
            await client.Post<GrowthFundsRewardDataResponse>(Api.ClaimGrowthFunds, Row(fund, 10));
            Assert.Equal((ResourceType.Gem, before.gem + paid.value), (paid.type, (await client.Profile()).gem));
        }
    }

    /// <summary>Two weeks of a player who tries everything, often at the wrong time.</summary>
    [Fact]
    public async Task A_long_life_never_breaks_the_server()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var dice = new Random(7);
        var log = new Dictionary<string, int>();
        string[] gets = [Api.Profile, Api.Events, Api.LiveOps, Api.Shop, Api.DailyDiscount, Api.PiggyBank, Api.ShopLiveOps, Api.OfflineEarning, Api.Trials, Api.MyBag];
        string[] posts = [Api.OfflineEarning, Api.MergeAllEquipment, Api.MergeAllGadget, Api.RewardStage, Api.BuyEnergyAds, Api.BuyEnergyGem, Api.EventLottery + "3000003", Api.UnlockSignIn + "3000003"];
        async Task Try(string path, object? body = null, HttpMethod? method = null)
        {
            var (status, text) = await client.Send(method ?? HttpMethod.Post, path, body);
            if (status == HttpStatusCode.InternalServerError)
            {
                Assert.Fail($"{path} {Json.Write(body)}: {text} {File.ReadAllText(Path.Combine(test.Folder, "requests.log")).Split(" failed at ").ElementAtOrDefault(1)}");
            }
            var name = path.Split('/')[3] + (status == HttpStatusCode.OK ? " granted" : " refused");
            log[name] = log.GetValueOrDefault(name) + 1;
        }
        for (var day = 0; day < 14; day++)
        {
            for (var hour = 0; hour < 24; hour += 12)
            {
                test.Later = new TimeSpan(day, hour, 0, 0);
                if (day == 10 && hour == 0)
                {
                    // The carnival begins, and the gems are long spent.
                    await client.LogIn("device");
                    var gems = await Pay(client, "gem.pack.5");
                    await Try(Api.ShopBuy + "2360000/2360005", new { price_id = "2360005-0", transaction_id = gems.transaction });
                }
                var me = await client.Profile();
                Assert.True(me is { gold: >= 0, gem: >= 0, energy: >= 0, dna: >= 0, silverKey: >= 0 }, Json.Write(me));
                if (me.energy >= 5)
                {
                    await Win(client);
                }
                foreach (var path in gets)
                {
                    await Try(path, null, HttpMethod.Get);
                }
                foreach (var path in posts)
                {
                    await client.WatchFilm();
                    await Try(path);
                }
                await Try(Api.QuickOfflineEarning, new { cost_type = dice.Next(2) == 0 ? "Ads" : "Energy" });
                await Try(Api.EvolveUpdateEvolve + (me.evolve.currentEvolveID + 1), null, HttpMethod.Patch);
                await Try(Api.EvolveUpdateKeyEvolve + (me.evolve.currentKeyEvolveID + 1), null, HttpMethod.Patch);
                foreach (var row in (await client.Get<EventsDataResponse>(Api.Events)).EventDatas)
                {
                    foreach (var task in row.tabs.SelectMany(tab => tab.tasks).Where(task => task.status == TaskStatus.Completed).Take(4))
                    {
                        await Try(Api.ClaimEventTask, new EventRequestData(row.dataId, task.dataId, ""));
                    }
                    foreach (var chest in row.milestone.Where(task => task.status == TaskStatus.Completed))
                    {
                        await Try(Api.ClaimEventMilestone, new EventRequestData(row.dataId, chest.dataId, ""));
                    }
                }
                foreach (var pack in (await client.Get<ShopDataResponse>(Api.Shop)).data.SelectMany(group => group.packItems))
                {
                    await Try(Api.ShopBuy + "2340000/" + pack.packId, new { price_id = pack.price[dice.Next(pack.price.Count)].dataId });
                }
                foreach (var message in (await client.Get<InAppMessageRespone>(Api.Inbox)).data)
                {
                    await Try(Api.InboxItem + message.id);
                }
                foreach (var chest in (await client.Get<MyBagDataResponse>(Api.MyBag)).data.datas.Where(held => held.itemType == EquipmentType.Choice))
                {
                    var options = (await client.Get<ChoiceChestDataResponse>(Api.ChoiceChest + chest.itemId)).data.Rewards;
                    await Try(Api.ChoiceChest + chest.itemId, new ChoiceItemPostData { items = [options[dice.Next(options.Count)]] });
                }
                if ((await client.Get<LiveOpsDataResponse>(Api.LiveOps)).data is { } live)
                {
                    foreach (var mission in live.LiveOpsMission)
                    {
                        await Try(Api.Mission + live.EventId, new MissionLiveOpsRequestBody(mission.TabName, mission.Conditions.ConditionMissions[0].TaskName));
                    }
                    foreach (var signed in live.LiveOpsSignIn.Tabs)
                    {
                        await Try(Api.SignIn + live.EventId, new MissionLiveOpsRequestBody(signed.TabName, 1));
                    }
                    await Try(Api.Exchange + live.EventId, new ExchangeLiveOpsRequestBody(live.LiveOpsExchange[dice.Next(live.LiveOpsExchange.Count)].ExchangeId));
                    await Try(Api.BuyTicket + live.EventId, new { quantity = 1 });
                }
                me = await client.Profile();
                var gear = me.equipmentDataResponse;
                var best = gear.equipmentDatas.GroupBy(item => item.equipmentType).ToDictionary(slot => slot.Key.ToString().ToLowerInvariant(), slot => slot.MaxBy(item => item.currentRarity)!);
                await Try(Api.EquipBySlot, best.ToDictionary(slot => slot.Key, slot => slot.Value.dataId));
                foreach (var item in best.Values)
                {
                    await Try(Api.LevelUpMaxEquipment, new { id = item.dataId });
                    var same = gear.equipmentDatas.Where(other => other != item && other.equipmentType == item.equipmentType && other.currentRarity == item.currentRarity).Take(item.currentRarity == Rarity.Excellent ? 1 : 2);
                    await Try(Api.MergeEquipment, new MergeEquipmentRequestData { id = item.dataId, sacrifice = [.. same.Select(other => other.dataId)] });
                    await Try(Api.PreDowngradeEquipment, new { id = item.dataId });
                }
                foreach (var part in gear.gadgets.Take(3))
                {
                    await Try(Api.EquipGadget, new { slot = (dice.Next(2) == 0 ? "attack_" : "defense_") + dice.Next(1, 4), id = part._id });
                }
            }
        }
        var end = await client.Profile();
        Assert.True(end.level > 10 && end.dataStage.endStage && end.equipmentDataResponse.equipmentDatas.Exists(item => item.currentRarity >= Rarity.Excellent_1));
        string[] neverGranted = [.. log.Keys.Where(name => name.EndsWith(" refused") && !log.ContainsKey(name.Replace(" refused", " granted")))];
        Assert.Empty(neverGranted);
    }
}
