/*
 * Keeps track of the chosen tab and works out the badges of the shop, equipment and evolve tabs.
 * SelectBottom passes a choice to BottomTab.Select, which shows the screen, marks the tab active
 * and calls back OnTab; that puts the former tab away and slides the new screen in. Badges are
 * worked out anew on a notification or a direct call, from the tutorial step, the login data and
 * the lobby's panels.
 */
namespace AshBastion.Game;

/// <summary>The lobby's five tabs and their badges.</summary>
public sealed partial class BottomTabGroup : Component
{
    public const int Shop = 0, Equipment = 1, Home = 2, Trials = 3, Evolve = 4;

    /// <summary>Asks for one badge to be looked at again; it tells which by a <see cref="ScreenType"/>.</summary>
    public const string BottomNotification = "Notification.BottomNotification";

    public List<BottomTab> _bottomTabs = [];

    /// <summary>
    /// Names the former tab until OnTab replaces it, so OnTab can close that tab and tell which way
    /// to slide.
    /// </summary>
    BottomTab? _bottomTabSelected;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();
    static TutorialStep Step => TutorialManager.Instance?.TutorialStep ?? TutorialStep.None;

    public override void OnCreated()
    {
        foreach (var tab in _bottomTabs)
        {
            tab.callback = OnTab;
        }
        this.AddObserver(OnCheckBottomNotification, BottomNotification);
    }

    public override void OnStarted()
    {
        // Home is marked directly and not through Select, so neither the slide nor the loading
        // that OnTab does for Home runs at the start.
        _bottomTabSelected = _bottomTabs[Home];
        _bottomTabSelected.IsActive = true;
    }

    public override void OnDestroyed() => this.RemoveObserver(OnCheckBottomNotification, BottomNotification);

    // ---- choosing ----

    /// <param name="valueScrollbar">Where the shop opens: 1 is its top, 0 its end.</param>
    public void SelectBottom(int value, float valueScrollbar)
    {
        // Evolve leads to Home until the tutorial is past UnlockEvolve; at that very step it still
        // leads to Home. The overload with a ScreenType does not turn the choice aside.
        if (value == Evolve && Step <= TutorialStep.UnlockEvolve)
        {
            value = Home;
        }
        _bottomTabs[value].Select();
        // Select returns early for a tab that is already active, but the scroll still runs, so an
        // open shop also moves to the place asked for.
        if (value == Shop)
        {
            Lobby?.shopPanel.OrNone()?.ScrollTo(valueScrollbar);
        }
    }

    public void SelectBottom(int value, ScreenType type)
    {
        _bottomTabs[value].Select();
        if (value == Shop)
        {
            Lobby?.shopPanel.OrNone()?.ScrollToPosition(type);
        }
    }

    public int GetCunrrentIndexTab()
    {
        // FindIndex gives -1 when no tab is active, and that counts as Home.
        int index = _bottomTabs.FindIndex(tab => tab.IsActive);
        return index < 0 ? Home : index;
    }

    public BottomTab GetBottomTabByIndex(int index) => _bottomTabs[index];

    public void OnTab(BottomTab bottomTab)
    {
        // Both places are taken before the selection changes, as their difference gives the
        // direction: from Home (2) to Shop (0) the sign is -1, to Evolve (4) it is 1.
        int from = _bottomTabSelected.Alive() ? _bottomTabs.IndexOf(_bottomTabSelected) : Home, to = _bottomTabs.IndexOf(bottomTab);
        // Select has already made the new tab active, so two are active until this call.
        _bottomTabSelected.OrNone()?.UnSelect();
        _bottomTabSelected = bottomTab;
        // Select calls back only when the tab's panel is alive, and the "!" relies on that.
        ScreenMotion.SlideIn(bottomTab._panel!, Math.Sign(to - from));
        Header.Instance.shade.SetActive(to is Shop or Trials);
        Uncover();
        Lobby?.mainGameUI.OrNone()?.StageUI.OrNone()?.Object.SetActive(false);      // in a tall window the tabs can be reached beside it
        if (to == Home && Lobby is { } lobby)
        {
            lobby.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.BACK_MAIN_MENU, false);
            lobby.CheckTutorialSoon();
            lobby.TryLoadIAPValuePack(IAPValuePackType.Eqpt);
            lobby.OnLoadEventsData();
        }
    }

    /// <summary>Whole screens lie over the tabs.</summary>
    public static void Uncover()
    {
        // Only panels with a Backdrop among their children are closed. ToList takes a copy, so the
        // loop does not depend on what Hide does to Opened.
        foreach (var screen in Panel.Opened.Where(static panel => panel.GetInChildren<Backdrop>() is not null).ToList())
        {
            screen.Hide();
        }
    }

    // ---- badges ----

    public void OnCheckBottomNotification(object? sender, object? args)
    {
        // Anything but these three values, null included, leaves the badges as they are.
        switch (args)
        {
            case ScreenType.Shop: UpdateNotificationShopBottom(); break;
            case ScreenType.Equipment: UpdateNotificationEquipmentBottom(); break;
            case ScreenType.Evolve: UpdateNotificationEvolveBottom(); break;
        }
    }

    public void UpdateNotificationShopBottom()
    {
        var login = GameDataManager.LoginData;
        // One key of either kind is enough, even without a shop panel; the gift counts only when
        // the panel is there.
        bool isDue = Step >= TutorialStep.UnlockShop
            && (login.silverKey > 0 || login.goldKey > 0 || Lobby?.shopPanel.OrNone() is { HasGift: true });
        _bottomTabs[Shop].NotificationType = isDue ? NotificationType.Default : NotificationType.None;
    }

    public void UpdateNotificationEquipmentBottom() => _bottomTabs[Equipment].NotificationType = NotificationOfEquipment();

    static NotificationType NotificationOfEquipment()
    {
        if (Step <= TutorialStep.TargetShopCrate || Lobby?.equipmentPanel.OrNone() is not { } screen)
        {
            return NotificationType.None;
        }
        // Slots are checked in order and the first finding wins: a possible level-up in slot 0 is
        // reported before a higher rarity in slot 1. Merging counts only when no slot has
        // anything.
        for (int slot = 0; slot < screen.equipedDatas.Count; slot++)
        {
            var worn = screen.equipedDatas[slot];
            // The slot's index is compared with the item's equipmentType as a number. In an empty
            // slot an item of that type is enough, whatever its rarity.
            if (screen.equipmentDatas.Exists(item => (int)item.equipmentType == slot && (worn is null || item.currentRarity > worn.currentRarity)))
            {
                return NotificationType.HigherRarity;
            }
            if (worn is not null && EquipmentItem.CanLevelUp(worn))
            {
                return NotificationType.LevelUp;
            }
        }
        return screen.IsMergeAble() || screen.IsMergeGadget() ? NotificationType.Default : NotificationType.None;
    }

    public void UpdateNotificationEvolveBottom()
    {
        // Without a talent panel the call gives null, which "== true" turns into no badge.
        bool isDue = Step > TutorialStep.LootBioFuel && Lobby?.talentPanel.OrNone()?.UpdateNotification() == true;
        _bottomTabs[Evolve].NotificationType = isDue ? NotificationType.Default : NotificationType.None;
    }

    public void CheckGoldAndDNA(int gold, int dna)
    {
        // Without a talent panel the badge stays as it was, unlike in
        // UpdateNotificationEvolveBottom, which clears it.
        if (Lobby?.talentPanel.OrNone() is { } talents)
        {
            _bottomTabs[Evolve].NotificationType = talents.CheckGoldAndDNA(gold, dna) ? NotificationType.Default : NotificationType.None;
        }
    }
}
