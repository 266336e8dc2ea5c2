using System.Runtime.CompilerServices;

namespace AshBastion.Engine.Synthesis;

/// <param name="Frequency">What layers without a frequency of their own sound at.</param>
/// <param name="Held">Seconds until the release.</param>
/// <param name="From">The frequency from which the note slides to its own, or 0.</param>
/// <param name="Shift">Factor on every frequency, fixed ones and filters too: makes another take of an effect.</param>
public readonly record struct Note(float Frequency, float Held, float Volume = 1, float From = 0, float Shift = 1);

/// <summary>One layer sounding once. It works in blocks: what moves slowly is worked out once a block.</summary>
sealed class Voice(Layer layer, uint seed)
{
    const int Block = 64;                   // samples, 1.5 ms
    const float SlideTime = 0.07f;          // seconds
    const float Pick = 0.13f;               // width of the wave that a pick sends along a string, in periods
    const float Back = 0.41f;               // when it comes back upside down
    const int StringSize = 2048;            // samples; a power of two, enough for 22 Hz
    const float Highest = 0.45f;            // turns a sample; above half a turn a wave folds back down

    readonly Filter[] filters = new Filter[layer.Shapers.Count];
    uint random = seed * 2654435761 | 1;    // xorshift never leaves 0
    float phase, modulator;                 // turns
    float last, pink1, pink2, pink3;
    float[]? stringLine;
    int stringPosition;

    /// <summary>Adds one mode of the layer to <paramref name="output"/>, whose end cuts off what is longer.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]     // hot from its first call on: nothing to wait for
    public void AddTo(Span<float> output, Note note, float mode)
    {
        float length = layer.Length(note.Held) / MathF.Sqrt(mode);       // higher modes die sooner
        int samples = Math.Min((int)(length * Sound.Rate), output.Length);
        Span<float> block = stackalloc float[Block];
        float step = Step(0, length, note, mode);
        float level = Level(0, length, note);
        if (step > Highest)
        {
            return;
        }

        for (int start = 0; start < samples; start += Block)
        {
            block = block[..Math.Min(Block, samples - start)];
            float time = (float)start / Sound.Rate, end = (float)(start + Block) / Sound.Rate;

            float nextStep = MathF.Min(Step(end, length, note, mode), Highest);
            Oscillate(block, step, (nextStep - step) / Block, layer.ModulatorDepth.At(time, length) / MathF.Tau);
            step = nextStep;

            for (int i = 0; i < filters.Length; i++)
            {
                (Shape shape, Glide amount, float resonance) = layer.Shapers[i];
                float now = amount.At(time, length);
                if (shape == Shape.Drive)
                {
                    Saturate(block, now);
                }
                else
                {
                    filters[i].Run(shape, block, now * note.Shift, resonance);
                }
            }

            float nextLevel = Level(end, length, note);
            Add(block, output[start..], level, (nextLevel - level) / Block);
            level = nextLevel;
        }
    }

    float Step(float time, float length, Note note, float mode)
    {
        float frequency = layer.Frequency?.At(time, length) ?? note.Frequency;
        float semitones = layer.Tune + layer.VibratoDepth.At(time, length) * MathF.Sin(MathF.Tau * layer.VibratoRate * time);
        if (note.From > 0 && time < SlideTime)
        {
            frequency *= MathF.Pow(note.From / note.Frequency, 1 - time / SlideTime);
        }

        return frequency * MathF.Pow(2, semitones / 12) * note.Shift * mode / Sound.Rate;
    }

    float Level(float time, float length, Note note)
    {
        float tremolo = 1 - layer.TremoloDepth * (0.5f - 0.5f * MathF.Cos(MathF.Tau * layer.TremoloRate * time));
        return note.Volume * tremolo * layer.Volume.At(time, length) * layer.Envelope(time, note.Held);
    }

    /// <param name="step">Turns a sample.</param>
    /// <param name="ramp">How much the step grows with every sample.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Oscillate(Span<float> block, float step, float ramp, float depth)
    {
        switch (layer.Wave)
        {
            case Wave.Sine when layer.ModulatorRatio == 0:
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    block[i] = Sine(phase);
                    phase = Turn(phase, step);
                }
                break;
            case Wave.Sine:
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    float moved = phase + depth * Sine(modulator);
                    block[i] = Sine(moved - MathF.Floor(moved));
                    modulator = Turn(modulator, step * layer.ModulatorRatio);
                    phase = Turn(phase, step);
                }
                break;
            case Wave.Tri:
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    block[i] = 1 - 4 * MathF.Abs(Turn(phase, 0.25f) - 0.5f);
                    phase = Turn(phase, step);
                }
                break;
            case Wave.Saw:
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    block[i] = 2 * phase - 1 - Corner(phase, step);
                    phase = Turn(phase, step);
                }
                break;
            case Wave.Square:
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    block[i] = (phase < 0.5f ? 1 : -1) + Corner(phase, step) - Corner(Turn(phase, 0.5f), step);
                    phase = Turn(phase, step);
                }
                break;
            case Wave.Noise when layer.Frequency is null:
                for (int i = 0; i < block.Length; i++)
                {
                    block[i] = Random();
                }

                break;
            case Wave.Noise:                                    // a new random value with every turn
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    if (phase + step >= 1)
                    {
                        last = Random();
                    }

                    phase = Turn(phase, step);
                    block[i] = last;
                }
                break;
            case Wave.Pink:                                     // Paul Kellet's three-pole filter
                for (int i = 0; i < block.Length; i++)
                {
                    float white = Random();
                    pink1 = 0.99765f * pink1 + 0.0990460f * white;
                    pink2 = 0.96300f * pink2 + 0.2965164f * white;
                    pink3 = 0.57000f * pink3 + 1.0526913f * white;
                    block[i] = 0.3f * (pink1 + pink2 + pink3 + 0.1848f * white);
                }
                break;
            case Wave.Dust:                                     // single clicks, as many a second as the frequency says
                for (int i = 0; i < block.Length; i++, step += ramp)
                {
                    block[i] = MathF.Abs(Random()) < step ? Random() : 0;
                }

                break;
            case Wave.String:
                Vibrate(block, 1 / step);
                break;
        }
    }

    /// <summary>A plucked string: what runs along it comes back after one period, a little duller (Karplus and Strong).</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void Vibrate(Span<float> block, float period)
    {
        const int Mask = StringSize - 1;
        if (stringLine is null)
        {
            stringLine = new float[StringSize];
            for (int i = 0; i < (int)period; i++)
            {
                float part = i / period;
                stringLine[Mask - i] = part < Pick ? 1.5f : part is > Back and < Back + Pick ? -1.5f : 0.1f * Random();
            }
        }

        float delay = MathF.Min(period - layer.Damping, StringSize - 3);    // the damping filter delays as well
        int whole = (int)delay;
        float x = delay - whole;
        float a = x * (1 - x) * (x - 2) / 6, b = (x + 1) * (x - 1) * (x - 2) / 2;
        float c = x * (x + 1) * (2 - x) / 2, d = x * (x + 1) * (x - 1) / 6;
        for (int i = 0; i < block.Length; i++, stringPosition++)
        {
            int at = stringPosition - whole;
            float back = a * stringLine[(at + 1) & Mask] + b * stringLine[at & Mask]
                + c * stringLine[(at - 1) & Mask] + d * stringLine[(at - 2) & Mask];
            float sound = back + layer.Damping * (last - back);
            last = back;
            stringLine[stringPosition & Mask] = sound;
            block[i] = sound;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Saturate(Span<float> block, float drive)
    {
        for (int i = 0; i < block.Length; i++)
        {
            float x = Math.Clamp(block[i] * drive, -3, 3);
            block[i] = x * (27 + x * x) / (27 + 9 * x * x);     // close to tanh
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Add(ReadOnlySpan<float> block, Span<float> output, float level, float ramp)
    {
        for (int i = 0; i < block.Length; i++, level += ramp)
        {
            output[i] += block[i] * level;
        }
    }

    /// <summary>Close to sin(2 pi phase), for a phase from 0 to 1, at a fraction of its cost.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Sine(float phase)
    {
        float x = phase - 0.5f;
        float y = x * (16 * MathF.Abs(x) - 8);
        return y * (0.775f + 0.225f * MathF.Abs(y));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Turn(float phase, float step)
    {
        phase += step;
        return phase >= 1 ? phase - 1 : phase;
    }

    /// <summary>Rounds the jump of a saw where the phase starts anew, which would ring with false tones (PolyBLEP).</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static float Corner(float phase, float step)
    {
        if (phase < step)
        {
            float x = phase / step - 1;
            return -x * x;
        }
        if (phase > 1 - step)
        {
            float x = (phase - 1) / step + 1;
            return x * x;
        }
        return 0;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    float Random()
    {
        random ^= random << 13;
        random ^= random >> 17;
        random ^= random << 5;
        return (int)random * (1f / int.MaxValue);
    }
}
