namespace AshBastion.Game;

/// <summary>
/// The talents of a wide window: the helix lies, a level is an arc with its three talents, its key talent hangs on the other strand.
/// What the chosen talent gives stands at the right, always in the same place, so that "Learn" never moves under the hand.
/// </summary>
public sealed partial class TalentPanel : IWide
{
    const float WideStep = 207, Axis = 690, ViewWidth = 1840, Beyond = 1500, FirstX = ViewWidth / 2;
    const float CardX = 2190, CardTop = 670, PlateSize = 320;
    const float StrandWidth = 641, StrandMargin = 10, StrandLift = 186;     // its picture: empty on each side; its middle above the axis

    readonly List<Image> statStrands = [], keyStrands = [];
    const float PlateLands = 0.35f, PlateLeaves = 0.1f, PlateRises = 0.3f;      // seconds

    readonly Image[] trail = new Image[7];
    Vector3 plateHome;

    /// <summary>A talent was bought, and the card still tells of it.</summary>
    bool hasNews;

    TalentNode? chosen;
    Selectable? followed;
    Image? frame, plate, plateIcon;

    static float PlaceOf(int talent) => FirstX + talent * WideStep;

    /// <summary>Above the axis or below it; the key talent of a level is on the other side.</summary>
    static int SideOf(int level) => level % 2 == 0 ? -1 : 1;

    /// <summary>How far a strand is from the axis, some steps after the first talent of a level.</summary>
    static float StrandAt(float steps) => 2 * StrandLift * MathF.Sin(MathF.PI * (steps + 0.5f) / PerRow);

    void BuildHelix()
    {
        var rows = GameDataManager.evolveTalent?.bonusStats ?? [];
        int last = Math.Max(0, rows.Count * PerRow - 1);
        float length = 2 * FirstX + last * WideStep, height = Canvas.WideHeight;
        // Where a window is wider than the canvas, the helix goes on to its edge.
        scrollRect = this.Scroll(ViewWidth / 2, height / 2, ViewWidth + 2 * Beyond, 1920, horizontal: true);
        var tree = scrollRect.ContentElement;
        tree.Size = new Vector2(length + 2 * Beyond, 1920);
        var helix = tree.Group(Beyond + length / 2, 960, length, height, "Helix");

        // Light from the left up to the last talent that was bought. The pictures are the portrait screen's, laid down.
        bgYellow = helix.Image("Talent/owned", (length - Beyond) / 2, height / 2, 1920, length + Beyond).Colour(0xffffff, 0.65f).Turned(-90).Fills(FillKind.FromBottom, 0);
        borderLine = helix.Image("Talent/border", FirstX, height / 2, 1920, 40).Turned(90);
        // Brightest at its edge.
        borderLine.Image("ui/wide/owned-light", 960, 20 - 170, 1920, 340).Turned(180);
        // These two know how much is bought; what is seen of it are the strands of the levels.
        lineEvo = helix.Image(null, 0, 0, 1, 1);
        lineKeyEvo = helix.Image(null, 0, 0, 1, 1);

        var strands = helix.Layer("Strands");
        for (int i = 0; i < rows.Count; i++)
        {
            for (int step = 0; step < 6; step++)
            {
                float at = step * 0.5f - 0.25f;
                strands.Image("Talent/line", PlaceOf(i * PerRow) + at * WideStep, Axis, 20, 2 * StrandAt(at)).Colour(0xffffff, 0.55f);
            }
            if (rows[i].keyEvolve is not null)
            {
                strands.Image("Talent/line", PlaceOf(i * PerRow + 1), Axis, 24, 2 * StrandAt(1));
            }
        }
        for (int i = 0; i < rows.Count; i++)
        {
            Strand("strand", i, -SideOf(i));
            keyStrands.Add(Strand("strand-key", i, -SideOf(i)).Fills(FillKind.FromLeft, 0));
        }
        for (int i = 0; i < rows.Count; i++)
        {
            Strand("strand", i, SideOf(i));
            statStrands.Add(Strand("strand-stat", i, SideOf(i)).Fills(FillKind.FromLeft, 0));
        }

        var container = helix.Layer("Levels");
        for (int i = 0; i < rows.Count; i++)
        {
            _bonusLevelTalents.Add(Level(container, i, rows[i].keyEvolve is not null));
        }
        for (int i = 0; i < rows.Count; i++)
        {
            LeadFocus(i);
        }
        demoBtn = _bonusLevelTalents.FirstOrDefault()?.bonusTalents[0].statBtn;
        frame = helix.Image("ui/common/focus", 0, 0, 210, 210).Hidden();
        notiImg = helix.Badge(0, 0, 54).Object;
        notiKeyEvo = helix.Badge(0, 0, 54).Object;
        BuildCard();

        Image Strand(string picture, int level, int side)
        {
            var strand = strands.Image("ui/wide/" + picture, PlaceOf(level * PerRow + 1), Axis + side * StrandLift, StrandWidth);
            strand.Object.LocalScale = new Vector3(1, -side, 1);
            return strand;
        }
    }

    static BonusLevelTalent Level(EngineObject container, int index, bool hasKey)
    {
        float middle = PlaceOf(index * PerRow + 1);
        int side = SideOf(index);
        var place = container.Layer("Level");
        var level = new BonusLevelTalent { lineRed = place.Image("Talent/level", middle + 1.5f * WideStep, Canvas.WideHeight / 2, 1920, 56).Turned(90).Hidden() };
        var sign = place.Image("ui/common/level-hex-blue", middle, Axis, 116, 124);
        level.levelText = sign.Title("", 58, 60, 96, 48);
        for (int i = 0; i < PerRow; i++)
        {
            level.bonusTalents.Add(Node<StatTalent>(place, PlaceOf(index * PerRow + i), Axis + side * StrandAt(i), "BG", 188));
        }
        if (hasKey)
        {
            level.statTalentEvo = Node<StatTalentEvo>(place, middle, Axis - side * StrandAt(1), "BGEvo", 232);
        }
        return place.Object.Add(level);
    }

    /// <summary>Left and right go from talent to talent in their order, up and down to the level's key talent and back. Enter goes on to the card's button.</summary>
    void LeadFocus(int level)
    {
        var row = _bonusLevelTalents[level];
        for (int i = 0; i < PerRow; i++)
        {
            int index = level * PerRow + i;
            Lead(row.bonusTalents[i], way => way.X != 0 ? Node(index + Math.Sign(way.X)) : Math.Sign(way.Y) == SideOf(level) ? row.statTalentEvo : null);
        }
        if (row.statTalentEvo is { } key)
        {
            Lead(key, way => way.X != 0 ? KeyFrom(level, Math.Sign(way.X)) : Math.Sign(way.Y) == -SideOf(level) ? row.bonusTalents[1] : null);
        }

        void Lead(TalentNode node, Func<Vector2, TalentNode?> next)
        {
            node.statBtn.Next = way => next(way)?.statBtn;
            node.statBtn.AddListener(() =>
            {
                if (Focus.IsShown && popupTalent is { Object.ActiveInHierarchy: true, upLevelBtn: { } buy })
                {
                    Focus.Show(buy);
                }
            });
        }
    }

    TalentNode? KeyFrom(int level, int way)
    {
        do
        {
            level += way;
        }
        while (level >= 0 && level < RowCount && _bonusLevelTalents[level].statTalentEvo is null);
        return level >= 0 && level < RowCount ? _bonusLevelTalents[level].statTalentEvo : null;
    }

    /// <summary>The card tells of the talent that the focus is on.</summary>
    void FollowFocus()
    {
        if (Focus.IsShown && Focus.Current is { } control && !ReferenceEquals(control, followed))
        {
            followed = control;
            if (control.Object.Get<TalentNode>() is { } node && !ReferenceEquals(node, chosen))
            {
                node.ClickStat();
            }
        }
    }

    void BuildCard()
    {
        this.Image("ui/wide/card-shade", 1780 + 45, Canvas.WideHeight / 2, 90, 1920);
        this.Plate(1870 + 1000, Canvas.WideHeight / 2, 2000, 1920, 0x20163d, 0.97f).BlocksInput = true;
        this.Image("ui/common/glow-rays", CardX, 440, 620, 620).Colour(0xffd27a, 0.35f).Object.Add(new Turning { speed = 6 });
        for (int i = 0; i < trail.Length; i++)
        {
            trail[i] = this.Image("ui/gear/glow", CardX, 440, 200 - 18 * i, 200 - 18 * i).Colour(0xffb040).Hidden();
        }
        plate = this.Image(null, CardX, 440, PlateSize, PlateSize);
        plateHome = plate.Object.LocalPosition;
        plateIcon = plate.Image(null, PlateSize / 2, PlateSize / 2, PlateSize * 0.58f, PlateSize * 0.58f);
        plateIcon.KeepsProportions = true;
        popupTalentInfo = PopupTalent.MakeCard(this, sells: false, CardX, CardTop);
        popupTalent = PopupTalent.MakeCard(this, sells: true, CardX, CardTop);
        popupTalent.upLevelBtn!.Next = way => way.X < 0 ? chosen?.statBtn : null;
    }

    /// <summary>How far the light and its edge reach.</summary>
    float WideShare() => (PlaceOf(Math.Max(0, dataTalent.currentEvolveID - 1)) + Beyond) / bgYellow.Element.Height;

    void DrawStrands()
    {
        float talents = dataTalent.currentEvolveID < 1 ? -1 : lineEvo.FillAmount * (RowCount * PerRow - 1);
        float keys = currentLevelKeyEvo == 0 ? -1 : levelKeyEvo_min - 1 + lineKeyEvo.FillAmount * (levelKeyEvo_max - levelKeyEvo_min);
        for (int i = 0; i < RowCount; i++)
        {
            statStrands[i].FillAmount = Part((talents - i * PerRow + 0.5f) / PerRow);
            keyStrands[i].FillAmount = keys < 0 || i < levelKeyEvo_min - 1 ? 0 : Part(keys - i + 0.5f);
        }

        static float Part(float share) => share <= 0 ? 0 : share >= 1 ? 1 : (StrandMargin + share * (StrandWidth - 2 * StrandMargin)) / StrandWidth;
    }

    /// <summary>What was bought swells, leaves the card and flies to its place in the helix.</summary>
    void ThrowPlate(TalentNode node, float size, float seconds)
    {
        const float Swollen = 348;
        if (plate is null || !CameraShaker.IsOn)
        {
            return;
        }
        Fly(seconds, 190, t => t < PlateLeaves / seconds ? 0 : Ease.InQuad.At((t - PlateLeaves / seconds) / (1 - PlateLeaves / seconds)),
            () => node.Object.Position2, (t, way) => t < PlateLeaves / seconds ? MathHelper.Lerp(PlateSize, Swollen, t * seconds / PlateLeaves) : MathHelper.Lerp(Swollen, size, way),
            () => plate.Hidden());
    }

    /// <summary>The next one comes from its place onto the card.</summary>
    void RaisePlate()
    {
        if (plate is not null && chosen is { } next && CameraShaker.IsOn)
        {
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
            Fly(PlateRises, 110, t => 1 - Ease.InOutQuad.At(t), () => next.Object.Position2, (_, way) => MathHelper.Lerp(PlateSize, 188, way), () => { });
        }
    }

    /// <param name="way">How far it is from the card, 0 to 1.</param>
    void Fly(float seconds, float arc, Func<float, float> way, Func<Vector2> to, Func<float, float, float> size, Action landed)
    {
        var o = plate!.Object;
        Tweens.Cancel(o);
        plate.Hidden(false);
        Tweens.Value(o, 0, 1, seconds, t =>
        {
            var end = new Vector3(Object.InverseTransformPoint(to()), 0);
            o.LocalPosition = Place(way(t), end);
            o.LocalScale = new Vector3(size(t, way(t)) / PlateSize);
            for (int i = 0; i < trail.Length; i++)
            {
                float before = Math.Max(0, t - 0.05f * (i + 1));
                trail[i].Hidden(way(t) is 0 or 1);
                trail[i].Object.LocalPosition = Place(way(before), end);
                trail[i].Alpha = 0.5f - 0.06f * i;
            }
        }).SetEase(Ease.Linear).SetUnscaled().OnComplete(() =>
        {
            Array.ForEach(trail, light => light.Hidden());
            landed();
        });

        Vector3 Place(float share, Vector3 end) => Vector3.Lerp(plateHome, end, share) + new Vector3(0, arc * 4 * share * (1 - share), 0);
    }

    /// <summary>Who buys on at once need not wait for what is still to be seen.</summary>
    /// <returns>The card told of what was bought, and tells of what comes next now.</returns>
    public bool EndNews()
    {
        if (!hasNews)
        {
            return false;
        }
        gains.Stop();
        ChooseNext();
        return true;
    }

    int NextTalent => Math.Min(dataTalent.currentEvolveID, RowCount * PerRow - 1);

    /// <summary>The card is never empty: first it tells of the talent that comes next.</summary>
    void ChooseNext()
    {
        if (Node(NextTalent) is { Stat: { } stat } node)
        {
            Open(node.Object.Position2, node.levelStat, stat.evolveID == dataTalent.currentEvolveID + 1).Init(stat, isAsked: false);
            asked = null;
            Frame(node);
        }
    }

    void Frame(TalentNode node)
    {
        chosen = node;
        gamepadDefaultSelectable = node.statBtn;
        Tweens.Cancel(plate!.Object);
        Array.ForEach(trail, light => light.Hidden());
        plate.Hidden(false);
        plate.Object.LocalPosition = plateHome;
        plate.Object.LocalScale = Vector3.One;
        frame!.Object.SetActive(true);
        frame.Object.Position2 = node.Object.Position2;
        frame.Element.Size = node.statBtn.Element.Size + new Vector2(22);
        plate!.Sprite = ArtLibrary.Find(node is StatTalentEvo ? "Talent/BGEvoActive" : "Talent/BGActive");
        plateIcon!.Sprite = node.ActiveIcon;
    }
}
