namespace AshBastion.Game;

/// <summary>Small parts of which the skills' weapons are drawn.</summary>
static class Looks
{
    public static readonly Color Fire = Colors.Rgb(0xff8a2a), Gold = Colors.Rgb(0xffd84a), Ice = Colors.Rgb(0x8fe4ff),
        Acid = Colors.Rgb(0xa6f04a), Violet = Colors.Rgb(0xc58bff), Steel = Colors.Rgb(0xeaf1ff);

    /// <summary>Of all that enemies throw, and of nothing else.</summary>
    public static readonly Color Danger = Colors.Rgb(0xff4f7a);

    /// <summary>
    /// Where to draw what lies on the ground and strikes by its object's place: everybody's place is his middle, and one sees where his feet are.
    /// </summary>
    public static readonly Vector3 Underfoot = new(0, -MapDesign.FeetBelow, 0);

    /// <summary>A child for what lies on the ground, however large its object is.</summary>
    public static SceneObject Ground(string name, SceneObject o)
    {
        var ground = new SceneObject(name, o);
        ground.Add(new LiesUnderfoot());
        return ground;
    }

    /// <summary>A picture on a child, so that it can turn while the object keeps its course.</summary>
    public static SceneObject Picture(SceneObject o, string path, int order = DrawLayer.Effect, float spin = 0, Vector2 at = default, float size = 1)
    {
        var child = new SceneObject("Picture", o) { LocalPosition = new Vector3(at, 0), LocalScale = new Vector3(size) };
        child.Add(new SpriteRenderer(path, order));
        if (spin != 0)
        {
            child.Add(new Spinning { spin = new Vector3(0, 0, spin) });
        }
        return child;
    }

    /// <summary>One group of a picture, turning about its own pivot.</summary>
    public static SceneObject Part(SceneObject o, string path, string group, int order = DrawLayer.Effect)
    {
        var joint = new SceneObject(group, o);
        if (ArtLibrary.Find(path) is { } whole && whole.Layer(group) is { } layer)
        {
            var pivot = (layer.Pivot - whole.Size / 2) * new Vector2(1, -1) / Sprite.UnitsPerWorld;
            joint.LocalPosition = new Vector3(pivot, 0);
            new SceneObject("Picture", joint) { LocalPosition = new Vector3(-pivot, 0) }
                .Add(new SpriteRenderer { Sprite = whole.Group(group), Order = order });
        }
        return joint;
    }

    public static void Trail(SceneObject o, Color color, float width = 0.35f, float seconds = 0.18f) =>
        o.Add(new TrailRenderer { Color = new Color(color, (int)(color.A * 0.6f)), Width = width, Duration = seconds, Order = DrawLayer.Effect - 1 });

    /// <summary>The splash with which a pool on the ground begins. The pool lets it grow.</summary>
    public static SceneObject Splash(SceneObject pool, Color color, int order)
    {
        var splash = Ground("Splash", pool);
        Pop.Make(splash, "effects/hit", new Pop { seconds = 0.3f, from = 0.75f, to = 0.75f, fadeAfter = 0.35f }, order).Get<SpriteRenderer>()!.Color = color;
        return splash;
    }

    /// <summary>Puffs that stay behind a rocket.</summary>
    public static void Exhaust(SceneObject o, float size, float behind = 0.8f) => new SceneObject("Exhaust", o) { LocalPosition = new Vector3(-behind, 0, 0) }
        .Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/puff")],
            Order = DrawLayer.Effect - 1,
            Rate = 22,
            Duration = 0,
            Lifetime = new Vector2(0.25f, 0.45f),
            Speed = new Vector2(0, 0.5f),
            StartSize = new Vector2(size * 0.7f, size),
            EndSize = 0.3f,
            Spin = new Vector2(-120, 120),
        });

    public static void Sparks(SceneObject o, Color color, float rate, float size = 0.2f, Vector2 at = default) =>
        new SceneObject("Sparks", o) { LocalPosition = new Vector3(at, 0) }.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Rate = rate,
            Duration = 0,
            Lifetime = new Vector2(0.15f, 0.3f),
            Speed = new Vector2(1, 3),
            StartSize = new Vector2(size * 0.6f, size),
            EndSize = 0,
            Color = color,
        });

    /// <summary>Shown where a shot hits.</summary>
    public static void Impact(SceneObject o, string pool) => o.Add(new ImpactLook { pool = pool });
}

/// <summary>Stays as far below its object as feet are below a middle, also while that grows.</summary>
public sealed class LiesUnderfoot : Component
{
    public override void OnActivated() => FrameTick();

    public override void FrameTick() => Object.LocalPosition = Looks.Underfoot / Math.Max(0.01f, Math.Abs(Object.Parent!.WorldScale.Y));
}

/// <summary>Swings to and fro.</summary>
public sealed class Sway : Component
{
    public float amplitude = 20;    // degrees
    public float period = 0.5f;     // seconds

    public override void FrameTick() =>
        Object.LocalRotation = amplitude * MathF.Sin((float)Time.Now / period * MathF.Tau);
}

/// <summary>Which spark a shot throws off what it hits.</summary>
public sealed class ImpactLook : Component
{
    public string pool = "";
}

/// <summary>Throws the sparks of all shots.</summary>
public sealed class ImpactSparks : BattleListener
{
    const int MostAtOnce = 6;       // a frame: a blade in a crowd would hide the crowd

    int thisFrame;
    long frame;

    protected override string Notification => Projectile.ImpactEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (sender is not Projectile shot || argument is not SceneObject struck || shot.Get<ImpactLook>() is not { } look)
        {
            return;
        }
        if (frame != Time.Frame)
        {
            (frame, thisFrame) = (Time.Frame, 0);
        }
        if (thisFrame++ < MostAtOnce)
        {
            Arena.Spawn(look.pool, struck.Position2 + (shot.Position2 - struck.Position2) * 0.4f);
        }
    }
}

/// <summary>What the gunner throws leaves from behind him: never a blade before his face.</summary>
public sealed class LeavesFromBehind : Component
{
    const float Wide = 0.8f, Tall = 1.5f;   // world units about his middle
    const float Far = 5;                    // no picture is larger

    SpriteRenderer[] pictures = [];
    int[] orders = [];

    public override void OnCreated()
    {
        pictures = [.. Object.GetAllInChildren<SpriteRenderer>(true)];
        orders = [.. pictures.Select(picture => picture.Order)];
    }

    /// <summary>It may be drawn before its first frame.</summary>
    public override void OnActivated()
    {
        for (int i = 0; i < pictures.Length; i++)
        {
            pictures[i].Order = Behind(i);
        }
    }

    public override void FrameTick()
    {
        if (Arena.Player is not { } player)
        {
            return;
        }
        for (int i = 0; i < pictures.Length; i++)
        {
            var away = pictures[i].Position2 - player.Position2;
            float size = away.LengthSquared() < Far * Far ? (pictures[i].Sprite?.WorldSize.X ?? 0) * 0.4f * Math.Abs(pictures[i].Object.WorldScale.X) : 0;
            pictures[i].Order = Math.Abs(away.X) < Wide + size && Math.Abs(away.Y) < Tall + size ? Behind(i) : orders[i];
        }
    }

    int Behind(int i) => Math.Min(orders[i], DrawLayer.Shadow + 1);
}
