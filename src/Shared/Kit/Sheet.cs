namespace AshBastion.Game;

/// <summary>
/// A screen that knows the wide canvas: in a wide window its object has 2560 x 1440 units, and its blocks have two places
/// (<see cref="Engine.Build.Wide"/>). Every other screen is a portrait sheet that stands in the middle, as large as it fits.
/// </summary>
public interface IWide;

/// <summary>As large as the canvas that it lies on, whatever shape that takes.</summary>
public sealed class FillsCanvas : Component, IFits
{
    public override void OnCreated() => Fit();

    public void Fit()
    {
        if (Object.Parent?.Get<Element>() is { } canvas && Object.Get<Element>() is { } element)
        {
            element.Size = canvas.Size;
        }
    }
}

/// <summary>
/// Where a portrait screen stands on the wide canvas: its frame in the middle, in its own size if there is room. A veil lies over
/// the whole window then, and of several such screens only the one in front is seen.
/// </summary>
public sealed class Sheet : Component, IFits
{
    const float Margin = 32;        // above and below, in canvas units
    internal const int VeilColour = 0x150c22;
    internal const float VeilAlpha = 0.84f;

    float top, bottom;      // 0, 0: all of it, from edge to edge
    CanvasGroup group = null!;
    Panel panel = null!;
    Cover? veil;
    Color tallColour;
    SceneObject? shade;

    /// <summary>None where the parent's canvas has one shape only, or is a part of another screen.</summary>
    public static Sheet? Over(EngineObject parent)
    {
        var o = parent as SceneObject ?? ((Component)parent).Object;
        if (!Canvas.IsShaped(o) || o.GetInParents<Sheet>() is not null)
        {
            return null;
        }
        var size = o.Get<Element>()!.Size;
        var place = o.Group(size.X / 2, size.Y / 2, Canvas.Width, Canvas.Height, "Sheet");
        return place.Object.Add(new Sheet { group = place.Object.Add<CanvasGroup>() });
    }

    /// <summary>From where to where the screen reaches on the portrait canvas, with its ribbon and what hangs below.</summary>
    public void Spans(float from, float to)
    {
        (top, bottom) = (from, to);
        Fit();
    }

    internal void Finish(Panel built)
    {
        panel = built;
        // A cover that nobody sees only stops clicks, as while a request is under way.
        veil = built.Object.Children.Select(static child => child.Get<Cover>()).FirstOrDefault(static cover => cover is { BlocksInput: true, Element.CoversWindow: true, Color.A: > 0 });
        if (veil is not null)
        {
            tallColour = veil.Color;
            shade = Shade(veil, Canvas.Width / 2, Canvas.Height / 2).Object;
        }
        Fit();
    }

    /// <summary>Darker round the popup: of the page only its edges are seen.</summary>
    internal static Image Shade(Cover veil, float x, float y) => veil.Image("ui/wide/popup-shade", x, y, 3000, 2360);

    public void Fit()
    {
        bool isWide = Canvas.IsWide;
        float height = Canvas.WideHeight + 2 * Canvas.BeyondWide;
        float scale = !isWide ? 1 : bottom == 0 ? height / Canvas.Height : Math.Min(1, (height - 2 * Margin) / (bottom - top));
        Object.LocalScale = new Vector3(scale);
        Object.LocalPosition = new Vector3(0, isWide && bottom > 0 ? ((top + bottom) / 2 - Canvas.Height / 2) * scale : 0, 0);
        if (veil is not null && shade is not null)
        {
            // Words without a frame need it darker, and say so.
            veil.Color = isWide ? Colors.Rgb(VeilColour, Math.Max(VeilAlpha, tallColour.A / 255f)) : tallColour;
            shade.SetActive(isWide);
            shade.LocalScale = new Vector3(1 / scale);
        }
    }

    public override void LateFrameTick()
    {
        if (Canvas.IsWide && panel.Alive())
        {
            group.Alpha = veil is null || !panel.Object.ActiveSelf || IsInFront() ? 1 : 0;
        }
    }

    bool IsInFront()
    {
        for (int i = Panel.Opened.Count - 1; i >= 0; i--)
        {
            var other = Panel.Opened[i];
            if (ReferenceEquals(other, panel))
            {
                return true;
            }
            if (other.Alive() && other.active && other.Object.Parent?.Get<Sheet>() is { veil: not null })
            {
                return false;
            }
        }
        return true;
    }
}

/// <summary>Tells a screen that moves its blocks by itself when all of them have gone back to their places.</summary>
public sealed class AfterFit : Component, IFits
{
    Action then = null!;

    /// <summary>To be called when the screen is built: what comes later is placed later.</summary>
    public static void Add(EngineObject screen, Action then) => screen.Group(0, 0, 0, 0, "Fitted").Object.Add(new AfterFit { then = then });

    public void Fit() => then();
}

/// <summary>There in a window of one shape only.</summary>
public sealed class OnlyWide : Component, IFits
{
    public void Fit() => Object.SetActive(Canvas.IsWide);
}

public static class Sheets
{
    /// <summary>A layer over the whole canvas that follows its shape.</summary>
    public static Element WholeLayer(this EngineObject parent, string name)
    {
        var layer = parent.Layer(name);
        layer.Object.Add(new FillsCanvas());
        return layer;
    }

    public static T ForWide<T>(this T block) where T : Component
    {
        block.Object.Add(new OnlyWide()).Fit();
        return block;
    }

    /// <summary>The ground of a popup that has two places of its own: in a wide window as dark as behind every sheet.</summary>
    public static Cover Veil(this Panel popup, float tall)
    {
        var veil = popup.Cover(Sheet.VeilColour, Canvas.IsWide ? Sheet.VeilAlpha : tall);
        if (Canvas.IsWide)
        {
            Sheet.Shade(veil, Canvas.WideWidth / 2, Canvas.WideHeight / 2);
        }
        return veil;
    }

    /// <summary>Light from behind that fills a wide window to its sides.</summary>
    public static void WideRays(this Panel sheet, float y, int rgb = 0xffd25e) =>
        sheet.Image("ui/common/rays", Canvas.Width / 2, y, 4000, 4000).Colour(rgb, 0.14f).ForWide().Object.Add(new Turning { speed = 4 });

    /// <summary>The frame of a popup on a screen with two shapes: 1640 x 824 in a wide window, with its ribbon and its close button.</summary>
    public static Image WidePopup(this Image frame, Button close)
    {
        const float W = 1640, H = 824;
        frame.Wide(Canvas.WideWidth / 2, 740, W, H);
        frame.Object.Child("ribbon")?.Get<Element>()?.Wide(W / 2, 26);
        close.Wide(W - 34, 30);
        return frame;
    }

    /// <summary>Tells how much of the portrait canvas a screen takes, so that a wide window shows it as large as it fits.</summary>
    public static void Spans(this Panel panel, float top, float bottom) => panel.Object.Parent?.Get<Sheet>()?.Spans(top, bottom);

    /// <summary>Moves a bubble's box sideways, away from its tail, until it stands whole in the window; in a tall one, on the canvas.</summary>
    public static void KeepInWindow(this Element box, float edge)
    {
        // The tail may be growing out of nothing just now: what it stands on has the true size.
        float unit = Math.Abs(box.Object.Parent?.Parent?.WorldScale.X ?? 1), window = Canvas.IsWide ? Canvas.WindowInWorld.X : Canvas.Width / Canvas.UnitsPerWorldUnit;
        float tail = box.Object.Parent?.Position2.X ?? 0, room = Math.Max(0, window / 2 - (box.Width / 2 + edge) * unit);
        box.Object.LocalPosition = box.Object.LocalPosition with { X = (Math.Clamp(tail, -room, room) - tail) / Math.Max(1e-5f, unit) };
    }
}
