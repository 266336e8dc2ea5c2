namespace AshBastion.Game;

/// <summary>The test group into which the server's profile puts a player, and what is different for him.</summary>
public static class Segment
{
    const int Standard = 1001, Moonlight = 1002;

    /// <summary>He sees the game in its second skin.</summary>
    public static bool IsMoonlit => GameDataManager.segmentID == Moonlight;

    /// <summary>Crates and gold come by that group's rules. A flag gives these to others too.</summary>
    public static bool HasMoonlitRules => IsMoonlit || GameDataManager.GameSegmentSetting?.applySegment1002 == true;

    /// <summary>His first steps are scripted, and he may go on after a lost first battle.</summary>
    public static bool IsGuided => GameDataManager.segmentID is Standard or Moonlight;

    /// <summary>The chapter whose skills are offered by a script.</summary>
    public static bool IsFirstLesson => IsGuided && SelectedMap.Stage?.stageID == ChapterId.First;
}
