/*
 * Lays out the coupon popup and fills the button, label and countdown that the rest of the class
 * uses.
 */
namespace AshBastion.Game;

public sealed partial class CongratsPopup : ILayout
{
    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("coupon_title"), 900, 800, out closeButton);
        box.Image("ui/home/coupon-shop", 450, 260, 240, 240);
        box.Paragraph(Texts.Of("coupon_text"), 450, 450, 740, 120, 36).Centred();
        timeText = box.Title("", 450, 560, 740, 40).Colour(Kit.NumberText);
        // This only ties the countdown to its label; Show sets it going.
        time = Countdown.On(timeText, seconds => Texts.Say($"Expires in: {Countdown.Digits(seconds)}"));
        time.idle = "00:00:00";
        claimBtn = box.Button(ButtonKind.Green, Texts.Of("shop_browse"), 450, 680, 420, 130);
    }
}
