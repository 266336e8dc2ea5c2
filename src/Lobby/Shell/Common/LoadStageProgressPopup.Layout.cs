namespace AshBastion.Game;

public sealed partial class LoadStageProgressPopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("dialog_resume_title"), 900, 700, out var corner);
        corner.Hidden();        // leaving without an answer would keep the question open
        box.Puppet("figures/player", 450, 200, 300, 300);
        box.Paragraph(Texts.Of("dialog_resume_text"), 450, 388, 740, 130, 40).Centred();
        cancelBtn = box.Button(ButtonKind.Red, Texts.Of("pause_surrender"), 250, 560, 340, 130);
        continueBtn = box.Button(ButtonKind.Green, Texts.Of("btn_continue"), 640, 560, 340, 130);
        gamepadDefaultSelectable = continueBtn;
    }
}
