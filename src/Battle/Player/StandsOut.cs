namespace AshBastion.Game;

/// <summary>
/// The gunner can always be found: whoever or whatever covers him, he shows through with a gold outline and his ring. Below
/// three tenths of his health he always does, and all his marks are red.
/// </summary>
public sealed class StandsOut : Component
{
    public const float Low = 0.3f, Safe = 0.33f;        // shares of all hit points; between them nothing changes
    const float Comes = 0.15f, Goes = 0.3f;             // seconds
    const float Looks = 0.1f;                           // seconds between two looks at what stands before him
    const float Stays = 0.6f;                           // seconds after he was covered: he must not flicker in a crowd
    const float Feet = 1.35f;                           // so far below his middle he stands
    const float Beside = 0.25f;                         // half of him is behind a thing whose edge is so far from his middle

    static readonly Color red = new(0xff, 0x5a, 0x46);

    public PlayerController player = null!;
    public FigureRenderer figure = null!;
    public SpriteRenderer ring = null!;

    /// <summary>The ring once more, above the crowd.</summary>
    public SpriteRenderer ringAbove = null!;

    float untilLook, shines;
    bool isCovered;

    /// <summary>Whether his health is low enough for an alarm.</summary>
    public bool IsInDanger { get; private set; }

    /// <summary>Shows him above all others for some seconds, whoever stands there.</summary>
    public void Shine(float seconds) => shines = Math.Max(shines, seconds);

    public override void FrameTick()
    {
        var health = player.playerHealth;
        float share = health.maxHP > 0 ? health.HP / health.maxHP : 1;
        IsInDanger = !health.isDead && BossDeath.Instance is not { IsTriumph: true } && share < (IsInDanger ? Safe : Low);
        untilLook -= Time.Delta;
        if (untilLook <= 0)
        {
            untilLook = Looks;
            isCovered = IsCovered();
            shines = isCovered ? Math.Max(shines, Stays) : shines;
        }
        if (health.isDead)
        {
            return; // his fall shows him
        }
        bool isShown = isCovered || IsInDanger || shines > 0;
        shines -= Time.Delta;
        figure.Raised = Math.Clamp(figure.Raised + (isShown ? Time.Delta / Comes : -Time.Delta / Goes), 0, 1);
        ring.Color = IsInDanger ? red : Color.White;
        ringAbove.Color = ring.Color.WithAlpha(figure.Raised);
    }

    /// <summary>Somebody touches him, or more than a quarter of him lies behind something.</summary>
    bool IsCovered()
    {
        var at = player.Position2;
        using (var near = Arena.Around(at, 2.5f))
        {
            foreach (var enemy in near)
            {
                var away = enemy.Position2 - at;
                if (away.Y is < 0.5f and > -1.6f && Math.Abs(away.X) < 1.3f)
                {
                    return true;
                }
            }
        }
        // The large ones hide him as far as they are drawn: their middle may be far above him.
        foreach (var enemy in AIController.aiComponents)
        {
            if (enemy.enemyType == EnemyType.Mob || !enemy.Object.ActiveInHierarchy || enemy.animator?.figure.Sprite is not { } sprite)
            {
                continue;
            }
            var size = sprite.WorldSize;
            float stands = enemy.Position2.Y + size.Y / 2 - sprite.BaseLine / Sprite.UnitsPerWorld, feet = at.Y - Feet;
            if (stands < feet && stands + sprite.BaseLine * 0.92f / Sprite.UnitsPerWorld > feet + 0.9f && Math.Abs(enemy.Position2.X - at.X) < size.X * 0.42f)
            {
                return true;
            }
        }
        foreach (var prop in MapBeginConfigure.Instance.OrNone()?.currentMap.OrNone()?.props ?? [])
        {
            float below = at.Y - Feet - (prop.Foot.Y - MapDesign.FeetBelow);
            if (below > 0 && below < prop.Height - 0.8f && Math.Abs(at.X - prop.Foot.X) < prop.Width / 2 + Beside)
            {
                return true;
            }
        }
        return false;
    }
}

/// <summary>The edge of the window glows red and the heart is heard while the gunner is in danger.</summary>
public sealed class DangerEdge : Component
{
    const float Slow = 1.2f, Fast = 0.9f;       // seconds a pulse: never more than three a second
    const float Dying = 0.15f;
    const float Goes = 0.4f;                    // seconds

    public Image edge = null!;
    public StandsOut hero = null!;

    float phase, strength;

    public static void Make(StandsOut hero)
    {
        var edge = Canvas.Make("Danger", ScreenOrder.Hud - 1).Image("effects/danger-edge", Canvas.Width / 2, Canvas.Height / 2, Canvas.Width, Canvas.Height);
        edge.BlocksInput = false;
        edge.Color = Color.Transparent;
        edge.Object.Add(new AcrossWindow { Tall = true });
        edge.Object.Add(new DangerEdge { edge = edge, hero = hero });
    }

    public override void FrameTick()
    {
        bool isOn = hero.IsInDanger || hero.player.playerHealth.isDead && strength > 0 && Time.Scale is > 0 and < 1;
        strength = Math.Clamp(strength + (isOn ? Time.Delta / 0.15f : -Time.UnscaledDelta / Goes), 0, 1);
        if (strength <= 0)
        {
            phase = 0;
            edge.Color = Color.Transparent;
            return;
        }
        var health = hero.player.playerHealth;
        float before = phase;
        phase = (phase + Time.Delta / (health.HP < health.maxHP * Dying ? Fast : Slow)) % 1;
        if (hero.IsInDanger && (before == 0 || phase < before))
        {
            Arena.Play(SoundName.Heartbeat);
        }
        float pulse = CameraShaker.IsOn ? 0.6f - 0.25f * MathF.Cos(phase * MathF.Tau) : 0.6f;
        edge.Color = Color.White.WithAlpha(pulse * strength);
    }
}
