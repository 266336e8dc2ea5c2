namespace AshBastion.Game;

/// <summary>Places in the lobby to which buttons elsewhere lead.</summary>
public enum ScreenType
{
    MainScreen = 0,
    DailyChallenge = 1,
    DailyEvent = 2,
    Shop = 3,
    DailyShop = 4,
    SupplyCrateShop = 5,
    GemPackShop = 6,
    Equipment = 7,
    Merge = 8,
    Trials = 9,
    Evolve = 10,
}

/// <summary>Where the player just was: campaigns wait for it. The server knows these numbers.</summary>
public enum CRMLocationCheckEnum
{
    ENTER_MAIN_MENU = 0,
    BACK_MAIN_MENU = 1,
    EXIT_LEVEL_UP = 2,
    EXIT_CLAIM_REWARD = 3,
    NEC = 4,
    EXIT_EVOLVE = 5,
    EXIT_OPEN_CRATE = 6,
}
