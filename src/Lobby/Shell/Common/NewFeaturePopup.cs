namespace AshBastion.Game;

/// <summary>Presents one thing that was unlocked: a feature, a chapter, a skill. On the tap its picture flies to the place where it is found from now on.</summary>
public sealed partial class NewFeaturePopup : Panel
{
    /// <summary>A won stage opened this one; its presentation is still due.</summary>
    public static readonly string keyUnlockNewStage = PlayerDataPrefs.NewStage;

    public Button closeBtn = null!;
    public Image icon = null!;
    public Label descriptionTxt = null!, chapterNameTxt = null!, tapToContinueTxt = null!, titleTxt = null!, nameSkill = null!;
    public SceneObject ribbon = null!, frame = null!, lockObj = null!;
    public List<SceneObject> poolCircle = [];

    CanvasGroup dark = null!;
    Image rays = null!;

    const float Dark = 0.5f, Grows = 0.25f, Flies = 0.5f, Closes = 1;       // seconds
    const float Thin = 0.4f;        // what is left of the dark while the picture flies

    internal string currentFeatureUnlock = "";

    /// <summary>None: the picture does not fly.</summary>
    internal Vector3? targetMove;

    /// <summary>What goes from the news when this closes.</summary>
    Action confirm = static () => { };
    TutorialStep announced;

    Vector3 iconStartPos, descrtiptionStartPos, nameSkillStartPos;
    bool isTapped, justShowUnlockSkill;

    static TitleScreenController Lobby => TitleScreenController.instance!;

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

    /// <summary>What a step of the tutorial has unlocked.</summary>
    public override void Show()
    {
        if (Object.ActiveInHierarchy)
        {
            return;
        }
        Begin(Texts.Of("feature_title"));
        (announced, confirm) = (News.Step, static () => News.Step = TutorialStep.None);
        TrackOpened(announced);
        if (announced == TutorialStep.UnlockTechPart)
        {
            PellowTracking.Track_Client_Unlock_Meta("gadget", SelectedMap.Stage?.stageID ?? 0, -1);
        }
        Present(announced);
        AnimationShow();
    }

    void TrackOpened(TutorialStep step)
    {
        currentFeatureUnlock = step.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        if (step != TutorialStep.UnlockTrials)
        {
            PellowTracking.Track_Client_Unlock_Meta(currentFeatureUnlock, SelectedMap.Stage?.stageID ?? 0, -1);
        }
    }

    /// <summary>The chapter that the last victory opened.</summary>
    public void CheckUnlockNewStage()
    {
        if (News.Chapter is { } stage)
        {
            Begin(Texts.Of("chapter_unlocked"));
            confirm = static () => Preferences.SetInt(keyUnlockNewStage, -1);
            ShowChapter(stage, Resources.Load<Sprite>("Stages/" + stage.stageID));
            AnimationShow();
        }
    }

    public void UnlockNewSkill(int idSkill)
    {
        TrackOpened(TutorialManager.Instance?.TutorialStep ?? TutorialStep.None);
        if (GameDataManager.skill?.activeSkills.Find(s => s.id == idSkill) is not { } skill)
        {
            News.ConfirmSkill();
            return;
        }
        Begin(Texts.Of("skill_unlocked"));
        confirm = News.ConfirmSkill;
        icon.Sprite = LoadResourcesController.Instance.LoadIconSkill(idSkill);
        descriptionTxt.Text = skill.listDescription is [var first, ..] ? Texts.Say(first) : "";
        nameSkill.Text = Texts.Say(skill.name);
        nameSkill.Show();
        targetMove = Lobby.modeSelectStartButton.OrNone()?.Object.Position;
        AnimationShow();
        justShowUnlockSkill = true;
    }

    internal void Begin(string title)
    {
        isTapped = true;
        (announced, confirm) = (TutorialStep.None, static () => { });
        dark.Alpha = rays.Alpha = 1;
        descriptionTxt.Show();
        Input.Ignore(Surprise);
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
        var home = Lobby.mainGameUI!;
        if (home.features.All.Find(feature => Array.Exists(feature.News, news => news.Step == step)) is { } feature)
        {
            var (_, picture, text) = Array.Find(feature.News, news => news.Step == step);
            var tab = feature.Tab is { } index ? Lobby.bottomTabGroup.GetBottomTabByIndex(index) : null;
            icon.Sprite = ArtLibrary.Find("ui/home/feature-" + picture);
            descriptionTxt.Text = Texts.Of("feature_" + text);
            nameSkill.Text = step == TutorialStep.UnlockDailyShop ? Texts.Of("shop_daily")     // the shop itself is open for long
                : feature.Name.Length > 0 ? Texts.Of(feature.Name) : tab?.quietName.Text ?? "";
            nameSkill.Show();
            targetMove = tab is not null ? tab.Object.Position + new Vector3(0, 0.7f, 0)
                : home.PlaceOf(step == TutorialStep.UnlockRookieGift ? home.eventsBtn : feature.Button);
        }
        if (step == TutorialStep.UnlockServerLaunch)
        {
            descriptionTxt.Object.LocalPosition = descrtiptionStartPos - new Vector3(0, 110, 0);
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
        Tweens.Call(Dark, () =>
        {
            icon.Color = Color.White;
            lockObj.Hide();
            ShowCircleFadeAtPosition(icon.Object.Position - new Vector3(0, 0.4f, 0));
            // One after the other.
            SceneObject[] parts = [icon.Object, ribbon, descriptionTxt.Object, nameSkill.Object];
            for (int i = 0; i < parts.Length; i++)
            {
                Tweens.Scale(parts[i], 1, Grows).SetEase(i == 0 ? Ease.OutElastic : Ease.OutBack).SetDelay(i * Grows).SetUnscaled();
            }
            Tweens.Call(parts.Length * Grows, () =>
            {
                tapToContinueTxt.Show();
                isTapped = false;
                if (announced == TutorialStep.UnlockServerLaunch)
                {
                    Lobby.OnLoadEventsData();
                }
            }, Object).SetUnscaled();
        }, Object).SetUnscaled();
    }

    public void AnimationClose()
    {
        if (isTapped)
        {
            return;
        }
        isTapped = true;
        if (targetMove is not { } target || !CameraShaker.IsOn)
        {
            Hide();
            return;
        }
        ribbon.Hide();
        // He sees where it flies.
        foreach (var text in (Label[])[nameSkill, descriptionTxt, tapToContinueTxt])
        {
            text.Hide();
        }
        Tweens.Value(Object, 1, 0, Flies / 2, left => (rays.Alpha, dark.Alpha) = (left, MathHelper.Lerp(Thin, 1, left))).SetUnscaled();
        Tweens.Scale(icon.Object, 0, Flies).SetEase(Ease.InBack).SetUnscaled();
        Tweens.Move(icon.Object, target, Flies).SetEase(Ease.InBack).SetUnscaled().OnComplete(() => ShowCircleFadeAtPosition(target));
        Tweens.Call(Closes, Hide, Object).SetUnscaled();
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
        confirm();
        Lobby.OnCheckNotification();        // what has just been unlocked may have something to collect
        // Both come here in place of their rows in the agenda, which count as done: TutorialRules sees to that.
        if (announced == TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift() && Preferences.GetInt(FirstOpenRockie.KEY) == 1)
        {
            Lobby.rookieLoginGiftsPopup!.ComeUp();
        }
        else if (justShowUnlockSkill && PlayerDataPrefs.FirstTimeShowUnlockSkill && News.Skills.Count == 0)
        {
            Lobby.uiTutorial!.FitToTargetCanClose(Lobby.modeSelectStartButton!.Face!);
            PlayerDataPrefs.FirstTimeShowUnlockSkill = false;
        }
        else
        {
            if (announced == TutorialStep.UnlockDailyRewards)
            {
                Lobby.dailyRewardsPopup!.ComeUp();
            }
            Lobby.CheckTutorialSoon();
        }
    }
}
