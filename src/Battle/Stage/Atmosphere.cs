namespace AshBastion.Game;

/// <summary>Firelight on the ground, dusk in the corners and drifting embers, wherever the camera goes.</summary>
public sealed class Atmosphere : Component
{
    SpriteRenderer light = null!;
    Camera camera = null!;

    public static void Make(SceneObject cameraObject)
    {
        var o = new SceneObject("Atmosphere", cameraObject);
        o.Add(new Atmosphere());
        o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/ember")],
            Rate = 12,
            Duration = 0,
            Radius = 17,
            Lifetime = new Vector2(3, 5),
            Speed = new Vector2(0.3f, 1.2f),
            Direction = new Vector2(50, 130),
            StartSize = new Vector2(0.4f, 1),
            Order = DrawLayer.Text + 5,
        });
    }

    public override void OnCreated()
    {
        camera = GetInParents<Camera>()!;
        light = Add<SpriteRenderer>();
        light.Sprite = ArtLibrary.Find("effects/vignette");
        light.Order = DrawLayer.Pickup - 1;
    }

    public override void LateFrameTick() => light.Size = camera.VisibleSize;
}
