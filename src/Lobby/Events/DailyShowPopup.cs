namespace AshBastion.Game;

/// <summary>What shows itself once a day, in this order: rows of the <see cref="Agenda"/>.</summary>
public static class DailyShowPopup
{
    public static List<Agenda.Row> Rows =>
    [
        Daily("announcement", AnnouncementPref.KEY, () => IsFar && Lobby.announcementPanel.OrNone() is { HasNews: true }, () => Lobby.announcementPanel),
        Daily("calendar", DailyRewardPref.KEY, () => Step > TutorialStep.UnlockDailyRewards && Goals.Of(EventType.DailyRewards) is not null, () => Lobby.dailyRewardsPopup),
        Daily("gifts for a new player", FirstOpenRockie.KEY, () => Step >= TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift(), () => Lobby.rookieLoginGiftsPopup),
        Daily("event", FirstOpenLiveOps.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.currentLiveOps),
        Daily("the event's shop", FirstOpenLiveOpsShop.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.LiveOpsShop),
    ];

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static TutorialStep Step => TutorialManager.Instance!.TutorialStep;
    static bool IsFar => GameDataManager.LoginData.dataStage.idStageCurrent >= ChapterId.Third;

    /// <param name="key">The preference that holds 1 once it was shown today.</param>
    static Agenda.Row Daily(string name, string key, Func<bool> isDue, Func<Panel?> popup) => new(name, () => Preferences.GetInt(key) == 0 && isDue() && popup().Alive(), () =>
    {
        Preferences.SetInt(key, 1);
        popup()!.ComeUp();
    });
}
