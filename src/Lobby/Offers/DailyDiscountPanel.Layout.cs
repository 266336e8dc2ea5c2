namespace AshBastion.Game;

public sealed partial class DailyDiscountPanel : ILayout
{
    Image bg = null!;
    Label title = null!;
    MilestoneDiscountUIController milestoneCtrl = null!;
    Countdown time = null!;
    Cells<PackDiscountUIController> rows = null!;
    readonly TabItem[] tabs = new TabItem[3];

    void ILayout.Build()
    {
        defaultCloseBtn = this.Cover(0x150c26, 0.82f).Object.Add(new Button { PressMove = 0 });
        var box = this.Group(540, 985, 1040, 1640, "Discounts");
        box.Object.Add(new GeneralPopupTweener { duration = 0.2f });
        bg = box.Image("ui/offers/discount-daily", 520, 180, 980, 360);
        title = box.Paragraph("", 290, 140, 448, 160, 58).Bold().Left();
        box.Image("ui/common/timer", 90, 262, 48, 48);
        time = Countdown.On(box.Caption("", 260, 264, 280, 34).Left().Colour(Kit.NumberText));
        string[] names = ["discount_daily", "discount_weekly", "discount_monthly"];
        for (int i = 0; i < tabs.Length; i++)
        {
            var tab = (TypeDailyDiscount)i;
            tabs[i] = EventTab.Build(box, null, Texts.Of(names[i]), 184 + 336 * i, 424, 326, new TabItem());
            tabs[i].RegisterSelectAction(() => SwitchTabDiscount(tab));
        }
        var frame = box.Frame(520, 1056, 1040, 1168);

        milestoneCtrl = MilestoneDiscountUIController.Make(frame, 520, 153);

        var list = frame.ScrollColumn(520, 714, 980, 840, 14);
        rows = new(() => PackDiscountUIController.Make(list));
        closeButton = box.CloseButton(1000, 30);
    }
}
