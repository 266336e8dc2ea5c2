namespace AshBastion.Game;

/// <summary>Shows a picture that grows, stands and fades.</summary>
public sealed class Pop : Component
{
    public float seconds = 0.4f;

    /// <summary>Size at the beginning and at the end, times the object's own.</summary>
    public float from = 0.3f, to = 1;

    /// <summary>Share of its time after which it fades.</summary>
    public float fadeAfter = 0.5f;

    /// <summary>Opacity until then. What comes often lets through what lies behind it.</summary>
    public float strength = 1;

    /// <summary>Degrees a second.</summary>
    public float spin;

    /// <summary>A blast of the player's: it flashes above everybody, then lies on the ground below all warnings, and is fainter and shorter where there are others.</summary>
    public bool settles;

    const float Flashes = 0.35f;    // share of its time
    const int Settled = DrawLayer.Decal + 6;

    Drawable picture = null!;
    int order;
    float time, left = 1;

    /// <summary>What was spawned: it ends when the longest of its pops is over. None: somebody else ends it.</summary>
    public SceneObject? whole;

    bool isLongest;

    public override void OnCreated()
    {
        picture = Get<Drawable>()!;
        order = picture.Order;
    }

    public override void OnActivated()
    {
        time = 0;
        left = settles ? BlastPlaces.Share(Position2, seconds) : 1;
        Show();
    }

    public override void OnStarted() => isLongest = whole?.GetAllInChildren<Pop>(true).TrueForAll(other => other.seconds <= seconds) == true;

    public override void FrameTick()
    {
        time += Time.Delta;
        if (isLongest && time >= seconds)
        {
            whole!.SetActive(false);
            return;
        }
        Object.LocalRotation += spin * Time.Delta;
        Show();
    }

    void Show()
    {
        float t = Math.Min(1, time / seconds), still = 1 - t;
        Object.LocalScale = new Vector3(from + (to - from) * (1 - still * still * still));
        if (settles)
        {
            picture.Order = t < Flashes * left ? order : Settled;
        }
        t = Math.Min(1, t / (0.4f + 0.6f * left)); // it hurts for its whole time, seen or not
        float alpha = strength * left * (t < fadeAfter ? 1 : (1 - t) / (1 - fadeAfter));
        picture.Color = new Color(picture.Color, (int)(alpha * 255));
    }

    /// <summary>A child that pops, so that the object's own scale stays free for its maker.</summary>
    public static SceneObject Make(SceneObject o, string path, Pop pop, int order = DrawLayer.Effect)
    {
        var child = new SceneObject("Picture", o);
        child.Add(new SpriteRenderer(path, order));
        pop.whole ??= o;
        child.Add(pop);
        return child;
    }

    /// <summary>As far as its picture reaches at size 1, in world units: to the middle of the outermost smoke.</summary>
    public const float BlastRadius = 2.2f;

    /// <summary>An explosion, whoever made it. The gunner is seen in the middle of it.</summary>
    public static SceneObject Blast(SceneObject o, Pop pop)
    {
        var child = Make(o, "effects/explosion", pop);
        child.Add(new ShowsGunner());
        return child;
    }
}

/// <summary>Many blasts at one place would hide all that goes on there.</summary>
static class BlastPlaces
{
    const float Near = 3;           // world units
    const float Remembered = 0.5f;  // seconds after its end: at full strength, what bursts there again and again would flicker

    static readonly (Vector2 Place, double Until)[] last = new (Vector2, double)[16];
    static int next;

    static BlastPlaces() => World.SceneEnded += () => Array.Clear(last);

    /// <summary>1 for a blast by itself, less for each other that is, or was just now, seen about there.</summary>
    public static float Share(Vector2 at, float seconds)
    {
        int others = 0;
        foreach (var (place, until) in last)
        {
            others += until > Time.Now - Remembered && (place - at).LengthSquared() < Near * Near ? 1 : 0;
        }
        last[next++ % last.Length] = (at, Time.Now + seconds);
        return 1 / (1 + 0.5f * others);
    }
}

/// <summary>Brings the gunner before a picture that covers him.</summary>
public sealed class ShowsGunner : Component
{
    const float Him = 0.8f;       // his own radius

    public override void OnActivated() => FrameTick();

    public override void FrameTick()
    {
        float reach = Pop.BlastRadius * Math.Abs(Object.WorldScale.X) + Him;
        if (Arena.Player is { } player && (player.Position2 - Position2).LengthSquared() < reach * reach)
        {
            player.Get<StandsOut>()?.Shine(0.2f);
        }
    }
}
