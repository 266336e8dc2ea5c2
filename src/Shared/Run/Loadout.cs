namespace AshBastion.Game;

/// <summary>What the lobby hands to the battle. The battle reads what was written last.</summary>
public static class Loadout
{
    /// <summary>What he holds who wears no weapon.</summary>
    public const int BareGun = 1110000;

    public static BaseStats? CharacterSelection;
    public static Weapon? GunSelection;
    public static Skill? skill;
    public static int CharacterIndex { get; private set; }
    public static int GunIndex { get; private set; }
    public static List<RuneData> RuneSelection { get; private set; } = [];
    public static int difficultyLevel;
    public static float bonusSizePassive;

    /// <summary>The player of a battle takes this very block over; the lobby replaces it when it rebuilds the stats.</summary>
    public static StatsHolder stats = new();

    static Loadout() => World.WasReset += () =>
    {
        (CharacterSelection, GunSelection, skill, stats, RuneSelection) = (null, null, null, new(), []);
        (CharacterIndex, GunIndex, difficultyLevel, bonusSizePassive) = (0, 0, 0, 0);
    };
}

/// <summary>The stage of the running or the next battle.</summary>
public static class SelectedMap
{
    public static Stage? Stage;

    /// <summary>A gold chest may be placed.</summary>
    public static bool HasGoldChest;

    static SelectedMap() => World.WasReset += () => (Stage, HasGoldChest) = (null, false);
}
