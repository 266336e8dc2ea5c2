/*
 * Lays out the question whether an interrupted battle goes on, and keeps its two buttons in
 * cancelBtn and continueBtn. A gamepad starts on "Continue", not on the choice that gives the
 * battle up.
 */
namespace AshBastion.Game;

public sealed partial class LoadStageProgressPopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup("Continue?", 900, 700, out var corner);
        corner.Hidden();        // leaving without an answer would keep the question open
        box.Puppet("figures/player", 450, 200, 300, 300);
        box.Paragraph("Your last battle was interrupted. Do you want to go on where you left it?", 450, 388, 740, 130, 40).Centred();
        cancelBtn = box.Button(ButtonKind.Red, "Give up", 250, 560, 340, 130);
        continueBtn = box.Button(ButtonKind.Green, "Continue", 640, 560, 340, 130);
        gamepadDefaultSelectable = continueBtn;
    }
}
