using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// The home screen: the chosen chapter, the way into battle, and around them a button for every feature that the player
/// has reached. A feature whose screen is not in this game has no button.
/// </summary>
public sealed partial class MainGameUI : Component
{
    // ---- the chapter ----

    public Label nameStageTxt = null!, timeSurviveTxt = null!;
    public Button stageBtn = null!, chestBtn = null!;
    public Image stageArt = null!;
    public SelectStageUI? StageUI;
    public StageChests chests = null!;

    /// <summary>Small ones above it: the shop, sounds and music.</summary>
    public Button shopBtn = null!, SBtn = null!, MBtn = null!;

    // ---- features ----

    public Features features = null!;

    public Button? patrolBtn => features.Patrol.Button;
    public Button? missionBtn => features.Missions.Button;
    public Button? dailiesBtn => features.DailyRewards.Button;
    public Button? myBagBtn => features.Bag.Button;
    public Button? eventsBtn => features.Events.Button;
    public Button? rewardBtn => features.FirstGift.Button;
    public Button? vipBtn => features.MonthlyCard.Button;
    public Button? growFundBtn => features.GrowthFund.Button;
    public Button? dailyDiscountBtn => features.DailyDiscount.Button;
    public Button? piggyBankBtn => features.PiggyBank.Button;
    public Button? dailyEventBtn => features.GoldMine.Button;
    public Button? btnMenu => features.Menu.Button;
    public Button? couponShopBtn => features.Coupon.Button;
    public Button? liveOpsShopUI => features.EventShop.Button;
    public Button? dailyChallengeBtn => features.DailyChallenge.Button;

    public OfferButton? starterPackMainGameUI => features.StarterPack.Offer;
    public OfferButton? CRMPopupBtn => features.Campaigns.Offer;

    public PiggyBankUI? piggyBankUI;

    /// <summary>The chapter and its start button.</summary>
    public SceneObject MainCampaignPanel = null!;

    // ---- what the tutorial and the campaigns know ----

    /// <summary>The step last reported.</summary>
    public TutorialStep currentTutorialStep;

    /// <summary>The campaigns of <see cref="CRMLocationCheckEnum"/> have been looked at.</summary>
    public bool isShowCRM;

    public CRMLocationCheckEnum CRMLocationCheckEnum;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static LoginData Login => GameDataManager.LoginData;

    public override void OnCreated() => TutorialManager.onReachStep.Add(OnCheckTutorialStep);

    public override void OnDestroyed() => TutorialManager.onReachStep.Remove(OnCheckTutorialStep);

    public override void OnStarted()
    {
        stageBtn.AddListener(() =>
        {
            if (CanChooseStage)
            {
                StageUI.OrNone()?.ShowStageUI();
            }
        });
        chestBtn.AddListener(ShowChestUI);
        shopBtn.onClick.Add(OnShowShop);
        SBtn.onClick.Add(AudioManager.Instance.SetSound);
        MBtn.onClick.Add(AudioManager.Instance.SetMusic);
        dailyChallengeBackBtn.OrNone()?.AddListener(OnShowMainCampaign);
        startDailyChallenge.OrNone()?.AddListener(OnStartDailyChallenge);
        buyGemDailyChallenge.OrNone()?.AddListener(OnBuyGemDailyChallenge);
        if (Lobby.crmButtonControl.OrNone() is { } campaigns)
        {
            campaigns.Init();
            campaigns.GetBtnCoolDown();
        }
        couponShopBtn.OrNone()?.Object.SetActive(GameDataManager.GameSegmentSetting.CouponShop && ServerTime.Now < Login.couponShopExpiry && !Login.isUseCoupon);
        if (Lobby.monthlyCardPanel.Alive())
        {
            Tweens.Call(0.2f, LookForMonthlyCards, Object).SetUnscaled();
        }
        Lobby.LoadGoals();
        LookForStarterPack();
        if (!TitleScreenController.IsBuiltAnew)
        {
            CampaignFacts.Note(CRMTriggerConditionEnum.LOGIN, GameDataManager.CRMTriggerCheck.GetValueOrDefault(CRMTriggerConditionEnum.LOGIN) + 1);
        }
        isShowCRM = false;
        CRMLocationCheckEnum = CRMLocationCheckEnum.ENTER_MAIN_MENU;
    }

    void OnCheckTutorialStep(TutorialStep step)
    {
        currentTutorialStep = step;
        shopBtn.Hidden(step < TutorialStep.UnlockShop);
        foreach (var feature in features.All)
        {
            if (feature.From != TutorialStep.None)
            {
                feature.Button.OrNone()?.Object.SetActive(step >= feature.From && feature.IsDue());
            }
        }
        LookForOffers();
    }

    // ---- the chapter ----

    /// <summary>Who begins at checkpoints stays in the chapter that he has reached. He may only leave an earlier one, chosen before there were any.</summary>
    static bool CanChooseStage => !GameDataManager.GameSegmentSetting.CheckPointChapter || SelectedMap.Stage?.stageID != Login.dataStage.idStageCurrent;

    public void UpdateStageUI(Stage stage, int number)
    {
        SelectedMap.Stage = stage;
        Array.ForEach(arrows, static arrow => arrow.Hidden(!CanChooseStage));
        var progress = Login.dataStage;
        bool isCleared = stage.stageID != progress.idStageCurrent || progress.endStage;
        int last = stage.GetTotalFloor() - 1;
        nameStageTxt.Text = $"{number}. {Texts.NameOf(stage)}";
        timeSurviveTxt.Text = isCleared ? Texts.Of("label_cleared") : $"{Texts.Of("home_longest")} {Rooms.Best(progress, stage)}";
        timeSurviveTxt.Color = isCleared ? new Color(0, 255, 0) : Color.White;
        stageArt.Sprite = ArtOf(stage.stageID);
        chests.Draw(stage, isCleared ? last + 1 : progress.timeSurvived);
    }

    /// <summary>The player's progress in the shown chapter has changed.</summary>
    public void RedrawStage()
    {
        if (SelectedMap.Stage is { } stage)
        {
            UpdateStageUI(stage, SelectStageUI.numericalOrder(stage.stageID));
        }
    }

    /// <summary>The picture of a chapter; one test group has its own.</summary>
    public static Sprite? ArtOf(int stage) =>
        (Segment.IsMoonlit ? ArtLibrary.Find("Segment/1002/Stages/" + stage) : null) ?? Resources.Load<Sprite>("Stages/" + stage);

    static void OnShowShop()
    {
        PellowTracking.Track_Client_Enter_Meta("shop", "lobby_button");
        PellowTracking.Track_Client_Enter_Shop("0", false);
        Lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Shop).Select();
    }

    public void ShowChestUI() => Transaction.Run(null, () => Protocol_Set.Protocol_GetDataRewardStage_Request(reply =>
    {
        if (Lobby.chestRewardPanel.Alive())
        {
            Lobby.chestRewardPanel.rewardStageData = reply.data;
            Lobby.chestRewardPanel.Show();
        }
    }));

    // ---- features ----

    // Some screens open with the server's answer. Each is a transaction: until then nothing else can be opened, which would
    // lie under it.

    public void ShowPatrolUI()
    {
        TutorialManager.Instance?.HideTutorial();
        Transaction.Run(null, () => Protocol_Set.Protocol_QuickPatrol_Request(quick =>
        {
            GameDataManager.quickPatrolConfig = quick.data;
            if (TutorialManager.Instance?.TargetStep > TutorialStep.UnlockRookieGift)
            {
                Transaction.Run(null, () => Protocol_Set.Protocol_GetPatrol_Request(OpenPatrol));
            }
        }));
    }

    static void OpenPatrol(DataPatrolResponse reply)
    {
        GameDataManager.patrolConfig = reply.data;
        if (Lobby.patrolPanel.OrNone() is not { } patrol)
        {
            return;
        }
        // It may lie under rewards, and must not become the front again.
        if (!patrol.Object.ActiveInHierarchy)
        {
            patrol.Show();
        }
        patrol.LoadPatrolUI();
    }

    /// <summary>The cards as they are today; also on a screen that shows them.</summary>
    public void LookForMonthlyCards() => Protocol_Set.Protocol_MonthlyCard_Request(reply =>
    {
        GameDataManager.MonthlyCard = reply.data;
        DrawMonthlyCardDot();
        Lobby.CheckShowButtonSuperMonthlyCard();
        Lobby.monthlyCardPanel.OrNone()?.Draw();
        Lobby.superMonthlyCardPopup.OrNone()?.Draw();
    });

    public void ShowMonthlyCardPanel() => Transaction.Run(null, () => Protocol_Set.Protocol_MonthlyCard_Request(reply =>
    {
        GameDataManager.MonthlyCard = reply.data;
        Lobby.monthlyCardPanel.OrNone()?.Show();
        if (reply.data is [var first, ..])
        {
            PellowTracking.Track_Client_Click_Item("main_menu", first.packID.ToString(CultureInfo.InvariantCulture), "", 0, "cash", first.price?.value ?? 0);
        }
    }));

    public void ShowGrowthFundsPanel() => Transaction.Run(null, () => Protocol_Set.Protocol_GrowthFunds_Request(reply =>
    {
        GameDataManager.growthFundsDataUser = reply.data;
        Lobby.growthFundsPanel.OrNone()?.Show();
    }));

    public void ShowDailyDiscountPanel() => Transaction.Run(null, () => Protocol_Set.Protocol_DailyDiscount_Request(reply =>
    {
        Log.Trace("show daily discount panel");
        GameDataManager.dailyDiscountData = reply;
        Lobby.dailyDiscountPanel.OrNone()?.Show();
    }));

    /// <summary>Where a button is seen: one that waits in a drawer, at the drawer's.</summary>
    public Vector3? PlaceOf(Button? button) => button.OrNone() is null ? null
        : Object.GetAllInChildren<SideColumn>().Select(column => column.DrawerOf(button!)).FirstOrDefault(static drawer => drawer is not null)?.Object.Position ?? button!.Object.Position;

    /// <summary>Once the last piggy bank is bought there is nothing left to save for.</summary>
    public void UpdatePiggyBankIcon() => piggyBankBtn.OrNone()?.Object.SetActive(!PiggyBank.IsOver);
}
