namespace AshBastion.Game;

/// <summary>Presents what was unlocked: a feature, a chapter, a skill. On the tap its picture flies to the place where it is found from now on.</summary>
public sealed partial class NewFeaturePopup : Panel
{
    /// <summary>A won stage opened this one; its presentation is still due.</summary>
    public static readonly string keyUnlockNewStage = "ShowUnlockNewStage";

    const int Chapter2 = 1000001;

    public Button closeBtn = null!;
    public Image icon = null!;
    public Label descriptionTxt = null!, chapterNameTxt = null!, tapToContinueTxt = null!, titleTxt = null!, nameSkill = null!;
    public SceneObject ribbon = null!, frame = null!, lockObj = null!;
    public List<SceneObject> poolCircle = [];

    string currentFeatureUnlock = "";

    /// <summary>None: the picture does not fly.</summary>
    Vector3? targetMove;

    Vector3 iconStartPos, descrtiptionStartPos, nameSkillStartPos;
    bool isTapped, justShowUnlockSkill;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static MainGameUI? Home => Lobby.mainGameUI.OrNone();
    static TutorialStep Step => TutorialManager.Instance?.TutorialStep ?? TutorialStep.None;

    public override void OnCreated()
    {
        base.OnCreated();
        iconStartPos = icon.Object.Position;
        descrtiptionStartPos = descriptionTxt.Object.LocalPosition;
        nameSkillStartPos = nameSkill.Object.LocalPosition;
    }

    public override void OnStarted()
    {
        base.OnStarted();
        closeBtn.AddListener(() =>
        {
            PellowTracking.Track_Client_Popup(currentFeatureUnlock, "click");
            AnimationClose();
        });
    }

    // ---- three ways to open it ----

    public override void Show()
    {
        if (Object.ActiveInHierarchy)
        {
            return;
        }
        Begin(Texts.Of("feature_title"));
        currentFeatureUnlock = Step.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        if (Step != TutorialStep.UnlockTrials)
        {
            PellowTracking.Track_Client_Unlock_Meta(currentFeatureUnlock, SelectedMap.Stage?.stageID ?? 0, -1);
        }
        Present(Step);
        AnimationShow();
    }

    /// <summary>The chapter that the last victory opened, once.</summary>
    public void CheckUnlockNewStage()
    {
        int id = Preferences.GetInt(keyUnlockNewStage, -1);
        if (id <= 0 || id == Chapter2 || id != GameDataManager.LoginData.dataStage.idStageCurrent
            || GameDataManager.stages!.listStages.Find(s => s.stageID == id) is not { } stage || Resources.Load<Sprite>("Stages/" + id) is not { } art)
        {
            return;
        }
        Begin(Texts.Of("chapter_unlocked"));
        ShowChapter(stage, art);
        AnimationShow();
        Preferences.SetInt(keyUnlockNewStage, -1);
    }

    public void UnlockNewSkill(int idSkill)
    {
        currentFeatureUnlock = Step.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        PellowTracking.Track_Client_Unlock_Meta(currentFeatureUnlock, SelectedMap.Stage?.stageID ?? 0, -1);
        if (GameDataManager.skill?.activeSkills?.Find(s => s.id == idSkill) is not { } skill)
        {
            return;
        }
        Begin(Texts.Of("skill_unlocked"));
        icon.Sprite = LoadResourcesController.Instance.LoadIconSkill(idSkill);
        descriptionTxt.Text = skill.listDescription is [var first, ..] ? Texts.Say(first) : "";
        nameSkill.Text = Texts.Say(skill.name);
        nameSkill.Show();
        targetMove = Lobby.modeSelectStartButton.OrNone()?.Object.Position;
        AnimationShow();
        justShowUnlockSkill = true;
    }

    void Begin(string title)
    {
        isTapped = true;
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
        titleTxt.Text = title;
        chapterNameTxt.Hide();
        lockObj.Hide();
        frame.Hide();
        nameSkill.Hide();
        icon.Element.Size = new Vector2(PictureSize);
        icon.Object.Position = iconStartPos;
        descriptionTxt.Object.LocalPosition = descrtiptionStartPos;
        nameSkill.Object.LocalPosition = nameSkillStartPos;
        targetMove = null;
    }

    void ShowChapter(Stage stage, Sprite? art)
    {
        titleTxt.Text = Texts.Of("chapter_unlocked");
        chapterNameTxt.Text = Texts.NameOf(stage);
        chapterNameTxt.Show();
        icon.Sprite = art;
        icon.Element.Size = new Vector2(ChapterSize);
        frame.Show();
        descriptionTxt.Text = Texts.DescriptionOf(stage);
        targetMove = null;
    }

    // ---- what the tutorial's steps unlock ----

    void Present(TutorialStep step)
    {
        var tabs = Lobby.bottomTabGroup;
        switch (step)
        {
            case TutorialStep.UnlockShop: Feature(0, Tab(BottomTabGroup.Shop)); break;
            case TutorialStep.UnlockEquipment: Feature(1, Tab(BottomTabGroup.Equipment)); break;
            case TutorialStep.UnlockEvolve: Feature(3, Tab(BottomTabGroup.Evolve)); break;
            case TutorialStep.UnlockStage2:
                Feature(4, null);
                if (GameDataManager.stages!.listStages.Find(s => s.stageID == Chapter2) is { } second)
                {
                    ShowChapter(second, Resources.Load<Sprite>("Stages/" + Chapter2));
                }
                break;
            case TutorialStep.UnlockServerLaunch:
                Feature(5, At(Home?.dailiesBtn));
                descriptionTxt.Object.LocalPosition = descrtiptionStartPos - new Vector3(0, 110, 0);
                break;
            case TutorialStep.UnlockRookieGift: Feature(6, At(Home?.eventsBtn)); break;
            case TutorialStep.UnlockPatrol: Feature(7, At(Home?.patrolBtn)); break;
            case TutorialStep.UnlockMonthlyCardSoon or TutorialStep.UnlockMonthlyCard: Feature(8, At(Home?.vipBtn)); break;
            case TutorialStep.UnlockDailyShop: Feature(9, Tab(BottomTabGroup.Shop)); break;
            case TutorialStep.UnlockGrowFund: Feature(10, At(Home?.growFundBtn)); break;
            case TutorialStep.UnlockDailyMissions: Feature(11, At(Home?.missionBtn)); break;
            case TutorialStep.UnlockTrials: Feature(12, Tab(BottomTabGroup.Trials)); break;
            case TutorialStep.UnlockQuickEarning: Feature(13, At(Home?.patrolBtn)); break;
            case TutorialStep.UnlockDailyRewards: Feature(14, At(Home?.dailiesBtn)); break;
            case TutorialStep.UnlockDailyDiscount: Feature(15, At(Home?.dailyDiscountBtn)); break;
            case TutorialStep.UnlockPiggyBank:
                Home?.piggyBankBtn.OrNone()?.Show();
                Feature(16, At(Home?.piggyBankBtn));
                break;
            case TutorialStep.UnlockDailyEvent: Feature(17, At(Home?.dailyEventBtn)); break;
            case TutorialStep.UnlockTechPart:
                Feature(18, Tab(BottomTabGroup.Equipment));
                PellowTracking.Track_Client_Unlock_Meta("gadget", SelectedMap.Stage?.stageID ?? 0, -1);
                break;
            case TutorialStep.UnlockDailyChallenge: Feature(19, At(Home?.dailyChallengeBtn)); break;
        }

        Vector3 Tab(int index) => tabs.GetBottomTabByIndex(index).Object.Position + new Vector3(0, 0.7f, 0);

        static Vector3? At(Component? button) => button.OrNone()?.Object.Position;

        void Feature(int index, Vector3? target)
        {
            icon.Sprite = ArtLibrary.Find($"ui/home/feature-{index:00}-{features[index].Picture}");
            descriptionTxt.Text = features[index].Text.Length > 0 ? Texts.Of("feature_" + features[index].Text) : "";
            targetMove = target;
        }
    }

    /// <summary>By their numbers: the picture, and the key of what is said.</summary>
    static readonly (string Picture, string Text)[] features =
    [
        ("shop", "shop"),
        ("equipment", "equipment"),
        ("covered", ""),
        ("evolve", "evolve"),
        ("new-chapter", "chapter"),
        ("server-launch", "server_launch"),
        ("rookie-gift", "rookie_gift"),
        ("patrol", "patrol"),
        ("monthly-card", "monthly_card"),
        ("daily-shop", "daily_shop"),
        ("growth-fund", "growth_fund"),
        ("daily-missions", "daily_missions"),
        ("trials", "trials"),
        ("quick-earning", "quick_earning"),
        ("daily-rewards", "daily_rewards"),
        ("daily-discount", "daily_discount"),
        ("piggy-bank", "piggy_bank"),
        ("daily-event", "daily_event"),
        ("tech-part", "tech_part"),
        ("daily-challenge", "daily_challenge"),
        ("starter-pack", "starter_pack"),
    ];

    // ---- its movements ----

    public void AnimationShow()
    {
        justShowUnlockSkill = false;
        lockObj.Show();
        ribbon.Show();
        Tweens.Cancel(icon.Object);
        Tweens.Cancel(Object);
        poolCircle.ForEach(flash => flash.SetActive(false));
        icon.Color = new Color(0.5f, 0.5f, 0.5f);
        icon.Object.LocalScale = new Vector3(0.8f);
        foreach (var part in (SceneObject[])[ribbon, descriptionTxt.Object, nameSkill.Object])
        {
            part.LocalScale = Vector3.Zero;
        }
        tapToContinueTxt.Hide();
        Tweens.Sequence(Object)
            .AppendInterval(0.5f)
            .AppendCallback(() =>
            {
                icon.Color = Color.White;
                lockObj.Hide();
                ShowCircleFadeAtPosition(icon.Object.Position - new Vector3(0, 0.4f, 0));
            })
            .Append(Tweens.Scale(icon.Object, 1, 0.25f).SetEase(Ease.OutElastic))
            .Append(Tweens.Scale(ribbon, 1, 0.25f).SetEase(Ease.OutBack))
            .Append(Tweens.Scale(descriptionTxt.Object, 1, 0.25f).SetEase(Ease.OutBack))
            .Append(Tweens.Scale(nameSkill.Object, 1, 0.25f).SetEase(Ease.OutBack))
            .OnComplete(() =>
            {
                tapToContinueTxt.Show();
                isTapped = false;
                if (Step == TutorialStep.UnlockServerLaunch)
                {
                    Lobby.OnLoadEventsData();
                }
            });
    }

    public void AnimationClose()
    {
        if (isTapped)
        {
            return;
        }
        isTapped = true;
        if (targetMove is not { } target || target.LengthSquared() < 1e-10f)
        {
            Hide();
            return;
        }
        Tweens.Move(icon.Object, target, 0.5f).SetEase(Ease.InBack).OnComplete(() => ShowCircleFadeAtPosition(target));
        Tweens.Scale(icon.Object, 0, 0.5f).SetEase(Ease.InBack);
        ribbon.Hide();
        descriptionTxt.Object.LocalScale = Vector3.Zero;
        tapToContinueTxt.Hide();
        this.StartDelayMethod(1, () =>
        {
            var step = Step;
            Hide();
            if (step == TutorialStep.UnlockDailyRewards)
            {
                Lobby.dailyRewardsPopup.OrNone()?.Show();
            }
        });
    }

    public void ShowCircleFadeAtPosition(Vector3 pos) => Flashes.ShowAt(this, poolCircle, pos);

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "close");
        if (Step == TutorialStep.UnlockRookieGift && Lobby.rookieLoginGiftsPopup.OrNone() is { } gifts)
        {
            GameDataManager.Instance!.activeRookie = MainGameUI.HasClaimableRookieGift();
            if (GameDataManager.Instance.activeRookie && Preferences.GetInt(FirstOpenRockie.KEY) == 1)
            {
                gifts.Show();
                return;
            }
        }
        if (justShowUnlockSkill && PlayerDataPrefs.FirstTimeShowUnlockSkill && SaveSystem.data.unlockSkillFeature.newSkills.Count == 0
            && Lobby.modeSelectStartButton.OrNone()?.Face is { } start)
        {
            Lobby.uiTutorial.OrNone()?.FitToTargetCanClose(start);
            PlayerDataPrefs.FirstTimeShowUnlockSkill = false;
            return;
        }
        Lobby.OnCheckTutorial();
    }
}
