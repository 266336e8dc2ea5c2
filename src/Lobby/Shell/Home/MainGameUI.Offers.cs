using System.Globalization;

namespace AshBastion.Game;

public sealed partial class MainGameUI
{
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
        if (GameDataManager.GameSegmentSetting.BlueRevolver)
        {
            Protocol_Set.Protocol_GetStarterPack2_Request(Answer, Lobby.CallNewbieUpsalePack);
        }
        else
        {
            Protocol_Set.Protocol_GetStarterPack_Request(true, Answer, Lobby.CallNewbieUpsalePack);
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

    /// <summary>Offers that run out show how long they still stand.</summary>
    void SetUpUIBtnByExpiry()
    {
        var setting = GameDataManager.GameSegmentSetting;
        if (setting.GoldPopup || setting.GoldPopupUpgrade)
        {
            if (outOfGoldMainGameUI.OrNone() is { } gold)
            {
                Protocol_Set.Protocol_GetOutOfGold_Request(true, reply => gold.ShowUntil(reply.data is [var offer, ..] ? offer.Expiry : null), gold.Hide);
            }
            if (needMoreUpgradeMainGameUI.OrNone() is { } upgrade)
            {
                Protocol_Set.Protocol_GetNeedMoreUpgrade_Request(true, reply => upgrade.ShowUntil(reply.data is [var offer, ..] ? offer.Expiry : null), upgrade.Hide);
            }
        }
        if (setting.PurpleGauntlet && PurpleGauntletMainGameUI.OrNone() is { } gauntlet)
        {
            Protocol_Set.Protocol_GetPurpleGauntlet_Request(true, reply =>
            {
                if (gauntlet.ShowUntil(reply.data is [var offer, ..] ? offer.Expiry : null))
                {
                    Lobby.purpleGauntletPopup.OrNone()?.SetUp(false, false, null);
                }
            }, gauntlet.Hide);
        }
        if (setting.StarterNewbieUpSale && Login.purchaseCount == 1)
        {
            Lobby.newbieUpSalePopup.OrNone()?.SetUp(GameDataManager.showSurPack, false, null);
        }
    }

    /// <summary>An offer without an end leaves its button as it is.</summary>
    public void CheckKickStartButtonActive()
    {
        if (GameDataManager.GameSegmentSetting.KickStart299 && kickStart299MainGameUI.OrNone() is { } small)
        {
            Protocol_Set.Protocol_GetKS299_Request(true, reply =>
            {
                if (reply.data is not [{ Expiry: null }, ..])
                {
                    small.ShowUntil(reply.data is [var offer, ..] ? offer.Expiry : null);
                }
            }, small.Hide);
        }
        if (GameDataManager.GameSegmentSetting.KickStart499 && kickStart499MainGameUI.OrNone() is { } large)
        {
            Protocol_Set.Protocol_GetKS499_Request(true, reply =>
            {
                if (reply.data is not [{ Expiry: null }, ..])
                {
                    large.ShowUntil(reply.data is [var offer, ..] ? offer.Expiry : null);
                }
            }, large.Hide);
        }
    }

    // ---- popups that come by themselves ----

    /// <summary>The lobby is at rest: at most one gift or offer puts itself forward.</summary>
    public void ShowIAPAndEvent()
    {
        var tutorial = TutorialManager.Instance!;
        if (tutorial.TargetStep > TutorialStep.TargetEquipmentEquip)
        {
            CheckKickStartButtonActive();
        }
        if (IsOpen(Lobby.uiTutorial) || IsOpen(Lobby.newFeaturePopup) || IsOpen(Lobby.ratePopup) || Lobby.dailyShowPopup.OrNone() is { IsRunning: true } || isShowIAPAndEvent || !Object.ActiveInHierarchy)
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

    public bool ShowRookieGift()
    {
        var data = GameDataManager.Instance!;
        data.activeRookie = HasClaimableRookieGift();
        if (!data.activeRookie || TutorialManager.Instance!.TutorialStep < TutorialStep.UnlockRookieGift || Preferences.GetInt(FirstOpenRockie.KEY) != 0)
        {
            return false;
        }
        Preferences.SetInt(FirstOpenRockie.KEY, 1);
        Lobby.rookieLoginGiftsPopup!.Show();
        return true;
    }

    public bool ShowEndlessGoodies()
    {
        bool lost = Login.dataStage.countWinLoseStages?.Exists(s => s.stageId is 1000001 or 1000005 or 1000009 && s.loseTime > 0) == true;
        if (currentTutorialStep < TutorialStep.UnlockRookieGift || !lost || !GameDataManager.GameSegmentSetting.newEventUnlock || Lobby.endlessGoodiesPopup is not { fisrtInit: false } goodies)
        {
            return false;
        }
        goodies.SetUp(GameDataManager.showEndless);
        return true;
    }

    public bool ShowKickStart()
    {
        var setting = GameDataManager.GameSegmentSetting;
        if (GameDataManager.Instance!.isDefeat != StateStatus.Defeat || currentTutorialStep < TutorialStep.TargetEquipmentEquip || !GameDataManager.showKickStart
            || (setting.KickStart299 ? Lobby.kickStartPack299Popup : setting.KickStart499 ? Lobby.kickStartPack499Popup : null).OrNone() is not { } kickStart)
        {
            return false;
        }
        kickStart.SetUp(true, false, null);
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

    static bool IsOpen(Panel? panel) => panel.OrNone() is { Object.ActiveInHierarchy: true };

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

/// <summary>The button of an offer, with the time that it still stands.</summary>
public sealed class OfferButton : Component
{
    public Button btn = null!;
    public Label time = null!;

    /// <summary>Unix seconds.</summary>
    public int Expiry;

    int shown = -1;

    /// <summary>Hides it where there is no end or the end has passed.</summary>
    public bool ShowUntil(int? expiry)
    {
        bool isLive = expiry >= Clock.UnixSeconds;
        Expiry = expiry ?? 0;
        Object.SetActive(isLive);
        return isLive;
    }

    public void Hide() => Object.SetActive(false);

    public override void FrameTick()
    {
        int left = Math.Max(0, Expiry - Clock.UnixSeconds);
        if (left != shown)
        {
            shown = left;
            time.Text = string.Create(CultureInfo.InvariantCulture, $"{left / 3600:00}:{left / 60 % 60:00}:{left % 60:00}");
        }
    }
}
