namespace AshBastion.Game;

/// <summary>The battle's camera: follows the player, and shows nothing beyond the floor's box.</summary>
[RunOrder(Tick = 500)]
public sealed class CameraMap : Component
{
    public static CameraMap? instance;

    public MapType mapType;
    public Camera camera = null!;
    public SceneObject? player;
    public Vector3 startPosition;

    /// <summary>Centre and full size; none on open ground.</summary>
    Vector4? bounds;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
        startPosition = Position;
        if (SelectedMap.Stage is { listDataSpawn: [{ cameraZoom: > 0 } first, ..] })
        {
            camera.Size = first.cameraZoom;
        }
    }

    /// <summary>Zooms, and keeps the view inside a box (centre x and y, width, height) from then on.</summary>
    public void SetUpCamera(Vector4 cameraBoundsBox, float size, float duration)
    {
        if (duration <= 0)
        {
            camera.Size = size;
            bounds = cameraBoundsBox;
            Follow(1);
            return;
        }
        Tweens.Value(Object, camera.Size, size, duration, value => camera.Size = value).OnComplete(() => bounds = cameraBoundsBox);
    }

    public override void LateFrameTick() => Follow(1 - MathF.Exp(-14 * Time.Delta));

    void Follow(float share)
    {
        if (player.OrNone() is not { } target)
        {
            return;
        }
        var to = target.Position2 + target.DrawOffset;
        var half = camera.ViewSize / 2;
        if (mapType == MapType.vertical)
        {
            to.X = 0; // the lane is as wide as the view
        }
        if (bounds is { } box)
        {
            to.X = Inside(to.X, box.X, box.Z / 2 - half.X);
            to.Y = Inside(to.Y, box.Y, box.W / 2 - half.Y);
        }
        Position2 += (to - Position2) * share;

        static float Inside(float at, float centre, float room) => room <= 0 ? centre : Math.Clamp(at, centre - room, centre + room);
    }
}
