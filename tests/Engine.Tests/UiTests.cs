/*
 * Checks the engine's user interface from the player's side: clicks, drags, wheel, keys, pad and
 * stick go in, and presses, focus, scroll offsets and layout are compared afterwards. A test
 * builds its scene on a Canvas, feeds the static Input, and then lets time pass with World.Frame
 * or Run, because input is worked off as frames run. Buttons made by Add write their names to a
 * shared log, so its content and order tell what was pressed. Pauses are part of the cases: two
 * presses a few hundredths of a second apart are judged as a double press, and longer waits
 * separate them. Some tests at the end measure text and allocated memory instead, the last of them
 * with a painter that draws nothing.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Engine.Tests;

public sealed class UiTests : WorldTest
{
    /// <summary>
    /// xUnit makes a new instance for every test case, each InlineData row included, so the log
    /// starts empty. Its order matters, as the tests compare whole sequences.
    /// </summary>
    readonly List<string> log = [];

    /// <summary>
    /// Leaves two frames for the click to be handled before the caller asserts. They pass only 0.04
    /// s in all, so two calls in a row count as a quick double click unless the test runs time in
    /// between.
    /// </summary>
    static void Click(float x, float y)
    {
        Input.Click(x, y);
        World.Frame(0.02f);
        World.Frame(0.02f);
    }

    /// <summary>
    /// The place is the centre of the button, counted from the parent's top left corner. The same
    /// name goes to the log on a press and to the object, so tests can also compare it with the
    /// object that has the focus.
    /// </summary>
    Button Add(EngineObject parent, string name, float x, float y, float w = 100, float h = 100) =>
        parent.Area(x, y, w, h, () => log.Add(name)).Named(name);

    /// <summary>
    /// From back to front: "low" under everything, a decoration, a popup with cover and "yes"; a canvas in front with "top".
    /// </summary>
    [Theory]
    [InlineData("open", 200, 200, "")]         // the cover stops it
    [InlineData("open", 500, 500, "yes")]
    [InlineData("open", 800, 800, "top")]      // the front canvas, though the popup covers the place too
    [InlineData("closed", 200, 200, "low")]    // through the decoration
    [InlineData("transparent", 200, 200, "low")]
    [InlineData("transparent", 500, 500, "")]
    [InlineData("locked", 500, 500, "")]       // a locked group still stops clicks
    [InlineData("locked", 200, 200, "")]
    [InlineData("disabled", 500, 500, "")]
    [InlineData("invisible", 500, 500, "yes")] // alpha alone changes nothing
    [InlineData("growing", 500, 500, "yes")]   // what has no size yet is not everywhere
    public void A_click_reaches_the_topmost_control_and_nothing_else(string state, float x, float y, string expected)
    {
        // The front canvas is made first, so it is the 5 and not the order of making that puts it
        // before the other.
        var front = Canvas.Make("front", 5);
        // At a scale of 1e-7 the button is 0.00001 wide. The click at 500, 500 is 300 away from it
        // on both axes and must go past it to "yes".
        Add(front, "top", 800, 800).Object.LocalScale = new Vector3(state == "growing" ? 1e-7f : 1);
        var back = Canvas.Make("back");
        Add(back, "low", 200, 200);
        back.Plate(200, 200, 400, 400, 0xffffff);
        var popup = back.Layer("popup");
        var group = popup.Object.Add<CanvasGroup>();
        popup.Cover();
        var yes = Add(popup, "yes", 500, 500);
        // The label lies right over the middle of the button, where the click lands. The rows that
        // expect "yes" therefore also show that a text does not keep a click from its button.
        yes.Text("Yes", 50, 50, 100, 30);

        popup.Object.SetActive(state != "closed");
        group.BlocksInput = state != "transparent";
        // "locked" and "transparent" differ only in BlocksInput. At 200, 200 that decides the
        // result: the locked group logs nothing, while the transparent one lets the click through
        // to "low".
        group.Interactable = state is not ("locked" or "transparent");
        group.Alpha = state == "invisible" ? 0 : 1;
        yes.Interactable = state != "disabled";
        Click(x, y);
        Assert.Equal(expected, string.Join(",", log));
    }

    [Fact]
    public void A_busy_button_looks_so_only_where_that_takes_long()
    {
        var button = Canvas.Make("c").Button("", 300, 300, 100, 100);
        // A busy button refuses presses at once but changes its colour only later: after 0.1 s its
        // face is still white, after 0.6 s it is not. A short wait thus causes no flicker.
        button.SetBusy();
        Run(0.1f);
        Assert.Equal((false, Color.White), (button.IsInteractable, button.Face!.Color));
        Run(0.5f);
        Assert.NotEqual(Color.White, button.Face.Color);
        // Making it interactable again must restore the colour by itself, for no frame runs before
        // the next check.
        button.Interactable = true;
        Assert.Equal(Color.White, button.Face.Color);
    }

    [Fact]
    public void A_click_never_reaches_what_it_reveals()
    {
        var canvas = Canvas.Make("c");
        var hidden = Add(canvas, "revealed", 500, 500);
        var cover = canvas.Cover();
        var trigger = cover.Object.Add<EventTrigger>();
        // The cover goes away at the first of these events, the press itself. Release and click of
        // the same gesture then happen with the button uncovered, and still must not reach it.
        foreach (var type in new[] { PointerEventType.Down, PointerEventType.Up, PointerEventType.Click })
        {
            trigger.Entries.Add(new EventTrigger.Entry(type));
            trigger.Entries[^1].Callback.Add(_ => cover.Object.SetActive(false));
        }
        Click(500, 500);
        Assert.Empty(log);
        // This click comes just 0.04 s after the first and counts. The cover had only event
        // triggers; where a button took the first click, as in the next test, the second is
        // swallowed.
        Click(500, 500);
        Assert.Equal(["revealed"], log);
        Assert.False(hidden.IsDestroyed);
    }

    [Fact]
    public void The_second_half_of_a_double_click_does_not_reach_what_the_first_uncovered()
    {
        var canvas = Canvas.Make("c");
        Add(canvas, "revealed", 500, 500);
        // The popup is itself a button of 900 by 900 and lies over "revealed", so the first click
        // presses it and takes it away.
        var popup = canvas.Group(500, 500, 900, 900).Object;
        popup.Add<Button>().onClick.Add(() => popup.SetActive(false));
        Click(500, 500);
        Assert.False(popup.ActiveSelf);
        Click(500, 500);
        Assert.Empty(log);
        // Half a second is enough for the next click to count as one of its own.
        Run(0.5f);
        Click(500, 500);
        Assert.Equal(["revealed"], log);
    }

    /// <summary>Of eight quick clicks beside the chapter every second one was lost.</summary>
    [Fact]
    public void A_row_that_moves_on_under_the_pointer_takes_every_click()
    {
        // The row has no size; its buttons stand 150 apart from its centre. A press shifts it 150
        // to the left, so after "0" the row is at 350 and button "1" at 350 + 150 = 500, under the
        // pointer again. Here the pressed button stays usable, and clicks 0.04 s apart must all
        // count.
        var row = Canvas.Make("c").Group(500, 500, 0, 0);
        for (int i = 0; i < 4; i++)
        {
            Add(row, $"{i}", 150 * i, 0).onClick.Add(() => row.Object.LocalPosition -= new Vector3(150, 0, 0));
        }
        for (int i = 0; i < 3; i++)
        {
            Click(500, 500);
        }
        Assert.Equal(["0", "1", "2"], log);
    }

    [Fact]
    public void The_second_half_of_a_double_click_does_not_take_the_row_that_moved_up()
    {
        // The list reaches from 200 to 800 on both axes, so "first" at 300, 100 inside it is at
        // 500, 300 on the canvas, where both clicks go.
        var list = Canvas.Make("c").Scroll(500, 500, 600, 600).Content;
        Button first = Add(list, "first", 300, 100), next = Add(list, "next", 300, 300);
        first.onClick.Add(() =>
        {
            // The pressed button becomes unusable and changes places with "next", which now lies
            // under the pointer. The second click must not press it, unlike in the moving row
            // above, where the pressed button stayed usable.
            first.Interactable = false;
            (first.Object.LocalPosition, next.Object.LocalPosition) = (next.Object.LocalPosition, first.Object.LocalPosition);
        });
        Click(500, 300);
        Click(500, 300);
        Assert.Equal(["first"], log);
    }

    [Fact]
    public void Quick_clicks_between_two_frames_are_kept_and_counted()
    {
        var area = Canvas.Make("c").Group(500, 500, 100, 100);
        var trigger = area.Object.Add<EventTrigger>();
        trigger.Entries.Add(new EventTrigger.Entry(PointerEventType.Click));
        trigger.Entries[0].Callback.Add(e => log.Add($"{e.ClickCount} {Input.TouchCount}"));
        // No frame runs between the three clicks. They must be queued one by one instead of
        // melting into one, and no touch may be left over when their callbacks read TouchCount.
        for (int i = 0; i < 3; i++)
        {
            Input.Click(500, 500);
        }
        Run(0.2f);
        Assert.Equal(["1 0", "2 0", "3 0"], log);
        // After the pause the count of clicks starts again at 1.
        Run(0.5f);
        Click(500, 500);
        Assert.Equal("1 0", log[^1]);
    }

    [Fact]
    public void A_tap_outside_counts_only_after_the_click_that_opened_a_thing()
    {
        var canvas = Canvas.Make("c");
        var box = canvas.Group(200, 200, 100, 100);
        box.Object.SetActive(false);
        canvas.Area(800, 800, 100, 100, () => box.Object.SetActive(true));
        var taps = new List<bool>();
        // Like Click, but afterwards it asks whether the tap fell outside the box. The first tap
        // at 800, 800 is outside, yet it opened the box and so must not count; 200, 200 is inside;
        // 600, 600 is the first that counts.
        void Tap(float x, float y)
        {
            Input.Click(x, y);
            World.Frame(0.02f);
            World.Frame(0.02f);
            taps.Add(Input.TappedOutside(box));
        }
        Tap(800, 800);
        Tap(200, 200);
        Tap(600, 600);
        Assert.Equal([false, false, true], taps);
    }

    [Fact]
    public void The_old_toggle_reports_off_before_the_new_one_reports_on()
    {
        var canvas = Canvas.Make("c");
        var group = canvas.Object.Add<ToggleGroup>();
        // The toggles stand at x = 100, 300 and 500, so the click at 500, 100 hits the one with
        // index 2.
        var toggles = Enumerable.Range(0, 3).Select(i => canvas.Toggle(null, null, 100 + 200 * i, 100, 100, 100, group)).ToArray();
        // Switched on before the listeners are added, so this change does not appear in the log.
        toggles[0].IsOn = true;
        for (int i = 0; i < 3; i++)
        {
            // A copy for each turn. The lambda would otherwise share i with the loop and log 3 for
            // every toggle.
            int index = i;
            toggles[i].onValueChanged.Add(on => log.Add($"{index} {on}"));
        }
        Click(500, 100);
        Assert.Equal(["0 False", "2 True"], log);
        Assert.Same(toggles[2], group.Active);
        Click(500, 100); // the chosen one stays on and reports again
        Assert.Equal("2 True", log[^1]);
        Assert.True(toggles[2].IsOn);
    }

    [Fact]
    public void A_list_scrolls_by_dragging_and_flings_without_pressing_its_buttons()
    {
        var canvas = Canvas.Make("c");
        var scroll = canvas.Scroll(500, 500, 400, 600);
        var column = scroll.Content.Column(10);
        for (int i = 0; i < 40; i++)
        {
            Add(column, $"{i}", 0, 0, 400, 90);
        }
        Run(0.1f);
        // Forty buttons of 90 with gaps of 10 make 40 * 100 - 10 = 3990; there is no gap after the
        // last. With 600 in view, the list can scroll by 3390, the upper limit used below.
        Assert.Equal(40 * 100 - 10, scroll.ContentElement.Height);
        // The vertical position is 1 at the top of the list and 0 at its end.
        Assert.Equal(1, scroll.NormalizedPosition.Y);

        Input.PointerDown(500, 700);
        // Seven moves, the first of them to where the pointer already is, so the pull is 300 in
        // six steps of 50. The offset follows it one to one, give or take 10.
        for (int y = 700; y >= 400; y -= 50)
        {
            Input.PointerMove(500, y);
            World.Frame(0.02f);
        }
        float dragged = scroll.Offset.Y;
        Assert.InRange(dragged, 290, 310);
        Input.PointerUp(500, 400);
        Run(1);
        // The finger left while it was moving, so the list must run on for at least as far again,
        // but not past its end. The empty log shows that the drag pressed none of the buttons it
        // began or ended on.
        Assert.InRange(scroll.Offset.Y, dragged + 300, 3390);
        Assert.Empty(log);

        scroll.NormalizedPosition = Vector2.Zero;
        Run(0.1f);
        // The view ends at 500 + 300 = 800. Scrolled to the end, the last button fills 710 to 800,
        // so 790 hits "39", and 860 below lies outside the mask.
        Click(500, 790);
        Assert.Equal(["39"], log);
        Click(500, 860); // what the mask cuts off is not there
        Assert.Single(log);

        // Pulled beyond its end it comes back.
        Input.PointerDown(500, 700);
        // One jump of 400 upwards at the end of the list pulls it more than 50 beyond its range.
        // Once released it must be back at the end, within 1, after a second.
        Input.PointerMove(500, 300);
        World.Frame(0.02f);
        Assert.True(scroll.Offset.Y > scroll.Range.Y + 50);
        Input.PointerUp(500, 300);
        Run(1);
        Assert.Equal(scroll.Range.Y, scroll.Offset.Y, 1f);
    }

    [Fact]
    public void A_press_stops_a_list_that_runs_and_means_nothing_else()
    {
        var scroll = Canvas.Make("c").Scroll(500, 500, 400, 600);
        var column = scroll.Content.Column(10);
        for (int i = 0; i < 40; i++)
        {
            Add(column, "item", 0, 0, 400, 90);
        }
        Run(0.1f);
        // Sets the list running without a drag, so that no earlier press can disturb the case.
        scroll.Velocity = new Vector2(0, 900);
        Run(0.2f);
        float stopped = scroll.Offset.Y;
        Input.PointerDown(500, 500);
        // The pointer is held for 0.3 s over a button. The list must stay where the press caught
        // it, and the release must not press that button; the click that follows on the resting
        // list does.
        Run(0.3f);
        Assert.Equal(stopped, scroll.Offset.Y, 1f);
        Input.PointerUp(500, 500);
        Run(0.1f);
        Assert.Empty(log);
        Click(500, 500);
        Assert.Single(log);

        // At its end it stands, however fast it came there.
        scroll.Offset = scroll.Range - new Vector2(0, 10);
        // The list is 10 short of its end and needs about 0.04 s for that at 250 a second. After
        // 0.1 s it must count as standing, so that the click presses a button instead of only
        // stopping it.
        scroll.Velocity = new Vector2(0, 250);
        Run(0.1f);
        // At the end, y = 540 is 3390 + 340 = 3730 in the content, inside the button from 3700 to
        // 3790. At 500 it would be 3690, just where a button ends and a gap begins.
        Click(500, 540);
        Assert.Equal(2, log.Count);
    }

    [Fact]
    public void A_list_follows_a_pull_that_began_askew_and_heeds_no_wheel_meanwhile()
    {
        var scroll = Canvas.Make("c").Scroll(500, 500, 400, 600);
        scroll.ContentElement.Height = 4000;
        Run(0.1f);
        Input.PointerDown(500, 700);
        // The first move goes 20 sideways and only 10 up, yet the list must take up the pull. The
        // later offset of 200 is the whole way from 700 to 500, so nothing of this beginning is
        // lost.
        Input.PointerMove(520, 690);
        Run(0.1f);
        Input.PointerMove(530, 500);
        Run(0.1f);
        Assert.Equal(200, scroll.Offset.Y, 1f);
        // Turned during the pull, the wheel must leave no trace: the final offset is exactly the
        // pointer's way, 700 - 300 = 400.
        Input.Wheel(-1);
        Run(0.1f);
        Input.PointerMove(530, 300);
        // The pointer rests before it lets go, so there is no speed left for a fling and the
        // offset stays at 400.
        Run(0.5f);
        Input.PointerUp(530, 300);
        Run(0.5f);
        Assert.Equal(400, scroll.Offset.Y, 1f);
    }

    /// <summary>
    /// Feeds a list of a thousand cells, each 100 long, and counts how many objects are really
    /// built for them.
    /// </summary>
    sealed class Thousand : IListSource
    {
        public int Made;

        public int CellCount(RecyclingList list) => 1000;

        public float CellSize(RecyclingList list, int index) => 100;

        /// <summary>
        /// Take may hand back a cell that served another index and calls Make only when it needs a
        /// new one. The name must therefore be set on every call and not in Make.
        /// </summary>
        public ListCell Cell(RecyclingList list, int index)
        {
            var cell = list.Take(Make);
            cell.Object.Name = $"Cell {index}";
            return cell;
        }

        ListCell Make(SceneObject content)
        {
            Made++;
            return content.Group(0, 0, 100, 100).Object.Add<ListCell>();
        }
    }

    [Fact]
    public void A_recycling_list_has_objects_only_for_what_is_in_view()
    {
        // With the gap a cell takes 110, so a view of 500 shows five or six at a time.
        var scroll = Canvas.Make("c").Scroll(540, 500, 500, 200, horizontal: true);
        var source = new Thousand();
        var list = scroll.Object.Add(new RecyclingList { Source = source, Spacing = 10 });
        World.Frame(0.02f);
        bool arrived = false;
        list.JumpToDataIndex(500, 0.5f, 0.5f, false, JumpKind.Linear, 0.5f, () => arrived = true);
        // The jump takes 0.5 s; 0.7 s leaves room for its callback to come.
        Run(0.7f);
        Assert.True(arrived);
        var middle = list.ShownCells.Single(c => c.DataIndex == 500);
        Assert.Equal(("Cell 500", 0f), (middle.Object.Name, MathF.Round(middle.Position.X, 3)));
        // The jump runs past hundreds of cells, but those that leave the view must be used again,
        // so no more than seven are ever built.
        Assert.InRange(source.Made, 5, 7);
        // The first and last child of the content are not cells. Code that walks the children must
        // allow for that.
        Assert.True(scroll.Content.Children[0].Get<ListCell>() is null && scroll.Content.Children[^1].Get<ListCell>() is null);

        // Whoever has chosen it with keys stays there.
        list.ReloadData();
        Assert.Equal(500, middle.DataIndex);
    }

    /// <summary>
    /// The second element is inactive and leaves neither room nor gap. Row: widths 40, 160 and 40
    /// with two gaps of 10 make 260, with centres at 20, 50 + 80 = 130 and 220 + 20 = 240. Column:
    /// heights 20, 70 and 20 make 130, centred at x = 100. Grid: two columns of 50 and a gap make
    /// 110, so 45 stays free on the left and the centres are 70 and 130; the third cell starts the
    /// second row at the left and is not centred by itself.
    /// </summary>
    [Theory]
    [InlineData(LayoutKind.Row, "20,50 130,60 240,40", 260)]
    [InlineData(LayoutKind.Column, "100,10 100,65 100,120", 130)]
    [InlineData(LayoutKind.Grid, "70,20 130,20 70,70", 90)]
    public void Layout_groups_place_what_is_active(LayoutKind kind, string expected, float length)
    {
        var group = Canvas.Make("c").Group(500, 500, 200, 100).Object.Add(new LayoutGroup
        {
            Kind = kind,
            Spacing = new Vector2(10),
            X = Along.Middle,
            Fits = true,
            Columns = 2,
            CellSize = new Vector2(50, 40),
        });
        Element[] cells = [group.Group(0, 0, 40, 20), group.Group(0, 0, 999, 999), group.Group(0, 0, 160, 70), group.Group(0, 0, 40, 20)];
        cells[1].Object.SetActive(false);
        // The row gets other heights and is aligned to the start across its direction, so each
        // centre is at half its own height: 50, 60 and 40.
        if (kind == LayoutKind.Row)
        {
            (cells[0].Height, cells[2].Height, cells[3].Height, group.Y) = (100, 120, 80, Along.Start);
        }
        group.Rebuild();
        string Places() => string.Join(" ", cells.Where(c => c.Object.ActiveSelf).Select(c => $"{c.PlaceInParent.X:0},{c.PlaceInParent.Y:0}"));
        Assert.Equal(expected, Places());
        // With Fits the group takes the length of its content, in width for a row and in height
        // for the other two.
        Assert.Equal(length, kind == LayoutKind.Row ? group.Element.Width : group.Element.Height);

        // Switched off it leaves them alone.
        group.Enabled = false;
        cells[0].Object.SetActive(false);
        Run(0.1f);
        // What is expected is the old text without its first place: for the row "130,60 240,40".
        // Had the group still worked, the others would have moved up.
        Assert.Equal(expected[(expected.IndexOf(' ') + 1)..], Places());
    }

    [Fact]
    public void Everything_can_be_reached_with_a_gamepad_alone()
    {
        var canvas = Canvas.Make("c");
        Add(canvas, "behind", 900, 300);
        canvas.Cover();
        // Names are row and column, at 200, 400 and 600 on both axes. "behind" lies further right
        // but under the cover, so it must be out of reach.
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                Add(canvas, $"{row}{column}", 200 + 200 * column, 200 + 200 * row);
            }
        }
        void Press(Buttons button)
        {
            Input.Press(button);
            Run(0.1f);
        }
        // The way that follows starts at "02", from where down leads to "12". Right then stays
        // there, since only the covered button lies that way, and the second press up stays in the
        // top row.
        Press(Buttons.DPadDown); // the first press only shows where the focus is
        foreach (var (button, expected) in new[]
        {
            (Buttons.DPadDown, "12"), (Buttons.DPadRight, "12"), (Buttons.DPadLeft, "11"), (Buttons.DPadUp, "01"), (Buttons.DPadUp, "01"),
        })
        {
            Press(button);
            Assert.Equal(expected, Focus.Current?.Object.Name);
        }
        // Moving the focus has pressed nothing; the log holds only what A has pressed.
        Press(Buttons.A);
        Assert.Equal(["01"], log);
        Assert.True(Input.UsesPad);
    }

    /// <summary>Down led from a crate of the shop to the tabs below it, and up from its lower half to the header: the packs above were out of reach.</summary>
    [Fact]
    public void A_list_is_gone_through_to_its_end_before_what_lies_below_it()
    {
        var canvas = Canvas.Make("c");
        // The view reaches from 250 to 550. Unscrolled, "row 2" would be at 250 + 500 = 750 and so
        // beyond "below" at 700; going by distance alone, the focus would leave the list too
        // early.
        var list = canvas.Scroll(540, 400, 600, 300);
        list.Content.Get<Element>()!.Size = new Vector2(600, 800);
        for (int i = 0; i < 4; i++)
        {
            Add(list.Content, $"row {i}", i == 0 ? 300 : 520, 100 + 200 * i);
        }
        Add(canvas, "below", 540, 700);
        Input.Press(Buttons.DPadDown);
        List<string?> seen = [];
        foreach (var way in (Buttons[])[Buttons.DPadDown, Buttons.DPadDown, Buttons.DPadDown, Buttons.DPadDown, Buttons.DPadUp])
        {
            Run(0.4f);
            Input.Press(way);
            Run(0.1f);
            seen.Add(Focus.Current?.Object.Name);
        }
        // Up from "below" enters the list at its last row, the one nearest to it.
        Assert.Equal(["row 1", "row 2", "row 3", "below", "row 3"], seen);
    }

    [Fact]
    public void A_stick_that_still_walks_chooses_nothing_on_the_screen_that_comes_up()
    {
        var canvas = Canvas.Make("c");
        canvas.Group(540, 960, 1080, 1920).Object.Add<Joystick>();
        Input.PadConnected(true);
        Input.PadSticks(Vector2.UnitX, Vector2.Zero);
        Run(0.1f);
        canvas.Cover();
        Add(canvas, "left", 300, 900).Select();
        Add(canvas, "right", 700, 900);
        // The stick has been pushed to the right since before the cover came. It may stay so for a
        // second without moving the focus from "left".
        Run(1);
        Assert.Equal(("left", true), (Focus.Current?.Object.Name, Focus.IsShown));
        // Only a return to the middle makes the stick free for the menu; the next push then moves
        // the focus once.
        Input.PadSticks(Vector2.Zero, Vector2.Zero);
        Run(0.1f);
        Input.PadSticks(Vector2.UnitX, Vector2.Zero);
        Run(0.1f);
        Assert.Equal("right", Focus.Current?.Object.Name);
    }

    [Fact]
    public void A_pointer_that_only_trembles_rests()
    {
        // The pointer jumps between 500 and 501 for 50 * 0.02 = 1 s. A move of one unit must not
        // start the time of rest again.
        for (int i = 0; i < 50; i++)
        {
            Input.PointerMove(500 + i % 2, 500);
            Run(0.02f);
        }
        Assert.True(Input.PointerRests > 0.9f);
    }

    [Fact]
    public void A_button_that_is_let_go_over_another_window_is_no_longer_held_and_has_pressed_nothing()
    {
        Add(Canvas.Make("c"), "START", 500, 500);
        Input.PointerDown(500, 500);
        Run(0.1f);
        Assert.True(Input.IsHeld);
        // The pointer is lost while held. That must end the hold without a press, and a release
        // that still arrives must not complete one either.
        Input.PointerLost();
        Run(0.1f);
        Assert.False(Input.IsHeld);
        Input.PointerUp(500, 500);      // some systems tell it later
        Run(0.1f);
        Assert.Empty(log);
    }

    [Fact]
    public void A_stick_that_is_pushed_aslant_goes_one_way()
    {
        var canvas = Canvas.Make("c");
        // Made from the last to the first, so that the last Select leaves the focus on "00".
        for (int i = 15; i >= 0; i--)
        {
            Add(canvas, $"{i / 4}{i % 4}", 100 + i % 4 * 120, 100 + i / 4 * 120).Select();
        }
        for (int i = 0; i < 10; i++)
        {
            // The stronger axis changes with each frame: right is ahead by 0.01, then down, as a
            // stick's negative Y points down. The focus must take one step to the right and not go
            // down as well when the lead changes.
            Input.PadSticks(i % 2 == 0 ? new Vector2(0.71f, -0.7f) : new Vector2(0.7f, -0.71f), Vector2.Zero);
            Run(0.02f);
        }
        Assert.Equal("01", Focus.Current?.Object.Name);
    }

    [Theory]
    [InlineData(25)]
    [InlineData(240)]
    public void A_held_key_goes_on_as_fast_on_every_screen(int framesASecond)
    {
        var canvas = Canvas.Make("c");
        var row = Enumerable.Range(0, 40).Select(i => Add(canvas, $"{i}", 20 + 25 * i, 500, 20)).ToList();
        Focus.Show(row[0]);
        Input.KeyDown(Keys.Right);
        // The second argument is the length of a frame. After 4 s the key must have led 28 to 30
        // steps, about seven a second, at 25 frames a second as at 240.
        Run(4, 1f / framesASecond);
        int reached = row.FindIndex(button => button == Focus.Current);
        Assert.InRange(reached, 28, 30);
        // A single frame of a whole second must not be made up for with seven steps at once; one
        // or two are allowed, the 0.1 s after it included.
        World.Frame(1);     // a hitch
        Run(0.1f, 1f / framesASecond);
        Assert.InRange(row.FindIndex(button => button == Focus.Current), reached + 1, reached + 2);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_a_popup_the_ring_is_back_where_the_player_was(bool hasPad)
    {
        var canvas = Canvas.Make("c");
        Add(canvas, "first", 300, 300);
        var his = Add(canvas, "his", 300, 900);
        Focus.Show(his);
        if (hasPad)
        {
            Input.Press(Buttons.Y);     // the pad is the device in use
        }
        Run(0.1f);
        his.Interactable = false;       // while its press takes effect
        Run(1.1f);
        var popup = canvas.Layer("popup");
        popup.Cover();
        // The focus passes through twelve choices, which all vanish with the popup. To find "his"
        // again, the way back must reach past every one of them, and must not settle for "first".
        for (int i = 0; i < 12; i++)
        {
            Focus.Show(Add(popup, "choice", 540, 100 + 150 * i));
        }
        Run(0.1f);
        // It has to be usable again before the popup goes, for the focus can only return to what
        // can be pressed.
        his.Interactable = true;
        popup.Object.SetActive(false);
        Run(1.1f);
        Assert.Equal(("his", true), (Focus.Current?.Object.Name, Focus.IsShown));
    }

    /// <summary>After the free crate the next presses bought others for 300 gems each, and after an event's best prize they traded all tokens away.</summary>
    /// <param name="goes">What the press takes away: only the strength of its button, the button on its card, or a card that is one itself.</param>
    [Theory]
    [InlineData("")]
    [InlineData("button")]
    [InlineData("card")]
    public void What_a_press_uses_up_in_a_list_leaves_the_next_one_nothing_that_he_had_only_passed(string goes)
    {
        var canvas = Canvas.Make("c");
        var close = Add(canvas, "close", 540, 100);
        var list = canvas.Scroll(540, 600, 600, 600).Content;
        var column = list.Column(100);
        // With "card" the button is itself a child of the column, and hiding it removes the whole
        // card. Otherwise the button sits in a card of its own, which stays when the button goes.
        var offers = Enumerable.Range(0, 3).Select(i => Add(goes == "card" ? column : list.Group(300, 100 + 200 * i, 600, 100), $"offer {i}", 300, 50, 600)).ToList();
        offers[2].onClick.Add(() =>
        {
            offers[2].Interactable = false;
            offers[2].Hidden(goes.Length > 0);
            var bought = canvas.Layer("bought");
            bought.Cover();
            Add(bought.Scroll(540, 500, 600, 300).Content, "item", 300, 150);
            var next = Add(bought, "go on", 540, 1000);
            next.onClick.Add(() => bought.Object.SetActive(false));
            Focus.Show(next);
        });
        Focus.Show(offers[0]);
        Run(0.1f);
        // He looks at the item before he goes on.
        foreach (var press in (Buttons[])[Buttons.DPadDown, Buttons.DPadDown, Buttons.A, Buttons.DPadUp, Buttons.A, Buttons.DPadDown, Buttons.A, Buttons.A, Buttons.A, Buttons.DPadUp])
        {
            Input.Press(press);
            // With 0.9 s between them no two presses pass for a double one, so what is ignored
            // below is ignored for another reason.
            Run(0.9f);
        }
        // The way is: down twice to "offer 2", A, up to "item", A, down to "go on", A, which
        // closes the layer. The two presses after that must not hit an offer he had only passed.
        // If just the button or its strength is gone, they do nothing and up leads to offer 1; if
        // the card is gone, both go to "close".
        Assert.Equal(goes == "card" ? ["offer 2", "item", "go on", "close", "close"] : ["offer 2", "item", "go on"], log);
        Assert.Same(goes == "card" ? close : offers[1], Focus.Current);
    }

    /// <summary>Whoever gave a piece back where gear is merged had "Merge all" under the next press.</summary>
    [Fact]
    public void What_he_had_only_passed_and_the_focus_comes_back_to_by_itself_takes_a_second_press()
    {
        var canvas = Canvas.Make("c");
        var (opens, passed, his) = (Add(canvas, "opens", 300, 300), Add(canvas, "passed", 300, 600), Add(canvas, "his", 300, 900));
        his.onClick.Add(() => his.Object.SetActive(false));
        Focus.Show(opens);
        Run(0.1f);
        // Presses "opens", passes over "passed" and presses "his", which hides itself. The focus
        // then falls back to "passed" without his doing.
        foreach (var press in (Buttons[])[Buttons.A, Buttons.DPadDown, Buttons.DPadDown, Buttons.A])
        {
            Input.Press(press);
            Run(1);
        }
        // The first press on "passed" is held back, and the one 0.15 s later belongs to it and is
        // held back too. Only the next, a second later, counts.
        Input.Press(Buttons.A);
        Run(0.15f);
        Input.Press(Buttons.A);     // a hand that presses twice means once
        Run(1);
        Assert.Equal(["opens", "his"], log);
        Assert.Same(passed, Focus.Current);
        passed.onClick.Add(() => passed.Object.SetActive(false));
        // The first A presses "passed", which hides itself; the second goes to "opens" and counts
        // at once.
        foreach (var press in (Buttons[])[Buttons.A, Buttons.A])
        {
            Input.Press(press);
            Run(1);
        }
        Assert.Equal(["opens", "his", "passed", "opens"], log);     // that one he had chosen himself
    }

    /// <summary>Who had bought a monthly card pressed twice to close its screen, and twice for each piece of gear that he took off after another.</summary>
    [Fact]
    public void What_he_has_pressed_before_and_where_the_screen_let_him_begin_is_pressed_at_once()
    {
        var canvas = Canvas.Make("c");
        var (begins, known, his) = (Add(canvas, "begins", 300, 300), Add(canvas, "known", 300, 600), Add(canvas, "his", 300, 900));
        var card = canvas.Layer("card");
        card.Cover();
        var close = Add(card, "close", 300, 1200);
        close.onClick.Add(() => card.Object.SetActive(false));
        card.Object.SetActive(false);
        known.onClick.Add(() =>
        {
            // While "his" is there, both calls switch on: "known" stays and the card opens. Once
            // "his" is gone, the same press hides "known", so the focus must move on to "begins".
            known.Object.SetActive(his.Object.ActiveSelf);
            card.Object.SetActive(his.Object.ActiveSelf);
        });
        his.onClick.Add(() => his.Object.SetActive(false));
        Focus.Show(known);
        Run(0.1f);
        Press(Buttons.DPadUp, Buttons.DPadDown);
        Focus.Show(begins);     // it opens anew
        // Down to "known", A opens the card, A closes it, down to "his", A takes it away. The
        // focus falls back to "known", pressed before, and then to "begins", where the screen had
        // put it. Neither asks for a second press, so six times A give five entries only if none
        // is lost.
        Press(Buttons.DPadDown, Buttons.A, Buttons.A, Buttons.DPadDown, Buttons.A, Buttons.A, Buttons.A);
        Assert.Equal(["known", "close", "his", "known", "begins"], log);

        // A second passes after each press, so none is taken for the second half of the one
        // before.
        static void Press(params Buttons[] all)
        {
            foreach (var press in all)
            {
                Input.Press(press);
                Run(1);
            }
        }
    }

    /// <summary>Each day the calendar, the gifts and START took a press more: something had come over them by itself.</summary>
    [Fact]
    public void What_was_only_covered_is_pressed_at_once()
    {
        var canvas = Canvas.Make("c");
        Focus.Show(Add(canvas, "start", 300, 300));
        Run(0.1f);
        var popup = canvas.Layer("popup");
        popup.Cover();
        var close = Add(popup, "close", 300, 900);
        close.onClick.Add(() => popup.Object.SetActive(false));
        Focus.Show(close);
        // The first A closes the popup and the second must start at once. The focus returns to
        // "start" by itself here too, but he had not merely passed over it.
        foreach (var press in (Buttons[])[Buttons.A, Buttons.A])
        {
            Input.Press(press);
            Run(1);
        }
        Assert.Equal(["close", "start"], log);
    }

    /// <summary>It bought in the shop what the first half had only opened, and began the day's only run of the challenge.</summary>
    /// <param name="picture">Seconds for each of two. What is opened for the first time has much to draw, and meanwhile comes the second half.</param>
    [Theory]
    [InlineData(true, 0.1f, 0.02f, false)]
    [InlineData(true, 0.4f, 0.02f, true)]
    [InlineData(true, 0.04f, 0.6f, false)]
    [InlineData(false, 0.04f, 0.6f, false)]
    [InlineData(false, 0.62f, 0.02f, false)]
    [InlineData(false, 0.7f, 0.02f, true)]
    public void The_second_half_of_a_double_press_is_not_meant_for_what_the_first_has_opened(bool hasPad, float after, float picture, bool isMeant)
    {
        // With frames of 0.02 s, a pad's second press is refused after 0.1 s and taken after 0.4
        // s; a click is still refused after 0.62 s and taken after 0.7 s. With frames of 0.6 s it
        // is refused although much time passes, because it was made before the new picture could
        // be seen.
        var canvas = Canvas.Make("c");
        var item = Add(canvas, "item", 500, 500);
        item.onClick.Add(() =>
        {
            // Cover and price come up at the place of the item, so a second click at 500, 500
            // would hit the price.
            canvas.Cover();
            var price = Add(canvas, "price", 500, 500);
            price.Costs = true;
            Focus.Show(price);
        });
        Focus.Show(item);
        Press();
        Run(after);
        Press();
        // Two frames of the given length, so the second press is handled in a slow frame where the
        // case asks for one.
        Run(2 * picture, picture);
        Run(0.1f);
        Assert.Equal(isMeant ? ["item", "price"] : ["item"], log);

        void Press()
        {
            if (hasPad)
            {
                Input.Press(Buttons.A);
            }
            else
            {
                Input.Click(500, 500);
            }
        }
    }

    /// <summary>The shop's first picture took long, and A skipped the lesson instead of opening its crate.</summary>
    [Fact]
    public void A_long_frame_does_not_take_the_focus_from_what_slides_in()
    {
        var canvas = Canvas.Make("c");
        Add(canvas, "skip", 300, 300);
        // Starts far to the side and slides to x = 500 in 0.3 s, so when it gets the focus it is
        // not yet at its place.
        var wanted = Add(canvas, "wanted", 3000, 900);
        Tweens.MoveLocal(wanted.Object, wanted.Object.LocalPosition - new Vector3(2500, 0, 0), 0.3f).SetUnscaled();
        Focus.Show(wanted);
        // The middle frame is longer than the whole slide. The focus must not go over to "skip"
        // just because much time has passed with "wanted" still outside.
        foreach (float frame in (float[])[0.02f, 1, 0.02f])
        {
            World.Frame(frame);
        }
        Assert.Same(wanted, Focus.Current);
    }

    [Fact]
    public void A_pad_neither_reaches_a_page_turned_over_nor_presses_what_has_scrolled_away()
    {
        var canvas = Canvas.Make("c");
        var list = canvas.Scroll(540, 500, 600, 400);
        list.Content.Get<Element>()!.Size = new Vector2(600, 1500);
        // The masked window is 400 wide. "page 2" at 600 lies beyond its edge, so the second press
        // to the right finds nothing and stays on "page 1".
        var window = list.Content.Group(300, 100, 400, 150);
        window.Object.Add<Mask>();
        Add(window, "page 1", 200, 75);
        Add(window, "page 2", 600, 75);
        Add(list.Content, "far", 300, 1400);
        Input.Press(Buttons.DPadRight);
        Run(0.1f);
        Input.Press(Buttons.DPadRight);
        Run(0.1f);
        Assert.Equal("page 1", Focus.Current?.Object.Name);

        // Scrolls the focused page out of view while "far" comes into it. The first A must press
        // neither of them and only bring the list back; the second one presses.
        list.Offset = list.Range;
        Input.Press(Buttons.A);
        Run(0.5f);
        Assert.Empty(log);
        Assert.Equal(Vector2.Zero, list.Offset);        // it came back to be seen
        Input.Press(Buttons.A);
        Run(0.1f);
        Assert.Equal(["page 1"], log);
    }

    /// <summary>A slow machine: what was pressed before the surprise was seen, and for half a second after it, means nothing.</summary>
    [Fact]
    public void Presses_are_ignored_from_the_first_picture_on()
    {
        var canvas = Canvas.Make("c");
        Add(canvas, "price", 500, 500);
        canvas.Area(500, 900, 100, 100, () => Input.Ignore(0.5f));
        Click(500, 900);
        foreach (float frame in (float[])[0.8f, 0.3f, 0.3f, 0.3f])
        {
            // Checked before the next click, so it speaks of the ones before. The first three
            // clicks must do nothing, even after the frame of 0.8 s, which is longer than the 0.5
            // s asked for; the fourth one counts.
            Assert.Empty(log);
            Input.Click(500, 500);
            World.Frame(frame);
            // A frame without length gives the click its second frame, as in Click, without adding
            // to the time that is measured.
            World.Frame(0);
        }
        Assert.Equal(["price"], log);
    }

    /// <summary>
    /// Marks a layer as a screen of its own in the wheel test, where a layer in front carries it
    /// too.
    /// </summary>
    sealed class Screen : Component, ICancel
    {
        public bool OnCancel() => false;
    }

    /// <summary>The list came back to it again and again.</summary>
    [Fact]
    public void The_wheel_leads_away_from_what_a_pad_has_chosen()
    {
        var scroll = Canvas.Make("c").Scroll(500, 500, 400, 600);
        var column = scroll.Content.Column(10);
        for (int i = 0; i < 40; i++)
        {
            Add(column, $"{i}", 0, 0, 400, 90);
        }
        // Fifteen presses lead the focus well below the six buttons in view, so the list has
        // scrolled before the wheel is turned.
        for (int i = 0; i < 15; i++)
        {
            Run(0.1f);
            Input.Press(Buttons.DPadDown);
        }
        Input.PointerMove(500, 500);
        for (int i = 0; i < 10; i++)
        {
            Run(0.3f);
            Input.Wheel(1);
        }
        // The wheel has turned up to the top. A second later the list must still be there and not
        // have gone back to the focused button, which is out of view.
        Run(1);
        Assert.Equal(0, scroll.Offset.Y);
    }

    /// <summary>Over a screen's frame too, but not over one that lies in front.</summary>
    [Theory]
    [InlineData(540, 500, false, true)]
    [InlineData(540, 1000, false, true)]
    [InlineData(540, 1000, true, false)]
    public void The_wheel_finds_a_screens_only_list(float x, float y, bool isBehind, bool scrolls)
    {
        var canvas = Canvas.Make("c");
        var screen = canvas.Layer("screen");
        screen.Object.Add(new Screen());
        screen.Cover();
        // The list fills 350 to 650, so the pointer at y = 1000 is outside it but still over its
        // screen. With a second screen in front, the same turn must move nothing.
        var list = screen.Scroll(540, 500, 600, 300);
        list.Content.Get<Element>()!.Size = new Vector2(600, 1500);
        if (isBehind)
        {
            var front = canvas.Layer("front");
            front.Object.Add(new Screen());
            front.Cover();
        }
        Run(0.1f);
        Input.PointerMove(x, y);
        Input.Wheel(-1);
        Run(0.4f);
        Assert.Equal(scrolls, list.Offset.Y > 0);
    }

    [Theory]
    [InlineData(1, false, "steer")]
    [InlineData(0, false, "focus")] // paused
    [InlineData(1, true, "focus")]  // a screen covers the stick
    public void Keys_steer_the_hero_or_move_the_focus(float scale, bool covered, string expected)
    {
        var canvas = Canvas.Make("c");
        var stick = canvas.Group(540, 1700, 1080, 400).Object.Add<Joystick>();
        if (covered)
        {
            canvas.Cover();
        }
        Add(canvas, "pause", 1000, 100);
        Time.Scale = scale;
        Input.KeyDown(Keys.D);
        Run(0.1f);
        Assert.Equal(expected, Focus.Current is null ? "steer" : "focus");
        // The stick reports the key in all three cases, paused and covered as well. What differs
        // is only whether the key also moves the focus.
        Assert.Equal(1, stick.Direction.X);
    }

    [Fact]
    public void The_stick_steers_while_it_is_pulled()
    {
        var canvas = Canvas.Make("c");
        var stick = canvas.Group(540, 960, 1080, 1920).Object.Add<Joystick>();
        Add(canvas, "pause", 390, 1700);
        Input.PointerMove(540, 1700);
        Input.PointerDown(540, 1700);
        Input.PointerMove(400, 1700);
        Run(0.1f);
        // The pull ends on the pause button. The stick must keep the pointer it took and give the
        // full direction to the left.
        Input.PointerMove(390, 1700);
        Run(0.5f);
        Assert.Equal(-Vector2.UnitX, stick.Direction);
        Input.PointerUp(390, 1700);
        Run(0.1f);
        Assert.Equal(Vector2.Zero, stick.Direction);
    }

    [Fact]
    public void Who_walks_by_keys_may_hold_the_mouse()
    {
        var stick = Canvas.Make("c").Group(540, 960, 1080, 1920).Object.Add<Joystick>();
        Input.KeyDown(Keys.D);
        Run(0.1f);
        Input.PointerDown(540, 1700);
        // The pointer goes down while a key is steering. Neither the press nor a pull of 240 to
        // the left may change the direction the key gives.
        foreach (float x in (float[])[540, 300])
        {
            Input.PointerMove(x, 1700);
            Run(0.1f);
            Assert.Equal(Vector2.UnitX, stick.Direction);
        }
        Input.KeyUp(Keys.D);
        Run(0.1f);
        // The key is up but the same press goes on. It began beside the keys and must not take
        // over the stick now.
        Input.PointerMove(100, 1700);
        Run(0.1f);
        Assert.Equal(Vector2.Zero, stick.Direction);        // he aims with it

        // The next press steers, whatever the keys choose on a menu that comes meanwhile.
        Input.PointerUp(100, 1700);
        Input.PointerDown(540, 1700);
        Input.PointerMove(300, 1700);
        Run(0.1f);
        // The pull to the left is still held during the pause. A key pressed and released in that
        // time must not cost it the stick, so it steers again when time goes on.
        Time.Scale = 0;
        Input.KeyDown(Keys.D);
        Run(0.1f);
        Input.KeyUp(Keys.D);
        Run(0.1f);
        Time.Scale = 1;
        Run(0.1f);
        Assert.Equal(-Vector2.UnitX, stick.Direction);
    }

    [Fact]
    public void A_press_on_a_screen_that_closes_steers_from_then_on()
    {
        var canvas = Canvas.Make("c");
        var stick = canvas.Group(540, 960, 1080, 1920).Object.Add<Joystick>();
        var screen = canvas.Group(540, 960, 1080, 1920);
        screen.Cover();
        Input.Ignore(0.5f);     // nor does it matter that it came too early to hit anything there
        Input.PointerMove(540, 1700);
        Input.PointerDown(540, 1700);
        Run(0.1f);
        // The pointer went down on the cover, so the stick stays at rest while that is there. As
        // soon as the screen closes, the held pointer steers without a new press, to the right
        // since 700 lies right of 540.
        Input.PointerMove(700, 1700);
        Run(0.1f);
        Assert.Equal(Vector2.Zero, stick.Direction);
        screen.Object.SetActive(false);
        Run(0.1f);
        Assert.Equal(Vector2.UnitX, stick.Direction);
        Input.PointerMove(520, 1700); // it followed the hand, so the way back is short
        Run(0.1f);
        Assert.Equal(-1, stick.Direction.X, 0.3f);
        Input.PointerUp(520, 1700);
        Run(0.1f);
        Assert.Equal(Vector2.Zero, stick.Direction);
    }

    /// <summary>
    /// A width of 0 means no limit, and a word longer than the width stays whole. Tags vanish, and
    /// the full stop after one stays with its word; a lone &lt; or &gt; is plain text. At size 20
    /// about four wide characters fit into 85: a full stop may not begin a line and so takes 四
    /// along, and an opening bracket may not end one and moves down.
    /// </summary>
    [Theory]
    [InlineData("one two three", 0, "one two three")]
    [InlineData("one two three", 90, "one two|three")]
    [InlineData("one<br>two", 0, "one|two")]
    [InlineData("a <color=#ffd84a>red thing</color>. b", 90, "a red|thing. b")]
    [InlineData("unbreakable", 10, "unbreakable")]
    [InlineData("一二三四。五", 85, "一二三|四。五")]
    [InlineData("一二三「四五", 85, "一二三|「四五")]
    [InlineData("2 < 3 > 1", 0, "2 < 3 > 1")]
    [InlineData("", 50, "")]
    [InlineData("1234567", 10, "1234567")]
    public void Texts_break_between_words(string text, float width, string expected)
    {
        var layout = TextLayout.Of(text, 20, FontWeight.Bold, width);
        // A line is the sum of its runs, as a change of colour starts a new one. The space at a
        // break belongs to neither line.
        Assert.Equal(expected, string.Join("|", layout.Lines.Select(l => string.Concat(l.Runs.Select(r => r.Text)))));
        Assert.Equal(layout.Lines.Count * 20 * Fonts.LineHeight, layout.Size.Y, 0.01f);
        // Only texts with spaces are held to the width, because a single word may be wider.
        Assert.True(width == 0 || !text.Contains(' ') || layout.Size.X <= width);
    }

    [Fact]
    public void A_new_number_takes_the_room_of_its_letters_and_no_memory()
    {
        // Built before the measuring starts, so the strings themselves are not counted. They run
        // from 900 to 1,099 and so include the group separator.
        string[] numbers = [.. Enumerable.Range(900, 200).Select(n => $"{n:N0}")];
        float number = TextLayout.Of("9071", 20, FontWeight.Black, 0).Size.X, signed = TextLayout.Of("+9071", 20, FontWeight.Black, 0).Size.X;
        // The sign adds just its own advance times the size of 20, so the width of a number is the
        // plain sum of its characters.
        Assert.Equal(signed - 20 * Fonts.Advance(FontWeight.Black, '+'), number, 0.01f);
        long before = GC.GetAllocatedBytesForCurrentThread();
        foreach (string text in numbers)
        {
            TextLayout.Of(text, 20, FontWeight.Black, 0);
        }
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Fact]
    public void Heavier_letters_are_wider_and_in_proportion()
    {
        // Advances are parts of the font size. Each letter must grow from bold to black by at most
        // a fifth, with extra bold between them but for half a percent.
        foreach (char letter in "AWi8ñЖ")
        {
            float bold = Fonts.Advance(FontWeight.Bold, letter), extra = Fonts.Advance(FontWeight.ExtraBold, letter), black = Fonts.Advance(FontWeight.Black, letter);
            Assert.InRange(bold, 0.2f, 1.2f);
            Assert.InRange(extra, bold * 0.995f, black * 1.005f);
            Assert.InRange(black, bold, bold * 1.2f);
        }
    }

    [Fact]
    public void An_idle_screen_makes_no_garbage()
    {
        var canvas = Canvas.Make("c");
        var scroll = canvas.Scroll(500, 500, 400, 600);
        var column = scroll.Content.Column(10);
        for (int i = 0; i < 50; i++)
        {
            Add(column, $"{i}", 0, 0, 400, 90).Text("Text " + i, 50, 50, 100, 30);
        }
        Input.PointerMove(500, 500);
        var painter = new NoPainter();
        void Frames(int count)
        {
            for (int i = 0; i < count; i++)
            {
                World.Frame(0.016f);
                Canvas.DrawAll(painter);
            }
        }
        // Whatever is built or cached at first gets 200 frames to settle. Only the 100 frames
        // after them must allocate nothing, drawing included.
        Frames(200);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // The painter counts through both runs, 300 frames in all. The view of 600 shows about six
        // or seven rows of 100, so 6 to 12 texts a frame are right; without clipping it would be
        // 50.
        Assert.InRange(painter.Texts, 300 * 6, 300 * 12); // what the mask hides is not drawn
    }

    /// <summary>
    /// Goes through the whole drawing without a graphics device and allocates nothing itself, so
    /// any garbage measured comes from the engine. Texts is the only thing it keeps.
    /// </summary>
    sealed class NoPainter : IPainter
    {
        public int Texts;

        public void Draw(Sprite sprite, in Placement at, Vector2 size, Color tint, float flash = 0) { }
        public void DrawSliced(Sprite sprite, in Placement at, Vector2 size, Color tint, float borderScale = 1) { }
        public void DrawPart(Sprite sprite, in Placement at, Vector2 size, Vector4 part, Color tint) { }
        public void DrawRadial(Sprite sprite, in Placement at, Vector2 size, float amount, Color tint) { }
        public void Fill(in Placement at, Vector2 size, Color color) { }
        public void FillWithHole(in Placement at, Vector2 size, Vector4 hole, Vector2 stretch, Color color) { }
        public void Text(string text, in Placement at, Vector2 box, in TextStyle style, float alpha = 1) => Texts++;
        public void PushClip(in Placement at, Vector2 size) { }
        public void PopClip() { }
    }
}
