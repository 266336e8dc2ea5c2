namespace AshBastion.Game;

public sealed class ShortShake2D : Component
{
    public float positionStrength = 0.12f;      // world units
    public float rotationStrength = 0.2f;       // degrees

    public void Shake() => CameraShaker.Instance.ShortShake2D(positionStrength, rotationStrength, 25, 5);
}

/// <summary>Lets anybody move the battle's camera nearer.</summary>
public sealed class CameraZoom : Component
{
    public static readonly string CameraZoomEvent = "Camera.ZoomEvent";

    Camera? _camera;

    public override void OnCreated()
    {
        _camera = Get<Camera>();
        this.AddObserver(ZoomToValue, CameraZoomEvent);
    }

    public override void OnDestroyed() => this.RemoveObserver(ZoomToValue, CameraZoomEvent);

    /// <param name="args">By how many units half the view's height shrinks.</param>
    public void ZoomToValue(object? sender, object? args)
    {
        if (_camera is { } camera && args is float nearer)
        {
            Tweens.Value(Object, camera.Size, camera.Size - nearer, 0.5f, size => camera.Size = size);
        }
    }
}
