namespace AshBastion.Game;

public abstract partial class MergeScreen<TPiece, TCell>
{
    const float ListWidth = 1060, FirstColumn = 112, Pitch = 209, Gap = 14;
    const float IdleTop = 596, ChosenTop = 1140, Bottom = 1714;

    /// <summary>One behind the other: the main piece, then the ingredients left and right. One ingredient stands beside it.</summary>
    static readonly Vector2[] threePlaces = [new(540, 872), new(206, 876), new(874, 876)], twoPlaces = [new(370, 872), new(710, 876), new(874, 876)];

    protected RecyclingList list = null!;
    protected Label requireTxt = null!, newEffectTxt = null!;
    protected Value left = null!, right = null!;

    /// <summary>In the furnace.</summary>
    protected TCell levelUpItem = null!;

    protected Element filters = null!, idle = null!;
    protected Image sortArrow = null!;

    readonly List<TCell> slotCells = [], flying = [];
    readonly List<Image> slotFrames = [], ghosts = [];
    readonly List<(Image Badge, Label Number)> ranks = [];
    readonly Puppet[] pipes = new Puppet[2];
    ScrollView view = null!;
    Element frame = null!, chosen = null!, requireBg = null!, effectBg = null!, furnacePlace = null!;
    Puppet furnace = null!, anvil = null!;
    Label nothing = null!;
    CanvasGroup idleGroup = null!;
    SceneObject rays = null!;
    float shown;

    protected void BuildStage(string title, string hint)
    {
        var back = this.Layer("Background");
        if (Canvas.IsWide)      // the city stands behind
        {
            this.Plate(Canvas.WideWidth / 2, Canvas.WideHeight / 2, 2 * Canvas.WideWidth, 2 * Canvas.WideHeight, 0, 0).Blocks();
        }
        else
        {
            // Larger than the screen: its horizon lies behind the list.
            back.Object.Add<Mask>();
            back.Image("ui/gear/background", 540, 1152, 1296, 2304).Blocks();
            this.Group(540, 500, Canvas.Width, 900, "Embers").Object.Add(new Embers());
        }
        rays = back.Image("ui/common/glow-rays", 540, 400, 1500, 1500).Colour(0xffb070, 0.5f).Object;

        // In a wide window the stage stands left, its buttons below it, and the list right.
        var stage = Part("Stage", 1016);
        idle = stage.Layer("Idle");
        idleGroup = idle.Object.Add(new CanvasGroup());
        anvil = idle.Puppet("ui/gear/merge-anvil", 552, 384, 520).Wide(558, 660, scale: 1.5f);       // no list below it

        chosen = stage.Layer("Chosen");
        for (int i = 0; i < 2; i++)
        {
            pipes[i] = chosen.Puppet($"ui/gear/merge-pipes-{i + 1}", 540, 746, 1080, 300);
        }
        furnacePlace = chosen.Group(540, 400, 528, 528, "Furnace");
        furnace = furnacePlace.Puppet("ui/gear/merge-furnace", 264, 264, 528, 528);
        levelUpItem = MakeCell(furnacePlace, 264, 264);
        levelUpItem.Object.LocalScale = new Vector3(268 / MergeCell.Size);
        left = Value.Make(chosen, 156, 400);
        right = Value.Make(chosen, 924, 400);
        for (int i = 0; i < 3; i++)
        {
            int index = i;
            var border = chosen.Image(i == 0 ? "ui/gear/merge-slot-main" : "ui/gear/merge-slot", 0, 0, i == 0 ? 304 : 264, i == 0 ? 304 : 264);
            float middle = border.Element.Width / 2;
            var ghost = border.Image(null, middle, middle - 4, 150, 150).Colour(0xffffff, 0.35f);
            ghost.KeepsProportions = true;
            var rank = border.Image(null, middle + 60, middle - 70, 66, 50).Named("Wanted rank");      // where the ingredient's own will lie
            ranks.Add((rank, rank.Title("", 33, 23, 58, 28)));
            var cell = MakeCell(border, middle, middle - 2);
            cell.Object.LocalScale = new Vector3(SlotScale(i));
            cell.clicked = () => TapSlot(index);
            slotFrames.Add(border);
            ghosts.Add(ghost);
            slotCells.Add(cell);
        }
        effectBg = chosen.Inset(540, 1082, 840, 84).Element;
        effectBg.Image("BGStat/star", 54, 40, 50, 50);
        newEffectTxt = effectBg.Paragraph("", 454, 40, 730, 74, 34).Bold().Centred().Colour(Kit.NumberText);
        newEffectTxt.Row = TextRow.Middle;

        frame = this.Frame(540, 1155, 1096, 1118).Element;
        requireBg = this.Group(540, 1212, 1000, 60, "Required");
        requireTxt = requireBg.Title("", 500, 30, 960, 33).Colour(Kit.QuietText);
        view = this.Scroll(540, 1155, ListWidth, 1000);
        list = view.Object.Add(new RecyclingList { Source = this, Spacing = Pitch - MergeCell.Size, Padding = Gap });
        nothing = this.Title(hint, 540, 1100, 900, 40).Wide(1932, 720).Colour(Kit.QuietText).Hidden();

        Part("Title", 1016).Ribbon(title, 540, 84, 600, 66);
        var buttons = Part("Buttons", 446);
        backBtn = buttons.IconButton(ButtonKind.Blue, "ui/common/arrow-left", 102, 1816, 132);
        mergeAllBtn = buttons.Button(ButtonKind.Gold, Texts.Of("btn_merge_all"), 524, 1816, 648, 168, textSize: 76);
        mergeAllBtn.Costs = true;
        mergeBtn = buttons.Button(ButtonKind.Gold, Texts.Of("btn_merge"), 618, 1816, 836, 168, textSize: 84).Hidden();
        sortBtn = buttons.Button(ButtonKind.Blue, "", 966, 1816, 168, 132);
        sortArrow = sortBtn.Image("ui/common/arrow-up", 128, 58, 40, 40);
        filters = buttons.Group(966, 0, 168, 0, "Filters").Hidden();

        // Above all else, because they cross the whole screen.
        for (int i = 0; i < 3; i++)
        {
            var copy = MakeCell(this, 540, 960);
            copy.Object.GetOrAdd<CanvasGroup>().BlocksInput = false;
            copy.Object.SetActive(false);
            flying.Add(copy);
        }
        Place(0);

        Element Part(string name, float wideY) => this.Group(540, 960, Canvas.Width, Canvas.Height, name).Wide(700, wideY);
    }

    /// <summary>The menu over the filter's button, one entry above the other.</summary>
    protected void BuildFilters(IReadOnlyList<Action<Button>> entries, float wide = 120)
    {
        const float Entry = 120, Gap = 8, Right = 1050;
        float width = wide + 48, height = entries.Count * (Entry + Gap) + 28;
        filters.Size = new Vector2(width, height);
        filters.Place(Right - width / 2, 1738 - height / 2);
        filters.Frame(width / 2, height / 2, width, height);
        for (int i = 0; i < entries.Count; i++)
        {
            entries[i](filters.Button(ButtonKind.Blue, "", width / 2, 18 + Entry / 2 + i * (Entry + Gap), wide, Entry));
        }
    }

    static float SlotScale(int slot) => (slot == 0 ? 220 : 190) / MergeCell.Size;

    void ArrangeSlots()
    {
        bool isPair = slots.Count == 2;
        pipes[0].Hidden(!isPair);
        pipes[1].Hidden(isPair);
        for (int i = 0; i < 3; i++)
        {
            var place = (isPair ? twoPlaces : threePlaces)[i];
            slotFrames[i].Element.Place(place.X, place.Y);
            slotFrames[i].Hidden(i >= slots.Count);
        }
    }

    protected void DrawSlot(int index, bool isFilled)
    {
        var cell = slotCells[index];
        cell.Object.SetActive(isFilled);
        ghosts[index].Hidden(isFilled || index == 0);
        var (badge, number) = ranks[index];
        int wanted = (int)RarityWanted(Main!);
        badge.Sprite = LoadResourcesController.Instance.LoadIconBackgroundLevelEquipment(wanted);
        number.Text = LoadResourcesController.Instance.LoadIconBackgroundLevelEquipmentText(wanted);
        badge.Hidden(isFilled || index == 0 || badge.Sprite is null);
        if (index > 0)
        {
            slotFrames[index].Sprite = ArtLibrary.Find(isFilled ? "ui/gear/merge-slot-on" : "ui/gear/merge-slot");
        }
        var flow = pipes[slots.Count == 2 ? 0 : 1][$"flow-{index}"];
        flow.Alpha = isFilled ? 1 : 0;
        if (isFilled)
        {
            Draw(cell, slots[index]!);
            cell.State = UnifyItemState.Available;
            cell.noti.Hide();
            cell.equipedImg.SetActive(IsWorn(slots[index]!));
        }
        else if (index > 0)
        {
            DrawWanted(ghosts[index], Main!);
        }
    }

    /// <summary>The slot jumps, and the fire runs up its pipe.</summary>
    void Land(int index)
    {
        var frame = slotFrames[index].Object;
        Tweens.Cancel(frame);
        frame.LocalScale = new Vector3(1.12f);
        Tweens.Scale(frame, 1, 0.2f).SetEase(Ease.OutBack).SetUnscaled();
        var flow = pipes[slots.Count == 2 ? 0 : 1][$"flow-{index}"];
        Tweens.Value(frame, 0, 1, 0.25f, t => flow.Alpha = t).SetUnscaled();
    }

    static void DropIn(SceneObject button)
    {
        Tweens.Cancel(button);
        button.LocalScale = new Vector3(0.7f);
        Tweens.Scale(button, 1, 0.25f).SetEase(Ease.OutBack).SetUnscaled()
            .OnComplete(() => Tweens.Scale(button, 1.03f, 0.7f).SetEase(Ease.InOutSine).SetUnscaled().SetLoops(-1, backAndForth: true));
    }

    // ---- between anvil and furnace ----

    /// <param name="to">0 the anvil, 1 the furnace.</param>
    void MoveTo(float to, bool atOnce)
    {
        Tweens.Cancel(chosen.Object);
        if (atOnce)
        {
            Place(to);
        }
        else
        {
            Tweens.Value(chosen.Object, shown, to, to > 0 ? 0.35f : 0.25f, Place).SetEase(Ease.Linear).SetUnscaled();
        }
    }

    void Place(float t)
    {
        shown = t;
        float slid = Ease.OutCubic.At(t), top = IdleTop + (ChosenTop - IdleTop) * slid;
        float x = 540, bottom = Bottom;
        if (Canvas.IsWide)      // there is room for the whole list all the time
        {
            (x, top, bottom) = (1932, 55, 1385);
            rays.Get<Element>()!.Place(700, MathHelper.Lerp(716, 456, slid));
        }
        frame.Size = new Vector2(1096, bottom - top);
        frame.Place(x, (top + bottom) / 2);
        float listTop = top + (Canvas.IsWide ? 26 + 79 * slid : 36 + 60 * slid), listBottom = bottom - 30;
        view.Element.Size = new Vector2(ListWidth, listBottom - listTop);
        view.Element.Place(x, (listTop + listBottom) / 2);
        view.Offset = view.Offset;
        if (Main is { } main)
        {
            // The list shrinks from above: what was chosen further down would slide out of it.
            float row = listed.IndexOf(main) / Columns * Pitch;
            list.Offset = Math.Clamp(list.Offset, row + MergeCell.Size + 2 * Gap - view.Element.Height, row);
        }
        requireBg.Place(x, top + 72);
        requireBg.Object.SetActive(t > 0.5f);
        idle.Object.SetActive(t < 1);
        idleGroup.Alpha = 1 - Math.Min(1, 2.5f * t);
        idle.Object.LocalPosition = new Vector3(0, -420 * slid, 0);
        chosen.Object.SetActive(t > 0);
        Pop(furnacePlace, 0);
        for (int i = 0; i < 3; i++)
        {
            Pop(slotFrames[i].Element, 0.17f * (i + 1));
        }
        Pop(left.Element, 0.35f);
        Pop(right.Element, 0.35f);
        Pop(effectBg, 0.5f);

        void Pop(Element part, float start) => part.Object.LocalScale = new Vector3(Ease.OutBack.At(Math.Clamp((t - start) / 0.5f, 0, 1)));
    }

    public override void FrameTick()
    {
        rays.LocalRotation += 6 * Time.UnscaledDelta;
        float now = (float)(Time.Real % 1.6);
        // Up slowly, down at once.
        anvil["hammer"].Turn = 40 * (now < 1.3f ? Ease.InOutSine.At(now / 1.3f) : 1 - Ease.InCubic.At(Math.Min(1, (now - 1.3f) / 0.16f)));
        furnace["glow"].Scale = new Vector2(1.03f + 0.03f * MathF.Sin((float)(Time.Real % 1.2) / 1.2f * MathF.Tau));
    }

    /// <summary>One value beside the furnace: as it is, and as it will be. Or a single word.</summary>
    protected sealed class Value
    {
        public Element Element = null!;
        Label before = null!, after = null!;
        Image arrow = null!;

        public void Say(string old, string next)
        {
            Element.Object.SetActive(old.Length > 0);
            before.Text = old;
            before.Wraps = next.Length == 0;
            before.Element.Place(134, next.Length > 0 ? 44 : 82);
            after.Text = next;
            arrow.Hidden(next.Length == 0);
            float width = Math.Min(after.PreferredWidth, 170);
            after.Element.Place(134 + 26, 112);
            arrow.Element.Place(134 - width / 2 - 14, 110);
        }

        public static Value Make(EngineObject parent, float x, float y)
        {
            var inset = parent.Inset(x, y, 268, 168);
            var value = new Value
            {
                Element = inset.Element,
                before = inset.Title("", 134, 44, 240, 31).Colour(Kit.QuietText),
                arrow = inset.Image("ui/common/upgrade", 60, 110, 46, 46),
                after = inset.Title("", 160, 112, 176, 62).Colour(Kit.GoodText),
            };
            value.before.Element.Height = 120;      // a long name takes two lines
            return value;
        }
    }
}
