namespace AshBastion.Game;

/// <summary>From a task to the place where it is done.</summary>
public static class GoToComponent
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    public static void GoTo(TaskConditionType type)
    {
        switch ((int)type)
        {
            case 0 or 2 or 3 or 44 or > 80:
                break;      // comes with time
            case 5:
                Open(ScreenType.DailyEvent);
                break;
            case 6 or 16:
                Open(ScreenType.DailyShop);
                break;
            case 7 or 21 or 24 or (>= 30 and <= 35) or (>= 40 and <= 43) or 63 or 65:
                Open(ScreenType.Equipment);
                break;
            case 8 or 38 or 57 or 68 or 76 or 78:
                Open(ScreenType.SupplyCrateShop);
                break;
            case 9 or 10:
                Open(ScreenType.MainScreen);
                if (Lobby.mainGameUI!.patrolBtn.OrNone() is { Object.ActiveSelf: true })
                {
                    Lobby.mainGameUI.ShowPatrolUI();
                }
                break;
            case 11 or 26 or 55:
                Open(ScreenType.DailyChallenge);
                break;
            case 12:
                Open(ScreenType.GemPackShop);
                break;
            case 13:
                Open(Lobby.mergePanel.Alive() ? ScreenType.Merge : ScreenType.Equipment);
                break;
            case 17 or 48:
                Open(ScreenType.Trials);
                break;
            case 27 or 39:
                Open(ScreenType.Evolve);
                break;
            case 47 or 69:
                Open(ScreenType.MainScreen);
                Lobby.rewardPopup.OrNone()?.ShowTab(0);
                break;
            case 75:
                Open(ScreenType.Equipment);
                Lobby.techPartPanel.OrNone()?.Show();
                break;
            default:
                Open(ScreenType.MainScreen);
                break;
        }
    }

    /// <summary>A place that the player has not reached yet stays closed, and he learns why nothing opens.</summary>
    static void Open(ScreenType place)
    {
        bool isOpen = place switch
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

        static bool Has(int tab) => Lobby.bottomTabGroup.GetBottomTabByIndex(tab).IsUnlocked;
    }
}
