using System.Globalization;

namespace AshBastion.Game;

/// <summary>
/// What lies outside a floor's walls, for windows that show more than the canvas: ruins and props in the dark, fires, fog,
/// and somebody who watches. It is only seen; nobody gets there.
/// </summary>
public sealed class Outside : Component
{
    const float Unit = 1 / 64f;
    const float Period = 30;            // units after which the spots come again, mirrored
    const float Reach = 17;             // from the wall to the full dark
    const float Far = 60;               // no window shows more
    const float Seam = 0.03f;           // a pixel
    const float Shy = 4;                // eyes go out when the hero comes so near to their wall
    const float Drift = 0.25f, FogParallax = 0.12f, EyesParallax = 0.04f;

    // Everything lies below the floor's own ground, so that nothing shows through it.
    const int Ground = DrawLayer.Ground, Decal = Ground + 1, Shadow = Ground + 2, Prop = Ground + 3, Dark = Ground + 4,
        Fire = Ground + 5, Fog = Ground + 6, Eyes = Ground + 7;

    /// <summary>The floor's own ground, and the road on it.</summary>
    public const int FloorGround = Ground + 8, FloorRoad = Ground + 9;

    /// <param name="Ground">Tint of the chapter's ground.</param>
    /// <param name="Pieces">What stands there: big, tall, middle and low things, then the chapter's own props. A star stands for the common ruins.</param>
    /// <param name="Tint">Of the common ruins.</param>
    /// <param name="Fire">Colour of fires and of eyes; none is orange.</param>
    sealed record Look(uint Ground, string Pieces, uint Tint, string Fire, string Eyes, uint Fog);

    static readonly Look[] looks =
    [
        new(0x8f83b0, "*house *gable|*tree|*arch car|*stakes *ribs|pump bus rock signal tyres barrier", 0xffffff, "", "", 0xffffff),
        new(0x7f9bb4, "train|clock|*arch bench|turnstile|tickets", 0xa8d4dc, "-teal", "-teal", 0xa8e4e8),
        new(0x8a92c8, "*house container|*tree|*arch icecube|*stakes *bones|forklift drums snowman", 0xc8d4ff, "", "-ice", 0xdce8ff),
        new(0x7c9c9a, "mushroom|*tree|*arch tent|puffballs *ribs *bones|log signpost", 0xa8c8b4, "-mint", "-mint", 0x9cf0d0),
        new(0xa08c94, "*house carcubes|tvs|claw car|*stakes heap *bones|washer", 0xd8b8a8, "", "", 0xe0b8a0),
        new(0xb09480, "*house wagon|*tree|*arch cannon|*stakes bullskull *ribs|jars well", 0xf0c8a0, "", "", 0xf0d0a0),
        new(0x869c98, "shelf tank|coil|*arch console|drums *bones|drums console", 0xb4d0b8, "-green", "-green", 0xb8f08a),
        new(0x9a80b4, "booth striker|*tree|*arch teacup|*stakes popcorn *bones|horse", 0xd4b0e0, "", "", 0xd8a8f0),
        new(0x9a8494, "vent obsidian|obsidian|*arch ribs|minecart *bones|idol", 0xc89a94, "", "", 0xff9a6a),
        new(0x7e78b4, "gargoyle *gable|*tree|*arch throne|*stakes books *bones|coffin candles", 0xa8a0e0, "-violet", "-violet", 0xb08af0),
    ];

    /// <summary>
    /// One period: kind, side, units outward from the wall, units below the floor's upper edge, size, mirrored. On the side
    /// "top", behind the upper wall, the first number counts from the floor's middle.
    /// </summary>
    const string Spots = """
        big left 5.0 4.4 1.15 0      own left 2.0 2.2 1 0         big left 12.5 2.9 1.1 1      tall left 8.8 7.2 1 0
        own left 4.1 9.4 1 1         bones left 8.4 11.9 1 0      mid left 13.8 11.2 1.1 0     low left 3.6 15.2 1 0
        own left 9.4 16.9 1 0        tall left 13.0 18.8 1.05 1   big left 7.2 22.4 1.1 0      own left 2.3 20.4 1 1
        big left 15.0 24.1 1.1 1     low left 3.6 23.2 0.9 0      big right 4.2 4.3 1.15 0     tall right 8.4 3.5 1 1
        big right 13.3 6.0 1.15 1    own right 2.3 7.6 1 0        mid right 7.2 9.3 1 1        low right 12.0 11.2 1.1 0
        low right 3.4 12.4 1 1       mid right 8.0 15.7 1.15 1    own right 3.0 16.8 1 0       tall right 13.8 16.9 1.05 0
        bones right 3.8 20.1 1 1     big right 9.1 23.0 1.2 0     own right 1.7 22.9 1 0       big right 15.0 23.2 1.1 1
        mid top -6.2 -1.8 0.9 0      big top 4.8 -1.3 0.8 1       tall top 8.4 -1.8 0.7 0      big top -8.9 -2.3 0.8 0
        tall top -3.3 -2.6 0.7 1     decal left 2.5 6.3 1 0       decal left 5.9 13.7 1.1 0    decal left 2.3 11.9 0.8 0
        decal left 5.9 18.8 1 0      decal left 10.9 14.3 2 0     decal right 5.9 11.2 1.1 1   decal right 1.9 10.4 1 0
        decal right 5.6 17.9 0.8 1   decal right 6.6 5.4 1 0      decal right 5.0 21.8 2 0     decal left 2.2 17.4 1 0
        decal right 1.9 14.3 1 1     fire left 5.9 11.9 1 0       fire right 5.6 13.8 1 0      fire left 11.4 21.0 0.85 0
        fire right 11.2 7.6 0.85 0   eyes-3 left 13.4 5.7 1.2 0   eyes-2 left 14.8 14.3 1.2 0  eyes-1 left 10.3 13.7 1.2 0
        eyes-2 right 12.7 13.7 1.25 0 eyes-3 right 14.1 19.1 1.15 0 eyes-1 right 10.5 2.2 1.2 0 eyes-1 left 15.3 0.1 1.1 0
        eyes-2 right 9.7 -0.9 1 0    eyes-1 right 15.5 9.3 1.3 0  eyes-1 left 9.7 -0.9 1 0     fog left 10.3 9.3 1.25 0
        fog left 9.4 20.1 1.3 0      fog right 10.9 11.9 1.3 0    fog right 10.0 20.7 1.25 0   fog left 9.4 -1.3 1.1 0
        fog right 9.7 0.1 1.1 0
        """;

    static readonly string[] kinds = ["big", "tall", "mid", "low", "own"];

    readonly List<SpriteRenderer> fogs = [];
    readonly List<(FigurePart Part, float Phase)> flames = [], flags = [], crows = [];
    readonly List<Pair> eyes = [];
    SceneObject? watchers;
    float halfWidth;
    readonly float[] hidden = new float[2]; // seconds for which the eyes of a side stay shut

    /// <summary>Two eyes that blink for themselves, and the glow round them.</summary>
    sealed class Pair(FigurePart part, FigurePart? glow, int side, float first)
    {
        public readonly FigurePart Part = part;
        public readonly FigurePart? Glow = glow;
        public readonly int Side = side;
        public float Left = first;
    }

    public static void Build(SceneObject art, FloorMap map, Random random)
    {
        float w = map.Width + 2 * FloorArt.Room, h = map.Height;
        var outside = new SceneObject("Outside", art).Add(new Outside());
        outside.Background(w, h, map.Folder + "ground", TintOf(map.Chapter));
        outside.Fill(w, h, false, map.Folder, looks[map.Chapter], random);
    }

    /// <summary>The same beside a lane that has no end.</summary>
    public static void BesideLane(SceneObject parent, int chapter, float width)
    {
        var lane = new SceneObject("Outside", parent).Add(new OutsideLane());
        for (int i = 0; i < lane.stretches.Length; i++)
        {
            lane.stretches[i] = new SceneObject("Stretch", lane.Object);
            lane.stretches[i].Add(new Outside()).Fill(width, OutsideLane.Stretch, true, FloorMap.FolderOf(ChapterId.First + chapter), looks[chapter], new Random(i));
        }
        lane.dusk = new SceneObject("Dusk", lane.Object);
        lane.dusk.Add(new Outside()).Background(width, OutsideLane.Stretch, null, Color.White);
    }

    /// <summary>Of a chapter's ground where it lies outside.</summary>
    public static Color TintOf(int chapter) => Rgb(looks[chapter].Ground);

    /// <param name="endless">There is no upper wall, and the next stretch goes on where this one ends.</param>
    void Fill(float w, float h, bool endless, string folder, Look look, Random random)
    {
        halfWidth = w / 2;
        watchers = new SceneObject("Eyes", Object);

        var decals = ArtLibrary.Paths.Where(p => p.StartsWith(folder + "decal-", StringComparison.Ordinal)).Order().ToList();
        decals.AddRange(["world/common/decal-tuft", "world/common/decal-bones"]);
        string[][] pieces = [.. look.Pieces.Split('|').Select(group => group.Split(' '))];
        int[] next = new int[pieces.Length];
        string[] spots = Spots.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        for (int period = endless ? 0 : -1; period * Period < (endless ? h : h + 10); period++)
        {
            foreach (string[] spot in spots.Chunk(6))
            {
                float Number(int i) => float.Parse(spot[i], CultureInfo.InvariantCulture);
                bool top = spot[1] == "top", mirrored = (period & 1) != 0;
                float y = h / 2 - Number(3) - period * Period;
                if (top && (endless || period != 0) || y < -h / 2 - 10 || y > h / 2 + 8)
                {
                    continue;
                }
                int side = spot[1] == "left" != mirrored ? -1 : 1;
                var at = new Vector2(top ? Number(2) : side * (w / 2 + Number(2)), y);
                bool flip = spot[5] == "1" != mirrored;
                float size = Number(4);
                switch (spot[0])
                {
                    case "decal":
                        Picture(Object, decals[random.Next(decals.Count)], at, Decal).Object.LocalScale = new Vector3(flip ? -size : size, size, 1);
                        break;
                    case "fire":
                        Figure(Object, "world/common/outside-fire" + look.Fire, at, size, flip, Fire, Color.White, side, random);
                        break;
                    case "fog":
                        var fog = Picture(Object, "world/common/outside-fog", new Vector2(side * (w / 2 + Far / 2), y), Fog);
                        (fog.Mode, fog.Size, fog.Color) = (SpriteMode.Tiled, new Vector2(Far, 320 * Unit), Rgb(look.Fog) with { A = 110 });
                        fogs.Add(fog);
                        break;
                    case "bones":
                        Stand("*bones", at, size, flip, look, folder, side, random);
                        break;
                    case var kind when Array.IndexOf(kinds, kind) is >= 0 and var group:
                        Stand(pieces[group][next[group]++ % pieces[group].Length], at, size, flip, look, folder, side, random);
                        break;
                    default:
                        Figure(watchers!, $"world/common/outside-{spot[0]}{look.Eyes}", at, size, false, Eyes, Color.White, side, random);
                        break;
                }
            }
        }
    }

    static Color Rgb(uint rgb) => new((int)(rgb >> 16), (int)(rgb >> 8 & 0xff), (int)(rgb & 0xff));

    static SpriteRenderer Picture(SceneObject parent, string path, Vector2 at, int order) =>
        new SceneObject("Picture", parent) { LocalPosition = new Vector3(at, 0) }.Add(new SpriteRenderer(path, order));

    /// <summary>Ground and darkness, nowhere twice: a wide window is large, and each layer costs its whole size.</summary>
    void Background(float w, float h, string? ground, Color tint)
    {
        const float Behind = 20;            // the view follows a boss who falls at the wall, or in a leap over it
        float height = h + 2 * Behind;
        Tiled(new Vector2(0, (h + Behind) / 2), new Vector2(w, Behind));
        Tiled(new Vector2(0, -(h + Behind) / 2), new Vector2(w, Behind));
        if (ground is not null)
        {
            Stretched("dark", new Vector2(0, (h + Behind) / 2), new Vector2(w, Behind), 0.34f);
            Stretched("dark", new Vector2(0, -(h + Behind) / 2), new Vector2(w, Behind), 0.34f);
        }
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Tiled(new Vector2(side * (w + Far) / 2, 0), new Vector2(Far, height));
            Stretched("shade", new Vector2(side * (w + Reach) / 2, 0), new Vector2(Reach, height), 1).FlipX = side < 0;
            // One lies a pixel over the other: each fades within its last one, and the ground shone through as a line.
            Stretched("dark", new Vector2(side * (w + Reach + Far - Seam) / 2, 0), new Vector2(Far - Reach + Seam, height), 0.88f);
            // The wall throws its own shadow on the ground at its foot.
            Stretched("foot", new Vector2(side * (w / 2 + 2), 0), new Vector2(2.4f, h), 1).FlipX = side < 0;
        }

        void Tiled(Vector2 at, Vector2 size)
        {
            if (ground is null)
            {
                return; // the lane brings its own
            }
            var picture = Picture(Object, ground, at, Ground);
            (picture.Mode, picture.Size, picture.Color) = (SpriteMode.Tiled, size, tint);
        }

        SpriteRenderer Stretched(string kind, Vector2 at, Vector2 size, float alpha)
        {
            var picture = Picture(Object, "world/common/outside-" + kind, at, Dark);
            (picture.Size, picture.Color) = (size, Color.White with { A = (byte)(255 * alpha) });
            return picture;
        }
    }

    void Stand(string piece, Vector2 at, float size, bool flip, Look look, string folder, int side, Random random)
    {
        bool ruin = piece[0] == '*';
        string path = ruin ? "world/common/outside-" + piece[1..] : folder + "prop-" + piece;
        if (!ruin && !ArtLibrary.Has(path))
        {
            path = "world/common/prop-" + piece;
        }
        float wide = (ArtLibrary.Find(path)?.Size.X ?? 64) * Unit * size, away = halfWidth + wide / 2 + 0.7f;
        if (Math.Abs(at.X) < away && Math.Abs(at.X) > halfWidth)
        {
            at.X = side * away; // the wall would cut it in two
        }
        Figure(Object, path, at, size, flip, Prop, ruin ? Rgb(look.Tint) : Color.White, side, random);
        var shadow = Picture(Object, "effects/shadow", at + new Vector2(0, 0.1f), Shadow);
        shadow.Size = new Vector2(wide, 0.4f + wide * 0.14f);
    }

    /// <summary>A picture that stands on its base line, with whatever in it can move.</summary>
    void Figure(SceneObject parent, string path, Vector2 at, float size, bool flip, int order, Color tint, int side, Random random)
    {
        if (ArtLibrary.Find(path) is not { } sprite)
        {
            return;
        }
        var o = new SceneObject("Thing", parent)
        {
            LocalPosition = new Vector3(at + new Vector2(0, (sprite.BaseLine - sprite.Size.Y / 2) * Unit * size), 0),
            LocalScale = new Vector3(flip ? -size : size, size, 1),
        };
        if (sprite.Layers.Count == 0 || order == Prop && !path.Contains("outside"))
        {
            o.Add(new SpriteRenderer(path, order) { Color = tint });
            return;
        }
        var figure = o.Add(new FigureRenderer(path) { Order = order, Color = tint, Shadow = false, WalksByItself = false });
        foreach (var layer in sprite.Layers)
        {
            float phase = random.NextSingle();
            switch (layer.Id)
            {
                case "light": (figure.Part("light").Scale, figure.Part("light").Alpha) = (new Vector2(3.4f, 4.4f), path.EndsWith("fire", StringComparison.Ordinal) ? 1 : 0.6f); break;
                case "flame": flames.Add((figure.Part("flame"), phase)); break;
                case "flag": flags.Add((figure.Part("flag"), phase)); break;
                case "crow": crows.Add((figure.Part("crow"), phase)); break;
                case var id when id.StartsWith("eyes", StringComparison.Ordinal):
                    var glow = order == Eyes ? figure.Part(id.Replace("eyes", "still")) : null;
                    eyes.Add(new Pair(figure.Part(id), glow, side < 0 ? 0 : 1, 1 + 6 * phase));
                    break;
            }
        }
    }

    public override void FrameTick()
    {
        const float Shut = 0.16f;
        float now = (float)(Time.Now % 3600);
        foreach (var (part, phase) in flames)
        {
            float wave = MathF.Sin((now / 0.7f + phase) * MathF.Tau);
            part.Scale = new Vector2(1 - 0.035f * wave, 1 + 0.08f * wave);
        }
        foreach (var (part, phase) in flags)
        {
            part.Angle = 4 * MathF.Sin((now / 1.8f + phase) * MathF.Tau);
        }
        foreach (var (part, phase) in crows)
        {
            float t = (now / 6 + phase) % 1 * 6;
            part.Offset = new Vector2(0, t < 0.25f ? 8 * Unit * MathF.Sin(t / 0.25f * MathF.PI) : 0);
        }
        float hero = Arena.Player.OrNone()?.Position2.X ?? 0;
        for (int side = 0; side < 2; side++)
        {
            bool near = halfWidth + (side == 0 ? hero : -hero) < Shy;
            hidden[side] = near ? 2 : Math.Max(0, hidden[side] - Time.Delta);
        }
        foreach (var pair in eyes)
        {
            pair.Left -= Time.Delta;
            if (pair.Left < 0)
            {
                pair.Left = 3 + pair.Part.Alpha * 2 + (now * 7.3f + pair.Side) % 3;
            }
            bool gone = hidden[pair.Side] > 0;
            pair.Part.Scale = new Vector2(1, gone ? 0 : pair.Left < Shut ? Math.Abs(pair.Left / Shut * 2 - 1) : 1);
            pair.Part.Visible = !gone;
            pair.Glow?.Visible = !gone;
        }
    }

    public override void LateFrameTick()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }
        float x = camera.Position2.X;
        watchers?.LocalPosition = new Vector3(x * EyesParallax, 0, 0);
        foreach (var fog in fogs)
        {
            fog.Scroll = new Vector2((float)(Time.Now * Drift % 16) - x * FogParallax, 0);
        }
    }
}

/// <summary>Two stretches that leapfrog along a lane, and the dusk over them that goes with the camera.</summary>
public sealed class OutsideLane : Component
{
    public const float Stretch = 60;    // both sides of the pattern

    public readonly SceneObject[] stretches = new SceneObject[2];
    public SceneObject dusk = null!;

    public override void LateFrameTick()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }
        float y = camera.Position2.Y;
        int here = (int)MathF.Round(y / Stretch), next = y > here * Stretch ? here + 1 : here - 1;
        stretches[here & 1].Position2 = new Vector2(0, here * Stretch);
        stretches[next & 1].Position2 = new Vector2(0, next * Stretch);
        dusk.Position2 = new Vector2(0, y);
    }
}
