using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Writes screens. The parent is an object or any of its components; x and y are the middle of the new thing, counted from
/// the parent's upper left corner, y down, so that numbers can be read off a picture. See <see cref="Canvas"/> for a screen.
/// </summary>
public static class Build
{
    static SceneObject Of(EngineObject parent) => parent as SceneObject ?? ((Component)parent).Object;

    /// <summary>An empty rectangle to put things in.</summary>
    public static Element Group(this EngineObject parent, float x, float y, float w, float h, string name = "Group")
    {
        var o = new SceneObject(name, Of(parent));
        return o.Add(new Element(w, h)).Place(x, y);
    }

    /// <summary>An empty rectangle that covers its parent.</summary>
    public static Element Layer(this EngineObject parent, string name = "Layer")
    {
        var size = Of(parent).Get<Element>()?.Size ?? new Vector2(Canvas.Width, Canvas.Height);
        return parent.Group(size.X / 2, size.Y / 2, size.X, size.Y, name);
    }

    /// <summary>A picture by its resource path. Without a size it has its native one; without a height it keeps its proportions.</summary>
    public static Image Image(this EngineObject parent, string? sprite, float x, float y, float w = 0, float h = 0)
    {
        var picture = string.IsNullOrEmpty(sprite) ? null : ArtLibrary.Find(sprite);
        var native = picture?.Size ?? new Vector2(w, w);
        if (w <= 0)
        {
            (w, h) = (native.X, native.Y);
        }
        else if (h <= 0)
        {
            h = native.X > 0 ? w * native.Y / native.X : w;
        }
        var group = parent.Group(x, y, w, h, sprite is null ? "Image" : sprite[(sprite.LastIndexOf('/') + 1)..]);
        return group.Object.Add(new Image { Sprite = picture });
    }

    /// <summary>A picture of which groups move one by one.</summary>
    public static Puppet Puppet(this EngineObject parent, string sprite, float x, float y, float w = 0, float h = 0)
    {
        var image = parent.Image(sprite, x, y, w, h);
        image.Enabled = false;
        return image.Object.Add(new Puppet { Sprite = image.Sprite });
    }

    /// <summary>A creature that stands on a screen, moving: <c>.Play("Walk")</c>. x, y is the middle of its picture.</summary>
    public static FigureRenderer Figure(this EngineObject parent, string sprite, float x, float y, float height)
    {
        var place = parent.Group(x, y, height, height, "Figure");
        var figure = new FigureRenderer(sprite) { WalksByItself = false };
        float scale = height / (figure.Sprite?.Size.Y ?? height) * Sprite.UnitsPerWorld;
        new SceneObject("Body", place.Object) { LocalScale = new Vector3(scale) }.Add(figure);
        return figure;
    }

    /// <summary>The stick on the screen. Anywhere in the area a press brings it there.</summary>
    public static Joystick Joystick(this EngineObject parent, float x, float y, float w, float h, float stickX, float stickY, float size = 320)
    {
        var area = parent.Group(x, y, w, h, "Joystick");
        var plate = area.Group(stickX, stickY, size, size, "Plate");
        var picture = ArtLibrary.Find("ui/common/joystick");
        plate.Object.Add(new Image { Sprite = picture?.Layer("")?.Sprite });
        var knob = plate.Group(size / 2, size / 2, size, size, "Knob");
        knob.Object.Add(new Image { Sprite = picture?.Layer("knob")?.Sprite });
        return area.Object.Add(new Joystick { Plate = plate.Object, Knob = knob.Object, Reach = size * 0.2875f });
    }

    /// <summary>One line of text; what is too long for the width gets smaller letters.</summary>
    public static Label Text(this EngineObject parent, string text, float x, float y, float w, float size)
    {
        var group = parent.Group(x, y, w, MathF.Ceiling(size * Fonts.LineHeight), "Text");
        return group.Object.Add(new Label { Text = text, FontSize = size, Shrinks = true });
    }

    /// <summary>A text whose lines break at the width; it starts at the top of its box.</summary>
    public static Label Paragraph(this EngineObject parent, string text, float x, float y, float w, float h, float size)
    {
        var group = parent.Group(x, y, w, h, "Text");
        return group.Object.Add(new Label { Text = text, FontSize = size, Wraps = true, Shrinks = h > 0, Row = TextRow.Top });
    }

    /// <summary>A picture that can be pressed. Give it a text or icons as children: they move with it.</summary>
    public static Button Button(this EngineObject parent, string? sprite, float x, float y, float w, float h, Action? onClick = null)
    {
        var face = parent.Image(sprite, x, y, w, h);
        var button = face.Object.Add(new Button { Face = face });
        if (onClick is not null)
        {
            button.onClick.Add(onClick);
        }
        return button;
    }

    /// <summary>An area without a picture that can be pressed.</summary>
    public static Button Area(this EngineObject parent, float x, float y, float w, float h, Action? onClick = null)
    {
        var area = parent.Group(x, y, w, h, "Area");
        area.CoversWindow = IsWhole(area);
        var button = area.Object.Add<Button>();
        if (onClick is not null)
        {
            button.onClick.Add(onClick);
        }
        return button;
    }

    /// <summary>A plain rectangle over the whole parent that stops clicks.</summary>
    public static Cover Cover(this EngineObject parent, int rgb = 0x150c22, float alpha = 0.72f)
    {
        var layer = parent.Layer("Cover");
        layer.CoversWindow = IsWhole(layer);
        return layer.Object.Add(new Cover { Color = Colors.Rgb(rgb, alpha), BlocksInput = true });
    }

    /// <summary>A plain rectangle.</summary>
    public static Cover Plate(this EngineObject parent, float x, float y, float w, float h, int rgb, float alpha = 1)
    {
        var plate = parent.Group(x, y, w, h, "Plate");
        plate.CoversWindow = IsWhole(plate);
        return plate.Object.Add(new Cover { Color = Colors.Rgb(rgb, alpha) });
    }

    /// <summary>What covers the whole canvas covers the whole window: no click and no look goes past it.</summary>
    static bool IsWhole(Element e) => (e.Size.X >= Canvas.Width && e.Size.Y >= Canvas.Height || e.Size.X >= Canvas.WideWidth && e.Size.Y >= Canvas.WideHeight)
        && e.Object.Parent?.Get<Element>() is { } parent && Vector2.Distance(e.PlaceInParent, parent.Size / 2) < 1;

    public static Toggle Toggle(this EngineObject parent, string? on, string? off, float x, float y, float w, float h, ToggleGroup? group = null)
    {
        var element = parent.Group(x, y, w, h, "Toggle");
        var toggle = element.Object.Add<Toggle>();
        toggle.OffMark = off is null ? null : element.Image(off, w / 2, h / 2, w, h).Object;
        toggle.OnMark = on is null ? null : element.Image(on, w / 2, h / 2, w, h).Object;
        toggle.OnMark?.SetActive(false);
        toggle.Group = group;
        return toggle;
    }

    /// <summary>A list to scroll. Put things into its Content, or give that a Column, Row or Grid that fits.</summary>
    public static ScrollView Scroll(this EngineObject parent, float x, float y, float w, float h, bool horizontal = false)
    {
        var view = parent.Group(x, y, w, h, "Scroll");
        view.Object.Add<Mask>();
        var content = new SceneObject("Content", view.Object);
        content.Add(new Element(w, h) { Pivot = new Vector2(0, 1) }).Place(w / 2, h / 2);
        return view.Object.Add(new ScrollView { Content = content, Horizontal = horizontal, Vertical = !horizontal });
    }

    /// <summary>Makes this object place its children side by side. Its size follows them.</summary>
    public static LayoutGroup Row(this EngineObject parent, float spacing = 0, bool fits = true) =>
        Of(parent).Add(new LayoutGroup { Kind = LayoutKind.Row, Spacing = new Vector2(spacing), Fits = fits });

    /// <summary>Makes this object place its children one below the other. Its height follows them.</summary>
    public static LayoutGroup Column(this EngineObject parent, float spacing = 0, bool fits = true) =>
        Of(parent).Add(new LayoutGroup { Kind = LayoutKind.Column, Spacing = new Vector2(spacing), Fits = fits });

    /// <summary>Makes this object place its children in rows of cells. Its height follows them.</summary>
    public static LayoutGroup Grid(this EngineObject parent, int columns, float cellWidth, float cellHeight, float spacingX = 0, float spacingY = 0, bool fits = true) =>
        Of(parent).Add(new LayoutGroup
        {
            Kind = LayoutKind.Grid,
            Columns = columns,
            CellSize = new Vector2(cellWidth, cellHeight),
            Spacing = new Vector2(spacingX, spacingY),
            Fits = fits,
        });

    /// <summary>Wheel and hand over this frame move the list that stands in it, the one of several that is shown.</summary>
    public static void Scrolls(this Component frame, params ScrollView[] lists) => frame.Object.Add(new ScrollsFor { Lists = lists });

    // ---- the second place, in a wide window ----

    /// <summary>
    /// Where this stands on the wide canvas (x, y is its middle, from the parent's upper left corner), and how large, if that differs:
    /// <code>
    /// var start = home.Button(ButtonKind.Gold, "START", 540, 1405, 540, 218).Wide(1990, 937);
    /// </code>
    /// Call it before putting anything in, where the size changes. Only what stands on a canvas made with "wide" needs it.
    /// </summary>
    public static T Wide<T>(this T block, float x, float y, float w = 0, float h = 0, float scale = 1, Edge keeps = Edge.None, Edge reaches = Edge.None) where T : Component
    {
        block.Object.Add(new TwoPlaces { Place = new Vector2(x, y), Size = new Vector2(w, h), Scale = scale, Edge = keeps, Reaches = reaches }).Begin();
        return block;
    }

    /// <summary>The same for a block that stands so far from its portrait place.</summary>
    public static T WideBy<T>(this T block, float right, float down) where T : Component
    {
        var at = block.Object.Get<Element>()!.PlaceInParent;
        return block.Wide(at.X + right, at.Y + down);
    }

    // ---- looks, to be chained ----

    public static T Colour<T>(this T graphic, int rgb, float alpha = 1) where T : Graphic
    {
        graphic.Color = Colors.Rgb(rgb, alpha);
        return graphic;
    }

    /// <summary>Clicks end here.</summary>
    public static T Blocks<T>(this T graphic) where T : Graphic
    {
        graphic.BlocksInput = true;
        return graphic;
    }

    public static T Named<T>(this T component, string name) where T : Component
    {
        component.Object.Name = name;
        return component;
    }

    public static T Hidden<T>(this T component, bool hidden = true) where T : Component
    {
        component.Object.SetActive(!hidden);
        return component;
    }

    public static T Turned<T>(this T component, float degrees) where T : Component
    {
        component.Object.LocalRotation = degrees;
        return component;
    }

    public static Image Fills(this Image image, FillKind kind, float amount = 1)
    {
        (image.Fill, image.FillAmount) = (kind, amount);
        return image;
    }

    public static Label Left(this Label label)
    {
        label.Align = TextAlign.Left;
        return label;
    }

    public static Label Right(this Label label)
    {
        label.Align = TextAlign.Right;
        return label;
    }

    public static Label Centred(this Label label)
    {
        (label.Align, label.Row) = (TextAlign.Centre, TextRow.Middle);
        return label;
    }

    /// <summary>The heavy letters with outline and shadow that titles, buttons and numbers have.</summary>
    public static Label Bold(this Label label, int outline = 0x1c1228)
    {
        label.Weight = FontWeight.Black;
        return label.Outlined(outline);
    }

    public static Label Outlined(this Label label, int outline = 0x1c1228)
    {
        if (label.Weight == FontWeight.Bold)
        {
            label.Weight = FontWeight.ExtraBold;
        }
        (label.Outline, label.Shadow, label.OutlineColor) = (0.08f, 0.07f, Colors.Rgb(outline));
        return label;
    }
}
