/*
 * Builds the scene of one film and sets it to any later moment on request. The constructor reads
 * the tables, stacks city, wall, ground, shadows and cast in drawing order, and makes one Act for
 * each person a row names. Show(t) is then called with rising times: it begins the acts that are
 * due, lets them write into the fields of their Actor or into the camera, and afterwards places
 * everybody, sorts them by depth and moves the world. Acts build on the state left by earlier
 * ones, so time cannot run backwards and the order of the rows matters.
 */
using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Game;

/// <summary>
/// Plays the little films. Who is in them and what they do stands in texts/films: "cast" puts everybody in his place, "rows"
/// tells from when to when somebody does something, and each row goes on from where those before it have led.
/// </summary>
public sealed class FilmStage
{
    /// <summary>
    /// The tables count in these units from the upper left corner, with y growing downwards; Spot
    /// translates into the scene.
    /// </summary>
    public const float Width = 2560, Height = 1440;

    /// <summary>How far there is scenery, for windows of any shape.</summary>
    const float Left = -440, Right = 3000, Bottom = 2500;

    /// <summary>
    /// One line of the cast table. An order replaces y when the depth is sorted, and -1 puts
    /// somebody behind the wall; hidden 1 lets him begin invisible.
    /// </summary>
    public sealed class CastRow
    {
        public string film = "", who = "", picture = "", tint = "";
        public float width, x, y, step;
        public string faces = "right";
        public float? order;
        public int hidden;
    }

    public sealed class ActRow
    {
        /// <summary>
        /// Several names joined by '+' do the same thing at once. What a and b mean depends on
        /// does: for a move they are x and y, for a sound a is its name.
        /// </summary>
        public string film = "", who = "", does = "", a = "", b = "", ease = "";
        public float at;
        /// <summary>
        /// The column is called "for", a keyword in C#. With 0 the act is complete as soon as it
        /// begins.
        /// </summary>
        [System.Text.Json.Serialization.JsonPropertyName("for")] public float seconds;
    }

    /// <summary>Where it plays: the chapter whose ground and wall it has, where the wall stands, and how dark the city lies.</summary>
    sealed record Place(string World, float Wall, int Veil, float Dark);

    /// <summary>
    /// The keys are the names of the films: they must equal the film column of both tables and the
    /// name given to the constructor, which throws for an unknown one.
    /// </summary>
    static readonly Dictionary<string, Place> places = new()
    {
        ["bus"] = new("01-burnt-road", 700, 0x3a2358, 0.28f),
        ["oven"] = new("09-volcano-rim", 720, 0x4a1f3c, 0.42f),
        ["queue"] = new("08-haunted-fairground", 690, 0x2c1a58, 0.42f),
    };

    /// <summary>
    /// Must stay below places, because static initialisers run in the order of the text.
    /// </summary>
    public static string[] Names { get; } = [.. places.Keys];

    /// <summary>
    /// Acts change only these fields; Show carries them into the scene. So several acts can work on
    /// one person in the same moment, one moving him while another makes him hop.
    /// </summary>
    sealed class Actor
    {
        public SceneObject Object = null!;
        public FigureRenderer? Figure;
        public Image? Picture, Shadow;
        public Vector2 At, Size = Vector2.One;
        public float Side = 1, Hop, Lean, Turn, Alpha = 1;
        public float? Order;
        public Color Tint = Color.White;

        public float Line => Order ?? At.Y;

        public void Show()
        {
            // y grows downwards here, so subtracting the hop lifts him. At y 1100 with a hop of
            // 100 he is drawn at 1000, while his depth still follows 1100.
            Object.LocalPosition = Spot(At - new Vector2(0, Hop));
            Object.LocalScale = new Vector3(Size.X * Side, Size.Y, 1);
            Object.LocalRotation = -Turn;
            Object.SetActive(Alpha > 0);
            var color = Tint.WithAlpha(Alpha);
            if (Figure is not null)
            {
                (Figure.Lean, Figure.Color) = (-Lean, color);
            }
            Picture?.Color = color;
            if (Shadow is not null)
            {
                // The shadow lies in a layer of its own, so it must be moved and faded here too.
                // It uses At without the hop and therefore stays on the ground.
                Shadow.Object.LocalPosition = Spot(At);
                Shadow.Object.LocalScale = new Vector3(Size.X);
                Shadow.Alpha = Alpha;
            }
        }
    }

    /// <summary>Something under way: what it changes began like this.</summary>
    sealed class Act
    {
        /// <summary>
        /// Begin fills From, To and Value from the state at that moment, and Play goes between
        /// them. Actor is null where the name is not in the cast, which suits only acts that need
        /// nobody, such as sound and zoom.
        /// </summary>
        public ActRow Row = null!;
        public Actor? Actor;
        public Vector2 From, To;
        public float Value;
        public bool HasBegun, IsOver;
    }

    readonly SceneObject world;
    readonly Element shadows, actors;
    readonly Dictionary<string, Actor> cast = [];
    readonly List<Actor> standing = [];
    readonly List<Act> acts = [];
    readonly List<Actor> pieces = [];
    Vector2 looksAt = new(Width / 2, Height / 2), shake;
    float zoom = 1;

    public FilmStage(EngineObject parent, string name)
    {
        // The order of these calls is the order of drawing: whoever is behind the wall must come
        // after the city and before the ground, which brings the wall.
        var root = parent.Group(Width / 2, Height / 2, Width, Height, name);
        world = root.Object;
        var place = places[name];
        var rows = Read<CastRow>("cast").FindAll(row => row.film == name);
        BuildCity(root, place);
        var behind = root.Layer("Behind the wall");
        BuildGround(root, place);
        shadows = root.Layer("Shadows");
        actors = root.Layer("Cast");
        foreach (var row in rows)
        {
            // Those behind the wall are not in standing: they are neither sorted nor placed again
            // by Show and keep the position Enter gave them.
            var actor = Enter(row, row.order == -1 ? behind : actors);
            if (row.order != -1)
            {
                standing.Add(actor);
            }
            // Any number of rows may be called "still", since no act can address them. Other names
            // should occur once in a film, as a later row takes over the name.
            if (row.who != "still")
            {
                cast[row.who] = actor;
            }
        }
        foreach (var row in Read<ActRow>("rows").FindAll(row => row.film == name))
        {
            foreach (string who in row.who.Split('+'))
            {
                // One act for each person, because each has his own starting values.
                acts.Add(new Act { Row = row, Actor = cast.GetValueOrDefault(who) });
            }
        }
        if (acts.Exists(act => act.Row.does == "burst"))
        {
            for (int i = 0; i < 26; i++)
            {
                // They begin hidden and wait for Throw, which finds its pieces by index. Being in
                // standing too, they are sorted among the cast.
                pieces.Add(Enter(new CastRow { picture = "effects/popcorn", width = 88, hidden = 1 }, actors));
                standing.Add(pieces[i]);
            }
        }
        // Rows that start at 0 begin here already, their sounds included.
        Show(0);
    }

    static List<T> Read<T>(string table) where T : new() => Table.Parse(table, Resources.Load<string>("films/" + table)!.TrimEnd()).Read<T>();

    /// <summary>
    /// The middle (1280, 720) becomes (0, 0), and the upper left corner becomes (-1280, 720).
    /// </summary>
    static Vector3 Spot(Vector2 at) => new(at.X - Width / 2, Height / 2 - at.Y, 0);

    // ---- scenery ----

    static void BuildCity(Element root, Place place)
    {
        const float Large = 1.28f, Middle = 459;
        foreach (var (picture, x) in new[] { ("ui/home/wing-left", -508f), ("ui/home/wing-right", 3066f), ("ui/home/background", 1279f) })
        {
            var size = ArtLibrary.Find(picture)?.Size ?? Vector2.Zero;
            root.Image(picture, x, Middle, size.X * Large, size.Y * Large);
        }
        // With the wall at 700 the veil reaches from -850 to 750. The 50 below the wall line
        // vanish under the ground, so no gap shows.
        root.Plate(Width / 2, place.Wall / 2 - 400, 2 * Width, place.Wall + 900, place.Veil, place.Dark);
    }

    static void BuildGround(Element root, Place place)
    {
        const float Tile = 900, Brick = 64 * 1.75f, Ink = 10, Shade = 50, Dusk = 980;
        string folder = "world/" + place.World + "/";
        for (float y = place.Wall; y < Bottom; y += Tile)
        {
            for (float x = Left; x < Right; x += Tile)
            {
                // One unit larger than the grid, so that neighbours overlap and no seam shows
                // between them.
                root.Image(folder + "ground", x + Tile / 2, y + Tile / 2, Tile + 1, Tile + 1);
            }
        }
        root.Image("effects/dusk", Width / 2, place.Wall + Dusk / 2, 2 * Width, Dusk);
        // Goes on where the dusk ends, 980 below the wall line, and keeps the lower part dark in
        // tall windows.
        root.Plate(Width / 2, place.Wall + Dusk + 500, 2 * Width, 1000, 0x1d1040, 0.8f);
        root.Plate(Width / 2, place.Wall + 10 + Shade / 2, 2 * Width, Shade, 0x1c1228, 0.35f);
        for (float x = Left; x < Right; x += Brick)
        {
            root.Image(folder + "wall", x + Brick / 2, place.Wall + 10 - Brick / 2, Brick + 1, Brick);
        }
        // Drawn last, as it covers the edge where the bricks meet the ground.
        root.Plate(Width / 2, place.Wall + 10, 2 * Width, Ink, 0x1c1228);
    }

    Actor Enter(CastRow row, Element layer)
    {
        var place = layer.Group(0, 0, 0, 0, row.who).Object;
        var sprite = ArtLibrary.Find(row.picture) ?? throw new InvalidOperationException($"The films want {row.picture}.");
        // The lift raises the picture until its base line lies on the actor's position. A sprite
        // 200 wide and 300 high with its base line at 280, shown 100 wide, has scale 0.5 and lift
        // (280 - 150) * 0.5 = 65.
        float scale = row.width / sprite.Size.X, lift = (sprite.BaseLine - sprite.Size.Y / 2) * scale;
        var actor = new Actor
        {
            Object = place,
            At = new Vector2(row.x, row.y),
            Side = row.faces == "left" ? -1 : 1,
            Order = row.order,
            Alpha = 1 - row.hidden,
            Tint = ColourOf(row.tint),
        };
        if (row.picture.StartsWith("figures/", StringComparison.Ordinal))
        {
            // The body is a child and carries lift and scale itself, because Show overwrites
            // position and scale of the parent.
            var body = new SceneObject("Body", place) { LocalPosition = new Vector3(0, lift, 0), LocalScale = new Vector3(scale * Sprite.UnitsPerWorld) };
            actor.Figure = body.Add(new FigureRenderer(row.picture) { Unscaled = true, WalksByItself = false, Shadow = false, StepStart = row.step });
        }
        else
        {
            actor.Picture = place.Image(row.picture, 0, 0, row.width, sprite.Size.Y * scale);
            actor.Picture.Object.LocalPosition = new Vector3(0, lift, 0);
        }
        // The shadows' layer lies in front of the wall, so whoever is behind it gets none; nor do
        // decals and pictures whose base line is their middle.
        if (lift != 0 && row.order != -1 && !row.picture.Contains("decal"))
        {
            float width = row.width * 0.6f;
            actor.Shadow = shadows.Image("effects/shadow", 0, 0, width, width * 0.3f);
        }
        actor.Show();
        return actor;
    }

    /// <summary>
    /// The first character, the # of #ff8800, is skipped. An empty cell gives white.
    /// </summary>
    static Color ColourOf(string text) => text.Length == 0 ? Color.White : Colors.Rgb(int.Parse(text.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture));

    // ---- playing ----

    /// <param name="t">Seconds from the beginning; never less than before.</param>
    public void Show(float t)
    {
        // Shakes add themselves up in Play, so the sum must start from nothing each time.
        shake = Vector2.Zero;
        foreach (var act in acts)
        {
            // A finished act is not played again; what it wrote last stays, and a later act can
            // start from there.
            if (act.IsOver || t < act.Row.at)
            {
                continue;
            }
            bool begins = !act.HasBegun;
            if (begins)
            {
                act.HasBegun = true;
                Begin(act);
            }
            // A row at 2 lasting 4 seconds has a share of 0.25 at t = 3. The first test also keeps
            // a duration of 0 from being a divisor.
            float share = act.Row.seconds <= 0 ? 1 : Math.Min(1, (t - act.Row.at) / act.Row.seconds);
            // Set before the last Play, which still runs with share 1, so that an act reaches its
            // end exactly even when the frames skip over it.
            act.IsOver = share >= 1;
            Play(act, share, At(act.Row.ease, share), t);
        }
        foreach (var actor in standing)
        {
            actor.Show();
        }
        Sort();
        world.LocalScale = new Vector3(zoom);
        // Brings the point looked at to the middle: for (1680, 720) at zoom 2 the world moves by
        // -800, and the point lands at 400 * 2 - 800 = 0. The shake is added after zooming and
        // keeps its size.
        world.LocalPosition = -Spot(looksAt) * zoom + new Vector3(shake, 0);
    }

    static float At(string ease, float t) => ease switch
    {
        "in" => t * t,
        "out" => Ease.OutCubic.At(t),
        "inout" => t * t * (3 - 2 * t),
        "back" => Ease.OutBack.At(t),
        "bounce" => Ease.OutBounce.At(t),
        _ => t,
    };

    /// <summary>
    /// An empty cell means the given default; any other text must be a number, or Parse throws.
    /// </summary>
    static float Number(string text, float otherwise) => text.Length == 0 ? otherwise : float.Parse(text, CultureInfo.InvariantCulture);

    void Begin(Act act)
    {
        var (row, actor) = (act.Row, act.Actor);
        // In these acts a is a word or a colour and must not be parsed. A new act with text in a
        // has to join the list.
        float a = Number(row.does is "play" or "face" or "tint" or "sound" or "part" ? "" : row.a, 0);
        switch (row.does)
        {
            case "move":
                act.From = actor!.At;
                // An empty cell keeps that coordinate, so a row can move somebody along one axis
                // only.
                act.To = new Vector2(Number(row.a, actor.At.X), Number(row.b, actor.At.Y));
                break;
            case "size":
                act.From = actor!.Size;
                act.To = new Vector2(a, Number(row.b, a));
                break;
            // Single numbers fill both halves of the vector, so that one Lerp in Play serves every
            // kind of act.
            case "lean": (act.From, act.To) = (new Vector2(actor!.Lean), new Vector2(a)); break;
            case "turn": (act.From, act.To) = (new Vector2(actor!.Turn), new Vector2(a)); break;
            case "fade": (act.From, act.To) = (new Vector2(actor!.Alpha), new Vector2(a)); break;
            case "play": actor!.Figure?.Play(row.a); break;
            case "face": actor!.Side = row.a == "left" ? -1 : 1; break;
            case "tint": actor!.Tint = ColourOf(row.a); break;
            case "sound": AudioManager.Instance.PlaySound(Enum.Parse<SoundName>(row.a)); break;
            case "zoom":
                // b must hold x and y with one space between them; a, the zoom to reach, is read
                // in Play.
                var spot = row.b.Split(' ');
                (act.From, act.Value) = (looksAt, zoom);
                act.To = new Vector2(Number(spot[0], 0), Number(spot[1], 0));
                break;
        }
    }

    void Play(Act act, float share, float eased, float t)
    {
        var (row, actor, now) = (act.Row, act.Actor, Vector2.Lerp(act.From, act.To, eased));
        switch (row.does)
        {
            case "move": actor!.At = now; break;
            case "size": actor!.Size = now; break;
            case "lean": actor!.Lean = now.X; break;
            case "turn": actor!.Turn = now.X; break;
            case "fade": actor!.Alpha = now.X; break;
            // Hop gets the plain share, since it brings its own curve; the ease column has no
            // effect here.
            case "hop": actor!.Hop = Hop(Number(row.a, 0), (int)Number(row.b, 1), share); break;
            case "part": actor!.Figure?.Part(row.a).Angle = -Number(row.b, 0) * eased; break;
            // With the shaker switched off, gliding zooms are left out entirely and only cuts,
            // rows without duration, still move the camera.
            case "zoom" when CameraShaker.IsOn || row.seconds <= 0:
                looksAt = now;
                zoom = MathHelper.Lerp(act.Value, Number(row.a, 1), eased);
                break;
            case "shake" when CameraShaker.IsOn:
                shake += new Vector2(MathF.Sin(t * 95), 0.7f * MathF.Cos(t * 83)) * (Number(row.a, 0) * (1 - share));
                break;
            // Gets seconds instead of the share. The last piece lands after about 1.1 seconds, so
            // a shorter row would leave some in the air.
            case "burst": Throw(t - row.at); break;
        }
    }

    /// <summary>Several hops get lower, the last one to 40 %.</summary>
    static float Hop(float high, int times, float share)
    {
        float at = share * times;
        int number = Math.Min(times - 1, (int)at);
        float t = at - number;
        // Three hops of 100 at share 0.5 are in the middle of the second: number 1, t 0.5, factor
        // 0.7, height 70. A single hop skips the factor, which would divide by 0. At share 1 the
        // number is held at the last hop, t is 1 and the height 0.
        return high * (times > 1 ? MathHelper.Lerp(1, 0.4f, number / (times - 1f)) : 1) * 4 * t * (1 - t);
    }

    /// <summary>Popcorn for everybody.</summary>
    void Throw(float since)
    {
        for (int i = 0; i < pieces.Count; i++)
        {
            // Fractions of these multiples scatter evenly and come out the same at each call,
            // which random numbers would not: every piece needs the same target in every frame.
            float spread = i * 0.618034f % 1, other = i * 0.7548777f % 1;
            // Each piece starts 0.012 s after the one before and flies 0.75 to 0.83 s; the clamp
            // holds it at the start before and at its target afterwards.
            float t = Math.Clamp((since - 0.012f * i) / (0.75f + 0.08f * spread), 0, 1);
            var to = new Vector2(i % 2 == 1 ? 485 + 74 * i : 735 + 82 * i, 1130 + 170 * spread);
            var piece = pieces[i];
            piece.At = Vector2.Lerp(new Vector2(1985, 800), to, t);
            // Sorted by where it will land, so its depth does not change in flight.
            piece.Order = to.Y;
            piece.Hop = (430 + 260 * other) * 4 * t * (1 - t);
            piece.Turn = (300 + 40 * i) * t;
            piece.Alpha = t > 0 ? 1 : 0;
        }
    }

    /// <summary>Who stands nearer is drawn later.</summary>
    void Sort()
    {
        bool moved = false;
        for (int i = 1; i < standing.Count; i++)
        {
            // From one frame to the next the list is nearly sorted, which suits insertion. The
            // strict comparison leaves people on the same line in their order, so they do not
            // flicker.
            for (int k = i; k > 0 && standing[k].Line < standing[k - 1].Line; k--)
            {
                (standing[k], standing[k - 1]) = (standing[k - 1], standing[k]);
                moved = true;
            }
        }
        for (int i = 0; moved && i < standing.Count; i++)
        {
            // Sending all of them to the end, one after another, makes the order of siblings equal
            // to the list; it is needed only when a swap took place.
            standing[i].Object.MoveToLastSibling();
        }
    }
}
