using System.Globalization;

namespace AshBastion.Engine.Synthesis;

/// <summary>
/// A number that may move while a sound lasts: "220" stays, "220>60" glides over the whole sound,
/// "220>60:.05>40" is at 60 after 0.05 s and at 40 at the end. Notes ("A4>E5") are frequencies.
/// </summary>
public sealed class Glide
{
    readonly float start;
    readonly (float Seconds, float Value)[] steps;   // Seconds 0: takes an equal share of what the timed steps leave
    readonly float timed;
    readonly int untimed;

    public Glide(float value) => (start, steps) = (value, []);

    Glide(float start, (float Seconds, float Value)[] steps)
    {
        this.start = start;
        this.steps = steps;
        timed = steps.Sum(s => s.Seconds);
        untimed = steps.Count(s => s.Seconds == 0);
    }

    public static Glide Parse(string text)
    {
        string[] parts = text.Split('>');
        return new Glide(Number(parts[0]), [.. parts.Skip(1).Select(part =>
        {
            string[] step = part.Split(':');
            return (step.Length > 1 ? Number(step[1]) : 0, Number(step[0]));
        })]);
    }

    static float Number(string text) =>
        char.IsBetween(text[0], 'A', 'G') ? Pitch.Frequency(Pitch.Parse(text)) : float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>The value after <paramref name="time"/> seconds of a sound that lasts <paramref name="length"/>.</summary>
    public float At(float time, float length)
    {
        float value = start;
        foreach ((float seconds, float next) in steps)
        {
            float duration = seconds > 0 ? seconds : MathF.Max(length - timed, 0.001f) / untimed;
            if (time < duration)
            {
                // The ear hears ratios, so the way is exponential; through zero it can only be straight.
                float part = time / duration;
                return value > 0 && next > 0 ? value * MathF.Pow(next / value, part) : value + (next - value) * part;
            }
            time -= duration;
            value = next;
        }
        return value;
    }
}
