using Microsoft.Data.Sqlite;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>Battles from the first step to the report, played by the pilot against the real server.</summary>
public sealed class WholeBattleTests : IDisposable
{
    const float Frame = 1 / 60f;

    readonly string folder = Directory.CreateTempSubdirectory("ash-battle-").FullName;

    static GameController Battle => GameController.instance!;
    static PlayerController Player => AIController.SharedInstance!.Player;
    static LoginData Login => GameDataManager.LoginData;
    static TitleScreenController Lobby => TitleScreenController.instance!;

    public void Dispose() => SqliteConnection.ClearAllPools();

    [Fact]
    public void Every_battle_is_counted_right_and_paid_once()
    {
        using var game = new WholeGame(folder);
        for (int seed = 1; seed <= 3; seed++)
        {
            Enter(first: seed == 1);
            Rng.Seed(seed);
            AssertFresh();
            (int gold, int kills, int chosen) = (Login.gold, 0, SelectedMap.Stage!.stageID);
            NotificationHandler onDeath = (sender, _) => kills += sender is Component { Object.Tag: Tags.Enemy or Tags.Boss } ? 1 : 0;
            NotificationCenter.instance.AddObserver(onDeath, Health.DeathEvent);
            int levels = 0;
            Player.playerXP.OnLevelChanged.Add(_ => levels++);
            Pilot.TakeOver();
            var battle = Battle;
            RunUntil(() => battle.CurrentState is RunEndState, "the end");
            NotificationCenter.instance.RemoveObserver(onDeath, Health.DeathEvent);
            game.TakeRequests();
            var result = Result(battle);
            WholeGame.Until(() => result.IsReported, "the rewards");

            // Those who blow themselves up count, but nobody hears of them.
            int counted = MapInitializer.instance!.enemyKilled;
            Assert.InRange(kills, counted * 0.97 - 5, counted);
            Assert.Equal(Kit.Number(counted), result.numberEnemyKilledTxt.Text);
            Assert.Equal(battle.playerXP.level, 1 + levels);
            Assert.Single(game.TakeRequests(), path => path == Api.EndMainStage);
            var (stage, reward) = Stored(GameDataManager.userEnergyData!.gameSessionID);
            Assert.Equal(chosen, stage);
            GoHome(battle);
            Assert.Equal(gold + reward.FindAll(r => r.type == ResourceType.Gold).Sum(r => r.value), Login.gold);
        }
    }

    [Fact]
    public void A_battle_that_was_closed_in_the_middle_goes_on()
    {
        (int Level, int Kills, int Floor, List<int> Skills, float Health) before;
        using (new WholeGame(folder))
        {
            Enter(first: true);
            Player.playerHealth.isInvincible.Flip();
            Player.playerHealth.HP = 5;
            SkillGenerator.Instance!.OnConfirmUpdateSkill(SkillGenerator.Instance.GetSkillById(1130004)!); // more health, also when he comes back
            Pilot.TakeOver();
            RunUntil(() => MapBeginConfigure.Instance!.currentFloor == 1 && Battle.CurrentState is CombatState && !Battle.changeSceneFlash!.isPlaying, "the second floor");
            var save = SaveSystem.data;
            before = (save.playerLevel, save.enemyKilled, 1, save.skills.ConvertAll(s => s.id), save.currentHP_inGame);
        }
        using (new WholeGame(folder))
        {
            WholeGame.UntilScene(SceneNames.Lobby);
            WholeGame.Until(() => Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy, "the question");
            Lobby.loadStageProgressPopup!.continueBtn.Press();
            Enter(first: true);
            RunUntil(() => MapBeginConfigure.Instance!.currentMap is not null, "the floor");
            Assert.Equal((before.Level, before.Kills, before.Floor, before.Health),
                (Player.playerXP.level, MapInitializer.instance!.enemyKilled, MapBeginConfigure.Instance!.currentFloor, Player.playerHealth.HP));
            Assert.Equal(before.Skills, SkillGenerator.Instance!.skillSelecteds.ConvertAll(s => s.id));

            // He has seen enough: the run is reported as lost, and not offered again.
            string run = GameDataManager.userEnergyData!.gameSessionID;
            ((CombatState)Battle.CurrentState!).OnPause();
            WholeGame.Run(0.5f);
            Battle.pausePopup.homeBtn.Press();
            WholeGame.Run(0.5f);
            Battle.pausePopup._quitGamePopup._confirmButton.Press();
            WholeGame.UntilLobbyIsOpen();
            Assert.Equal(1000000, Stored(run).Stage);
            Assert.Equal(0, SaveSystem.data.countContinue);
            Assert.Equal(1, Login.dataStage.countWinLoseStages.Find(s => s.stageId == 1000000)?.loseTime);
        }
    }

    [Fact]
    public void The_fallen_gunner_comes_back_for_gems_tokens_and_a_film()
    {
        using var game = WholeGame.After(folder, player => (player["Stage"], player["FreeGem"]) = (1000001, 300));
        Enter(first: false);
        var battle = Battle;
        battle.numberRevival = 4;
        var offer = battle.revivalUI.GetInChildren<RevivalUI>(true)!;
        var health = Player.playerHealth;

        // Gems, or tokens where there are some: all of his health, also when the answer to his one press is lost.
        game.Lost = Api.Revive;
        int gems = Login.gem, tokens = Login.reviveToken;
        Fall();
        Assert.True(PauseController.isPaused);
        Assert.Equal(gems.ToString(), offer.gemsAmount.Text);
        (tokens > 0 ? offer.coinRevivalBtn : offer.gemRevivalBtn).Press();
        offer.closeBtn.Press(); // too late: it is being paid for
        Assert.IsType<CombatState>(battle.CurrentState);
        WholeGame.Until(() => !health.isDead, "his return");
        Assert.Equal((health.maxHP, false), (health.HP, PauseController.isPaused));
        Assert.Equal(tokens > 0 ? (gems, tokens - 1) : (gems - 80, tokens), (Login.gem, Login.reviveToken));

        // A film that was watched: half of his health.
        WholeGame.Until(() => AdsManager.instance!.IsReady, "the film");
        Fall();
        offer.adsRevivalBtn.Press();
        WholeGame.Run(RewardedFilm.Length - 0.5f);
        Assert.True(health.isDead); // the film still hides the battle
        WholeGame.Until(() => Find.First<RewardedFilm>() is null, "the film's end");
        offer.closeBtn.Press();
        WholeGame.Until(() => !health.isDead, "his second return");
        Assert.Equal(health.maxHP / 2f, health.HP);

        // One closed too early gives nothing, and was his choice.
        WholeGame.Until(() => AdsManager.instance!.IsReady, "the next film");
        Fall();
        offer.adsRevivalBtn.Press();
        WholeGame.Run(2);
        Find.First<RewardedFilm>()!.Close();
        WholeGame.Run(1);
        Assert.True(health.isDead && Find.First<RewardedFilm>() is null && !offer.adsRevivalBtn.IsInteractable && !offer.coinRevivalBtn.IsInteractable);
        Assert.True(offer.usedUp.Object.ActiveInHierarchy);
        offer.closeBtn.Press();
        WholeGame.Until(() => battle.CurrentState is PlayerDeadState, "the end");
        GoHome(battle);

        void Fall()
        {
            WholeGame.Run(1.5f); // as long as he is protected
            health.HPChange(-1e9f);
            WholeGame.Until(() => battle.revivalUI.Object.ActiveInHierarchy, "the offer");
        }
    }

    [Fact]
    public void Ten_battles_leave_nothing_behind()
    {
        World.Reset();
        Trial.Configure(name => Server.ConfigFiles.Find(name)!.Bytes);
        Scenes.Add("Nothing", () => { });
        long after = 0;
        for (int battle = 0; battle < 10; battle++)
        {
            Trial.Start(seed: battle, strength: 5, row: 20);
            World.Frame(Frame);
            Trial.TakeOver();
            Trial.Run(20);
            after = battle == 3 ? LeftBehind() : after;
        }
        long grown = LeftBehind() - after;
        Assert.True(grown < 6 << 20, $"Six battles have left {grown >> 10} KB behind.");
    }

    static long LeftBehind()
    {
        Scenes.Load("Nothing");
        WholeGame.Run(0.1f);
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    /// <summary>Nothing of the battle before.</summary>
    static void AssertFresh()
    {
        Assert.Equal((1, 0), (Player.playerXP.level, Battle.playerGold.Gold));
        Assert.Equal((0, false, false), (MapInitializer.instance!.enemyKilled, Battle.endGame, Battle.victoryIsDue));
        Assert.Single(SkillGenerator.Instance!.skillSelecteds);
        Assert.Empty(AIController.aiComponents);
        Assert.Equal(Player.playerHealth.maxHP, Player.playerHealth.HP);
    }

    static ResultPopup Result(GameController battle) => battle.CurrentState is PlayerDeadState
        ? battle.endScreenUIC.youDiedPanel.GetInChildren<DefeatPopup>(true)!
        : battle.endScreenUIC.youSurvivedPanel.GetInChildren<VictoryPopup>(true)!;

    void Enter(bool first)
    {
        if (!first)
        {
            GameDataManager.userEnergyData!.energy = 30;
            ((ModeSelectState)Lobby.CurrentState!).OnClickPlay();
        }
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Until(() => Battle.CurrentState is CombatState, "the battle");
    }

    static void RunUntil(Func<bool> condition, string what)
    {
        for (float t = 0; !condition(); t += Frame)
        {
            Assert.True(t < 2400, "It never happened: " + what);
            World.Frame(Frame);
        }
    }

    static void GoHome(GameController battle)
    {
        WholeGame.GoHome(battle);
        WholeGame.UntilLobbyIsOpen();
    }

    (int Stage, List<BaseRewardData> Rewards) Stored(string run)
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder, "server", "server.db")};Mode=ReadOnly");
        database.Open();
        using var command = new SqliteCommand("SELECT stage, rewards FROM run WHERE ended IS NOT NULL AND id = $1", database);
        command.Parameters.AddWithValue("$1", run);
        using var row = command.ExecuteReader();
        Assert.True(row.Read());
        return (row.GetInt32(0), Json.Read<List<BaseRewardData>>((byte[])row[1])!);
    }
}
