using System.Text.Json.Nodes;
using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>A new player's first evening, against the real server. He presses what the game shows him, with a mouse.</summary>
public sealed class JourneyTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;
    static TutorialStep Step => TutorialManager.Instance!.TutorialStep;

    [Theory]
    [InlineData("standard")]
    [InlineData("variants")]
    public void A_new_player_fights_grows_and_finds_everything_again(string profile)
    {
        string folder = Directory.CreateTempSubdirectory("ash-journey-").FullName;
        float attack;
        int gold;
        using (var game = new WholeGame(folder, profile))
        {
            // He falls in his first battle, and comes home to what it was worth.
            var first = WholeGame.Fight(SceneNames.Floors, () => GameTimer.SharedInstance!.timer > 100);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(0.5f);
            var asked = game.TakeRequests().FindAll(path => path.StartsWith("/api/", StringComparison.Ordinal) && !path.StartsWith(Api.GameVersion, StringComparison.Ordinal)); // by that one it looks whether the server is there
            var opening = asked[(asked.LastIndexOf(Api.EndMainStage) + 1)..];
            opening.RemoveAll(static path => path == Api.TutorialStep);      // each tells of another step
            Assert.Equal(opening.Distinct(), opening);      // the lobby asks for nothing twice
            Assert.InRange(opening.Count, 4, 14);

            WholeGame.Until(() => Goals.TasksOf(Goals.Of(EventType.Dailies)).Exists(task => task.conditions[0] is { conditionType: TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER, currentValue: > 50 }), "what he has defeated, on his task");
            Assert.True(SaveSystem.data.points > 100, $"The battle counted {SaveSystem.data.points} points.");
            Assert.NotEqual("", Preferences.GetString("LastResetDate"));

            FollowTheTutorial(() => Login.evolve.currentEvolveID == 1, "the first talent");
            // A silver key waits for him, and the shop has the crate to it.
            Assert.Equal(1, Login.silverKey);
            FollowTheTutorial(() => BattleStats.Worn(Login.equipmentDataResponse).Any(item => item is not null), "what was in the first crate, worn");
            Assert.Equal(0, Login.silverKey);
            FollowTheTutorial(() => Step >= TutorialStep.TargetEquipmentEquip && Lobby.modeSelectPanel!.Object.ActiveInHierarchy && IsAtRest, "the end of the lessons");

            // The second battle is won, and has left something to wear.
            Click(Lobby.modeSelectStartButton!);
            if (Lobby.checkPointSelectPanel is { Object.ActiveInHierarchy: true } picker)
            {
                Click(picker.btn_start);
            }
            var second = WholeGame.Fight(SceneNames.Floors);
            Assert.True(second.Hp > first.Hp || second.Attack > first.Attack, $"The talent is not felt: {first}, {second}");
            WholeGame.UntilLobbyIsOpen();
            Assert.Equal(1000001, Login.dataStage.idStageCurrent);
            FollowTheTutorial(() => Step >= TutorialStep.UnlockStage2 && IsAtRest, "the second chapter");
            Assert.Equal("2. Drowned Line", Lobby.mainGameUI!.nameStageTxt.Text);
            WholeGame.Run(1);
            (attack, gold) = (Loadout.stats[StatType.BulletDamage].Modify(0), Login.gold);
        }
        using (new WholeGame(folder, profile))
        {
            WholeGame.UntilLobbyIsOpen();
            Assert.Equal((1, 1000001, gold), (Login.evolve.currentEvolveID, Login.dataStage.idStageCurrent, Login.gold));
            Assert.Equal(attack, Loadout.stats[StatType.BulletDamage].Modify(0));
            Assert.True(Step >= TutorialStep.UnlockStage2);
        }
    }

    [Fact]
    public void The_later_ways_to_play_are_shown_in_their_turn()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-later-").FullName, player =>
        {
            player["Tutorial"] = (int)TutorialStep.UnlockDailyMissions;
            (player["Stage"], player["StageSelected"], player["BestFloor"]) = (1000005, 1000005, 2);
        });
        FollowTheTutorial(() => Step >= TutorialStep.UnlockTrials, "the trials");
        Assert.True(Lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Trials).IsUnlocked);
        FollowTheTutorial(() => Step >= TutorialStep.UnlockDailyEvent, "the gold mine");
        Assert.True(Lobby.mainGameUI!.dailyEventBtn!.Object.ActiveSelf);
        FollowTheTutorial(() => Lobby.mainGameUI.DailyChallengePanel!.Object.ActiveInHierarchy, "the daily challenge");
        FollowTheTutorial(() => Step >= TutorialStep.UnlockDailyChallenge_Start && Lobby.uiTutorial!.Object.ActiveInHierarchy, "its start");
        Assert.True(Vector2.Distance(HandAt, Canvas.FromWorld(Lobby.mainGameUI.startDailyChallenge!.Element.WorldCentre)) < 250);
    }

    [Fact]
    public void The_lesson_about_tech_parts_follows_their_news()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-parts-").FullName, player =>
        {
            (player["Tutorial"], player["BestChallengeTime"]) = ((int)TutorialStep.UnlockDailyChallenge_Start, 60);
            player["Gadgets"] = new JsonArray(new JsonObject { ["Id"] = "g0", ["Kind"] = 2161000, ["Rarity"] = (int)Rarity.Better });
            (player["Stage"], player["StageSelected"]) = (1000008, 1000007);
        });
        WholeGame.Until(() => Lobby.newFeaturePopup!.Object.ActiveInHierarchy, "the news");
        Assert.Equal(TutorialStep.UnlockTechPart, News.Step);
        FollowTheTutorial(() => Lobby.techPartPanel!.Object.ActiveInHierarchy, "the tech parts");
        Assert.Equal(TutorialStep.None, News.Step);
    }

    /// <summary>His first part may come at any time, and he may be quicker than the lesson.</summary>
    [Fact]
    public void The_lesson_about_tech_parts_begins_where_the_player_is()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-quick-").FullName, player =>
        {
            player["Tutorial"] = (int)TutorialStep.UnlockTechPart;
            (player["Stage"], player["StageSelected"]) = (1000008, 1000007);
        });
        WholeGame.Until(() =>
        {
            Panel.Opened.ToList().ForEach(panel => panel.Hide());
            return Lobby.agenda!.IsAtRest;
        }, "a quiet lobby");
        Lobby.ShowpanelByType(ScreenType.Equipment);
        WholeGame.Run(1);
        Login.equipmentDataResponse.gadgets = [GameDataManager.gadgetsData!.Find(part => part.itemType == 1)!];
        Lobby.OnCheckTutorial();
        WholeGame.Run(1);
        Assert.True(Vector2.Distance(HandAt, Canvas.FromWorld(Lobby.equipmentPanel!.techPartBtn!.Element.WorldCentre)) < 100);
    }

    [Fact]
    public void Who_presses_beside_every_hint_finds_nothing_shut_for_it()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-clumsy-").FullName, player => player["Tutorial"] = (int)TutorialStep.UnlockEvolve);
        var (tabs, shop) = (Lobby.bottomTabGroup, Lobby.shopPanel!);
        int hints = 0;
        for (int taps = 0; !tabs.GetBottomTabByIndex(BottomTabGroup.Equipment).IsUnlocked; taps++)
        {
            Assert.True(taps < 40, $"The gear stays shut at {Step}, {string.Join(", ", Lobby.popupOpenning)}");
            if (Lobby.uiTutorial!.Object.ActiveInHierarchy)
            {
                var step = Step;
                Input.Click(HandAt.X + (HandAt.X < 540 ? 400 : -400), HandAt.Y + (HandAt.Y < 960 ? 300 : -300));
                WholeGame.Run(0.1f);        // the next hint may follow soon
                Assert.Equal((false, step), (Lobby.uiTutorial.Object.ActiveInHierarchy, Step));
                WholeGame.Run(2);
                hints++;
            }
            else if (Lobby.popupOpenning.LastOrDefault() is { } popup)
            {
                popup.OnCancel();
                WholeGame.Run(2);
            }
            else if (shop.Object.ActiveInHierarchy && Login.silverKey > 0)
            {
                Click(shop.GetKeyButtonForTutorial()!.Object.GetInParents<Button>()!);
            }
            else
            {
                int next = tabs.GetCunrrentIndexTab() != BottomTabGroup.Home ? BottomTabGroup.Home : tabs.GetBottomTabByIndex(BottomTabGroup.Shop).IsUnlocked ? BottomTabGroup.Shop : BottomTabGroup.Evolve;
                Click(tabs.GetBottomTabByIndex(next)._button);
            }
        }
        Assert.True(hints > 1);
    }

    /// <summary>The shop grew by an offer just then, the crate slid out of sight, and A skipped its lesson.</summary>
    [Fact]
    public void A_pad_opens_the_first_crate_and_does_not_skip_it()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-pad-").FullName, player =>
        {
            player["Tutorial"] = (int)TutorialStep.UnlockShop;        // it was not asked for its offers yet
        });
        Canvas.SetWindow(1920, 1080);
        game.Slowness = TimeSpan.FromMilliseconds(50);      // the offer comes after the hand
        for (int presses = 0; Login.silverKey > 0; presses++)
        {
            Assert.NotSame(Lobby.uiTutorial!.closeBtn, Focus.Current);
            Assert.True(presses < 12, $"A does not lead on from {Step}.");
            Input.Press(Buttons.A);
            WholeGame.Run(2);
        }
    }

    /// <summary>Also with the mouse: in a wide window START lies where the result had its way on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_taps_on_through_the_loading_picture_begins_no_battle(bool byPad)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-tap-").FullName, _ => { });
        var before = Lobby;
        if (byPad)
        {
            Focus.Show(before.modeSelectStartButton!);
        }
        before.BuildAnew();
        WholeGame.Until(() => TitleScreenController.instance is { } lobby && lobby.Alive() && lobby != before, "the next lobby");
        WholeGame.UntilLobbyIsOpen();
        var start = Canvas.FromWorld(Lobby.modeSelectStartButton!.Element.WorldCentre);
        for (int taps = 0; taps < 2; taps++)
        {
            if (byPad)
            {
                Input.Press(Buttons.A);
            }
            else
            {
                Input.Click(start.X, start.Y);
            }
            WholeGame.Run(0.2f);
        }
        Assert.DoesNotContain(Api.PlayMainStage, game.TakeRequests());
    }

    [Fact]
    public void An_interrupted_battle_goes_on()
    {
        string folder = Directory.CreateTempSubdirectory("ash-interrupted-").FullName;
        using (new WholeGame(folder))
        {
            WholeGame.UntilScene(SceneNames.Floors);
            GameController.instance!.playerHealth.isInvincible.Flip();
            Pilot.TakeOver();
            WholeGame.Until(() => GameTimer.SharedInstance!.timer > 70, "a minute of battle", 200);
        }
        using (new WholeGame(folder))
        {
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(0.6f);
            Assert.True(Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy);
            Assert.Same(Lobby.loadStageProgressPopup.continueBtn, Lobby.loadStageProgressPopup.gamepadDefaultSelectable);      // A never gives up
            Click(Lobby.loadStageProgressPopup.continueBtn);
            WholeGame.UntilScene(SceneNames.Floors);
            WholeGame.Run(2);
            Assert.True(GameTimer.SharedInstance!.timer > 30, "It began anew.");
        }
    }

    [Fact]
    public void A_battle_that_the_server_does_not_know_is_not_played_to_its_end()
    {
        string folder = Directory.CreateTempSubdirectory("ash-unknown-").FullName, file = Path.Combine(folder, "server", "server.db");
        using (WholeGame.After(folder, _ => { }))
        {
        }
        File.Copy(file, file + ".backup");
        using (new WholeGame(folder))
        {
            WholeGame.UntilLobbyIsOpen();
            Lobby.modeSelectStartButton!.Press();
            WholeGame.UntilScene(SceneNames.Floors);
            WholeGame.Run(2);
        }
        File.Move(file + ".backup", file, overwrite: true);
        using (new WholeGame(folder))
        {
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Until(() => Lobby.networkErrorPanel!.active, "the server's word about it");
            Assert.False(Lobby.loadStageProgressPopup!.Object.ActiveInHierarchy);
            Assert.Equal(0, SaveSystem.data.countContinue);
        }
    }

    /// <summary>Nothing lies over the home screen but perhaps the hand that shows where the next battle begins.</summary>
    static bool IsAtRest => Lobby.popupOpenning.TrueForAll(popup => popup == Lobby.uiTutorial && Vector2.Distance(HandAt, Canvas.FromWorld(Lobby.modeSelectStartButton!.Element.WorldCentre)) < 200);

    static Vector2 HandAt => Canvas.FromWorld(Lobby.uiTutorial!.handImg.vfx.Object.Position2);

    /// <summary>Taps what the hand points at, what has to be confirmed, and else the way home.</summary>
    static void FollowTheTutorial(Func<bool> until, string what)
    {
        for (int taps = 0; !until(); taps++)
        {
            Assert.True(taps < 25, $"The tutorial does not lead to {what}: {Step}, {string.Join(", ", Lobby.popupOpenning)}");
            if (Lobby.uiTutorial!.Object.ActiveInHierarchy)
            {
                Tap(HandAt);
            }
            else if (Lobby.equipmentLevelUpPopup is { Object.ActiveInHierarchy: true } card)
            {
                Click(card.equipBtn);
            }
            else if (Lobby.popupOpenning.LastOrDefault() is { } popup)
            {
                Tap(popup.closeButton.OrNone() is { } close ? Canvas.FromWorld(close.Element.WorldCentre) : new Vector2(540, 1650));
            }
            else
            {
                Click(Lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Home)._button);
            }
        }
    }

    static void Click(Selectable control) => Tap(Canvas.FromWorld(control.Element.WorldCentre));

    static void Tap(Vector2 at)
    {
        Input.Click(at.X, at.Y);
        WholeGame.Run(2.2f);
    }
}
