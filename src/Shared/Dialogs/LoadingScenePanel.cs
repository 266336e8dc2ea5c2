namespace AshBastion.Game;

/// <summary>Covers the change between lobby and battle, and a purchase in battle.</summary>
public sealed partial class LoadingScenePanel : Panel
{
    public const int Purchase = 2;

    /// <summary>The game's picture; the chapter with a tip; the shop at work.</summary>
    public SceneObject Loading1 = null!, Loading2 = null!, Loading3 = null!;
    public Label text_TrickTip = null!;
    public Image chapter = null!;

    /// <summary><see cref="Purchase"/> shows the third picture, once.</summary>
    public int typeLoading;

    public override void Show()
    {
        bool first = Preferences.GetInt("BackgroundNumber") == 0, purchase = typeLoading == Purchase;
        typeLoading = 0;
        Loading1.SetActive(first && !purchase);
        Loading2.SetActive(!first && !purchase);
        Loading3.SetActive(purchase);
        if (!first && !purchase)
        {
            text_TrickTip.Text = TrickTipData.instance.GetTip();
            int stage = SelectedMap.Stage?.stageID ?? ChapterId.First;
            chapter.Sprite = ArtLibrary.Find($"chapters/chapter-{Math.Clamp(stage - 999999, 1, 10):00}") ?? chapter.Sprite;
        }
        base.Show();
    }
}

public sealed partial class LoadingScenePanel : ILayout
{
    void ILayout.Build()
    {
        this.Cover(0x1d1040, 1);
        var game = this.Layer("Game");
        TitleSides.Build(game);
        game.Image("title/background", 540, 960).Blocks();
        game.Image("title/logo", 540, 330);
        Loading1 = game.Object;

        var tip = this.Layer("Tip");
        // The second ones reach the sides of a wide window.
        tip.Image("ui/battle/level-rays", 540, 800, 4200, 4200).Colour(0xffffff, 0.45f).Object.Add(new Turning { speed = 2 });
        tip.Image("ui/battle/level-rays", 540, 800, 1680, 1680).Object.Add(new Turning { speed = -4 });
        tip.Frame(540, 780, 824, 824);
        chapter = tip.Image("chapters/chapter-01", 540, 780, 760, 760);
        chapter.KeepsProportions = true;
        tip.Frame(540, 1420, 940, 260);
        text_TrickTip = tip.Paragraph("", 540, 1420, 800, 170, 38);
        text_TrickTip.Row = TextRow.Middle;
        Loading2 = tip.Object;

        var shop = this.Layer("Shop");
        shop.Frame(540, 960, 760, 420);
        shop.Title(Texts.Of("loading"), 540, 1080, 640, 50);
        shop.Image("ui/common/spinner", 540, 910, 150, 150).Object.Add(new Turning { speed = -300 });
        Loading3 = shop.Object;

        foreach (var layer in (Element[])[game, tip])
        {
            layer.Image("ui/common/spinner", 540, 1700, 110, 110).Object.Add(new Turning { speed = -300 });
        }
    }
}

/// <summary>Turns also while the game's time stands.</summary>
public sealed class Turning : Component
{
    /// <summary>Degrees a second, counter-clockwise.</summary>
    public float speed;

    public override void FrameTick() => Object.LocalRotation += speed * Time.UnscaledDelta;
}
