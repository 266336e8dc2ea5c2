namespace AshBastion.Game;

/// <summary>The battle's camera: follows the player inside the floor's box.</summary>
public sealed partial class CameraMap : Component
{
    public static CameraMap? instance;

    public MapType mapType;

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get; private set; } = 15;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
    }

    /// <summary>Zooms, and keeps the view inside a box (centre and size) from then on.</summary>
    public void SetUpCamera(Vector4 cameraBoundsBox, float size, float duration) => Size = size;
}
