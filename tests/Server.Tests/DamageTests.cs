using System.Net;
using System.Text;
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>Disks that change what was written on them.</summary>
public sealed class DamageTests
{
    static readonly object lost = new { status = 0, time = 0, enemy = 1, boss = 0, gold = 100, random_designs = 0, random_equipments = 0, monster_drop = 0, total_spt = 1 };

    static async Task Play(TestClient client)
    {
        var run = (await client.Post<UserEnergyDataResponse>(Api.PlayMainStage)).data.gameSessionID;
        await client.Post<EndGamePlayDataResponse>(Api.EndMainStage, Json.Write(lost)[..^1] + $",\"game_session_id\":\"{run}\"}}");
    }

    static string NewFolder() => Directory.CreateTempSubdirectory("ash-damage-").FullName;

    static void Flip(string file, long at)
    {
        using var stream = new FileStream(file, FileMode.Open);
        stream.Position = at;
        var old = stream.ReadByte();
        stream.Position = at;
        stream.WriteByte((byte)(old ^ 0x55));
    }

    /// <summary>The player went on after the copy was made. No byte of any file may cost him more than that.</summary>
    [Fact]
    public async Task A_damaged_byte_anywhere_costs_no_more_than_what_came_after_the_copy()
    {
        var folder = NewFolder();
        string player;
        int atCopy;
        await using (var test = await TestServer.StartAsync(folder))
        {
            var client = await test.SignIn();
            await Play(client);
        }
        await using (var test = await TestServer.StartAsync(folder))
        {
            var client = await test.SignIn();
            var me = await client.Profile();
            (player, atCopy) = (me.playerID, me.gold);
            await Play(client);
        }
        foreach (var file in Directory.GetFiles(folder).Where(file => new FileInfo(file).Length > 10))
        {
            var length = new FileInfo(file).Length;
            // The first page says what the whole file is.
            foreach (var at in Enumerable.Range(0, 10).Select(tenth => length * tenth / 10).Append(18))
            {
                var damaged = NewFolder();
                foreach (var part in Directory.GetFiles(folder))
                {
                    File.Copy(part, Path.Combine(damaged, Path.GetFileName(part)));
                }
                Flip(Path.Combine(damaged, Path.GetFileName(file)), at);
                await using (var test = await TestServer.StartAsync(damaged))
                {
                    var client = await test.SignIn();
                    var me = await client.Profile();
                    Assert.True(player == me.playerID && me.gold >= atCopy, $"byte {at} of {Path.GetFileName(file)}: {me.gold} gold, not {atCopy}");
                    await Play(client);
                }
                Directory.Delete(damaged, true);
            }
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Some power cuts and full disks leave a file of no bytes behind, or a new one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task An_emptied_file_costs_nobody_his_last_battle(bool isSound)
    {
        var folder = NewFolder();
        var file = Path.Combine(folder, "server.db");
        int gold;
        await using (var test = await TestServer.StartAsync(folder))
        {
            var client = await test.SignIn();
            await Play(client);
            gold = (await client.Profile()).gold;
        }
        // The start after it must not spoil the copy either.
        for (var start = 0; start < 2; start++)
        {
            File.WriteAllText(file, "");
            if (isSound)
            {
                var copy = File.ReadAllBytes(file + ".copy");
                File.Delete(file + ".copy");
                new Store(file).Dispose();
                File.WriteAllBytes(file + ".copy", copy);
            }
            await using var test = await TestServer.StartAsync(folder);
            Assert.Equal(gold, (await (await test.SignIn()).Profile()).gold);
        }
        Directory.Delete(folder, true);
    }

    [Fact]
    public async Task A_file_that_is_deleted_while_the_game_runs_costs_nothing()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There nobody can delete it.");
        var folder = NewFolder();
        int gold;
        await using (var test = await TestServer.StartAsync(folder))
        {
            var client = await test.SignIn();
            await Play(client);
            await client.Profile();
            File.Delete(Path.Combine(folder, "server.db"));
            await Play(client);
            gold = (await client.Profile()).gold;
        }
        await using (var test = await TestServer.StartAsync(folder))
        {
            Assert.Equal(gold, (await (await test.SignIn()).Profile()).gold);
        }
        Directory.Delete(folder, true);
    }

    /// <param name="isKnown">The other computer had an earlier copy of his folder; else a player of its own.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_copies_his_folder_over_that_of_a_killed_game_finds_his_own_player(bool isKnown)
    {
        var (own, other, killed) = (NewFolder(), NewFolder(), NewFolder());
        var gold = await PlayAtHome();
        if (isKnown)
        {
            CopyAll(own, other);
            gold = await PlayAtHome();
        }
        await using (var test = await TestServer.StartAsync(other))
        {
            await test.SignIn(isKnown ? "device" : "that of the other computer");
            using var changes = new FileStream(Path.Combine(other, "server.db-wal"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            using var left = File.Create(Path.Combine(killed, "server.db-wal"));
            changes.CopyTo(left);
        }
        CopyAll(own, killed);
        await using (var test = await TestServer.StartAsync(killed))
        {
            Assert.Equal(gold, (await (await test.SignIn()).Profile()).gold);
        }
        foreach (var folder in (string[])[own, other, killed])
        {
            Directory.Delete(folder, true);
        }

        async Task<int> PlayAtHome()
        {
            await using var test = await TestServer.StartAsync(own);
            var client = await test.SignIn();
            await Play(client);
            return (await client.Profile()).gold;
        }

        static void CopyAll(string from, string to)
        {
            foreach (var file in Directory.GetFiles(from))
            {
                File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
            }
        }
    }

    [Fact]
    public async Task Damage_that_comes_to_light_later_stops_nobody()
    {
        var path = Path.Combine(NewFolder(), "server.db");
        var store = new Store(path);
        int Fill(string name) => store.Execute("INSERT INTO guest (device, id, registered) VALUES ($1, $2, 0)", name, new string('x', 100_000));
        await store.Write(() => Fill("before"));
        Assert.True(SpinWait.SpinUntil(() => File.Exists(path + ".copy"), TimeSpan.FromSeconds(20)));
        await store.Write(() => Fill("after"));
        await store.Write(() => store.Value<long>("PRAGMA cache_size = 1"));
        using (var checkpoint = new Connection(path))
        {
            checkpoint.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
        }
        using (var file = new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete))
        {
            file.Position = 4096;
            file.Write(new byte[file.Length - 4096]);
        }
        Assert.Equal(1, await store.Write(() => Fill("later")));
        Assert.Contains("later", store.Look("SELECT device FROM guest", row => row.GetString(0)));
        Assert.True(File.Exists(path + ".damaged"));
        store.Dispose();
        Directory.Delete(Path.GetDirectoryName(path)!, true);
    }

    /// <summary>A folder may come from somebody else. What he wrote there must reach nothing but the game.</summary>
    [Fact]
    public async Task A_name_in_a_damaged_file_is_no_command_and_a_link_leads_nowhere()
    {
        var folder = NewFolder();
        var (file, elsewhere) = (Path.Combine(folder, "server.db"), Path.Combine(folder, "elsewhere"));
        string player;
        await using (var test = await TestServer.StartAsync(folder))
        {
            player = (await (await test.SignIn()).Profile()).playerID;
        }
        using (var crafted = new Connection(file))
        {
            crafted.Execute($"ALTER TABLE guest ADD COLUMN \"id) SELECT * FROM old.guest; COMMIT; ATTACH '{elsewhere}' AS other; CREATE TABLE other.made (x); --\"");
            crafted.Execute("UPDATE player SET state = CAST('damaged on purpose' AS BLOB)");
        }
        if (!OperatingSystem.IsWindows())       // there only administrators make links
        {
            foreach (var name in (string[])["server.db.new", "server.db.try", "requests.log", "keys.json"])
            {
                File.Delete(Path.Combine(folder, name));
                File.CreateSymbolicLink(Path.Combine(folder, name), elsewhere);
            }
        }
        await using (var test = await TestServer.StartAsync(folder))
        {
            Assert.True(File.Exists(file + ".damaged"));
            Assert.Equal(player, (await (await test.SignIn()).Profile()).playerID);
        }
        Assert.True(Database.CanWriteBeside(file));
        Assert.False(File.Exists(elsewhere));
        Directory.Delete(folder, true);
    }

    /// <summary>New columns stand last in an updated file, and elsewhere in a new one: what is rescued from the one must fit the other.</summary>
    [Fact]
    public async Task Who_updates_the_game_keeps_all_and_plays_on()
    {
        var folder = NewFolder();
        var file = Path.Combine(folder, "server.db");
        await using (var test = await TestServer.StartAsync(folder))
        {
            await Play(await test.SignIn());
        }
        using (var older = new Connection(file))
        {
            older.Execute("ALTER TABLE run DROP COLUMN wave");
            older.Execute("ALTER TABLE player ADD COLUMN no_longer_used TEXT");
        }
        int gold;
        await using (var test = await TestServer.StartAsync(folder))
        {
            var client = await test.SignIn();
            var before = (await client.Profile()).gold;
            await Play(client);
            gold = (await client.Profile()).gold;
            Assert.True(gold > before);
        }
        long page;
        using (var updated = new Connection(file))
        {
            page = updated.Rows("SELECT rootpage FROM sqlite_master WHERE name = 'tracking'", row => row.GetInt64(0))[0];
        }
        Flip(file, (page - 1) * 4096);
        File.Delete(file + ".copy");
        await using (var test = await TestServer.StartAsync(folder))
        {
            Assert.True(File.Exists(file + ".damaged"));
            Assert.Equal(gold, (await (await test.SignIn()).Profile()).gold);
        }
        Directory.Delete(folder, true);
    }

    /// <summary>An older game on a newer folder: the player must learn what to do, and lose nothing.</summary>
    [Theory]
    [InlineData("{\"Tutorial\":\"a step of tomorrow\"}")]
    [InlineData("{\"Gear\":[{\"Id\":\"i1\",\"Kind\":1119999}]}")]
    public async Task A_state_of_another_version_says_so(string state)
    {
        await using var test = await TestServer.StartAsync();
        await test.SignIn();
        using (var database = new Connection(Path.Combine(test.Folder, "server.db")))
        {
            database.Execute("UPDATE player SET state = CAST($1 AS BLOB)", state);
        }
        var client = new TestClient(test.Server.Address, test.Server.Keys);
        Assert.Contains("another version", await client.Refused(Api.LoginTessel, new { tesselToken = "", device_id = "device" }));
    }

    [Fact]
    public async Task What_only_a_newer_game_knows_outlives_an_older_one()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        using var database = new Connection(Path.Combine(test.Folder, "server.db"));
        string Stored() => database.Rows("SELECT state FROM player", row => Encoding.UTF8.GetString(row.GetFieldValue<byte[]>(0)))[0];
        var state = Stored();
        database.Execute("UPDATE player SET state = CAST($1 AS BLOB)", state[..state.LastIndexOf('}')] + ",\"Pets\":{\"cat\":3}}");
        await Play(client);
        Assert.Contains("\"Pets\":{\"cat\":3}}", Stored());
        Assert.Equal(2, Stored().Split("\"Gold\":").Length);
    }

    [Fact]
    public async Task A_web_page_gets_nothing()
    {
        await using var test = await TestServer.StartAsync();
        var client = await test.SignIn();
        Assert.Equal(HttpStatusCode.Forbidden, (await client.Send(HttpMethod.Get, Api.Profile, null, ("Origin", "http://127.0.0.1"))).Status);
        Assert.Equal(HttpStatusCode.Forbidden, (await client.Send(HttpMethod.Get, Api.Profile, null, ("Host", $"pages.example:{test.Server.Address.Port}"))).Status);
        Assert.Equal(HttpStatusCode.OK, (await client.Send(HttpMethod.Get, Api.Profile)).Status);
    }
}
