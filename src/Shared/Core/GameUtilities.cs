/*
 * Looks up a rarity's Light text and parses it into a colour.
 */
namespace AshBastion.Game;

/// <summary>The colours of rarities.</summary>
public static class GameUtilities
{
    public static Color GetColorByRarity(Rarity rarity) => GameHelper.GetColorFromString(RarityLooks.Of(rarity).Light);
}
