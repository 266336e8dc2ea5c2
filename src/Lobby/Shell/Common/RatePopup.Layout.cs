namespace AshBastion.Game;

public sealed partial class RatePopup : ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("rate_title"), 900, 760, out closeButton);
        this.ClosesBeside();
        box.Image("ui/home/rate-us", 450, 190, 150, 150);
        box.Paragraph(Texts.Of("rate_text"), 450, 320, 740, 90, 38).Centred();
        for (int i = 0; i < 5; i++)
        {
            var heart = box.Button("ui/battle/heart", 450 + (i - 2) * 142, 450, 124, 124);
            heart.Face!.Colour(0x38304c);       // a broken one would be an answer
            heart.Image("ui/battle/heart", 62, 62, 124, 124).Hidden();
            hearts.Add(heart);
        }
        submitBtn = box.Button(ButtonKind.Green, Texts.Of("btn_send"), 450, 630, 360, 130);
    }
}
