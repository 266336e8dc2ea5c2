using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace AshBastion.Engine;

/// <summary>
/// Draws the world and the screens with one shader and few textures. Calls are collected first: pictures that are not
/// rasterised yet are then made all at once, and the world's are sorted by our own keys, because equal depths must keep
/// their order from frame to frame.
/// </summary>
public sealed class Painter : IPainter, IDisposable
{
    /// <summary>A part of a picture, or free corners, on its way to the screen.</summary>
    struct Command
    {
        public Picture Picture;
        public RegionKind Kind;
        public short Clip;
        public Color Color;
        public float A, B, C, D, X, Y;      // from the picture's units to the window's pixels
        public float Left, Top, Right, Bottom; // the part of the picture
        public int Corner, Corners;          // free corners instead of the part
        public float Wish;
        public Region? Region;
        public int Next;                     // in its group
    }

    struct Corner
    {
        public float X, Y, U, V;
        public Color Color;
    }

    const int BatchQuads = 4096;

    /// <summary>
    /// Milliseconds for which a frame waits for pictures; then it is drawn without them. A new scene may take its time;
    /// later, a picture that comes a moment late is noticed less than a game that stands still.
    /// </summary>
    const int LongestWait = 1000, ShortWait = 40;

    const int ForTextures = 2; // milliseconds of a frame, for pictures that it does not show

    const int NewScene = 20; // frames

    static readonly Picture white = new(new Vector2(8, 8), canvas => canvas.Clear(SkiaSharp.SKColors.White)) { Sharpest = 1 };
    static readonly RasterizerState unclipped = new() { CullMode = CullMode.None };
    static readonly RasterizerState clipped = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice device;
    readonly SpriteEffect vertexShader;
    readonly Effect shader;
    readonly VertexPositionColorTexture[] vertices = new VertexPositionColorTexture[BatchQuads * 4];
    readonly short[] indices = new short[BatchQuads * 6];
    readonly List<Rectangle> clips = [];
    readonly DrawOrder groups = new();
    readonly Stack<short> clipStack = new();
    Command[] commands = new Command[4096];
    Corner[] corners = new Corner[4096];
    ulong[] keys = new ulong[4096];
    int[] order = new int[4096];
    int count, cornerCount, quads, lacking;

    /// <summary>From here on a frame's commands can be seen: something opaque lies over those before.</summary>
    int seenFrom;

    /// <summary>Something lay over the whole world in the last frame.</summary>
    bool isWorldHidden;

    bool drawsScreens;
    long sceneSince;
    short clip = -1;

    ulong key;
    int part;

    /// <summary>Whose key is due with its first picture: many show none.</summary>
    Drawable? next;

    // From the units of placements to the window's pixels.
    float viewA = 1, viewB, viewC, viewD = -1, viewX, viewY;

    Texture2D? texture;
    bool repeats;
    short usedClip = -1;
    Vector2 windowSize;

    public Painter(GraphicsDevice device)
    {
        this.device = device;
        Atlas.Device = device;
        Measure(device.Viewport);
        Scenes.Changed += PrepareScene;
        vertexShader = new SpriteEffect(device);
        // The tint carries the flash, so that all pictures stay in one batch: 128 = as drawn, 255 = white, 0 = black.
        // Dark outlines keep their colour.
        shader = Shaders.Create(device, "sprite", """
            void main() { vec4 t = texture2D(ps_s0, vTexCoord0.xy); vec3 c = vFrontColor.rgb * 2.0;
              float k = smoothstep(0.10, 0.30, dot(t.rgb, vec3(0.3, 0.6, 0.1)) / max(t.a, 0.01));
              gl_FragColor = vec4(t.rgb * min(c, 1.0) + (t.a - t.rgb) * max(c - 1.0, 0.0) * k, t.a) * vFrontColor.a; }
            """);
        for (int i = 0; i < BatchQuads; i++)
        {
            (indices[i * 6], indices[i * 6 + 1], indices[i * 6 + 2]) = ((short)(i * 4), (short)(i * 4 + 1), (short)(i * 4 + 2));
            (indices[i * 6 + 3], indices[i * 6 + 4], indices[i * 6 + 5]) = ((short)(i * 4), (short)(i * 4 + 2), (short)(i * 4 + 3));
        }
    }

    /// <summary>How many times the last frame handed triangles to the device, and how many pictures were in them.</summary>
    public int Batches { get; private set; }
    public int Drawn { get; private set; }

    public void Dispose()
    {
        Scenes.Changed -= PrepareScene;
        shader.Dispose();
        vertexShader.Dispose();
    }

    /// <summary>Begins to rasterise what the scene's objects will show, also those that still wait in a pool.</summary>
    void PrepareScene(string name)
    {
        sceneSince = Time.Frame;
        Atlas.Clear();
        screens.Begin();
        if (Camera.Main is not { } camera)
        {
            Atlas.Prepare(ArtLibrary.Find(Surroundings)?.Picture, RegionKind.Repeated, Atlas.CanvasScale);
            return;
        }
        float scale = Atlas.CanvasScale * Canvas.Height / (camera.Size * 2) / Sprite.UnitsPerWorld;
        var all = new List<Drawable>();
        foreach (SceneObject root in World.Roots)
        {
            root.GetAllInChildren(true, all);
        }
        foreach (Drawable drawable in all)
        {
            drawable.Prepare(scale);
        }
    }

    readonly ScreenPreparer screens = new();

    // ---- frames ----

    /// <summary>Draws the world as the main camera sees it, then all screens over it.</summary>
    public void DrawFrame(Color background)
    {
        Viewport window = device.Viewport;
        Measure(window);
        Atlas.TakeOver(isWorldHidden ? int.MaxValue : ForTextures); // behind the loading picture nobody feels it
        device.ScissorRectangle = window.Bounds; // a list that was drawn last would cut off the next picture
        screens.Go();
        device.Clear(background);
        Batches = Drawn = 0;
        if (Camera.Main is { } camera)
        {
            DrawWorld(camera);
        }
        else if (!isWorldHidden && Time.Frame > sceneSince + 1)
        {
            DrawSurroundings(window);
        }
        Look(Vector2.Zero, Canvas.Height / Canvas.UnitsPerWorldUnit / 2, 0);
        drawsScreens = true;
        World.Guard(drawScreens ??= () => Canvas.DrawAll(this));
        drawsScreens = false;
        isWorldHidden = seenFrom > 0;
        Flush(false);
        (Atlas.Lacking, lacking) = (lacking, 0);
        clip = -1;
        clipStack.Clear();
    }

    Action? drawScreens;

    const string Surroundings = "world/common/ground";

    /// <summary>Ground in the dusk beside the canvas, where a window is wider or higher and there is no world to be seen.</summary>
    void DrawSurroundings(Viewport window)
    {
        float w = window.Width / Atlas.CanvasScale, h = window.Height / Atlas.CanvasScale;
        if ((w > Canvas.Width + 2 || h > Canvas.Height + 2) && ArtLibrary.Find(Surroundings) is { } ground)
        {
            Look(Vector2.Zero, Canvas.Height / Sprite.UnitsPerWorld / 2, 0);
            DrawTiled(ground, new Placement(1, 0, 0, 1, 0, 0), new Vector2(w, h) / Sprite.UnitsPerWorld, Vector2.Zero, new Color(90, 80, 125), 0);
            Flush(false);
        }
    }

    void Measure(Viewport window)
    {
        windowSize = new Vector2(window.Width, window.Height);
        Atlas.CanvasScale = Math.Min(window.Width / Canvas.Width, window.Height / Canvas.Height);
        Canvas.SetWindow(window.Width, window.Height);
    }

    void DrawWorld(Camera camera)
    {
        Vector2 middle = camera.Position2 + camera.Object.DrawOffset + camera.Shake;
        Look(middle, camera.Size, camera.Object.Rotation + camera.ShakeRotation);
        // What the window shows of the world, also beside the canvas, and where the camera is turned or shaken.
        float scale = viewA * viewA + viewB * viewB, w = windowSize.X / 2, h = windowSize.Y / 2;
        float wide = (w * Math.Abs(viewA) + h * Math.Abs(viewB)) / scale, high = (h * Math.Abs(viewA) + w * Math.Abs(viewB)) / scale;
        var view = new Vector4(middle.X - wide, middle.Y - high, middle.X + wide, middle.Y + high);
        List<Drawable> all = Drawable.All;
        for (int i = 0; i < all.Count; i++)
        {
            Drawable d = all[i];
            if (d.Color.A > 0)
            {
                next = d;
                d.Draw(this, view);
            }
        }
        next = null;
        Flush(true);
    }

    /// <summary>What is drawn from now on belongs together, in the order of the calls.</summary>
    internal void StartObject(ulong sortKey) => (key, part, next) = (sortKey, 0, null);

    void Look(Vector2 middle, float halfHeight, float degrees)
    {
        float scale = Atlas.CanvasScale * Canvas.Height / (halfHeight * 2);
        var (sin, cos) = MathF.SinCos(-degrees * (MathF.PI / 180));
        (viewA, viewB, viewC, viewD) = (cos * scale, -sin * scale, -sin * scale, -cos * scale);
        viewX = device.Viewport.Width / 2f - viewA * middle.X - viewC * middle.Y;
        viewY = device.Viewport.Height / 2f - viewB * middle.X - viewD * middle.Y;
    }

    // ---- the painter's calls ----

    public void Draw(Sprite sprite, in Placement at, Vector2 size, Color tint, float flash = 0) =>
        Draw(sprite.Picture, at, size, new Vector4(0, 0, 1, 1), Tint(tint, flash));

    internal void Draw(Picture picture, in Placement at, Vector2 size, Vector4 part, Color packed)
    {
        ref Command c = ref Add(picture, RegionKind.Trimmed, packed);
        Vector2 s = picture.Size;
        Place(ref c, at, size.X / s.X, size.Y / s.Y, s.X / 2, s.Y / 2);
        (c.Left, c.Top, c.Right, c.Bottom) = (part.X * s.X, part.Y * s.Y, part.Z * s.X, part.W * s.Y);
    }

    /// <summary>A group of a figure, in a placement that counts in the picture's own units, y down, from its upper left corner.</summary>
    internal void DrawLayer(Picture picture, in Placement at, Color packed)
    {
        ref Command c = ref Add(picture, RegionKind.Trimmed, packed);
        Map(ref c, at);
        c.Wish = MathF.Sqrt(viewA * viewA + viewB * viewB) / Sprite.UnitsPerWorld;
        (c.Right, c.Bottom) = (picture.Size.X, picture.Size.Y);
    }

    public void DrawPart(Sprite sprite, in Placement at, Vector2 size, Vector4 part, Color tint) =>
        Draw(sprite.Picture, at, size, part, Tint(tint, 0));

    public void DrawSliced(Sprite sprite, in Placement at, Vector2 size, Color tint, float borderScale = 1)
    {
        Vector4 b = sprite.Borders;
        Vector2 s = sprite.Size;
        if (b == Vector4.Zero || size.X <= 0 || size.Y <= 0)
        {
            Draw(sprite, at, size, tint);
            return;
        }
        float scale = ScaleOfBorders(sprite, size, borderScale);
        float kx = Math.Min(scale, size.X / Math.Max(1, b.X + b.Y)), ky = Math.Min(scale, size.Y / Math.Max(1, b.Z + b.W));
        scale = b.X + b.Y == 0 ? ky : b.Z + b.W == 0 ? kx : Math.Min(kx, ky);
        Span<float> fromX = [0, b.X, s.X - b.Y, s.X], fromY = [0, b.Z, s.Y - b.W, s.Y];
        Span<float> toX = [0, b.X * scale, size.X - b.Y * scale, size.X], toY = [0, b.Z * scale, size.Y - b.W * scale, size.Y];
        SnapInner(at, toX, toY, size);
        Color packed = Tint(tint, 0);
        for (int y = 0; y < 3; y++)
        {
            for (int x = 0; x < 3; x++)
            {
                float w = toX[x + 1] - toX[x], h = toY[y + 1] - toY[y], pw = fromX[x + 1] - fromX[x], ph = fromY[y + 1] - fromY[y];
                if (w <= 0 || h <= 0 || pw <= 0 || ph <= 0)
                {
                    continue;
                }
                ref Command c = ref Add(sprite.Picture, RegionKind.Whole, packed);
                float sx = w / pw, sy = h / ph;
                Placement p = at.Moved(toX[x] - size.X / 2, size.Y / 2 - toY[y]);
                Map(ref c, new Placement(p.A * sx, p.B * sx, -p.C * sy, -p.D * sy, p.X, p.Y).Moved(-fromX[x], -fromY[y]));
                (c.Left, c.Top, c.Right, c.Bottom) = (fromX[x], fromY[y], fromX[x + 1], fromY[y + 1]);
                c.Wish = UnitPixels(at) * scale;
            }
        }
    }

    /// <summary>A picture with ends only is scaled as a whole in the other direction.</summary>
    internal static float ScaleOfBorders(Sprite sprite, Vector2 size, float own)
    {
        Vector4 b = sprite.Borders;
        return b.Z + b.W == 0 ? size.Y / sprite.Size.Y : b.X + b.Y == 0 ? size.X / sprite.Size.X : own;
    }

    /// <summary>Puts the cuts of a nine-slice on whole pixels, where its pieces meet without a seam.</summary>
    void SnapInner(in Placement at, Span<float> x, Span<float> y, Vector2 size)
    {
        if (at.B != 0 || at.C != 0 || viewB != 0)
        {
            return;
        }
        for (int i = 1; i < 3; i++)
        {
            float px = viewA * at.A, py = viewD * at.D;
            float originX = viewA * at.X + viewX - size.X / 2 * px, originY = viewD * at.Y + viewY + size.Y / 2 * py;
            x[i] = (MathF.Round(originX + x[i] * px) - originX) / px;
            y[i] = (MathF.Round(originY - y[i] * py) - originY) / -py;
        }
    }

    public void DrawRadial(Sprite sprite, in Placement at, Vector2 size, float amount, Color tint)
    {
        amount = Math.Clamp(amount, 0, 1);
        if (amount >= 1)
        {
            Draw(sprite, at, size, tint);
            return;
        }
        ref Command c = ref Add(sprite.Picture, RegionKind.Whole, Tint(tint, 0));
        Vector2 s = sprite.Size;
        Place(ref c, at, size.X / s.X, size.Y / s.Y, s.X / 2, s.Y / 2);
        c.Corner = cornerCount;
        Color color = c.Color;
        float from = 0, end = amount * 360;
        while (from < end)
        {
            float to = Math.Min(end, (MathF.Floor(from / 45 + 0.001f) + 1) * 45);
            AddPoint(s / 2, color);
            AddPoint(Rim(from), color);
            AddPoint(Rim(to), color);
            AddPoint(s / 2, color);
            from = to;
        }
        commands[count - 1].Corners = cornerCount - commands[count - 1].Corner;

        Vector2 Rim(float degrees)
        {
            var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
            float far = 0.5f / Math.Max(Math.Abs(sin), Math.Abs(cos));
            return new Vector2(s.X * (0.5f + sin * far), s.Y * (0.5f - cos * far));
        }
    }

    public void Fill(in Placement at, Vector2 size, Color color)
    {
        ref Command c = ref Add(white, RegionKind.Whole, Tint(color, 0));
        Place(ref c, at, size.X / 4, size.Y / 4, 4, 4);
        (c.Left, c.Top, c.Right, c.Bottom) = (2, 2, 6, 6);
        c.Wish = 1;
        if (drawsScreens && color.A == 255 && clip < 0 && IsSeen(ref c, out Vector4 bounds)
            && bounds.X <= 0 && bounds.Y <= 0 && bounds.Z >= windowSize.X && bounds.W >= windowSize.Y)
        {
            seenFrom = count - 1;
        }
    }

    public void FillWithHole(in Placement at, Vector2 size, Vector4 hole, Vector2 stretch, Color color)
    {
        const int Parts = 64;
        ref Command c = ref Add(white, RegionKind.Whole, Tint(color, 0));
        Map(ref c, at);
        c.Wish = 1;
        c.Corner = cornerCount;
        Color full = c.Color;
        var middle = new Vector2(hole.X, hole.Y);
        float inner = Math.Max(0, hole.Z - hole.W), reach = size.X + size.Y + middle.Length();
        Span<float> rings = [inner, inner + (hole.Z - inner) * 0.25f, inner + (hole.Z - inner) * 0.5f, inner + (hole.Z - inner) * 0.75f, hole.Z, reach + hole.Z];
        Span<float> alphas = [0, 0.16f, 0.5f, 0.84f, 1, 1];
        // Each quarter stands around its own corner; straight pieces join them.
        Vector2 last = Vec.FromAngle(0), lastCorner = middle + stretch * new Vector2(1, -1);
        for (int i = 0; i < Parts; i++)
        {
            Vector2 side = Vec.FromAngle((i + 0.5f) * 360f / Parts), next = Vec.FromAngle((i + 1) * 360f / Parts);
            Vector2 corner = middle + stretch * new Vector2(Math.Sign(side.X), Math.Sign(side.Y));
            if (corner != lastCorner)
            {
                Band(lastCorner, last, corner, last, rings, alphas);
            }
            Band(corner, last, corner, next, rings, alphas);
            (last, lastCorner) = (next, corner);
        }
        commands[count - 1].Corners = cornerCount - commands[count - 1].Corner;

        // The rings reach beyond the cover, so it is cut off at its own edges.
        short before = clip;
        PushClip(at, size);
        commands[count - 1].Clip = clip;
        PopClip();
        clip = before;

        void Band(Vector2 from, Vector2 one, Vector2 to, Vector2 two, ReadOnlySpan<float> rings, ReadOnlySpan<float> alphas)
        {
            for (int r = 0; r < 5; r++)
            {
                Color near = Fade(full, alphas[r]), far = Fade(full, alphas[r + 1]);
                AddSolid(from + one * rings[r], near);
                AddSolid(from + one * rings[r + 1], far);
                AddSolid(to + two * rings[r + 1], far);
                AddSolid(to + two * rings[r], near);
            }
        }
    }

    public void Text(string text, in Placement at, Vector2 box, in TextStyle style, float alpha = 1)
    {
        if (text.Length == 0 || alpha <= 0)
        {
            return;
        }
        TextLayout layout = TextLayout.Of(text, style);
        int outline = (int)MathF.Round(style.Outline / style.Size * 100);
        Color ink = style.OutlineColor.WithAlpha(style.OutlineColor.A / 255f * alpha * style.Color.A / 255f);
        if (style.Shadow > 0)
        {
            Letters(layout, at, box, style, outline, -style.Shadow, ink, false);
        }
        if (outline > 0)
        {
            Letters(layout, at, box, style, outline, 0, ink, false);
        }
        Letters(layout, at, box, style, 0, 0, style.Color.WithAlpha(style.Color.A / 255f * alpha), true);
    }

    void Letters(TextLayout layout, in Placement at, Vector2 box, in TextStyle style, int outline, float lift, Color color, bool tagged)
    {
        float size = style.Size, scale = size / Glyphs.Em, top = layout.Size.Y / 2 + lift;
        Color packed = Tint(color, 0);
        for (int n = 0; n < layout.Lines.Count; n++)
        {
            TextLine line = layout.Lines[n];
            float start = style.Align switch { TextAlign.Left => -box.X / 2, TextAlign.Right => box.X / 2 - line.Width, _ => -line.Width / 2 };
            float y = top - TextLayout.BaseLine(n, size);
            for (int k = 0; k < line.Runs.Count; k++)
            {
                TextRun run = line.Runs[k];
                Color own = tagged && run.Color is { } other ? Tint(other.WithAlpha(color.A / 255f), 0) : packed;
                float x = start + run.X;
                for (int i = 0; i < run.Text.Length; i++)
                {
                    int letter = run.Text[i];
                    if (char.IsHighSurrogate(run.Text[i]) && i + 1 < run.Text.Length)
                    {
                        letter = char.ConvertToUtf32(run.Text[i], run.Text[++i]);
                    }
                    if (letter != ' ' && Glyphs.Get(letter, style.Weight, outline) is { } picture)
                    {
                        ref Command c = ref Add(picture, RegionKind.Trimmed, own);
                        // The picture's corner lies above and left of the place where the letter starts on its base line.
                        Placement p = at.Moved(x - Glyphs.Margin * scale, y + (Glyphs.Margin + Fonts.Ascent * Glyphs.Em) * scale);
                        float slant = MathF.Tan(style.Slant * (MathF.PI / 180)), down = Glyphs.Margin + Fonts.Ascent * Glyphs.Em;
                        var letterAt = new Placement(p.A * scale, p.B * scale, -(p.C + p.A * slant) * scale, -(p.D + p.B * slant) * scale, p.X, p.Y);
                        Map(ref c, slant == 0 ? letterAt : letterAt.Moved(slant * down, 0));
                        (c.Right, c.Bottom) = (picture.Size.X, picture.Size.Y);
                        c.Wish = UnitPixels(at) * scale;
                    }
                    x += Fonts.Advance(style.Weight, letter) * size;
                }
            }
        }
    }

    public void PushClip(in Placement at, Vector2 size)
    {
        float x = viewA * at.X + viewC * at.Y + viewX, y = viewB * at.X + viewD * at.Y + viewY;
        float a = viewA * at.A + viewC * at.B, b = viewB * at.A + viewD * at.B, c = viewA * at.C + viewC * at.D, d = viewB * at.C + viewD * at.D;
        float w = (Math.Abs(a) * size.X + Math.Abs(c) * size.Y) / 2, h = (Math.Abs(b) * size.X + Math.Abs(d) * size.Y) / 2;
        Rectangle window = device.Viewport.Bounds;
        int left = (int)Math.Clamp(MathF.Round(x - w), 0, window.Width), top = (int)Math.Clamp(MathF.Round(y - h), 0, window.Height);
        int right = (int)Math.Clamp(MathF.Round(x + w), left, window.Width), bottom = (int)Math.Clamp(MathF.Round(y + h), top, window.Height);
        var rectangle = new Rectangle(left, top, right - left, bottom - top);
        clipStack.Push(clip);
        clips.Add(clip < 0 ? rectangle : Rectangle.Intersect(clips[clip], rectangle));
        clip = (short)(clips.Count - 1);
    }

    public void PopClip() => clip = clipStack.Pop();

    // ---- free shapes, for lines and ribbons ----

    /// <summary>
    /// Four corners in the world, in a circle, with the places in the picture (or none, for a plain colour).
    /// </summary>
    internal void Quad(Picture? picture, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector4 part, Color start, Color end)
    {
        ref Command command = ref Add(picture ?? white, picture is null ? RegionKind.Whole : RegionKind.Repeated, Color.White);
        Map(ref command, new Placement(1, 0, 0, 1, 0, 0));
        command.Corner = cornerCount;
        command.Corners = 4;
        command.Wish = picture is null ? 1 : UnitPixels(new Placement(1, 0, 0, 1, 0, 0)) / Sprite.UnitsPerWorld;
        if (picture is null)
        {
            part = new Vector4(4, 4, 4, 4);
        }
        start = Tint(start, 0);
        end = Tint(end, 0);
        AddCorner(a, part.X, part.Y, start);
        AddCorner(b, part.Z, part.Y, end);
        AddCorner(c, part.Z, part.W, end);
        AddCorner(d, part.X, part.W, start);
    }

    /// <summary>Repeats a picture over a rectangle; <paramref name="shift"/> is the picture's point in the rectangle's corner.</summary>
    internal void DrawTiled(Sprite sprite, in Placement at, Vector2 size, Vector2 shift, Color tint, float flash)
    {
        ref Command c = ref Add(sprite.Picture, RegionKind.Repeated, Tint(tint, flash));
        float unit = 1 / Sprite.UnitsPerWorld, w = size.X / unit, h = size.Y / unit;
        Place(ref c, at, unit, unit, w / 2 + shift.X, h / 2 + shift.Y);
        (c.Left, c.Top, c.Right, c.Bottom) = (shift.X, shift.Y, w + shift.X, h + shift.Y);
    }

    // ---- collecting ----

    internal static Color Tint(Color c, float flash)
    {
        if (flash <= 0)
        {
            return new Color((byte)((c.R + 1) >> 1), (byte)((c.G + 1) >> 1), (byte)((c.B + 1) >> 1), c.A);
        }
        // A flash goes to the tint itself: a white one to white, that of fire to orange.
        float f = 0.5f * (1 + Math.Min(1, flash));
        return new Color((byte)(c.R * f), (byte)(c.G * f), (byte)(c.B * f), c.A);
    }

    static Color Fade(Color c, float alpha) => new(c.R, c.G, c.B, (byte)(c.A * alpha));

    ref Command Add(Picture picture, RegionKind kind, Color packed)
    {
        if (count == commands.Length)
        {
            Array.Resize(ref commands, count * 2);
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref order, count * 2);
        }
        if (next is not null)
        {
            StartObject(next.Key);
        }
        keys[count] = key | (uint)Math.Min(part++, 0xfff);
        order[count] = count;
        ref Command c = ref commands[count++];
        c = default;
        (c.Picture, c.Kind, c.Clip, c.Color) = (picture, kind, clip, packed);
        return ref c;
    }

    /// <summary>Puts the picture's point (<paramref name="middleX"/>, <paramref name="middleY"/>) on the placement's origin.</summary>
    void Place(ref Command c, in Placement at, float scaleX, float scaleY, float middleX, float middleY)
    {
        Map(ref c, new Placement(at.A * scaleX, at.B * scaleX, -at.C * scaleY, -at.D * scaleY, at.X, at.Y).Moved(-middleX, -middleY));
        c.Wish = Math.Max(c.Wish, UnitPixels(at) * Math.Max(Math.Abs(scaleX), Math.Abs(scaleY)));
    }

    void Map(ref Command c, in Placement p)
    {
        c.A = viewA * p.A + viewC * p.B;
        c.B = viewB * p.A + viewD * p.B;
        c.C = viewA * p.C + viewC * p.D;
        c.D = viewB * p.C + viewD * p.D;
        c.X = viewA * p.X + viewC * p.Y + viewX;
        c.Y = viewB * p.X + viewD * p.Y + viewY;
    }

    /// <summary>Pixels of one unit of a placement. A popup that is opening counts as open.</summary>
    float UnitPixels(in Placement at)
    {
        float scale = MathF.Sqrt(MathF.Max(at.A * at.A + at.B * at.B, at.C * at.C + at.D * at.D)), view = MathF.Sqrt(viewA * viewA + viewB * viewB);
        const float Whole = 1 / Canvas.UnitsPerWorldUnit;
        return view * (scale < Whole * 1.2f ? Math.Max(scale, Whole) : scale);
    }

    void AddPoint(Vector2 p, Color color) => AddCorner(p, p.X, p.Y, color);

    void AddSolid(Vector2 p, Color color) => AddCorner(p, 4, 4, color);

    void AddCorner(Vector2 p, float u, float v, Color color)
    {
        if (cornerCount == corners.Length)
        {
            Array.Resize(ref corners, cornerCount * 2);
        }
        corners[cornerCount++] = new Corner { X = p.X, Y = p.Y, U = u, V = v, Color = color };
    }

    // ---- to the device ----

    /// <param name="isWorld">Sorted by the keys. A crowd overlaps everywhere: only a screen's pictures can be gathered by their texture.</param>
    void Flush(bool isWorld)
    {
        FindRegions(isWorld && isWorldHidden ? count : seenFrom);
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        texture = null;
        if (isWorld)
        {
            Array.Sort(keys, order, 0, count);
            for (int i = 0; i < count; i++)
            {
                Emit(ref commands[order[i]]);
            }
        }
        else
        {
            groups.Begin(device.Viewport);
            for (int i = seenFrom; i < count; i++)
            {
                Group(i);
            }
            for (int g = 0; g < groups.Count; g++)
            {
                for (int i = groups[g]; i >= 0; i = commands[i].Next)
                {
                    Emit(ref commands[i]);
                }
            }
        }
        Send();
        device.RasterizerState = unclipped;
        count = cornerCount = seenFrom = 0;
        clips.Clear();
        key = 0;
    }

    /// <summary>Looks up what is to be drawn, and waits a little for what is to be seen and not there yet.</summary>
    /// <param name="from">Nobody sees the commands before this one, and nobody has to wait for them.</param>
    void FindRegions(int from)
    {
        bool missing = false;
        for (int i = 0; i < count; i++)
        {
            ref Command c = ref commands[i];
            c.Region = RegionOf(ref c);
            missing |= c.Region is null;
        }
        long start = missing ? Environment.TickCount64 : 0;
        int longest = Time.Frame - sceneSince < NewScene || from > 0 ? LongestWait : ShortWait;
        for (int i = 0; missing && i < count; i++)
        {
            ref Command c = ref commands[i];
            if (c.Region is not null || !IsSeen(ref c, out _))
            {
                continue;
            }
            // It may have come while another one was waited for.
            c.Region = RegionOf(ref c);
            while (c.Region is null && i >= from)
            {
                if (!Atlas.TakeOver(c.Picture))
                {
                    // One frame waits for it. If the next ones did, too, the game would stand still until it comes.
                    if (Environment.TickCount64 - start >= longest || c.Picture.IsLate && longest == ShortWait)
                    {
                        c.Picture.IsLate = true;
                        break;
                    }
                    Atlas.Wait(10);
                }
                c.Region = RegionOf(ref c);
            }
            lacking += c.Region is null ? 1 : 0;
        }
    }

    /// <summary>Puts a picture beside others from its texture, or leaves it out where nothing of it can be seen.</summary>
    void Group(int index)
    {
        ref Command c = ref commands[index];
        if (c.Region is not { } region || c.Color.A == 0 || !IsSeen(ref c, out Vector4 bounds))
        {
            return;
        }
        if (c.Clip >= 0)
        {
            Rectangle open = clips[c.Clip];
            if (bounds.X >= open.Left && bounds.Y >= open.Top && bounds.Z <= open.Right && bounds.W <= open.Bottom)
            {
                c.Clip = -1; // nothing of it would be cut off
            }
            else
            {
                bounds = new Vector4(Math.Max(bounds.X, open.Left), Math.Max(bounds.Y, open.Top), Math.Min(bounds.Z, open.Right), Math.Min(bounds.W, open.Bottom));
                if (bounds.Z <= bounds.X || bounds.W <= bounds.Y)
                {
                    return;
                }
            }
        }
        c.Next = -1;
        int before = groups.Add(region.Page, c.Clip, bounds, index);
        if (before >= 0)
        {
            commands[before].Next = index;
        }
    }

    /// <param name="bounds">What it may touch: left, top, right, bottom in pixels.</param>
    bool IsSeen(ref Command c, out Vector4 bounds)
    {
        if (c.Corners > 0)
        {
            bounds = new Vector4(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
            for (int i = c.Corner; i < c.Corner + c.Corners; i++)
            {
                float cx = c.A * corners[i].X + c.C * corners[i].Y + c.X, cy = c.B * corners[i].X + c.D * corners[i].Y + c.Y;
                bounds = new Vector4(Math.Min(bounds.X, cx), Math.Min(bounds.Y, cy), Math.Max(bounds.Z, cx), Math.Max(bounds.W, cy));
            }
        }
        else
        {
            Vector4 part = Part(ref c);
            float wide = (part.Z - part.X) / 2, high = (part.W - part.Y) / 2, middleX = part.X + wide, middleY = part.Y + high;
            if (wide <= 0 || high <= 0)
            {
                bounds = default;
                return false;
            }
            float x = c.A * middleX + c.C * middleY + c.X, y = c.B * middleX + c.D * middleY + c.Y;
            float reachX = Math.Abs(c.A) * wide + Math.Abs(c.C) * high, reachY = Math.Abs(c.B) * wide + Math.Abs(c.D) * high;
            bounds = new Vector4(x - reachX, y - reachY, x + reachX, y + reachY);
        }
        return bounds.Z > 0 && bounds.W > 0 && bounds.X < windowSize.X && bounds.Y < windowSize.Y;
    }

    static Region? RegionOf(ref Command c)
    {
        float need = MathF.Sqrt(MathF.Max(c.A * c.A + c.B * c.B, c.C * c.C + c.D * c.D));
        if (c.Kind == RegionKind.Whole)
        {
            need = Math.Min(need, c.Wish);      // the middle of a nine-slice is stretched, and shows no more for it
        }
        return Atlas.Get(c.Picture, c.Kind, c.Corners > 0 ? c.Wish : Math.Max(need, 0.001f), Math.Max(c.Wish, 0.02f));
    }

    /// <summary>What is to be drawn of a picture, without its empty margins.</summary>
    static Vector4 Part(ref Command c) => c.Region is { Kind: not RegionKind.Repeated } region
        ? new Vector4(Math.Max(c.Left, region.Left), Math.Max(c.Top, region.Top), Math.Min(c.Right, region.Right), Math.Min(c.Bottom, region.Bottom))
        : new Vector4(c.Left, c.Top, c.Right, c.Bottom);

    void Emit(ref Command c)
    {
        if (c.Region is not { } region)
        {
            return;
        }
        if (region.Page.Texture != texture || c.Clip != usedClip)
        {
            Send();
            (texture, usedClip, repeats) = (region.Page.Texture, c.Clip, region.Kind == RegionKind.Repeated);
        }
        Drawn++;
        if (c.Corners > 0)
        {
            for (int i = 0; i < c.Corners; i += 4)
            {
                if (quads == BatchQuads)
                {
                    Send();
                }
                for (int k = 0; k < 4; k++)
                {
                    ref Corner p = ref corners[c.Corner + i + k];
                    Vertex(quads * 4 + k, ref c, region, p.X, p.Y, p.U, p.V, p.Color);
                }
                quads++;
            }
            return;
        }
        Vector4 part = Part(ref c);
        if (part.Z <= part.X || part.W <= part.Y)
        {
            return;
        }
        if (quads == BatchQuads)
        {
            Send();
        }
        int at = quads++ * 4;
        Vertex(at, ref c, region, part.X, part.Y, part.X, part.Y, c.Color);
        Vertex(at + 1, ref c, region, part.Z, part.Y, part.Z, part.Y, c.Color);
        Vertex(at + 2, ref c, region, part.Z, part.W, part.Z, part.W, c.Color);
        Vertex(at + 3, ref c, region, part.X, part.W, part.X, part.W, c.Color);
    }

    void Vertex(int at, ref Command c, Region region, float x, float y, float u, float v, Color color)
    {
        ref VertexPositionColorTexture vertex = ref vertices[at];
        vertex.Position = new Vector3(c.A * x + c.C * y + c.X, c.B * x + c.D * y + c.Y, 0);
        vertex.TextureCoordinate = new Vector2(region.U + u * region.PerUnitU, region.V + v * region.PerUnitV);
        vertex.Color = color;
    }

    void Send()
    {
        if (quads == 0)
        {
            return;
        }
        if (usedClip >= 0)
        {
            device.ScissorRectangle = clips[usedClip];
            device.RasterizerState = clipped;
        }
        else
        {
            device.RasterizerState = unclipped;
        }
        device.SamplerStates[0] = repeats ? SamplerState.LinearWrap : SamplerState.LinearClamp;
        vertexShader.CurrentTechnique.Passes[0].Apply();
        shader.CurrentTechnique.Passes[0].Apply();
        device.Textures[0] = texture;
        device.DrawUserIndexedPrimitives(PrimitiveType.TriangleList, vertices, 0, quads * 4, indices, 0, quads * 2);
        Batches++;
        quads = 0;
    }
}
