namespace AshBastion.Game;

/// <summary>What shows itself once a day, in this order: rows of the <see cref="Agenda"/>.</summary>
public sealed class DailyShowPopup
{
    bool looksAgain;

    /// <summary>One of them has come in this lobby.</summary>
    public bool HasShown { get; private set; }

    public List<Agenda.Row> Rows =>
    [
        Daily("announcement", AnnouncementPref.KEY, () => IsFar && Lobby.announcementPanel.OrNone() is { HasNews: true }, () => Lobby.announcementPanel),
        Daily("calendar", DailyRewardPref.KEY, () => Step > TutorialStep.UnlockDailyRewards && Goals.Of(EventType.DailyRewards) is not null, () => Lobby.dailyRewardsPopup),
        Daily("gifts for a new player", FirstOpenRockie.KEY, () => Step >= TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift(), () => Lobby.rookieLoginGiftsPopup),
        Daily("event", FirstOpenLiveOps.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.currentLiveOps),
        Daily("the event's shop", FirstOpenLiveOpsShop.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.LiveOpsShop),
        // A lesson that the player has left asks for nothing more: neither for the next one, nor for an offer.
        new("the lesson after one that was left", () => looksAgain, () =>
        {
            looksAgain = false;
            Lobby.CheckTutorialSoon();
        }),
    ];

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static TutorialStep Step => TutorialManager.Instance!.TutorialStep;
    static bool IsFar => GameDataManager.LoginData.dataStage.idStageCurrent >= ChapterId.Third;

    /// <summary>A visit or a day begins.</summary>
    public void CheckDailyShowPopup()
    {
        looksAgain = true;
        Lobby.CheckTutorialSoon();
    }

    /// <param name="key">The preference that holds 1 once it was shown today.</param>
    Agenda.Row Daily(string name, string key, Func<bool> isDue, Func<Panel?> popup) => new(name, () => Preferences.GetInt(key) == 0 && isDue() && popup().Alive(), () =>
    {
        Preferences.SetInt(key, 1);
        HasShown = true;
        popup()!.ComeUp();
    });
}
