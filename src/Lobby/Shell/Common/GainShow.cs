namespace AshBastion.Game;

/// <summary>
/// What is seen when something of the player's gets better: the price flies to it, it bursts with light, and the total runs
/// up. One of them serves a screen; places are in the world, sizes in the screen's units. It never stops a click.
/// </summary>
public sealed class GainShow : Component
{
    const int MostSparks = 28, MostFlyers = 8, MostSteps = 5;
    const float HitSize = 400, RingSize = 900, RaysSize = 1000, SparkSize = 64;     // at scale 1
    const int Light = 0xffe27a, Warm = 0xffd27a;

    readonly Image[] sparks = new Image[MostSparks], flyers = new Image[MostFlyers];
    Image hit = null!, ring = null!, rays = null!;
    SceneObject line = null!;
    CanvasGroup lineGroup = null!;
    Image icon = null!;
    Label before = null!, after = null!;

    /// <param name="total">Where the line with the total stands, if the screen shows one.</param>
    public static GainShow Make(EngineObject parent, Vector2 total = default)
    {
        var layer = parent.Layer("Gains");
        layer.Object.Add(new CanvasGroup { BlocksInput = false });
        var show = new GainShow
        {
            rays = layer.Image("ui/shop/open-rays", 0, 0, RaysSize, RaysSize).Hidden(),
            ring = layer.Image("ui/shop/open-ring", 0, 0, RingSize, RingSize).Hidden(),
            hit = layer.Image("effects/hit", 0, 0, HitSize, HitSize).Hidden(),
        };
        for (int i = 0; i < MostSparks; i++)
        {
            show.sparks[i] = layer.Image("ui/shop/open-spark", 0, 0, SparkSize, SparkSize).Hidden();
        }
        for (int i = 0; i < MostFlyers; i++)
        {
            show.flyers[i] = layer.Image(null, 0, 0, 70, 70).Hidden();
            show.flyers[i].KeepsProportions = true;
        }
        var inset = layer.Inset(total.X, total.Y, 640, 108);
        show.line = inset.Object;
        show.lineGroup = inset.Object.Add(new CanvasGroup());
        show.icon = inset.Image(null, 84, 52, 72, 72);
        show.icon.KeepsProportions = true;
        show.before = inset.Title("", 230, 52, 190, 44).Colour(0xcfc4ea).Right();
        inset.Image("ui/common/arrow-right", 364, 52, 36, 36);
        show.after = inset.Title("", 500, 52, 200, 60).Colour(Kit.GoodText).Left();
        inset.Hidden();
        return layer.Object.Add(show);
    }

    /// <summary>Whoever wants to see little movement keeps colours, numbers and sounds.</summary>
    static bool Moves => CameraShaker.IsOn;

    /// <summary>Nothing of the last one is left when the next begins.</summary>
    public void Stop()
    {
        foreach (var image in sparks.Concat(flyers).Append(hit).Append(ring).Append(rays))
        {
            Tweens.Cancel(image.Object);
            image.Hidden();
        }
        Tweens.Cancel(line);
        line.SetActive(false);
    }

    public override void OnDeactivated() => Stop();

    Vector3 Local(Vector2 world) => new(Object.InverseTransformPoint(world), 0);

    static void Run(Image image, float delay, float seconds, Action<float> show)
    {
        var o = image.Object;
        Tweens.Cancel(o);
        o.SetActive(true);
        image.Alpha = 0;
        Tweens.Value(o, 0, 1, seconds, show).SetEase(Ease.Linear).SetDelay(delay).SetUnscaled().OnComplete(() => o.SetActive(false));
    }

    /// <summary>Sends pictures one after the other; each takes the given time.</summary>
    /// <param name="first">Which of the pictures begins: two prices fly at once.</param>
    public void Fly(Sprite? picture, Vector2 from, Vector2 to, int count, float seconds, int first = 0)
    {
        const float Apart = 0.02f;
        for (int i = first; Moves && i < Math.Min(first + count, MostFlyers); i++)
        {
            var image = flyers[i];
            image.Sprite = picture;
            Vector3 start = Local(from), end = Local(to);
            float bend = ((i - first) * 37 % 5 - 2) * 40;
            Run(image, Apart * (i - first), seconds, t =>
            {
                image.Alpha = 1;
                image.Object.LocalPosition = Vector3.Lerp(start, end, t * t) + new Vector3(bend, 60, 0) * (4 * t * (1 - t));
                image.Object.LocalRotation = 200 * t;
            });
        }
    }

    /// <param name="size">Width of the thing that bursts; the light is measured by it.</param>
    /// <param name="strikes">Begins with the flash of a blow.</param>
    /// <param name="shines">With rays. They lie over the thing itself.</param>
    public void Burst(Vector2 at, float size, float delay = 0, int count = 14, float reach = 1, bool strikes = false, bool shines = true, Color? colour = null)
    {
        if (!Moves)
        {
            return;
        }
        var place = Local(at);
        var (light, warm) = (colour ?? Colors.Rgb(Light), colour ?? Colors.Rgb(Warm));
        (ring.Color, rays.Color) = (light, warm);
        hit.Object.LocalPosition = ring.Object.LocalPosition = rays.Object.LocalPosition = place;
        if (strikes)
        {
            Run(hit, delay, 0.05f, _ =>
            {
                hit.Alpha = 1;
                hit.Object.LocalScale = new Vector3(size * 2.1f / HitSize);
            });
        }
        Run(ring, delay, 0.35f, t =>
        {
            ring.Object.LocalScale = new Vector3(MathHelper.Lerp(size, size * 4.8f * reach, Ease.OutCubic.At(t)) / RingSize);
            ring.Alpha = 1 - t * t;
        });
        if (shines)
        {
            Run(rays, delay, 0.45f, t =>
            {
                rays.Object.LocalScale = new Vector3(size * 5.3f * reach * (0.8f + 0.2f * t) / RaysSize);
                rays.Object.LocalRotation = 12 * t;
                rays.Alpha = 0.85f * (1 - t * t);
            });
        }
        for (int i = 0; i < Math.Min(count, MostSparks); i++)
        {
            var spark = sparks[i];
            spark.Color = i % 3 == 0 ? Color.White : i % 2 == 0 ? light : warm;
            float far = size * (1 + 0.75f * (i * 0.618034f % 1)) * reach, wide = size * (0.16f + 0.2f * (i * 0.7548777f % 1));
            var way = Vec.FromAngle(360f * i / count + 9 * (i % 3));
            Run(spark, delay, 0.35f + 0.25f * (i * 0.42f % 1), t =>
            {
                spark.Object.LocalPosition = place + new Vector3(way * (size * 0.45f + (far - size * 0.45f) * Ease.OutCubic.At(t)), 0);
                spark.Object.LocalRotation = 60 * t;
                spark.Object.LocalScale = new Vector3(wide * MathF.Sin(MathF.Min(1, 0.25f + t) * MathF.PI) / SparkSize);
                spark.Alpha = 1;
            });
        }
    }

    /// <summary>A total runs up from what it was, stays to be read, and goes.</summary>
    public void Total(Sprite? picture, int from, int to, float delay)
    {
        const float Rises = 0.35f, Stays = 1.6f, Fades = 0.2f, All = Rises + Stays + Fades;
        if (to <= from)
        {
            return;
        }
        icon.Sprite = picture;
        before.Text = Kit.Number(from);
        Tweens.Cancel(line);
        line.SetActive(true);
        lineGroup.Alpha = 0;
        int ticks = 0;
        Tweens.Value(line, 0, All, All, t =>
        {
            float share = Math.Min(1, t / Rises);
            after.Text = Kit.Number((int)MathF.Round(MathHelper.Lerp(from, to, share)));
            after.Object.LocalScale = new Vector3(MathHelper.Lerp(Moves ? 1.18f : 1, 1, share));
            lineGroup.Alpha = t > Rises + Stays ? (All - t) / Fades : Math.Min(1, t / 0.08f);
            Tick(share, ref ticks);
        }).SetEase(Ease.Linear).SetDelay(delay).SetUnscaled().OnComplete(() => line.SetActive(false));
    }

    /// <summary>A label's number runs up, in green until it is there.</summary>
    public static void RunUp(Label label, int from, int to, float delay)
    {
        int ticks = 0;
        Tweens.Cancel(label.Object);
        label.Text = Kit.Number(from);
        Tweens.Value(label.Object, 0, 1, 0.4f, share =>
        {
            label.Text = Kit.Number((int)MathF.Round(MathHelper.Lerp(from, to, share)));
            label.Color = share < 1 ? Colors.Rgb(Kit.GoodText) : Color.White;
            Tick(share, ref ticks);
        }).SetEase(Ease.Linear).SetDelay(delay).SetUnscaled();
    }

    /// <summary>Five of them on the way, each a tone higher.</summary>
    static void Tick(float share, ref int ticks)
    {
        if (share * MostSteps >= ticks + 1)
        {
            ticks++;
            AudioManager.Instance.PlaySound(SoundName.Card_Flip, pitch: 1.1f + 0.12f * ticks);
        }
    }
}
