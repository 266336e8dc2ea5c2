namespace AshBastion.Game;

/// <summary>Builds the screens that open over a battle, and tells the controller where they are.</summary>
static class BattleScreens
{
    public static void Build(GameController game)
    {
        PowerupMenuLayout.Build(game);
        PausePopupLayout.Build(game);
        RevivalLayout.Build(game);
        ResultLayout.Build(game);
        game.totalDamagePopup = TotalDamageLayout.Build(Canvas.Make("Details", ScreenOrder.Details, wide: true));
        game.superMonthlyCardPopup = Canvas.Make("Card", ScreenOrder.Questions, wide: true).Panel<SuperMonthlyCardPopup>();
        game.superMonthlyCardPopup.changed = _ =>
        {
            game.superMonthlyCardPopup.Hide();
            Find.All<ResultPopup>().ForEach(result => result.smcPopup.SetActive(false));
        };
        game.techPartInfoPopup = Canvas.Make("Tech part", ScreenOrder.Details, wide: true).Panel<TechPartInfoPopup>();
        game.goldRollUI = Canvas.Make("Gold roll", ScreenOrder.LevelUp + 1, wide: true).Panel<GoldRollUI>();

        var intro = Canvas.Make("Introductions", ScreenOrder.Tutorial).Object;
        game.dailyTutorial = Canvas.Make("Rules", ScreenOrder.Tutorial, wide: true).Panel<DailyTutorial>();
        game.dailyTutorial.gamePlay = true;
        game.dailyTutorial.lessonRead = () => MapInitializer.instance.OrNone()?.isShowNewSkill = false;
        game.moveTutorialPanel = intro.Panel<MoveTutorialPanel>();
        game.moveTutorialPanel.SetCloseCallBack(() => game.player.Get<PlayerController>()?.IsShowTutorialBox = true);

        var last = Canvas.Make("Loading", ScreenOrder.Loading).Object;
        last.Add(new BattleMessages { dialog = NotifiDialog.Build(last) });
        game.noInternetPopup = last.Panel<NoInternetPopup>();
        game.loadingPanel = LoadingScenePanel.Instance;
    }
}
