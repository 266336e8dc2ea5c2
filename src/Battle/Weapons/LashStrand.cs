/*
 * Draws a curved strand from the player's gun to a fixed point, as three lines on top of each
 * other; it deals no damage. Build makes the lines, Strike sets the target and restarts the clock,
 * and FrameTick redraws until the object switches itself off. Strike does not activate the object,
 * so its caller must.
 */
namespace AshBastion.Game;

/// <summary>A golden strand that leaps from the gunner's hand to one whom his whip strikes.</summary>
public sealed class LashStrand : Component
{
    public const string Template = "LashStrand";

    const float Out = 0.05f, Slack = 0.1f, End = 0.22f;     // seconds
    const int Pieces = 10;

    readonly LineRenderer[] layers = new LineRenderer[3];
    readonly Color[] colors = [new(0x1c, 0x12, 0x28), new(0xff, 0xb5, 0x3e), new(0xff, 0xf2, 0xb0)];
    static readonly float[] widths = [0.34f, 0.22f, 0.09f];

    Vector2 to;
    float age, side;

    public static void Build(SceneObject o)
    {
        var strand = new LashStrand();
        for (int i = 0; i < widths.Length; i++)
        {
            strand.layers[i] = new SceneObject("Layer", o).Add(new LineRenderer { Order = DrawLayer.Effect + i, StartWidth = widths[i], EndWidth = widths[i] * 0.5f });
        }
        o.Add(strand);
    }

    public void Strike(Vector2 target)
    {
        (to, age) = (target, 0);
        // Mirrors the bend, so the strand arches upwards to the left as well as to the right.
        side = target.X < Position2.X ? -1 : 1;
        Show();
    }

    public override void FrameTick()
    {
        age += Time.Delta;
        if (age >= End)
        {
            Object.SetActive(false);
            return;
        }
        Show();
    }

    void Show()
    {
        // Read anew each frame: the root follows the gun while the tip stays.
        var from = Arena.Player?.gun.Position2 ?? Position2;
        var way = to - from;
        // It comes from above, and swings through its target as it goes slack.
        var bend = from + way * 0.5f + new Vector2(-way.Y, way.X) * (side * (0.45f - 0.9f * age / End));
        float reach = Math.Min(1, age / Out), alpha = Math.Clamp((End - age) / (End - Slack), 0, 1);
        for (int i = 0; i < layers.Length; i++)
        {
            layers[i].Color = colors[i].WithAlpha(alpha);
            layers[i].Points.Clear();
            for (int k = 0; k <= Pieces; k++)
            {
                // Until reach is 1, only the first part of the curve is drawn: half of it at 0.025
                // seconds.
                float t = reach * k / Pieces, s = 1 - t;
                layers[i].Points.Add(s * s * from + 2 * s * t * bend + t * t * to);
            }
        }
    }
}
