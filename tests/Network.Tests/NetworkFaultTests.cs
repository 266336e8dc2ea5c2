using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class NetworkFaultTests : OnlineTest
{
    const int GoldOfRun = 150;

    static string session = "";

    async Task EnterLobby()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        session = "";
        Protocol_Set.Protocol_PlayMainStage_Request(reply => session = reply.data.gameSessionID);
        Wait("a run", () => session != "");
    }

    static void ReportRun(Action<EndGamePlayDataResponse>? success) => Protocol_Set.Protocol_EndMainStage_Request(0, 1, 80, 0, [0, 0, 0], GoldOfRun, session, success);

    static int GoldOnServer()
    {
        LoginData? player = null;
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, reply => player = reply.data, null);
        Wait("the profile", () => player is not null);
        return player!.gold;
    }

    [Fact]
    public async Task ARunReportSurvivesAServerThatIsAwayAndASceneChange()
    {
        await EnterLobby();
        int before = GoldOnServer();
        await StopServer();
        int answers = 0;
        ReportRun(_ => answers++);                                  // fails at once: nobody has noticed yet
        Wait("the watcher", () => IRVManager.CurrentNetStatus == NetStatus.Offline);
        Protocol_Set.FinishWave(3);                                 // waits in the queue, and goes with the scene
        Scenes.Load(SceneNames.Lobby);
        Play(0.3f);
        Assert.Equal(0, answers);

        await StartServer();
        Wait("the watcher", () => IRVManager.CurrentNetStatus == NetStatus.NetVerified);
        Wait("the report", () => Asked(Api.EndMainStage) > 0);
        Play(0.5f);
        Assert.True(GoldOnServer() > before);
        Assert.Equal(0, answers);                                   // whoever wanted to know is gone
        Assert.Equal(0, Asked(Api.FinishWave));
        Assert.Equal(1, Asked(Api.EndMainStage));
    }

    /// <summary>The program ends before the server has heard of the battle. The next start tells it, and the lobby shows the reward.</summary>
    [Fact]
    public async Task ARunReportSurvivesTheEndOfTheProgram()
    {
        await EnterLobby();
        int before = GoldOnServer();
        string token = GameDataManager.LoginData.token;
        await StopServer();
        SaveSystem.data.countContinue = 0;
        ReportRun(null);
        Assert.DoesNotContain(token, File.ReadAllText(SaveSystem.SavePath));
        // What the server refuses for good stands in nobody's way.
        SaveSystem.data.unsent.Insert(0, new UnsentRequest { id = "old", path = "/api/v1/forgotten" });
        SaveSystem.Save();

        Restart();
        await StartServer();
        StartGame();
        Wait("the report", () => SaveSystem.data.unsent.Count == 0);
        Wait("the new state", () => GameDataManager.LoginData.gold > before);
        Assert.Equal((1, GameDataManager.LoginData.gold), (Asked(Api.EndMainStage), GoldOnServer()));

        Restart();
        StartGame();
        Play(0.5f);
        Assert.Equal(1, Asked(Api.EndMainStage));
    }

    [Fact]
    public async Task ARunCountsOnceWhenItsAnswerBreaksOff()
    {
        await EnterLobby();
        int cuts = 2;
        Trouble = path => path == Api.EndMainStage && cuts-- > 0 ? new Trouble(CutOff: true) : null;
        var answers = new List<EndGamePlayData>();
        ReportRun(reply => answers.Add(reply.data));
        Wait("the answer", () => answers.Count > 0);
        Play(0.5f);
        Assert.Equal(3, Asked(Api.EndMainStage));
        Assert.Single(answers);
        Assert.Equal(answers[0].gold, GoldOnServer());
    }

    /// <summary>It would open its screens over the next scene.</summary>
    [Fact]
    public async Task AnAnswerThatComesAfterItsSceneReachesNobody()
    {
        await EnterLobby();
        int asked = Asked(Api.Trials), answers = 0;
        Trouble = path => path == Api.Trials ? new Trouble(Delay: TimeSpan.FromSeconds(0.5)) : null;
        Protocol_Set.Protocol_GetTrials_Request(_ => answers++, null);
        Wait("the request", () => Asked(Api.Trials) > asked);
        Scenes.Load(SceneNames.Lobby);
        Play(1);
        Assert.Equal(0, answers);
    }

    [Fact]
    public async Task ASecondAttemptIsNotPaidTwice()
    {
        await EnterLobby();
        int films = 0, energy = 0, cuts = 1;
        Protocol_Set.Protocol_WatchedVideo_Request("", _ => films++, () => { });
        Protocol_Set.Protocol_WatchedVideo_Request("", _ => films++, () => { });
        Wait("the films", () => films == 2);
        Trouble = path => path == Api.BuyEnergyAds && cuts-- > 0 ? new Trouble(CutOff: true) : null;
        void Ask(Action? failed) => Protocol_Set.Protocol_BuyEnergyByAds_Request(reply => energy = reply.data.energyAdsRemain, failed);
        int before = GameDataManager.userEnergyData!.energyAdsRemain;
        Ask(() => Ask(null));
        Wait("the second answer", () => energy > 0);
        Assert.Equal((2, before - 1), (Asked(Api.BuyEnergyAds), energy));
        energy = 0;
        Ask(null);
        Wait("the next video's", () => Asked(Api.BuyEnergyAds) == 3 && Http.Running == 0);
        Play(0.1f);
        Assert.Equal(before - 2, energy);
    }

    /// <summary>Before he presses again another answer is lost, and the server refuses everything for a moment.</summary>
    [Fact]
    public async Task ASecondAttemptIsKnownThroughALongerTrouble()
    {
        await EnterLobby();
        int films = 0, failures = 0, before = GameDataManager.userEnergyData!.energyAdsRemain, left = before;
        Protocol_Set.Protocol_WatchedVideo_Request("", _ => films++, () => { });
        Protocol_Set.Protocol_WatchedVideo_Request("", _ => films++, () => { });
        Wait("the films", () => films == 2);
        foreach (var trouble in (Trouble?[])[new(CutOff: true), new(Status: 503), null])
        {
            Trouble = path => path == Api.BuyEnergyAds ? trouble : path == Api.FinishWave ? new Trouble(CutOff: true) : null;
            int failed = failures;
            Protocol_Set.Protocol_BuyEnergyByAds_Request(reply => left = reply.data.energyAdsRemain, () => failures++);
            Wait("the answer", () => left < before || failures > failed);
            Protocol_Set.FinishWave(3);
            Wait("the other one", () => Http.Running == 0);
        }
        Assert.Equal((2, before - 1), (failures, left));
    }

    /// <summary>The server has granted something, its answer was lost, and then the network was away for a while.</summary>
    [Fact]
    public async Task WhatWasGrantedUnheardShowsWhenTheServerIsBack()
    {
        await EnterLobby();
        int energy = GameDataManager.LoginData.energy;
        bool isWatched = false, isLost = false;
        Protocol_Set.Protocol_WatchedVideo_Request("", _ => isWatched = true, () => { });
        Wait("the film", () => isWatched && Http.Running == 0);
        Trouble = path => path == Api.BuyEnergyAds ? new Trouble(CutOff: true) : null;
        Protocol_Set.Protocol_BuyEnergyByAds_Request(_ => Assert.Fail("it was lost"), () => isLost = true);
        Wait("the failure", () => isLost);
        await StopServer();
        Wait("the watcher", () => IRVManager.CurrentNetStatus == NetStatus.Offline);
        Assert.Equal(energy, GameDataManager.LoginData.energy);

        Downloads();
        await StartServer();
        Wait("the energy", () => GameDataManager.LoginData.energy > energy);
        Play(1);
        Assert.Equal(1, Asked(Api.Profile));
    }

    /// <summary>His battle is reported when the lobby stands already, and the server stumbles when it is asked what that has brought.</summary>
    [Fact]
    public async Task WhatALateReportHasBroughtShowsInTheLobby()
    {
        await EnterLobby();
        var lobby = TitleScreenController.instance;
        int before = GameDataManager.LoginData.gold, refusals = 1;
        Trouble = path => path == Api.EndMainStage ? new Trouble(Status: 503) : null;
        ReportRun(null);
        Scenes.Load(SceneNames.Lobby);
        Wait("the next lobby", () => TitleScreenController.instance is { _isDoneLoadData: true } next && next != lobby && Http.Running == 0);
        Trouble = path => path == Api.Profile && refusals-- > 0 ? new Trouble(Status: 503) : null;
        Wait("the gold", () => GameDataManager.LoginData.gold > before);
        Assert.True(refusals < 0);
    }

    /// <summary>The player reads of the trouble once: each further attempt opened the dialog again.</summary>
    [Fact]
    public async Task AReportWaitsForAServerInTrouble()
    {
        await EnterLobby();
        int refusals = 2, answers = 0, dialogs = 0;
        Trouble = path => path == Api.EndMainStage && refusals-- > 0 ? new Trouble(Status: 503) : null;
        ReportRun(_ => answers++);
        Wait("the answer", () =>
        {
            if (HasDialog)
            {
                dialogs++;
                Dialog.Hide();
            }
            return answers > 0;
        });
        Assert.Equal((3, 1), (Asked(Api.EndMainStage), dialogs));
    }

    /// <summary>The server is in trouble, then away, and the player opens the screen again and again.</summary>
    [Fact]
    public async Task WhatAScreenLacksIsAskedForOnceHoweverOftenItOpens()
    {
        await EnterLobby();
        Wait("the answers to what the lobby itself asked", () => Http.Running == 0 && MainThread.Working == 0);
        int bags = 0;
        void Open() => Protocol_Set.Protocol_GetMyBag_Request(_ => bags++);
        Trouble = path => path == Api.MyBag ? new Trouble(Status: 503) : null;
        Open();
        Open();
        Wait("the refusals", () => Http.Running == 0);
        await StopServer();
        Wait("the watcher", () => IRVManager.CurrentNetStatus == NetStatus.Offline);
        Open();
        Open();

        Trouble = _ => null;
        Downloads();
        await StartServer();
        Wait("the bag", () => bags == 4);
        Assert.Equal(1, Asked(Api.MyBag));
    }

    /// <summary>Behind the loading picture only its own question leads on.</summary>
    [Fact]
    public async Task ALobbyThatGetsNoAnswersCanBeTriedAgain()
    {
        await EnterLobby();
        Trouble = path => path switch
        {
            Api.Profile => new Trouble(Status: 503),
            Api.MonthlyCard => new Trouble(Status: 503, Delay: TimeSpan.FromSeconds(0.5)),      // told after the question
            _ => null,
        };
        Scenes.Load(SceneNames.Lobby);
        Wait("the question", () => HasDialog);
        Play(1);
        Trouble = _ => null;
        Dialog.retryBtn.Press();
        Wait("the open lobby", () => !TitleScreenController.instance!.loadingScenePanel!.Object.ActiveInHierarchy);
    }

    [Fact]
    public async Task FailuresReachTheCallerOrThePlayer()
    {
        await EnterLobby();
        var panel = Canvas.Make("Dialogs").Panel<NetworkErrorPanel>();
        TitleScreenController.instance!.networkErrorPanel = panel;

        // Too slow: the dialog. With a callback: only that.
        Wait("the answers to what the lobby itself asked", () => Http.Running == 0 && MainThread.Working == 0);
        GameRequest.Patience = TimeSpan.FromMilliseconds(300);
        Trouble = path => path == Api.MyBag || path == Api.Profile ? new Trouble(Delay: TimeSpan.FromSeconds(5)) : null;
        int bags = 0;
        Protocol_Set.Protocol_GetMyBag_Request(_ => bags++);
        Wait("the dialog", () => panel.active && Http.Running == 0);
        Assert.Equal("Message: " + Protocol_Set.NoMessage, panel.errorCodeTxt.Text);
        Assert.True(panel.OnCancel());
        Assert.False(panel.Object.ActiveSelf);
        bool failed = false;
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, _ => Assert.Fail("there was no answer"), () => failed = true);
        Wait("the callback", () => failed);
        Assert.False(panel.Object.ActiveSelf);

        // Refused: the server's own words.
        GameRequest.Patience = TimeSpan.FromSeconds(20);
        Protocol_Set.Protocol_LevelUpEquipment_Request("nobody's", _ => Assert.Fail("it was refused"));
        Wait("the dialog", () => panel.active);
        Assert.NotEqual("Message: " + Protocol_Set.NoMessage, panel.errorCodeTxt.Text);

        // The bag is asked for again, and stayed empty as long as the lobby stood.
        Trouble = _ => null;
        Wait("the bag", () => bags == 1);
    }
}
