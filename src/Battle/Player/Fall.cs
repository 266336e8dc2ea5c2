namespace AshBastion.Game;

/// <summary>
/// The gunner's death, so that one sees it: time slows down, a wave throws the crowd back, he falls, and the view comes
/// closer. If he lives again all of it goes home; if not, a puff takes him, and his hat stays. In real seconds, which stand
/// still under a menu.
/// </summary>
public sealed class Fall : Component
{
    const float SlowMotion = 0.4f;
    const float Falls = 0.45f, Thrown = 0.45f, Vanishes = 0.6f, HatLands = 1.1f; // the last two count from the decision
    const float Reach = 620 / 64f, Way = 250 / 64f;     // how far the wave throws whom
    const float Home = 0.3f;

    public PlayerController player = null!;
    public FigureRenderer figure = null!;

    readonly List<(FigureRenderer Figure, Vector2 Way)> thrown = [];
    SceneObject stage = null!;
    SpriteRenderer dusk = null!, light = null!, wave = null!, hat = null!;
    float time = -1, lost = -1, back = -1;

    static PauseController? Pause => PauseController.SharedInstance.OrNone();
    static GameController? Game => GameController.instance.OrNone();

    public override void OnCreated()
    {
        stage = new SceneObject("Fall", active: false);
        dusk = Picture("world/common/outside-dark", DrawLayer.Figure + 1, 0);
        light = Picture("world/common/outside-fire#light", DrawLayer.Figure + 1, -1);
        wave = Picture("effects/shock-ring", DrawLayer.Figure + 1, -2);
        hat = Picture("ui/battle/defeat#hat", DrawLayer.Figure + 4, 0);

        SpriteRenderer Picture(string path, int order, float depth) =>
            new SceneObject(path, stage) { LocalPosition = new Vector3(0, 0, depth) }.Add(new SpriteRenderer(path, order) { Color = Color.Transparent });
    }

    public override void OnStarted() => player.playerHealth.onDeath.Add(Begin);

    public override void OnDestroyed() => player.playerHealth.OrNone()?.onDeath.Remove(Begin);

    void Begin()
    {
        if (time >= 0 && back < 0)
        {
            return;
        }
        (time, lost, back) = (0, -1, -1);
        var at = player.Position2;
        stage.Position2 = at;
        stage.SetActive(true);
        figure.StaysDown = true;
        figure.Speed = 1 / SlowMotion;
        figure.Raised = 1;
        Pause?.SetSpeed(SlowMotion);
        if (Arena.Spawn("HitBlood", at) is { } hit)
        {
            player.StartDelayMethod(0.4f, () => hit.SetActive(false));
        }
        CameraShaker.Instance.ShortShake2D(0.125f, 0.2f, 25, 5);
        CameraMap.instance.OrNone()?.Approach(at, 1.18f, Falls);
        Fade(0);
        Throw(at);
        AudioManager.Instance.SetLowPassFilter(true);
    }

    static void Fade(float alpha)
    {
        if (Game?.hud is { } hud)
        {
            Tweens.Value(hud.Object, hud.canvasGroup.Alpha, alpha, 0.2f, a => hud.canvasGroup.Alpha = a).SetUnscaled();
        }
    }

    /// <summary>Only drawn aside: who stands where is the rules' matter.</summary>
    void Throw(Vector2 from)
    {
        ForgetThrown();
        foreach (var ai in AIController.aiComponents)
        {
            var away = ai.Position2 - from;
            float far = away.Length();
            if (ai.enemyType != EnemyType.Boss && far < Reach && ai.animator.OrNone()?.figure is { } other)
            {
                thrown.Add((other, (far > 0.01f ? away / far : Vector2.UnitX) * (Way * MathF.Pow(1 - far / Reach, 0.7f))));
            }
        }
    }

    void ForgetThrown()
    {
        Show(0);
        thrown.Clear();
    }

    void Show(float share)
    {
        foreach (var (other, way) in thrown)
        {
            if (other.Alive())
            {
                other.Aside = way * share;
                other.Lean = 16 * share * (1 - share) * 4;
            }
        }
    }

    public override void FrameTick()
    {
        if (time < 0 || PauseController.isPaused && back < 0)
        {
            return;
        }
        time += Time.Played;
        if (Camera.Main is { } camera)
        {
            (dusk.Size, dusk.Object.Position2) = (camera.VisibleSize * 1.2f, camera.Position2);
        }
        if (back >= 0)
        {
            GoHome();
            return;
        }
        Show(Ease.OutCubic.At(Math.Min(1, time / Thrown)));
        float shown = Math.Min(1, time / 0.25f);
        dusk.Color = Color.White.WithAlpha(0.3f * shown);
        light.Size = new Vector2(11, 7.8f);
        light.Color = Color.White.WithAlpha(0.8f * shown);
        float open = Math.Min(1, time / Thrown);
        wave.Size = new Vector2(16, 9) / 9 * MathHelper.Lerp(330, 1240, Ease.OutCubic.At(open)) * (9 / 16f) / 64;
        wave.Color = Color.White.WithAlpha(0.9f * (1 - open));
        // He bounces once.
        float landed = (time - Falls) / 0.12f;
        figure.Lean = landed is > 0 and < 1 ? -8 * MathF.Sin(landed * MathF.PI) : 0;
        figure.Part("head").Angle = 6 * open;
        figure.Part("leg-front").Angle = 26 * open;

        bool isLost = Game?.CurrentState is PlayerDeadState;
        if (isLost)
        {
            Leave(lost = Math.Max(0, lost) + Time.UnscaledDelta);
        }
    }

    /// <summary>Nobody helps him up.</summary>
    void Leave(float since)
    {
        if (since < Vanishes)
        {
            return;
        }
        if (figure.Color.A > 0)
        {
            for (int i = 0; i < 4; i++)
            {
                Arena.Spawn(FlowTemplates.Puff, player.Position2 + new Vector2((i - 1.5f) * 0.55f, i % 2 * 0.6f - 0.9f), 1.25f);
            }
            figure.Color = Color.Transparent;
        }
        float t = Math.Min(1, (since - Vanishes) / (HatLands - Vanishes));
        dusk.Color = Color.White.WithAlpha(0.3f + 0.2f * t);
        hat.Color = Color.White;
        hat.Size = hat.Sprite is { } sprite ? sprite.Size / 64 * 0.4f : null;
        float up = t < 0.4f ? Ease.OutQuad.At(t / 0.4f) : 1 - Ease.OutBounce.At((t - 0.4f) / 0.6f);
        hat.Object.LocalPosition = new Vector3(0, -0.6f + 100 / 64f * up, 0);
    }

    /// <summary>He lives again.</summary>
    public void TakeBack()
    {
        if (time < 0 || back >= 0)
        {
            return;
        }
        back = 0;
        Pause?.SetSpeed(1);
        Fade(1);
        figure.StaysDown = false;
        figure.Speed = 1;
        figure.Color = Color.White;
        hat.Color = Color.Transparent;
        figure.Part("head").Angle = figure.Part("leg-front").Angle = 0;
        CameraMap.instance.OrNone()?.Approach(default, 1, Home);
        AudioManager.Instance.SetLowPassFilter(false);
        AudioManager.Instance.PlaySound(SoundName.Revive);
    }

    void GoHome()
    {
        back += Time.UnscaledDelta;
        float left = 1 - Math.Min(1, back / Home);
        Show(left);
        figure.Lean = 80 * left * left;     // he gets up
        dusk.Color = Color.White.WithAlpha(0.3f * left);
        light.Color = Color.White.WithAlpha(0.8f * left);
        // The wave that threw them back comes once more, and with it those who stand around him go.
        wave.Size = new Vector2(16, 9) / 9 * MathHelper.Lerp(330, 1240, 1 - left) * (9 / 16f) / 64;
        wave.Color = Color.White.WithAlpha(0.9f * left);
        if (left <= 0)
        {
            (time, back) = (-1, -1);
            ForgetThrown();
            stage.SetActive(false);
        }
    }
}
