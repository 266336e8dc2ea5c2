namespace AshBastion.Game;

/// <summary>
/// An evolution is offered: its card lies on its face until the two skills that it is made of have flown into it. Each is
/// revealed once a run. Whoever presses the card sees it at once; only the next press takes it.
/// </summary>
public sealed class EvolutionReveal : Component
{
    // Seconds from the moment in which the cards lie there.
    const float Starts = 0.2f, Flight = 0.4f, Meets = 0.65f, Turns = 0.7f, Opens = 0.82f, Open = 0.94f, Settled = 1.3f;
    const float Second = 0.25f;         // one more evolution begins so much later
    const int Bits = 26;

    static readonly float[] trail = [30, 17, 7];

    public PowerupMenu menu = null!;
    public CanvasGroup ownedRows = null!;

    /// <summary>Behind all cards.</summary>
    public Image aura = null!, glow = null!;

    readonly HashSet<int> known = [];
    readonly List<Reveal> running = [];
    readonly Image[] bits = new Image[Bits];
    Image hit = null!, light = null!, ring = null!;

    sealed class Reveal
    {
        public int Card;
        public float Time;
        public bool Turned;
        public PowerupDescription Face = null!;
        public readonly List<(Image Icon, Image[] Trail, SceneObject Home)> Parents = [];
    }

    public override void OnCreated()
    {
        light = Object.Image("effects/boss-light", 540, 916, 560, 560).Hidden();
        hit = Object.Image("effects/hit", 540, 916, 250, 250).Hidden();
        ring = Object.Image("ui/common/tap-ring", 540, 916, 120, 120).Hidden();
        for (int i = 0; i < Bits; i++)
        {
            bits[i] = Object.Image($"ui/common/confetti-{i % 6 + 1}", 540, 916, 30, 30).Hidden();
        }
    }

    /// <summary>True where it takes over the dealing of this card.</summary>
    public bool Begin(int card, SkillData skill, PowerupDescription face)
    {
        if (skill is not EvoSkill || !known.Add(skill.id))
        {
            return false;
        }
        var reveal = new Reveal { Card = card, Time = -Second * running.Count, Face = face };
        running.Add(reveal);
        Tweens.Cancel(face.face);
        face.back.Object.SetActive(true);
        foreach (var cell in menu.owned.activeItems.Concat(menu.owned.passiveItems))
        {
            if (cell.Skill != 0 && IsParent(cell.Skill, skill.id))
            {
                var icon = Object.Image(null, 0, 0, 128, 128).Hidden();
                icon.Sprite = cell.icon.Sprite;
                Image[] drops = [.. trail.Select(size => Object.Image("effects/ember", 0, 0, size * 2, size * 2).Hidden())];
                reveal.Parents.Add((icon, drops, cell.icon.Object));
            }
        }
        return true;
    }

    internal static bool IsParent(int owned, int evolution)
    {
        foreach (var skill in SkillGenerator.Instance.OrNone()?.skillSelecteds ?? [])
        {
            if (skill is ActiveSkill active && active.evoId == evolution && (active.id == owned || active.prereqId == owned))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Turns a closed card at once. False where it is open already.</summary>
    public bool OpenNow(int card)
    {
        if (running.Find(r => r.Card == card && !r.Turned) is not { } reveal)
        {
            return false;
        }
        reveal.Time = Math.Max(reveal.Time, Turns);
        return true;
    }

    /// <summary>A card was taken, or others were dealt.</summary>
    public void End()
    {
        foreach (var reveal in running)
        {
            Clear(reveal);
            (reveal.Face.face.LocalScale, reveal.Face.face.LocalRotation) = (Vector3.One, 0);
            reveal.Face.icon.Object.LocalScale = reveal.Face.redStar.Object.LocalScale = Vector3.One;       // the next card lies in the same place
            reveal.Face.back.Object.SetActive(false);
        }
        running.Clear();
        foreach (var image in (Image[])[aura, glow, hit, light, ring, .. bits])
        {
            image.Object.SetActive(false);
        }
        ownedRows.Alpha = 1;
        Dim(0);
    }

    static void Clear(Reveal reveal)
    {
        foreach (var (icon, drops, _) in reveal.Parents)
        {
            icon.Object.Destroy();
            foreach (var drop in drops)
            {
                drop.Object.Destroy();
            }
        }
        reveal.Parents.Clear();
    }

    /// <summary>Darkens the other cards. They stay solid: the light behind the evolution must not shine through them.</summary>
    void Dim(float dark)
    {
        for (int i = 0; i < menu.toggles.Length; i++)
        {
            if (!running.Exists(r => r.Card == i) && menu.toggles[i].Get<PowerupIcon>()?.description.OrNone() is { } card)
            {
                card.shade.Hidden(dark <= 0).Colour(0x000000, dark);
            }
        }
    }

    public override void OnDeactivated() => End();

    public override void FrameTick()
    {
        foreach (var reveal in running)
        {
            Run(reveal);
        }
    }

    void Run(Reveal reveal)
    {
        float before = reveal.Time, t = reveal.Time += Time.UnscaledDelta;
        var face = reveal.Face.face;
        var at = face.Position2;
        if (t < 0)
        {
            return;
        }
        // The trembling card, and a glow behind it.
        glow.Object.SetActive(t < Opens);
        glow.Object.Position2 = at;
        glow.Alpha = 0.75f * Math.Min(1, t / 0.2f);
        face.LocalRotation = t < Turns ? 2 * MathF.Sin(t * 9 * MathF.Tau) : 0;
        Dim(t < Open ? 0.5f * Math.Clamp((t - Starts) / 0.2f, 0, 1) : 0.15f);
        ownedRows.Alpha = t < Open ? MathHelper.Lerp(1, 0.25f, Math.Clamp((t - Starts) / 0.2f, 0, 1)) : 1;
        Fly(reveal, t, at);
        if (Passed(Starts))
        {
            AudioManager.Instance.PlaySound(SoundName.Lucky_Train_Skill_Pick);
        }
        if (Passed(Meets))
        {
            AudioManager.Instance.PlaySound(SoundName.Equip_Combine_Text_Show);
        }
        float flash = (t - Meets) / 0.15f;
        Show(hit, flash is > 0 and < 1, at, 0.6f + flash);
        Show(light, flash is > 0 and < 1, at, 0.7f + 0.5f * flash);

        // It turns about its upright middle.
        float size = t < Opens ? 1 + 0.12f * Math.Clamp((t - Meets) / 0.05f, 0, 1) : t < Open ? 1.14f : MathHelper.Lerp(1.14f, 1.06f, Math.Clamp((t - Open) / 0.3f, 0, 1));
        if (t > Settled)
        {
            size = 1.07f - 0.01f * MathF.Cos((t - Settled) / 1.6f * MathF.Tau);
        }
        float wide = t < Turns ? 1 : t < Opens ? 1 - Ease.InQuad.At((t - Turns) / (Opens - Turns)) : Ease.OutBack.At(Math.Min(1, (t - Opens) / (Open - Opens)));
        face.LocalScale = new Vector3(size * wide, size, 1);
        if (!reveal.Turned && t >= Opens)
        {
            reveal.Turned = true;
            reveal.Face.back.Object.SetActive(false);
            reveal.Face.StampStar(Settled - Opens);
            Clear(reveal);
            AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
        }
        aura.Object.SetActive(t > Turns);
        aura.Object.Position2 = at;
        aura.Object.LocalScale = new Vector3(MathHelper.Lerp(1, 1.2f, Math.Clamp((t - Turns) / 0.24f, 0, 1)));
        aura.Object.LocalRotation = t * 12;
        aura.Alpha = t < Open ? 1 : MathHelper.Lerp(1, 0.6f, Math.Clamp((t - Open) / 0.3f, 0, 1));
        Stamp(reveal.Face, t, at);

        bool Passed(float moment) => before < moment && t >= moment;
    }

    static void Show(Image image, bool on, Vector2 at, float scale)
    {
        image.Object.SetActive(on);
        image.Object.Position2 = at;
        image.Object.LocalScale = new Vector3(scale);
    }

    /// <summary>Both parents leave their places, outward first, and dive into the card.</summary>
    static void Fly(Reveal reveal, float t, Vector2 to)
    {
        foreach (var (icon, drops, home) in reveal.Parents)
        {
            // Asked for now: the rows were still growing with the menu when the card was dealt.
            var from = home.Position2;
            var side = (to - from).Unit();
            var way = new Vector2(side.Y, -side.X) * (from.X < to.X ? -1.6f : 1.6f);
            icon.Object.SetActive(t > Starts && t < Meets + 0.05f);
            icon.Object.Position2 = Place(t);
            icon.Object.LocalScale = new Vector3(MathHelper.Lerp(0.61f, 1, Math.Clamp((t - Starts) / Flight, 0, 1)) * (1 - 0.7f * Math.Clamp((t - Meets + 0.05f) / 0.1f, 0, 1)));
            for (int i = 0; i < drops.Length; i++)
            {
                drops[i].Object.SetActive(t > Starts + 0.05f && t < Meets + 0.1f);
                drops[i].Object.Position2 = Place(t - 0.035f * (i + 1));
            }

            Vector2 Place(float when)
            {
                float s = Ease.InOutQuad.At(Math.Clamp((when - Starts) / Flight, 0, 1));
                return Vector2.Lerp(from, to, s) + way * (4 * s * (1 - s));
            }
        }
    }

    /// <summary>The icon pops, the red star comes down like a stamp, and paper flies.</summary>
    void Stamp(PowerupDescription card, float t, Vector2 at)
    {
        if (t < Opens)
        {
            return;
        }
        float since = t - Opens;
        card.icon.Object.LocalScale = new Vector3(MathHelper.Lerp(1.5f, 1, Ease.OutBack.At(Math.Min(1, since / 0.2f))));
        card.redStar.Object.LocalScale = new Vector3(MathHelper.Lerp(2.4f, 1, Ease.InCubic.At(Math.Min(1, since / 0.18f))));
        float circle = (since - 0.18f) / 0.25f;
        Show(ring, circle is > 0 and < 1, card.redStar.Object.Position2, 0.5f + circle);
        ring.Alpha = 1 - Math.Clamp(circle, 0, 1);
        for (int i = 0; i < Bits; i++)
        {
            // Thrown once, each its own way, found from its number.
            float a = i * 0.618034f % 1, b = i * 0.37f % 1;
            bits[i].Object.SetActive(since < 1.2f);
            var speed = new Vector2((a - 0.5f) * 9, 3 + 5 * b);
            bits[i].Object.Position2 = at + speed * since + new Vector2(0, -6.5f * since * since);
            bits[i].Object.LocalRotation = since * 500 * (a - 0.5f);
            bits[i].Alpha = Math.Clamp((1.2f - since) / 0.4f, 0, 1);
        }
    }
}
