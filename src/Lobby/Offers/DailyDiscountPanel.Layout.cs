namespace AshBastion.Game;

public sealed partial class DailyDiscountPanel : ILayout, IWide
{
    Image bg = null!;
    Label title = null!;
    MilestoneDiscountUIController milestoneCtrl = null!;
    Countdown time = null!;
    Cells<PackDiscountUIController> rows = null!;
    internal readonly TabItem[] tabs = new TabItem[3];

    void ILayout.Build()
    {
        defaultCloseBtn = this.Veil(0.82f).Object.Add(new Button { PressMove = 0 });
        // In a wide window one frame holds both halves: what it is about, and the list.
        var box = this.Group(540, 985, 1040, 1640, "Discounts").Wide(Canvas.WideWidth / 2, Canvas.WideHeight / 2, Canvas.WideWidth, Canvas.WideHeight);
        box.Object.Add(new GeneralPopupTweener { duration = 0.2f });
        var banner = box.Group(520, 820, 1040, 1640, "Banner").Wide(764, 654 + 640);
        bg = banner.Image("ui/offers/discount-daily", 520, 180, 980, 360);
        title = banner.Paragraph("", 290, 140, 448, 160, 58).Bold().Left();
        banner.Image("ui/common/timer", 90, 262, 48, 48);
        time = Countdown.On(banner.Caption("", 260, 264, 280, 34).Left().Colour(Kit.NumberText), Countdown.Minutes);
        string[] names = ["discount_daily", "discount_weekly", "discount_monthly"];
        for (int i = 0; i < tabs.Length; i++)
        {
            var tab = (TypeDailyDiscount)i;
            tabs[i] = EventTab.Build(box, null, Texts.Of(names[i]), Canvas.IsWide ? 1412 + 336 * i : 184 + 336 * i, Canvas.IsWide ? 282 : 424, 326, new TabItem());
            tabs[i].RegisterSelectAction(() => SwitchTabDiscount(tab));
        }
        var frame = box.Frame(520, 1056, 1040, 1168).Wide(1280, 798, 2084, 936);
        banner.Object.MoveToLastSibling();

        milestoneCtrl = MilestoneDiscountUIController.Make(frame, 520, 153).Wide(764 - 238, 997 - 330);

        var list = Canvas.IsWide ? frame.ScrollColumn(1782 - 238, 468, 980, 860, 14) : frame.ScrollColumn(520, 714, 980, 840, 14);
        frame.Scrolls(list.GetInParents<ScrollView>()!);
        rows = new(() => PackDiscountUIController.Make(list));
        closeButton = box.CloseButton(1000, 30).Wide(2288, 332);
    }
}
