namespace AshBastion.Game;

/// <summary>The battle's camera: follows the player, and shows nothing beyond the floor's box.</summary>
[RunOrder(Tick = 500)]
public sealed class CameraMap : Component
{
    public static CameraMap? instance;

    static CameraMap() => World.SceneEnded += () => instance = null;

    public MapType mapType;
    public Camera camera = null!;
    public SceneObject? player;
    public Vector3 startPosition;

    Vector2 followed, focus;
    float zoom = 1, fromZoom = 1, toZoom = 1, zoomTime = 1, zoomSeconds = 1, attention;

    /// <summary>Centre and full size; none on open ground.</summary>
    Vector4? bounds;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
        startPosition = Position;
        followed = Position2;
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
            camera.Size = size / zoom;
            bounds = cameraBoundsBox;
            Follow(1);
            return;
        }
        Tweens.Value(Object, camera.Size, size, duration, value => camera.Size = value).OnComplete(() => bounds = cameraBoundsBox);
    }

    /// <summary>
    /// Goes nearer to a place for a great moment, or, with 1, back home. In real seconds, because time may run slowly then.
    /// A player who wants no shaking gets none of this either.
    /// </summary>
    /// <param name="share">How much of the way to the place; the rest keeps to the player and the floor.</param>
    public void Approach(Vector2 place, float nearness, float seconds, float share = 0.5f)
    {
        if (nearness > 1)
        {
            (focus, attention) = (place, share / (nearness - 1));
        }
        (fromZoom, toZoom, zoomTime, zoomSeconds) = (zoom, CameraShaker.IsOn ? nearness : 1, 0, seconds);
    }

    public override void LateFrameTick()
    {
        if (zoomTime < zoomSeconds && !PauseController.isPaused)
        {
            zoomTime += Time.UnscaledDelta;
            float next = MathHelper.Lerp(fromZoom, toZoom, Ease.OutCubic.At(Math.Min(1, zoomTime / zoomSeconds)));
            camera.Size *= zoom / next;
            zoom = next;
        }
        Follow(1 - MathF.Exp(-14 * Time.Delta));
    }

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
        followed += (to - followed) * share;
        Position2 = Vector2.Lerp(followed, focus, Math.Clamp((zoom - 1) * attention, 0, 1));

        static float Inside(float at, float centre, float room) => room <= 0 ? centre : Math.Clamp(at, centre - room, centre + room);
    }
}
