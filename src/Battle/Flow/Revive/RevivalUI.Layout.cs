namespace AshBastion.Game;

/// <summary>The hat on the grave, a countdown, and the ways back with their prices.</summary>
static class RevivalLayout
{
    public static void Build(GameController game)
    {
        var canvas = Canvas.Make("Revival", ScreenOrder.Revive, wide: true);
        var panel = canvas.Panel<RevivalPanel>();
        var box = panel.Popup(Texts.Of("revive_title"), 900, 1240, out var close).WidePopup(close);
        RevivalHero.Add(box);
        panel.giveUp = close;
        var popup = new RevivalUI { closeBtn = close, popupRevival = box.Object };
        popup.numberText = box.Title("10", 450, 640, 300, 130).Wide(1180, 214).Colour(Kit.NumberText);
        popup.livesAmount = Owned("Currency/5", -1);
        popup.gemsAmount = Owned("Currency/1", 1);
        popup.usedUp = box.Paragraph(Texts.Say("You had one try, and it did not work. The battle ends here."), 450, 700, 700, 200, 42).Wide(1180, 270).Centred();
        popup.usedUp.Row = TextRow.Middle;

        popup.coinRevivalBtn = Way(790 + 130, ButtonKind.Gold, "revive_full_health", "Currency/5", out popup.tokenText);
        popup.gemRevivalBtn = Way(790 + 130, ButtonKind.Gold, "revive_full_health", "Currency/1", out popup.gemText);
        popup.adsRevivalBtn = Way(1100, ButtonKind.Green, "revive_half_health", "ui/common/video", out popup.freeText);
        popup.freeText.Text = Texts.Of("btn_free");
        box.Object.Add(popup);
        game.revivalUI = panel;
        game.revivalSuperMonthlyCardUI = canvas.Panel<RevivalSuperMonthlyCardUI>();

        Label Owned(string icon, int side)
        {
            var amount = box.Pill(icon, "", 450 + 130 * side, 770, 240);
            amount.Object.Parent!.Get<Element>()!.Wide(1180 + 130 * side, 346);
            return amount;
        }

        Button Way(float y, ButtonKind kind, string text, string icon, out Label price)
        {
            var button = box.Button(kind, "", 450, y, 640, 160).Wide(1180, y < 1000 ? 490 : 678);
            button.Title(Texts.Of(text), 320, 48, 560, 42);
            var both = button.Group(320, 104, 0, 62, "Price");
            both.Image(icon, 31, 31, 62, 62).KeepsProportions = true;
            price = both.Title("", 163, 31, 190, 46).Left();
            return button;
        }
    }
}

public sealed class RevivalPanel : GravePanel, IWide;
