namespace AshBastion.Game;

public enum PlayMode
{
    Normal = 0,
    Trials = 1,
    GoldMine = 2,
    DailyChallenge = 3,
}

/// <summary>Where a run of a main stage may begin, in seconds on the run clock.</summary>
public enum MilestoneCheckPoint
{
    START = 0,
    TWO_MIN = 120,
    FIVE_MIN = 300,
    SIX_MIN = 360,
    TEN_MIN = 600,
}
