namespace AshBastion.Game;

/// <summary>Presents what was unlocked: a feature, a chapter, a skill. On the tap its picture flies to the place where it is found from now on.</summary>
public sealed partial class NewFeaturePopup : Panel
{
    /// <summary>A won stage opened this one; its presentation is still due.</summary>
    public static readonly string keyUnlockNewStage = "ShowUnlockNewStage";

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

    public override bool OnCancel()
    {
        closeBtn.Press();
        return true;
    }

    // ---- three ways to open it ----

    public override void Show() => Introduce(Step);

    /// <summary>What a step unlocks; also one that the player has behind him.</summary>
    public void Introduce(TutorialStep step)
    {
        if (Object.ActiveInHierarchy)
        {
            return;
        }
        Begin(Texts.Of("feature_title"));
        currentFeatureUnlock = step.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        if (step != TutorialStep.UnlockTrials)
        {
            PellowTracking.Track_Client_Unlock_Meta(currentFeatureUnlock, SelectedMap.Stage?.stageID ?? 0, -1);
        }
        Present(step);
        AnimationShow();
    }

    /// <summary>The chapter that the last victory opened, once.</summary>
    public void CheckUnlockNewStage()
    {
        int id = Preferences.GetInt(keyUnlockNewStage, -1);
        if (id <= 0 || id == ChapterId.Second || id != GameDataManager.LoginData.dataStage.idStageCurrent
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

    /// <summary>Announces the pack for new players. The picture flies to its button while the offer lasts.</summary>
    public void SetOpenNewFeatureStarterPack(TutorialStep stepCheck)
    {
        if (Object.ActiveInHierarchy)
        {
            return;
        }
        Begin(Texts.Of("feature_title"));
        currentFeatureUnlock = stepCheck.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        icon.Sprite = ArtLibrary.Find("ui/home/feature-20-starter-pack");
        descriptionTxt.Text = Texts.Of("feature_starter_pack");
        nameSkill.Text = Texts.Of("home_starter_pack");
        nameSkill.Show();
        if (Home?.starterPackMainGameUI.OrNone() is { } button && button.ShowUntil(button.Expiry))
        {
            targetMove = button.Object.Position;
        }
        AnimationShow();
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
        if (step == TutorialStep.UnlockStage2)
        {
            descriptionTxt.Text = Texts.Of("feature_chapter");
            if (GameDataManager.stages!.listStages.Find(s => s.stageID == ChapterId.Second) is { } second)
            {
                ShowChapter(second, Resources.Load<Sprite>("Stages/" + ChapterId.Second));
            }
            return;
        }
        foreach (var feature in Home?.features.All ?? [])
        {
            foreach (var (announced, picture, text) in feature.News)
            {
                if (announced == step)
                {
                    icon.Sprite = ArtLibrary.Find("ui/home/feature-" + picture);
                    descriptionTxt.Text = Texts.Of("feature_" + text);
                    nameSkill.Text = feature.Name.Length > 0 ? Texts.Of(feature.Name) : feature.Tab is { } shelf ? Lobby.bottomTabGroup.GetBottomTabByIndex(shelf).quietName.Text : "";
                    nameSkill.Show();
                    feature.Button.OrNone()?.Show();
                    targetMove = feature.Tab is { } tab ? Lobby.bottomTabGroup.GetBottomTabByIndex(tab).Object.Position + new Vector3(0, 0.7f, 0) : feature.Button.OrNone()?.Object.Position;
                }
            }
        }
        switch (step)
        {
            case TutorialStep.UnlockDailyShop:
                nameSkill.Text = Texts.Of("shop_daily"); // the shop itself is open for long
                break;
            case TutorialStep.UnlockServerLaunch:
                descriptionTxt.Object.LocalPosition = descrtiptionStartPos - new Vector3(0, 110, 0);
                break;
            case TutorialStep.UnlockRookieGift:
                targetMove = Home?.eventsBtn.OrNone()?.Object.Position;
                break;
            case TutorialStep.UnlockTechPart:
                PellowTracking.Track_Client_Unlock_Meta("gadget", SelectedMap.Stage?.stageID ?? 0, -1);
                break;
        }
    }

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
            .Append(Tweens.Scale(nameSkill.Object, 1, 0.25f).SetEase(Ease.OutBack))
            .Append(Tweens.Scale(descriptionTxt.Object, 1, 0.25f).SetEase(Ease.OutBack))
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
        descriptionTxt.Object.LocalScale = nameSkill.Object.LocalScale = Vector3.Zero;
        tapToContinueTxt.Hide();
        this.StartDelayMethod(1, () =>
        {
            var step = Step;
            Hide();
            if (step == TutorialStep.UnlockDailyRewards)
            {
                Lobby.dailyRewardsPopup.OrNone()?.Show();
                Lobby.dailyRewardsPopup.OrNone()?.SetCloseCallBack(Lobby.OnCheckTutorial);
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
