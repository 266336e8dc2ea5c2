namespace AshBastion.Game;

public sealed partial class ShopOpenPackPanel : ILayout
{
    /// <summary>How bright the light of a rarity is: size of its rays, their strength, sparks, rings.</summary>
    static readonly (float Rays, float Alpha, int Sparks, int Rings)[] lights = [(900, 0.45f, 0, 0), (1100, 0.6f, 8, 0), (1300, 0.8f, 20, 1), (1500, 0.95f, 34, 2), (1700, 1, 34, 1)];

    static readonly int[] colours = [0xaaaeba, 0x4edd29, 0x329bfe, 0xb83ee0, 0xffbc17, 0xf71b44];

    Puppet closedCrate = null!;
    Image openCrate = null!, rays = null!, beam = null!, burst = null!;
    Puppet crest = null!;
    readonly Image[] rings = new Image[2];
    readonly List<Image> sparks = [];
    SceneObject crate = null!, plate = null!, holder = null!, tapText = null!;
    CanvasGroup words = null!;

    void ILayout.Build()
    {
        this.Cover(0x24173f, 1);
        tapToContinueBtn = this.Area(540, 960, Canvas.Width, Canvas.Height);
        tapToContinueBtn.PressMove = 0;
        burst = this.Image("ui/shop/super-burst", 540, 760, 1900, 1900).Hidden();
        burst.Object.Add(new Turning { speed = 20 });
        rays = this.Image("ui/shop/open-rays", 540, 736, 1500, 1500);
        rays.Object.Add(new Turning { speed = 12 });
        beam = this.Image("ui/shop/open-beam", 540, 800, 720, 1000);
        this.Image("ui/common/pedestal", 540, 1462, 700);
        crate = this.Group(540, 1236, 520, 520, "Crate").Object;
        closedCrate = crate.Puppet("Shop/supply_crate_1", 260, 260, 520, 520);
        openCrate = crate.Image("Shop/supply_crate_1_open", 260, 260, 520, 520);
        for (int i = 0; i < rings.Length; i++)
        {
            rings[i] = this.Image("ui/shop/open-ring", 540, 736, 512, 512).Hidden();
        }
        for (int i = 0; i < 34; i++)
        {
            sparks.Add(this.Image("ui/battle/damage-spark", 540, 736, 46, 46).Hidden());
        }
        crest = this.Puppet("ui/shop/super-crest", 540, 700, 720, 680).Hidden();
        holder = this.Group(540, 736, 400, 400, "Item").Object;
        item = holder.Item(200, 200, 400);
        item._button.Interactable = true;

        var text = this.Layer("Words");
        words = text.Object.Add<CanvasGroup>();
        words.BlocksInput = false;
        var pill = text.Image("ui/common/pill", 540, 338, 320, 76);
        rarityTxt = pill.Title("", 160, 36, 280, 50);
        nameTxt = text.Title("", 540, 470, 960, 88);
        plate = text.Object;
        var tap = this.Caption(Texts.Of("tap_to_continue"), 540, 1718, 900, 40);
        tap.Object.Add(new Breathing());
        tapText = tap.Object;
        skipBtn = this.Button(ButtonKind.Blue, Texts.Of("btn_skip"), 934, 96, 220, 104);
        gamepadDefaultSelectable = tapToContinueBtn;
    }

    void SetCrate(string picture)
    {
        closedCrate.Sprite = ArtLibrary.Find(picture);
        openCrate.Sprite = ArtLibrary.Find(picture + "_open");
    }

    void HideReward()
    {
        Tweens.Cancel(holder);
        holder.SetActive(false);
        plate.SetActive(false);
        tapText.SetActive(false);
        rays.Hidden();
        beam.Hidden();
        Array.ForEach(rings, ring => ring.Hidden());
        sparks.ForEach(spark => spark.Hidden());
    }

    /// <summary>It falls onto the stand, trembles, and its lid jumps at the moment of the reveal.</summary>
    void PlayCrate(Rarity rarity)
    {
        closedCrate.Hidden(false);
        openCrate.Hidden();
        burst.Hidden();
        crest.Hidden();
        Tweens.Cancel(crate);
        Tweens.Value(crate, 0, Reveal, Reveal, t =>
        {
            float fall = Math.Clamp(t / 0.16f, 0, 1), squash = t is > 0.16f and < 0.24f ? MathF.Sin((t - 0.16f) / 0.08f * MathF.PI) : 0, stretch = Math.Clamp((t - 0.42f) / 0.08f, 0, 1);
            crate.LocalPosition = new Vector3(0, 960 - 1236 + 500 * (1 - fall * fall), 0);
            crate.LocalScale = new Vector3(1 + 0.1f * squash - 0.05f * stretch, 1 - 0.1f * squash + 0.08f * stretch, 1);
            crate.LocalRotation = t is > 0.2f and < 0.42f ? 3 * MathF.Sin(t * 14 * MathF.Tau) : 0;
            closedCrate["lock"].Turn = t > 0.16f ? 12 * MathF.Sin((t - 0.16f) * 30) * (1 - stretch) : 0;
            closedCrate["lid"].Move = new Vector2(0, 30 * stretch);
            closedCrate["lid"].Turn = 7 * stretch;
            beam.Hidden(t < 0.42f);
            beam.Colour(colours[Colour(rarity)], 0.5f * stretch);
        }).SetEase(Ease.Linear).SetUnscaled();
    }

    static int Colour(Rarity rarity) => Math.Clamp(LoadResourcesController.GetIndexRarity((int)rarity), 1, 6) - 1;

    void PlayReward(BaseRewardData reward)
    {
        int colour = reward.isSupper ? 4 : Colour(reward.currentRarity);
        var light = lights[reward.isSupper ? 4 : Math.Min(colour, 3)];
        closedCrate.Hidden();
        openCrate.Hidden(false);
        crest.Hidden();
        burst.Hidden(!reward.isSupper);
        burst.Alpha = 0.8f;
        crate.LocalScale = Vector3.One;
        crate.LocalRotation = 0;

        holder.SetActive(true);
        item.Object.SetActive(true);
        var (from, home) = (new Vector3(0, 960 - 1150, 0), new Vector3(0, 960 - 736, 0));
        Tweens.Value(holder, 0, 0.4f, 0.4f, t =>
        {
            float rise = Ease.OutCubic.At(Math.Clamp(t / 0.12f, 0, 1)), settle = Ease.InOutQuad.At(Math.Clamp((t - 0.12f) / 0.28f, 0, 1));
            holder.LocalPosition = Vector3.Lerp(from, home, rise);
            holder.LocalScale = new Vector3(0.3f + 0.95f * rise - 0.25f * settle);
            item.bg.Flash = t < 0.08f ? 0.34f : 0;
        }).SetEase(Ease.Linear).SetUnscaled();

        rays.Hidden(false);
        rays.Element.Size = new Vector2(light.Rays);
        rays.Colour(colours[colour], light.Alpha);
        Fade(rays, light.Alpha, 0.1f);
        beam.Hidden(false);
        beam.Colour(colours[colour], 0.9f);
        Fade(beam, 0.9f, 0.1f);
        for (int i = 0; i < light.Rings; i++)
        {
            var ring = rings[i];
            ring.Hidden(false);
            Tweens.Value(ring.Object, 0, 1, 0.35f, t =>
            {
                ring.Element.Size = new Vector2(180 + 720 * t);
                ring.Colour(colours[colour], 1 - t * t);
            }).SetEase(Ease.OutQuad).SetDelay(0.1f * i).SetUnscaled();
        }
        for (int i = 0; i < light.Sparks; i++)
        {
            Fling(sparks[i], colours[colour]);
        }

        plate.SetActive(true);
        words.Alpha = 0;
        Tweens.Value(plate, 0, 1, 0.15f, t =>
        {
            words.Alpha = t;
            plate.LocalPosition = new Vector3(0, -30 * (1 - t), 0);
        }).SetDelay(0.12f).SetUnscaled();
        Tweens.Call(0.35f, () => tapText.SetActive(holder.ActiveSelf), Object).SetUnscaled();
    }

    static void Fade(Image image, float to, float seconds)
    {
        image.Alpha = 0;
        Tweens.Value(image.Object, 0, to, seconds, alpha => image.Alpha = alpha).SetUnscaled();
    }

    static void Fling(Image spark, int colour)
    {
        var (sin, cos) = MathF.SinCos(Rng.Range(0f, MathF.Tau));
        float way = Rng.Range(280f, 560f);
        spark.Hidden(false);
        spark.Colour(colour);
        Tweens.Value(spark.Object, 0, 1, Rng.Range(0.5f, 0.9f), t =>
        {
            spark.Object.LocalPosition = new Vector3(cos * way * t, 960 - 736 + sin * way * t - 160 * t * t, 0);
            spark.Object.LocalScale = new Vector3(1.2f - t);
            spark.Alpha = 1 - t * t;
        }).SetEase(Ease.OutQuad).SetUnscaled();
    }

    /// <summary>Something super: its crest rises out of the crate before it.</summary>
    void PlayEntrance()
    {
        HideReward();
        PlayCrate(Rarity.Epic);
        tapToContinueBtn.Interactable = false;
        var badge = crest.Object;
        Tweens.Cancel(badge);
        bool isOut = false;
        Tweens.Value(badge, 0, Entrance, Entrance, t =>
        {
            float rise = Ease.OutBack.At(Math.Clamp((t - Reveal) / 0.35f, 0, 1)), end = Ease.InQuad.At(Math.Clamp((t - 2.6f) / 0.4f, 0, 1));
            badge.LocalPosition = new Vector3(0, 960 - 1200 + 500 * rise, 0);
            badge.LocalScale = new Vector3((0.2f + 0.8f * rise) * (1 + 0.03f * MathF.Sin(t * 5)) * (1 - 0.85f * end));
            crest["flames"].Scale = new Vector2(1, 1 + 0.08f * MathF.Sin(t * 23));
            burst.Object.LocalScale = new Vector3(0.3f + 0.7f * Math.Clamp(rise, 0, 1));
            burst.Alpha = 1 - end;
            if (t >= Reveal && !isOut)
            {
                isOut = true;
                closedCrate.Hidden();
                openCrate.Hidden(false);
                crest.Hidden(false);
                burst.Hidden(false);
                AudioManager.Instance.PlaySound(SoundName.Unlock_New_Feature);
                sparks.ForEach(spark => Fling(spark, colours[4]));
            }
        }).SetEase(Ease.Linear);
    }
}

public sealed partial class ShopPackReceivedPanel : ILayout
{
    void ILayout.Build()
    {
        this.Cover(0x24173f, 1);
        this.Image("ui/common/glow-rays", 540, 1000, 1900, 1900).Colour(0xffb53e, 0.3f).Object.Add(new Turning { speed = 6 });
        var box = this.Frame(540, 1009, 1032, 886);
        int[] rows = [3, 4, 3];
        for (int row = 0; row < rows.Length; row++)
        {
            for (int i = 0; i < rows[row]; i++)
            {
                _items.Add(box.Item(516 + 250 * (i - (rows[row] - 1) / 2f), 190 + 254 * row, 226));
            }
        }
        this.Ribbon(Texts.Of("shop_received"), 540, 436, 860, 62);
        closeBtn = this.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 1632, 560, 172);
        gamepadDefaultSelectable = closeBtn;
    }
}
