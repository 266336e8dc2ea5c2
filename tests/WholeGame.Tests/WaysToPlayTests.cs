using System.Text.Json.Nodes;
using Xunit;
using TaskStatus = AshBastion.Contract.TaskStatus;

namespace AshBastion.Game.Tests;

/// <summary>The ways to play beside the chapters, from their door to their reward, against the real server.</summary>
public sealed class WaysToPlayTests
{
    readonly string folder = Directory.CreateTempSubdirectory("ash-modes-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;
    static MainGameUI Home => Lobby.mainGameUI!;

    static bool Dies() => GameTimer.SharedInstance!.timer > 12;

    static void Reach(JsonObject player, int stage) => (player["Stage"], player["StageSelected"]) = (stage, stage);

    static void Press(Button? button, float wait = 1)
    {
        Assert.True(button.Alive() && button.Object.ActiveInHierarchy, "There is no such button to press.");
        button.Press();
        WholeGame.Run(wait);
    }

    [Fact]
    public void A_trial_is_won_pays_once_and_opens_the_next()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001));
        TrialsStageItem Trial(int i) => Find.All<TrialsStageItem>().Where(t => t.Object.ActiveInHierarchy).ElementAt(i);
        Lobby.ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        Assert.Equal([TaskStatus.Inprogress, TaskStatus.None, TaskStatus.None, TaskStatus.Inprogress], Enumerable.Range(0, 4).Select(i => Trial(i).Status));

        Press(Trial(1)._button);        // locked
        Assert.False(Lobby.trialsInfoPopup!.Object.ActiveInHierarchy);
        Press(Trial(0)._button);
        game.TakeRequests();
        Lobby.trialsInfoPopup.startBtn.Press();
        Lobby.trialsInfoPopup.startBtn.Press();
        Assert.DoesNotContain(game.TakeRequests(), path => path.StartsWith("/api/v1/play", StringComparison.Ordinal));
        WholeGame.Fight(SceneNames.OpenGround);

        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);
        Assert.Equal(BottomTabGroup.Trials, Lobby.bottomTabGroup.GetCunrrentIndexTab());
        Assert.Equal([TaskStatus.Completed, TaskStatus.Inprogress], Enumerable.Range(0, 2).Select(i => Trial(i).Status));
        Press(Trial(0)._button);
        Assert.Equal(TaskStatus.Claimed, Trial(0).Status);
        Assert.True(Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy);
        Lobby.showRewardItemsPanel.Hide();
        game.TakeRequests();
        Press(Trial(0)._button);
        Assert.DoesNotContain(Api.TrialsReward, game.TakeRequests());
    }

    /// <summary>Also when the server was busy while the lobby opened.</summary>
    [Fact]
    public void A_trial_that_was_broken_off_goes_on_with_its_rules()
    {
        static float Harder() => MapInitializer.instance!.hordeSpawner.enemyDamageMultiplier;
        using (WholeGame.After(folder, player => Reach(player, 1000001)))
        {
            Lobby.ShowpanelByType(ScreenType.Trials);
            WholeGame.Run(1);
            Press(Find.All<TrialsStageItem>().First(t => t.Object.ActiveInHierarchy)._button);
            Lobby.trialsInfoPopup!.startBtn.Press();
            WholeGame.UntilScene(SceneNames.OpenGround);
            Pilot.TakeOver();
            WholeGame.Run(25);
            Assert.Equal(1.3f, Harder());
        }
        using var again = new WholeGame(folder) { Refused = Api.Trials };
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);
        again.Refused = "";
        Press(Lobby.loadStageProgressPopup!.continueBtn, 0);
        WholeGame.UntilScene(SceneNames.OpenGround);
        WholeGame.Run(1);
        Assert.Equal(1.3f, Harder());
    }

    /// <summary>His energy is paid. The lobby that waits for the answer must not be built anew before it has come.</summary>
    [Fact]
    public void A_battle_begins_also_where_the_window_changes_its_shape_meanwhile()
    {
        using var game = WholeGame.After(folder, static _ => { });
        game.Slowness = TimeSpan.FromSeconds(1);
        Lobby.modeSelectStartButton!.Press();
        Canvas.SetWindow(1920, 1080);
        WholeGame.UntilScene(SceneNames.Floors);
    }

    [Theory]
    [InlineData(PlayMode.Trials)]
    [InlineData(PlayMode.DailyChallenge)]
    public void Another_language_does_not_lead_back_to_the_last_way_to_play(PlayMode last)
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000006));
        GameDataManager.Instance!.playMode = last;
        var before = Lobby;
        var languages = Lobby.settingPopup!.languages!;
        languages.Show();
        languages.Object.GetAllInChildren<Button>().Find(button => Kit.TextOf(button)?.Text == "Deutsch")!.Press();
        WholeGame.Until(() => !before.Alive(), "the new lobby");
        WholeGame.UntilLobbyIsOpen();
        LocalizationSystem.language = LocalizationSystem.Language.English;
        Assert.True(Home.MainCampaignPanel.ActiveInHierarchy);
    }

    [Theory]
    [InlineData(1920, 1080, 4, 1)]
    [InlineData(1920, 1080, 5, 3)]
    [InlineData(720, 1280, 4, 2)]
    [InlineData(720, 1280, 10, 8)]
    public void The_trials_open_at_the_last_chapter_with_whole_rows_above_it(int width, int height, int reached, int uppermost)
    {
        using var game = WholeGame.After(folder, player => Reach(player, ChapterId.First + reached - 1));
        Canvas.SetWindow(width, height);
        WholeGame.Run(1);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(0.1f);
        Lobby.ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        var list = Lobby.trialsPanel!.Object.GetInChildren<ScrollView>()!;
        var rows = list.Object.GetAllInChildren<TrialsChapterItem>();
        Assert.Equal(rows[0].Object.LocalPosition.Y - rows[uppermost - 1].Object.LocalPosition.Y, list.Offset.Y, 1f);
    }

    /// <summary>They open with what was known before the battle.</summary>
    [Theory]
    [InlineData(TaskStatus.Inprogress)]
    [InlineData(TaskStatus.Completed)]      // another one has waited for long
    public void The_trials_show_the_reward_that_was_just_won(TaskStatus later)
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000006);
            player["Trials"] = new JsonObject { ["1000000-1"] = (int)TaskStatus.Completed, ["1000005-1"] = (int)later };
        });
        Lobby.ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
        GameDataManager.Instance!.trialsResponeData!.data.trialsChapterDatas[0].trialsStageDatas[0].status = TaskStatus.Inprogress;
        Lobby.ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        Assert.Equal(0, Lobby.trialsPanel!.Object.GetInChildren<ScrollView>()!.Offset.Y);
    }

    /// <summary>Also where the server hears of the first run when the second has begun.</summary>
    [Fact]
    public void The_gold_mine_is_open_and_pays_twice_a_day()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000006));
        game.Refused = Api.EndGoldMine;
        for (int left = 2; left > 0; left--)
        {
            Press(Home.dailyEventBtn);
            var mine = Lobby.dailyEventPanel!.goldMineUI;
            Assert.Equal($"Challenges left: {left}", mine.challengesLeftText.Text);
            Press(mine.playGoldMineBtn, 0);
            mine.playGoldMineBtn.Press();
            WholeGame.Fight(SceneNames.OpenGround, () => Dies() && GameController.instance!.playerGold.Gold > 0);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(1);
        }
        Press(Home.dailyEventBtn);
        Assert.False(Lobby.dailyEventPanel!.goldMineUI.playGoldMineBtn.IsInteractable);
        int gold = Login.gold + SaveSystem.data.unsent.Sum(report => (int)JsonNode.Parse(report.json!)!["gold"]!);
        game.Refused = "";
        WholeGame.Until(() => Login.gold == gold, "the gold of both");
    }

    /// <summary>The rules of the day are shown once more, and the way back to life comes after them.</summary>
    [Fact]
    public void Who_closes_the_game_in_the_film_for_his_life_is_still_dead()
    {
        static RevivalUI Offer() => GameController.instance!.revivalUI.GetInChildren<RevivalUI>(true)!;
        using (WholeGame.After(folder, player => Reach(player, 1000006)))
        {
            Press(Home.dailyChallengeBtn, 3);
            Press(Home.startDailyChallenge, 0);
            WholeGame.UntilScene(SceneNames.OpenGround);
            WholeGame.Run(3);
            Press(GameController.instance!.dailyTutorial!.tapToCloseBtn);
            GameController.instance.playerHealth.AutoKill(true);
            WholeGame.Until(() => GameController.instance.RevivalIsOffered, "the way back");
            Press(Offer().adsRevivalBtn);
            Assert.NotNull(Find.First<RewardedFilm>());
        }
        using var again = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);
        Press(Lobby.loadStageProgressPopup!.continueBtn, 0);
        WholeGame.UntilScene(SceneNames.OpenGround);
        WholeGame.Run(3);
        var battle = GameController.instance!;
        Assert.True(battle.dailyTutorial!.Object.ActiveInHierarchy && !battle.RevivalIsOffered);
        Press(battle.dailyTutorial.tapToCloseBtn);
        WholeGame.Until(() => battle.RevivalIsOffered, "the way back again");
    }

    /// <summary>The answer got lost, and the second attempt failed, too: the server had taken his token, and no button was left to press.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_life_that_was_paid_can_be_asked_for_again(bool isServerBusy)
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000006);
            player["ReviveToken"] = 1;
        });
        Press(Lobby.modeSelectStartButton, 0);
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(2);
        var battle = GameController.instance!;
        battle.playerHealth.AutoKill(true);
        WholeGame.Until(() => battle.RevivalIsOffered, "the way back");
        var offer = battle.revivalUI.GetInChildren<RevivalUI>(true)!;
        game.Lost = Api.Revive;
        offer.coinRevivalBtn.Press();
        WholeGame.Until(() => game.Lost.Length == 0, "the first attempt");
        (game.Lost, game.Refused) = isServerBusy ? ("", Api.Revive) : (Api.Revive, "");
        WholeGame.Until(() => !Transaction.IsRunning, "the second one");
        game.Refused = "";
        WholeGame.Run(1);       // by now he reads that the token is gone
        Assert.True(battle.playerHealth.isDead);
        Assert.Equal(0, Login.reviveToken);
        offer.coinRevivalBtn.Press();
        WholeGame.Until(() => !battle.playerHealth.isDead, "his life");
    }

    /// <summary>A battle shows no wait. Meanwhile the cross was all that A could choose, and the press that should have asked again gave the battle up.</summary>
    [Fact]
    public void Who_presses_on_while_a_slow_server_is_paid_for_his_life_still_gets_it()
    {
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000006);
            player["ReviveToken"] = 1;
        });
        Press(Lobby.modeSelectStartButton, 0);
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(2);
        var battle = GameController.instance!;
        Input.PadConnected(true);
        battle.playerHealth.AutoKill(true);
        WholeGame.Until(() => battle.RevivalIsOffered, "the way back");
        WholeGame.Run(1);
        var patience = GameRequest.Patience;
        (GameRequest.Patience, game.Slowness) = (TimeSpan.FromSeconds(0.3), TimeSpan.FromSeconds(0.6));
        PressA(0.5f);
        PressA(0.8f);
        WholeGame.Until(() => !Transaction.IsRunning, "the end of both attempts");
        (GameRequest.Patience, game.Slowness) = (patience, TimeSpan.Zero);
        Input.Press(Microsoft.Xna.Framework.Input.Keys.Escape);     // it did nothing until now
        WholeGame.Run(1);
        Assert.True(battle.playerHealth.isDead);
        PressA(0);
        WholeGame.Until(() => !battle.playerHealth.isDead, "his life");

        // Faster than any answer.
        static void PressA(float seconds)
        {
            Input.Press(Microsoft.Xna.Framework.Input.Buttons.A);
            for (float t = 0; t < seconds; t += 1 / 60f)
            {
                World.Frame(1 / 60f);
            }
        }
    }

    /// <summary>After a week its map is back, but not its day.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(7, false)]
    public void A_daily_challenge_that_was_closed_goes_on_only_on_its_day(int later, bool goesOn)
    {
        using (WholeGame.After(folder, player => Reach(player, 1000006)))
        {
            FightInChallenge();
        }
        using var again = new WholeGame(folder) { Later = TimeSpan.FromDays(later) };
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(2);
        Assert.Equal((goesOn, goesOn), (Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy, SaveSystem.data.countContinue > 0));
    }

    /// <summary>Nobody asked about it before the day's record was here, and the next battle took its place: all that it had earned was gone.</summary>
    [Fact]
    public void A_daily_challenge_that_was_closed_is_paid_for_who_begins_another_battle_first()
    {
        int earned;
        using (WholeGame.After(folder, player => Reach(player, 1000006)))
        {
            FightInChallenge();
            GameController.instance!.playerGold.GainGold(700);
        }
        using var again = new WholeGame(folder) { Refused = Api.DailyChallenge };
        WholeGame.UntilLobbyIsOpen();
        earned = SaveSystem.data.gold;
        int gold = Login.gold;
        Press(Lobby.modeSelectStartButton, 0);
        double coming = Time.Real + 1;
        Scenes.IsHidden = _ => Time.Real > coming;      // the loading picture takes its time
        WholeGame.Until(() => Login.gold == gold + earned, "its gold");
        Assert.False(Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy);
        WholeGame.UntilScene(SceneNames.Floors);
        GameController.instance!.pausePopup._quitGamePopup.ConfirmButtonListener();
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Until(() => Lobby.showRewardItemsPanel!._items.Exists(cell => cell.Object.ActiveInHierarchy && cell._data?.value == earned), "to see it");
    }

    static void FightInChallenge()
    {
        Press(Home.dailyChallengeBtn, 3);
        if (Lobby.dailyTutorial!.Object.ActiveInHierarchy)
        {
            Press(Lobby.dailyTutorial.tapToCloseBtn);
        }
        Press(Home.startDailyChallenge, 0);
        WholeGame.UntilScene(SceneNames.OpenGround);
        Pilot.TakeOver();
        WholeGame.Run(15);
    }

    /// <summary>Nobody can open them any more. The lobby must not wait for the new day's record: a battle that he began meanwhile took their place.</summary>
    [Fact]
    public void Who_gives_a_daily_challenge_up_after_midnight_sees_what_its_chests_held()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000006));
        FightInChallenge();
        GameTimer.SharedInstance!.dailyChallengeTimer = 400;
        game.Later = TimeSpan.FromDays(1);
        Protocol_Set.FinishWave(1);     // tells the time
        WholeGame.Until(() => ServerTime.Now >= SaveSystem.data.dayEnds, "midnight");
        int gems = Login.gem;
        game.Refused = Api.DailyChallenge;
        GameController.instance!.pausePopup._quitGamePopup.ConfirmButtonListener();
        WholeGame.UntilLobbyIsOpen();
        Assert.True(Login.gem > gems && Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy);
    }

    /// <summary>Whoever has played it stands before its start, which sells him another run.</summary>
    [Fact]
    public void A_mission_in_the_chapters_leads_out_of_the_daily_challenge()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000006));
        Lobby.agenda!.Destroy();
        WholeGame.Run(1);
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Press(Home.dailyChallengeBtn);
        Press(Home.missionBtn);
        Assert.False(Lobby.modeSelectStartButton!.Object.ActiveInHierarchy);
        Press(Lobby.rewardPopup!.rows.ShownCells.OfType<MissionRewardItem>().First(row => row.TaskData.conditions[0].conditionType == TaskConditionType.TASK_CONDITION_4_PLAY_MAIN_STAGE_X_TIMES).goNowBtn);
        Assert.True(Lobby.modeSelectStartButton.Object.ActiveInHierarchy);
    }

    [Fact]
    public void The_reminder_of_full_energy_is_withdrawn_if_it_will_not_be_full_by_then()
    {
        HashSet<int> planned = [];
        NotificationScript.Deliver = (id, _, _, _) => planned.Add(id);
        NotificationScript.Withdraw = id => planned.Remove(id);
        using var game = WholeGame.After(folder, player => (player["Energy"], player["EnergyAt"]) = (30, WholeGame.Now.ToUnixTimeSeconds()));
        List<bool> stands = [];
        foreach (int energy in new[] { 30, 20, 5 })
        {
            (GameDataManager.userEnergyData!.energy, GameDataManager.userEnergyData.timeNextDay) = (energy, ServerTime.Now + 1200);
            Header.Instance.UpdateEnergyUI();
            stands.Add(planned.Contains((int)NotificationID.FullEnergy6H));
        }
        NotificationScript.Deliver = null;
        NotificationScript.Withdraw = null;
        Assert.Equal([true, true, false], stands);
    }

    [Fact]
    public void The_daily_challenge_is_played_paid_and_bought_once_more()
    {
        List<int> planned = [];
        NotificationScript.Deliver = (id, _, _, _) => planned.Add(id);
        using var game = WholeGame.After(folder, player =>
        {
            Reach(player, 1000006);
            player["FreeGem"] = 150;
            player["BestChallengeTime"] = 200;
        });
        NotificationScript.Deliver = null;
        Assert.Contains((int)NotificationID.DailyChallenge, planned);       // of tomorrow's, from the first lobby on
        int gems = Login.gem, energy = GameDataManager.userEnergyData!.energy;
        Press(Home.dailyChallengeBtn, 3);
        if (Lobby.dailyTutorial!.Object.ActiveInHierarchy)
        {
            Press(Lobby.dailyTutorial.tapToCloseBtn);
        }
        var day = Home.DailyChallengePanel!;

        // With keys the second press closes what he got. The third began the day's only run, or paid 100 gems for another.
        Focus.Show(Home.startDailyChallenge!);
        Focus.Show(day._chestButtons[0]._button);
        for (int press = 0; press < 3; press++)
        {
            Input.Press(Microsoft.Xna.Framework.Input.Keys.Enter);
            WholeGame.Run(2);
        }
        Assert.Equal((ChestStatus.Collected, SceneNames.Lobby), (day._chestButtons[0].Status, Scenes.Active));
        Assert.False(day._chestButtons[0]._button.Interactable);
        Assert.Same(day._chestButtons[0]._button, Focus.Current);
        gems = Login.gem;

        // Each card of every day has its rule in the battle.
        var today = GameDataManager.dailyChallengeData!;
        var all = GameDataManager.dailyChallengeConfigData!;
        NextRun.SetChallenge(new DailyChallengeData { buff_debuff = [.. all.buffDatas, .. all.debuffDatas] }, NextRun.MapOf(today)!);
        Assert.Equal(all.buffDatas.Count + all.debuffDatas.Count, GameDataManager.Instance!.difficultyModifiers.Count);
        game.Lost = Api.PlayDailyChallenge;     // the day's only run is paid for by then
        while (GameDataManager.dailyChallengeData!.limit_play_daily_challenge > 0)
        {
            Press(Home.startDailyChallenge, 0);
            WholeGame.UntilScene(SceneNames.OpenGround);
            Assert.Equal(GameDataManager.dailyChallengeData.stage_statsmultiplier, SelectedMap.Stage!.stageStatsmultiplier);
            WholeGame.Fight(SceneNames.OpenGround, Dies);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(1);
            Assert.True(Home.DailyChallengePanel!.Object.ActiveInHierarchy);
        }
        Assert.True(GameDataManager.userEnergyData.energy <= energy - DailyChallengeControl.Price);
        var prices = GameDataManager.energyConfig!.config;
        Assert.Equal((prices.energyCostStage, prices.energyCostChallenge), (ModeSelectState.Price, DailyChallengeControl.Price));
        Assert.False(Home.startDailyChallenge!.Object.ActiveSelf);
        Press(Home.buyGemDailyChallenge);
        Assert.Equal(gems - 100, Login.gem);
        Assert.True(Home.startDailyChallenge.Object.ActiveSelf);
    }

    /// <summary>The program ends when the server has just taken the price.</summary>
    [Theory]
    [InlineData(PlayMode.GoldMine)]
    [InlineData(PlayMode.DailyChallenge)]
    public void A_paid_run_that_had_not_begun_is_played_once(PlayMode mode)
    {
        bool mine = mode == PlayMode.GoldMine;
        int Left() => mine ? GameDataManager.goldMineData!.playRemain : GameDataManager.dailyChallengeData!.limit_play_daily_challenge;
        int left;
        string save = "";
        using (WholeGame.After(folder, player => Reach(player, 1000006)))
        {
            WholeGame.Run(1);
            left = Left();
            Press(mine ? Home.dailyEventBtn : Home.dailyChallengeBtn, 3);
            (mine ? Lobby.dailyEventPanel!.goldMineUI.playGoldMineBtn : Home.startDailyChallenge!).Press();
            void Note() => save = File.ReadAllText(SaveSystem.SavePath);
            World.SceneEnded += Note;
            WholeGame.UntilScene(SceneNames.OpenGround);
            World.SceneEnded -= Note;
        }
        File.WriteAllText(SaveSystem.SavePath, save);       // killed there, it would have written no more
        for (bool isPlayed = false; ; isPlayed = true)
        {
            using var again = new WholeGame(folder);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(1);
            Assert.Equal(left - 1, Left());
            Assert.Equal(!isPlayed, Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy);
            if (isPlayed)
            {
                return;
            }
            again.TakeRequests();
            Press(Lobby.loadStageProgressPopup.continueBtn, 0);
            WholeGame.UntilScene(SceneNames.OpenGround);
            Assert.Equal(mine ? GameDataManager.stageGoldMine!.stageID : GameDataManager.dailyChallengeData!.stage_id, SelectedMap.Stage!.stageID);
            WholeGame.Fight(SceneNames.OpenGround, Dies);
            Assert.Equal([mine ? Api.EndGoldMine : Api.EndDailyChallenge], again.TakeRequests().Where(path => path is Api.PlayGoldMine or Api.PlayDailyChallenge or Api.EndGoldMine or Api.EndDailyChallenge));
            WholeGame.UntilLobbyIsOpen();
        }
    }

    /// <summary>It began at the start of the chapter, for the same energy.</summary>
    [Fact]
    public void A_run_from_a_checkpoint_that_had_not_begun_begins_there()
    {
        const int Level = 9;
        int floor;
        string save = "";
        using (WholeGame.After(folder, player => Reach(player, 1000001), "variants"))
        {
            var chapter = SelectedMap.Stage!;
            floor = chapter.FloorOfChest(0);
            SaveLoadLocalDataSystem.CheckPointChapterData.Reach(chapter, floor, Level, GunId.Revolver, [GameDataManager.skill!.activeSkills[0]]);
            Press(Lobby.modeSelectStartButton);
            Lobby.checkPointSelectPanel!.btn_start.Press();
            void Note() => save = File.ReadAllText(SaveSystem.SavePath);
            World.SceneEnded += Note;
            WholeGame.UntilScene(SceneNames.Floors);
            World.SceneEnded -= Note;
        }
        File.WriteAllText(SaveSystem.SavePath, save);
        using var again = new WholeGame(folder, "variants");
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);
        Press(Lobby.loadStageProgressPopup!.continueBtn, 0);
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(2);
        Assert.Equal((floor, Level), (MapBeginConfigure.Instance!.currentFloor, GameController.instance!.playerXP.level));
        Assert.Equal(MilestoneCheckPoint.FIVE_MIN, SaveSystem.data.run.startedFrom);       // killed now, it would go on as one from the start, and be paid for the floors before
    }

    /// <summary>Its banner has said that it is cleared, and its chest asks for nothing else.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_cleared_stage_counts_for_who_gives_up_before_its_gate(bool isInBattle)
    {
        using (WholeGame.After(folder, static _ => { }))
        {
            Assert.False(StageVariants.IsChestDue(Login.dataStage));
            Lobby.modeSelectStartButton!.Press();
            WholeGame.UntilScene(SceneNames.Floors);
            WholeGame.Run(2);
            var battle = GameController.instance!;
            battle.stageProgress!.currentFloor = SelectedMap.Stage!.FloorOfChest(0) - 1;
            MapInitializer.instance!.hordeSpawner.CheatClearOpenDoor();
            WholeGame.Run(2);
            if (isInBattle)
            {
                battle.pausePopup._quitGamePopup.ConfirmButtonListener();
                WholeGame.UntilLobbyIsOpen();
            }
        }
        using var again = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        if (!isInBattle)
        {
            Press(Lobby.loadStageProgressPopup!.cancelBtn, 3);
        }
        Assert.True(StageVariants.IsChestDue(Login.dataStage));
    }

    [Fact]
    public void A_letter_gives_its_present_once()
    {
        using var game = WholeGame.After(folder, _ => { });
        WholeGame.Run(1);
        Press(Home.btnMenu);
        var menu = Lobby.menuPanel!;
        Assert.True(menu.notiInbox.ActiveSelf);
        Focus.Show(menu.btnInbox);
        Press(menu.btnInbox, 0);
        Assert.False(menu.Object.ActiveInHierarchy);
        var row = Find.All<MessageItem>().First(row => row.Object.ActiveInHierarchy)._btnClick;
        Assert.Same(row, Focus.Current);        // not the counters above, which open the shop
        WholeGame.Run(1);
        Press(row);
        var letter = Lobby.inboxPanel!.detailMessagePanel;
        int gems = Login.gem;

        game.Refused = Api.InboxItem + "welcome";
        Press(letter._btnClaim);
        Assert.True(Lobby.networkErrorPanel!.Object.ActiveInHierarchy);
        Assert.True(letter._btnClaim.IsInteractable);
        Lobby.networkErrorPanel.Hide();
        game.Refused = "";
        letter._btnClaim.Press();
        letter._btnClaim.Press();
        WholeGame.Run(2);
        Assert.Equal(gems + 50, Login.gem);
        Assert.False(menu.notiInbox.ActiveSelf);
    }

    [Fact]
    public void A_chapter_goes_on_at_its_checkpoint()
    {
        using var game = WholeGame.After(folder, player => Reach(player, 1000001), "variants");
        var picker = Lobby.checkPointSelectPanel!;
        Press(Lobby.modeSelectStartButton);
        Assert.Equal(MilestoneCheckPoint.START, picker.checkpointSelected);
        Assert.False(picker.way.points[1].click.IsInteractable);
        GameDataManager.userEnergyData!.energy = 0;
        Press(picker.btn_start);
        var energy = Header.Instance.energyPanel!;
        Assert.Same(energy, Canvas.ObjectAt(energy.closeButton!.Element.WorldCentre)?.GetInParents<Panel>());      // it lay under the choice
        energy.Hide();      // it has asked the server, which knows of more
        Press(picker.btn_start, 0);
        int floor = SelectedMap.Stage!.FloorOfChest(0);
        WholeGame.Fight(SceneNames.Floors, () => MapBeginConfigure.Instance!.currentFloor > floor);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(1);

        // A look at another chapter costs nothing.
        var chapter = SelectedMap.Stage;
        SelectedMap.Stage = GameDataManager.stages!.listStages[0];
        Press(Lobby.modeSelectStartButton);
        Assert.Equal(MilestoneCheckPoint.START, Lobby.checkPointSelectPanel!.checkpointSelected);
        Lobby.checkPointSelectPanel.Hide();
        SelectedMap.Stage = chapter;

        Press(Lobby.modeSelectStartButton);
        Assert.Equal(MilestoneCheckPoint.FIVE_MIN, picker.checkpointSelected = Lobby.checkPointSelectPanel!.checkpointSelected);
        var stored = SaveLoadLocalDataSystem.CheckPointChapterData.listCheckPoint[0];
        Press(Lobby.checkPointSelectPanel.btn_skillCheck);
        Assert.Contains(Lobby.checkPointSelectPanel.skills.activeItems, cell => cell.Skill > 0);
        Press(Lobby.checkPointSelectPanel.btn_closeInforSkill);
        Press(Lobby.checkPointSelectPanel.btn_start, 0);
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(2);
        Assert.Equal(floor, MapBeginConfigure.Instance!.currentFloor);
        Assert.Equal(stored.level, GameController.instance!.playerXP.level);
        Assert.Equal(stored.skillData.Count, SkillGenerator.Instance!.skillSelecteds.Count);
    }
}
