/*
 * Shows sample pages one at a time in a scene of its own. Open picks the first page and loads the
 * scene, Build makes the canvas with head and page area, and the Book on it empties the area and
 * runs the builder of the page at current. The list of pages and current are static, so they
 * belong to the class and not to the scene. A builder gets an empty area at each visit and makes
 * everything anew.
 */
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Game;

/// <summary>
/// For developers: everything that screens and battles are made of, on pages. <c>--gallery [page]</c> opens it; Page Up and
/// Page Down turn the pages. Add a page with <see cref="AddPage"/>; it gets an area of 1080 x 1760.
/// </summary>
public static partial class Gallery
{
    public const string SceneName = "Gallery";
    /// <summary>
    /// The canvas is 1920 high and the head takes 160 of it, which leaves 1760.
    /// </summary>
    public const float Width = Canvas.Width, Height = 1760;

    static readonly List<(string Name, Action<Element> Build)> pages = [];
    /// <summary>
    /// Index from 0 into pages. Open sets it before the scene loads, and Turn keeps it in range.
    /// </summary>
    static int current;

    /// <summary>
    /// The order here is the order of the pages. Field initialisers run before this body, so the
    /// list exists by the first AddPage.
    /// </summary>
    static Gallery()
    {
        AddPage("Home", BuildHome);
        AddPage("Widgets", BuildWidgets);
        AddPage("Cells", BuildCells);
        AddPage("Popup", BuildPopup);
        AddPage("Moving", BuildMoving);
        AddPage("Tweens", BuildTweens);
        AddPage("Equipment", BuildEquipment);
        AddPage("Talents", BuildTalents);
    }

    /// <summary>
    /// Puts the page at the end. Names should differ, as Open takes the first that matches.
    /// </summary>
    public static void AddPage(string name, Action<Element> build) => pages.Add((name, build));

    /// <param name="page">Name or number of the first page.</param>
    public static void Open(string? page = null)
    {
        Kit.Prepare();
        Scenes.Add(SceneName, Build);
        // Upper and lower case count as the same. Without a page, null equals no name and is no
        // number either, so the first page opens.
        int found = pages.FindIndex(p => p.Name.Equals(page, StringComparison.OrdinalIgnoreCase));
        // A name goes before a number, and numbers count from 1: "3" opens index 2, Cells. With
        // the eight pages above, "0" is held at the first and "99" at the last.
        current = found >= 0 ? found : int.TryParse(page, out int number) ? Math.Clamp(number - 1, 0, pages.Count - 1) : 0;
        Scenes.Load(SceneName);
    }

    static void Build()
    {
        var canvas = Canvas.Make("Gallery");
        canvas.Plate(540, 960, 1080, 1920, 0x352b52);
        // Head covers 0 to 160 from the top and Area 160 to 1920. Book sits on the canvas and not
        // on the head, so its keys still work while the head is hidden.
        var book = canvas.Object.Add(new Book { Area = canvas.Group(540, 1040, Width, Height, "Page"), Head = canvas.Group(540, 80, 1080, 160) });
        // Turn writes to this label, so it has to be set before the book starts.
        book.Title = book.Head.Title("", 540, 80, 700, 58);
        book.Head.IconButton(ButtonKind.Blue, "ui/common/arrow-left", 90, 80, 100, () => book.Turn(-1));
        book.Head.IconButton(ButtonKind.Blue, "ui/common/arrow-right", 990, 80, 100, () => book.Turn(1));
    }

    sealed class Book : Component
    {
        public Element Area = null!, Head = null!;
        public Label Title = null!;

        /// <summary>
        /// A turn by 0 stays on the page that Open chose and builds it.
        /// </summary>
        public override void OnStarted() => Turn(0);

        public override void FrameTick()
        {
            // Both keys in the same frame cancel each other out.
            int way = (Input.Pressed(Keys.PageDown) ? 1 : 0) - (Input.Pressed(Keys.PageUp) ? 1 : 0);
            if (way != 0)
            {
                Turn(way);
            }
        }

        public void Turn(int by)
        {
            // The remainder of a negative number is negative in C#, so the count is added first:
            // with eight pages, back from 0 gives (0 - 1 + 8) % 8 = 7, and on from 7 gives 0.
            current = (current + by + pages.Count) % pages.Count;
            // Has to come before the builder, or the new page would lie over the old one.
            GameHelper.DeleteDestroyImmediateAllChilds(Area.Object);
            // The arrows are in the head and vanish with it, so these pages are left with the
            // keys. The names must match those given to AddPage.
            Head.Object.SetActive(pages[current].Name is not ("Home" or "Equipment" or "Talents" or "News")); // these fill the screen
            Title.Text = $"{pages[current].Name}  {current + 1}/{pages.Count}";
            pages[current].Build(Area);
        }
    }

    // ---- pages ----

    /// <summary>The home screen's picture, put together from the kit.</summary>
    static void BuildHome(Element page)
    {
        var home = page.Group(540, 800, 1080, 1920);
        home.Image("chapters/chapter-01", 540, 660, 640);
        // The frame lies over the picture and must not catch the clicks.
        home.Frame(540, 778, 708, 944).BlocksInput = false;
        home.Image("chapters/chapter-01", 540, 680, 640, 680);
        home.Ribbon("1. Cinder Road", 540, 310, 776);
        home.Text("Best time", 360, 1066, 240, 32).Left().Colour(Kit.QuietText);
        home.Title("12:40", 760, 1066, 200, 40).Right().Colour(Kit.NumberText);
        home.Bar("energy", 540, 1158, 608, 48, 0.7f);

        home.Pill("Currency/6", "25/30", 475, 76, 226, () => { });
        home.Pill("Currency/1", "1,480", 719, 76, 226, () => { });
        home.Pill("Currency/0", "86.2K", 959, 76, 226, () => { });
        home.Bar("xp", 238, 108, 196, 40, 0.6f);
        home.Title("Wren", 210, 64, 130, 33).Left();
        string[] left = ["missions", "events", "piggy", "card"], right = ["gift", "mail", "bag", "menu"];
        for (int i = 0; i < 4; i++)
        {
            var tile = home.Tile("ui/common/icon-" + left[i], left[i], 92, 286 + 200 * i);
            // A tile may have no badge, hence the question mark. The first and the fourth on the
            // left show theirs, so both looks can be seen.
            Kit.BadgeOf(tile)?.SetActive(i % 3 == 0);
            home.Tile("ui/common/icon-" + right[i], right[i], 988, 286 + 200 * i);
        }
        home.PriceButton(ButtonKind.Gold, "START", "Currency/6", "5", 540, 1405, 540, 218, out _);
        var quest = home.Inset(540, 1612, 840, 104);
        quest.Image("ui/common/icon-missions", 60, 50, 78, 78);
        quest.Caption("Defeat 300 Shamblers", 320, 28, 400, 29).Left();
        quest.Bar("hp", 352, 71, 470, 34, 0.7f);
        quest.Caption("214/300", 352, 70, 300, 24);
        quest.Image("Currency/1", 676, 51, 80, 80);
        quest.Title("x50", 760, 51, 110, 40);
    }

    static void BuildWidgets(Element page)
    {
        var said = page.Text("Press something", 540, 30, 1000, 30).Colour(Kit.QuietText);
        void Say(string text) => said.Text = text;
        float y = 130;
        foreach (var kind in Enum.GetValues<ButtonKind>())
        {
            // The place comes from the value of the kind: 0 stands at 124, 1 at 332. Kinds have to
            // count up from 0 without gaps to stand side by side.
            page.Button(kind, kind.ToString(), 124 + 208 * (int)kind, y, 196, 110, () => Say($"{kind} pressed"));
        }
        // Locked, so its message should never appear; if it does, the lock has failed.
        page.Button(ButtonKind.Green, "Locked", 150, 270, 250, 120, () => Say("impossible")).Interactable = false;
        page.PriceButton(ButtonKind.Blue, "", "Currency/1", "150", 430, 270, 250, 120, out _, () => Say("bought"));
        page.IconButton(ButtonKind.Blue, "ui/common/refresh", 640, 270, 110, () => Say("refreshed"));
        page.Checkbox(960, 270, 72, on => Say($"checked {on}"));

        page.Slider(300, 400, 500, 0.4f, v => Say($"value {v:0.00}"));
        page.Bar("hp", 780, 380, 400, 48, 0.8f);
        page.Bar("boss", 780, 440, 400, 48, 0.05f);

        var group = page.Object.GetOrAdd<ToggleGroup>();
        for (int i = 0; i < 4; i++)
        {
            // A for loop has one variable for all its rounds. Without this copy each handler would
            // report 4, the value after the loop.
            int number = i;
            var toggle = page.Toggle("ui/common/checkbox-on", "ui/common/checkbox-off", 120 + i * 110, 610, 80, 80, group);
            // Set before the handler is added and without a notice, so that the first text stays
            // until somebody presses something.
            toggle.SetWithoutNotify(i == 0);
            toggle.onValueChanged.Add(on => Say($"choice {number} {on}"));
        }
        page.Tag("NEW", 700, 610);
        page.Image("Currency/0", 850, 610, 110, 110).Fills(FillKind.Radial, 0.7f);
        page.Image("Currency/1", 980, 610, 110, 110).Flash = 1;

        var box = page.Inset(290, 960, 520, 520);
        box.Title("Title 46", 260, 50, 460, 46);
        box.Caption("Caption 28", 260, 110, 460);
        box.Paragraph("Fires <color=#ffd84a>2</color> rockets. The blast grows by <color=#ffd84a>20%.</color> A text breaks at the width of its box and gets smaller where it is too long for it.", 260, 270, 460, 230, 29);
        box.Text("One line that is much too long for its width gets smaller letters", 260, 420, 460, 29);
        box.Text("Ąęśł Ğüş Привет ñ ß", 260, 470, 460, 29).Colour(Kit.QuietText);

        page.Inset(820, 960, 460, 520);
        // Thirty rows of 88 need at least 2640 in a window of 480, so the column has to scroll.
        var list = page.ScrollColumn(820, 960, 420, 480);
        for (int i = 1; i <= 30; i++)
        {
            int number = i;
            var row = list.Inset(0, 0, 400, 88);
            row.Text($"Row {i}", 140, 44, 200, 30).Left();
            row.Button(ButtonKind.Green, "Go", 320, 44, 130, 72, () => Say($"row {number}"));
        }

        var cover = page.Group(540, 1480, 1040, 420);
        cover.Image("chapters/chapter-02", 520, 210, 400, 420);
        cover.Cover().Hole = new Vector4(0, 0, 150, 12);
        cover.Text("A cover with a hole", 520, 390, 600, 30);
    }

    static void BuildCells(Element page)
    {
        // Five cells of 184 and four gaps of 25 make 1020, which fits into the width of 1040.
        var grid = page.Group(540, 700, 1040, 1400).Grid(5, 184, 184, 25, 25);
        void Add(BaseRewardData data, TaskStatus status = TaskStatus.None, bool random = false) =>
            grid.Item().SetData(data, true, null, 0, status, random);
        foreach (var type in Enum.GetValues<ResourceType>())
        {
            // A gadget gets an item id of its own; the other types share one.
            Add(new BaseRewardData { type = type, value = 12500, currentRarity = Rarity.Epic, itemId = type == ResourceType.Gadget ? 2161000 : 1110000 });
        }
        foreach (var rarity in Enum.GetValues<Rarity>())
        {
            // Ids go round after five and types after six, so that neighbours differ: rarity 7
            // gives item 2110000 + 20000 = 2130000 and type 1. Values above 9 are also marked
            // isSupper.
            Add(new BaseRewardData { type = ResourceType.Equipment, itemId = 2110000 + 10000 * ((int)rarity % 5), itemType = (EquipmentType)((int)rarity % 6), currentRarity = rarity, isSupper = (int)rarity > 9 });
        }
        Add(new BaseRewardData { type = ResourceType.Gold, value = 300 }, TaskStatus.Completed);
        Add(new BaseRewardData { type = ResourceType.Gem, value = 50 }, TaskStatus.Claimed);
        Add(new BaseRewardData { type = ResourceType.Equipment, itemId = 2400020, itemType = EquipmentType.All, currentRarity = Rarity.Good, value = 3 });
        Add(new BaseRewardData { type = ResourceType.Gadget, currentRarity = Rarity.Better, value = 2 }, random: true);
        Add(new BaseRewardData { type = ResourceType.Equipment, itemType = EquipmentType.Choice, currentRarity = Rarity.Legend, value = 1 });
    }

    static void BuildPopup(Element page)
    {
        var popup = page.Group(540, 800, 1080, 1920).Panel<SamplePopup>();
        page.Button(ButtonKind.Gold, "Open", 540, 880, 400, 160, popup.Show);
        // The button was made after the popup's group and would lie over it. Moving the group to
        // the end lets the popup cover the button.
        popup.Object.Parent!.MoveToLastSibling();
        popup.Show();
    }

    /// <summary>
    /// Shows what a popup needs: it builds its contents in ILayout.Build, takes its closeButton
    /// from the kit's Popup, and names the button where a gamepad starts.
    /// </summary>
    sealed class SamplePopup : Panel, ILayout
    {
        void ILayout.Build()
        {
            var box = this.Popup("Supply", 900, 760, out closeButton);
            box.Paragraph("A popup has a cover that stops clicks, a frame, a ribbon and a close button. Escape and a gamepad's B close it too.", 450, 220, 760, 160, 32);
            for (int i = 0; i < 4; i++)
            {
                // The types are 0, 1, 2 and 6, the values 100 to 400. The centres run from 144 to
                // 756, which is even about 450, the middle of the box.
                box.Item(144 + 204 * i, 420).SetData(new BaseRewardData { type = (ResourceType)(i == 3 ? 6 : i), value = 100 * (i + 1), currentRarity = Rarity.Better }, true);
            }
            gamepadDefaultSelectable = box.Button(ButtonKind.Green, "Claim", 450, 640, 360, 130, () => Hide());
        }
    }

    static void BuildMoving(Element page)
    {
        page.Image("ui/common/pedestal", 540, 560, 420);
        page.Figure("figures/player", 540, 360, 440).Play("Walk");
        page.Figure("figures/mobs/1210000", 200, 400, 240).Play("Walk");
        page.Figure("figures/bosses/1230000", 880, 360, 420);
        var gift = page.Puppet("Equipments/Chest/choice_equipment", 540, 900, 300, 300);
        // Lists the ids of the puppet's layers, where the name "lid" used below can be looked up.
        // Without a sprite the line stays empty.
        page.Caption(string.Join(", ", gift.Sprite?.Layers.Select(l => l.Id) ?? []), 540, 1070, 600);
        // Swings the lid between 0 and 25, half a second each way, without end. The tween is tied
        // to the gift's object.
        Tweens.Value(gift.Object, 0, 25, 0.5f, v => gift["lid"].Turn = v).SetLoops(-1, backAndForth: true);
        page.Joystick(540, 1400, 1080, 600, 540, 300);
        page.Text("Press anywhere here, or use W A S D", 540, 1150, 900, 30).Colour(Kit.QuietText);
    }

    static void BuildTweens(Element page)
    {
        var eases = Enum.GetValues<Ease>();
        for (int i = 0; i < eases.Length; i++)
        {
            float y = 40 + i * 76;
            page.Text(eases[i].ToString(), 150, y, 240, 30).Left();
            // The line is centred on 660 and 620 long, so it runs from 350 to 970, just the way of
            // the coin.
            page.Plate(660, y, 620, 4, 0x6b5f94);
            var coin = page.Image("Currency/0", 350, y, 64, 64);
            // Each coin has the same way and the same 1.6 seconds, so only the ease makes them
            // differ. Unscaled time keeps them going when the game's time is slowed or stopped.
            Tweens.MoveLocalX(coin.Object, coin.Object.LocalPosition.X + 620, 1.6f).SetEase(eases[i]).SetUnscaled().SetLoops(-1, backAndForth: true);
        }
    }
}
