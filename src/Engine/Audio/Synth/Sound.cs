using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace AshBastion.Engine.Synthesis;

/// <summary>A finished sound: 16-bit samples, left and right in turn when there are two channels.</summary>
/// <param name="Data">As the sound device takes it. Music has 26 MB, so there is no second copy.</param>
public sealed record Sound(byte[] Data, int Channels, bool Loops)
{
    public const int Rate = 44100;

    /// <summary>Of a muffled piece: nothing is left of it that would need more, and so it takes an eighth of the memory.</summary>
    public const int MuffledRate = Rate / Thinned;

    const int Thinned = 4;
    const float Silence = 0.0005f;      // -66 dB
    const float Ear = 0.1f;             // seconds over which the ear sums up a short sound
    const float Phrase = 3;             // seconds over which it judges music

    public ReadOnlySpan<short> Samples => MemoryMarshal.Cast<byte, short>(Data);

    /// <summary>Brings a mix to its loudness, rounds off peaks and cuts off the silence behind it.</summary>
    /// <param name="right">Empty for a sound of one channel.</param>
    /// <param name="loudness">Of the loudest moment, in dB.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Sound Master(ReadOnlySpan<float> left, ReadOnlySpan<float> right, float loudness, bool loops)
    {
        int channels = right.IsEmpty ? 1 : 2;
        float gain = MathF.Pow(10, loudness / 20) / Strength(left, right.IsEmpty ? left : right, channels, loops ? Phrase : Ear);
        int length = loops ? left.Length : Math.Max(End(left, gain), End(right, gain));

        var data = new byte[length * channels * sizeof(short)];
        Write(left, 0);
        Write(right, 1);
        return new Sound(data, channels, loops);

        void Write(ReadOnlySpan<float> channel, int at)
        {
            Span<short> samples = MemoryMarshal.Cast<byte, short>(data.AsSpan());
            for (int i = 0; i < length && i < channel.Length; i++)
            {
                samples[i * channels + at] = (short)(32767 * Round(channel[i] * gain));
            }
        }

        static int End(ReadOnlySpan<float> channel, float gain)
        {
            int end = channel.Length;
            while (end > 0 && MathF.Abs(channel[end - 1] * gain) <= Silence)
            {
                end--;
            }

            return end;
        }
    }

    /// <summary>The piece as heard through a wall, in one channel at <see cref="MuffledRate"/>. Its end joins its start as in the original.</summary>
    public Sound Muffled()
    {
        const float Wall = 800;         // Hz
        ReadOnlySpan<short> original = Samples;
        using var tape = new Tape(original.Length / Channels);
        Span<float> mix = tape.Samples;
        for (int i = 0; i < original.Length; i++)
        {
            mix[i / Channels] += (float)original[i] / Channels;
        }

        var filter = new Filter();
        filter.Run(Shape.Low, mix[^Math.Min(Rate / 10, mix.Length)..], Wall, 0.7f);     // so that it is swinging already
        filter.Run(Shape.Low, mix, Wall, 0.7f);
        var data = new byte[(mix.Length + Thinned - 1) / Thinned * sizeof(short)];
        Span<short> samples = MemoryMarshal.Cast<byte, short>(data.AsSpan());
        for (int i = 0; i < samples.Length; i++)
        {
            samples[i] = (short)mix[i * Thinned];
        }

        return new Sound(data, 1, Loops);
    }

    /// <summary>The amplitude of the loudest moment, weighted as the ear does: less of the bass, more of the treble.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float Strength(ReadOnlySpan<float> left, ReadOnlySpan<float> right, int channels, float moment)
    {
        const float Bass = MathF.Tau * 160 / Rate, Treble = MathF.Tau * 1500 / Rate;
        float below160 = 0, below1500 = 0, now = 0, loudest = 1e-9f, fall = 1 / (moment * Rate);
        for (int i = 0; i < left.Length; i++)
        {
            float x = 0.5f * (left[i] + right[i]);
            below160 += Bass * (x - below160);
            below1500 += Treble * (x - below1500);
            float heard = x - below160 + 0.6f * (x - below1500);
            now += (heard * heard - now) * fall;
            loudest = MathF.Max(loudest, now);
        }
        return MathF.Sqrt(loudest * channels);
    }

    static float Round(float x)
    {
        const float Knee = 0.7f;
        float over = MathF.Abs(x) - Knee;
        return over <= 0 ? x : MathF.CopySign(Knee + (0.98f - Knee) * MathF.Tanh(over / (0.98f - Knee)), x);
    }
}
