/*
 * Draws a price as an icon and a text, centred together in a row of fixed width. Make builds the
 * row inside a button and marks that button as one that costs. SetData chooses icon and text by
 * the price's cost type and hands them to Draw, which measures the text and places both. Draw does
 * not switch the row on, so after SetData(null) has hidden it, SetData with a price is what shows
 * it again.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>What a pack costs, on one line: an icon and an amount in the middle of a place.</summary>
public sealed class ShopPriceValue : Component
{
    const float Gap = 10;

    public Image resourceImg = null!;
    public Label value = null!;

    float size;

    /// <param name="size">Height of the letters.</param>
    public static ShopPriceValue Make(Button button, float x, float y, float width, float size, int outline = Kit.Ink)
    {
        button.Costs = true;
        // The row is 1.6 times the letters' height, so 0.8 times is its middle, here and again in
        // Draw.
        var row = button.Group(x, y, width, size * 1.6f, "Price");
        return row.Object.Add(new ShopPriceValue
        {
            size = size,
            resourceImg = row.Image("Currency/1", size, size * 0.8f, size * 1.35f, size * 1.35f),
            value = row.Title("", width / 2, size * 0.8f, width, size).Bold(outline),
        });
    }

    /// <param name="isCheckPrice">Red where the player has too little.</param>
    /// <param name="before">In front of gems and gold.</param>
    public void SetData(PriceData? price, bool isCheckPrice, string before = "x")
    {
        Object.SetActive(price is not null);
        if (price is null)
        {
            return;
        }
        var game = GameDataManager.Instance!;
        int owned = game.GetResourceValue(price);
        string amount = price.priceValue.ToString(CultureInfo.InvariantCulture);
        var icons = LoadResourcesController.Instance;
        switch (price.priceType)
        {
            case CostType.Free:
                Draw(null, Texts.Of("btn_free"));
                break;
            case CostType.Ads:
                Draw(ArtLibrary.Find("ui/common/video"), price.countLimitPerDay > 1 ? $"({price.countLimitPerDay})" : Texts.Of("btn_free"));
                break;
            case CostType.Key:
                Draw(icons.LoadIconKey((int)price.priceRarity), $"{owned}/{amount}", 1.85f);
                break;
            case CostType.IAP:
                Draw(null, amount);
                break;
            default:
                var icon = icons.LoadIconCurrency(price.priceType == CostType.Gold ? ResourceType.Gold : ResourceType.Gem);
                // The comparison is strict: who owns exactly the price sees white. The prefix
                // stands inside the colour tag and takes its colour too.
                Draw(icon, isCheckPrice ? $"{(owned < price.priceValue ? "<color=red>" : "<color=white>")}{before}{UtilityGame.ConvertKMT(price.priceValue)}</color>" : before + amount);
                break;
        }
    }

    /// <param name="grow">The icon's height, by that of the letters.</param>
    public void Draw(Sprite? icon, string text, float grow = 1.35f)
    {
        resourceImg.Element.Size = new Vector2(size * grow);
        resourceImg.Sprite = icon;
        resourceImg.KeepsProportions = true;
        resourceImg.Hidden(icon is null);
        value.Text = text;
        var room = Object.Get<Element>()!;
        float picture = icon is null ? 0 : resourceImg.Element.Width + Gap;
        // Measured only once the new text is set, and cut to the room the icon leaves.
        float words = Math.Min(value.PreferredWidth + 4, room.Width - picture);
        value.Element.Width = words;
        // With a room of 200, letters of 40 and an icon of 54, picture is 64. Words of 80 then
        // give left = 28, the icon's centre at 55 and the text's at 132.
        float left = (room.Width - picture - words) / 2, middle = size * 0.8f;
        resourceImg.Element.Place(left + resourceImg.Element.Width / 2, middle);
        value.Element.Place(left + picture + words / 2, middle);
    }
}
