using System.Text.Json.Nodes;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>What the lobby shows without being asked comes one after the other.</summary>
public sealed class OneAtATimeTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    [Theory]
    [InlineData("standard", 0)]
    [InlineData("variants", 0.1)]
    public void No_two_popups_stand_open_together_for_a_veteran_with_everything_due(string profile, double answerSeconds)
    {
        string folder = Directory.CreateTempSubdirectory("ash-veteran-").FullName;
        var game = WholeGame.After(folder, player =>
        {
            (player["Stage"], player["StageSelected"], player["BestFloor"], player["DayCount"]) = (1000008, 1000000, 2, 40);
            (player["FreeGold"], player["FreeGem"], player["Level"], player["Exp"]) = (100_000, 5000, 19, 49_199);
            player["Registered"] = (long)player["Registered"]! - 40 * 86400;
            player["StageResults"] = new JsonArray([.. new[] { 1000001, 1000005 }.Select(stage => new JsonObject { ["stageId"] = stage, ["loseTime"] = 3, ["winTime"] = 1 })]);
        }, profile);
        var slow = game.Slowness = TimeSpan.FromSeconds(answerSeconds);     // the game runs many times faster
        try
        {
            var seen = new List<string> { "start: " + CloseAll() };
            foreach (bool wins in new[] { false, true })
            {
                Lobby.modeSelectStartButton!.Press();
                if (Lobby.checkPointSelectPanel is { Object.ActiveInHierarchy: true } picker)
                {
                    picker.btn_start.Press();
                }
                WholeGame.Fight(SceneNames.Floors, wins ? null : () => GameTimer.SharedInstance!.timer > 5);
                WholeGame.UntilLobbyIsOpen();
                seen.Add((wins ? "victory: " : "defeat: ") + CloseAll());
            }
            PurchaseTests.PayOnly();
            game.Dispose();
            game = new WholeGame(folder, profile) { Later = TimeSpan.FromDays(2), Slowness = slow };
            Clock.UtcNow = () => WholeGame.Now.AddDays(2);
            WholeGame.UntilLobbyIsOpen();
            seen.Add("new day: " + CloseAll());
            Assert.DoesNotContain(seen, popups => popups.EndsWith(": ", StringComparison.Ordinal));     // something was due every time
        }
        finally
        {
            game.Dispose();
        }
    }

    /// <summary>Pulled wide, the lobby is built anew: the lesson that it began at once lay over what the player had open.</summary>
    [Fact]
    public void What_was_open_comes_back_alone()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-back-").FullName, player =>
        {
            player["Tutorial"] = (int)TutorialStep.UnlockShop;
            player["Gear"] = new JsonArray(new JsonObject { ["Id"] = "a", ["Kind"] = 1110002, ["Rarity"] = (int)Rarity.Normal });
        });
        WholeGame.Until(() => Lobby.uiTutorial!.Object.ActiveInHierarchy, "a lesson");
        Lobby.uiTutorial!.closeBtn.Press();
        Lobby.rookieLoginGiftsPopup!.Show();
        Canvas.SetWindow(1920, 1080);
        var tall = Lobby;
        WholeGame.Until(() => TitleScreenController.instance.Alive() && Lobby != tall, "the wide lobby");
        WholeGame.UntilLobbyIsOpen();
        for (int i = 0; i < 40; i++)
        {
            WholeGame.Run(0.05f);
            Open([]);
        }
        Assert.True(Lobby.rookieLoginGiftsPopup!.Object.ActiveInHierarchy);
        Assert.Equal(BottomTabGroup.Home, Lobby.bottomTabGroup.GetCunrrentIndexTab());
    }

    /// <summary>Both answers came, and one screen lay under the other.</summary>
    [Fact]
    public void What_is_pressed_while_a_screen_is_on_its_way_opens_nothing()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-hurry-").FullName, player => (player["Stage"], player["StageSelected"]) = (1000005, 1000005));
        CloseAll();
        Protocol_Set.Protocol_UpdateEquipedSlot_Request([null], _ => { });
        WholeGame.Until(() => Http.Running == 0, "the empty slots");
        game.Slowness = TimeSpan.FromSeconds(0.2);
        Protocol_Set.Protocol_GetMyBag_Request(_ => { });       // from the first change on, any answer uncovered the lobby
        WholeGame.Run(0.05f);
        Input.Click(Lobby.mainGameUI!.patrolBtn!);
        WholeGame.Run(0.05f);
        Input.Click(Lobby.mainGameUI.vipBtn!);
        WholeGame.Until(() =>
        {
            Assert.Equal(Transaction.IsRunning, Lobby.loadingPanel!.Object.ActiveInHierarchy);
            return Http.Running == 0 && Lobby.patrolPanel!.Object.ActiveInHierarchy;
        }, "the patrol");
        Assert.IsType<PatrolPanel>(Assert.Single(Open([])));
    }

    /// <summary>The second click met the cover around it, and closed it.</summary>
    [Fact]
    public void A_double_click_leaves_open_what_it_opened()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-double-").FullName, player => (player["Stage"], player["StageSelected"]) = (1000005, 1000005));
        CloseAll();
        var button = Header.Instance.addEnergyBtn!;
        Input.Click(button);
        WholeGame.Until(() => Open([]).Count > 0, "the energy");
        WholeGame.Run(0.1f);
        Input.Click(button);
        WholeGame.Run(0.5f);
        Assert.Single(Open([]));
        Input.Click(button);
        WholeGame.Run(0.5f);
        Assert.Empty(Open([]));
    }

    /// <summary>They opened together with what he had pressed meanwhile.</summary>
    [Fact]
    public void The_days_cards_come_once_and_wait_for_what_the_player_opens()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-cards-").FullName, player => (player["Stage"], player["StageSelected"]) = (1000006, 1000006));
        CloseAll();
        var home = Lobby.mainGameUI!;
        Input.Click(home.dailyChallengeBtn!);
        WholeGame.Run(0.7f);
        Input.Click(home.myBagBtn!);
        Assert.Equal("MyBagPopup, DailyTutorial", CloseAll());
        Input.Click(home.dailyChallengeBackBtn!);
        WholeGame.Run(1);
        Input.Click(home.dailyChallengeBtn!);
        Assert.Equal("", CloseAll());
    }

    /// <summary>
    /// The bar fills first. Meanwhile the calendar had come, and lay between the level and its own rewards. And a press that was still
    /// meant for the patrol closed the level unread.
    /// </summary>
    [Fact]
    public void What_is_new_waits_for_the_level_of_a_patrol()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-level-").FullName, player =>
        {
            (player["Stage"], player["StageSelected"], player["Tutorial"]) = (1000005, 1000005, (int)TutorialStep.UnlockMonthlyCard);
            player["PatrolAt"] = (long)player["Registered"]! - 40_000;
        });
        game.Slowness = TimeSpan.FromSeconds(0.2);
        WholeGame.Until(() => Lobby.uiTutorial!.Object.ActiveInHierarchy, "the lesson");
        Lobby.mainGameUI!.patrolBtn!.Press();
        WholeGame.Until(() => Lobby.patrolPanel!.Object.ActiveInHierarchy && Lobby.uiTutorial!.Object.ActiveInHierarchy, "the way to the loot");
        Lobby.patrolPanel!.claimBtn.Press();
        WholeGame.Until(() => Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy, "the loot");
        Lobby.showRewardItemsPanel!.Hide();
        Lobby.patrolPanel.Hide();
        WholeGame.Until(() => Lobby.levelUpPanel!.Object.ActiveInHierarchy, "the level");
        Input.Click(540, 1700);
        WholeGame.Run(0.2f);
        Assert.True(Lobby.levelUpPanel!.Object.ActiveInHierarchy);
        PlayerDataPrefs.OpenPiggyBankEndGame = true;        // pressed after the last battle
        string seen = CloseAll();
        Assert.Contains(nameof(LevelUpPanel), seen);
        Assert.Contains(nameof(ShowRewardItemsPanel), seen);       // the calendar's
        Assert.Contains(nameof(PiggyBankPopup), seen);             // forgotten over the news
    }

    /// <summary>Reads each popup and closes it, until the lobby has been quiet for some seconds.</summary>
    static string CloseAll()
    {
        const float Quiet = 4, Reading = 1;
        var seen = new List<string>();
        float waited = 0;
        for (float quiet = 0; quiet < Quiet;)
        {
            WholeGame.Run(0.05f);
            quiet += 0.05f;
            var open = Open(seen);
            if (open.Count == 0)
            {
                continue;
            }
            for (float t = 0; t < Reading; t += 0.05f)
            {
                WholeGame.Run(0.05f);
                open = Open(seen);
            }
            // While it claims something it stays.
            if (open.Count > 0 && open[^1].OnCancel())
            {
                seen.Add(open[^1].GetType().Name);
            }
            Assert.True((waited += Reading) < 60, $"{open.LastOrDefault()} does not go, after {string.Join(", ", seen)}.");
            quiet = 0;
        }
        return string.Join(", ", seen);
    }

    static List<Panel> Open(List<string> seen)
    {
        var open = Panel.Opened.Distinct().Where(panel => panel.Alive() && panel.Object.ActiveInHierarchy && panel.interactable
            && panel != Lobby.modeSelectPanel && panel != Lobby.loadingPanel && panel != Lobby.loadingScenePanel).ToList();
        // The calendar hands out by itself, and what it gave lies over it.
        bool isGift = open is [DailyRewardsPopup, ShowRewardItemsPanel];
        Assert.True(open.Count < 2 || isGift, $"{string.Join(" and ", open)} stand open together, after {string.Join(", ", seen)}.");
        return open;
    }
}
