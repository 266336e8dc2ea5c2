namespace AshBastion.Game;

/// <summary>
/// The scene of the home screen goes on beside the canvas where a window is wide. It lies under all screens, takes no
/// clicks, and steps back while another tab is open.
/// </summary>
public sealed class Wings : Component
{
    const float Width = 1728, Overlap = 8; // canvas units; the overlap hides half pixels

    static readonly Color quiet = new(0x8c, 0x80, 0xa8);

    readonly List<Puppet> left = [], right = [];

    /// <summary>The other tabs have a frame of their own; the home screen goes on into the city.</summary>
    readonly List<Cover> frame = [];
    SceneObject scene = null!;
    float away, ducks = 20;

    /// <summary>Half a city looks broken.</summary>
    bool isWhole;

    public static void Build()
    {
        var canvas = Canvas.Make("Wings", ScreenOrder.Screens - 1);
        canvas.Plate(540, -900, Canvas.Width, 1800, 0x1e1432);       // more sky, where the window is taller than the canvas
        canvas.Object.Add(new Wings { scene = canvas.Layer("Scene").Object });
    }

    /// <summary>Made for the first wide window only: their pictures are the largest of all.</summary>
    void Make()
    {
        // Beyond the second edge the scene comes once more, mirrored.
        for (int i = 1; i >= 0; i--)
        {
            float far = (i + 0.5f) * Width - Overlap;
            left.Add(Wing("ui/home/wing-left", -far, i == 1));
            right.Add(Wing("ui/home/wing-right", Canvas.Width + far, i == 1));
        }
        foreach (var (width, color) in new[] { (18f, 0x1c1228), (8f, 0x6b5f94) })
        {
            frame.Add(scene.Plate(-6, 860, width, 1720, color));
            frame.Add(scene.Plate(Canvas.Width + 6, 860, width, 1720, color));
        }
        scene.Group(-Width / 2, 960, Width, Canvas.Height, "Embers").Object.Add(new Embers());
        scene.Group(Canvas.Width + Width / 2, 960, Width, Canvas.Height, "Embers").Object.Add(new Embers());
    }

    Puppet Wing(string picture, float x, bool mirrored)
    {
        var wing = scene.Puppet(picture, x, Canvas.Height / 2, Width, Canvas.Height);
        wing.Object.LocalScale = new Vector3(mirrored ? -1 : 1, 1, 1);
        wing.Object.SetActive(!mirrored);
        return wing;
    }

    public override void FrameTick()
    {
        float beside = (Camera.WindowSize.X - 1) * Canvas.Width / 2;
        if (beside > 1 && left.Count == 0)
        {
            Make();
            Canvas.Prepare(scene);
        }
        isWhole |= beside > 1 && left[1].Sprite!.IsDrawn && right[1].Sprite!.IsDrawn;
        scene.SetActive(beside > 1 && isWhole);
        if (beside <= 1)
        {
            return;
        }
        left[0].Object.SetActive(beside > Width - Overlap);
        right[0].Object.SetActive(beside > Width - Overlap);

        bool isHome = TitleScreenController.instance.OrNone()?.bottomTabGroup.OrNone()?.GetCunrrentIndexTab() is null or BottomTabGroup.Home;
        away = Math.Clamp(away + (isHome ? -1 : 1) * Time.UnscaledDelta / 0.25f, 0, 1);
        frame.ForEach(line => line.Color = line.Color.WithAlpha(away));
        float now = (float)(Time.Real % 3600);
        ducks = ducks < -4 ? 40 + now % 30 : ducks - Time.UnscaledDelta;
        foreach (var wing in left)
        {
            Move(wing, now);
            wing["beam"].Turn = Swing(now % 21);
        }
        foreach (var wing in right)
        {
            Move(wing, now + 0.3f);
            // Now and then he hides behind the houses.
            float down = ducks < 0 ? Math.Min(1, Math.Min(-ducks, ducks + 4) / 0.6f) : 0;
            wing["giant"].Move = new Vector2(0, 10 * MathF.Sin(now / 5 * MathF.Tau) - 160 * Ease.InOutQuad.At(Math.Max(0, down)));
        }
    }

    void Move(Puppet wing, float now)
    {
        wing.Color = Color.Lerp(Color.White, quiet, away);
        foreach (var layer in wing.Sprite?.Layers ?? [])
        {
            float phase = now + layer.Id.Length + 0.17f * layer.Id[^1];
            if (layer.Id.StartsWith("flame", StringComparison.Ordinal))
            {
                float wave = MathF.Sin(phase / 0.7f * MathF.Tau);
                wing[layer.Id].Scale = new Vector2(1 - 0.035f * wave, 1 + 0.08f * wave);
            }
            else if (layer.Id.StartsWith("banner", StringComparison.Ordinal))
            {
                wing[layer.Id].Turn = 1.5f * MathF.Sin(phase / 2.6f * MathF.Tau);
            }
        }
    }

    /// <summary>Nine seconds to one side, a rest, and back.</summary>
    static float Swing(float t)
    {
        const float Way = 9, Rest = 1.5f;
        float there = t < Way ? t / Way : t < Way + Rest ? 1 : t < 2 * Way + Rest ? 1 - (t - Way - Rest) / Way : 0;
        return 14 - 24 * Ease.InOutQuad.At(there);
    }
}
