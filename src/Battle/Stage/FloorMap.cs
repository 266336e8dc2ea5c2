using Tiles = Microsoft.Xna.Framework.Point;

namespace AshBastion.Game;

/// <summary>A prop of a floor. Its picture stands on <paramref name="Foot"/>, the middle of its base line.</summary>
/// <param name="Size">Tiles that it takes, from the base line upwards.</param>
/// <param name="IsThin">A pole or a trunk: who walks past touches that, not the whole tile.</param>
public sealed record FloorProp(string Picture, Vector2 Foot, Tiles Size, bool IsThin = false);

/// <summary>
/// A floor as it is drawn in "floors/{stage}-{floor}": one letter a tile of one world unit, centred on the origin.
/// The README beside the floors tells what the letters mean.
/// </summary>
public sealed class FloorMap
{
    public enum Ground
    {
        Dry,

        /// <summary>With the line of a road where the map is a lane.</summary>
        Road,

        /// <summary>No trees or tufts grow there.</summary>
        Water,
    }

    /// <summary>Folder of each chapter's pictures, and its props "a" to "e" with the tiles that their feet take; "o" marks a thin foot.</summary>
    static readonly (string Folder, string Props, Ground Ground)[] Chapters =
    [
        ("01-burnt-road", "barrier 3x1 bus 3x2 pump 2x1 signal 1x1o tyres 3x1", Ground.Road),
        ("02-flooded-metro", "bench 3x1 clock 2x1o tickets 2x1 train 3x2 turnstile 2x1", Ground.Water),
        ("03-frozen-depot", "container 5x2 drums 2x1 forklift 4x1 icecube 3x2 snowman 2x1", Ground.Dry),
        ("04-fungus-woods", "log 4x1 mushroom 3x1 puffballs 3x1 signpost 2x1o tent 4x2", Ground.Dry),
        ("05-scrap-yard", "carcubes 3x2 claw 2x1 heap 4x2 tvs 3x1 washer 2x1", Ground.Dry),
        ("06-desert-fort", "bullskull 4x1 cannon 4x1 jars 3x1 wagon 3x2 well 2x2", Ground.Dry),
        ("07-toxic-lab", "coil 2x1o console 4x1 drums 3x1 shelf 3x1 tank 2x1", Ground.Dry),
        ("08-haunted-fairground", "booth 3x2 horse 2x1 popcorn 2x1 striker 2x1o teacup 3x2", Ground.Dry),
        ("09-volcano-rim", "idol 2x1 minecart 4x1 obsidian 3x1 ribs 4x1 vent 4x2", Ground.Dry),
        ("10-dark-citadel", "books 3x1 candles 2x1o coffin 2x1 gargoyle 2x1 throne 3x2", Ground.Dry),
    ];

    /// <summary>Props "f" to "j", on the floors of dry chapters.</summary>
    const string CommonProps = "car 5x2 barrel 1x1o crate 2x1 tree 2x1o rock 3x1";

    readonly string[] lines;
    readonly bool[,] used;

    FloorMap(int stage, string[] lines)
    {
        this.lines = lines;
        (Width, Height) = (lines[0].Length, lines.Length);
        used = new bool[Width, Height];
        Folder = FolderOf(stage);
        string other = $"Segment/1002/BackgroundMap/{1430000 + ChapterOf(stage)}";
        Stones = Segment.IsMoonlit && ArtLibrary.Has(other) ? other : Folder + "ground";
        Chapter = ChapterOf(stage);
        Obstacles = new TileMap(-Width / 2, -Height / 2, Width, Height);
        ReadTiles(PropsOf(stage));
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>0 to 9.</summary>
    public int Chapter { get; }

    /// <summary>Where the chapter's pictures lie: "world/01-burnt-road/".</summary>
    public string Folder { get; }

    /// <summary>The picture of its ground; one test group walks on other stones.</summary>
    public string Stones { get; }

    /// <summary>Tiles that nobody walks on or appears on.</summary>
    public TileMap Obstacles { get; }

    public Vector2 PlayerStart { get; private set; }

    /// <summary>Middle of the exit; the last floor of a stage has none.</summary>
    public Vector2? Gate { get; private set; }

    public List<FloorProp> Props { get; } = [];

    /// <summary>Middles of the wall tiles, with the piece of "wall-set": 1 wall above, 2 right, 4 below, 8 left.</summary>
    public List<(Vector2 Middle, int Piece)> Walls { get; } = [];

    /// <summary>Middles of the spike traps, two units wide and high.</summary>
    public List<Vector2> Traps { get; } = [];

    public List<Vector2> Pits { get; } = [];

    /// <summary>None for a floor that does not exist.</summary>
    public static FloorMap? Load(int stage, int floor)
    {
        var text = Resources.Load<string>($"floors/{stage}-{floor}");
        return text == null ? null : Parse(stage, text);
    }

    /// <exception cref="FormatException">The text is no floor.</exception>
    public static FloorMap Parse(int stage, string text)
    {
        var lines = text.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n');
        if (lines[0].Length % 2 != 0 || lines.Length % 2 != 0 || lines.Any(line => line.Length != lines[0].Length))
        {
            throw new FormatException("A floor has lines of one length, and an even width and height");
        }
        return new FloorMap(stage, lines);
    }

    /// <summary>What an open map of the chapter has under its things.</summary>
    public static Ground GroundOf(int stage) => Chapters[ChapterOf(stage)].Ground;

    public static string FolderOf(int stage) => $"world/{Chapters[ChapterOf(stage)].Folder}/";

    static int ChapterOf(int stage) => Math.Clamp(stage - ChapterId.First, 0, Chapters.Length - 1);

    /// <summary>All that may stand on the ground of a chapter.</summary>
    public static IEnumerable<FloorProp> PropsFor(int stage) => PropsOf(stage).Select(prop => new FloorProp(prop.Picture, Vector2.Zero, prop.Size, prop.IsThin));

    static (string Picture, Tiles Size, bool IsThin)[] PropsOf(int stage)
    {
        return [.. Read(Chapters[ChapterOf(stage)].Props, FolderOf(stage)), .. Read(CommonProps, "world/common/")];

        static IEnumerable<(string, Tiles, bool)> Read(string props, string folder) =>
            props.Split(' ').Chunk(2).Select(prop => ($"{folder}prop-{prop[0]}", new Tiles(prop[1][0] - '0', prop[1][2] - '0'), prop[1].EndsWith('o')));
    }

    void ReadTiles((string Picture, Tiles Size, bool IsThin)[] props)
    {
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                var letter = lines[y][x];
                if (used[x, y] || letter == '.')
                {
                    continue;
                }
                switch (letter)
                {
                    case >= 'a' and <= 'j':
                        var (picture, size, thin) = props[letter - 'a'];
                        Take(x, y, size, true);
                        Props.Add(new FloorProp(picture, At(x + size.X / 2f, y + size.Y), size, thin));
                        break;
                    case '#':
                        Take(x, y, new Tiles(1, 1), true);
                        Walls.Add((At(x + 0.5f, y + 0.5f), WallPiece(x, y)));
                        break;
                    case 'T':
                        Take(x, y, new Tiles(2, 2), false);
                        Traps.Add(At(x + 1, y + 1));
                        break;
                    case 'O':
                        Pits.Add(At(x + 0.5f, y + 0.5f));
                        break;
                    case 'P':
                        PlayerStart = At(x + 0.5f, y + 0.5f);
                        break;
                    case 'G':
                        Take(x, y, new Tiles(3, 1), false);
                        Gate = At(x + 1.5f, y + 0.5f);
                        break;
                    default:
                        throw new FormatException($"\"{letter}\" in line {y + 1} is no kind of tile");
                }
            }
        }
    }

    /// <summary>Marks a block of one letter as read, so that two equal props may stand side by side.</summary>
    void Take(int left, int top, Tiles size, bool solid)
    {
        for (var y = top; y < top + size.Y; y++)
        {
            for (var x = left; x < left + size.X; x++)
            {
                if (x >= Width || y >= Height || used[x, y] || lines[y][x] != lines[top][left])
                {
                    throw new FormatException($"\"{lines[top][left]}\" in line {top + 1}, column {left + 1} does not fill {size.X} x {size.Y} tiles");
                }
                used[x, y] = true;
                if (solid)
                {
                    Obstacles[x, Height - 1 - y] = true;
                }
            }
        }
    }

    int WallPiece(int x, int y)
    {
        return (IsWall(x, y - 1) ? 1 : 0) + (IsWall(x + 1, y) ? 2 : 0) + (IsWall(x, y + 1) ? 4 : 0) + (IsWall(x - 1, y) ? 8 : 0);
    }

    bool IsWall(int x, int y) => x >= 0 && y >= 0 && x < Width && y < Height && lines[y][x] == '#';

    /// <summary>World position of a point counted in tiles from the upper left corner.</summary>
    Vector2 At(float x, float y) => new(x - Width / 2f, Height / 2f - y);
}
