namespace AshBastion.Game;

/// <summary>
/// What makes gems worth a look: they leap out of who dropped them, and glint now and then where they lie. Only pictures:
/// a gem lies where it lies from the first moment, and can be taken at once.
/// </summary>
public sealed class GemShine : Component
{
    const float Out = 0.1f, Lands = 0.42f, Rests = 0.54f;          // seconds after the last hit
    const float High = 70 / 64f, Aside = 50 / 64f, Bounce = 14 / 64f;
    const float GlintTime = 0.25f, GlintSize = 34 / 64f;
    const float Seldom = 4.5f;                                      // seconds between two glints of a gem, about
    const int Heap = 40;                                            // gems in sight; from there on only gold glints

    struct Leaping
    {
        public XPPickup? Gem;
        public SpriteRenderer Picture;
        public float Time, Side;
    }

    struct Glint
    {
        public XPPickup? Gem;
        public SpriteRenderer Picture;
        public float Time;
    }

    public static GemShine? Instance { get; private set; }

    static GemShine() => World.SceneEnded += () => Instance = null;

    readonly Leaping[] leaps = new Leaping[32];
    readonly Glint[] glints = new Glint[6];
    int next, inSight, counted;
    float due;

    public override void OnCreated()
    {
        Instance = this;
        var stage = new SceneObject("Gems' shine");
        for (int i = 0; i < leaps.Length; i++)
        {
            leaps[i].Picture = Picture("pickups/xp_green", DrawLayer.Effect + 2);
        }
        for (int i = 0; i < glints.Length; i++)
        {
            glints[i].Picture = Picture("ui/shop/open-spark", DrawLayer.Pickup + 1);
        }

        SpriteRenderer Picture(string path, int order) =>
            new SceneObject("Picture", stage, active: false).Add(new SpriteRenderer(path, order));
    }

    /// <summary>Shows a gem as if it came out of the one who stood there.</summary>
    public void Leap(XPPickup gem)
    {
        if (!CameraShaker.IsOn)
        {
            return;
        }
        for (int i = 0; i < leaps.Length; i++)
        {
            ref var leap = ref leaps[i];
            if (leap.Gem is null)
            {
                leap.Gem = gem;
                leap.Time = 0;
                leap.Side = Arena.Player is { } player && gem.Position2.X < player.Position2.X ? -1 : 1;
                leap.Picture.Sprite = gem.xpSpriteRenderer?.Sprite;
                leap.Picture.Size = gem.xpSpriteRenderer?.Size;
                gem.xpSpriteRenderer?.Color = Color.Transparent;
                return;
            }
        }
    }

    public override void FrameTick()
    {
        if (Time.Delta <= 0)
        {
            return;
        }
        for (int i = 0; i < leaps.Length; i++)
        {
            if (leaps[i].Gem is not null)
            {
                Advance(ref leaps[i]);
            }
        }
        for (int i = 0; i < glints.Length; i++)
        {
            if (glints[i].Gem is not null)
            {
                Advance(ref glints[i]);
            }
        }
        ChooseGlints();
    }

    void Advance(ref Leaping leap)
    {
        var gem = leap.Gem!;
        leap.Time += Time.Delta;
        bool isGone = !gem.Object.ActiveInHierarchy || gem.IsFlying;
        if (isGone || leap.Time >= Rests)
        {
            gem.xpSpriteRenderer?.Color = Color.White;
            leap.Gem = null;
            leap.Picture.Object.SetActive(false);
            if (!isGone)
            {
                Shine(gem);
            }
            return;
        }
        if (leap.Time < Out)
        {
            return;
        }
        float t = Math.Min(1, (leap.Time - Out) / (Lands - Out)), after = Math.Max(0, (leap.Time - Lands) / (Rests - Lands));
        float up = High * 4 * t * (1 - t) + 0.4f * (1 - t) + Bounce * 4 * after * (1 - after);
        leap.Picture.Object.Position2 = gem.Position2 + new Vector2(leap.Side * Aside * (t - 1), up);
        leap.Picture.Object.LocalRotation = -leap.Side * 180 * (t - 1);
        leap.Picture.Object.LocalScale = gem.Object.LocalScale;
        leap.Picture.Object.SetActive(true);
    }

    void Shine(XPPickup gem)
    {
        for (int i = 0; i < glints.Length; i++)
        {
            if (glints[i].Gem is null)
            {
                (glints[i].Gem, glints[i].Time) = (gem, 0);
                return;
            }
        }
    }

    static void Advance(ref Glint glint)
    {
        var (gem, o) = (glint.Gem!, glint.Picture.Object);
        glint.Time += Time.Delta;
        if (glint.Time >= GlintTime || !gem.Object.ActiveInHierarchy || gem.IsFlying)
        {
            glint.Gem = null;
            o.SetActive(false);
            return;
        }
        float t = glint.Time / GlintTime;
        o.Position2 = gem.Position2 + new Vector2(-0.15f, 0.2f);
        o.LocalRotation = -45 * t;
        o.LocalScale = new Vector3(GlintSize * MathF.Sin(t * MathF.PI));
        o.SetActive(true);
    }

    /// <summary>Looks at some of the gems in each frame, so that a field of hundreds costs no more than a dozen.</summary>
    void ChooseGlints()
    {
        const int Looks = 16;
        var gems = ExpAutoSpawner.listExp;
        if (gems.Count == 0 || Camera.Main is not { } camera)
        {
            return;
        }
        var half = camera.VisibleSize / 2;
        // Each gem comes by once in a round; whether it glints is that round's length against how seldom it should.
        float chance = gems.Count / (float)Math.Min(Looks, gems.Count) * Time.Delta / Seldom;
        for (int i = 0; i < Math.Min(Looks, gems.Count); i++)
        {
            if (++next >= gems.Count)
            {
                (next, inSight, counted) = (0, counted, 0);
            }
            var gem = gems[next];
            var off = gem.Position2 - camera.Position2;
            if (Math.Abs(off.X) > half.X || Math.Abs(off.Y) > half.Y)
            {
                continue;
            }
            counted++;
            due += chance;
            if (due >= 1)
            {
                due -= 1;
                if (inSight <= Heap || gem.amount >= 200)
                {
                    Shine(gem);
                }
            }
        }
    }
}
