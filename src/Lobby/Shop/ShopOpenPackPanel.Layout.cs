/*
 * Builds the two crate screens and plays their light show. The opening panel's Build creates every
 * image once, mostly hidden, and the Play methods then show, move and hide them again from reward
 * to reward. An ordinary reward runs PlayCrate, then PlayReward; a super one runs PlayEntrance,
 * PlaySpark, then PlayReward. HideReward comes before each new start, so old tweens no longer move
 * the shared images. The received panel lays out ten cells, each with a light behind it that Light
 * turns on or off.
 */
namespace AshBastion.Game;

public sealed partial class ShopOpenPackPanel : ILayout, IWide
{
    const int Pink = 0xff4f9a;

    /// <summary>How bright the light of a rarity is: size of its rays, their strength, sparks, rings, paper.</summary>
    static readonly (float Rays, float Alpha, int Sparks, int Rings, int Paper)[] lights =
        [(900, 0.45f, 0, 0, 0), (1100, 0.6f, 8, 0, 0), (1300, 0.8f, 20, 1, 0), (1500, 0.95f, 34, 2, 20), (1300, 0.35f, 34, 2, 22)];

    /// <summary>In a wide window the light fills it, whatever the rarity, and things fly farther to the sides.</summary>
    const float WideRays = 4000, WideRaysAlpha = 0.53f, WideReach = 1.6f;

    /// <summary>
    /// Stretches sideways flight alone; heights are the same in both layouts.
    /// </summary>
    static float Reach => Canvas.IsWide ? WideReach : 1;

    Puppet closedCrate = null!, crest = null!;
    Image openCrate = null!, rays = null!, beam = null!, burst = null!, spot = null!, glow = null!, star = null!, haze = null!, core = null!;
    Cover dark = null!;
    /// <summary>
    /// The lights table asks for at most two rings, so its ring counts must not exceed this array.
    /// Dust takes the puffs as two for each side.
    /// </summary>
    readonly Image[] rings = new Image[2], puffs = new Image[4];
    readonly List<Image> sparks = [], paper = [];
    SceneObject crate = null!, plate = null!, holder = null!, tapText = null!;
    CanvasGroup words = null!;

    /// <summary>
    /// Fills the fields that the Play methods use without null checks, so it must have run before a
    /// reward is shown.
    /// </summary>
    void ILayout.Build()
    {
        Night(this);
        this.Layer("Embers").Object.Add(new Embers());
        var all = Object.Get<Element>()!.Size;
        // Centred at half the panel's size and as large as the panel, so a tap anywhere goes on.
        tapToContinueBtn = this.Area(all.X / 2, all.Y / 2, all.X, all.Y);
        tapToContinueBtn.PressMove = 0;
        // The whole show keeps its inner places: nothing changes in its movements.
        var stage = this.Group(540, 960, Canvas.Width, Canvas.Height, "Stage").WideBy(740, -264);
        dark = stage.Plate(540, 960, Canvas.Width, Canvas.Height, 0x12081f, 0.3f);
        float burstSize = Canvas.IsWide ? WideRays : 2300;
        burst = stage.Image("ui/shop/super-burst", 540, 700, burstSize, burstSize).Hidden();
        burst.Object.Add(new Turning { speed = 20 });
        haze = stage.Image("ui/common/glow", 540, 736, 3000, 2000).Hidden();
        rays = stage.Image(Canvas.IsWide ? "ui/common/rays" : "ui/shop/open-rays", 540, 736, 1500, 1500);
        rays.Object.Add(new Turning { speed = 12 });
        core = stage.Image("ui/common/glow", 540, 736, 1300, 1300).Hidden();
        spot = stage.Image("ui/shop/open-beam", 540, 720, 1000, 1500).Turned(180);
        beam = stage.Image("ui/shop/open-beam", 540, 800, 720, 1000);
        stage.Image("ui/common/pedestal", 540, 1462, 700);
        crate = stage.Group(540, 1236, 520, 520, "Crate").Object;
        // PlayCrate moves the parts "lock" and "lid" by name, so a picture used here needs both.
        closedCrate = crate.Puppet("Shop/supply_crate_1", 260, 260, 520, 520);
        // Same place and size as the closed crate: the two are swapped by hiding one and showing
        // the other, and a difference would be seen as a jump.
        openCrate = crate.Image("Shop/supply_crate_1_open", 260, 260, 520, 520);
        for (int i = 0; i < puffs.Length; i++)
        {
            puffs[i] = stage.Image("effects/puff", 540, 1440, 120, 120).Hidden();
        }
        for (int i = 0; i < rings.Length; i++)
        {
            rings[i] = stage.Image("ui/shop/open-ring", 540, 736, 512, 512).Hidden();
        }
        // PlayEntrance animates its parts "flames" and "crown" by name.
        crest = stage.Puppet("ui/shop/super-crest", 540, 700, 720, 680).Hidden();
        crest.Title("S", 360, 356, 300, 260).Bold(0x8a1440);
        glow = stage.Image("ui/shop/open-ring", 540, 736, 300, 300).Hidden();
        star = stage.Image("ui/shop/open-spark", 540, 736, 120, 120).Hidden();
        // As many as the largest spark count in the lights table. PlayReward indexes this list by
        // that count, so a higher entry there needs more images here.
        for (int i = 0; i < 34; i++)
        {
            sparks.Add(stage.Image("ui/shop/open-spark", 540, 736, 56, 56).Hidden());
        }
        // Bound to the table in the same way, by its paper count. The six confetti pictures take
        // turns.
        for (int i = 0; i < 22; i++)
        {
            paper.Add(stage.Image($"ui/common/confetti-{i % 6 + 1}", 540, 736, 40, 40).Hidden());
        }
        holder = stage.Group(540, 736, 400, 400, "Item").Object;
        item = holder.Item(200, 200, 400);
        item._button.Interactable = true;
        item.canvasGroup.BlocksInput = false;       // "anywhere" is on the item, too

        var text = stage.Layer("Words");
        words = text.Object.Add<CanvasGroup>();
        // The words must not catch taps meant for the area behind them.
        words.BlocksInput = false;
        var pill = text.Image("ui/common/pill", 540, 338, 320, 76);
        rarityTxt = pill.Title("", 160, 36, 280, 50);
        nameTxt = text.Title("", 540, 440, 960, 88);
        // The whole layer of words, so that name and rarity slide in and are hidden as one.
        plate = text.Object;
        var tap = stage.Caption(Texts.Of("tap_to_continue"), 540, 1718, 900, 40).Wide(540, 1652);
        tap.Object.Add(new Breathing());
        tapText = tap.Object;
        skipBtn = this.Button(ButtonKind.Blue, Texts.Of("btn_skip"), 934, 96, 220, 104).Wide(2376, 96, keeps: Edge.Top);
        gamepadDefaultSelectable = tapToContinueBtn;
    }

    /// <summary>The lobby's scene by night, also beside the canvas.</summary>
    internal static void Night(Panel panel)
    {
        if (Canvas.IsWide)      // the city itself is behind
        {
            panel.Cover(0x170d2e, 0.6f);
            return;
        }
        panel.Image("ui/home/background", 540, 960, Canvas.Width, Canvas.Height).Colour(0x8c80a8);
        panel.Cover(0x1b1034, 0.82f);
        panel.Image("ui/common/glow-rays", 540, 470, 2100, 2100).Colour(0x9a84d8, 0.16f);
    }

    /// <summary>
    /// Each crate picture needs a partner with the same name and "_open" at the end.
    /// </summary>
    void SetCrate(string picture)
    {
        closedCrate.Sprite = ArtLibrary.Find(picture);
        openCrate.Sprite = ArtLibrary.Find(picture + "_open");
    }

    /// <summary>
    /// Turns a height of the layout, counted downwards from the top, into a position counted
    /// upwards from the middle: 960 gives 0, 736 gives 224 and 1236 gives -276.
    /// </summary>
    static Vector3 At(float y) => new(0, 960 - y, 0);

    void HideReward()
    {
        // Tweens are cancelled before their images are hidden, or a running one would go on
        // changing them during the next reward. The crate, the burst and the crest's visibility
        // are left to the Play methods that follow.
        Tweens.Cancel(holder);
        Tweens.Cancel(star.Object);
        foreach (var o in (SceneObject[])[holder, plate, tapText])
        {
            o.SetActive(false);
        }
        foreach (var image in (Image[])[rays, beam, glow, star, haze, core, .. rings, .. sparks, .. paper, .. puffs])
        {
            Tweens.Cancel(image.Object);
            image.Hidden();
        }
        dark.Hidden();
        Tweens.Cancel(crest.Object);
    }

    /// <summary>It falls onto the stand, trembles, and its lid jumps at the moment of the reveal.</summary>
    void PlayCrate(int colour)
    {
        closedCrate.Hidden(false);
        openCrate.Hidden();
        burst.Hidden();
        crest.Hidden();
        rays.Object.LocalPosition = At(1180);
        Tweens.Cancel(crate);
        // The same height the fall starts from below: At(1236) plus 500.
        crate.LocalPosition = At(736);
        spot.Colour(0xb9a8e6, 0.55f);
        bool hasLanded = false;
        // t is in seconds, from 0 to Reveal. The crate falls until 0.16, is squashed until 0.24,
        // trembles from 0.2 to 0.42, then stretches and lifts its lid until 0.5. The open crate
        // takes its place at the reveal.
        Tweens.Value(crate, 0, Reveal, Reveal, t =>
        {
            // Each value goes from 0 to 1 in its own span, except squash, which rises and returns:
            // at 0.2 it is 1 and the crate is 1.1 wide and 0.9 high.
            float fall = Math.Clamp(t / 0.16f, 0, 1), squash = t is > 0.16f and < 0.24f ? MathF.Sin((t - 0.16f) / 0.08f * MathF.PI) : 0, stretch = Math.Clamp((t - 0.42f) / 0.08f, 0, 1);
            float light = Math.Clamp((t - 0.2f) / 0.3f, 0, 1);
            // The square makes the fall gather speed: halfway in time the crate is still 375 of
            // its 500 above the stand.
            crate.LocalPosition = At(1236) + new Vector3(0, 500 * (1 - fall * fall), 0);
            crate.LocalScale = new Vector3(1 + 0.1f * squash - 0.05f * stretch, 1 - 0.1f * squash + 0.08f * stretch, 1);
            crate.LocalRotation = t is > 0.2f and < 0.42f ? 3 * MathF.Sin(t * 14 * MathF.Tau) : 0;
            // The lock starts to swing on landing, and the factor with stretch brings it to rest
            // as the lid opens.
            closedCrate["lock"].Turn = t > 0.16f ? 12 * MathF.Sin((t - 0.16f) * 30) * (1 - stretch) : 0;
            closedCrate["lid"].Move = new Vector2(0, 44 * stretch);
            closedCrate["lid"].Turn = 7 * stretch;
            spot.Colour(0xb9a8e6, 0.55f * (1 - 0.7f * stretch));
            beam.Hidden(light <= 0);
            // White at first; the colour of the rarity shows from 0.3 on, shortly before the item
            // does.
            beam.Colour(t < 0.3f ? 0xffffff : colour, 0.6f * light);
            rays.Hidden(stretch <= 0);
            rays.Element.Size = new Vector2(Canvas.IsWide ? WideRays : 1280);
            rays.Colour(colour, (Canvas.IsWide ? WideRaysAlpha : 0.9f) * stretch);
            // This step runs on each update, so the flag keeps the dust to a single cloud.
            if (t >= 0.16f && !hasLanded)
            {
                hasLanded = true;
                Dust();
            }
        }).SetEase(Ease.Linear).SetUnscaled();
    }

    void Dust()
    {
        for (int i = 0; i < puffs.Length; i++)
        {
            var puff = puffs[i];
            // The first two puffs go left, the others right; in each pair one travels 70 and the
            // other 130.
            float side = i < 2 ? -1 : 1, way = i % 2 == 0 ? 70 : 130;
            puff.Hidden(false);
            Tweens.Value(puff.Object, 0, 1, 0.4f, t =>
            {
                // They start 210 from the middle, near the crate's edges, and end at 280 or 340.
                // The nearer one rises twice as high.
                puff.Object.LocalPosition = At(1440) + new Vector3(side * (210 + way * t), 34 * t * (i % 2 == 0 ? 1.6f : 0.8f), 0);
                puff.Object.LocalScale = new Vector3(0.6f + 0.7f * t);
                puff.Alpha = 1 - t * t;
            }).SetUnscaled().OnComplete(() => puff.Hidden());
        }
    }

    /// <summary>
    /// Brings the rarity's index into 0 to 5 for RarityLooks.Frames: index 0 or 1 gives 0, and 6 or
    /// more gives 5.
    /// </summary>
    static int Colour(Rarity rarity) => Math.Clamp(LoadResourcesController.GetIndexRarity((int)rarity), 1, 6) - 1;

    void PlayReward(BaseRewardData reward)
    {
        int colour = reward.isSupper ? 4 : Colour(reward.currentRarity);
        // Row 4 is kept for super rewards, so ordinary ones stop at row 3 even when their colour
        // index is 4 or 5.
        var light = lights[reward.isSupper ? 4 : Math.Min(colour, 3)];
        // Puts right whatever the animation before left behind. PlayCrate, for one, ends with the
        // crate stretched to 0.95 by 1.08.
        closedCrate.Hidden();
        openCrate.Hidden(false);
        crest.Hidden();
        star.Hidden();
        glow.Hidden();
        dark.Hidden();
        burst.Hidden(!reward.isSupper);
        burst.Alpha = 0.85f;
        burst.Object.LocalScale = Vector3.One;
        crate.LocalScale = Vector3.One;
        crate.LocalRotation = 0;
        spot.Colour(0xb9a8e6, 0.16f);

        holder.SetActive(true);
        item.Object.SetActive(true);
        // An ordinary item rises out of the crate; a super one starts where the spark stood and
        // grows on the spot.
        var (from, home) = (At(reward.isSupper ? 736 : 1150), At(736));
        float size = reward.isSupper ? 1.075f : 1;
        holder.LocalPosition = rays.Object.LocalPosition = from;     // a tween moves them from the next frame on
        holder.LocalScale = new Vector3(0.3f * size);
        Tweens.Value(holder, 0, 0.4f, 0.4f, t =>
        {
            float rise = Ease.OutCubic.At(Math.Clamp(t / 0.12f, 0, 1)), settle = Ease.InOutQuad.At(Math.Clamp((t - 0.12f) / 0.28f, 0, 1));
            holder.LocalPosition = rays.Object.LocalPosition = Vector3.Lerp(from, home, rise);
            // The scale goes from 0.3 to 1.25 in the first 0.12 seconds and settles at 1 by 0.4,
            // all times size.
            holder.LocalScale = new Vector3(size * (0.3f + 0.95f * rise - 0.25f * settle));
            item.bg.Flash = t < 0.08f ? 0.34f : 0;
        }).SetEase(Ease.Linear).SetUnscaled();

        var shine = Colors.Rgb(RarityLooks.Frames[colour]);
        rays.Element.Size = new Vector2(Canvas.IsWide ? WideRays : light.Rays);
        // In a wide window the size no longer tells the rarities apart, so the strength still
        // does: 0.45 becomes about 0.24, 0.95 about 0.5.
        Fade(rays, shine, Canvas.IsWide ? WideRaysAlpha * light.Alpha : light.Alpha, 0.1f);
        if (Canvas.IsWide)
        {
            // The core parts the item from the light of the same colour.
            Fade(haze, shine, 0.62f, 0.1f);
            Fade(core, Color.Lerp(shine, Color.White, 0.65f), 1, 0.12f);
        }
        Fade(beam, shine, reward.isSupper ? 0.5f : 0.9f, 0.1f);
        for (int i = 0; i < light.Rings; i++)
        {
            Spread(rings[i], RarityLooks.Frames[colour], 0.1f * i);
        }
        for (int i = 0; i < light.Sparks; i++)
        {
            // Every third spark is white, the rest have the colour of the rarity.
            Fling(sparks[i], i % 3 == 0 ? 0xffffff : RarityLooks.Frames[colour], 736);
        }
        for (int i = 0; i < light.Paper; i++)
        {
            Throw(paper[i], 736);
        }

        plate.SetActive(true);
        // The tween below waits 0.12 seconds, and without this the words would stand at full
        // strength meanwhile.
        words.Alpha = 0;
        Tweens.Value(plate, 0, 1, 0.15f, t =>
        {
            words.Alpha = t;
            plate.LocalPosition = new Vector3(0, -30 * (1 - t), 0);
        }).SetDelay(0.12f).SetUnscaled();
        // The item may have been put away within this time, and then the hint must stay hidden.
        Tweens.Call(0.35f, () => tapText.SetActive(holder.ActiveSelf), Object).SetUnscaled();
    }

    /// <summary>What shines already goes on from there: from nothing, all would be dark for a moment.</summary>
    static void Fade(Image image, Color color, float to, float seconds)
    {
        float from = image.Object.ActiveSelf ? image.Alpha : 0;
        image.Hidden(false).Color = color.WithAlpha(from);
        Tweens.Value(image.Object, from, to, seconds, alpha => image.Alpha = alpha).SetUnscaled();
    }

    static void Spread(Image ring, int colour, float delay)
    {
        // Keeps a delayed ring invisible until its tween begins.
        ring.Alpha = 0;
        ring.Hidden(false);
        Tweens.Value(ring.Object, 0, 1, 0.35f, t =>
        {
            // Grows from 180 to 900 while it fades out.
            ring.Element.Size = new Vector2(180 + 720 * t);
            ring.Colour(colour, 1 - t * t);
        }).SetEase(Ease.OutQuad).SetDelay(delay).SetUnscaled();
    }

    /// <summary>Sparks stand a while where they flew to, and twinkle out.</summary>
    static void Fling(Image spark, int colour, float y)
    {
        var (sin, cos) = MathF.SinCos(Rng.Range(0f, MathF.Tau));
        float way = Rng.Range(300f, 600f), size = Rng.Range(0.4f, 1.3f);
        spark.Hidden(false);
        spark.Colour(colour);
        Tweens.Value(spark.Object, 0, 1, Rng.Range(0.7f, 1.5f), t =>
        {
            float far = Ease.OutCubic.At(t);
            // Flies out quickly and slows down, sinking 60 by the end. The scale below shrinks to
            // nothing, so hiding it afterwards is not noticed.
            spark.Object.LocalPosition = At(y) + new Vector3(cos * way * far * Reach, sin * way * far - 60 * t * t, 0);
            spark.Object.LocalScale = new Vector3(size * (1 - t * t));
        }).SetEase(Ease.Linear).SetUnscaled().OnComplete(() => spark.Hidden());
    }

    static void Throw(Image piece, float y)
    {
        float side = Rng.Range(-460f, 460f), up = Rng.Range(260f, 620f), spin = Rng.Range(-500f, 500f);
        piece.Hidden(false);
        Tweens.Value(piece.Object, 0, 1, Rng.Range(1.1f, 1.7f), t =>
        {
            // Up first, then down: whatever up is, the piece ends 500 below its start. With up at
            // 500 it peaks at about 281 when t is 0.375.
            piece.Object.LocalPosition = At(y) + new Vector3(side * Reach * Ease.OutQuad.At(t), up * 3 * t - (up * 3 + 500) * t * t, 0);
            piece.Object.LocalRotation = spin * t;
            // The height passes through zero and turns negative, which looks like paper tumbling.
            // Adding side keeps the pieces out of step.
            piece.Object.LocalScale = new Vector3(1, MathF.Cos(t * 14 + side), 1);
            // Fully visible until t is 0.75, then it fades to the end.
            piece.Alpha = Math.Min(1, 4 * (1 - t));
        }).SetEase(Ease.Linear).SetUnscaled().OnComplete(() => piece.Hidden());
    }

    /// <summary>Something super: its crest rises out of the crate before it, and shrinks to the spark that it comes out of.</summary>
    void PlayEntrance()
    {
        HideReward();
        PlayCrate(Pink);
        // After HideReward, which has just hidden it.
        dark.Hidden(false);
        // Set here because OnLoadData, which also sets it, does not run until the entrance is
        // over. A tap in between would otherwise start the next item.
        isOpening = true;
        var badge = crest.Object;
        Tweens.Cancel(badge);
        bool isOut = false;
        Tweens.Value(badge, 0, Entrance, Entrance, t =>
        {
            // The crest rises from 0.55 to 0.9 seconds and shrinks from 2.6 to 3. OutBack
            // overshoots 1, which is why the burst clamps rise again below.
            float rise = Ease.OutBack.At(Math.Clamp((t - Reveal) / 0.35f, 0, 1)), end = Ease.InQuad.At(Math.Clamp((t - 2.6f) / 0.4f, 0, 1));
            badge.LocalPosition = Vector3.Lerp(At(1200), At(700), rise) - new Vector3(0, 36 * end, 0);
            // Ends at about a tenth of its size, small enough for PlaySpark's star to take over.
            badge.LocalScale = new Vector3((0.2f + 0.95f * rise) * (1 + 0.03f * MathF.Sin(t * 5)) * (1 - 0.9f * end));
            crest["flames"].Scale = new Vector2(1, 1 + 0.08f * MathF.Sin(t * 23));
            crest["crown"].Move = new Vector2(0, 6 * MathF.Abs(MathF.Sin(t * 2.5f)));
            burst.Object.LocalScale = new Vector3(0.3f + 0.7f * Math.Clamp(rise, 0, 1));
            // Gone by 2.9, before the crest itself has vanished.
            burst.Alpha = 1 - Math.Clamp((t - 2.75f) / 0.15f, 0, 1);
            // Runs once, when the crate's own animation is due to end: the open crate replaces the
            // closed one, and its rays give way to the burst.
            if (t >= Reveal && !isOut)
            {
                isOut = true;
                closedCrate.Hidden();
                openCrate.Hidden(false);
                (crate.LocalScale, crate.LocalRotation) = (Vector3.One, 0);
                rays.Hidden();
                dark.Hidden();
                crest.Hidden(false);
                burst.Hidden(false);
                AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
                Spread(rings[0], 0xffe27a, 0.1f);
                Spread(rings[1], 0xffffff, 0.22f);
                sparks.ForEach(spark => Fling(spark, Rng.Range(0, 2) == 0 ? 0xffe27a : 0xffffff, 700));
                paper.ForEach(piece => Throw(piece, 760));
            }
        }).SetEase(Ease.Linear);
    }

    /// <summary>What the crest has shrunk to draws light out of the crate until it bursts.</summary>
    void PlaySpark()
    {
        crest.Hidden();
        burst.Hidden();
        closedCrate.Hidden();
        openCrate.Hidden(false);
        beam.Hidden(false);
        dark.Hidden(false);
        star.Hidden(false);
        glow.Hidden(false);
        // Number of sparks already sent on their way during this call.
        int next = 0;
        Tweens.Value(star.Object, 0, 1, Reveal, t =>
        {
            beam.Colour(0xffe27a, 0.3f + 0.6f * t);
            star.Object.LocalRotation = 200 * t * t;
            star.Object.LocalScale = new Vector3(1 + 0.25f * MathF.Sin(t * 26) + 1.6f * t * t);
            // Two pulses in the time given: each shrinks the ring from 620 towards 140 while the
            // next line brightens it, as if light were drawn in.
            glow.Element.Size = new Vector2(620 - 480 * (t * 2 % 1));
            glow.Colour(0xffe27a, t * 2 % 1 * 0.9f);
            // The factor 1.3 has all of them started by t of about 0.77. A loop, because one slow
            // frame may have several due.
            while (next < sparks.Count && next < t * sparks.Count * 1.3f)
            {
                Draw(sparks[next++]);
            }
        }).SetEase(Ease.Linear).SetUnscaled();

        static void Draw(Image spark)
        {
            var (sin, cos) = MathF.SinCos(Rng.Range(0f, MathF.Tau));
            // A random point on a circle of 460 around the star, from which the spark flies
            // inwards.
            var from = At(736) + new Vector3(cos * 460, sin * 460, 0);
            spark.Hidden(false);
            spark.Colour(0xffe27a);
            Tweens.Cancel(spark.Object);
            Tweens.Value(spark.Object, 0, 1, 0.22f, t =>
            {
                spark.Object.LocalPosition = Vector3.Lerp(from, At(736), t);
                spark.Object.LocalScale = new Vector3(0.9f - 0.5f * t);
            }).SetEase(Ease.InQuad).SetUnscaled().OnComplete(() => spark.Hidden());
        }
    }
}

public sealed partial class ShopPackReceivedPanel : ILayout, IWide
{
    /// <summary>
    /// Runs parallel to _items: Build adds one light with each cell, and Light relies on the same
    /// index.
    /// </summary>
    readonly List<Image> lights = [];

    /// <summary>The best of them shine.</summary>
    void Light(int cell, BaseRewardData? reward)
    {
        bool isSuper = reward?.isSupper == true;
        // A null reward is neither super nor of high rarity, so passing null turns the light off.
        lights[cell].Hidden(!isSuper && reward?.currentRarity is not >= Rarity.Excellent);
        lights[cell].Colour(isSuper ? 0xffc94d : 0xb83ee0, isSuper ? 0.95f : 0.6f);
    }

    void ILayout.Build()
    {
        ShopOpenPackPanel.Night(this);
        if (Canvas.IsWide)
        {
            this.Image("ui/common/glow", 1280, 700, 3000, 2000).Colour(0xff9a3a, 0.45f);
        }
        this.Image(Canvas.IsWide ? "ui/common/rays" : "ui/common/glow-rays", 540, 1000, 1900, 1900).Wide(1280, 700, 4000, 4000)
            .Colour(0xffb53e, Canvas.IsWide ? 0.22f : 0.3f).Object.Add(new Turning { speed = 6 });
        var box = this.Frame(540, 1009, 1032, 886).Wide(1280, 664, 1560, 760);
        var behind = box.Layer("Lights");
        // Ten cells either way: two rows of five, or three, four and three.
        int[] rows = Canvas.IsWide ? [5, 5] : [3, 4, 3];
        var (step, first, cell, shine) = Canvas.IsWide ? (new Vector2(296), 242, 256, 540) : (new Vector2(250, 254), 190, 226, 460);
        for (int row = 0; row < rows.Length; row++)
        {
            for (int i = 0; i < rows[row]; i++)
            {
                // Centres each row on the frame: three cells stand at -250, 0 and 250 from its
                // middle, four at -375, -125, 125 and 375.
                float x = box.Element.Width / 2 + step.X * (i - (rows[row] - 1) / 2f), y = first + step.Y * row;
                var light = behind.Image("ui/shop/open-rays", x, y, shine, shine).Hidden();
                light.Object.Add(new Turning { speed = 14 });
                lights.Add(light);
                _items.Add(box.Item(x, y, cell));
            }
        }
        this.Ribbon(Texts.Of("shop_received"), 540, 436, 860, 62).Object.Parent!.Get<Element>()!.Wide(1280, 292);
        closeBtn = this.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 1632, 560, 172).Wide(1280, 1194);
        gamepadDefaultSelectable = closeBtn;
    }
}
