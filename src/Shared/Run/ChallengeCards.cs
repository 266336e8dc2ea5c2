/*
 * Turns a card's id into a picture: the id picks a path from a fixed table, and ArtLibrary looks
 * that path up.
 */
namespace AshBastion.Game;

/// <summary>The pictures on the daily challenge's cards.</summary>
public static class ChallengeCards
{
    /// <summary>
    /// Ids may share a picture, as 2510006, 2520002 and 2520010 do. An id entered twice would not
    /// throw; the later path would silently win.
    /// </summary>
    static readonly Dictionary<int, string> pictures = new()
    {
        [2510001] = "ui/daily/buff-evolve",
        [2510002] = "ui/daily/buff-gravity",
        [2510003] = "ui/daily/buff-talent",
        [2510004] = "ui/common/type-weapon",
        [2510005] = "ui/daily/curse-rooted",
        [2510006] = "ui/daily/curse-hide",
        [2510007] = "ui/daily/buff-berserker",
        [2510008] = "ui/daily/curse-floor",
        [2510009] = "ui/daily/buff-fitness",
        [2510010] = "ui/daily/buff-streak",
        [2510011] = "ui/daily/buff-expert",
        [2510012] = "ui/common/type-armor",
        [2510013] = "pickups/meat",
        [2510014] = "ui/common/icon-bag",
        [2520001] = "ui/daily/curse-haste",
        [2520002] = "ui/daily/curse-hide",
        [2520003] = "ui/trials/difficulty-2500001",
        [2520004] = "ui/daily/curse-rooted",
        [2520005] = "ui/daily/curse-crates",
        [2520006] = "ui/daily/curse-choices",
        [2520007] = "ui/daily/curse-night",
        [2520008] = "IconBossTrial/2",
        [2520009] = "ui/daily/curse-gemini",
        [2520010] = "ui/daily/curse-hide",
        [2520011] = "ui/daily/curse-fog",
    };

    /// <summary>
    /// The default covers only ids missing from the table: 2510013 asks for "pickups/meat", an
    /// unlisted id for the general challenge picture. The result can be null.
    /// </summary>
    public static Sprite? PictureOf(int card) => ArtLibrary.Find(pictures.GetValueOrDefault(card, "ui/home/daily-challenge"));
}
