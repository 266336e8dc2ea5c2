namespace AshBastion.Game;

/// <summary>The battle's camera: follows the player, and shows nothing beyond the floor's box.</summary>
[RunOrder(Tick = 500)]
public sealed class CameraMap : Component
{
    const float LeanReach = 5.5f, LeanRate = 2.5f;  // how far a boss may draw the view off the player, and which share of it a second
    const float Above = 4.4f, Below = 4.6f;         // what the display covers at the top, and the stick at the foot
    const float Beyond = 3;                         // how far outside the floor's box the view may go for him
    const float BossSize = 4.8f;                    // half of it, while there is only his mark or his end

    public static CameraMap? instance { get; private set; }

    static CameraMap() => World.SceneEnded += () => instance = null;

    public MapType mapType;
    public Camera camera = null!;
    public SceneObject? player;
    public Vector3 startPosition;

    Vector2 followed, focus, lean;
    float zoom = 1, fromZoom = 1, toZoom = 1, zoomTime = 1, zoomSeconds = 1, attention;

    /// <summary>Centre and full size; none on open ground.</summary>
    Vector4? bounds;

    /// <summary>Where a boss is about to arrive.</summary>
    public Vector2? Expected { get; set; }

    /// <summary>Where the boss stands, arrives or falls in this frame, and half of what one sees of him. Two are seen as one.</summary>
    public (Vector2 Middle, Vector2 Half)? Boss { get; private set; }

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

    (Vector2, Vector2)? FindBoss()
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var ai in AIController.aiComponents)
        {
            if (ai.enemyType == EnemyType.Boss && ai.animator?.figure is { Sprite: { } sprite } figure)
            {
                var half = sprite.WorldSize / 2 * Math.Abs(figure.Object.WorldScale.X);
                (low, high) = (Vector2.Min(low, figure.Object.Position2 - half), Vector2.Max(high, figure.Object.Position2 + half));
            }
        }
        if (low.X < high.X)
        {
            return ((low + high) / 2, (high - low) / 2);
        }
        return (BossDeath.Instance.OrNone()?.Place ?? Expected) is { } place ? (place, new Vector2(BossSize)) : null;
    }

    /// <summary>The shortest way that brings all of the boss into sight, between the display and the stick.</summary>
    Vector2 LeanTo(Vector2 from)
    {
        if (Boss is not { } boss)
        {
            return Vector2.Zero;
        }
        var away = boss.Middle - from;
        var half = new Vector2(camera.VisibleSize.X, camera.ViewSize.Y) / 2;
        return new Vector2(
            Least(away.X + boss.Half.X - half.X, away.X - boss.Half.X + half.X),
            Least(away.Y + boss.Half.Y - half.Y + Above, away.Y - boss.Half.Y + half.Y - Below));

        static float Least(float low, float high) =>
            Math.Clamp(low > high ? (low + high) / 2 : Math.Clamp(0, low, high), -LeanReach, LeanReach);
    }

    void Follow(float share)
    {
        if (player.OrNone() is not { } target)
        {
            return;
        }
        var to = target.Position2 + target.DrawOffset;
        var half = camera.ViewSize / 2;
        Boss = FindBoss();
        lean += (LeanTo(to) - lean) * (share >= 1 ? 1 : 1 - MathF.Exp(-LeanRate * Time.Delta));
        to += lean;
        if (mapType == MapType.vertical)
        {
            to.X = 0; // the lane is as wide as the view
        }
        if (bounds is { } box)
        {
            // A boss at the floor's edge would be cut off, or stand under the stick, did the view not go on a little there.
            var more = Vector2.Clamp(lean, new Vector2(-Beyond), new Vector2(Beyond)) / 2;
            to.X = Inside(to.X, box.X + more.X, box.Z / 2 + Math.Abs(more.X) - half.X);
            to.Y = Inside(to.Y, box.Y + more.Y, box.W / 2 + Math.Abs(more.Y) - half.Y);
        }
        followed += (to - followed) * share;
        Position2 = Vector2.Lerp(followed, focus, Math.Clamp((zoom - 1) * attention, 0, 1));

        static float Inside(float at, float centre, float room) => room <= 0 ? centre : Math.Clamp(at, centre - room, centre + room);
    }
}
