namespace AshBastion.Game;

/// <summary>Rewards in rows and on grounds of their own.</summary>
public static class RewardIcons
{
    /// <param name="letters">Size of the amount at the lower right; 0 leaves it out.</param>
    public static BasicItem RewardIcon(this EngineObject parent, float x, float y, float size, float letters = 0)
    {
        var cell = parent.SmallItem(x, y, size, letters);
        cell.bg.Enabled = false;
        cell.valueTxt.Enabled = letters > 0;
        return cell;
    }

    /// <summary>The colour of a cell's ground, for a glow round it.</summary>
    public static int LightOf(BasicItem cell) => RarityLooks.Frames[Math.Clamp((cell.bg.Sprite?.Path[^1] ?? '1') - '1', 0, RarityLooks.Frames.Length - 1)];

    /// <summary>Nothing of the home screen is seen behind. In a wide window the veiled city is the ground.</summary>
    public static void Backdrop(this Panel screen)
    {
        Graphic ground = Canvas.IsWide ? screen.Cover(0, 0) : screen.Image("ui/home/background", 540, 960, 1080, 1920);
        ground.Blocks().Object.Add(new Backdrop());
        screen.MeetsSky();
    }

    /// <summary>As dark at its upper edge as the sky that a very tall window shows above it.</summary>
    public static void MeetsSky(this Panel screen)
    {
        if (!Canvas.IsWide)
        {
            screen.Image("ui/battle/hud-shade", 540, 75, 1080, 150).Object.Add(new OnlyInTall());
        }
    }

    /// <summary>A list that goes on below the screen ends in the shade.</summary>
    public static void ListEnd(this EngineObject parent)
    {
        if (!Canvas.IsWide)     // there it ends inside its frame
        {
            parent.Image("ui/common/fade", 540, 1856, 1076, 128);
        }
    }

    /// <summary>The rewards lie over everything: what happens behind them nobody sees.</summary>
    public static bool AreShown => TitleScreenController.instance?.showRewardItemsPanel.OrNone() is { Object.ActiveInHierarchy: true };

    /// <summary>Does it once the rewards are put away.</summary>
    public static void AfterRewards(this SceneObject what, Action then)
    {
        if (!AreShown)
        {
            then();
            return;
        }
        Tween wait = default;
        wait = Tweens.Value(what, 0, 1, 1, _ =>
        {
            if (!AreShown)
            {
                wait.Cancel();
                then();
            }
        }).SetLoops(-1).SetUnscaled();
    }

    /// <summary>A tick comes down on what was claimed.</summary>
    public static void Stamp(this SceneObject tick)
    {
        tick.LocalScale = Vector3.Zero;
        tick.AfterRewards(() =>
        {
            tick.LocalScale = new Vector3(2.4f);
            Tweens.Scale(tick, 1, 0.25f).SetEase(Ease.InCubic).SetUnscaled();
        });
    }

    /// <summary>A handful of coloured paper, once.</summary>
    public static void ThrowPaper(this EngineObject parent, float x, float y)
    {
        for (int i = 0; i < 26; i++)
        {
            var piece = parent.Image($"ui/common/confetti-{i % 6 + 1}", x, y, 38, 38).Object;
            var home = piece.LocalPosition;
            float aside = Rng.Range(-420f, 420f), up = Rng.Range(350f, 800f), spin = Rng.Range(-500f, 500f);
            Tweens.Value(piece, 0, 1, Rng.Range(1.1f, 1.6f), t =>
            {
                piece.LocalPosition = home + new Vector3(aside * t, up * 2 * t - 1900 * t * t, 0);
                piece.LocalRotation = spin * t;
                piece.LocalScale = new Vector3(1, MathF.Cos(t * 14), 1);
            }).SetUnscaled().OnComplete(piece.Destroy);
        }
    }

    /// <summary>Gives a bar another place in its row.</summary>
    public static void Stretch(this Image fill, float left, float width)
    {
        var frame = fill.Object.Parent!.Get<Element>()!;
        float edge = frame.Width - fill.Element.Width, y = frame.PlaceInParent.Y, inner = fill.Element.PlaceInParent.Y;
        (frame.Width, fill.Element.Width) = (width, width - edge);
        frame.Place(left + width / 2, y);
        fill.Element.Place(width / 2, inner);
    }
}
