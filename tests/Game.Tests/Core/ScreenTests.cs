using Microsoft.Xna.Framework.Input;
using Xunit;
using TaskStatus = AshBastion.Contract.TaskStatus;

namespace AshBastion.Game.Tests;

public sealed class ScreenTests : WorldTest
{
    sealed class Popup : Panel, ILayout
    {
        public int Hidden;

        void ILayout.Build() => this.Popup("Title", 600, 400, out closeButton);

        public override void Hide()
        {
            Hidden++;
            base.Hide();
        }
    }

    static void Frame(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            World.Frame(0.02f);
        }
    }

    [Fact]
    public void A_panel_shows_closes_by_its_button_and_tells_the_lobby()
    {
        new SceneObject("Data").Add(new GameDataManager());
        var lobby = new SceneObject("lobby").Add<TitleScreenController>();
        var panel = Canvas.Make("c").Panel<Popup>();
        Assert.False(panel.Object.ActiveSelf);
        int closed = 0;
        panel.Show();
        panel.Show();
        Assert.True(panel.active && panel.interactable);
        Assert.Equal(2, lobby.popupOpenning.Count);
        panel.SetCloseCallBack(() =>
        {
            closed++;
            panel.SetCloseCallBack(() => closed += 10); // cleared with the one that runs
        });
        panel.HideKeepAlive();
        Assert.Equal((0, true, false), (closed, panel.Object.ActiveSelf, panel.interactable));
        panel.Show();
        Frame(20);
        Input.Click(panel.closeButton!);
        Frame(2);
        Assert.Equal((1, 1, false), (closed, panel.Hidden, panel.Object.ActiveSelf));
        Assert.Empty(lobby.popupOpenning);
        panel.Hide();
        Assert.Equal(1, closed);
    }

    /// <summary>A cell that does not know a kind goes on showing the reward before.</summary>
    [Fact]
    public void A_cell_has_a_picture_for_each_kind_of_reward()
    {
        var cell = Canvas.Make("c").Item();
        var without = Enum.GetValues<ResourceType>().Where(kind =>
        {
            cell.reward.Sprite = null;
            cell.SetData(new BaseRewardData { type = kind, itemId = kind == ResourceType.Gadget ? 2161000 : 3000003, itemType = EquipmentType.Weapon, currentRarity = Rarity.Excellent });
            return cell.reward.Sprite is null;
        }).ToList();
        Assert.Empty(without);
    }

    /// <summary>Neither has a cross. Whoever could not leave them with his keys could not begin the battle behind them.</summary>
    [Theory]
    [InlineData(Keys.Escape)]
    [InlineData(Keys.Enter)]
    [InlineData(Buttons.B)]
    [InlineData(Buttons.A)]
    public void Rule_cards_and_refusals_are_left_with_one_key(object key)
    {
        GameDataManager.dailyChallengeData = new DailyChallengeData { buff_debuff = [new() { name = "A", description = "a" }, new() { name = "B", description = "b" }] };
        var cards = Canvas.Make("c").Panel<DailyTutorial>();
        cards.ShowDailyChallengeTutorial();
        Leave(cards);
        var refusal = Canvas.Make("d").Panel<NetworkErrorPanel>();
        refusal.SetData("No", NetworkPanelType.SHOW_INFO, null, null, null);
        Leave(refusal);

        void Leave(Panel panel)
        {
            Run(0.8f);
            if (key is Keys pressed)
            {
                Input.Press(pressed);
            }
            else
            {
                Input.Press((Buttons)key);
            }
            Run(0.5f);
            Assert.False(panel.Object.ActiveSelf);
        }
    }

    [Fact]
    public void A_bubble_stays_for_the_key_that_opened_it_and_goes_with_the_next()
    {
        var canvas = Canvas.Make("c");
        var bubble = BlockInfo.Build(canvas);
        canvas.Area(540, 960, 100, 100, () => bubble.OnShow(new BaseRewardData { name = "Gem", description = "Shines." }, Vector3.Zero)).Select();
        Input.Press(Buttons.A);
        Run(0.3f);
        Assert.True(bubble.Object.ActiveSelf);
        Input.Press(Buttons.DPadLeft);
        Run(0.1f);
        Assert.False(bubble.Object.ActiveSelf);
    }

    sealed class Entry : DataUIBinding<string>
    {
        public override void Refresh() { }
    }

    [Fact]
    public void A_toggle_menu_starts_on_a_clamped_stored_choice_and_confirms()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("ash").FullName;
        Preferences.SetInt("choice", 7);
        var canvas = Canvas.Make("c");
        var menu = new ToggleGroupMenu<string> { toggleGroup = canvas.Object.Add<ToggleGroup>(), saveLastSelectionToPrefs = true, prefsKey = "choice" };
        menu.toggles = [.. new[] { "a", "b", "c" }.Select((name, i) =>
        {
            var toggle = canvas.Toggle(null, null, 200 + 200 * i, 200, 100, 100, menu.toggleGroup);
            toggle.Object.Add<Entry>().data = name;
            return toggle;
        })];
        canvas.Object.Add(menu);
        Frame();
        Assert.Equal("c", menu.toggledData);
        Input.Click(menu.toggles[0]);
        Frame(2);
        Assert.Equal((0, 0), (menu._currIndex, Preferences.GetInt("choice")));
        string? confirmed = null;
        menu.ConfirmEvent += (_, choice) => confirmed = choice;
        menu.OnConfirmClicked();
        Assert.Equal("a", confirmed);
    }

    [Theory]
    [InlineData(ResourceType.Gold, 0, 0, 12500, "x12.5K", true, true, false)]
    [InlineData(ResourceType.Equipment, 1110000, EquipmentType.Weapon, 3, "x3", false, true, false)]
    [InlineData(ResourceType.Equipment, 2400019, EquipmentType.All, 3, "x3", false, true, false)]
    [InlineData(ResourceType.Equipment, 2400020, EquipmentType.All, 3, "x3", true, false, true)]
    [InlineData(ResourceType.Equipment, 0, EquipmentType.Choice, 2, "x2", true, true, false)]
    [InlineData(ResourceType.Gadget, 2161000, EquipmentType.Weapon, 9, "x1", false, true, false)]
    [InlineData(ResourceType.Gadget, 0, EquipmentType.Choice, 9, "x9", true, true, false)]
    public void A_reused_cell_shows_what_belongs_to_its_reward(ResourceType type, int id, EquipmentType itemType, int value, string amount, bool showsAmount, bool showsIcon, bool showsBox)
    {
        var cell = Canvas.Make("c").Item(200, 200);
        cell.SetData(new BaseRewardData { type = ResourceType.Equipment, itemId = 2400021, itemType = EquipmentType.All });
        cell.SetData(new BaseRewardData { type = type, itemId = id, itemType = itemType, value = value, currentRarity = Rarity.Good }, true, null, 0, TaskStatus.Completed);
        Assert.Equal(
            (amount, showsAmount, showsIcon, showsBox),
            (cell.valueTxt.Text, cell.valueTxt.Object.ActiveSelf, cell.reward.Object.ActiveSelf, cell.Object.Child("EqptRandom")!.ActiveSelf));
        Assert.Equal((true, false), (cell.canClaim!.ActiveSelf, cell.claimed!.ActiveSelf));
    }

    [Fact]
    public void Rows_hug_their_texts_and_lists_glide_to_an_item()
    {
        var canvas = Canvas.Make("c");
        var price = canvas.Group(500, 100, 10, 50);
        var row = price.Group(0, 0, 10, 50);
        var text = row.Text("1,500", 0, 0, 10, 30);
        row.Group(0, 0, 40, 40);
        row.Group(0, 0, 999, 40).Hidden();
        ToolHelper.ValidateHorizontalText(20, price);
        Assert.Equal(20 + 40 + text.PreferredWidth, price.Width, 0.01f);

        var scroll = canvas.Scroll(500, 900, 400, 400);
        var list = scroll.Content.Column(0);
        var items = Enumerable.Range(0, 20).Select(_ => list.Group(0, 0, 400, 100)).ToArray();
        list.Rebuild();
        Time.Scale = 0;
        scroll.StartRoutine(HelperUI.FocusOnItemRoutine(scroll, items[10], 2));
        Run(0.3f);
        Assert.InRange(scroll.Offset.Y, 500, 849);
        Run(0.3f);
        Assert.Equal(850, scroll.Offset.Y, 0.5f);
        HelperUI.FocusOnItem(scroll, items[19]);
        Assert.Equal(0, scroll.NormalizedPosition.Y);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(7)]         // it lies in the drawer
    public void A_button_that_comes_has_its_place_at_once_and_so_have_the_others(int before)
    {
        var home = Canvas.Make("Home").Object;
        var column = SideColumn.Build(home, 92, 286);
        column.BuildDrawer(home, opensLeft: false);
        var buttons = Enumerable.Range(0, 9).Select(i => column.Add("ui/common/icon-menu", $"{i}")).ToList();
        buttons.Take(before).ToList().ForEach(static button => button.Object.SetActive(true));
        Frame(3);
        buttons[^1].Object.SetActive(true);
        Frame();
        var first = buttons.ConvertAll(static button => button.Object.Position);
        Frame(3);
        Assert.Equal(first, buttons.ConvertAll(static button => button.Object.Position));
    }

    [Fact]
    public void A_delayed_number_drops_later_ones_but_never_blocks_after_a_pause()
    {
        var label = Canvas.Make("c").Text("", 500, 500, 200, 30);
        var writer = label.Object.Add(new SetLabelToInt { label = label, minDigits = 3 });
        writer.DelaySetToInt(7);
        writer.DelaySetToInt(8);
        Run(0.6f);
        Assert.Equal("007", label.Text);
        writer.DelaySetToInt(9);
        label.Object.SetActive(false);
        label.Object.SetActive(true);
        writer.DelaySetToInt(10);
        Run(0.6f);
        Assert.Equal("010", label.Text);
    }

    [Fact]
    public void Letters_of_a_gold_button_have_the_brown_outline_only_while_it_is_gold()
    {
        var button = Canvas.Make("c").Button(ButtonKind.Gold, "Merge", 540, 960, 400, 120);
        var text = Kit.TextOf(button)!;
        var brown = text.OutlineColor;
        button.Interactable = false;
        Assert.Equal(Colors.Rgb(Kit.Ink), text.OutlineColor);
        button.Interactable = true;
        Assert.Equal(brown, text.OutlineColor);
        Assert.NotEqual(Colors.Rgb(Kit.Ink), brown);
    }

    [Fact]
    public void A_long_word_on_a_button_keeps_off_the_picture_of_its_film()
    {
        var button = Canvas.Make("c").Button(ButtonKind.Gold, "Verdoppeln", 540, 960, 400, 150);
        var film = button.Film(70, 64);
        var text = Kit.TextOf(button)!;
        float Left() => text.Element.PlaceInParent.X - TextLayout.Of(text.Text, text.ShownSize, text.Weight, 0).Size.X / 2;
        Assert.True(Left() > 70 + 32);
        button.ShowFilm(film, false);
        Assert.Equal(200, text.Element.PlaceInParent.X, 0.01f);
    }

    [Fact]
    public void Every_page_of_the_gallery_can_be_built()
    {
        Gallery.Open("Home");
        Frame(3);
        for (int i = 0; i < 20; i++)
        {
            Input.Press(Keys.PageDown);
            Frame(30);
        }
        Assert.NotEmpty(Find.All<Label>());
    }
}
