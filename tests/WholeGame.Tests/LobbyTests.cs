using System.Text.Json.Nodes;
using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class LobbyTests : WorldTest
{
    /// <summary>Step reached, chapter, survived, items owned, test group, monthly card reworked, and the step that comes next (0 = none); type of an owned tech part.</summary>
    [Theory]
    [InlineData(3, 1000000, 0, 0, 1000, false, 4)]
    [InlineData(5, 1000000, 359, 0, 1000, false, 0)]
    [InlineData(5, 1000000, 360, 0, 1000, false, 8)]
    [InlineData(5, 1000000, 0, 0, 1001, false, 8)]
    [InlineData(9, 1000000, 0, 0, 1001, false, 0)]
    [InlineData(9, 1000000, 0, 1, 1001, false, 11)]
    [InlineData(14, 1000000, 0, 1, 1001, true, 15)]
    [InlineData(14, 1000000, 0, 1, 1001, false, 0)]
    [InlineData(14, 1000001, 0, 1, 1001, false, 16)]
    [InlineData(19, 1000001, 0, 1, 1001, true, 21)]
    [InlineData(19, 1000001, 0, 1, 1001, false, 20)]
    [InlineData(25, 1000001, 3, 1, 1001, false, 26)]
    [InlineData(29, 1000002, 0, 1, 1001, false, 0)]
    [InlineData(29, 1000002, 1, 1, 1001, false, 30)]
    [InlineData(31, 1000004, 400, 1, 1001, false, 0)]
    [InlineData(31, 1000004, 600, 1, 1001, false, 32)]
    [InlineData(32, 1000006, 0, 1, 1001, false, 33)]
    [InlineData(35, 1000008, 1, 1, 1001, false, 0)]     // the daily challenge was never played
    [InlineData(36, 1000008, 1, 1, 1001, false, 0)]     // no tech part that the lesson could put on
    [InlineData(36, 1000008, 1, 1, 1001, false, 0, 2)]
    [InlineData(36, 1000008, 1, 1, 1001, false, 37, 1)]
    public void Progress_opens_the_next_lesson(int step, int chapter, float survived, int items, int group, bool card, int next, int techPart = 0)
    {
        GameDataManager.segmentID = group;
        GameDataManager.GameSegmentSetting.MonthlyCardRework = card;
        var login = new LoginData
        {
            dataStage = new DataStage { idStageCurrent = chapter, timeSurvived = survived },
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipmentDatas = [.. Enumerable.Range(0, items).Select(_ => new EquipmentData())],
                gadgets = techPart == 0 ? [] : [new Gadget { itemType = techPart }],
            },
        };
        Assert.Equal(next, (int)(TutorialRules.Next((TutorialStep)step, login, isAtHome: true) ?? TutorialStep.None));
    }
}

/// <summary>The lobby in a bad network.</summary>
public sealed class LobbyInTroubleTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>The program ends after the energy was paid, and before the battle stands.</summary>
    [Fact]
    public void A_battle_that_was_paid_for_is_offered_by_the_next_start()
    {
        string folder = Directory.CreateTempSubdirectory("ash-paid-").FullName;
        using (WholeGame.After(folder, _ => { }))
        {
            WholeGame.Until(() => Lobby.CurrentState is ModeSelectState, "the lobby at rest");
            // Some earlier battle, whose skills must not come into this one.
            SaveSystem.data.skills = [new ActiveSkill { id = 1120006, currentLevel = 5 }];
            ((ModeSelectState)Lobby.CurrentState!).OnClickPlay();
            WholeGame.Until(() => Lobby.CurrentState is LoadingState, "the battle paid for");
        }
        using var game = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Until(() => Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy, "the offer");
        Lobby.loadStageProgressPopup!.OnContinue();
        WholeGame.UntilScene(SceneNames.Floors);
        WholeGame.Run(0.5f);
        Assert.DoesNotContain(Api.PlayMainStage, game.TakeRequests());
        Assert.Equal(Loadout.GunSelection!.id, Assert.Single(SkillGenerator.Instance!.skillSelecteds).id);
        Assert.NotEqual("", GameDataManager.userEnergyData!.gameSessionID);
    }

    /// <summary>Three times. Then what it had earned is paid.</summary>
    [Fact]
    public void A_battle_is_not_continued_for_ever()
    {
        string folder = Directory.CreateTempSubdirectory("ash-again-").FullName;
        using (WholeGame.After(folder, _ => { }))
        {
            WholeGame.Until(() => Lobby.CurrentState is ModeSelectState, "the lobby at rest");
            ((ModeSelectState)Lobby.CurrentState!).OnClickPlay();
            WholeGame.UntilScene(SceneNames.Floors);
            WholeGame.Run(3);
        }
        for (int times = 0; ; times++)
        {
            using var game = new WholeGame(folder);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(1);
            if (!Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy)
            {
                Assert.Equal(3, times);
                Assert.Contains(Api.EndMainStage, game.TakeRequests());
                return;
            }
            Lobby.loadStageProgressPopup.OnContinue();
            WholeGame.UntilScene(SceneNames.Floors);
            WholeGame.Run(3);
        }
    }

    [Fact]
    public void It_asks_six_times_and_then_the_player()
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-trouble-").FullName);
        WholeGame.UntilScene(SceneNames.Floors);
        TutorialManager.Instance!.TutorialStep = TutorialStep.UnlockStage2;
        game.Refused = Api.Profile;
        game.TakeRequests();
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilScene(SceneNames.Lobby);
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the question");
        Assert.Equal(6, game.TakeRequests().Count(path => path == Api.Profile));
        Assert.True(Lobby.loadingScenePanel!.Object.ActiveInHierarchy);

        game.Refused = "";
        WholeGame.Run(0.5f);
        Input.Click(Lobby.networkErrorPanel!.retryBtn);
        WholeGame.UntilLobbyIsOpen();
        Assert.Single(game.TakeRequests(), Api.Profile);

        // Too little energy starts no battle, and asks the server nothing.
        GameDataManager.userEnergyData!.energy = 4;
        WholeGame.Run(0.6f);
        WholeGame.Until(() => Lobby.IsCloseAllPopup() || Close(), "a free screen");
        Input.Click(Lobby.modeSelectStartButton!);
        WholeGame.Run(0.5f);
        Assert.DoesNotContain(Api.PlayMainStage, game.TakeRequests());
        var energy = (EnergyPanel)Header.Instance.energyPanel!;
        Assert.True(energy.Object.ActiveInHierarchy);

        // A refused purchase leaves a screen that says so and can be used again; an impatient player pays once.
        GameDataManager.LoginData.gem = 1000;
        energy.UpdateEnergyPanel();
        game.Refused = Api.BuyEnergyGem;
        energy.gemBtn.Press();
        energy.BuyEnergy();
        Assert.True(Transaction.IsRunning);
        WholeGame.Until(() => Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the refusal");
        Assert.Single(game.TakeRequests(), Api.BuyEnergyGem);
        Assert.True(energy.gemBtn.Interactable && !Transaction.IsRunning && !Lobby.loadingPanel!.Object.ActiveInHierarchy);

        static bool Close()
        {
            Lobby.popupOpenning[^1].Hide();
            return false;
        }
    }
}

/// <summary>The lobby while the server is away, and with impatient players.</summary>
public sealed class LobbyWithoutServerTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    [Fact]
    public void It_says_so_and_three_taps_on_start_cost_one_battle()
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-away-").FullName);
        WholeGame.UntilScene(SceneNames.Floors);
        TutorialManager.Instance!.TutorialStep = TutorialStep.UnlockStage2;
        Reachability.Stop();
        Reachability.Report(false);
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilScene(SceneNames.Lobby);
        WholeGame.Until(() => Lobby.noInternetPopup!.Object.ActiveInHierarchy, "the notice");
        App.SendPause(true);
        App.SendPause(false);
        Assert.True(Lobby.noInternetPopup!.Object.ActiveInHierarchy);
        Reachability.Report(true);
        Lobby.noInternetPopup.retryButton.Press();
        WholeGame.UntilLobbyIsOpen();

        WholeGame.Until(() => Lobby.IsCloseAllPopup() || Close(), "a free screen");
        Reachability.Report(false);
        Lobby.trialsPanel!.Show();      // a tab that only the answer would fill
        Assert.True(Lobby.networkErrorPanel!.Object.ActiveInHierarchy);
        Lobby.networkErrorPanel.Hide();
        Lobby.trialsPanel.Hide();
        Lobby.modeSelectStartButton!.Press();
        Assert.True(Lobby.noInternetPopup.Object.ActiveInHierarchy);
        Reachability.Report(true);
        game.TakeRequests();
        Lobby.noInternetPopup.retryButton.Press();
        Lobby.modeSelectStartButton.Press();
        Lobby.modeSelectStartButton.Press();
        WholeGame.UntilScene(SceneNames.Floors);
        Assert.Single(game.TakeRequests(), Api.PlayMainStage);

        static bool Close()
        {
            Lobby.popupOpenning[^1].Hide();
            return false;
        }
    }
}

public sealed class HintTests
{
    [Theory]
    [InlineData(TutorialStep.UnlockEvolve, TutorialStep.TargetEvolveTab)]
    [InlineData(TutorialStep.UnlockShop, TutorialStep.TargetShopTab)]
    [InlineData(TutorialStep.UnlockEquipment, TutorialStep.TargetEquipmentTab)]
    [InlineData(TutorialStep.TargetFirstEquipment, TutorialStep.TargetEquipmentEquip)]
    [InlineData(TutorialStep.UnlockPatrol, TutorialStep.TargetPatrol)]
    [InlineData(TutorialStep.UnlockDailyChallenge, TutorialStep.UnlockDailyChallenge_Enter)]
    public void A_hint_stands_again_in_a_lobby_that_is_built_anew(TutorialStep before, TutorialStep step)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-lesson-").FullName, past =>
        {
            past["Tutorial"] = (int)before;
            past["Gear"] = step < TutorialStep.UnlockEquipment ? new JsonArray() : new JsonArray(new JsonObject { ["Id"] = "g0", ["Kind"] = 1110001, ["Rarity"] = 1, ["Level"] = 0 });
            past["Worn"] = new JsonObject();
            past["Stage"] = step < TutorialStep.UnlockDailyChallenge ? 1000000 : 1000006;
        });
        if (step == TutorialStep.TargetEquipmentEquip)
        {
            TitleScreenController.instance!.ShowpanelByType(ScreenType.Equipment);
            TitleScreenController.instance.equipmentPanel!.CellOf("g0")!.OnShowPopup();
        }
        WholeGame.Until(() => TitleScreenController.instance!.uiTutorial!.Object.ActiveInHierarchy, "the hand");
        Assert.Equal(step, TutorialManager.Instance!.TutorialStep);

        var tall = TitleScreenController.instance;
        Canvas.SetWindow(1920, 1080);
        WholeGame.Until(() => TitleScreenController.instance is { } lobby && lobby.Alive() && lobby != tall && lobby.uiTutorial!.Object.ActiveInHierarchy, "the hand in the wide lobby");
        Assert.Equal(step, TutorialManager.Instance.TutorialStep);

        // A screen that was long in loading asks for the same step: the hand went, and did not come back.
        TutorialManager.Instance.OnCheckTutorial(step);
        Assert.True(TitleScreenController.instance!.uiTutorial!.Object.ActiveInHierarchy);
    }

    /// <summary>It opened before his eyes, and he was there before its news and its hand.</summary>
    [Theory]
    [InlineData(TutorialStep.LootBioFuel, BottomTabGroup.Evolve, TutorialStep.TargetEvolveItem)]
    [InlineData(TutorialStep.TargetEvolveItemUnlock, BottomTabGroup.Shop, TutorialStep.TargetShopCrate)]
    [InlineData(TutorialStep.TargetShopCrate, BottomTabGroup.Equipment, TutorialStep.TargetFirstEquipment)]
    public void Who_is_quick_to_a_new_tab_finds_its_lesson_there(TutorialStep before, int tab, TutorialStep lesson)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-quick-").FullName, past =>
        {
            past["Tutorial"] = (int)before;
            past["Gear"] = tab == BottomTabGroup.Equipment ? new JsonArray(new JsonObject { ["Id"] = "g0", ["Kind"] = 1110001, ["Rarity"] = 1, ["Level"] = 0 }) : new JsonArray();
            past["Worn"] = new JsonObject();
        });
        var lobby = TitleScreenController.instance!;
        WholeGame.Until(() => News.Step != TutorialStep.None, "the news");
        lobby.bottomTabGroup.GetBottomTabByIndex(tab).Select();
        WholeGame.Until(() =>
        {
            lobby.newFeaturePopup!.OnCancel();
            return lobby.uiTutorial!.Object.ActiveInHierarchy;
        }, "the hand");
        Assert.Equal((lesson, tab), (TutorialManager.Instance!.TutorialStep, lobby.bottomTabGroup.GetCunrrentIndexTab()));
    }

    /// <summary>The next hand was there already when its second half came, and went with it.</summary>
    [Fact]
    public void A_double_click_follows_a_hint_once()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-double-").FullName, past => past["Tutorial"] = (int)TutorialStep.UnlockEvolve);
        var lobby = TitleScreenController.instance!;
        WholeGame.Until(() => lobby.uiTutorial!.Object.ActiveInHierarchy, "the hand");
        WholeGame.Run(0.6f);
        for (int half = 0; half < 2; half++)
        {
            Input.Click(lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Evolve)._button);
            WholeGame.Run(0.1f);
        }
        Assert.Equal((TutorialStep.TargetEvolveItem, true), (TutorialManager.Instance!.TutorialStep, lobby.uiTutorial!.Object.ActiveInHierarchy));
    }

    /// <summary>The talent that it pointed at closed with it, and Escape led from that out of its tab.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_press_beside_a_hint_ends_nothing_else(bool hasKeys)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-beside-").FullName, past => past["Tutorial"] = (int)TutorialStep.TargetEvolveTab);
        var lobby = TitleScreenController.instance!;
        lobby.agenda!.Destroy();
        lobby.ShowpanelByType(ScreenType.Evolve);
        WholeGame.Run(1);
        Input.Click(lobby.talentPanel!.demoBtn!);
        WholeGame.Until(() => TutorialManager.Instance!.TutorialStep == TutorialStep.TargetEvolveItemUnlock && lobby.uiTutorial!.Object.ActiveInHierarchy, "the hand at the talent");
        foreach (bool isOpen in (bool[])[true, false])
        {
            if (hasKeys)
            {
                Input.Press(Microsoft.Xna.Framework.Input.Keys.Escape);
            }
            else
            {
                Input.Click(20, 900);
            }
            WholeGame.Run(0.5f);
            Assert.Equal((false, isOpen, true), (lobby.uiTutorial!.Object.ActiveInHierarchy, lobby.talentPanel.popupTalent.Object.ActiveSelf, lobby.talentPanel.Object.ActiveInHierarchy));
        }
    }

    /// <summary>It would lie over it, and the press that closes the one would end the other.</summary>
    [Fact]
    public void A_lesson_waits_for_the_pay_of_a_battle_that_is_given_up_at_the_start()
    {
        string folder = Directory.CreateTempSubdirectory("ash-lesson-").FullName;
        using (WholeGame.After(folder, past => past["Tutorial"] = (int)TutorialStep.UnlockEvolve))
        {
            TitleScreenController.instance!.modeSelectStartButton!.Press();
            WholeGame.UntilScene(SceneNames.Floors);
            GameController.instance!.playerGold.GainGold(50);
            Pilot.TakeOver();
            WholeGame.Run(25);
        }
        using var game = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        game.Slowness = TimeSpan.FromSeconds(1);
        var tall = TitleScreenController.instance!;
        tall.loadStageProgressPopup!.cancelBtn.Press();
        Canvas.SetWindow(1920, 1080);       // the lobby that asked for the pay was gone when it came
        WholeGame.Until(() => TitleScreenController.instance.Alive() && TitleScreenController.instance != tall, "the wide lobby");
        WholeGame.UntilLobbyIsOpen();
        var lobby = TitleScreenController.instance;
        WholeGame.Until(() => lobby.showRewardItemsPanel!.Object.ActiveInHierarchy, "the pay");
        WholeGame.Run(1);
        Assert.False(lobby.uiTutorial!.Object.ActiveInHierarchy);
        lobby.showRewardItemsPanel!.Hide();
        WholeGame.Until(() => lobby.uiTutorial.Object.ActiveInHierarchy, "the hand");
    }

    [Fact]
    public void A_lesson_holds_nobody_before_a_control_that_is_covered()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-lesson-").FullName, past => past["Tutorial"] = (int)TutorialStep.UnlockEvolve);
        var lobby = TitleScreenController.instance!;
        WholeGame.Until(() => lobby.uiTutorial!.Object.ActiveInHierarchy, "the hand");
        lobby.settingPopup!.Show();
        WholeGame.Run(1);
        Input.Click(lobby.settingPopup.closeButton!);
        WholeGame.Run(1);
        Assert.False(lobby.uiTutorial!.Object.ActiveInHierarchy);
    }
}

public sealed class SleepTests
{
    [Fact]
    public void Energy_has_grown_when_the_computer_wakes()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-sleep-").FullName, past => past["Energy"] = 2);
        WholeGame.Run(1);
        game.Later = TimeSpan.FromHours(1);
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        WholeGame.Run(2);
        Assert.Equal("5/30", Header.Instance.energyText.Text);
        Assert.Equal(5, GameDataManager.LoginData.energy);      // the quick patrol goes by this one

        GameDataManager.userEnergyData!.energyGemRemain = 0;        // yesterday's refills
        Header.Instance.OfferEnergy();
        WholeGame.Until(() => GameDataManager.userEnergyData.energyGemRemain > 0, "the new day's refills");
    }

    [Fact]
    public void The_new_days_energy_and_patrols_are_offered_where_the_old_ones_were_used_up()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-sleep-").FullName, past =>
        {
            (past["Tutorial"], past["Stage"]) = ((int)TutorialStep.TechPartEquip, 1000006);
            past["UsedToday"] = new JsonObject { ["energy video"] = 3, ["quick patrol video"] = 2, ["quick patrol energy"] = 3 };
        });
        TitleScreenController.instance!.agenda!.Destroy();
        TitleScreenController.instance.mainGameUI!.ShowPatrolUI();
        WholeGame.Run(1);
        Header.Instance.OfferEnergy();
        WholeGame.Run(1);
        Button[] offers = [((EnergyPanel)Header.Instance.energyPanel!).adsBtn, TitleScreenController.instance.patrolPanel!.quickEarningsBtn];
        Assert.All(offers, offer => Assert.False(offer.Interactable));
        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(5) - WholeGame.Now.DateTime;
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        WholeGame.Until(() => Array.TrueForAll(offers, offer => offer.Interactable), "the new day's");
    }

    /// <summary>Nothing of it was open, and so nothing of it was asked for.</summary>
    [Fact]
    public void The_new_day_brings_its_letter_and_its_goodies_and_ends_a_card()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-sleep-").FullName, past =>
        {
            long midnight = (WholeGame.Now.ToUnixTimeSeconds() / 86400 + 1) * 86400;
            past["Until"] = new JsonObject { ["card 30001022"] = midnight, ["message welcome"] = midnight };
            past["UsedToday"] = new JsonObject { ["free goodies"] = 1 };
            past["Energy"] = 60;
        });
        var lobby = TitleScreenController.instance!;
        lobby.agenda!.Destroy();
        lobby.endlessGoodiesPopup!.LookAgain();
        WholeGame.Run(1);
        Assert.Equal(("welcome", false, "60/50"), Seen());
        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(5) - WholeGame.Now.DateTime;
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        WholeGame.Run(2);
        Assert.Equal(("day2", true, "60/30"), Seen());

        (string, bool, string) Seen() => (string.Join(' ', GameDataManager.Instance!.inAppMessageRespone!.data.Select(letter => letter.id)), lobby.eventsPanel!.endlessNoti!.ActiveSelf, Header.Instance.energyText.Text);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(60)]
    public void The_open_patrol_shows_what_came_in_meanwhile(int minutes)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-sleep-").FullName, past => (past["Tutorial"], past["Stage"]) = ((int)TutorialStep.TechPartEquip, 1000006));
        TitleScreenController.instance!.mainGameUI!.ShowPatrolUI();
        WholeGame.Run(1);
        int gold = GameDataManager.patrolConfig!.listItems[0].value;
        game.Later = TimeSpan.FromMinutes(minutes);
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        WholeGame.Run(1);
        Assert.True(GameDataManager.patrolConfig.listItems[0].value > gold);
    }

    /// <summary>Its button had been off at that moment, and the clock stands from then on.</summary>
    [Fact]
    public void A_patrol_that_gets_full_during_a_film_can_be_claimed()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-full-").FullName, past =>
            (past["Tutorial"], past["Stage"], past["PatrolAt"]) = ((int)TutorialStep.TechPartEquip, 1000006, (long)past["Registered"]! - 86400 + 30));
        var patrol = TitleScreenController.instance!.patrolPanel!;
        TitleScreenController.instance.mainGameUI!.ShowPatrolUI();
        WholeGame.Until(() => patrol.Object.ActiveInHierarchy && AdsManager.instance!.IsReady, "the patrol, and a film");
        patrol.popupQuickPatrol.GetReward("Ads");
        WholeGame.Run(0.5f);
        game.Later = TimeSpan.FromMinutes(1);
        Clock.UtcNow = () => WholeGame.Now + game.Later;
        WholeGame.Run(0.5f);
        Find.All<RewardedFilm>()[0].Close();
        WholeGame.Until(() => patrol.claimBtn.IsInteractable, "its loot", 5);
    }

    /// <summary>It flickered behind the quick patrol.</summary>
    [Fact]
    public void The_patrols_button_keeps_its_colour_while_another_one_asks_the_server()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-quick-").FullName, past =>
            (past["Tutorial"], past["Stage"], past["PatrolAt"]) = ((int)TutorialStep.TechPartEquip, 1000006, (long)past["Registered"]! - 40000));
        var patrol = TitleScreenController.instance!.patrolPanel!;
        TitleScreenController.instance.mainGameUI!.ShowPatrolUI();
        WholeGame.Until(() => patrol.claimBtn.IsInteractable, "the patrol");
        patrol.quickEarningsBtn.Press();
        WholeGame.Run(0.1f);
        game.Slowness = TimeSpan.FromMilliseconds(50);
        var colour = patrol.claimBtn.Face!.Sprite;
        patrol.popupQuickPatrol.EnergyBtn.Press();
        Assert.True(Transaction.IsRunning);
        WholeGame.Until(() =>
        {
            Assert.Same(colour, patrol.claimBtn.Face.Sprite);
            return !Transaction.IsRunning;
        }, "the answer");
    }
}

public sealed class ChapterRowTests
{
    [Fact]
    public void Flung_against_its_end_or_turned_by_the_wheel_it_offers_the_chapter_in_the_middle()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-row-").FullName, past => (past["Tutorial"], past["Stage"], past["StageSelected"]) = ((int)TutorialStep.TechPartEquip, 1000001, 1000001));
        var lobby = TitleScreenController.instance!;
        lobby.agenda!.Destroy();
        lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        var row = lobby.mainGameUI!.StageUI!;
        row.ShowStageUI();
        WholeGame.Run(1);
        for (int i = 0; i < 2; i++)     // the second time it starts at the end
        {
            row.hScroller.Velocity = -4000;
            WholeGame.Run(2);
            Assert.True(row.choiceBtn.Object.ActiveInHierarchy);
            Assert.Equal(1000000, row.thisStage!.stageID);
        }

        Input.PointerMove(20, 750);     // beside the first picture
        Input.Wheel(-1);
        WholeGame.Run(1);
        Assert.Equal(1000001, row.thisStage!.stageID);

        lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
        Assert.False(row.Object.ActiveSelf);

        // Who turns and chooses in one go gets the chapter to which he turned; a locked one he cannot.
        foreach (var (key, isOpen) in new[] { (Keys.Left, false), (Keys.Right, true) })
        {
            lobby.OnLoadDataStage();
            row.ShowStageUI();
            WholeGame.Run(1);
            Focus.Show(row.choiceBtn);
            Input.Press(key);
            WholeGame.Run(0.1f);
            Input.Press(Keys.Enter);
            WholeGame.Run(0.1f);
            Assert.Equal((isOpen, isOpen ? 1000001 : 1000000), (row.Object.ActiveSelf, SelectedMap.Stage!.stageID));
            GameDataManager.LoginData.dataStage.idStageSelect = 1000001;
        }
    }
}

public sealed class TalentTests
{
    /// <summary>The card tells of the last talent for a while; a press then buys the next one, and never the last one again.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.75f)]
    [InlineData(2f)]
    public void Talents_are_bought_as_fast_as_one_presses(float apart)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-talents-").FullName, past => (past["FreeGold"], past["Level"], past["Stage"], past["StatTalent"]) = (500000, 30, 1000004, 4));
        TitleScreenController.instance!.rewardPopup!.Show();
        TitleScreenController.instance.settingPopup!.Show();
        Canvas.SetWindow(1920, 1080);
        TalentPanel Talents() => TitleScreenController.instance!.talentPanel!;
        WholeGame.Run(2);               // the lobby is built anew
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(0.5f);
        Assert.True(TitleScreenController.instance!.settingPopup!.Object.ActiveInHierarchy);       // the switch for the full screen is there
        Assert.True(TitleScreenController.instance.rewardPopup!.Object.ActiveInHierarchy);
        TitleScreenController.instance.rewardPopup.Hide();
        TitleScreenController.instance.settingPopup.Hide();
        TitleScreenController.instance!.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        for (int talent = 5; talent <= 8; talent++)
        {
            Talents().popupTalent.upLevelBtn!.Press();
            WholeGame.Until(() => GameDataManager.LoginData.evolve.currentEvolveID == talent, $"talent {talent}");
            WholeGame.Run(apart);
        }
    }

    /// <summary>The card still told of what had just been learned, and the press paid gold for a talent that nobody had seen, or learned the same one once more.</summary>
    [Theory]
    [InlineData(true, 30, 4)]
    [InlineData(false, 2, 5)]       // the last one of his level
    public void A_second_press_on_a_talent_first_shows_what_comes_next(bool isKey, int level, int owned)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-talents-").FullName,
            past => (past["FreeGold"], past["Dna"], past["Level"], past["Stage"], past["StatTalent"]) = (500000, 100, level, 1000004, owned));
        Canvas.SetWindow(1920, 1080);
        WholeGame.Run(2);               // the lobby is built anew
        WholeGame.UntilLobbyIsOpen();
        WholeGame.Run(0.5f);
        var lobby = TitleScreenController.instance!;
        lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        var talents = lobby.talentPanel!;
        if (isKey)
        {
            talents._bonusLevelTalents.First(row => row.statTalentEvo is not null).statTalentEvo!.ClickStat();
        }
        string learned = talents.popupTalent.name.Text;
        talents.popupTalent.upLevelBtn!.Press();
        static (int, int) Owned() => (GameDataManager.LoginData.evolve.currentEvolveID, GameDataManager.LoginData.evolve.currentKeyEvolveID);
        var now = isKey ? (owned, 1) : (owned + 1, 0);
        WholeGame.Until(() => Owned() == now, "the talent");
        WholeGame.Run(0.2f);
        Assert.Equal(learned, talents.popupTalent.name.Text);
        game.TakeRequests();
        talents.popupTalent.upLevelBtn.Press();
        WholeGame.Run(1);
        Assert.DoesNotContain(game.TakeRequests(), path => path.Contains("/evolve/"));
        Assert.Equal(now, Owned());
        Assert.NotEqual(talents.popupTalent.Object.ActiveInHierarchy, talents.popupTalentInfo.Object.ActiveInHierarchy);
    }

    /// <summary>It was paid for, and still lay there to be bought.</summary>
    [Fact]
    public void A_talent_is_seen_to_be_bought_also_where_the_answer_got_lost()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-talent-").FullName, past => (past["FreeGold"], past["Level"], past["Stage"], past["StatTalent"]) = (500000, 30, 1000004, 3));
        var lobby = TitleScreenController.instance!;
        lobby.agenda!.Destroy();
        WholeGame.Run(1);
        lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        Focus.Show(lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Evolve)._button);
        lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        var talent = lobby.talentPanel!._bonusLevelTalents[1].bonusTalents[1];
        Assert.Same(lobby.talentPanel._bonusLevelTalents[1].bonusTalents[0].statBtn, Focus.Current);
        foreach (var key in (Keys[])[Keys.Enter, Keys.Up, Keys.Enter, Keys.Enter, Keys.Up, Keys.Escape])
        {
            Input.Press(key);
            WholeGame.Run(0.8f);
        }
        Assert.Same(talent.statBtn, Focus.Current);     // one is learned; back from the next one's card keys go on there, not from the tabs below
        talent.ClickStat();
        WholeGame.Run(0.3f);
        var card = lobby.talentPanel.popupTalent;
        game.Lost = Api.EvolveUpdateEvolve + 5;
        card.upLevelBtn!.Press();
        WholeGame.Until(() => !card.Object.ActiveSelf, "the end of its sale");
        Assert.Equal(5, GameDataManager.LoginData.evolve.currentEvolveID);
    }

    /// <summary>Also above him who had reached the one that there was after it.</summary>
    [Fact]
    public void The_highest_level_stands_above()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-highest-").FullName, past => (past["Level"], past["Stage"], past["StatTalent"]) = (51, 1000009, 153));
        Assert.Equal("50", Header.Instance.levelUser.Text);
        Assert.Equal(150, GameDataManager.LoginData.evolve.currentEvolveID);
    }

    [Fact]
    public void Only_a_talent_above_the_players_level_names_the_level_that_it_needs()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-talents-").FullName, past => (past["Level"], past["Stage"], past["StatTalent"]) = (2, 1000004, 6));
        TitleScreenController.instance!.bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        var talents = TitleScreenController.instance.talentPanel!;
        var reason = talents.popupTalentInfo.levelNeeded!;
        talents._bonusLevelTalents[2].bonusTalents[0].ClickStat();
        Assert.Equal((true, "This talent needs adventure level 3."), (reason.Object.ActiveInHierarchy, reason.Text));
        talents._bonusLevelTalents[1].bonusTalents[2].ClickStat();
        Assert.False(reason.Object.ActiveInHierarchy);
    }
}

/// <summary>What changes while the lobby stands.</summary>
public sealed class LobbyChangeTests
{
    static string Card => TitleScreenController.instance!.mainGameUI!.nameStageTxt.Text;

    [Fact]
    public void A_trial_a_talent_the_energy_and_an_offer_are_open_again_in_a_window_of_the_other_shape()
    {
        static TitleScreenController Lobby() => TitleScreenController.instance!;
        static string? Trial() => Lobby().trialsInfoPopup is { Object.ActiveInHierarchy: true } popup ? popup.chapterName.Text : null;
        static string? Talent() => Lobby().talentPanel!.popupTalentInfo is { Object.ActiveInHierarchy: true } popup ? popup.name.Text + popup.effectChange.Text : null;
        static string? Energy() => Header.Instance.energyPanel!.Object.ActiveInHierarchy ? "open" : null;
        static string? Event() => Lobby().serverLaunchChallengePopup is { Object.ActiveInHierarchy: true } popup ? popup.titleTxt.Text : null;
        static string? Chest() => Lobby().chestRewardPanel is { Object.ActiveInHierarchy: true } popup ? popup.condition1ChestUITxt.Text : null;
        static string? Crates() => Lobby().shopPackReceivedPanel is { Object.ActiveInHierarchy: true } popup ? string.Concat(popup._items.Select(static cell => cell.Object.GetAllInChildren<Label>()[0].Text)) : null;
        static string? Offer() => Lobby().valuePackPopup is { Object.ActiveInHierarchy: true } popup ? popup.packName.Text : null;
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-shape-").FullName, past => (past["Level"], past["Stage"], past["StatTalent"]) = (30, 1000004, 6));
        Lobby().agenda!.Destroy();

        Lobby().ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        Find.All<TrialsStageItem>().Last(trial => trial.Object.ActiveInHierarchy && trial.Status == Contract.TaskStatus.Inprogress).OnShowPopup();
        Turn(Trial);
        Lobby().trialsInfoPopup!.Hide();

        Lobby().bottomTabGroup.SelectBottom(BottomTabGroup.Evolve, 0f);
        WholeGame.Run(0.5f);
        var talent = Lobby().talentPanel!._bonusLevelTalents[7].bonusTalents[2];
        talent.ClickStat();
        Focus.Show(talent.statBtn);         // with keys in hand the next talent took its place
        Turn(Talent);
        Turn(Talent);

        Lobby().bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
        Header.Instance.OfferEnergy();
        Turn(Energy);
        Header.Instance.energyPanel!.Hide();

        Lobby().serverLaunchChallengePopup!.Show();
        Turn(Event);
        Lobby().serverLaunchChallengePopup!.Hide();
        Lobby().mainGameUI!.ShowChestUI();
        WholeGame.Until(() => Chest() is not null, "the chapter's chest");
        Turn(Chest);
        Lobby().chestRewardPanel!.claimBtn.Press();
        WholeGame.Until(() => Lobby().showRewardItemsPanel!.Object.ActiveInHierarchy, "what was in it");
        Turn(Chest);
        Assert.IsType<ShowRewardItemsPanel>(Panel.Opened[^1]);      // Escape closed the chest behind it
        Lobby().showRewardItemsPanel!.Hide();
        Lobby().chestRewardPanel!.Hide();

        Lobby().valuePackPopup!.Show(IAPValuePackType.Adventure);
        WholeGame.Until(() => Offer() is not null, "the offer");
        Turn(Offer);
        Lobby().valuePackPopup!.Hide();

        Lobby().shopPackReceivedPanel!.SetData([.. Enumerable.Range(1, 10).Select(static i => new BaseRewardData { type = ResourceType.Gold, value = i })]);
        WholeGame.Run(2);
        Turn(Crates);

        static void Turn(Func<string?> open)
        {
            string? before = open();
            Assert.NotNull(before);
            var left = Lobby();
            Canvas.SetWindow(Canvas.IsWide ? 720 : 1920, Canvas.IsWide ? 1280 : 1080);
            WholeGame.Until(() => TitleScreenController.instance.Alive() && Lobby() != left && !ShapeWatch.IsOnWayBack, "the other lobby");
            WholeGame.Run(0.5f);
            Assert.Equal(before, open());
        }
    }

    /// <summary>The other window's lobby began its settings with the sound, which the second press switched off.</summary>
    [Fact]
    public void Enter_fills_the_screen_and_pressed_again_leads_back()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-full-").FullName, _ => { });
        static SettingPopup Settings() => TitleScreenController.instance!.settingPopup!;
        App.ResizeWindow = static (isFull, _, _) =>
        {
            App.IsFullScreen = isFull;
            Canvas.SetWindow(isFull ? 1920 : 960, 1080);
        };
        TitleScreenController.instance!.agenda!.Destroy();
        Settings().Show();
        Focus.Show(Settings().fullScreen);
        WholeGame.Run(0.6f);
        foreach (bool isFull in (bool[])[true, false])
        {
            var left = Settings();
            Input.Press(Keys.Enter);
            WholeGame.Until(() => TitleScreenController.instance.Alive() && Settings() != left && Settings().interactable, "the other lobby");
            WholeGame.Run(1);
            Assert.Equal((isFull, true), (App.IsFullScreen, SettingPopup.IsOnSound));
        }
        App.ResizeWindow = static (_, _, _) => { };
    }

    [Fact]
    public void The_settings_show_what_was_switched_off_on_the_home_screen()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-settings-").FullName, _ => { });
        var lobby = TitleScreenController.instance!;
        var settings = lobby.settingPopup!;
        (string?, string?) Shown() => (Kit.TextOf(settings.sound)!.Text, Kit.TextOf(settings.music)!.Text);
        settings.Show();
        Assert.Equal(("ON", "ON"), Shown());
        settings.Hide();
        lobby.mainGameUI!.SBtn.Press();
        lobby.mainGameUI.MBtn.Press();
        settings.Show();
        Assert.Equal(("OFF", "OFF"), Shown());
    }

    [Fact]
    public void It_shows_a_victory_that_is_reported_late_and_changes_its_language()
    {
        using var game = new WholeGame(Directory.CreateTempSubdirectory("ash-change-").FullName);
        WholeGame.UntilScene(SceneNames.Floors);
        TutorialManager.Instance!.TutorialStep = TutorialStep.UnlockStage2;
        game.Refused = Api.EndMainStage;
        Protocol_Set.Protocol_EndMainStage_Request(1, 900, 0, 0, [0, 0, 0], 100, GameDataManager.userEnergyData!.gameSessionID, _ => { });
        Scenes.Load(SceneNames.Lobby);
        WholeGame.UntilLobbyIsOpen();
        Assert.Equal("1. Cinder Road", Card);
        int gold = GameDataManager.LoginData.gold;

        game.Refused = "";
        WholeGame.Until(() => Card == "2. Drowned Line", "the next chapter");
        Assert.True(GameDataManager.LoginData.gold > gold);
        WholeGame.Until(() => Header.Instance!.goldTxt.Text == UtilityGame.ConvertKMT(GameDataManager.LoginData.gold), "the gold");

        // What finds no room beside the chapter lies in a drawer.
        for (int i = 0; i < 20; i++)
        {
            Panel.Opened.ToList().ForEach(panel => panel.Hide());       // one leads to the next
            WholeGame.Run(0.1f);
        }
        var home = TitleScreenController.instance!.mainGameUI!;
        var left = home.features.All.FindAll(feature => feature.Place == Place.Left && feature.Button.Alive());
        left.ForEach(feature => feature.Button!.Object.SetActive(true));
        WholeGame.Run(0.1f);
        var last = left[^1].Button!;
        Assert.False(last.Object.ActiveInHierarchy);
        Input.Click(home.Object.GetAllInChildren<Button>().First(button => Kit.TextOf(button)?.Text == Texts.Of("home_more")));
        WholeGame.Run(0.3f);
        Assert.True(last.Object.ActiveInHierarchy);

        // Another button that goes or comes meanwhile must not slip under the finger.
        var place = last.Object.Position;
        Assert.True(last.Object.Parent!.Parent!.Get<Element>()!.Contains(last.Object.Position2));
        left[^2].Button!.Object.SetActive(false);
        WholeGame.Run(0.1f);
        Assert.Equal(place, last.Object.Position);
        left[^2].Button!.Object.SetActive(true);
        left[0].Button!.Object.SetActive(false);
        WholeGame.Run(0.1f);
        Assert.Equal(place, last.Object.Position);

        var before = TitleScreenController.instance!;
        before.settingPopup!.languages.Show();
        before.settingPopup.languages.Object.GetAllInChildren<Button>().Find(b => Kit.TextOf(b)?.Text == "Deutsch")!.Press();
        WholeGame.Until(() => TitleScreenController.instance is { } now && !ReferenceEquals(now, before), "the new lobby");
        WholeGame.UntilLobbyIsOpen();
        Assert.Equal(LocalizationSystem.Language.German, LocalizationSystem.language);
        Assert.Equal(LocalizationSystem.GetLocalizedValue("btn_start", LocalizationSystem.Language.German), Kit.TextOf(TitleScreenController.instance!.modeSelectStartButton!)!.Text);
        Assert.Equal((int)LocalizationSystem.Language.German, Preferences.GetInt("Language"));
        LocalizationSystem.language = LocalizationSystem.Language.English;
    }
}
