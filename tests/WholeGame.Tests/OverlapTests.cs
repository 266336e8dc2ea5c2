using Xunit;

namespace AshBastion.Game.Tests;

public sealed class OverlapTests
{
    const float Touching = 0.06f;       // of a world unit; letters have some air around them

    /// <summary>Whoever opens them says which of two texts in one place is shown.</summary>
    static readonly Type[] withoutContent = [typeof(DetailMessagePanel), typeof(AnnouncementPanel), typeof(TrialsInfoPopup), typeof(LiveOpsGeneralPanel)];

    [Fact]
    public void No_two_texts_of_a_screen_lie_over_each_other()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-overlap-").FullName, player =>
            (player["Stage"], player["StageSelected"], player["FreeGold"], player["FreeGem"], player["Level"]) = (1000005, 1000005, 100_000, 5000, 20));
        WholeGame.Run(1);
        var faults = new List<string>();
        foreach (var panel in World.Roots.SelectMany(root => root.GetAllInChildren<Panel>(includeInactive: true)).Where(panel => !withoutContent.Contains(panel.GetType())).ToList())
        {
            Panel.Opened.ToList().ForEach(open => open.Hide());
            panel.Show();
            WholeGame.Run(1);
            var texts = panel.Object.GetAllInChildren<Label>().FindAll(label => label.Text.Trim().Length > 0).ConvertAll(label => (label.Text, Box: BoxOf(label)));
            for (int i = 0; i < texts.Count; i++)
            {
                faults.AddRange(texts.Take(i).Where(other => Overlap(other.Box, texts[i].Box)).Select(other => $"{panel.GetType().Name}: \"{other.Text}\" and \"{texts[i].Text}\""));
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    static bool Overlap((Vector2 Low, Vector2 High) a, (Vector2 Low, Vector2 High) b)
    {
        var shared = Vector2.Min(a.High, b.High) - Vector2.Max(a.Low, b.Low);
        return shared.X > Touching && shared.Y > Touching;
    }

    /// <summary>Where its letters are: the rectangle of a label is often wider.</summary>
    static (Vector2 Low, Vector2 High) BoxOf(Label label)
    {
        var box = label.Element.Size;
        var letters = TextLayout.Of(label.Text, label.ShownSize, label.Weight, label.Wraps ? box.X : 0).Size;
        var free = (box - letters) / 2;
        var middle = label.Element.Centre + new Vector2(
            label.Align switch { TextAlign.Left => -free.X, TextAlign.Right => free.X, _ => 0 },
            label.Row switch { TextRow.Top => free.Y, TextRow.Bottom => -free.Y, _ => 0 });
        return (label.Object.TransformPoint(middle - letters / 2), label.Object.TransformPoint(middle + letters / 2));
    }
}
