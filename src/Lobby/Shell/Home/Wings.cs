namespace AshBastion.Game;

/// <summary>
/// The burning city. In a wide window it stands behind all of the lobby, from edge to edge, and steps back under a veil while
/// another tab is open. It takes no clicks.
/// </summary>
public sealed class Wings : Component
{
    internal const float Width = 1728, Overlap = 8; // canvas units; the overlap hides half pixels

    /// <summary>Grown from the middle of its upper edge, it hides its own gate behind the bar of tabs.</summary>
    internal const float Grown = 1.033f;

    readonly List<Puppet> left = [], right = [];

    Cover? veil;
    SceneObject scene = null!;
    float away, ducks = 20;

    /// <summary>Half a city looks broken.</summary>
    bool isWhole;

    /// <summary>There is nothing to wait for: it stands from edge to edge, or the window needs none of it.</summary>
    public bool IsReady => isWhole || Camera.WindowSize.X <= 1.01f;

    public static Wings Build()
    {
        var canvas = Canvas.Make("Wings", ScreenOrder.Screens - 1);
        // More sky, where the window is taller than the canvas.
        canvas.Plate(540, -1500, Canvas.Width, 1800, 0x140c26);
        canvas.Image("ui/home/tall-sky", 540, -450).Object.Add(new OnlyInTall());
        return canvas.Object.Add(new Wings { scene = canvas.Layer("Scene").Object });
    }

    /// <summary>Made for the first wide window only: their pictures are the largest of all.</summary>
    void Make()
    {
        float size = Canvas.IsWide ? Grown : 1;     // a tall window's tabs draw the middle themselves
        scene.LocalScale = new Vector3(size);
        scene.LocalPosition = new Vector3(0, Canvas.Height / 2 * (1 - size), 0);
        // Beyond the second edge the scene comes once more, mirrored.
        for (int i = 1; i >= 0; i--)
        {
            float far = (i + 0.5f) * Width - Overlap;
            left.Add(Wing("ui/home/wing-left", -far, i == 1));
            right.Add(Wing("ui/home/wing-right", Canvas.Width + far, i == 1));
        }
        scene.Image("ui/home/background", 540, 960, Canvas.Width, Canvas.Height);
        scene.Image("ui/battle/hud-shade", 540, 75, Canvas.Width, 150);       // the wings have theirs
        for (int i = -1; i <= 1; i++)
        {
            scene.Group(540 + i * Width, 960, Width, Canvas.Height, "Embers").Object.Add(new Embers());
        }
        veil = scene.Plate(540, 960, Canvas.Width, Canvas.Height, 0x291e4a, 0);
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

        float step = 0.8f * Time.UnscaledDelta / 0.25f;
        // Where cards stand before it the city may be brighter than behind figures.
        float wanted = Backdrop.IsShown ? 0.72f : (TitleScreenController.instance.OrNone()?.bottomTabGroup.OrNone()?.GetCunrrentIndexTab() ?? BottomTabGroup.Home) switch
        {
            BottomTabGroup.Home => 0,
            BottomTabGroup.Equipment => 0.8f,
            BottomTabGroup.Evolve => 0.72f,
            _ => 0.64f,
        };
        away += Math.Clamp(wanted - away, -step, step);
        veil!.Alpha = away;
        veil.Enabled = away > 0;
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

/// <summary>
/// The wall on which the bar of tabs stands, once more, in front: lists of a wide window go down behind it.
/// It lies exactly over the wall of the <see cref="Wings"/>.
/// </summary>
public sealed class CityWall : Component, IFits
{
    const float Height = 280;

    SceneObject stones = null!;

    /// <summary>Made after the lists, and before the bar.</summary>
    public static void Build(EngineObject parent)
    {
        if (!Canvas.IsWide)
        {
            return;
        }
        var place = parent.Group(Canvas.WideWidth / 2, Canvas.WideHeight / 2, Canvas.Width, Canvas.Height, "Wall");
        var wall = new CityWall { stones = place.Layer("Stones").Object };
        for (int i = 0; i < 2; i++)
        {
            float far = (i + 0.5f) * Wings.Width - Wings.Overlap;
            Piece("ui/wide/wall-left", -far, i == 1);
            Piece("ui/wide/wall-right", Canvas.Width + far, i == 1);
        }
        place.Object.Add(wall);

        void Piece(string picture, float x, bool mirrored) => wall.stones.Image(picture, x, Canvas.Height - Height / 2, Wings.Width, Height).Object.LocalScale = new Vector3(mirrored ? -1 : 1, 1, 1);
    }

    public override void OnCreated() => Fit();

    public void Fit()
    {
        Object.LocalScale = new Vector3(Wings.Grown / Canvas.UnitsPerWorldUnit / Canvas.WideUnit);
        Object.LocalPosition = new Vector3(0, Canvas.Height / 2 * (1 - Wings.Grown) / Canvas.UnitsPerWorldUnit / Canvas.WideUnit, 0);
    }

    public override void FrameTick() =>
        stones.SetActive(TitleScreenController.instance.OrNone()?.bottomTabGroup.OrNone()?.GetCunrrentIndexTab() is BottomTabGroup.Shop or BottomTabGroup.Trials or BottomTabGroup.Evolve);
}

/// <summary>A picture above or below the canvas: in any other window it is not even made.</summary>
sealed class OnlyInTall : Component, IFits
{
    public override void OnCreated() => Fit();

    public void Fit() => Object.Get<Image>()!.Enabled = Camera.WindowSize.Y > 1.01f;
}
