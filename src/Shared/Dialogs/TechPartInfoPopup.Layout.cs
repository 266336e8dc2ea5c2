namespace AshBastion.Game;

public sealed partial class TechPartInfoPopup : ILayout
{
    const float Width = 880;

    const float LinesTop = 400, LinesHeight = 400, LineStep = 126;

    Element card = null!, content = null!, lines = null!;

    void ILayout.Build()
    {
        this.Spans(440, 1440);
        opens = SoundName.Popup_Show;
        defaultCloseBtn = this.Cover().Object.Add(new Button { PressMove = 0 });
        card = this.Frame(540, 940, Width, HighCard).Element;
        card.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        content = card.Group(Width / 2, HighCard / 2, Width, HighCard, "Content");
        rarityContent = content.Image("ui/gear/rarity-head", Width / 2, 62, Width - 24, 108);
        nameTechPart = content.Title("", Width / 2 - 20, 60, 620, 46);
        closeButton = content.CloseButton(Width - 34, 30);

        part = ItemTechPart.Make(content, 180, 258, 240);
        part.thisBtn.Interactable = false;
        rarityText = content.Title("", 590, 176, 480, 38).Colour(Kit.NumberText);
        typeText = content.Title("", 590, 230, 480, 32).Colour(Kit.QuietText);
        var value = content.Inset(590, 318, 480, 100);
        iconTypeValue = value.Image(null, 60, 49, 72, 72);
        iconTypeValue.KeepsProportions = true;
        typeValueText = value.Title("", 188, 48, 150, 38).Left();
        valueText = value.Title("", 366, 48, 190, 52).Colour(Kit.GoodText).Right();

        lines = content.Group(Width / 2, 0, Width - 80, 0, "Lines");
        lines.Column(14, fits: false).Y = Along.Middle;
        for (int k = 0; k < 3; k++)
        {
            contentDescriptions.Add(TechPartLine.Make(lines, Width - 80, 112, (Rarity)(3 + k)));
        }
        unequipBtn = content.Button(ButtonKind.Red, Texts.Of("item_take_off"), 240, 890, 360, 132);
        replaceBtn = content.Button(ButtonKind.Green, Texts.Of("tech_replace"), 640, 890, 360, 132);
    }

    /// <param name="rows">Room for so many lines.</param>
    void SetButtons(bool shown, int rows = 3)
    {
        unequipBtn.Hidden(!shown);
        replaceBtn.Hidden(!shown);
        float saved = (3 - rows) * LineStep;
        card.Height = (shown ? HighCard : LowCard) - saved;
        lines.Size = new Vector2(Width - 80, LinesHeight - saved);
        lines.Place(Width / 2, LinesTop + (LinesHeight - saved) / 2);
        content.Place(Width / 2, HighCard / 2);
    }
}
