namespace AshBastion.Game;

/// <summary>
/// What is seen of a blow: the creature turns white for two frames and is pressed, then leans away from it and comes back.
/// A crowd under fire must not flicker, so the white is rationed; the movement is not.
/// </summary>
public sealed class Struck : Component
{
    const float Pressed = 0.033f, Ends = 0.15f;     // seconds
    const float Again = 0.35f;                      // between two whites of the same creature
    const int AtOnce = 12;                          // creatures that are white together
    const float Faint = 0.35f;

    static double windowEnds;
    static int whites;
    static Vector2 low, high;

    static Struck() => World.SceneEnded += () => (windowEnds, whites, low, high) = (0, 0, default, default);

    public FigureRenderer figure = null!;
    public FlashSprite flash = null!;

    /// <summary>How far it leans in comparison to a common creature; who is large hardly moves.</summary>
    public float give = 1;
    public float strength = 1;

    float time = Ends, lean;
    double nextWhite;

    public override void OnActivated() => (time, nextWhite) = (Ends, 0);

    public override void OnDeactivated() => Rest();

    public void Hit(Color color, bool isCritical)
    {
        time = 0;
        lean = (isCritical ? 11 : 5) * give;
        if (Time.Now >= nextWhite && Share() is > 0 and var share)
        {
            nextWhite = Time.Now + Again;
            flash.strength = share * strength * CameraShaker.Glare;
            flash.Flash(color);
        }
    }

    /// <summary>How white it may turn, with all the others who do.</summary>
    float Share()
    {
        if (Time.Now >= windowEnds)
        {
            windowEnds = Time.Now + Pressed;
            (whites, low, high) = (0, Position2, Position2);
        }
        if (++whites > AtOnce)
        {
            return 0;
        }
        (low, high) = (Vector2.Min(low, Position2), Vector2.Max(high, Position2));
        var view = Camera.Main?.VisibleSize ?? new Vector2(17, 30);
        var struck = high - low;
        return struck.X * struck.Y > view.X * view.Y / 3 ? Faint : 1;
    }

    public override void FrameTick()
    {
        if (time >= Ends || Time.Delta <= 0)
        {
            return;
        }
        time += Time.Delta;
        if (time >= Ends || !CameraShaker.IsOn)
        {
            time = Ends;
            Rest();
            return;
        }
        if (time < Pressed)
        {
            figure.Stretch = Vector2.One + new Vector2(0.08f, -0.06f) * give;
            return;
        }
        float left = 1 - Ease.OutQuad.At((time - Pressed) / (Ends - Pressed));
        figure.Stretch = Vector2.One + new Vector2(-0.04f, 0.05f) * (left * give);
        figure.Lean = lean * left;
    }

    void Rest()
    {
        figure.Stretch = Vector2.One;
        figure.Lean = 0;
    }
}

/// <summary>Monsters burst in their own light colour.</summary>
public static class MobBursts
{
    public const string Large = "MobBurstLarge", Small = "MobBurst";

    const int Most = 10;            // in a tenth of a second; more of them are a puff
    const float Window = 0.1f;
    const float SoundApart = 0.125f;

    static readonly Color unknown = Colors.Rgb(0xffe9b0);

    /// <summary>By the numbers of the mobs, from 1210000 on. A new one without a colour bursts pale yellow.</summary>
    static readonly int[] colours =
    [
        0xc9fd8c, 0xf07366, 0xffa1b6, 0x8893f0, 0xffdf77, 0xffc376, 0xff7f6e, 0x62e7f0, 0x9cddff, 0xff6e64,
        0xb097f0, 0x7b91f0, 0xf276e7, 0xb8f07a, 0xf0a176, 0xffcf83, 0xff7fbe, 0xff736d, 0xacb0f0, 0x6bf0ab,
        0x8abbff, 0xffc378, 0xf07b9f, 0xffc165, 0xffa1bb, 0xffc36a, 0xffde6c, 0xc3ff64, 0xa9aff0, 0xffdb6c,
        0xff6a71, 0xff7d94, 0xc5aef0, 0xfff0dc, 0xff9468, 0x89a8f0,
    ];

    static double windowEnds, nextSound;
    static int shown, sounds;

    static MobBursts() => World.SceneEnded += () => (windowEnds, nextSound, shown, sounds) = (0, 0, 0, 0);

    public static Color ColourOf(int mob) => mob - 1210000 is >= 0 and var i && i < colours.Length ? Colors.Rgb(colours[i]) : unknown;

    public static void Show(string tag, Vector2 at, Color colour)
    {
        if (Time.Now >= windowEnds)
        {
            (windowEnds, shown) = (Time.Now + Window, 0);
        }
        if (tag == Small && ++shown > Most)
        {
            Arena.Spawn(FlowTemplates.Puff, at, 0.8f);
        }
        else if (Arena.Spawn(tag, at)?.Get<MobBurst>() is { } burst)
        {
            burst.splash.Color = colour;
        }
        if (Time.Now >= nextSound)
        {
            nextSound = Time.Now + SoundApart;
            AudioManager.Instance.PlaySound(SoundName.Enemy_Pop, pitch: 0.9f + 0.05f * (sounds++ * 7 % 6));
        }
    }

    /// <param name="pixels">Width of the splash at its end.</param>
    public static void Make(SceneObject o, float pixels)
    {
        const float Drawn = 192, PuffDrawn = 128;
        var splash = new SceneObject("Splash", o);
        var picture = splash.Add(new SpriteRenderer("effects/pop", DrawLayer.Effect));
        splash.Add(new Pop { seconds = 0.2f, from = pixels * 0.5f / Drawn, to = pixels / Drawn, fadeAfter = 0.55f, whole = o });
        float feet = -pixels * 0.22f / 64;
        for (int side = -1; side <= 1; side += 2)
        {
            var puff = new SceneObject("Puff", o) { LocalPosition = new Vector3(side * pixels * 0.2f / 64, feet, 0) };
            puff.Add(new SpriteRenderer("effects/puff", DrawLayer.Effect + 1));
            puff.Add(new Pop { seconds = 0.3f, from = pixels * 0.13f / PuffDrawn, to = pixels * 0.26f / PuffDrawn, fadeAfter = 0.35f, whole = o });
        }
        o.Add(new MobBurst { splash = picture });
    }
}

/// <summary>A splash and two puffs at its feet.</summary>
public sealed class MobBurst : Component
{
    public SpriteRenderer splash = null!;
}
