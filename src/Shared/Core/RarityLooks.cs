namespace AshBastion.Game;

/// <summary>The colours and names of the rarities: the only place that has any.</summary>
/// <param name="Light">Plates, cards and glows.</param>
/// <param name="Word">A single word within a sentence. The ranks between two rarities have no colour of their own.</param>
/// <param name="Named">The rarity's name where it stands by itself.</param>
public sealed record RarityLooks(string Light, string Word, string Named, string Name)
{
    static readonly Dictionary<Rarity, RarityLooks> rows = new()
    {
        [Rarity.Normal] = new("#7c8099", "#AAAEBA", "#D9D9D9", "Normal"),
        [Rarity.Good] = new("#5de825", "#4EDD29", "#6AA84F", "Good"),
        [Rarity.Better] = new("#33a7fe", "#329BFE", "#3C78D8", "Better"),
        [Rarity.Excellent] = new("#bf27e6", "#A21EC8", "#DE47FF", "Excellent"),
        [Rarity.Excellent_1] = new("#bf27e6", "#FFFFFF", "#DE47FF", "Excellent"),
        [Rarity.Excellent_2] = new("#bf27e6", "#FFFFFF", "#DE47FF", "Excellent +2"),
        [Rarity.Epic] = new("#ffcf1b", "#FFBC17", "#FFD966", "Epic"),
        [Rarity.Epic_1] = new("#ffcf1b", "#FFFFFF", "#FFD966", "Epic"),
        [Rarity.Epic_2] = new("#ffcf1b", "#FFFFFF", "#FFD966", "Epic"),
        [Rarity.Epic_3] = new("#ffcf1b", "#FFFFFF", "#FFD966", "Epic +3"),
        [Rarity.Legend] = new("#fd3d5e", "#F71B44", "#E06666", "Legend"),
    };

    /// <summary>Light round an item, by the number of the frame on which it lies.</summary>
    public static readonly int[] Frames = [0xaaaeba, 0x4edd29, 0x329bfe, 0xb83ee0, 0xffbc17, 0xf71b44];

    public static RarityLooks Of(Rarity rarity) => rows.GetValueOrDefault(rarity) ?? new("#674EA7", "#FFFFFF", "white", rarity.ToString());
}

public static class RarityExtensions
{
    /// <summary>"Excellent 1" in the player's language.</summary>
    public static string DisplayName(Rarity rarity) => string.Join(' ', rarity.ToString().Split('_').Select(Texts.Say));
}
