/*
 * Keeps one floor of a main stage standing at a time. OnCreated sets the count to one before the
 * starting floor; InitNextFloor then counts up, destroys the old map, has InitMapStage build the
 * next and passes its size, walls and camera box on to player, crowd and camera. SelectedMap.Stage
 * must be set before this component is created.
 */
namespace AshBastion.Game;

/// <summary>Runs the floors of a main stage. The other battle scene has none.</summary>
[RunOrder(Created = -90)]
public sealed class MapBeginConfigure : Component
{
    public static MapBeginConfigure? Instance { get; private set; }

    /// <summary>
    /// Subscribed once for the type, so new scenes add no further handlers.
    /// </summary>
    static MapBeginConfigure() => World.SceneEnded += () => Instance = null;

    public Gate? gate;
    public TileMap? obstacleTile;
    public float width = 10, height = 10;
    public SceneObject mapHolder = null!;

    /// <summary>Walls around the floor, for those who find their own way.</summary>
    public NavObstacle boundTop = null!, boundLeft = null!, boundRight = null!, boundBottom = null!;
    public int currentFloor = -1;
    public MapDesign? currentMap;

    public Vector2 LimitTopRight => new(width / 2, height / 2);

    /// <summary>One unit higher than the floor's edge: nobody walks with his feet off the ground.</summary>
    public Vector2 LimitBottomLeft => new(-width / 2, -height / 2 + 1);
    public float GetBiggerEdge => Math.Max(width, height);

    public override void OnCreated()
    {
        Instance = this;
        var stage = SelectedMap.Stage!;
        stage.stageType = MapType.kiln5;
        var rows = stage.listDataSpawn;
        // One too low on purpose, as InitNextFloor counts up before it builds: a start on floor 3
        // stores 2.
        currentFloor = HordeSpawner.FloorOf(rows, HordeSpawner.RowAt(rows, GameTimer.StartTime)) - 1;
    }

    public override void OnStarted() => GameController.instance.OrNone()?.stageProgress.OrNone()?.Init(SelectedMap.Stage!);

    public override void OnDestroyed() => Crowd.Walls = null;

    public MapDesign? InitMapStage(int indexFloor)
    {
        int stage = SelectedMap.Stage!.stageID;
        if (MapDesign.Make(stage, indexFloor, mapHolder) is not { } floor)
        {
            Log.Error($"Not found map{stage}-{indexFloor}");
            return null;
        }
        // Make leaves the root inactive while it attaches the parts, so the floor wakes up whole.
        floor.Object.SetActive(true);
        floor.Object.Position = Vector3.Zero;
        return floor;
    }

    public void InitNextFloor()
    {
        currentFloor++;
        BossDeath.Instance.OrNone()?.End();
        currentMap.OrNone()?.Object.DestroyNow();
        currentMap = null;
        gate = null;
        if (InitMapStage(currentFloor) is not { } floor)
        {
            // The count has already gone up here, and gate and currentMap stay null.
            return;
        }
        (width, height) = (floor.width, floor.height);
        Crowd.Walls = obstacleTile = floor.obstacleTile;
        if (AIController.SharedInstance.OrNone()?.Player.OrNone() is { } player)
        {
            // Both limits are worked out from width and height, so those must be set first: 16 by
            // 20 gives (-8, -9) to (8, 10).
            player.limitBottomLeftRange = LimitBottomLeft;
            player.limitTopRightRange = LimitTopRight;
            player.Object.Position2 = floor.spawnPlayerPoint.Position2;
            player.EnableMove();
        }
        currentMap = floor;
        CameraMap.instance.OrNone()?.SetUpCamera(floor.cameraBoundsBox, floor.cameraSize, 0);
        gate = floor.gate;
        UpdateBoundaryObstacle(floor);
    }

    public void UpdateBoundaryObstacle(MapDesign map)
    {
        int w = map.width, h = map.height;
        // With h = 20 the top wall covers y 11 to 12, a unit beyond the edge, but the bottom one
        // starts right at -10. The sides begin 0.3 outside. The extra 2 in length closes the
        // corners.
        Place(boundTop, 0, h / 2f + 1.5f, w + 2, 1);
        Place(boundBottom, 0, -h / 2f - 0.5f, w + 2, 1);
        Place(boundLeft, -w / 2f - 0.8f, 0, 1, h + 2);
        Place(boundRight, w / 2f + 0.8f, 0, 1, h + 2);

        static void Place(NavObstacle wall, float x, float y, float width, float height)
        {
            wall.Object.Position = new Vector3(x, y, 0);
            wall.Size = new Vector2(width, height);
        }
    }
}
