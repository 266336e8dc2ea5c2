using System.Runtime.CompilerServices;

namespace AshBastion.Engine.Synthesis;

/// <summary>A finished sound: 16-bit samples, left and right in turn when there are two channels.</summary>
public sealed record Sound(short[] Samples, int Channels, bool Loops)
{
    public const int Rate = 44100;
    const float Silence = 0.0005f;      // -66 dB
    const float Ear = 0.1f;             // seconds over which the ear sums up a short sound
    const float Phrase = 3;             // seconds over which it judges music

    /// <summary>Brings a mix to its loudness, rounds off peaks and cuts off the silence behind it.</summary>
    /// <param name="loudness">Of the loudest moment, in dB.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Sound Master(float[][] channels, float loudness, bool loops)
    {
        float gain = MathF.Pow(10, loudness / 20) / Strength(channels, loops ? Phrase : Ear);
        int length = loops ? channels[0].Length : channels.Max(c => Array.FindLastIndex(c, x => MathF.Abs(x * gain) > Silence)) + 1;

        var samples = new short[length * channels.Length];
        for (int c = 0; c < channels.Length; c++)
        {
            for (int i = 0; i < length; i++)
            {
                samples[i * channels.Length + c] = (short)(32767 * Round(channels[c][i] * gain));
            }
        }

        return new Sound(samples, channels.Length, loops);
    }

    /// <summary>The piece as heard through a wall, in one channel. Its end joins its start as in the original.</summary>
    public Sound Muffled()
    {
        const float Wall = 800;         // Hz
        var mix = new float[Samples.Length / Channels];
        for (int i = 0; i < Samples.Length; i++)
        {
            mix[i / Channels] += (float)Samples[i] / Channels;
        }

        var filter = new Filter();
        filter.Run(Shape.Low, mix[^Math.Min(Rate / 10, mix.Length)..], Wall, 0.7f);     // so that it is swinging already
        filter.Run(Shape.Low, mix, Wall, 0.7f);
        return new Sound([.. mix.Select(x => (short)x)], 1, Loops);
    }

    /// <summary>The amplitude of the loudest moment, weighted as the ear does: less of the bass, more of the treble.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float Strength(float[][] channels, float moment)
    {
        const float Bass = MathF.Tau * 160 / Rate, Treble = MathF.Tau * 1500 / Rate;
        float[] left = channels[0], right = channels[^1];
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
        return MathF.Sqrt(loudest * channels.Length);
    }

    static float Round(float x)
    {
        const float Knee = 0.7f;
        float over = MathF.Abs(x) - Knee;
        return over <= 0 ? x : MathF.CopySign(Knee + (0.98f - Knee) * MathF.Tanh(over / (0.98f - Knee)), x);
    }
}
