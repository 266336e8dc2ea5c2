using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>Tasks and live events: what a claim takes, how long it can be made, and what a new day changes.</summary>
public sealed class EventTests
{
    const string Carnival = "3000003";
    const string Tombola = "3000005";

    static async Task<LiveOpsData> Live(TestClient client) => (await client.Get<LiveOpsDataResponse>(Api.LiveOps)).data;

    static async Task<T> On<T>(TestServer test, int day, Func<Task<T>> act)
    {
        test.Later = TimeSpan.FromDays(day - 1);
        return await act();
    }

    [Fact]
    public async Task One_claim_takes_all_that_is_ready_summed_by_kind()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await On(test, 2, () => client.LogIn("device"));
        await On(test, 3, () => client.LogIn("device"));
        var model = await client.Get<EventsDataResponse>(Api.Events);
        var gifts = model.EventDatas.Find(row => row.eventType == EventType.RookieLoginGifts)!;
        var ready = gifts.tabs.SelectMany(tab => tab.tasks).Where(task => task.status == TaskStatus.Completed).ToList();
        Assert.Equal(3, ready.Count);
        var before = await client.Profile();
        var claimed = (await client.Post<EventsDataResponse>(Api.ClaimEventTask, new EventRequestData(gifts.dataId, ready[1].dataId, gifts.tabs[1].dataId))).data;
        int Promised(ResourceType type) => ready.SelectMany(task => task.rewards).Where(reward => reward.type == type).Sum(reward => reward.value);
        Assert.Equal((before.gem + Promised(ResourceType.Gem), before.gold + Promised(ResourceType.Gold)), (claimed.userData.gem, claimed.userData.gold));
        Assert.Equal(Promised(ResourceType.Gem), Assert.Single(claimed.claimRewards, reward => reward.type == ResourceType.Gem).value);
        await client.Refused(Api.ClaimEventTask, new EventRequestData(gifts.dataId, ready[0].dataId, gifts.tabs[0].dataId));
    }

    /// <summary>It can have been a few minutes long, where the server's midnight falls into the evening.</summary>
    [Fact]
    public async Task The_last_day_of_the_calendar_waits_like_all_others()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        test.Change(player => player.DayCount = 27);
        var old = await On(test, 2, Calendar);
        foreach (var day in old.tabs[0].tasks.Take(27))
        {
            await Claim(day);
        }
        var next = await On(test, 3, Calendar);
        Assert.Equal((28, 1), (old.taskPoint, next.taskPoint));
        Assert.Equal(Worth([next.tabs[0].tasks[0], old.tabs[0].tasks[27], .. old.milestone]), await Claim(next.tabs[0].tasks[0]));
        next = await On(test, 4, Calendar);
        Assert.Equal(Worth([next.tabs[0].tasks[1]]), await Claim(next.tabs[0].tasks[1]));

        async Task<EventData> Calendar()
        {
            await client.LogIn("device");
            return (await client.Get<EventsDataResponse>(Api.Events)).EventDatas.Find(row => row.eventType == EventType.DailyRewards)!;
        }

        async Task<int> Claim(TaskData day) =>
            Sum((await client.Post<EventsDataResponse>(Api.ClaimEventTask, new EventRequestData(old.dataId, day.dataId, old.tabs[0].dataId))).data.claimRewards);

        static int Worth(List<TaskData> presents) => Sum(presents.SelectMany(present => present.rewards));

        static int Sum(IEnumerable<BaseRewardData> rewards) => rewards.Where(reward => reward.type is not (ResourceType.Gold or ResourceType.PatrolGold)).Sum(reward => reward.value);
    }

    [Fact]
    public async Task Dailies_count_the_day_weeklies_the_week_achievements_all_and_a_carnival_its_own()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        List<(int, string)> seen = [];
        foreach (var day in new[] { 1, 2, 8, 10 })      // the first and the eighth are Mondays, and the carnival comes on the tenth
        {
            await On(test, day, () => client.LogIn("device"));
            test.Change(player => player.Count(TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER, 10));
            var counted = (await client.Get<EventsDataResponse>(Api.Events)).EventDatas
                .FindAll(row => row.eventType is EventType.Dailies or EventType.Weeklies or EventType.Achievement)
                .Select(row => row.tabs[0].tasks.SelectMany(task => task.conditions).First(condition => condition.conditionType == TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER).currentValue);
            var missions = (await Live(client))?.LiveOpsMission.FindAll(mission => mission.TaskName == "Defeat monsters") ?? [];
            seen.Add((day, string.Join(' ', [.. counted, .. missions.Select(mission => mission.Conditions.CurrentValue)])));
        }
        Assert.Equal([(1, "10 10 10"), (2, "10 20 20"), (8, "10 10 30"), (10, "10 20 40 10")], seen);
    }

    /// <summary>Hours of patrol become gold, and a design for any slot becomes one for a certain slot.</summary>
    [Fact]
    public async Task What_becomes_the_same_thing_is_shown_once()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        for (var day = 2; day < 20; day++)
        {
            await On(test, day, () => client.LogIn("device"));
            if (day == 4)
            {
                var before = await client.Profile();
                var gifts = (await client.Post<EventsDataResponse>(Api.ClaimEventTask, new EventRequestData("e0", "e0-t1-01", "e0-t1"))).data;
                Assert.Equal(gifts.userData.gold - before.gold, Assert.Single(gifts.claimRewards, reward => reward.type == ResourceType.Gold).value);
            }
        }
        await On(test, 25, () => client.LogIn("device"));
        var days = (await client.Post<RewardMissionLiveOps>(Api.SignInMega + Carnival, new { transaction_id = await client.Pay("mega.reward.event.3000200") })).data.item_list;
        var things = days.Where(reward => reward.dataID == null).Select(reward => (reward.type, reward.itemId, reward.itemType, reward.currentRarity)).ToList();
        Assert.NotEmpty(things);
        Assert.Distinct(things);
    }

    [Fact]
    public async Task What_was_reached_can_be_claimed_until_the_event_ends_and_the_paid_row_even_later()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        for (var day = 10; day < 14; day++)
        {
            await On(test, day, () => client.LogIn("device"));
        }
        var paid = new { transaction_id = await client.Pay("mega.reward.event.3000200") };
        Assert.Equal(4, (await Live(client)).LiveOpsSignIn.CurrentValue);

        // The missions ended at the beginning of day 20, the event ends with day 21.
        await On(test, 21, () => client.LogIn("device"));
        await client.Refused(Api.UnlockSignIn + Carnival);
        await client.Refused(Api.EventLottery + Carnival);
        Assert.NotEmpty((await client.Post<RewardMissionLiveOps>(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(4, 1))).data.item_list);
        await client.Refused(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(5, 1));
        Assert.NotEmpty((await client.Post<RewardMissionLiveOps>(Api.Mission + Carnival, new MissionLiveOpsRequestBody(1, 1))).data.item_list);

        await On(test, 25, () => client.LogIn("device"));
        await client.Refused(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(3, 1));
        for (var i = 0; i < 2; i++)
        {
            var row = (await client.Post<RewardMissionLiveOps>(Api.SignInMega + Carnival, paid)).data;
            Assert.Equal(100 + 100 + 120 + 100, row.item_list.Where(reward => reward.type == ResourceType.Gem).Sum(reward => reward.value));
            Assert.Equal(50 + 420, row.user.gem);
        }
    }

    [Fact]
    public async Task Paid_days_that_nobody_took_come_by_letter()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await On(test, 10, () => client.LogIn("device"));
        await client.Post<RewardMissionLiveOps>(Api.SignInMega + Carnival, new { transaction_id = await client.Pay("mega.reward.event.3000200") });
        await On(test, 11, () => client.LogIn("device"));
        await client.Post<RewardMissionLiveOps>(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(1, 2));
        await On(test, 12, () => client.LogIn("device"));
        Assert.DoesNotContain((await client.Get<InAppMessageRespone>(Api.Inbox)).data, message => message.id == "left-behind");
        await On(test, 25, () => client.LogIn("device"));
        await client.Refused(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(2, 2));
        var letter = (await client.Get<InAppMessageRespone>(Api.Inbox)).data[0];
        var gems = (await client.Profile()).gem;
        var left = (await client.Post<ClaimRewardMessageRespone>(Api.InboxItem + letter.id)).data;
        Assert.Equal(gems + letter.listReward.Single(reward => reward.type == ResourceType.Gem).value, left.user.gem);
        Assert.Equal(left.user.gem, (await client.Post<ClaimRewardMessageRespone>(Api.InboxItem + letter.id)).data.user.gem);
        Assert.DoesNotContain((await client.Get<InAppMessageRespone>(Api.Inbox)).data, message => message.id == letter.id);
    }

    [Fact]
    public async Task An_event_goes_on_where_it_was_when_a_wrong_clock_is_put_right()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await On(test, 10, () => client.LogIn("device"));
        await client.Post<RewardMissionLiveOps>(Api.SignInMega + Carnival, new { transaction_id = await client.Pay("mega.reward.event.3000200") });
        await client.Post<RewardMissionLiveOps>(Api.SignIn + Carnival, new MissionLiveOpsRequestBody(1, 2));
        foreach (var (wrong, right, signed) in new[] { (375, 11, 1), (-8, 12, 2) })
        {
            await On(test, wrong, () => client.LogIn("device"));
            await On(test, right, () => client.LogIn("device"));
            var row = (await Live(client)).LiveOpsSignIn;
            Assert.Equal((right, true, signed, 3), (right, row.MegaReward, row.CurrentValue, row.Tabs[0].Task[1].Status));
        }
        // Nor are the gifts of the first days over.
        Assert.DoesNotContain((await client.Get<EventsDataResponse>(Api.Events)).EventDatas, row => row.eventStatus == EventStatus.Expired);
    }

    [Fact]
    public async Task Two_events_take_turns_with_the_servers_midnight()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        async Task<int> EventOn(int day) => await On(test, day, () => Live(client)) is { } live ? live.EventId : 0;
        foreach (var (day, running) in new[] { (9, 0), (10, 3000003), (23, 3000003), (24, 3000005), (37, 3000005), (38, 3000003), (52, 3000005) })
        {
            Assert.Equal((day, running), (day, await EventOn(day)));
        }
        await On(test, 53, () => client.LogIn("device"));
        var live = await Live(client);
        Assert.Null(live.LiveOpsSignIn);
        Assert.All(live.LiveOpsShop, pack => Assert.Equal(1, pack.TabType));
        await client.Refused(Api.EventShop + Tombola, new { pack_id = 3000205 });
        await client.WatchFilm();
        Assert.NotEmpty((await client.Post<RewardMissionLiveOps>(Api.EventShop + Tombola, new { pack_id = 300000520 })).data.item_list);
        Assert.Equal(0, live.LiveOpsMission[1].Conditions.ConditionMissions[0].Status);
    }

    [Fact]
    public async Task The_lottery_goes_on_until_a_new_board_is_asked_for()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await On(test, 24, () => client.LogIn("device"));
        var gems = await client.Pay("gem.pack.5");
        await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2360000/2360005", new { price_id = "2360005-0", transaction_id = gems });
        await client.Post<BuyTicketDataResponse>(Api.BuyTicket + Tombola, new { quantity = 40 });
        async Task<LotteryFlipCardData> Play(bool reset = false) =>
            (await client.Post<LotteryFlipCardDataResponse>(Api.EventLottery + Tombola, reset ? new { reset } : null)).data;
        await client.Refused(Api.EventLottery + Tombola, new { reset = true });
        var last = new LotteryFlipCardData();
        for (var i = 1; i <= 16; i++)
        {
            last = await Play();
            Assert.Equal((i, true), (last.TotalOpenItem, last.OpenItem != null));
        }
        Assert.Equal(9, last.TotalRewardItem);
        var tickets = last.LiveOpsEventGeneral.EventTicket;
        var fresh = await Play();
        Assert.Equal((0, tickets, true), (fresh.TotalRewardItem, fresh.LiveOpsEventGeneral.EventTicket, fresh.OpenItem == null));
        while ((await Play()).TotalRewardItem < 3)
        {
        }
        fresh = await Play(reset: true);
        Assert.All(fresh.LiveOpsEventGeneral.LiveOpsLotteryData.CardItem, tile => Assert.Equal(0, tile.Status));
    }
}
