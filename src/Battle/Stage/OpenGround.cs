namespace AshBastion.Game;

/// <summary>
/// What the maps without floors look like: ground as far as any window shows, things lying and standing on it, and, where
/// the map has edges, the wall and the dusk behind it. A place looks the same whenever somebody comes back to it.
/// </summary>
[RunOrder(Tick = 60)]
public sealed class OpenGround : Component
{
    const float Cell = 6;          // one thing at most in each
    const float Around = 20;       // what stands is there this far from the player, whatever the window shows
    const float FreeAtStart = 6;   // units around the place where the battle begins
    const float Margin = 4;        // the largest picture reaches this far out of its cell
    const float LaneEdge = 8, EdgeWidth = 80 / Sprite.UnitsPerWorld;

    sealed class Thing
    {
        public required SceneObject Object;
        public required SpriteRenderer Picture, Shadow;
        public required NavObstacle Body;
    }

    readonly Dictionary<(int X, int Y), Thing?> cells = [];
    readonly List<(int X, int Y)> gone = [];
    readonly Stack<Thing> free = [];
    SpriteRenderer? far, road;
    SpriteRenderer[] beside = [], walls = [];
    readonly List<string> decals = [];
    readonly List<FloorProp> props = [];
    MapType type;
    SceneObject player = null!;
    Vector4 seen;

    /// <summary>Builds it for the stage; the ground beneath is the scroller's.</summary>
    public static void Make(SceneObject parent, SceneObject player, Sprite? tile)
    {
        var wall = ArtLibrary.Find("world/common/edge-side");
        var stage = SelectedMap.Stage!;
        int chapter = ChapterId.First + Math.Max(0, stage.mapTile - 1430000);
        string folder = FloorMap.FolderOf(chapter);
        bool isFlooded = FloorMap.GroundOf(chapter) == FloorMap.Ground.Water;
        var o = new SceneObject("Open ground", parent);
        var ground = new OpenGround { type = stage.stageType, player = player };
        ground.decals.AddRange(ArtLibrary.Paths.Where(p => p.StartsWith(folder + "decal-", StringComparison.Ordinal)).Order());
        if (!isFlooded)
        {
            ground.decals.AddRange(["world/common/decal-bones", "world/common/decal-tuft"]);
        }
        ground.props.AddRange(FloorMap.PropsFor(chapter).Where(prop => (!isFlooded || !prop.Picture.Contains("common")) && prop.Size.X <= 2 && prop.Size.Y == 1));
        switch (stage.stageType)
        {
            case MapType.square:
                SquareFloor(o, chapter);
                break;
            case MapType.vertical:
                if (FloorMap.GroundOf(chapter) == FloorMap.Ground.Road)
                {
                    ground.road = Lay(o, ArtLibrary.Find("world/common/decal-road"), DrawLayer.Ground + 1);
                }
                ground.beside = [Lay(o, tile, DrawLayer.Ground), Lay(o, tile, DrawLayer.Ground)];
                ground.walls = [Lay(o, wall, DrawLayer.Decal + 2), Lay(o, wall, DrawLayer.Decal + 2)];
                ground.walls[1].FlipX = true;
                foreach (var side in ground.beside)
                {
                    side.Color = Outside.TintOf(chapter - ChapterId.First);
                }
                Outside.BesideLane(o, chapter - ChapterId.First, 2 * LaneEdge);
                break;
            default:
                ground.far = Lay(o, tile, DrawLayer.Ground);
                break;
        }
        o.Add(ground);
    }

    static SpriteRenderer Lay(SceneObject parent, Sprite? picture, int order) =>
        new SceneObject("Ground", parent).Add(new SpriteRenderer { Sprite = picture, Order = order, Mode = SpriteMode.Tiled });

    /// <summary>A floor without walls, as large as the player's limits.</summary>
    static void SquareFloor(SceneObject parent, int chapter)
    {
        const int Width = 32, Height = 34;
        const float Middle = -2;
        var map = FloorMap.Parse(chapter, string.Join('\n', Enumerable.Repeat(new string('.', Width), Height)));
        FloorArt.Build(new SceneObject("Art", parent) { LocalPosition = new Vector3(0, Middle - MapDesign.FeetBelow, 0) }, map, chapter);
        CameraMap.instance.OrNone()?.SetUpCamera(new Vector4(0, Middle + 2.5f - MapDesign.FeetBelow, Width + 1.5f + 2 * FloorArt.Room, Height + 8), 15, 0);
    }

    // ---- things ----

    public override void FrameTick()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }
        var middle = camera.Position2;
        var half = Vector2.Max(camera.VisibleSize / 2 + new Vector2(Margin), new Vector2(Around));
        var view = new Vector4(MathF.Floor((middle.X - half.X) / Cell), MathF.Floor((middle.Y - half.Y) / Cell),
            MathF.Floor((middle.X + half.X) / Cell), MathF.Floor((middle.Y + half.Y) / Cell));
        if (view == seen)
        {
            return;
        }
        seen = view;
        foreach (var (cell, thing) in cells)
        {
            if (cell.X < view.X || cell.X > view.Z || cell.Y < view.Y || cell.Y > view.W)
            {
                gone.Add(cell);
                if (thing is not null)
                {
                    thing.Object.SetActive(false);
                    free.Push(thing);
                }
            }
        }
        foreach (var cell in gone)
        {
            cells.Remove(cell);
        }
        gone.Clear();
        for (int y = (int)view.Y; y <= view.W; y++)
        {
            for (int x = (int)view.X; x <= view.Z; x++)
            {
                if (!cells.ContainsKey((x, y)))
                {
                    cells[(x, y)] = Fill(x, y);
                }
            }
        }
    }

    Thing? Fill(int x, int y)
    {
        uint dice = Hash(x, y);
        uint Roll(uint sides)
        {
            uint value = dice % sides;
            dice = dice / sides * 2654435761u ^ dice >> 15;
            return value;
        }
        var at = new Vector2((x + 0.25f + Roll(16) / 32f) * Cell, (y + 0.25f + Roll(16) / 32f) * Cell);
        if (type == MapType.square || type == MapType.vertical && Math.Abs(at.X) > LaneEdge)
        {
            return null; // the floor brings its own, and so does what lies behind the wall
        }
        uint what = Roll(100);
        bool stands = what < 14 && type == MapType.open && at.Length() > FreeAtStart;
        if (!stands && what > 65)
        {
            return null;
        }
        var thing = free.Count > 0 ? free.Pop() : MakeThing();
        var prop = props[(int)Roll((uint)props.Count)];
        thing.Picture.Sprite = ArtLibrary.Find(stands ? prop.Picture : decals[(int)Roll((uint)decals.Count)]);
        (thing.Picture.Order, thing.Picture.Standing) = stands ? (DrawLayer.Figure, true) : (DrawLayer.Decal, false);
        thing.Picture.FlipX = Roll(2) == 0;
        thing.Shadow.Object.SetActive(stands);
        thing.Shadow.Size = new Vector2(prop.Size.X * 1.12f + 0.3f, 0.5f + prop.Size.X * 0.16f);
        thing.Body.Enabled = stands;
        thing.Body.Size = new Vector2(prop.IsThin ? 0.7f : 0.8f * prop.Size.X);
        thing.Object.Position2 = at;
        thing.Object.SetActive(true);
        return thing;
    }

    Thing MakeThing()
    {
        var o = new SceneObject("Thing", Object, active: false);
        var foot = new SceneObject("Foot", o) { LocalPosition = new Vector3(0, -MapDesign.FeetBelow, 0) };
        return new Thing
        {
            Object = o,
            Picture = foot.Add(new SpriteRenderer()),
            Shadow = new SceneObject("Shadow", foot) { LocalPosition = new Vector3(0, 0.12f, 0) }.Add(new SpriteRenderer("effects/shadow", DrawLayer.Shadow)),
            Body = o.Add(new NavObstacle { IsRound = true }),
        };
    }

    uint Hash(int x, int y)
    {
        uint h = (uint)(x * 73856093 ^ y * 19349663 ^ (int)type * 83492791) + 0x9e3779b9u;
        h = (h ^ h >> 16) * 0x7feb352du;
        h = (h ^ h >> 15) * 0x846ca68bu;
        return h ^ h >> 16;
    }

    /// <summary>Nobody walks through a pump: he slides around it.</summary>
    public override void PhysicsTick()
    {
        const float PlayerRadius = 0.35f;
        var at = player.Position2;
        foreach (var thing in cells.Values)
        {
            if (thing is { Body.Enabled: true })
            {
                var away = at - thing.Object.Position2;
                float near = thing.Body.Size.X / 2 + PlayerRadius, distance = away.Length();
                if (distance < near)
                {
                    at = thing.Object.Position2 + (distance > 0.01f ? away / distance : Vector2.UnitY) * near;
                }
            }
        }
        if (at != player.Position2)
        {
            player.Position2 = at;
        }
    }

    // ---- ground ----

    /// <summary>The ground goes with the camera and its pattern stays where it is.</summary>
    public override void LateFrameTick()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }
        const float Covered = 16; // the scroller's tiles reach at least this far from the player
        var middle = camera.Position2;
        var size = camera.VisibleSize + new Vector2(2);
        if (far is not null)
        {
            var away = middle - player.Position2; // a boss draws the view off him
            far.Object.SetActive(Math.Max(Math.Abs(away.X) + size.X / 2, Math.Abs(away.Y) + size.Y / 2) > Covered);
            Spread(far, middle, size);
        }
        if (road is not null)
        {
            Spread(road, new Vector2(0, middle.Y), new Vector2(8, size.Y), false);
        }
        for (int i = 0; i < beside.Length; i++)
        {
            float side = i * 2 - 1, width = Math.Max(1, size.X / 2 - LaneEdge);
            Spread(beside[i], new Vector2(side * (LaneEdge + width / 2), middle.Y), new Vector2(width, size.Y));
            Spread(walls[i], new Vector2(side * (LaneEdge + 0.5f), middle.Y), new Vector2(EdgeWidth, size.Y), false);
        }
    }

    static void Spread(SpriteRenderer ground, Vector2 at, Vector2 size, bool wide = true)
    {
        const float Pattern = 16; // units after which every ground repeats
        ground.Object.Position2 = at;
        ground.Size = size;
        ground.Scroll = new Vector2(wide ? (at.X - size.X / 2) % Pattern : 0, (at.Y + size.Y / 2) % Pattern);
    }
}
