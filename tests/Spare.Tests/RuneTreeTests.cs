using Xunit;

namespace AshBastion.Game.Tests;

public sealed class RuneTreeTests : WorldTest
{
    [Fact]
    public void A_held_rune_rises_one_level_for_its_price_and_opens_the_next_row()
    {
        var canvas = Canvas.Make("Runes");
        RuneUnlocker Rune(float y)
        {
            var button = canvas.Button(null, 540, y, 200, 200);
            var icon = button.Object.Add(new RuneIcon { iconImage = button.Image(null, 0, 0, 9, 9), levelText = button.Text("", 0, 0, 9, 9) });
            icon.data = new RuneData { costPerLevel = 10 };
            return button.Object.Add(new RuneUnlocker { rune = icon, button = button, toggle = canvas.Toggle(null, null, 90, y, 9, 9), levelupSlider = canvas.Image(null, 90, y, 9, 9) });
        }
        RuneUnlocker first = Rune(500), second = Rune(900);
        var rows = new[] { new RuneRowUI { runes = [first] }, new RuneRowUI { runes = [second], levelRequirement = 1 } };
        Array.ForEach(rows, row => canvas.Object.Add(row));
        var tree = canvas.Object.Add(new RuneTreeUI { rows = rows });
        PointsTracker.pts = 10;
        Run(0.1f);

        Hold(500);
        Assert.Equal(0, first.level); // the last points are never spent
        PointsTracker.pts = 25;
        Hold(900);
        Assert.Equal(0, second.level);
        Hold(500);
        Assert.Equal((1, 15), (first.level, PointsTracker.pts));
        Hold(900);
        Assert.Equal((1, 5), (second.level, PointsTracker.pts));
        Assert.Equal([0, 0], tree.GetSelections());
    }

    static void Hold(float y)
    {
        Input.PointerMove(540, y);
        Input.PointerDown(540, y);
        Run(2);
        Input.PointerUp(540, y);
        Run(0.1f);
    }
}
