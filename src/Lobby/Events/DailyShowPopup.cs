namespace AshBastion.Game;

/// <summary>What shows itself once a day, one after the other: the <see cref="Agenda"/> asks again when one was closed.</summary>
public sealed class DailyShowPopup
{
    /// <param name="Key">The preference that holds 1 once it was shown today.</param>
    sealed record Daily(string Key, Func<bool> IsDue, Func<Panel?> Popup);

    static readonly Daily[] order =
    [
        new(AnnouncementPref.KEY, () => IsFar && Lobby.announcementPanel.OrNone() is { HasNews: true }, () => Lobby.announcementPanel),
        new(DailyRewardPref.KEY, () => Step > TutorialStep.UnlockDailyRewards && Goals.Of(EventType.DailyRewards) is not null, () => Lobby.dailyRewardsPopup),
        new(FirstOpenRockie.KEY, () => Step >= TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift(), () => Lobby.rookieLoginGiftsPopup),
        new(FirstOpenLiveOps.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.currentLiveOps),
        new(FirstOpenLiveOpsShop.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.LiveOpsShop),
    ];

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static TutorialStep Step => TutorialManager.Instance!.TutorialStep;
    static bool IsFar => GameDataManager.LoginData.dataStage.idStageCurrent >= ChapterId.Third;

    static Daily? Next => Array.Find(order, static daily => Preferences.GetInt(daily.Key) == 0 && daily.IsDue() && daily.Popup().Alive());

    public bool IsDue => Next is not null;

    public void CheckDailyShowPopup()
    {
        if (Next is { } daily)
        {
            Preferences.SetInt(daily.Key, 1);
            daily.Popup()!.ComeUp();
        }
    }
}
