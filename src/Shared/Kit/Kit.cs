using System.Globalization;

namespace AshBastion.Game;

/// <summary>The colour of a button says what it does.</summary>
public enum ButtonKind
{
    /// <summary>The one main action of a screen.</summary>
    Gold,

    /// <summary>Claim, confirm.</summary>
    Green,

    /// <summary>Everything else.</summary>
    Blue,

    /// <summary>Leave, delete.</summary>
    Red,

    /// <summary>Not possible now.</summary>
    Grey,
}

/// <summary>Orders of canvases, from back to front: what may open over what.</summary>
public static class ScreenOrder
{
    public const int Hud = 0, Screens = 10, LevelUp = 20, Pause = 30, Revive = 40, Results = 50, Details = 60, Questions = 70, Tutorial = 80, Loading = 90;
}

/// <summary>A class that builds its own screen when <see cref="Kit.Panel{T}"/> makes it.</summary>
public interface ILayout
{
    /// <summary>Makes the children and fills the fields. The object is still inactive, so that nothing has started.</summary>
    void Build();
}

/// <summary>
/// Screens in the style of the house, on top of the engine's <see cref="Engine.Build"/>. A screen is one partial class:
/// <code>
/// public sealed partial class BagPanel : Panel            // BagPanel.cs: what it does
/// public sealed partial class BagPanel : ILayout          // BagPanel.Layout.cs: how it is built
/// {
///     void ILayout.Build()
///     {
///         var box = this.Popup("Bag", 960, 1200, out closeButton);        // cover, frame, ribbon, close button
///         title = box.Title("38/120", 480, 130, 400, 46);
///         var cells = box.ScrollGrid(480, 640, 900, 860, 4, 184, 209);    // put cells in: cells.Item()
///         sell = box.Button(ButtonKind.Green, "Sell", 480, 1130, 300, 110);
///     }
/// }
/// canvas.Panel&lt;BagPanel&gt;().Show();
/// </code>
/// </summary>
public static class Kit
{
    public const int Ink = 0x1c1228, QuietText = 0xcfc4ea, NumberText = 0xffd84a, PanelFill = 0x352b52;

    /// <summary>What has grown or is owned; what is missing or over. The tag "color=red" writes in the latter.</summary>
    public const int GoodText = 0x8df25a, BadText = 0xff6a5a;

    /// <summary>Makes a screen that covers its parent. It waits, hidden, for its Show.</summary>
    public static T Panel<T>(this EngineObject parent) where T : Panel, new()
    {
        bool hasTwoShapes = typeof(IWide).IsAssignableFrom(typeof(T));
        var sheet = hasTwoShapes ? null : Sheet.Over(parent);
        var layer = (sheet ?? parent).Layer(typeof(T).Name);
        if (hasTwoShapes)
        {
            layer.Object.Add(new FillsCanvas());
        }
        // Off before anything is added: nothing may start before the layout is complete.
        layer.Object.SetActive(false);
        var panel = new T { canvasGroup = layer.Object.Add<CanvasGroup>() };
        layer.Object.Add(panel);
        (panel as ILayout)?.Build();
        sheet?.Finish(panel);
        return panel;
    }

    /// <summary>Loads what every screen uses. Called once at the start of the program.</summary>
    public static void Prepare() => Focus.Ring = ArtLibrary.Find("ui/common/focus");

    // ---- texts ----

    /// <summary>Heavy letters with outline: titles, numbers, what stands on buttons.</summary>
    public static Label Title(this EngineObject parent, string text, float x, float y, float w, float size) =>
        parent.Text(text, x, y, w, size).Bold();

    /// <summary>Names under icons and beside numbers.</summary>
    public static Label Caption(this EngineObject parent, string text, float x, float y, float w, float size = 28) =>
        parent.Text(text, x, y, w, size).Outlined();

    // ---- buttons ----

    static readonly string[] buttonSprites = ["button-gold", "button-green", "button-blue", "button-red", "button-grey"];

    /// <summary>A button with its text. <see cref="TextOf"/> gives the label. It turns grey while it is not interactable.</summary>
    public static Button Button(this EngineObject parent, ButtonKind kind, string text, float x, float y, float w, float h, Action? onClick = null, float textSize = 0)
    {
        var button = parent.Button("ui/common/" + buttonSprites[(int)kind], x, y, w, h);
        float scale = Math.Clamp(h / 120, 0.6f, 1.25f);
        button.Face!.BorderScale = scale;
        button.DisabledSprite = ArtLibrary.Find("ui/common/button-grey");
        button.DisabledOutline = Colors.Rgb(Ink);
        button.Object.Name = text.Length > 0 ? text : "Button";
        if (text.Length > 0)
        {
            float size = textSize > 0 ? textSize : Math.Min(88, MathF.Round(h * 0.4f));
            button.Title(text, w / 2, h / 2 - 8 * scale, w - 56 * scale, size).Bold(kind == ButtonKind.Gold ? 0x7a2f1c : Ink);
        }
        if (onClick is not null)
        {
            button.AddListener(onClick);
        }
        return button;
    }

    /// <summary>A button with a price below its text, such as START and what it costs. The label of the price comes back.</summary>
    public static Button PriceButton(this EngineObject parent, ButtonKind kind, string text, string icon, string price, float x, float y, float w, float h, out Label priceLabel, Action? onClick = null)
    {
        var button = parent.Button(kind, text, x, y, w, h, onClick, h * 0.4f);
        button.Costs = true;
        float scale = button.Face!.BorderScale, low = h - 16 * scale;
        if (text.Length > 0)
        {
            TextOf(button)!.Element.Place(w / 2, low * 0.35f);
        }
        float middle = text.Length > 0 ? low * 0.75f : low * 0.5f, size = text.Length > 0 ? h * 0.24f : h * 0.36f;
        var picture = button.Image(icon, w / 2 - size * 0.9f, middle, size * 1.3f, size * 1.3f);
        picture.KeepsProportions = true;
        priceLabel = button.Title(price, w / 2 + size * 1.1f, middle, w / 2 - 40 * scale, size).Bold(kind == ButtonKind.Gold ? 0x7a2f1c : Ink);
        priceLabel.Element.Place(w / 2 + (w / 2 - 40 * scale) / 2, middle);
        priceLabel.Left();
        if (priceLabel.PreferredWidth > priceLabel.Element.Width)
        {
            // A word, not a number: both share the whole width.
            float words = Math.Min(priceLabel.PreferredWidth + 2, w - 44 * scale - size * 1.5f), left = (w - words - size * 1.5f) / 2;
            picture.Element.Place(left + size * 0.65f, middle);
            priceLabel.Element.Width = words;
            priceLabel.Element.Place(left + size * 1.5f + words / 2, middle);
        }
        return button;
    }

    /// <summary>The picture of a film at the left of a button that is paid with one. The text has the rest.</summary>
    public static Image Film(this Button button, float x, float size)
    {
        var film = button.Image("ui/common/video", x, TextOf(button)!.Element.PlaceInParent.Y, size, size);
        button.ShowFilm(film, true);
        return film;
    }

    /// <summary>For a button that takes films only at times.</summary>
    public static void ShowFilm(this Button button, Image film, bool isShown)
    {
        const float Gap = 8;
        film.Hidden(!isShown);
        var text = TextOf(button)!.Element;
        float margin = 28 * button.Face!.BorderScale, right = button.Element.Width - margin;
        float left = isShown ? film.Element.PlaceInParent.X + film.Element.Width / 2 + Gap : margin;
        text.Width = right - left;
        text.Place((left + right) / 2, text.PlaceInParent.Y);
    }

    public static Label? TextOf(Component control) => control.GetInChildren<Label>(includeInactive: true);

    /// <summary>A square lobby button: icon, name below, red dot hidden at its corner.</summary>
    public static Button Tile(this EngineObject parent, string icon, string name, float x, float y, Action? onClick = null, float size = 140)
    {
        float k = size / 140;
        var tile = parent.Button("ui/common/tile-button", x, y, size, size);
        tile.Object.Name = name;
        tile.Image(icon, 70 * k, 62 * k, 100 * k, 100 * k).KeepsProportions = true;
        tile.Caption(name, 70 * k, 140 * k, 174 * k, 28 * k);
        tile.Badge(128 * k, 14 * k, 50 * k);
        if (onClick is not null)
        {
            tile.AddListener(onClick);
        }
        return tile;
    }

    /// <summary>The red dot "!" that says: there is something for you. Hidden at first; <see cref="BadgeOf"/> finds it.</summary>
    public static Image Badge(this EngineObject parent, float x, float y, float size = 50) =>
        parent.Image("ui/home/badge-default", x, y, size, size).Named("Badge").Hidden();

    /// <summary>A small red flag with a word, such as NEW.</summary>
    public static Image Tag(this EngineObject parent, string text, float x, float y)
    {
        var tag = parent.Image("ui/common/tag-new", x, y, 140, 72);
        tag.Title(text, 70, 34, 104, 30).Turned(-8);
        return tag;
    }

    public static SceneObject? BadgeOf(Component control) => control.Object.Child("Badge");

    /// <summary>A small round or square button with an icon only.</summary>
    public static Button IconButton(this EngineObject parent, ButtonKind kind, string icon, float x, float y, float size = 96, Action? onClick = null)
    {
        var button = parent.Button(kind, "", x, y, size, size, onClick);
        button.Image(icon, size / 2, size / 2 - size * 0.06f, size * 0.5f, size * 0.5f).KeepsProportions = true;
        return button;
    }

    // ---- surfaces ----

    /// <summary>The frame of popups and large areas. It stops clicks.</summary>
    public static Image Frame(this EngineObject parent, float x, float y, float w, float h) =>
        parent.Image("ui/common/panel", x, y, w, h).Blocks().Named("Frame");

    /// <summary>A darker area inside a frame.</summary>
    public static Image Inset(this EngineObject parent, float x, float y, float w, float h) =>
        parent.Image("ui/common/panel-inset", x, y, w, h).Named("Inset");

    /// <summary>The red title ribbon. Its text is curved ground only: keep it short.</summary>
    public static Label Ribbon(this EngineObject parent, string text, float x, float y, float w, float size = 58)
    {
        var ribbon = parent.Image("ui/common/ribbon", x, y, w, 152);
        return ribbon.Title(text, w / 2, 70, w - 190, size);
    }

    /// <summary>
    /// A dark cover over the whole panel and a frame on it, with title and close button. Place things into the frame that comes back.
    /// </summary>
    public static Image Popup(this Panel panel, string title, float w, float h, out Button closeButton)
    {
        panel.Cover();
        panel.Spans((Canvas.Height - h) / 2 - (title.Length > 0 ? 50 : 20), (Canvas.Height + h) / 2);
        var frame = panel.Frame(Canvas.Width / 2, Canvas.Height / 2, w, h);
        frame.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        if (title.Length > 0)
        {
            frame.Ribbon(title, w / 2, 26, Math.Min(w - 60, 760)).Object.Name = "Title";
        }
        closeButton = frame.CloseButton(w - 34, 30);
        return frame;
    }

    /// <summary>A press beside the popup closes it. Not for one that asks something.</summary>
    public static void ClosesBeside(this Panel popup) =>
        popup.defaultCloseBtn = popup.Object.GetInChildren<Cover>(includeInactive: true)!.Object.Add(new Button { PressMove = 0 });

    public static Button CloseButton(this EngineObject parent, float x, float y, float size = 92) =>
        parent.IconButton(ButtonKind.Red, "ui/common/close", x, y, size).Named("Close");

    // ---- counters, bars ----

    /// <summary>A counter with an icon at its left end, and a "+" at its right end where a click has something to do.</summary>
    public static Label Pill(this EngineObject parent, string icon, string text, float x, float y, float w = 226, Action? onPlus = null)
    {
        var pill = parent.Image("ui/common/pill", x, y, w, 68).Named("Pill");
        pill.Image(icon, 30, 32, 74, 74).KeepsProportions = true;
        float left = onPlus is null ? 62 : 71, right = onPlus is null ? 16 : 52;
        var label = pill.Title(text, (left + w - right) / 2, 33, w - right - left, 33);
        if (onPlus is not null)
        {
            pill.Image("ui/common/plus", w - 24, 33, 50, 50);
            pill.Area(w / 2, 34, w, 88).AddListener(onPlus);
        }
        return label;
    }

    /// <param name="fill">hp, xp, energy or boss.</param>
    public static Image Bar(this EngineObject parent, string fill, float x, float y, float w, float h, float amount = 0)
    {
        var frame = parent.Image("ui/common/bar-frame", x, y, w, h).Named("Bar");
        float edge = h * 0.167f;
        return frame.Image("ui/common/bar-fill-" + fill, w / 2, h * 0.49f, w - 2 * edge, h * 0.646f).Fills(FillKind.FromLeft, amount);
    }

    // ---- controls ----

    public static Toggle Checkbox(this EngineObject parent, float x, float y, float size = 64, Action<bool>? onChange = null)
    {
        var toggle = parent.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", x, y, size, size);
        toggle.onPressed.Add(static () => Extension.PlayClick(null));
        if (onChange is not null)
        {
            toggle.onValueChanged.Add(onChange);
        }
        return toggle;
    }

    public static Slider Slider(this EngineObject parent, float x, float y, float w, float value = 0, Action<float>? onChange = null)
    {
        var track = parent.Group(x, y, w, 88, "Slider");
        track.Image("ui/common/slider-track", w / 2, 44, w, 40);
        var slider = track.Object.Add(new Slider
        {
            Inset = 30,
            Fill = track.Image("ui/common/slider-fill", w / 2, 43, w - 18, 22).Fills(FillKind.FromLeft),
            Knob = track.Image("ui/common/slider-knob", 30, 44, 72, 72).Object,
        });
        slider.SetWithoutNotify(value);
        if (onChange is not null)
        {
            slider.onValueChanged.Add(onChange);
        }
        return slider;
    }

    /// <summary>A list that scrolls; things put into it stand below each other. The content comes back.</summary>
    public static LayoutGroup ScrollColumn(this EngineObject parent, float x, float y, float w, float h, float spacing = 12)
    {
        var column = parent.Scroll(x, y, w, h).Content.Column(spacing);
        column.X = Along.Middle;
        return column;
    }

    /// <summary>A grid that scrolls. The content comes back.</summary>
    public static LayoutGroup ScrollGrid(this EngineObject parent, float x, float y, float w, float h, int columns, float cell, float pitch)
    {
        var grid = parent.Scroll(x, y, w, h).Content.Grid(columns, cell, cell, pitch - cell, pitch - cell);
        grid.X = Along.Middle;
        grid.Padding = new Vector4(0, 0, 12, 12);
        return grid;
    }

    // ---- cells ----

    /// <summary>The cell for rewards and items, with all its parts, empty.</summary>
    public static BasicItem Item(this EngineObject parent, float x = 0, float y = 0, float size = 184)
    {
        var root = parent.Group(x, y, size, size, "Item");
        var o = root.Object;
        float k = size / 184;
        var half = size / 2;
        var item = new BasicItem
        {
            canvasGroup = o.Add<CanvasGroup>(),
            sizeDeltaEquipment = new Vector2(132 * k),
            sizeDeltaDesign = new Vector2(78 * k),       // a sign on its sheet
            sizeDeltaResources = new Vector2(118 * k),
        };
        item.bg = root.Image("Equipments/BackgroundRarity/1", half, half, size, size).Named("Background");
        item.bg.NativeScale = k;
        item._button = o.Add(new Button { Face = item.bg, PressMove = 4 });
        Image Part(string? sprite, float px, float py, float pw, float ph, string name) =>
            root.Image(sprite, px * k, py * k, pw * k, ph * k).Named(name).Hidden();

        item.designBg = Part("Equipments/DesignIcon/bg", 92, 84, 128, 128, "Design");
        item.matExcellentBg = Part("Equipments/Material_Icon/Excellent/bg", 92, 84, 128, 128, "MaterialExcellent");
        item.matEpicBg = Part("Equipments/Material_Icon/Epic/bg", 92, 84, 128, 128, "MaterialEpic");
        // The icon hangs on a holder, because drawings put it back to the place zero.
        var holder = root.Group(half, 84 * k, 0, 0, "Icon");
        item.reward = holder.Image(null, 0, 0, 118 * k, 118 * k).Named("Reward");
        item.reward.KeepsProportions = true;
        item.bgEquipmentType = Part(null, 26, 26, 52, 52, "TypeBackground");
        // The sign goes with its disc.
        item.equipmentType = item.bgEquipmentType.Image(null, 26 * k, 26 * k, 34 * k, 34 * k).Named("Type");
        item.rarityBG = Part(null, 156, 28, 58, 44, "Rank");
        item.rarityText = item.rarityBG.Title("", 29 * k, 21 * k, 50 * k, 26 * k);
        item.sLevel = Part("ui/gear/super", 30, 126, 50, 50, "Super");
        item.sLevel.Title("S", 25 * k, 24 * k, 40 * k, 26 * k);
        item.patronGold = Part("ui/common/icon-patrol", 150, 40, 52, 52, "Patrol");
        item.BGTypeGG = Part(null, 26, 26, 52, 52, "GadgetType");
        item.iconTypeGG = Part(null, 26, 26, 34, 34, "GadgetTypeIcon");
        item.bgSkillGG = Part("Equipments/BackgroundTypeRarity/1", 156, 28, 56, 56, "GadgetSkill");
        item.iconSkillGG = Part(null, 156, 28, 44, 44, "GadgetSkillIcon");
        foreach (string name in new[] { "EqptRandom", "TechPartRandom" })
        {
            var marker = root.Group(half, 84 * k, 118 * k, 118 * k, name);
            marker.Image(name == "EqptRandom" ? null : "Equipments/RandomTechPart/random_techpart", 59 * k, 59 * k, 110 * k, 110 * k).KeepsProportions = true;
            marker.Hidden();
        }
        item.valueTxt = root.Title("", half, 156 * k, 160 * k, 30 * k).Named("Amount");
        item.levelTxt = root.Title("", half, 156 * k, 160 * k, 28 * k).Named("Level");
        item.claimed = Part("ui/common/check", 92, 92, 92, 92, "Claimed").Object;
        item.canClaim = Part("ui/home/badge-default", 168, 16, 48, 48, "CanClaim").Object;
        item.designColor = Color.White;
        return o.Add(item);
    }

    /// <summary>A small cell whose amount can still be read.</summary>
    public static BasicItem SmallItem(this EngineObject parent, float x, float y, float size, float letters = 29)
    {
        var cell = parent.Item(x, y, size);
        if (letters > 0)
        {
            cell.valueTxt.FontSize = letters;
            cell.valueTxt.Right();
            cell.valueTxt.Element.Size = new Vector2(size * 1.1f, MathF.Ceiling(letters * Fonts.LineHeight));
            cell.valueTxt.Element.Place(size * 0.97f - size * 0.55f, size * 0.86f);
        }
        return cell;
    }

    /// <summary>Writes a whole number the same on every machine: 86200 as "86,200".</summary>
    public static string Number(double value) => Texts.Number(value, "#,0");
}
