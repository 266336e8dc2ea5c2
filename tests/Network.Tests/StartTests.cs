using System.Net;
using System.Net.Sockets;
using System.Text;
using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class StartTests : OnlineTest
{
    [Fact]
    public async Task OnlyChangedOrDamagedConfigurationIsLoadedAgain()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Assert.Equal(20, Downloads().Count);
        string player = GameDataManager.LoginData.playerID;
        Assert.Equal(GameDataManager.LoginData.dataStage.idStageSelect, SelectedMap.Stage?.stageID);
        Assert.NotNull(Loadout.GunSelection);
        Preferences.Save();
        string stored = File.ReadAllText(DataFolder.File("preferences.json"));
        Assert.Contains("TesselData", stored);
        Assert.DoesNotContain(GameDataManager.TesselToken, stored);

        Restart();
        StartGame();
        Assert.Empty(Downloads());
        Assert.Equal(player, GameDataManager.LoginData.playerID);

        Preferences.SetString("MD5_skill", "of the version before");
        File.WriteAllText(ConfigurationCache.PathOf("enemy"), "{\"data\": {\"config\"");
        File.WriteAllText(ConfigurationCache.PathOf("weapon"), "{}");
        File.Delete(ConfigurationCache.PathOf("iap"));
        Restart();
        StartGame();
        Assert.Equal(["enemy", "iap", "skill", "weapon"], Downloads());
        Assert.NotEmpty(GameDataManager.enemy!.listBoss);

        Restart();
        StartGame();
        Assert.Empty(Downloads());
    }

    [Theory]
    [InlineData("""{"errorCode":0,"data":{"is_valid":false,"server_env":"production","server_url":"x"}}""", "", true)]
    [InlineData("""{"errorCode":0,"data":{"is_valid":true,"server_env":"elsewhere","server_url":"x"}}""", "Can't connect to server!", false)]
    [InlineData("""{"errorCode":7}""", "Get game config error : (7)", false)]
    public void ARefusedVersionEndsTheStart(string record, string message, bool upgrade)
    {
        int signIns = 0;
        using var other = OtherServer(call =>
        {
            string path = call.Url!.AbsolutePath;
            signIns += path is Api.LoginTessel or ServiceApi.OauthToken ? 1 : 0;
            return (200, path.StartsWith(Api.GameVersion) ? record : "{}");
        });
        StartGame(until: () => HasDialog);
        Assert.Equal("Message: " + message, Dialog.errorCodeTxt.Text);
        Assert.Equal(upgrade, Dialog.upgradePanel.ActiveSelf);
        // Longer than the publisher's sign-in may take.
        for (int i = 0; i < 90; i++)
        {
            World.Frame(0.1f);
        }
        Play(0.2f);
        Assert.Equal(0, signIns);
        Assert.Equal(SceneNames.Boot, Scenes.Active);
    }

    /// <summary>The game talks to this one from now on.</summary>
    static HttpListener OtherServer(Func<HttpListenerRequest, (int Status, string Text)> answer)
    {
        var other = new HttpListener();
        string address;
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            address = $"http://{free.LocalEndpoint}";
        }
        other.Prefixes.Add(address + "/");
        other.Start();
        other.BeginGetContext(Answer, null);
        void Answer(IAsyncResult result)
        {
            if (!other.IsListening)
            {
                return;
            }
            var call = other.EndGetContext(result);
            other.BeginGetContext(Answer, null);
            (call.Response.StatusCode, string text) = answer(call.Request);
            call.Response.Close(Encoding.UTF8.GetBytes(text), true);
        }
        GameSettings.Current = new GameSettings { ServerURL = address, AppIdentifier = "ashbastion", AppSecretKey = "kQz-Wv_rTxYbNmLpHsGdJuKoPiZaXcVeBnMqRwEtYuI" };
        return other;
    }

    [Fact]
    public void ARefusalThatRepeatsASecretDoesNotShowIt()
    {
        using var other = OtherServer(call => call.Url!.AbsolutePath == ServiceApi.OauthToken
            ? (401, $$"""{"statusCode":401,"message":"Key {{call.Headers["x-client-secret"]}} is not for {{Device.UniqueIdentifier}}."}""")
            : (200, $$$"""{"data":{"is_valid":true,"server_env":"production","tracking_url":"","server_url":"{{{GameSettings.Current.ServerURL}}}"}}"""));
        StartGame(until: () => HasDialog);
        Assert.Equal("Message: Tessel Authorization Fail(401) + Key *** is not for ***.", Dialog.errorCodeTxt.Text);
    }

    [Fact]
    public void TheDialogSpeaksThePlayersLanguage()
    {
        using var other = OtherServer(_ => (200, """{"errorCode":7}"""));
        DeviceSettings.Language.Value = (int)LocalizationSystem.Language.German;
        StartGame(until: () => HasDialog);
        Assert.Equal(("Meldung: Fehler beim Laden der Spielkonfiguration (7)", "Nochmal"), (Dialog.errorCodeTxt.Text, Dialog.retryBtn.Object.GetInChildren<Label>()!.Text));
    }

    [Theory]
    [InlineData(Api.GameVersion, "Can't connect to server : (503)", 1)]
    [InlineData(ServiceApi.OauthToken, "Tessel Authorization Fail(503) + The server is busy. Please try again.", 1)]
    [InlineData(Api.LoginTessel, "Connect to server Error : (The server is busy. Please try again.)", 2)]
    [InlineData(Api.GameMd5, "The server is busy. Please try again.", 1)]
    public async Task ARefusedStartTellsWhyAndCanBeTriedAgain(string refused, string message, int attempts)
    {
        await StartServer();
        await MakePlayer();
        int asked = 0;
        Trouble = path =>
        {
            if (!path.StartsWith(refused))
            {
                return null;
            }
            asked++;
            return new Trouble(Status: 503);
        };
        StartGame(until: () => HasDialog);
        Assert.Equal(("Sorry!", "Message: " + message), (Dialog.titleTxt.Text, Dialog.errorCodeTxt.Text));
        Assert.Equal(attempts, asked);

        Trouble = _ => null;
        Dialog.retryBtn.Press();
        Wait("the lobby", () => Scenes.Active == SceneNames.Lobby);
    }

    [Fact]
    public async Task ASlowPublisherAndAStumblingServerDoNotStopTheStart()
    {
        await StartServer();
        await MakePlayer();
        var failed = new HashSet<string>();
        Trouble = path => path switch
        {
            ServiceApi.OauthToken => new Trouble(Delay: TimeSpan.FromSeconds(30)),
            // The first attempt of each breaks off half-way.
            Api.Energy or Api.Events => failed.Add(path) ? new Trouble(CutOff: true) : null,
            _ when path.StartsWith(Api.GameConfig) => failed.Add(path) ? new Trouble(CutOff: true) : null,
            _ => null,
        };
        StartGame();
        Assert.Equal("", GameDataManager.TesselToken);
        Assert.NotEmpty(GameDataManager.stages!.listStages);
    }

    [Fact]
    public async Task WithoutAServerThePlayerIsAsked()
    {
        await StartServer();
        await MakePlayer();
        await StopServer();
        StartGame(until: () => HasDialog);
        Assert.Equal(Texts.Of("dialog_offline_title"), Dialog.titleTxt.Text);
        Assert.Matches(@"^Message: Can't connect to server : \(\w", Dialog.errorCodeTxt.Text);
        await StartServer();
        Dialog.retryBtn.Press();
        Wait("the lobby", () => Scenes.Active == SceneNames.Lobby);
    }
}
