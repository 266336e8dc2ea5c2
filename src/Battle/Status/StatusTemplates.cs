/*
 * Builds the short-lived looks of a battle from sprites, particle emitters and timers. Add
 * registers one builder for each template name, and Pools lists names and amounts for the pools,
 * so the two are tied together by their strings. Explosion and RadiationRing are builders as well:
 * they hang an area or component that acts on others beside the picture, and both must be given
 * the same reach. Ring and Shell are called directly with a parent and return an inactive child,
 * which the caller has to switch on.
 */
namespace AshBastion.Game;

/// <summary>Effects that combat shows, and the pools that a battle scene needs for them.</summary>
public static class StatusTemplates
{
    public const string HitSpark = "HitSpark", RadiationRingTemplate = "Effects/RadiationRing";

    /// <summary>
    /// Radius of the pool picture at scale 1, in world units. RadiationRing divides the radius it
    /// wants by this to get a scale.
    /// </summary>
    const float PoolRadius = 100f / Sprite.UnitsPerWorld;

    /// <summary>
    /// Tag and template are the same word in each entry, so a renamed effect must change here and
    /// in Add alike. HitSpark is a constant because EndsAtWall spawns it by that tag.
    /// </summary>
    public static readonly ObjectPoolItem[] Pools =
    [
        new("SmallXP", "SmallXP", 300, true),
        new("HitBlood", "HitBlood", 6, true),
        new(HitSpark, HitSpark, 24, false),
        new("Revive", "Revive", 2, true),
        new("StarGem", "StarGem", 10, true),
        new("PF_HPPoppup", "PF_HPPoppup", 4, true),
        new("VFXMagnet", "VFXMagnet", 2, true),
        new("CritPopup", "CritPopup", 4, true),
        new("GrenadeExplosion", "GrenadeExplosion", 12, true),
        new("PF_TrailBurn", "PF_TrailBurn", 24, true),
    ];

    public static void Add()
    {
        // With Rate 0 nothing follows the burst: six drops fly out, are pulled down by the
        // negative Y of Gravity and shrink to nothing.
        Templates.Add("HitBlood", o => o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Burst = 6,
            Rate = 0,
            Radius = 1, // round him: his face is not to be hidden while a crowd bites
            Lifetime = new Vector2(0.2f, 0.4f),
            Speed = new Vector2(4, 8),
            StartSize = new Vector2(0.2f, 0.4f),
            EndSize = 0,
            Gravity = new Vector2(0, -6),
            Color = new Color(0xff, 0x5a, 0x3a),
        }));
        // fadeAfter is larger than seconds here, so it reads as a share of the life: 0.6 of 0.14 s
        // starts the fade after about 0.08 s.
        Templates.Add(HitSpark, o => Pop.Make(o, "effects/hit", new Pop { seconds = 0.14f, from = 0.4f, to = 0.6f, fadeAfter = 0.6f, spin = 300 }));
        // Ten particles at once and 24 a second for one second make about 34. Direction keeps them
        // within 15 degrees of straight up.
        Templates.Add("Revive", o => o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Attached = true,
            Burst = 10,
            Rate = 24,
            Duration = 1,
            Radius = 1,
            Lifetime = new Vector2(0.4f, 0.8f),
            Speed = new Vector2(2, 4),
            Direction = new Vector2(75, 105),
            StartSize = new Vector2(0.2f, 0.5f),
            EndSize = 0,
            Color = new Color(0xff, 0xe2, 0x7a),
        }));
        Templates.Add("StarGem", o => Pop.Make(o, "effects/hit", new Pop { seconds = 0.25f, from = 0.2f, to = 0.6f, spin = 200 }));
        Templates.Add("PF_HPPoppup", o =>
        {
            var number = new SceneObject("Number", o);
            number.Add(new WorldText { Style = new TextStyle(40) { Weight = FontWeight.Black, Outline = 4, Shadow = 3, Color = new Color(0x7d, 0xf0, 0x5a) } });
            number.Add(new Pop { seconds = 0.8f, from = 0.7f, to = 1.1f, fadeAfter = 0.6f, whole = o });
        });
        Templates.Add("VFXMagnet", o =>
        {
            // The pop runs on this child from scale 3 down to 0.3, so the ring closes in on the
            // centre, while the spark and the gem grow.
            var ring = new SceneObject("Ring", o);
            ring.Add(new SpriteRenderer("weapons/speaker_aura", DrawLayer.Decal));
            ring.Add(new Pop { seconds = 1, from = 3, to = 0.3f, fadeAfter = 0.8f, spin = 120 });
        });
        Templates.Add("CritPopup", o => Pop.Make(o, "ui/common/kills", new Pop { seconds = 0.5f, from = 0.4f, to = 1, fadeAfter = 0.7f }, DrawLayer.Text));
        Templates.Add("GrenadeExplosion", o => Explosion(o, 1.6f));
        Templates.Add("PF_TrailBurn", o =>
        {
            // One constant feeds both TimeToLive and Pop, so the picture lasts exactly as long as
            // the fire. With two separate numbers, one would outlive the other.
            const float Burns = 1.2f + MolotovBurn.Afterglow;
            o.Add(new TrailBurn { radiusTrigger = 0.9f });
            o.Add(new TimeToLive { lifetime = Burns });
            Pop.Make(o, "weapons/fire_trail", new Pop { seconds = Burns, from = 1.4f, to = 1.8f, fadeAfter = 0.5f }, DrawLayer.Decal + 2)
                .Add(new LiesUnderfoot());
        });
        Templates.Add("Effects/Burn", o =>
        {
            // The flames hang on a child so that they sit 0.3 above the root. EndColor has alpha
            // 0, so they also fade while they shrink.
            var flames = new SceneObject("Flames", o) { LocalPosition = new Vector3(0, 0.3f, 0) };
            flames.Add(new ParticleEmitter
            {
                Sprites = [ArtLibrary.Find("effects/hit")],
                Rate = 10,
                Duration = 0,
                Radius = 0.35f,
                Lifetime = new Vector2(0.3f, 0.5f),
                Speed = new Vector2(1, 2),
                Direction = new Vector2(75, 105),
                StartSize = new Vector2(0.2f, 0.4f),
                EndSize = 0,
                Color = new Color(0xff, 0xb5, 0x3e),
                EndColor = new Color(0xd9, 0x44, 0x2c, 0),
            });
        });
        Templates.Add(RadiationRingTemplate, RadiationRing);
    }

    /// <summary>A blast that hurts everybody in reach once.</summary>
    /// <param name="reach">Half the side of the square that it covers at scale 1.</param>
    public static void Explosion(SceneObject o, float reach)
    {
        // The area takes the reach as its scale: 1.6 for a grenade gives a square of 3.2 a side.
        var area = new SceneObject("Area", o) { LocalScale = new Vector3(reach) };
        area.Add(new Harmful { isUseFixedUpdate = true });
        // Dividing by the radius of the blast picture turns the reach into a scale, so the picture
        // ends as wide as the area that hurts.
        Pop.Blast(o, new Pop { seconds = 0.4f, from = 0.3f, to = reach / Pop.BlastRadius, settles = true });
    }

    static void RadiationRing(SceneObject o)
    {
        new SceneObject("Burst", o, active: false);
        var pool = Looks.Ground("Pool", o);
        // Scales the picture to a radius of 1.5, the same as radiusTrigger below. Change both
        // together, or the pool will burn where it is not seen.
        pool.LocalScale = new Vector3(1.5f / PoolRadius);
        pool.Add(new SpriteRenderer("weapons/acid_device_pool", DrawLayer.Decal + 2));
        o.Add(new MolotovBurn { radiusTrigger = 1.5f, interval = 0.5f, beginColor = Color.White });
        o.Add(new TimeToLive { lifetime = 5 });
    }

    /// <summary>A ring on the ground; its scale is its reach.</summary>
    public static SceneObject Ring(SceneObject parent, Color color)
    {
        var ring = new SceneObject("Ring", parent, active: false);
        // The outer circle has radius 1, which is what makes the scale of the ring equal to its
        // reach.
        ring.Add(Circle(1, 0.09f, color, 0, 360));
        var inner = new SceneObject("Arcs", ring);
        for (int i = 0; i < 3; i++)
        {
            // The arcs start at 0, 120 and 240 degrees and hang under their own parent, so that
            // the spin turns them and leaves the outer circle and the particles alone.
            new SceneObject("Arc", inner).Add(Circle(0.82f, 0.05f, color, i * 120, 75));
        }
        inner.Add(new Spinning { spin = new Vector3(0, 0, 70) });
        ring.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Order = DrawLayer.Decal + 4,
            Rate = 8,
            Duration = 0,
            Radius = 1,
            Lifetime = new Vector2(0.4f, 0.7f),
            Speed = new Vector2(0.3f, 0.8f),
            StartSize = new Vector2(0.1f, 0.2f),
            EndSize = 0,
            Color = color,
        });
        return ring;
    }

    static LineRenderer Circle(float radius, float width, Color color, float from, float degrees)
    {
        const float step = 12;
        // Local points follow the scale and spin of the parent, on which Ring relies. Only a full
        // 360 degrees is closed.
        var line = new LineRenderer { Order = DrawLayer.Decal + 3, Local = true, Closed = degrees == 360, StartWidth = width, EndWidth = width, Color = color };
        // The end angle itself gets no point. A full circle has 30 points, 0 to 348 degrees, and
        // Closed joins the last to the first; an arc of 75 has 7, the last at 72.
        for (float a = 0; a < degrees; a += step)
        {
            line.Points.Add(Vec.FromAngle(from + a) * radius);
        }
        return line;
    }

    /// <summary>A light dome around the player.</summary>
    public static SceneObject Shell(SceneObject parent, Color color)
    {
        var shell = new SceneObject("Shell", parent, active: false);
        shell.Add(new SpriteRenderer("weapons/blackhole_shield", DrawLayer.Effect) { Color = color, Size = new Vector2(4.2f) });
        shell.Add(new Spinning { spin = new Vector3(0, 0, 45) });
        return shell;
    }
}
