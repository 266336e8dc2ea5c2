namespace AshBastion.Game;

/// <summary>Darkness with a clear circle around the player.</summary>
public sealed partial class EvernightPanel : Panel
{
    const float SquareMapScale = 10, LampScale = 1.3f;
    const int LampKey = 6; // the talent that lets the player see further

    /// <summary>The clear circle; its scale is the radius that was asked for.</summary>
    public SceneObject unmask = null!;
    public PlayerController? player;

    public void SetRadius(float radius)
    {
        float scale = SelectedMap.Stage?.stageType == MapType.square ? SquareMapScale : radius;
        if (GameDataManager.LoginData.evolve.keyEvolve.Contains(LampKey))
        {
            scale *= LampScale;
        }
        unmask.LocalScale = new Vector3(scale);
        Show();
    }

    public override void OnActivated() => player ??= AIController.SharedInstance.OrNone()?.Player;

    /// <summary>After the camera has moved.</summary>
    public override void LateFrameTick()
    {
        if (player.OrNone() is { } who && Camera.Main is { } camera)
        {
            unmask.LocalPosition = new Vector3(camera.WorldToCanvas(who.Position2), 0);
        }
    }
}

public sealed partial class EvernightPanel : ILayout
{
    /// <summary>Canvas units of the clear circle's radius at scale 1.</summary>
    const float Unit = 62;

    void ILayout.Build()
    {
        // The picture has its clear circle in the middle, 300 of 1024 wide; four plates carry the darkness on.
        const float Picture = Unit * 1024 / 300, Far = 4000;
        var circle = this.Group(Canvas.Width / 2, Canvas.Height / 2, 0, 0, "Unmask");
        circle.Image("ui/battle/darkness-edge", 0, 0, Picture, Picture);
        float side = (Picture + Far) / 2 - 1;
        circle.Plate(-side, 0, Far, Picture + 2 * Far, 0x150c26, 0.992f);
        circle.Plate(side, 0, Far, Picture + 2 * Far, 0x150c26, 0.992f);
        circle.Plate(0, -side, Picture - 2, Far, 0x150c26, 0.992f);
        circle.Plate(0, side, Picture - 2, Far, 0x150c26, 0.992f);
        unmask = circle.Object;
    }
}
