namespace AshBastion.Game;

public sealed partial class MainGameUI
{
    /// <summary>Asked for in this visit.</summary>
    public readonly HashSet<IAPValuePackType> askedPacks = [];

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
        if (hasLookedForOffers)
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
                    second.SetUp(false, false);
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

    /// <summary>Looks once at the campaigns of the place where the player was.</summary>
    public void LookForCampaigns()
    {
        if (!isShowCRM)
        {
            isShowCRM = true;
            Lobby.crmPopupPanel.OrNone()?.CheckCampaign(CRMLocationCheckEnum);
        }
    }

    public static bool HasClaimableRookieGift() =>
        GameDataManager.eventsDataResponse?.data.datas.Exists(static e => e.eventType == EventType.RookieLoginGifts && Goals.IsAnyDayClaimable(e)) == true;

    /// <summary>No lesson about talents or the first gear is under way.</summary>
    public static bool CheckLoadTut() => TutorialManager.Instance?.TargetStep >= TutorialStep.TargetFirstEquipment;

    public static bool IsOpen(Panel? panel) => panel.OrNone() is { Object.ActiveInHierarchy: true };

    /// <summary>Remembers where the player just was, for the campaigns that wait there.</summary>
    /// <param name="checkTut">Lets the lobby go on as soon as it is free.</param>
    public void SetValueCRM(CRMLocationCheckEnum value, bool checkTut)
    {
        isShowCRM = false;
        CRMLocationCheckEnum = value;
        if (checkTut)
        {
            ShowIAPAndEvent();
        }
    }

    /// <summary>Lets the lobby go on as soon as it is free. What it shows then, the <see cref="Agenda"/> says.</summary>
    public void ShowIAPAndEvent() => Lobby.CheckTutorialSoon();
}
