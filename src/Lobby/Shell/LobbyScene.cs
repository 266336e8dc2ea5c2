namespace AshBastion.Game;

/// <summary>
/// The scene between the battles. The tabs' screens lie on one canvas below the bars; popups lie above, in the order in
/// which they are made here. Home comes last: it has a button for every screen that exists by then.
/// </summary>
public static class LobbyScene
{
    public static void Add()
    {
        Lessons.Source = () => TutorialManager.Instance.OrNone();
        Templates.Add("Managers/TutorialManager", o => o.Add(new TutorialManager()));
        Templates.Add(TitleScreenController.RewardIcon, BuildRewardIcon);
        Scenes.Add(SceneNames.Lobby, Build);
    }

    static void Build()
    {
        new SceneObject("Day").Add(new DailyResetPrefs());
        var lobby = new TitleScreenController { wings = Wings.Build() };
        new SceneObject("Shape").Add(new ShapeWatch());
        var screens = Canvas.Make("Lobby", ScreenOrder.Screens, wide: true);
        screens.Object.Add(new BackToBattle());
        screens.Object.Add(new BehindFullScreens { group = screens.Object.Add(new CanvasGroup()) });
        var home = screens.Panel<HomePanel>();
        lobby.shopPanel = screens.Panel<ShopPanel>();
        lobby.equipmentPanel = screens.Panel<EquipmentPanel>();
        lobby.talentPanel = screens.Panel<TalentPanel>();
        lobby.trialsPanel = screens.Panel<TrialsPanel>();
        lobby.modeSelectPanel = home;
        lobby.mainGameUI = home.home;
        CityWall.Build(screens);
        lobby.bottomTabGroup = BottomTabGroup.Build(screens, lobby.shopPanel, lobby.equipmentPanel, home, lobby.trialsPanel, lobby.talentPanel);

        var popups = Canvas.Make("Popups", ScreenOrder.Details, wide: true);
        lobby.checkPointSelectPanel = popups.Panel<CheckPointSelectPanel>();
        var energy = popups.Panel<EnergyPanel>();       // over the choice of a checkpoint, which may need more
        AddGoals(lobby, screens, popups);
        AddPopups(lobby, popups);
        lobby.buySMCRework = screens.Tile("Shop/super_monthly_card", "", 104, 832, size: 104).Hidden();
        AfterFit.Add(screens, lobby.CheckShowButtonSuperMonthlyCard);
        Header.Build(screens, lobby, energy);
        home.home.Build(lobby);
        home.gamepadDefaultSelectable = lobby.modeSelectStartButton;
        home.Object.SetActive(true);
        new SceneObject("Controller").Add(lobby);
        AddRewardPictures();
    }

    /// <summary>Nobody sees these. They are there so that the first reward of each kind has its picture at once.</summary>
    static void AddRewardPictures()
    {
        var hidden = new SceneObject("Reward pictures", active: false);
        foreach (string path in (string[])[.. Numbered("Currency/", 0, 14), .. Numbered("Equipments/BackgroundRarity/", 1, 7), .. Numbered("Equipments/DesignIcon/NewDesignIcon/", 0, 8),
            "Key/3", "Key/4", "Key/7", "Equipments/DesignIcon/bg", "Equipments/Chest/choice_equipment", "pickups/chest-open", "ui/common/check", "ui/home/badge-levelup", "ui/home/badge-rarity"])
        {
            if (ArtLibrary.Find(path) is not null)
            {
                hidden.Image(path, 0, 0, path.Contains("Background") ? 184 : 110);
            }
        }

        static IEnumerable<string> Numbered(string folder, int from, int to) => Enumerable.Range(from, to - from + 1).Select(n => folder + n);
    }

    static void AddGoals(TitleScreenController lobby, Canvas screens, Canvas popups)
    {
        // These lists leave the counters free, to which their rewards fly.
        lobby.rewardPopup = screens.Panel<RewardPopup>();
        lobby.serverLaunchChallengePopup = screens.Panel<EventMilestonePopup>();
        lobby.growthFundsPanel = screens.Panel<GrowthFundsPanel>();
        lobby.inboxPanel = screens.Panel<InboxPanel>();
        lobby.inboxPanel.AddReader(popups);
        lobby.eventsPanel = popups.Panel<EventsPanel>();
        lobby.mainQuestPopup = popups.Panel<MainQuestPopup>();
        lobby.dailyRewardsPopup = popups.Panel<DailyRewardsPopup>();
        lobby.rookieLoginGiftsPopup = popups.Panel<RookieLoginGiftsPopup>();
        // In a tall window the event's picture takes the place of the counters.
        var eventLayer = Canvas.IsWide ? screens : popups;
        lobby.currentLiveOps = eventLayer.Panel<LiveOpsGeneralPanel>();
        lobby.currentLiveOps.AddQuestions(popups);
        lobby.LiveOpsShop = eventLayer.Panel<LiveOpsShop>();
        lobby.agenda = new SceneObject("Agenda").Add(new Agenda());
        new SceneObject("Midnight").Add(new DayTurn());
    }

    static void AddPopups(TitleScreenController lobby, Canvas popups)
    {
        lobby.myBagPopup = popups.Panel<MyBagPopup>();
        lobby.patrolPanel = popups.Panel<PatrolPanel>();
        lobby.patrolEnergyInsufficient = popups.Panel<PatrolEnergyInsufficient>();
        lobby.mergePanel = popups.Panel<UnifyPanel>();
        lobby.mergeSuccessPanel = popups.Panel<MergeSuccessPanel>();
        lobby.mergeAllSuccessPanel = popups.Panel<MergeAllSuccessPanel>();
        lobby.techPartPanel = popups.Panel<TechPartPanel>();
        lobby.equipmentLevelUpPopup = popups.Panel<EquipmentLevelUpPopup>();
        lobby.restoreEquipmentPopup = popups.Panel<RestoreEquipmentPopup>();
        lobby.chestRewardPanel = popups.Panel<ChestRewardUI>();
        lobby.trialsInfoPopup = popups.Panel<TrialsInfoPopup>();
        lobby.dailyEventPanel = popups.Panel<DailyEventPanel>();
        lobby.menuPanel = popups.Panel<MenuPanel>();
        lobby.announcementPanel = popups.Panel<AnnouncementPanel>();
        lobby.settingPopup = popups.Panel<SettingPopup>();
        lobby.settingPopup.languages = popups.Panel<LanguagePopup>();
        lobby.congratsPopup = popups.Panel<CongratsPopup>();
        lobby.ratePopup = popups.Panel<RatePopup>();
        lobby.loadStageProgressPopup = popups.Panel<LoadStageProgressPopup>();
        lobby.newFeaturePopup = popups.Panel<NewFeaturePopup>();
        lobby.monthlyCardPanel = popups.Panel<MonthlyCardPanel>();
        lobby.superMonthlyCardPopup = popups.Panel<SuperMonthlyCardPopup>();
        lobby.superMonthlyCardPopup.changed = MonthlyCardPanel.Changed;
        lobby.PiggyBankPopup = popups.Panel<PiggyBankPopup>();
        lobby.firstPurchaseGiftPanel = popups.Panel<FirstPurchaseGiftPanel>();
        lobby.shopDailyConfirmPopup = popups.Panel<ShopDailyConfirmPopup>();
        lobby.shopInsufficientPopup = popups.Panel<ShopInsufficientPopup>();
        lobby.shopOpenPackPanel = popups.Panel<ShopOpenPackPanel>();
        lobby.shopPackReceivedPanel = popups.Panel<ShopPackReceivedPanel>();
        AddOffers(lobby, popups);
        lobby.furtherPopups = popups.Layer("Further");
        // Popups open these two.
        lobby.choiceChestPopup = popups.Panel<ChoiceChestPopup>();
        lobby.eqptInforPopup = popups.Panel<EquipmentLevelUpPopup>().OnlyToRead();
        lobby.showRewardItemsPanel = popups.Panel<ShowRewardItemsPanel>();
        lobby.levelUpPanel = popups.Panel<LevelUpPanel>();
        lobby.blockInfo = BlockInfo.Build(popups);

        lobby.dailyTutorial = popups.Panel<DailyTutorial>();

        lobby.uiTutorial = Canvas.Make("Tutorial", ScreenOrder.Tutorial, wide: true).Panel<UITutorial>();

        var flights = Canvas.Make("Flights", ScreenOrder.Tutorial + 1);
        lobby.claimLayer = flights.Layer("Rewards").Object;
        for (int i = 0; i < 10; i++)
        {
            lobby.poolCircle.Add(Flash(flights));
        }
        for (int i = 0; i < 3; i++)
        {
            lobby.notifiDialogs.Add(NotifiDialog.Build(flights));
        }

        var loading = Canvas.Make("Loading", ScreenOrder.Loading, wide: true);
        lobby.loadingScenePanel = LoadingScenePanel.Instance;
        lobby.loadingPanel = loading.Panel<LoadingPanel>();
        lobby.LoadingPurchase = loading.Panel<LoadingPanel>();
        lobby.LoadingPurchase._hideBase = true;
        lobby.networkErrorPanel = loading.Panel<NetworkErrorPanel>();
        lobby.noInternetPopup = loading.Panel<NoInternetPopup>();
    }

    /// <summary>Only those that this player can get: one that is not there has no button and is never asked for.</summary>
    static void AddOffers(TitleScreenController lobby, Canvas popups)
    {
        var setting = GameDataManager.GameSegmentSetting;
        lobby.timedOffers = TimedOffers.Build(popups);
        lobby.starterPackPanel = popups.Panel<StarterPackPanel>();
        lobby.valuePackPopup = popups.Panel<ValuePackPopup>();
        lobby.dailyDiscountPanel = popups.Panel<DailyDiscountPanel>();
        lobby.endlessGoodiesPopup = setting.newEventUnlock ? popups.Panel<EndlessGoodiesControl>() : null;
        if (GameDataManager.crmCampaignData is { Count: > 0 })
        {
            lobby.crmButtonControl = popups.Panel<CRMButtonControl>();
            lobby.crmPopupPanel = new SceneObject("Campaigns").Add(new CRMPopupPanel { popup = popups.Panel<CRMPopupBase>() });
        }
    }

    /// <summary>A ring of light for a pool, hidden.</summary>
    public static SceneObject Flash(EngineObject parent)
    {
        var ring = parent.Image("ui/common/tap-ring", 540, 960, 220, 220).Hidden();
        return ring.Object.Add(new RingFlash { ring = ring }).Object;
    }

    static void BuildRewardIcon(SceneObject icon)
    {
        icon.Add(new Element(84, 84));
        icon.Image("Equipments/DesignIcon/bg", 42, 42, 84, 84);
        icon.Image(null, 42, 42, 76, 76).KeepsProportions = true;
    }
}
