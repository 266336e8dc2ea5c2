using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// The lobby is built for a tall or for a wide window. Pulled over the border between the two, it is built anew, once the hand has
/// come to rest, and the player is back where he was: the switch for the full screen stands on a popup, too.
/// </summary>
public sealed class ShapeWatch : Component
{
    const float Rest = 0.3f;        // seconds
    const float Answer = 1;         // what an answer has brought is there by then
    const float Loading = 2;        // some screens ask the server before they open; one whose offer has ended stays away

    static Func<TitleScreenController, IEnumerator>? wayBack;

    static ShapeWatch() => World.WasReset += () => wayBack = null;

    /// <summary>The player's screen is still to be opened again: until then the lobby shows nothing of its own.</summary>
    public static bool IsOnWayBack => wayBack is not null;

    readonly bool isWide = Canvas.IsWide;
    Vector2 window;
    float quiet;
    bool isLeaving;     // the new lobby takes a moment to load
    Routine? opening;
    Cover? curtain;     // over a lobby that was built for the other shape

    public override void FrameTick()
    {
        if (Canvas.IsWide != isWide || curtain is not null)
        {
            (curtain ??= Canvas.Make("Curtain", ScreenOrder.Loading - 1).Cover(0x1d1040, 1)).Hidden(Canvas.IsWide == isWide);
        }
        var lobby = TitleScreenController.instance.OrNone();
        if (isLeaving || lobby is null || !lobby._isDoneLoadData || lobby.loadingScenePanel.OrNone() is { Object.ActiveInHierarchy: true })
        {
            return;     // also while that picture still comes: a battle is on its way then
        }
        if (wayBack is { } back)
        {
            opening ??= StartRoutine(back(lobby));
            return;
        }
        quiet = lobby.AwaitsAnswer ? -Answer : quiet + Time.UnscaledDelta;
        if (Canvas.IsWide == isWide || window != Canvas.WindowInWorld)
        {
            quiet = Math.Min(quiet, 0);
        }
        window = Canvas.WindowInWorld;
        if (quiet > Rest)
        {
            isLeaving = true;
            wayBack = WayTo(lobby);
            lobby.BuildAnew();
        }
    }

    public override void OnDestroyed()
    {
        if (!isLeaving)
        {
            wayBack = null;     // he went on before his screen had opened
        }
    }

    /// <summary>Those that have no row of <see cref="Features"/>, and open without being told anything.</summary>
    static Panel?[] Popups(TitleScreenController lobby) =>
        [lobby.settingPopup, lobby.mainQuestPopup, lobby.inboxPanel, Header.Instance.energyPanel, lobby.currentLiveOps, lobby.serverLaunchChallengePopup];

    static Func<TitleScreenController, IEnumerator> WayTo(TitleScreenController left)
    {
        int tab = left.bottomTabGroup.GetCunrrentIndexTab();
        var features = left.mainGameUI!.features.All;
        int feature = Panel.Opened.Where(static open => open.Alive() && open.active && open is not (ShopPanel or EquipmentPanel or TrialsPanel or TalentPanel))
            .Select(open => open is ValuePackPopup pack ? features.IndexOf(pack.Feature) : features.FindIndex(f => ReferenceEquals(f.Screen, open))).LastOrDefault(static index => index >= 0, -1);
        var popups = WaysToPopups(left);
        return GoBack;

        IEnumerator GoBack(TitleScreenController lobby)
        {
            try
            {
                lobby.bottomTabGroup.SelectBottom(tab, 1f);
                if (feature >= 0)
                {
                    var opened = lobby.mainGameUI!.features.All[feature];
                    opened.Go();
                    for (float waited = 0; opened.Screen is Panel { active: false } && (Transaction.IsRunning || waited < Loading); waited += Time.UnscaledDelta)
                    {
                        yield return null;
                    }
                }
                foreach (var open in popups)
                {
                    open(lobby);
                    while (Transaction.IsRunning)
                    {
                        yield return null;      // what lies over it opens after it
                    }
                }
            }
            finally
            {
                wayBack = null;
            }
        }
    }

    /// <summary>Each opens in the next lobby what lies over the screen in this one.</summary>
    static List<Action<TitleScreenController>> WaysToPopups(TitleScreenController left)
    {
        List<Action<TitleScreenController>> ways = [];
        if (Array.FindIndex(Popups(left), MainGameUI.IsOpen) is >= 0 and var popup)
        {
            ways.Add(lobby => Popups(lobby)[popup]!.Show());
        }
        if (Focus.IsShown && left.settingPopup.OrNone() is { Object.ActiveInHierarchy: true } settings && ReferenceEquals(Focus.Current, settings.fullScreen))
        {
            ways.Add(static lobby => Focus.Show(lobby.settingPopup!.fullScreen));       // the same press leads back
        }
        if (left.equipmentLevelUpPopup.OrNone() is { Object.ActiveInHierarchy: true, _equipmentItem.Data.dataId: var item })
        {
            ways.Add(lobby => lobby.equipmentPanel.OrNone()?.CellOf(item)?.OnShowPopup());
        }
        if (MainGameUI.IsOpen(left.chestRewardPanel))
        {
            ways.Add(static lobby => lobby.mainGameUI!.ShowChestUI());
        }
        if (left.talentPanel.OrNone() is { Chosen: >= 0 and var talent })
        {
            ways.Add(lobby => lobby.talentPanel!.Choose(talent));
        }
        if (left.trialsInfoPopup.OrNone() is { Object.ActiveInHierarchy: true } trial)
        {
            ways.Add(lobby => lobby.trialsInfoPopup!.GoOn(trial));
        }
        if (left.shopOpenPackPanel.OrNone() is { Object.ActiveInHierarchy: true } crate)
        {
            ways.Add(lobby => lobby.shopOpenPackPanel!.GoOn(crate));
        }
        if (left.shopPackReceivedPanel.OrNone() is { Object.ActiveInHierarchy: true } received)
        {
            ways.Add(lobby => lobby.shopPackReceivedPanel!.GoOn(received));
        }
        left.mergeSuccessPanel.OrNone()?.Hide();        // as they close they show what a merge gives back
        left.mergeAllSuccessPanel.OrNone()?.Hide();
        if (left.showRewardItemsPanel.OrNone() is { Object.ActiveInHierarchy: true } rewards)
        {
            ways.Add(lobby => lobby.showRewardItemsPanel!.GoOn(rewards));
        }
        return ways;
    }
}
