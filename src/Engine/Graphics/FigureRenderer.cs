using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A group of a figure, changed by hand: a door that slides, a warning that fills up.</summary>
public sealed class FigurePart
{
    public bool Visible { get; set; } = true;

    /// <summary>About the group's turning point.</summary>
    public Vector2 Scale { get; set; } = Vector2.One;

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Angle { get; set; }

    /// <summary>In world units.</summary>
    public Vector2 Offset { get; set; }

    public float Alpha { get; set; } = 1;
}

/// <summary>
/// Shows a creature by moving the groups of its picture: <c>Play("Walk")</c>. Idle, Walk, Run and Windup last until the
/// next state; Shot, Attack, Blow, Hit, Jump and the like play once and go back to what was before; Death stays down.
/// Down sinks into the ground, Up comes out of it, Drop falls from the sky, Recoil is the throw-back of somebody who fires.
/// Names are read by their parts ("Skill1Start" is a windup), and an unknown one shows an attack.
/// </summary>
public sealed class FigureRenderer : Drawable
{
    /// <summary>Seconds until a figure that drops reaches the ground.</summary>
    public const float DropTime = 0.28f;

    enum Motion { Idle, Walk, Run, Windup, Shot, Attack, Hit, Bite, Jump, Recoil, Down, Up, Drop, Death }

    const float KickTime = 0.22f;       // seconds until a gun is home again

    Motion motion, rest;
    string restState = "Idle";
    float time, walked, swing, swingTime, kicked = KickTime, kickStrength, twirl, twirlTime;
    Vector2 last;
    bool moving;
    Sprite? sprite;
    Rig? rig;
    FigurePart?[] parts = [];

    public FigureRenderer()
    {
    }

    public FigureRenderer(string path) => Sprite = ArtLibrary.Find(path);

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            sprite = value;
            rig = value is null ? null : Rig.Of(value);
            parts = [];
        }
    }

    /// <summary>A group that you move yourself; one without effect where the picture has no such group.</summary>
    public FigurePart Part(string id)
    {
        int index = rig?.IndexOf(id) ?? -1;
        if (index < 0)
        {
            return new FigurePart();
        }
        if (parts.Length == 0)
        {
            parts = new FigurePart?[sprite!.Layers.Count];
        }
        return parts[index] ??= new FigurePart();
    }

    public string State { get; private set; } = "Idle";

    /// <summary>Playback speed; 0 stands still.</summary>
    public float Speed { get; set; } = 1;

    public bool FlipX { get; set; }

    /// <summary>Moves on while the game's time stands: for figures on screens.</summary>
    public bool Unscaled { get; set; }

    /// <summary>Draws the soft shadow under the feet.</summary>
    public bool Shadow { get; set; } = true;

    /// <summary>Its legs go while its object moves, and only then, whatever it plays.</summary>
    public bool WalksByItself { get; set; } = true;

    /// <summary>Where in its step a figure begins, 0 to 1, and seconds that one takes. A crowd does not march in time.</summary>
    public float StepStart { get; set; }
    public float StepTime { get; set; } = 0.5f;

    /// <summary>The gun in hand, "weapons/gun_1110000"; only for figures with a group "gun".</summary>
    public Sprite? Gun { get; set; }

    /// <summary>Where the gun points, in degrees; the figure turns round by itself. None = ahead.</summary>
    public float? Aim { get; set; }

    /// <summary>Drawn so far from its place, in world units, and leaning so many degrees backward about its feet.</summary>
    public Vector2 Aside { get; set; }
    public float Lean { get; set; }

    /// <summary>World units that its object is off the ground, where the shadow stays.</summary>
    public float Above { get; set; }

    /// <summary>Width and height in comparison to how it would stand, about its feet.</summary>
    public Vector2 Stretch { get; set; } = Vector2.One;

    /// <summary>Opacity with which it is drawn once more above all other figures and effects, with <see cref="Outline"/> round it.</summary>
    public float Raised { get; set; }

    /// <summary>A slightly larger silhouette with the same groups.</summary>
    public Sprite? Outline { get; set; }

    /// <summary>Death leaves it lying there, whole; otherwise it goes.</summary>
    public bool StaysDown { get; set; }

    /// <summary>Swings what is in the hand, whatever the rest of the figure does.</summary>
    public void SwingGun(float seconds) => (swing, swingTime) = (0, seconds);

    /// <summary>Spins the gun once round the finger; 0 ends it.</summary>
    public void TwirlGun(float seconds) => (twirl, twirlTime) = (0, seconds);

    /// <summary>Throws the gun back; 1 is a light shot.</summary>
    public void KickGun(float strength) => (kicked, kickStrength) = (0, strength);

    /// <summary>Plays a state from its start, also when it is the current one.</summary>
    public void Play(string state)
    {
        if (motion is Motion.Idle or Motion.Walk or Motion.Run)
        {
            (rest, restState) = (motion, State);
        }
        (motion, State, time) = (MotionOf(state), state, 0);
    }

    /// <summary>Like <see cref="Play"/>, but leaves a state alone that is playing already.</summary>
    public void SetTrigger(string state)
    {
        if (State != state)
        {
            Play(state);
        }
    }

    /// <summary>Ends a state that would last, and goes back to what was before.</summary>
    public void ResetTrigger(string state)
    {
        if (State == state && motion == Motion.Windup)
        {
            (motion, State, time) = (rest, restState, 0);
        }
    }

    public override void OnActivated()
    {
        Join();
        (motion, rest, State, restState, time) = (Motion.Idle, Motion.Idle, "Idle", "Idle", 0);
        last = Object.Position2;
        walked = StepStart;
        moving = false;
    }

    public override void FrameTick()
    {
        float delta = Unscaled ? Time.UnscaledDelta : Time.Delta;
        if (delta <= 0)
        {
            return;
        }
        time += delta * Speed;
        swing += delta;
        kicked += delta;
        twirl += delta;
        Vector2 now = Object.Position2 + Object.DrawOffset;
        float speed = (now - last).Length() / delta;
        moving = moving ? speed > 0.1f : speed > 0.3f;
        last = now;
        walked += delta * Speed / (Legs == Motion.Run || speed > 5 ? 0.35f : StepTime);
        if (time >= Length(motion))
        {
            if (motion != Motion.Death)
            {
                (motion, State) = (rest, restState);
            }
            time = motion == Motion.Death ? float.MinValue : 0;
        }
    }

    static Motion MotionOf(string state)
    {
        bool Has(string part) => state.Contains(part, StringComparison.OrdinalIgnoreCase);
        return state switch
        {
            "Idle" or "Idle2" or "Still" or "Appear" or "Stand" or "Atk2" => Motion.Idle,
            "Walk" or "Walk2" or "Move" or "Atk1" => Motion.Walk,
            "Run" => Motion.Run,
            "Down" => Motion.Down,
            "Up" => Motion.Up,
            "Drop" => Motion.Drop,
            "Recoil" => Motion.Recoil,
            _ when Has("Death") || Has("Die") => Motion.Death,
            _ when Has("Start") || Has("Windup") || Has("Charge") || Has("Reload") => Motion.Windup,
            _ when Has("Shot") || Has("Shoot") => Motion.Shot,
            _ when Has("Hit") || Has("Hurt") => Motion.Hit,
            _ when Has("Bite") => Motion.Bite,
            _ when Has("Jump") => Motion.Jump,
            _ => Motion.Attack,
        };
    }

    static float Length(Motion motion) => motion switch
    {
        Motion.Shot => 0.08f,
        Motion.Hit => 0.08f,
        Motion.Bite => 0.4f,
        Motion.Death => 0.35f,
        Motion.Attack => 0.7f,
        Motion.Jump => 1,
        Motion.Recoil => 0.3f,
        Motion.Up => 0.45f,
        Motion.Drop => DropTime + 0.35f,
        _ => float.MaxValue,
    };

    private protected override float BaseLine => sprite is null ? 0 : (sprite.Size.Y / 2 - sprite.BaseLine) / Sprite.UnitsPerWorld * Math.Abs(Object.LocalScale.Y);

    /// <summary>Where shots leave: the gun's muzzle, or the creature's; its middle if it has none.</summary>
    public Vector2 Muzzle
    {
        get
        {
            if (sprite is null || rig is null)
            {
                return Object.Position2;
            }
            Placement body = Body(Placement.Of(Object), out float aim);
            Placement at;
            Vector2 point;
            if (Gun?.Layer("muzzle") is { } muzzle && Gun.Layer("gun") is { } grip && rig.GunPivot is { } shoulder)
            {
                at = GunPlace(body, shoulder, aim);
                point = rig.Hand + muzzle.Pivot - grip.Pivot;
            }
            else if (sprite.Layer("muzzle") is { } own)
            {
                int carrier = rig.IndexOf(own.On);
                at = carrier < 0 ? body : LimbPlace(body, carrier);
                point = own.Pivot;
            }
            else
            {
                return Object.Position2;
            }
            at = at.Moved(point.X, point.Y);
            return new Vector2(at.X, at.Y);
        }
    }

    internal override void Prepare(float scale)
    {
        if (sprite is null)
        {
            return;
        }
        if (sprite.Layers.Count == 0)
        {
            Atlas.Prepare(sprite.Picture, RegionKind.Trimmed, scale);
        }
        foreach (SpriteLayer layer in sprite.Layers)
        {
            Atlas.Prepare(layer.Picture, RegionKind.Trimmed, scale);
        }
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        if (sprite is null || rig is null)
        {
            return;
        }
        // Limbs reach out a little; who jumps or falls, and parts moved by hand, need more room.
        float reach = parts.Length == 0 && motion is (Motion.Idle or Motion.Walk or Motion.Run or Motion.Hit) ? 0.75f : 2;
        Placement at = Place(view, Math.Max(sprite.Size.X, sprite.Size.Y) * reach / Sprite.UnitsPerWorld + Aside.Length(), out bool visible);
        if (!visible)
        {
            return;
        }
        at = at with { X = at.X + Aside.X, Y = at.Y + Aside.Y };
        if (Shadow && rig.IsCreature && motion != Motion.Death && ArtLibrary.Find("effects/shadow") is { } shadow)
        {
            ulong own = Key;
            painter.StartObject(own & ~(63UL << 58) | (ulong)DrawLayer.Shadow << 58);
            float width = sprite.Size.X * 0.6f / Sprite.UnitsPerWorld;
            Placement ground = at with { Y = at.Y - Above };
            painter.Draw(shadow, ground.Moved(0, (sprite.Size.Y / 2 - sprite.BaseLine) / Sprite.UnitsPerWorld), new Vector2(width, width * shadow.Size.Y / shadow.Size.X), Color);
            painter.StartObject(own);
        }
        Placement body = Body(at, out float aim);
        DrawBody(painter, body, aim, Color);
        if (Raised > 0)
        {
            painter.StartObject(Key & ~(63UL << 58) | (ulong)(DrawLayer.Effect + 5) << 58);
            // The body comes before its outline and goes after it: alone, the outline would shine through a faded body.
            float left = 1 - Raised, whole = 1 - left * left * left * left;
            for (int i = 0; Outline is not null && i < Math.Min(Outline.Layers.Count, sprite.Layers.Count); i++)
            {
                if (Outline.Layers[i] is { Picture: { } edge, Id: not "gun" })
                {
                    painter.DrawLayer(edge, LimbPlace(body, i), Painter.Tint(Color.WithAlpha(Raised * Raised), 0));
                }
            }
            DrawBody(painter, body, aim, Color.WithAlpha(Color.A / 255f * whole));
        }
    }

    void DrawBody(Painter painter, in Placement body, float aim, Color color)
    {
        float flash = motion == Motion.Hit ? Math.Max(Flash, 1 - time / 0.08f) : Flash;
        Color packed = Painter.Tint(motion == Motion.Death && time < 0 && !StaysDown ? color.WithAlpha(0) : color, flash);
        if (sprite!.Layers.Count == 0)
        {
            painter.DrawLayer(sprite.Picture, body, packed);
            return;
        }
        bool behind = Gun is not null && aim > 45;
        for (int i = 0; i < sprite.Layers.Count; i++)
        {
            SpriteLayer layer = sprite.Layers[i];
            if (behind && layer.Id == "head")
            {
                DrawGun(painter, body, aim, packed);
            }
            if (layer.Id == "gun" && rig!.GunPivot is { } shoulder)
            {
                if (Gun is null)
                {
                    painter.DrawLayer(layer.Picture!, GunPlace(body, shoulder, aim), packed);
                }
                else if (!behind)
                {
                    DrawGun(painter, body, aim, packed);
                }
                continue;
            }
            if (layer.Picture is not { } picture)
            {
                continue;
            }
            Color own = packed;
            if (parts.Length > 0 && parts[i] is { } part)
            {
                if (!part.Visible || part.Alpha <= 0)
                {
                    continue;
                }
                own.A = (byte)(own.A * Math.Min(1, part.Alpha));
            }
            painter.DrawLayer(picture, LimbPlace(body, i), own);
        }
    }

    void DrawGun(Painter painter, in Placement body, float aim, Color packed)
    {
        if (rig!.GunPivot is not { } shoulder || Gun!.Layer("gun") is not { } grip)
        {
            return;
        }
        Placement at = GunPlace(body, shoulder, aim), gun = at.Moved(rig.Hand.X, rig.Hand.Y);
        if (twirl < twirlTime)
        {
            gun = Turned(gun, -360 * twirl / twirlTime);
        }
        gun = gun.Moved(-grip.Pivot.X, -grip.Pivot.Y);
        foreach (SpriteLayer layer in Gun.Layers)
        {
            if (layer.Picture is { } picture)
            {
                painter.DrawLayer(picture, gun, packed);
            }
        }
        if (ArtLibrary.Find("weapons/hero_arm") is { } arm)
        {
            painter.DrawLayer(arm.Picture, at, packed);
        }
    }

    // ---- movement: placements count in the picture's units, y down ----

    /// <summary>The whole figure: mirrored, squashed, fallen over.</summary>
    Placement Body(in Placement at, out float aim)
    {
        const float Unit = 1 / Sprite.UnitsPerWorld;
        Vector2 size = sprite!.Size;
        bool flip = FlipX;
        aim = 0;
        if (Aim is { } degrees)
        {
            bool mirrored = at.A * at.D - at.B * at.C < 0;
            Vector2 way = Vec.FromAngle(degrees);
            flip = way.X < 0 != mirrored;
            aim = MathF.Atan2(way.Y, Math.Abs(way.X)) * (180 / MathF.PI);
        }
        float wide = 1, high = 1, turn = 0, up = 0;
        float t = time;
        switch (motion)
        {
            case Motion.Hit:
                (wide, high) = (1.08f, 0.94f);
                break;
            case Motion.Death:
                t = t < 0 ? 1 : Math.Min(1, t / 0.35f);
                (turn, high) = (-80 * t * t, StaysDown ? 1 : 1 - 0.4f * t);
                break;
            case Motion.Windup:
                (wide, high) = (1 + 0.05f * Math.Min(1, t * 3), 1 - 0.08f * Math.Min(1, t * 3));
                turn = MathF.Sin(t * 50) * 0.8f;
                break;
            case Motion.Jump:
                float arc = MathF.Sin(Math.Min(1, t) * MathF.PI);
                (up, high, wide) = (arc * size.Y * 0.5f, 1 + 0.1f * arc, 1 - 0.05f * arc);
                break;
            case Motion.Recoil:
                float kick = Math.Max(0, 1 - t / 0.3f);
                (turn, wide, high) = (-7 * kick, 1 + 0.05f * kick, 1 - 0.07f * kick);
                break;
            case Motion.Down:
                // A small hop, then it is gone within its own height.
                float sunk = Math.Clamp((t - 0.12f) / 0.35f, 0, 1);
                up = t < 0.12f ? size.Y * 0.08f * t / 0.12f : size.Y * 0.08f * (1 - sunk);
                (high, wide) = (Math.Max(0.02f, 1 - sunk * sunk), (1 + 0.12f * sunk) * (sunk < 1 ? 1 : 0.02f));
                break;
            case Motion.Drop:
                float falls = Math.Min(1, t / DropTime), after = Math.Max(0, t - DropTime) / 0.35f;
                up = size.Y * 3 * (1 - falls * falls);
                high = falls < 1 ? 1.12f : 1 - 0.24f * (1 - after) * MathF.Cos(after * 7);
                wide = 2 - high;
                break;
            case Motion.Up:
                float risen = Math.Min(1, t / 0.2f), settles = Math.Clamp((t - 0.2f) / 0.25f, 0, 1);
                high = risen < 1 ? 1.2f * risen : 1 + 0.2f * (1 - settles) * MathF.Cos(settles * 6);
                wide = 2 - Math.Clamp(high, 0.85f, 1.2f);
                break;
            case Motion.Attack:
                turn = t < 0.4f ? -6 * t / 0.4f : 10 * Math.Max(0, 1 - (t - 0.4f) / 0.3f);
                break;
        }
        // Everything turns and stretches about the feet.
        Placement p = at.Moved(0, (size.Y / 2 - sprite.BaseLine + up) * Unit);
        float side = flip ? -Unit : Unit;
        p = new Placement(p.A * side, p.B * side, -p.C * Unit, -p.D * Unit, p.X, p.Y);
        p = Turned(p, turn - Lean);
        (wide, high) = (wide * Stretch.X, high * Stretch.Y);
        p = p with { A = p.A * wide, B = p.B * wide, C = p.C * high, D = p.D * high };
        return p.Moved(-size.X / 2, -sprite.BaseLine);
    }

    Placement GunPlace(in Placement body, Vector2 shoulder, float aim)
    {
        float kick = motion == Motion.Shot ? 1 - time / 0.08f : 0, back = Math.Max(0, 1 - kicked / KickTime);
        kick = Math.Max(kick, kickStrength * back * back);
        // Back over the shoulder, through, and home.
        float t = swing < swingTime ? swing / swingTime : 1;
        float cut = t < 0.35f ? -95 * (t / 0.35f) : t < 0.6f ? -95 + 165 * (t - 0.35f) / 0.25f : 70 * (1 - t) / 0.4f;
        Placement p = Turned(body.Moved(shoulder.X, shoulder.Y + Bob()), -aim - 6 * kick + cut);
        return p.Moved(-shoulder.X - 8 * kick, -shoulder.Y);
    }

    Placement LimbPlace(in Placement body, int index)
    {
        SpriteLayer layer = sprite!.Layers[index];
        Limb limb = rig!.Limbs[index];
        int carrier = rig.Carriers[index];
        Placement at = carrier < 0 ? body : LimbPlace(body, carrier);
        bool bobs = carrier < 0 && limb is not (Limb.LegA or Limb.LegB or Limb.Still);
        Placement place = Turned(at.Moved(layer.Pivot.X, layer.Pivot.Y + (bobs ? Bob() : 0)), Sway(limb) + Gesture(limb));
        if (parts.Length > 0 && parts[index] is { } part)
        {
            place = Turned(place.Moved(part.Offset.X * Sprite.UnitsPerWorld, -part.Offset.Y * Sprite.UnitsPerWorld), -part.Angle);
            place = place with { A = place.A * part.Scale.X, B = place.B * part.Scale.X, C = place.C * part.Scale.Y, D = place.D * part.Scale.Y };
        }
        return place.Moved(-layer.Pivot.X, -layer.Pivot.Y);
    }

    /// <summary>Degrees by which a limb moves with the steps, and with the breath of who stands.</summary>
    float Sway(Limb limb)
    {
        bool walks = Walks;
        return limb switch
        {
            Limb.LegA => walks ? 20 * Step() : 0,
            Limb.LegB => walks ? -20 * Step() : 0,
            Limb.ArmBack => walks ? -12 * Step() : 2 * Breath(),
            Limb.ArmFront => walks ? 12 * Step() : -2 * Breath(),
            Limb.Head => walks ? 3 * Step() : Breath(0.1f),
            Limb.Tail => 10 * Step(0.7f),
            Limb.Wing => 20 * Step(1.5f),
            Limb.Wheel => walks ? walked * 360 : 0,
            Limb.Rider => 3 * Step(),
            _ => 0,
        };

        float Step(float often = 1) => MathF.Sin(walked * MathF.Tau * often);

        // Who lies there is timeless: its sine would be no number.
        float Breath(float late = 0) => MathF.Sin(((motion == Motion.Death ? 0 : time) - late) * (MathF.Tau / 1.2f));
    }

    /// <summary>What the present motion adds to that.</summary>
    float Gesture(Limb limb)
    {
        float t = time;
        return limb switch
        {
            Limb.ArmFront or Limb.ArmBack => motion switch
            {
                Motion.Attack => t < 0.4f ? -35 * t / 0.4f : t < 0.48f ? -35 + 75 * (t - 0.4f) / 0.08f : 40 * Math.Max(0, 1 - (t - 0.48f) / 0.22f),
                Motion.Windup => -30 * Math.Min(1, t * 3),
                Motion.Bite => -25 * MathF.Sin(Math.Min(1, t / 0.4f) * MathF.PI),
                Motion.Death => -70 * Math.Clamp(t < 0 ? 1 : t / 0.35f, 0, 1),
                Motion.Jump => -40 * MathF.Sin(Math.Min(1, t) * MathF.PI),
                _ => 0,
            },
            Limb.Head when motion == Motion.Bite => 14 * MathF.Sin(Math.Min(1, t / 0.4f) * MathF.PI),
            Limb.LegA when motion == Motion.Jump => 18,
            Limb.LegB when motion == Motion.Jump => -18,
            _ => 0,
        };
    }

    /// <summary>What is below the belt goes on during a shot.</summary>
    Motion Legs => motion == Motion.Shot ? rest : motion;

    bool Walks => WalksByItself
        ? moving && motion is not (Motion.Jump or Motion.Down or Motion.Up or Motion.Drop or Motion.Death)
        : Legs is Motion.Walk or Motion.Run;

    float Bob() => Walks ? -6 * Math.Abs(MathF.Sin(walked * MathF.Tau)) : motion is Motion.Idle or Motion.Shot ? 1.5f * MathF.Sin(time * (MathF.Tau / 1.2f)) : 0;

    /// <summary>Clockwise, since the picture's y axis points down.</summary>
    static Placement Turned(in Placement p, float degrees)
    {
        if (degrees == 0)
        {
            return p;
        }
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return p with { A = p.A * cos + p.C * sin, B = p.B * cos + p.D * sin, C = p.C * cos - p.A * sin, D = p.D * cos - p.B * sin };
    }

    enum Limb { Body, LegA, LegB, ArmBack, ArmFront, Head, Tail, Wing, Wheel, Rider, Still }

    /// <summary>What the groups of a picture are, looked up once.</summary>
    sealed class Rig
    {
        static readonly Dictionary<Sprite, Rig> known = [];

        public Limb[] Limbs = [];
        public int[] Carriers = [];
        public Vector2? GunPivot;

        /// <summary>Has limbs that move by themselves; a gate or an explosion has not.</summary>
        public bool IsCreature;

        /// <summary>Where the hand holds a gun, in the player's picture.</summary>
        public Vector2 Hand;
        Sprite sprite = null!;

        public static Rig Of(Sprite sprite)
        {
            lock (known)
            {
                return known.TryGetValue(sprite, out Rig? rig) ? rig : known[sprite] = Learn(sprite);
            }
        }

        static Rig Learn(Sprite sprite)
        {
            var rig = new Rig { sprite = sprite, Limbs = [.. sprite.Layers.Select(l => LimbOf(l.Id))] };
            rig.IsCreature = rig.Limbs.Any(l => l is Limb.Body or Limb.LegA or Limb.LegB or Limb.Head);
            if (!rig.IsCreature)
            {
                Array.Fill(rig.Limbs, Limb.Still);
            }
            rig.Carriers = [.. sprite.Layers.Select(l => rig.IndexOf(l.On))];
            rig.GunPivot = sprite.Layer("gun")?.Pivot;
            rig.Hand = ArtLibrary.Has("weapons/hero_arm") ? ArtLibrary.Find("weapons/hero_arm")!.Layer("hand")?.Pivot ?? default : default;
            return rig;
        }

        public int IndexOf(string id)
        {
            for (int i = 0; i < sprite.Layers.Count && id != ""; i++)
            {
                if (sprite.Layers[i].Id == id)
                {
                    return i;
                }
            }
            return -1;
        }

        static Limb LimbOf(string id) => id switch
        {
            // With four legs the near back one goes with the far front one.
            "leg-back-far" or "leg-front-near" or "leg-front" => Limb.LegB,
            "" or "muzzle" or "sled" or "puddle" => Limb.Still,
            "body" or "shell" => Limb.Body,
            "head" => Limb.Head,
            "wheel" => Limb.Wheel,
            _ when id.StartsWith("sand") => Limb.Still,
            _ when id.StartsWith("leg") => id.Contains("front") && !id.EndsWith("far") ? Limb.LegB : Limb.LegA,
            _ when id.StartsWith("arm-back") => Limb.ArmBack,
            _ when id.StartsWith("arm") => Limb.ArmFront,
            _ when id.StartsWith("tail") || id is "scarf" or "cape" => Limb.Tail,
            _ when id.StartsWith("wing") => Limb.Wing,
            _ => Limb.Rider,
        };
    }
}
