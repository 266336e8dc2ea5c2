namespace AshBastion.Game;

/// <summary>
/// Every screen of the lobby. <see cref="LobbyScene"/> fills the fields. One that is none is not in this game: tabs,
/// buttons and tutorial steps that lead to it stay away.
/// </summary>
public sealed partial class TitleScreenController
{
    // ---- the bars and the tabs' screens ----

    public BottomTabGroup bottomTabGroup = null!;
    public MainGameUI? mainGameUI;

    /// <summary>The home tab, from which battles start.</summary>
    public Panel? modeSelectPanel;

    public EquipmentPanel? equipmentPanel;
    public TalentPanel? talentPanel;
    public ShopPanel? shopPanel;
    public TrialsPanel? trialsPanel;
    public TrialsInfoPopup? trialsInfoPopup;

    // ---- the play area's controls ----

    public Button? modeSelectStartButton, continueButton, equipmentButton, talentButton;

    /// <summary>Red while there is too little energy for a battle.</summary>
    public Label? modeSelectStartButtonEnergyText;

    /// <summary>Offers the super monthly card on the shop's and the equipment's screen.</summary>
    public Button? buySMCRework;

    // ---- popups of the lobby ----

    public LoadingPanel? loadingPanel;

    /// <summary>Stands while a purchase is under way.</summary>
    public LoadingPanel? LoadingPurchase;

    public LoadingScenePanel? loadingScenePanel;
    public NetworkErrorPanel? networkErrorPanel;
    public NoInternetPopup? noInternetPopup;
    public ShowRewardItemsPanel? showRewardItemsPanel;

    /// <summary>Screens that only their own row of <see cref="Features"/> knows.</summary>
    public EngineObject furtherPopups = null!;
    public ChestRewardUI? chestRewardPanel;
    public LevelUpPanel? levelUpPanel;
    public NewFeaturePopup? newFeaturePopup;
    public RatePopup? ratePopup;
    public Wings wings = null!;
    public SettingPopup? settingPopup;
    public LoadStageProgressPopup? loadStageProgressPopup;
    public CongratsPopup? congratsPopup;
    public UITutorial? uiTutorial;
    public BlockInfo? blockInfo;

    /// <summary>Short messages; each can show one at a time.</summary>
    public List<NotifiDialog> notifiDialogs = [];

    /// <summary>Flashes where a reward lands.</summary>
    public List<SceneObject> poolCircle = [];

    /// <summary>Rewards fly on this layer, over everything.</summary>
    public SceneObject claimLayer = null!;

    // ---- equipment and energy ----

    public EquipmentLevelUpPopup? equipmentLevelUpPopup, eqptInforPopup;
    public RestoreEquipmentPopup? restoreEquipmentPopup;
    public UnifyPanel? mergePanel;
    public MergeSuccessPanel? mergeSuccessPanel;
    public MergeAllSuccessPanel? mergeAllSuccessPanel;
    public TechPartPanel? techPartPanel;
    public DailyEventPanel? dailyEventPanel;
    public PatrolPanel? patrolPanel;
    public PatrolEnergyInsufficient? patrolEnergyInsufficient;
    public MyBagPopup? myBagPopup;
    public ChoiceChestPopup? choiceChestPopup;

    // ---- shop and offers ----

    public ShopInsufficientPopup? shopInsufficientPopup;
    public ShopDailyConfirmPopup? shopDailyConfirmPopup;
    public ShopOpenPackPanel? shopOpenPackPanel;
    public ShopPackReceivedPanel? shopPackReceivedPanel;
    public FirstPurchaseGiftPanel? firstPurchaseGiftPanel;
    public MonthlyCardPanel? monthlyCardPanel;
    public SuperMonthlyCardPopup? superMonthlyCardPopup;
    public Panel? growthFundsPanel, PiggyBankPopup;
    public DailyDiscountPanel? dailyDiscountPanel;
    public StarterPackPanel? starterPackPanel;
    public ValuePackPopup? valuePackPopup;
    public List<PopupInteration2_3_Base> timedOffers = [];
    public EndlessGoodiesControl? endlessGoodiesPopup;
    public CRMPopupPanel? crmPopupPanel;
    public CRMButtonControl? crmButtonControl;

    // ---- events and tasks ----

    public RewardPopup? rewardPopup;
    public EventMilestonePopup? serverLaunchChallengePopup;
    public RookieLoginGiftsPopup? rookieLoginGiftsPopup;
    public DailyRewardsPopup? dailyRewardsPopup;
    public LiveOpsShop? LiveOpsShop;
    public EventsPanel? eventsPanel;
    public MainQuestPopup? mainQuestPopup;
    public Agenda? agenda;
    public DailyShowPopup dailyShowPopup { get; } = new();
    public DailyTutorial? dailyTutorial;
    public LiveOpsGeneralPanel? currentLiveOps;

    // ---- the menu ----

    public MenuPanel? menuPanel;
    public AnnouncementPanel? announcementPanel;
    public InboxPanel? inboxPanel;
    public CheckPointSelectPanel? checkPointSelectPanel;

    // ---- timed offers that something else than the clock brings ----

    public PurpleGauntletPopup? purpleGauntletPopup => Offer<PurpleGauntletPopup>();
    public OutOfGoldPopup? outOfGoldPopup => Offer<OutOfGoldPopup>();
    public NeedMoreUpgradePopup? needMoreUpgradePopup => Offer<NeedMoreUpgradePopup>();
    public KickStartPack299Control? kickStartPack299Popup => Offer<KickStartPack299Control>();
    public NewbieUpSaleControl? newbieUpSalePopup => Offer<NewbieUpSaleControl>();

    /// <summary>Makes a screen that needs no field here.</summary>
    public T Popup<T>() where T : Panel, new() => furtherPopups.Panel<T>();

    T? Offer<T>() where T : PopupInteration2_3_Base => timedOffers.OfType<T>().FirstOrDefault();
}
