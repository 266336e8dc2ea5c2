using System.Numerics;
using System.Runtime.CompilerServices;

namespace AshBastion.Engine.Synthesis;

/// <summary>What a place adds to a sound.</summary>
static class Space
{
    // In samples. All are multiples of 16, so that vectors fit, and have little else in common, so that no tone stands out.
    static readonly int[] Walls = [1104, 1184, 1264, 1328, 1424, 1456, 1552, 1616];
    static readonly int[] Corners = [560, 432, 368];

    const float Mud = 250;      // Hz; walls answer lower tones with a boom

    /// <summary>Repeats the sound every <paramref name="seconds"/>, each time at <paramref name="level"/> of the last.</summary>
    public static void Echo(Span<float> sound, float seconds, float level)
    {
        int delay = (int)(seconds * Sound.Rate);
        for (int i = delay; i < sound.Length; i++)
        {
            sound[i] += level * sound[i - delay];
        }
    }

    /// <summary>
    /// Adds to <paramref name="ear"/> what a room answers: <paramref name="level"/> times the power of the sound,
    /// dying away in <paramref name="seconds"/> (Schroeder's combs and all-passes).
    /// </summary>
    /// <param name="side">Samples, a multiple of 16, by which the walls are farther away, so that two ears hear two rooms.</param>
    public static void Room(ReadOnlySpan<float> sound, Span<float> ear, float level, float seconds, int side = 0)
    {
        Delay[] walls = [.. Walls.Select(length => new Delay(length + side))];
        Delay[] corners = [.. Corners.Select(length => new Delay(length + side))];
        var high = new Filter();
        Span<float> block = stackalloc float[512];
        for (int start = 0; start < sound.Length; start += block.Length)
        {
            block = block[..Math.Min(block.Length, sound.Length - start)];
            block.Clear();
            foreach (Delay wall in walls)
            {
                wall.Reflect(sound.Slice(start, block.Length), block, seconds);
            }

            foreach (Delay corner in corners)
            {
                corner.Scatter(block);
            }

            high.Run(Shape.High, block, Mud, 0.7f);
            for (int i = 0; i < block.Length; i++)
            {
                ear[start + i] += level * block[i];
            }
        }
    }

    /// <summary>A wall or corner. It works in whole vectors; the few samples left over at the end of a sound are silent.</summary>
    sealed class Delay(int length)
    {
        const float Damping = 0.3f;                         // a wall takes the treble first

        static readonly int Step = Vector<float>.Count;

        readonly float[] line = new float[length + 1];      // the last is a copy of the first
        int at;

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void Reflect(ReadOnlySpan<float> sound, Span<float> answer, float seconds)
        {
            float level = MathF.Pow(0.001f, length / (seconds * Sound.Rate));
            float share = MathF.Sqrt((1 - level * level) / Walls.Length);
            for (int i = 0; i + Step <= sound.Length; i += Step)
            {
                line[length] = line[0];
                Vector<float> back = new(line, at), next = new(line, at + 1);
                (new Vector<float>(sound[i..]) + level * (back + Damping * (next - back))).CopyTo(line, at);
                (new Vector<float>(answer[i..]) + share * back).CopyTo(answer[i..]);
                at = (at + Step) % length;
            }
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public void Scatter(Span<float> sound)
        {
            for (int i = 0; i + Step <= sound.Length; i += Step)
            {
                var back = new Vector<float>(line, at);
                Vector<float> forth = new Vector<float>(sound[i..]) + 0.5f * back;
                forth.CopyTo(line, at);
                (back - 0.5f * forth).CopyTo(sound[i..]);
                at = (at + Step) % length;
            }
        }
    }
}
