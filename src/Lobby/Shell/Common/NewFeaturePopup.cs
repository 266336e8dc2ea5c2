namespace AshBastion.Game;

/// <summary>Presents one thing that was unlocked: a feature, a chapter, a skill. On the tap its picture flies to the place where it is found from now on. Several share the <see cref="NewsPopup"/>.</summary>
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
    TutorialStep? announced;

    Vector3 iconStartPos, descrtiptionStartPos, nameSkillStartPos;
    bool isTapped, justShowUnlockSkill;

    static TitleScreenController Lobby => TitleScreenController.instance!;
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
        (announced, confirm) = (step, () => News.Confirm(step));
        currentFeatureUnlock = step.ToString();
        TrackOpened(step);
        Present(step);
        AnimationShow();
    }

    /// <summary>Tells the statistics what was announced.</summary>
    public static void TrackOpened(TutorialStep step)
    {
        string name = step.ToString();
        PellowTracking.Track_Client_Popup(name, "open");
        if (step != TutorialStep.UnlockTrials)
        {
            PellowTracking.Track_Client_Unlock_Meta(name, SelectedMap.Stage?.stageID ?? 0, -1);
        }
        if (step == TutorialStep.UnlockTechPart)
        {
            PellowTracking.Track_Client_Unlock_Meta("gadget", SelectedMap.Stage?.stageID ?? 0, -1);
        }
    }

    /// <summary>The chapter that the last victory opened.</summary>
    public void CheckUnlockNewStage()
    {
        if (News.Chapter is { } stage)
        {
            Begin(Texts.Of("chapter_unlocked"));
            confirm = News.ConfirmChapter;
            ShowChapter(stage, Resources.Load<Sprite>("Stages/" + stage.stageID));
            AnimationShow();
        }
    }

    public void UnlockNewSkill(int idSkill)
    {
        currentFeatureUnlock = Step.ToString();
        PellowTracking.Track_Client_Popup(currentFeatureUnlock, "open");
        PellowTracking.Track_Client_Unlock_Meta(currentFeatureUnlock, SelectedMap.Stage?.stageID ?? 0, -1);
        if (GameDataManager.skill?.activeSkills.Find(s => s.id == idSkill) is not { } skill)
        {
            News.ConfirmSkills([idSkill]);
            return;
        }
        Begin(Texts.Of("skill_unlocked"));
        confirm = () => News.ConfirmSkills([idSkill]);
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
        (announced, confirm) = (null, static () => { });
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
        if (Introduction.Of(step) is { } news)
        {
            icon.Sprite = news.Picture;
            descriptionTxt.Text = news.Text;
            nameSkill.Text = news.Name;
            nameSkill.Show();
            targetMove = news.Place;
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
        Lobby.GoOnAfterNews(announced is { } step ? [step] : [], justShowUnlockSkill);
    }
}

/// <summary>How a feature is presented, and where it is found from now on.</summary>
public readonly record struct Introduction(Sprite? Picture, string Name, string Text, Vector3? Place)
{
    public static Introduction? Of(TutorialStep step)
    {
        var lobby = TitleScreenController.instance!;
        if (lobby.mainGameUI.OrNone() is not { } home || home.features.All.Find(feature => Array.Exists(feature.News, news => news.Step == step)) is not { } feature)
        {
            return null;
        }
        var (_, picture, text) = Array.Find(feature.News, news => news.Step == step);
        var tab = feature.Tab is { } index ? lobby.bottomTabGroup.GetBottomTabByIndex(index) : null;
        string name = step == TutorialStep.UnlockDailyShop ? Texts.Of("shop_daily")     // the shop itself is open for long
            : feature.Name.Length > 0 ? Texts.Of(feature.Name) : tab?.quietName.Text ?? "";
        var place = tab is not null ? tab.Object.Position + new Vector3(0, 0.7f, 0)
            : home.PlaceOf(step == TutorialStep.UnlockRookieGift ? home.eventsBtn : feature.Button);
        return new(ArtLibrary.Find("ui/home/feature-" + picture), name, Texts.Of("feature_" + text), place);
    }
}
