namespace AshBastion.Contract;

/// <summary>The gold chest of a battle: the game rolls, and the server must know what can come of it.</summary>
public static class GoldRoll
{
    /// <summary>Nothing to roll for in the first chapter.</summary>
    public const int FirstStage = ChapterId.Second;

    public const int FewPacks = 3, ManyPacks = 5;

    /// <summary>Worth of each kind of pack, times the smallest.</summary>
    public static readonly IReadOnlyList<int> Tiers = [1, 3, 5];

    /// <summary>What the smallest pack holds: more with every chapter, twice as much in a daily challenge.</summary>
    /// <param name="order">The chapter, from 1.</param>
    public static int Smallest(int order, bool daily) => (order / 3 * 10 + order * 70 + 670) * (daily ? 2 : 1);

    public static int Largest(int order, bool daily) => ManyPacks * Tiers[^1] * Smallest(order, daily);
}
