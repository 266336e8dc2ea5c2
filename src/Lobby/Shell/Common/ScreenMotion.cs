namespace AshBastion.Game;

/// <summary>How the lobby's screens come.</summary>
public static class ScreenMotion
{
    const float Time = 0.18f, Way = 160;

    /// <param name="from">1 comes from the right, -1 from the left, 0 stays.</param>
    public static void SlideIn(Panel panel, int from)
    {
        var o = panel.Object;
        if (from == 0 || !o.ActiveInHierarchy)
        {
            return;
        }
        if (!Canvas.IsWide && o.Children is [var ground, ..] && ground.Get<Element>() is { Size: { X: >= Canvas.Width, Y: >= Canvas.Height } })
        {
            ground.GetOrAdd<StaysBehind>();
        }
        o.LocalPosition = new Vector3(from * Way, 0, 0);
        Tweens.MoveLocal(o, Vector3.Zero, Time).SetEase(Ease.OutCubic).SetUnscaled();
    }
}

/// <summary>The ground of a screen that slides in. It does not slide: beside it there is nothing to be seen.</summary>
public sealed class StaysBehind : Component
{
    float home;

    public override void OnCreated() => home = Object.LocalPosition.X;

    public override void LateFrameTick() => Object.LocalPosition = Object.LocalPosition with { X = home - Object.Parent!.LocalPosition.X };
}

/// <summary>A screen that leaves nothing of the lobby to be seen.</summary>
public interface IFullScreen;

/// <summary>What lies behind a full screen is not drawn: it would double the cost of every frame. Nor can it be pressed past the screen's blocks.</summary>
public sealed class BehindFullScreens : Component
{
    public CanvasGroup group = null!;

    public override void LateFrameTick()
    {
        bool isHidden = false;
        foreach (var panel in Panel.Opened)
        {
            isHidden |= panel is IFullScreen && panel.Alive() && panel.active;
        }
        group.Alpha = isHidden ? 0 : 1;
        group.BlocksInput = !isHidden;
    }
}

/// <summary>The cancel key leads from the other tabs, and from the daily challenge, back to the next battle.</summary>
public sealed class BackToBattle : Component, ICancel
{
    public bool OnCancel()
    {
        if (TitleScreenController.instance.OrNone() is not { } lobby || lobby.bottomTabGroup.OrNone() is not { } tabs)
        {
            return false;
        }
        if (lobby.uiTutorial.OrNone() is { Object.ActiveInHierarchy: true } hint)
        {
            return hint.OnCancel();     // through its hole a tab was chosen
        }
        if (tabs.GetCunrrentIndexTab() == BottomTabGroup.Home)
        {
            bool isChallenge = lobby.mainGameUI.OrNone()?.DailyChallengePanel.OrNone() is { Object.ActiveInHierarchy: true };
            if (isChallenge)
            {
                lobby.mainGameUI!.OnShowMainCampaign();
            }
            return isChallenge;
        }
        tabs.SelectBottom(BottomTabGroup.Home, 1f);
        return true;
    }
}
