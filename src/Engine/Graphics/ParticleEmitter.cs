using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Throws out small pictures. A range is its lowest and highest value.</summary>
public sealed class ParticleEmitter : Drawable
{
    struct Particle
    {
        public Vector2 Place, Speed;
        public float Age, Life, Size, Angle, Spin;
        public int Sprite;
    }

    /// <summary>For looks only, so that particles do not take numbers from the game's own chance.</summary>
    static readonly Random random = new();

    Particle[] particles = [];
    int count;
    float due, playedFor;

    public ParticleEmitter() => Order = DrawLayer.Effect;

    public Sprite?[] Sprites { get; set; } = [];

    /// <summary>Begins with the object's activation.</summary>
    public bool PlayOnActivate { get; set; } = true;

    /// <summary>How many at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>How many a second while it plays.</summary>
    public float Rate { get; set; }

    /// <summary>Seconds in which <see cref="Rate"/> counts; 0 = endless.</summary>
    public float Duration { get; set; } = 1;

    public Vector2 Lifetime { get; set; } = new(0.5f, 0.5f);

    /// <summary>World units a second.</summary>
    public Vector2 Speed { get; set; } = new(1, 2);

    /// <summary>Directions in degrees.</summary>
    public Vector2 Direction { get; set; } = new(0, 360);

    /// <summary>Size of a particle at its start, times the picture's own.</summary>
    public Vector2 StartSize { get; set; } = new(1, 1);

    /// <summary>What its size has become at its end, times the start's.</summary>
    public float EndSize { get; set; } = 1;

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    public Vector2 Gravity { get; set; }

    /// <summary>Part of the speed that is lost in a second.</summary>
    public float Drag { get; set; }

    /// <summary>They appear in a circle of this radius.</summary>
    public float Radius { get; set; }

    /// <summary>What a particle's tint has become at its end; by default it fades.</summary>
    public Color? EndColor { get; set; }

    /// <summary>Particles move along with the object, and all sizes and speeds count in its own units: on a screen those are a hundred times smaller.</summary>
    public bool Attached { get; set; }

    /// <summary>New ones are still coming.</summary>
    public bool IsEmitting { get; private set; }

    public override void OnActivated()
    {
        Join();
        count = 0;
        IsEmitting = false;
        if (PlayOnActivate)
        {
            Play();
        }
    }

    public void Play()
    {
        IsEmitting = Rate > 0;
        due = playedFor = 0;
        Emit(Burst);
    }

    public void Emit(int number)
    {
        if (particles.Length < count + number)
        {
            Array.Resize(ref particles, Math.Max(8, (count + number) * 3 / 2));
        }
        Vector2 origin = Attached ? Vector2.Zero : Object.Position2;
        float turn = Attached ? 0 : Object.Rotation;
        for (int i = 0; i < number; i++)
        {
            particles[count++] = new Particle
            {
                Place = origin + Vec.FromAngle(random.NextSingle() * 360) * (MathF.Sqrt(random.NextSingle()) * Radius),
                Speed = Vec.FromAngle(Between(Direction) + turn) * Between(Speed),
                Life = Math.Max(0.01f, Between(Lifetime)),
                Size = Between(StartSize),
                Angle = Spin == Vector2.Zero ? 0 : random.NextSingle() * 360,
                Spin = Between(Spin),
                Sprite = Sprites.Length == 0 ? 0 : random.Next(Sprites.Length),
            };
        }

        static float Between(Vector2 range) => range.X + (range.Y - range.X) * random.NextSingle();
    }

    public override void FrameTick()
    {
        float step = Time.Delta;
        if (step <= 0)
        {
            return;
        }
        if (IsEmitting)
        {
            playedFor += step;
            due += Rate * step;
            Emit((int)due);
            due -= (int)due;
            IsEmitting = Duration <= 0 || playedFor < Duration;
        }
        float keep = MathF.Pow(1 - Math.Min(Drag, 0.999f), step);
        for (int i = 0; i < count; i++)
        {
            ref Particle p = ref particles[i];
            p.Age += step;
            if (p.Age >= p.Life)
            {
                particles[i--] = particles[--count];
                continue;
            }
            p.Speed = (p.Speed + Gravity * step) * keep;
            p.Place += p.Speed * step;
            p.Angle += p.Spin * step;
        }
    }

    internal override void Prepare(float scale)
    {
        foreach (Sprite? sprite in Sprites)
        {
            Atlas.Prepare(sprite?.Picture, RegionKind.Trimmed, scale);
        }
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        if (Sprites.Length == 0)
        {
            return;
        }
        Placement at = Attached ? Placement.Of(Object) : new Placement(1, 0, 0, 1, 0, 0);
        Color end = EndColor ?? Color.WithAlpha(0);
        for (int i = 0; i < count; i++)
        {
            ref Particle p = ref particles[i];
            if (Sprites[p.Sprite] is not { } sprite)
            {
                continue;
            }
            float t = p.Age / p.Life, size = p.Size * (1 + (EndSize - 1) * t);
            Placement place = at.Moved(p.Place.X, p.Place.Y);
            if (p.Angle != 0)
            {
                var (sin, cos) = MathF.SinCos(p.Angle * (MathF.PI / 180));
                place = new Placement(place.A * cos + place.C * sin, place.B * cos + place.D * sin, place.C * cos - place.A * sin, place.D * cos - place.B * sin, place.X, place.Y);
            }
            // Seen as it is for the first half, so that short bursts are not just a haze.
            painter.Draw(sprite, place, sprite.WorldSize * size, Color.Lerp(Color, end, Math.Max(0, t * 2 - 1)), Flash);
        }
    }
}
