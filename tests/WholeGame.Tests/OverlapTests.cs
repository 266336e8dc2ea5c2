using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class OverlapTests
{
    const float Touching = 0.06f;       // of a world unit; letters have some air around them

    /// <summary>Whoever opens them says which of two texts in one place is shown.</summary>
    static readonly Type[] withoutContent = [typeof(DetailMessagePanel), typeof(AnnouncementPanel), typeof(TrialsInfoPopup), typeof(LiveOpsGeneralPanel)];

    static readonly Type[] tabPanels = [typeof(ShopPanel), typeof(EquipmentPanel), typeof(TalentPanel), typeof(TrialsPanel)];

    /// <summary>The home screen, what goes by itself, and what gets its buttons only when it has something to ask.</summary>
    static readonly Type[] withoutWayOut =
    [
        typeof(HomePanel), typeof(UITutorial), typeof(LoadingPanel), typeof(LoadingScenePanel),
        .. tabPanels,
        typeof(LoadStageProgressPopup), typeof(DailyTutorial), typeof(NetworkErrorPanel), typeof(NoInternetPopup),
    ];

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1920, 1080)]
    [InlineData(1440, 1080)]
    [InlineData(2520, 1080)]
    public void Every_screen_fits_into_the_window_and_obeys_the_keys(int width, int height)
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-overlap-").FullName, player =>
            (player["Stage"], player["StageSelected"], player["FreeGold"], player["FreeGem"], player["Level"]) = (1000005, 1000005, 100_000, 5000, 20));
        WholeGame.Run(1);
        if (width > height)
        {
            // Pulled wider, the lobby is built anew.
            var lobby = TitleScreenController.instance;
            Canvas.SetWindow(width, height);
            WholeGame.Until(() => TitleScreenController.instance.Alive() && !ReferenceEquals(TitleScreenController.instance, lobby), "the wide lobby");
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Run(1);
        }
        var window = Canvas.WindowInWorld / 2 + new Vector2(Touching);
        var faults = new List<string>();
        foreach (var panel in World.Roots.SelectMany(root => root.GetAllInChildren<Panel>(includeInactive: true)).Where(panel => !withoutContent.Contains(panel.GetType())).ToList())
        {
            Panel.Opened.ToList().ForEach(open => open.Hide());
            panel.Show();
            WholeGame.Run(1);
            var texts = panel.Object.GetAllInChildren<Label>().FindAll(label => label.Text.Trim().Length > 0).ConvertAll(label => (label.Text, Box: BoxOf(label), Label: label));
            foreach (var (text, box) in texts.Where(text => !IsCut(text.Label)).Select(text => (text.Text, text.Box)))
            {
                if (box.Low.X < -window.X || box.High.X > window.X || box.Low.Y < -window.Y || box.High.Y > window.Y)
                {
                    faults.Add($"{panel.GetType().Name}: \"{text}\" stands outside the window");
                }
            }
            for (int i = 0; i < texts.Count; i++)
            {
                faults.AddRange(texts.Take(i).Where(other => Overlap(other.Box, texts[i].Box)).Select(other => $"{panel.GetType().Name}: \"{other.Text}\" and \"{texts[i].Text}\""));
            }
            if (panel is LoadingPanel && panel.Object.GetAllInChildren<Cover>().Exists(cover => cover.Color.A > 0))
            {
                faults.Add("Every short request would let the window flicker");
            }
            faults.AddRange(tabPanels.Contains(panel.GetType()) ? [] : OutOfReach().Select(name => $"{panel.GetType().Name}: keys do not reach {name}"));
            if (panel is { Object.ActiveInHierarchy: true } && !withoutWayOut.Contains(panel.GetType()) && !CanBeLeft(panel))
            {
                faults.Add($"{panel.GetType().Name}: Escape does not lead out");
            }
        }
        Panel.Opened.ToList().ForEach(open => open.Hide());
        var tabs = TitleScreenController.instance!.bottomTabGroup;
        for (int tab = 0; tab < 5; tab++)
        {
            tabs.SelectBottom(tab, 1f);
            Find.All<Button>().FirstOrDefault(static button => Kit.TextOf(button)?.Text == Texts.Of("home_more"))?.Press();
            WholeGame.Run(0.3f);
            faults.AddRange(Displaced(width, height).Select(name => $"tab {tab}: {name} stands elsewhere, or is of another size, once the window was pulled"));
            faults.AddRange(OutOfReach().Select(name => $"tab {tab}: keys do not reach {name}"));
            Input.Press(Keys.Escape);
            WholeGame.Run(0.3f);
            if (tabs.GetCunrrentIndexTab() != BottomTabGroup.Home || TitleScreenController.instance.mainGameUI!.IsDrawerOpen)
            {
                faults.Add($"tab {tab}: Escape does not lead back");
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>What does not come back to its place with the window's old shape.</summary>
    static List<string> Displaced(int width, int height)
    {
        var before = World.Roots.SelectMany(root => root.GetAllInChildren<Element>(includeInactive: true))
            .Where(element => element.Get<Breathing>() is null && !Tweens.IsTweening(element.Object)).Select(element => (element, Pose: PoseOf(element))).ToList();
        Canvas.SetWindow(width + width / 14, height);
        Canvas.SetWindow(width, height);
        return before.FindAll(old => Vector4.Distance(PoseOf(old.element), old.Pose) > 0.5f).ConvertAll(old => $"{old.element.Object.Parent?.Name}/{old.element.Object.Name}");

        static Vector4 PoseOf(Element element) => new(element.Object.LocalPosition.XY(), element.Width * element.Object.LocalScale.X, element.Height * element.Object.LocalScale.Y);
    }

    /// <summary>What a click can press now, or after scrolling to it, and the arrows do not come to from where they begin.</summary>
    static List<string> OutOfReach()
    {
        var missing = World.Roots.SelectMany(root => root.GetAllInChildren<Selectable>()).Where(CanBeClicked).ToHashSet();
        Focus.Clear();
        if (missing.Count == 0 || !Focus.SelectFirst())
        {
            return missing.Select(NameOf).ToList();
        }
        // On as far as it goes, then back to where a way was left out.
        var waysLeft = new Dictionary<Selectable, Stack<Keys>>();
        var path = new Stack<Selectable>();
        for (var reached = Focus.Current; ; reached = Focus.Current)
        {
            if (reached is not null && waysLeft.TryAdd(reached, new([Keys.Up, Keys.Left, Keys.Right, Keys.Down])))
            {
                missing.Remove(reached);
                path.Push(reached);
            }
            while (path.TryPeek(out var last) && waysLeft[last].Count == 0)
            {
                path.Pop();
            }
            if (missing.Count == 0 || path.Count == 0)
            {
                break;
            }
            var from = path.Peek();
            if (!ReferenceEquals(from, reached))
            {
                Focus.Show(from);
            }
            World.Frame(0.25f);         // a list glides to it
            Input.Press(waysLeft[from].Pop());
            WholeGame.Run(0.02f);       // down and up
        }
        missing.RemoveWhere(control => !control.Object.ActiveInHierarchy);      // a row of a long list that shows another one now
        return missing.Select(NameOf).ToList();
    }

    static string NameOf(Selectable control)
    {
        string text = control.Object.GetAllInChildren<Label>().Find(label => label.Text.Length > 0)?.Text ?? "";
        return $"{control.Object.Parent?.Name}/{control.Object.Name} \"{text}\"";
    }

    static bool CanBeClicked(Selectable control)
    {
        if (!control.IsInteractable || control.Element.CoversWindow)
        {
            return false;
        }
        var (list, at) = (control.GetInParents<ScrollView>(), control.Element);
        var before = list?.Offset ?? default;
        if (list is not null)
        {
            list.Offset = list.OffsetFor(at);
        }
        bool isHit = IsHit(at);
        if (list is not null)
        {
            list.Offset = before;
        }
        return isHit;
    }

    static bool IsHit(Element at)
    {
        for (float x = -0.4f; x < 0.5f; x += 0.2f)
        {
            for (float y = -0.4f; y < 0.5f; y += 0.2f)
            {
                var place = at.Object.TransformPoint(at.Centre + at.Size * new Vector2(x, y));
                for (var hit = IsInWindow(place) ? Canvas.ObjectAt(place) : null; hit is not null; hit = hit.Parent)
                {
                    if (ReferenceEquals(hit, at.Object))
                    {
                        return true;
                    }
                }
            }
        }
        return false;
    }

    static bool IsInWindow(Vector2 place) => Math.Abs(place.X) < Canvas.WindowInWorld.X / 2 && Math.Abs(place.Y) < Canvas.WindowInWorld.Y / 2;

    /// <summary>A list shows only a part of what it holds.</summary>
    static bool IsCut(Label label) => label.GetInParents<ScrollView>() is not null || label.GetInParents<Mask>() is not null;

    static bool CanBeLeft(Panel panel)
    {
        foreach (var key in (Keys[])[Keys.Escape, Keys.Escape])
        {
            Input.Press(key);
            WholeGame.Run(0.7f);
            if (!panel.Alive() || !panel.Object.ActiveInHierarchy || panel.canvasGroup.Alpha == 0)
            {
                return true;
            }
        }
        return false;
    }

    static bool Overlap((Vector2 Low, Vector2 High) a, (Vector2 Low, Vector2 High) b)
    {
        var shared = Vector2.Min(a.High, b.High) - Vector2.Max(a.Low, b.Low);
        float touching = Canvas.IsWide ? Touching * Canvas.WideUnit * Canvas.UnitsPerWorldUnit : Touching;
        return shared.X > touching && shared.Y > touching;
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
