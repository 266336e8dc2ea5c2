namespace AshBastion.Game;

public sealed partial class SelectStageUI
{
    public static SelectStageUI Build(SceneObject parent)
    {
        var layer = parent.Layer("Chapters");
        layer.Object.SetActive(false);
        var ui = new SelectStageUI();
        layer.Cover(alpha: 0.94f);
        var box = layer.Group(540, 880, 1080, 1300, "Box");
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });

        // A wide window shows the neighbours whole.
        var scroll = box.Scroll(540, 520, 3 * CellWidth, 620, horizontal: true);
        ui.hScroller = scroll.Object.Add(new RecyclingList { Source = ui, Padding = CellWidth });

        var info = box.Group(540, 480, 1080, 960, "Info");
        ui.uiactive = info.Object;
        ui.nameStageUITxt = info.Ribbon("", 540, 130, 800);
        ui.descriptionStageUITxt = info.Paragraph("", 540, 920, 900, 150, 38).Centred().Colour(Kit.QuietText);
        ui.conditionText = info.Title("", 540, 1070, 900, 42).Colour(Kit.NumberText);
        ui.choiceBtn = info.Button(ButtonKind.Gold, Texts.Of("btn_choose"), 540, 1100, 460, 150);
        ui.backBtn = box.CloseButton(986, 120);
        return layer.Object.Add(ui);
    }
}
