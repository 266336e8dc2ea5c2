using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// What shows itself once a day when the lobby is at rest, one after the other, in the order of <see cref="Steps"/>. It goes
/// on however a popup is closed, and also where one could not open. Offers come last.
/// </summary>
public sealed class DailyShowPopup : Component
{
    const float Aiming = 0.2f;   // seconds for which a mouse that was moved still means something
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
            new(AnnouncementPref.KEY, () => IsFar && Lobby.announcementPanel.OrNone() is { HasNews: true }, () => Lobby.announcementPanel!.ComeUp()),
            new(DailyRewardPref.KEY, () => Tutorial > TutorialStep.UnlockDailyRewards && Goals.Of(EventType.DailyRewards) is not null, () => Lobby.dailyRewardsPopup!.ComeUp()),
            new(FirstOpenRockie.KEY, () => Tutorial >= TutorialStep.UnlockRookieGift && MainGameUI.HasClaimableRookieGift(), () => Lobby.rookieLoginGiftsPopup!.ComeUp()),
            new(FirstOpenLiveOps.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true }, () => Lobby.currentLiveOps!.ComeUp()),
            new(FirstOpenLiveOpsShop.KEY, () => IsFar && Lobby.currentLiveOps.OrNone() is { expiry: true } && Lobby.LiveOpsShop.Alive(), () => Lobby.LiveOpsShop!.ComeUp()),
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
        while (true)
        {
            for (float free = 0; free < Rest; free = IsFree && !News.IsAnyDue ? free + Engine.Time.UnscaledDelta : 0)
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
        running = null;
        // Now offers may come.
        Lobby.OnCheckTutorial();
    }

    /// <summary>Opens what nobody has asked for as soon as it may come.</summary>
    public static void PutForward(Panel popup, Func<bool> isDue, Func<bool> mayCome)
    {
        const float Again = 0.3f;
        if (popup.Alive() && isDue())
        {
            if (mayCome())
            {
                popup.ComeUp();
            }
            else
            {
                Tweens.Call(Again, () => PutForward(popup, isDue, mayCome), Lobby.Object).SetUnscaled();
            }
        }
    }

    /// <summary>What comes by itself may come now: the player stands on the home screen, and <see cref="IsClear"/>.</summary>
    public static bool IsFree => IsClear && Lobby.bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Home && Lobby.mainGameUI.OrNone() is not ({ IsDrawerOpen: true } or { MainCampaignPanel.ActiveSelf: false } or { StageUI.Object.ActiveSelf: true });

    /// <summary>Nothing lies over the screen or is on its way, and the player is not about to press something.</summary>
    public static bool IsClear => !Lobby.AwaitsAnswer && !ShapeWatch.IsOnWayBack && !Header.Instance.checkLevelUpFx && Lobby.loadingScenePanel.OrNone() is not { Object.ActiveInHierarchy: true }
        && !Input.IsHeld && Input.PointerRests > Aiming
        && Panel.Opened.TrueForAll(static panel => !panel.Alive() || !panel.Object.ActiveInHierarchy || panel.canvasGroup.Alpha == 0 || panel == Lobby.modeSelectPanel);
}
