namespace AshBastion.Game;

/// <summary>What the lobby's screens can do besides, and nobody asks of them.</summary>
public static class LobbyExtras
{
    /// <summary>Takes the event and its shop out of the lobby. By itself the lobby leaves an ended event open until it is built anew.</summary>
    public static void FinishLiveOps(this LiveOpsGeneralPanel panel)
    {
        var lobby = TitleScreenController.instance!;
        lobby.mainGameUI.OrNone()?.liveOpsShopUI.OrNone()?.Hidden();
        panel.Object.SetActive(false);
        lobby.LiveOpsShop.OrNone()?.Object.SetActive(false);
        lobby.eventsPanel.OrNone()?.liveOpsBtn.Hidden();
    }

    public static void ShowConfirmBuy(this LiveOpsGeneralPanel panel) => panel.confirmBuyMega.Show();

    public static void OnCheckAllButton(this LiveOpsGeneralExchange exchange)
    {
        foreach (var row in exchange.items.Shown)
        {
            row.OnCheckButton();
        }
    }

    /// <summary>One card by itself.</summary>
    public static void AnimClaimLine(this LiveOpsGeneralLotteryCard card) => card.AnimClaimLine(0, 0.5f).OnComplete(static () => Log.Trace("end anim"));

    /// <summary>A day of the calendar that was claimed by hand.</summary>
    public static void OnClaimSuccess(this DailyRewardsItem day, EventsDataResponse reply)
    {
        GameDataManager.Instance!.ReloadLoginData(reply.data.userData);
        Goals.Show(reply);
        Goals.ShowRewards([day.item._data!], "DailyReward");
    }

    public static void OnShow(this DailyChallengeBuffPopup card, string title, string description) => (card._title.Text, card._description.Text) = (title, description);

    /// <summary>The day's cards once more, as when the challenge was first opened. Meanwhile nothing can be pressed.</summary>
    public static void TutorialShow(this DailyChallengeControl challenge)
    {
        Preferences.SetInt(DailyChallengePref.KEY, 1);
        Input.Ignore(DailyChallengeControl.PulseTime);
        challenge.Pulse();
        challenge.StartDelayMethodRealTime(DailyChallengeControl.PulseTime, challenge.ShowCards);
    }

    public static void ShowChapterPack(this ChapterPack pack) => pack.Object.SetActive(true);

    public static void CallShowAction(this NewbieUpSaleControl offer) => offer.Show();

    public static void OnSetMainQuestData(this TitleScreenController lobby) => lobby.mainQuestPopup.OrNone()?.TrySetCurrentQuest();

    /// <summary>The badge of a tab, whatever its packs cost.</summary>
    public static void SetNoti(this DailyDiscountPanel panel, TypeDailyDiscount tab, bool isOn) => panel.tabs[(int)tab].IsClaimable = isOn;

    public static void OnLoadDailyDiscount(this PackDiscountUIController _, DailyDiscountRespone reply)
    {
        Log.Trace("show daily discount panel");
        GameDataManager.dailyDiscountData = reply;
    }

    /// <summary>The bank as it stands now, with a new countdown.</summary>
    public static void LoadDataPiggyBank(this PiggyBankPopup popup) => Protocol_Set.Protocol_PiggyBank_Request(popup.LoadPiggyBank);

    public static void OnLoadDataGadget(this TitleScreenController _, GadgetDataResponse dataRespond) => GameDataManager.gadgetsData = dataRespond.data.gadgetsData;

    /// <param name="percent">0 is the left end of the way through the chapter, 1 the right one.</param>
    public static void SetPositionMilestoneUI(this CheckPointSelectPanel panel, SceneObject element, float percent)
    {
        var bar = panel.way.img_fillProgress.Object.Parent!.Get<Element>()!;
        element.Position2 = bar.Object.TransformPoint(bar.TopLeft + new Vector2(bar.Width * percent, -bar.Height / 2));
    }

    /// <summary>At once back to the chapter at which the row opened.</summary>
    public static void JumpButton_OnClick(this SelectStageUI chooser)
    {
        // A turn that this cuts short never ends: "Choose" would stay with another chapter than the one in the middle.
        (chooser.aim, chooser.isTurning) = (chooser.posStage, false);
        chooser.hScroller.JumpToDataIndex(chooser.posStage, 0.5f, 0.5f, false, JumpKind.Linear, 0);
    }

    /// <summary>Each card at once to its place in the chain.</summary>
    public static void SetUpPos(this EndlessGoodiesControl panel)
    {
        foreach (var (card, x) in panel.items.Zip(EndlessGoodiesControl.itemPos))
        {
            var place = card.Get<Element>()!;
            place.Place(x, place.PlaceInParent.Y);
        }
    }

    /// <summary>The last merge once more.</summary>
    public static void TestMergeAll(this MergeAllShow show) => show.Replay();

    public static void CallEffect(this MergeAllShow show, List<BaseRewardData> rewards) =>
        show.Object.GetInChildren<MergeEffectControl>(includeInactive: true)!.CallEffect(rewards.Select(static reward => reward.currentRarity).Append((Rarity)1).Max());

    /// <summary>The play area's button shows the screen itself.</summary>
    public static void OnShow(this EquipmentPanel _) { }

    extension(RestoreEquipmentPopup popup)
    {
        public EquipmentItem? SelectedItem => popup._selectedItem;
    }

    extension(OfferButton button)
    {
        public int Expiry => button.time.End;

        /// <summary>Its end empties the label; the button stays.</summary>
        public void SetExpiry(int expiry) => button.time.Run(expiry);
    }

    extension(ValuePackControl)
    {
        public static string LOSE_5_15_MIN => "LOSE_5_15_MIN";
        public static string JUST_MERGE_FINISHED => "JUST_MERGE_FINISHED";
    }

    extension(BottomTab tab)
    {
        public Button Button => tab._button;
        public Image NotiImg => tab.notiImg;
    }

    extension(ShowRewardItemsPanel panel)
    {
        public Button CloseButton => panel.closeBtn;
    }

    public static void IncreaseValueGoldTxt(this Header header, int value) => header.goldTxt.Text = UtilityGame.ConvertKMT(header.currentGold += value);

    public static void IncreaseValueGemTxt(this Header header, int value) => header.gemTxt.Text = UtilityGame.ConvertKMT(header.currentGem += value);

    extension(TitleScreenController lobby)
    {
        public KickStartPack499Control? kickStartPack499Popup => lobby.timedOffers.OfType<KickStartPack499Control>().FirstOrDefault();
    }

    extension(MainGameUI home)
    {
        public Button? combatCarePack => home.features.CombatCare.Button;
        public Button? eqptPack => home.features.EquipmentPack.Button;
        public Button? adventurePack => home.features.AdventurePack.Button;
        public OfferButton? PurpleGauntletMainGameUI => TitleScreenController.instance!.purpleGauntletPopup.OrNone()?.MainButton;
        public OfferButton? outOfGoldMainGameUI => TitleScreenController.instance!.outOfGoldPopup.OrNone()?.MainButton;
        public OfferButton? kickStart299MainGameUI => TitleScreenController.instance!.kickStartPack299Popup.OrNone()?.MainButton;
    }

    /// <summary>The next battle is played with this gun.</summary>
    public static void idWp(this MainGameUI _, int id)
    {
        Loadout.CharacterSelection = GameDataManager.character?.baseStats;
        Loadout.GunSelection = GameDataManager.weaponDatas?.weapons.FindLast(gun => gun.id == id) ?? Loadout.GunSelection;
        Loadout.skill = GameDataManager.skill;
    }

    /// <summary>Announces the pack for new players. The picture flies to its button while the offer lasts.</summary>
    public static void SetOpenNewFeatureStarterPack(this NewFeaturePopup popup, TutorialStep stepCheck)
    {
        if (popup.Object.ActiveInHierarchy)
        {
            return;
        }
        popup.Begin(Texts.Of("feature_title"));
        popup.currentFeatureUnlock = stepCheck.ToString();
        PellowTracking.Track_Client_Popup(popup.currentFeatureUnlock, "open");
        popup.icon.Sprite = ArtLibrary.Find("ui/home/feature-20-starter-pack");
        popup.descriptionTxt.Text = Texts.Of("feature_starter_pack");
        popup.nameSkill.Text = Texts.Of("home_starter_pack");
        popup.nameSkill.Show();
        if (TitleScreenController.instance!.mainGameUI.OrNone()?.starterPackMainGameUI.OrNone() is { } button && button.ShowUntil(button.time.End))
        {
            popup.targetMove = button.Object.Position;
        }
        popup.AnimationShow();
    }

    public static void SendRequestUpdateStep(this TutorialManager tutorial, TutorialStep step) => tutorial.TutorialStep = step;

    public static void DeleteDatas(this TutorialManager _)
    {
        Preferences.DeleteKey(TutorialManager.StepKey);
        Preferences.DeleteKey(TutorialManager.TargetKey);
        DeviceSettings.ForgetPlayer();
    }

    /// <summary>Only the control itself goes on.</summary>
    public static void FitToTarget(this UITutorial tutorial, Image button)
    {
        tutorial.FitToTargetCanClose(button);
        tutorial.closeBtn.Interactable = false;
    }

    /// <summary>Points without darkening anything.</summary>
    public static void ShowHandTut(this UITutorial tutorial, Image button)
    {
        tutorial.Point(button);
        tutorial.tutObject.Enabled = false;
    }

    /// <summary>Tells of a reward as of a talent.</summary>
    public static void Init(this PopupTalent popup, BaseRewardData rewardData)
    {
        (popup.name.Text, popup.description.Text) = (Texts.Say(rewardData.name), Texts.Say(rewardData.description));
        popup.Open(null);
    }

    public static void SetData(this ShopInsufficientPopup popup, PriceData price) => popup.SetData(price.priceType, (int)price.priceValue);
}
