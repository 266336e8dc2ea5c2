namespace AshBastion.Game;

/// <summary>One floor of a main stage, built from its drawn map.</summary>
public sealed class MapDesign : Component
{
    public float cameraSize = 15;

    /// <summary>Centre and size of what the camera may show.</summary>
    public Vector4 cameraBoundsBox;
    public int width, height;
    public Gate? gate;
    public SceneObject spawnPlayerPoint = null!;
    public TileMap obstacleTile = null!;

    /// <summary>What the player's feet meet.</summary>
    public Footing footing = null!;

    /// <summary>What stands there: the middles of the base lines, and the pictures' sizes.</summary>
    public List<(Vector2 Foot, float Width, float Height)> props = [];

    /// <summary>Middles of the spike traps.</summary>
    public List<Vector2> traps = [];

    /// <summary>
    /// A body's place is its middle, but it stands on its feet: the floor is drawn this much lower than its tiles, so that
    /// feet stop at walls and step on spikes.
    /// </summary>
    public const float FeetBelow = 1;

    /// <summary>None where the stage has no such floor.</summary>
    public static MapDesign? Make(int stage, int floor, SceneObject parent)
    {
        if (FloorMap.Load(stage, floor) is not { } map)
        {
            return null;
        }
        var root = new SceneObject($"{stage}-{floor}", parent, active: false);
        var design = root.Add(new MapDesign
        {
            width = map.Width,
            height = map.Height,
            obstacleTile = map.Obstacles,
            footing = new Footing(map),
            props = [.. map.Props.Select(p => (p.Foot, p.Size.X + 0.2f, (ArtLibrary.Find(p.Picture)?.BaseLine ?? 0) / Sprite.UnitsPerWorld))],
            traps = map.Traps,
            // Nobody at an edge is cut off there, and the gate and who goes through it stand clear of the HUD.
            cameraBoundsBox = new Vector4(0, 4 - FeetBelow, map.Width + 5, map.Height + 14),
            spawnPlayerPoint = new SceneObject("PlayerStart", root) { Position2 = map.PlayerStart },
        });
        FloorArt.Build(new SceneObject("Art", root) { LocalPosition = new Vector3(0, -FeetBelow, 0) }, map, seed: stage * 10 + floor);
        AddObstacles(root, map);
        foreach (var at in map.Traps)
        {
            var trap = Place(root, "Trap", at);
            trap.Layer = Layers.Floor;
            trap.Add(new Collider { Size = new Vector2(1.8f, 1.4f), Offset = new Vector2(0, -0.3f) });
            trap.Add<Trap>();
            Picture(trap, "world/common/trap#plate", DrawLayer.Decal);
            Picture(trap, "world/common/trap#spikes-out", DrawLayer.Decal + 1);
        }
        foreach (var at in map.Pits)
        {
            var pit = Place(root, "Trench", at);
            pit.Layer = Layers.Floor;
            pit.Add(new Collider { Radius = 0.7f });
            pit.Add<TrenchCollider>();
            pit.Add(new NavObstacle { IsRound = true, Size = new Vector2(1.4f) }); // nobody walks into it and stays there
            new SceneObject("Picture", pit) { LocalPosition = new Vector3(0, -FeetBelow, 0) }.Add(new FigureRenderer("world/common/trench") { Order = DrawLayer.Decal });
        }
        if (map.Gate is { } exit)
        {
            design.gate = MakeGate(root, exit);
        }
        return design;
    }

    /// <summary>What stops shots: rows of taken tiles as boxes, and the four edges by name.</summary>
    static void AddObstacles(SceneObject root, FloorMap map)
    {
        var tiles = map.Obstacles;
        for (int y = 0; y < tiles.Height; y++)
        {
            for (int x = 0; x < tiles.Width; x++)
            {
                int from = x;
                while (tiles[x, y])
                {
                    x++;
                }
                if (x > from)
                {
                    Box("Obstacle", Tags.ShotObstacle, (tiles.Centre(from, y) + tiles.Centre(x - 1, y)) / 2, new Vector2(x - from, 1));
                }
            }
        }
        float w = map.Width, h = map.Height;
        Box("TopEdge", "", new Vector2(0, h / 2 + 1), new Vector2(w + 4, 1));
        Box("BottomEdge", "", new Vector2(0, -h / 2 - 1), new Vector2(w + 4, 1));
        Box("LeftEdge", "", new Vector2(-w / 2 - 1, 0), new Vector2(1, h + 4));
        Box("RightEdge", "", new Vector2(w / 2 + 1, 0), new Vector2(1, h + 4));

        void Box(string name, string tag, Vector2 at, Vector2 size) =>
            new SceneObject(name, root) { Tag = tag, Position2 = at }.Add(new Collider { Size = size });
    }

    static void Picture(SceneObject o, string path, int order) =>
        new SceneObject("Picture", o) { LocalPosition = new Vector3(0, -FeetBelow, 0) }.Add(new SpriteRenderer(path, order));

    static SceneObject Place(SceneObject root, string name, Vector2 at) => new(name, root) { Position2 = at };

    static Gate MakeGate(SceneObject root, Vector2 at)
    {
        var o = Place(root, "Gate", at);
        o.Layer = Layers.Floor;
        // The player's middle never comes closer to the upper edge than half a unit.
        o.Add(new Collider { Size = new Vector2(1.6f, 1.2f), Offset = new Vector2(0, -0.2f) });
        var gate = o.Add<Gate>();
        gate.moveTarget = new SceneObject("MoveTarget", o) { LocalPosition = new Vector3(0, 2, 0) };
        int order = DrawLayer.Decal + 3;
        Part("inside");
        var light = Part("open-light");
        var left = Part("closed-door-left");
        var right = Part("closed-door-right");
        Part("frame");
        Part("flame-left");
        Part("flame-right");
        Part("bowls");
        var (shut, open) = (Part("closed-lamp"), Part("open-lamp"));
        var sign = new SceneObject("Sign", o, active: false) { LocalPosition = new Vector3(0, 4.2f, 0) };
        new SceneObject("Arrow", sign).Add(new SpriteRenderer("ui/battle/gate-arrow", DrawLayer.Text)).Object.Add(new VerticleBounce { bounceHeight = 0.35f, bouncePerSecond = 2 });
        gate.portalAnimSetup = o.Add(new PortalAnimSetup { sign = sign, doorLeft = left, doorRight = right, glow = light, shutLamp = shut, openLamp = open });
        return gate;

        SceneObject Part(string group)
        {
            var part = new SceneObject(group, o) { LocalPosition = new Vector3(0, -0.5f - FeetBelow, 0) };
            part.Add(new SpriteRenderer("world/common/gate#" + group, order++) { Standing = true });
            return part;
        }
    }
}

/// <summary>Ground, edges, walls, props and decals of a floor.</summary>
static class FloorArt
{
    /// <summary>From how far the gunner's middle may go to the walls at the sides: there he stands beside them, not on them.</summary>
    public const float Room = 1;

    const float Unit = 1 / 64f; // the drawings count 64 pixels a world unit

    public static void Build(SceneObject root, FloorMap map, int seed)
    {
        float w = map.Width + 2 * Room, h = map.Height;
        var ground = Sprite(root, "ground", map.Stones, Vector2.Zero, Outside.FloorGround);
        ground.Mode = SpriteMode.Tiled;
        ground.Size = new Vector2(w, h);
        if (map.Folder.Contains("/01-"))
        {
            var road = Sprite(root, "road", "world/common/decal-road", Vector2.Zero, Outside.FloorRoad);
            road.Mode = SpriteMode.Tiled;
            road.Size = new Vector2(8, h);
        }
        Outside.Build(root, map, new Random(seed));
        Decals(root, map, new Random(seed));
        Edges(root, w, h);
        foreach (var (middle, piece) in map.Walls)
        {
            AddWall(root, map.Folder, middle, piece);
        }
        FurnishRoofs(root, map);
        var looks = new Random(seed);
        var ofAKind = new Dictionary<string, int>();
        foreach (var prop in map.Props)
        {
            // Two of a kind side by side are not the same one.
            int number = ofAKind.GetValueOrDefault(prop.Picture);
            ofAKind[prop.Picture] = number + 1;
            var picture = Sprite(root, "prop", LookOf(prop.Picture, number), prop.Foot, DrawLayer.Figure);
            (picture.Standing, picture.FlipX) = (true, looks.Next(2) == 0);
            picture.Object.LocalScale = new Vector3(0.94f + 0.12f * looks.NextSingle());
            Sprite(root, "shadow", "effects/shadow", prop.Foot + new Vector2(0, 0.12f), DrawLayer.Shadow).Size = new Vector2(prop.Size.X * 1.12f + 0.3f, 0.5f + prop.Size.X * 0.16f);
        }
    }

    /// <summary>The next of the colours in which a thing comes; most come in one only.</summary>
    public static string LookOf(string picture, int number)
    {
        int looks = ArtLibrary.Has(picture + "~3") ? 3 : ArtLibrary.Has(picture + "~2") ? 2 : 1;
        number += number / 3;       // they often stand three in a row
        return number % looks == 0 ? picture : $"{picture}~{number % looks + 1}";
    }

    /// <summary>
    /// One picture holds all sixteen pieces, four to a row. A piece is higher than its tile: what stands behind a wall is
    /// partly hidden, and the next piece below hides the front of this one.
    /// </summary>
    static void AddWall(SceneObject root, string folder, Vector2 middle, int piece)
    {
        const float PitchX = 72, PitchY = 130, Margin = 4, Width = 64, Height = 122, Shadow = 10;
        var (left, top) = (piece % 4 * PitchX + Margin, piece / 4 * PitchY + Margin);
        var wall = Sprite(root, "wall", folder + "wall-set", middle - new Vector2(0, 0.5f + Shadow * Unit), DrawLayer.Figure);
        wall.Standing = true;
        wall.Part = new Vector4(left / (4 * PitchX), top / (4 * PitchY), (left + Width) / (4 * PitchX), (top + Height) / (4 * PitchY));
    }

    /// <summary>Something stands on a roof that would be an empty field.</summary>
    static void FurnishRoofs(SceneObject root, FloorMap map)
    {
        const int Closed = 15; // roof on all four sides
        var inner = map.Walls.Where(wall => wall.Piece == Closed).Select(wall => wall.Middle).ToHashSet();
        var things = FloorMap.PropsFor(ChapterId.First + map.Chapter).Where(prop => prop.Picture.StartsWith(map.Folder, StringComparison.Ordinal) && prop.Size.X <= 2).ToList();
        int number = 0;
        foreach (var corner in inner.Where(at => !inner.Contains(at - Vector2.UnitX) && !inner.Contains(at - Vector2.UnitY)).OrderByDescending(at => at.Y))
        {
            int wide = 1, high = 1;
            for (; inner.Contains(corner + new Vector2(wide, 0)); wide++) { }
            for (; inner.Contains(corner + new Vector2(0, high)); high++) { }
            if (things.Count > 0)
            {
                // Above the pieces of the roof that lie before it. Nobody can stand there.
                var foot = corner + new Vector2((wide - 1) / 2f, (high - 1) / 2f - 0.4f);
                Sprite(root, "prop", things[number++ % things.Count].Picture, foot, DrawLayer.Figure + 1).Standing = true;
                Sprite(root, "shadow", "effects/shadow", foot + new Vector2(0, 0.12f), DrawLayer.Figure + 1).Size = new Vector2(2.2f, 0.7f);
            }
        }
    }

    static SpriteRenderer Sprite(SceneObject root, string name, string path, Vector2 at, int order) =>
        new SceneObject(name, root) { LocalPosition = new Vector3(at, 0) }.Add(new SpriteRenderer(path, order));

    /// <summary>A few pictures on free ground, the chapter's own and some that fit everywhere dry.</summary>
    static void Decals(SceneObject root, FloorMap map, Random random)
    {
        var pictures = ArtLibrary.Paths.Where(p => p.StartsWith(map.Folder + "decal-", StringComparison.Ordinal)).Order().ToList();
        if (pictures.Count == 0)
        {
            return;
        }
        if (map.Folder.Contains("/01-") || map.Folder.Contains("/05-") || map.Folder.Contains("/06-") || map.Folder.Contains("/09-"))
        {
            pictures.AddRange(["world/common/decal-bones", "world/common/decal-tuft", "world/common/decal-embers", "world/common/decal-scorch", "world/common/decal-tuft"]);
        }
        int wanted = map.Width * map.Height / 28;
        var taken = new List<Vector2>();
        for (int tries = wanted * 8; tries > 0 && taken.Count < wanted; tries--)
        {
            var at = new Vector2(random.NextSingle() * (map.Width - 2), random.NextSingle() * (map.Height - 2)) - new Vector2(map.Width - 2, map.Height - 2) / 2;
            if (!IsFree(map, at) || taken.Any(t => (t - at).Length() < 3.2f))
            {
                continue;
            }
            taken.Add(at);
            var decal = Sprite(root, "decal", pictures[random.Next(pictures.Count)], at, DrawLayer.Decal);
            decal.FlipX = random.Next(2) == 0;
        }
    }

    static bool IsFree(FloorMap map, Vector2 at)
    {
        for (float y = -1; y <= 1; y++)
        {
            for (float x = -1.5f; x <= 1.5f; x++)
            {
                if (map.Obstacles.HasTile(at + new Vector2(x, y)))
                {
                    return false;
                }
            }
        }
        return !map.Traps.Concat(map.Pits).Any(hazard => (hazard - at).Length() < 2.6f);
    }

    static void Edges(SceneObject root, float w, float h)
    {
        for (float x = -w / 2 + 1; x < w / 2; x += 2)
        {
            Sprite(root, "edge", "world/common/edge-top", new Vector2(x, h / 2 + (152 - 80) * Unit), DrawLayer.Decal + 2);
            Sprite(root, "edge", "world/common/edge-bottom", new Vector2(x, -h / 2 + (8 - 40) * Unit), DrawLayer.Effect);
        }
        for (float y = h / 2 - 1; y > -h / 2; y -= 2)
        {
            Sprite(root, "edge", "world/common/edge-side", new Vector2(-w / 2 + (40 - 72) * Unit, y), DrawLayer.Decal + 2);
            Sprite(root, "edge", "world/common/edge-side", new Vector2(w / 2 - (40 - 72) * Unit, y), DrawLayer.Decal + 2).FlipX = true;
        }
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            float x = side * (w / 2 + 36 * Unit);
            Tower(new Vector2(x, h / 2 - 6 * Unit), DrawLayer.Decal + 3);
            Tower(new Vector2(x, -h / 2 - 44 * Unit), DrawLayer.Effect + 1);
        }

        void Tower(Vector2 foot, int order) =>
            new SceneObject("tower", root) { LocalPosition = new Vector3(foot + new Vector2(0, (212 - 112) * Unit), 0) }
                .Add(new FigureRenderer("world/common/edge-corner") { Order = order });
    }
}
