namespace AshBastion.Game;

/// <summary>Runs the floors of a main stage. The other battle scene has none.</summary>
[RunOrder(Created = -90)]
public sealed partial class MapBeginConfigure : Component
{
    public static MapBeginConfigure? Instance;

    public Gate? gate;
    public TileMap? obstacleTile;
    public float width = 10, height = 10;
    public int currentFloor = -1;

    public Vector2 LimitTopRight => new(width / 2, height / 2);
    public Vector2 LimitBottomLeft => new(-width / 2, -height / 2 + 1);
    public float GetBiggerEdge => Math.Max(width, height);

    public override void OnCreated() => Instance = this;

    public void InitNextFloor()
    {
    }
}

/// <summary>The way out of a floor.</summary>
public sealed partial class Gate : Component
{
    /// <summary>Where the player walks to when he enters.</summary>
    public SceneObject? moveTarget;
    public bool isOpened, playerIsEntering;

    public void Open()
    {
    }

    public void Close()
    {
    }
}
