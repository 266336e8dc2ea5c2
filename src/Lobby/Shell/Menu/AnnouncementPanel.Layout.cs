namespace AshBastion.Game;

public sealed partial class AnnouncementPanel : ILayout
{
    const float Short = 980, Long = 1210;

    Image frame = null!, inset = null!, banner = null!, ribbon = null!;

    void ILayout.Build()
    {
        this.Spans(316, 1540);
        this.Cover(0x150c26, 0.78f);
        frame = this.Frame(540, 935, 992, Long);
        frame.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        banner = frame.Image("ui/liveops/banner-3000003", 496, 0, 944, 420);
        inset = frame.Inset(496, 0, 896, 430);
        textShort = inset.Paragraph("", 0, 0, 800, 140, 38).Centred();
        textFull = inset.Paragraph("", 0, 0, 800, 370, 38).Left();
        ribbon = frame.Image("ui/common/ribbon", 496, 0, 920, 168);
        title = ribbon.Title("", 460, 78, 700, 62);
        btnExtend = Fold("menu_news_more", "ui/common/arrow-down");
        btnCollapse = Fold("menu_news_less", "ui/common/arrow-up");
        noti = btnExtend.Badge(424, 10, 54).Object;
        closeButton = frame.CloseButton(956, 32);

        Button Fold(string text, string arrow)
        {
            var button = frame.Button(ButtonKind.Blue, Texts.Of(text), 496, 0, 440, 132, textSize: 48);
            Kit.TextOf(button)!.Element.Place(194, 57);
            Kit.TextOf(button)!.Element.Width = 290;
            button.Image(arrow, 374, 57, 46, 42);
            return button;
        }
    }

    void Unfold(bool isLong, bool atOnce = false)
    {
        btnExtend.Hidden(isLong);
        btnCollapse.Hidden(!isLong);
        gamepadDefaultSelectable = isLong ? btnCollapse : btnExtend;
        textFull.Hidden(!isLong);
        textShort.Hidden(isLong);
        Tweens.Cancel(inset.Object);        // not the frame's: it may be growing just now
        float to = isLong ? Long : Short;
        if (atOnce)
        {
            Arrange(to);
        }
        else
        {
            Tweens.Value(inset.Object, frame.Element.Height, to, 0.22f, Arrange).SetEase(Ease.InOutQuad).SetUnscaled();
        }
    }

    /// <summary>Only the text's ground grows; what stands under it moves along.</summary>
    void Arrange(float height)
    {
        frame.Element.Height = height;
        banner.Element.Place(496, 232);
        ribbon.Element.Place(496, 462);
        inset.Element.Height = height - 780;
        inset.Element.Place(496, 570 + inset.Element.Height / 2);
        textShort.Element.Place(448, inset.Element.Height / 2);
        textFull.Element.Place(448, inset.Element.Height / 2 + 4);
        btnExtend.Face!.Element.Place(496, height - 108);
        btnCollapse.Face!.Element.Place(496, height - 108);
        closeButton!.Face!.Element.Place(956, 32);
    }
}
