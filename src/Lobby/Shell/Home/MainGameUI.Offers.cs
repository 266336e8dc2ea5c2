namespace AshBastion.Game;

public sealed partial class MainGameUI
{
    /// <summary>Asked for in this visit.</summary>
    public readonly HashSet<IAPValuePackType> askedPacks = [];
    readonly HashSet<Panel> askedOffers = [];

    bool hasLookedForOffers;

    public void ShowCampaigns()
    {
        var campaigns = Lobby.crmButtonControl!;
        campaigns.Init();
        campaigns.SetUpPosition(CRMPopupBtn!.Object.Position);
        campaigns.Show();
    }

    void LookForStarterPack()
    {
        if (!starterPackMainGameUI.Alive())
        {
            return;
        }
        if (GameDataManager.GameSegmentSetting.BlueRevolver && Login.dayCount > 1)
        {
            Protocol_Set.Protocol_GetStarterPack2_Request(Answer, Lobby.CallNewbieUpsalePack);
        }
        else if (AnalyticsTracking.HasCalledStarterPack)
        {
            Protocol_Set.Protocol_GetStarterPack_Request(true, Answer, Lobby.CallNewbieUpsalePack);
        }
        else
        {
            Lobby.CallNewbieUpsalePack();
        }

        static void Answer(StarterPackDataResponse reply)
        {
            if (reply.data is { Count: > 0 })
            {
                Lobby.ResponseApiStarterPack(reply, false);
            }
            else
            {
                Lobby.CallNewbieUpsalePack();
            }
        }
    }

    /// <summary>Offers that began before this lobby have their buttons again. Those that begin here light them on their own.</summary>
    void LookForOffers()
    {
        if (hasLookedForOffers || TutorialManager.Instance?.TargetStep <= TutorialStep.TargetEquipmentEquip)
        {
            return;
        }
        hasLookedForOffers = true;
        foreach (var feature in features.All)
        {
            if (feature.Screen.OrNone() is NewbieUpSaleControl second)
            {
                // The first purchase opens it; after a second one it only lasts to its end.
                if (Login.purchaseCount == 1)
                {
                    second.SetUp(false, false, null);
                }
                else if (Login.purchaseCount > 1)
                {
                    second.Look();
                }
            }
            else
            {
                (feature.Screen.OrNone() as PopupInteration2_3_Base)?.Look();
            }
        }
        foreach (var theme in ValuePackTheme.All)
        {
            ValuePackManager.LookForPack(this, theme.Type);
        }
    }

    // ---- popups that come by themselves ----

    /// <summary>The lobby is at rest: one gift or offer puts itself forward. Closing it leads here again, to the next.</summary>
    public void ShowIAPAndEvent()
    {
        LookForOffers();
        if (IsOpen(Lobby.uiTutorial) || Lobby.IsTelling || News.IsAnyDue || IsOpen(Lobby.ratePopup) || isShowIAPAndEvent)
        {
            return;
        }
        if (!Object.ActiveInHierarchy)
        {
            // On another tab comes only what waits for something that was done right there. At home that would be forgotten.
            if (CRMLocationCheckEnum > CRMLocationCheckEnum.BACK_MAIN_MENU)
            {
                ShowCampaign();
            }
            return;
        }
        if (Lobby.dailyShowPopup.OrNone() is { IsRunning: true })
        {
            return;
        }
        if (ShowPurpleGauntlet() || ShowSurPack())
        {
            return;
        }
        foreach (var feature in features.All)
        {
            if (feature.IsThere && feature.ComesByItself?.Invoke() == true)
            {
                return;
            }
        }
    }

    /// <summary>Each is asked for once in a visit. Where it is not live, the next in the row may come; but nothing comes after the one for a lost battle while it is due.</summary>
    public bool PutForward(PopupInteration2_3_Base? popup)
    {
        bool isLast = popup is KickStartOffer;
        if (popup.OrNone() is not { } offer || !askedOffers.Add(offer))
        {
            return isLast;
        }
        offer.SetUp(true, false, isLast ? null : ShowIAPAndEvent);
        return true;
    }

    bool ShowPurpleGauntlet()
    {
        var game = GameDataManager.Instance!;
        return game.isDefeat == StateStatus.Defeat && !game.purpleGauntletShowed && PutForward(Lobby.purpleGauntletPopup);
    }

    bool ShowSurPack() => Lobby.newbieUpSalePopup.OrNone() is { IsDue: true } second && PutForward(second);

    public bool ShowRookieGift()
    {
        var data = GameDataManager.Instance!;
        data.activeRookie = HasClaimableRookieGift();
        if (!data.activeRookie || TutorialManager.Instance!.TutorialStep < TutorialStep.UnlockRookieGift || Preferences.GetInt(FirstOpenRockie.KEY) != 0)
        {
            return false;
        }
        Preferences.SetInt(FirstOpenRockie.KEY, 1);
        Lobby.rookieLoginGiftsPopup!.ComeUp();
        return true;
    }

    public bool ShowEndlessGoodies()
    {
        bool lost = Login.dataStage.countWinLoseStages?.Exists(s => s.stageId is ChapterId.Second or ChapterId.Sixth or ChapterId.Tenth && s.loseTime > 0) == true;
        if (currentTutorialStep < TutorialStep.UnlockRookieGift || !lost || Lobby.endlessGoodiesPopup.OrNone() is not { fisrtInit: false } goodies)
        {
            return false;
        }
        // It comes once in a run of the program. Later visits only ask for what the events' screen shows; that, too, is all for the moment.
        goodies.SetUp(GameDataManager.showEndless, ShowIAPAndEvent);
        return true;
    }

    /// <summary>Looks once at the campaigns of the place where the player was.</summary>
    public bool ShowCampaign()
    {
        if (isShowCRM)
        {
            return false;
        }
        isShowCRM = true;
        Lobby.crmPopupPanel.OrNone()?.CheckCampaign(CRMLocationCheckEnum);
        return true;
    }

    public static bool HasClaimableRookieGift() =>
        GameDataManager.eventsDataResponse?.data?.datas?.Exists(static e => e.eventType == EventType.RookieLoginGifts && Goals.IsAnyDayClaimable(e)) == true;

    /// <summary>The lobby is free for popups that come by themselves.</summary>
    public bool CheckLoadTut() => TutorialManager.Instance?.TargetStep >= TutorialStep.TargetFirstEquipment
        && !((Panel?[])
        [
            Lobby.uiTutorial, Lobby.mainQuestPopup, Lobby.newFeaturePopup, Lobby.showRewardItemsPanel, Lobby.levelUpPanel, Lobby.ratePopup,
            Lobby.starterPackPanel, Lobby.kickStartPack299Popup, Lobby.kickStartPack499Popup,
        ]).Any(IsOpen);

    public static bool IsOpen(Panel? panel) => panel.OrNone() is { Object.ActiveInHierarchy: true };

    /// <summary>Remembers where the player just was, for the campaigns that wait there.</summary>
    /// <param name="checkTut">Lets the lobby go on at once.</param>
    public void SetValueCRM(CRMLocationCheckEnum value, bool checkTut)
    {
        isShowCRM = false;
        CRMLocationCheckEnum = value;
        if (checkTut)
        {
            Lobby.OnCheckTutorial();
        }
    }
}
