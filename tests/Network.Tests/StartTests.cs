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
    [InlineData("""{"errorCode":0,"data":{"is_valid":true,"server_env":"elsewhere","server_url":"x"}}""", Protocol_Set.NoMessage, false)]
    [InlineData("""{"errorCode":7}""", Protocol_Set.NoMessage, false)]
    public void ARefusedVersionEndsTheStart(string record, string message, bool upgrade)
    {
        using var other = new HttpListener();
        string address;
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            address = $"http://{free.LocalEndpoint}";
        }
        other.Prefixes.Add(address + "/");
        other.Start();
        int signIns = 0;
        other.BeginGetContext(Answer, null);
        void Answer(IAsyncResult result)
        {
            if (!other.IsListening)
            {
                return;
            }
            var call = other.EndGetContext(result);
            other.BeginGetContext(Answer, null);
            string path = call.Request.Url!.AbsolutePath;
            signIns += path is Api.LoginTessel or ServiceApi.OauthToken ? 1 : 0;
            call.Response.Close(Encoding.UTF8.GetBytes(path.StartsWith(Api.GameVersion) ? record : "{}"), true);
        }
        GameSettings.Current = new GameSettings { ServerURL = address };
        StartGame(until: () => HasDialog);
        Assert.Equal(message, Dialog.errorCodeTxt.Text);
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

    [Fact]
    public async Task ARefusedSignInCanBeTriedAgain()
    {
        await StartServer();
        await MakePlayer();
        Trouble = path => path == Api.LoginTessel ? new Trouble(Status: 503) : null;
        StartGame(until: () => HasDialog);
        Assert.Equal("The server is busy. Please try again.", Dialog.errorCodeTxt.Text);
        Assert.Equal(2, Asked(Api.LoginTessel));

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
        Assert.Equal(Protocol_Set.NoMessage, Dialog.errorCodeTxt.Text);
        await StartServer();
        Dialog.retryBtn.Press();
        Wait("the lobby", () => Scenes.Active == SceneNames.Lobby);
    }
}
