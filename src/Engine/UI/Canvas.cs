using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Root of a piece of the user interface: 1080 x 1920 canvas units around the world's origin, 100 to a world unit.
/// Its objects are drawn in the order of the hierarchy; canvases by their order, higher ones in front. Screens are written like this,
/// with numbers read off a picture of 1080 x 1920 (x, y is the middle of a thing, from the upper left corner of its parent):
/// <code>
/// var screen = Canvas.Make("Home", order: 10).Object;
/// screen.Image("ui/home/background", 540, 960);                          // in its native size
/// var box = screen.Image("ui/common/panel", 540, 800, 900, 700);         // nine-slice where the picture has borders
/// box.Text("Best time", 200, 60, 300, 34).Colour(0xcfc4ea).Left();       // one line; a longer text gets smaller letters
/// box.Paragraph("Fires 2 rockets.", 450, 300, 600, 200, 29);             // lines break at the width
/// box.Button("ui/common/button-gold", 450, 500, 540, 218, () => Start()).Text("START", 270, 96, 460, 88);
/// var list = box.Scroll(450, 600, 800, 400);
/// var rows = list.Content.Column(spacing: 12);                           // the content grows with its rows
/// foreach (var name in names) rows.Group(0, 0, 800, 96).Text(name, 400, 48, 700, 30);
/// </code>
/// House-style buttons, panels, counters and popups are in the game's Kit.
/// </summary>
public sealed class Canvas : Component, IFits
{
    public const float Width = 1080, Height = 1920, UnitsPerWorldUnit = 100;

    /// <summary>The wide canvas. It grows to 1920 in height where a window is less than 16:9.</summary>
    public const float WideWidth = 2560, WideHeight = 1440;

    static readonly List<Canvas> all = [];
    int order;
    bool takesShape;

    // ---- the window's shape ----

    /// <summary>
    /// True in a window of 4:3 or wider. Screens then stand on 2560 x 1440 units, else on 1080 x 1920. Both canvases lie over the
    /// same 10.8 x 19.2 units of the world in the window's middle, and are equally large at 4:3: nothing jumps at the border.
    /// </summary>
    public static bool IsWide { get; private set; }

    /// <summary>How far the window reaches beyond the upper and the lower edge of the wide canvas, in its units: 0 from 16:9 on, 240 at 4:3.</summary>
    public static float BeyondWide { get; private set; }

    /// <summary>World units for one unit of the wide canvas.</summary>
    public static float WideUnit { get; private set; } = 1 / UnitsPerWorldUnit;

    /// <summary>What the window shows, in world units round the origin of the screens.</summary>
    public static Vector2 WindowInWorld => Vector2.Max(Vector2.One, Camera.WindowSize) * new Vector2(Width, Height) / UnitsPerWorldUnit;

    /// <summary>Tells the window's size in pixels. Screens that know both shapes fit themselves in.</summary>
    public static void SetWindow(float width, float height)
    {
        var size = new Vector2(width, height) / Math.Min(width / Width, height / Height) / new Vector2(Width, Height);
        if (size == Camera.WindowSize || width < 1 || height < 1)
        {
            return;
        }
        Camera.WindowSize = size;
        IsWide = width * 3 >= height * 4;
        float pixels = Math.Min(width / WideWidth, height / WideHeight);
        BeyondWide = IsWide ? (height / pixels - WideHeight) / 2 : 0;
        WideUnit = pixels / (height / Height) / UnitsPerWorldUnit;
        foreach (var root in World.Roots)
        {
            Fit(root);
        }
    }

    static void Fit(SceneObject o)
    {
        for (int i = 0; i < o.Components.Count; i++)
        {
            (o.Components[i] as IFits)?.Fit();
        }
        for (int i = 0; i < o.Children.Count; i++)
        {
            Fit(o.Children[i]);
        }
    }

    void IFits.Fit()
    {
        if (takesShape)
        {
            Object.LocalScale = new Vector3(IsWide ? WideUnit : 1 / UnitsPerWorldUnit);
            Object.Get<Element>()!.Size = IsWide ? new Vector2(WideWidth, WideHeight) : new Vector2(Width, Height);
        }
    }

    /// <summary>True where an object's canvas follows the window's shape, so that what is placed on it needs two places.</summary>
    public static bool IsShaped(SceneObject o) => o.GetInParents<Canvas>() is { takesShape: true };

    const double FadeTime = 0.13; // seconds

    /// <summary>What was switched off and is still fading, with the time at which it is gone.</summary>
    static readonly Dictionary<SceneObject, (double End, double Time)> leaving = [];

    /// <summary>What lies whole behind something opaque: it works on, but nobody has to draw it.</summary>
    public static HashSet<SceneObject> Covered { get; } = [];

    static List<SceneObject> unseen = [];

    static Canvas()
    {
        World.SceneEnded += () =>
        {
            DropFaded();
            unseen.RemoveAll(static o => o.IsDestroyed);
            Covered.RemoveWhere(static o => o.IsDestroyed);
        };
        World.WasReset += static () => SetWindow(Width, Height);
    }

    /// <summary>Lets an object that was just switched off fade from the screen. It is as it was, but for that picture: nothing in it works or can be pressed.</summary>
    public static void FadeOut(SceneObject o, double seconds = FadeTime)
    {
        leaving[o] = (Time.Real + seconds, seconds);
        DropFaded(); // a game without a window never draws
    }

    static void DropFaded()
    {
        foreach (var (o, (end, _)) in leaving)
        {
            if (o.IsDestroyed || o.ActiveSelf || end <= Time.Real)
            {
                leaving.Remove(o);
            }
        }
    }

    /// <summary>
    /// Has what an object and its children show rasterised while there is time. A new scene's objects are prepared by
    /// themselves; this is for what is filled later, and seen later still.
    /// </summary>
    public static void Prepare(SceneObject o)
    {
        if (!unseen.Contains(o))
        {
            unseen.Add(o);
        }
    }

    internal static List<SceneObject> TakeUnseen()
    {
        if (unseen.Count == 0)
        {
            return unseen;
        }
        var taken = unseen;
        unseen = [];
        return taken;
    }

    /// <summary>Active canvases, from back to front.</summary>
    public static IReadOnlyList<Canvas> All => all;

    /// <param name="wide">It has 2560 x 1440 units in a wide window; else 1080 x 1920 in every one.</param>
    public static Canvas Make(string name, int order = 0, bool wide = false)
    {
        var o = new SceneObject(name) { LocalScale = new Vector3(1 / UnitsPerWorldUnit) };
        o.Add(new Element(Width, Height));
        var canvas = o.Add(new Canvas { order = order, takesShape = wide });
        ((IFits)canvas).Fit();
        return canvas;
    }

    public override void OnActivated() => Insert();

    public override void OnDeactivated() => all.Remove(this);

    void Insert()
    {
        int at = all.Count;
        while (at > 0 && all[at - 1].order > order)
        {
            at--;
        }
        all.Insert(at, this);
    }

    /// <summary>Canvas units from the upper left corner, y down, as they are read off a picture.</summary>
    public static Vector2 ToWorld(Vector2 canvas) => new((canvas.X - Width / 2) / UnitsPerWorldUnit, (Height / 2 - canvas.Y) / UnitsPerWorldUnit);

    public static Vector2 FromWorld(Vector2 world) => new(world.X * UnitsPerWorldUnit + Width / 2, Height / 2 - world.Y * UnitsPerWorldUnit);

    // ---- drawing ----

    /// <summary>Draws all canvases. The window calls it after the world, with a view of 10.8 x 19.2 units round the origin.</summary>
    public static void DrawAll(IPainter painter)
    {
        for (int i = 0; i < all.Count; i++)
        {
            Draw(all[i].Object, painter, 1, Vector2.Zero, Everything);
        }
        DropFaded();
        Focus.DrawRing(painter);
    }

    static readonly Vector4 Everything = new(-1e6f, -1e6f, 1e6f, 1e6f);

    /// <param name="shift">World units by which pressed buttons move what they carry.</param>
    /// <param name="view">What masks leave visible: left, bottom, right, top in the world.</param>
    /// <param name="isLeaving">Its own group has already been switched off, and does not count.</param>
    static void Draw(SceneObject o, IPainter painter, float alpha, Vector2 shift, Vector4 view, bool isLeaving = false)
    {
        Element? element = null;
        bool masked = false;
        var parts = o.Components;
        for (int i = 0; i < parts.Count; i++)
        {
            switch (parts[i])
            {
                case Element e: element = e; break;
                case CanvasGroup { Enabled: true } g when !isLeaving: alpha *= g.Alpha; break;
                case Mask { Enabled: true }: masked = true; break;
            }
        }
        if (alpha < 0.003f)
        {
            return;
        }
        var at = Placement.Of(o);
        at = at with { X = at.X + shift.X, Y = at.Y + shift.Y };
        var centre = element is null ? at : at.Moved(element.Centre.X, element.Centre.Y);
        var size = element is null ? Vector2.Zero : element.CoversWindow ? element.SizeOverWindow(centre) : element.Size;
        if (masked)
        {
            painter.PushClip(centre, size);
            var half = new Vector2(Math.Abs(centre.A) * size.X + Math.Abs(centre.C) * size.Y, Math.Abs(centre.B) * size.X + Math.Abs(centre.D) * size.Y) / 2;
            view = new Vector4(Math.Max(view.X, centre.X - half.X), Math.Max(view.Y, centre.Y - half.Y),
                Math.Min(view.Z, centre.X + half.X), Math.Min(view.W, centre.Y + half.Y));
        }
        float press = 0;
        for (int i = 0; i < parts.Count; i++)
        {
            switch (parts[i])
            {
                case Graphic { Enabled: true } g when InView(centre, g.DrawnSize(size), view): g.Paint(painter, centre, size, alpha); break;
                case Drawable { Enabled: true } d when painter is Painter window: DrawInScreen(d, window, alpha, view); break;
                case Selectable s: press = Math.Max(press, s.PressDepth); break;
            }
        }
        if (press > 0)
        {
            shift += new Vector2(-at.C * press, -at.D * press);
        }
        var children = o.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (Covered.Count > 0 && Covered.Contains(children[i]))
            {
                continue;
            }
            if (children[i].ActiveSelf)
            {
                Draw(children[i], painter, alpha, shift, view);
            }
            else if (leaving.Count > 0 && leaving.TryGetValue(children[i], out var fade) && fade.End > Time.Real)
            {
                Draw(children[i], painter, alpha * (float)((fade.End - Time.Real) / fade.Time), shift, view, isLeaving: true);
            }
        }
        if (masked)
        {
            painter.PopClip();
        }
    }

    static void DrawInScreen(Drawable d, Painter painter, float alpha, Vector4 view)
    {
        var color = d.Color;
        d.Color = color.WithAlpha(color.A / 255f * alpha);
        d.Draw(painter, view);
        d.Color = color;
    }

    static bool InView(in Placement at, Vector2 size, Vector4 view)
    {
        float x = (Math.Abs(at.A) * size.X + Math.Abs(at.C) * size.Y) / 2, y = (Math.Abs(at.B) * size.X + Math.Abs(at.D) * size.Y) / 2;
        return at.X + x >= view.X && at.X - x <= view.Z && at.Y + y >= view.Y && at.Y - y <= view.W;
    }

    // ---- what lies under a point ----

    /// <summary>
    /// The topmost object under a point that takes clicks: a control, or a picture that stops them
    /// (<see cref="Graphic.BlocksInput"/>). None where there is only the world.
    /// </summary>
    public static SceneObject? ObjectAt(Vector2 world)
    {
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (Hit(all[i].Object, world) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    static SceneObject? Hit(SceneObject o, Vector2 world)
    {
        Element? element = null;
        bool target = false, masked = false, open = false;
        var parts = o.Components;
        for (int i = 0; i < parts.Count; i++)
        {
            var part = parts[i];
            if (part.IsDestroyed || !part.Enabled)
            {
                continue;
            }
            switch (part)
            {
                case Element e: element = e; break;
                case CanvasGroup { BlocksInput: false }: return null;
                case Mask: masked = true; break;
                case Cover cover when cover.IsOpenAt(world): open = true; break;
                case Graphic { BlocksInput: true } or IPointerTarget: target = true; break;
            }
        }
        if (masked && element is not null && !element.Contains(world))
        {
            return null;
        }
        var children = o.Children;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].ActiveSelf && Hit(children[i], world) is { } found)
            {
                return found;
            }
        }
        return target && !open && element is not null && element.Contains(world) ? o : null;
    }
}
