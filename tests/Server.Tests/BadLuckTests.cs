using System.Diagnostics;
using AshBastion.Contract;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server.Tests;

/// <summary>Clocks that were wrong, answers that got lost, purchases that come late, disks that are full or damaged.</summary>
public sealed class BadLuckTests
{
    static async Task<string> Pay(TestClient client, string product) =>
        (await client.Post<StorePurchase>(ServiceApi.StorePurchases, new StoreOrder { product = "com.drx.ashbastion." + product, order = Guid.NewGuid().ToString() })).transaction;

    static async Task<T> Ask<T>(TestClient client, string path, object body, string id)
    {
        var (_, text) = await client.Send(HttpMethod.Post, path, body, ("x-request-id", id));
        return Json.Read<T>(text)!;
    }

    static async Task<EndGamePlayData> Play(TestClient client, int status, int spent = 1)
    {
        var run = (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;
        return (await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, new
        {
            status,
            time = 0,
            enemy = 1,
            boss = 0,
            gold = 500,
            random_designs = 0,
            random_equipments = 0,
            monster_drop = 0,
            total_spt = spent,
            game_session_id = run,
        })).data;
    }

    [Fact]
    public async Task A_clock_that_was_ahead_locks_nothing()
    {
        await using var test = await TestServer.StartAsync();
        test.Later = TimeSpan.FromDays(3000);
        var client = await test.SignIn();
        for (var i = 0; i < 30; i++)
        {
            await client.LogIn("device");
        }
        var free = new { price_id = "2350001-0" };
        await client.WatchFilm();
        await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2350000/2350001", free);
        var login = (await client.Get<EventsDataResponse>(Api.Events)).EventDatas.Find(row => row.eventType == EventType.Dailies)!;

        test.Later = TimeSpan.Zero;
        await client.LogIn("device");
        Assert.True((await Play(client, 0, spent: -100000)).gold > 0);
        // An empty battery: nothing may move back that far.
        test.Later = TimeSpan.FromDays(-9000);
        var registered = (await Play(client, 0), (await client.Profile()).registerTS).registerTS;
        Assert.Equal(TestServer.Start.ToUnixTimeSeconds(), registered);
        test.Later = TimeSpan.FromDays(1);
        var days = (await client.Profile()).dayCount;
        Assert.Equal(2, days);
        await client.WatchFilm();
        await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2350000/2350001", free);
        await client.Post<DataRewardPatrolResponse>(Api.OfflineEarning);
        Assert.InRange(login.eventNextRestart, (await client.Get<EventsDataResponse>(Api.Events)).EventDatas.Find(row => row.dataId == login.dataId)!.eventNextRestart, long.MaxValue);
    }

    [Fact]
    public async Task A_second_attempt_pays_and_takes_nothing_again()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.WatchFilm();
        var first = await Ask<UserEnergyDataResponse>(client, Api.BuyEnergyAds, new { }, "a");
        var again = await Ask<UserEnergyDataResponse>(client, Api.BuyEnergyAds, new { }, "a");
        Assert.Equal(Json.Write(first), Json.Write(again));
        Assert.Equal(first.data.energy, (await client.Profile()).energy);
        // One film, one reward; a refusal keeps the next film for the next attempt.
        await client.Refused(Api.BuyEnergyAds);
        await client.WatchFilm();
        await client.Refused(Api.QuickOfflineEarning, new { cost_type = "nothing" });
        Assert.True((await Ask<UserEnergyDataResponse>(client, Api.BuyEnergyAds, new { }, "b")).data.energy > first.data.energy);
        // Ids are the player's own: nobody reads another one's answer.
        var other = await test.SignIn("other");
        Assert.NotEqual(first.data.energy, (await Ask<UserEnergyDataResponse>(other, Api.PlayMainStage, new { }, "a")).data.energy);
    }

    [Fact]
    public async Task What_was_paid_is_handed_out()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var fund = new { pack_id = 30001032, transaction_id = await Pay(client, "growth.fundpremium") };
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal([true, true, false], (await client.Post<GrowthFundsDataUserResponse>(Api.GrowthFunds, fund)).data.Select(column => column.status));
        }
        fund = fund with { transaction_id = await Pay(client, "growth.fundpremium") };
        var purse = await client.Get<StorePurse>(ServiceApi.StorePurse);
        await client.Post<GrowthFundsDataUserResponse>(Api.GrowthFunds, fund);
        Assert.Equal(purse.balance + 9.99, (await client.Get<StorePurse>(ServiceApi.StorePurse)).balance, 2);
        // The pack for more advanced players, and a chapter's pack for the second time.
        var advanced = new { transaction_id = await Pay(client, "pack.outofgold.2.300000654") };
        Assert.NotEmpty((await client.Post<GrantedResponse>(Api.OutOfGold, advanced)).data.ItemList);
        for (var i = 0; i < 2; i++)
        {
            var chapter = new { price_id = "2310001-0", transaction_id = await Pay(client, "stage.pack.1") };
            Assert.NotEmpty((await client.Post<BuyPackDataResponse>(Api.ShopBuy + "2310000/2310001", chapter)).data.rewards);
        }
        Assert.Equal(4, (await client.Profile()).purchaseCount);
    }

    [Fact]
    public async Task A_full_disk_refuses_whole_changes_and_a_damaged_file_is_set_aside()
    {
        var path = Path.Combine(Directory.CreateTempSubdirectory("ash-store-").FullName, "server.db");
        static int Fill(Store store, int size) => store.Execute("INSERT INTO guest (device, id, registered) VALUES ($1, $2, 0)", Guid.NewGuid().ToString(), new string('x', size));
        using (var store = new Store(path))
        {
            await store.Write(() => store.Value<long>("PRAGMA max_page_count = 60"));
            await Assert.ThrowsAsync<SqliteException>(() => store.Write(() => Fill(store, 10) + Fill(store, 1_000_000)));
            await store.Write(() => Fill(store, 10));
            Assert.Equal([1], store.Look("SELECT count(*) FROM guest", row => row.GetInt32(0)));
        }
        File.WriteAllText(path, new string('?', 5000));
        using (var store = new Store(path))
        {
            Assert.Equal([1], store.Look("SELECT count(*) FROM guest", row => row.GetInt32(0)));
        }
        Assert.True(File.Exists(path + ".damaged"));
        Directory.Delete(Path.GetDirectoryName(path)!, true);
    }

    [Fact]
    public async Task A_request_that_hangs_does_not_keep_the_closed_game_waiting()
    {
        var arrived = new TaskCompletionSource();
        var test = await TestServer.StartAsync(trouble: _ =>
        {
            arrived.TrySetResult();
            return new Trouble(TimeSpan.FromSeconds(30));
        });
        var hanging = new TestClient(test.Server.Address, test.Server.Keys).Send(HttpMethod.Get, Api.Profile);
        await arrived.Task;
        var clock = Stopwatch.StartNew();
        await test.DisposeAsync();
        Assert.InRange(clock.Elapsed.TotalSeconds, 0, 10);
        await Assert.ThrowsAnyAsync<Exception>(() => hanging);
    }
}
