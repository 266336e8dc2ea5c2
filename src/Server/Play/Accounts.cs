using AshBastion.Contract;
using Microsoft.AspNetCore.Http;

namespace AshBastion.Server;

/// <summary>From the first question of a starting game to the player's profile.</summary>
static class Accounts
{
    const int SessionsKept = 20;

    static readonly Version oldestClient = new(1, 0, 0);

    public static void Map(Routes routes)
    {
        routes.Open(Api.GameVersion, VersionRecord);
        routes.Open(Api.GameMd5, call => new GameVersionDataResponse
        {
            data = new GameVersionData { client_id = call.Context.Keys.AppIdentifier, is_valid = IsSupported(call.Ids[0]), configDatas = ConfigFiles.Checksums() },
        });
        routes.Open(Api.GameConfig, call => ConfigFiles.Find(call.Ids[0])?.Bytes ?? throw new Refusal("There is no such file.", 404, 404));
        routes.OpenChange("POST", Api.LoginTessel, LogIn);
        routes.Get(Api.Profile, Reply);
        routes.Post(Api.Profile, UpdateProfile);
        routes.Post(Api.TutorialStep, UpdateTutorial);
        routes.Post(Api.AbSegment, EnterSegment);
        routes.Post(Api.Campaign, RunningCampaigns);
    }

    public static LoginDataResponse Reply(PlayerCall call) => new LoginDataResponse { data = call.User() };

    static object VersionRecord(Call call)
    {
        var address = call.Context.Address.GetLeftPart(UriPartial.Authority);
        return new GConfigDataResponse
        {
            configData = new GConfigData
            {
                client_id = call.Context.Keys.AppIdentifier,
                server_url = address,
                server_env = "production",
                tracking_url = address + ServiceApi.Tracking,
                tracking_env = Tracking.Environment,
                tracking_region = Tracking.Region,
                is_valid = IsSupported(call.Ids[0]),
            },
        };
    }

    static bool IsSupported(string version) => Version.TryParse(version, out var parsed) && parsed >= oldestClient;

    static object LogIn(Call call)
    {
        var device = call.Text("device_id", 128);
        var publisherToken = call.Text("tesselToken", 200);
        if (device == "")
        {
            throw Refusal.Malformed();
        }
        // Without a publisher token the device alone names the player: the game starts that way when the publisher
        // is slow. With one, it must be the token of this device.
        if (publisherToken != "" && Publisher.DeviceOf(call, publisherToken) != device)
        {
            throw Refusal.NoSession();
        }
        var found = call.Store.Rows("SELECT id, state FROM player WHERE device = $1", row => (row.GetInt64(0), row.GetFieldValue<byte[]>(1)), device);
        var (id, player) = found.Count == 1 ? (found[0].Item1, PlayerStates.Read(found[0].Item2)) : Create(call, device);
        player.CatchUp(call.Seconds);
        player.LoginCount++;
        player.Guest = Publisher.GuestOf(call, device) ?? player.Guest;
        var entered = new PlayerCall(call, id, player);
        Coupons.Arrive(entered);
        if (player.Tutorial <= TutorialStep.FirstTimePlay && player.OpenRun == "")
        {
            // The first battle starts without a visit to the lobby, so its run is opened here, for nothing.
            MainStages.OpenRun(entered, MainStages.Mode, player.StageSelected);
        }
        call.Store.Execute("UPDATE player SET state = $2 WHERE id = $1", id, PlayerStates.Write(player));

        var token = Secrets.NewToken();
        // Numbered, not dated: after a clock was put right, the newest session must not look like the oldest.
        call.Store.Execute("INSERT INTO session (token, player, opened) SELECT $1, $2, ifnull(max(opened), 0) + 1 FROM session WHERE player = $2", Secrets.Hash(token), id);
        call.Store.Execute(
            "DELETE FROM session WHERE player = $1 AND token NOT IN (SELECT token FROM session WHERE player = $1 ORDER BY opened DESC LIMIT $2)",
            id,
            SessionsKept);
        var reply = Reply(entered);
        reply.data.token = token;
        reply.data.loginSessionID = Guid.NewGuid().ToString("N");
        return reply;
    }

    static (long Id, PlayerRecord Player) Create(Call call, string device)
    {
        var player = NewPlayer(call, device);
        call.Store.Execute("INSERT INTO player (device, state) VALUES ($1, $2)", device, PlayerStates.Write(player));
        return (call.Store.Value<long>("SELECT last_insert_rowid()"), player);
    }

    static PlayerRecord NewPlayer(Call call, string device)
    {
        var start = ServerTables.NewPlayer;
        var id = Guid.NewGuid().ToString("N");
        return new PlayerRecord
        {
            Device = device,
            Id = id,
            Guest = id,
            Registered = call.Seconds,
            CreatedVersion = call.Text("version"),
            Level = start.level,
            Exp = start.exp,
            FreeGold = start.gold,
            FreeGem = start.gem,
            SilverKey = start.silverKey,
            GoldKey = start.goldKey,
            SKey = start.sKey,
            Dna = start.dna,
            Energy = start.energy,
            EnergyAt = call.Seconds,
            ReviveToken = start.reviveToken,
            Tutorial = start.tutorialStep,
            Stage = start.idStageCurrent,
            StageSelected = start.idStageSelect,
            StageRewarded = start.idStageReward,
            // The first lesson about it must find something to collect.
            PatrolAt = call.Seconds - ServerTables.Limits.patrolClaimAfterSeconds - 1,
            Designs = ServerTables.NewPlayerDesigns.ToDictionary(design => design.type, design => design.quantity),
        };
    }

    /// <summary>
    /// Makes the answers of a starting game once for nobody. The first time takes a tenth of a second each, and the
    /// player would wait for it.
    /// </summary>
    public static void Rehearse(ServerContext context)
    {
        var call = new Call(context, new DefaultHttpContext(), [], []);
        var player = Json.Read<PlayerRecord>(Json.WriteBytes(NewPlayer(call, "")))!;
        player.CatchUp(call.Seconds);
        var entered = new PlayerCall(call, 0, player);
        Json.WriteBytes(Reply(entered));
        Json.WriteBytes(Energies.Reply(entered));
        Json.WriteBytes(TaskEvents.Reply(entered, []));
        Json.WriteBytes(RunningCampaigns(entered));
        Json.WriteBytes(new GameSegmentResponse { data = context.Profile.Flags });
    }

    /// <summary>A purchase ends a campaign for good, however many packs it has. One that nobody buys may repeat: the game decides when.</summary>
    static CRMCampaignDataResponse RunningCampaigns(PlayerCall call) => new()
    {
        data = ServerTables.Campaigns.FindAll(campaign => !call.Player.Used.ContainsKey(CampaignKey(campaign.campaignID))),
    };

    public static string CampaignKey(int id) => "campaign " + id;

    /// <summary>The game uploads its whole copy. The choice of the stage is all that is the player's own, and in a copy from before his last victory it is none.</summary>
    static object UpdateProfile(PlayerCall call)
    {
        if (call.Read<LoginData>().dataStage is { } copy && copy.idStageCurrent >= call.Player.Stage
            && copy.idStageSelect <= call.Player.Stage && GameTables.Stages.Exists(row => row.stageID == copy.idStageSelect))
        {
            call.Player.StageSelected = copy.idStageSelect;
        }
        return Reply(call);
    }

    static object UpdateTutorial(PlayerCall call)
    {
        var step = call.Read<LoginData>().tutorialStep;
        if (Enum.IsDefined(step) && step > call.Player.Tutorial)
        {
            call.Player.Tutorial = step;
        }
        return Reply(call);
    }

    static object EnterSegment(PlayerCall call)
    {
        call.Player.Segment = call.Text("ab_test_segment");
        return new GameSegmentResponse { data = call.Context.Profile.Flags };
    }
}
