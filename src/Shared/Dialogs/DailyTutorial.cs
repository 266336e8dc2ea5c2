namespace AshBastion.Game;

/// <summary>Introduces a play mode, or skills that are new. In a battle the time stands meanwhile.</summary>
public sealed partial class DailyTutorial : Panel
{
    const float Step = 0.25f;       // seconds in which a card comes or goes
    const float Second = 0.15f;     // so much later the second card of the daily challenge does
    const float SkillsShown = 3;
    const float Pitch = 265;        // from card to card, canvas units
    const float WayOn = 176;        // room for the button below them
    const float SkillAside = 195;   // from the middle, where there are two

    /// <summary>From where the day's cards fly in, and where they go: left and right of their places, as they lie on the home screen.</summary>
    static readonly Vector3[] startPos = [new(-460, 0, 0), new(460, 0, 0)];     // canvas units

    public SceneObject tapToCloseTxt = null!, newSkills = null!;
    public Button tapToCloseBtn = null!;
    public Image imgSkill1 = null!, imgSkill2 = null!;
    public Label contentText = null!;

    /// <summary>Two cards: what helps the player, what helps the monsters.</summary>
    public ModifierCard[] _challengeTutorial = [];

    /// <summary>Cards of a trial's rules.</summary>
    public ModifierCard[] debuffTrials = [];

    /// <summary>In a battle, not in the lobby.</summary>
    public bool gamePlay;

    /// <summary>Called when a battle goes on behind it.</summary>
    public Action? lessonRead;

    Action? onTap;

    public override void OnStarted()
    {
        base.OnStarted();
        tapToCloseBtn.AddListener(() =>
        {
            var tap = onTap;
            onTap = null;
            tap?.Invoke();
        });
    }

    /// <summary>There is no cross: any way to leave it reads on.</summary>
    public override bool OnCancel()
    {
        tapToCloseBtn.Press();
        return true;
    }

    /// <param name="apart">Seconds from card to card.</param>
    void Open(Action? tap, float apart, params SceneObject[] pieces)
    {
        Show();
        tapToCloseTxt.SetActive(tap is not null);
        newSkills.SetActive(false);
        Array.ForEach(_challengeTutorial, static card => card.Object.LocalScale = Vector3.Zero);
        Array.ForEach(debuffTrials, static card => card.Object.LocalScale = new Vector3(0, 1, 1));      // they unfold
        if (gamePlay)
        {
            PauseController.SharedInstance!.Pause();
        }
        // In the middle, however many there are; the way on below them.
        float top = 960 - (pieces.Length * Pitch + WayOn) / 2;
        if (pieces.Length > 0)
        {
            gamepadDefaultSelectable!.Element.Place(540, top + pieces.Length * Pitch + WayOn / 2);
        }
        for (int i = 0; i < pieces.Length; i++)
        {
            pieces[i].Get<Element>()!.Place(540, top + Pitch * (i + 0.5f));
            var grown = Tweens.Scale(pieces[i], 1, Step).SetDelay(apart * i).SetEase(Ease.OutBack).SetUnscaled();
            if (i == pieces.Length - 1)
            {
                grown.OnComplete(() => onTap = tap);
            }
        }
        if (pieces.Length == 0)
        {
            onTap = tap;
        }
    }

    void Close(SceneObject[] pieces, float apart)
    {
        tapToCloseTxt.SetActive(false);
        for (int i = 0; i < pieces.Length; i++)
        {
            Tweens.Scale(pieces[i], 0, Step).SetDelay(apart * i).SetEase(Ease.InBack).SetUnscaled();
        }
        this.StartDelayMethodRealTime(Step + apart * (pieces.Length - 1), End);
    }

    void End()
    {
        Hide();
        if (gamePlay)
        {
            lessonRead?.Invoke();
            PauseController.SharedInstance!.UnPause();
            AudioManager.Instance.SetLowPassFilter(false);
            ToolHelper.RaiseAndRemoveVoidEvent();
        }
    }

    // ---- daily challenge ----

    public void ShowDailyChallengeTutorial()
    {
        var rules = GameDataManager.dailyChallengeData?.buff_debuff ?? [];
        for (int i = 0; i < _challengeTutorial.Length && i < rules.Count; i++)
        {
            _challengeTutorial[i].Set(Texts.Say(rules[i].name), Texts.Say(rules[i].description));
            _challengeTutorial[i].picture.Sprite = ArtLibrary.Find(rules[i].picture ?? "ui/home/daily-challenge");
        }
        Open(HideDailyChallengeTutorial, Second, [.. _challengeTutorial.Take(rules.Count).Select(c => c.Object)]);
        for (int i = 0; i < _challengeTutorial.Length; i++)
        {
            var card = _challengeTutorial[i].Object;
            var endPos = card.LocalPosition;
            card.LocalPosition += startPos[i];
            Fly(i, endPos);
        }
    }

    void Fly(int card, Vector3 to) => Tweens.MoveLocal(_challengeTutorial[card].Object, to, Step).SetDelay(Second * card).SetUnscaled();

    public void HideDailyChallengeTutorial()
    {
        Preferences.SetInt(DailyChallengePref.KEY, 1);      // read, in the lobby or in the battle
        Close([.. _challengeTutorial.Select(c => c.Object)], Second);
        for (int i = 0; i < _challengeTutorial.Length; i++)
        {
            Fly(i, _challengeTutorial[i].Object.LocalPosition + startPos[i]);
        }
    }

    // ---- trials ----

    public void ShowDebuffTrials()
    {
        var saved = SaveSystem.data.trialIndex;
        var chapter = GameDataManager.Instance!.trialsResponeData?.data.trialsChapterDatas.Find(c => c.stageId == saved.stage_ID);
        var rules = chapter?.trialsStageDatas.Find(s => s.difficultyLevel == saved.difficultyLevel)?.difficultDatas ?? [];
        for (int i = 0; i < debuffTrials.Length && i < rules.Count; i++)
        {
            string key = "trial_" + rules[i].difficultType.ToString().ToLowerInvariant();
            debuffTrials[i].Set(Texts.Of(key + "_name"), Texts.Of(key + "_desc"));
            debuffTrials[i].picture.Sprite = ArtLibrary.Find($"ui/trials/difficulty-{(int)rules[i].difficultType}");
        }
        if (Canvas.IsWide)
        {
            // In the middle, with the way on below them.
            float last = 870 + Pitch / 2 * (rules.Count - 1);
            for (int i = 0; i < debuffTrials.Length; i++)
            {
                debuffTrials[i].Get<Element>()!.Place(540, last - Pitch * (rules.Count - 1 - i));
            }
            tapToCloseTxt.Parent!.Get<Element>()!.Place(540, last + 250);
        }
        Open(HideDebuffTrials, 0, [.. debuffTrials.Take(rules.Count).Select(c => c.Object)]);
    }

    public void HideDebuffTrials() => Close([.. debuffTrials.Select(c => c.Object)], 0);

    // ---- new skills ----

    /// <summary>They come in a moment; until then nothing can be pressed.</summary>
    public void AwaitNewSkills() => Open(null, 0);

    /// <param name="id1">0 shows those that came last.</param>
    /// <param name="id2">0 for a single one.</param>
    public void NewSkillStage5(int id1, int id2)
    {
        if (GameDataManager.GameSegmentSetting.rebalance1311)
        {
            End();
            return;
        }
        if (id1 == 0 && GameDataManager.skill?.activeSkills is { Count: > 0 } all)
        {
            int newest = all.Max(skill => skill.opens);
            var skills = all.FindAll(skill => skill.opens == newest);
            (id1, id2) = (skills[0].id, skills.ElementAtOrDefault(1)?.id ?? 0);
        }
        imgSkill1.Sprite = ArtLibrary.Find($"Icon/icon_skill_{id1}");
        imgSkill2.Sprite = id2 == 0 ? null : ArtLibrary.Find($"Icon/icon_skill_{id2}");
        imgSkill2.Object.Parent!.SetActive(id2 != 0);
        imgSkill1.Object.Parent!.Get<Element>()!.Place(id2 == 0 ? 450 : 450 - SkillAside, 330);
        contentText.Text = string.Join(" + ", new[] { id1, id2 }.Select(NameOf).Where(n => n.Length > 0).Select(Texts.Say));
        Open(null, 0);
        newSkills.SetActive(true);
        newSkills.LocalScale = Vector3.Zero;
        AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
        Tweens.Scale(newSkills, 1, 0.35f).SetDelay(0.1f).SetEase(Ease.OutBack).SetUnscaled();
        bool closing = false;
        void Leave()
        {
            if (closing)
            {
                return;
            }
            closing = true;
            Tweens.Scale(newSkills, 0, 0.5f).SetEase(Ease.InBack).SetUnscaled().OnComplete(() =>
            {
                Preferences.SetInt(FirstOpen.FIRST_OPEN_STAGE5, 1);
                End();
            });
        }
        onTap = Leave;
        this.StartDelayMethodRealTime(SkillsShown, Leave);
    }

    static string NameOf(int id) => id == 0 ? "" : GameDataManager.skill?.activeSkills.Find(s => s.id == id)?.name
        ?? GameDataManager.skill?.passiveEffects.Find(s => s.id == id)?.name ?? "";
}

/// <summary>A rule of a battle: name and effect.</summary>
public sealed class ModifierCard : Component
{
    public Image picture = null!;
    public Label title = null!, text = null!;

    public void Set(string name, string description) => (title.Text, text.Text) = (name, description);

    public static ModifierCard Make(EngineObject parent, float x, float y, string picture)
    {
        var card = parent.Frame(x, y, 860, 240);
        var image = card.Image(picture, 120, 116, 130, 130);
        image.KeepsProportions = true;
        return card.Object.Add(new ModifierCard
        {
            picture = image,
            title = card.Title("", 510, 70, 600, 44),
            text = card.Paragraph("", 510, 150, 600, 100, 30),
        });
    }
}

public sealed partial class DailyTutorial : ILayout
{
    void ILayout.Build()
    {
        this.Spans(305, 1615);
        this.Cover(alpha: 0.9f);
        tapToCloseBtn = this.Area(540, 960, 1080, 1920);
        _challengeTutorial =
        [
            ModifierCard.Make(this, 540, 760, "ui/daily/buff-talent"),
            ModifierCard.Make(this, 540, 1040, "ui/daily/curse-hide"),
        ];
        _challengeTutorial[0].title.Colour(Kit.GoodText);
        _challengeTutorial[1].title.Colour(Kit.BadText);
        debuffTrials = [.. Enumerable.Range(0, 4).Select(i => ModifierCard.Make(this, 540, 520 + Pitch * i, $"IconBossTrial/{i + 1}"))];
        var box = this.Frame(540, 860, 900, 720);
        box.Ribbon(Texts.Say("New Skills"), 450, 26, 760);
        imgSkill1 = Plate(450 - SkillAside);
        imgSkill2 = Plate(450 + SkillAside);
        contentText = box.Title("", 450, 520, 780, 52).Colour(Kit.NumberText);
        box.Caption(Texts.Say("State-of-the-art tech of the Embral"), 450, 610, 780, 32).Colour(Kit.QuietText);
        newSkills = box.Object;
        // The cards lie over the large area; keys need something that they can choose.
        var go = this.Area(540, 1640, 440, 136, () => tapToCloseBtn.Press());
        go.Face = go.Image("ui/common/button-gold", 220, 68, 440, 136);
        go.Face.BorderScale = 136 / 120f;
        go.Face.Title(Texts.Of("btn_continue"), 220, 59, 376, 54).Bold(0x7a2f1c);
        tapToCloseTxt = go.Face.Object;
        gamepadDefaultSelectable = go;

        Image Plate(float x)
        {
            var plate = box.Image("ui/battle/roll-select", x, 330, 260, 260);
            return plate.Image(null, 130, 128, 170, 170);
        }
    }
}
