namespace AshBastion.Game;

public sealed partial class RollRing
{
    const float Width = 1000, Height = 1200;

    /// <param name="x">Middle of the board.</param>
    /// <param name="kind">"" for skills, "-gold" for gold.</param>
    public static RollRing Make(EngineObject parent, float x, float y, string kind = "")
    {
        var board = parent.Group(x, y, Width, Height, "Roll");
        var ring = new RollRing();
        string picture = "ui/battle/roll-board" + kind;
        Part("base");
        ring.rays = board.Image("ui/common/glow-rays", 500, 690, 640, 640).Colour(0xffe27a, 0.8f).Hidden();
        ring.jaw = Part("jaw");
        ring.skull = Part("skull");

        var places = Enumerable.Range(0, Slots).Select(Place).ToArray();
        ring.frames = [.. places.Select(p => board.Image("ui/battle/roll-slot" + kind, p.X, p.Y))];
        ring.glows = [.. places.Select(p => board.Image("ui/battle/roll-light", p.X, p.Y).Colour(0xffc94d, 0))];
        ring.aura = board.Image("ui/battle/roll-aura", 500, 690).Hidden();
        ring.bgSelects = [.. Enumerable.Range(0, 5).Select(_ => board.Image("ui/battle/roll-select", 500, 690).Hidden())];
        ring.icons = [.. places.Select(p => board.Image(null, p.X, p.Y - 2, 116, 116))];
        foreach (var icon in ring.icons)
        {
            icon.KeepsProportions = true;
        }
        ring.star = board.Image("ui/battle/roll-star-trail", places[0].X, places[0].Y).Hidden();
        ring.lamps = [.. Lamps().Select(p => board.Image("ui/battle/roll-lamp-yellow", p.X, p.Y).Hidden())];
        ring.fireworks =
        [
            .. new[] { (1, 190f, 120f), (2, 820f, 180f), (3, 500f, 20f), (2, 130f, 900f), (1, 870f, 980f) }
                .Select(f => board.Image($"ui/battle/firework-{f.Item1}", f.Item2, f.Item3, 420, 420).Hidden().Object),
        ];
        return board.Object.Add(ring);

        SceneObject Part(string group)
        {
            var whole = ArtLibrary.Find(picture);
            var image = board.Image(picture, Width / 2, Height / 2, Width, Height);
            image.Sprite = whole?.Group(group) ?? whole;
            return image.Object;
        }
    }

    /// <summary>Sixteen places on the rim of a grid of five by five.</summary>
    static Vector2 Place(int i)
    {
        var (column, row) = i < 5 ? (i, 0) : i < 9 ? (4, i - 4) : i < 13 ? (12 - i, 4) : (0, 16 - i);
        return new Vector2(148 + 176 * column, 338 + 176 * row);
    }

    static IEnumerable<Vector2> Lamps()
    {
        const int across = 7, down = 7;
        for (int i = 0; i < across; i++)
        {
            yield return new Vector2(140 + 120 * i, 1151);
        }
        for (int i = 0; i < down; i++)
        {
            yield return new Vector2(959, 1060 - 130 * i);
        }
        for (int i = 0; i < down; i++)
        {
            yield return new Vector2(41, 280 + 130 * i);
        }
    }
}
