namespace AshBastion.Game;

public sealed partial class NewsPopup : ILayout
{
    const float FrameWidth = 1080, TileSize = 196, Pitch = 310, RowPitch = 276;

    Button goOn = null!;
    Element content = null!;
    SceneObject chapter = null!, rays = null!;
    Image picture = null!, frame = null!, level = null!;
    Label chapterName = null!, chapterText = null!, levelTxt = null!, gemTxt = null!, energyTxt = null!, heading = null!;
    Cells<NewsTile> tiles = null!;

    void ILayout.Build()
    {
        // Also a click beside everything goes on.
        defaultCloseBtn = this.Cover(alpha: 0.97f).Object.Add(new Button { PressMove = 0 });
        rays = this.Image("ui/common/glow-rays", 0, 0, 2600, 2600).Colour(0xffb53e, 0.4f).Object;
        rays.Add(new Turning { speed = 4 });
        content = this.Layer("Content");
        content.Object.Add(new GeneralPopupTweener { duration = 0.2f });

        var left = content.Group(0, 0, 1060, 1240, "Chapter");
        chapter = left.Object;
        left.Frame(530, 542, 924, 924).BlocksInput = false;
        picture = left.Image(null, 530, 542, 860, 860);
        left.Image("ui/common/ribbon", 530, 88, 1060, 176).Title(Texts.Of("chapter_unlocked"), 530, 80, 830, 76);
        chapterName = left.Title("", 530, 1084, 1060, 100).Colour(Kit.NumberText);
        chapterText = left.Caption("", 530, 1178, 1060, 40);

        frame = content.Frame(0, 0, FrameWidth, 1080);
        frame.BlocksInput = false;
        level = frame.Inset(540, 108, 948, 152);
        levelTxt = level.Image("ui/common/level-hex-blue", 96, 76, 100, 106).Title("", 50, 52, 76, 48);
        level.Title(Texts.Of("account_level_up"), 350, 76, 350, 48).Left();
        level.Image("Currency/1", 566, 76, 76, 76);
        gemTxt = level.Title("", 678, 76, 130, 42).Left();
        level.Image("Currency/6", 768, 76, 76, 76);
        energyTxt = level.Title("", 878, 76, 120, 42).Left();
        heading = frame.Title(Texts.Of("feature_title"), 540, 230, 500, 42).Colour(0xcfc4ea);
        heading.Image("ui/common/divider", -95, 27, 200, 20);
        heading.Image("ui/common/divider", 595, 27, 200, 20);
        tiles = new(() =>
        {
            var place = frame.Group(0, 0, TileSize, TileSize, "News");
            place.Image("ui/common/glow", TileSize / 2, TileSize / 2, 280, 280).Colour(0xffb53e, 0.35f);
            var what = place.Image(null, TileSize / 2, TileSize / 2, TileSize, TileSize);
            what.KeepsProportions = true;
            return place.Object.Add(new NewsTile { Picture = what, Name = place.Title("", TileSize / 2, 222, 290, 38) });
        });
        goOn = frame.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 540, 934, 948, 190);
        gamepadDefaultSelectable = closeButton = goOn;
        Arrange();
    }

    /// <summary>What is missing leaves no gap. The chapter stands beside the rest, or above it in a tall window.</summary>
    void Arrange()
    {
        int count = told.Count, inRow = count switch { 4 => 2, <= 6 => 3, <= 8 => 4, _ => 5 }, rows = (count + inRow - 1) / inRow;
        float size = Math.Min(1, 3f / inRow), top = level.Object.ActiveSelf ? 184 : 32, first = top + (count > 0 ? 84 : 0), end = first + rows * RowPitch * size, height = end + 260;
        frame.Element.Height = height;      // places count from its upper edge
        level.Element.Place(540, 108);
        heading.Object.SetActive(count > 0);
        heading.Element.Place(540, top + 46);
        int i = 0;
        foreach (var tile in tiles.Shown)
        {
            int row = i / inRow, inThis = Math.Min(inRow, count - row * inRow);
            tile.Object.LocalScale = new Vector3(size);
            tile.Object.Get<Element>()!.Place(540 + (i % inRow - (inThis - 1) / 2f) * Pitch * size, first + (98 + row * RowPitch) * size);
            i++;
        }
        goOn.Element.Place(540, end + 119);

        bool isWide = Canvas.IsWide, isBeside = chapter.ActiveSelf && isWide;
        float scale = isWide ? 1 : 0.9f;
        frame.Object.LocalScale = new Vector3(scale);
        chapter.LocalScale = new Vector3(isWide ? 1 : 0.62f);
        if (isWide)
        {
            chapter.Get<Element>()!.Place(690, 718);
            frame.Element.Place(isBeside ? 1816 : Canvas.WideWidth / 2, 720);
        }
        else
        {
            const float ChapterHeight = 1240 * 0.62f, Gap = 40;
            float from = (Canvas.Height - height * scale - (chapter.ActiveSelf ? ChapterHeight + Gap : 0)) / 2;
            chapter.Get<Element>()!.Place(540, from + ChapterHeight / 2);
            frame.Element.Place(540, from + height * scale / 2 + (chapter.ActiveSelf ? ChapterHeight + Gap : 0));
        }
        rays.Get<Element>()!.Place(isBeside ? 690 : isWide ? Canvas.WideWidth / 2 : 540, isWide ? 640 : chapter.ActiveSelf ? 440 : 960);
    }
}
