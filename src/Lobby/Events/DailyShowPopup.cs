using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// What shows itself once a day when the lobby is at rest, one after the other, in the order of <see cref="Steps"/>. It goes
/// on however a popup is closed, and also where one could not open. Offers come after it.
/// </summary>
public sealed class DailyShowPopup : Component
{
    const float Rest = 0.4f;     // seconds without any popup, so that one that leads to the next is not cut in two

    /// <param name="Key">The preference that holds 1 once it was shown today.</param>
    public sealed record Step(string Key, Func<bool> IsDue, Action Open);

    public List<Step> Steps { get; } = [];

    Routine? running;

    /// <summary>One of them has come in this lobby.</summary>
    public bool HasShown { get; private set; }

    /// <summary>Something is still to come: nothing else may put itself forward.</summary>
    public bool IsRunning => running is { IsRunning: true };

    static TitleScreenController Lobby => TitleScreenController.instance!;
    static TutorialStep Tutorial => TutorialManager.Instance!.TutorialStep;
    static bool IsFar => GameDataManager.LoginData.dataStage.idStageCurrent >= ChapterId.Third;

    public override void OnCreated()
    {
        Steps.AddRange(
        [
            new(AnnouncementPref.KEY, () => IsFar && Lobby.announcementPanel.OrNone() is { IsNew: true }, () => Lobby.announcementPanel!.Show()),
            new(DailyRewardPref.KEY, () => Tutorial > TutorialStep.UnlockDailyRewards && Goals.Of(EventType.DailyRewards) is not null, () => Lobby.dailyRewardsPopup!.Show()),
            new(FirstOpenRockie.KEY, () => Tutorial >= TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift(), () => Lobby.rookieLoginGiftsPopup!.Show()),
            new(FirstOpenLiveOps.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.currentLiveOps!.Show()),
            new(FirstOpenLiveOpsShop.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true } && Lobby.LiveOpsShop.Alive(), () => Lobby.LiveOpsShop!.Show()),
        ]);
    }

    public void CheckDailyShowPopup()
    {
        if (!IsRunning)
        {
            running = StartRoutine(Run());
        }
    }

    Step? Next() => Steps.Find(static step => Preferences.GetInt(step.Key) == 0 && step.IsDue());

    IEnumerator Run()
    {
        do
        {
            for (float free = 0; free < Rest; free = IsFree ? free + Engine.Time.UnscaledDelta : 0)
            {
                yield return null;
            }
            if (Next() is not { } step)
            {
                break;
            }
            Preferences.SetInt(step.Key, 1);
            HasShown = true;
            step.Open();
        }
        while (true);
        running = null;
        // Now offers may come.
        Lobby.mainGameUI!.ShowIAPAndEvent();
    }

    /// <summary>The player stands on the home screen, and nothing lies over it or is on its way.</summary>
    public static bool IsFree => !Transaction.IsRunning && Lobby.loadingScenePanel.OrNone() is not { Object.ActiveInHierarchy: true }
        && Lobby.bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Home && Lobby.mainGameUI.OrNone() is not { IsDrawerOpen: true }
        && Panel.Opened.TrueForAll(static panel => !panel.Alive() || !panel.interactable || !panel.Object.ActiveInHierarchy || panel == Lobby.modeSelectPanel);
}
