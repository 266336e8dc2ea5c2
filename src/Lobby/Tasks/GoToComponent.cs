using static AshBastion.Contract.TaskConditionType;

namespace AshBastion.Game;

/// <summary>From the main quest to the place where it is done. Tasks of the lists lead to the same places, but not all: see <see cref="BaseMissionItem.OnGoNow"/>.</summary>
public static class GoToComponent
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    public static void GoTo(TaskConditionType type)
    {
        switch (type)
        {
            case TASK_CONDITION_0_NONE or TASK_CONDITION_2_REACH_LEVEL_X or TASK_CONDITION_3_LOGIN_X_DAY or TASK_CONDITION_44_UPDATING:
                break;      // comes with time
            case TASK_CONDITION_5_PLAY_DAILY_STAGE_X_TIMES:
                Open(ScreenType.DailyEvent);
                break;
            case TASK_CONDITION_6_BUY_X_ITEMS_AT_SHOP or TASK_CONDITION_16_PURCHASE_DAILY_SHOP_X_TIMES:
                Open(ScreenType.DailyShop);
                break;
            case TASK_CONDITION_7_ENHANCE_EQUIPMENT_X_TIMES or TASK_CONDITION_13_MERGE_EQUIPMENT_X_TIMES or TASK_CONDITION_21_EQUIP_LVL_X_1_SLOT
                or TASK_CONDITION_24_EQUIP_LVL_X_ALL_SLOT or TASK_CONDITION_30_GET_X_OUTFIT or TASK_CONDITION_31_EQUIP_X_ABOVE_NORMAL_RARE or TASK_CONDITION_32_EQUIP_X_ABOVE_GOOD_RARE
                or TASK_CONDITION_33_EQUIP_X_ABOVE_BETTER_RARE or TASK_CONDITION_34_EQUIP_X_ABOVE_EXCELLENT_RARE
                or TASK_CONDITION_35_EQUIP_X_ABOVE_EPIC_RARE or TASK_CONDITION_40_WEAR_FULL_NORMAL or TASK_CONDITION_41_WEAR_FULL_GOOD
                or TASK_CONDITION_42_WEAR_FULL_BETTER or TASK_CONDITION_43_WEAR_FULL_EXCELLENT or TASK_CONDITION_63 or TASK_CONDITION_65:
                Open(ScreenType.Equipment);
                break;
            case TASK_CONDITION_8_OPEN_X_CHEST or TASK_CONDITION_38_OPEN_X_EXECUTIVE_CREATE_OR_S_GRADE or TASK_CONDITION_57 or TASK_CONDITION_68
                or TASK_CONDITION_76 or TASK_CONDITION_78:
                Open(ScreenType.SupplyCrateShop);
                break;
            case TASK_CONDITION_10_QUICK_PATROL_X_TIMES:
                if (Open(ScreenType.MainScreen, PatrolPanel.HasQuick))
                {
                    Lobby.mainGameUI!.ShowPatrolUI();
                }
                break;
            case TASK_CONDITION_11_JOIN_DAILY_CHALLENGE_X_TIMES or TASK_CONDITION_26_JOIN_DAILY_CHALLENGE_X_TIMES
                or TASK_CONDITION_55_GET_X_TECHPART:
                Open(ScreenType.DailyChallenge);
                break;
            case TASK_CONDITION_12_PURCHAGE_IAP_X_TIMES:
                Open(ScreenType.GemPackShop);
                break;
            case TASK_CONDITION_17_CLEAR_CHALLENGE_STAGE_X_TIMES or TASK_CONDITION_48_CLEAR_TRIAL_X:
                Open(ScreenType.Trials);
                break;
            case TASK_CONDITION_27_UNLOCK_X_TALENT or TASK_CONDITION_39_COMPLETE_X_KEY_EVOLUTION:
                Open(ScreenType.Evolve);
                break;
            case TASK_CONDITION_47_COMPLETE_X_DAILY_TASK or TASK_CONDITION_69:
                Open(ScreenType.MainScreen);
                Lobby.rewardPopup.OrNone()?.ShowTab(0);
                break;
            case TASK_CONDITION_75:
                Open(ScreenType.Equipment);
                Lobby.techPartPanel.OrNone()?.Show();
                break;
            default:
                Open(ScreenType.MainScreen);
                break;
        }
    }

    /// <summary>A place that the player has not reached yet stays closed, and he learns why nothing opens.</summary>
    /// <param name="isThere">What he is sent there for.</param>
    /// <returns>He is there.</returns>
    public static bool Open(ScreenType place, bool isThere = true)
    {
        bool isOpen = isThere && place switch
        {
            ScreenType.Shop or ScreenType.DailyShop or ScreenType.SupplyCrateShop or ScreenType.GemPackShop => Has(BottomTabGroup.Shop),
            ScreenType.Equipment or ScreenType.Merge => Has(BottomTabGroup.Equipment),
            ScreenType.Trials => Has(BottomTabGroup.Trials),
            ScreenType.Evolve => Has(BottomTabGroup.Evolve),
            ScreenType.DailyEvent or ScreenType.DailyChallenge => Lobby.mainGameUI!.features.All.Exists(feature => feature.Link == place && feature.Button.OrNone() is { Object.ActiveSelf: true }),
            _ => true,
        };
        Lobby.ShowpanelByType(isOpen ? place : ScreenType.MainScreen);
        if (!isOpen)
        {
            Lobby.OnShowNotifiDialog("This opens later. Play on!");
        }
        return isOpen;

        static bool Has(int tab) => Lobby.bottomTabGroup.GetBottomTabByIndex(tab).IsUnlocked;
    }
}
