namespace AshBastion.Game;

public sealed partial class RevivalSuperMonthlyCardUI : ILayout, IWide
{
    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("card_super"), 900, 1180, out closeBtn).WidePopup(closeBtn);
        giveUp = closeBtn;
        RevivalHero.Add(box);

        var free = box.Group(450, 840, 820, 560, "Free").Wide(1180, 440, scale: 0.95f);
        free.Title(Texts.Of("revive_free_left"), 410, 90, 700, 46).Colour(Kit.QuietText);
        reviveText = free.Title("", 410, 200, 300, 120).Colour(Kit.NumberText);
        reviveBtn = free.Button(ButtonKind.Gold, Texts.Of("revive_button"), 410, 400, 560, 180);
        reviveSMC = free.Object;

        var buy = box.Group(450, 840, 820, 560, "Card").Wide(1180, 440, scale: 0.95f);
        buy.Paragraph(Texts.Of("end_card_offer"), 410, 70, 720, 110, 36);
        instantText = Gift(buy, "card_at_once", 180);
        dailyText = Gift(buy, "card_every_day", 270);
        buyBtn = buy.Button(ButtonKind.Green, "", 410, 430, 560, 170);
        priceText = buyBtn.Title("", 280, 76, 460, 62);
        buySMC = buy.Object;

        static Label Gift(Element parent, string text, float y)
        {
            parent.Caption(Texts.Of(text), 230, y, 380, 36).Left();
            parent.Image("Currency/1", 510, y, 76, 76).KeepsProportions = true;
            return parent.Title("", 650, y, 180, 46).Left();
        }
    }
}
