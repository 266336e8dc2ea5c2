namespace AshBastion.Game;

/// <summary>What the server says of the play modes.</summary>
public sealed partial class GameDataManager
{
    public static Stage? stageGoldMine;
    public static UserEnergyData? userEnergyData;
    public static List<IAPMonthlyCardData>? MonthlyCard;
    public static DailyChallengeData? dailyChallengeData;
    public static DailyChallengeConfigData? dailyChallengeConfigData;
    public TrialsDataResponse? trialsResponeData;

    /// <summary>Used up by the next battle. A missing one stands as none.</summary>
    public List<DifficultyModifier?> difficultyModifiers = [];
}
