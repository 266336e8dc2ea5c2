using System.Security.Cryptography;

namespace AshBastion.Game;

/// <summary>Files, and the colours of rarities.</summary>
public static class GameUtilities
{
    public static Color GetColorByRarity(Rarity rarity) => GameHelper.GetColorFromString(RarityLooks.Of(rarity).Light);
}
