using Microsoft.Xna.Framework.Input;

namespace AshBastion.Game;

/// <summary>The cards of a level-up, and what the player owns. A press on a card takes it.</summary>
public sealed class PowerupMenu : ToggleGroupMenu<SkillData>
{
    static readonly Keys[] numbers = [Keys.D1, Keys.D2, Keys.D3];

    public SkillRows owned = null!;
    public SetLabelToInt lvlTxt = null!;
    public Button refreshBtn = null!, refreshAdsBtn = null!;
    public Label oncePerBattle = null!, heading = null!;
    public PowerupMenuTween tween = null!;
    public Image bgRibbon = null!;
    public SceneObject cards = null!;

    public EvolutionReveal reveal = null!;

    bool chosen;

    public override void OnStarted()
    {
        base.OnStarted();
        for (int i = 0; i < toggles.Length; i++)
        {
            int index = i;
            // With a gamepad the group itself confirms a second press.
            toggles[i].onValueChanged.Add(on =>
            {
                if (on)
                {
                    Choose(index);
                }
            });
        }
        if (Segment.IsMoonlit)
        {
            bgRibbon.Sprite = ArtLibrary.Find("Segment/1002/Block/ribbon") ?? bgRibbon.Sprite;
            foreach (var (frame, skills) in owned.frames.Zip(["active", "passive"]))
            {
                frame.Sprite = ArtLibrary.Find($"Segment/1002/Block/UI_panel_list_{skills}skill") ?? frame.Sprite;
            }
        }
    }

    public override void OnActivated() => lvlTxt.DelaySetToInt(GameController.instance!.playerXP.level);

    /// <summary>Fills the cards; those without a choice stay away.</summary>
    /// <param name="best">The recommended one, or -1.</param>
    public void ShowChoices(List<SkillData> choices, int places, int best)
    {
        chosen = false;
        owned.ShowOwned();
        bool improves = choices.Take(places).All(s => s is ActiveSkill or PassiveEffects && s.currentLevel > 0);
        heading.Text = Texts.Of(improves ? "levelup_improve" : "levelup_choose");
        for (int i = 0; i < toggles.Length; i++)
        {
            bool used = i < places && i < choices.Count;
            toggles[i].Object.SetActive(used);
            if (used)
            {
                var entry = toggles[i].Get<PowerupIcon>()!;
                entry.data = choices[i];
                entry.description!.bestSkillImg!.SetActive(i == best);
                entry.description.back.Object.SetActive(true);      // until it is dealt
            }
        }
        // Two cards, or one, stand in the middle as three do.
        float step = toggles[1].Object.LocalPosition.X - toggles[0].Object.LocalPosition.X;
        cards.LocalPosition = new Vector3(step / 2 * toggles.Count(static card => !card.Object.ActiveSelf), 0, 0);
        Canvas.Prepare(Object);     // while the cards still lie on their faces
    }

    public void Choose(int index)
    {
        if (chosen || !toggles[index].Object.ActiveInHierarchy || toggles[index].Get<PowerupIcon>() is not { data: not null, description: { } card })
        {
            return;
        }
        Focus.Select(toggles[index]);       // after a number key the frame would stay round another card
        if (reveal.OpenNow(index) || card.back.Object.ActiveSelf)
        {
            toggles[index].SetWithoutNotify(false);
            return; // nobody has seen it yet: only the next press takes it
        }
        reveal.End();
        chosen = true;
        toggles[index].IsOn = true;
        card.OnClicked();
        this.setBlackPanel(index);
        OnConfirmClicked();
    }

    /// <summary>The cards turn over one after the other.</summary>
    public void Deal()
    {
        reveal.End();
        for (int i = 0; i < toggles.Length; i++)
        {
            if (toggles[i].Object.ActiveInHierarchy && toggles[i].Get<PowerupIcon>() is { data: { } skill, description: { } card } && !reveal.Begin(i, skill, card))
            {
                card.TurnOver(0.08f * i);
            }
        }
    }

    public void ShowLockSkill() => owned.ShowLocks();

    public bool EffectCoresponseActiveSkill(int skillId) => owned.Highlight(skillId);

    public override void FrameTick()
    {
        for (int i = 0; i < numbers.Length && i < toggles.Length; i++)
        {
            if (Input.Pressed(numbers[i]) && Focus.IsSeen(toggles[i]))     // a film may run before them, or a tech part's card
            {
                Choose(i);
            }
        }
    }
}

/// <summary>How the menu comes: the level jumps, then cards and frame appear.</summary>
public sealed class PowerupMenuTween : UITweener
{
    const float Delay = 0.3f, Quick = 0.15f; // seconds

    public SceneObject levelTxt = null!, choiceGroup = null!;
    public CanvasGroup plate = null!;
    public PowerupMenu menu = null!;

    public override void Show()
    {
        Tweens.Cancel(choiceGroup);
        Tweens.Cancel(levelTxt);
        Tweens.Cancel(plate.Object);
        plate.Alpha = 0;
        choiceGroup.LocalScale = Vector3.Zero;
        levelTxt.LocalScale = Vector3.One;
        Tweens.Value(plate.Object, 0, 1, Quick, a => plate.Alpha = a).SetDelay(Delay).SetUnscaled();
        Tweens.Scale(levelTxt, 1.5f, Quick).SetUnscaled().SetEase(Ease.OutQuad).OnComplete(() => Tweens.Scale(levelTxt, 1, Quick).SetUnscaled().SetEase(Ease.OutBack));
        Tweens.Scale(choiceGroup, 1, Quick).SetDelay(Delay).SetUnscaled().SetEase(Ease.OutBack).OnStart(menu.Deal);
    }

    public override void Hide() => choiceGroup.LocalScale = Vector3.Zero;

    public override void SetOff() { }
}
