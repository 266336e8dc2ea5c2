/*
 * Lays out the rating popup: five hearts, kept from left to right in the hearts list, and a submit
 * button.
 */
namespace AshBastion.Game;

public sealed partial class RatePopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup("Do you like it?", 900, 760, out closeButton);
        box.Image("ui/home/rate-us", 450, 190, 150, 150);
        box.Paragraph("How many hearts does Ash Bastion get from you?", 450, 320, 740, 90, 38).Centred();
        for (int i = 0; i < 5; i++)
        {
            // Centred on 450 with steps of 142: 166, 308, 450, 592, 734.
            var heart = box.Button("ui/battle/heart-empty", 450 + (i - 2) * 142, 450, 124, 124);
            // The full heart lies hidden over the empty one, at the middle of its button.
            heart.Image("ui/battle/heart", 62, 62, 124, 124).Hidden();
            hearts.Add(heart);
        }
        submitBtn = box.Button(ButtonKind.Green, "Submit", 450, 630, 360, 130);
    }
}
