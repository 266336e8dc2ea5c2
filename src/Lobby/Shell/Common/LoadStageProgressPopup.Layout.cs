namespace AshBastion.Game;

public sealed partial class LoadStageProgressPopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("dialog_resume_title"), 900, 700, out var corner);
        title = box.Object.GetInChildren<Label>()!;
        corner.Hidden();        // leaving without an answer would keep the question open
        box.Puppet("figures/player", 450, 200, 300, 300);
        question = box.Paragraph("", 450, 388, 740, 130, 40).Centred();
        // Staying is at the left and leaving at the right, as in the pause menu's question.
        continueBtn = box.Button(ButtonKind.Green, Texts.Of("btn_continue"), 255, 560, 340, 130);
        cancelBtn = box.Button(ButtonKind.Red, Texts.Of("pause_surrender"), 645, 560, 340, 130);
        gamepadDefaultSelectable = continueBtn;
    }
}
