namespace AshBastion.Game;

// The red dots: where there is something to collect. Most of them the server knows; a feature without a button is not asked for.
public sealed partial class MainGameUI
{
    const int PatrolPause = 600, AnnouncementHours = 72;

    /// <summary>Looks at all of them anew, and asks the server.</summary>
    public void UpdateNotification()
    {
        ShowGoalDots();
        foreach (var feature in features.All)
        {
            if (feature.Button.Alive())
            {
                feature.LookForDot?.Invoke();
            }
        }
        Protocol_Set.Protocol_GetDataRewardStage_Request(OnCheckNotiStageChest);
        this.StartDelayMethod(0.5f, CheckNotiAnnouncement);
    }

    /// <summary>What the tasks tell. Nobody has to be asked for it.</summary>
    public void ShowGoalDots()
    {
        CheckNotiMissionCenter();
        Dot(dailiesBtn, Goals.IsClaimable(Goals.Of(EventType.DailyRewards)));
        OnCheckNotiEvents();
    }

    public void LookForGrowthFund()
    {
        if (currentTutorialStep >= TutorialStep.UnlockGrowFund)
        {
            Protocol_Set.Protocol_GrowthFunds_Request(reply =>
            {
                GameDataManager.growthFundsDataUser = reply.data;
                OnCheckNotiGrowthFund(reply);
            });
        }
    }

    public void LookForPatrol()
    {
        if (TutorialManager.Instance?.TargetStep > TutorialStep.UnlockRookieGift)
        {
            Protocol_Set.Protocol_GetPatrol_Request(OnCheckNotiPatrol);
        }
    }

    public void LookForGoldMine()
    {
        if (TutorialManager.Instance?.TargetStep >= TutorialStep.UnlockDailyEvent)
        {
            Protocol_Set.Protocol_GoldMine_Request(OnCheckNotiDailyEvent);
        }
    }

    static void Dot(Component? button, bool isShown)
    {
        if (button.Alive())
        {
            Kit.BadgeOf(button)?.SetActive(isShown);
        }
    }

    public void CheckNotiMissionCenter() =>
        Dot(missionBtn, Goals.IsClaimable(Goals.Of(EventType.Dailies)) || Goals.IsClaimable(Goals.Of(EventType.Weeklies)) || Goals.IsClaimable(Goals.Of(EventType.Achievement)));

    /// <summary>The gems of the day wait.</summary>
    public void DrawMonthlyCardDot() => Dot(vipBtn, GameDataManager.MonthlyCard?.Exists(card => CardPlate.DaysLeft(card) > 0 && !card.isClaim) == true);

    public void CheckFirstPurchaseNoti() => Dot(rewardBtn, Login.purchaseCount > 0);

    public void OnCheckNotiEvents()
    {
        bool isDue = Goals.IsAnyDayClaimable(Goals.Of(EventType.RookieLoginGifts)) || Goals.IsAnyDayClaimable(Goals.Of(EventType.ServerLaunchChallenge));
        var panel = Lobby.eventsPanel.OrNone();
        Dot(eventsBtn, isDue || panel?.liveOpsNoti is { ActiveSelf: true } || panel?.endlessNoti is { ActiveSelf: true });
    }

    public void OnCheckNotiGrowthFund(GrowthFundsDataUserResponse reply)
    {
        var packages = GameDataManager.growthFundsData?.groupPackages is [var first, ..] ? first.packages : null;
        bool isDue = false;
        for (int i = 0; i < Math.Min(packages?.Count ?? 0, reply.data?.Count ?? 0); i++)
        {
            var owned = reply.data![i];
            isDue |= owned.status && packages![i].rewardDatas?.Exists(r => r.levelRequired <= Login.level && owned.progress?.Contains(r.levelRequired) != true) == true;
        }
        Dot(growFundBtn, isDue);
    }

    public void OnCheckNotiStageChest(RewardStageDataRespond reply)
    {
        if (reply.data?.dataStage is { } progress)
        {
            Dot(chestBtn, StageVariants.IsChestDue(progress));
        }
    }

    public void OnCheckNotiPatrol(DataPatrolResponse reply) => Dot(patrolBtn, ServerTime.Now - reply.data.last_received_patrol > PatrolPause);

    public void OnCheckNotiDailyEvent(GoldMineDataResponse reply)
    {
        Lobby.dailyEventPanel!.OnLoadData(reply.data);
        Dot(dailyEventBtn, reply.data.playRemain > 0);
    }

    public void OnCheckNotificationDailyDiscount(DailyDiscountRespone data) =>
        Dot(dailyDiscountBtn, data.data is [{ packsDiscount: { } packs }, ..] && packs.Exists(pack => pack.packPrice is { priceType: CostType.Ads, buyLimit: > 0 }));

    public void OnCheckNotificationPiggyBank(PiggyBankUserResponse data)
    {
        GameDataManager.PiggyBankUserResponse = data;
        if (data.PiggyBankUserDataConfig is [var first, ..])
        {
            OnCheckNotificationPiggyBank(first);
        }
    }

    public void OnCheckNotificationPiggyBank(PiggyBankUserData userData)
    {
        piggyBankUI.OrNone()?.OnChange(userData);
        if (PiggyBank.HasGone(userData))
        {
            PiggyBank.IsOver = true;
            UpdatePiggyBankIcon();
        }
    }

    /// <summary>An event that has just begun, or is about to, is news until it was read.</summary>
    public void CheckNotiAnnouncement()
    {
        if (GameDataManager.Instance?.initDataLiveOps is not { data: { } running } record || Lobby.announcementPanel.OrNone() is not { } panel)
        {
            return;
        }
        var start = DateTimeOffset.FromUnixTimeSeconds(running.EventStartValue);
        bool isNews = panel.SetUp(record) && (start - Clock.UtcNow()).Duration() <= TimeSpan.FromHours(AnnouncementHours) && !panel.IsRead;
        Lobby.menuPanel.OrNone()?.notiMenuController.SetNotiByIndex(NotiMenuController.Announcement, isNews);
        panel.noti.OrNone()?.SetActive(isNews);
    }
}
