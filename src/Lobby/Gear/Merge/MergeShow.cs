namespace AshBastion.Game;

/// <summary>A single merge: the ingredients fly into the piece that stays, it becomes the new one, and what it gained comes line by line.</summary>
public abstract class MergeShow : Panel, IFullScreen, IWide, ILayout
{
    const float Swing = 0.05f, Swings = 5, Trembles = 1, LinePause = 0.1f;
    const float WordsX = 1850;      // in a wide window

    protected Component targetItem = null!;

    /// <summary>Left and right of it.</summary>
    protected readonly List<Component> _items = [];

    /// <summary>Left, right, middle: what moves. The cells lie in them.</summary>
    readonly List<SceneObject> places = [];

    protected MergeEffectControl mergeEffectControl = null!;
    protected readonly List<MergeLine> lines = [];

    readonly List<Vector3> startPos = [];
    readonly Puppet[] pipes = new Puppet[2];
    SceneObject ribbon = null!, furnace = null!;
    GainShow gains = null!;

    /// <summary>Over the piece, for a moment.</summary>
    Cover white = null!;

    /// <summary>The cell shows the new piece from now on.</summary>
    protected abstract void DrawResult();

    /// <summary>A cell with its middle at its parent's zero.</summary>
    protected abstract Component MakeCell(EngineObject parent, float size);

    /// <summary>Everything is drawn; now it moves.</summary>
    protected void AnimateAnim(int numberRequire, Rarity merged, bool hasEffect, Action finished)
    {
        bool isPair = numberRequire == 1;
        pipes[0].Hidden(!isPair);
        pipes[1].Hidden(isPair);
        ribbon.SetActive(false);
        white.Hidden();
        lines.ForEach(line => line.Hide());
        var target = places[2];
        var home = startPos[^1];
        Tweens.Cancel(target);
        target.LocalScale = Vector3.One;
        target.LocalPosition = isPair ? home + new Vector3(-170, 0, 0) : home;
        Show();
        if (isPair)
        {
            Tweens.MoveLocal(target, home, 0.2f).SetEase(Ease.InOutSine).SetUnscaled();
        }
        places[0].SetActive(!isPair);
        for (int i = isPair ? 1 : 0; i < 2; i++)
        {
            var item = places[i];
            bool isLast = i == 1;
            float side = i == 0 ? 20 : -20;
            Tweens.Cancel(item);
            item.SetActive(true);
            item.LocalPosition = startPos[i];
            item.LocalRotation = 0;
            item.LocalScale = Vector3.One;
            Tweens.Sequence(item).Append(isPair
                    ? Tweens.Value(item, 0, 1, Trembles, t => item.LocalPosition = startPos[1] + new Vector3(3 * MathF.Sin(t * 90), 0, 0))
                    : Tweens.Value(item, 0, 1, Swing * Swings, t => item.LocalRotation = side * MathF.Sin(t * MathF.PI * Swings)).SetEase(Ease.Linear))
                .Append(Tweens.MoveLocal(item, home, isPair ? 1 : 0.5f).SetEase(Ease.InBack))
                .AppendCallback(() =>
                {
                    item.SetActive(false);
                    if (isLast)
                    {
                        Arrive(merged, hasEffect, finished);
                    }
                });
        }
    }

    void Arrive(Rarity merged, bool hasEffect, Action finished)
    {
        var target = places[2];
        target.LocalScale = Vector3.One;
        Tweens.Scale(target, 1.6f, 0.5f).SetEase(Ease.InOutBack);
        DrawResult();
        gains.Burst(target.Position2, 220, count: 24, reach: 0.85f, strikes: true, shines: false, colour: EquipmentLevelUpPopup.GetColorByRarity(merged));
        white.Hidden(false);
        this.StartDelayMethodRealTime(0.08f, () => white.Hidden());
        if (hasEffect)
        {
            mergeEffectControl.CallEffect(merged);
        }
        AudioManager.Instance.PlaySound(SoundName.Equip_Combine);
        furnace.LocalScale = new Vector3(1.04f);
        Tweens.Scale(furnace, 1, 0.2f);
        ribbon.SetActive(true);
        ribbon.LocalScale = new Vector3(0.6f);
        Tweens.Scale(ribbon, 1, 0.25f).SetEase(Ease.OutBack);
        int shown = 0;
        foreach (var line in lines.FindAll(line => line.IsUsed))
        {
            float delay = LinePause * shown++;
            line.SlideIn(delay);
        }
        this.StartDelayMethod(LinePause * 2, () => AudioManager.Instance.PlaySound(SoundName.Equip_Combine_Text_Show));
        finished();
    }

    public virtual void Build()
    {
        this.MergeNight(870, 1700, 700, 926);
        // In a wide window the furnace keeps its place at the left, and the words stand where the list was.
        var stage = this.Group(540, 960, Canvas.Width, Canvas.Height, "Stage").Wide(700, 1016);
        stage.Object.Add(new CanvasGroup { Interactable = false });     // a piece in it would take the focus before "Continue" has come
        for (int i = 0; i < 2; i++)
        {
            pipes[i] = stage.Puppet($"ui/gear/merge-pipes-{i + 1}", 540, 746, 1080, 300);
        }
        furnace = stage.Puppet("ui/gear/merge-furnace", 540, 400, 528, 528).Object;
        mergeEffectControl = MergeEffectControl.Make(stage, 540, 870);
        foreach (float x in (float[])[206, 874, 540])
        {
            places.Add(stage.Group(x, 872, 0, 0, "Place").Object);
            startPos.Add(places[^1].LocalPosition);
        }
        _items.Add(MakeCell(places[0], 190));
        _items.Add(MakeCell(places[1], 190));
        targetItem = MakeCell(places[2], 220);
        white = places[2].Plate(0, 0, 204, 204, 0xffffff, 0.8f).Hidden();
        ribbon = this.Group(540, 590, 640, 150, "Merged").Wide(WordsX, 330).Object;
        ribbon.Ribbon(Texts.Of("merge_success"), 320, 75, 640);
        var words = this.Group(540, 1360, Canvas.Width, 600, "Words").Wide(WordsX, 720, scale: 1.2f);
        lines.Add(MergeLine.Make(words, 146, 112));
        lines.Add(MergeLine.Make(words, 274, 112));
        lines.Add(MergeLine.Make(words, 431, 170));
        gains = GainShow.Make(this);
    }

    /// <summary>In a tall window above "Merge all", which a click that comes too late would press.</summary>
    protected Button GoOnButton()
    {
        closeButton = this.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 1662, 560, 130).Wide(WordsX, 1130);
        gamepadDefaultSelectable = closeButton;
        return closeButton;
    }
}

static class MergeBackground
{
    /// <summary>Dark, with a light that turns behind what comes out of the furnace.</summary>
    public static void MergeNight(this Panel screen, float y, float size, float wideX, float wideY)
    {
        if (Canvas.IsWide)      // nothing but this dark lies between it and the merge screen
        {
            screen.Cover(0x1b1130, 0.98f);
        }
        else
        {
            screen.Image("ui/gear/tech-background", 540, 960, Canvas.Width, Canvas.Height).Blocks();
            screen.Cover(0x150c26, 0.66f);
        }
        var back = screen.Layer("Rays");
        if (!Canvas.IsWide)
        {
            back.Object.Add<Mask>();
        }
        back.Image("ui/common/glow-rays", 540, y, size, size).Wide(wideX, wideY, 2600, 2600).Colour(0xffb070, 0.35f).Object.Add(new Turning { speed = 6 });
    }
}

/// <summary>What a merge has brought: a value that rose, or a new power.</summary>
public sealed class MergeLine : Component
{
    Label name = null!, before = null!, after = null!, power = null!;
    SceneObject values = null!, star = null!;
    Vector3 home;

    public bool IsUsed { get; private set; }

    public void Say(string what, string old, string next)
    {
        IsUsed = next.Length > 0;
        (name.Text, before.Text, after.Text, power.Text) = (what, old, next, "");
        values.SetActive(true);
        star.SetActive(false);
    }

    public void Say(string head, string text)
    {
        IsUsed = text.Length > 0;
        (name.Text, power.Text) = (head, text);
        values.SetActive(false);
        star.SetActive(true);
    }

    public void SlideIn(float delay)
    {
        Tweens.Call(delay, () =>
        {
            Object.SetActive(true);
            Object.LocalPosition = home + new Vector3(-60, 0, 0);
            Tweens.MoveLocal(Object, home, 0.12f).SetEase(Ease.OutSine);
        }, Object);
    }

    public static MergeLine Make(EngineObject parent, float y, float height)
    {
        var inset = parent.Inset(540, y, 840, height);
        bool isHigh = height > 120;
        var line = new MergeLine { home = inset.Object.LocalPosition };
        line.name = inset.Title("", isHigh ? 460 : 230, isHigh ? 48 : height / 2 - 2, isHigh ? 640 : 360, 38).Left();
        var values = inset.Group(420, height / 2, 840, height, "Values");
        line.values = values.Object;
        line.before = values.Title("", 520, height / 2 - 2, 160, 42).Colour(0xb0a4d8).Right();
        values.Image("ui/common/arrow-right", 636, height / 2 - 2, 36, 36);
        line.after = values.Title("", 740, height / 2 - 2, 160, 60).Colour(Kit.GoodText);
        line.star = inset.Image("BGStat/star", 74, height / 2 - 4, 72, 72).Object;
        line.power = inset.Paragraph("", 470, 112, 660, 84, 32).Left();
        line.power.Row = TextRow.Middle;
        return inset.Object.Add(line);
    }
}

/// <summary>The light behind a merge, in the colour of the new rarity.</summary>
public sealed class MergeEffectControl : Component
{
    Image beams = null!;

    /// <summary>The steps within a rarity share its effect.</summary>
    public void CallEffect(Rarity resultRarity)
    {
        var colour = EquipmentLevelUpPopup.GetColorByRarity(resultRarity);
        beams.Color = colour;
        Burst(beams, 0.8f, 1.1f, 1.6f, 0.8f);
    }

    static void Burst(Image image, float from, float to, float seconds, float strength)
    {
        var o = image.Object;
        Tweens.Cancel(o);
        o.SetActive(true);
        o.LocalScale = new Vector3(from);
        Tweens.Scale(o, to, seconds).SetEase(Ease.OutQuad).SetUnscaled();
        Tweens.Value(o, strength, 0, seconds, alpha => image.Alpha = alpha).SetEase(Ease.InQuad).SetUnscaled().OnComplete(() => o.SetActive(false));
    }

    public override void OnDeactivated() => beams.Hidden();

    public static MergeEffectControl Make(EngineObject parent, float x, float y)
    {
        var place = parent.Group(x, y, 0, 0, "Effect");
        return place.Object.Add(new MergeEffectControl
        {
            beams = place.Image("ui/shop/open-rays", 0, 0, 1500, 1500).Hidden(),
        });
    }
}

/// <summary>Shows a single merge of items, and goes by itself unless the player is quicker.</summary>
public sealed class MergeSuccessPanel : MergeShow
{
    const float Stays = 3;      // seconds

    Button goOn = null!;

    EquipmentData levelUpData = null!;
    List<BaseRewardData> givenBack = [];

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <param name="downRewards">What the levels of the ingredients had cost.</param>
    public void SetData(EquipmentData data, List<MergePiece> used, List<BaseRewardData>? downRewards)
    {
        levelUpData = MergeRules.Preview(data);
        givenBack = downRewards ?? [];
        ((UnifyItem)targetItem).SetData(new MergePiece(data));
        for (int i = 0; i < used.Count; i++)
        {
            ((UnifyItem)_items[used.Count == 1 ? 1 : i]).SetData(used[i]);
        }
        lines[0].Say(Texts.Of("item_level_cap"), $"{data.maxLevel}", $"{levelUpData.maxLevel}");
        var (stat, raised) = (data.baseDatas?.FirstOrDefault(), levelUpData.baseDatas?.FirstOrDefault());
        lines[1].Say(Texts.Say(stat?.type == StatType.MaxHP ? "Base Health" : "Base Attack"), $"{stat?.value}", $"{raised?.value}");
        lines[2].Say(Texts.Say("Unlock Skill"), Texts.Say(MergeRules.NewEffect(data)));

        var rarity = levelUpData.currentRarity;
        bool hasEffect = used.Count == 1 || rarity is Rarity.Good or Rarity.Excellent or Rarity.Epic;
        goOn.Hidden();      // a second tap on the merge button must not end the show before it began
        AnimateAnim(used.Count, rarity, hasEffect, () =>
        {
            goOn.Show();
            this.StartDelayMethod(Stays, Hide);
            if (rarity == Rarity.Better)
            {
                NewbieOffer.LookForIt();
            }
        });
    }

    public override void Hide()
    {
        bool wasOpen = Object.ActiveInHierarchy;
        base.Hide();
        if (wasOpen && givenBack.Count > 0)
        {
            Lobby.showRewardItemsPanel.OrNone()?.SetData(givenBack, "Merge");
        }
    }

    protected override void DrawResult() => ((UnifyItem)targetItem).SetData(new MergePiece(levelUpData));

    protected override Component MakeCell(EngineObject parent, float size)
    {
        var cell = UnifyItem.Make(parent, 0, 0);
        cell.Object.LocalScale = new Vector3(size / MergeCell.Size);
        return cell;
    }

    public override void Build()
    {
        base.Build();
        // No control of its own: Enter has one thing to press.
        this.Cover(alpha: 0).Object.Add<PointerDetector>().onClicked.Add(() =>
        {
            if (goOn.Object.ActiveSelf)
            {
                Hide();
            }
        });
        goOn = GoOnButton();
    }
}

/// <summary>A player who merges is offered more to merge with.</summary>
static class NewbieOffer
{
    public static void LookForIt() => Protocol_Set.Protocol_GetUndoubtedlyNeed_Request(false, reply =>
    {
        GameDataManager.reworkSttp = true;
        TitleScreenController.instance.OrNone()?.ResponseApiStarterPack(reply, true);
    }, () => Log.Trace("Not Unlock Starter pack"));
}
