/*
 * Plays a boss's death as a timeline on one clock, `time`, which is below zero while nothing runs.
 * OnCreated builds the pictures under one hidden stage, and each death uses them again. Begin
 * takes over the fallen figure, sets the stage on his place and starts the clock at 0; FrameTick
 * then moves it on until End hides stage and figure. Single events fire when the clock crosses
 * their moment, while Reel, Shine and Crown work out their pose from the clock alone. Only the
 * coins carry speed and place from frame to frame.
 */
namespace AshBastion.Game;

/// <summary>
/// A boss's death, made for the eyes: the rules count him dead at once, and what reels, bursts and leaves its crown is only
/// his picture. The last boss of a stage dies slowly, and rains coins. In real seconds from the last hit.
/// </summary>
public sealed class BossDeath : Component
{
    /// <summary>
    /// SlowMotion is a factor of speed, the others are seconds on the clock.
    /// </summary>
    const float SlowMotion = 0.2f, SlowUntil = 0.7f, Reels = 0.35f, White = 0.08f;
    /// <summary>
    /// Gone comes 0.06 s after Large, so the body vanishes when the large burst already burns over
    /// it.
    /// </summary>
    const float Large = 2.1f, Gone = 2.16f, CrownLands = 2.8f;
    /// <summary>
    /// The last of 120 coins sets out at 3.3 + 119 * 0.008 = 4.25 s and arrives at 4.70, just
    /// before Ends. More coins or a longer FetchTime need a later Ends.
    /// </summary>
    const float Thrown = 2.2f, Fetched = 3.3f, FetchTime = 0.45f, Ends = 4.8f;
    const float Gravity = 2600 / 64f;
    const int Coins = 120;

    /// <summary>When it bursts where, in parts of his picture, and how large, in pixels of the canvas.</summary>
    static readonly (float At, Vector2 Place, float Size)[] bursts =
    [
        (0.7f, new(-0.2f, 0.14f), 300), (1.05f, new(0.17f, -0.18f), 260), (1.4f, new(0.04f, 0.27f), 330), (1.75f, new(0, 0), 390),
    ];

    /// <summary>What a boss may leave lying: the first that he wears.</summary>
    static readonly string[] crowns = ["crown", "hat", "bow", "lure", "flag", "king", "sceptre", "magnet", "lid", "hive", "knocker", "egg", "axe", "ball", "pole", "stool"];

    /// <summary>
    /// Places are relative to the stage. It is a struct in an array, so code that changes its
    /// values must take it by ref.
    /// </summary>
    struct Coin
    {
        public SpriteRenderer Picture;
        public Vector2 From, Speed, At;
        public float Ground;
        public bool Bounced;
    }

    /// <summary>Each of the small bursts sounds higher than the one before, and the large one deep.</summary>
    static readonly float[] tones = [0.8f, 0.95f, 1.13f, 1.35f];

    public static BossDeath? Instance { get; private set; }

    /// <summary>
    /// A static constructor runs once, so the handler is added once however many scenes are played.
    /// </summary>
    static BossDeath() => World.SceneEnded += () => Instance = null;

    readonly Coin[] coins = new Coin[Coins];
    /// <summary>
    /// First the small bursts by their index in `bursts`, then the large one at bursts.Length, then
    /// four around it: nine in all.
    /// </summary>
    readonly SceneObject[] fires = new SceneObject[bursts.Length + 5];
    readonly SpriteRenderer[] cracks = new SpriteRenderer[3];
    SceneObject stage = null!, hit = null!;
    SpriteRenderer dusk = null!, rays = null!, glow = null!, wave = null!, blast = null!;
    FigureRenderer? boss;
    Vector2 size;
    string? crown;
    /// <summary>
    /// -1 is idle, exactly 0 is begun but not yet ticked, and above 0 is running.
    /// </summary>
    float time = -1;
    /// <summary>
    /// Read in the first tick and not in Begin, so an end of the game declared between the two
    /// still counts.
    /// </summary>
    bool isLast;

    /// <summary>Where he fell, while there is still something to be seen of it.</summary>
    public Vector2? Place => time >= 0 ? stage.Position2 : null;

    /// <summary>Seconds until his crown lies on the ground. Before that no screen covers him.</summary>
    public float Left => time >= 0 ? MathF.Max(0, CrownLands - time) : 0;

    /// <summary>The stage is won, whatever still touches the gunner.</summary>
    public bool IsTriumph => time >= 0 && isLast;

    static GameController? Game => GameController.instance.OrNone();

    public override void OnCreated()
    {
        Instance = this;
        stage = new SceneObject("Boss death", active: false);
        dusk = Picture("world/common/outside-dark", DrawLayer.Figure + 1, 0);
        rays = Picture("effects/boss-light", DrawLayer.Figure + 1, -1);
        glow = Picture("effects/boss-light", DrawLayer.Figure + 3, 0);
        blast = Picture("world/common/outside-fire#light", DrawLayer.Figure + 3, 0);
        wave = Picture("effects/shock-ring", DrawLayer.Decal + 8, 0);
        for (int i = 0; i < cracks.Length; i++)
        {
            cracks[i] = Picture("world/common/decal-embers", DrawLayer.Figure + 3, -1);
        }
        hit = Burst("effects/hit", 330, 0.06f);
        for (int i = 0; i < fires.Length; i++)
        {
            // Index 4 is the large burst with 860 pixels, and 5 to 8 are its companions with 430.
            fires[i] = Burst("effects/explosion", i < bursts.Length ? bursts[i].Size : i == bursts.Length ? 860 : 430, 0.5f);
        }
        string[] kinds = ["Currency/0", "Currency/1", "pickups/xp_blue"];
        for (int i = 0; i < Coins; i++)
        {
            // Of every twenty coins 14 are of the first kind, 3 of the second and 3 of the third:
            // 84, 18 and 18 of the 120.
            coins[i].Picture = Picture(kinds[i % 20 < 14 ? 0 : i % 20 < 17 ? 1 : 2], DrawLayer.Figure + 4, 0);
            // 56 to 96 pixels, scattered without chance: coin 1 gets 56 + 17 = 73, coin 3 gets 56
            // + 51 % 41 = 66.
            coins[i].Picture.Size = new Vector2((56 + i * 17 % 41) / 64f);
        }

        // Everything hangs on the stage, so moving or hiding the stage does it for all pictures at
        // once. They start transparent and get their colour from the clock.
        SpriteRenderer Picture(string path, int order, float depth) =>
            new SceneObject(path, stage) { LocalPosition = new Vector3(0, 0, depth) }.Add(new SpriteRenderer(path, order) { Color = Color.Transparent });

        SceneObject Burst(string path, float pixels, float seconds)
        {
            var o = new SceneObject("Burst", stage, active: false);
            var picture = Pop.Make(o, path, new Pop { seconds = seconds, from = 0.35f, to = 1, fadeAfter = 0.55f }, DrawLayer.Figure + 5).Get<SpriteRenderer>()!;
            picture.Size = new Vector2(pixels / 64);
            return o;
        }
    }

    /// <summary>The battle is over, or the next floor begins.</summary>
    public void End()
    {
        // Calling it while idle does nothing, so callers need not ask first.
        if (time >= 0)
        {
            time = -1;
            stage.SetActive(false);
            boss.OrNone()?.Object.Parent?.SetActive(false);
        }
    }

    /// <param name="picture">The figure that he leaves behind.</param>
    public void Begin(FigureRenderer picture)
    {
        // Must come before `boss` is replaced, or the figure of a death still running would never
        // be put away.
        End();
        boss = picture;
        // Between dusk and rays on +1 and glow, cracks and blast on +3.
        boss.Order = DrawLayer.Figure + 2;
        boss.Sprite = boss.Sprite; // whole again, should it have died before
        (boss.Color, boss.Shadow) = (Color.White, true);
        boss.Lean = 0;
        // The scale may be negative when he is mirrored, hence Abs. Without a sprite he counts as
        // 8 by 8.
        size = (boss.Sprite?.WorldSize ?? new Vector2(8)) * Math.Abs(boss.Object.WorldScale.X);
        // The order of `crowns` decides when he wears several. With none it is null, and at Gone
        // no layer stays visible.
        crown = Array.Find(crowns, id => boss.Sprite?.Layer(id) is not null);
        time = 0;
        stage.Position2 = boss.Object.Position2;
        stage.SetActive(true);
        // Fire switches these on and End hides only the stage, so they are put out here before
        // their next use.
        foreach (var fire in fires)
        {
            fire.SetActive(false);
        }
        // The loop variable is a copy of the struct, but its Picture is the same renderer, so the
        // colour arrives.
        foreach (var coin in coins)
        {
            coin.Picture.Color = Color.Transparent;
        }
    }

    public override void FrameTick()
    {
        if (time < 0 || boss.OrNone() is not { } figure)
        {
            return;
        }
        if (time == 0)
        {
            isLast = Game?.endGame == true;
            LastHit(figure);
        }
        else if (PauseController.isPaused && Game?.CurrentState is not PlayerSurvivedState)
        {
            return; // nobody sees him behind a menu; the end of a won run stops the time under his last coins
        }
        float before = time;
        time += Time.Played; // with the battle, which drops late time
        if (isLast && Passed(SlowUntil))
        {
            PauseController.SharedInstance.OrNone()?.SetSpeed(1);
        }
        // Repeated in every running frame, so that circles and explosions appearing later in the
        // death go too.
        if (isLast)
        {
            // What he had begun to throw is not worth dying for any more.
            Arena.Pool?.DeActiveAllPoolObject("redCircle");
            Arena.Pool?.DeActiveAllPoolObject("explosion");
        }
        Reel(figure);
        Shine();
        for (int i = 0; i < bursts.Length; i++)
        {
            if (Passed(bursts[i].At))
            {
                Fire(i, bursts[i].Place * size, SoundName.Rocket_Explode, tones[i]);
                CameraShaker.Instance.ShortShake2D(0.1f, 0.15f, 25, 4);
                // 15 percent more ember colour with each burst, up to 60 percent at the fourth.
                figure.Color = Color.Lerp(Color.White, new Color(0xff, 0x7a, 0x3a), 0.15f * (i + 1));
            }
        }
        if (Passed(Large))
        {
            Fire(bursts.Length, Vector2.Zero, SoundName.Bomb_Explode);
            for (int i = 1; i < 5; i++)
            {
                // At 45, 135, 225 and 315 degrees, and silent, because the large burst already
                // sounds.
                Fire(bursts.Length + i, Vec.FromAngle(i * 90 - 45) * size * 0.34f, SoundName.None);
            }
            CameraShaker.Instance.Explosion2D(0.31f, 0.5f, 0.5f);
        }
        if (Passed(Gone))
        {
            // The figure itself stays until End, since the crown is one of its layers and is moved
            // through it.
            foreach (var layer in figure.Sprite?.Layers ?? [])
            {
                figure.Part(layer.Id).Visible = layer.Id == crown;
            }
            figure.Shadow = false;
            // Takes back the tint of the bursts, which would otherwise colour the crown.
            figure.Color = Color.White;
        }
        Crown(figure);
        if (isLast)
        {
            Rain(before);
        }
        // Even the shorter death outlasts the crown's bounces, which end at 2.8 + 0.4 = 3.2 s.
        if (time >= (isLast ? Ends : Fetched))
        {
            End();
        }

        // Open below and closed above, so each moment passes in one frame only, and a long frame
        // skips none: from 0.69 to 0.71 passes 0.7, and the next frame, from 0.71, does not.
        bool Passed(float moment) => before < moment && time >= moment;
    }

    void LastHit(FigureRenderer figure)
    {
        hit.SetActive(true);
        PlayerController.ClearEnemyShots();
        if (!isLast)
        {
            return;
        }
        PauseController.SharedInstance.OrNone()?.SetSpeed(SlowMotion);
        CameraMap.instance.OrNone()?.Approach(figure.Object.Position2, 1.12f, Reels, 0.85f);
        if (Game?.hud is { } hud)
        {
            // Unscaled, so that the slow motion just set does not stretch the fade.
            Tweens.Value(hud.Object, 1, 0, 0.2f, a => hud.canvasGroup.Alpha = a).SetUnscaled();
        }
    }

    void Fire(int number, Vector2 at, SoundName sound, float pitch = 1)
    {
        fires[number].LocalPosition = new Vector3(at, 0);
        fires[number].SetActive(true);
        AudioManager.Instance.PlaySound(sound, pitch: pitch);
    }

    void Reel(FigureRenderer figure)
    {
        // OutBack shoots a little past 1 before it settles, so he sways too far and comes back,
        // then holds the pose.
        float t = Ease.OutBack.At(Math.Min(1, time / Reels)), jerk = 0;
        for (int i = 0; i < bursts.Length; i++)
        {
            float since = time - bursts[i].At;
            // Each burst kicks him by 7, to alternating sides, fading over 0.2 s. At 0.1 s after
            // the second it is -3.5, so he leans 9 - 3.5 = 5.5.
            jerk += since is > 0 and < 0.2f ? (i % 2 == 0 ? 7 : -7) * (1 - since / 0.2f) : 0;
        }
        figure.Flash = time < White ? CameraShaker.Glare : 0;
        figure.Lean = time < Gone ? 9 * t + jerk : 0;
        if (time < Gone)
        {
            figure.Part("arm-front").Angle = -58 * t;
            figure.Part("arm-back").Angle = 52 * t;
            figure.Part("head").Angle = 14 * t;
        }
    }

    /// <summary>Light breaks out of him, the world around goes dark, and at the end everything is bright for a moment.</summary>
    void Shine()
    {
        // `open` grows from 0.2 to 0.7 s, and `still` falls from 1 to 0 between 2.1 and 2.35 s.
        float open = Math.Clamp((time - 0.2f) / 0.5f, 0, 1), still = 1 - Math.Clamp((time - Large) / 0.25f, 0, 1);
        // Dark within 0.1 s, and light again between 2.2 and 2.7 s, while the coins fly.
        float night = Math.Min(1, time / 0.1f) * (1 - Math.Clamp((time - Thrown) / 0.5f, 0, 1));
        if (Camera.Main is { } camera)
        {
            (dusk.Size, dusk.Object.Position2) = (camera.VisibleSize * 1.2f, camera.Position2);
        }
        dusk.Color = Color.White.WithAlpha((isLast ? 0.42f : 0.2f) * night);
        rays.Size = new Vector2(1300 / 64f * open);
        rays.Color = Color.White.WithAlpha(open * still);
        rays.Object.LocalRotation = glow.Object.LocalRotation = time * 20;
        glow.Size = new Vector2(430 / 64f * open);
        glow.Color = Color.White.WithAlpha(0.8f * open * still);
        for (int i = 0; i < cracks.Length; i++)
        {
            // Two low at the sides and one higher in the middle; they open one after another at
            // 0.2, 0.37 and 0.54 s.
            cracks[i].Object.LocalPosition = new Vector3((i - 1) * 0.14f * size.X, (i % 2 * 0.24f - 0.1f) * size.Y, -1);
            cracks[i].Color = Color.White.WithAlpha(time > 0.2f + 0.17f * i && time < Gone ? 1 : 0);
        }
        // Negative until the large burst, hence the tests and the clamp below.
        float since = time - Large;
        blast.Size = new Vector2(900 / 64f * 2);
        blast.Color = new Color(0xff, 0xf6, 0xd0).WithAlpha(since > 0 ? 0.6f * Math.Max(0, 1 - since / 0.5f) : 0);
        float wide = 1500 / 64f * Ease.OutCubic.At(Math.Clamp(since / 0.5f, 0, 1));
        wave.Size = new Vector2(wide, wide * 9 / 16);
        wave.Color = Color.White.WithAlpha(since > 0 ? Math.Max(0, 1 - since / 0.5f) : 0);
        wave.Object.LocalPosition = new Vector3(0, -0.35f * size.Y, 0);
    }

    /// <summary>It flies up, turning, falls on his place and bounces twice.</summary>
    void Crown(FigureRenderer figure)
    {
        if (crown is null || time < Gone || figure.Sprite is not { } sprite || sprite.Layer(crown) is not { } layer)
        {
            return;
        }
        // Counted from Large, so at Gone t is already 0.09 and the crown is on its way up. Offsets
        // are in the figure's own measure, so heights are divided by its scale, which is kept from
        // nearing zero.
        float t = (time - Large) / (CrownLands - Large), scale = Math.Max(0.1f, Math.Abs(figure.Object.WorldScale.X));
        // `lies` is the offset at rest, from the layer's pivot to the sprite's base line.
        float lies = -(sprite.BaseLine - layer.Pivot.Y) / Sprite.UnitsPerWorld, up;
        if (t < 1)
        {
            // 4t(1 - t) is 0 at both ends and 1 in the middle, so the peak is about 700 pixels. At
            // t = 1 only `lies` is left, where the bounces take over without a jump.
            up = 700 / 64f / scale * 4 * t * (1 - t) + lies * t * t;
        }
        else
        {
            // The first bounce lasts 0.25 s and rises 60 pixels, the second 0.15 s and 20. At
            // 0.325 s hop is 0.075 / 0.15 = 0.5, the top of the second.
            float after = time - CrownLands, hop = after < 0.25f ? after / 0.25f : (after - 0.25f) / 0.15f;
            up = lies + (after < 0.4f ? (after < 0.25f ? 60 : 20) / 64f / scale * 4 * hop * (1 - hop) : 0);
        }
        figure.Part(crown).Offset = new Vector2(0, up);
        figure.Part(crown).Angle = 360 * Math.Min(1, t);
    }

    /// <summary>
    /// From 0 up to but not including 1, and the same number gives the same value each time.
    /// </summary>
    static float Noise(int number) => MathF.Abs(MathF.Sin(number * 12.9898f) * 43758.547f) % 1;

    /// <summary>Only to be seen: what he really leaves lies there as ever.</summary>
    void Rain(float before)
    {
        if (time < Thrown)
        {
            return;
        }
        if (before < Thrown)
        {
            for (int i = 0; i < Coins; i++)
            {
                ref var coin = ref coins[i];
                // By their numbers: the battle's own chance is left alone.
                float a = Noise(i), b = Noise(i + 500), c = Noise(i + 1000);
                // The speed that just reaches a height of 300 to 600 pixels. For 300 it is about
                // 19.5, and the coin is back at its starting height after 0.96 s.
                float up = MathF.Sqrt(2 * Gravity * (300 + 300 * a) / 64), flight = 2 * up / Gravity;
                coin.At = Vector2.Zero;
                // Divided by the flight time, so b sets how far it gets, up to 500 pixels,
                // whatever its height. Even coins go right, odd ones left.
                coin.Speed = new Vector2((i % 2 == 0 ? 1 : -1) * 500 * b / 64 / flight, up);
                // Up to 2 units above or below the line of his feet, so the coins don't lie in one
                // row.
                coin.Ground = -0.36f * size.Y + 4 * (c - 0.5f);
                coin.Bounced = false;
            }
        }
        if (before < Fetched && time >= Fetched)
        {
            CameraMap.instance.OrNone()?.Approach(default, 1, 0.6f);
            Arena.Play(SoundName.Currency_Gold);
            Arena.Player?.Get<GunnerLook>()?.RaiseGun(1);
        }
        float step = time - before;
        // Relative to the stage, like the coins, and asked anew each frame so they follow a moving
        // gunner. Without one they return to the boss's place.
        var hero = (Arena.Player?.Position2 ?? stage.Position2) - stage.Position2;
        for (int i = 0; i < Coins; i++)
        {
            ref var coin = ref coins[i];
            // Below 0 until this coin's turn, 0.008 s after the one before; 1 when it arrives.
            float fetched = (time - Fetched - i * 0.008f) / FetchTime;
            if (fetched < 0)
            {
                coin.Speed.Y -= Gravity * step;
                coin.At += coin.Speed * step;
                // Only when falling, or a coin whose ground lies above its start would be caught
                // on its way up.
                if (coin.At.Y < coin.Ground && coin.Speed.Y < 0)
                {
                    coin.At.Y = coin.Ground;
                    // The first landing turns a fall of 20 into a rise of 6; the second stops it.
                    // Gravity still pulls afterwards, and each frame sets it back on its ground.
                    coin.Speed = coin.Bounced ? Vector2.Zero : new Vector2(coin.Speed.X * 0.4f, -0.3f * coin.Speed.Y);
                    coin.Bounced = true;
                }
                // Kept up to date until the fetching starts, so the flight to the gunner begins
                // exactly where the coin is.
                coin.From = coin.At;
            }
            else
            {
                float t = Ease.InCubic.At(Math.Min(1, fetched));
                // The added arc is 0 at both ends and 0.75 high in the middle, so it shifts
                // neither start nor arrival.
                coin.At = Vector2.Lerp(coin.From, hero, t) + new Vector2(0, 3 * t * (1 - t));
            }
            coin.Picture.Object.LocalPosition = new Vector3(coin.At, 0);
            coin.Picture.Color = fetched < 1 ? Color.White : Color.Transparent;
        }
    }
}
