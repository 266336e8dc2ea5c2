using System.Runtime.CompilerServices;

namespace AshBastion.Engine.Synthesis;

/// <summary>A filter of second order whose frequency may move without clicks (Zavalishin's state variable filter).</summary>
struct Filter
{
    float band, low;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Run(Shape shape, Span<float> samples, float frequency, float resonance)
    {
        float g = MathF.Tan(MathF.PI * Math.Clamp(frequency / Sound.Rate, 0.0004f, 0.45f));
        float damping = 1 / resonance;
        float a = 2 / (1 + g * (g + damping)), b = a * g, c = b * g;

        // The parts of low, band and high in what comes out.
        (float ofLow, float ofBand, float dry) = shape switch
        {
            Shape.Low => (1f, 0f, 0f),
            Shape.Band => (0f, damping, 0f),
            _ => (-1f, -damping, 1f),
        };
        for (int i = 0; i < samples.Length; i++)
        {
            float x = samples[i], rest = x - low;
            float nextBand = (a - 1) * band + b * rest;
            float nextLow = low + b * band + c * rest;
            samples[i] = dry * x + 0.5f * (ofBand * (band + nextBand) + ofLow * (low + nextLow));
            (band, low) = (nextBand, nextLow);
        }
    }
}
