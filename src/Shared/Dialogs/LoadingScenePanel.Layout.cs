namespace AshBastion.Game;

public sealed partial class LoadingScenePanel : ILayout, IWide
{
    const float WingWidth = 1728, Overlap = 8;      // canvas units

    readonly List<Image> title = [], wings = [];
    CanvasGroup beside = null!;
    Element middle = null!;

    /// <summary>The large pictures of the start with the sizes in which a window shows them: pixels for one of their units.</summary>
    public static IEnumerable<(string Picture, float Scale)> FirstPictures(float width, float height)
    {
        float scale = Math.Min(width / Canvas.Width, height / Canvas.Height);
        bool isWide = width * 3 > height * 4;
        yield return ("title/background", scale);
        yield return ("title/logo", isWide ? LogoScale * Math.Min(width / Canvas.WideWidth, height / Canvas.WideHeight) : scale);
        if (width > Canvas.Width * scale + 2)
        {
            yield return ("title/wing-left", scale);
            yield return ("title/wing-right", scale);
        }
    }

    const float LogoScale = 0.9f;

    void ILayout.Build()
    {
        this.Cover(0x1d1040, 1);
        var all = this.WholeLayer("Pictures");
        pictures = all.Object.Add(new CanvasGroup());

        var game = all.WholeLayer("Game");
        var picture = game.Group(Canvas.Width / 2, Canvas.Height / 2, Canvas.Width, Canvas.Height, "Title");
        picture.Object.Add(new HighAsWindow());
        var sides = picture.Layer("Beside");
        beside = sides.Object.Add(new CanvasGroup { Alpha = 0 });
        foreach (var (name, x) in new[] { ("title/wing-left", Overlap - WingWidth / 2), ("title/wing-right", Canvas.Width - Overlap + WingWidth / 2) })
        {
            // Cut where the middle is cut: half a pixel would be a light line, and two layers a dark one while all fades.
            float side = Math.Sign(x), edge = side < 0 ? Overlap / 2 : Canvas.Width - Overlap / 2, start = side < 0 ? edge - 2 * WingWidth : edge;
            var wing = sides.Group(start + WingWidth, Canvas.Height / 2, 2 * WingWidth, Canvas.Height, "Wing");
            wing.Object.Add<Mask>();
            wings.Add(wing.Image(name, x - start, Canvas.Height / 2, WingWidth, Canvas.Height));
            // Beyond its edge the city comes once more, mirrored.
            var further = wing.Image(name, x - start + side * (WingWidth - 1), Canvas.Height / 2, WingWidth, Canvas.Height);
            further.Object.LocalScale = new Vector3(-1, 1, 1);
        }
        middle = picture.Group(Canvas.Width / 2, Canvas.Height / 2, Canvas.Width, Canvas.Height, "Middle");
        middle.Object.Add<Mask>();
        title.Add(middle.Image("title/background", Canvas.Width / 2, Canvas.Height / 2));
        title.Add(game.Image("title/logo", 540, 330).Wide(1280, 224, scale: LogoScale, keeps: Edge.Top));
        Loading1 = game.Object;

        var first = all.WholeLayer("Start");
        var frame = first.Group(540, 1826, 860, 58, "Bar").Wide(1280, 1369, keeps: Edge.Bottom);
        bar = frame.Bar("energy", 430, 29, 860, 58);
        percentage = frame.Title("0%", 430, 26, 300, 34);
        first.Caption(Texts.Say($"Version {Device.Version}"), 540, 1886, 400, 24).Colour(Kit.QuietText, 0.8f).Wide(1280, 1417, keeps: Edge.Bottom);
        start = first.Object;

        var tip = all.WholeLayer("Tip");
        // The second ones reach the sides of a wide window.
        tip.Image("ui/battle/level-rays", 540, 800, 4200, 4200).Colour(0xffffff, 0.45f).Wide(820, 690).Object.Add(new Turning { speed = 2 });
        tip.Image("ui/battle/level-rays", 540, 800, 1680, 1680).Wide(820, 690).Object.Add(new Turning { speed = -4 });
        var card = tip.Frame(540, 780, 824, 824).Wide(820, 690);
        chapter = card.Image("chapters/chapter-01", 412, 412, 760, 760);
        chapter.KeepsProportions = chapter.IsExpected = true;
        text_TrickTip = tip.Frame(540, 1420, 940, 260).Wide(1760, 690).Paragraph("", 470, 130, 800, 170, 38);
        text_TrickTip.Row = TextRow.Middle;
        Loading2 = tip.Object;

        var shop = all.Group(540, 960, 760, 420, "Shop").Wide(1280, 720);
        shop.Frame(380, 210, 760, 420);
        text_Shop = shop.Title("", 380, 330, 640, 50);
        shop.Image("ui/common/spinner", 380, 160, 150, 150).Object.Add(new Turning { speed = -300 });
        Loading3 = shop.Object;

        var wheel = all.Image("ui/common/spinner", 540, 1780, 110, 110).Wide(1280, 1369, keeps: Edge.Bottom);
        wheel.Object.Add(new Turning { speed = -300 });
        spinner = wheel.Object;
        AfterFit.Add(picture, () => ShowWings(0));
    }

    bool IsDrawnBeside => wings.TrueForAll(static wing => wing.Sprite!.IsDrawnInOne);

    /// <summary>A window may be pulled wider while the picture stands. Half a city looks broken.</summary>
    void ShowWings(float step)
    {
        bool isWider = Camera.WindowSize.X > 1.01f;
        beside.Object.SetActive(isWider);
        middle.Width = Canvas.Width - (isWider ? Overlap : 0);
        title[0].Element.Place(middle.Width / 2, Canvas.Height / 2);
        if (isWider && beside.Alpha < 1 && IsDrawnBeside)
        {
            // With the rest where that is still to come.
            beside.Alpha = pictures.Alpha < 1 ? 1 : beside.Alpha + step;
        }
    }
}

/// <summary>A part of the portrait canvas that fills a wide window from its upper to its lower edge.</summary>
sealed class HighAsWindow : Component, IFits
{
    public override void OnCreated() => Fit();

    public void Fit()
    {
        var middle = Object.Parent!.Get<Element>()!.Size / 2;
        Object.Get<Element>()!.Place(middle.X, middle.Y);
        Object.LocalScale = new Vector3(Canvas.IsWide ? 1 / (Canvas.WideUnit * Canvas.UnitsPerWorldUnit) : 1);
    }
}

/// <summary>Turns also while the game's time stands.</summary>
public sealed class Turning : Component
{
    /// <summary>Degrees a second, counter-clockwise.</summary>
    public float speed;

    public override void FrameTick() => Object.LocalRotation += speed * Time.UnscaledDelta;
}
