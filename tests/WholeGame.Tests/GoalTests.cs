using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework.Input;
using Xunit;
using TaskStatus = AshBastion.Contract.TaskStatus;

namespace AshBastion.Game.Tests;

/// <summary>Tasks, gifts and the live event of a player who has come far, against the real server.</summary>
public sealed class GoalTests
{
    const int Days = 12;

    readonly string folder = Directory.CreateTempSubdirectory("ash-goals-").FullName;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;
    static LiveOpsGeneralPanel Carnival => Lobby.currentLiveOps!;

    /// <summary>His twelfth day; the carnival is in its third.</summary>
    void MakeVeteran()
    {
        using (new WholeGame(folder))
        {
            WholeGame.UntilScene(SceneNames.Floors);
        }
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder, "server", "server.db")};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "SELECT state FROM player";
        string stored = System.Text.Encoding.UTF8.GetString((byte[])command.ExecuteScalar()!);
        var player = JsonNode.Parse(stored[..(stored.LastIndexOf('}') + 1)])!;
        long day = WholeGame.Now.ToUnixTimeSeconds() / 86400;
        (player["Tutorial"], player["Stage"], player["StageSelected"], player["Gem"], player["FreeGem"]) = (40, 1000004, 1000004, 1000, 1000);
        (player["Registered"], player["Day"], player["DayCount"]) = ((day - Days + 1) * 86400, day - 1, Days - 1);
        player["Counts"] = new JsonObject { ["TASK_CONDITION_4_PLAY_MAIN_STAGE_X_TIMES"] = 30, ["TASK_CONDITION_14_DEFEAT_X_MONSTER"] = 9000 };
        player["Carnival"]!["Start"] = (day - 2) * 86400;
        (player["Carnival"]!["Tokens"], player["Carnival"]!["Tickets"], player["Carnival"]!["DaysSigned"]) = (30, 16, 2);
        command.CommandText = "UPDATE player SET state = $state; DELETE FROM run";
        command.Parameters.AddWithValue("$state", System.Text.Encoding.UTF8.GetBytes(player.ToJsonString()));
        command.ExecuteNonQuery();
        File.Delete(Path.Combine(folder, "gamedata.json"));
        File.Delete(Path.Combine(folder, "gamedata.json.bak"));
        Preferences.DeleteAll();
    }

    /// <summary>What the tutorial still has to present comes before it.</summary>
    static void UntilOpen(Panel panel)
    {
        int frames = 0;
        WholeGame.Until(() =>
        {
            if (Lobby.newFeaturePopup!.Object.ActiveInHierarchy && ++frames % 40 == 0)
            {
                Input.Click(540, 1650);
            }
            return panel.active && panel.interactable && !Transaction.IsRunning;
        }, panel.GetType().Name);
    }

    static void CloseRewards()
    {
        var rewards = Lobby.showRewardItemsPanel!;
        UntilOpen(rewards);
        rewards.closeBtn.Press();
        WholeGame.Run(0.1f);
    }

    static void Claim(Button button)
    {
        WholeGame.Until(() => button.IsInteractable, "a claim");
        button.Press();
        CloseRewards();
    }

    /// <summary>The quest's boss falls before the reward comes. Meanwhile clicks went through the popup: a double click on Claim began a battle.</summary>
    [Fact]
    public void No_click_goes_through_a_quest_that_is_claimed()
    {
        using var game = WholeGame.After(folder, player =>
        {
            player["Counts"] = new JsonObject { [nameof(TaskConditionType.TASK_CONDITION_16_PURCHASE_DAILY_SHOP_X_TIMES)] = 20 };
            player["Events"]!["e6"]!["Claimed"] = new JsonArray([.. Enumerable.Range(1, 62).Select(quest => JsonValue.Create($"e6-t1-{quest:00}"))]);
        });
        var quest = Lobby.mainQuestPopup!;
        WholeGame.Until(() =>
        {
            Panel.Opened.ToList().ForEach(panel => panel.Hide());
            return Lobby.agenda!.IsAtRest && quest.CurrentQuest is { status: TaskStatus.Completed };
        }, "the quest");
        quest.Show();
        WholeGame.Run(0.5f);
        Input.Click(quest.btnClaim);
        WholeGame.Until(() => !quest.interactable, "the fall");
        Input.Click(Lobby.modeSelectStartButton!);
        WholeGame.Until(() => Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy, "the reward");
        Assert.DoesNotContain(Api.PlayMainStage, game.TakeRequests());
        Assert.Equal("x20", Lobby.showRewardItemsPanel!._items[0].valueTxt.Text);       // designs for any slot, which come as several kinds
    }

    /// <summary>The powers of tech parts open at Excellent, for which he would merge 27 of a kind: months of challenges.</summary>
    [Fact]
    public void The_main_quest_brings_a_tech_part_with_its_power()
    {
        using var game = WholeGame.After(folder, player =>
        {
            player["Counts"] = new JsonObject { [nameof(TaskConditionType.TASK_CONDITION_19_GET_A_TECH_PART_AT_RARE_X)] = 2 };
            player["Events"]!["e6"]!["Claimed"] = new JsonArray([.. Enumerable.Range(1, 65).Select(quest => JsonValue.Create($"e6-t1-{quest:00}"))]);
        });
        Lobby.agenda!.Destroy();
        var (quest, bag, chest) = (Lobby.mainQuestPopup!, Lobby.myBagPopup!, Lobby.choiceChestPopup!);
        WholeGame.Until(() => quest.CurrentQuest is { status: TaskStatus.Completed }, "the quest");
        Panel.Opened.ToList().ForEach(panel => panel.Hide());
        quest.Show();
        WholeGame.Run(0.5f);
        Claim(quest.btnClaim);

        bag.Show();
        WholeGame.Until(() => bag.items.Count > 0, "the bag");
        WholeGame.Run(0.3f);
        bag.items[0]._button.Press();
        WholeGame.Until(() => chest.Object.ActiveInHierarchy, "the choice");
        WholeGame.Run(0.3f);
        chest.items[0].add.Press();
        chest.useButton.Press();
        WholeGame.Until(() => Login.equipmentDataResponse.gadgets.Exists(part => part.current_rarity == Rarity.Excellent), "the part");
    }

    /// <summary>It was done, and the home screen still led to it.</summary>
    [Theory]
    [InlineData(13, false)]
    [InlineData(16, true)]
    public void A_quest_that_is_done_without_leaving_home_can_be_claimed_there(int number, bool byGift)
    {
        using var game = WholeGame.After(folder, player =>
        {
            (player["PatrolAt"], player["PurchaseCount"]) = (WholeGame.Now.ToUnixTimeSeconds() - 3600, 1);
            player["Events"]!["e6"]!["Claimed"] = new JsonArray([.. Enumerable.Range(1, number - 1).Select(quest => JsonValue.Create($"e6-t1-{quest:00}"))]);
        });
        var quest = Lobby.mainQuestPopup!;
        WholeGame.Until(() =>
        {
            Panel.Opened.ToList().ForEach(panel => panel.Hide());
            return Lobby.agenda!.IsAtRest && quest.CurrentQuest is { status: TaskStatus.Inprogress };
        }, "the quest");
        if (byGift)
        {
            Lobby.firstPurchaseGiftPanel!.Show();
            WholeGame.Run(0.3f);
            Claim(Lobby.firstPurchaseGiftPanel.claimBtn);
        }
        else
        {
            Lobby.mainGameUI!.patrolBtn!.Press();
            WholeGame.Until(() => Lobby.patrolPanel!.Object.ActiveInHierarchy, "the patrol");
            Claim(Lobby.patrolPanel!.claimBtn);
            Lobby.patrolPanel.Hide();
        }
        WholeGame.Until(() => quest.CurrentQuest is { status: TaskStatus.Completed }, "its reward");
    }

    /// <summary>They open once a stage of chapter 3 is cleared. Until then the quest for one led to a patrol without them.</summary>
    [Theory]
    [InlineData(TutorialStep.UnlockDailyMissions, 0, false)]
    [InlineData(TutorialStep.UnlockDailyRewards, 1, true)]
    public void A_quest_for_a_quick_patrol_leads_there_once_there_are_any(TutorialStep step, int floor, bool leads)
    {
        using var game = WholeGame.After(folder, player => (player["Tutorial"], player["Stage"], player["StageSelected"], player["BestFloor"]) = ((int)step, 1000002, 1000002, floor));
        Lobby.agenda!.Destroy();
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        GoToComponent.GoTo(TaskConditionType.TASK_CONDITION_10_QUICK_PATROL_X_TIMES);
        WholeGame.Run(1);
        Assert.Equal(leads, Lobby.patrolPanel!.quickEarningsBtn.Object.ActiveInHierarchy);
        Assert.NotEqual(leads, Find.All<NotifiDialog>().Any(message => message.Object.ActiveInHierarchy));
    }

    [Fact]
    public void A_day_brings_each_popup_once_and_ends_at_the_servers_midnight()
    {
        MakeVeteran();
        using var game = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();

        // However one closes, the next one comes. The calendar has handed out what was due.
        var news = Lobby.announcementPanel!;
        UntilOpen(news);
        WholeGame.Run(0.5f);
        Assert.True(news.btnExtend.Object.Parent!.LocalScale.X > 0.9f, "Nothing of it is to be seen.");
        news.closeButton!.Press();
        var calendar = Lobby.dailyRewardsPopup!;
        UntilOpen(calendar);
        CloseRewards();
        Assert.All(Goals.TasksOf(Goals.Of(EventType.DailyRewards)).Take(Days), day => Assert.Equal(TaskStatus.Claimed, day.status));
        var asked = game.TakeRequests().FindAll(path => path.StartsWith("/api/", StringComparison.Ordinal));
        Assert.Empty(asked.Skip(asked.IndexOf(Api.Profile)).Where(path => path is not (Api.ClaimEventTask or Api.ClaimEventMilestone)).GroupBy(path => path).Where(path => path.Count() > 1).Select(path => path.Key));
        calendar.milestones.Object.GetAllInChildren<ChestRewardItem>()[0]._button.Press();
        WholeGame.Until(() =>
        {
            Assert.False(Agenda.IsClear, "The next popup may come while the chest opens.");
            return Lobby.showRewardItemsPanel!.Object.ActiveInHierarchy;
        }, "what was in the chest");
        CloseRewards();
        Assert.Equal(TaskStatus.Claimed, Goals.Of(EventType.DailyRewards)!.milestone[0].status);
        calendar.Hide();
        UntilOpen(Lobby.rookieLoginGiftsPopup!);
        Lobby.rookieLoginGiftsPopup!.Hide();
        UntilOpen(Carnival);
        Carnival.OnCancel();
        UntilOpen(Lobby.LiveOpsShop!);
        Lobby.LiveOpsShop!.Hide();
        WholeGame.Run(1.5f);
        Assert.True(Lobby.agenda!.IsAtRest);
        Assert.DoesNotContain(Lobby.popupOpenning, panel => panel.Object.ActiveInHierarchy);
        Return();
        WholeGame.Until(() => Lobby.agenda!.IsAtRest, "a lobby at rest");

        // Missions: one claim takes all that is ready, and opens the way to the chests.
        var missions = Lobby.rewardPopup!;
        missions.Show();
        WholeGame.Run(0.3f);
        var first = missions.rows.ShownCells.OfType<MissionRewardItem>().First(row => row.TaskStatus == TaskStatus.Completed);
        game.Refused = Api.ClaimEventTask;
        first.claimBtn.Press();
        WholeGame.Until(() => !Transaction.IsRunning && Lobby.networkErrorPanel!.Object.ActiveInHierarchy, "the refusal");
        Lobby.networkErrorPanel!.Hide();
        game.Refused = "";
        WholeGame.Run(0.5f);
        Claim(missions.rows.ShownCells.OfType<MissionRewardItem>().First(row => row.TaskStatus == TaskStatus.Completed).claimBtn);
        int points = Goals.Of(EventType.Dailies)!.taskPoint;
        Assert.True(points >= 20);
        Claim(missions.milestones.Object.GetAllInChildren<ChestRewardItem>()[0]._button);
        Assert.Equal(TaskStatus.Claimed, Goals.Of(EventType.Dailies)!.milestone[0].status);

        // The list is open when the day ends. This machine's clock knows nothing of it.
        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(-3) - WholeGame.Now.DateTime;
        Lobby.OnLoadEventsData();
        WholeGame.Until(() => Goals.Of(EventType.Dailies)!.taskPoint == 0, "the new day", 900);     // the server's seconds are real ones
        WholeGame.Run(0.6f);
        Assert.Equal("0", missions.milestones.taskPointTxt.Text);
        missions.Hide();
        Clock.UtcNow = () => WholeGame.Now.AddDays(1);
        Return();
        UntilOpen(Lobby.announcementPanel!);
        Lobby.announcementPanel!.Hide();
        UntilOpen(Lobby.dailyRewardsPopup!);
    }

    [Fact]
    public void An_event_that_begins_at_the_servers_midnight_waits_for_the_next_visit()
    {
        const int days = 9;     // the next one is the event's first
        using var game = WholeGame.After(folder, player =>
        {
            long day = WholeGame.Now.ToUnixTimeSeconds() / 86400;
            (player["Stage"], player["StageSelected"]) = (1000004, 1000004);
            (player["Registered"], player["Day"], player["DayCount"]) = ((day - days + 1) * 86400, day - 1, days - 1);
        });
        WholeGame.Until(() => Lobby.dailyRewardsPopup!.active && Transaction.IsRunning, "a claim");
        Lobby.dailyRewardsPopup!.Hide();
        CloseRewards();     // the answer finds it closed
        UntilOpen(Lobby.rookieLoginGiftsPopup!);
        Lobby.rookieLoginGiftsPopup!.Hide();
        WholeGame.Until(() => Lobby.agenda!.IsAtRest, "a lobby at rest");

        game.Later = WholeGame.Now.Date.AddDays(1).AddSeconds(-3) - WholeGame.Now.DateTime;
        Lobby.OnLoadEventsData();
        WholeGame.Until(() => Carnival.expiry, "the event", 900);       // the server's seconds are real ones
        WholeGame.Run(2);
        Assert.DoesNotContain(Lobby.popupOpenning, panel => panel.Object.ActiveInHierarchy);
        Return();
        UntilOpen(Lobby.announcementPanel!);
        Lobby.announcementPanel!.Hide();
        UntilOpen(Carnival);
    }

    static void Return()
    {
        Scenes.Load(SceneNames.Lobby);
        WholeGame.Run(0.1f);
        WholeGame.UntilLobbyIsOpen();
    }

    /// <summary>A veteran's lobby in which nothing opens by itself.</summary>
    WholeGame QuietLobby()
    {
        MakeVeteran();
        var game = new WholeGame(folder);
        WholeGame.UntilLobbyIsOpen();
        Lobby.agenda!.Destroy();
        WholeGame.Run(1);
        Lobby.popupOpenning.ToList().ForEach(panel => panel.Hide());
        return game;
    }

    [Fact]
    public void The_carnival_pays_exchanges_and_turns_its_board()
    {
        using var game = QuietLobby();
        WholeGame.Until(() => Carnival.expiry, "the event");
        Carnival.Show();
        UntilOpen(Carnival);

        Assert.Equal(3, Carnival.currentData!.LiveOpsSignIn.CurrentValue);
        Claim(Carnival.login.items[0].freeClaim);
        Assert.Equal(40, Carnival.totalToken);
        Carnival.login.items[3].unlockBtn.Press();
        UntilOpen(Carnival.confirmUnlockLogin);
        WholeGame.Run(0.1f);
        int gems = Login.gem;
        Carnival.confirmUnlockLogin.unlockBtn.Press();
        WholeGame.Until(() => Carnival.currentData.LiveOpsSignIn.CurrentValue == 4, "the next day");
        Assert.Equal(gems - 200, Login.gem);

        Carnival.OnSelectTab(2);
        WholeGame.Run(0.2f);
        Claim(Carnival.exChange.items[9].Exchange);
        Assert.Equal((35, "19/20"), (Carnival.totalToken, Carnival.exChange.items[9].chancesLeft.Text));
        Assert.False(Carnival.exChange.items[0].Exchange.IsInteractable);

        // The paid row is bought at the till; the days that are open can be claimed at once.
        Carnival.confirmBuyMega.Show();
        WholeGame.Run(0.1f);
        Carnival.confirmBuyMega.btnBuy.Press();
        var till = Find.All<StoreWindow>()[0].buyBtn;
        WholeGame.Until(() => till!.IsInteractable, "the till");
        till!.Press();
        WholeGame.Until(() => Carnival.currentData.LiveOpsSignIn.MegaReward && !Transaction.IsRunning, "the paid row", 600);
        Carnival.OnSelectTab(0);
        gems = Login.gem;
        Claim(Carnival.login.items[0].megaClaim);
        Assert.Equal(gems + 100, Login.gem);

        // A film pays its pack alone: a purchase that is still to be delivered stays written down.
        SaveSystem.data.purchases.Add(new PendingPurchase { transaction = PellowTracking.Instance!.transaction_id_purchase_flow });
        WholeGame.Until(() => AdsManager.instance!.IsReady, "a film");
        Lobby.LiveOpsShop!.Show();
        WholeGame.Run(0.1f);
        Claim(Lobby.LiveOpsShop.Object.GetAllInChildren<LiveOpsShopItem>()[0].videoRewardBtn);
        Assert.Single(SaveSystem.data.purchases);
        Lobby.LiveOpsShop.Hide();

        // Sixteen tickets turn the whole board; then a new one comes, free.
        var lottery = Carnival.lottery;
        Focus.Show(Carnival.tabItem[1]._button);
        foreach (var key in (Keys[])[Keys.Enter, Keys.Enter, Keys.Down])       // the second one turns no tile
        {
            Input.Press(key);
            WholeGame.Run(0.8f);
        }
        Assert.Equal((16, lottery.buyBtn), (Carnival.totalTicket, Focus.Current));
        for (int tile = 1; tile <= 16; tile++)
        {
            if (tile == 16)
            {
                Focus.Show(lottery.resetBtn);       // passed on the way
                Focus.Show(lottery.buyBtn);
            }
            string shown = Header.Instance.gemTxt.Text;
            lottery.buyBtn.Press();
            lottery.buyBtn.Press();
            WholeGame.Until(() => lottery.isPlayAnim, "a tile");
            Assert.Equal(shown, Header.Instance.gemTxt.Text);        // the counter does not tell what lies under it
            Assert.True(Lobby.AwaitsAnswer);                         // built anew for the other shape of the window it would not show it
            Carnival.Hide();
            Assert.True(Carnival.Object.ActiveInHierarchy);
            CloseRewards();
            Assert.Equal((tile, 16 - tile), (lottery.lotteryCards.Count(card => card.isOpen), Carnival.totalTicket));
        }
        Assert.Equal(9, Carnival.totalReward);
        WholeGame.Run(1);
        Assert.NotSame(lottery.resetBtn, Focus.Current);
        Assert.Equal(16 / 120f, lottery.fillImg.FillAmount, 3);
        lottery.resetBtn.Press();
        WholeGame.Until(() => Carnival.totalReward == 0 && !lottery.isPlayAnim, "the new board");
        Assert.DoesNotContain(lottery.lotteryCards, card => card.isOpen);

        // Who cannot pay a single ticket has nothing to choose there: he is led to gems.
        Login.gem = 199;
        lottery.buyTicket.Press();
        UntilOpen(Lobby.shopInsufficientPopup!);
        WholeGame.Run(0.1f);
        Lobby.shopInsufficientPopup!.goNowBtn.Press();
        WholeGame.Until(() => Lobby.shopPanel!.Object.ActiveInHierarchy && !Carnival.Object.ActiveInHierarchy, "the shop");
    }

    /// <summary>After the last one no other opens by itself, but it can still be bought.</summary>
    [Theory]
    [InlineData(6, true)]
    [InlineData(7, false)]
    public void A_day_of_the_carnival_counts_down_to_its_opening(int later, bool opens)
    {
        using var game = QuietLobby();
        game.Later = TimeSpan.FromDays(later);
        Carnival.Show();
        UntilOpen(Carnival);
        var next = Assert.Single(Carnival.login.items.Shown, day => day.unlockNow.ActiveSelf);
        Assert.Equal(opens, next.unlockNow.GetAllInChildren<Countdown>()[0].label.Text.Length > 0);
    }

    [Fact]
    public void A_film_for_the_event_pays_also_into_a_lobby_built_anew_meanwhile()
    {
        using var game = QuietLobby();
        WholeGame.Until(() => Carnival.expiry && AdsManager.instance!.IsReady, "the event and a film");
        Lobby.LiveOpsShop!.Show();
        WholeGame.Run(0.1f);
        var left = Lobby;
        string before = Pack().chancesLeft.Text;
        Pack().videoRewardBtn.Press();
        Canvas.SetWindow(1920, 1080);
        WholeGame.Until(() => TitleScreenController.instance.Alive() && Lobby != left, "the wide lobby");
        WholeGame.Until(() => Lobby.LiveOpsShop.OrNone() is { Object.ActiveInHierarchy: true } && Lobby.showRewardItemsPanel is { Object.ActiveInHierarchy: true }, "the reward", 60);
        Assert.NotEqual(before, Pack().chancesLeft.Text);

        static LiveOpsShopItem Pack() => Lobby.LiveOpsShop!.Object.GetAllInChildren<LiveOpsShopItem>()[0];
    }

    /// <summary>The server refuses what has just ended; the player reads it and goes on.</summary>
    static void AssertOver(Button button)
    {
        WholeGame.Until(() => button.IsInteractable && !Transaction.IsRunning, "the button");
        button.Press();
        var dialog = Lobby.networkErrorPanel!;
        WholeGame.Until(() => dialog.Object.ActiveInHierarchy && !Transaction.IsRunning, "the refusal");
        Assert.EndsWith("This event is over.", dialog.errorCodeTxt.Text, StringComparison.Ordinal);
        Assert.True(dialog.OnCancel());
        Assert.False(dialog.Object.ActiveInHierarchy);
        WholeGame.Run(0.5f);
    }

    [Fact]
    public void Events_that_end_while_they_are_open_leave_a_usable_screen()
    {
        using var game = QuietLobby();
        Carnival.Show();
        UntilOpen(Carnival);
        Carnival.OnSelectTab(1);
        WholeGame.Run(0.2f);

        // The missions end. What was reached can still be claimed, and once only, however often it is pressed.
        game.Later = TimeSpan.FromDays(8);
        AssertOver(Carnival.lottery.buyBtn);
        Assert.False(Carnival.lottery.buyBtn.Object.ActiveSelf || Carnival.lottery.buyTicket.Object.ActiveSelf);
        Assert.False(Lobby.LiveOpsShop!.tabItem[1].Object.ActiveSelf);      // it sells tickets
        Assert.Equal(3, ConfirmBuyMega.Days(Carnival, Carnival.currentData!.LiveOpsSignIn).Count);      // no other day can open
        Carnival.OnSelectTab(0);
        var gift = Carnival.login.items[0].freeClaim;
        gift.Press();
        gift.Press();
        CloseRewards();
        Assert.Equal((40, false), (Carnival.totalToken, gift.Object.ActiveSelf));

        // The event ends.
        Carnival.OnSelectTab(2);
        WholeGame.Run(0.2f);
        Carnival.confirmBuyMega.Show();
        game.Later = TimeSpan.FromDays(10);
        AssertOver(Carnival.exChange.items[9].Exchange);
        Assert.False(Carnival.confirmBuyMega.Object.ActiveInHierarchy || Carnival.login.buyMega.Object.ActiveSelf);
        Assert.False(Carnival.exChange.items[9].Exchange.IsInteractable);
        Carnival.Hide();
        WholeGame.Run(0.2f);
        Carnival.Show();
        Lobby.rewardPopup!.Show();
        WholeGame.Run(1);
        Assert.False(Carnival.Object.ActiveInHierarchy);

        // The next one begins, and with it another day of the missions.
        game.Later = TimeSpan.FromDays(12);
        Lobby.OnLoadEventsData();
        WholeGame.Until(() => Carnival.eventId == (int)EventLiveOpsType.Lottery, "the next event", 600);
        Lobby.rewardPopup.Hide();
        Carnival.Show();
        UntilOpen(Carnival);
        Assert.False(Carnival.login.Object.ActiveInHierarchy);
        Claim(Carnival.mission.items[0].claim);

        // The server has gone on to another event, of which the game knows nothing.
        Carnival.OnSelectTab(1);
        game.Later = TimeSpan.FromDays(28);
        AssertOver(Carnival.lottery.buyBtn);
        Assert.Equal((int)EventLiveOpsType.Autumn, Carnival.eventId);
    }
}
