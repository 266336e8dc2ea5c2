using System.Globalization;

namespace AshBastion.Game;

/// <summary>The rooms of a chapter, counted in one way wherever a number stands: the first is 1.</summary>
public static class Rooms
{
    /// <param name="behind">Rooms that are cleared; the player is in the next one.</param>
    public static string Of(int behind, int total) => string.Create(CultureInfo.InvariantCulture, $"{Math.Min(behind + 1, total)}/{total}");

    /// <summary>How far a player has come in the chapter that he has not won yet; 0 where he was never in it.</summary>
    public static string Best(DataStage progress, Stage stage)
    {
        int total = stage.GetTotalFloor();
        bool wasThere = progress.timeSurvived > 0 || progress.countWinLoseStages.Exists(count => count.stageId == stage.stageID && count.loseTime > 0);
        return wasThere ? Of((int)progress.timeSurvived, total) : string.Create(CultureInfo.InvariantCulture, $"0/{total}");
    }
}
