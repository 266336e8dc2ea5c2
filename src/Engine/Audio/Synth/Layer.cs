namespace AshBastion.Engine.Synthesis;

public enum Wave { Sine, Tri, Saw, Square, Noise, Pink, Dust, String }

public enum Shape { Low, High, Band, Drive }

/// <summary>Something that changes the colour of a wave: a filter at a frequency, or overdrive by a factor.</summary>
public readonly record struct Shaper(Shape Shape, Glide Amount, float Resonance = 0);

/// <summary>One wave of a sound and what is done to it. FORMAT.md explains the words.</summary>
public sealed class Layer
{
    public Wave Wave { get; }
    public Glide? Frequency { get; }                        // none: that of the note
    public Glide Volume { get; } = new(1);
    public Glide ModulatorDepth { get; } = new(0);
    public Glide VibratoDepth { get; } = new(0);            // semitones
    public float ModulatorRatio { get; }
    public float VibratoRate { get; }
    public float TremoloRate { get; }
    public float TremoloDepth { get; }
    public float Tune { get; }                              // semitones
    public float Damping { get; } = 0.2f;                   // of a string, up to 0.5
    public float[] Modes { get; } = [1];                    // frequencies at which the struck thing rings
    public float Start { get; }                             // seconds, as all times below
    public float Attack { get; }
    public float Decay { get; } = 0.3f;
    public float Sustain { get; }                           // volume
    public float Release { get; }
    public float Hold { get; }                              // until the release, where no note says it
    public int Times { get; } = 1;
    public float Interval { get; }
    public float Climb { get; }                             // semitones from one time to the next
    public List<Shaper> Shapers { get; } = [];              // in the order in which they work

    public Layer(string line)
    {
        foreach ((string word, string[] values) in Words.Read(line))
        {
            switch (word)
            {
                case "freq": Frequency = values.Glide(0); break;
                case "vol": Volume = values.Glide(0); break;
                case "fm": (ModulatorRatio, ModulatorDepth) = (values.Number(0), values.Glide(1)); break;
                case "vib": (VibratoRate, VibratoDepth) = (values.Number(0), values.Glide(1)); break;
                case "trem": (TremoloRate, TremoloDepth) = (values.Number(0), values.Number(1)); break;
                case "tune": Tune = values.Number(0); break;
                case "soft": Damping = values.Number(0); break;
                case "modes": Modes = [.. values.Select((_, i) => values.Number(i))]; break;
                case "at": Start = values.Number(0); break;
                case "env": (Attack, Decay, Sustain, Release) = (values.Number(0), values.Number(1), values.Number(2), values.Number(3)); break;
                case "hold": Hold = values.Number(0); break;
                case "times": (Times, Interval, Climb) = ((int)values.Number(0), values.Number(1), values.Number(2)); break;
                case "lp": Shapers.Add(new(Shape.Low, values.Glide(0), values.Number(1, 0.7f))); break;
                case "hp": Shapers.Add(new(Shape.High, values.Glide(0), values.Number(1, 0.7f))); break;
                case "bp": Shapers.Add(new(Shape.Band, values.Glide(0), values.Number(1, 1))); break;
                case "drive": Shapers.Add(new(Shape.Drive, values.Glide(0))); break;
                default: Wave = Enum.TryParse(word, ignoreCase: true, out Wave wave) ? wave : throw Words.Unknown(word); break;
            }
        }
    }

    /// <summary>How long it sounds when the note is held for <paramref name="held"/> seconds.</summary>
    public float Length(float held)
    {
        float free = Sustain > 0 ? float.MaxValue : Attack + Decay;
        return Sustain > 0 || Release > 0 ? MathF.Min(free, held + Release) : free;
    }

    public float Envelope(float time, float held)
    {
        float level = time < Attack ? time / Attack : Sustain + (1 - Sustain) * Fall((time - Attack) / Decay);
        return Release > 0 && time > held ? level * Fall((time - held) / Release) : level;
    }

    /// <summary>Dies away from 1 to 0 as things do by themselves: fast at first, by 60 dB in all.</summary>
    static float Fall(float part) => part < 1 ? (MathF.Exp(-6.908f * part) - 0.001f) / 0.999f : 0;
}
