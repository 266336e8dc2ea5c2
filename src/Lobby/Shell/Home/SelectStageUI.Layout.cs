namespace AshBastion.Game;

public sealed partial class SelectStageUI
{
    public static SelectStageUI Build(SceneObject parent)
    {
        var layer = parent.Layer("Chapters");
        layer.Object.SetActive(false);
        var ui = new SelectStageUI();
        layer.Cover(Segment.IsMoonlit ? 0x0f2533 : Canvas.IsWide ? 0x291e4a : 0x150c22, Canvas.IsWide ? 0.77f : 0.94f);
        if (Canvas.IsWide || Segment.IsMoonlit)
        {
            layer.Image("ui/common/glow", 540, 750, 1300, 1300).Wide(1280, 622, 1700, 1500).Colour(Segment.IsMoonlit ? 0xfff1b8 : 0xff9a3a, 0.5f).Named("glowStage");
        }
        var box = layer.Group(540, 880, 1080, 1300, "Box").Wide(1280, 720, Canvas.WideWidth, Canvas.WideHeight);
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });

        // A wide window shows the neighbours whole.
        var scroll = Canvas.IsWide ? box.Scroll(1280, 622, WideCells * CellWidth, 760, horizontal: true) : box.Scroll(540, 520, 3 * CellWidth, 620, horizontal: true);
        ui.hScroller = scroll.Object.Add(new RecyclingList { Source = ui, Padding = (Canvas.IsWide ? WideCells / 2 : 1) * CellWidth });

        var info = box.Group(540, 480, 1080, 960, "Info").Wide(1280, 720, Canvas.WideWidth, Canvas.WideHeight);
        ui.uiactive = info.Object;
        ui.nameStageUITxt = Ribbon(info);
        ui.descriptionStageUITxt = info.Paragraph("", 540, 920, 900, 150, 38).Wide(1280, 1074, 1200).Centred().Colour(Kit.QuietText);
        ui.conditionText = info.Title("", 540, 1070, 900, 42).Wide(1280, 1216).Colour(Kit.NumberText);
        ui.choiceBtn = info.Button(ButtonKind.Gold, Texts.Of("btn_choose"), 540, 1100, 460, 150).Wide(1280, 1216);
        ui.backBtn = box.CloseButton(986, 120).Wide(2442, 224);
        return layer.Object.Add(ui);

        static Label Ribbon(Element info)
        {
            var title = info.Ribbon("", 540, 130, 800);
            title.Object.Parent!.Get<Element>()!.Wide(1280, 266);
            return title;
        }
    }
}
