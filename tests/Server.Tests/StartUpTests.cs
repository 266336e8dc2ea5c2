using System.Net;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

public sealed class StartUpTests
{
    [Fact]
    public async Task A_new_player_gets_everything_that_the_start_reads()
    {
        await using var test = await TestServer.StartAsync();
        var client = new TestClient(test.Server.Address, test.Server.Keys);

        var record = (await client.Get<GConfigDataResponse>(Api.GameVersion + "1.0.0")).configData;
        Assert.True(record.is_valid);
        Assert.Equal(test.Server.Address, new Uri(record.server_url));
        Assert.False((await client.Get<GConfigDataResponse>(Api.GameVersion + "0.9")).configData.is_valid);

        var player = await client.LogIn("device");
        Assert.NotEmpty(player.playerID);
        Assert.Equal([StatTypeTalent.Hp, StatTypeTalent.Atk], player.evolve.bonusStatsData.Take(2).Select(stat => stat.statType));
        Assert.Equal(6, player.equipmentDataResponse.designs.Count);
        Assert.Equal(player.energy, (await client.Get<UserEnergyDataResponse>(Api.Energy)).data.energy);

        var files = (await client.Get<GameVersionDataResponse>(Api.GameMd5 + "1.0.0")).data.configDatas;
        Assert.Equal(20, files.Count);
        foreach (var file in files)
        {
            var (status, body) = await client.Send(HttpMethod.Get, $"{Api.GameConfig}{file.name}/{file.version}");
            Assert.Equal(HttpStatusCode.OK, status);
            Assert.Equal(file.md5, Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(body))));
        }
    }

    /// <summary>The lobby asks for all of this when it opens, and shows an error for each that fails.</summary>
    [Fact]
    public async Task Every_request_of_the_lobby_is_answered_with_data()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        string[] paths =
        [
            Api.Profile, Api.MyBag, Api.Inbox, Api.FirstIap, Api.Events, Api.GrowthFunds, Api.RewardStage, Api.OfflineEarning, Api.QuickOfflineEarning,
            Api.GoldMine, Api.DailyDiscount, Api.PiggyBank, Api.MonthlyCard, Api.DailyChallenge, Api.Trials, Api.Gadgets, Api.Shop, Api.ShopLiveOps, Api.Energy,
        ];
        foreach (var path in paths)
        {
            var (status, body) = await client.Send(HttpMethod.Get, path);
            Assert.True(status == HttpStatusCode.OK && body.Contains("\"data\":"), $"{path}: {(int)status} {body}");
        }
        Assert.NotEmpty((await client.Post<CRMCampaignDataResponse>(Api.Campaign)).data);
        Assert.Equal("1001", (await client.Post<GameSegmentResponse>(Api.AbSegment, new { ab_test_segment = "DEFAULT", game_version = "1.0.0" })).data.ab_test_segment);
    }

    [Fact]
    public async Task No_path_of_a_player_answers_without_a_session()
    {
        await using var test = await TestServer.StartAsync();
        string[] open = [Api.GameVersion, Api.GameMd5, Api.GameConfig, Api.LoginTessel];
        var paths = typeof(Api).GetFields(BindingFlags.Public | BindingFlags.Static).Select(field => (string)field.GetValue(null)!).Except(open).ToList();
        Assert.True(paths.Count > 90);
        foreach (var token in new[] { "", "x", new string('0', 64) })
        {
            var client = new TestClient(test.Server.Address, test.Server.Keys) { Token = token };
            foreach (var path in paths)
            {
                foreach (var method in new[] { HttpMethod.Get, HttpMethod.Post, HttpMethod.Patch })
                {
                    await client.Refused(path.EndsWith('/') ? path + "1" : path, "{}", method);
                }
            }
        }
    }

    [Fact]
    public async Task A_device_keeps_its_player_and_its_older_sessions()
    {
        await using var test = await TestServer.StartAsync();
        var first = await test.SignIn("mine");
        var id = (await first.Profile()).playerID;

        // The game starts without the publisher when that one is slow.
        var second = new TestClient(test.Server.Address, test.Server.Keys);
        Assert.Equal(id, (await second.LogInWith("mine", "")).playerID);
        Assert.Equal(id, (await first.Profile()).playerID);

        var stranger = await test.SignIn("other");
        Assert.NotEqual(id, (await stranger.Profile()).playerID);
        await stranger.Refused(Api.LoginTessel, new { tesselToken = stranger.PublisherToken, device_id = "mine" });
    }

    /// <summary>Every request with every known key, all of them set to the same nonsense.</summary>
    [Fact]
    public async Task Nonsense_is_refused_and_breaks_nothing()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var before = await client.Profile();
        string[] keys =
        [
            "id", "sacrifice", "slot", "weapon", "price_type", "price_value", "price_id", "pack_id", "transaction_id", "cost_type", "quantity", "template", "expire", "task_name", "tab_name",
            "event_id", "task_id", "exchange_id", "stage_id", "difficulty_level", "status", "time", "gold", "boss", "enemy", "game_session_id", "md5", "bonus_value", "items", "milestone",
            "campaign_id", "iap_pack_id", "level_required", "wave", "chapter", "check", "data_stage", "tutorial_step", "device_id", "tesselToken", "active_skill", "total_spt", "ab_test_segment",
        ];
        string[] values = ["null", "-1", "1.5", "1e30", "99999999999", "\"\"", "\"' OR 1=1 --\"", "\"-1\"", "[]", "[null]", "[{}]", "{}", "\"\\ud800\"", $"\"{new string('x', 5000)}\""];
        string[] bodies = ["", "not json", "[]", "null", "7", "{\"\\ud800 is half a letter\":1}", .. values.Select(value => $"{{{string.Join(',', keys.Select(key => $"\"{key}\":{value}"))}}}")];
        foreach (var path in typeof(Api).GetFields(BindingFlags.Public | BindingFlags.Static).Select(field => (string)field.GetValue(null)!))
        {
            foreach (var body in bodies)
            {
                foreach (var method in new[] { HttpMethod.Get, path.Contains("evolve") ? HttpMethod.Patch : HttpMethod.Post })
                {
                    foreach (var ids in path.EndsWith('/') ? (string[])["", "-1/%27"] : [""])
                    {
                        var (status, text) = await client.Send(method, path + ids, body);
                        Assert.True((int)status < 500, $"{method} {path}{ids} {body}: {text}");
                    }
                }
            }
        }
        var after = await client.Profile();
        Assert.Equal((before.gem, before.level, before.dataStage.idStageCurrent), (after.gem, after.level, after.dataStage.idStageCurrent));
    }

    [Fact]
    public async Task An_uploaded_player_state_changes_only_what_is_the_players_own()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        var mine = await client.Profile();
        mine.freeGold = mine.gold = 1_000_000;
        mine.level = 50;
        mine.dataStage.idStageSelect = mine.dataStage.idStageCurrent = 1000005;
        mine.tutorialStep = TutorialStep.UnlockEvolve;

        var after = (await client.Post<LoginDataResponse>(Api.Profile, mine)).data;
        Assert.Equal((500, 1, 1000000, 1000000), (after.gold, after.level, after.dataStage.idStageSelect, after.dataStage.idStageCurrent));
        Assert.Equal(TutorialStep.UnlockEvolve, (await client.Post<LoginDataResponse>(Api.TutorialStep, mine)).data.tutorialStep);
        mine.tutorialStep = TutorialStep.MoveTutorial;
        Assert.Equal(TutorialStep.UnlockEvolve, (await client.Post<LoginDataResponse>(Api.TutorialStep, mine)).data.tutorialStep);
    }

    [Fact]
    public async Task A_second_server_on_the_same_data_says_so()
    {
        await using var test = await TestServer.StartAsync();
        await Assert.ThrowsAsync<DataFolderInUseException>(() => TestServer.StartAsync(test.Folder));
        await test.SignIn();
    }

    [Fact]
    public async Task Nothing_secret_is_stored_or_logged_in_the_clear()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        await client.Profile();
        await Task.Delay(1200, TestContext.Current.CancellationToken);
        foreach (var file in Directory.GetFiles(test.Folder).Where(file => !file.EndsWith("keys.json") && !file.EndsWith(".lock")))
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            using var reader = new StreamReader(stream, Encoding.Latin1);
            var text = await reader.ReadToEndAsync(TestContext.Current.CancellationToken);
            Assert.DoesNotContain(client.Token, text);
            Assert.DoesNotContain(client.PublisherToken, text);
            Assert.DoesNotContain(test.Server.Keys.AppSecretKey, text);
        }
    }
}
