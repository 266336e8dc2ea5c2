namespace AshBastion.Game;

/// <summary>Lies where an elite or a boss has fallen, and opens the roll. An arrow at the edge of the view points to it.</summary>
public sealed class SkillChest : Pickup
{
    /// <summary>Distance of the arrow from the edge, in canvas units.</summary>
    public float distance = 90;

    public SceneObject ground = null!, indicator = null!, bubble = null!, pointer = null!;

    public override void OnActivated()
    {
        base.OnActivated();
        if (SelectedMap.Stage?.stageType == MapType.kiln5)
        {
            Object.Tag = Tags.Pickup; // collected with everything else when a floor is cleared
        }
        ground.SetActive(true);
        AudioManager.Instance.PrepareMusic(SoundName.Lucky_Train_BGM);
    }

    public override void FrameTick()
    {
        base.FrameTick();
        if (Camera.Main.OrNone() is not { } camera)
        {
            return;
        }
        var at = camera.WorldToCanvas(Position2);
        var half = Canvas.WindowInWorld * Canvas.UnitsPerWorldUnit / 2;
        bool visible = Math.Abs(at.X) <= half.X && Math.Abs(at.Y) <= half.Y
            && !(GameController.instance.OrNone()?.pauseButton.OrNone()?.Element is { } pause && MakesWay.Covers(pause, pause.Size / 2, at, Vector2.Zero));
        indicator.SetActive(!visible);
        if (visible)
        {
            return;
        }
        // The head of the screen belongs to the clock and the counters.
        var place = camera.CanvasToWorld(new Vector2(
            Math.Clamp(at.X, distance - half.X, half.X - distance),
            Math.Clamp(at.Y, distance - half.Y, half.Y - 3.5f * distance)));
        indicator.Position2 = place;
        Beckon((Position2 - place).Unit());
    }

    /// <summary>The picture swells and the tip reaches for the chest: half a second there, half a second back.</summary>
    void Beckon(Vector2 way)
    {
        float beat = (1 - MathF.Cos((float)(Time.Now % 1) * MathF.Tau)) / 2;
        bubble.LocalScale = new Vector3(1 + 0.1f * beat);
        pointer.LocalPosition = new Vector3(way * (0.2f * beat), 0);
        pointer.Rotation = way.Angle();
    }

    public override void UsePickup(SceneObject pickupper)
    {
        if (GameController.instance.OrNone() is { endGame: false } game)
        {
            game.skillRollUI.Open();
        }
    }
}
