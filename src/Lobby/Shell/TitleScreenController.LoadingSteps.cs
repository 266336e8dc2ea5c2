namespace AshBastion.Game;

public sealed partial class TitleScreenController
{
    /// <summary>What the start-up has to finish before the lobby. The reports name the steps by these numbers.</summary>
    public enum LOADING_STEP
    {
        GAME_CONFIG = 0,
        LOGIN_TESSEL = 1,
        ENEMY = 2,
        STAGE = 3,
        STAGE_NINE_MIN = 4,
        STAGE_NINE_MIN_2 = 5,
        PLAYER_ACCOUNT_LEVEL = 6,
        ENERGY = 7,
        EVOLVE = 8,
        EQUIPMENT_MERGE_RULE = 9,
        EQUIPMENT_RARITY = 10,
        WEAPON = 11,
        ENERGY_USER = 12,
        CHARACTER = 13,
        CHARACTER_NINE_MIN = 14,
        SKILL = 15,
        INGAME_REWARD = 16,
        CAMERAS = 17,
        EVENTS = 18,
        GET_SEGMENT = 19,
        DAILY_CHALLENGE = 20,
        IAP = 21,
        GOLD_MINE = 22,
        BOSS_TASK_IMAGE = 23,
        TIP_TRICK = 24,
        CRM = 25,
        STEP_COUNT = 26,
    }
}
