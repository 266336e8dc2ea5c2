namespace AshBastion.Game;

/// <summary>
/// The lobby is built for a tall or for a wide window. Pulled over the border between the two, it is built anew, once the hand has
/// come to rest, and the player is back on his tab.
/// </summary>
public sealed class ShapeWatch : Component
{
    const float Rest = 0.3f;

    static int? tabBefore;

    static ShapeWatch() => World.WasReset += () => tabBefore = null;

    readonly bool isWide = Canvas.IsWide;
    Vector2 window;
    float quiet;

    public override void FrameTick()
    {
        var lobby = TitleScreenController.instance.OrNone();
        if (lobby is null || !lobby._isDoneLoadData || lobby.loadingScenePanel.OrNone() is { active: true })
        {
            return;
        }
        if (tabBefore is { } tab)
        {
            tabBefore = null;
            lobby.bottomTabGroup.SelectBottom(tab, 1f);
        }
        quiet = Canvas.IsWide == isWide || window != Canvas.WindowInWorld ? 0 : quiet + Time.UnscaledDelta;
        window = Canvas.WindowInWorld;
        if (quiet > Rest)
        {
            quiet = 0;
            tabBefore = lobby.bottomTabGroup.GetCunrrentIndexTab();
            Scenes.Load(SceneNames.Lobby);
        }
    }
}
